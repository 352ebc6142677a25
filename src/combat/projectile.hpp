/*
 * Declares what flies and what bursts, both built on DestructableS. The public values of a
 * Projectile are mostly set up beforehand, while the private ones belong to a single flight and
 * are overwritten by Initialize. A Grenade needs only its thrower and a time.
 */
#pragma once
#include "combat/destructable.hpp"
#include "combat/enemy_type.hpp"

#include <vector>

class Body;
class Collider;

enum class ProjectileType { Standard, Seeker, ClusterBomb, Ball, UpAndFall };

/// Flies, thrown or fired.
class Projectile : public DestructableS {
public:
    ProjectileType m_ProjectileType = ProjectileType::Standard;
    float m_InitialSpeed = 0, m_Speed = 10, m_Lifespan = 10;
    // Initialize sets EnemyTypeNoHitFlag anew for each flight; the other three are registered
    // fields.
    bool  m_DestroyOnCollision = true, isPlayer = false, fadeoutScale = false, EnemyTypeNoHitFlag = false;
    EnemyType m_EnemyType = EnemyType::None;
    // Whom a seeker may choose from; entries can become null during the flight.
    std::vector<Ref<Object>> enemyList;
    std::string m_SeekTag = "Enemy";
    // The full height, from which the fading is reckoned.
    float SizeY = 1;

    void Initialize(Vec3 direction, Vec3 torque, Ref<Object> originator, Ref<Object> targetTrm, bool EnemyTypeNoHit, EnemyType enemyType);

    void onPhysicsStep() override;
    void onCollisionEnter(const Contact& collision) override;

private:
    void ThrowBall(Body& body);
    void PassThrough(const Ref<Object>& shooter);
    Ref<Object> originator_, target_;
    std::vector<Ref<Collider>> passes_;                // the shooter's own: it begins among them
    // Points in time on the clock of Time::now(), not durations.
    double      born_ = 0, retargetAt_ = 0;
};

/// Bursts after a while.
class Grenade : public DestructableS {
public:
    float m_Lifespan = 5;

    void ApplyThrowForce(Ref<Object> thrower, Vec3 force, Vec3 torque);
    void Burst();

private:
    Ref<Object> thrower_;
};
