/*
 * Makes the square pictures for ground layers. Most are a shade function of the place laid over
 * noise, which grey joins and halves so that a light of 1 becomes ½; grass is painted stroke by
 * stroke instead. Patterns count their tiles in whole numbers across the square, and any change to
 * those counts must keep them whole. Fixed seeds go with each layer, and the order of draws
 * belongs to the pattern.
 */
#include "shapes/painter.hpp"

// All greys are around ½ and repeat at their edges.

static float fraction(float x) { return x - std::floor(x); }

/// A share that is always the same for one brick, board or tile.
static float own(float column, float row) {
    // Worked out from the place alone and not drawn from Dice, so all pixels of one brick agree
    // whatever the order they are asked in.
    return fraction(std::abs(std::sin(column * 12.9898f + row * 78.233f) * 43758.547f));
}

// Counts round in a circle, so a brick cut by the right edge is the one that begins at the left:
// in a shifted row of 7, column 7.4 is 0 again, like column .5.
static float cell(float x, int count) { return std::fmod(std::floor(x), static_cast<float>(count)); }

/// `shade` gives the light at x, y from 0 to 2; the noise makes it look touched by hands.
template<class Shade> static Canvas grey(uint32_t seed, int cells, int octaves, float strength, Shade shade) {
    Canvas canvas(painter::size, painter::size, {});
    Dice   dice(seed);
    auto   rough = noise(dice, painter::size, cells, octaves);
    for (int y = 0; y < canvas.height; y++)
        for (int x = 0; x < canvas.width; x++) {
            float u = static_cast<float>(x) / painter::size, v = static_cast<float>(y) / painter::size;
            // Shade 1 with noise .5 at strength .18 gives 1.09 / 2 = .545. Shade is asked once for
            // each pixel, row by row, which matters to a shade that draws from Dice.
            float light = clamp01((shade(u, v) + rough[static_cast<size_t>(y) * painter::size + x] * strength) / 2);
            canvas.at(x, y) = {light, light, light, 1};
        }
    return canvas;
}

static float roofTile(float x, float y) {
    // Eight tiles across and eight courses down; the sine makes their lower edges swing by a tenth
    // of a course.
    float wave = 2 * Pi * fraction(x * 8), row = y * 8 + .1f * std::sin(wave + .6f), down = fraction(row);
    float light = (.98f + .2f * std::sin(wave)) * (1.1f - .28f * down);
    if (down > .88f) light *= .52f;                      // shadow under the edge of the course above
    if (down < .07f) light *= 1.22f;
    return light * (.93f + .14f * own(cell(x * 8, 8), cell(row, 8)));
}

static float brick(float x, float y) {
    // Odd rows move by half a brick. The number of rows must stay even, or two like rows would
    // meet where the picture repeats.
    float row = y * 20, column = x * 7 + .5f * cell(row, 2);
    bool  joint = fraction(column) < .05f || fraction(row) < .13f;
    // Joints are lighter than any brick, whose light runs from .86 to 1.16.
    return joint ? 1.28f : .86f + .3f * own(cell(column, 7), std::floor(row));
}

static float board(float, float y) {
    float down = fraction(y * 10);
    // The last tenth or so of each board is the dark gap, the first twentieth a lit rim.
    return (1.03f - .08f * down) * (down > .91f ? .72f : down < .05f ? 1.07f : 1);
}

static float paving(float x, float y) {
    float row = y * 16, column = x * 8 + .5f * cell(row, 2);
    bool  joint = fraction(column) < .035f || fraction(row) < .07f;
    return joint ? .74f : .92f + .18f * own(cell(column, 8), std::floor(row));
}

static float plank(float x, float y) {
    // Each column holds two planks and starts at a shift of its own. With a shift of .3, along
    // ends at 2.3, and counting by two makes that last piece the same plank as the first.
    float column = std::floor(x * 10), along = y * 2 + own(column, 1);
    bool  joint = fraction(x * 10) < .05f || fraction(along) < .008f;
    float grain = .05f * std::sin(x * 400 + 5 * std::sin(y * 4 * Pi + column));
    return (joint ? .66f : .94f + .12f * own(column, cell(along, 2))) + grain;
}

static Canvas grass() {
    constexpr float size = painter::size;
    Canvas canvas(painter::size, painter::size, Colour{1, 1, 1, 1} * .44f);
    canvas.alpha(1);
    Dice dice(6);
    auto wrapped = [&](Vec2 at, float reach, auto draw) {   // what hangs over an edge comes in again on the other side
        // Up to nine copies are tried and only those near enough are drawn. The reach must exceed
        // the longest stroke with its soft edge: 18 and half of 1.6 stay below 20.
        for (float x : {-size, 0.f, size})
            for (float y : {-size, 0.f, size})
                if (at.x + x > -reach && at.x + x < size + reach && at.y + y > -reach && at.y + y < size + reach) draw(Vec2{at.x + x, at.y + y});
    };
    for (int i = 0; i < 9000; i++) {
        // Braces fix the order of the two draws, left to right.
        Vec2  at{dice.between(0, size), dice.between(0, size)};
        // Down is positive, so -Pi / 2 points up and the blades lean to either side of it.
        float long_ = dice.between(6, 18), lean = dice.around(-Pi / 2, .55f), light = dice.around(0, 1), warm = dice.around(0, .016f);
        Colour blade{.5f + light * .078f + warm, .5f + light * .078f, .5f + light * .063f - warm, 1};
        wrapped(at, 20, [&](Vec2 from) { canvas.line(from, from + Vec2{std::cos(lean), std::sin(lean)} * long_, 1.6f, blade); });
    }
    const char* const daisies[] = {"#fffffa", "#fffffa", "#ffee96", "#ffcde1"};
    for (int i = 0; i < 70; i++) {
        Vec2   at{dice.between(0, size), dice.between(0, size)};
        Colour colour = Colour::hex(daisies[dice.below(4)]);
        wrapped(at, 4, [&](Vec2 middle) { canvas.ellipse(middle, {3, 3}, colour); });
    }
    return canvas;
}

Canvas painter::ground(Layer layer) {
    auto even = [](float, float) { return 1.f; };
    switch (layer) {
        case Layer::Tile: return grey(1, 32, 3, .08f, roofTile);
        case Layer::Brick: return grey(2, 64, 3, .18f, brick);
        case Layer::Boards: return grey(3, 16, 4, .07f, board);
        case Layer::Plaster: return grey(4, 6, 6, .2f, [](float x, float y) { return fraction(x * 2) < .008f || fraction(y * 2) < .008f ? .8f : 1; });
        case Layer::Asphalt: {
            Dice dice(50);
            // Speckles each pixel by itself, from a second Dice, over the broad patches of the
            // noise.
            return grey(5, 4, 3, .16f, [&](float, float) { return dice.between(.85f, 1.15f); });
        }
        case Layer::Grass: return grass();
        case Layer::Paving: return grey(7, 32, 4, .1f, paving);
        case Layer::Plank: return grey(11, 8, 5, .1f, plank);
        case Layer::Ripples: {
            // So strong a noise swings by up to .65 around ½, and clamping flattens its ends.
            Canvas canvas = grey(21, 6, 5, 2.6f, even);
            Dice   dice(22);
            auto   folds = noise(dice, size, 12, 4);
            for (size_t i = 0; i < folds.size(); i++) {
                // Without its sign, noise is least where it crosses 0, which draws dark creases.
                // From .5, a fold of 0 gives .38 and one of .25 gives .68; the .12 makes up for
                // the light added.
                float light = clamp01(canvas.pixels[i].r - .12f + 1.2f * std::abs(folds[i]));
                canvas.pixels[i] = {light, light, light, 1};
            }
            return canvas;
        }
        default: return grey(0, 8, 5, .1f, even);
    }
}
