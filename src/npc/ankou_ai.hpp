#pragma once
#include "platform/component.hpp"

class Health;

/// The anglerfish of the cooking lesson: it chases people and bites their heads.
class AnkouAI : public Component {
public:
    Ref<Object> Target;
    float       MoveSpeed = 0.2f;
    Ref<Health> m_Health;

    void ResetDeath();
    void RigidbodyON();
    void JumpStart();
    void JumpLand();
};
