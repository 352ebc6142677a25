#pragma once
#include "people/abilities/generic_action_type.hpp"
#include "people/abilities/played_states.hpp"

#include <vector>

class CharacterStatus;

/// What is done at a certain spot: eating, writing, playing the piano, lifting weights.
class GenericAction : public PlayedStates {
public:
    using Type = GenericActionType;

    Type        type = Type::None;
    Ref<Object> Place;                                 ///< where that is done, if not at a seat
    bool        StopOnSitEnd = false;                  ///< it belongs to the seat
    Ref<Object> DisableObject;                         ///< the dish, or what else is hidden meanwhile
    bool        ObjectDeleteOnEnd = false, Sit = false, StopOnMove = false;
    int         LifeArmCnt = 0, LifeLegCnt = 0, LifeInteliCnt = 0;     ///< how tired each is
    int         DeskActionNum = 0;
    std::vector<std::string> DeskActionAnimes{"desk_write", "desk_sleep", "desk_sit_03", "desk_sit_04", "desk_smapho"};

    void ResetTired() { LifeArmCnt = LifeLegCnt = LifeInteliCnt = 5; }
    void ChatTired();
    void StopGenericAction() { StopAbility(); }

    std::string Prompt() const override;
    Ref<Object> Target() const override { return Place; }
    void        SetTarget(const Ref<Object>& place) override;
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        Move() override;

private:
    void ChooseStates();
    std::string NextAtDesk() const;                    ///< what one does next to pass the time
    void StartMeal(bool seated);
    void StartSideEffects();
    void Train(int& tired, void (CharacterStatus::*add)(float, bool));
};
