#pragma once
#include "people/body/ground_below.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/wheel.hpp"
#include "vehicles/bias_curve.hpp"

class IsRendered;
class SitObjGroup;

/// A car. Its wheels only bear it; what their tyres do with the ground it works out itself, for whoever sets the four
/// inputs. How each kind drives stands in content/vehicles/.
class VehicleController : public Component {
public:
    /// What a braked wheel may slip at most: so many metres a second, or that share of its speed.
    enum class BrakeMode { Slip, Ratio };
    enum class CenterOfMassMode { Parametric, Transform };
    enum class UpdateRate { OnUpdate, OnFixedUpdate, Disabled };
    enum class PositionMode { Accurate, Fast };

    // ---- How it drives ----
    CenterOfMassMode centerOfMassMode = CenterOfMassMode::Parametric;
    float centerOfMassPosition = .5f;                  ///< between the rear axle (0) and the front one (1)
    float centerOfMassHeightOffset = 0;                ///< metres above the wheels' middles
    Ref<Object> centerOfMassTransform;                 ///< or where this is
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
    float defaultGroundGrip = 1, defaultGroundDrag = 0;                ///< where the ground is nothing special
    float sleepVelocity = .2f;                         ///< metres a second below which a braked car comes to rest
    bool  disallowRuntimeChanges = false;              ///< its weight and springs stay as they were when it was switched on

    // ---- What helps its driver ----
    bool  tractionControl = false, brakeAssist = false;                ///< wheels are kept from spinning, and from locking
    float tractionControlRatio = 1, brakeAssistRatio = 1;
    bool  steeringLimit = false;                       ///< the lock narrows with speed
    float steeringLimitRatio = .5f;
    bool  steeringAssist = true;                       ///< it steers against a slide by itself
    float steeringAssistRatio = .5f;

    // ---- What it feels of bumps ----
    float impactThreeshold = .6f, impactMinSpeed = 2;  ///< metres a second: into something, or however it meets it
    float impactInterval = .2f, impactIntervalRandom = .4f;            ///< seconds between two reports, and by which share that varies

    // ---- How its wheels are seen ----
    UpdateRate   wheelUpdateRate = UpdateRate::OnUpdate;
    PositionMode wheelPositionMode = PositionMode::Accurate;           ///< each frame feels for the ground anew, or trusts the last physics step
    bool invertVisualWheelSpinDirection = false;

    // ---- What its driver wants ----
    float throttleInput = 0, steerInput = 0, brakeInput = 0, handbrakeInput = 0;

    // ---- Its parts ----
    std::string handling;                              ///< the thing whose file in content/vehicles/ it obeys
    struct Wheel {
        Ref<WheelCollider> wheelCollider;
        Ref<Object>        wheelTransform;             ///< the one that is seen
        bool steer = false, drive = false, brake = true, handbrake = false;
        Ref<Object>        caliperTransform;           ///< turns with the steering and never spins
    };
    std::vector<Wheel> wheels;
    Ref<Object>        SteeringWheel;
    bool               IK_ON = false;                  ///< the driver's hands lie on these two
    Ref<Object>        IK_HandL, IK_HandR;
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
        Vec2  localVelocity, holdingForce, tireSlip, tireForce, dragForce, frictionLimit;
        float forceDistance = 0;                       ///< metres from the ground up to the height of the car's weight
        float steerAngle = 0, suspensionCompression = 0, downforce = 0;
        float finalInput = 0, angularVelocity = 0, angularPosition = 0;
        float combinedTireSlip = 0, downforceRatio = 0;
        bool  isWheelChildOfCaliper = false;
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

    // ---- Who drives: the last who took the wheel and is still there ----
    Ref<Component> driver() const;
    bool isDrivenBy(const Component& who) const { return driver() == &who; }
    void TakeWheel(Component& who);                    ///< the car is ready to go
    void LetGoOfWheel(Component& who);                 ///< whoever had it before goes on; if nobody did, it rolls out and stays there

    bool paused() const { return paused_; }
    void setPaused(bool on);                           ///< its tyres and wheels wait while the town goes on
    void SingleStep();                                 ///< one step of a paused one

    void StopVehicle();
    void ResetVehicle();                               ///< back onto its wheels
    void BreakDown();                                  ///< a wreck: nobody drives it until it stands mended at home again
    void GoHome();                                     ///< once the player is away
    /// Where a ray first meets anything but the car, and how far a ball flies before it does.
    Vec3  RaycastOthers(Vec3 origin, Vec3 end, uint32_t mask) const;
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
    void FitSuspension(WheelCollider& spring) const;
    void UpdateCenterOfMass();
    Vec3 FloorVelocity() const;
    void FeelGround(const Wheel& wheel, WheelData& data, float step);
    void ComputeSteerAngle();
    float ComputeDriveForce(float demand, float most);
    void ComputeTireForces(const Wheel& wheel, WheelData& data);
    void Push(const Wheel& wheel, WheelData& data);
    void Air();
    void UpdateWheelSleep();
    void RollOut();
    void ComeToRest();
    void StayInTheWorld();
    void ShowWheels(float seconds);
    void ShowWheel(const Wheel& wheel, WheelData& data, float seconds);
    void ProcessContacts(const Contact& contact, bool isNew);
    void ProcessDrag(Vec3 at, Vec3 velocity, bool hard);
    void ReportImpact();

    Ref<Body> body_;
    Ref<IsRendered> visibility_;
    std::vector<Ref<Component>> drivers_;              // in the order in which they took the wheel
    std::vector<WheelData> data_;
    BiasCurve forceCurve_;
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
    double nextImpact_ = 0, lastStrongHit_ = -1;
};
