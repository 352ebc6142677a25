/*
 * Keeps the aim mark in step with whether the player's character aims. Each step compares the
 * town's character with the one listened to and moves the subscription when they differ; after
 * that, the character's own events switch the mark.
 */
#include "player/ability_monitor.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "town/town_player.hpp"

static const Register<AbilityMonitor> type("AbilityMonitor", [](Fields<AbilityMonitor>& it) {
    it.field("m_AimMark", &AbilityMonitor::m_AimMark);
    it.handler("OnControllerAim", &AbilityMonitor::OnControllerAim);
});

void AbilityMonitor::AttachCharacter(Ref<Object> character) {
    // Must come before m_Controller changes, as the old character is reached only through it.
    if (m_Controller) m_Controller->object()->events().ignore("OnControllerAim", this, "OnControllerAim");
    m_Controller = character ? character->get<RigidbodyCharacterController>() : Ref<RigidbodyCharacterController>();
    if (m_Controller) m_Controller->object()->events().listen("OnControllerAim", this, "OnControllerAim");
    // No event tells of an aim already begun, so the present state is read; without a controller
    // the mark goes off.
    OnControllerAim(m_Controller && m_Controller->m_Aim);
}

void AbilityMonitor::OnControllerAim(bool aims) {
    if (m_AimMark) m_AimMark->setActive(aims);
}

void AbilityMonitor::onStep() {
    auto town = TownPlayer::here();
    auto player = town ? town->m_Character : Ref<Object>();
    if (player != (m_Controller ? Ref<Object>(m_Controller->object()) : Ref<Object>())) AttachCharacter(player);
}
