#pragma once
#include "platform/object.hpp"
#include "vehicles/vehicle_base_controller.hpp"

class Body;
class Collider;
class Particles;
class SoundSource;

/// Turns a rotor; its speed is degrees a second. Its blades hang down until they fly.
class HeliRotorController : public Component {
public:
    bool Reverse = false;

    float RotarSpeed() const { return speed_; }
    void  SetRotarSpeed(float speed) { speed_ = std::clamp(speed, 0.f, 3000.f); }
    void  onStep() override;

private:
    float speed_ = 0, bend_ = 0;
};

/// A helicopter, or a jet that flies like one. Its engine's force lifts it: about 10 holds it in the air. Who lets go of
/// everything hovers, and who wants to get out is brought down first.
class HelicopterController : public Component {
public:
    Vec3        CameraOffset{0, 3, -25};
    bool        CameraDownWhenFreeCamera = false;
    bool        HasUpForceBurner = false;              ///< a burner instead of slowly turning faster
    int         BurnerCnt = 0;                         ///< 3: held this frame
    Ref<Particles> BurnerParticle;                     ///< its flames; none: below its middle
    float       TurnForce = 3, ForwardForce = 10;      ///< for each unit of mass
    float       ForwardTiltForce = 20, TurnTiltForce = 30, turnTiltForcePercent = 1.5f;        ///< degrees; how much speed hinders turning
    bool        IsOnGround = true, BrokenFlag = false, AttackButtonON = false, activeControl = false;
    bool        inWater = false, lands = false;        ///< it comes down by itself
    Ref<Object> Light, HeliLight, CameraTargetFPS, Pilot;
    Ref<HeliRotorController> MainRotorController, SubRotorController;

    float EngineForce() const { return engineForce; }
    void  SetEngineForce(float force);                 ///< rotors and sounds go with it
    float GetEnginePower() const { return engineForce; }
    void  SetFPSMode(bool on, bool withLamp);
    void  ResetCameraFPS();
    void  HeadLampONOFF(bool on);
    void  PlaySound(bool on);
    void  StopRigidbody();
    void  BreakBody();
    void  Attack();
    bool  IsGroundCheck() const;                       ///< something to stand on is right below
    void  Take(bool on);                               ///< a pilot gets in or out
    void  BurnerCheck();                               ///< is the throttle still held?
    static bool wantsUp();                             ///< by its own button, or by the key that is every vehicle's gas
    bool  wantsToGoOn() const;

    void onWake() override;
    void onDestroy() override;
    void onPhysicsStep() override;
    void onCollisionEnter(const Contact& hit) override;

private:
    void ReadStick(float step);
    void Fly(float step);
    void ComeDown();
    void Land(float speed);
    void Burn();

    Ref<Body>        body_;
    Ref<SoundSource> engine_, rotor_;
    Ref<Collider>    blades_;                          // the disc in which they turn
    float engineForce = 0, turn_ = 0, ahead_ = 0, roll_ = 0, pitch_ = 0, yaw_ = 0;
    bool  thumped_ = false;
    int   looked_ = 0;
    Object::Pose seat_, dry_;                          // of the view from the cockpit, as built; where it last stood
};

/// Offers the flight to who stands beside it.
class HeliEnterTrigger : public VehicleTrigger {
    bool             Invites() override;
    ActionSwitchType Kind() override { return ActionSwitchType::RideHeli; }
};
