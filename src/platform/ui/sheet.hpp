#pragma once
#include "platform/maths.hpp"
#include "platform/ui/stamp.hpp"
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// Where a letter or sign lies in the texture, and where it is drawn from.
struct SheetSpot {
    int  x = 0, y = 0, width = 0, height = 0;
    Vec2 from;                                 ///< pixels from the pen or the middle, y down
};

/// The interface's one texture: a white spot, and each letter and sign once for every size in use. It grows with them.
class Sheet {
public:
    static constexpr int   Width = 2048, Highest = 2048;
    static constexpr float White = 2.f / Width;  ///< u and v of the white spot

    Sheet();

    const SheetSpot& letter(char32_t letter, float pixels, bool bold, int quarter);
    const SheetSpot& icon(std::string_view name, int pixels);

    /// Empties a sheet that ran out of room, and makes it higher; all is to be painted again then.
    bool startOver();

    int                  height = 512;
    std::vector<uint8_t> texels;
    int                  firstRow = 0, endRow = height;  ///< changed since somebody set them to none

private:
    SheetSpot add(const Stamp& stamp);
    void      clear();

    std::unordered_map<uint64_t, SheetSpot>                          letters;
    std::map<int, std::map<std::string, SheetSpot, std::less<>>>     icons;
    int  nextX, nextY, rowHeight;
    bool full = false;
};
