#pragma once
#include "platform/component.hpp"

/// Sets a scene up for whoever tries things out in it.
class DebugSettings : public Component {
public:
    bool HideBoys = true, HideGirls = true, HideTeachers = true, AllFriend = true;
    bool MoveToThisTrmPosition = true;                 ///< the player starts where this stands
    bool Night = false, HasWeapon = true;
    Ref<Object> AllFriendObj;

    void onStart() override;
};

/// Is there only while the development switch is on.
class DebugDVisible : public Component {
public:
    void onStep() override;
};

/// Marks an object.
class DebugDisableCheck : public Component {};
