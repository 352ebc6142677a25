#pragma once
#include <cstdint>
#include <vector>

/// A small picture of how solid each pixel is: a letter or a sign, ready for the texture.
struct Stamp {
    int                  width = 0, height = 0;
    int                  left = 0, top = 0;     ///< from the pen or the middle to the first pixel, y down
    std::vector<uint8_t> solid;
};
