#pragma once
#include "platform/maths.hpp"

#include <vector>

/// What stands still and solid inside a box, in the order of its colliders: paths lead over it and around it.
struct Scenery {
    struct Block {                             ///< a box, or the one around a ball or a capsule
        Vec3 at, half;
        Quat turn;
    };
    std::vector<Block> blocks;
    std::vector<Vec3>  triangles;              ///< of meshes, three corners each

    static Scenery inside(const Bounds& box, uint32_t layers);
    static Bounds  reach(uint32_t layers);     ///< of all there is
};
