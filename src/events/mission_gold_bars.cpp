/*
 * Runs a mission in which the player passes a gate and catches gold bars. Answer notes the level
 * and marks the gate, StartMakeObj begins and lets a routine lay out the bars, and AddCollect
 * counts them until ClearCheck gives the trophy. HideInvoke is the common end for winning, giving
 * up and walking off. OnigokoRunning tells the offer from the running mission.
 */
#include "core/localize.hpp"
#include "events/mission.hpp"
#include "events/missions.hpp"
#include "inventory/trophy_manager.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "talk/chat_event.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "ui/map_camera.hpp"

static const Register<KinkaiManager> type("KinkaiManager", [](Fields<KinkaiManager>& it) {
    it.field("SpawnPoints", &KinkaiManager::SpawnPoints);
    it.field("SpawnPointsLV2", &KinkaiManager::SpawnPointsLV2);
    it.field("SpawnPointsLV3", &KinkaiManager::SpawnPointsLV3);
    it.field("Gate", &KinkaiManager::Gate);
    it.handler("HideInvoke", &KinkaiManager::HideInvoke);
});

static constexpr const char* Counter = "Gold bar";

void KinkaiManager::onWake() {
    Instance = this;
    setEnabled(false);
}

/// The bars that are left; before it begins, the gate.
void KinkaiManager::markGoals() {
    TownMap::Goals.items() = Sobjs;
    if (!TrophyManager::Instance->OnigokoRunning) TownMap::Goals.add(Gate);
}

void KinkaiManager::Answer(int option, Ref<Object> teddy) {
    auto voice = teddy ? teddy->get<ChatEvent>() : nullptr;
    // While the mission runs, any answer ends it, whatever the option; otherwise the option
    // becomes the level.
    if (TrophyManager::Instance->OnigokoRunning) {
        if (voice) voice->Chat(Localize::FindChat("Whew!"), 5);
        return HideInvoke();
    }
    Level = option;
    teddy_ = teddy;
    if (voice) {
        voice->str_Aisatu = Localize::FindChat("Run through the gate, then catch all the gold bars!");
        voice->Chat(voice->str_Aisatu, 10);
    }
    if (auto radar = MapCameraEvent::Instance) radar->Show(true);
    markGoals();
    // The frame step starts with the offer already, so walking away before the gate is passed
    // withdraws it too.
    setEnabled(true);
}

/// Whoever walks off has had enough.
void KinkaiManager::onStep() {
    constexpr float far = 90;
    auto& player = *TownPlayer::now().m_Character;
    // The distance is taken from the gate, not from the bars; without a gate, walking off ends
    // nothing.
    if (Gate && distance(player.position(), Gate->position()) > far) HideInvoke();
}

/// Whoever is after robbers only passes by.
void KinkaiManager::StartMakeObj() {
    constexpr float shown = 6;
    auto& missions = *TrophyManager::Instance;
    if (missions.GoutouRunning || missions.ScrubCollectRunning || missions.UFOmission2Running) return;
    mission::sendAway(Sobjs);
    CollectedObj = 0;
    missions.OnigokoRunning = true;
    if (auto voice = teddy_ ? teddy_->get<ChatEvent>() : nullptr) voice->str_Aisatu = Localize::FindChat("Talk to me when you got them all.");
    coming_ = start(SpawnGoldBars());
    mission::count(Counter, CollectedObj, MaxObj);
    TownMessages::now().MessageAdd(Localize::FindMessage("Catch all the gold bars! Walk away to give up."), shown);
    TownMusic::now().Play_BGM_BattleUFOmissionA();
    if (auto radar = MapCameraEvent::Instance) radar->Show(true);
    setEnabled(true);
}

Routine KinkaiManager::SpawnGoldBars() {
    // A copy, so the extra points of a level do not pile up in SpawnPoints. Level 3 adds its own
    // points but not those of level 2: with 10, 5 and 8 points the levels have 10, 15 and 18 bars.
    auto points = SpawnPoints;
    if (Level == 2) points.insert(points.end(), SpawnPointsLV2.begin(), SpawnPointsLV2.end());
    if (Level == 3) points.insert(points.end(), SpawnPointsLV3.begin(), SpawnPointsLV3.end());
    // The total stands before the first wait, so catching the early bars quickly cannot win while
    // others are still to come.
    MaxObj = static_cast<int>(points.size());
    for (auto& point : points) {
        Sobjs.push_back(copy(Resources::object("Event/GoldBar"), point->position(), point->rotation()));
        co_await seconds(0.01f);
    }
    // Marked only after the last bar, so that the map gets the whole set.
    markGoals();
}

void KinkaiManager::AddCollect() {
    mission::count(Counter, ++CollectedObj, MaxObj);
    ClearCheck();
}

bool KinkaiManager::ClearCheck() {
    if (CollectedObj < MaxObj) return false;
    // Any level other than 2 or 3 counts as the first.
    TrophyManager::Instance->MissionClear(Level == 3 ? TrophyID::OnigokoLV3 : Level == 2 ? TrophyID::OnigokoLV2 : TrophyID::OnigokoLV1);
    later("HideInvoke", 1);
    return true;
}

void KinkaiManager::HideInvoke() {
    // If the mission is ended by hand within the second after a win, the waiting call must not end
    // whatever comes next.
    cancel("HideInvoke");
    stop(coming_);                                     // else those still to come would stay behind
    setEnabled(false);
    TownMap::Goals.clear();
    if (auto voice = teddy_ ? teddy_->get<ChatEvent>() : nullptr) voice->ResetAisatu();
    mission::sendAway(Sobjs);
    mission::endCount();
    CollectedObj = 0;
    TrophyManager::Instance->OnigokoRunning = false;
    TownMusic::now().BattleCheckBGM();
    if (auto radar = MapCameraEvent::Instance) radar->Show(false);
}
