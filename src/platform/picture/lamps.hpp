#pragma once
#include "platform/maths.hpp"

#include <vector>

/// All that lights its surroundings now: lamps, and effects such as fire.
struct Lamp {
    Vec3  at, colour;
    float reach;
};
void                     gatherLamps();        ///< once a frame
const std::vector<Lamp>& lampsNow();
