#include "platform/ui/icons.hpp"
#include "platform/ui/letters.hpp"
#include "platform/ui/sheet.hpp"
#include "platform/ui/text_block.hpp"
#include "tests/platform/ui_picture.hpp"

namespace {

const Colour White{1, 1, 1, 1}, Black{0, 0, 0, 1}, Red{1, 0, 0, 1};

struct Drawing {
    Sheet   sheet;
    Painter painter{sheet};

    Drawing() { start(); }
    void start() {
        painter.start(1);
        painter.clip = {0, 0, 100, 100};
    }
    UiPicture on(Colour behind) { return {painter.triangles, sheet.texels, 100, 100, behind}; }
};

std::string linesOf(const TextBlock& block) {
    std::string all;
    for (const auto& line : block.lines) all += (all.empty() ? "" : "|") + line.text;
    return all;
}

}

TEST(UiPainter, ShadowStaysOutsideGlass) {
    Drawing drawing;
    drawing.painter.shadow({20, 20, 60, 60}, 12, {Black, 10, 3});
    UiPicture picture = drawing.on(White);
    for (int at : {22, 50, 78}) EXPECT_EQ(picture.at(at, 50), White) << at;
    EXPECT_LT(picture.at(50, 82).r, .7f);
    EXPECT_GT(picture.at(50, 82 + 15).r, .99f);
}

TEST(UiPainter, NothingLeavesTheClip) {
    Drawing drawing;
    drawing.painter.clip = {30, 30, 40, 40};
    drawing.painter.frame = {{50, 50}, 2, 30};
    drawing.painter.box({-20, -20, 40, 40}, 5, Red);
    drawing.painter.text(fitText("Hollowmere", 18, true, TextFit::Spill, {}), {-40, -10, 80, 20}, {.5f, .5f}, true, White);
    UiPicture picture = drawing.on(Black);
    for (int y = 0; y < 100; y++)
        for (int x = 0; x < 100; x++) {
            bool outside = x < 30 || x >= 70 || y < 30 || y >= 70;
            ASSERT_TRUE(!outside || picture.at(x, y) == Black) << x << ", " << y;
        }
    EXPECT_GT(picture.at(31, 31).r, .9f);
}

TEST(UiPainter, HalfClearShapesHaveNoSeams) {
    Drawing drawing;
    drawing.painter.box({10, 10, 80, 80}, 40, Colour{1, 1, 1, .5f});
    UiPicture picture = drawing.on(Black);
    for (int y = 25; y < 75; y++)
        for (int x = 25; x < 75; x++) ASSERT_NEAR(picture.at(x, y).r, .5f, .01f) << x << ", " << y;
}

TEST(UiPainter, SheetStartsOverWhenItIsFull) {
    Drawing drawing;
    EXPECT_FALSE(drawing.sheet.startOver());
    for (int size = 300; size < 360; size++)
        drawing.painter.icon("heart", {50, 50}, size, Red);
    EXPECT_TRUE(drawing.sheet.startOver());
    drawing.start();
    drawing.painter.icon("heart", {50, 50}, 60, Red);
    EXPECT_EQ(drawing.on(Black).at(50, 50), Red);
}

TEST(UiText, BreaksWhereReadersExpect) {
    struct { const char* text; float room; const char* lines; } cases[] = {
        {"Good morning, Mio!", 400, "Good morning, Mio!"},
        {"Good morning, Mio!", 150, "Good morning,|Mio!"},
        {"one\ntwo\n\nthree", 400, "one|two||three"},
        {"おはよう、みお。", 20 * 4, "おは|よう、|みお。"},       // a comma starts no line
        {"学校「学園」です", 20 * 3, "学校|「学|園」|です"},
        {"Mioは学校", 20 * 3, "Mioは|学校"},
        {"次はタコミッション", 20 * 8, "次は|タコミッション"},     // nor is a word in katakana cut
        {"今日はまじめな日", 20 * 6, "今日は|まじめな日"},        // Japanese breathes after its words
        {"もう千まで数えたんだ。", 20 * 9, "もう千まで|数えたんだ。"},
        {"水の中では上がるよ。", 20 * 8, "水の中では|上がるよ。"},
        {"使えるものがないよ", 20 * 8, "使えるものが|ないよ"},
        {"お知らせを見のがさないで。", 20 * 11, "お知らせを|見のがさないで。"},
        {"上にある持ち物", 20 * 6, "上にある|持ち物"},
        {"これはお礼だよ", 20 * 5, "これは|お礼だよ"},
        {"えんぴつと消しゴムで書く", 20 * 8, "えんぴつと|消しゴムで書く"},
        {"みんなで前へ進もう！", 20 * 9, "みんなで前へ|進もう！"},
        {"出口がわからないよ", 20 * 6, "出口が|わからないよ"},
        {"まくらのあらしは、もう一度", 20 * 11, "まくらのあらしは、|もう一度"},
        {"晩さん会の席は、まだございます。", 20 * 12, "晩さん会の席は、|まだございます。"},
        {"自動はんばい機に会いに来た", 20 * 10, "自動はんばい機に|会いに来た"},
        {"住民: サンドイッチだけ、まだ", 20 * 11, "住民:|サンドイッチだけ、まだ"},             // rather after the speaker than within a word
        {"みお: なになに！？", 20 * 7, "みお:|なになに！？"},
        {"按“跳”", 20 * 2, "按|“跳”"},                            // quotes hold on to what they quote
        {"Aaaaaaaaaaaaaaa", 60, "Aaaaa|aaaaa|aaaaa"},
        {"", 50, ""},
    };
    for (auto [text, room, lines] : cases)
        EXPECT_EQ(linesOf(fitText(text, 20, false, TextFit::Wrap, {room, 1000})), lines) << text;
}

TEST(UiText, LongWordsShrinkBeforeTheyAreCut) {
    float word = letters::width("Watermelon", 14, true);
    TextBlock name = fitText("Watermelon game", 15, true, TextFit::Wrap, {word + 1, 38});
    EXPECT_EQ(linesOf(name), "Watermelon|game");
    EXPECT_EQ(name.size, 14);
}

TEST(UiText, LabelsShrinkTo14ThenWrap) {
    const char* label = "Hold hands";
    float wide = letters::width(label, 18, true);
    TextBlock whole = fitText(label, 18, true, TextFit::Shrink, {wide, 50});
    TextBlock tight = fitText(label, 18, true, TextFit::Shrink, {wide * .9f, 50});
    TextBlock tiny = fitText(label, 18, true, TextFit::Shrink, {wide * .6f, 50});
    EXPECT_EQ(whole.size, 18);
    EXPECT_EQ(tight.lines.size(), 1u);
    EXPECT_LE(tight.extent().x, wide * .9f);
    EXPECT_EQ(linesOf(tiny), "Hold|hands");
    EXPECT_EQ(tiny.size, 14);
}

TEST(UiText, BrokenBytesDoNoHarm) {
    EXPECT_EQ(linesOf(fitText("a\xff\xe3\x81", 20, false, TextFit::Wrap, {1000, 50})), "a\xff\xe3\x81");
    EXPECT_GT(letters::width("\xe3\x81", 20, false), 0);
}

TEST(UiPainter, SignsPointWhereTheyShould) {
    constexpr int size = 48;
    auto middle = [](const char* icon, bool across, float share) {         // of what is solid in one row, or in one column
        Stamp stamp = drawIcon(icon, size);
        float sum = 0, all = 0;
        int   line = static_cast<int>(share * size);
        for (int i = 0; i < stamp.width; i++) {
            float solid = stamp.solid[static_cast<size_t>(across ? line * stamp.width + i : i * stamp.width + line)];
            sum += solid * static_cast<float>(i);
            all += solid;
        }
        return all > 0 ? sum / all : -1;
    };
    EXPECT_LT(middle("back", true, .5f), middle("back", true, .3f) - 3) << "its point is on the left";
    EXPECT_LT(middle("up", false, .3f), middle("up", false, .5f) - 3) << "its wings are above";
    EXPECT_GT(middle("down", false, .3f), middle("down", false, .5f) + 3);
}
