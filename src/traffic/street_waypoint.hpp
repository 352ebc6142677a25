#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

/// A point of a lane, and those that one may drive to from there.
class StreetWaypoint : public Component {
public:
    std::vector<Ref<StreetWaypoint>> NextWaypoints;
    Vec3 position() const;
};

/// Knows where its car goes: the waypoint ahead, and the one behind that.
class StreetWaypointTracker : public Component {
public:
    Ref<StreetWaypoint> waypointTarget, nextWaypoint;
    float maxNearDistance = 2, maxFullspeedAngle = 15; ///< metres from which a waypoint is reached; degrees
    bool  slowWaypoint = false;                        ///< the coming bend is sharp

    void Set();                                        ///< go
    bool atTheEnd() const;                             ///< the road stops here

    void onStart() override;
    void onPhysicsStep() override;

private:
    Ref<StreetWaypoint> OneAfter(const StreetWaypoint& waypoint) const;
};
