#pragma once
#include "people/abilities/motion.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class RigidbodyCharacterController;

// Floors that do something to whoever is on them.

/// A stage that turns as long as somebody dances on it: nine at most, in rows.
class RollingEnterTrigger : public Component {
public:
    int   cnt = 0;                                     ///< who is on it
    bool  Local = true, plus = true, loop = true, reverse = false;     ///< on and on, or back at each end
    int   KaitenJiku = 1;                              ///< around x, y or z
    float RotateV = 359.9f, speed = 0.7f, angle = 0;   ///< how far in degrees, 130 of them a second for each unit, and where it is
    struct Rider {
        Ref<RigidbodyCharacterController> who;
        Playing                           dance;
    };
    std::vector<Rider> riders;

    void onStart() override;
    void onPhysicsStep() override;                     ///< only while somebody is on it
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    Vec3 start_;
};

/// Takes along whoever is in it.
class SetParentTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// Nobody stands lower than the pool's floor.
class PoolTransformUp : public Component {
public:
    float py = 1.919f;                                 ///< its height
    bool  Player = false;                              ///< the player too

    void onTriggerEnter(const Contact& guest) override;
};
