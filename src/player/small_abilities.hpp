#pragma once
#include "player/ability.hpp"

/// Picks up what lies in front.
class PickupItem : public Ability {
public:
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    std::string GetDestinationState(int layer) override;
};

/// Runs while its button is held.
class SpeedChange : public Ability {
public:
    float m_SpeedChangeMultiplier = 2;

    bool IsConcurrentAbility() const override { return true; }
    bool UpdateMovement() override;
};

/// Crouches.
class HeightChange : public Ability {
public:
    float m_ColliderHeightAdjustment = -0.4f;

    bool        IsConcurrentAbility() const override { return true; }
    bool        CanStopAbility() override;             ///< not below a low ceiling
    std::string GetDestinationState(int layer) override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }
};
