#pragma once
#include "platform/component.hpp"
#include "vehicles/vehicle_base_ik.hpp"

/// The teddy bears' dance begins.
class Event_TeddyShowBegin : public Component {
public:
    bool TeddyShowed = false;                          ///< all bears are out
};

/// Who leaves the show finds the light as it was.
class Event_TeddyShowExitLightReset : public Component {
public:
    void LightReset();
};

/// Where the bearers of a portable shrine put their hands.
class MikoshiIkPoints : public Component {
public:
    VehicleBaseIK::IKPointsClass IKPoints;
    bool Mirror = false;
};
