/*
 * Turns boxes, lines, signs and text into clipped triangles with soft edges. Each drawing call
 * first goes into a running number; in Listen mode that is all, so equal requests give equal
 * numbers without any triangles being made. Otherwise `trace` or `polygon` lays the outline into
 * `edges`, `fill` and `band` span triangles over it, and `triangle` cuts them to `clip`. Letters
 * and signs skip the outline and are stamped from the sheet. `frame`, `tint` and `clip` hold for
 * the calls that follow them, and `start` begins a picture.
 */
#include "platform/ui/painter.hpp"

#include "platform/ui/letters.hpp"
#include "platform/ui/sheet.hpp"
#include "platform/ui/text_block.hpp"

#include <bit>

Area common(const Area& a, const Area& b) {
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    // Areas that do not meet give a size of 0, not a negative one: 0 to 10 and 20 to 30 share
    // max(10 - 20, 0) = 0.
    return {x, y, std::max(std::min(a.x + a.w, b.x + b.w) - x, 0.f), std::max(std::min(a.y + a.h, b.y + b.h) - y, 0.f)};
}

// As y points down, positive degrees turn clockwise on the screen.
static Vec2 turned(Vec2 p, float degrees) {
    float c = std::cos(radians(degrees)), s = std::sin(radians(degrees));
    return {p.x * c - p.y * s, p.x * s + p.y * c};
}

Vec2 Frame::toScreen(Vec2 p) const {
    // Turned, then scaled, then moved; `fromScreen` undoes these in the opposite order.
    return zero + (turn ? turned(p, turn) : p) * scale;
}

Vec2 Frame::fromScreen(Vec2 p) const {
    p = (p - zero) / scale;
    return turn ? turned(p, -turn) : p;
}

Painter::Painter(Sheet& sheet) : sheet(sheet) {}

// Frame and tint go back to their defaults, but `clip` stays as it was.
void Painter::start(float pixelsAUnit, Mode how) {
    triangles.clear();
    pictures.clear();
    unit = pixelsAUnit;
    mode = how;
    asked_ = 1;
    frame = {{}, unit, 0};
    tint = {};
}

/// Notes a call; true if that is all there is to do.
bool Painter::listens(std::initializer_list<float> numbers, const Fill& fill, std::string_view text) {
    // Each number is mixed into the result so far, so the order of calls counts as well as what
    // they ask.
    auto note = [this](uint64_t more) { asked_ = (asked_ ^ more) * 0x9e3779b97f4a7c15; asked_ ^= asked_ >> 29; };
    auto noteAll = [&](std::initializer_list<float> all) {
        for (float number : all) note(std::bit_cast<uint32_t>(number));
    };
    // Where and how a thing is drawn belongs to the request: the same box under another frame or
    // clip is a change.
    noteAll({unit, frame.zero.x, frame.zero.y, frame.scale, frame.turn, clip.x, clip.y, clip.w, clip.h});
    noteAll(numbers);
    note(packed(fill.from) | uint64_t(packed(fill.to)) << 32);
    note(packed(tint) | uint64_t(fill.sideways) << 32);
    note(std::hash<std::string_view>()(text));
    return mode == Listen;
}

void Painter::box(const Area& area, Corners corners, const Fill& colours) {
    if (listens({area.x, area.y, area.w, area.h, corners.topLeft, corners.topRight, corners.bottomRight, corners.bottomLeft}, colours)) return;
    trace(area, corners);
    fill(colours);
}

void Painter::picture(const Area& area, Corners corners, std::shared_ptr<const Texture> shown) {
    if (listens({area.x, area.y, area.w, area.h, corners.topLeft, corners.topRight, corners.bottomRight, corners.bottomLeft}, Colour{},
                {reinterpret_cast<const char*>(&shown), sizeof(void*)}))
        return;
    // The triangles from here on are noted as a range with their own texture. A picture that is
    // clipped away entirely leaves no entry.
    size_t first = triangles.size();
    trace(area, corners);
    // While this is set, `corner` reads the texture at the vertex's share of the area instead of
    // the sheet's white spot. It must be off again before anything else is filled.
    pictured = true;
    fill(Colour{});
    pictured = false;
    if (triangles.size() > first)
        pictures.push_back({first, triangles.size() - first, std::move(shown)});
}

// Corners are shares of the area. The tiles get no soft rim, so neighbours meet without a seam.
// They enter the request by their address, not their content, so changed tiles count as new only
// in another array.
void Painter::mosaic(const Area& area, std::span<const Tile> tiles) {
    auto* address = tiles.data();
    if (listens({area.x, area.y, area.w, area.h}, Colour{}, {reinterpret_cast<const char*>(&address), sizeof address})) return;
    for (const Tile& tile : tiles) {
        uint32_t colour = packed({tile.colour.r * tint.r, tile.colour.g * tint.g, tile.colour.b * tint.b, tile.colour.a * tint.a});
        PaintVertex corners[3];
        for (size_t i = 0; i < 3; i++) {
            Vec2 at = frame.toScreen({area.x + tile.corners[i].x * area.w, area.y + tile.corners[i].y * area.h});
            corners[i] = {at.x, at.y, Sheet::White, Sheet::White, colour};
        }
        triangle(corners[0], corners[1], corners[2]);
    }
}

void Painter::outline(const Area& area, Corners corners, float width, Colour colour) {
    if (listens({area.x, area.y, area.w, area.h, corners.topLeft, corners.topRight, corners.bottomRight, corners.bottomLeft, width}, colour)) return;
    trace(area, corners);
    width *= frame.scale;
    // The line lies inside the edge. At 3 pixels it rises from 3.5 to 2.5 inside, stays full up to
    // .5 inside and fades out by .5 outside. At half a pixel it is drawn one pixel wide at half
    // strength.
    float strength = std::min(width, 1.f);   // thinner than a pixel means fainter
    width = std::max(width, 1.f);
    band({-width - .5f, 0, {}}, {-width + .5f, strength, {}}, colour);
    band({-width + .5f, strength, {}}, {-.5f, strength, {}}, colour);
    band({-.5f, strength, {}}, {.5f, 0, {}}, colour);
}

// Only rings from the edge outward, nothing under the shape itself. With a blur of 10 at scale 2,
// the second outline lies .2 * 10 * 2 = 4 pixels out at strength .36.
void Painter::shadow(const Area& area, Corners corners, Shadow shadow) {
    constexpr float outlines[][2] = {{0, .55f}, {.2f, .36f}, {.45f, .19f}, {.75f, .06f}, {1.1f, 0}};
    if (listens({area.x, area.y, area.w, area.h, corners.topLeft, corners.topRight, corners.bottomRight, corners.bottomLeft, shadow.blur, shadow.down}, shadow.colour))
        return;
    trace(area, corners);
    Rim inner{};
    for (auto [blur, strength] : outlines) {
        // The farther out, the lower: a shadow must not show through its own glass.
        Rim outer{blur * shadow.blur * frame.scale, strength, turned({0, blur * shadow.down * frame.scale}, frame.turn)};
        // The first outline is the edge itself and only gives the next ring its inner side.
        if (blur > 0) band(inner, outer, shadow.colour);
        inner = outer;
    }
}

// Takes at least three corners, clockwise on the screen, or the rim would point inward. The fill
// is a fan from the first corner, so the shape should be convex.
void Painter::polygon(std::span<const Vec2> corners, Colour colour) {
    if (listens({}, colour, {reinterpret_cast<const char*>(corners.data()), corners.size_bytes()})) return;
    edges.clear();
    for (size_t i = 0; i < corners.size(); i++) {
        Vec2 before = corners[(i + corners.size() - 1) % corners.size()], at = corners[i], after = corners[(i + 1) % corners.size()];
        auto outOf = [](Vec2 side) { return Vec2{side.y, -side.x} / std::max(length(side), 1e-5f); };
        Vec2 a = outOf(at - before), b = outOf(after - at);
        // Between a side facing (0, -1) and one facing (1, 0) this gives (1, -1). The lower limit
        // keeps a sharp corner from shooting far out.
        Vec2 out = (a + b) / std::max(1 + a.x * b.x + a.y * b.y, .2f);   // both sides move out by one
        edges.push_back({frame.toScreen(at), turned(out, frame.turn), {}});
    }
    fill(colour);
}

void Painter::icon(std::string_view name, Vec2 middle, float size, Colour colour) {
    if (listens({middle.x, middle.y, size}, colour, name)) return;
    // The sign is drawn for the size at rest and stretched by `scale` while its piece grows or
    // shrinks, so a movement does not need a new drawing for each step.
    int pixels = std::max(int(size * unit + .5f), 1);
    const SheetSpot& spot = sheet.icon(name, pixels);
    float scale = frame.scale / unit;
    Vec2 at = frame.toScreen(middle);
    if (isExact())
        at = {std::round(at.x), std::round(at.y)};
    stamp(spot, at, scale, colour);
}

void Painter::text(const TextBlock& block, const Area& area, Vec2 place, bool bold, Colour colour) {
    // Each line's letters are noted on their own, as a request takes a single text. This has to
    // come before the return below, or changed words would go unnoticed.
    for (const TextBlock::Line& line : block.lines)
        listens({}, colour, line.text);
    if (listens({block.size, area.x, area.y, area.w, area.h, place.x, place.y, float(bold), float(letters::chinese())}, colour)) return;
    constexpr float middleOfLetters = .37f;   // above the baseline; the same for capitals and for Chinese
    float pixels = block.size * unit, scale = frame.scale / unit;
    bool exact = isExact(), large = pixels >= 32;   // a quarter of a pixel only shows in small letters
    // The first baseline: free height is shared out by `place.y`, then half a line down to its
    // middle, then to the foot of the letters, 7.4 units at size 20.
    float y = area.y + (area.h - block.extent().y) * place.y + block.lineHeight() / 2 + middleOfLetters * block.size;
    for (const TextBlock::Line& line : block.lines) {
        Vec2 pen = frame.toScreen({area.x + (area.w - line.width) * place.x, y});
        // Only the height is rounded in the pen itself. Across, rounding happens at each stamp, so
        // that it does not add up along the line.
        if (exact) pen.y = std::round(pen.y);
        for (std::string_view rest = line.text; !rest.empty();) {
            char32_t letter = letters::next(rest);
            if (!exact) {
                // On the move, letters keep their broken positions, as rounding would make them
                // jump.
                stamp(sheet.letter(letter, pixels, bold, 0), pen, scale, colour);
            } else if (large) {
                stamp(sheet.letter(letter, pixels, bold, 0), {std::round(pen.x), pen.y}, 1, colour);
            } else {
                // At 10.6 the nearest quarter is 42, so the letter shifted by two quarters lies at
                // pixel 10. `floor` keeps the shift within 0 to 3 left of zero too: -.3 gives
                // pixel -1 and shift 3.
                float quarters = std::floor(pen.x * 4 + .5f), whole = std::floor(quarters / 4);
                stamp(sheet.letter(letter, pixels, bold, int(quarters - whole * 4)), {whole, pen.y}, 1, colour);
            }
            pen = pen + turned({letters::advance(letter, bold) * block.size * frame.scale, 0}, frame.turn);
        }
        y += block.lineHeight();
    }
}

/// Letters and signs lie on whole pixels unless their piece is turned or on the move.
bool Painter::isExact() const {
    return frame.turn == 0 && std::abs(frame.scale - unit) < .001f * unit;
}

void Painter::stamp(const SheetSpot& spot, Vec2 at, float scale, Colour colour) {
    // Nothing to draw, as for a space.
    if (!spot.width) return;
    const Vec2 texel{1.f / Sheet::Width, 1.f / static_cast<float>(sheet.height)};
    uint32_t shade = packed({colour.r * tint.r, colour.g * tint.g, colour.b * tint.b, colour.a * tint.a});
    PaintVertex corners[4];
    for (int i = 0; i < 4; i++) {
        float right = i == 1 || i == 2, low = i >= 2;
        // `from` is the stamp's offset from the pen, so it is scaled and turned with the frame
        // around that point.
        Vec2 from = (spot.from + Vec2{right * spot.width, low * spot.height}) * scale;
        Vec2 p = at + (frame.turn ? turned(from, frame.turn) : from);
        corners[i] = {p.x, p.y, (spot.x + right * spot.width) * texel.x, (spot.y + low * spot.height) * texel.y, shade};
    }
    triangle(corners[0], corners[1], corners[2]);
    triangle(corners[0], corners[2], corners[3]);
}

// Goes clockwise from the upper left corner and leaves the points, in pixels, in `edges`, each
// with its direction outward and its share of the area. The last use of `edges` is lost.
void Painter::trace(const Area& area, Corners corners) {
    edges.clear();
    // No corner is rounder than half the smaller side: a radius of 50 on 100 x 20 becomes 10 and
    // gives round ends.
    float most = std::min(area.w, area.h) / 2;
    auto round = [&](Vec2 corner, Vec2 inward, float radius, float from) {
        radius = std::min(radius, most);
        float pixels = radius * frame.scale;
        auto add = [&](Vec2 out, Vec2 at) {
            // Where two round corners meet they share a point; doubled, it would show as a thin line.
            constexpr float same = .05f;
            // The first point is compared as well, since the last corner may end where the first
            // began.
            if (pixels >= .5f && !edges.empty() && (length(edges.back().at - frame.toScreen(at)) < same || length(edges[0].at - frame.toScreen(at)) < same))
                return;
            // The share, 0 to 1 each way, places gradients and pictures. A side without length
            // gives 0 instead of a division by zero.
            edges.push_back({frame.toScreen(at), frame.turn ? turned(out, frame.turn) : out,
                             {area.w ? (at.x - area.x) / area.w : 0, area.h ? (at.y - area.y) / area.h : 0}});
        };
        // A corner this small is one point. It points out diagonally by one in each direction, so
        // both sides move equally far.
        if (pixels < .5f) return add(inward * -1, corner);
        // Flat steps stay within a fifth of a pixel of the true curve.
        int steps = std::max(int(std::ceil(Pi / 2 / (2 * std::acos(1 - std::min(.2f / pixels, .5f))))), 1);
        for (int i = 0; i <= steps; i++) {
            float angle = radians(from + 90.f * i / steps);
            Vec2 out{std::cos(angle), std::sin(angle)};
            add(out, corner + inward * radius + out * radius);
        }
    };
    float right = area.x + area.w, low = area.y + area.h;
    round({area.x, area.y}, {1, 1}, corners.topLeft, 180);
    round({right, area.y}, {-1, 1}, corners.topRight, 270);
    round({right, low}, {-1, -1}, corners.bottomRight, 0);
    round({area.x, low}, {1, -1}, corners.bottomLeft, 90);
}

// `rim.out` and `rim.sink` are pixels on the screen, whatever the frame's scale. `rim.strength`
// only thins the alpha, which is what makes edges fade.
PaintVertex Painter::corner(const Edge& edge, Rim rim, const Fill& fill) const {
    Colour c = fill.from;
    if (!(fill.from == fill.to)) c = lerp(fill.from, fill.to, fill.sideways ? edge.share.x : edge.share.y);
    Vec2 p = edge.at + edge.out * rim.out + rim.sink;
    Vec2 spot = pictured ? edge.share : Vec2{Sheet::White, Sheet::White};
    return {p.x, p.y, spot.x, spot.y, packed({c.r * tint.r, c.g * tint.g, c.b * tint.b, c.a * tint.a * rim.strength})};
}

/// The shape up to half a pixel inside its edge, and a rim that fades out over one pixel.
void Painter::fill(const Fill& fill) {
    constexpr Rim inside{-.5f, 1, {}}, outside{.5f, 0, {}};
    // A fan from the first point covers convex outlines only, which is what `trace` makes.
    PaintVertex first = corner(edges[0], inside, fill), before = corner(edges[1], inside, fill);
    for (size_t i = 2; i < edges.size(); i++) {
        PaintVertex next = corner(edges[i], inside, fill);
        triangle(first, before, next);
        before = next;
    }
    band(inside, outside, fill);
}

void Painter::band(Rim inner, Rim outer, const Fill& fill) {
    // Starting from the last edge closes the ring. Each step joins two neighbouring edges with two
    // triangles.
    PaintVertex in = corner(edges.back(), inner, fill), out = corner(edges.back(), outer, fill);
    for (const Edge& edge : edges) {
        PaintVertex nextIn = corner(edge, inner, fill), nextOut = corner(edge, outer, fill);
        triangle(in, out, nextOut);
        triangle(in, nextOut, nextIn);
        in = nextIn;
        out = nextOut;
    }
}

namespace {

PaintVertex between(const PaintVertex& a, const PaintVertex& b, float t) {
    auto mix = [t](float x, float y) { return x + (y - x) * t; };
    PaintVertex cut{mix(a.x, b.x), mix(a.y, b.y), mix(a.u, b.u), mix(a.v, b.v), 0};
    // The four channels are mixed one by one: as a single number, one would spill over into the
    // next.
    for (int shift = 0; shift < 32; shift += 8)
        cut.colour |= uint32_t(mix(float(a.colour >> shift & 255), float(b.colour >> shift & 255)) + .5f) << shift;
    return cut;
}

/// A cut triangle: three corners and one more for each side of the clip.
struct Cut {
    PaintVertex corners[7];
    int         count = 0;

    // Keeps the part where `inside` is not negative and adds a corner wherever a side crosses the
    // border. With 3 at one end and -1 at the other, the cut lies at 3 / (3 + 1) = .75 of the way.
    // The signs differ there, so the divisor is not zero.
    template <class Inside> Cut by(Inside inside) const {
        Cut rest;
        for (int i = 0; i < count; i++) {
            const PaintVertex &a = corners[i], &b = corners[(i + 1) % count];
            float da = inside(a), db = inside(b);
            if (da >= 0) rest.corners[rest.count++] = a;
            if ((da >= 0) != (db >= 0)) rest.corners[rest.count++] = between(a, b, da / (da - db));
        }
        return rest;
    }
};

}

void Painter::triangle(const PaintVertex& a, const PaintVertex& b, const PaintVertex& c) {
    float left = clip.x, top = clip.y, right = clip.x + clip.w, low = clip.y + clip.h;
    auto [minX, maxX] = std::minmax({a.x, b.x, c.x});
    auto [minY, maxY] = std::minmax({a.y, b.y, c.y});
    // Outside on any one side means nothing is visible. Most of the cutting is spared by this test
    // and the next.
    if (maxX <= left || minX >= right || maxY <= top || minY >= low) return;
    if (minX >= left && maxX <= right && minY >= top && maxY <= low) {
        triangles.insert(triangles.end(), {a, b, c});
        return;
    }
    // One side of the clip after the other, each working on what the last one left.
    Cut cut = Cut{{a, b, c}, 3}
                  .by([&](const PaintVertex& p) { return p.x - left; })
                  .by([&](const PaintVertex& p) { return right - p.x; })
                  .by([&](const PaintVertex& p) { return p.y - top; })
                  .by([&](const PaintVertex& p) { return low - p.y; });
    // The rest is convex, so a fan covers it: five corners make three triangles, fewer than three
    // make none.
    for (int i = 2; i < cut.count; i++)
        triangles.insert(triangles.end(), {cut.corners[0], cut.corners[i - 1], cut.corners[i]});
}
