#pragma once
#include "platform/component.hpp"

class CharacterStatus;
class FullBodyIK;
class RigidbodyCharacterController;

/// Puts the feet on the ground and the hands on what they hold.
class CharacterIK : public Component {
public:
    bool  FootIKON = true;

    void onStart() override;
    void onStep() override;
    void onDisable() override;

private:
    Ref<FullBodyIK>                   body_;
    Ref<RigidbodyCharacterController> motor_;
    Ref<CharacterStatus>              status_;
};
