/*
 * Keeps a queue of road points from behind the car to as far as it plans, and answers where the
 * lane runs ahead of it. Set starts the queue; a physics step measures how far the car has come,
 * extends the plan and drops what lies behind; the queries read the result. Until Set has found a
 * target the queue is empty, and the place ahead is then the car's own position.
 */
#include "traffic/street_waypoint.hpp"

#include "platform/object.hpp"
#include "platform/world.hpp"

static const Register<StreetWaypoint> waypoint("StreetWaypoint", [](Fields<StreetWaypoint>& it) {
    it.field("NextWaypoints", &StreetWaypoint::NextWaypoints);
    it.field("maxSpeed", &StreetWaypoint::maxSpeed);
});
static const Register<StreetWaypointTracker> tracker("StreetWaypointTracker", [](Fields<StreetWaypointTracker>& it) {
    it.field("waypointTarget", &StreetWaypointTracker::waypointTarget);
    it.stepOrder(-3);                          // whoever looks and steers comes after it
});

void StreetWaypointTracker::Set() {
    stops_.clear();
    along_ = aside = beside_ = 0;
    before_ = object()->position();
    if (!waypointTarget) return;
    // The first stretch runs from the car itself to the target, so this stop has no waypoint.
    stops_.push_back({{}, object()->position(), 0});
    stops_.push_back({waypointTarget, waypointTarget->object()->position(), 0});
    stops_.back().metres = distance(stops_[0].at, stops_[1].at);
    Plan();
}

/// As far as a fast car needs to stop. Where the road ends, so does the plan.
void StreetWaypointTracker::Plan() {
    constexpr float sight = 45;
    for (float planned = left(); planned < sight;) {
        auto& next = stops_.back().waypoint->NextWaypoints;
        if (next.empty()) return;
        auto& chosen = next[static_cast<size_t>(Chance::range(0, static_cast<int>(next.size())))];
        Vec3  at = chosen->object()->position();
        stops_.push_back({chosen, at, distance(stops_.back().at, at)});
        planned += stops_.back().metres;
    }
}

/// Nobody drives sideways.
static float swerved(float from, float to, float metres) {
    constexpr float steep = .6f;
    // Up to .6 metres aside for each metre driven: a swerve of 1.7 takes nearly 3 metres, and a
    // standing car stays where it is.
    return from + std::clamp(to - from, -metres * steep, metres * steep);
}

void StreetWaypointTracker::onPhysicsStep() {
    constexpr float back = 15;
    if (stops_.empty()) return;
    beside_ = swerved(beside_, aside, distance(object()->position(), std::exchange(before_, object()->position())));
    for (;;) {
        Vec3 way = normalised(stops_[1].at - stops_[0].at);
        along_ = std::max(dot(object()->position() - stops_[0].at, way), -back);
        Plan();
        // The last stretch is kept, since its two ends are still needed for directions. Otherwise
        // the loop goes on, as one step may pass several short stretches.
        if (along_ < stops_[1].metres || stops_.size() == 2) return;
        stops_.pop_front();
        waypointTarget = stops_[1].waypoint;
    }
}

Vec3 StreetWaypointTracker::between(size_t stop, float metres, float beside) const {
    Vec3 from = stops_[stop - 1].at, to = stops_[stop].at, way = normalised(to - from);
    return from + way * metres + cross(Up, way) * beside;
}

Vec3 StreetWaypointTracker::at(float ahead) const {
    if (stops_.empty()) return object()->position();
    float beside = swerved(beside_, aside, std::max(ahead, 0.f));
    ahead += along_;
    // With stretches of 10 and 20 metres and the car 4 into the first, 15 ahead means 19, which is
    // 9 into the second.
    for (size_t i = 1; i < stops_.size(); ahead -= stops_[i++].metres)
        if (ahead < stops_[i].metres) return between(i, ahead, beside);
    return stops_.size() > 1 ? between(stops_.size() - 1, stops_.back().metres, beside) : stops_.back().at;
}

Vec3 StreetWaypointTracker::wayAt(float ahead) const { return normalised(at(ahead + 1) - at(std::max(ahead - 1, 0.f))); }

float StreetWaypointTracker::left() const {
    // Backing up makes along_ negative, which adds to what is left.
    float sum = -along_;
    for (size_t i = 1; i < stops_.size(); i++) sum += stops_[i].metres;
    return std::max(sum, 0.f);
}

float StreetWaypointTracker::maxSpeed() const { return waypointTarget ? waypointTarget->maxSpeed : 0; }
