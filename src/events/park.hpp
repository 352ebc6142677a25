#pragma once
#include "platform/component.hpp"

/// Makes a ride faster or slower.
class YuenchiSwitchSpeedTrigger : public Component {
public:
    int   NowSpeedNum = 1, Min = 0, Max = 5;
    float DefaultValue = 0, Value = 5;
    bool  Minus = false;

    void SpeedUp();
    void SpeedDown();
    int  GetSpeed() const { return NowSpeedNum; }
    int  GetMax() const { return Max; }
};

/// Marks the free fall's cage.
class YuenchiFreeFallCage : public Component {};

/// Fireworks over the castle.
class YuenchiCastleFireworksManager : public Component {
public:
    static inline Ref<YuenchiCastleFireworksManager> Instance;
    void StartFireWorks();
    void onWake() override { Instance = this; }
};

/// The summer festival.
class MatsuriManager : public Component {
public:
    static inline Ref<MatsuriManager> Instance;
    void StartFireWorks();
    void onWake() override { Instance = this; }
};

/// The top of a slide.
class SuberidaiTrigger : public Component {
public:
    Ref<Object> StartTrm;
};
