#pragma once
#include "player/ability.hpp"

class BikeControl;
class HelicopterController;
class RideableObject;
class VehicleBaseController;
class VehicleController;

/// What all ways of riding and driving have in common: the motor moves nothing itself meanwhile.
class RidingAbility : public Ability {
public:
    bool        m_CanStartAbility = true;
    Ref<Object> m_TextIndicator;                       ///< the prompt

    void AllowAbilityStart() { m_CanStartAbility = true; }
    bool CanStartAbility() override { return m_CanStartAbility; }
    void ChangeIndicator(bool on) override;
    bool Move() override { return false; }
};

/// Rides on another character.
class Ride : public RidingAbility {
public:
    int                 m_RideID = 0;
    Ref<RideableObject> m_RideableObject;

    void ResetRideID();
    void SetRideableObject(Ref<RideableObject> mount);
};

/// Drives a car.
class DriveOmbraVehicle : public RidingAbility {
public:
    Ref<VehicleController> m_VehicleController;
};

/// Drives a motorbike.
class RideBike : public RidingAbility {
public:
    Ref<BikeControl> m_BikeController;
};

/// Flies a helicopter.
class RideHeli : public RidingAbility {
public:
    Ref<HelicopterController> m_HeliController;
};

/// Rides or plays on any prop: segway, bicycle, drums.
class SegwayRide : public RidingAbility {
public:
    bool                       m_CanStopAbility = true;
    Ref<VehicleBaseController> m_VehicleBaseController;

    bool CanStopAbility() override { return m_CanStopAbility; }
};
