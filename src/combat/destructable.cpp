/*
 * Deals damage at a point of impact, either straight to what was hit or through an explosion taken
 * from the pool. Collide picks the way: with an explosion set, it leaves all harm to Explode and
 * does none itself. Explode gathers the colliders around it, settles on one owner for each, and
 * hurts or throws that owner by distance. The explosion goes back to the pool when its lifespan is
 * over.
 */
#include "combat/destructable.hpp"

#include "combat/barrier_script.hpp"
#include "combat/health.hpp"
#include "combat/item.hpp"
#include "effects/object_pool.hpp"
#include "effects/particle_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

static const Register<DestructableS> thing("DestructableS", [](Fields<DestructableS>& it) {
    it.field("m_DamageAmount", &DestructableS::m_DamageAmount);
    it.field("m_ImpactForce", &DestructableS::m_ImpactForce);
    it.field("m_DamageEvent", &DestructableS::m_DamageEvent);
    it.field("m_Explosion", &DestructableS::m_Explosion);
    it.field("m_DefaultDecal", &DestructableS::m_DefaultDecal);
    it.field("m_DefaultDust", &DestructableS::m_DefaultDust);
});
static const Register<Explosion> explosion("Explosion", [](Fields<Explosion>& it) {
    it.field("m_DamageAmount", &Explosion::m_DamageAmount);
    it.field("m_ImpactForce", &Explosion::m_ImpactForce);
    it.field("m_Radius", &Explosion::m_Radius);
    it.field("m_Lifespan", &Explosion::m_Lifespan);
    it.handler("End", &Explosion::End);
});

void DestructableS::Collide(Ref<Object> originator, Ref<Object> hitTransform, Vec3 collisionPoint, Vec3 collisionNormal, bool) {
    if (m_Explosion) {
        auto made = ObjectPool::Spawn(m_Explosion, collisionPoint, object()->rotation());
        if (auto bursts = made->get<Explosion>()) bursts->Explode(originator);
    } else if (hitTransform && !hitTransform->get<Item>()) {
        // The normal points out of the surface, so its opposite pushes into it. A zero normal
        // means that no direction is known, and the object's own forward serves instead.
        Vec3 force = (collisionNormal == Vec3{} ? object()->forward() : -collisionNormal) * m_ImpactForce;
        auto health = hitTransform->inParents<Health>();
        auto body = hitTransform->inParents<Body>();
        // Something whose health is used up takes no more damage here, but its body can still be
        // pushed.
        if (health && health->m_CurrentHealth > 0) health->Damage(m_DamageAmount, collisionPoint, force, 0, originator, hitTransform);
        else if (body && !body->isKinematic()) body->pushAt(force, collisionPoint, Body::Push::Impulse);
        if (!m_DamageEvent.empty()) hitTransform->send(m_DamageEvent, m_DamageAmount);
        ParticleManager::Hit(collisionPoint, collisionNormal, hitTransform.get());
    }
    Quat turn = collisionNormal == Vec3{} ? object()->rotation() : Quat::looking(collisionNormal);
    auto effects = ParticleManager::Instance;
    if (!effects) return;
    bool moves = hitTransform && (hitTransform->inParents<Health>() || hitTransform->inParents<Body>());
    if (!moves) effects->Play(m_DefaultDecal, collisionPoint, turn);       // a mark would not go along
    effects->Play(m_DefaultDust, collisionPoint, turn);
}

/// Weaker with the distance, and each one once.
void Explosion::Explode(Ref<Object> originator) {
    std::array<Ref<Collider>, 100> found;
    std::vector<Object*> met;
    Vec3 centre = object()->position();
    int  count = Physics::overlap(centre, m_Radius, found, QueryLayers, Triggers::Ignore, object());
    for (int i = 0; i < count; i++) {
        Collider& one = *found[static_cast<size_t>(i)];
        auto health = one.object()->inParents<Health>();
        auto body = one.body();
        Object* meant = health ? health->object() : body ? body->object() : nullptr;
        // A body with many colliders turns up once for each of them. Only the first one found
        // counts, and its distance sets the damage.
        if (!meant || std::find(met.begin(), met.end(), meant) != met.end()) continue;
        met.push_back(meant);
        // Being below the originator spares a thing, but the originator itself is not spared.
        bool own = originator && meant != originator.get() && meant->isBelow(originator.get());            // a shield of one's own
        if (own || BarrierScript::Stops(centre, *meant)) continue;
        // With a radius of 5, a collider 2 away gets 1 - 0.4 = 0.6, so 50 damage becomes 30. At
        // the edge nothing is left.
        float share = 1 - clamp01(distance(one.closestPoint(centre), centre) / m_Radius);
        Vec3  force = normalised(meant->position() + Up - centre) * (m_ImpactForce * share);
        // A radius above zero tells Health that this is a blast, so its multipliers for single
        // limbs are not applied.
        if (health) health->Damage(m_DamageAmount * share, centre, force, m_Radius, originator, one.object());
        else body->explode(m_ImpactForce, centre, m_Radius, 0.5f, Body::Push::Impulse);
    }
    later("End", m_Lifespan);
}

void Explosion::End() { ObjectPool::Destroy(object()); }
