#pragma once
#include "platform/maths.hpp"
#include <memory>
#include <span>
#include <string_view>
#include <vector>

struct PaintVertex {
    float    x, y;                             ///< pixels from the screen's top left corner
    float    u, v;                             ///< 0 to 1, from the texture's top left corner
    uint32_t colour;                           ///< bytes r, g, b, a
};

/// A finished screen, drawn over the world as one batch: the vertex colour, its alpha times the texture;
/// blended, without depth or culling.
struct Painting {
    static constexpr int TextureSize = 2048;

    std::span<const PaintVertex> triangles;    ///< three corners each, back to front
    uint64_t                     version;      ///< stays the same while the triangles do
    std::span<const uint8_t>     texture;      ///< one byte a texel, row by row
    int                          firstRow, endRow;   ///< texture rows that changed since the last call
};

/// The interface as it is now. The renderer calls this once a frame.
Painting paintInterface(int width, int height);
