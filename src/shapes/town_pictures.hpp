#pragma once
#include "platform/sight/pixels.hpp"

/// Everything painted in the town, painted anew at each call: well under a second on all cores.
class TownPictures {
public:
    static constexpr int LayerSize = 512;

    static Pixels layers();   ///< the texture array: all of `Layer` below one another
    static Pixels clouds();   ///< a panorama, 4096 × 1024: red is light, alpha is cover
    static Pixels texts();    ///< every text that stands on a thing, white with alpha
};
