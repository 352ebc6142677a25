#include "platform/sight/grains.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/single_grain.hpp"
#include "platform/world.hpp"

constexpr size_t Most = 3000;
constexpr float  Gravity = 9.81f;

// An own source: what is drawn must not change the day.
float GrainCloud::chance() {
    seed_ = seed_ * 1664525 + 1013904223;
    return static_cast<float>(seed_ >> 8) / 16777216.f;
}

static float sizeOf(const Particles& effect) { return effect.size * std::abs(effect.object()->scale().y); }

// ---- Given off ----

// What was let go one by one, until whoever draws takes it.
struct Singles {
    Ref<Particles>           effect;
    std::vector<SingleGrain> fresh;
};
static std::vector<Singles> singles;

void emit(Particles& effect, const SingleGrain& grain) {
    constexpr size_t unseen = 64;              // more than that is due in no frame
    if (!effect.playing()) effect.play();
    std::erase_if(singles, [](auto& one) { return !one.effect; });
    auto mine = std::find_if(singles.begin(), singles.end(), [&](auto& one) { return one.effect == &effect; });
    if (mine == singles.end()) mine = singles.insert(mine, {&effect, {}});
    if (mine->fresh.size() < unseen) mine->fresh.push_back(grain);
}

void GrainCloud::update(const Particles& effect, Vec3 camera) {
    const Effect* described = effect.described();
    if (!described) return;
    double now = Time::now();
    if (played_ != effect.played_) {
        played_ = effect.played_;
        seed_ = seed_ ? seed_ : effect.object()->id() * 747796405 + 1;
        until_ = effect.begin_;
        owed_.assign(described->kinds.size(), 0);
    }
    if (effect.begin_ < 0) all_.clear();
    std::erase_if(all_, [&](const One& one) { return one.life > 0 ? now > one.born + one.life : effect.end_ >= 0 || !effect.playing(); });

    double stops = effect.end_ >= 0 ? effect.end_ : effect.loop || described->seconds <= 0 ? now : effect.begin_ + described->seconds;
    double from = std::max(until_, now - std::max(described->longestLife(), .1f)), to = std::min(now, stops);
    for (size_t i = 0; effect.begin_ >= 0 && i < described->kinds.size(); i++) {
        const GrainKind& kind = described->kinds[i];
        double           round = effect.loop && described->seconds > 0 ? described->seconds : 0;    // a loop bursts again and again
        double           begin = effect.begin_ + kind.after;
        if (round > 0) begin += std::floor(std::max(0., to - begin) / round) * round;
        int bursts = until_ <= begin && begin <= to ? static_cast<int>(std::lround(static_cast<float>(kind.burst) * std::min(effect.rate, 1.f))) : 0;
        for (int k = 0; k < bursts; k++) give(effect, static_cast<int>(i), begin, camera);

        double first = std::max(from, begin), last = kind.during > 0 ? std::min(to, begin + kind.during) : to;
        if (last <= first || kind.rate <= 0) continue;
        float rate = kind.rate * effect.rate;
        owed_[i] += rate * static_cast<float>(last - first);
        for (; owed_[i] >= 1 && all_.size() < Most; owed_[i]--) give(effect, static_cast<int>(i), last - (owed_[i] - 1) / std::max(rate, .001f), camera);
    }
    until_ = std::nextafter(now, now + 1);
    takeSingles(effect);
}

GrainCloud::One GrainCloud::born(const GrainKind& kind, int index, double when) {
    return {index, when, between(kind.life.x, kind.life.y), between(kind.size.x, kind.size.y), kind.turn + between(-kind.tilt, kind.tilt), between(-kind.spin, kind.spin), chance(), {}, {}, {}};
}

void GrainCloud::takeSingles(const Particles& effect) {
    auto mine = std::find_if(singles.begin(), singles.end(), [&](auto& one) { return one.effect == &effect; });
    if (mine == singles.end()) return;
    for (auto& single : std::exchange(mine->fresh, {})) {
        One one = born(effect.described()->kinds[0], 0, Time::now());
        one.life *= single.life;
        one.size *= single.size;
        one.from = single.at;
        one.velocity = single.velocity;
        one.colour = single.colour;
        all_.push_back(one);
    }
}

/// The first roof, head or ground that lies in the way of what comes out of the clouds.
static RayHit whereItLands(Vec3 at, Vec3 flight) {
    constexpr float clouds = 70;               // metres above: more than any roof
    Vec3   way = flight.y < -.5f ? flight / -flight.y : -Up;
    RayHit hit;
    if (!Physics::ray(at - way * clouds, normalised(way), &hit, 2 * clouds * length(way))) hit.point.y = -1e30f;
    return hit;
}

void GrainCloud::give(const Particles& effect, int index, double when, Vec3 camera) {
    const GrainKind& kind = effect.described()->kinds[static_cast<size_t>(index)];
    One one = born(kind, index, when);

    bool  flatRoom = kind.from == GrainKind::Circle || kind.from == GrainKind::Edge;
    Vec3  out = normalised(Vec3{between(-1, 1), flatRoom ? 0 : between(-1, 1), between(-1, 1)});
    float far = kind.from == GrainKind::Edge ? 1 : std::sqrt(chance());
    if (kind.from == GrainKind::Box) one.from = Vec3{between(-1, 1), between(-1, 1), between(-1, 1)} * kind.room;
    else one.from = out * kind.room * far;
    one.velocity = kind.fly * (1 + between(-kind.vary, kind.vary)) + out * (kind.out * (1 + between(-kind.vary, kind.vary)));
    one.velocity = one.velocity * effect.speed;
    one.from += kind.at;
    if (kind.held) {
        all_.push_back(one);
        return;
    }
    auto [at, turn] = effect.object()->drawn();
    float size = sizeOf(effect);
    one.from = kind.aroundCamera ? camera + one.from : at + turn * (one.from * size);
    one.velocity = kind.aroundCamera ? one.velocity : turn * (one.velocity * size);
    if (kind.aroundCamera) {
        constexpr float lens = 1.8f;           // metres: a drop as near would be a bar across the picture
        if (kind.streak > 0 && distance(flat(one.from), flat(camera)) < lens) return;
        RayHit met = whereItLands(one.from, one.velocity);
        one.ground = met.point.y;
        if (kind.facing == GrainKind::Ground) {          // rings in puddles
            static const uint32_t puddles = layerMask({"Ground", "Road", "Stairs"});
            if (!met.object || !(puddles >> met.object->layer() & 1)) return;
            one.from.y = one.ground += .02f;
        }
    }
    all_.push_back(one);
}

// ---- Flying ----

static Colour blended(const std::vector<Colour>& colours, float share) {
    float at = share * static_cast<float>(colours.size() - 1);
    auto  first = std::min(static_cast<size_t>(at), colours.size() - 1);
    return lerp(colours[first], colours[std::min(first + 1, colours.size() - 1)], at - static_cast<float>(first));
}

/// An effect that is dyed keeps its light and dark.
static Colour dyed(Colour own, Colour dye) {
    if (dye.r == 1 && dye.g == 1 && dye.b == 1) return own * dye;
    float bright = std::max({own.r, own.g, own.b});
    return {dye.r * bright, dye.g * bright, dye.b * bright, own.a * dye.a};
}

void GrainCloud::look(const Particles& effect, std::vector<Seen>& into) const {
    const Effect* described = effect.described();
    if (!described || effect.begin_ < 0) return;
    auto [objectAt, objectTurn] = effect.object()->drawn();
    float scale = sizeOf(effect);
    for (const One& one : all_) {
        const GrainKind& kind = described->kinds[static_cast<size_t>(one.kind)];
        float age = static_cast<float>(Time::now() - one.born), share = one.life > 0 ? age / one.life : 0, own = kind.held ? 1 : scale;
        if (age < 0 || share > 1) continue;

        float flown = kind.drag > 0 ? (1 - std::exp(-kind.drag * age)) / kind.drag : age, pull = kind.pull * own + effect.weight * Gravity;
        Vec3  at = one.from + one.velocity * flown - Up * (pull * age * age / 2), velocity = one.velocity * std::exp(-kind.drag * age) - Up * (pull * age);
        if (at.y < one.ground) continue;
        float wave = std::sin((age + one.phase * 2) * Pi) * kind.sway * own;
        at += Vec3{wave, std::sin(age * Pi) * kind.bob * own, wave * (one.phase - .5f)};
        if (kind.circle != 0) {
            Vec3 middle = kind.held || kind.aroundCamera ? Vec3{} : objectAt;
            at = middle + Quat::angles(0, kind.circle * age, 0) * (at - middle);
        }
        if (kind.held) {
            at = objectAt + objectTurn * (at * scale);
            velocity = objectTurn * (velocity * scale);
        }

        Colour colour = dyed(dyed(blended(kind.colours, share), effect.colour), one.colour);
        if (one.life > 0) colour.a *= clamp01(share / std::max(kind.fade.x, .001f)) * clamp01((1 - share) / std::max(kind.fade.y, .001f));
        float size = one.size * scale * (1 + (kind.grow - 1) * share) * (1 + kind.pulse.y * std::sin(age * kind.pulse.x * 2 * Pi));
        float turn = one.turn + one.spin * age;
        if (kind.held && kind.facing == GrainKind::Ground) turn -= objectTurn.angles().y;          // a sign on a map points ahead
        into.push_back({kind.picture, at, kind.facing == GrainKind::Front ? objectTurn * Forward : velocity, size, kind.streak * size, turn, colour, kind.facing, kind.glow});
    }
}
