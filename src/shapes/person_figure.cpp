/*
 * Turns a person's sex, age, height and build into heights, girths, limb lengths and joint
 * positions, with the arms hanging as they do for dressing. The constructor works everything out
 * once, later measures building on earlier ones, and the other methods read the results to convert
 * garment marks, to give the trunk's outline and bone weights, and to describe the bones as
 * dressed or stretched sideways. Bone table, Joint values and joints array share one order and
 * have to change together.
 */
#include "shapes/person_figure.hpp"

namespace tailor {

static constexpr float Hanging = 36;                       // degrees: armpits fold beyond, shoulders pinch before

// A parent has to stand above its children, because skeleton() reads the parent's finished place
// while it adds the child; -1 means no parent.
static const struct { const char* name; int parent; } skeletonTree[Joints] = {
    {"Hips", -1}, {"Spine", Hips}, {"Chest", Spine}, {"UpperChest", Chest}, {"Neck", UpperChest}, {"Head", Neck},
    {"LeftEye", Head}, {"RightEye", Head},
    {"LeftShoulder", UpperChest}, {"LeftArm", LeftShoulder}, {"LeftForearm", LeftArm}, {"LeftHand", LeftForearm},
    {"LeftFingers", LeftHand}, {"LeftFingertips", LeftFingers}, {"LeftThumb", LeftHand},
    {"RightShoulder", UpperChest}, {"RightArm", RightShoulder}, {"RightForearm", RightArm}, {"RightHand", RightForearm},
    {"RightFingers", RightHand}, {"RightFingertips", RightFingers}, {"RightThumb", RightHand},
    {"LeftThigh", Hips}, {"LeftShin", LeftThigh}, {"LeftFoot", LeftShin},
    {"RightThigh", Hips}, {"RightShin", RightThigh}, {"RightFoot", RightShin},
    {"BackHair", Head}, {"LeftHair", Head}, {"RightHair", Head}};

// Built once and kept to the end of the program, so jointNamed() may compare iterators from
// separate calls.
const std::vector<std::string>& jointNames() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (auto& joint : skeletonTree) all.push_back(joint.name);
        return all;
    }();
    return names;
}

Joint jointNamed(const std::string& name) {
    auto it = std::find(jointNames().begin(), jointNames().end(), name);
    if (it == jointNames().end()) throw std::runtime_error("No such bone: " + name);
    return static_cast<Joint>(it - jointNames().begin());
}

static float blend(float a, float b, float t) { return a + (b - a) * t; }

// Members are set in the order the struct declares them, and man reads child, so child has to stay
// declared before it.
Figure::Figure(const PersonLook& look)
    : girl(look.girl), child(look.age < 11), man(!look.girl && !child), age(look.age), build(look.build), size(look.height / 1.56f), height(look.height) {
    // Only a positive build adds a belly, while wide goes both ways: build 1 gives wide 1.2 and
    // belt 1.2 * 1.26 = 1.512, build -.5 gives .9 for both.
    float s = size, grown = smooth(13, 22, age), stout = std::max(0.f, build), wide = 1 + .2f * build;

    // Younger figures are fewer heads tall: 3.05 at age 1, 3.95 at 10. At 1.56 m, 5.30 heads give
    // a head of .294 m and a chin at 1.266 m.
    float heads = child ? blend(3.05f, 3.95f, clamp01((age - 1) / 9)) : blend(4.70f, 5.30f, grown);
    head = height / heads;
    chin = height - head;
    neck = chin - .030f * s;
    shoulder = chin - .068f * s;
    float toddler = clamp01((4 - age) / 3);                // short legs under a long trunk
    crotch = height * (child ? .375f - .085f * toddler : .440f);
    hip = crotch + .055f * s;
    knee = height * (child ? .205f - .045f * toddler : .246f);
    ankle = .052f * s;
    waist = blend(hip, shoulder, .42f);
    chest = blend(hip, shoulder, .74f);

    shoulderWide = (child ? .090f : man ? .113f + .016f * grown : .099f + .006f * grown) * s * (1 + .05f * build);
    float belly = stout * .02f * s, belt = wide * (1 + .26f * stout);
    chestGirth = {(child ? .098f : man ? .118f + .008f * grown : .104f) * s * wide, (child ? .078f : man ? .086f : .076f) * s * wide, 0};
    waistGirth = {(child ? .098f : man ? .106f : .088f) * s * belt, (child || man ? .084f : .070f) * s * wide * (1 + .42f * stout), belly};
    hipGirth = {(child ? .102f : man ? .110f : .114f) * s * wide, (child ? .086f : .090f) * s * wide, -.008f * s};
    legWide = hipGirth.wide * .53f;

    upperArm = (child ? .128f : .150f) * height;
    forearm = (child ? .116f : .134f) * height;
    hand = (child ? .098f : .104f) * height * (man ? 1.06f : 1);
    foot = (child ? 1.12f : 1.08f) * s * (man ? 1.10f : 1);
    float arms = (man ? 1.1f : child ? 1.06f : 1) * wide * s;
    shoulderThick = .0330f * arms;
    elbowThick = .0275f * arms;
    wristThick = .0215f * arms;
    thighThick = .0590f * s * wide;
    kneeThick = .0400f * s * wide;
    ankleThick = .0285f * s * wide;
    neckThick = (man ? .047f : .039f) * s * (child ? 1.02f : 1);

    joints[Hips] = {0, hip + .02f * s, 0};
    joints[Spine] = {0, blend(hip, waist, .6f), 0};
    joints[Chest] = {0, blend(waist, chest, .45f), 0};
    joints[UpperChest] = {0, chest + .02f * s, 0};
    joints[Neck] = {0, neck, -.012f * s};
    joints[Head] = {0, chin + .06f * head, -.015f * s};
    joints[BackHair] = {0, chin + .86f * head, -.36f * head};         // where ponytails are tied
    // Counting on from a limb's first joint reaches the rest, arm + 3 being the hand and arm + 6
    // the thumb. Arm joints are set from the shoulder outwards, as each starts from one already
    // placed.
    for (bool right : {false, true}) {
        float x = right ? 1 : -1;
        joints[right ? RightHair : LeftHair] = {x * .38f * head, chin + .55f * head, -.10f * head};
        int   arm = right ? RightShoulder : LeftShoulder, leg = right ? RightThigh : LeftThigh;
        Vec3  out = along(right);
        joints[right ? RightEye : LeftEye] = {x * .176f * head, chin + (child ? .375f : .392f) * head, .12f * head};
        joints[arm] = {x * shoulderWide * .25f, shoulder + .01f * s, 0};
        joints[arm + 1] = {x * shoulderWide, shoulder, -.005f * s};
        joints[arm + 2] = joints[arm + 1] + out * upperArm;
        joints[arm + 3] = joints[arm + 2] + out * forearm;
        joints[arm + 4] = joints[arm + 3] + out * (.47f * hand) - over(right) * (.022f * hand);
        joints[arm + 5] = joints[arm + 4] + out * (.20f * hand);
        joints[arm + 6] = joints[arm + 3] + out * (.16f * hand) + Forward * (.10f * hand);
        joints[leg] = {x * legWide, hip, 0};
        joints[leg + 1] = {x * legWide * .92f, knee, .006f * s};
        joints[leg + 2] = {x * legWide * .88f, ankle, -.012f * s};
    }
}

// Entry i is the height of mark i - 3. The heights have to rise, as markOf() walks up them and
// divides by their gaps.
static std::array<float, 9> marks(const Figure& f) {
    return {0, f.ankle, f.knee, f.crotch, f.hip, f.waist, f.chest, f.neck, f.chin};
}

// Marks outside -3 to 5 are held at the ends. Mark 2.5 gives t 5.5 and i 5, halfway from waist to
// chest; the cap of 7 keeps i + 1 inside the array at the chin.
float Figure::heightOf(float mark) const {
    auto  at = marks(*this);
    float t = std::clamp(mark + 3, 0.f, 8.f);
    int   i = std::min(7, static_cast<int>(t));
    return blend(at[i], at[i + 1], t - i);
}

// Reverses heightOf(): halfway from waist to chest stops at i 5 and gives 5 - 3 + .5 = 2.5.
// Heights outside ground and chin give -3 or 5.
float Figure::markOf(float y) const {
    auto at = marks(*this);
    int  i = 0;
    while (i < 7 && y > at[i + 1]) i++;
    return i - 3 + clamp01((y - at[i]) / (at[i + 1] - at[i]));
}

// Blends straight between rings, which have to be listed from low to high; beyond either end the
// last ring holds. The belly's forward reach fades to .6 below the waist and .5 above it.
Figure::Girth Figure::girth(float y) const {
    float belly = waistGirth.forward;
    struct Ring { float y; Girth g; };
    const Ring rings[] = {
        {crotch + .028f * size, {hipGirth.wide * .97f, hipGirth.deep * .96f, -.006f * size}},
        {hip + .012f * size, hipGirth},
        {blend(hip, waist, .55f), {blend(hipGirth.wide, waistGirth.wide, .55f), blend(hipGirth.deep, waistGirth.deep, .6f), -.002f * size + belly * .6f}},
        {waist, waistGirth},
        {blend(waist, chest, .5f), {blend(waistGirth.wide, chestGirth.wide, .55f), blend(waistGirth.deep, chestGirth.deep, .6f), .002f * size + belly * .5f}},
        {shoulder - .060f * size, {std::max(chestGirth.wide, shoulderWide * .86f), chestGirth.deep, 0}},
        {shoulder - .008f * size, {shoulderWide * .93f, chestGirth.deep * .93f, -.004f * size}},
        {shoulder + .027f * size, {shoulderWide * .82f, chestGirth.deep * .72f, -.010f * size}}};
    if (y <= rings[0].y) return rings[0].g;
    for (size_t i = 1; i < std::size(rings); i++)
        if (y <= rings[i].y) {
            const Girth &a = rings[i - 1].g, &b = rings[i].g;
            float t = (y - rings[i - 1].y) / (rings[i].y - rings[i - 1].y);
            return {blend(a.wide, b.wide, t), blend(a.deep, b.deep, t), blend(a.forward, b.forward, t)};
        }
    return std::end(rings)[-1].g;
}

// Shares a point between two neighbouring bones of the spine chain. Around shoulder height, points
// towards the side also give up to .55 of their weight to that side's shoulder bone, so they move
// with it.
Weights Figure::trunkWeights(Vec3 p) const {
    const struct { Joint joint; float y; } chain[] = {
        {Hips, hip},
        {Spine, (joints[Spine].y + joints[Chest].y) / 2},
        {Chest, (joints[Chest].y + joints[UpperChest].y) / 2},
        {UpperChest, blend(joints[UpperChest].y, joints[Neck].y, .6f)},
        {Neck, (joints[Neck].y + joints[Head].y) / 2},
        {Head, joints[Head].y + .03f * size}};
    int i = 0;
    while (i < 4 && p.y > chain[i + 1].y) i++;
    Weights w = bound(chain[i].joint, chain[i + 1].joint, smooth(chain[i].y, chain[i + 1].y, p.y));
    if (p.y > shoulder - .07f * size && p.y < neck)
        w = mixed(w, bound(p.x > 0 ? RightShoulder : LeftShoulder), .55f * smooth(.35f, .95f, std::abs(p.x) / shoulderWide));
    return w;
}

// About (.809, -.588, 0) for the right arm, with over() at (.588, .809, 0).
Vec3 Figure::along(bool right) {
    float a = radians(Hanging);
    return {(right ? 1 : -1) * std::cos(a), -std::sin(a), 0};
}

Vec3 Figure::over(bool right) {
    float a = radians(Hanging);
    return {(right ? 1 : -1) * std::sin(a), std::cos(a), 0};
}

static bool onArm(int joint) {
    return (joint >= LeftArm && joint <= LeftThumb) || (joint >= RightArm && joint <= RightThumb);
}

// The turn about z carries a level arm to along(), so the two sides need opposite signs.
std::vector<Mesh::Rest> Figure::rest() const {
    std::vector<Mesh::Rest> all;
    for (int i = 0; i < Joints; i++)
        all.push_back({joints[i], onArm(i) ? Quat::angles(0, 0, i < RightShoulder ? Hanging : -Hanging) : Quat{}});
    return all;
}

std::vector<Person::Bone> Figure::skeleton() const {
    std::vector<Person::Bone> bones;
    auto                      dressed = rest();
    for (int i = 0; i < Joints; i++) {
        int  parent = skeletonTree[i].parent;
        Vec3 at = joints[i];
        // Undoing the parent's turn lays the arm level: an upper arm of .234 m has the offset
        // (.189, -.138, 0), which becomes (.234, 0, 0). It is added to the parent's stretched
        // place, not the dressed one, so the chain stays joined.
        if (onArm(i) && onArm(parent)) at = bones[parent].at + dressed[parent].turn.inverse() * (joints[i] - joints[parent]);
        bones.push_back({skeletonTree[i].name, parent, at});
    }
    return bones;
}

}
