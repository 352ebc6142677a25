#pragma once
#include "core/action_switch_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "vehicles/vehicle_base_ik.hpp"

#include <array>
#include <string>
#include <vector>

class Animator;
class Body;

/// The camera while riding.
enum class RideCameraType { None, VehicleObj, UpperBody, Neck, CameraBehind };

/// Anything that a person rides or plays on: segway, bicycle, baby car, drum set.
class VehicleBaseController : public Component {
public:
    Ref<Body>        PropBody;
    ActionSwitchType astype = ActionSwitchType::Segway;
    float            Speed = 3;
    bool             GearChange = false;
    float            MaxGearSpd = 4.5f, GearSpd = 0;
    Ref<Object>      RidePoint, RidingCharacter;       ///< free while it has no rider
    Ref<Animator>    RiderAnimator;
    Ref<Body>        RiderBody;
    std::string      AnimeState = "Segway";
    bool AnimeBase = true, AnimeUpper = true, ShowIndicatorAbility = true, AllowCharacterWalk = false;
    bool AnimatorONonInVisible = false;                ///< the rider moves on while nobody looks
    std::array<VehicleBaseIK::IKPointsClass, 4> IKPointsC;             ///< boy, girl, child, cat butler
    VehicleBaseIK::IKPointsClass                IKPoints;
    bool           RiderIsPlayer = true;
    RideCameraType mCameraType = RideCameraType::None;
    Ref<Object>    GetOffPoint;
    bool           SitFriendIfIRide = true, SitCarryChara = false;
    std::vector<std::string> ChangeAnimeState;         ///< poses to step through
    int            ChangeAnimeStateCnt = 0;
    std::string    Worn;                               ///< the rider takes its part "MoveObj" along as this kind of thing: a guitar

    virtual void SetRidingCharacter(Ref<Object> rider);
    virtual void RideStart(bool getOn);
    virtual void StopBody();

    void onDestroy() override;

private:
    void TakeAlong(bool on);
};

class BicycleController : public VehicleBaseController {
public:
    bool HasBellSound() const;
    void PlayBellSound();
};

/// The zone in which one may get on.
class VehicleTrigger : public Component {
public:
    Ref<VehicleBaseController> SelectVehicle;          ///< none for the one on its own object

    Ref<VehicleBaseController> GetVehicleObj();
    void OFF();

    void onTriggerStay(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
};
