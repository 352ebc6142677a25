#pragma once
#include "platform/maths.hpp"

#include <algorithm>
#include <array>

/// What lies on the town's ground and walls, and how its people are drawn, as players choose it. Ends with the scene.
struct TownWear {
    static TownWear& now();

    enum Ground { Rooms, Concrete, Roads, Sand, Tiles, Grass, Lines, Grounds };
    float wet = 0;                             ///< 1: it has rained, and the ground shines
    float snow = 0;                            ///< 0 none to 1 thick; hedges and roofs always get some
    float dusting = 0;                         ///< the same, of snow that falls now
    float haze = 0;                            ///< 1: so much falls or drifts that the end of a street grows pale
    bool  gloomy = false;                      ///< rain, snow or fog: lamps and windows are lit by day, too
    std::array<bool, Grounds> snowy{false, true, true, true, true, true, false};
    Colour blossoms{0, 0, 0, 0}, leaves = blossoms, meadows = blossoms;    ///< of another season; without strength they keep their own
    Vec3  wind;                                ///< where it blows, as long as it is strong: 1 at most
    float roomLight = 0;                       ///< 1: more light in rooms than their lamps give
    bool  softFaces = false;                   ///< light runs softly over faces

    float snowLies() const { return std::max(snow, dusting); }
};
