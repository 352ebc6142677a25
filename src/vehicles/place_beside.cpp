/*
 * Finds a spot next to a vehicle, for leaving it and for boarding it. Both searches measure the
 * vehicle's solid colliders in its own space and work outwards from those sides. Getting out goes
 * through a fixed list of spots until one has room and nobody on it; getting in yields a spot only
 * while the walker is still away from the hull.
 */
#include "vehicles/place_beside.hpp"

#include "people/abilities/room_beside.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

/// As it lies in its own space, without zones.
static Bounds sizeOf(const Object& vehicle) {
    Bounds size;
    // Only solid boxes held by the vehicle's own body count, so a part with another body does not
    // widen it. Four corners at mid height give each footprint.
    for (auto& one : vehicle.allInChildren<BoxCollider>())
        if (!one->isTrigger() && one->body() && one->body()->object() == &vehicle)
            for (float x : {-.5f, .5f})
                for (float z : {-.5f, .5f}) size.add(vehicle.toLocal(one->object()->toWorld(one->center() + one->size() * Vec3{x, 0, z})));
    for (auto& one : vehicle.all<CapsuleCollider>()) {
        Vec3 half{one->radius(), one->height() / 2, one->direction() == 2 ? one->height() / 2 : one->radius()};
        size.add(one->center() - half);
        size.add(one->center() + half);
    }
    if (size.empty()) size.add(Vec3{});
    return size;
}

/// Who gets out into deep water comes up at once.
static Vec3 afloat(Vec3 at) {
    static const uint32_t water = layerMask({"Water"});
    constexpr float chest = 1.1f;
    std::array<Ref<Collider>, 4> found;
    int count = Physics::overlap(at + Up * chest, .1f, found, water, Triggers::Count);
    // Feet rise to 1.1 below the surface: with water up to 5 and feet at 2 they go to 3.9, while
    // higher feet stay.
    for (int i = 0; i < count; i++) at.y = std::max(at.y, found[static_cast<size_t>(i)]->bounds().high.y - chest);
    return at;
}

/// Somebody who got out before stands there.
static bool taken(Object& body, Vec3 at) {
    static const uint32_t people = layerMask({"Player", "Enemy"});
    return Physics::touches(at + Up * .6f, .25f, people, Triggers::Ignore, &body);
}

Vec3 placeBeside(Object& body, const Object& vehicle) {
    constexpr float deep = 60, shore = 80;     // metres: of a fall, and to the next way
    Vec3   seat = vehicle.toLocal(body.position());
    Bounds size = sizeOf(vehicle);
    // Only the heading is kept, so a tilted vehicle still has its spots on a level ring round it.
    Quat   level = Quat::angles(0, vehicle.angles().y, 0);
    Vec3   middle = vehicle.position();
    bool   behind = std::abs(seat.x) < .05f && seat.z < -.3f;          // on two wheels, each gets off to another side
    float  door = seat.x < 0 || behind ? -1 : 1;

    auto side = [&](float to, float gap, float z) { return Vec3{to > 0 ? size.high.x + gap : size.low.x - gap, 0, z}; };
    // Every gap is tried with a drop of 1 before a fall of 60 is allowed, so a farther spot on
    // level ground beats a near one down a slope.
    for (float drop : {1.f, deep})
        for (float gap : {.4f, .7f, 1.2f, 2.f, 3.5f}) {
            Vec3 all[] = {side(door, gap, seat.z), side(door, gap, seat.z - .8f), side(door, gap, seat.z + .8f), side(-door, gap, seat.z),
                          {0, 0, size.low.z - gap}, {0, 0, size.high.z + gap}, side(-door, gap, seat.z - 1), side(door, gap, size.low.z), side(-door, gap, size.high.z)};
            for (Vec3 at : all)
                if (auto room = roomAt(body, middle + Up * .3f, middle + level * at, drop, vehicle); room && !taken(body, *room)) return afloat(*room);
        }
    if (Vec3 way; Navigation::nearest(middle, shore, &way)) return way;
    return middle + Up * (size.high.y + .2f);
}

std::optional<Vec3> doorOf(const Object& vehicle, const Object& body) {
    constexpr float gap = .4f, arm = 1.2f, door = .8f;         // metres: from its side, to who needs no step, along it
    Vec3   at = vehicle.toLocal(body.position());
    Bounds size = sizeOf(vehicle);
    Vec3   hull{std::clamp(at.x, size.low.x, size.high.x), at.y, std::clamp(at.z, size.low.z, size.high.z)};
    // Both points share one height, so this is the distance along the ground; over the footprint
    // it is 0.
    if (distance(at, hull) < arm) return {};
    return vehicle.toWorld({at.x < 0 ? size.low.x - gap : size.high.x + gap, at.y, std::clamp(at.z, -door, door)});
}
