/*
 * Builds the cloth that hangs from a figure, skirts as rings around the body and aprons as open
 * sheets before it. Each piece first sets the fields from, to, stiff and pulled, which the
 * weights, the rows and the seated shape read, so they must be right before the first corner is
 * made. Corners are added row by row from the top to the hem and get their bone weights and seated
 * offset at once; skirts get their sway too. Faces follow, then normals, and only then is the
 * piece appended to the model.
 */
#include "shapes/person_clothes.hpp"

namespace tailor {

namespace {

class Hanging {
public:
    Hanging(Model& out, const Figure& figure, const Pieces& outfit) : out(out), f(figure), outfit(outfit), s(figure.size) {}

    /// Also coat tails (open in front), gowns, tunics and the round bodies of costumes.
    void skirt(const Piece& p) {
        from = f.heightOf(p("from", 1.86f));
        to = f.heightOf(p("to", -.9f));
        stiff = p("stiff");
        // A hem above the knee slides down the thigh when seated, to .01 s below the knee but by
        // no more than .135 s: ending .05 s above the knee it moves .06 s.
        pulled = to > f.knee ? std::min(to - f.knee + .01f * s, .135f * s) : 0;
        float length = from - to;
        bool  slit = p("slit") > 0, longer = to < f.knee - Bend * s;
        int   pleats = static_cast<int>(p("pleats")), columns = pleats > 0 ? 2 * pleats : 20;
        float flare = p("flare", 4) * .01f * s, loose = p("loose", pleats > 0 ? .45f : 2.2f) * .01f * s, bulge = p("bulge") * .01f * s, zigzag = p("zigzag") * .01f * s;

        std::vector<float> rows = to > f.crotch ? evenRows(bulge > 0 ? 6 : length > .12f * f.height ? 4 : 3) : rowsWhereItBends(bulge > 0 ? .10f * s : .17f * s);
        if (p("band")) {
            std::erase_if(rows, [](float q) { return q > .80f; });
            // Colours blend between rows, so each edge of the band needs two rows almost on top of
            // each other: .86 and .931 have the cloth's colour, .861 and .93 the band's.
            rows.insert(rows.end(), {.86f, .861f, .93f, .931f, 1});
        }

        Model m;
        std::vector<Model::Ring> rings;
        for (float q : rows) {
            float      y = from - length * q;
            auto       g = f.girth(std::max(y, f.hip + .012f * s));
            // The bulge follows a half circle, nothing at top and hem and full at q = .5; max
            // keeps rounding from giving the root a negative number.
            float      off = loose + flare * std::pow(q, pleats > 0 ? 1.3f : .95f) + bulge * std::sqrt(std::max(0.f, 1 - std::pow(2 * q - 1, 2.f)));
            bool       band = p("band") && q > .8605f && q < .9305f;
            Model::Ring ring;
            for (int i = 0; i < columns + slit; i++) {
                bool  inner = pleats > 0 && i % 2;
                // Pi / 2 is the front. A slit opens from nothing at the top to .32 radians at the
                // hem. In a closed pleated skirt the inner corners move .62 of a column on, so a
                // broad face of 1.62 columns is followed by a narrow one of .38.
                float a = slit ? Pi / 2 + .16f * q + (2 * Pi - .32f * q) * i / columns : Pi / 2 + 2 * Pi / columns * (i + (inner ? .62f : 0));
                float fold = pleats > 0 ? (inner ? -.0072f : .0084f) * s * smooth(.15f, .5f, q) : flare > .05f * s ? .004f * s * std::sin(a * 5) * q : 0;
                Vec3  at{(g.wide + off + fold) * std::cos(a), y + (i % 2 ? zigzag * q * q : 0), -.004f * s + (g.deep + off + fold) * std::sin(a)};
                Colour colour = (band ? p.other : p.colour) * (pleats > 0 ? (inner ? .70f : 1.06f) : 1.f);
                ring.push_back(m.add(at, colour, weights(at)));
                sit(m, ring.back(), a, fold, p("over", pleats > 0 ? 2.6f : 2), loose, off);
                sway(m, ring.back(), q);
            }
            rings.push_back(ring);
        }
        for (size_t j = 0; j + 1 < rings.size(); j++)
            for (int i = 0; i < columns; i++) {
                // A closed ring comes back to corner 0. A slit one has a corner more than it has
                // columns, so this never wraps and the front stays open.
                int k = (i + 1) % (columns + slit);
                m.quad(rings[j][i], rings[j][k], rings[j + 1][k], rings[j + 1][i], {0, (m.corners[rings[j][0]].at.y + m.corners[rings[j + 1][0]].at.y) / 2, 0},
                       p("band") && rows[j + 1] - rows[j] < .002f);
            }
        if (!slit) {
            // With a band the last five rows belong to it and the plain hem, so the lining starts
            // at .86, above the band; otherwise one row above the hem.
            const Model::Ring& last = rings[rings.size() - (p("band") ? 5 : 2)];
            lining(m, last, longer ? last : rings[rings.size() - 2], p.colour);
        }
        m.bend();
        out.append(m);
    }

    void apron(const Piece& p) {
        constexpr int Columns = 10, Rows = 8;
        from = f.heightOf(p("from", 3.1f));
        to = f.heightOf(p("to", -.6f));
        // The same object makes all pieces, so what a skirt before it left here must go.
        stiff = pulled = 0;
        float loose = (p("loose", 2.2f) + 2 * std::max(0.f, f.build)) * .01f * s;
        Model m;
        std::vector<Model::Ring> rings;
        for (int j = 0; j <= Rows; j++) {
            float      y = from + (to - from) * j / Rows, off = loose + (3 + p("flare")) * .01f * s * smooth(f.waist, f.knee, y);
            auto       g = f.girth(std::max(y, f.hip + .012f * s));
            Model::Ring ring;
            for (int i = 0; i <= Columns; i++) {
                // From one side to the other about the front: .62 radians each way on the chest,
                // 1.30 below the waist.
                float a = Pi / 2 - (2.f * i / Columns - 1) * (y > f.waist + .02f * s ? .62f : 1.30f);
                Vec3  at{std::cos(a) * (g.wide + off), y, g.forward + std::sin(a) * (g.deep + off)};
                ring.push_back(m.add(at, p.colour, weights(at)));
                sit(m, ring.back(), a, 0, 2.8f, off, off);
            }
            rings.push_back(ring);
        }
        for (int j = 0; j < Rows; j++) m.band(rings[j], rings[j + 1], false, false);
        for (auto& face : m.faces)                         // an open sheet: its front is the side that is seen
            if (cross(m.corners[face[1]].at - m.corners[face[0]].at, m.corners[face[2]].at - m.corners[face[0]].at).z < 0)
                std::swap(face[1], face[2]);
        // Only after the turning, as normals come from the order of the corners in each face.
        m.bend();
        out.append(m);
    }

private:
    Model&        out;
    const Figure& f;
    const Pieces& outfit;
    float         s;
    float         from = 0, to = 0, stiff = 0;
    float         pulled = 0;                              // over the knees, when seated

    static constexpr float Bend = .055f;                   // above and below the knee, on somebody of 1.56 m

    /// From the hips to the thighs, left to right by x; long cloth goes on to the shins.
    Weights weights(Vec3 at) const {
        float   legs = (1 - stiff) * smooth(f.hip + .01f * s, f.hip - .15f * s, at.y), right = smooth(-.6f, .6f, at.x / f.hipGirth.wide);
        // Half the share goes over to the shins by the knee and the other half by .10 s below it,
        // so cloth at the knee follows both bones equally.
        float   shins = .5f * smooth(f.knee + .09f * s, f.knee, at.y) + .5f * smooth(f.knee, f.knee - .10f * s, at.y);     // as the legs bend
        Weights w = at.y > f.hip ? f.trunkWeights({0, at.y, 0}) : bound(Hips);
        return mixed(w, mixed(bound(LeftThigh, LeftShin, shins), bound(RightThigh, RightShin, shins), right), legs);
    }

    // Rows are shares of the way down.

    static std::vector<float> evenRows(int count) {
        std::vector<float> rows;
        for (int j = 0; j <= count; j++) rows.push_back(static_cast<float>(j) / count);
        return rows;
    }

    /// Below the seat and round the knees, and between them where it is far.
    std::vector<float> rowsWhereItBends(float most) const {
        std::vector<float> rows{0};
        float              last = from;
        auto               add = [&](float y) {
            // No step is longer than `most`: .40 to go with .17 allowed gives int(2.35) + 1 = 3
            // steps of .133. Heights must come from top to bottom.
            int steps = static_cast<int>((last - y) / most) + 1;
            for (int i = 1; i <= steps; i++) rows.push_back((from - lerp(last, y, static_cast<float>(i) / steps)) / (from - to));
            last = y;
        };
        for (float y : {f.hip, f.hip - .08f * s, f.knee + Bend * s, f.knee, f.knee - Bend * s})
            if (y < from - .03f * s && y > to + .03f * s) add(y);
        add(to);
        return rows;
    }

    /// How far trousers under it stand off the leg.
    float trousers(float y) const {
        float at = f.markOf(y), most = 0;
        each(outfit, "legs", [&](const Piece& p) {
            float end = p("to", -1.94f);
            // In hundredths of s, like `room` below. Flare grows with the share of the way to the
            // end: flare 2 at mark -.97 of -1.94 adds 1.
            if (at <= p("from", 1.9f) && at >= end) most = p("loose", 1) + p("flare") * std::max(0.f, at / end);
        });
        return most;
    }

    /// Close around both thighs, over the knees and down before the shins, where wide cloth stays a little wide.
    void sit(Model& m, int corner, float angle, float fold, float over, float loose, float off) const {
        Vec3 at = m.corners[corner].at;
        // Whatever hangs lower is lifted to one height just over the thighs, without moving in or
        // out.
        if (stiff > 0)                                     // stands round the hips, above the lap
            return m.move("SkirtSit", corner, Up * std::max(0.f, f.hip + f.thighThick + .03f * s - at.y));

        float across = std::cos(angle), ahead = std::sin(angle);
        auto  g = f.girth(std::max(at.y, f.hip + .012f * s));
        float out = std::max(loose, (trousers(at.y) + .6f) * .01f * s) + fold;
        Vec3  trunk{across * (g.wide + out), at.y, -.004f * s + ahead * (g.deep + out)};
        if (at.y >= f.hip)
            return m.move("SkirtSit", corner, (trunk - at) * (to < f.hip ? smooth(std::min(from, f.waist + .03f * s), f.hip, at.y) : 0));    // capes stay as they are

        // The cube leaves the cloth at the hips in place and pulls mostly at the hem: halfway down
        // it moves by an eighth of `pulled`.
        float down = (f.hip - at.y) / (f.hip - to), y = at.y - pulled * down * down * down;
        // Full from .04 s to .10 s below the hips, gone at .24 s, and only behind.
        float seat = std::max(0.f, -ahead) * smooth(f.hip + .02f * s, f.hip - .04f * s, y) * smooth(f.hip - .24f * s, f.hip - .10f * s, y);
        float knee = smooth(.09f * s, 0, std::abs(y - f.knee));
        float lap = ahead > 0 ? smooth(.14f * s, .04f * s, std::abs(y - f.hip + .06f * s)) : 0;
        // In hundredths of s: before the knee, with `over` at 2, no trousers and the hips far off,
        // it is 2 + 5 = 7, so .07 s.
        float room = over + trousers(y) + (ahead > 0 ? 5 : 1.5f) * knee + 1.6f * lap + 3 * seat;           // cloth bends inwards where legs do
        float thick = lerp(f.thighThick, f.kneeThick, clamp01((f.hip - y) / (f.hip - f.knee))) + room * .01f * s + .4f * fold + .3f * off * smooth(f.knee + .02f * s, f.ankle, y);
        float sag = ahead > 0 ? .045f * s * std::max(0.f, 1 - 2 * std::abs(across)) : 0;        // between the legs
        // The root lifts the sides of the front: where `ahead` is .25 the cloth already stands at
        // half the height.
        float round = ahead > 0 ? std::sqrt(ahead) : ahead;               // flat over two thighs side by side, not an arch above them
        Vec3  legs{across * (f.legWide + thick), y, -.004f * s + round * (thick * 1.04f - sag)};
        // Shapes keep the way from the resting corner, not the place it ends at, hence the `- at`.
        m.move("SkirtSit", corner, lerp(trunk, legs, smooth(f.hip, f.hip - .09f * s, y)) - at);
    }

    void sway(Model& m, int corner, float down) const {
        // Grows with the square, so the waist stays still: .07 s at the hem, but .0175 s halfway.
        float far = .07f * s * down * down;
        m.move("SkirtLeft", corner, {-far, 0, 0});
        m.move("SkirtRight", corner, {far, 0, 0});
    }

    /// Closes a skirt from below: nobody ever looks up one. Seated it lies at `hem`.
    void lining(Model& m, const Model::Ring& ring, const Model::Ring& hem, Colour colour) const {
        Vec3    middle, seated;
        Weights weights{};
        float   share = 1.f / ring.size();
        // A copy, because the shape grows with the corners added below.
        auto    sitting = m.shape("SkirtSit");
        for (size_t i = 0; i < ring.size(); i++) {
            middle += m.corners[ring[i]].at * share;
            seated += (m.corners[hem[i]].at + sitting[hem[i]].at) * share;
            for (int b = 0; b < Joints; b++) weights[b] += m.corners[ring[i]].weights[b] * share;
        }
        Model::Ring edge;
        for (size_t i = 0; i < ring.size(); i++) {
            Corner c = m.corners[ring[i]];
            Vec3   hemSeated = m.corners[hem[i]].at + sitting[hem[i]].at;
            // Drawn in by a twenty-fifth so that it does not lie in the cloth itself, and without
            // outline. `ring` and `hem` must be equally long, as corners are paired by index.
            edge.push_back(m.add(lerp(c.at, middle, .04f), colour * .8f, c.weights, .6f, 0));
            m.move("SkirtSit", edge.back(), lerp(hemSeated, seated, .04f) - m.corners[edge.back()].at);
        }
        int top = m.add(middle, colour * .76f, weights, .6f, 0);
        m.move("SkirtSit", top, seated - middle);
        // The point to turn away from lies above the middle, so the fan faces down.
        for (size_t i = 0; i < edge.size(); i++) m.face(edge[i], edge[(i + 1) % edge.size()], top, middle + Up);
    }
};

}

void hangSkirts(Model& skirt, const Figure& figure, const Pieces& outfit) {
    Hanging hanging(skirt, figure, outfit);
    each(outfit, "skirt", [&](const Piece& p) { hanging.skirt(p); });
    each(outfit, "apron", [&](const Piece& p) { hanging.apron(p); });
}

}
