/*
 * Runs a match between the player and two fighters. Stepping into the ring makes them bow, leaving
 * it sends them back to their warm-up, and the first damage to either one starts the fight through
 * BattleStart and EventStart. From then on onStep watches for both being knocked out, and sets the
 * match up anew once the player is far away. Engaged and Cleared mark how far a match has come.
 */
#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/event_guest.hpp"
#include "events/gangs.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/guest.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "town/town_player.hpp"
#include "zones/resouces_manager.hpp"

static const Register<KickBoxingManager> type("KickBoxingManager", [](Fields<KickBoxingManager>& it) {
    it.field("Fighters", &KickBoxingManager::Fighters);
    it.field("Members", &KickBoxingManager::Members);
    it.handler("ShakeHands", &KickBoxingManager::ShakeHands);
});
static const Register<Event_KickBoxingStart> ring("Event_KickBoxingStart", [](Fields<Event_KickBoxingStart>& it) {
    it.handler("BattleStart", &Event_KickBoxingStart::BattleStart);
});

void KickBoxingManager::onWake() {
    Instance = this;
    for (auto& fighter : Fighters) sew(fighter);
}

void KickBoxingManager::onStart() {
    // onStep calls onStart again as a reset, so the frame step is turned off here and stays off
    // until EventStart.
    setEnabled(false);
    Engaged = Cleared = false;
    auto ring = World::first<Event_KickBoxingStart>();
    // Stops at the shorter list: Members has two places, so a third entry in Fighters would bring
    // nobody.
    for (size_t i = 0; i < Fighters.size() && i < Members.size(); i++) {
        sendAway(Members[i]);
        auto fighter = bring(Fighters[i]);
        fighter->add<ResourceCharaEventRegist>()->ArrayNum = static_cast<int>(i);
        // Without a ring in the world nobody listens, and blows do not start the match.
        if (ring) fighter->events().listen("OnHealthDamageDetails", ring, "BattleStart");
        settle(Fighters[i], *fighter);
    }
}

/// Nobody is struck who has only come to look: they bow, and leave the first stroke to the player.
void KickBoxingManager::Invite() {
    constexpr float hearing = 10;
    Vec3 player = TownPlayer::now().cPos;
    for (auto& fighter : Members) {
        if (Engaged || !fighter || isDown(fighter)) continue;
        auto mind = fighter->get<CharacterAI>();
        mind->m_RigidbodyCC->SetRotation(Quat::looking(flat(player - fighter->position())));
        mind->Plays = mind->m_RigidbodyCC->play({.base = "Deep Bow", .upper = "Deep Bow", .once = true});
        // Only the first of the two speaks, so the challenge is heard once.
        if (fighter == Members[0]) mind->m_chatEvent->Chat(Localize::FindChat("まくらで勝負する？"), hearing);
    }
}

void KickBoxingManager::WarmUp() {
    for (size_t i = 0; i < Members.size() && !Engaged; i++)
        if (Members[i]) settle(Fighters[i], *Members[i]);
}

/// One of them may come with an area, and late.
void KickBoxingManager::EventStart() {
    // Every blow leads here, but Engaged lets only one start the match. While a member is still
    // absent nothing is set, so a later blow can try again.
    if (Engaged || !Members[0] || !Members[1]) return;
    Engaged = true;
    setEnabled(true);
    for (auto& fighter : Members)
        if (!knockedOut(fighter)) Orders::fight(*fighter, TownPlayer::now().m_Character);
}

/// Whoever comes back another time finds them warming up again.
void KickBoxingManager::onStep() {
    constexpr float far = 40;
    // Comes before the reset, which clears the flags: a win in the very frame in which the player
    // gets too far away still counts.
    CheckGameClear();
    if (!Fighters.empty() && distance(TownPlayer::now().m_Character->position(), Fighters[0].At) > far) onStart();
}

void KickBoxingManager::ShakeHands() {
    for (auto& fighter : Members)
        if (fighter) shakeHands(*fighter);
}

void KickBoxingManager::CheckGameClear() {
    if (Cleared) return;
    // One who stands is enough to go on; an empty place does not hold up the win.
    for (auto& fighter : Members)
        if (fighter && !knockedOut(fighter)) return;
    TrophyManager::Instance->MissionClear(TrophyID::KickBox);
    // The check runs in every frame of the match, and this keeps the reward to one until onStart
    // resets it.
    Cleared = true;
    later("ShakeHands", 4);
}

void Event_KickBoxingStart::onTriggerEnter(const Contact& guest) {
    if (auto match = KickBoxingManager::Instance; match && isPlayer(guest)) match->Invite();
}

void Event_KickBoxingStart::onTriggerLeave(const Contact& guest) {
    if (auto match = KickBoxingManager::Instance; match && isPlayer(guest)) match->WarmUp();
}

void Event_KickBoxingStart::BattleStart() {
    if (auto match = KickBoxingManager::Instance) match->EventStart();
}
