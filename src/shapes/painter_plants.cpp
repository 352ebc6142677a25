/*
 * Paints plants as opaque shapes on a clear ground, with soft edges that mix colour and alpha
 * alike. For leaves, blossoms and needles, heap picks the places, sorts them and hands each to a
 * drawing function with its lightness; petals and flower do their own placing. Places count from
 * the middle of the picture, and down is positive.
 */
#include "shapes/painter.hpp"

static constexpr float size = painter::size;

static Colour greyOf(float light, float alpha = 1) { return {light, light, light, alpha}; }
static Vec2   round(float turn, float radius) { return Vec2{std::cos(turn), std::sin(turn)} * radius; }

/// A round heap of leaves or blossoms, the lower ones first and darker.
static Canvas heap(uint32_t seed, int count, Colour clear, const std::function<void(Canvas&, Dice&, Vec2 from, float lightness)>& draw) {
    Canvas canvas(painter::size, painter::size, clear);
    Dice   dice(seed);
    std::vector<std::pair<float, Vec2>> all;
    for (int i = 0; i < count; i++) {
        // The root spreads the places evenly over the disc; without it they would crowd at the
        // middle. A share of .25 gives half the full radius.
        Vec2 at = round(dice.between(0, 2 * Pi), std::sqrt(dice.share()) * .4f * size);
        // Low places get small keys and are drawn first: the lowest starts at -.24, the highest at
        // .24. The chance of up to .35 mixes neighbours, so no bands show.
        all.push_back({-at.y / size * .6f + dice.share() * .35f, at});
    }
    std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    // Lightness follows the sorted order, from 0 to just below 1. All places are drawn from Dice
    // before this, so a change in how one leaf is drawn leaves them where they are.
    for (int i = 0; i < count; i++) draw(canvas, dice, all[i].second, static_cast<float>(i) / static_cast<float>(count));
    return canvas;
}

static const Vec2 middle{size / 2, size / 2};

static void leaf(Canvas& canvas, Dice& dice, Vec2 from, float light) {
    // Leaves point away from the middle, give or take. Their grey goes from 78 to 168 of 255 with
    // the lightness; warm adds to red what it takes from blue.
    float turn = std::atan2(from.y, from.x) + dice.around(0, .7f), grey = (78 + 90 * light + dice.around(0, 10)) / 255, warm = dice.around(0, .01f);
    Vec2  along = round(turn, size * .062f), across = round(turn + Pi / 2, size * .026f), at = middle + from;
    canvas.polygon(std::array{at - along, at + across, at + along, at - across}, {grey + warm, grey, grey - warm, 1});
}

static void blossom(Canvas& canvas, Dice& dice, Vec2 from, float light) {
    float  radius = size * .026f, turn = dice.between(0, 2 * Pi), bright = .74f + .26f * light + dice.around(0, .03f);
    Vec2   at = middle + from;
    auto   shade = [&](Colour colour, float k) {
        colour = colour * (bright * k);
        // Chance can lift brightness above 1, so the channels are clamped; alpha is set anew, as
        // the light must not thin the petal.
        return Colour{clamp01(colour.r), clamp01(colour.g), clamp01(colour.b), 1};
    };
    for (int petal = 0; petal < 5; petal++) {
        Vec2 tip = at + round(turn + 2 * Pi * petal / 5, radius);
        canvas.ellipse(tip, Vec2{1, 1} * (radius * .78f), shade({.93f, .81f, .86f, 1}, 1));
        // One pixel smaller than the darker disc beneath, which leaves a rim around the petal. Odd
        // petals are a little brighter, so that overlapping ones can be told apart.
        canvas.ellipse(tip, Vec2{1, 1} * (radius * .78f - 1), shade({.99f, .94f, .965f, 1}, petal % 2 ? 1 : .965f));
    }
    canvas.ellipse(at, Vec2{1, 1} * (radius * .3f), shade({.957f, .73f, .8f, 1}, 1));
}

static void needles(Canvas& canvas, Dice& dice, Vec2 from, float light) {
    // The needles fan out: straight up at the middle, and 1.28 further round at the right end,
    // where from.x is .4 of the size.
    float turn = -Pi / 2 + from.x / size * 3.2f + dice.around(0, .35f), grey = (70 + 100 * light + dice.around(0, 10)) / 255;
    canvas.line(middle + from, middle + from + round(turn, size * .09f), 4.2f, greyOf(grey));
}

static Canvas petals() {
    Canvas canvas(painter::size, painter::size, Colour::hex("#fad6e200"));
    Dice   dice(25);
    const char* const pinks[] = {"#ffe2ec", "#fac8d8", "#fff0f5"};
    for (int i = 0; i < 230; i++) {
        Vec2  at = middle + round(dice.between(0, 2 * Pi), std::sqrt(dice.share()) * .46f * size);
        float turn = dice.between(0, Pi), reach = dice.between(5, 10);
        // Half the length and half the width of a four-cornered petal. It looks the same after
        // half a turn, so turns up to Pi are enough.
        Vec2  along = round(turn, reach), across = round(turn + Pi / 2, reach * .62f);
        canvas.polygon(std::array{at + along, at + across, at - along, at - across}, Colour::hex(pinks[dice.below(3)]));
    }
    return canvas;
}

static Canvas flower() {
    Canvas canvas(painter::size, painter::size, greyOf(.92f, 0));
    struct Row {
        float from, wide, light;
    };
    // The outer row goes first; the inner one is shorter, lighter and lies over it.
    for (Row row : {Row{.27f, .15f, .84f}, Row{.22f, .13f, .965f}})
        for (int petal = 0; petal < 9; petal++) {
            // Nine petals stand 40 degrees apart, and the narrower row is turned by 20 to fill the
            // gaps.
            float turn = (static_cast<float>(petal) + (row.wide < .14f ? .5f : 0)) * 2 * Pi / 9;
            auto  shape = [&](float shrink) {
                std::array<Vec2, 24> edge;
                for (size_t i = 0; i < edge.size(); i++) {
                    Vec2 on = round(static_cast<float>(i) * 2 * Pi / 24, 1);
                    // An ellipse of 24 corners, which bulges outwards as polygon needs. The outer
                    // petal reaches .27 + .27 * .78 = .48 of the size from the middle, just short
                    // of the edge at .5.
                    Vec2 out{row.from * .78f * on.x * size - shrink * on.x, row.wide * .72f * on.y * size - shrink * on.y};
                    edge[i] = middle + round(turn, row.from * size + out.x) + round(turn + Pi / 2, out.y);
                }
                return edge;
            };
            canvas.polygon(shape(0), greyOf(.78f));
            // Drawn 1.2 pixels smaller over the darker shape, so a thin outline stays.
            canvas.polygon(shape(1.2f), greyOf(row.light));
        }
    // Comes after the petals to cover their inner ends, which lie .05 to .06 of the size from the
    // middle.
    canvas.ellipse(middle, Vec2{.09f, .09f} * size, Colour::hex("#ffe26e"));
    canvas.ellipse(middle, Vec2{.05f, .05f} * size, Colour::hex("#e2b046"));
    return canvas;
}

// The clear parts carry the leaves' own colour, so that no dark rim shows from afar.
Canvas painter::plants(Layer layer) {
    switch (layer) {
        case Layer::Bloom: return heap(9, 190, Colour::hex("#e8d5dd00"), blossom);
        case Layer::Pine: return heap(10, 420, greyOf(.47f, 0), needles);
        case Layer::Petals: return petals();
        case Layer::Flower: return flower();
        // Any layer not named above gets the heap of leaves.
        default: return heap(8, 230, greyOf(.48f, 0), leaf);
    }
}
