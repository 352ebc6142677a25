/*
 * Draws a pose, given by its name, as a small figure of rounded lines. One hidden skeleton, built
 * at first need, is put into the pose; its joints are then read, flattened to two dimensions and
 * centred. The resulting Drawing is in metres and kept by pose name, so painting only has to fit
 * it into its spot. Skeleton and kept drawings are shared by all figures without a lock, so
 * painting has to stay on one thread.
 */
#include "posemode/pose_figure.hpp"

#include "platform/animation.hpp"
#include "platform/shapes/person.hpp"
#include "posemode/edit_poses.hpp"

#include <algorithm>
#include <map>

static const Register<PoseFigure, Widget> type("PoseFigure", [](Fields<PoseFigure>& it) { it.field("pose", &PoseFigure::pose); });

// ---- Somebody who holds all poses, unseen ----

/// Where a pupil's bones lie with stretched arms: metres from their parent.
static const struct {
    Bone role;
    // Index of the parent's row in this same table, -1 for the root. A parent has to stand above
    // its children, because model() looks up its finished position while adding the child: Hips at
    // .761 and Spine .088 higher give .849, and Chest another .134 higher gives .983.
    int  parent;
    Vec3 from;
} joints[] = {
    {Bone::Hips, -1, {0, .761f, 0}},          {Bone::Spine, 0, {0, .088f, 0}},          {Bone::Chest, 1, {0, .134f, 0}},
    {Bone::UpperChest, 2, {0, .096f, 0}},     {Bone::Neck, 3, {0, .13f, -.012f}},       {Bone::Head, 4, {0, .049f, -.003f}},
    {Bone::LeftShoulder, 3, {-.025f, .102f, 0}}, {Bone::LeftArm, 6, {-.075f, -.01f, 0}}, {Bone::LeftForearm, 7, {-.234f, 0, 0}},
    {Bone::LeftHand, 8, {-.209f, 0, 0}},      {Bone::RightShoulder, 3, {.025f, .102f, 0}}, {Bone::RightArm, 10, {.075f, -.01f, 0}},
    {Bone::RightForearm, 11, {.234f, 0, 0}},  {Bone::RightHand, 12, {.209f, 0, 0}},     {Bone::LeftThigh, 0, {-.06f, -.02f, 0}},
    {Bone::LeftShin, 14, {0, -.358f, 0}},     {Bone::LeftFoot, 15, {0, -.332f, 0}},     {Bone::RightThigh, 0, {.06f, -.02f, 0}},
    {Bone::RightShin, 17, {0, -.358f, 0}},    {Bone::RightFoot, 18, {0, -.332f, 0}}};

// The same body is returned each time and takes one pose after another, so its bones hold a pose
// only until the next draw().
static Ref<Animator> model() {
    static Ref<Animator> known;
    if (known) return known;
    Person person;
    for (auto& joint : joints)
        person.bones.push_back({boneName(joint.role), joint.parent, joint.from + (joint.parent < 0 ? Vec3{} : person.bones[static_cast<size_t>(joint.parent)].at)});
    auto body = makeObject("Pose model");
    makeSkeleton(person, body);
    known = body->add<Animator>();
    known->UpdateWhenUnseen = true;
    known->setEnabled(false);                          // it only moves when it is asked to
    return known;
}

/// What is drawn: a thick line from joint to joint, the nearest last.
constexpr float HeadSize = .38f;                       // as people here are drawn

struct Limb {
    Vec2  from, to;                                    // metres, y down, around the middle
    // Depth is the sum of both ends' z and not their mean, so a difference of .05 here is .025 m
    // between the middles of two limbs.
    float thick, depth;
};
struct Drawing {
    std::vector<Limb> limbs;
    Vec2 head, size;
};

static Drawing draw(const std::string& pose) {
    constexpr float moment = 0.4f, fromTheSide = 14;   // of the motion; degrees
    auto body = model();
    // The body still stands in the pose drawn before; bones that the new motions leave alone would
    // otherwise keep it.
    body->restPose();
    auto [base, upper, rightArm, face] = EditPoses::PartsMoved(pose);
    // A pose may move only the upper body or an arm, and then the base layer gets the idle motion,
    // so that the legs have one too.
    body->play(base.empty() ? "Move.Idle" : base, Animator::Base, 0, moment);
    body->play(upper, Animator::UpperBody, 0, moment);
    body->play(rightArm, Animator::RightArm, 0, moment);
    // A step of no length: it brings the bones to the moment asked for without letting time run
    // on. Bones may be read only after it.
    body->update(0);

    Quat  view = Quat::angles(0, fromTheSide, 0);
    // Mirrored first and turned afterwards; the other way round, the figure would be seen from the
    // opposite side.
    auto  facing = [&](Vec3 at) { return view * Vec3{-at.x, at.y, at.z}; };             // they look at who looks at them
    auto  seen = [&](Bone role) { return facing(body->bone(role)->position()); };
    const struct { Bone from, to; float thick; } lines[] = {
        {Bone::LeftThigh, Bone::LeftShin, .16f},     {Bone::LeftShin, Bone::LeftFoot, .13f},    {Bone::RightThigh, Bone::RightShin, .16f},
        {Bone::RightShin, Bone::RightFoot, .13f},    {Bone::Hips, Bone::UpperChest, .28f},      {Bone::LeftArm, Bone::LeftForearm, .12f},
        {Bone::LeftForearm, Bone::LeftHand, .11f},   {Bone::RightArm, Bone::RightForearm, .12f}, {Bone::RightForearm, Bone::RightHand, .11f}};
    Drawing made;
    // Low starts huge and high hugely negative, so the first point replaces both.
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    auto reach = [&](Vec2 at, float by) {
        low = {std::min(low.x, at.x - by), std::min(low.y, at.y - by)};
        high = {std::max(high.x, at.x + by), std::max(high.y, at.y + by)};
    };
    for (auto& line : lines) {
        Vec3 a = seen(line.from), b = seen(line.to);
        made.limbs.push_back({{a.x, -a.y}, {b.x, -b.y}, line.thick, a.z + b.z});
        reach({a.x, -a.y}, line.thick / 2);
        reach({b.x, -b.y}, line.thick / 2);
    }
    // The head's joint lies at its lower end. The middle of the disc is taken .15 m up along the
    // head's own axis, so it follows when the head nods or tilts.
    Vec3 head = facing(body->bone(Bone::Head)->toWorld(Up * .15f));
    made.head = {head.x, -head.y};
    reach(made.head, HeadSize / 2);
    Vec2 middle = (low + high) / 2;
    for (auto& limb : made.limbs) {
        limb.from = limb.from - middle;
        limb.to = limb.to - middle;
    }
    made.head = made.head - middle;
    // Keeps small figures from being blown up. One .7 m wide and .9 m high counts as .9 by 1.2, so
    // in a spot of 120 by 120 it is drawn at 100 to the metre and not at 133.
    made.size = {std::max(high.x - low.x, .9f), std::max(high.y - low.y, 1.2f)};       // who sits is no giant
    // Ascending, so the limb with the greatest depth is painted last and covers the others. Equal
    // depths keep the order of the table above.
    std::ranges::stable_sort(made.limbs, {}, &Limb::depth);
    return made;
}

// ---- On paper ----

void PoseFigure::paint(Painter& painter, const Spot& spot) {
    constexpr Colour near{.137f, .267f, .243f, 1}, far{.47f, .58f, .55f, 1};
    if (pose.empty()) return;
    static std::map<std::string, Drawing> drawn;
    // try_emplace tells whether the name is new, so the costly posing happens once for each name
    // and later paints reuse the drawing.
    auto [found, fresh] = drawn.try_emplace(pose);
    if (fresh) found->second = draw(pose);
    auto& figure = found->second;

    float scale = std::min(spot.size.x / figure.size.x, spot.size.y / figure.size.y);
    Vec2  middle = spot.size / 2;
    Frame own = painter.frame;
    auto  round = [&](Vec2 from, Vec2 to, float thick, Colour colour) {
        Vec2  way = (to - from) * scale;
        float wide = thick * scale, away = length(way);
        // Built from the frame saved at the start and not from the current one, or the turns of
        // the limbs would add up. The saved frame is put back at the end for whoever paints next.
        painter.frame = {own.toScreen(middle + from * scale), own.scale, own.turn + degrees(std::atan2(way.y, way.x))};
        // Starts half a thickness before the joint and ends as far behind the other, with corners
        // of that radius, so the ends are round. At 100 to the metre, a line .16 thick between
        // joints .36 apart becomes a box from -8 to 44. With both ends alike, as for the head, a
        // circle is left.
        painter.box({-wide / 2, -wide / 2, away + wide, wide}, wide / 2, colour);
    };
    // The thickest line is the trunk, .28. Limbs clearly behind it get the paler colour, so
    // changing the thicknesses can change what the others are measured against.
    auto  bodyDepth = std::ranges::max(figure.limbs, {}, &Limb::thick).depth;
    for (auto& limb : figure.limbs) round(limb.from, limb.to, limb.thick, limb.depth < bodyDepth - .05f ? far : near);
    round(figure.head, figure.head, HeadSize, near);
    painter.frame = own;
}
