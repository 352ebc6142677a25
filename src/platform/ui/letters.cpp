/*
 * Measures and draws single characters with FreeType. The font depends on weight and on one switch
 * for the whole program, so widths taken before `setChinese` need not hold after it. Loading a
 * character overwrites the face's one glyph slot, which is why `advance` and `draw` take what they
 * need from it at once.
 */
#include "platform/ui/letters.hpp"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <unordered_map>

namespace {

// Advances are kept for each font, as weights and regional shapes may differ in width.
struct Font {
    FT_Face                             face = nullptr;
    std::unordered_map<char32_t, float> advances;
};

bool usesChinese = false;

FT_Library library() {
    static FT_Library shared = [] {
        FT_Library made;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("The letters cannot be drawn: FreeType does not start");
        return made;
    }();
    return shared;
}

Font& font(bool bold) {
    // A font is opened when it is first asked for and then stays open.
    static Font fonts[2][2];
    Font& font = fonts[bold][usesChinese];
    if (!font.face) {
        // The collection's first face has Japanese shapes, its third simplified Chinese ones.
        std::string path = std::string("/usr/share/fonts/opentype/noto/NotoSansCJK-") + (bold ? "Bold" : "Regular") + ".ttc";
        if (FT_New_Face(library(), path.c_str(), usesChinese ? 2 : 0, &font.face)) throw std::runtime_error("Cannot read the font " + path);
    }
    return font;
}

}

void letters::setChinese(bool on) {
    usesChinese = on;
}

bool letters::chinese() {
    return usesChinese;
}

// The text must not be empty. At least one byte is taken even from broken text, so a loop until it
// is empty comes to an end.
char32_t letters::next(std::string_view& text) {
    constexpr char32_t broken = 0xfffd;
    auto first = uint8_t(text.front());
    text.remove_prefix(1);
    if (first < 0x80) return first;
    int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : first >= 0xc0 ? 1 : 0;
    if (!more || first >= 0xf8) return broken;
    // The first byte gives its low bits, each further byte six more: E4 B8 AD starts with 4,
    // becomes 138 and ends as 4E2D (all hexadecimal).
    char32_t letter = first & (0x3f >> more);
    for (; more; more--) {
        // The byte that does not fit stays in the text, since it may begin the next character.
        if (text.empty() || (text.front() & 0xc0) != 0x80) return broken;
        letter = letter << 6 | (text.front() & 0x3f);
        text.remove_prefix(1);
    }
    return letter;
}

int letters::count(std::string_view text) {
    // Counts the bytes that begin a character, without decoding them.
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; }));
}

float letters::advance(char32_t letter, bool bold) {
    Font& in = font(bold);
    auto [known, isNew] = in.advances.try_emplace(letter);
    // Unscaled font units over the units of an em: 500 of 1000 is .5. A letter that fails to load
    // keeps the width 0 and is not tried again.
    if (isNew && !FT_Load_Char(in.face, letter, FT_LOAD_NO_SCALE)) known->second = float(in.face->glyph->metrics.horiAdvance) / in.face->units_per_EM;
    return known->second;
}

float letters::width(std::string_view text, float size, bool bold) {
    float width = 0;
    while (!text.empty()) width += advance(next(text), bold);
    return width * size;
}

Stamp letters::draw(char32_t letter, float pixels, bool bold, float shift) {
    FT_Face face = font(bold).face;
    // Sizes are in 64ths of a point, and at 72 dots an inch a point is a pixel.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(pixels * 64 + .5f), 72, 72);
    if (FT_Load_Char(face, letter, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
        return {};
    // The outline has to move before it is rendered; a shift of .25 is 16 of its 64ths.
    FT_Outline_Translate(&face->glyph->outline, FT_Pos(shift * 64), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL))
        return {};
    const FT_Bitmap& drawn = face->glyph->bitmap;
    // FreeType counts the top upward from the baseline, a stamp downward.
    Stamp stamp{int(drawn.width), int(drawn.rows), face->glyph->bitmap_left, -face->glyph->bitmap_top, {}};
    // Copied row by row, because rows in the bitmap may be longer than its width.
    for (unsigned row = 0; row < drawn.rows; row++)
        stamp.solid.insert(stamp.solid.end(), drawn.buffer + row * drawn.pitch, drawn.buffer + row * drawn.pitch + drawn.width);
    return stamp;
}
