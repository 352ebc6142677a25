#pragma once
#include "platform/component.hpp"

class SitObjGroup;

/// A car.
class VehicleController : public Component {
public:
    float speed = 0;                                   ///< metres a second, negative in reverse
    float throttleInput = 0, steerInput = 0, brakeInput = 0, handbrakeInput = 0;
    float maxSpeedForward = 27.78f, maxSpeedReverse = 12;              ///< 100 km/h
    Ref<SitObjGroup> sitObjGroup;
};

/// Its lamps, siren and smoke.
class VehicleTireEffects : public Component {
public:
    void SireONOFF();
};
