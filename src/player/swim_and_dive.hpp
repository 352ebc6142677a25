#pragma once
#include "player/ability.hpp"

/// At the water's surface.
class Swim : public Ability {
public:
    float m_SwimDepth = 1;                             ///< of the feet under the surface, from which on it swims

    bool        CanStartAbility() override;
    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
};

/// Under water.
class Dive : public Ability {
public:
    float m_MinDiveDepth = 1.5f;
    float m_ColliderHeightAdjustment = 0;

    bool        CanStartAbility() override;
    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }
};
