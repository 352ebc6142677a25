#pragma once
#include "people/abilities/ability.hpp"

/// An ability that plays states of its own on a body, beside whatever else runs.
class PlayedStates : public Ability {
public:
    std::string m_BaseStateName, m_UpperBodyStateName;
    bool  m_StopOnStateComplete = true;
    int   m_StopOnStateCompleteLayer = 0;
    bool  m_CanHaveItemEquipped = true, m_CanInteractItem = true, m_UseLowerBodyIK = true, m_UseUpperBodyIK = true;
    float m_ColliderHeightAdjustment = 0;

    bool        IsConcurrentAbility() const override { return true; }
    std::string GetDestinationState(int layer) override;
    bool        CanHaveItemEquipped() const override { return m_CanHaveItemEquipped; }
    bool        CanInteractItem() const override { return m_CanInteractItem; }
    bool        CanUseIK(int layer) const override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }

protected:
    bool IsComplete() const;                           ///< its state has been played to the end
};
