#pragma once
#include "platform/component.hpp"

/// A motorbike.
class BikeControl : public Component {
public:
    float speed = 0;
    float accelFwd = 0, accelBack = 0, steerAmount = 0;                ///< from the pedals and wheel on the screen
    bool  activeControl = false, BrokenFlag = false, AttackButtonON = false, Siren = false;

    void SireONOFF();
    void SirenOFF();
    void Attack();
    void StopVehicle();
    void HeadLampONOFF(bool on);
};
