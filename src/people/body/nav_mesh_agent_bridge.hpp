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

/// Holds what a body that nobody steers aims at.
class AIAgent : public Component {
public:
    Ref<Object> TargetTransform;

    void SetTarget(Ref<Object> target) { TargetTransform = target; }
};
