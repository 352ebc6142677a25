#pragma once
#include "platform/component.hpp"

class NavAgent;
class RigidbodyCharacterController;

/// Lets a body's motor walk where its agent wants to go, while the agent is on and does not carry the body itself.
class NavMeshAgentBridge : public Component {
public:
    void onWake() override;
    void onPhysicsStep() override;

private:
    Ref<RigidbodyCharacterController> m_Controller;
    Ref<NavAgent> m_Agent;
};

/// On bodies that players can be, while nobody steers them: they aim at whom they fight.
class AIAgent : public Component {};
