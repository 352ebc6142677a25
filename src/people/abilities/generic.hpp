#pragma once
#include "people/abilities/ability.hpp"

/// One fixed animation, started by its name.
class Generic : public Ability {
public:
    std::string GenericName;
    std::string m_BaseStateName, m_UpperBodyStateName;
    bool  m_StopOnStateComplete = true;
    int   m_StopOnStateCompleteLayer = 0;
    int   m_ID = -1;
    bool  m_CanHaveItemEquipped = true, m_CanInteractItem = true, m_UseLowerBodyIK = true, m_UseUpperBodyIK = true;
    float m_ColliderHeightAdjustment = 0;
    bool  m_WaitForTransition = false;

    void SetStateName(std::string name);
    const std::string& GetStateName() const { return m_BaseStateName; }
    void StopGenericAbility() { StopAbility(); }
    void StopGenericAbilityID(int id);
    void StopGenericAbilityName(std::string gname);

    bool        IsConcurrentAbility() const override { return true; }
    std::string GetDestinationState(int layer) override;
    bool        CanHaveItemEquipped() const override { return m_CanHaveItemEquipped; }
    bool        CanInteractItem() const override { return m_CanInteractItem; }
    bool        CanUseIK(int layer) const override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        Move() override;
};
