/*
 * Runs the showdown round the gang's tower, from the first shooters to the last one sent home. The
 * player's arrival places the first members at once; the boss, the notice about him and the
 * helpers follow by named timers. Bodies are made by MakeMob, which also sees to it that Watch
 * runs every five seconds. It ends in one of two ways: the boss falls, which clears the mission
 * and empties the place 15 seconds later, or the player goes far away, which puts the state back
 * so that it can begin again.
 */
#include "events/gang_attack.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/event_guest.hpp"
#include "events/mission.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "people/guest.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"

static const Register<BuildingBreakManager> type("BuildingBreakManager", [](Fields<BuildingBreakManager>& it) {
    it.field("BotangumiPoints", &BuildingBreakManager::BotangumiPoints);
    it.field("BotangumiAddPoints", &BuildingBreakManager::BotangumiAddPoints);
    it.field("KumityouMomoPoints", &BuildingBreakManager::KumityouMomoPoints);
    it.field("DefendPoint", &BuildingBreakManager::DefendPoint);
    it.field("maxGangMembers", &BuildingBreakManager::maxGangMembers);
    // Timers and listeners find these methods by the text given here, so a renamed method needs
    // the same new name in its later, repeat, cancel and listen calls.
    it.handler("SpawnBoss", &BuildingBreakManager::SpawnBoss);
    it.handler("BossOnTowerNotice", &BuildingBreakManager::BossOnTowerNotice);
    it.handler("BotangumiAddInvoke", &BuildingBreakManager::BotangumiAddInvoke);
    it.handler("BossBeaten", &BuildingBreakManager::BossBeaten);
    it.handler("EndAttack", &BuildingBreakManager::EndAttack);
    it.handler("Watch", &BuildingBreakManager::Watch);
});
static const Register<Event_BotangumiAtackStart> startType("Event_BotangumiAtackStart", [](Fields<Event_BotangumiAtackStart>& it) {
    it.handler("AttackStart", &Event_BotangumiAtackStart::AttackStart);
});

constexpr const char *Member = "Enemy/Yakuza2_FBX_LOD3Botangumi", *Boss = "Enemy/KumityoBotangumi";

static void notice(const char* key) { TownMessages::now().MessageAdd(Localize::FindEvent(key), 3); }

void BuildingBreakManager::onStart() { sewAhead({Member, Boss}); }

// ---- It begins ----

void Event_BotangumiAtackStart::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest)) AttackStart(0);
}

void Event_BotangumiAtackStart::AttackStart(int) {
    if (auto gang = BuildingBreakManager::Instance) gang->BotangumiVisible();
}

// Whoever is made here lands in gangMobs, the list that EndAttack sends away and Watch measures
// distances to. Callers that leave out sniper get one who fights from afar.
Ref<Object> BuildingBreakManager::MakeMob(const char* who, const Object& point, bool sniper) {
    auto body = bring(who, point);
    auto mind = body->get<CharacterAI>();
    mind->m_EnemyType = EnemyType::YakuzaBotan;
    mind->DefendPoint = DefendPoint;
    Orders::fight(*body, TownPlayer::now().m_Character, sniper ? Fights::FromAfar : Fights::Closely);
    body->get<ChatEvent>()->Chat(Localize::FindChat("このクズめ！"), 50);
    gangMobs.push_back(body);
    // One watch serves the whole gang; without the question each new member would add another.
    if (!waitsFor("Watch")) repeat("Watch", 5, 5);
    return body;
}

void BuildingBreakManager::StartEvent(const Object& point, bool sniper, int kind) {
    constexpr const char* bodies[]{"Enemy/sagyouinfacenum1", Member, Boss};
    // The kind is an index into bodies: 0 a worker, 1 a member, 2 the boss. Other numbers are
    // turned away before the array is read.
    if (enemiesAreOff() || kind < 0 || kind >= static_cast<int>(std::size(bodies))) return;
    auto body = MakeMob(bodies[kind], point, sniper);
    if (auto worker = kind == 0 ? body->get<CharacterAI>() : nullptr) {
        // A worker does not belong to the gang, so the side and the place to defend that MakeMob
        // has just given him are taken back.
        worker->m_EnemyType = EnemyType::None;
        worker->DefendPoint = nullptr;
    }
    if (kind == 1) BotangumiCnt++;
    if (kind == 2) KumityoObj = body;
}

bool BuildingBreakManager::BossIsBeaten() const { return knockedOut(KumityoObj); }

void BuildingBreakManager::BotangumiVisible() {
    if (gangShown || enemiesAreOff()) return;
    // Further visits to the trigger do nothing from here on, until Watch clears the flag.
    gangShown = true;
    for (auto& point : BotangumiPoints) MakeMob(Member, *point);
    // The count is of those who have come, and is not lowered here when one falls. With 12 points
    // and a limit of 20, eight more can come in the whole attack, however many are beaten.
    BotangumiCnt += static_cast<int>(BotangumiPoints.size());
    notice("注意！ロケランがいっぱい！ 止まると当たるよ！");
    later("SpawnBoss", 2);
    later("BossOnTowerNotice", 6);
}

void BuildingBreakManager::BossOnTowerNotice() { notice("ボスが塔の上にいる！"); }

void BuildingBreakManager::SpawnBoss() {
    KumityoObj = MakeMob(Boss, *KumityouMomoPoints);
    KumityoObj->events().listen("OnDeath", this, "BossBeaten");
    later("BotangumiAddInvoke", 20);
}

// ---- Until the boss has had enough ----

void BuildingBreakManager::BotangumiAddInvoke() {
    constexpr float inEarshot = 148;
    // Returning without a new timer ends the chain of reinforcements for good.
    if (enemiesAreOff() || !KumityoObj || knockedOut(KumityoObj)) return;
    // Too far off, nobody comes, but the question is asked again in 15 seconds.
    if (distance(KumityoObj->position(), TownPlayer::now().m_Character->position()) > inEarshot) return later("BotangumiAddInvoke", 15);
    for (auto& point : BotangumiAddPoints) {
        // The limit is tested before each point: if 18 have come and 20 may, the first two points
        // get somebody and the rest stay empty.
        if (BotangumiCnt >= maxGangMembers) break;
        MakeMob(Member, *point);
        BotangumiCnt++;
    }
    later("BotangumiAddInvoke", 10);
}

void BuildingBreakManager::BossBeaten() {
    TrophyManager::Instance->MissionClear(TrophyID::Event_Botangumi);
    // gangShown stays set, so a won showdown does not start again when the player walks back in.
    later("EndAttack", 15);
}

/// Without him they go home.
void BuildingBreakManager::EndAttack() {
    cancel("Watch");
    mission::sendAway(gangMobs);
}

/// Who has walked off or was carried off can try again.
void BuildingBreakManager::Watch() {
    constexpr float far = 220;
    Vec3 player = TownPlayer::now().m_Character->position();
    // One member within 220 is enough to keep the attack going. References to bodies that are gone
    // are passed over, so if none is left while the boss is not beaten, it counts as given up.
    if (BossIsBeaten() || std::ranges::any_of(gangMobs, [&](auto& one) { return one && distance(one->position(), player) < far; })) return;
    // These may still be pending, as the first watch comes after 5 seconds and the notice after 6.
    // Left alone, they would go on with an attack that has just been called off.
    for (auto* call : {"SpawnBoss", "BossOnTowerNotice", "BotangumiAddInvoke"}) cancel(call);
    EndAttack();
    gangShown = false;
    BotangumiCnt = 0;
    KumityoObj = nullptr;
}
