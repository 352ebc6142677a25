#pragma once
#include "platform/ref.hpp"

class Conduct;
class Health;
class Object;
class RagdollGenerater;

/// How somebody is, from the best to the worst. Health tells who is knocked out, the limbs who lies or gets up, and all others ask here.
enum class Condition { Well, GettingUp, Limp, KnockedOut };

Condition conditionOf(const Object& who);                              ///< whatever has neither health nor limbs is well
Condition conditionOf(const Ref<Object>& who);                         ///< nobody is well, too
Condition conditionOf(const Conduct& who);                             ///< by the parts that a mind has at hand
Condition conditionOf(const Ref<Health>& health, const Ref<RagdollGenerater>& limbs);

bool isDown(const auto& who) { return conditionOf(who) != Condition::Well; }             ///< nobody strikes it
bool isFallen(const auto& who) { return conditionOf(who) >= Condition::Limp; }           ///< it lies about, or sits out of breath
bool knockedOut(const auto& who) { return conditionOf(who) == Condition::KnockedOut; }   ///< until somebody helps it up, or it has rested
