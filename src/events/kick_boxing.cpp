#include "combat/health.hpp"
#include "events/event_guest.hpp"
#include "events/gangs.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/orders.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "town/town_player.hpp"

static const Register<KickBoxingManager> type("KickBoxingManager", [](Fields<KickBoxingManager>& it) {
    it.field("Fighters", &KickBoxingManager::Fighters);
    it.field("Members", &KickBoxingManager::Members);
});
static const Register<Event_KickBoxingStart> ring("Event_KickBoxingStart");

void KickBoxingManager::onStart() {
    setEnabled(false);
    for (size_t i = 0; i < Fighters.size() && i < Members.size(); i++) {
        Members[i] = bring(Fighters[i]);
        settle(Fighters[i], *Members[i]);
    }
}

/// One of them may come with an area, and late.
void KickBoxingManager::EventStart() {
    if (Engaged || !Members[0] || !Members[1]) return;
    Engaged = true;
    setEnabled(true);
    for (auto& fighter : Members) Orders::fight(*fighter, TownPlayer::now().m_Character);
}

void KickBoxingManager::onStep() { CheckGameClear(); }

void KickBoxingManager::CheckGameClear() {
    for (auto& fighter : Members)
        if (fighter && fighter->get<Health>()->m_CurrentHealth > 0) return;
    TrophyManager::Instance->MissionClear(TrophyID::KickBox);
    Cleared = true;
    setEnabled(false);
}

void Event_KickBoxingStart::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest)) BattleStart();
}

void Event_KickBoxingStart::BattleStart() {
    if (auto match = KickBoxingManager::Instance) match->EventStart();
}
