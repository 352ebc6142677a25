#pragma once
#include "platform/physics.hpp"

#include <map>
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

/// A seesaw's board: whoever sits on it pushes off.
class AddToruku : public Component {
public:
    void AddTorque(float strength);
};

/// A hole that those who were shrunk fit through.
class ColSizeChangeTrigger : public Component {
public:
    void onTriggerStay(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    std::map<uint32_t, float> before_;                 // how wide they were, by object
};

/// A thing that was just set down: for a while it is watched closely, so that it does not fall through anything,
/// or it waits before it falls at all.
class CollisionChange : public Component {
public:
    float changeTime = 3;
    bool  KinematicOFF = false;

    void ChangeDetection(bool on);
    void EndDetection();

    void onStart() override;
};

/// It can be touched only a moment after it came, when whoever held it is out of its way.
class ColliderONAfterEnableInvoke : public Component {
public:
    float startTime = 0.05f;

    void ColliderONInvoke();

    void onEnable() override { later("ColliderONInvoke", startTime); }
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

/// Makes them forget their fights.
class CalmdownMist : public MistTrigger {
protected:
    void Change(CharacterStatus& who) override;
};

/// Sends one of the hidden scrubs for a walk.
class ScrubWalkON : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
};

/// Here the game of tag begins.
class OnigokoTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
};

/// A rocket launcher that lies about: who has one finds none.
class IsRenderedWeaponDelete : public Component {
public:
    void onSeen() override;
};

/// Here one stops swimming.
class SwimUnActive : public Component {
public:
    void onTriggerEnter(const Contact& swimmer) override;
};
