#include "events/mission.hpp"
#include "events/missions.hpp"
#include "inventory/trophy_manager.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "town/town_music.hpp"
#include "ui/map_camera.hpp"

static const Register<KinkaiManager> type("KinkaiManager", [](Fields<KinkaiManager>& it) {
    it.field("SpawnPoints", &KinkaiManager::SpawnPoints);
    it.field("SpawnPointsLV2", &KinkaiManager::SpawnPointsLV2);
    it.field("SpawnPointsLV3", &KinkaiManager::SpawnPointsLV3);
    it.handler("HideInvoke", &KinkaiManager::HideInvoke);
});

static constexpr const char* Counter = "Gold bar";

void KinkaiManager::StartMakeObj() {
    mission::sendAway(Sobjs);
    CollectedObj = 0;
    TrophyManager::Instance->OnigokoRunning = true;
    start(SpawnGoldBars());
    mission::count(Counter, CollectedObj, MaxObj);
    TownMusic::now().Play_BGM_BattleUFOmissionA();
    if (auto radar = MapCameraEvent::Instance) radar->Show(true);
}

Routine KinkaiManager::SpawnGoldBars() {
    auto points = SpawnPoints;
    if (Level == 2) points.insert(points.end(), SpawnPointsLV2.begin(), SpawnPointsLV2.end());
    if (Level == 3) points.insert(points.end(), SpawnPointsLV3.begin(), SpawnPointsLV3.end());
    MaxObj = static_cast<int>(points.size());
    for (auto& point : points) {
        Sobjs.push_back(copy(Resources::object("Event/GoldBar"), point->position(), point->rotation()));
        co_await seconds(0.01f);
    }
}

void KinkaiManager::AddCollect() {
    mission::count(Counter, ++CollectedObj, MaxObj);
    ClearCheck();
}

bool KinkaiManager::ClearCheck() {
    if (CollectedObj < MaxObj) return false;
    TrophyManager::Instance->MissionClear(TrophyID::OnigokoLV1);
    later("HideInvoke", 1);
    return true;
}

void KinkaiManager::HideInvoke() {
    mission::sendAway(Sobjs);
    mission::endCount();
    CollectedObj = 0;
    TrophyManager::Instance->OnigokoRunning = false;
    TownMusic::now().Play_BGM_Main(false);
    if (auto radar = MapCameraEvent::Instance) radar->Show(false);
}
