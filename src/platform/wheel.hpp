#pragma once
#include "platform/physics.hpp"

/// A wheel on a spring below its body. It carries its share of the weight, and rolls, drives, brakes and steers unless
/// its friction is 0: then whoever drives pushes the body himself.
class WheelCollider : public Component {
public:
    float Radius = 0.5f, Mass = 20;                      ///< metres, kilograms
    float Travel = 0.3f;                                 ///< metres that it can hang down from its object
    float Spring = 35'000, Damper = 4'500;               ///< newtons for each metre, and for each metre a second
    float TargetPosition = 0.5f;                         ///< where it carries its share: 0 hanging down, 1 pressed in
    float ForwardFriction = 1, SidewaysFriction = 1;     ///< newtons for each newton that presses it down
    float SteerAngle = 0;                                ///< degrees to the right
    float MotorTorque = 0, BrakeTorque = 0;              ///< newton metres

    struct Ground {
        Ref<Collider> collider;
        Vec3          point, normal, forward, sideways;  ///< the last two: of the wheel, along the ground
        float         force = 0;                         ///< newtons that hold the body up
        float         forwardSlip = 0, sidewaysSlip = 0; ///< share of its way; 0 while it rolls
    };
    bool  grounded(Ground* hit = nullptr) const;         ///< in the last physics step
    float sprungMass() const { return share_; }          ///< kilograms of the body that it carries
    float compression() const { return 1 - hangs_ / Travel; }          ///< 0 hanging down, 1 pressed in
    float rpm() const;
    void  pose(Vec3* position, Quat* rotation) const;    ///< of the wheel that is seen
    float hangsNow() const;                              ///< metres below where its object is drawn, felt for anew

    void onPhysicsStep() override;

private:
    bool  feel(Vec3 from, Vec3 down, const Body& body, RayHit& below) const;
    void  takeShare(const Body& body);
    void  roll(Body& body, float step);
    float share_ = 0, hangs_ = 0, spin_ = 0, turned_ = 0;    // metres below its object; radians a second; degrees
    int   shared_ = -1000;                                   // the physics step in which the shares were last measured
    Ground ground_;
};
