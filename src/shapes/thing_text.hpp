#pragma once
#include "platform/maths.hpp"
#include "platform/sight/layers.hpp"

#include <map>
#include <string>
#include <vector>

/// One line of a thing's text: a shape, a part with its own lines, another thing set in, or a place.
/// Lengths are centimetres, as written; the language is explained in content/things/README.md.
struct ThingLine {
    enum class Word { Box, Cyl, Ball, Dome, Pill, Hoop, Lathe, Slab, Disc, Sheet, Text, Tuft, Tube, Face, Part, Use, Point, With };
    struct Corner {
        Vec3  at;
        float share = 1;               ///< of a tube's width
    };
    struct Tint {
        Colour colour;
        int    given = 0;              ///< 1 is $1, the first colour from outside
    };
    struct Copies {
        enum Way { Row, Ring, Heap, Mirror } way;
        int   count = 0;
        Vec3  step;                    ///< row: between two; ring: y is the angle; heap: x, y are width and height; mirror: axes turned round
    };

    Word                   word;
    int                    line = 0;
    std::string            name;       ///< of a part, point, thing or template; the letters of a text
    Vec3                   at, size;
    std::vector<Corner>    outline;
    std::vector<Tint>      tints;
    std::vector<Copies>    copies;
    std::vector<ThingLine> inner;      ///< of a part

    char  along = 0;                   ///< x, y or z; 0 is the shape's own way
    Vec3  turn, scale = Ones;
    Vec2  arc{360, 0};                 ///< how much of a hoop, and where its middle is
    Layer paint = Layer::Plain;
    float finer = 1;                   ///< times, or which of a layer's four pictures
    float top = 1, round = 0, bend = 0, clear = 1;
    int   sides = 0, waves = 0;
    bool  curve = false, open = false, under = false, shine = false, glow = false, keep = false, loose = false;
};

struct ThingText {
    std::string            file;
    std::vector<ThingLine> lines;
    uint32_t               triangles = 0;   ///< that it may have; 0: as many as things of its size
};

/// Reads texts of things. Whatever it does not know throws with file, line and reason.
class ThingTexts {
public:
    /// All *.txt of a folder; names that begin with _ first, since the others use what stands there.
    static ThingTexts folder(const std::string& path);

    void read(const std::string& file, std::string_view text);
    void check() const;                ///< that every thing used by another exists and none holds itself

    const ThingText*                        find(const std::string& path) const;
    const std::map<std::string, ThingText>& all() const { return things_; }

private:
    std::map<std::string, ThingText>                      things_;
    std::map<std::string, std::vector<ThingLine::Corner>, std::less<>> outlines_;
};
