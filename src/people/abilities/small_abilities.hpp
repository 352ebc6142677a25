#pragma once
#include "people/abilities/ability.hpp"

/// Picks up weapons that lie in front.
class PickupItem : public Ability {
public:
    bool        CanStartAbility() override;
    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    std::string GetDestinationState(int layer) override;

private:
    double endsAt_ = 0;
};

/// Goes faster while it is active.
class SpeedChange : public Ability {
public:
    float m_SpeedChangeMultiplier = 1.5f;

    bool IsConcurrentAbility() const override { return true; }
    void AbilityStarted() override;
    void AbilityStopped() override;
};

/// Crouches: by itself where the way leads through something too low to walk through.
class HeightChange : public Ability {
public:
    float m_ColliderHeightAdjustment = -0.5f;

    bool        IsConcurrentAbility() const override { return true; }
    bool        CanStartAbility() override { return m_StartType != AbilityStartType::Automatic || LowAhead(); }
    bool        CanStopAbility() override;             ///< not below a low ceiling
    std::string GetDestinationState(int layer) override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }
    bool        Move() override;

private:
    bool LowAhead() const;
    bool moving_ = false;
};
