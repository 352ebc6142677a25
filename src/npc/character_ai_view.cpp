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

/// Seats and beds keep their guest's body as they want it.
static bool lies(const CharacterAI& who) { return (who.m_Sit && who.m_Sit->IsActive()) || (who.m_Sleep && who.m_Sleep->IsActive()); }
static Ref<SitObject> seatOf(const CharacterAI& who) { return who.m_Sit && who.m_Sit->IsActive() ? who.m_Sit->m_SitObject : nullptr; }

static bool isBusy(MoveMode mode) {
    return mode == MoveMode::Chase || mode == MoveMode::Attack || mode == MoveMode::Defend || mode == MoveMode::Runaway;
}

static void viewPhysics(CharacterAI& who, bool on) {
    auto& body = who.m_Rigidbody;
    if (who.UseGravity && body) {
        body->setKinematic(!on || who.isRiding || drives(*who.object()));
        body->setUsesGravity(on);
    }
    if (!who.ColliderOFF_Freeze) settleBody(*who.object(), on);
    if (who.m_CapsuleCollider) who.m_CapsuleCollider->setTrigger(false);
    if (!on || !body || !who.UseGravity || who.isMoveMode != MoveMode::Goto) return;
    body->setFreeze(OnLevel);                  // until the ground below it is there
    who.later("FreezeYRelease", 0.1f);
}

void CharacterAI::CharaView(bool on) {
    bool horse = m_CharacterStatus && m_CharacterStatus->isHorse;
    if (horse || (on && knockedOut(*this))) return;
    if (on && m_Animator) animate(*m_Animator);
    else enable(m_Animator, false);
    if (!CorpseFrozen) enable(m_RagdollGenerater, on);

    auto seat = seatOf(*this);
    bool sleeps = m_Sleep && m_Sleep->IsActive();
    if (!on) {
        if (m_Rigidbody) m_Rigidbody->setFreeze(Body::All);
        if (SaveGameManager::Instance && SaveGameManager::Instance->SkipAI && !isBusy(isMoveMode)) LoopControlON();
    } else if (!ColliderOFF_Freeze) {
        bool held = sleeps || (seat && (seat->Freeze || seat->IsKinematicON));
        if (m_Rigidbody && !held) m_Rigidbody->setFreeze(Upright);
        LoopControl = false;
        LoopControlBai = 1;
    }
    if (!seat) enable(m_RigidbodyCC, on);
    if (!lies(*this)) viewPhysics(*this, on);

    bool way = m_Agent && m_Agent->enabled() && m_Agent->hasPath();
    if (way && !WaitMode && !lies(*this) && m_Rigidbody && m_Rigidbody->freeze() == Body::All) {
        enable(m_RigidbodyCC, false);
        enable(m_Animator, false);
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
    if (m_CapsuleCollider) m_CapsuleCollider->setTrigger(!solid);
    if (!m_Rigidbody) return;
    m_Rigidbody->setKinematic(!solid);
    m_Rigidbody->setFreeze(solid ? OnLevel : Upright);
}

void Wayfarer::ResetRigidbody() {
    if (!m_Rigidbody) return;
    m_Rigidbody->setVelocity({});
    m_Rigidbody->setAngularVelocity({});
    m_Rigidbody->resetInertia();
    if (!m_CapsuleCollider || m_CapsuleCollider->enabled() || !m_Rigidbody->usesGravity() || m_Rigidbody->isKinematic()) return;
    settleBody(*object(), true);
}
