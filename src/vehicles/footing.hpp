#pragma once
#include "platform/object.hpp"

#include <optional>

/// What the front and the rear wheel of something stand on.
struct Footing {
    bool  grounded = false;
    float height = 0, slope = 0;               ///< of the middle between them; degrees, uphill positive
    Ref<Object> ground;
    Vec3  drift;                               ///< how fast the ground itself goes: a lift, a ferry

    static Footing of(const Object& vehicle, Vec3 at, Vec3 ahead, float wheelBase);
    static bool    isDry(Vec3 at);             ///< neither in deep water nor below the world
    static std::optional<float> surfaceOver(Vec3 at);                  ///< of the water that holds the place
    /// Straight down to where it can stand, else back to `otherwise`.
    static void    putDown(Object& vehicle, const Object::Pose& otherwise);
    static uint32_t layers();                  ///< what counts as ground and walls
};
