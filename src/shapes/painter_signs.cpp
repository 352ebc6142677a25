#include "platform/content/table.hpp"
#include "shapes/painter.hpp"

static constexpr float size = painter::size, half = size / 2;

namespace {

struct Sign {
    std::string      letters;
    Colour           ground, ink;
    Lettering::Face  face;
    bool             lit;
    std::string      also;                               ///< on plates, larger and above: the same for whoever reads no Japanese
};

struct Signs {
    std::vector<Sign> across, down, plates;

    Signs() {
        const Table table = Table::plain(CONTENT_FOLDER "/town/signs.txt");
        const size_t way = table.column("way"), letters = table.column("letters"), ground = table.column("ground"),
                     ink = table.column("ink"), face = table.column("face"), lit = table.column("lit"), also = table.column("also");
        for (auto& row : table.rows) {
            auto& cells = row.cells;
            auto* kind = cells[way] == "across" ? &across : cells[way] == "down" ? &down : cells[way] == "plate" ? &plates : nullptr;
            if (!kind) table.fail(row, "a sign reads across or down, or is a plate");
            try {
                kind->push_back({cells[letters], Colour::hex(cells[ground].c_str()), Colour::hex(cells[ink].c_str()),
                                 cells[face] == "serif" ? Lettering::Serif : Lettering::Sans, cells[lit] == "yes", cells[also]});
            } catch (const std::exception& fault) {
                table.fail(row, fault.what());
            }
        }
        if (across.size() != 16 || down.size() != 12 || plates.size() > 32) throw std::runtime_error(table.name + ": there is room for 16 signs across, 12 down and 32 plates");
    }
};

const Signs& all() {
    static const Signs signs;
    return signs;
}

} // namespace

Canvas painter::signs(int first) {
    constexpr int high = painter::size / 4;
    Canvas        board(painter::size, painter::size, {});
    for (int i = 0; i < 4; i++) {
        const Sign& sign = all().across[first + i];
        Canvas      one(painter::size, high, sign.ground);
        Lettering   letters(sign.face);
        one.frame({5, 5}, {size - 5, high - 5}, sign.ink, 3);
        one.text(letters, sign.letters, {22, 14}, {size - 22, high - 14}, sign.ink, 92);
        one.alpha(sign.lit ? .24f : .78f);               // how much of it is lamp behind glass
        board.paste(one, 0, i * high);
    }
    return board;
}

int painter::plateNamed(const std::string& letters) {
    auto& plates = all().plates;
    auto  found = std::find_if(plates.begin(), plates.end(), [&](const Sign& one) { return one.letters == letters; });
    return found == plates.end() ? -1 : static_cast<int>(found - plates.begin());
}

Canvas painter::plates(int first) {
    constexpr int wide = painter::size / 2, high = painter::size / 8;
    Canvas        board(painter::size, painter::size, {});
    for (int i = 0; i < 16 && first + i < static_cast<int>(all().plates.size()); i++) {
        const Sign& sign = all().plates[first + i];
        Canvas      one(wide, high, sign.ground);
        Lettering   letters(sign.face);
        one.frame({2, 2}, {wide - 2, high - 2}, sign.ink, 2);
        one.text(letters, sign.also, {12, 7}, {wide - 12, 41}, sign.ink, 50);
        one.text(letters, sign.letters, {12, 45}, {wide - 12, high - 6}, sign.ink, 16);
        one.alpha(sign.lit ? .24f : .78f);
        board.paste(one, i % 2 * wide, i / 2 * high);
    }
    return board;
}

Canvas painter::uprights(int first) {
    constexpr int wide = painter::size / 4;
    Canvas        board(painter::size, painter::size, {});
    for (int i = 0; i < 4; i++) {
        const Sign& sign = all().down[first + i];
        Canvas      one(wide, painter::size, sign.ground);
        Lettering   letters(sign.face);
        if (first) one.frame({5, 5}, {wide - 5, size - 5}, sign.ink, 3);   // the first four are cloth
        one.column(letters, sign.letters, {8, 20}, {wide - 8, size - 20}, sign.ink, 106);
        board.paste(one, i * wide, 0);
    }
    return board;
}

static Canvas clockFace() {
    Colour ink = Colour::hex("#3b4652");
    Canvas canvas(painter::size / 2, painter::size / 2, {ink.r, ink.g, ink.b, 0});
    Vec2   middle{half / 2, half / 2};
    canvas.ellipse(middle, {122, 122}, ink);
    canvas.ellipse(middle, {108, 108}, Colour::hex("#fffdf4"));
    for (float hour = 0; hour < 12; hour++) {
        Vec2 way{std::cos(hour * Pi / 6), std::sin(hour * Pi / 6)};
        canvas.line(middle + way * 90, middle + way * 99, 7, ink);
    }
    return canvas;
}

static Canvas drinksMachine(Lettering& letters) {
    Canvas canvas(painter::size / 2, painter::size / 2, Colour::hex("#f4f4f2"));
    Dice   dice(18);
    canvas.rectangle({14, 14}, {242, 150}, Colour::hex("#e2f0fa"));
    const char* const cans[] = {"#d9342b", "#f3c63c", "#2b7fc4", "#3f9c58", "#f28a2e", "#ffffff", "#7a4a2c", "#8c63b8"};
    for (float row = 0; row < 3; row++)
        for (float column = 0; column < 9; column++) {
            Vec2 at{22 + column * 24, 20 + row * 44};
            canvas.rectangle(at, at + Vec2{17, 32}, Colour::hex(cans[dice.below(8)]), 4);
            canvas.rectangle(at + Vec2{3, 11}, at + Vec2{14, 19}, {});
            canvas.rectangle(at + Vec2{2, 35}, at + Vec2{15, 39}, Colour::hex("#38b36a"));
        }
    for (int y = 14; y < 150; y++)
        for (int x = 14; x < 242; x++) canvas.at(x, y).a = .51f;   // lit behind its glass
    canvas.rectangle({14, 160}, {150, 196}, Colour::hex("#d9342b"));
    canvas.text(letters, "つめた〜い", {18, 162}, {146, 194}, {}, 24);
    canvas.rectangle({170, 160}, {242, 210}, Colour::hex("#b9bec4"));
    canvas.rectangle({30, 212}, {200, 244}, Colour::hex("#333a40"));
    return canvas;
}

static Canvas busStop(Lettering& letters) {
    Canvas canvas(painter::size / 2, painter::size / 2, Colour::hex("#fefefc"));
    canvas.rectangle({0, 0}, {half, 84}, Colour::hex("#1f6fb4"));
    canvas.text(letters, "バスのりば", {10, 10}, {half - 10, 74}, {}, 44);
    canvas.text(letters, "みなと学園前", {10, 90}, {half - 10, 134}, Colour::hex("#222222"), 38);
    for (int hour = 7; hour < 13; hour++) {
        float y = 141 + static_cast<float>(hour - 7) * 18;
        canvas.text(letters, std::to_string(hour) + " 時  05 20 35 50", {20, y}, {half - 20, y + 18}, Colour::hex("#444444"), 16);
    }
    return canvas;
}

static Canvas noticeBoard(Lettering& letters) {
    Canvas canvas(painter::size / 2, painter::size / 2, Colour::hex("#b98d5c"));
    struct Sheet {
        Vec2        at, size;
        const char *paper, *title;
    };
    const Sheet sheets[] = {
        {{14, 16}, {100, 70}, "#fff7df", "夏まつり"},   {{130, 12}, {110, 84}, "#d7ecfb", "図書だより"}, {{20, 104}, {86, 126}, "#fde1e6", "部員募集"},
        {{122, 112}, {118, 60}, "#ffffff", "時間わり"}, {{128, 184}, {108, 56}, "#e4f4d8", "給食"},
    };
    for (const Sheet& sheet : sheets) {
        Vec2 far = sheet.at + sheet.size;
        canvas.rectangle(sheet.at + Vec2{3, 3}, far + Vec2{3, 3}, Colour::hex("#8c683f"));
        canvas.rectangle(sheet.at, far, Colour::hex(sheet.paper));
        canvas.text(letters, sheet.title, sheet.at + Vec2{4, 10}, {far.x - 4, sheet.at.y + 34}, Colour::hex("#333333"), 21);
        for (float y = sheet.at.y + 42; y < far.y - 8; y += 11) canvas.rectangle({sheet.at.x + 10, y - 1.5f}, {far.x - 10, y + 1.5f}, Colour::hex("#aaaaaa"));
    }
    return canvas;
}

Canvas painter::notices() {
    Lettering letters;
    Canvas    board(painter::size, painter::size, {});
    constexpr int next = painter::size / 2;
    board.paste(clockFace(), 0, 0);
    board.paste(drinksMachine(letters), next, 0);
    board.paste(busStop(letters), 0, next);
    board.paste(noticeBoard(letters), next, next);
    return board;
}

/// Wiped clean: what teachers write on it are things of their own.
Canvas painter::blackboard() {
    Lettering brush(Lettering::Serif);
    Canvas    canvas(painter::size, painter::size, Colour::hex("#2f5a48"));
    Dice      dice(19);
    auto      dust = noise(dice, painter::size, 4, 5);
    for (size_t i = 0; i < dust.size(); i++) {
        float  light = dust[i] * .1f + .03f;
        Colour under = canvas.pixels[i];
        canvas.pixels[i] = {under.r + light, under.g + light, under.b + light, 1};
    }
    constexpr int wide = painter::size / 4, high = painter::size / 2;
    const char* const words[] = {"努力", "友情", "希望", "青空"};
    for (int i = 0; i < 4; i++) {
        Canvas sheet(wide, high, Colour::hex("#fbf9f2"));
        sheet.frame({2, 2}, {wide - 2, high - 2}, Colour::hex("#c9b99a"), 3);
        sheet.column(brush, words[i], {8, 18}, {wide - 8, high - 18}, Colour::hex("#1d1b1a"), 92);
        canvas.paste(sheet, i * wide, high);
    }
    return canvas;
}

// On the road: "stop", a drain cover and a speed limit; clear around them.
Canvas painter::roadMarks() {
    Lettering letters;
    Colour    paint = Colour::hex("#f4f3ec"), clear = Colour::hex("#f4f3ec00"), iron = Colour::hex("#60646800");
    Canvas    canvas(painter::size, painter::size, clear);
    const char* const stop[] = {"止", "ま", "れ"};
    for (int i = 0; i < 3; i++) canvas.text(letters, stop[i], {13, static_cast<float>(i) * 171 + 6}, {243, static_cast<float>(i) * 171 + 166}, paint, 200);
    iron.a = 1;
    Vec2 cover{384, 128};
    canvas.ellipse(cover, {122, 122}, iron);
    canvas.ellipse(cover, {110, 110}, Colour::hex("#7a7e80"));
    for (float row = -4.5f; row < 5; row++)
        for (float column = -4.5f; column < 5; column++) {
            Vec2 at = cover + Vec2{column, row} * 22;
            if (length(at - cover) < 98) canvas.rectangle(at - Vec2{7, 7}, at + Vec2{7, 7}, Colour::hex("#5c6166"));
        }
    canvas.text(letters, "30", {262, 262}, {506, 506}, paint, 210);
    return canvas;
}
