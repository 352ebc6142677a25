#pragma once
#include "platform/ref.hpp"

#include <string>

class Component;
class RigidbodyCharacterController;
enum class AbilityStartType;
enum class AbilityStopType;

/// Abilities that somebody gets while the game runs: a seat, a swimming ring, a pair of skates.
struct AddedAbilities {
    static Ref<Component> AddAbility(Ref<RigidbodyCharacterController> motor, const std::string& abilityType, const std::string& inputName,
                                     AbilityStartType start, AbilityStopType stop);
};
