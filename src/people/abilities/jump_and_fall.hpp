#pragma once
#include "people/abilities/ability.hpp"

/// Without ground under the feet, until it has landed and stands firm again.
class Airborne : public Ability {
public:
    bool isRiding = false;                             ///< whoever rides neither jumps nor falls by itself

    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    std::string GetDestinationState(int layer) override;
    bool        Move() override;

protected:
    bool  leaving_ = false;                            ///< pushes off now
    float highest_ = 0, fell_ = 0;                     ///< metres
    double startedAt_ = 0, landedAt_ = -1;
};

class Jump : public Airborne {
public:
    float m_Force = 4.6f;                              ///< metres a second, upwards
    float m_RecurrenceDelay = 0.2f;                    ///< seconds on the ground before the next one

    bool CanStartAbility() override;
    void AbilityStarted() override;
    bool CheckGround() override;
};

/// Loses the ground under its feet.
class Fall : public Airborne {
public:
    float m_MinFallHeight = 1;                         ///< lower drops are taken in stride

    bool CanStartAbility() override;
};
