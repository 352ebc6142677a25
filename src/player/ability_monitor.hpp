#pragma once
#include "platform/component.hpp"

class RigidbodyCharacterController;

/// Marks what the player aims at.
class AbilityMonitor : public Component {
public:
    Ref<Object> m_AimMark;                             ///< in the middle of the picture, where a shot goes

    void AttachCharacter(Ref<Object> character);
    void OnControllerAim(bool aims);

    void onStep() override;

private:
    Ref<RigidbodyCharacterController> m_Controller;
};
