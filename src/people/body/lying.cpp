#include "people/body/lying.hpp"

#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"

#include <array>
#include <optional>

/// A body as a line from the head to the feet.
using Line = std::array<Vec3, 5>;

static Line lineAt(Vec3 hips, Vec3 feet) {
    Line line;
    for (size_t i = 0; i < line.size(); i++) line[i] = hips + feet * (-0.6f + 0.35f * static_cast<float>(i));
    return line;
}

/// Who sleeps lies as its place does: out of view nobody moves the bones, and the knocked out need a moment to stretch out.
static std::optional<Line> lineOf(const Object& who) {
    auto limp = who.get<RagdollGenerater>();
    if (does<Sleep>(who) || (limp && limp->isRagDoll && limp->isRagDollDestroy)) return lineAt(who.position(), who.forward());
    auto body = who.get<Animator>();
    if (!body || !body->isHuman()) return {};
    auto at = [&](Bone bone) { return body->bone(bone)->position(); };
    return Line{at(Bone::Head), at(Bone::Chest), at(Bone::Hips), lerp(at(Bone::LeftShin), at(Bone::RightShin), .5f), lerp(at(Bone::LeftFoot), at(Bone::RightFoot), .5f)};
}

/// The trunk is nearly level, and whoever bows still stands.
static bool isFlat(const Line& body) {
    constexpr float slope = 0.5f, kneeling = 0.5f;     // of the trunk's length; metres
    auto& [head, chest, hips, knees, feet] = body;
    return std::abs(head.y - hips.y) < slope * distance(head, hips) && hips.y - feet.y < kneeling;
}

static float between(const Line& one, const Line& other) {
    float least = distance(one[0], other[0]);
    for (Vec3 a : one)
        for (Vec3 b : other) least = std::min(least, distance(a, b));
    return least;
}

template<class Does> static void forNeighbours(Vec3 at, const Object& except, Does does) {
    constexpr float reach = 2.5f;                      // metres: two who lie head to head
    for (auto& one : everybody()) {
        if (!one || !one->object()->active()) continue;
        auto& body = *one->object();
        if (&body == &except || distance(body.position(), at) > reach) continue;
        if (auto line = lineOf(body)) does(body, *line);
    }
}

bool lies(const Object& who) {
    auto line = lineOf(who);
    return line && isFlat(*line);
}

float gapWhileLying(const Object& who) {
    float least = 100;
    auto  own = lineOf(who);
    if (!own) return least;
    bool lying = isFlat(*own);
    forNeighbours(who.position(), who, [&](const Object&, const Line& other) {
        if (lying || isFlat(other)) least = std::min(least, between(*own, other));
    });
    return least;
}

bool someoneLiesAt(Vec3 hips, Vec3 feet, const Object& except, bool orStands) {
    bool taken = false;
    auto own = lineAt(hips, feet);
    forNeighbours(hips, except, [&](const Object& who, const Line& other) {
        taken |= (orStands || isFlat(other) || ::does<Sit>(who)) && between(own, other) < LyingRoom;
    });
    return taken;
}

bool someoneLiesOn(const Object& seat, const Object& except) {
    constexpr float lap = 0.45f;                       // metres above the floor
    bool taken = false;
    forNeighbours(seat.position(), except, [&](const Object&, const Line& other) {
        for (Vec3 part : other) taken |= isFlat(other) && distance(part, seat.position() + Up * lap) < LyingRoom;
    });
    return taken;
}
