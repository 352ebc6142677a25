#include "talk/facing.hpp"

#include "platform/physics.hpp"
#include "platform/world.hpp"

bool isWallBetween(const Object& one, Vec3 ear) {
    constexpr float mouth = 1.3f;                          // metres
    static const uint32_t walls = layerMask({"Building", "Room", "Ground"});
    Vec3 from = one.position() + Up * (mouth * one.scale().y), way = ear - from;
    return Physics::ray(from, way, nullptr, length(way), walls);
}
