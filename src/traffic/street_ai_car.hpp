#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

class StreetAICarObstacleSensor;
class StreetWaypointTracker;
class VehicleController;

/// Drives a car through the town's traffic. Switched off, it hands over the wheel.
class StreetAICar : public Component {
public:
    Ref<StreetWaypointTracker>     tracker;
    Ref<StreetAICarObstacleSensor> obstacleSensor;
    Ref<VehicleController>         carModel;
    float maxFullSpeed = 50, maxSlowSpeed = 25;        ///< km/h
    float maxBlockedTime = 60;                         ///< seconds, then it finds itself another place
    float steerScale = 1;
    bool  turning = false;

    void ResetSpeed();                                 ///< for the player, who may drive it faster

    void onWake() override;
    void onEnable() override;
    void onPhysicsStep() override;
    void onDisable() override;

private:
    float startMaxSpeed_ = 0;                          // metres a second
};
