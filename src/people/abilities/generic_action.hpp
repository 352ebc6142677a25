#pragma once
#include "people/abilities/ability.hpp"
#include "people/abilities/generic_action_type.hpp"

#include <vector>

class CharacterStatus;

/// What is done at a certain spot: eating, writing, playing the piano, lifting weights.
class GenericAction : public Ability {
public:
    using Type = GenericActionType;

    Type        type = Type::None;
    Ref<Object> Place;                                 ///< where that is done, if not at a seat
    bool        StopOnSitEnd = false;                  ///< it belongs to the seat
    std::string m_BaseStateName, m_UpperBodyStateName;
    bool        m_StopOnStateComplete = true;
    int         m_StopOnStateCompleteLayer = 0;
    bool        m_CanHaveItemEquipped = true, m_CanInteractItem = true, m_UseLowerBodyIK = true, m_UseUpperBodyIK = true;
    float       m_ColliderHeightAdjustment = 0;
    Ref<Object> DisableObject;                         ///< the dish, or what else is hidden meanwhile
    bool        ObjectDeleteOnEnd = false, Sit = false, StopOnMove = false;
    Ref<Object> SitTrmBoy, SitTrmGirl, SitTrmChild, SitTrmCat;
    int         LifeArmCnt = 0, LifeLegCnt = 0, LifeInteliCnt = 0;     ///< how tired each is
    int         DeskActionNum = 0;
    std::vector<std::string> DeskActionAnimes{"desk_write", "desk_sleep", "desk_sit_03", "desk_sit_04", "desk_smapho"};

    void ResetTired() { LifeArmCnt = LifeLegCnt = LifeInteliCnt = 5; }
    void ChatTired();
    void StopGenericAction() { StopAbility(); }

    bool        IsConcurrentAbility() const override { return true; }
    std::string Prompt() const override;
    Ref<Object> Target() const override { return Place; }
    bool        CanStartAbility() override;
    std::string GetDestinationState(int layer) override;
    bool        CanHaveItemEquipped() const override { return m_CanHaveItemEquipped; }
    bool        CanInteractItem() const override { return m_CanInteractItem; }
    bool        CanUseIK(int layer) const override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        Move() override;

private:
    void ChooseStates();
    void StartMeal(bool seated);
    void StartSideEffects();
    void Train(int& tired, void (CharacterStatus::*add)(float, bool));
};
