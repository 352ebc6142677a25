/*
 * Two line-of-sight tests, each a physics ray no longer than the way between the two and limited
 * to its own layers.
 */
#include "talk/facing.hpp"

#include "platform/physics.hpp"
#include "platform/world.hpp"

bool isWallBetween(const Object& one, Vec3 ear) {
    constexpr float mouth = 1.3f;                          // metres
    static const uint32_t walls = layerMask({"Building", "Room", "Ground"});
    // The mouth rises with the body's scale: at scale 0.5 the ray starts 0.65 m up.
    Vec3 from = one.position() + Up * (mouth * one.scale().y), way = ear - from;
    return Physics::ray(from, way, nullptr, length(way), walls);
}

bool isHiddenFrom(const Object& one, const Object& other) {
    constexpr float over = 1.55f;                          // metres: counters and their tills are lower
    static const uint32_t furniture = layerMask({"Default", "Furniture", "Props", "PropsHitCamera"});
    // Unlike the mouth above, this height ignores the body's scale.
    Vec3 from = one.position() + Up * over, way = flat(other.position() - from);
    return Physics::ray(from, way, nullptr, length(way), furniture);
}
