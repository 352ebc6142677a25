/*
 * Reads signs as lists of simple shapes and draws them by distance. The table is read once and a
 * malformed row throws with its place, so drawing can rely on each shape having the numbers its
 * kind needs. For each pixel, `drawIcon` asks how far every shape's edge is, turns that into
 * coverage and joins the shapes in the order they were written.
 */
#include "platform/ui/icons.hpp"

#include "platform/content/records.hpp"
#include "platform/log.hpp"
#include "platform/maths.hpp"
#include "platform/ui/rows.hpp"

#include <map>
#include <sstream>
#include <stdexcept>
#include <string>

namespace {

// Shapes are written on a grid of 24 by 24 whatever size is drawn. A line is 2 * 1.2 = 2.4 units
// wide: 2.4 pixels in a sign of 24, 4.8 in one of 48.
constexpr float Grid = 24, Line = 1.2f, CutLine = .95f, Frame = 1.1f, Rounding = .8f;   // half widths

// What `numbers` holds depends on `kind`: corner points for 'l' (open line) and 'f' (filled);
// middle and radius for 'd' (disc) and 'o' (ring); the same and two angles in degrees for 'a'
// (arc); upper left corner, width, height and corner radius for 'b' (box) and 'r' (its frame).
struct Shape {
    char               kind;
    bool               cuts;
    std::vector<float> numbers;

    Vec2 point(size_t i) const { return {numbers[i * 2], numbers[i * 2 + 1]}; }
    size_t points() const { return numbers.size() / 2; }
};

using Icon = std::vector<Shape>;

Shape readShape(const std::string& text) {
    std::istringstream in(text);
    Shape shape{};
    in >> shape.kind;
    if (shape.kind == '~') {
        shape.cuts = true;
        in >> shape.kind;
    }
    for (float number; in >> number;) shape.numbers.push_back(number);

    size_t count = shape.numbers.size();
    // Reading stops at the first thing that is no number, so only a text read to its end is whole.
    // An empty text leaves `kind` at zero and fails as well.
    bool whole = in.eof() && (shape.kind == 'l'   ? count >= 4 && count % 2 == 0
                              : shape.kind == 'f' ? count >= 6 && count % 2 == 0
                              : shape.kind == 'd' || shape.kind == 'o' ? count == 3
                              : shape.kind == 'b' || shape.kind == 'r' || shape.kind == 'a' ? count == 5
                                                                                            : false);
    if (!whole) throw std::runtime_error("\"" + text + "\" is no shape");
    return shape;
}

std::map<std::string, Icon, std::less<>> readIcons() {
    std::map<std::string, Icon, std::less<>> icons;
    eachRow(CONTENT_FOLDER "/interface/icons.txt", [&](std::istringstream& in, const std::string& where) {
        std::string name, shape;
        in >> name;
        try {
            Icon icon;
            while (std::getline(in, shape, ',')) icon.push_back(readShape(shape));
            if (icon.empty()) throw std::runtime_error("nothing to draw");
            if (!icons.emplace(name, icon).second) throw std::runtime_error("stands there twice");
        } catch (const std::exception& error) {
            throw std::runtime_error(where + ", " + name + ": " + error.what());
        }
    });
    return icons;
}

const std::map<std::string, Icon, std::less<>>& icons() {
    // Filled at the first call, so another table that asks for a sign while the program starts
    // finds it ready.
    static const auto all = readIcons();
    return all;
}
const ReadAtStart table([] { icons(); });

float toSegment(Vec2 p, Vec2 a, Vec2 b) {
    Vec2 along = b - a, to = p - a;
    // Clamped to the segment: past an end the distance is to that end, which gives lines round
    // ends.
    float t = clamp01((to.x * along.x + to.y * along.y) / (along.x * along.x + along.y * along.y));
    return length(to - along * t);
}

// Negative inside. The box is folded onto one quarter around its middle and shrunk by the corner
// radius, which is taken off again at the end. For 2 2 20 20 4 the middle (12, 12) gives `out` =
// -6 both ways, so -6 - 4 = -10: ten units from each side.
float toBox(Vec2 p, const std::vector<float>& n) {
    Vec2 half{n[2] / 2, n[3] / 2};
    float corner = std::min({n[4], half.x, half.y});
    Vec2 out{std::abs(p.x - n[0] - half.x) - half.x + corner, std::abs(p.y - n[1] - half.y) - half.y + corner};
    return length(Vec2{std::max(out.x, 0.f), std::max(out.y, 0.f)}) + std::min(std::max(out.x, out.y), 0.f) - corner;
}

float toCorners(Vec2 p, const Shape& shape) {
    float nearest = 1e9f;
    bool inside = false;
    for (size_t i = 0, j = shape.points() - 1; i < shape.points(); j = i++) {
        Vec2 a = shape.point(i), b = shape.point(j);
        nearest = std::min(nearest, toSegment(p, a, b));
        // Each side crossed to the right of the point flips `inside`. Counting one end of a side
        // but not the other makes a shared corner count once, and leaves out level sides, which
        // would divide by zero.
        if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) inside = !inside;
    }
    return inside ? -nearest : nearest;
}

float toArc(Vec2 p, const std::vector<float>& n) {
    Vec2 middle{n[0], n[1]}, to = p - middle;
    // The angle from the arc's start, brought into 0 to 360. For an arc from 270 to 360, a point
    // at -60 gives -60 - 270 + 720 = 390, so 30, which is within its 90 degrees.
    float turn = std::fmod(degrees(std::atan2(to.y, to.x)) - n[3] + 720, 360.f);
    if (turn <= n[4] - n[3]) return std::abs(length(to) - n[2]);
    auto end = [&](float angle) { return middle + Vec2{std::cos(radians(angle)), std::sin(radians(angle))} * n[2]; };
    return std::min(length(p - end(n[3])), length(p - end(n[4])));
}

/// From the shape's edge, negative inside.
float distanceTo(const Shape& shape, Vec2 p) {
    const auto& n = shape.numbers;
    // Lines that cut are a little thinner than lines that draw.
    float line = shape.cuts ? CutLine : Line;
    switch (shape.kind) {
    case 'd': return length(p - Vec2{n[0], n[1]}) - n[2];
    case 'o': return std::abs(length(p - Vec2{n[0], n[1]}) - n[2]) - line;
    case 'b': return toBox(p, n);
    case 'r': return std::abs(toBox(p, n)) - Frame;
    case 'a': return toArc(p, n) - line;
    case 'f': return toCorners(p, shape) - Rounding;
    default:
        float nearest = 1e9f;
        for (size_t i = 1; i < shape.points(); i++) nearest = std::min(nearest, toSegment(p, shape.point(i - 1), shape.point(i)));
        return nearest - line;
    }
}

}

const std::string& drawnIcon(const std::string& name) {
    if (!icons().contains(name)) throw std::invalid_argument("there is no icon \"" + name + "\" in " CONTENT_FOLDER "/interface/icons.txt");
    return name;
}

Stamp drawIcon(std::string_view name, int pixels) {
    auto found = icons().find(name);
    if (found == icons().end()) {
        logOnce("There is no icon \"" + std::string(name) + "\"");
        return {};
    }
    Stamp stamp;
    stamp.width = stamp.height = pixels + 2;   // the widest signs reach a little over the grid
    // One pixel of border on each side: a sign of 24 is a stamp of 26 that begins at -13.
    stamp.left = stamp.top = -(pixels / 2 + 1);
    stamp.solid.resize(stamp.width * stamp.height);
    float grid = Grid / pixels;
    for (int y = 0; y < stamp.height; y++)
        for (int x = 0; x < stamp.width; x++) {
            // The pixel's middle, less the border: with 24 pixels, column 1 lies at .5 on the grid
            // and column 0 at -.5.
            Vec2 p{(x - .5f) * grid, (y - .5f) * grid};
            float solid = 0;
            for (const Shape& shape : found->second) {
                // Distance in pixels becomes coverage: an edge through the pixel's middle covers
                // half, one half a pixel farther out covers it all.
                float covered = clamp01(.5f - distanceTo(shape, p) / grid);
                // The order counts: a cut takes away from the shapes before it, and those after it
                // draw over the gap.
                solid = shape.cuts ? std::min(solid, 1 - covered) : std::max(solid, covered);
            }
            stamp.solid[y * stamp.width + x] = uint8_t(solid * 255 + .5f);
        }
    return stamp;
}
