#include "platform/ui/text_block.hpp"

#include "platform/ui/letters.hpp"

#include <utility>

namespace {

constexpr float Smallest = 14, LineHeight = 1.25f;

/// Chinese and Japanese may break between any two characters, but for some that cling to their neighbour, and words in katakana.
bool isWide(char32_t letter) { return letter >= 0x2e80 && letter != 0xfffd; }
bool isKatakana(char32_t letter) { return (letter >= U'ァ' && letter <= U'ヺ') || letter == U'ー'; }
bool startsNoLine(char32_t letter) { return std::u32string_view(U"、。，．・：；？！ー々）」』】〉》〕ぁぃぅぇぉっゃゅょァィゥェォッャュョ…”’,.!?:;)]}%").find(letter) != std::u32string_view::npos; }
bool endsNoLine(char32_t letter) { return std::u32string_view(U"（「『【〈《〔“‘([{￥$").find(letter) != std::u32string_view::npos; }

bool isHiragana(char32_t letter) { return letter >= U'ぁ' && letter <= U'ゖ'; }
bool isKanji(char32_t letter) { return letter >= U'一' && letter <= U'鿿'; }
bool isParticle(char32_t letter) { return std::u32string_view(U"はがをにでとものへ").find(letter) != std::u32string_view::npos; }
bool endsVerb(char32_t letter) { return std::u32string_view(U"るりらっれろすしせえ").find(letter) != std::u32string_view::npos; }      // 上が-る, 落と-す

bool mayBreak(char32_t before, char32_t after) {
    if (before == ' ') return after != ' ';
    if (isKatakana(before) && isKatakana(after)) return false;
    return (isWide(before) || isWide(after)) && after != ' ' && !startsNoLine(after) && !endsNoLine(before);
}

/// Words in kana that begin a breath of their own wherever they stand.
bool startsPhrase(std::string_view rest) {
    for (std::string_view word : {"から", "けど", "ので", "のに", "ある", "いる", "いま", "もう", "まだ", "また", "みんな", "この", "その", "どこ", "だれ", "なに", "ここ", "そこ", "ほう", "こと", "とき", "もの"})
        if (rest.starts_with(word)) return true;
    return false;
}

/// 持ち-物, 帰り-道 and 食べ-物 are one word each.
bool isWithinWord(char32_t earlier, char32_t before, char32_t after) {
    return isKanji(earlier) && isKanji(after) && std::u32string_view(U"ちみびきぎりべけげせめれ").find(before) != std::u32string_view::npos;
}

/// There is none: of what somebody does not do it is the end of the word, as in 忘れない.
bool isNone(char32_t before, std::string_view rest) { return rest.starts_with("ない") && std::u32string_view(U"がはも").find(before) != std::u32string_view::npos; }

/// Japanese readers take a breath where words in kana end, as after "今日は", and never within "まじめ". `rest` begins with `after`.
bool breaksWell(char32_t earlier, char32_t before, char32_t after, std::string_view rest) {
    if (before == ' ' || (startsNoLine(before) && !isHiragana(before) && !isKatakana(before))) return true;
    if (!isHiragana(before) || isWithinWord(earlier, before, after)) return false;
    return !isHiragana(after) || (isParticle(before) && !isHiragana(earlier) && !isParticle(after) && !endsVerb(after)) || startsPhrase(rest) || isNone(before, rest);
}

void addLine(TextBlock& block, std::string_view line, bool bold) {
    while (line.ends_with(' ')) line.remove_suffix(1);
    block.lines.push_back({std::string(line), letters::width(line, block.size, bold)});
}

void wrapLine(TextBlock& block, std::string_view text, bool bold, float room) {
    constexpr float full = .33f;               // of its room: no good place to break leaves a line emptier
    struct Place { size_t at = 0; float width = 0; } any, good;
    size_t   start = 0;
    float    width = 0;
    char32_t earlier = 0, before = 0;
    for (std::string_view rest = text; !rest.empty();) {
        size_t at = text.size() - rest.size();
        std::string_view here = rest;
        char32_t letter = letters::next(rest);
        if (at > start && mayBreak(before, letter)) {
            any = {at, width};
            if (breaksWell(earlier, before, letter, here)) good = any;
        }
        earlier = std::exchange(before, letter);
        float advance = letters::advance(letter, bold) * block.size;
        width += advance;
        if (width <= room + .01f || letter == ' ' || at == start) continue;
        if (any.at <= start) any = {at, width - advance};          // one word longer than the line
        Place end = good.at > start && good.width >= full * room ? good : any;
        addLine(block, text.substr(start, end.at - start), bold);
        start = end.at;
        width -= end.width;
        any.width -= end.width;                // what lies beyond a good place may be the next line's end
    }
    addLine(block, text.substr(start), bold);
}

/// A word longer than the line is not cut where smaller letters spare it.
float sizeForWords(std::string_view text, float size, bool bold, float room) {
    float longest = 0, word = 0;
    char32_t before = 0;
    while (!text.empty()) {
        char32_t letter = letters::next(text);
        if (mayBreak(before, letter)) word = 0;
        word = letter == ' ' || letter == '\n' ? 0 : word + letters::advance(letter, bold);
        before = letter;
        longest = std::max(longest, word);
    }
    return longest * size <= room || longest * Smallest > room ? size : std::max(std::floor(2 * room / longest) / 2, Smallest);
}

TextBlock layOut(std::string_view text, float size, bool bold, float room) {
    TextBlock block;
    block.size = size;
    for (size_t start = 0; start <= text.size();) {
        size_t end = std::min(text.find('\n', start), text.size());
        std::string_view line = text.substr(start, end - start);
        if (line.ends_with('\r')) line.remove_suffix(1);
        wrapLine(block, line, bold, room);
        start = end + 1;
    }
    return block;
}

}

float TextBlock::lineHeight() const {
    return size * LineHeight;
}

Vec2 TextBlock::extent() const {
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.width);
    return {width, lineHeight() * lines.size()};
}

TextBlock fitText(std::string_view text, float size, bool bold, TextFit fit, Vec2 room) {
    constexpr float endless = 1e9f;
    if (fit != TextFit::Wrap) {
        TextBlock block = layOut(text, size, bold, endless);
        float width = block.extent().x;
        if (fit == TextFit::Spill || width <= room.x) return block;
        float shrunk = std::floor(2 * size * room.x / width) / 2;   // few sizes, few letters to draw
        if (shrunk >= Smallest) return layOut(text, shrunk, bold, endless);
        size = std::min(size, Smallest);
    }
    TextBlock block = layOut(text, sizeForWords(text, size, bold, room.x), bold, room.x);
    while (block.extent().y > room.y && block.size > Smallest) block = layOut(text, std::max(block.size - 1, Smallest), bold, room.x);
    return block;
}
