/*
 * Sets one line of text with FreeType. Measuring and writing walk the text through the same
 * eachLetter, so their pens agree: measure finds the box around the outlines, and write renders
 * each letter into it. Both change the size and the current letter held in the face, so one
 * Lettering must not be used by two threads at once.
 */
#include "shapes/lettering.hpp"

#include "platform/ui/letters.hpp"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

// Both files hold the Japanese letters first.
static const char* const files[] = {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", "/usr/share/fonts/opentype/noto/NotoSerifCJK-Bold.ttc"};

Lettering::Lettering(Face face) {
    if (FT_Init_FreeType(&library_)) throw std::runtime_error("the letters cannot be set up");
    if (FT_New_Face(library_, files[face], 0, &face_)) {
        // The destructor does not run after a constructor that throws, so the library is released
        // here.
        FT_Done_FreeType(library_);
        throw std::runtime_error(std::string(files[face]) + " is missing: install fonts-noto-cjk");
    }
}

Lettering::~Lettering() {
    // Closes the face too, as it was opened from this library.
    FT_Done_FreeType(library_);
}

/// Calls back with each letter loaded and where its pen stands.
static void eachLetter(FT_Face face, std::string_view text, float pixels, const std::function<void(FT_GlyphSlot, int)>& then) {
    // Sizes are in 64ths of a point, and at 72 dots to the inch a point is a pixel: 20 pixels are
    // 1280.
    FT_Set_Char_Size(face, static_cast<FT_F26Dot6>(pixels * 64), 0, 72, 72);
    long pen = 0;
    while (!text.empty()) {
        // The letter is already taken off the text, so one that does not load is passed over
        // without moving the pen.
        if (FT_Load_Char(face, letters::next(text), FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) continue;
        // The pen itself keeps its 64ths, so rounding does not add up along the line.
        then(face->glyph, static_cast<int>(pen >> 6));
        pen += face->glyph->advance.x;
    }
}

Lettering::Ink Lettering::measure(std::string_view text, float pixels) {
    // The bounds start inside out, so the first ink sets all four; if left is still beyond right
    // at the end, there was none.
    int left = 1 << 30, right = -left, low = left, high = -left;
    eachLetter(face_, text, pixels, [&](FT_GlyphSlot letter, int pen) {
        FT_BBox box;
        FT_Outline_Get_CBox(&letter->outline, &box);
        if (box.xMin == box.xMax) return;                // a blank
        // Rounded outwards to whole pixels: from -10 to 130 in 64ths becomes -1 to 3.
        left = std::min(left, pen + static_cast<int>(box.xMin >> 6));
        right = std::max(right, pen + static_cast<int>((box.xMax + 63) >> 6));
        low = std::min(low, static_cast<int>(box.yMin >> 6));
        high = std::max(high, static_cast<int>((box.yMax + 63) >> 6));
    });
    if (left > right) return {};
    return {left, high, right - left, high - low, {}};
}

Lettering::Ink Lettering::write(std::string_view text, float pixels) {
    Ink ink = measure(text, pixels);
    ink.cover.resize(static_cast<size_t>(ink.width) * ink.height);
    eachLetter(face_, text, pixels, [&](FT_GlyphSlot letter, int pen) {
        FT_Render_Glyph(letter, FT_RENDER_MODE_NORMAL);
        const FT_Bitmap& map = letter->bitmap;
        // Heights count upwards from the line but rows downwards: with up at 40, a letter whose
        // top is 30 begins in row 10.
        int x = pen + letter->bitmap_left - ink.left, y = ink.up - letter->bitmap_top;
        for (int row = 0; row < static_cast<int>(map.rows); row++)
            for (int column = 0; column < static_cast<int>(map.width); column++) {
                if (x + column < 0 || x + column >= ink.width || y + row < 0 || y + row >= ink.height) continue;
                uint8_t& cover = ink.cover[static_cast<size_t>(y + row) * ink.width + x + column];
                // Where neighbours overlap the stronger cover stays; adding could overflow the
                // byte.
                cover = std::max(cover, map.buffer[row * map.pitch + column]);
            }
    });
    return ink;
}
