#pragma once
#include "player/ability.hpp"

class Jump : public Ability {
public:
    float m_Force = 5;                                 ///< metres a second, upwards
    float m_RecurrenceDelay = 0.2f;                    ///< seconds on the ground before the next one
    bool  isRiding = false;                            ///< riders do not jump

    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    bool        CanStopAbility() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;

private:
    double landedAt_ = -1;
    bool   left_ = false;
};

/// Loses the ground under its feet.
class Fall : public Ability {
public:
    float m_MinFallHeight = 1;                         ///< lower drops are taken in stride
    bool  isRiding = false;

    bool        CanStartAbility() override;
    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;

private:
    double landedAt_ = -1;
};
