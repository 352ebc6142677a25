/*
 * Stages a dance show of teddy bears that starts when the player steps onto the stage. The light
 * goes down, pairs come out one after another by delayed calls, and then the component enables
 * itself to watch how far away the player is. A knocked out bear triggers the check for the
 * trophy. Once she is far from the stage and from the bears still standing, they are sent away,
 * the flags are reset for another show, and light and music go back.
 */
#include "combat/condition.hpp"
#include "effects/particle_manager.hpp"
#include "events/event_guest.hpp"
#include "events/mission.hpp"
#include "events/shows.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/abilities/generic.hpp"
#include "people/body/animation_starts.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/guest.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "town/added_abilities.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_sky.hpp"

static const Register<Event_TeddyShowBegin> type("Event_TeddyShowBegin", [](Fields<Event_TeddyShowBegin>& it) {
    it.field("BeginPointL", &Event_TeddyShowBegin::BeginPointL);
    it.field("BeginPointR", &Event_TeddyShowBegin::BeginPointR);
    it.field("PairCount", &Event_TeddyShowBegin::PairCount);
    it.field("TeddyShowed", &Event_TeddyShowBegin::TeddyShowed);
    it.handler("BeginDance", &Event_TeddyShowBegin::BeginDance);
    it.handler("SpawnPair", &Event_TeddyShowBegin::SpawnPair);
    it.handler("SpotLightOn", &Event_TeddyShowBegin::SpotLightOn);
    it.handler("CheckGameClear", &Event_TeddyShowBegin::CheckGameClear);
});
static const Register<Event_TeddyShowExitLightReset> exitType("Event_TeddyShowExitLightReset");

static constexpr const char *Brown = "Character/TeddyBearSS_Big_FBX (DanceShow)", *Pink = "Character/TeddyBearSS_Big_FBX (DanceShow) (Pink)";

void Event_TeddyShowBegin::onWake() {
    Instance = this;
    // This keeps onStep from running before all bears are out. Stepping onto the stage has to work
    // all the same, as that is what starts the show.
    setEnabled(false);
}

void Event_TeddyShowBegin::onTriggerEnter(const Contact& guest) {
    // ShowStarted stays set until onStep has cleared the stage, so walking on and off does not
    // start a second show.
    if (ShowStarted || !isPlayer(guest)) return;
    ShowStarted = true;
    // Asked for two seconds before the first pair comes out.
    sewAhead({Brown, Pink});
    auto& town = TownSky::now();
    TownMusic::now().Play_BGM_TeddyShow();
    town.LightUpDown({0.2f, 0.2f, 0.2f, 1}, 1);
    // LightReset looks at this flag to know that there is something to put back.
    town.LightChanged = true;
    later("BeginDance", 2);
}

// ---- They come out, two at a time ----

void Event_TeddyShowBegin::BeginDance() {
    // Counted from the step onto the stage, the first pair comes at 2 s, the spotlight at 2.7 s,
    // and the other three pairs at 3.5, 5 and 6.5 s.
    later("SpotLightOn", 0.7f);
    SpawnPair();
}

void Event_TeddyShowBegin::SpotLightOn() {
    if (auto light = TownSky::now().SpotLightShow) light->setActive(true);
}

/// As long as somebody looks.
static void LetDance(Object& body, const char* dance) {
    auto motor = body.get<RigidbodyCharacterController>();
    auto steps = AddedAbilities::AddAbility(motor, "Generic", "", AbilityStartType::Manual, AbilityStopType::Manual);
    auto generic = static_cast<Generic*>(steps.get());
    generic->SetStateName(dance);
    // Otherwise the dance would end when its animation state has run through once.
    generic->m_StopOnStateComplete = false;
    body.find("Mesh")->add<TestTeddyDanceGenericStart>();
}

void Event_TeddyShowBegin::bringTeddy(const char* who, const Object& first, float aside) {
    EventGuest teddy;
    teddy.Who = who;
    teddy.At = first.position() + first.right() * aside;
    teddy.Turn = first.angles().y;
    teddy.Says = "くまったくまった。";
    teddy.Peaceful = true;
    teddy.Trophy = TrophyID::Event_TeddyShowClear;
    auto body = bring(teddy);
    // PairsSpawned is raised after both bears are out, so partners share a dance, and the dances
    // alternate from pair to pair.
    LetDance(*body, PairsSpawned % 2 ? "Swing Dancing" : "Dancing");
    body->events().listen("OnDeath", this, "CheckGameClear");
    if (auto effects = ParticleManager::Instance) effects->MakeParticle(body, ParticleKind::SphereRe3, true, false);
    Teddies.push_back(body);
}

// The pairs stand 0, 2.4, 4.8 and 7.2 m from the two begin points, Brown to the right and Pink to
// the left. Both points must be set.
void Event_TeddyShowBegin::SpawnPair() {
    constexpr float beside = 2.4f, next = 1.5f;        // metres; seconds
    float aside = beside * static_cast<float>(PairsSpawned);
    bringTeddy(Brown, *BeginPointR, aside);
    bringTeddy(Pink, *BeginPointL, -aside);
    // Counted first and compared afterwards: with a PairCount of 4 the fourth call ends the row.
    // Even a count of 0 brings one pair.
    TeddyShowed = ++PairsSpawned >= PairCount;
    if (TeddyShowed) setEnabled(true);
    else later("SpawnPair", next);
}

/// Not while others are still to come.
void Event_TeddyShowBegin::CheckGameClear() {
    // Cleared is not reset with the other flags, so later shows do not give the trophy again.
    if (Cleared || !TeddyShowed) return;
    for (auto& teddy : Teddies)
        if (teddy && !knockedOut(teddy)) return;
    TrophyManager::Instance->MissionClear(TrophyID::Event_TeddyShowClear);
    Cleared = true;
}

// ---- The player has gone ----

/// Bears who come after her are still at it.
void Event_TeddyShowBegin::onStep() {
    // About 26 metres.
    constexpr float far = 700;                         // squared
    auto& town = TownPlayer::now();
    if (BeginPointR && town.GetDistancePlayer(BeginPointR->position()) <= far) return;
    // A bear who has followed the player and still stands near her keeps the show going, even far
    // from the stage.
    if (std::ranges::any_of(Teddies, [&](auto& one) { return one && !knockedOut(one) && town.GetDistancePlayer(one->position()) <= far; })) return;
    ClearTeddys();
    TeddyShowed = ShowStarted = false;
    PairsSpawned = 0;
    // Stops the watch until the next show has all its bears out.
    setEnabled(false);
    // The player may have gone without crossing the exit area, so the light is reset from here as
    // well.
    if (auto way = World::first<Event_TeddyShowExitLightReset>(true)) way->LightReset();
}

void Event_TeddyShowBegin::ClearTeddys() { mission::sendAway(Teddies); }

void Event_TeddyShowExitLightReset::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest)) LightReset();
}

void Event_TeddyShowExitLightReset::LightReset() {
    auto& town = TownSky::now();
    bool  lit = town.SpotLightShow && town.SpotLightShow->activeSelf();
    // Walking through the exit without a show must not start the music anew.
    if (!town.LightChanged && !lit) return;            // a journey only brings the daylight back
    town.LightReset(1);
    show(town.SpotLightShow, false);
    TownMusic::now().BattleMode ? TownMusic::now().Play_BGM_Battle1() : TownMusic::now().Play_BGM_Main(true);        // the guest may have left the park
}
