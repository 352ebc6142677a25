#include "shapes/painter.hpp"

static constexpr int   half = painter::size / 2;
static constexpr float edge = half;

/// Four pictures, two by two.
static Canvas quarters(const std::function<Canvas(int)>& draw) {
    Canvas all(painter::size, painter::size, {});
    for (int i = 0; i < 4; i++) all.paste(draw(i), i % 2 * half, i / 2 * half);
    return all;
}

static Colour behindGlass(float r, float g, float b, float alpha) { return {r / 255, g / 255, b / 255, alpha}; }

// Two panes each: with curtains, with a net, with a blind, and a sliding paper door.
static Canvas window(int kind) {
    constexpr float rim = 12;
    Canvas canvas(half, half, Colour::hex("#f4f4f0"));
    for (int pane = 0; pane < 2; pane++) {
        float left = rim + static_cast<float>(pane) * (edge - rim) / 2, right = left + (edge - 3 * rim) / 2 + 2, low = rim, high = edge - rim;
        for (float y = low; y < high; y++) {
            float down = (y - low) / (high - low);
            canvas.rectangle({left, y}, {right, y + 1}, behindGlass(70 - 20 * down, 92 - 22 * down, 108 - 20 * down, 0));
        }
        auto stripe = [&](float x, float light, float g, float b, float alpha) {
            canvas.rectangle({x, low}, {x + 1, high}, behindGlass(light, light + g, light + b, alpha));
        };
        if (kind == 0)
            for (float i = 0; i < 44; i++) stripe(pane ? right - i - 1 : left + i, 212 + 22 * std::sin(i * .75f), -6, -22, .35f);
        if (kind == 1)
            for (float x = left; x < right; x++) stripe(x, 196 + 14 * std::sin(x * .5f), 4, 8, .24f);
        if (kind == 2)
            for (float y = low; y < low + 150; y += 9) canvas.rectangle({left, y}, {right, y + 5}, behindGlass(205, 208, 204, .31f));
        if (kind == 3) {
            canvas.rectangle({left, low}, {right, high}, behindGlass(236, 226, 200, .27f));
            Colour wood = Colour::hex("#78563a");
            for (float i = 1; i < 3; i++) canvas.rectangle({left + (right - left) * i / 3 - 2.5f, low}, {left + (right - left) * i / 3 + 2.5f, high}, wood);
            for (float i = 1; i < 5; i++) canvas.rectangle({left, low + (high - low) * i / 5 - 2.5f}, {right, low + (high - low) * i / 5 + 2.5f}, wood);
        }
    }
    canvas.rectangle({edge / 2 - 5, rim}, {edge / 2 + 5, edge - rim}, Colour::hex("#e2e2de"));
    return canvas;
}

enum class Ware { Can, Bottle, Box, Bag, Bun, Loaf, Fruit, Bouquet, Book, Cover };
struct Goods {
    const char*              wall;
    std::vector<const char*> colours;
    std::vector<Ware>        wares;
};
static const Goods shelves[] = {
    {"#ecf0e8", {"#e4463c", "#fac43c", "#4696d2", "#5ab464", "#f6f2e4", "#f0823c"}, {Ware::Can, Ware::Bottle, Ware::Box, Ware::Bag, Ware::Bottle}},
    {"#e2c496", {"#d69650", "#ecbe78", "#b46e3c", "#e8b060"}, {Ware::Bun, Ware::Loaf, Ware::Bun}},
    {"#d6e0c4", {"#e6505a", "#ffb43c", "#ffdc5a", "#7ab648", "#f0823c", "#aa6ec8"}, {Ware::Fruit, Ware::Fruit, Ware::Bouquet}},
    {"#cea070", {"#783c28", "#c83c32", "#f0ecdc", "#3c506e", "#4a8a6a"}, {Ware::Book, Ware::Cover, Ware::Book}},
};

/// One piece that stands on a shelf; returns how wide it is.
static float stand(Canvas& canvas, Ware ware, Vec2 foot, Colour colour, float high) {
    Colour light = lerp(colour, {1, 1, 1}, .45f), dark = colour * .72f;
    auto   upright = [&](float left, float right, float low, float top, Colour paint, float round = 0) {
        canvas.rectangle(foot + Vec2{left, -top}, foot + Vec2{right, -low}, paint, round);
    };
    light.a = dark.a = 1;
    switch (ware) {
    case Ware::Can:
        upright(0, 10, 0, 16, dark, 2);
        upright(0, 10, 1, 14, colour, 1);
        upright(0, 10, 5, 10, light);
        return 10;
    case Ware::Bottle:
        upright(0, 9, 0, 17, colour, 3);
        upright(3, 6, 15, 24, colour);
        upright(2.5f, 6.5f, 23, 26, dark);
        upright(0, 9, 4, 11, light);
        return 9;
    case Ware::Box:
        upright(0, 15, 0, high, colour, 1);
        upright(0, 3, 0, high, dark, 1);
        canvas.ellipse(foot + Vec2{9, -high * .55f}, {4, 4}, light);
        return 15;
    case Ware::Bag:
        upright(0, 17, 0, 23, colour, 5);
        upright(1, 16, 20, 23, light);
        canvas.ellipse(foot + Vec2{8.5f, -10}, {5.5f, 6}, light);
        return 17;
    case Ware::Bun:
        canvas.ellipse(foot + Vec2{9, -6}, {9, 7}, dark);
        canvas.ellipse(foot + Vec2{9, -7.5f}, {8.4f, 6}, colour);
        canvas.ellipse(foot + Vec2{7, -10}, {4, 2}, light);
        return 18;
    case Ware::Loaf:
        upright(0, 26, 0, 13, dark, 6);
        upright(0, 26, 2, 14, colour, 6);
        for (float cut = 6; cut < 24; cut += 6) canvas.line(foot + Vec2{cut, -12}, foot + Vec2{cut + 3, -6}, 1.6f, light);
        return 26;
    case Ware::Fruit:
        for (Vec2 at : {Vec2{4, -4}, {12, -4}, {8, -10}}) {
            canvas.ellipse(foot + at, {4.6f, 4.6f}, dark);
            canvas.ellipse(foot + at - Vec2{.6f, .8f}, {3.9f, 3.9f}, colour);
            canvas.ellipse(foot + at - Vec2{1.6f, 2}, {1.2f, 1.2f}, light);
        }
        return 16;
    case Ware::Bouquet:
        upright(5, 11, 0, 10, Colour::hex("#f4f0e6"), 2);
        for (Vec2 at : {Vec2{3, -14}, {13, -14}, {8, -19}, {8, -12}}) canvas.ellipse(foot + at, {4.4f, 4.4f}, at.y > -13 ? Colour::hex("#5f9448") : colour);
        return 16;
    case Ware::Book:
        upright(0, 5, 0, high + 4, colour);
        upright(1, 4, high - 3, high, light);
        return 5;
    case Ware::Cover:
        upright(0, 19, 0, 26, colour, 1);
        upright(2, 17, 18, 23, light);
        canvas.ellipse(foot + Vec2{9.5f, -9}, {5, 6}, dark);
        return 19;
    }
    return 1;
}

// Shelves in a room, each ware in a row of its own kind. All of it shines a little, so that a shop looks open.
static Canvas inside(int kind) {
    const Goods& goods = shelves[kind];
    Colour       wall = Colour::hex(goods.wall), board = Colour::hex("#968068");
    Canvas       canvas(half, half, wall);
    Dice         dice(130 + static_cast<uint32_t>(kind));
    canvas.rectangle({0, 0}, {edge, 34}, wall * .93f);
    for (float x = 18; x < edge; x += 60) canvas.ellipse({x, 28}, {13, 8}, Colour::hex("#fffae2"));
    for (float y = 86; y < 220; y += 44) {
        for (float deep = 0; deep < 38; deep++) canvas.rectangle({6, y - 38 + deep}, {edge - 6, y - 37 + deep}, wall * (.66f + .006f * deep));
        canvas.rectangle({8, y}, {edge - 8, y + 6}, board);
        canvas.rectangle({8, y + 6}, {edge - 8, y + 9}, wall * .5f);
        for (float x = 12; x < edge - 24;) {
            Ware   ware = goods.wares[static_cast<size_t>(dice.below(static_cast<int>(goods.wares.size())))];
            Colour colour = Colour::hex(goods.colours[static_cast<size_t>(dice.below(static_cast<int>(goods.colours.size())))]);
            float  high = dice.between(17, 26), from = x;
            for (int i = 2 + dice.below(3); i > 0 && x < edge - 24; i--) x += stand(canvas, ware, {x, y}, colour, high) + 1;
            canvas.rectangle({from + 1, y + 1}, {from + 9, y + 5}, Colour::hex("#fffdf2"));
            x += 2;
        }
    }
    canvas.rectangle({0, 226}, {edge, edge}, Colour::hex("#7e6854"));
    canvas.alpha(.51f);
    return canvas;
}

Canvas painter::windows() { return quarters(window); }
Canvas painter::shops() { return quarters(inside); }
