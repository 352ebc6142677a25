#pragma once
#include "platform/component.hpp"

/// A gun that stands still and turns to its target.
class SimpleTurret : public Component {
public:
    float m_RotationSpeed = 5, m_SqrFireRange = 400, m_FireDelay = 1;
    bool  FireRangeON = true;
    Ref<Object> m_TargetTransform, m_Transform, m_Projectile, m_FireLocation, Originater;

    void AttackStart(Ref<Object> target);
    void RotateTowardsTarget();
    void CheckForAttack();

    void onWake() override;
    void onStep() override;

private:
    double lastShot_ = -1;
};
