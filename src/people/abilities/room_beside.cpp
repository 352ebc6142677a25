/*
 * Looks for standing room by casting rays and spheres against one shared layer mask. A spot counts
 * once floorAt has found ground that is level enough, fits has found space for the whole body
 * above it and a ray from the starting place meets nothing. roomBeside tries rings of such spots
 * and roomAt a single one; both return the floor point, or nothing.
 */
#include "people/abilities/room_beside.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

constexpr float StepUp = 0.25f, StepDown = 0.9f;       // metres that the floor may be above or below the place: beds are high

static uint32_t solidThings() {
    static const uint32_t all = QueryLayers & ~layerMask({"Water", "Weapon", "EquipItemCol", "CharacterCollider", "VisualEffect", "Ragdoll", "Enemy", "Player"});
    return all;
}

/// Its whole height fits there, under parasols and table tops too.
static bool fits(const RigidbodyCharacterController& motor, Vec3 feet) {
    constexpr float above = 0.06f;             // a floor is never quite flat
    float radius = motor.FootRadius(), height = motor.StandingHeight();
    // Spheres 1.5 radii apart overlap, which leaves no gap in height. With radius 0.3 and height
    // 1.75 the centres lie at 0.36, 0.81, 1.26 and, held down by the min, 1.45, which just reaches
    // the top.
    for (float y = radius + above; y < height; y += radius * 1.5f)
        if (Physics::touches(feet + Up * std::min(y, height - radius), radius, solidThings(), Triggers::Ignore, motor.object())) return false;
    return true;
}

static std::optional<Vec3> floorAt(Vec3 at, float drop = StepDown) {
    RayHit floor;
    // A normal.y below 0.7 means a slope steeper than about 45 degrees.
    if (!Physics::ray(at + Up * StepUp, -Up, &floor, StepUp + drop, solidThings()) || floor.normal.y < 0.7f) return {};
    return floor.point;
}

std::optional<Vec3> roomAt(Object& body, Vec3 from, Vec3 place, float drop, const Object& except) {
    constexpr float chest = 0.8f;
    auto motor = body.get<RigidbodyCharacterController>();
    auto floor = motor ? floorAt(place, drop) : std::nullopt;
    Vec3 way = place - from;
    way.y = 0;
    if (!floor || !fits(*motor, *floor)) return {};
    return Physics::ray(from + Up * chest, normalised(way), nullptr, length(way), solidThings(), Triggers::Ignore, const_cast<Object*>(&except)) ? std::nullopt : floor;
}

/// Between a counter, its stools and who sits there one fits in, but is shut in.
static bool leadsOn(const RigidbodyCharacterController& motor, Vec3 feet) {
    constexpr float knee = .45f, enough = 1.2f;
    // solidThings leaves the Player layer out, but here whoever is on it does block the way.
    uint32_t solid = solidThings() | layerMask({"Player"});
    for (float turn = 0; turn < 360; turn += 30)
        if (!Physics::sphere(feet + Up * knee, motor.FootRadius(), Quat::angles(0, turn, 0) * Forward, nullptr, enough, solid, Triggers::Ignore, motor.object())) return true;
    return false;
}

std::optional<Vec3> roomBeside(Object& body, const Object& place) {
    constexpr float chest = 1.1f;              // lower things are stepped over, walls are not
    auto motor = body.get<RigidbodyCharacterController>();
    if (!motor) return {};
    Vec3 from = place.position(), ahead = normalised(flat(place.forward()));
    std::optional<Vec3> shutIn;
    // Distance is the outer loop: 0.45 m is tried all round, ahead first, before 0.6 m.
    for (float away : {0.45f, 0.6f, 0.8f, 1.f, 1.3f})
        for (float turn : {0.f, 40.f, -40.f, 90.f, -90.f, 140.f, -140.f, 180.f}) {
            Vec3 way = Quat::angles(0, turn, 0) * ahead;
            auto floor = floorAt(from + way * away);
            if (!floor || !fits(*motor, *floor) || Physics::ray(from + Up * chest, way, nullptr, away, solidThings(), Triggers::Ignore, &body)) continue;
            if (leadsOn(*motor, *floor)) return floor;
            // The first shut-in spot is kept in case no better one turns up.
            if (!shutIn) shutIn = floor;
        }
    return shutIn;
}

bool wallBetween(Vec3 from, Vec3 to) {
    constexpr float chest = 1.1f;
    static const uint32_t walls = solidThings() & ~layerMask({"Vehicle", "CarCol"});
    // Unlike in roomAt the height stays in, so the ray slopes between points 1.1 m above both
    // ends.
    Vec3 way = to - from;
    return Physics::ray(from + Up * chest, normalised(way), nullptr, length(way), walls, Triggers::Ignore);
}
