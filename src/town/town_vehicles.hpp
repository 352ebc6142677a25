/*
 * Holds the state of the current ride: ShowCarSpeed turns driving on or off, and while it is on
 * VehicleStep reads the controls for whichever vehicle is set.
 */
#pragma once
#include "platform/ref.hpp"
#include "town/town_side.hpp"

#include <vector>

class BikeControl;
class HelicopterController;
class VehicleBaseController;
class VehicleCameraController;
class VehicleController;

/// What the player drives, and its controls.
class TownVehicles : public TownSide<TownVehicles> {
public:
    bool DriveModeNow = false, isSportsCar = false, TrophyCar230Clear = false, Attack_CarON = false;
    // The speed is whole and without sign; the camera mode runs from 0 to 2 for helicopters.
    int  SpeedValue = 0, VehicleCameraMode = 0;
    Ref<VehicleController>              m_Vehicle;
    Ref<VehicleCameraController>        m_VehicleCameracontroller, m_BikeCameracontroller;
    Ref<VehicleBaseController>          m_VehicleBase;
    Ref<BikeControl>                    m_Bike;
    Ref<HelicopterController>           m_Heli;

    void ShowCarSpeed(bool on);
    void CarRepair();

protected:
    void VehicleStep();
};
