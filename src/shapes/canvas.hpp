#pragma once
#include "platform/maths.hpp"
#include "shapes/lettering.hpp"
#include "shapes/town_pictures.hpp"

#include <cstring>
#include <functional>
#include <span>

/// The same numbers every time, so that the town looks the same every day.
class Dice {
public:
    explicit Dice(uint32_t seed) : state_(seed) {}

    float share();                                       ///< 0 to 1
    float between(float low, float high) { return low + (high - low) * share(); }
    float around(float middle, float spread);            ///< most often near the middle
    int   below(int count) { return static_cast<int>(share() * static_cast<float>(count)) % count; }

private:
    uint32_t state_;
};

/// A picture under the brush. Pixels run right and down; what is painted replaces colour and alpha alike, with soft edges.
class Canvas {
public:
    Canvas(int width, int height, Colour ground) : width(width), height(height), pixels(static_cast<size_t>(width) * height, ground) {}

    const int           width, height;
    std::vector<Colour> pixels;

    Colour& at(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    void    each(const std::function<void(Colour& pixel, float x, float y)>& paint);   ///< x, y: 0 to 1

    void rectangle(Vec2 low, Vec2 high, Colour colour, float round = 0);
    void frame(Vec2 low, Vec2 high, Colour colour, float thick);                       ///< inside the edge
    void ellipse(Vec2 middle, Vec2 radius, Colour colour);
    void ring(Vec2 middle, float radius, float thick, Colour colour);
    void line(Vec2 from, Vec2 to, float thick, Colour colour);                         ///< with round ends
    void polygon(std::span<const Vec2> corners, Colour colour);                        ///< bulges outwards everywhere

    /// As big as fits, at most `most` high, in the middle.
    void text(Lettering& letters, std::string_view text, Vec2 low, Vec2 high, Colour colour, float most);
    void column(Lettering& letters, std::string_view text, Vec2 low, Vec2 high, Colour colour, float most);   ///< downwards
    void paste(const Canvas& other, int x, int y);

    void alpha(float alpha);                             ///< for all pixels
    Pixels finished() const;

private:
    /// `away` gives the distance to the shape's edge, below 0 inside.
    template<class Away> void fill(Vec2 low, Vec2 high, Colour colour, Away away);
    void stamp(const Lettering::Ink& ink, int left, int top, Colour colour);
};

/// Clouds of grey from -½ to ½ that meet at the edges: `cells` lumps across, then finer ones in them.
std::vector<float> noise(Dice& dice, int size, int cells, int octaves);
