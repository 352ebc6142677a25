/*
 * Measures how near people's heads and hips come to each other, and refuses or corrects what
 * leaves too little room. figureOf gives one person's points over a round of motion, nearestTo
 * finds the smallest gap to those close by, and hasRoom and roomOf join it with the room for
 * lying. keepApart measures around a step and undoes it, while slideApart pushes somebody away a
 * little at a time.
 */
#include "editor/keep_apart.hpp"

#include "core/localize.hpp"
#include "editor/pose_figure.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/lying.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "town/town_messages.hpp"
#include "ui/button_setting.hpp"
#include "vehicles/vehicle_base_controller.hpp"

constexpr float HipsRoom = 0.4f;                       // metres from anybody's head or hips to somebody else's hips

// ---- Who is how near ----

static std::string playedBy(const Animator& body, int layer) { return body.blending(layer) ? body.next(layer).name : body.current(layer).name; }

// "hug Left" goes with "hug Right", but not with another "hug Left" or with the right half of a
// different pose.
static bool isOtherHalf(std::string one, const std::string& other) {
    for (auto& [side, opposite] : {std::pair{" Left", " Right"}, {" Right", " Left"}})
        if (one.ends_with(side)) return other == one.substr(0, one.size() - std::string_view(side).size()) + opposite;
    return false;
}

static bool belongTogether(const Object& one, const Object& other) {
    if (one.isBelow(&other) || other.isBelow(&one)) return true;
    auto ride = one.inParents<VehicleBaseController>(true);
    if (ride && other.isBelow(ride->object())) return true;
    return isOtherHalf(playedBy(*one.get<Animator>(), Animator::Base), playedBy(*other.get<Animator>(), Animator::Base));
}

/// Heads and hips in one round of what somebody plays: whoever bows is low only now and then.
static std::vector<PoseFigure::Moment> figureOf(const Object& who) {
    auto body = who.get<Animator>();
    if (!body || !body->isHuman()) return {};
    auto head = body->bone(Bone::Head), hips = body->bone(Bone::Hips);
    // A body whose animator is off stays as it is, so its bones as they stand are the only moment.
    if (!body->enabled()) return {{head->position(), hips->position()}};
    auto  rest = std::ranges::find(body->Rests, hips, &Animator::Rest::bone);
    // The figures are made for one height of hips; somebody whose hips rest at half of it gets a
    // figure half as large.
    float size = rest == body->Rests.end() ? 1 : rest->at.y / PoseFigure::HipsHeight;
    auto  round = PoseFigure::round(playedBy(*body, Animator::Base), playedBy(*body, Animator::UpperBody));
    for (auto& moment : round) moment = {who.toWorld(moment.head * size), who.toWorld(moment.hips * size)};
    return round;
}

struct Neighbour {
    // Starting at the limit means that wider gaps are not recorded, and then `away` stays zero.
    float gap = HipsRoom;                              // more counts as no more than that
    Vec3  away;                                        // from them
};

static Neighbour nearestTo(const Object& who) {
    constexpr float reach = 2.5f;
    Neighbour nearest;
    auto own = figureOf(who);
    for (auto& status : everybody()) {
        auto other = status ? status->object() : nullptr;
        if (own.empty() || !other || other == &who || !other->active() || distance(other->position(), who.position()) > reach) continue;
        auto theirs = figureOf(*other);
        if (theirs.empty() || belongTogether(who, *other)) continue;
        // Compares all moments of both rounds, whatever their timing. Hips count against hips and
        // heads; two heads may meet.
        for (auto& mine : own)
            for (auto& its : theirs)
                for (auto [a, b] : {std::pair{mine.hips, its.hips}, {mine.head, its.hips}, {mine.hips, its.head}})
                    if (float gap = distance(a, b); gap < nearest.gap) nearest = {gap, flat(who.position() - other->position())};
    }
    return nearest;
}

bool hasRoom(const Object& who) { return gapWhileLying(who) >= LyingRoom && nearestTo(who).gap >= HipsRoom; }

// ---- Moving ----

struct Room { float lying = LyingRoom, hips = HipsRoom; };

static Room roomOf(const Object& moved) {
    Room least;
    for (auto& who : moved.allInChildren<CharacterStatus>()) {
        least.lying = std::min(least.lying, gapWhileLying(*who->object()));
        least.hips = std::min(least.hips, nearestTo(*who->object()).gap);
    }
    return least;
}

bool keepApart(Object& moved, const std::function<void()>& step) {
    constexpr float same = 0.001f;                     // who is too near already may go away
    Room before = roomOf(moved);
    Vec3 at = moved.localPosition(), size = moved.localScale();
    Quat turn = moved.localRotation();
    step();
    Room after = roomOf(moved);
    // Compares with the state before, not with the limit: from a gap of 0.30, a step to 0.31 is
    // kept and one to 0.29 is undone.
    bool lies = after.lying <= before.lying - same;
    if (!lies && after.hips > before.hips - same) return true;
    // Only the object's own pose and scale are put back, so `step` must change nothing else.
    moved.setLocalPose(at, turn);
    moved.setLocalScale(size);
    sayThatRoomIsNeeded(lies);
    return false;
}

void slideApart(Object& who) {
    constexpr float stride = 0.03f;
    if (does<Sit>(who)) return;
    auto [gap, away] = nearestTo(who);
    // Goes 2 mm past the limit so that it ends clear of it: a gap of 0.39 moves by 0.012. Two
    // people on the very same spot have no direction between them, so this one goes to the right.
    if (gap < HipsRoom) who.move(normalised(away == Vec3{} ? who.right() : away) * std::min(stride, HipsRoom - gap + 0.002f));
}

void sayThatRoomIsNeeded(bool lies) {
    ButtonSetting::PlayButtonSoundBu();
    if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindMessage(lies ? "Lying needs room." : "Everybody needs room."), 3);
}
