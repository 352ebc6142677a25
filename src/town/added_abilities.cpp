#include "town/added_abilities.hpp"

#include "people/abilities/ability.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"

Ref<Component> AddedAbilities::AddAbility(Ref<RigidbodyCharacterController> motor, const std::string& abilityType, const std::string& inputName,
                                         AbilityStartType start, AbilityStopType stop) {
    if (!motor) return {};
    auto added = motor->object()->add(abilityType);
    auto ability = componentAs<Ability>(added.get());
    if (!ability) throw std::invalid_argument(abilityType + " is no ability");
    ability->m_InputName = inputName;
    ability->m_StartType = start;
    ability->m_StopType = stop;
    ability->m_Index = static_cast<int>(motor->m_Abilities.size());
    motor->m_Abilities.push_back(ability);
    return added;
}
