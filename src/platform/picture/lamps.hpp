#pragma once
#include "platform/maths.hpp"

#include <vector>

/// All that lights its surroundings now: lamps, and effects such as fire.
struct Lamp {
    Vec3  at, colour;
    float reach;
    Vec3  towards = {};                        ///< of a spot light; the others shine all round
    float edge = -1;                           ///< cosine of half its angle
    float floor = 0;                           ///< height of the ground that it lights
    bool  inside = false;                      ///< under a roof

    float share(Vec3 point) const;             ///< 1 in its cone, 0 beside it
    bool  operator==(const Lamp&) const = default;
};
/// No two lamps of a street shine quite alike: some are white, others like honey.
Vec3                     warmthAt(Vec3 lamp);
void                     gatherLamps();        ///< once a frame
const std::vector<Lamp>& lampsNow();
