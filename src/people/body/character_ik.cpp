#include "people/body/character_ik.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"

static const Register<CharacterIK> type("CharacterIK", [](Fields<CharacterIK>& it) {
    it.field("FootIKON", &CharacterIK::FootIKON);
});

void CharacterIK::onStart() {
    body_ = object()->get<FullBodyIK>();
    if (!body_) body_ = object()->add<FullBodyIK>();
    motor_ = object()->get<RigidbodyCharacterController>();
}

/// Feet feel for the ground only where there is some.
void CharacterIK::onStep() {
    bool stands = FootIKON && motor_ && motor_->m_Grounded;
    if (body_->feetOnGround != stands) body_->feetOnGround = stands;
    if (body_->enabled() != stands) body_->setEnabled(stands);
}

void CharacterIK::onDisable() {
    if (body_) body_->setEnabled(false);
}
