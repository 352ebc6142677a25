/*
 * Brings one enemy UFO into the sky at night and takes it away by day. CharacterBeginCheck
 * compares the town clock with Showed and calls CharacterShow or CharacterHide only on a change.
 * While the UFO is out, Watch looks at it again and again and hands out the trophy once it is
 * beaten. Showed stays true after a win, so no second UFO comes the same night.
 */
#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "inventory/trophy_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"

static const Register<UFOManager> type("UFOManager", [](Fields<UFOManager>& it) {
    it.field("UFOObj", &UFOManager::UFOObj);
    it.field("UFO_RandomPoint", &UFOManager::UFO_RandomPoint);
    it.handler("Watch", &UFOManager::Watch);
});

void UFOManager::onStart() {
    if (!UFO_RandomPoint.empty()) return;
    // Counts up from Sky_NightUFO_1 and stops at the first number not found, so a gap hides the
    // points after it.
    for (int i = 1; auto point = World::find("Sky_NightUFO_" + std::to_string(i)); i++) UFO_RandomPoint.push_back(point);
}

void UFOManager::CharacterBeginCheck() {
    constexpr float evening = 72'000, night = 10'800;
    auto& town = TownHours::now();
    // GameTime is in seconds of the day: 75,600 (21:00) and 3,600 (1:00) are both out, 36,000
    // (10:00) is not. The span crosses midnight, hence the "or".
    bool  out = town.GameTime > evening || town.GameTime < night;
    if (out == Showed) return;
    // Hiding comes before the other checks, so a running mission can't keep the UFO in the sky
    // after the night.
    if (!out) return CharacterHide();
    if (auto trophies = TrophyManager::Instance; trophies && trophies->UFOmission2Running) return;     // one invasion at a time
    if (!GameClear && !UFO_RandomPoint.empty() && !(TownPlaces::now().CharacterEnemy && !TownPlaces::now().CharacterEnemy->active())) CharacterShow();
}

void UFOManager::CharacterShow() {
    if (!UFOObj) {
        auto original = Resources::object("Enemy/UFO_Night");
        if (!original) return;
        UFOObj = copy(original);
        UFOObj->setName("NightUFO");
        UFOObj->setLocalScale({3, 3, 3});
        auto glow = UFOObj->add<Light>();              // on the roofs below it
        glow->range = 30;
        glow->colour = {.6f, 1, .7f, 1};
    }
    Showed = true;
    auto& point = UFO_RandomPoint[static_cast<size_t>(Chance::range(0, static_cast<int>(UFO_RandomPoint.size())))];
    UFOObj->setPose(point->position(), {});
    UFOObj->get<UFO_AI>()->Reset();
    repeat("Watch", 1, 1);
    auto trophies = TrophyManager::Instance;
    if (trophies && !trophies->MissionCheck(TrophyID::Event_UFO))
        TownMessages::now().ShowEventNotice(Localize::FindEvent("謎の飛行物体出現！") + "\n20:00-3:00");
}

void UFOManager::Watch() {
    if (!Showed) return cancel("Watch");
    // A UFO that no longer exists counts as beaten too.
    if (UFOObj && !knockedOut(UFOObj)) return;
    cancel("Watch");
    GameClear = true;                                  // until the next evening
    auto trophies = TrophyManager::Instance;
    if (!trophies) return;
    trophies->MissionClear(TrophyID::Event_UFO);
    trophies->UFOmission1Running = false;
    TownMusic::now().BattleCheckBGM();
}

void UFOManager::CharacterHide() {
    cancel("Watch");
    Showed = GameClear = false;
    if (auto trophies = TrophyManager::Instance) trophies->UFOmission1Running = false;
    if (UFOObj) UFOObj->setActive(false);
}
