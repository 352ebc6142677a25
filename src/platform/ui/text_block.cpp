#include "platform/ui/text_block.hpp"

#include "platform/ui/letters.hpp"

#include <algorithm>
#include <span>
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
bool isOneOf(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }

bool mayBreak(char32_t before, char32_t after) {
    if (before == ' ') return after != ' ';
    if (isKatakana(before) && isKatakana(after)) return false;
    return (isWide(before) || isWide(after)) && after != ' ' && !startsNoLine(after) && !endsNoLine(before);
}

// ---- Where Japanese readers take a breath ----

enum Breath { None, Short, Full };                 // within a word; before what belongs to the phrase; between two phrases

using Words = std::span<const std::string_view>;
constexpr std::string_view Begin[]{"いま", "もう", "まだ", "また", "みんな", "この", "その", "あの", "どの", "どこ", "だれ", "なに", "ここ", "そこ", "くださ", "くれ", "でき", "みた", "いい", "よく",
                                    "ちょっと", "ずっと", "きっと", "やっと", "もっと", "ぜん", "すぐ", "たくさん", "ゆっくり", "ところ", "とても", "ある", "いる", "ございま", "ごあいさつ", "もらえ", "となり", "まちが"};
constexpr std::string_view Lead[]{"まだ", "もう", "また", "いま", "この", "その", "あの", "どの"};          // to the next word
constexpr std::string_view Does[]{"した", "して", "する", "しない"};
constexpr std::string_view Ends[]{"。", "！", "？", "、", "…", "」", "ね", "よ", "か"};
constexpr std::string_view Belong[]{"から", "けど", "ので", "のに", "ほう", "こと", "とき", "もの", "まで", "ため", "よう", "だけ", "ない", "です", "でし", "ます", "まし", "ません"};
constexpr std::string_view Whole[]{"買い物", "思い出", "使い方", "笑い声", "気に入", "女の子", "男の子", "絵の具", "まな板", "たこ焼", "雪だるま", "みんな", "ぜんぜん", "まっすぐ", "できる", "できな",
                                    "できま", "おくれ", "わからな", "つからな", "くだもの", "つけもの", "いつもの", "やけど", "それから",
                                    "ございま", "なになに", "もうすぐ", "もう一度", "とり方", "ひと息", "言い返", "ぶら下", "世の中", "くすぐ", "落とさ", "追い返", "払い過", "はんばい機", "ぴき分", "すいれん部"};

/// Between two letters of a line.
struct Gap {
    char32_t         earlier, before, after;
    std::string_view read, rest;

    bool isBefore(Words words) const { return std::ranges::any_of(words, [&](auto word) { return rest.starts_with(word); }); }
    bool isWithin(std::string_view word) const {
        constexpr size_t letter = 3;                   // bytes, in kana and kanji
        for (size_t at = letter; at < word.size(); at += letter)
            if (read.ends_with(word.substr(0, at)) && rest.starts_with(word.substr(at))) return true;
        return false;
    }
    /// お礼, ご近所: a polite word.
    bool isPolite() const {
        auto word = rest.substr(std::min<size_t>(3, rest.size()));
        return isOneOf(after, U"おご") && !word.empty() && isKanji(letters::next(word));
    }
    /// 進も-う, 楽し-もう: it ends a verb.
    bool endsVerb() const {
        std::string_view after = rest.starts_with("もう") ? rest.substr(6) : rest.starts_with("う") ? rest.substr(3) : "-";
        return after.empty() || std::ranges::any_of(Ends, [&](auto end) { return after.starts_with(end); });
    }
};

Breath breathAt(const Gap& gap) {
    auto [earlier, before, after, read, rest] = gap;
    if (before == ' ' || (startsNoLine(before) && !isHiragana(before) && !isKatakana(before))) return Full;
    if (!isHiragana(before) || after == U'ん' || std::ranges::any_of(Whole, [&](auto word) { return gap.isWithin(word); })) return None;
    if (std::ranges::any_of(Lead, [&](auto word) { return read.ends_with(word); })) return Short;
    if (!isHiragana(after)) {                          // but お-礼 and 持ち-物 are one word
        bool within = isKanji(earlier) ? isOneOf(before, U"ちみびきぎりべけげせめれし") : isOneOf(before, U"おご");
        return within ? None : Full;
    }
    if (gap.endsVerb()) return None;
    bool isWord = isKanji(earlier) || isKatakana(earlier) || earlier == U'」';             // with its particle, it is a phrase
    bool particle = isWord && isOneOf(before, U"はがをにでとものへ") && !isOneOf(after, U"はがをにでとものへるりらっれろすしせえ");
    if (before == U'を' || particle || gap.isPolite() || gap.isBefore(Begin)) return Full;
    if (gap.isBefore(Does)) return isOneOf(before, U"にもつん") ? Full : None;                // あいさつ-した, but 落とした
    return gap.isBefore(Belong) ? Short : None;
}

void addLine(TextBlock& block, std::string_view line, bool bold) {
    while (line.ends_with(' ')) line.remove_suffix(1);
    block.lines.push_back({std::string(line), letters::width(line, block.size, bold)});
}

void wrapLine(TextBlock& block, std::string_view text, bool bold, float room) {
    constexpr float emptiest[] = {0, .33f, .2f};      // of its room: no better place to break leaves a line emptier
    struct Place { size_t at = 0; float width = 0; } places[Full + 1];             // the last of each kind, or of a better one
    size_t   start = 0;
    float    width = 0;
    char32_t earlier = 0, before = 0;
    for (std::string_view rest = text; !rest.empty();) {
        size_t at = text.size() - rest.size();
        std::string_view here = rest;
        char32_t letter = letters::next(rest);
        if (at > start && mayBreak(before, letter)) {
            for (int kind = breathAt({earlier, before, letter, text.substr(start, at - start), here}); kind >= None; kind--) places[kind] = {at, width};
        }
        earlier = std::exchange(before, letter);
        float advance = letters::advance(letter, bold) * block.size;
        width += advance;
        if (width <= room + .01f || letter == ' ' || at == start) continue;
        if (places[None].at <= start) places[None] = {at, width - advance};            // one word longer than the line
        int kind = Full;
        while (kind > None && (places[kind].at <= start || places[kind].width < emptiest[kind] * room)) kind--;
        Place end = places[kind];
        addLine(block, text.substr(start, end.at - start), bold);
        start = end.at;
        width -= end.width;
        for (auto& place : places) place.width -= end.width;       // what lies beyond may be the next line's end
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
