#include "combat/condition.hpp"
#include "events/event_guest.hpp"
#include "events/gangs.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/orders.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "town/town_player.hpp"
#include "zones/resouces_manager.hpp"

static const Register<KickBoxingManager> type("KickBoxingManager", [](Fields<KickBoxingManager>& it) {
    it.field("Fighters", &KickBoxingManager::Fighters);
    it.field("Members", &KickBoxingManager::Members);
    it.handler("ShakeHands", &KickBoxingManager::ShakeHands);
});
static const Register<Event_KickBoxingStart> ring("Event_KickBoxingStart");

void KickBoxingManager::onWake() {
    Instance = this;
    for (auto& fighter : Fighters) sew(fighter);
}

void KickBoxingManager::onStart() {
    setEnabled(false);
    Engaged = Cleared = false;
    for (size_t i = 0; i < Fighters.size() && i < Members.size(); i++) {
        sendAway(Members[i]);
        auto fighter = bring(Fighters[i]);
        fighter->add<ResourceCharaEventRegist>()->ArrayNum = static_cast<int>(i);
        settle(Fighters[i], *fighter);
    }
}

/// One of them may come with an area, and late.
void KickBoxingManager::EventStart() {
    if (Engaged || !Members[0] || !Members[1]) return;
    Engaged = true;
    setEnabled(true);
    for (auto& fighter : Members) Orders::fight(*fighter, TownPlayer::now().m_Character);
}

/// Whoever comes back another time finds them warming up again.
void KickBoxingManager::onStep() {
    constexpr float far = 40;
    CheckGameClear();
    if (!Fighters.empty() && distance(TownPlayer::now().m_Character->position(), Fighters[0].At) > far) onStart();
}

void KickBoxingManager::ShakeHands() {
    for (auto& fighter : Members)
        if (fighter) shakeHands(*fighter);
}

void KickBoxingManager::CheckGameClear() {
    if (Cleared) return;
    for (auto& fighter : Members)
        if (fighter && !knockedOut(fighter)) return;
    TrophyManager::Instance->MissionClear(TrophyID::KickBox);
    Cleared = true;
    later("ShakeHands", 4);
}

void Event_KickBoxingStart::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest)) BattleStart();
}

void Event_KickBoxingStart::BattleStart() {
    if (auto match = KickBoxingManager::Instance) match->EventStart();
}
