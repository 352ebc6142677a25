#include "things/placing.hpp"

#include "inventory/item_sub.hpp"
#include "looks/wearing.hpp"
#include "people/character_status.hpp"
#include "platform/content/records.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "things/fitting_rules.hpp"

#include <span>

using Words = FittingRules::Words;

static bool has(const Object& bone, std::initializer_list<const char*> words) {
    return std::any_of(words.begin(), words.end(), [&](const char* word) { return bone.name().find(word) != std::string::npos; });
}
bool isHandBone(const Object& bone) { return has(bone, {"Hand", "wrist", "foot_f"}); }
static bool isLeftSide(const Object& bone) { return has(bone, {"Left", "_L", ".L"}); }
static bool isSeat(const Object& holder) { return holder.layer() == layerNamed("Sit"); }

// ---- In a hand ----

/// The box round all that is seen of it, in its own axes.
static Bounds boxOf(Object& thing) {
    Bounds box;
    for (auto& shape : thing.allInChildren<Shape>()) {
        if (!shape->mesh || shape->mesh->bounds.empty()) continue;
        for (int corner = 0; corner < 8; corner++) {
            auto& own = shape->mesh->bounds;
            box.add(thing.toLocal(shape->object()->toWorld({(corner & 1 ? own.high : own.low).x, (corner & 2 ? own.high : own.low).y, (corner & 4 ? own.high : own.low).z})));
        }
    }
    return box;
}

/// "top back": which point of the box lies in the hand, its middle unless a side is named. "origin" is the thing's own.
static Vec3 pointOf(const Bounds& box, const std::string& words) {
    auto named = [&](const char* side) { return words.find(side) != std::string::npos; };
    if (named("origin") || box.empty()) return {};
    Vec3 at = box.middle();
    if (named("top")) at.y = box.high.y;
    if (named("foot")) at.y = box.low.y;
    if (named("back")) at.z = box.low.z;
    if (named("front")) at.z = box.high.z;
    if (named("left")) at.x = box.high.x;
    if (named("right")) at.x = box.low.x;
    return at;
}

/// Rules are meant for the right hand of somebody of 1.56 m; left ones are its mirror.
static void putInHand(Object& thing, const Object& hand, const Fit& fit) {
    constexpr float usualForearm = 0.209f;             // metres
    Vec3 at = fit.at * (0.01f * length(hand.localPosition()) / usualForearm), turn = fit.turn;
    if (isLeftSide(hand)) {
        at.x = -at.x;
        turn = {turn.x, -turn.y, -turn.z};
    }
    Quat turned = Quat::angles(turn);
    thing.setLocalPose(at - turned * (pointOf(boxOf(thing), fit.by) * thing.localScale()), turned);
}

// ---- On the table ----

/// How far below `from` this mesh begins, in metres.
static std::optional<float> depthOf(const Shape& shape, Vec3 from) {
    auto&  object = *shape.object();
    auto&  mesh = *shape.mesh;
    Vec3   start = object.toLocal(from), down = object.toLocal(from - Up) - start;
    std::optional<float> nearest;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        Vec3  a = mesh.vertices[mesh.indices[i]].at, b = mesh.vertices[mesh.indices[i + 1]].at - a, c = mesh.vertices[mesh.indices[i + 2]].at - a;
        Vec3  p = cross(down, c), away = start - a;
        float whole = dot(b, p);
        if (std::abs(whole) < 1e-9f) continue;
        Vec3  q = cross(away, b);
        float u = dot(away, p) / whole, v = dot(down, q) / whole, depth = dot(c, q) / whole;
        if (u >= 0 && v >= 0 && u + v <= 1 && depth > 0 && (!nearest || depth < *nearest)) nearest = depth;
    }
    return nearest;
}

/// Whatever players have built is furniture, too, but no dish stands on another.
static bool carriesDishes(const Object& solid) {
    auto item = solid.inParents<ItemSub>(true);
    if (!item) return true;
    bool built = item->object()->layer() == layerNamed("Props") || item->object()->layer() == layerNamed("PropsHitCamera");
    return built && item->type != ItemType::Eat && item->type != ItemType::Drink;
}

/// Furniture is solid as a box; where a dish can stand is told by what is seen of it.
static std::optional<float> tableUnder(Vec3 point, float floor) {
    constexpr float above = 1.35f, lowest = 0.2f;      // metres over the floor that a table may be high
    Vec3  from{point.x, floor + above, point.z};
    float depth = above - lowest;
    std::array<Ref<Collider>, 32> near;
    int count = Physics::overlap(from - Up * (above / 2), above / 2, near, QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider"}));
    for (auto& box : std::span(near).first(static_cast<size_t>(count))) {
        auto reach = box->bounds();
        bool holds = point.x > reach.low.x && point.x < reach.high.x && point.z > reach.low.z && point.z < reach.high.z;
        if (!holds || !carriesDishes(*box->object())) continue;
        for (auto& shape : box->object()->allInChildren<Shape>())
            if (auto here = shape->mesh ? depthOf(*shape, from) : std::nullopt) depth = std::min(depth, *here);
    }
    return depth < above - lowest ? std::optional(from.y - depth) : std::nullopt;
}

/// Where a dish stands whole: a sofa's table begins further away than a desk.
static std::optional<Vec3> placeOnTable(const Object& seat, Vec3 from) {
    constexpr float rim = 0.09f, near = 0.005f;        // metres: half a plate; how even a table is
    for (float further : {0.f, 0.1f, 0.2f, 0.35f, 0.5f}) {
        Vec3 at = seat.toWorld(from + Forward * further), edge = seat.toWorld(from + Forward * (further - rim));
        auto here = tableUnder(at, seat.position().y), there = here ? tableUnder(edge, seat.position().y) : std::nullopt;
        if (there && std::abs(*here - *there) < near) return Vec3{at.x, *here, at.z};
    }
    return {};
}

// ---- Wherever it hangs ----

static FittingRules& rules() {
    static FittingRules all("looks/held");
    return all;
}
static const ReadAtStart table([] { rules().fit({}); });

void placeThing(Object& thing, DeskObjType kind, int sex) {
    auto& holder = *thing.parent();
    bool  hand = isHandBone(holder), seat = isSeat(holder);
    if (!hand && !seat && wearAtItsPlace(thing)) return;
    auto found = [&](const char* on) {
        return rules().fit({{"kind", {enumName(kind)}}, {"on", {on}}, {"where", {holder.name()}}, {"who", wordsFor(holder.inParents<CharacterStatus>(true), sex)}});
    };
    Fit fit = found(hand ? "hand" : seat ? "seat" : "body");
    thing.setLocalScale(thing.localScale() * fit.size);
    if (auto item = thing.get<ItemSub>(); item && fit.by.find("uncovered") != std::string::npos) item->RemoveCover();
    if (hand) putInHand(thing, holder, fit);
    else if (seat) {
        auto table = placeOnTable(holder, fit.at * 0.01f);
        thing.setPose(table ? *table : holder.toWorld(found("lap").at * 0.01f), holder.rotation() * Quat::angles(fit.turn));
    }
    else thing.setLocalPose(fit.at * 0.01f, Quat::angles(fit.turn));
}
