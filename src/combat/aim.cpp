/*
 * Turns the middle of the camera picture into a world point to shoot at. byPicture lays a Line
 * along the view, keeps the exact point if it meets someone who may be hurt, and otherwise widens
 * the search step by step: opponents near the line, opponents close by, then others almost on the
 * line. Whoever is found is aimed at through Aim::at; if nobody is, the point the line met stands.
 */
#include "combat/aim.hpp"

#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

#include <algorithm>
#include <functional>

namespace {
/// Whoever stands between the lens and the shooter is not in the way: the line begins beside her.
struct Line {
    Object& shooter;
    Vec3    from, way;
    float   far;

    Line(const Object& shooter, const Camera& camera, float far) : shooter(const_cast<Object&>(shooter)), way(camera.object()->forward()), far(far) {
        Vec3 eye = camera.object()->position(), chest = shooter.position() + Up * Aim::Chest;
        // With the eye 4 m behind her chest along the view, the line starts 4 m ahead of the eye,
        // level with her. The clamp keeps it from starting behind the eye.
        from = eye + way * std::max(dot(chest - eye, way), 0.f);
    }
    static uint32_t bodies() {
        static const uint32_t layers = layerMask({"Player", "Enemy"});
        return layers;
    }
    RayHit meets() const {
        RayHit hit;
        // On a miss the object stays empty but the point is set to the far end, so callers can use
        // the point either way.
        if (!Physics::ray(from, way, &hit, far, QueryLayers, Triggers::Ignore, &shooter)) hit.point = from + way * far;
        return hit;
    }
    bool isFree(const Object& target) const {
        Vec3   chest = shooter.position() + Up * Aim::Chest, way = Aim::at(target) - chest;
        RayHit hit;
        // Free means that nothing lies between chest and target, or that the first thing hit is
        // part of the target.
        return !Physics::ray(chest, normalised(way), &hit, length(way), QueryLayers, Triggers::Ignore, &shooter) || hit.object->isBelow(&target);
    }
    /// The nearest one no farther from the line than that. The picture looks down on people, and they stand above its middle.
    Ref<Object> nearest(float aside, const std::function<bool(const Object&)>& fits) const {
        std::array<RayHit, 64> hits;
        // A downward view is levelled: (0, -0.6, 0.8) becomes (0, 0, 1). An upward one keeps its
        // slope.
        Vec3 level = normalised(Vec3{way.x, std::max(way.y, 0.f), way.z}), start = shooter.position() + Up * Aim::Chest;
        int  count = Physics::sphereAll(start, aside, level, hits, far, bodies(), Triggers::Ignore, &shooter);
        // The first hit that fits wins, so this relies on hits coming near to far.
        for (auto& hit : std::span(hits).first(static_cast<size_t>(count)))
            if (auto health = hit.object->inParents<Health>(); health && fits(*health->object()) && isFree(*health->object())) return health->object();
        return {};
    }
};

/// Whoever is on to her may stand at her side, as long as the picture shows them.
Ref<Object> closeBy(const Line& line, const std::function<bool(const Object&)>& fits) {
    constexpr float reach = 3, aside = .6f;            // metres; cosine of the way there and the picture's
    // Measured flat, so height does not count: 45 degrees aside gives 0.71 and passes, 60 gives
    // 0.5 and does not.
    std::array<Ref<Collider>, 32> found;
    Vec3  ahead = normalised(flat(line.way)), here = line.shooter.position();
    int   count = Physics::overlap(here + Up * Aim::Chest, reach, found, Line::bodies(), Triggers::Ignore, &line.shooter);
    Ref<Object> best;
    for (auto& one : std::span(found).first(static_cast<size_t>(count)))
        if (auto health = one->object()->inParents<Health>(); health && fits(*health->object()) && dot(normalised(flat(health->object()->position() - here)), ahead) > aside)
            if (!best || distance(health->object()->position(), here) < distance(best->position(), here)) best = health->object();
    return best;
}

bool fights(const Object& who, const Object& shooter) {
    auto mind = who.get<CharacterAI>();
    return who.tag() == "Enemy" || (mind && mind->GetAttacker() == &shooter);
}
}

Vec3 Aim::at(const Object& target) {
    auto body = target.get<CapsuleCollider>();
    // Without an enabled capsule, a point one Up above the position stands in.
    return body && body->enabled() ? body->bounds().middle() : target.position() + Up;
}

Vec3 Aim::byPicture(const Object& shooter, float far) {
    constexpr float opponents = 1.2f, others = 0.3f;   // metres from the middle
    auto camera = Camera::main();
    if (!camera) return shooter.position() + Up * Chest + shooter.forward() * far;
    Line line(shooter, *camera, far);
    auto hurtable = [&](const Object& who) { return !FairPlay::isSpared(who) && !FairPlay::follows(who, shooter); };
    auto shown = line.meets();
    if (auto health = shown.object ? shown.object->inParents<Health>() : nullptr; health && hurtable(*health->object())) return shown.point;
    auto opposes = [&](const Object& who) { return hurtable(who) && fights(who, shooter); };
    // The order is the priority: an opponent 1 m off the line is preferred to a bystander 0.2 m
    // off it.
    auto meant = line.nearest(opponents, opposes);
    if (!meant) meant = closeBy(line, opposes);
    if (!meant) meant = line.nearest(others, hurtable);
    return meant ? at(*meant) : shown.point;
}
