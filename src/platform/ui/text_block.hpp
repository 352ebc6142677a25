#pragma once
#include "platform/maths.hpp"
#include <string>
#include <string_view>
#include <vector>

/// How a text fills its room.
enum class TextFit {
    Shrink,    ///< one line; what is too long shrinks to 14, then wraps
    Wrap,      ///< lines at full size; what is too high shrinks to 14
    Spill      ///< never changed, whatever the room
};

/// A text cut into lines of one size.
struct TextBlock {
    struct Line {
        std::string text;
        float       width;
    };
    std::vector<Line> lines;
    float             size = 0;

    float lineHeight() const;
    Vec2  extent() const;                      ///< width of the longest line, height of all
};

TextBlock fitText(std::string_view text, float size, bool bold, TextFit fit, Vec2 room);
