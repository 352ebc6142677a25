#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>

/// Does damage where it hits: cars, bombs, projectiles.
class DestructableS : public Component {
public:
    float       m_DamageAmount = 50, m_ImpactForce = 5;
    std::string m_DamageEvent;                         ///< sent to what it hit
    Ref<Object> m_Explosion, m_DefaultDecal, m_DefaultDust;

    virtual void Collide(Ref<Object> originator, Ref<Object> hitTransform, Vec3 collisionPoint, Vec3 collisionNormal, bool destroy);
};

/// Hurts and throws all around it, once.
class Explosion : public Component {
public:
    float m_DamageAmount = 50, m_ImpactForce = 5, m_Radius = 5, m_Lifespan = 3;

    void Explode(Ref<Object> originator);
    void End();
};
