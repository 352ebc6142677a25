#pragma once
#include "platform/navigation.hpp"
#include "platform/physics/scenery.hpp"

#include <cstdint>

/// What a square of the navigation mesh is made from: scenery, holes that obstacles cut, and what is laid over it.
struct NavGround {
    Scenery                        scenery;
    std::vector<Scenery::Block>    holes;
    std::vector<Navigation::Cover> covers;
    uint64_t sum() const;                      ///< the same for the same ground
};

/// One square of the navigation mesh, made by Recast. Safe from every thread.
struct NavTile {
    static constexpr float Size = 19.2f;       ///< metres
    int                  x = 0, z = 0;
    uint64_t             sum = 0;              ///< of what it was made from
    std::vector<uint8_t> data;                 ///< for Detour; empty if nobody can walk there

    static Bounds  bounds(int x, int z);       ///< with the rim that its neighbours share
    static NavTile make(int x, int z, const NavGround& ground);
};
