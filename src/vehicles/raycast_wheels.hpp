#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

class WheelCollider;

/// A wheel that feels for the ground and pushes the body of its whole thing up from it: for trolleys and soapboxes.
class RaycastWheelSimple : public Component {
public:
    Ref<Object> graphic;                               ///< the wheel that is seen
    float       radius = 1, maxSuspension = .2f;       ///< metres
    float       spring = 100, damper = 0;              ///< newtons fully pressed in, and at a metre a second

    bool IsGrounded() const { return grounded_; }
    void onPhysicsStep() override;

private:
    bool grounded_ = false;
};

/// One that also rolls, and grips sideways until it slips.
class RaycastWheel : public Component {
public:
    Ref<Object> graphic;
    float wheelRadius = .5f, suspensionRange = .1f;    ///< metres
    float suspensionForce = 0, suspensionDamp = 0;
    float compressionFrictionFactor = 0;               ///< 1: who presses harder grips harder
    float frictionSmoothing = 1;                       ///< seconds in which a grip changes

    struct Grip {
        float friction = 0, slipFriction = 0;          ///< newtons at a metre a second, holding and slipping
        float slipVelocity = 0, slipForce = 0;         ///< metres a second and newtons at which it slips
        float stiffnessFactor = 0;                     ///< whether force (0) or speed (1) makes it slip
    };
    Grip  forward, sideways;
    float sidewaysDamp = 0;

    bool IsGrounded() const { return grounded_; }
    void onPhysicsStep() override;

private:
    struct Hold {
        float used = 0, slip = 0;
    };
    float Resist(const Grip& grip, Hold& hold, float slides, float pressed) const;

    Hold  forwardHold_, sidewaysHold_;
    float turned_ = 0;                                 // degrees
    bool  grounded_ = false;
};

/// Ties two wheels of an axle together, so that the body leans less.
class AntiRoll : public Component {
public:
    Ref<WheelCollider> WheelL, WheelR;
    float              antiRoll = 5000;                ///< newtons when one is fully pressed in and the other hangs

    void onPhysicsStep() override;
};

/// Pushes and steers what has such wheels.
class Controller : public Component {
public:
    Ref<Object> FL, FR;                                ///< that turn
    float       torque = 100, maxAngle = 30;           ///< newtons; degrees

    void onWake() override;
    void onPhysicsStep() override;
};
