/*
 * Builds a hairstyle by appending one small mesh after another to a model. growHair() passes the
 * pieces in turn to grow(), which picks a builder by shape: strips over the skull for locks,
 * fringes and back hair, tubes for tails, balls for buns, or a drawn hairline. Strips and tubes
 * are worked out in head lengths, turned into metres by place(), and given bone weights corner by
 * corner, so that long hair swings while its roots follow the head.
 */
#include "shapes/person_head.hpp"

// Hair is locks over an egg. Lengths are heads, heights count from the chin, angles from the face towards the right.
namespace tailor {

namespace {

class Hair {
public:
    Hair(Model& out, const Model& head, const Figure& figure, Colour colour) : out(out), head(head), f(figure), h(figure.head), colour(colour) {}

    void grow(const Piece& p) {
        if (p.shape == "lock") {
            lock(p, p("at"), p("end"), p("sweep"));
            if (p("both")) lock(p, -p("at"), p("end"), -p("sweep"));
        }
        if (p.shape == "fringe")
            for (int n = static_cast<int>(p("count", 5)), i = 0; i < n; i++) {
                // Counted from the middle: five locks give -2 to 2, or -38 to 38 degrees at step
                // 19. The outermost end higher, at .589 instead of .565.
                float aside = i - (n - 1) / 2.f;
                lock(p, aside * p("step", 19) + p("at"), p("end", .565f) + .012f * std::abs(aside) + (i % 2 ? p("zigzag") : 0), p("sweep") + aside * 1.5f, i % 2 ? .65f : 1);
            }
        if (p.shape == "back") {
            for (int n = static_cast<int>(p("count", 7)), i = 0; i < n; i++) {
                // Spreads the locks evenly behind the head: seven run from 112 to 248 degrees,
                // 22.7 apart. The division needs a count of at least 2.
                float from = p("from", 112), at = from + (360 - 2 * from) * i / (n - 1);
                lock(p, at, p("end") + (i % 2 ? p("zigzag") : 0), at < 180 ? 3 : -3, i % 2 ? 1 : .53f);
            }
            if (p("end") > 0) nape(p);
        }
        if (p.shape == "tail") {
            tail(p, 1);
            if (p("both")) tail(p, -1);
        }
        if (p.shape == "bun") {
            bun(p, 1);
            if (p("both")) bun(p, -1);
        }
        if (p.shape == "line") line(p);
    }

private:
    Model&        out;
    const Model&  head;
    const Figure& f;
    float         h;
    Colour        colour;

    Vec3 place(Vec3 heads) const { return {heads.x * h, f.chin + heads.y * h, heads.z * h}; }

    // Locks pass degrees and tails pass heads; beyond the narrow middle only the sign counts.
    static Joint swinging(float x) { return std::abs(x) < .1f ? BackHair : x > 0 ? RightHair : LeftHair; }

    /// Long hair rests on the back, and swings the more the lower it hangs.
    static Weights hanging(float y, float longest, Joint swings) {
        // At y = -longest the head has let go: the swinging bone holds .65 and the chest .35.
        return mixed(bound(Head, swings, smooth(.1f, -longest, y)), bound(UpperChest), .35f * smooth(-.05f, -longest, y));
    }

    /// From the crown over the skull, then straight down from below its middle.
    void lock(const Piece& p, float at, float end, float sweep, float thicker = 1) {
        constexpr float middleY = .545f, middleZ = -.055f, top = 1.60f;
        constexpr Vec3  egg{.425f, .485f, .455f};
        int   columns = std::abs(at) < 36 ? 4 : 2, rows = end > .3f ? 6 : end > .05f ? 7 : 9;
        // An end above about .40 lies on the egg itself. A longer lock leaves the egg at latitude
        // -.30, height .402, and drops the rest: an end of 0 gives arc .92 and fall .40.
        float lastLatitude = end >= middleY - egg.y * .30f ? std::asin(std::clamp((end - middleY) / egg.y, -1.f, 1.f)) : -.30f;
        float arc = (top - lastLatitude) * egg.y, fall = std::max(0.f, middleY + egg.y * std::sin(lastLatitude) - end), arcShare = fall > .02f ? .67f : 1;

        float gleam = std::abs(at) > 100 ? smooth(.25f, .5f, std::max({colour.r, colour.g, colour.b})) : 1;       // locks lie across each other behind: in dark hair it would be spots
        Model m;
        std::vector<Model::Ring> lines;
        for (int j = 0; j <= rows; j++) {
            // With a fall, .67 of the rows' span covers the arc. Without one the share is 1, q
            // never passes it, and the division by 1 - arcShare is not reached.
            float q = static_cast<float>(j) / rows, way = q <= arcShare ? arc * q / arcShare : arc + fall * (q - arcShare) / (1 - arcShare);
            bool  hangs = way > arc;
            float latitude = hangs ? lastLatitude : top - way / egg.y;
            float y = middleY + egg.y * std::sin(latitude) - (hangs ? way - arc : 0);
            // The start at 1.60 lies just past the pole, where the cosine is negative; cut to 0,
            // it gathers the lock at the crown and keeps pow() off a negative base.
            float round = std::pow(std::max(0.f, std::cos(latitude)), .86f) * (hangs ? 1 - .10f * smooth(0, .5f, way - arc) : 1);

            // Half the width, in degrees. Unless blunt, a lock narrows to a point: the factor is
            // about .68 at q .75 and 0 at q 1.
            float wide = p("wide", 14);
            if (p("blunt")) wide *= lerp(.8f, 1, 2 * q) * (q > .99f ? .80f : 1);
            else wide *= q < .5f ? lerp(.75f, 1, 2 * q) : std::pow(clamp01(1 - std::pow(2 * q - 1, 1.5f)), .9f);

            Model::Ring line;
            for (int i = 0; i <= columns; i++) {
                float t = 2.f * i / columns - 1, a = radians(at + sweep * q * q + t * wide);
                // The bulge is nil at both edges, which stay on the skull while the middle stands
                // off. The cube saves the lift for the tips: halfway down only an eighth acts.
                float bulge = p("thick", .03f) * thicker * (1 - t * t) * (q < .9f ? 1 : .6f), away = 1 + bulge / .43f, flick = p("lift") * q * q * q;
                Vec3  spot{std::sin(a) * (egg.x * round * away + flick), y + bulge * .6f * std::max(0.f, std::sin(latitude)),
                           middleZ + std::cos(a) * (egg.z * round * away + flick)};
                float  shine = hangs ? 0 : gleam * std::exp(-std::pow((latitude - .62f) / .13f, 2.f)) * (1 - .5f * std::abs(t));
                Colour c = lerp(colour, lerp(colour * 1.15f, {}, .38f), .85f * shine) * lerp(.90f, 1, 1 - std::abs(t)) * (.94f + .16f * q);
                Weights held = hanging(spot.y, .5f, std::abs(at) > 75 ? BackHair : swinging(at));
                // Locks made by nape() come under this too: they end .12 below a piece whose end
                // is above 0, so just over the limit.
                if (std::abs(at) > 100 && end > -.12f) held = mixed(held, bound(Neck), .75f * smooth(.36f, .08f, spot.y));
                line.push_back(m.add(place(spot), c, held));
            }
            lines.push_back(line);
        }
        Vec3 middle = place({0, .45f, -.02f});
        for (int j = 0; j < rows; j++)
            for (int i = 0; i < columns; i++)
                m.quad(lines[j][i], lines[j][i + 1], lines[j + 1][i + 1], lines[j + 1][i], {0, std::min(m.corners[lines[j][i]].at.y, middle.y), middle.z});
        m.bend();
        for (Corner& c : m.corners) {
            // Leaning the normals away from the head's middle shades the locks as one mass; below
            // the middle the direction is level.
            Vec3 away = normalised(Vec3{c.at.x, std::max(0.f, c.at.y - middle.y), c.at.z + .055f * h});
            c.normal = normalised(lerp(c.normal, away, .45f));
        }
        out.append(m);
    }

    /// Under the tips of short hair, so that the neck of a bent head is not bare.
    void nape(Piece p) {
        // p is a copy, so the caller's piece keeps its numbers. The negative lift draws the tips
        // in towards the neck, and half widths of 22 degrees let locks 36 apart overlap.
        for (auto [number, value] : {std::pair{"blunt", 1.f}, {"thick", .012f}, {"lift", -.05f}, {"wide", 22.f}}) p.numbers[number] = value;
        for (float at : {144.f, 180.f, 216.f}) lock(p, at, p("end") - .12f, 0);
    }

    /// A bunch, plait or pony tail: a tube that leaves towards x2 y2 z2 and is pulled by x3 y3 z3.
    void tail(const Piece& p, float mirror) {
        constexpr int Around = 8;
        Model m;
        int   rows = static_cast<int>(p("rows", 7));
        float length = p("long", .6f);
        Joint swings = p("y") > .95f ? Head : swinging(mirror * p("x"));       // what stands on the crown is stiff
        Vec3  at{mirror * p("x"), p("y"), p("z")}, way = normalised(Vec3{mirror * p("x2"), p("y2"), p("z2")}), pull{mirror * p("x3"), p("y3"), p("z3")};
        std::vector<Model::Ring> rings;
        for (int j = 0; j <= rows; j++) {
            float q = static_cast<float>(j) / rows, r = lerp(p("thick", .12f), p("thick2", .10f), q);
            // Pinched at the tie, fuller below it, then tapering. The added .02 keeps the last
            // ring open: .10 * .02 = .002 heads.
            r *= (q < .12f ? .62f : 1) * (q > .7f ? std::pow(clamp01(1 - (q - .7f) / .3f), .75f) + .02f : 1) * (q > .1f && q < .6f ? 1.08f : 1);
            if (p("plait")) r *= j % 2 ? 1.1f : .78f;
            float curl = p("curl") * std::sin(q * 14);
            // The second vector is a little off z, so that a tail pointing straight back still
            // gives a cross product with a length.
            Vec3  a = normalised(cross(way, {.01f, .05f, 1})), b = normalised(cross(way, a));
            Model::Ring ring;
            for (int i = 0; i < Around; i++) {
                float  t = 2 * Pi * i / Around;
                Vec3   spot = at + a * (std::cos(t) * r + curl) + b * (std::sin(t) * r * .85f);
                Colour c = j == 0 ? p.other : colour * (i % 2 ? 1 : .90f);
                if (q > .2f && q < .45f && !p("plait"))
                    c = lerp(c, lerp(colour, {}, .4f), .35f);
                Weights held = bound(Head, swings, smooth(0, .35f, q));
                ring.push_back(m.add(place(spot), c, mixed(held, bound(UpperChest), .2f * smooth(-.1f, -.7f, spot.y))));
            }
            rings.push_back(ring);
            // Each step is length / rows whatever the pull, which therefore bends the tail without
            // stretching it.
            at += way * (length / rows);
            way = normalised(way + pull / static_cast<float>(rows));
        }
        for (int j = 0; j < rows; j++) m.band(rings[j], rings[j + 1]);
        m.bend();
        out.append(m);
    }

    void bun(const Piece& p, float mirror) {
        Model m;
        float r = p("r", .16f);
        // r alone decides how finely the ball is divided, even where wide, high and deep replace
        // it as radii.
        m.ball(place({mirror * p("x"), p("y"), p("z")}), Vec3{p("wide", r), p("high", r), p("deep", r)} * h, p("ribbon") ? p.other : colour * .96f, bound(Head), r > .05f ? 8 : 4, r > .05f ? 5 : 3);
        m.bend();
        out.append(m);
    }

    /// Where hair is combed back, its edge on the forehead is drawn.
    void line(const Piece& p) {
        Model  drawn;
        float  top = p("y", .735f);
        // v runs from the hair's edge up to .885 heads. The fourth power keeps the edge nearly
        // flat over the brow and drops it at the sides: .735 in the middle, .716 at x .5, .435 at
        // x 1.
        draw(drawn, Canvas(head), {12, 2, .012f * h, 1, false, [&](float u, float v) {
            float x = 2 * u - 1;
            return Vec2{x * .375f * h * lerp(1, .86f, v), f.chin + lerp(top - .30f * std::pow(std::abs(x), 4.f), .885f, v) * h};
        }, [&](float, float) { return colour * .94f; }});
        out.append(drawn);
    }
};

}

void growHair(Model& out, const Model& head, const Figure& figure, const Locks& locks, Colour colour) {
    Hair hair(out, head, figure, colour);
    for (const Piece& piece : locks) hair.grow(piece);
}

}
