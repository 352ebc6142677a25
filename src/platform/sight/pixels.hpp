#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

/// Bytes r, g, b, a, row by row from the top.
struct Pixels {
    int                  width = 0, height = 0;
    std::vector<uint8_t> bytes;
};

/// A picture that the game paints for itself, to be shown everywhere by its name:
///     static const PaintedPicture clouds("clouds", paintClouds, 1, PaintedPicture::RedAndAlpha);
struct PaintedPicture {
    enum Parts { All, RedAndAlpha, Alpha };              ///< what its readers need

    Pixels (*paint)();
    int   layers;                                        ///< below one another in the pixels
    Parts parts;

    PaintedPicture(const std::string& name, Pixels (*paint)(), int layers, Parts parts) : paint(paint), layers(layers), parts(parts) {
        all().emplace(name, *this);
    }
    static std::map<std::string, PaintedPicture>& all() {
        static std::map<std::string, PaintedPicture> pictures;
        return pictures;
    }
};
