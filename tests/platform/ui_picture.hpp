#pragma once
#include "platform/ui/painter.hpp"
#include <string>

/// A painting as pixels, drawn as the renderer would, so that tests can look at it without one.
struct UiPicture {
    int                 width, height;
    std::vector<Colour> pixels;

    UiPicture(std::span<const PaintVertex> triangles, std::span<const uint8_t> texture, int width, int height, Colour behind);

    Colour at(int x, int y) const { return pixels[y * width + x]; }
    void   save(const std::string& path) const;      ///< as PNG, for eyes
};
