#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

/// One light with its stop line.
class StreetTrafficLight : public Component {
public:
    std::vector<Ref<Object>> greenLights, orangeLights, redLights, greenLightsWalk, redLightsWalk;
    Vec3  stopLine;                                    ///< its middle
    float stopTurn = 0;                                ///< as the cars look that stop at it
    float stopTimer = 0;
    bool  stop = true;

    void onStep() override;

private:
    enum class Shows { Nothing, Green, Orange, Red };
    void  Show(Shows colour);
    Shows shown_ = Shows::Nothing;
};

/// Lights of a crossing take turns.
class StreetTrafficLightGroup : public Component {
public:
    std::vector<Ref<StreetTrafficLight>> trafficLightsGroup1, trafficLightsGroup2;
    float switchDelay = 10, phaseTimer = 0;
    bool  group1Green = true;

    void onStep() override;
};

/// Nobody drives faster in there.
class LimitedSpeedZone : public Component {
public:
    float maxSpeed = 100;                              ///< km/h
};
