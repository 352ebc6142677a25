#pragma once
#include "people/abilities/character_height_type.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

/// Something to lie on.
class SleepObject : public Component {
public:
    enum class SleepType { None, BabyBed };

    SleepType         mSleeptype = SleepType::None;
    GenericActionType ActionType = GenericActionType::None;

    Ref<Object> SleepPosition;
    Ref<Object> PositionBig1, PositionBig2, PositionMiddle1, PositionMiddle2, PositionMiddle3, PositionSmall1, PositionSmall2,
        PositionCatButler;
    std::vector<Vec3> Pos;                             ///< where those lie at first, by type of height
    float       Rotate = 0;
    int         HowManyBed = 1, SleepCnt = 0;
    std::vector<bool> Sleeping, SleepingON;                ///< one for each bed
    Ref<Object> SleepHuman;                            ///< who lies there

    bool MoveInstant = false, IsKinematicON = false, Freeze = false, ParentSet = false, ColliderON = true, TrophySitCheck = false,
         SleepNearDefender = false;
    bool CanSoine = true;                              ///< a friend may lie down beside

    bool        CanSleep() const;
    Ref<Object> GetSitPosition(Vec3 position, CharacterHeightTypeID chID);
    Ref<Object> PosAdjust(CharacterHeightTypeID tID, Ref<Object> place);
    void        ResetSleeping();                       ///< whoever lay there got up

    void onWake() override;
};
