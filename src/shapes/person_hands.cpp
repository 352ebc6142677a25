/*
 * Builds hands and shoes from rings of corners, joined by bands and closed by caps. A hand grows
 * out of the ring it is given, while fingers and thumb are tubes of their own that share no
 * corners with the palm. A shoe is two stacks of slices, arches for the upper and boxes for the
 * sole. Corners are added without normals, so Model::bend has to run afterwards.
 */
#include "shapes/person_clothes.hpp"

namespace tailor {

/// Palm rings that continue the arm, four fingers in two links, a thumb.
void addHands(Model& m, const Figure& f, bool right, Model::Ring before, Colour skin) {
    Joint forearm = right ? RightForearm : LeftForearm, hand = right ? RightHand : LeftHand;
    Joint fingers = right ? RightFingers : LeftFingers, tips = right ? RightFingertips : LeftFingertips, thumb = right ? RightThumb : LeftThumb;
    Vec3  wrist = f.joints[hand], out = Figure::along(right), up = Figure::over(right);
    // Radii below are written for a hand of .162, where k is 1; a hand of .081 gets k = .5 and
    // halves them.
    float length = f.hand, k = length / .162f;

    const struct { float at, wide, thick; } palm[] = {{.10f, .0255f, .0180f}, {.27f, .0360f, .0165f}, {.46f, .0395f, .0150f}, {.54f, .0360f, .0120f}};
    for (auto [at, wide, thick] : palm) {
        Vec3        middle = wrist + out * (at * length) - up * (.10f * at * at * length) + Forward * .002f;
        Model::Ring ring;
        for (int j = 0; j < 12; j++) {
            // Corner j is joined to corner j of the ring before, so the caller's ring needs twelve
            // corners that start at the same angle and run the same way round, or the first band
            // twists.
            float a = radians(210.f + 30 * j);
            ring.push_back(m.add(middle + Forward * (std::cos(a) * wide * k) + up * (std::sin(a) * thick * k), skin, at < .2f ? bound(forearm, hand, .8f) : bound(hand)));
        }
        m.band(before, ring);
        before = ring;
    }
    m.cap(before, wrist + out * (.56f * length) - up * (.03f * length), wrist + out * (.3f * length));

    const struct { float aside, long_; } finger[] = {{-.0285f, .36f}, {-.0098f, .45f}, {.0098f, .47f}, {.0285f, .42f}};
    for (auto [aside, share] : finger) {
        float reach = share * length;
        // The root lies at .47 of the length, short of the palm's end at .56, and .022 is the
        // palm's own droop there (.10 * .47 * .47), so the open first ring is sunk into the palm.
        Vec3  root = wrist + out * (.47f * length) - up * (.022f * length) + Forward * (aside * k);
        Vec3  way = normalised(out - up * .10f + Forward * (aside * 2.2f));
        Model::Ring last;
        for (float t : {0.f, .42f, .80f}) {
            float   thick = (t == 0 ? .0110f : t < .5f ? .0104f : .0094f) * k * (share < .4f ? .88f : 1);
            Vec3    middle = root + way * (t * reach) - up * (.10f * t * t * reach);
            // Rings at a joint are shared half and half by the bones on either side, so the skin
            // bends there instead of breaking; the last ring follows the tip alone.
            Weights weights = t == 0 ? bound(hand, fingers, .5f) : t < .5f ? bound(fingers, tips, .5f) : bound(tips);
            Model::Ring ring;
            for (int j = 0; j < 5; j++) {
                float a = 2 * Pi * j / 5;
                ring.push_back(m.add(middle + Forward * (std::cos(a) * thick) + up * (std::sin(a) * thick), skin, weights, 1, .7f));
            }
            if (t > 0) m.band(last, ring);
            last = ring;
        }
        m.cap(last, root + way * reach - up * (.11f * reach), root);
    }

    Vec3 root = wrist + out * (.15f * length) + Forward * (.012f * k) - up * (.004f * k), way = normalised(out * .80f + Forward * .52f - up * .25f);
    // The thumb points aslant, so its rings need two directions of their own at right angles to
    // it.
    Vec3 a = normalised(cross(way, up)), b = normalised(cross(way, a));
    Model::Ring last;
    const struct { float at, thick; } links[] = {{0, .0140f}, {.24f, .0136f}, {.48f, .0100f}};
    for (auto [at, thick] : links) {
        Model::Ring ring;
        for (int j = 0; j < 5; j++) {
            float t = 2 * Pi * j / 5;
            ring.push_back(m.add(root + way * (at * length) + a * (std::cos(t) * thick * k) + b * (std::sin(t) * thick * k), skin, bound(hand, thumb, at == 0 ? .5f : 1)));
        }
        if (at > 0) m.band(last, ring);
        last = ring;
    }
    m.cap(last, root + way * (.56f * length), root);
}

/// From heel to toe over a flat sole. A sandal is the foot itself under a strap.
void addShoe(Model& m, const Figure& f, bool right, const Piece& shoe, Colour foot) {
    Joint   joint = right ? RightFoot : LeftFoot;
    Weights weights = bound(joint);
    // The sole is given in hundredths: 1.6 becomes .016, the same .016 that is taken off `tall`
    // below, so a thicker sole lifts the whole upper by the difference.
    float   size = f.foot * shoe("size", 1), side = right ? 1 : -1, thick = shoe("sole", 1.6f) * .01f;
    // The height of the joint is ignored: y = 0 puts the underside of the sole on the ground.
    Vec3    heel{f.joints[joint].x + side * .004f * f.size, 0, f.joints[joint].z + .004f * f.size};

    struct Slice { float z, wide, tall; bool bare = false; };
    static const std::vector<Slice> closed{{-.060f, .024f, .050f}, {-.046f, .033f, .068f}, {0, .037f, .072f}, {.062f, .043f, .050f}, {.106f, .042f, .041f}, {.132f, .028f, .031f}};
    // A strap round the heel and a broad one over the instep, each with clear edges.
    static const std::vector<Slice> strapped{{-.060f, .025f, .052f}, {-.046f, .035f, .070f}, {-.024f, .037f, .073f}, {-.023f, .034f, .070f, true}, {.030f, .037f, .060f, true},
                                             {.031f, .043f, .064f}, {.062f, .046f, .053f}, {.098f, .046f, .046f}, {.099f, .042f, .041f, true}, {.132f, .028f, .031f, true}};
    std::vector<Model::Ring> uppers, soles;
    for (auto [z, wide, tall, bare] : shoe("sandal") > 0 ? strapped : closed) {
        Model::Ring upper;
        for (int j = 0; j < 7; j++) {
            // sin(Pi) may come out just below 0 as a float, and pow of that would be no number,
            // hence the max. The power fills out the arch: half the sine gives .64 of the height.
            float t = Pi * j / 6, y = thick + (tall - .016f) * std::pow(std::max(0.f, std::sin(t)), .65f);
            upper.push_back(m.add(heel + Vec3{-side * std::cos(t) * wide, y, z} * size, bare ? foot : shoe.colour, weights));
        }
        uppers.push_back(upper);
    }
    for (auto [z, wide, tall, bare] : closed) {
        Model::Ring sole;
        float       out = wide * 1.08f;
        // The sole reaches .001 above the lower edge of the upper and 8% further out, which covers
        // the seam. It has the closed outline under a sandal too.
        for (Vec2 p : {Vec2{-out, 0}, Vec2{-out, thick + .001f}, Vec2{out, thick + .001f}, Vec2{out, 0}})
            sole.push_back(m.add(heel + Vec3{side * p.x, p.y, z * 1.04f} * size, shoe.other, weights));
        soles.push_back(sole);
    }
    // An upper is an open arch, so its last corner is not joined back to the first; the sole goes
    // all the way round.
    for (size_t k = 0; k + 1 < uppers.size(); k++) m.band(uppers[k], uppers[k + 1], false, false);
    for (size_t k = 0; k + 1 < soles.size(); k++) m.band(soles[k], soles[k + 1]);
    m.cap(uppers.front(), heel + Vec3{0, thick + .014f, -.066f} * size, heel + Up * (.03f * size));
    m.cap(uppers.back(), heel + Vec3{0, thick + .006f, .142f} * size, heel + Up * (.03f * size));
    m.cap(soles.front(), heel + Vec3{0, thick / 2, -.070f} * size, heel + Up * (thick / 2 * size));
    m.cap(soles.back(), heel + Vec3{0, thick / 2, .148f} * size, heel + Up * (thick / 2 * size));
}

}
