/*
 * Settles how characters stand when a scene begins. One component switches listed objects on, one
 * entry a step; one stills parts of its own object in its first step; one makes its own object
 * inactive. Each switches itself off once its work is done. The registrations tie field and
 * handler names to members, and delayed calls find their handlers by those names.
 */
#include "people/character_setup.hpp"

#include "npc/character_ai.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

// A befriended struct, because the two handlers it names are private members.
struct CharacterSetupRegistration {
    static void freeze(Fields<CharacterFreezeOnStart>& it) {
        using Freeze = CharacterFreezeOnStart;
        it.field("RigidbodyFreeze", &Freeze::RigidbodyFreeze); it.field("AnimatorOFF", &Freeze::AnimatorOFF);
        it.field("RigidbodyCCOFF", &Freeze::RigidbodyCCOFF); it.field("AIOFF", &Freeze::AIOFF);
        it.field("ColliderONAfterStart", &Freeze::ColliderONAfterStart); it.field("IsRenderOFF", &Freeze::IsRenderOFF);
        it.field("MeshON", &Freeze::MeshON); it.field("GenericAnimeON", &Freeze::GenericAnimeON);
        it.field("CharacterIK_OFF", &Freeze::CharacterIK_OFF); it.field("MaxFriction", &Freeze::MaxFriction);
        it.field("GenericAnimeBase", &Freeze::GenericAnimeBase); it.field("GenericAnimeUpper", &Freeze::GenericAnimeUpper);
        // These strings must match the ones that onStep gives to later().
        it.handler("IsRenderOFFInvoke", &Freeze::IsRenderOFFInvoke); it.handler("ColliderONInvoke", &Freeze::ColliderONInvoke);
    }
};
static const Register<CharacterFreezeOnStart> frozen("CharacterFreezeOnStart", CharacterSetupRegistration::freeze);
static const Register<CharacterActiveManager> arrivals("CharacterActiveManager", [](Fields<CharacterActiveManager>& it) {
    it.field("ActiveCharacters", &CharacterActiveManager::ActiveCharacters);
});
static const Register<CharacterUnActiveOnStart> hidden("CharacterUnActiveOnStart");

void CharacterActiveManager::onWake() {
    // onStep reads an entry before it compares next_ with the size, so an empty list must not get
    // that far.
    if (ActiveCharacters.empty()) setEnabled(false);
}

void CharacterActiveManager::onStep() {
    // An empty entry is passed over but still uses up its step. With three entries next_ goes to
    // 1, 2 and 3, and the third step ends the work.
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
    // Comes first so that the settings below are applied once and not in each step.
    setEnabled(false);
    if (RigidbodyFreeze && body_) body_->setFreeze(Body::All);
    if (RigidbodyCCOFF && motor_) motor_->setEnabled(false);
    if (IsRenderOFF) later("IsRenderOFFInvoke", 1.1f);
    if (MeshON && behaviour_ && behaviour_->Mesh) behaviour_->Mesh->setActive(true);
    // GenericAnimeON outweighs AnimatorOFF: with both true the animator stays on, since the clips
    // started below need it.
    if (animator_) animator_->setEnabled(!AnimatorOFF || GenericAnimeON);
    if (ColliderONAfterStart) later("ColliderONInvoke", 1);
    if (GenericAnimeON && motor_) motor_->play({.base = GenericAnimeBase, .upper = GenericAnimeUpper, .walks = true});
    // The part is looked up only when it is to be switched off; otherwise the null pointer skips
    // the call.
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
    // Hidden stays true after the first time, so somebody activated later is not hidden again if
    // this component is enabled once more.
    if (Hidden) return;
    Hidden = true;
    object()->setActive(false);
}
