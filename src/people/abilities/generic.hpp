#pragma once
#include "people/abilities/played_states.hpp"

/// One fixed animation, started by its name.
class Generic : public PlayedStates {
public:
    std::string GenericName;
    int   m_ID = -1;

    void SetStateName(std::string name);
    const std::string& GetStateName() const { return m_BaseStateName; }
    void StopGenericAbility() { StopAbility(); }
    void StopGenericAbilityID(int id);
    void StopGenericAbilityName(std::string gname);

    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        Move() override;
};
