/*
 * Makes things happen at places in the hideout: a stage trigger brings enemies or shows objects,
 * according to its eventType. Enemies are made by the dungeon manager, which in turn calls the
 * trigger marked AddToManager when the boss needs help. The warp triggers offer the way in and out
 * by the action button, and the exit trigger has the building taken down once the main camera
 * leaves it.
 */
#include "core/localize.hpp"
#include "events/gang_dungeon.hpp"
#include "events/mission.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/guest.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_prompts.hpp"

static const RegisterMembers<DungeonStage>  stages;
static const RegisterMembers<EventWarpType> warps;
static const Register<BotangumiDungeonEventTrigger> type("BotangumiDungeonEventTrigger", [](Fields<BotangumiDungeonEventTrigger>& it) {
    it.field("eventType", &BotangumiDungeonEventTrigger::eventType);
    it.field("TargetObj", &BotangumiDungeonEventTrigger::TargetObj);
    it.field("TargetTrm", &BotangumiDungeonEventTrigger::TargetTrm);
    it.field("MesString", &BotangumiDungeonEventTrigger::MesString);
    it.field("AnyNumberOfTimes", &BotangumiDungeonEventTrigger::AnyNumberOfTimes);
    it.field("AddToManager", &BotangumiDungeonEventTrigger::AddToManager);
});
static const Register<EventWarpTrigger> warpType("EventWarpTrigger", [](Fields<EventWarpTrigger>& it) {
    it.field("etype", &EventWarpTrigger::etype);
    it.field("Debug", &EventWarpTrigger::Debug);
});
static const Register<BotangumiInsideExitTrigger> exitType("BotangumiInsideExitTrigger");

// ---- Stages ----

void BotangumiDungeonEventTrigger::onWake() {
    // The manager has to be awake already, as its Instance is set when it wakes. If several
    // triggers are marked, the last to wake is the one it calls.
    if (AddToManager && BotangumiDungeonManager::Instance) BotangumiDungeonManager::Instance->momoTrigger = this;
}

void BotangumiDungeonEventTrigger::onTriggerEnter(const Contact& guest) {
    // SwitchON is asked only here. The manager calls MakeMobRoutine directly and so gets help
    // again and again from a trigger that has already happened.
    if (!SwitchON && isPlayer(guest)) MakeMobRoutine();
}

void BotangumiDungeonEventTrigger::MakeMobRoutine() {
    switch (eventType) {
    case DungeonStage::Event1_MakeSagyoin: start(MakeMob(DungeonEnemy::Worker)); break;
    case DungeonStage::Event2_ObjON: show("debuff (5)"); break;
    case DungeonStage::Event3_FireON: show("FireBlast01S"); break;
    case DungeonStage::Event4_MakeKumiinRocket: start(MakeMob(DungeonEnemy::RocketMember)); break;
    case DungeonStage::Event5_MakeKumiinKatana: start(MakeMob(DungeonEnemy::KatanaMember)); break;
    case DungeonStage::Event6_MakeTire: start(MakeMob(DungeonEnemy::TireRobot)); break;
    case DungeonStage::Event8_MakeKumityoSP:
        start(MakeMob(DungeonEnemy::SpecialBoss));
        TownMusic::now().Play_BGM_BotangumiInsideBoss();
        break;
    default: break;
    }
    // A trigger that works once gives its notices the first time only, so later help for the boss
    // comes without them. With AnyNumberOfTimes the flag stays false, and the notices come back
    // each time.
    if (!SwitchON)
        for (auto& key : MesString) TownMessages::now().MessageAdd(Localize::FindEvent(key), 4);
    SwitchON = !AnyNumberOfTimes;
}

void BotangumiDungeonEventTrigger::show(const char* sound) {
    for (auto& thing : TargetObj) {
        // The sound belongs to the appearing: what is already visible makes none, and a fire that
        // burns is not started afresh.
        if (!thing->activeSelf()) mission::sound(sound);
        thing->setActive(true);
        if (auto fire = thing->inChildren<Particles>(); fire && !fire->playing()) fire->play();
    }
}

Routine BotangumiDungeonEventTrigger::MakeMob(DungeonEnemy kind) {
    for (auto& point : TargetTrm) {
        if (auto dungeon = BotangumiDungeonManager::Instance) dungeon->MakeMob(*point, kind);
        // The short pause spreads the bodies out in time instead of making them all at one stroke.
        co_await seconds(0.01f);
    }
}

// ---- In and out ----

void EventWarpTrigger::onStart() {
    auto trophies = TrophyManager::Instance;
    bool open = Debug || (trophies && trophies->MissionCheck(TrophyID::Event_Botangumi));
    // Only the entrance is shut, until the trophy of the showdown at the tower has been won; the
    // exits stay as they are. Debug opens it without the trophy.
    if (etype == EventWarpType::BotangumiDungeonEnter && !open) object()->setActive(false);
}

void EventWarpTrigger::onTriggerEnter(const Contact& guest) {
    using enum ActionSwitchType;
    // Picked by the value of etype, so the order must be that of EventWarpType.
    static constexpr ActionSwitchType offers[] = {BotangumiDungeonEnter, BotangumiDungeonExit1, BotangumiDungeonExit2};
    offerAction(*this, guest, offers[static_cast<size_t>(etype)]);
}

void EventWarpTrigger::onTriggerLeave(const Contact& guest) { withdrawAction(*this, guest); }

void BotangumiInsideExitTrigger::onTriggerLeave(const Contact& guest) {
    // Only the main camera counts, so the player's body or an enemy passing the border leaves the
    // building standing. A second leaving does no harm, because ResetBuilding returns when there
    // is no building.
    if (!guest.otherObject || guest.otherObject->tag() != "MainCamera") return;
    if (auto dungeon = BotangumiDungeonManager::Instance) dungeon->ResetBuilding();
}
