#include "platform/sight/grain_page.hpp"

// Each picture is a formula over x, y from -1 to 1, y up. Distances are below 0 inside a form; `ink` gives them a soft edge.

namespace {

struct Ink { float light = 1, cover = 0; };

float ink(float distance, float soft = .03f) { return clamp01(.5f - distance / soft); }
float disc(Vec2 p, Vec2 at, float r) { return length(p - at) - r; }
float oval(Vec2 p, Vec2 at, float w, float h) { return (length(Vec2{(p.x - at.x) / w, (p.y - at.y) / h}) - 1) * std::min(w, h); }

float line(Vec2 p, Vec2 a, Vec2 b, float thick) {
    Vec2  way = b - a, to = p - a;
    float share = clamp01((to.x * way.x + to.y * way.y) / (way.x * way.x + way.y * way.y));
    return length(to - way * share) - thick;
}

float strokes(Vec2 p, std::initializer_list<Vec2> corners, float thick) {
    float nearest = 9;
    for (auto* at = corners.begin(); at + 1 != corners.end(); at++) nearest = std::min(nearest, line(p, at[0], at[1], thick));
    return nearest;
}

/// A star's outline goes in and out between two radii.
float star(Vec2 p, int points, float outer, float inner, float turn = 90) {
    float slice = Pi / static_cast<float>(points), angle = std::atan2(p.y, p.x) - radians(turn);
    float within = std::abs(std::remainder(angle, 2 * slice)) / slice;
    return length(p) - lerp(outer, inner, within);
}

/// A drop hangs from its tip.
float drop(Vec2 p, float fat) {
    float share = clamp01((p.y + .9f) / 1.8f), width = fat * std::sqrt(std::max(0.f, share * 4 * (1 - share))) * (1 - share * .72f) * 1.5f;
    return std::max(std::abs(p.x) - width, std::abs(p.y) - .9f);
}

float heart(Vec2 p) {
    p = {std::abs(p.x) / .8f, (p.y + .1f) / .8f};
    float curve = p.y - .62f * std::sqrt(p.x);
    return (length(Vec2{p.x, curve * 1.05f}) - .92f) * .7f;
}

Ink face(Vec2 p, bool angry) {
    float side = std::abs(p.x), eyes = angry ? std::min(disc({side, p.y}, {.3f, .08f}, .09f), line({side, p.y}, {.14f, .2f}, {.46f, .38f}, .05f))
                                             : std::max(std::abs(length(Vec2{side - .32f, p.y - .1f}) - .15f) - .05f, .1f - p.y);
    float mouth = angry ? strokes(p, {{-.34f, -.42f}, {-.1f, -.3f}, {.12f, -.42f}, {.34f, -.3f}}, .05f)
                        : std::max(std::abs(length(Vec2{p.x, p.y + .02f}) - .5f) - .06f, p.y + .2f);
    return {1 - .8f * ink(std::min(eyes, mouth)), ink(disc(p, {}, .92f))};
}

Ink puff(Vec2 p) {
    float cover = 0, light = 0;
    for (auto [x, y, r] : {std::array{-.35f, -.1f, .5f}, {.35f, -.15f, .48f}, {.05f, .28f, .52f}, {0.f, -.3f, .45f}}) {
        float near = clamp01(1.15f - length(p - Vec2{x, y}) / r);
        cover = std::max(cover, near);
        light = std::max(light, near * (.8f + .25f * (p.y - y - p.x + x)));
    }
    return {.72f + .28f * clamp01(light * 1.4f), clamp01(cover * 1.6f)};
}

Ink glow(float distance, float sharp) { return {1, std::pow(clamp01(1 - distance), sharp)}; }

Ink painted(Grain grain, Vec2 p) {
    float r = length(p), side = std::abs(p.x);
    switch (grain) {
    case Grain::Dot: return glow(r, 2);
    case Grain::Puff: return puff(p);
    case Grain::Ball: return {1, ink(r - .95f) * (.18f + .82f * std::pow(r, 5.f))};
    case Grain::Ring: return {1, ink(std::abs(r - .84f) - .07f, .08f)};
    case Grain::Star: return {1, ink(star(p, 5, .95f, .42f))};
    case Grain::Spark: return {1, std::max(ink(star(p, 4, .95f, .1f), .12f), std::pow(clamp01(1 - r * 1.6f), 2.f))};
    case Grain::Heart: return {1 + .0f * r - .25f * clamp01(-p.y), ink(heart(p))};
    case Grain::Flame: return {.75f + .25f * clamp01(.4f - p.y), ink(drop(p, .72f), .35f)};
    case Grain::Drop: return {.8f + .2f * ink(disc(p, {-.18f, -.4f}, .1f)), ink(drop(p, .7f)) * .9f};
    case Grain::Streak: return {1, clamp01(1 - side * 1.1f) * clamp01(1 - std::abs(p.y)) * 1.2f};
    case Grain::Petal: return {.85f + .15f * p.y, ink(std::max(oval(p, {}, .62f, .92f), -disc(p, {0, 1.05f}, .3f)))};
    case Grain::Flake: return {1, std::max(glow(r, 1.4f).cover, .0f)};
    case Grain::Flower: {
        float angle = std::remainder(std::atan2(p.y, p.x) - radians(90), 2 * Pi / 5);
        Vec2  turned{r * std::cos(angle), r * std::sin(angle)};
        return {1 - .35f * ink(r - .24f), ink(std::min(disc(turned, {.56f, 0}, .36f), r - .4f))};
    }
    case Grain::Note: return {1, ink(std::min({oval(p, {-.3f, -.62f}, .3f, .22f), line(p, {-.04f, -.6f}, {-.04f, .8f}, .06f), line(p, {-.04f, .8f}, {.42f, .34f}, .09f)}))};
    case Grain::Coin: return {r > .78f ? 1 : .78f + .22f * ink(line(p, {0, -.4f}, {0, .4f}, .1f)), ink(r - .95f)};
    case Grain::Splinter: return {1, ink(std::max({-p.y - .7f, p.y * .5f + p.x * .9f - .4f, p.y * .4f - p.x * .9f - .3f}))};
    case Grain::Arrow: return {1, ink(std::min(std::max(side - .3f, std::abs(p.y + .35f) - .5f), std::max(side * .8f + p.y - .92f, -p.y)))};
    case Grain::Anger: return {1, ink(strokes({side, std::abs(p.y)}, {{.2f, .85f}, {.26f, .42f}, {.42f, .26f}, {.85f, .2f}}, .1f))};
    case Grain::Smile: return face(p, false);
    case Grain::Angry: return face(p, true);
    case Grain::Z: return {1, ink(strokes(p, {{-.6f, .7f}, {.6f, .7f}, {-.6f, -.7f}, {.6f, -.7f}}, .14f))};
    case Grain::Blush: {
        float strokesAt = std::min({line(p, {-.42f, -.22f}, {-.26f, .2f}, .04f), line(p, {-.08f, -.22f}, {.08f, .2f}, .04f), line(p, {.26f, -.22f}, {.42f, .2f}, .04f)});
        return {1 - .3f * ink(strokesAt), clamp01(1.4f - 1.4f * length(Vec2{p.x, p.y * 1.6f})) * .8f};
    }
    case Grain::Tongue: return {1 - .25f * ink(line(p, {0, -.5f}, {0, .7f}, .03f), .08f), ink(std::max(std::min(disc(p, {0, -.35f}, .55f), std::max(side - .55f, -p.y - .35f)), p.y - .9f))};
    case Grain::Spot: {
        float ragged = .5f + .05f * std::sin(std::atan2(p.y, p.x) * 9) + .03f * std::sin(std::atan2(p.y, p.x) * 23);
        float cracks = std::min({line(p, {0, 0}, {.9f, .3f}, .015f), line(p, {0, 0}, {-.5f, .8f}, .015f), line(p, {0, 0}, {-.8f, -.4f}, .015f), line(p, {0, 0}, {.3f, -.9f}, .015f)});
        return {r < .3f ? .6f : 1, std::max(ink(r - ragged, .12f), ink(cracks))};
    }
    case Grain::Blade: return {1 - .5f * ink(r - .16f) - .2f * ink(std::abs(p.x * p.y) - .004f, .02f), ink(star(p, 4, .95f, .2f))};
    case Grain::Veil: return {1 - .35f * ink(std::abs(std::remainder(p.x, .28f)) - .012f), clamp01(.55f + .5f * p.y) * ink(side - .95f, .1f)};
    case Grain::Tears: return {.85f + .15f * std::sin(p.y * 9), ink(std::abs(side - .5f) - .12f, .08f) * ink(std::abs(p.y) - .95f)};
    case Grain::Beam: {
        float along = (p.y + 1) / 2, wide = .08f + .85f * (1 - along);
        return {1, clamp01(1 - side / wide) * (.25f + .75f * along)};
    }
    case Grain::Bolt: return {1, std::max(ink(strokes(p, {{-.1f, .95f}, {.25f, .35f}, {-.2f, .1f}, {.15f, -.45f}, {-.1f, -.95f}}, .05f), .12f), 0.f)};
    case Grain::Disc: return {1, ink(r - .95f)};
    case Grain::Triangle: return {1, ink(std::max(side * 1.1f + p.y * .6f - .55f, -p.y - .75f))};
    case Grain::Glare: return {1, std::max(clamp01(1 - r * 2.2f), std::max(clamp01(1 - side) * clamp01(1 - std::abs(p.y) * 14), clamp01(1 - std::abs(p.y)) * clamp01(1 - side * 14)))};
    case Grain::Count: break;
    }
    return {};
}

}

std::vector<uint8_t> GrainPage::paint() {
    std::vector<uint8_t> page(static_cast<size_t>(Width * Height) * 2);
    for (int i = 0; i < static_cast<int>(Grain::Count); i++)
        for (int y = 0; y < Cell; y++)
            for (int x = 0; x < Cell; x++) {
                // A clear rim keeps neighbours apart.
                Vec2  p{(static_cast<float>(x) + .5f - Cell / 2) / (Cell / 2 - 3), (Cell / 2 - static_cast<float>(y) - .5f) / (Cell / 2 - 3)};
                Ink   made = std::max(std::abs(p.x), std::abs(p.y)) > 1 ? Ink{} : painted(static_cast<Grain>(i), p);
                auto* texel = &page[static_cast<size_t>((i / Across * Cell + y) * Width + i % Across * Cell + x) * 2];
                texel[0] = static_cast<uint8_t>(clamp01(made.light) * 255);
                texel[1] = static_cast<uint8_t>(clamp01(made.cover) * 255);
            }
    return page;
}
