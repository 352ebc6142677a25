/*
 * Reports its trophy in one of two ways, chosen by whether the object has Health: with it, OnDeath
 * calls Win; without it, the player's entering the trigger does.
 */
#include "events/event_trophy.hpp"

#include "combat/health.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/guest.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"

static const Register<EventTrophy> type("EventTrophy", [](Fields<EventTrophy>& it) {
    it.field("m_trophy", &EventTrophy::m_trophy);
    it.handler("Win", &EventTrophy::Win);
});

void EventTrophy::onStart() {
    if (object()->get<Health>()) object()->events().listen("OnDeath", this, "Win");
}

void EventTrophy::Win() {
    // Without a TrophyManager the win goes unrecorded.
    if (auto trophies = TrophyManager::Instance) trophies->MissionClear(m_trophy);
}

void EventTrophy::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest) && !object()->get<Health>()) Win();
}
