#include "platform/picture/meadow_life.hpp"

#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"

/// One of them: where it is, which way it flies, and its own number from 0 to 1.
struct Flier {
    Vec3  at, ahead;
    float own, time, shown;
};
using Cards = std::vector<GrainCloud::Seen>;

static void firefly(const Flier& it, Vec3, Cards& into) {
    float light = it.shown * std::pow(.5f + .5f * std::sin(it.time * 1.3f + it.own * 90), .8f);
    into.push_back({Grain::Dot, it.at, {}, .8f, 0, 0, {.75f, 1, .30f, .42f * light}, GrainKind::Viewer, true});
    into.push_back({Grain::Dot, it.at, {}, .17f, 0, 0, {1, 1, .70f, light}, GrainKind::Viewer, true});
}

static void butterfly(const Flier& it, Vec3 eye, Cards& into) {
    static const Colour wings[] = {Colour::hex("#ffffff"), Colour::hex("#ffe56b"), Colour::hex("#9fd4ff"), Colour::hex("#ffb35c")};
    float open = .25f + .75f * std::abs(std::sin(it.time * 9 + it.own * 60)), size = .19f * it.shown;
    Vec3  side = normalised(cross(Up, it.at - eye));
    for (float way : {-1.f, 1.f})
        into.push_back({Grain::Petal, it.at + side * (way * .36f * size * open), Up + side * (way * .7f), size * .8f * open, size, 0, wings[static_cast<int>(it.own * 997) % 4], GrainKind::Viewer, false});
}

static void seed(const Flier& it, Vec3, Cards& into) {
    float light = it.shown * (.7f + .3f * std::sin(it.time * 2));
    into.push_back({Grain::Dot, it.at, {}, .26f, 0, 0, {1, .66f, .30f, .34f * light}, GrainKind::Viewer, true});
    into.push_back({Grain::Dot, it.at, {}, .055f, 0, 0, {1, .92f, .70f, light}, GrainKind::Viewer, true});
}

/// When they fly, how many of the tufts have one, how high at most, how far from the tuft and how quickly.
struct Kind {
    float from, to;                            // o'clock
    float share, high, far, quick;
    void (*draw)(const Flier&, Vec3 eye, Cards&);
};
static const Kind kinds[] = {
    {7, 16, .22f, 1.1f, 1.2f, .5f, butterfly},
    {16, 18.5f, .8f, 2.4f, 1, .25f, seed},
    {18.5f, 28.5f, 1, 1.5f, .8f, .3f, firefly},
};

void addMeadowLife(const std::vector<Vec3>& tufts, Vec3 eye, Cards& into) {
    constexpr float nearest = 3, farthest = 23;       // metres
    const TownWear& town = TownWear::now();
    if (town.wet > 0 || town.snowLies() > 0) return;
    const float hour = Surroundings::now().hour;
    for (auto& kind : kinds) {
        if (std::fmod(hour - kind.from + 24, 24) > kind.to - kind.from) continue;
        for (Vec3 tuft : tufts) {
            float own = diceAt({tuft.x, tuft.z, 5});
            if (own > kind.share) continue;
            own /= kind.share;
            float time = static_cast<float>(std::fmod(Time::now(), 3600)) + own * 700, way = time * kind.quick;
            Vec3  at = tuft + Up * (.35f + kind.high * own) + Vec3{std::sin(way), .25f * std::sin(way * 2.3f), std::cos(way * .83f)} * kind.far;
            float away = distance(at, eye), shown = clamp01(away - nearest) * clamp01((farthest - away) / 4);
            if (shown > 0) kind.draw({at, normalised(Vec3{std::cos(way), 0, -.83f * std::sin(way * .83f)}), own, time, shown}, eye, into);
        }
    }
}
