#pragma once
#include "platform/component.hpp"

class FullBodyIK;
class RigidbodyCharacterController;

/// Puts the feet on the ground and the hands on what they hold.
class CharacterIK : public Component {
public:
    bool  FootIKON = true;
    float m_HandIKWeight = 1, m_LookAtHeadWeight = 0, m_LookAtEyesWeight = 0;

    void onStart() override;
    void onStep() override;
    void onDisable() override;

private:
    Ref<FullBodyIK>                   body_;
    Ref<RigidbodyCharacterController> motor_;
};
