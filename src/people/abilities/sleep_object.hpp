#pragma once
#include "people/abilities/character_height_type.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "platform/component.hpp"

/// Something for one to lie on.
class SleepObject : public Component {
public:
    enum class SleepType { None, BabyBed };

    SleepType         mSleeptype = SleepType::None;
    GenericActionType ActionType = GenericActionType::None;

    Ref<Object> SleepPosition;
    Ref<Object> PositionBig1, PositionBig2, PositionMiddle1, PositionMiddle2, PositionMiddle3, PositionSmall1, PositionSmall2,
        PositionCatButler;
    Ref<Object> Blanket;                               ///< over whoever sleeps there
    Ref<Object> SleepHuman;                            ///< who lies there, and keeps it until getting up

    bool IsKinematicON = false, ParentSet = false, ColliderON = true;

    bool        CanSleep(const Object& who) const;     ///< nobody else lies there, nor so near that they would touch
    Ref<Object> GetSitPosition(CharacterHeightTypeID chID) const;
    void        Cover(Vec3 hips);
    void        Uncover();
};
