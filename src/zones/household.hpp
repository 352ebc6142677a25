#pragma once
#include "platform/component.hpp"
#include "town/action_switch_type.hpp"
#include "zones/door_open.hpp"

#include <vector>

class SitObject;

// What one opens, lights and draws at home.

class CurtainOpen : public Component {
public:
    DoorAxis    jikuType = DoorAxis::Z;                ///< along which it is drawn
    float       Max = 6.43f;                           ///< times as wide when it is drawn shut
    float       Step = 0.05f;                          ///< of that, in a hundredth of a second
    bool        Open = true, isOpen = false, isClose = false;          ///< the last command; moving now
    Ref<Object> ChangeTrm;                             ///< the cloth

    void OpenInvoke() { setEnabled(true); }
    void CloseInvoke() { setEnabled(true); }
    void CloseInstant();

    void onStart() override;
    void onStep() override;                            ///< only while it moves
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    bool widen(float by);                              // false once it is as far as it goes
};

/// The fireplace. It burns where it has its FirePos.
class DanroActionTrigger : public Component {
public:
    Ref<Object> FireObj;
    bool        ShowSelectWindow = true;               ///< asks, else the button switches it

    void ONOFF() { FireObj ? StopFire() : Make(); }
    void Make();
    void StopFire();
    void DestroyFire();

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// A cabinet whose drawers open one at a time.
class HikidasiOpen : public Component {
public:
    std::vector<Ref<Object>> HikidasiTrm;              ///< in the order in which they open
    DoorOpenType openType = DoorOpenType::Slide;
    DoorAxis     moveXYZ = DoorAxis::Z;
    float        SlideLimit = 0.7f, RotateLimit = 95;  ///< metres or degrees
    float        Speed = 1.6f;                         ///< of these a second
    bool         Reverse = false;
    int          NowOpenNum = -1;                      ///< none
    std::string  OpenSound = "DoorOpen.SoundFileName", CloseSound = "DoorOpen.SoundFileNameClose";

    void ActionStart();

    void onStart() override;
    void onStep() override;                            ///< only while one moves

private:
    struct Drawer {
        Vec3  at, angles;
        float out = 0;
    };
    std::vector<Drawer> drawers_;
    int                 next_ = 0;
};

/// A low heated table: its blanket lifts for whoever sits at it.
class KotatsuScript : public Component {
public:
    Ref<Object> Futon;

    void Set() { change(1); }
    void Reset() { change(-1); }

private:
    void change(int sitters);
    int  sitters_ = 0;
};

/// Festive lights.
class IlumiSwitchTrigger : public Component {
public:
    ActionSwitchType rtype = ActionSwitchType::Illumi;
    std::string      ResourcePath;
    Ref<Object>      Gobj;                             ///< none while they are off

    Ref<Object> GetObj();
    void        DestroyObj();
    void        ONOFF() { Gobj ? DestroyObj() : (void)GetObj(); }

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// A character's seat in its club.
class ChairSelect : public Component {
public:
    Ref<SitObject> ClubChair;
};
