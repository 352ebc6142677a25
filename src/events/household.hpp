#pragma once
#include "events/door_open.hpp"
#include "npc/action_mode.hpp"
#include "platform/component.hpp"

#include <vector>

class SitObject;

class CurtainOpen : public Component {
public:
    DoorAxis    jikuType = DoorAxis::Z;
    float       Max = 6.43f, Step = 0.05f;             ///< drawn shut; a step each hundredth of a second
    bool        Open = true, isOpen = false, isClose = false;          ///< the last command; moving now
    Ref<Object> ChangeTrm;

    void OpenInvoke();
    void CloseInvoke();
};

/// The fireplace.
class DanroActionTrigger : public Component {
public:
    Ref<Object> FireObj;
    bool        ShowSelectWindow = true;

    void ONOFF();
    void Make();
    void StopFire();
};

/// A cabinet whose drawers open one at a time.
class HikidasiOpen : public Component {
public:
    void ActionStart();
};

/// Festive lights.
class IlumiSwitchTrigger : public Component {
public:
    std::string ResourcePath;
    Ref<Object> Gobj;                                  ///< none while they are off

    Ref<Object> GetObj();
    void        DestroyObj();
};

/// A character's seat in its club.
class ChairSelect : public Component {
public:
    Ref<SitObject> ClubChair;
    ActionMode     action = ActionMode::None;
};
