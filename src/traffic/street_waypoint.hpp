#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <deque>
#include <vector>

/// A point of a lane, and those that one may drive to from there.
class StreetWaypoint : public Component {
public:
    std::vector<Ref<StreetWaypoint>> NextWaypoints;
    float maxSpeed = 50;                               ///< km/h, from here on
};

/// Knows where its car goes. At every fork it throws dice, long before the car is there: so it can be slow in time.
class StreetWaypointTracker : public Component {
public:
    Ref<StreetWaypoint> waypointTarget;                ///< where it drives now
    float aside = 0;                                   ///< metres to the right of the lane, round what stands there: it swerves there and back

    void Set();                                        ///< plans its way anew, from the target on
    /// The lane's middle, that many metres ahead of the car; at the end of the road its last point.
    Vec3  at(float ahead) const;
    Vec3  wayAt(float ahead) const;                    ///< the direction there
    float left() const;                                ///< metres that are planned, or until the road ends
    float maxSpeed() const;                            ///< km/h

    void onPhysicsStep() override;

private:
    struct Stop {
        Ref<StreetWaypoint> waypoint;
        Vec3  at;
        float metres;                                  // from the one before
    };
    void Plan();
    Vec3 between(size_t stop, float metres, float beside) const;
    std::deque<Stop> stops_;                           // the one behind it first
    float along_ = 0;                                  // metres since that one; below 0 while it backs up
    float beside_ = 0;                                 // metres to the right of the lane that it has swerved by now
    Vec3  before_;                                     // where the car was a step ago
};
