#pragma once
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/wheel.hpp"
#include "player/ground_below.hpp"

class SitObjGroup;

/// A car. Its wheels only bear it; what their tyres do with the ground it works out itself, for whoever sets the four
/// inputs. How each kind drives stands in content/vehicles/.
class VehicleController : public Component {
public:
    /// What a braked wheel may slip at most: so many metres a second, or that share of its speed.
    enum class BrakeMode { Slip, Ratio };

    // ---- How it drives ----
    float centerOfMassPosition = .5f;                  ///< between the rear axle (0) and the front one (1)
    float centerOfMassHeightOffset = 0;                ///< metres above the wheels' middles
    float maxSpeedForward = 27.78f, maxSpeedReverse = 12;              ///< metres a second
    float tireFriction = 1, rollingResistance = .05f;
    float antiRoll = .2f;                              ///< 1: it does not lean at all
    float maxSteerAngle = 35;
    float aeroDrag = 0, aeroDownforce = 1;             ///< newtons at a metre a second
    float driveBalance = .5f, brakeBalance = .5f, tireFrictionBalance = .5f, aeroBalance = .5f;    ///< 0 rear, 1 front
    float handlingBias = .5f;                          ///< above .5 it turns in more willingly
    float maxDriveForce = 2000, forceCurveShape = .5f; ///< newtons for each driven wheel; how they fade towards the top speed
    float maxDriveSlip = 4, driveForceToMaxSlip = 1000;
    float maxBrakeForce = 3000, brakeForceToMaxSlip = 1000, maxBrakeSlip = 2, maxHandbrakeSlip = 10;
    BrakeMode brakeMode = BrakeMode::Slip, handbrakeMode = BrakeMode::Slip;
    float maxBrakeRatio = .5f, maxHandbrakeRatio = 1;
    float steeringLimitRatio = .5f;                    ///< how much the lock narrows with speed; 0 not at all
    float steeringAssistRatio = .5f;                   ///< how much it steers against a slide by itself
    float tractionControlRatio = 0, brakeAssistRatio = 0;              ///< how far wheels are kept from spinning and locking
    float defaultGroundGrip = 1, defaultGroundDrag = 0;
    float impactThreeshold = .6f, impactMinSpeed = 2, impactInterval = .2f;

    // ---- What its driver wants ----
    float throttleInput = 0, steerInput = 0, brakeInput = 0, handbrakeInput = 0;

    // ---- Its parts ----
    std::string handling;                              ///< the thing whose file in content/vehicles/ it obeys
    struct Wheel {
        Ref<WheelCollider> wheelCollider;
        Ref<Object>        wheelTransform;             ///< the one that is seen
        bool steer = false, drive = false, brake = true, handbrake = false;
    };
    std::vector<Wheel> wheels;
    Ref<Object>        SteeringWheel;
    Ref<SitObjGroup>   sitObjGroup;                    ///< for friends
    bool isUkiwa = false, BrokenFlag = false;          ///< it floats; it is wrecked

    // ---- How it is doing ----
    /// Pairs are sideways and forward.
    struct WheelData {
        float positionRatio = 0;                       ///< 1 on the front axle, 0 on the rear one
        bool  grounded = false, isBraking = false;
        WheelCollider::Ground hit;
        Ref<Body> floor;                               ///< on which it stands, if that can move
        GroundKind ground = GroundKind::Hard;
        Vec3  contactVelocity;
        Vec2  localVelocity, holdingForce, tireSlip, tireForce;
        float steerAngle = 0, downforce = 0, angularVelocity = 0, angularPosition = 0;
        float combinedTireSlip = 0, downforceRatio = 0;
        int   groundSeen = 0;                          ///< physics steps until it is looked at again
    };
    struct Hit {
        Vec3  at, velocity;                            ///< in the car's own space
        float speed = 0;
        bool  hard = true;
    };
    float speed = 0;                                   ///< metres a second over what it stands on, negative in reverse
    float speedAngle = 0;                              ///< degrees that it slides to the right
    float steerAngle = 0;
    const std::vector<WheelData>& wheelData() const { return data_; }
    int   wheelsOnGround() const;
    const Hit& lastImpact() const { return impact_; }  ///< told as the event "OnVehicleImpact"
    const Hit& scrape() const { return scrape_; }      ///< fades when nothing scrapes any more

    bool paused() const { return paused_; }
    void setPaused(bool on);                           ///< its tyres and wheels wait while the town goes on
    void SingleStep();                                 ///< one step of a paused one

    void StopVehicle();
    void ResetVehicle();                               ///< back onto its wheels
    void BreakDown();                                  ///< a wreck: nobody drives it until it stands mended at home again
    void GoHome();                                     ///< once the player is away
    void LeaveRolling();                               ///< nobody drives: it brakes and stays where it comes to rest
    /// How far a ball flies before it meets anything but the car.
    float SphereRaycastOthers(Vec3 origin, Vec3 direction, float radius, float distance, uint32_t mask) const;

    void onEnable() override;
    void onDestroy() override;
    void onPhysicsStep() override;
    void onStep() override;
    void onCollisionEnter(const Contact& contact) override;
    void onCollisionStay(const Contact& contact) override;
    void onTriggerEnter(const Contact& zone) override;

private:
    void FitAxles();
    Vec3 FloorVelocity() const;
    void FeelGround(const Wheel& wheel, WheelData& data, float step);
    void ComputeSteerAngle();
    float ComputeDriveForce(float demand, float most) const;
    void ComputeTireForces(const Wheel& wheel, WheelData& data);
    void Push(WheelData& data);
    void Air();
    void ComeToRest();
    void StayInTheWorld();
    void Meet(const Contact& contact, bool isNew);
    void ReportImpact();

    Ref<Body> body_;
    std::vector<WheelData> data_;
    float front_ = 0, rear_ = 0, height_ = 0;          // of the axles, in its own space
    bool  parks_ = false, paused_ = false;
    bool  stepPhysicsPending_ = false, stepVisualsPending_ = false;
    float still_ = 0, overturned_ = 0;                 // seconds
    Ref<Collider> water_;                              // in which it may have driven
    std::optional<Object::Pose> home_;                 // where it was first taken
    Vec3  lastGoodAt_;
    float lastGoodYaw_ = 0;
    Hit   impact_, scrape_, sum_;
    int   hits_ = 0;
    double nextImpact_ = 0;
};
