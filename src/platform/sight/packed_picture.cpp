/*
 * Packs pictures into ETC2 colour and EAC alpha squares by trying many encodings and keeping the
 * one with the least squared error. pack gives each layer a task of its own, in which levelsOf
 * halves the picture again and again and inSquares writes every level. Within a square, candidates
 * travel as Written, bits together with their error, until the best is left. save and load share a
 * plain layout of four numbers followed by the levels, largest first, whose sizes follow from
 * those numbers.
 */
#include "platform/sight/packed_picture.hpp"

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>
#include <fstream>
#include <future>

// A square's colours are one or two colours of few bits, and shades of them for each pixel; its alpha likewise. Whichever way
// of writing it comes closest is taken. Pixels are counted downwards, column by column.

namespace {

using Colour8 = std::array<int, 3>;
// Pixel i lies in column i / 4 and row i % 4: pixel 6 is the third one down in the second column.
// The bit positions below rely on this order.
struct Square {
    std::array<Colour8, 16> colour;
    std::array<int, 16>     alpha;
};

// An encoding and how far it is from the square. The default error loses to any real candidate,
// and on a tie the earlier one stays.
struct Written {
    uint64_t bits = 0;
    int      error = INT_MAX;

    void better(const Written& other) {
        if (other.error < error) *this = other;
    }
};

/// The eye sees green best.
int apart(const Colour8& a, const Colour8& b) {
    // At worst a pixel counts 10 * 255 * 255 = 650250, and sixteen of them 10404000, so the sums
    // fit an int.
    int red = a[0] - b[0], green = a[1] - b[1], blue = a[2] - b[2];
    return 3 * red * red + 5 * green * green + 2 * blue * blue;
}

// Clamped as a decoder does it, so that errors are measured against the colours that will really
// appear.
Colour8 shaded(const Colour8& colour, int by) {
    return {std::clamp(colour[0] + by, 0, 255), std::clamp(colour[1] + by, 0, 255), std::clamp(colour[2] + by, 0, 255)};
}

/// Which of four paints is next to each of these pixels: its number stands in two places of the bits.
template<class Which> Written painted(const Square& square, const std::array<Colour8, 4>& paints, Which which) {
    // Pixels that are not chosen add neither bits nor error, so the results for two halves can
    // simply be joined with | and +.
    Written all{0, 0};
    for (int i = 0; i < 16; i++) {
        if (!which(i)) continue;
        int best = 0, least = INT_MAX;
        for (int paint = 0; paint < 4; paint++)
            if (int error = apart(square.colour[i], paints[paint]); error < least) {
                least = error;
                best = paint;
            }
        all.error += least;
        // Paint 2 for pixel 5 leaves bit 5 clear and sets bit 21. Nothing here goes above bit 31.
        all.bits |= static_cast<uint64_t>(best & 1) << i | static_cast<uint64_t>(best >> 1) << (16 + i);
    }
    return all;
}

template<class Which> Colour8 mean(const Square& square, Which which) {
    Colour8 sum{};
    int     count = 0;
    for (int i = 0; i < 16; i++)
        if (which(i)) {
            for (int part = 0; part < 3; part++) sum[part] += square.colour[i][part];
            count++;
        }
    // Rounds to the nearest; a choice without pixels gives black instead of dividing by zero.
    for (int& part : sum) part = count ? (part + count / 2) / count : 0;
    return sum;
}

// Rounds a colour to the nearest of most + 1 levels: 200 becomes step 24 of 31, which from5 widens
// to 198, or step 12 of 15, which from4 widens to 204.
Colour8 inSteps(const Colour8& colour, int most) {
    Colour8 steps;
    for (int part = 0; part < 3; part++) steps[part] = (colour[part] * most + 127) / 255;
    return steps;
}
Colour8 from4(const Colour8& steps) { return {steps[0] * 17, steps[1] * 17, steps[2] * 17}; }
Colour8 from5(const Colour8& steps) {
    // The top bits are repeated at the bottom, so that step 31 reaches 255 and not just 248.
    auto wide = [](int step) { return step << 3 | step >> 2; };
    return {wide(steps[0]), wide(steps[1]), wide(steps[2])};
}

constexpr int Shades[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

/// The pixels of one half in shades of one colour, and which shades.
template<class Which> Written inShades(const Square& square, const Colour8& colour, Which which) {
    Written best;
    for (int shade = 0; shade < 8; shade++) {
        auto [small, large] = Shades[shade];
        // The order is fixed by the format: the low bit of a paint's number means the large
        // distance, the high bit means darker.
        Written now = painted(square, {shaded(colour, small), shaded(colour, large), shaded(colour, -small), shaded(colour, -large)}, which);
        now.bits |= static_cast<uint64_t>(shade) << 34;
        best.better(now);
    }
    return best;
}

/// Two halves, each with one colour and its shades. Alike halves have finer colours.
Written inHalves(const Square& square, bool above) {
    // The second half is the lower two rows if the halves lie one above the other, otherwise the
    // right two columns.
    auto second = [&](int i) { return above ? (i & 3) > 1 : i > 7; };
    auto first = [&](int i) { return !second(i); };
    Colour8 means[2] = {mean(square, first), mean(square, second)};
    Written best;
    // The finer colours come first. The coarse round runs only if none of the nine fine pairs was
    // alike enough to be written.
    for (int most : {31, 15}) {
        if (best.error < INT_MAX) break;
        Colour8 steps[2][3];                             // a shade of a darker or lighter colour may come closer
        Written halves[2][3];
        for (int half = 0; half < 2; half++)
            for (int i = 0; i < 3; i++) {
                Colour8& colour = steps[half][i] = inSteps(means[half], most);
                // i - 1 moves all three parts one step down, not at all or one step up, within
                // what the bits can hold.
                for (int& part : colour) part = std::clamp(part + i - 1, 0, most);
                Colour8 wide = most == 31 ? from5(colour) : from4(colour);
                halves[half][i] = half ? inShades(square, wide, second) : inShades(square, wide, first);
            }
        for (int i = 0; i < 9; i++) {
            auto &a = steps[0][i / 3], &b = steps[1][i % 3];
            auto &one = halves[0][i / 3], &other = halves[1][i % 3];
            uint64_t shade = one.bits >> 34;
            // inShades puts the shade at bit 34, where the second half's belongs; the first half's
            // moves up to bit 37. Bit 32 tells how the square is cut, bit 33 that the colours are
            // fine.
            Written  now{(one.bits & 0xffffffff) | shade << 37 | other.bits | static_cast<uint64_t>(above) << 32 | static_cast<uint64_t>(most == 31) << 33, one.error + other.error};
            bool     alike = true;
            for (int part = 0; part < 3; part++) {
                int more = b[part] - a[part];
                // Fine colours store the second as a signed difference of three bits. From 20 to
                // 18 is -2, kept as 6; a difference of 4 would be read back as -4, so such a pair
                // is refused.
                alike = alike && more >= -4 && more <= 3;
                now.bits |= most == 31 ? static_cast<uint64_t>(a[part]) << (59 - 8 * part) | static_cast<uint64_t>(more & 7) << (56 - 8 * part)
                                       : static_cast<uint64_t>(a[part]) << (60 - 8 * part) | static_cast<uint64_t>(b[part]) << (56 - 8 * part);
            }
            if (alike || most == 15) best.better(now);
        }
    }
    return best;
}

/// One colour by itself and another with two shades: letters on their ground.
Written asLetters(const Square& square) {
    // Starts from the two pixels farthest apart. With most at -1, even a square of one colour
    // yields a pair.
    int from = 0, to = 0, most = -1;
    for (int i = 0; i < 16; i++)
        for (int k = 0; k < i; k++)
            if (int far = apart(square.colour[i], square.colour[k]); far > most) {
                most = far;
                from = i;
                to = k;
            }
    Colour8 ink = square.colour[from], ground = square.colour[to];
    for (int again = 0; again < 2; again++) {
        // ink and ground are captured by value, so both means come from the same division although
        // ink changes before ground does. A pixel equally far from both belongs to the ground.
        auto isInk = [&, ink, ground](int i) { return apart(square.colour[i], ink) < apart(square.colour[i], ground); };
        Colour8 other = mean(square, [&](int i) { return !isInk(i); });
        ink = mean(square, isInk);
        ground = other;
    }
    constexpr int distances[8] = {3, 6, 11, 16, 23, 32, 41, 64};
    Written       best;
    // Either colour may be the one that gets the shades, so both ways round are tried.
    for (auto& [one, two] : {std::pair{ink, ground}, {ground, ink}}) {
        Colour8 alone = inSteps(one, 15), both = inSteps(two, 15);
        // The four bits of red are split around bit 58. Read as a fine colour plus difference, red
        // 13 (high 3, low 1) gives 28 + 3 + 1 = 32, above 31, and red 6 (high 1, low 2) gives 1 +
        // 2 - 4 = -1, below 0. No pair from inHalves can do that. Bit 33 must be set for the sum
        // to be looked at.
        int     high = alone[0] >> 2, low = alone[0] & 3;
        auto    bits = [](int value, int place) { return static_cast<uint64_t>(value) << place; };
        // The first red leaves its range: that is how this way is told from the one with halves.
        uint64_t colours = (high + low > 3 ? bits(7, 61) : bits(1, 58)) | bits(high, 59) | bits(low, 56) | bits(alone[1], 52) | bits(alone[2], 48) |
                           bits(both[0], 44) | bits(both[1], 40) | bits(both[2], 36) | bits(1, 33);
        for (int i = 0; i < 8; i++) {
            Colour8 middle = from4(both);
            Written now = painted(square, {from4(alone), shaded(middle, distances[i]), middle, shaded(middle, -distances[i])}, [](int) { return true; });
            // The number of the distance goes around bit 33, which is taken: 5 is written as 2 at
            // bit 34 and 1 at bit 32.
            now.bits |= colours | bits(i >> 1, 34) | bits(i & 1, 32);
            best.better(now);
        }
    }
    return best;
}

// Offsets from a base value, to be multiplied: four downwards, then four upwards. In each row
// entry 3 is the lowest and entry 7 the highest, which shadesOf uses for the span.
constexpr int Steps[16][8] = {{-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12}, {-2, -4, -6, -13, 1, 3, 5, 12},
                              {-3, -6, -8, -12, 2, 5, 7, 11}, {-3, -7, -9, -11, 2, 6, 8, 10},  {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},
                              {-2, -6, -8, -10, 1, 5, 7, 9},  {-2, -5, -8, -10, 1, 4, 7, 9},   {-2, -4, -8, -10, 1, 3, 7, 9},  {-2, -5, -7, -10, 1, 4, 6, 9},
                              {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},   {-3, -5, -7, -9, 2, 4, 6, 8}};

// Writes sixteen single values as a base, a multiplier, a row of Steps and three bits a pixel. All
// rows are tried, but only multipliers around the one whose span fits the values.
uint64_t shadesOf(const std::array<int, 16>& part) {
    auto [low, high] = std::ranges::minmax(part);
    Written best;
    for (int table = 0; table < 16; table++) {
        auto& steps = Steps[table];
        // Values from 100 to 200 with the first row: the span is 29, near is (100 + 14) / 29 = 3,
        // and 2, 3 and 4 are tried.
        int   span = steps[7] - steps[3], near = (high - low + span / 2) / span;
        for (int times = std::max(1, near - 1); times <= std::min(15, near + 1); times++) {
            // Centres the reach of the steps on the values: in that example 3 times gives 100 + 45
            // + 6 = 151, reaching from 106 to 193. Equal values keep their own as base, which the
            // row with a 0 step then hits exactly.
            int     base = std::clamp(low == high ? low : low - steps[3] * times + (high - low - span * times) / 2, 0, 255);
            Written now{static_cast<uint64_t>(base) << 56 | static_cast<uint64_t>(times) << 52 | static_cast<uint64_t>(table) << 48, 0};
            for (int i = 0; i < 16; i++) {
                int nearest = 0, least = INT_MAX;
                for (int step = 0; step < 8; step++)
                    if (int off = std::abs(std::clamp(base + steps[step] * times, 0, 255) - part[i]); off < least) {
                        least = off;
                        nearest = step;
                    }
                now.error += least * least;
                // Pixel 0 takes bits 45 to 47, pixel 15 bits 0 to 2, just below the row number.
                now.bits |= static_cast<uint64_t>(nearest) << (45 - 3 * i);
            }
            best.better(now);
        }
    }
    return best.bits;
}

uint64_t coloursOf(const Square& square) {
    Written colours = inHalves(square, false);
    colours.better(inHalves(square, true));
    // An exact result can't be bettered, so plain squares skip the costly third way.
    if (colours.error > 0) colours.better(asLetters(square));
    return colours.bits;
}

uint64_t redOf(const Square& square) {
    std::array<int, 16> red;
    for (size_t i = 0; i < 16; i++) red[i] = square.colour[i][0];
    return shadesOf(red);
}

std::vector<uint8_t> inSquares(const Pixels& layer, PackedPicture::Way way) {
    int  across = (layer.width + 3) / 4, down = (layer.height + 3) / 4;
    std::vector<uint8_t> all(static_cast<size_t>(16 * across * down));
    for (int row = 0; row < down; row++)
        for (int column = 0; column < across; column++) {
            Square square;
            for (int i = 0; i < 16; i++) {
                // Squares that stick out over the edge repeat the last column or row: at a width
                // of 6, columns 6 and 7 read column 5.
                int x = std::min(column * 4 + i / 4, layer.width - 1), y = std::min(row * 4 + i % 4, layer.height - 1);
                const uint8_t* pixel = &layer.bytes[static_cast<size_t>(4 * (y * layer.width + x))];
                square.colour[i] = {pixel[0], pixel[1], pixel[2]};
                square.alpha[i] = pixel[3];
            }
            uint8_t* to = &all[static_cast<size_t>(16 * (row * across + column))];
            uint64_t alpha = shadesOf(square.alpha);
            auto     halves = way == PackedPicture::Squares ? std::array{alpha, coloursOf(square)} : std::array{redOf(square), alpha};
            // Highest byte first, whatever the machine's own order is.
            for (uint64_t bits : halves)
                for (int byte = 7; byte >= 0; byte--) *to++ = static_cast<uint8_t>(bits >> (8 * byte));
        }
    return all;
}

using Levels = std::vector<std::vector<uint8_t>>;

Levels levelsOf(Pixels layer, PackedPicture::Way way) {
    Levels all{inSquares(layer, way)};
    // Ends at one by one, as load does. 5 by 3 gives 2 by 1 and then 1 by 1, the same sizes that
    // widthOf and heightOf work out by shifting.
    while (layer.width > 1 || layer.height > 1) {
        layer = halved(layer);
        all.push_back(inSquares(layer, way));
    }
    return all;
}

}

Pixels halved(const Pixels& from) {
    Pixels to{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
    to.bytes.resize(size_t{4} * to.width * to.height);
    // The limits matter for a side of one pixel, which is then read twice. Of a longer odd side
    // the last column or row is left out.
    auto at = [&](int x, int y, int part) { return from.bytes[size_t{4} * (std::min(y, from.height - 1) * from.width + std::min(x, from.width - 1)) + part]; };
    for (int y = 0; y < to.height; y++)
        for (int x = 0; x < to.width; x++)
            for (int part = 0; part < 4; part++)
                to.bytes[size_t{4} * (y * to.width + x) + part] =
                    static_cast<uint8_t>((at(2 * x, 2 * y, part) + at(2 * x + 1, 2 * y, part) + at(2 * x, 2 * y + 1, part) + at(2 * x + 1, 2 * y + 1, part) + 2) / 4);
    return to;
}

// Needs at least one layer and a height that divides evenly by their number.
PackedPicture PackedPicture::pack(const Pixels& all, int layers, Way way) {
    PackedPicture picture{way, static_cast<uint32_t>(all.width), static_cast<uint32_t>(all.height / layers), static_cast<uint32_t>(layers), {}};
    auto          bytes = static_cast<long>(all.bytes.size()) / layers;
    std::vector<std::future<Levels>> work;
    for (int i = 0; i < layers; i++)
        work.push_back(std::async(std::launch::async, levelsOf, Pixels{all.width, all.height / layers, {all.bytes.begin() + bytes * i, all.bytes.begin() + bytes * (i + 1)}}, way));
    // Collected in the order of starting, not of finishing, so the layers lie in their own order
    // within each level.
    for (auto& one : work) {
        Levels layer = one.get();
        picture.levels.resize(layer.size());
        for (size_t i = 0; i < layer.size(); i++) picture.levels[i].insert(picture.levels[i].end(), layer[i].begin(), layer[i].end());
    }
    return picture;
}

void PackedPicture::save(const std::filesystem::path& path) const {
    std::ofstream file(path, std::ios::binary);
    for (uint32_t number : {static_cast<uint32_t>(way), width, height, layers}) file.write(reinterpret_cast<const char*>(&number), sizeof number);
    for (auto& level : levels) file.write(reinterpret_cast<const char*>(level.data()), static_cast<std::streamsize>(level.size()));
    // Closed before the check, because what is still in the buffer may fail only now.
    file.close();
    if (!file) throw std::runtime_error(path.string() + " cannot be written");
}

std::optional<PackedPicture> PackedPicture::load(const std::filesystem::path& path) {
    std::ifstream           file(path, std::ios::binary);
    std::array<uint32_t, 4> head;
    if (!file.read(reinterpret_cast<char*>(head.data()), sizeof head)) return {};
    PackedPicture picture{static_cast<Way>(head[0]), head[1], head[2], head[3], {}};
    for (size_t i = 0;; i++) {
        uint32_t wide = picture.widthOf(i), high = picture.heightOf(i);
        // The lengths aren't in the file but follow from the head: one layer of 5 by 3 takes 32
        // bytes, then 16 and 16. A file that ends early gives nothing.
        auto&    level = picture.levels.emplace_back(size_t{16} * ((wide + 3) / 4) * ((high + 3) / 4) * picture.layers);
        if (!file.read(reinterpret_cast<char*>(level.data()), static_cast<std::streamsize>(level.size()))) return {};
        if (wide == 1 && high == 1) return picture;
    }
}
