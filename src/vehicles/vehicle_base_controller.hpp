#pragma once
#include "platform/component.hpp"
#include "platform/object.hpp"
#include "town/action_switch_type.hpp"
#include "vehicles/vehicle_base_ik.hpp"

#include <optional>
#include <string>
#include <vector>

class Animator;
class Body;
class SitObject;

/// The camera while riding.
enum class RideCameraType { None, VehicleObj, UpperBody, Neck, CameraBehind };

/// Anything that a person rides, pushes or plays on: segway, bicycle, baby car, drum set. What travels turns to where its
/// rider wants to go, follows the ground over kerbs and slopes, and is parked where it is left.
class VehicleBaseController : public Component {
public:
    Ref<Body>        PropBody;
    ActionSwitchType astype = ActionSwitchType::Segway;
    float            Speed = 3;                        ///< metres a second; 0 for what stands
    float            TurnSpeed = 200;                  ///< degrees a second at most
    float            WheelBase = 0.6f;
    bool             GearChange = false;               ///< it gets faster on a long straight
    float            MaxGearSpd = 4.5f, GearSpd = 0;   ///< how much faster: 1 doubles its speed
    bool             SakamichiAddForce = false;        ///< its bearers help each other: a shrine goes faster up a slope
    Vec3             velocity;
    Ref<Object>      RidePoint, RidingCharacter;       ///< free while it has no rider
    Ref<Object>      Saddle;                           ///< on which the rider sits; none: it stands
    Ref<Animator>    RiderAnimator;
    std::string      AnimeState = "Segway";
    bool AnimeBase = true, AnimeUpper = true, ShowIndicatorAbility = true, AllowCharacterWalk = false;
    bool AnimatorONonInVisible = false;                ///< the rider moves on while nobody looks
    std::vector<VehicleBaseIK::IKPointsClass> IKPointsC;               ///< where a boy, girl, child and cat butler hold on, if they do not alike
    VehicleBaseIK::IKPointsClass              IKPoints;                ///< where its rider does
    bool           RiderIsPlayer = true;
    RideCameraType mCameraType = RideCameraType::None;
    Ref<Object>    GetOffPoint;
    Ref<Object>        FitObj;                         ///< grows and shrinks with its rider; none: what it belongs to
    std::vector<float> FitObjSizeY;                    ///< how high for a boy, girl, child and cat butler; the last one also for the rest
    bool           SitFriendIfIRide = true, SitCarryChara = false;
    std::vector<std::string> ChangeAnimeState;         ///< poses to step through
    int            ChangeAnimeStateCnt = 0;
    std::string    Worn;                               ///< the rider takes its part "MoveObj" along as this kind of thing: a guitar

    bool Travels() const { return Speed > 0.01f; }
    virtual void SetRidingCharacter(Ref<Object> rider);
    virtual void RideStart(bool getOn);
    virtual void StopBody();

    void onPhysicsStep() override;
    void onDestroy() override;

protected:
    float pace_ = 0, turns_ = 0;                       // metres and degrees a second

private:
    void TakeAlong(bool on);
    void FitTo(const Ref<Object>& rider);
    Vec3 WantedWay() const;
    void Steer(Vec3 way);
    float Slowed() const;
    void ChangeGear();
    void FollowGround();
    bool Blocked() const;
    void StayDry();
    void Park();

    bool         grounded_ = false;
    float        tilt_ = 0;
    int          looked_ = 0;                          // physics steps since it looked for water
    Object::Pose dry_;                                 // where it last stood on firm ground
    std::optional<Vec3> ownSize_;                      // of what is fitted to the rider
};

/// Has pedals to tread, a handlebar that turns, and perhaps a bell.
class BicycleController : public VehicleBaseController {
public:
    Ref<Object> HandleTrm, TireFL, TireFR, TireRL, TireRR, PedalTrm, PedalBoardLTrm, PedalBoardRTrm;
    Ref<Object> FootPointWhenStopTrm;                  ///< where the left foot stands while it does not roll
    std::string BellSound;
    bool        TireReverse = false;                   ///< its wheels are built in the other way round
    float       TireRotateSpd = 1;                     ///< turns of a wheel for each that the way asks for
    Vec3        WristIKGirlAddPos;                     ///< how much farther a girl's wrists are

    bool        HandReverseFlag = false;               ///< who turns the wheels by hand: from HandStart on with them, and back by HandReverse
    Ref<Object> HandReverseL, HandReverseR, HandStartL, HandStartR;

    bool HasBellSound() const { return !BellSound.empty(); }
    void PlayBellSound();
    void RideStart(bool getOn) override;

    void onWake() override;
    void onStep() override;

private:
    void ReachBack();

    Ref<Object> treads_;                               // where the left foot treads
    float       handle_ = 0;
};

/// The zone in which one may get on.
class VehicleTrigger : public Component {
public:
    ActionSwitchType           vtype = ActionSwitchType::BabyCar;      ///< of what has no wheels to tell: a bar to hang from, a pole to spin round
    Ref<VehicleBaseController> SelectVehicle;          ///< none for the one that it is a part of
    Ref<SitObject>             m_SitObject;
    bool                       NGifSit = false;        ///< not while somebody sits there

    Ref<VehicleBaseController> GetVehicleObj();

    void onTriggerStay(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;

protected:
    virtual bool             Invites();                ///< it is free
    virtual ActionSwitchType Kind();
};
