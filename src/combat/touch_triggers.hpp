#pragma once
#include "platform/physics.hpp"

#include <string>
#include <vector>

class CharacterStatus;

// Small changes to whoever touches something.

/// Throws what has one of its tags.
class AddForceTrigger : public Component {
public:
    std::vector<std::string> Tags;
    Vec3                     Force{0, 200, 0};

    void onTriggerEnter(const Contact& guest) override;
};

/// Grows until it is large enough.
class AddScale : public Component {
public:
    float MaxSize = 1, Speed = 1;

    void onStep() override;
};

/// Gives its own smoothness to all that touches it.
class ColliderToFrictionLess : public Component {
public:
    void onCollisionEnter(const Contact& other) override;
};

/// A moving floor: the player rides along.
class OnCollisionParent : public Component {
public:
    void onCollisionEnter(const Contact& rider) override;
    void onCollisionLeave(const Contact& rider) override;
};

/// A mist from a can: it spreads as soon as the can has been put down, changes all but the player, and is gone.
class MistTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;

protected:
    virtual void Change(CharacterStatus& who) = 0;

private:
    std::vector<Ref<Object>> done_;
    bool                     spreads_ = false;
};

/// Shrinks people.
class SmallTrigger : public MistTrigger {
protected:
    void Change(CharacterStatus& who) override;
};

/// Gives them big heads.
class BigFaceTrigger : public MistTrigger {
protected:
    void Change(CharacterStatus& who) override;
};

/// Here one stops swimming.
class SwimUnActive : public Component {
public:
    void onTriggerEnter(const Contact& swimmer) override;
};
