#pragma once
#include "people/body/ground_below.hpp"
#include "platform/object.hpp"

#include <array>
#include <string>
#include <vector>

class Body;
class Particles;
class SoundSource;

/// A motorbike: an engine with gears, two wheels that follow the ground, and a body that leans into the curve.
class BikeControl : public Component {
public:
    // ---- How it drives; each kind's file in content/vehicles/ says it ----
    float bikePower = 500, brakePower = 9;             ///< newtons at a ratio of 1; metres a second lost in a second
    float shiftPower = 1.8f;                           ///< so many times as strong while it boosts
    std::vector<float> gears{2.4f, 3, 2, 1.45f, 1.15f, .95f};          ///< ratios; the first one is reverse
    float shiftUpRPM = 3300, shiftDownRPM = 1500, idleRPM = 500;
    bool  automaticGear = true;                        ///< off: its rider changes gear
    float LimitForwardSpeed = 160, LimitBackwardSpeed = 9;             ///< km/h
    float grip = 9;                                    ///< metres a second squared in a curve
    float turnRadius = 2.6f;                           ///< of its narrowest circle
    float maxTurn = 42, maxWheelie = 9;                ///< degrees
    float WheelBase = 1.48f, enginePitch = 1;
    bool  hasSiren = false;
    std::string AnimeState = "RideBike.Stand";         ///< how one sits on it
    std::string handling;                              ///< the thing whose file that is

    // ---- What its rider wants ----
    bool  activeControl = false;
    float accelFwd = 0, accelBack = 0, steerAmount = 0;                ///< gas and brake 0 to 1, steering -1 to 1
    bool  stops = false;                               ///< the rider wants to get off: it brakes by itself

    // ---- How it is doing ----
    float speed = 0;                                   ///< km/h
    float motorRPM = 0;
    int   currentGear = 1;                             ///< 0 reverse
    bool  NeutralGear = false;                         ///< between that and the first, for who changes gear by hand
    float powerShift = 100;                            ///< what is left of the boost; it gathers again
    bool  grounded = true, inWater = false, BrokenFlag = false, AttackButtonON = false, Siren = false;

    Ref<Object> bikeSteer, headLightMesh, brakeLightMesh, HeadLamp, SirenLamp;
    std::array<Ref<Object>, 2> wheels;                 ///< front, rear
    Ref<Particles> shiftParticle1, shiftParticle2;     ///< flames from its exhausts while it boosts

    void SireONOFF();                                  ///< those without a siren have a horn
    void SirenOFF();
    void Attack();
    void StopVehicle();
    void HeadLampONOFF(bool on);
    void ShiftUp();
    void ShiftDown();
    void Take(bool on);                                ///< somebody gets on or off

    void onWake() override;
    void onDisable() override;
    void onDestroy() override;
    void onPhysicsStep() override;
    void onStep() override;
    void onCollisionEnter(const Contact& hit) override;

private:
    void  ReadInput();
    void  ChangeGear();
    void  Boost(float step);
    float Pull() const;
    float WantsBack() const;
    void  Steer(float step);
    void  FollowGround(float step);
    void  StayDry();
    void  Skid();
    void  PlayEngine();
    void  BurnBoost(float seconds);
    void  PlayOnce(const char* clip, float volume);

    Ref<Body> body_;
    float pace_ = 0, turns_ = 0, steer_ = 0, lean_ = 0, tilt_ = 0, wheelie_ = 0, bar_ = 0, spin_ = 0, flash_ = 0;
    float softGrip_ = 1, softDrag_ = 0;
    Vec3  drift_;                                      // of what it stands on
    float burns_ = 0;                                  // how bright its boost's flames are
    bool  brakes_ = false, skids_ = false, soft_ = false, boosts_ = false, spent_ = false;
    GroundKind ground_ = GroundKind::Hard, markedGround_ = GroundKind::Hard;
    int   lastMark_ = -1;                              // of the line that its rear wheel draws
    float lastSmoke_ = -1;
    double nextShift_ = 0, nextCrash_ = 0, tuned_ = 0;
    int   looked_ = 0;
    Object::Pose dry_;
    enum Engine { Idle, Low, High, Nitro, Brake, Ground, Whine, Sounds };
    std::array<Ref<SoundSource>, Sounds> sounds_;      // the last one is the siren's
};
