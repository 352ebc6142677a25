/*
 * Pushes, stops, freezes and hides a body whose limbs have weight, and repairs its bones
 * afterwards. Pushing and stopping walk through m_Rigidbodies, while freezing goes by named bone
 * and looks up the Body on it. RagdollFreeze ends the limp state for good: SitDown and LeaveWater
 * do nothing once isRagDollDestroy is set.
 */
#include "combat/condition.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "npc/character_ai.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/frame_slots.hpp"
#include "town/town_player.hpp"

// What is done to those who lie limp.

using Doll = RagdollGenerater;

/// Every limb gets its share by weight, so that they fly as one.
void Doll::AddExplosionForceRigidbodies(float force, Vec3 centre, float radius, float upwards) {
    float whole = 0;
    for (auto& one : m_Rigidbodies) whole += one ? one->mass() : 0;
    // The shares average out at the full force: with force 100 and masses of 10 and 30, the two
    // limbs get 50 and 150, which is 5 for each unit of mass.
    for (auto& one : m_Rigidbodies)
        if (one) one->explode(force * one->mass() * static_cast<float>(m_Rigidbodies.size()) / whole, centre, radius, upwards);
}

void Doll::ResetVelocity() {
    for (auto& one : m_Rigidbodies) {
        if (!one) return;
        one->setVelocity({});
        one->setAngularVelocity({});
        one->resetInertia();
    }
}

static void freeze(const Ref<Object>& bone, bool on, uint32_t axes) {
    auto mass = bone ? bone->get<Body>() : Ref<Body>();
    // Bones without a Body are passed over, so callers may name limbs that got no weight.
    if (!mass) return;
    mass->setKinematic(on);
    mass->setFreeze(axes);
}

void Doll::FreezeRigidbody(bool freezeHead, bool freezeLimbs) {
    if (freezeLimbs)
        for (auto& bone : {LegL_T, LegR_T, KneeL_T, KneeR_T, ArmL_T, ArmR_T, Arm2L_T, Arm2R_T}) freeze(bone, true, Body::All);
    // The trunk is held whatever the flags say; they only add the head and the limbs.
    for (auto& bone : {Hip_T, UpperBody_T, Chest_T, Chest2_T}) freeze(bone, true, Body::All);
    if (freezeHead) freeze(Head_T, true, Body::Position);
}

void Doll::UnFreezeRigidbody() {
    // Covers whatever FreezeRigidbody can hold, so nobody has to remember which flags it was
    // given.
    for (auto& bone : {Hip_T, UpperBody_T, Chest_T, Chest2_T, Head_T, LegL_T, LegR_T, KneeL_T, KneeR_T, ArmL_T, ArmR_T, Arm2L_T, Arm2R_T})
        freeze(bone, false, Body::None);
}

void Doll::HeadRB_ONOFF(bool kinematic) {
    if (auto mass = Head_T ? Head_T->get<Body>() : Ref<Body>()) mass->setKinematic(kinematic);
}

void Doll::RagdollFreeze() {
    seated_.clear();
    if (m_Rigidbodies.empty()) return;
    TakeWeightOff();
    isRagDollDestroy = true;
}

/// Who lies dead for a while is not drawn from afar.
void Doll::HideWhereFarAway() {
    auto town = TownPlayer::here();
    auto behaviour = object()->get<CharacterAI>();
    if (!town || !behaviour || !knockedOut(*object()) || (FrameSlots::FrameCnt != 0 && FrameSlots::FrameCnt != 15)) return;
    constexpr float settled = 5, bonesWithin = 15, seenWithin = 30;    // seconds, metres
    if (RagdollCount < settled) {
        RagdollCount += Time::step();
        return;
    }
    Vec3  hips = Hip_T->position();
    // The larger of the two distances counts, and height does not: 20 metres along x and 10 along
    // z make 20, so Mesh stays and Root goes.
    float away = std::max(std::abs(hips.x - town->Mx), std::abs(hips.z - town->Mz));
    auto  show = [](const Ref<Object>& part, bool on) {
        if (part && part->activeSelf() != on) part->setActive(on);
    };
    show(behaviour->Mesh, away <= seenWithin);
    show(behaviour->Root, away <= bonesWithin);
}

// ---- Repairs ----

void Doll::HipReset() {
    if (Hip_T) Hip_T->setLocalPosition(HipPos);
}

void Doll::HipTrmTo0() {
    // While limp, the hips may well lie far below the object, so only a body that is not limp is
    // put right.
    if (!isRagDoll && Hip_T && object()->position().y > Hip_T->position().y + 1) HipReset();
}

void Doll::ResetTransform() {
    if (Hip_T) object()->setPosition(Hip_T->position());
}

void Doll::FistColOFF() {
    auto inventory = object()->get<Inventory>();
    auto held = inventory ? inventory->GetCurrentItem(Inventory::Kind::Primary) : Ref<Item>();
    if (held) held->EndUse();
    if (auto status = object()->get<CharacterStatus>())
        for (auto& foot : {status->KickColliderL, status->KickColliderR})
            if (foot) foot->setEnabled(false);
}

void Doll::UpdateOffScreenON() {
    if (auto animator = object()->get<Animator>()) animator->UpdateWhenUnseen = true;
}

void Doll::IsNAN_and_IsInfinityReset() {
    for (auto& bone : {HandR_T, LegR_T, FootL_T, FootR_T}) {
        if (!bone) continue;
        Vec3 at = bone->localPosition();
        // One NaN or infinite coordinate spoils the whole sum, so a single test covers all three.
        if (!std::isfinite(at.x + at.y + at.z)) bone->setLocalPosition({});
    }
}
