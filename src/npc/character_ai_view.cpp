#include "combat/condition.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "save/save_game_manager.hpp"

// Who is near enough to be shown lives in full: animation, speech, motor, physics. Who is not glides along its way, or rests.

constexpr uint32_t Upright = Body::Rotation, OnLevel = Body::Rotation | Body::PositionY;

void CharacterAI::LoopControlON() {
    LoopControl = true;
    LoopControlBai = LoopPeriod;
}

void CharacterAI::VisibleMesh(bool on) {
    for (auto& part : {Mesh, Root})
        if (part) part->setActive(on);
}

static bool isBusy(MoveMode mode) {
    return mode == MoveMode::Chase || mode == MoveMode::Attack || mode == MoveMode::Defend || mode == MoveMode::Runaway;
}

void CharacterAI::CharaView(bool on) {
    bool horse = m_CharacterStatus && m_CharacterStatus->isHorse;
    if (horse || (on && knockedOut(*this))) return;
    if (on && m_Animator) animate(*m_Animator);
    else enable(m_Animator, false);
    if (!CorpseFrozen) enable(m_RagdollGenerater, on);

    if (on && !ColliderOFF_Freeze) {
        LoopControl = false;
        LoopControlBai = 1;
    } else if (!on && SaveGameManager::Instance && SaveGameManager::Instance->SkipAI && !isBusy(isMoveMode)) LoopControlON();
    enable(m_RigidbodyCC, on);
    if (on && m_Rigidbody && m_Rigidbody->freeze() == Upright && isMoveMode == MoveMode::Goto) {
        m_Rigidbody->setFreeze(OnLevel);       // until the ground below it is there
        later("FreezeYRelease", 0.1f);
    }
    settleCarrier(*this);
}

void CharacterAI::FreezeYRelease() {
    if (isMoveMode == MoveMode::Goto && m_Rigidbody && m_Rigidbody->usesGravity() && !m_Rigidbody->isKinematic() && m_Rigidbody->freeze() == OnLevel)
        m_Rigidbody->setFreeze(Upright);
}

void CharacterAI::ViewOffIfStopped() {
    if (m_IsRendered && !m_IsRendered->isRendered && m_IsRendered->AnimatorStop) CharaView(false);
}

void CharacterAI::ViewOffUnseen() {
    if (m_IsRendered && !m_IsRendered->isRendered && object()->tag() != "Player") CharaView(false);
}

// ---- The body among others ----

void Sitter::BodySolid(bool solid) {
    slipThrough(*object(), !solid);
}

void Wayfarer::ResetRigidbody() {
    if (!m_Rigidbody) return;
    m_Rigidbody->setVelocity({});
    m_Rigidbody->setAngularVelocity({});
    m_Rigidbody->resetInertia();
}
