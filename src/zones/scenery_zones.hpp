#pragma once
#include "platform/component.hpp"

#include <vector>

// What is drawn, and what has weight, only where somebody would notice.

/// Shows something, or hides it, once a driven car has come by.
class EnterVisibleTriggerCar : public Component {
public:
    Ref<Object> Obj;
    bool        OnStartVisible = false, UnVisible = false;

    void onStart() override;
    void onTriggerEnter(const Contact& car) override;
};

/// Shows several things while the camera is inside, or hides them.
class EnterVisibleTriggerS : public Component {
public:
    std::vector<Ref<Object>> Objs;
    bool OnStartUnVisible = false, UnVisible = false;

    void onStart() override;
    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;

private:
    void show(bool on);
};

/// The camera is near the gym's door.
class EnterAreaGymDoor : public Component {
public:
    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;
};

/// The player is in the convenience store, on foot or not: its goods can fall over.
class EnterAreaConvenienceHitColliders : public Component {
public:
    int num = 1;                                       ///< 1 round the store, 2 in it

    void Check();

    void onTriggerEnter(const Contact& guest) override;
};

/// Small things that nobody makes out from afar.
class SphereVisibility : public Component {
public:
    std::vector<Ref<Object>> targets;

    void onStep() override;
};

/// Is gone for good once the player has left it behind.
class DistanceCheckUnvisible : public Component {
public:
    float dis = 500;                                   ///< squared metres

    void onStep() override;
};

/// Hides as soon as it has woken up.
class OnAwakeUnVisible : public Component {
public:
    void onWake() override;
};

/// The same a frame later, when all of it has been set up.
class OnUpdateUnVisible : public Component {
public:
    void onStep() override;
};
