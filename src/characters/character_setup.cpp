/*
 * Brings characters into play bit by bit and then gets out of the way. One component wakes a list
 * of characters, a single entry per step; another applies a set of start options to one body; the
 * last hides its object once. Each works in `onStep` and disables itself when its work is done, so
 * none costs anything afterwards.
 */
#include "characters/character_setup.hpp"

#include "npc/character_ai.hpp"
#include "npc/is_rendered.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "player/character_ik.hpp"
#include "player/rigidbody_character_controller.hpp"

void CharacterActiveManager::onWake() {
    // An empty list has to stop here, because `onStep` reads an entry before it compares the
    // count.
    if (ActiveCharacters.empty()) setEnabled(false);
}

void CharacterActiveManager::onStep() {
    // A null entry still uses up its step. With three entries, steps read 0, 1 and 2, then `next_`
    // is 3 and the component stops.
    if (auto next = ActiveCharacters[next_++]) next->setActive(true);
    if (next_ == ActiveCharacters.size()) setEnabled(false);
}

void CharacterFreezeOnStart::onWake() {
    animator_ = object()->get<Animator>();
    body_ = object()->get<Body>();
    motor_ = object()->get<RigidbodyCharacterController>();
    behaviour_ = object()->get<CharacterAI>();
    seen_ = object()->inChildren<IsRendered>();
    capsule_ = object()->get<CapsuleCollider>();
}

void CharacterFreezeOnStart::onStart() {
    if (AIOFF && behaviour_) behaviour_->loopWait = -1;                // until it is given something to do
}

void CharacterFreezeOnStart::onStep() {
    setEnabled(false);
    if (RigidbodyFreeze && body_) body_->setFreeze(Body::All);
    if (RigidbodyCCOFF && motor_) motor_->setEnabled(false);
    if (IsRenderOFF) later("IsRenderOFFInvoke", 1.1f);
    if (MeshON && behaviour_ && behaviour_->Mesh) behaviour_->Mesh->setActive(true);
    // `GenericAnimeON` wins over `AnimatorOFF`, since the clip started below needs a running
    // animator.
    if (animator_) animator_->setEnabled(!AnimatorOFF || GenericAnimeON);
    if (ColliderONAfterStart) later("ColliderONInvoke", 1);
    if (GenericAnimeON && motor_) motor_->TryStartGenericAnime(GenericAnimeBase, GenericAnimeUpper, false, true, false, false);
    if (auto feet = CharacterIK_OFF ? object()->get<CharacterIK>() : nullptr) feet->setEnabled(false);
    if (MaxFriction && motor_) motor_->SetPhysicMaterialMaxFriction();
}

void CharacterFreezeOnStart::IsRenderOFFInvoke() {
    if (seen_) seen_->setEnabled(false);
}

void CharacterFreezeOnStart::ColliderONInvoke() {
    if (capsule_) capsule_->setEnabled(true);
}

void CharacterUnActiveOnStart::onStep() {
    setEnabled(false);
    if (Hidden) return;
    // Set before hiding, so that a later step finds it and leaves the object shown.
    Hidden = true;
    object()->setActive(false);
}
