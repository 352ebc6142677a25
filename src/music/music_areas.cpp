#include "music/music_areas.hpp"

#include "core/system_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/per_scene.hpp"
#include "platform/physics.hpp"

static const RegisterMembers<BGMTrack, BGMTrack::LiveHouse> tracks;
static const Register<ChangeMainBgmTrigger> areaType("ChangeMainBgmTrigger", [](Fields<ChangeMainBgmTrigger>& it) { it.field("BGMID", &ChangeMainBgmTrigger::BGMID); });
static const Register<BGM_Trigger_Yuenchi> parkType("BGM_Trigger_Yuenchi");
static const EndsWithScene                 areasOfPark(BGM_Trigger_Yuenchi::count);

static Ref<SystemManager> townOfCamera(const Contact& who) {
    return who.otherObject && who.otherObject->tag() == "MainCamera" ? SystemManager::Instance : Ref<SystemManager>();
}

static bool missionRuns() {
    auto trophies = TrophyManager::Instance;
    return trophies && (trophies->GoutouRunning || trophies->UFOmission1Running || trophies->UFOmission2Running || trophies->ScrubCollectRunning);
}

void ChangeMainBgmTrigger::onTriggerEnter(const Contact& who) {
    if (auto town = townOfCamera(who)) town->NextMainBGMID = BGMID;
}

void ChangeMainBgmTrigger::onTriggerLeave(const Contact& who) {
    if (auto town = townOfCamera(who)) town->NextMainBGMID = BGMTrack::None;
}

void BGM_Trigger_Yuenchi::onTriggerEnter(const Contact& who) {
    auto town = townOfCamera(who);
    if (!town || missionRuns() || town->BattleMode || town->BGM_EventON || town->BGM_DungeonON) return;
    town->Play_BGM_Yuenchi();
    count++;
}

void BGM_Trigger_Yuenchi::onTriggerLeave(const Contact& who) {
    auto town = townOfCamera(who);
    if (!town || missionRuns() || town->BattleMode || --count > 0) return;
    count = 0;
    town->Play_BGM_Main(true);
}
