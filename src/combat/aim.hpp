#pragma once
#include "platform/maths.hpp"

class Object;

/// Where a shot is meant to go.
struct Aim {
    static constexpr float Chest = 1.2f;               ///< metres above the feet: from there one shoots

    /// What the middle of the picture shows, or whoever stands in line with it: a thumb does not measure.
    static Vec3 byPicture(const Object& shooter, float far);
    static Vec3 at(const Object& target);              ///< the middle of its body
};
