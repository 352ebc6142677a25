#pragma once
#include "platform/maths.hpp"
#include <array>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

class Sheet;
struct SheetSpot;
struct TextBlock;
struct Texture;

struct PaintVertex {
    float    x, y;                             ///< pixels from the screen's top left corner
    float    u, v;                             ///< 0 to 1, from the texture's top left corner
    uint32_t colour;                           ///< bytes r, g, b, a
};

/// A finished screen, drawn over the world as one batch: the vertex colour, its alpha times the texture;
/// blended, without depth or culling.
struct Painting {
    static constexpr int TextureWidth = 2048;
    /// Corners among the triangles that show a picture of their own.
    struct Shown {
        size_t                         first, count;
        std::shared_ptr<const Texture> picture;
    };

    std::span<const PaintVertex> triangles;    ///< three corners each, back to front
    std::span<const Shown>       pictures;     ///< in that order too
    uint64_t                     version;      ///< stays the same while the triangles do
    std::span<const uint8_t>     texture;      ///< one byte a texel, row by row
    int                          firstRow, endRow;   ///< texture rows that changed since the last call
};

/// The interface as it is now, for the size of the `Screen`. The renderer calls this once a frame.
Painting paintInterface();

/// A rectangle, y down.
struct Area {
    float x = 0, y = 0, w = 0, h = 0;

    Vec2 middle() const { return {x + w / 2, y + h / 2}; }
    Vec2 size() const { return {w, h}; }
    bool holds(Vec2 p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
    friend bool operator==(const Area&, const Area&) = default;
};
Area common(const Area& a, const Area& b);     ///< of no size where they do not meet

/// Radii of a box's corners.
struct Corners {
    float topLeft, topRight, bottomRight, bottomLeft;

    Corners(float all) : topLeft(all), topRight(all), bottomRight(all), bottomLeft(all) {}
    Corners(float left, float right) : topLeft(left), topRight(right), bottomRight(right), bottomLeft(left) {}
};

/// One colour, or two that run into each other from top to bottom or from left to right.
struct Fill {
    Colour from, to;
    bool   sideways = false;

    Fill(Colour all) : from(all), to(all) {}
    Fill(Colour from, Colour to, bool sideways = false) : from(from), to(to), sideways(sideways) {}
};

struct Shadow {
    Colour colour;
    float  blur, down;
};

/// Where a piece of the interface lies: its zero in pixels, pixels a unit, degrees clockwise.
struct Frame {
    Vec2  zero;
    float scale = 1, turn = 0;

    Vec2 toScreen(Vec2 p) const;
    Vec2 fromScreen(Vec2 p) const;
};

/// Turns boxes, signs and words into triangles. Measures are units of `frame`, y down.
class Painter {
public:
    Frame  frame;
    Area   clip;                               ///< in pixels; what lies outside is cut off
    Colour tint;                               ///< times every colour

    explicit Painter(Sheet& sheet);

    /// `Listen` only notes what is asked for, which is quick and tells whether drawing would change anything.
    enum Mode { Draw, Listen };
    /// A new, empty list. Letters and signs are drawn at their exact size for this unit, in pixels.
    void     start(float unit, Mode mode = Draw);
    uint64_t asked() const { return asked_; }  ///< the same number for the same calls

    void box(const Area& area, Corners corners, const Fill& fill);
    void outline(const Area& area, Corners corners, float width, Colour colour);   ///< on the inside of the edge
    void shadow(const Area& area, Corners corners, Shadow shadow);                 ///< a hollow band; glass stays clear
    void polygon(std::span<const Vec2> corners, Colour colour);                    ///< convex, clockwise
    void picture(const Area& area, Corners corners, std::shared_ptr<const Texture> picture);
    /// A picture out of triangles, from back to front, in shares of the area's size; edges are as they are.
    struct Tile {
        std::array<Vec2, 3> corners;
        Colour              colour;
    };
    void mosaic(const Area& area, std::span<const Tile> tiles);
    void icon(std::string_view name, Vec2 middle, float size, Colour colour);
    /// `place`: 0 to 1 from left to right and from top to bottom.
    void text(const TextBlock& block, const Area& area, Vec2 place, bool bold, Colour colour);

    std::vector<PaintVertex>     triangles;
    std::vector<Painting::Shown> pictures;

private:
    /// A point on a shape's outline, in pixels.
    struct Edge {
        Vec2 at, out;                          ///< `out` points away from the shape, one pixel long
        Vec2 share;                            ///< 0 to 1 across the shape, for its colours
    };
    /// The outline moved out by some pixels, and how strong the colour is there.
    struct Rim {
        float out, strength;
        Vec2  sink;
    };

    void        trace(const Area& area, Corners corners);
    void        fill(const Fill& fill);
    void        band(Rim inner, Rim outer, const Fill& fill);
    void        triangle(const PaintVertex& a, const PaintVertex& b, const PaintVertex& c);
    void        stamp(const SheetSpot& spot, Vec2 at, float scale, Colour colour);
    PaintVertex corner(const Edge& edge, Rim rim, const Fill& fill) const;
    bool        isExact() const;
    bool        listens(std::initializer_list<float> numbers, const Fill& fill, std::string_view text = {});

    Sheet&            sheet;
    float             unit = 1;
    Mode              mode = Draw;
    uint64_t          asked_ = 0;
    bool              pictured = false;        ///< corners take their spot of a picture, not the white one
    std::vector<Edge> edges;
};
