/*
 * Packs letters and signs into one texture, in rows from left to right, drawing each when it is
 * first asked for. If one does not fit, `add` notes that the sheet is full and an empty spot is
 * remembered in its place, until `startOver` clears everything and doubles the height up to
 * `Highest`.
 */
#include "platform/ui/sheet.hpp"

#include "platform/ui/icons.hpp"
#include "platform/ui/letters.hpp"

Sheet::Sheet() {
    clear();
}

void Sheet::clear() {
    letters.clear();
    icons.clear();
    texels.assign(static_cast<size_t>(Width * height), 0);
    constexpr int white = 4;
    for (int y = 0; y < white; y++) std::fill_n(&texels[y * Width], white, 255);
    nextX = white + 1;
    nextY = 0;
    rowHeight = white;
    // All rows count as changed, since the old texels are wiped.
    firstRow = 0;
    endRow = height;
    full = false;
}

bool Sheet::startOver() {
    if (!full) return false;
    height = std::min(height * 2, Highest);
    clear();
    return true;
}

SheetSpot Sheet::add(const Stamp& stamp) {
    SheetSpot spot{0, 0, stamp.width, stamp.height, {float(stamp.left), float(stamp.top)}};
    // An empty stamp takes no room but keeps its offset.
    if (!stamp.width || !stamp.height) return spot;
    if (nextX + stamp.width > Width) {
        nextX = 0;
        nextY += rowHeight + 1;
        rowHeight = 0;
    }
    if (stamp.width > Width || nextY + stamp.height > height) {
        full = true;
        return {};
    }
    spot.x = nextX;
    spot.y = nextY;
    for (int row = 0; row < stamp.height; row++) std::copy_n(&stamp.solid[row * stamp.width], stamp.width, &texels[(spot.y + row) * Width + spot.x]);
    nextX += stamp.width + 1;   // neighbours must not bleed into each other
    rowHeight = std::max(rowHeight, stamp.height);
    firstRow = std::min(firstRow, spot.y);
    endRow = std::max(endRow, spot.y + spot.height);
    return spot;
}

const SheetSpot& Sheet::letter(char32_t letter, float pixels, bool bold, int quarter) {
    // The size is kept in sixteenths of a pixel, so 12.5 becomes 200; `quarter` has two bits,
    // hence 0 to 3.
    uint64_t key = letter | uint64_t(pixels * 16) << 24 | uint64_t(quarter) << 60 | uint64_t(bold) << 62 | uint64_t(letters::chinese()) << 63;
    auto [known, isNew] = letters.try_emplace(key);
    if (isNew) known->second = add(letters::draw(letter, pixels, bold, quarter / 4.f));
    return known->second;
}

const SheetSpot& Sheet::icon(std::string_view name, int pixels) {
    auto& ofWidth = icons[pixels];
    auto known = ofWidth.find(name);
    if (known == ofWidth.end()) known = ofWidth.emplace(name, add(drawIcon(name, pixels))).first;
    return known->second;
}
