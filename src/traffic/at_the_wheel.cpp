/*
 * Turns wishes in metres a second and degrees into the pedal and wheel inputs of a
 * VehicleController, and measures free room with a sphere cast. It keeps nothing between calls but
 * the reference to the car, so a driver makes one on the spot and calls it again whenever the
 * inputs should change.
 */
#include "traffic/at_the_wheel.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "vehicles/vehicle_controller.hpp"

uint32_t AtTheWheel::solidThings() {
    static const uint32_t solid = QueryLayers & ~layerMask({"AICollisionIgnored", "Ground", "Road", "Stairs", "Plants"});
    return solid;
}

/// A ball almost as wide as the car flies that way, over kerbs and flower beds.
AtTheWheel::Room AtTheWheel::RoomAlong(Vec3 way, float far) const {
    // The ball starts above the car's own position, so the bumper's distance is added to the cast
    // and taken off the result. With the bumper 2 m ahead, a hit after 5.3 m leaves 5.3 + .7 - 2 =
    // 4 m. An off-centre collider counts the other way round when looking back.
    constexpr float wide = .7f, chest = 1.2f;
    Object& car = *car_.object();
    auto    body = car.get<BoxCollider>();
    bool    back = dot(way, car.forward()) < 0;
    float   bumper = body ? body->size().z / 2 + body->center().z * (back ? -1.f : 1.f) : 2;
    RayHit  hit;
    if (!Physics::sphere(car.position() + Up * chest, wide, way, &hit, far + bumper, solidThings(), Triggers::Ignore, &car)) return {far, {}};
    return {std::max(hit.distance + wide - bumper, 0.f), hit.object, hit.body ? dot(hit.body->velocity(), way) : 0};
}

void AtTheWheel::Hold(float speed) const {
    constexpr float creeps = .1f, eager = 1.7f, lets = .4f, firm = 4.5f;       // metres a second
    // Up to .4 too fast it just rolls, so that gas and brake do not alternate. Wanting 10, it
    // gives half gas at 9.15 and brakes half at 12.65.
    float more = speed - car_.speed;
    car_.throttleInput = speed > creeps ? clamp01(more / eager) : 0;
    car_.brakeInput = speed > creeps ? clamp01((-more - lets) / firm) : 1;
}

void AtTheWheel::TurnBy(float degrees, float most) const { car_.steerInput = std::clamp(degrees / car_.maxSteerAngle, -most, most); }

bool AtTheWheel::BackUp(float pace, float lock) const {
    constexpr float near = .2f, still = .3f, gas = -.7f;
    // Looks .6 m back, farther than the .2 it needs, because an empty way returns just the
    // distance asked for.
    bool free = RoomAlong(-car_.object()->forward(), near * 3).metres >= near, rolls = car_.speed > still;
    car_.steerInput = lock;
    car_.brakeInput = rolls || !free ? 1 : 0;
    car_.throttleInput = rolls || !free || car_.speed < -pace ? 0 : gas;
    return free;
}
