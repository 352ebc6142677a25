#include "people/body/character_ik.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"

static const Register<CharacterIK> type("CharacterIK", [](Fields<CharacterIK>& it) {
    it.field("FootIKON", &CharacterIK::FootIKON);
});

void CharacterIK::onStart() {
    body_ = object()->get<FullBodyIK>();
    if (!body_) body_ = object()->add<FullBodyIK>();
    motor_ = object()->get<RigidbodyCharacterController>();
    status_ = object()->get<CharacterStatus>();
}

/// Feet feel for the ground only where there is some, and stay where a pose puts them.
void CharacterIK::onStep() {
    bool stands = FootIKON && motor_ && motor_->m_Grounded && !(status_ && status_->PoseMode);
    if (body_->feetOnGround != stands) body_->feetOnGround = stands;
    if (body_->enabled() != stands) body_->setEnabled(stands);
}

void CharacterIK::onDisable() {
    if (body_) body_->setEnabled(false);
}
