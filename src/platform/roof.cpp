#include "platform/roof.hpp"

#include "platform/physics.hpp"

bool underRoof(Vec3 at, Ref<Object> except) {
    constexpr float high = 22;                 // metres: towers have halls as high as that
    return Physics::ray(at, Up, nullptr, high, QueryLayers, Triggers::Ignore, except);
}
