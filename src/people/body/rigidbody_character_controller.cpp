/*
 * Sets the motor up and handles what befalls the body outside its physics step. onWake collects
 * the components, the ranked abilities and the capsule's measures that the step later builds on;
 * delayed calls and events then reach the private methods by their registered names. A slide hangs
 * on one flag, Suberi, and two delayed calls: while it is set, Move does nothing and StopMovement
 * leaves the speeds alone. Death stops abilities and movement and begins to listen for the
 * respawn, which ends that listening again.
 */
#include "people/body/rigidbody_character_controller.hpp"

#include "inventory/inventory.hpp"
#include "looks/now_chara_making.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/solid_body.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "player/controller_handler.hpp"

// The motor's life: what scenes set on it, placing and pinning the body, slides, death and return.

using Motor = RigidbodyCharacterController;

// BigFlag is the one piece of running state among these fields; the others are settings. OnDeath,
// OnRespawn and the two Suberi handlers are named again as strings below, so a new name has to go
// into both places.
struct MotorRegistration {
    static void describe(Fields<Motor>& it) {
        it.field("m_MovementType", &Motor::m_MovementType);
        it.field("m_MovementConstraint", &Motor::m_MovementConstraint);
        it.field("m_UseRootMotion", &Motor::m_UseRootMotion);
        it.field("m_RootMotionSpeedMultiplier", &Motor::m_RootMotionSpeedMultiplier);
        it.field("m_RotationSpeed", &Motor::m_RotationSpeed);
        it.field("m_AimRotationSpeed", &Motor::m_AimRotationSpeed);
        it.field("m_GroundSpeed", &Motor::m_GroundSpeed);
        it.field("m_AirSpeed", &Motor::m_AirSpeed);
        it.field("m_GroundDampening", &Motor::m_GroundDampening);
        it.field("m_AirDampening", &Motor::m_AirDampening);
        it.field("m_GroundStickiness", &Motor::m_GroundStickiness);
        it.field("m_SkinWidth", &Motor::m_SkinWidth);
        it.field("m_MaxStepHeight", &Motor::m_MaxStepHeight);
        it.field("m_StepOffset", &Motor::m_StepOffset);
        it.field("m_StepSpeed", &Motor::m_StepSpeed);
        it.field("m_SlopeLimit", &Motor::m_SlopeLimit);
        it.field("m_CapsuleCollider", &Motor::m_CapsuleCollider);
        it.field("m_LinkedColliders", &Motor::m_LinkedColliders);
        it.field("m_GroundedIdleFrictionMaterial", &Motor::m_GroundedIdleFrictionMaterial);
        it.field("m_GroundedMovingFrictionMaterial", &Motor::m_GroundedMovingFrictionMaterial);
        it.field("m_StepFrictionMaterial", &Motor::m_StepFrictionMaterial);
        it.field("m_SlopeFrictionMaterial", &Motor::m_SlopeFrictionMaterial);
        it.field("m_AirFrictionMaterial", &Motor::m_AirFrictionMaterial);
        it.field("m_Abilities", &Motor::m_Abilities);
        it.field("BigFlag", &Motor::BigFlag);
        it.handler("StopMovement", &Motor::StopMovement);
        it.handler("SetPhysicMaterialFrictionless", &Motor::SetPhysicMaterialFrictionless);
        it.handler("OnDeath", &Motor::OnDeath);
        it.handler("OnRespawn", &Motor::OnRespawn);
        it.handler("SuberiStartInvoke", &Motor::SuberiStartInvoke);
        it.handler("SuberiInvoke", &Motor::SuberiInvoke);
    }
};
static const Register<Motor> type("RigidbodyCharacterController", MotorRegistration::describe);

void Motor::onWake() {
    // Leaves before any component is looked up, so the methods below have to cope with references
    // that were not filled.
    if (NowCharaMaking::Instance) return setEnabled(false);
    m_Rigidbody = object()->get<Body>();
    if (!m_CapsuleCollider) m_CapsuleCollider = object()->get<CapsuleCollider>();
    m_Animator = object()->get<Animator>();
    m_AnimatorMonitor = object()->get<AnimatorMonitor>();
    m_RagdollGenerater = object()->get<RagdollGenerater>();
    m_Fly = object()->get<Fly>();
    m_Fall = object()->get<Fall>();
    m_GenericAnime = object()->get<GenericAnime>();
    mInventory = object()->get<Inventory>();
    // A list that is already filled keeps its own order. Otherwise m_Index decides, and the stable
    // sort leaves equal ones in the order in which they were found. The place in this list is the
    // rank that TryStartAbility goes by.
    if (m_Abilities.empty()) {
        m_Abilities = object()->all<Ability>();
        std::stable_sort(m_Abilities.begin(), m_Abilities.end(), [](auto& a, auto& b) { return a->m_Index < b->m_Index; });
    }
    // SetGrounded measures a fall from here, so a body that starts high up does not report a drop
    // from height 0.
    highest_ = object()->position().y;
    m_LookRotation = Quat::angles(0, object()->angles().y, 0);
    if (!m_CapsuleCollider) return;
    // UpdateCollider adds to these untouched measures, so adjustments do not pile up. With -0.5 on
    // a height of 1.6 the capsule becomes 1.1 high and its centre sinks by 0.25, which keeps its
    // bottom where it was.
    capsuleHeight_ = m_CapsuleCollider->height();
    capsuleCenter_ = m_CapsuleCollider->center();
    // Colliders within the body would otherwise push against its own capsule.
    for (auto& own : object()->allInChildren<Collider>(true))
        if (own != m_CapsuleCollider) m_CapsuleCollider->ignore(own);
}

/// Bodies that are not walked rest where they are put: nobody falls through the floor while nobody looks.
void Motor::onEnable() {
    object()->events().listen("OnDeath", this, "OnDeath");
    settleBody(*object());
}
void Motor::onDisable() {
    object()->events().ignore("OnDeath", this, "OnDeath");
    if (!enabled()) settleBody(*object());     // else it is hidden or destroyed as a whole
}

// ---- Placing and stopping ----

void Motor::SetPosition(Vec3 position) { put(*object(), position); }
void Motor::SetRotation(Quat rotation) { object()->setRotation(rotation); }

// During a slide the speeds stay, since they are what carries the body on; only the pose is
// renewed.
void Motor::StopMovement() {
    if (Suberi) return HoldSlidePose();
    // The step adds the difference between the new and the previous root motion to the velocity. A
    // previous 3 left behind here would turn into a push of -3 on a body that has just been
    // stopped.
    m_Velocity = m_RootMotionForce = m_PrevRootMotionForce = {};
    if (!m_Rigidbody) return;
    m_Rigidbody->setVelocity({});
    m_Rigidbody->setAngularVelocity({});
}

void Motor::SetAim(bool on) {
    // Listeners hear of changes only, not of each call.
    if (m_Aim == on) return;
    m_Aim = on;
    object()->events().raise("OnControllerAim", {on});
}

// ---- Friction and slides ----

void Motor::SetPhysicMaterial(PhysicsMaterial material) {
    if (m_CapsuleCollider) m_CapsuleCollider->setMaterial(material);
    for (auto& linked : m_LinkedColliders)
        if (linked) linked->setMaterial(material);
}

void Motor::SetPhysicMaterialMaxFriction() {
    // The idle material grips, and would brake a slide that is still under way.
    if (!Suberi) SetPhysicMaterial(m_GroundedIdleFrictionMaterial);
}

// Both delays count from this call, so the slide lasts 2.5 seconds and the second handler runs 2
// seconds after the first. Because Move returns early while Suberi is set, UpdateFriction cannot
// swap the slippery material for another.
void Motor::SetPhysicMaterialFrictionless() {
    SetPhysicMaterial(m_GroundedMovingFrictionMaterial);
    Suberi = true;
    later("SuberiStartInvoke", 0.5f);
    later("SuberiInvoke", 2.5f);
}

// UpdateAnimator rests together with Move during a slide, so the inputs are set by hand: full
// ahead, nothing sideways, no turn.
void Motor::HoldSlidePose() {
    if (!m_AnimatorMonitor) return;
    m_AnimatorMonitor->SetForwardInputValue(1);
    m_AnimatorMonitor->SetHorizontalInputValue(0);
    m_AnimatorMonitor->SetYawValue(0);
}

static void footIkOff(Object& body) {
    if (auto ik = body.get<CharacterIK>()) ik->FootIKON = false;
}

// SetPhysicMaterial does not look at Suberi, so the material may have been replaced in the first
// half second; it is put on again here.
void Motor::SuberiStartInvoke() {
    if (m_Animator) m_Animator->setEnabled(true);
    SetPhysicMaterial(m_GroundedMovingFrictionMaterial);
    HoldSlidePose();
    footIkOff(*object());
}

// With the flag down, Move works again from its next call, and the friction follows from ground
// and movement as usual.
void Motor::SuberiInvoke() {
    Suberi = false;
    if (m_GenericAnime) m_GenericAnime->Suberi = false;
    // A body tagged Player does not get its CharacterAI switched on here.
    if (auto behaviour = object()->get<CharacterAI>(); behaviour && object()->tag() != "Player") behaviour->setEnabled(true);
    footIkOff(*object());
}

// ---- Knocked out and back ----

void Motor::OnDeath() {
    TryStopAllAbilities();
    StopMovement();
    // Set directly rather than through SetAim, so no OnControllerAim goes out.
    m_Aim = false;
    settleBody(*object());
    // Listened for only between death and return; OnRespawn takes itself off again.
    object()->events().listen("OnRespawn", this, "OnRespawn");
}

void Motor::OnRespawn() {
    settleBody(*object());
    // StopMovement skips the speeds if death came during a slide, so they are cleared here in any
    // case.
    if (m_Rigidbody) m_Rigidbody->setVelocity({});
    m_RootMotionForce = m_PrevRootMotionForce = {};
    object()->events().ignore("OnRespawn", this, "OnRespawn");
}
