#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class StreetAICar;
class StreetWaypointTracker;

/// A traffic driver's eyes: how far the way ahead is free, and what ends it.
class StreetAICarObstacleSensor : public Component {
public:
    enum class Sees { Nothing, Light, Vehicle, Somebody, Thing };
    Sees        sees = Sees::Nothing;
    float       freeWay = 1000;                        ///< metres from the bumper
    Ref<Object> obstacle;

    bool obstacleDetected() const { return sees != Sees::Nothing; }
    void Look(const StreetAICar& driver, float far);
    /// Nothing at all stands beside the lane there, and nobody comes towards it.
    bool isFree(const StreetWaypointTracker& way, float from, float to) const;

    void onStart() override;

private:
    void CheckObstacle(const StreetWaypointTracker& way, float far);
    void CheckPeopleBeside(const StreetWaypointTracker& way, float far);
    void CheckLights(const StreetAICar& driver, float far);
    void CheckRightOfWay(const StreetAICar& driver);
    void Found(Sees what, float metres, Ref<Object> which = {});
    std::vector<const StreetAICar*> letsPass_;         // who goes first stays first until they have crossed
    float nose_ = 2;                                   // metres from the car's middle to its bumper
};
