#include "npc/character_ai.hpp"

#include "people/abilities/ability.hpp"
#include "town/added_abilities.hpp"

CharacterAI&       Conduct::mind() { return static_cast<CharacterAI&>(*this); }
const CharacterAI& Conduct::mind() const { return static_cast<const CharacterAI&>(*this); }

Ref<Component> Conduct::AddAbility(Ref<RigidbodyCharacterController> motor, const std::string& abilityType, const std::string& inputName,
                                   AbilityStartType start, AbilityStopType stop) {
    return AddedAbilities::AddAbility(motor, abilityType, inputName, start, stop);
}
