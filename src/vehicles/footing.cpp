/*
 * Answers what a vehicle stands on, whether a place is under water, and where a vehicle can be set
 * down, by casting rays and probing the water layer.
 */
#include "vehicles/footing.hpp"

#include "platform/physics.hpp"
#include "platform/world.hpp"

uint32_t Footing::layers() {
    static const uint32_t all = QueryLayers & ~layerMask({"Water", "Weapon", "EquipItemCol", "CharacterCollider", "VisualEffect", "Ragdoll", "Enemy", "Player"});
    return all;
}

Footing Footing::of(const Object& vehicle, Vec3 at, Vec3 ahead, float wheelBase) {
    constexpr float above = .5f, below = .35f, steepest = 30;
    float  half = std::max(wheelBase, .3f) / 2;
    RayHit hit[2];
    bool   found[2];
    for (int i : {0, 1})
        found[i] = Physics::ray(at + ahead * (i ? half : -half) + Up * above, -Up, &hit[i], above + below, layers(), Triggers::Ignore, const_cast<Object*>(&vehicle));
    Footing feet;
    feet.grounded = found[0] || found[1];
    if (!feet.grounded) return feet;
    // If only one ray hits, it serves for both ends and the slope is 0. With a wheel base of 1.2,
    // the rear at 0 and the front at 0.3, the height is 0.15 and the slope about 14 degrees.
    const RayHit &rear = found[0] ? hit[0] : hit[1], &front = found[1] ? hit[1] : hit[0];
    feet.height = (rear.point.y + front.point.y) / 2;
    feet.slope = std::clamp(degrees(std::atan2(front.point.y - rear.point.y, 2 * half)), -steepest, steepest);
    feet.ground = rear.collider->object();
    if (rear.body) feet.drift = rear.body->velocityAt(rear.point);
    return feet;
}

std::optional<float> Footing::surfaceOver(Vec3 at) {
    static const uint32_t water = layerMask({"Water"});
    std::array<Ref<Collider>, 1> found;
    if (!Physics::overlap(at, .05f, found, water, Triggers::Count)) return {};
    // The top of the collider's box stands for the surface, so it is level across the whole water.
    return found[0]->bounds().high.y;
}

bool Footing::isDry(Vec3 at) {
    constexpr float axle = .5f, depth = -50;
    // Water is probed half a metre up, so a puddle 0.3 deep still counts as dry.
    return at.y > depth && !surfaceOver(at + Up * axle);
}

void Footing::putDown(Object& vehicle, const Object::Pose& otherwise) {
    constexpr float deep = 60;
    RayHit hit;
    // Only the heading is kept, so a tipped vehicle comes down upright.
    if (Physics::ray(vehicle.position() + Up * .5f, -Up, &hit, deep, layers(), Triggers::Ignore, &vehicle) && isDry(hit.point))
        vehicle.setPose(hit.point, Quat::angles(0, vehicle.angles().y, 0));
    else vehicle.setPose(otherwise.at, otherwise.turn);
}
