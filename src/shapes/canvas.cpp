/*
 * Paints shapes by distance: a shape hands fill a box and a function for how far a point lies from
 * its edge, and fill turns that into cover for each pixel and mixes the colour in. Writing takes
 * another way, as ink from Lettering that is stamped with its own cover. Later strokes lie over
 * earlier ones, so the order of calls is part of the picture. Dice and noise supply the chance in
 * it: each draw moves the state on, so one draw more or less changes all that follow from the same
 * Dice.
 */
#include "shapes/canvas.hpp"

float Dice::share() {
    // The product wraps at 32 bits, which the sequence needs. The upper 24 bits are taken because
    // the low ones repeat soonest, and 24 bits fit a float exactly, so the share stays below 1.
    state_ = state_ * 1664525 + 1013904223;
    return static_cast<float>(state_ >> 8) / 16777216;
}

float Dice::around(float middle, float spread) {
    // Four shares add up to 2 on average and stray by about .58; 1.73 brings that to 1, so spread
    // is the standard deviation. Nothing lands further off than 3.46 times spread.
    return middle + spread * (share() + share() + share() + share() - 2) * 1.73f;
}

static void mix(Colour& pixel, Colour colour, float cover) {
    pixel = {pixel.r + (colour.r - pixel.r) * cover, pixel.g + (colour.g - pixel.g) * cover,
             pixel.b + (colour.b - pixel.b) * cover, pixel.a + (colour.a - pixel.a) * cover};
}

template<class Away> void Canvas::fill(Vec2 low, Vec2 high, Colour colour, Away away) {
    // The box gets a margin for the soft edge and is cut to the canvas. From 10.3 to 20.6 the
    // columns 9 to 21 are visited; a box wholly outside leaves the loops empty.
    int left = std::max(0, static_cast<int>(low.x) - 1), right = std::min(width, static_cast<int>(high.x) + 2);
    int top = std::max(0, static_cast<int>(low.y) - 1), bottom = std::min(height, static_cast<int>(high.y) + 2);
    for (int y = top; y < bottom; y++)
        for (int x = left; x < right; x++) {
            // Measured at the pixel's centre: an edge right through it covers half, and half a
            // pixel further in covers all. A distance of -.2 gives .7.
            float cover = .5f - away(Vec2{static_cast<float>(x) + .5f, static_cast<float>(y) + .5f});
            if (cover > 0) mix(at(x, y), colour, std::min(cover, 1.f));
        }
}

void Canvas::each(const std::function<void(Colour&, float, float)>& paint) {
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) paint(at(x, y), static_cast<float>(x) / static_cast<float>(width), static_cast<float>(y) / static_cast<float>(height));
}

void Canvas::rectangle(Vec2 low, Vec2 high, Colour colour, float round) {
    Vec2 middle = (low + high) / 2, half = (high - low) / 2;
    fill(low, high, colour, [=](Vec2 p) {
        // How far p lies beyond an inner box that is smaller by round on each side. With half a
        // width of 10, round 3 and p 9 from the middle, out.x is 2 and the result 2 - 3 = -1, one
        // pixel inside. Without rounding the greater axis alone decides, which keeps corners
        // sharp.
        Vec2 out{std::abs(p.x - middle.x) - half.x + round, std::abs(p.y - middle.y) - half.y + round};
        return round > 0 ? length(Vec2{std::max(out.x, 0.f), std::max(out.y, 0.f)}) + std::min(std::max(out.x, out.y), 0.f) - round : std::max(out.x, out.y);
    });
}

void Canvas::frame(Vec2 low, Vec2 high, Colour colour, float thick) {
    rectangle(low, {high.x, low.y + thick}, colour);
    rectangle({low.x, high.y - thick}, high, colour);
    rectangle(low, {low.x + thick, high.y}, colour);
    rectangle({high.x - thick, low.y}, high, colour);
}

void Canvas::ellipse(Vec2 middle, Vec2 radius, Colour colour) {
    float least = std::min(radius.x, radius.y);
    fill(middle - radius, middle + radius, colour, [=](Vec2 p) {
        // Exact for circles only. With radii 20 and 10, a point 2 beyond the long end counts as 1
        // away, so the edge is softer there. Neither radius may be 0.
        return (length(Vec2{(p.x - middle.x) / radius.x, (p.y - middle.y) / radius.y}) - 1) * least;
    });
}

void Canvas::ring(Vec2 middle, float radius, float thick, Colour colour) {
    Vec2 reach{radius + thick, radius + thick};
    fill(middle - reach, middle + reach, colour, [=](Vec2 p) { return std::abs(length(p - middle) - radius) - thick / 2; });
}

void Canvas::line(Vec2 from, Vec2 to, float thick, Colour colour) {
    Vec2  way = to - from, reach{thick / 2, thick / 2};
    // The least value keeps the division below defined when both ends are the same point; a round
    // dot is painted then.
    float square = std::max(way.x * way.x + way.y * way.y, 1e-9f);
    Vec2  low{std::min(from.x, to.x), std::min(from.y, to.y)}, high{std::max(from.x, to.x), std::max(from.y, to.y)};
    fill(low - reach, high + reach, colour, [=](Vec2 p) {
        Vec2 off = p - from;
        // The share along the line is held between 0 and 1, so past an end the distance is taken
        // to that end, which rounds it.
        return length(off - way * clamp01((off.x * way.x + off.y * way.y) / square)) - thick / 2;
    });
}

// The inside is where a point lies behind all edges at once. Corners may run either way round, but
// there must be at least one, as the first is read at once.
void Canvas::polygon(std::span<const Vec2> corners, Colour colour) {
    Vec2 low = corners[0], high = low, middle;
    for (Vec2 p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        middle = middle + p / static_cast<float>(corners.size());
    }
    struct Edge {
        Vec2  out;
        float far;
    };
    std::vector<Edge> edges;
    for (size_t i = 0; i < corners.size(); i++) {
        Vec2  a = corners[i], way = corners[(i + 1) % corners.size()] - a;
        float l = length(way);
        // A corner given twice has no direction, and its length would divide by zero.
        if (l < 1e-6f) continue;
        Vec2  out{way.y / l, -way.x / l};
        float far = out.x * a.x + out.y * a.y;
        // The middle lies inside, so an edge that faces it is turned round. From (10,0) to (0,0)
        // out is (0,1); with the middle at (5,5), 5 is more than 0 and out becomes (0,-1).
        if (out.x * middle.x + out.y * middle.y > far) {
            out = out * -1;
            far = -far;
        }
        edges.push_back({out, far});
    }
    fill(low, high, colour, [&](Vec2 p) {
        float away = -1e9f;
        for (const Edge& edge : edges) away = std::max(away, edge.out.x * p.x + edge.out.y * p.y - edge.far);
        return away;
    });
}

void Canvas::stamp(const Lettering::Ink& ink, int left, int top, Colour colour) {
    // Starts within the ink where it hangs over the upper or left edge: with left at -3 the first
    // column read is 3.
    for (int y = std::max(0, -top); y < ink.height && top + y < height; y++)
        for (int x = std::max(0, -left); x < ink.width && left + x < width; x++)
            mix(at(left + x, top + y), colour, static_cast<float>(ink.cover[static_cast<size_t>(y) * ink.width + x]) / 255);
}

void Canvas::text(Lettering& letters, std::string_view text, Vec2 low, Vec2 high, Colour colour, float most) {
    // Size 100 is a trial from which the final size follows in proportion. Ink 250 wide in room
    // for 50 allows 5000 / 250 = 20. Text without ink has width 0, which divides to infinity, so
    // most wins and nothing is stamped.
    auto  whole = letters.measure(text, 100);
    Vec2  room = (high - low) * 100, middle = (low + high) / 2;
    auto  ink = letters.write(text, std::min({most, room.x / static_cast<float>(whole.width), room.y / static_cast<float>(whole.height)}));
    stamp(ink, static_cast<int>(middle.x) - ink.width / 2, static_cast<int>(middle.y) - ink.height / 2, colour);
}

void Canvas::column(Lettering& letters, std::string_view text, Vec2 low, Vec2 high, Colour colour, float most) {
    std::vector<std::string> signs;
    for (char byte : text) {
        // Bytes of the form 10xxxxxx continue a UTF-8 letter. The text must not begin with one,
        // for there would be no sign to add it to.
        if ((byte & 0xc0) != 0x80) signs.emplace_back();   // a new letter begins
        signs.back() += byte;
    }
    float step = (high.y - low.y) / static_cast<float>(signs.size()), size = std::min(most, step * .98f), middle = (low.x + high.x) / 2;
    for (size_t i = 0; i < signs.size(); i++) {
        auto ink = letters.write(signs[i] == "ー" ? "｜" : signs[i], size);   // a long vowel stands upright
        // Across, each letter is centred by its ink; downwards, its line stands .38 of the size
        // below the middle of its step, so small signs keep their place on the line.
        stamp(ink, static_cast<int>(middle) - ink.width / 2, static_cast<int>(low.y + step * (static_cast<float>(i) + .5f) + size * .38f) - ink.up, colour);
    }
}

void Canvas::paste(const Canvas& other, int left, int top) {
    // Whole rows are copied without clipping or mixing, so the other canvas must fit inside this
    // one at that place.
    for (int y = 0; y < other.height; y++) std::copy_n(&other.pixels[static_cast<size_t>(y) * other.width], other.width, &at(left, top + y));
}

void Canvas::alpha(float alpha) {
    for (Colour& pixel : pixels) pixel.a = alpha;
}

Pixels Canvas::finished() const {
    Pixels out{width, height, std::vector<uint8_t>(pixels.size() * 4)};
    for (size_t i = 0; i < pixels.size(); i++) {
        uint32_t colour = packed(pixels[i]);
        std::memcpy(&out.bytes[i * 4], &colour, 4);
    }
    return out;
}

std::vector<float> noise(Dice& dice, int size, int cells, int octaves) {
    std::vector<float> sum(static_cast<size_t>(size) * size);
    std::vector<float> grid;
    float weight = 1, whole = 0;
    // Each round doubles the lumps and counts .55 as much, and it ends early once lumps would be
    // finer than pixels. At least one round must run, or whole stays 0 and the division at the end
    // has no meaning.
    for (int octave = 0; octave < octaves && cells <= size; octave++, cells *= 2, weight *= .55f) {
        grid.resize(static_cast<size_t>(cells) * cells);
        for (float& value : grid) value = dice.share();
        struct Step {
            int   low, high;
            float share;
        };
        std::vector<Step> steps(size);
        for (int i = 0; i < size; i++) {
            float at = static_cast<float>(i) * static_cast<float>(cells) / static_cast<float>(size);
            int   low = static_cast<int>(at);
            float share = at - static_cast<float>(low);
            // The last lump blends into the first, which closes the seam; the curve levels out at
            // each grid point, so no creases show. For size 8 and 2 cells, pixel 5 stands at 1.25:
            // low 1, high 0, share .156.
            steps[i] = {low, (low + 1) % cells, share * share * (3 - 2 * share)};
        }
        for (int y = 0; y < size; y++) {
            const float *upper = &grid[static_cast<size_t>(steps[y].low) * cells], *lower = &grid[static_cast<size_t>(steps[y].high) * cells];
            float* row = &sum[static_cast<size_t>(y) * size];
            for (int x = 0; x < size; x++) {
                auto [low, high, share] = steps[x];
                float above = upper[low] + (upper[high] - upper[low]) * share, below = lower[low] + (lower[high] - lower[low]) * share;
                row[x] += (above + (below - above) * steps[y].share) * weight;
            }
        }
        whole += weight;
    }
    for (float& value : sum) value = value / whole - .5f;
    return sum;
}
