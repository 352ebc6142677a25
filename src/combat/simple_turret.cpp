/*
 * Turns a gun towards its target and fires at it at intervals. Each step with a target first
 * turns, then checks whether a shot is due; without a target nothing happens. The shot is spawned
 * from the pool and started through Projectile::Initialize.
 */
#include "combat/simple_turret.hpp"

#include "combat/fair_play.hpp"
#include "combat/projectile.hpp"
#include "effects/object_pool.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

static const Register<SimpleTurret> type("SimpleTurret", [](Fields<SimpleTurret>& it) {
    it.field("m_RotationSpeed", &SimpleTurret::m_RotationSpeed);
    it.field("m_SqrFireRange", &SimpleTurret::m_SqrFireRange);
    it.field("m_FireDelay", &SimpleTurret::m_FireDelay);
    it.field("FireRangeON", &SimpleTurret::FireRangeON);
    it.field("m_TargetTransform", &SimpleTurret::m_TargetTransform);
    it.field("m_Projectile", &SimpleTurret::m_Projectile);
    it.field("m_FireLocation", &SimpleTurret::m_FireLocation);
});

void SimpleTurret::onWake() { m_Transform = object(); }

void SimpleTurret::AttackStart(Ref<Object> target) {
    m_TargetTransform = target;
    // A turret may be switched off until it is given somebody to fight.
    setEnabled(true);
}

void SimpleTurret::onStep() {
    if (!m_TargetTransform) return;
    RotateTowardsTarget();
    CheckForAttack();
}

void SimpleTurret::RotateTowardsTarget() {
    Vec3 way = flat(m_TargetTransform->position() - m_Transform->position());
    // Turns by a share of what is left, so it slows towards the end: speed 5 and a step of 0.02
    // seconds give a tenth. A target straight above or below gives no direction and is left out.
    if (way != Vec3{}) m_Transform->setRotation(slerp(m_Transform->rotation(), Quat::looking(way), m_RotationSpeed * Time::step()));
}

void SimpleTurret::CheckForAttack() {
    // A small child is not fired at, though the gun still turns to it.
    if (!m_Projectile || !m_TargetTransform || Time::now() - lastShot_ < m_FireDelay || FairPlay::isSmallChild(*m_TargetTransform)) return;
    Vec3 from = (m_FireLocation ? m_FireLocation : m_Transform)->position(), way = m_TargetTransform->position() + Up - from;
    // Compares squares and so saves the root: 400 means a range of 20 units.
    if (FireRangeON && dot(way, way) > m_SqrFireRange) return;
    lastShot_ = Time::now();
    auto shot = ObjectPool::Spawn(m_Projectile, from, Quat::looking(way));
    // The shot flies straight at the target even if the gun has not finished turning. Without an
    // Originater the turret itself is the shooter, so the shot passes through its colliders.
    if (auto flies = shot->get<Projectile>()) flies->Initialize(normalised(way), {}, Originater ? Originater : Ref<Object>(object()), m_TargetTransform, false, EnemyType::None);
    object()->events().raise("OnItemUse");
}
