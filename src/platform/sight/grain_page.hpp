#pragma once
#include "platform/sight/effects.hpp"

#include <cstdint>

/// One page with a small picture for every `Grain`, painted by formula.
struct GrainPage {
    static constexpr int Cell = 128, Across = 8, Down = 4;
    static constexpr int Width = Cell * Across, Height = Cell * Down;

    static std::vector<uint8_t> paint();       ///< two bytes a texel: light and cover; row by row from the top
    static Vec2                 corner(Grain grain) {              ///< upper left, 0 to 1
        int place = static_cast<int>(grain);
        return {static_cast<float>(place % Across) / Across, static_cast<float>(place / Across) / Down};
    }
};
