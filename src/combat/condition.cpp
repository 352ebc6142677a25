/*
 * Reduces health and limbs to one Condition. Health of zero or less wins over whatever the limbs
 * report, and a missing part counts as well. The overloads for objects and minds only fetch the
 * two parts and pass them on.
 */
#include "combat/condition.hpp"

#include "combat/health.hpp"
#include "npc/conduct.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "platform/object.hpp"

/// Whoever has no health left is knocked out, whatever their shield: it only takes blows.
Condition conditionOf(const Ref<Health>& health, const Ref<RagdollGenerater>& limbs) {
    if (health && health->m_CurrentHealth <= 0) return Condition::KnockedOut;
    if (!limbs) return Condition::Well;
    return limbs->isRagDoll ? Condition::Limp : limbs->isGettingUp() ? Condition::GettingUp : Condition::Well;
}

Condition conditionOf(const Object& who) { return conditionOf(who.get<Health>(), who.get<RagdollGenerater>()); }
Condition conditionOf(const Ref<Object>& who) { return who ? conditionOf(*who) : Condition::Well; }
Condition conditionOf(const Conduct& who) { return conditionOf(who.m_Health, who.m_RagdollGenerater); }
