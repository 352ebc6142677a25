/*
 * Draws a small figure of a person in a named pose, without needing a real character. One hidden
 * skeleton is shared by everything here: it is put to rest, given the pose's motions and updated
 * once, and then its bones are read. Drawing turns those bones into thick flat limbs sorted by
 * depth, which are kept per pose and scaled to the widget when painted. The same skeleton also
 * tells whether a pose lies down and where head and hips go during a motion.
 */
#include "editor/pose_figure.hpp"

#include "editor/edit_poses.hpp"
#include "people/body/lying.hpp"
#include "platform/animation.hpp"
#include "shapes/person_objects.hpp"

#include <algorithm>
#include <map>

static const Register<PoseFigure, Widget> type("PoseFigure", [](Fields<PoseFigure>& it) { it.field("pose", &PoseFigure::pose); });

// ---- Somebody who holds all poses, unseen ----

/// Where a pupil's bones lie with stretched arms: metres from their parent.
static const struct {
    Bone role;
    // Index into this same table, or -1 for the root. A parent must stand before its children,
    // since model() adds up positions in one pass: the chest ends up .088 + .134 = .222 above the
    // hips.
    int  parent;
    Vec3 from;
} joints[] = {
    {Bone::Hips, -1, {0, PoseFigure::HipsHeight, 0}},          {Bone::Spine, 0, {0, .088f, 0}},          {Bone::Chest, 1, {0, .134f, 0}},
    {Bone::UpperChest, 2, {0, .096f, 0}},     {Bone::Neck, 3, {0, .13f, -.012f}},       {Bone::Head, 4, {0, .049f, -.003f}},
    {Bone::LeftShoulder, 3, {-.025f, .102f, 0}}, {Bone::LeftArm, 6, {-.075f, -.01f, 0}}, {Bone::LeftForearm, 7, {-.234f, 0, 0}},
    {Bone::LeftHand, 8, {-.209f, 0, 0}},      {Bone::RightShoulder, 3, {.025f, .102f, 0}}, {Bone::RightArm, 10, {.075f, -.01f, 0}},
    {Bone::RightForearm, 11, {.234f, 0, 0}},  {Bone::RightHand, 12, {.209f, 0, 0}},     {Bone::LeftThigh, 0, {-.06f, -.02f, 0}},
    {Bone::LeftShin, 14, {0, -.358f, 0}},     {Bone::LeftFoot, 15, {0, -.332f, 0}},     {Bone::RightThigh, 0, {.06f, -.02f, 0}},
    {Bone::RightShin, 17, {0, -.358f, 0}},    {Bone::RightFoot, 18, {0, -.332f, 0}}};

// Builds the skeleton on first use and hands out the same one afterwards, so whatever a caller
// reads from it holds only until the next pose is put on.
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

/// What is drawn: thick lines from joint to joint, the nearest last.
constexpr float HeadSize = .38f;                       // metres, as people here are drawn

struct Limb {
    std::vector<Vec2> joints;                          // metres, y down, around the middle
    float thick, depth;
    bool  clothed;
};
struct Drawing {
    std::vector<Limb> limbs;
    Vec2              size;
};

static Ref<Animator> modelIn(const std::string& pose) {
    constexpr float moment = 0.4f;                     // of the motion
    auto body = model();
    // Bones keep what the last pose did to them, so those that the new motions don't move must be
    // put back first.
    body->restPose();
    auto [base, upper, rightArm, face] = EditPoses::PartsMoved(pose);
    body->play(base.empty() ? "Move.Idle" : base, Animator::Base, 0, moment);
    body->play(upper, Animator::UpperBody, 0, moment);
    body->play(rightArm, Animator::RightArm, 0, moment);
    // No time passes, but the motions just set are applied to the bones; without this the old
    // positions would be read.
    body->update(0);
    return body;
}

// Judged from the posed bones, not from the pose's name. The :: is needed because the member hides
// the free function.
bool PoseFigure::lies(const std::string& pose) { return ::lies(*modelIn(pose)->object()); }

std::vector<PoseFigure::Moment> PoseFigure::round(const std::string& base, const std::string& upper) {
    constexpr int moments = 8;
    static std::map<std::pair<std::string, std::string>, std::vector<Moment>> known;
    auto [found, fresh] = known.try_emplace({base, upper});
    // Runs only for a pair not seen before. The eight samples lie at 0, 0.125 and so on up to
    // 0.875 of the motion; the end itself is left out.
    for (int i = 0; fresh && i < moments; i++) {
        auto  body = model();
        float share = static_cast<float>(i) / moments;
        body->restPose();
        body->play(base.empty() ? "Move.Idle" : base, Animator::Base, 0, share);
        body->play(upper, Animator::UpperBody, 0, share);
        body->update(0);
        found->second.push_back({body->bone(Bone::Head)->position(), body->bone(Bone::Hips)->position()});
    }
    return found->second;
}

static Drawing draw(const std::string& pose) {
    constexpr float fromTheSide = 14;                  // degrees
    auto  body = modelIn(pose);
    Quat  view = Quat::angles(0, fromTheSide, 0);
    // Mirrors left and right and then turns the figure a little, so that limbs don't hide each
    // other as much as they would from straight ahead.
    auto  facing = [&](Vec3 at) { return view * Vec3{-at.x, at.y, at.z}; };             // they look at who looks at them
    auto  seen = [&](Bone role) { return facing(body->bone(role)->position()); };
    const struct { std::vector<Bone> bones; float thick; bool clothed; } lines[] = {
        {{Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot}, .15f, false},
        {{Bone::RightThigh, Bone::RightShin, Bone::RightFoot}, .15f, false},
        {{Bone::Hips, Bone::UpperChest}, .27f, true},
        {{Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand}, .12f, false},
        {{Bone::RightArm, Bone::RightForearm, Bone::RightHand}, .12f, false}};
    Drawing made;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    auto add = [&](const std::vector<Vec3>& joints, float thick, bool clothed) {
        Limb limb{{}, thick, 0, clothed};
        for (Vec3 at : joints) {
            limb.joints.push_back({at.x, -at.y});
            // Adds up to the mean depth of the joints, so a limb is sorted as a whole and not
            // piece by piece.
            limb.depth += at.z / static_cast<float>(joints.size());
            low = {std::min(low.x, at.x - thick / 2), std::min(low.y, -at.y - thick / 2)};
            high = {std::max(high.x, at.x + thick / 2), std::max(high.y, -at.y + thick / 2)};
        }
        made.limbs.push_back(std::move(limb));
    };
    for (auto& line : lines) {
        std::vector<Vec3> joints;
        for (Bone bone : line.bones) joints.push_back(seen(bone));
        add(joints, line.thick, line.clothed);
    }
    // The head is a limb with a single joint, .15 metres above its bone, which paint() draws as a
    // disc.
    add({facing(body->bone(Bone::Head)->toWorld(Up * .15f))}, HeadSize, false);
    Vec2 middle = (low + high) / 2;
    for (auto& limb : made.limbs)
        for (Vec2& joint : limb.joints) joint = joint - middle;
    // A lower limit keeps small figures small: one 0.8 metres tall counts as 1.2, so in a spot 120
    // units high it is drawn at 100 units a metre and not 150.
    made.size = {std::max(high.x - low.x, .9f), std::max(high.y - low.y, 1.2f)};       // who sits is no giant
    std::ranges::stable_sort(made.limbs, {}, &Limb::depth);
    return made;
}

// ---- On paper ----

void PoseFigure::paint(Painter& painter, const Spot& spot) {
    constexpr Colour ink{.137f, .267f, .243f, 1}, cloth{.91f, .38f, .48f, 1}, paper{1, 1, 1, 1};
    constexpr float  edge = 1.6f;                      // units of paper around each limb, so that one sees which lies before which
    if (pose.empty()) return;
    static std::map<std::string, Drawing> drawn;
    auto [found, fresh] = drawn.try_emplace(pose);
    // Posing the skeleton is done once per pose; later paints find the finished drawing.
    if (fresh) found->second = draw(pose);
    auto& figure = found->second;

    float scale = std::min(spot.size.x / figure.size.x, spot.size.y / figure.size.y);
    Vec2  middle = spot.size / 2;
    Frame own = painter.frame;
    auto  line = [&](Vec2 from, Vec2 to, float wide, Colour colour) {
        Vec2  way = (to - from) * scale;
        float away = length(way);
        // Moves the frame to the start and turns it along the line, so a plain box with round ends
        // will do. If both ends are the same, the length is 0 and a circle remains.
        painter.frame = {own.toScreen(middle + from * scale), own.scale, own.turn + degrees(std::atan2(way.y, way.x))};
        painter.box({-wide / 2, -wide / 2, away + wide, wide}, wide / 2, colour);
    };
    // Each limb gets its whole paper edge before its colour, so the edge cuts it off from limbs
    // behind but not between its own pieces. The inner loop runs at least once, for the head's
    // single joint.
    for (auto& limb : figure.limbs)
        for (bool inside : {false, true})
            for (size_t i = 0; i == 0 || i + 1 < limb.joints.size(); i++)
                line(limb.joints[i], limb.joints[std::min(i + 1, limb.joints.size() - 1)], limb.thick * scale + (inside ? 0 : 2 * edge),
                     !inside ? paper : limb.clothed ? cloth : ink);
    // Every line has changed the frame, so the caller's own is put back for whatever is painted
    // next.
    painter.frame = own;
}
