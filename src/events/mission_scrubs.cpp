/*
 * Runs a hunt for hidden figures and can set them up at their homes afterwards. SpawnScrubs serves
 * both cases: for the hunt, give() makes each body collectable, and a touch comes back as
 * AddScrub. AddScrub only counts; the trophy needs a separate call of ClearCheck. Hunt and home
 * share Sobjs and coming_, so sendAllAway has to run before either set is brought.
 */
#include "events/event_guest.hpp"
#include "events/get_trigger_collection.hpp"
#include "events/mission.hpp"
#include "events/missions.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/chara_move.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "town/town_music.hpp"

static const RegisterRecord<ScrubManager::Scrub> scrub([](Fields<ScrubManager::Scrub>& it) {
    it.field("Hides", &ScrubManager::Scrub::Hides);
    it.field("Home", &ScrubManager::Scrub::Home);
    it.field("JumpInterval", &ScrubManager::Scrub::JumpInterval);
    it.field("JumpForce", &ScrubManager::Scrub::JumpForce);
    it.field("Rotate", &ScrubManager::Scrub::Rotate);
    it.field("AutoJump", &ScrubManager::Scrub::AutoJump);
    it.field("Fun", &ScrubManager::Scrub::Fun);
    it.field("Sleeps", &ScrubManager::Scrub::Sleeps);
    it.field("Walks", &ScrubManager::Scrub::Walks);
});
static const Register<ScrubManager> type("ScrubManager", [](Fields<ScrubManager>& it) {
    it.field("Scrubs", &ScrubManager::Scrubs);
    it.handler("HideInvoke", &ScrubManager::HideInvoke);
});

static constexpr const char* Counter = "SCRUB-CHAN";

void ScrubManager::onWake() {
    Instance = this;
    // With an empty list MaxScrub keeps the value it had.
    if (!Scrubs.empty()) MaxScrub = static_cast<int>(Scrubs.size());
}

void ScrubManager::StartMakeScrub() {
    TrophyManager::Instance->EndOtherMission();
    sendAllAway();                                     // those at home too
    coming_ = start(SpawnScrubs(false));
    mission::count(Counter, CollectedScrub, MaxScrub);
}

static void give(Object& body, const ScrubManager::Scrub& one, bool home) {
    auto mover = body.get<CharaMove>();
    mover->AutoJump = one.AutoJump;
    mover->JumpInterval = one.JumpInterval;
    mover->JumpForce = one.JumpForce;
    mover->Rotate = one.Rotate;
    mover->ParticleFun = one.Fun;
    mover->ParticleZZZ = one.Sleeps;
    mover->JumpOffDistance = mover->DistantDestroy = home;
    // The collection kind is Scrub by default, so a touch reaches AddScrub without further
    // setting. Those at home lack this part and cannot be collected.
    if (!home) body.add<GetTriggerCollection>();
    if (home || one.Walks.empty()) return;
    auto way = body.add<PathMover>();
    for (auto& point : one.Walks) way->Points.push_back(point->position());
    way->Speed = 1;
    way->Closed = true;
}

Routine ScrubManager::SpawnScrubs(bool home) {
    for (size_t i = 0; i < Scrubs.size(); i++) {
        auto& one = Scrubs[i];
        // The rotation comes from Hides in both cases, so Hides must be set even for a figure
        // brought home.
        auto  body = copy(Resources::object("Character/ScrubChan"), home ? one.Home : one.Hides->position(), one.Hides->rotation());
        give(*body, one, home);
        Sobjs.push_back(body);
        co_await seconds(0.05f);
    }
}

void ScrubManager::ScrubFridgeWalk() {
    // Bodies come in the order of Scrubs, so index 3 is its fourth entry, and reordering that list
    // changes who walks. Nothing happens if that one has not come yet or is already taken.
    if (Sobjs.size() > 3 && Sobjs[3] && Sobjs[3]->active()) Sobjs[3]->get<CharaMove>()->WalkForward = true;
}

// ---- Found ----

void ScrubManager::AddScrub() { mission::count(Counter, ++CollectedScrub, MaxScrub); }

bool ScrubManager::ClearCheck() {
    if (CollectedScrub < MaxScrub) return false;
    TrophyManager::Instance->MissionClear(TrophyID::ScrubCollect);
    // The counter stays a moment longer, so the full number can be seen.
    later("HideInvoke", 1);
    return true;
}

// Takes away only the counter; figures, count and running flag are left as they are, unlike in
// EndMission.
void ScrubManager::HideInvoke() { mission::endCount(); }

void ScrubManager::ClearShowScrub() {
    sendAllAway();
    // Started after sendAllAway, which would otherwise stop this routine and remove the figures it
    // has brought.
    coming_ = start(SpawnScrubs(true));
    TrophyManager::Instance->ScrubCollectRunning = false;
    TownMusic::now().Play_BGM_Main(false);
}

void ScrubManager::sendAllAway() {
    stop(coming_);                                     // else those still to come would stay behind
    mission::sendAway(Sobjs);
}

void ScrubManager::EndMission() {
    sendAllAway();
    // The count returns to zero here, while ClearShowScrub leaves it.
    CollectedScrub = 0;
    mission::endCount();
    TrophyManager::Instance->ScrubCollectRunning = false;
    TownMusic::now().Play_BGM_Main(false);
}
