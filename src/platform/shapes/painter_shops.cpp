/*
 * Paints two pictures, windows and shop fronts, each made of four kinds laid out two by two.
 * painter::windows and painter::shops hand a drawing function to quarters, which calls it with 0
 * to 3 and pastes the results. window varies what hangs behind two panes, inside fills shelves
 * from the table of goods. Both work on a canvas of half the full size and draw from back to
 * front, so the order of their steps matters.
 */
#include "platform/shapes/painter.hpp"

static constexpr int   half = painter::size / 2;
static constexpr float edge = half;

/// Four pictures, two by two.
static Canvas quarters(const std::function<Canvas(int)>& draw) {
    Canvas all(painter::size, painter::size, {});
    // Kind 1 lands to the right of kind 0, kind 3 at (half, half).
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
        // The left pane's curtain starts at its left side and the right pane's at its right side,
        // so they hang at the outer edges. The sine shades a fold about every 8 pixels.
        if (kind == 0)
            for (float i = 0; i < 44; i++) stripe(pane ? right - i - 1 : left + i, 212 + 22 * std::sin(i * .75f), -6, -22, .35f);
        if (kind == 1)
            for (float x = left; x < right; x++) stripe(x, 196 + 14 * std::sin(x * .5f), 4, 8, .24f);
        // Slats 5 high every 9 leave 4 of glass between them; the last of the 17 starts at low +
        // 144.
        if (kind == 2)
            for (float y = low; y < low + 150; y += 9) canvas.rectangle({left, y}, {right, y + 5}, behindGlass(205, 208, 204, .31f));
        if (kind == 3) {
            canvas.rectangle({left, low}, {right, high}, behindGlass(236, 226, 200, .27f));
            Colour wood = Colour::hex("#78563a");
            // Two upright and four level bars divide the pane into 3 by 5 fields.
            for (float i = 1; i < 3; i++) canvas.rectangle({left + (right - left) * i / 3 - 2.5f, low}, {left + (right - left) * i / 3 + 2.5f, high}, wood);
            for (float i = 1; i < 5; i++) canvas.rectangle({left, low + (high - low) * i / 5 - 2.5f}, {right, low + (high - low) * i / 5 + 2.5f}, wood);
        }
    }
    // Drawn last, as the left pane ends at edge / 2 - 4 and so reaches one pixel under this bar.
    canvas.rectangle({edge / 2 - 5, rim}, {edge / 2 + 5, edge - rim}, Colour::hex("#e2e2de"));
    return canvas;
}

struct Goods {
    const char*              wall;
    std::vector<const char*> colours;
    bool                     round;
};
// Picked by kind, so the four rows follow the order of the quarters.
static const Goods shelves[] = {
    {"#ecf0e8", {"#e4463c", "#fac43c", "#4696d2", "#5ab464", "#fafafa", "#f0823c"}, false},   // packets and tins
    {"#e2c496", {"#d69650", "#ecbe78", "#b46e3c", "#fae2aa"}, true},                          // bread
    {"#d6e0c4", {"#e6505a", "#faaabe", "#ffdc5a", "#aa6ec8", "#fafafa", "#f0823c"}, true},    // fruit and flowers
    {"#cea070", {"#783c28", "#c83c32", "#f0ecdc", "#3c506e"}, false},                         // books and bottles
};

// All of it shines a little, so that a shop looks open.
static Canvas inside(int kind) {
    const Goods& goods = shelves[kind];
    Colour       wall = Colour::hex(goods.wall);
    Canvas       canvas(half, half, wall);
    Dice         dice(130 + static_cast<uint32_t>(kind));
    canvas.rectangle({0, 0}, {edge, 34}, wall * .93f);
    for (float x = 18; x < edge; x += 60) canvas.ellipse({x, 28}, {13, 8}, Colour::hex("#fffae2"));
    // Shelves at 86, 130, 174 and 218. The shade under one ends 12 below it and so 32 above the
    // next, which clears goods of at most 30.
    for (float y = 86; y < 220; y += 44) {
        canvas.rectangle({8, y + 6}, {edge - 8, y + 12}, wall * .62f);
        canvas.rectangle({8, y}, {edge - 8, y + 5}, Colour::hex("#968068"));
        for (float x = 12; x < edge - 18;) {
            float  wide = dice.between(8, 18), high = dice.between(16, 30);
            Colour colour = Colour::hex(goods.colours[dice.below(static_cast<int>(goods.colours.size()))]);
            if (goods.round) {
                // Stands on the shelf: centre and half height are both .375 of high, so it reaches
                // from y up to y - .75 * high.
                canvas.ellipse({x + wide / 2 + 1, y - high * .375f}, {wide / 2 + 1, high * .375f}, colour);
            } else {
                canvas.rectangle({x, y - high}, {x + wide, y}, colour);
                canvas.rectangle({x + 2, y - high + 5}, {x + wide - 2, y - high + 9}, lerp(colour, {}, .3f));
            }
            x += wide + 2;
        }
    }
    canvas.rectangle({0, 226}, {edge, edge}, Colour::hex("#7e6854"));
    canvas.alpha(.51f);
    return canvas;
}

Canvas painter::windows() { return quarters(window); }
Canvas painter::shops() { return quarters(inside); }
