#pragma once
#include "player/ability.hpp"

/// Carries another one, on both arms or over the shoulder.
class Carry : public Ability {
public:
    Ref<Object> m_CarryObject;
    int         AnimeNum = 0;                          ///< 0 arms, 1 shoulder

    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
};
