#pragma once
#include "people/abilities/played_states.hpp"

/// One fixed animation, started by its name or by a button. Whoever sits, swims or flies does something else.
class Generic : public PlayedStates {
public:
    std::string GenericName;
    int   m_ID = -1;

    Generic();
    void SetStateName(std::string name);
    const std::string& GetStateName() const { return m_BaseStateName; }
    void StopGenericAbility() { StopAbility(); }
    void StopGenericAbilityID(int id);
    void StopGenericAbilityName(std::string gname);

    bool        CanStartAbility() override { return !WalksOff(); }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        Move() override;

private:
    bool WalksOff() const;                             ///< the player has better to do
};
