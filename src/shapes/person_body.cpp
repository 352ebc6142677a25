/*
 * Builds the mesh of the dressed body from rings of corners, in which clothes are wider,
 * recoloured stretches of the same surface. The trunk comes first, as rings of 16 from the crotch
 * up past the chin, with openings for the limbs. Arms and legs start from loops of existing trunk
 * corners and carry on in rings of 12 to the wrist and ankle, so trunk() has to run before them.
 * The limbs note in `joins` which corners lie where they meet the trunk. The last smoothing reads
 * that list and all faces, so it has to wait until everything is sewn.
 */
#include "shapes/person_clothes.hpp"

namespace tailor {

// The loops that limbs start from have 12 corners as well, 5 + 1 + 5 + 1 around an armhole and 9 +
// 3 around a leg, so they pair off with a limb's first ring.
static constexpr int TrunkColumns = 16, LimbColumns = 12;

/// What covers the skin at one place.
struct Cloth {
    Colour colour;
    // `loose` is added to the radius of the skin, so 0 lies on it; `light` below 1 darkens a
    // corner.
    float  loose = 0, light = 1;
    bool   operator==(const Cloth&) const = default;
};

namespace {

class Body {
public:
    Body(Model& model, const Figure& figure, const Pieces& outfit, Colour skin) : m(model), f(figure), outfit(outfit), skin(skin) {}

    void sew() {
        trunk();
        for (bool right : {false, true}) {
            arm(right);
            leg(right);
        }
        soften();
        m.bend();
    }

private:
    struct TrunkRing {
        float         y;
        Figure::Girth girth;
        Cloth         cloth;
        // Set on the upper ring of a hem; it describes the strip between this ring and the one
        // below.
        bool          fold = false;
    };

    Model&                   m;
    const Figure&            f;
    const Pieces&            outfit;
    Colour                   skin;
    // From the crotch upwards, 16 corner numbers each, with -1 where an armhole leaves a corner
    // out.
    std::vector<Model::Ring> rings;
    size_t                   armhole = 0;                  // the first of its three rings
    Model::Ring              fork;                         // three points between the legs
    std::vector<int>         joins;                        // where limbs meet the trunk

    // ---- trunk

    Cloth trunkCloth(float mark) const {
        // Each piece that covers the mark replaces the whole cloth, so the last one counts and a
        // top wins over legwear. Where none does, bare skin remains.
        Cloth cloth{skin, 0};
        each(outfit, "legs", [&](const Piece& p) {
            // Marks fall on the way down. Legwear always reaches down to mark 0 here: with `to` at
            // .5, mark .2 is still covered, so very short legs leave no bare hip.
            if (mark <= p("from", 1.9f) && mark >= std::min(0.f, p("to", -1.94f)))
                cloth = {p.colour, p("loose", 1) * .0045f * f.size};
        });
        each(outfit, "top", [&](const Piece& p) {
            if (mark >= p("from", 1.2f) && mark <= p("to", 4)) {
                float middle = (p("from", 1.2f) + p("to", 4)) / 2, half = (p("to", 4) - p("from", 1.2f)) / 2;
                // Half an ellipse over the height of the top: with marks 1.2 to 4 the bulge is
                // whole at 2.6, 87 percent at 3.3 and gone at both ends. The max() keeps rounding
                // at the ends from giving sqrt() a negative number.
                float bulge = p("bulge") * std::sqrt(std::max(0.f, 1 - std::pow((mark - middle) / half, 2.f)));
                cloth = {p.colour, (p("loose", 1) + bulge) * .01f * f.size};
                each(outfit, "skirt", [&](const Piece& skirt) {        // seated, a body bends through it: a shirt's tail would look like a hole
                    if (skirt("slit") == 0 && skirt("loose") > p("loose", 1) && mark < skirt("from", 1.86f) - .1f && mark > skirt("to", -.9f)) cloth.colour = skirt.colour;
                });
            }
        });
        return cloth;
    }

    /// Two rings at one height where the cloth changes: a hem, or the edge of a stripe.
    std::vector<TrunkRing> trunkRings() const {
        float s = f.size, top = f.shoulder - .060f * s;
        std::vector<float> edges, heights{f.crotch + .028f * s, f.hip + .012f * s, lerp(f.hip, f.waist, .55f), f.waist, lerp(f.waist, f.chest, .5f)};
        auto edge = [&](float mark) {
            float y = f.heightOf(mark);
            // Edges too near the lowest ring or the first armhole ring are left out. The armhole
            // rings are appended later without sorting, so nothing here may reach their height.
            if (y > heights[0] + .004f * s && y < top - .008f * s) edges.push_back(y);
        };
        each(outfit, "legs", [&](const Piece& p) { edge(p("from", 1.9f)); });
        each(outfit, "top", [&](const Piece& p) { edge(p("from", 1.2f)), edge(p("to", 4)); });
        std::sort(edges.begin(), edges.end());

        std::vector<TrunkRing> all;
        for (float y : heights)
            if (std::none_of(edges.begin(), edges.end(), [&](float e) { return std::abs(e - y) < .012f * s; }))
                all.push_back({y, f.girth(y), trunkCloth(f.markOf(y))});
        for (size_t i = 0; i < edges.size(); i++) {
            float y = edges[i];
            // Two pieces that end at nearly the same height share one hem.
            if (i > 0 && y - edges[i - 1] < .003f * s) continue;
            // The cloth is asked for a little below and a little above, because both ends of a
            // piece count as covered and the edge itself could belong to either side. If both
            // answers agree, as under a long top, no hem is needed.
            Cloth below = trunkCloth(f.markOf(y - .002f * s)), above = trunkCloth(f.markOf(y + .002f * s));
            if (below == above) continue;
            // Cloth that overhangs what is below is pushed out a little more, and the ring beneath
            // it is darkened as if in its shadow.
            if (above.loose > below.loose + .002f * s) {
                above.loose += .003f * s;
                below.light = .7f;
            }
            all.push_back({y - .0005f, f.girth(y), below});
            all.push_back({y + .0005f, f.girth(y), above, true});
        }
        std::sort(all.begin(), all.end(), [](const TrunkRing& a, const TrunkRing& b) { return a.y < b.y; });
        return all;
    }

    // Rings have to be pushed from the bottom up, since trunk() joins them in the order of the
    // plan. Widths and depths are multiples of the neck's thickness, and the last "neck" piece
    // counts.
    void neckRings(std::vector<TrunkRing>& all, Colour top, float loose) const {
        float s = f.size, r = f.neckThick, y = f.neck;
        auto  ring = [&](float height, float wide, float deep, Colour colour, float out, bool fold = false, float light = 1) {
            all.push_back({height, {wide * r, deep * r, -.010f * s}, {colour, out, light}, fold});
        };
        const Piece* neck = nullptr;
        each(outfit, "neck", [&](const Piece& p) { neck = &p; });
        // The ring at the base of the neck keeps half of the top's looseness, a step on the way in
        // to the skin.
        float half = loose / 2, high = neck ? (*neck)("high") : 0;
        // Two rings almost at one height change the colour sharply; with a single one it would
        // blend from the top into the band.
        if (neck && (*neck)("band")) {
            ring(y - .0120f * s, 1.72f, 1.60f, top, half);
            ring(y - .0115f * s, 1.71f, 1.59f, neck->colour, half, true);
        }
        ring(y, 1.42f, 1.36f, neck && ((*neck)("band") || (*neck)("wrap")) ? neck->colour : top, half);
        if (neck && (*neck)("open")) ring(y + .002f * s, 1.30f, 1.26f, neck->colour, 0, true);
        // `high` runs from 0 at the base of the neck to 1 at the chin. Half a millimetre above the
        // collar's rim the skin starts, drawn in from 1.16 to 1.02 and darker, so the collar
        // stands off from the neck.
        if (high > 0) {
            ring(y + .006f * s, 1.22f, 1.20f, neck->colour, 0);
            ring(lerp(y, f.chin, high), 1.16f, 1.16f, neck->colour, 0);
            ring(lerp(y, f.chin, high) + .0005f, 1.02f, 1.02f, skin, 0, true, .6f);
        } else {
            ring(y + .004f * s, 1.12f, 1.10f, skin, 0, true, .75f);
        }
        // The light falls off under the chin, and the neck runs on above it so that no gap shows
        // below the head.
        ring(f.chin - .002f * s, 1, 1, skin, 0, false, .45f);
        ring(f.chin + .16f * f.head, .96f, 1, skin, 0, false, .4f);
    }

    // Columns 15, 0 and 1 lie in the middle of the right armhole, 7 to 9 in the left one. Their
    // corners in the middle ring are never made.
    static bool inArmhole(int column) {
        column = (column + TrunkColumns) % TrunkColumns;
        return column <= 1 || column == 15 || (column >= 7 && column <= 9);
    }

    void trunk() {
        float s = f.size;
        auto  plan = trunkRings();
        armhole = plan.size();
        // All three armhole rings wear the cloth of one mark, so no hem can cut through the
        // opening.
        Cloth top = trunkCloth(3.6f);
        for (float y : {f.shoulder - .060f * s, f.shoulder - .008f * s, f.shoulder + .027f * s})
            plan.push_back({y, f.girth(y), top});
        neckRings(plan, top.colour, top.loose);

        const Piece* shirt = nullptr;
        each(outfit, "neck", [&](const Piece& p) { shirt = p("open") ? &p : nullptr; });
        for (size_t k = 0; k < plan.size(); k++) {
            const TrunkRing& r = plan[k];
            Model::Ring      ring;
            for (int i = 0; i < TrunkColumns; i++) {
                // Column 0 points to the right, 4 forwards, 8 to the left and 12 backwards; the
                // limbs rely on this.
                float a = 2 * Pi * i / TrunkColumns;
                Vec3  p{(r.girth.wide + r.cloth.loose) * squarish(std::cos(a), .86f), r.y, r.girth.forward + (r.girth.deep + r.cloth.loose) * squarish(std::sin(a), .86f)};
                // The cosine of a quarter turn is not quite 0 in floats. Corners on the middle
                // line have to be exact, as soften() knows them by their x.
                if (std::abs(p.x) < 1e-4f) p.x = 0;
                // At the base of the neck the three front columns, 3 to 5, show the shirt in an
                // open collar.
                bool hole = k == armhole + 1 && inArmhole(i), bib = shirt && std::abs(r.y - f.neck) < 1e-4f && i >= 3 && i <= 5;
                bool bare = k > armhole + 2 && r.y < f.chin - .01f * f.head;       // no line around the neck
                ring.push_back(hole ? -1 : m.add(p, bib ? shirt->colour : r.cloth.colour, f.trunkWeights(p), r.cloth.light, bare ? 0 : 1));
            }
            rings.push_back(ring);
        }
        for (size_t k = 0; k + 1 < plan.size(); k++)
            for (int i = 0; i < TrunkColumns; i++) {
                int  j = (i + 1) % TrunkColumns;
                // Leaves out each quad that touches a corner numbered -1: four columns in two rows
                // on either side. It has to agree with inArmhole().
                bool open = (k == armhole || k == armhole + 1) && (i >= 14 || i <= 1 || (i >= 6 && i <= 9));
                if (!open)
                    m.quad(rings[k][i], rings[k][j], rings[k + 1][j], rings[k + 1][i], {0, std::min((plan[k].y + plan[k + 1].y) / 2, f.shoulder - .06f * s), 0}, plan[k + 1].fold);
            }
        // From front to back, because leg() goes around the outside of the hip from back to front
        // and returns through these points. Both legs use the same three, which closes the trunk
        // between them.
        for (float z : {.5f, 0.f, -.5f})
            fork.push_back(m.add({0, f.crotch - .002f * s, z * f.hipGirth.deep - .006f * s}, trunkCloth(.1f).colour, bound(Hips), .6f));
    }

    /// Columns count from the side outwards, on both sides alike.
    static int column(bool right, int i) {
        // On the right, 2 is column 2, on the left column 6, both obliquely in front; -4 is column
        // 12 on both sides, the middle of the back. The added 32 keeps the remainder from being
        // negative.
        return ((right ? i : 8 - i) + 2 * TrunkColumns) % TrunkColumns;
    }

    // ---- limbs

    struct Station {
        float at;                                          // arm: 0 shoulder, 1 elbow, 2 wrist; leg: 0 hip, .5 knee, 1 ankle
        bool  fold = false, inside = false;
    };

    // Merges the regular stations with the edges of clothes. An edge becomes two stations .001
    // apart and displaces regular ones closer than `apart`: an arm's edge at 1 replaces the
    // station there by .9995 and 1.0005.
    static std::vector<Station> stations(std::vector<float> plain, std::vector<float> edges, float apart) {
        std::sort(edges.begin(), edges.end());
        edges.erase(std::unique(edges.begin(), edges.end(), [](float a, float b) { return b - a < .01f; }), edges.end());
        std::vector<Station> all;
        for (float x : plain)
            if (std::none_of(edges.begin(), edges.end(), [&](float e) { return std::abs(e - x) < apart; }))
                all.push_back({x});
        for (float e : edges) {
            all.push_back({e - .0005f});
            all.push_back({e + .0005f, true});
        }
        std::sort(all.begin(), all.end(), [](Station a, Station b) { return a.at < b.at; });
        return all;
    }

    /// Whatever ends wide ends in its own dark: else it would fade into the skin.
    template <class Ends> static void hollow(std::vector<Station>& along, Ends ends) {
        for (size_t i = 0; i < along.size(); i++)
            if (along[i].fold && ends(along[i].at)) {
                along.insert(along.begin() + static_cast<long>(i), {along[i].at, true, true});
                // Moves on to the old station, now behind the new one, and shifts it a little
                // further. Without the step the loop would meet the same edge again and never end.
                along[++i].at += .0005f;
            }
    }

    struct Sleeve {
        Cloth cloth;
        float hang = 0;                                    // a wide sleeve hangs below the arm
    };

    Sleeve sleeve(float at) const {
        Sleeve sleeve{{skin, 0}};
        each(outfit, "sleeve", [&](const Piece& p) {
            float from = p("from", -1), to = p("to", 1.93f);
            if (at < from || at > to) return;
            // A sleeve that starts before the shoulder is measured from the shoulder. Flare grows
            // evenly to the end, while a puff is 0 at both ends and widest at t = .42.
            float start = std::max(0.f, from), t = clamp01((at - start) / (to - start));
            float loose = p("loose", 1) + p("flare") * t + p("puff") * std::sin(Pi * std::pow(t, .8f));
            sleeve = {{p.colour, loose * .01f * f.size}, p("hang") * smooth(.5f, 1.4f, at)};
        });
        return sleeve;
    }

    void arm(bool right) {
        Model::Ring loop;
        // Goes around the opening: below it from back to front, up, above it from front to back,
        // and down again. A limb ring starts at 210 degrees, low at the back, and turns the same
        // way; another order would twist the sleeve.
        for (int i = -2; i <= 2; i++) loop.push_back(rings[armhole][column(right, i)]);
        loop.push_back(rings[armhole + 1][column(right, 2)]);
        for (int i = 2; i >= -2; i--) loop.push_back(rings[armhole + 2][column(right, i)]);
        loop.push_back(rings[armhole + 1][column(right, -2)]);
        joins.insert(joins.end(), loop.begin(), loop.end());
        // No outline in the armpit, where it would draw a line across the joint.
        for (int k : {11, 0, 1, 2, 3, 4, 5}) m.corners[loop[k]].outline = 0;

        std::vector<float> edges;
        each(outfit, "sleeve", [&](const Piece& p) {
            for (float e : {p("from", -1), p("to", 1.93f)})
                if (e > .2f && e < 2.01f) edges.push_back(e);
        });

        Joint upper = right ? RightArm : LeftArm, lower = right ? RightForearm : LeftForearm, hand = right ? RightHand : LeftHand;
        Vec3  out = Figure::along(right), up = Figure::over(right);
        Model::Ring before = loop;
        bool        first = true;
        auto along = stations({.33f, .62f, .87f, 1, 1.13f, 1.5f, 1.97f}, edges, .03f);
        // A sleeve gets a dark inside where it gives way to bare skin, becomes clearly narrower or
        // stops hanging.
        hollow(along, [&](float at) {
            Sleeve before = sleeve(at - .001f), after = sleeve(at);
            return (after.cloth == Cloth{skin} && !(before.cloth == Cloth{skin})) || after.cloth.loose < before.cloth.loose - .004f * f.size || after.hang < before.hang;
        });
        for (Station station : along) {
            float at = station.at;
            float thick = at < 1 ? lerp(f.shoulderThick * 1.1f, f.elbowThick, std::pow(at, .8f)) : lerp(f.elbowThick, f.wristThick, std::pow(at - 1, 1.15f));
            if (at > 1 && at < 1.6f) thick *= 1 + .07f * std::sin(Pi * (at - 1) / .6f);
            Sleeve  worn = sleeve(at);
            // The inner ring has the darkened colour of the cloth just before the edge, but nearly
            // the width of what follows, so the opening closes inwards.
            if (station.inside)
                worn = {{sleeve(at - .001f).cloth.colour * .55f, worn.cloth.loose + .001f * f.size}};
            float   deep = thick + worn.cloth.loose + .080f * f.size * worn.hang, tall = thick + worn.cloth.loose + .026f * f.size * worn.hang;
            // A hanging sleeve grows mostly backwards: at `hang` 1 its depth gains .080 and its
            // middle moves .045 back, which makes .125 behind the arm and .035 in front.
            Vec3    middle = f.joints[upper] + out * (at < 1 ? at * f.upperArm : f.upperArm + (at - 1) * f.forearm) - Forward * (.045f * f.size * worn.hang);
            // The cases meet without a jump: at the elbow both formulas give each bone half, and
            // at 1.7 the forearm has everything before the hand takes its share.
            Weights weights = at > 1.7f ? bound(lower, hand, .5f * smooth(1.7f, 2, at))
                            : at < 1    ? bound(upper, lower, .5f * smooth(.74f, 1, at))
                                        : bound(upper, lower, .5f + .5f * smooth(1, 1.26f, at));
            Model::Ring ring;
            for (int j = 0; j < LimbColumns; j++) {
                float a = radians(210.f + 30 * j);
                ring.push_back(m.add(middle + Forward * (std::cos(a) * deep) + up * (std::sin(a) * tall), worn.cloth.colour, weights, station.fold ? .65f : 1));
            }
            m.band(before, ring, station.fold);
            if (first) {
                joins.insert(joins.end(), ring.begin(), ring.end());
                for (int k = 0; k < 5; k++) m.corners[ring[k]].outline = 0;
                first = false;
            }
            before = ring;
        }
        Colour glove = skin;
        each(outfit, "gloves", [&](const Piece& p) { glove = p.colour; });
        addHands(m, f, right, before, glove);
    }

    // Turns marks into stations by halving and negating them: -1.94 ends at .97. Flare grows from
    // nothing at the hip to its whole at the hem.
    Cloth trouser(float at) const {
        Cloth cloth{skin, 0};
        each(outfit, "legs", [&](const Piece& p) {
            float from = -p("from", 0) / 2, to = -p("to", -1.94f) / 2;
            if (at >= from - .0001f && at <= to)
                cloth = {p.colour, (p("loose", 1) + p("flare") * at / to) * .01f * f.size};
        });
        return cloth;
    }

    void leg(bool right) {
        Model::Ring loop;
        // Nine hip columns from back to front around the outside, then the fork back to the start,
        // in the order of the ring's angles from 240 degrees.
        for (int i = -4; i <= 4; i++) loop.push_back(rings[0][column(right, i)]);
        loop.insert(loop.end(), fork.begin(), fork.end());
        joins.insert(joins.end(), loop.begin(), loop.end());

        std::vector<float> edges;
        each(outfit, "legs", [&](const Piece& p) {
            for (float e : {-p("from", 0) / 2, -p("to", -1.94f) / 2})
                if (e > .05f && e < .995f) edges.push_back(e);
        });

        float       s = f.size;
        Joint       thigh = right ? RightThigh : LeftThigh, shin = static_cast<Joint>(thigh + 1), foot = static_cast<Joint>(thigh + 2);
        float       side = right ? 1 : -1;
        Vec3        top{side * f.legWide, f.crotch + .015f * s, -.006f * s}, knee = f.joints[shin], end = f.joints[foot] - Up * (.012f * s);
        Model::Ring before = loop;
        auto along = stations({.10f, .25f, .41f, .50f, .59f, .76f, .99f}, edges, .025f);
        hollow(along, [&](float at) { return trouser(at).loose < trouser(at - .001f).loose - .004f * s; });
        for (Station station : along) {
            // The calf swells between knee and ankle, most at .7. The ring also moves back by the
            // same amount, so the shin stays straight and the back gains double, .014 of the size.
            float at = station.at, calf = at > .5f && at < .9f ? .007f * s * std::sin(Pi * (at - .5f) / .4f) : 0;
            float thick = calf + (at < .5f ? lerp(f.thighThick, f.kneeThick, std::pow(at * 2, .85f)) : lerp(f.kneeThick, f.ankleThick, std::pow(at * 2 - 1, 1.5f)));
            Cloth cloth = trouser(at);
            if (station.inside) cloth = {trouser(at - .001f).colour * .55f, cloth.loose + .001f * s};
            thick += cloth.loose;
            Vec3    middle = at < .5f ? lerp(top, knee, at * 2) : lerp(knee, end, at * 2 - 1);
            Weights weights = at < .2f  ? bound(Hips, thigh, smooth(-.1f, .2f, at))
                            : at < .5f  ? bound(thigh, shin, .5f * smooth(.36f, .5f, at))
                            : at <= .9f ? bound(thigh, shin, .5f + .5f * smooth(.5f, .64f, at))
                                        : bound(shin, foot, .35f * smooth(.9f, 1, at));
            Model::Ring ring;
            for (int j = 0; j < LimbColumns; j++) {
                float a = radians(240.f + 30 * j);
                Vec3  p = middle + Vec3{side * std::cos(a) * thick, 0, std::sin(a) * thick - calf};
                p.x = side * std::max(side * p.x, .0035f * s);                     // the other leg has its own half
                ring.push_back(m.add(p, cloth.colour, weights, station.fold ? .6f : 1));
            }
            m.band(before, ring, station.fold);
            // The topmost rings are smoothed together with the hip.
            if (at < .12f) joins.insert(joins.end(), ring.begin(), ring.end());
            before = ring;
        }
        // The shoe gets the colour at the ankle: skin with the usual end of .97, the cloth if it
        // reaches 1.
        each(outfit, "shoe", [&](const Piece& p) { addShoe(m, f, right, p, trouser(1).colour); });
    }

    // ---- where limbs meet the trunk

    void soften() {
        // Both other corners of each face are listed, so a neighbour shared by two faces counts
        // twice.
        std::vector<std::vector<int>> near(m.corners.size());
        for (const auto& face : m.faces)
            for (int k = 0; k < 3; k++)
                near[face[k]].insert(near[face[k]].end(), {face[(k + 1) % 3], face[(k + 2) % 3]});
        std::vector<char> join(m.corners.size());
        for (int i : joins) join[i] = 1;

        for (int round = 0; round < 3; round++) {
            // Each round reads from a copy, so the result does not depend on the order of the
            // corners.
            auto old = m.corners;
            for (size_t i = 0; i < old.size(); i++) {
                if (!join[i] || near[i].empty()) continue;
                Vec3 middle;
                for (int k : near[i]) middle += old[k].at / static_cast<float>(near[i].size());
                m.corners[i].at = lerp(old[i].at, middle, .45f);
                // Corners on the middle line stay there, else the two halves would drift off it.
                if (std::abs(old[i].at.x) < 1e-5f) m.corners[i].at.x = 0;
            }
        }
        // Weights are blended everywhere, strongly at the joins and slightly elsewhere, so that a
        // bend spreads over several rings.
        for (int round = 0; round < 4; round++) {
            auto old = m.corners;
            for (size_t i = 0; i < old.size(); i++) {
                if (near[i].empty()) continue;
                Weights middle{};
                for (int k : near[i])
                    for (int b = 0; b < Joints; b++) middle[b] += old[k].weights[b] / near[i].size();
                m.corners[i].weights = mixed(old[i].weights, middle, join[i] ? .6f : .15f);
            }
        }
    }
};

}

void sewBody(Model& body, const Figure& figure, const Pieces& outfit, Colour skin) {
    Body(body, figure, outfit, skin).sew();
}

}
