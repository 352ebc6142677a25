/*
 * Hangs skirts and aprons on a figure as rings of corners, from the upper edge down, joined by
 * strips of faces. hangSkirts passes the pieces of an outfit to one Hanging, first the skirts,
 * then the aprons, and each is built in a Model of its own that is appended to the shared one. For
 * a corner, weights gives its hold on the joints, sit its place when seated, and for skirts sway
 * its swing. skirt and apron set from and to before they add corners, since sit reads to.
 */
#include "platform/shapes/person_clothes.hpp"

namespace tailor {

namespace {

class Hanging {
public:
    Hanging(Model& out, const Figure& figure) : out(out), f(figure), s(figure.size) {}

    /// Also coat tails (open in front), gowns, tunics and the round bodies of costumes.
    void skirt(const Piece& p) {
        from = f.heightOf(p("from", 1.86f));
        to = f.heightOf(p("to", -.9f));
        stiff = p("stiff");
        float length = from - to;
        // A gown ends lower than a quarter of the way from ankle to knee; it gets no seated shape
        // and no lining.
        bool  gown = to < f.ankle + .25f * (f.knee - f.ankle), slit = p("slit") > 0;
        int   pleats = static_cast<int>(p("pleats")), columns = pleats > 0 ? 2 * pleats : 20;
        float flare = p("flare", 4) * .01f * s, loose = p("loose", pleats > 0 ? .45f : 2.2f) * .01f * s, bulge = p("bulge") * .01f * s, zigzag = p("zigzag") * .01f * s;

        std::vector<float> rows;                           // share of the way down
        int count = bulge > 0 || length > .3f * f.height ? 6 : length > .12f * f.height ? 4 : 3;
        for (int j = 0; j <= count; j++)
            if (float q = static_cast<float>(j) / count; !p("band") || q < .78f) rows.push_back(q);
        // Rows .001 apart make the band's colour start and end sharply: .86 has the skirt's colour
        // and .861 the band's, .93 the band's and .931 the skirt's.
        if (p("band"))
            rows.insert(rows.end(), {.86f, .861f, .93f, .931f, 1});

        Model m;
        std::vector<Model::Ring> rings;
        for (float q : rows) {
            float      y = from - length * q;
            // Below the hips the girth is held at its value just above them, so that the cloth
            // hangs free instead of following the legs.
            auto       g = f.girth(std::max(y, f.hip + .012f * s));
            // The bulge is half an ellipse: nothing at the top and the hem, all of it at q = .5.
            // The max guards the root against a rounding error below zero.
            float      off = loose + flare * std::pow(q, .95f) + bulge * std::sqrt(std::max(0.f, 1 - std::pow(2 * q - 1, 2.f)));
            bool       band = p("band") && q > .8605f && q < .9305f;
            Model::Ring ring;
            for (int i = 0; i < columns + slit; i++) {
                bool  inner = pleats > 0 && i % 2;
                // Pi / 2 is the front. A slit opens from nothing at the top to .32 radians at the
                // hem. Pleats push the inner columns .62 of a step on, so that the folds lie to
                // one side.
                float a = slit ? Pi / 2 + .16f * q + (2 * Pi - .32f * q) * i / columns : Pi / 2 + 2 * Pi / columns * (i + (inner ? .62f : 0));
                float fold = pleats > 0 ? (inner ? -.0072f : .0084f) * s * smooth(0, .35f, q) : flare > .05f * s ? .004f * s * std::sin(a * 5) * q : 0;
                Vec3  at{(g.wide + off + fold) * std::cos(a), y + (i % 2 ? zigzag * q * q : 0), -.004f * s + (g.deep + off + fold) * std::sin(a)};
                Colour colour = (band ? p.other : p.colour) * (pleats > 0 ? (inner ? .70f : 1.06f) : 1.f);
                ring.push_back(m.add(at, colour, weights(at)));
                if (!gown) sit(m, ring.back(), a, fold, p("over", 2));
                sway(m, ring.back(), q);
            }
            rings.push_back(ring);
        }
        for (size_t j = 0; j + 1 < rings.size(); j++)
            for (int i = 0; i < columns; i++) {
                // With a slit there is one column more and no wrap, so the front stays open;
                // otherwise the last column joins the first.
                int k = (i + 1) % (columns + slit);
                m.quad(rings[j][i], rings[j][k], rings[j + 1][k], rings[j + 1][i], {0, (m.corners[rings[j][0]].at.y + m.corners[rings[j + 1][0]].at.y) / 2, 0},
                       p("band") && rows[j + 1] - rows[j] < .002f);
            }
        // Reads the seated moves of the rows, so it comes after them. With a band it closes the
        // ring at .86, above the band, else the last ring but one.
        if (!slit && !gown) lining(m, rings[rings.size() - (p("band") ? 5 : 2)], rings[rings.size() - 2], p.colour);
        m.bend();
        out.append(m);
    }

    void apron(const Piece& p) {
        constexpr int Columns = 10, Rows = 8;
        from = f.heightOf(p("from", 3.1f));
        to = f.heightOf(p("to", -.6f));
        float loose = (p("loose", 2.2f) + 2 * std::max(0.f, f.build)) * .01f * s;
        Model m;
        std::vector<Model::Ring> rings;
        for (int j = 0; j <= Rows; j++) {
            float      y = from + (to - from) * j / Rows, off = loose + (3 + p("flare")) * .01f * s * smooth(f.waist, f.knee, y);
            auto       g = f.girth(std::max(y, f.hip + .012f * s));
            Model::Ring ring;
            for (int i = 0; i <= Columns; i++) {
                // The bib spans .62 radians to either side of the front; from just above the waist
                // down it is 1.30.
                float a = Pi / 2 - (2.f * i / Columns - 1) * (y > f.waist + .02f * s ? .62f : 1.30f);
                Vec3  at{std::cos(a) * (g.wide + off), y, g.forward + std::sin(a) * (g.deep + off)};
                ring.push_back(m.add(at, p.colour, weights(at)));
                sit(m, ring.back(), a, 0, 1.6f);
            }
            rings.push_back(ring);
        }
        for (int j = 0; j < Rows; j++) m.band(rings[j], rings[j + 1], false, false);
        for (auto& face : m.faces)                         // an open sheet: its front is the side that is seen
            if (cross(m.corners[face[1]].at - m.corners[face[0]].at, m.corners[face[2]].at - m.corners[face[0]].at).z < 0)
                std::swap(face[1], face[2]);
        m.bend();
        out.append(m);
    }

private:
    Model&        out;
    const Figure& f;
    float         s;
    float         from = 0, to = 0, stiff = 0;

    /// From the hips to the thighs, left to right by x; long cloth goes on to the shins.
    Weights weights(Vec3 at) const {
        float   legs = (1 - stiff) * smooth(f.hip - .002f * s, f.hip - .088f * s, at.y), right = smooth(-.6f, .6f, at.x / f.hipGirth.wide);
        float   shins = .9f * smooth(f.knee + .10f * s, f.knee - .12f * s, at.y);
        // Above the hips x and z are dropped, so a whole row bends alike with the trunk. With
        // stiff at 1 the legs get no share at all.
        Weights w = at.y > f.hip ? f.trunkWeights({0, at.y, 0}) : bound(Hips);
        return mixed(w, mixed(bound(LeftThigh, LeftShin, shins), bound(RightThigh, RightShin, shins), right), legs);
    }

    /// Close around both thighs and down to the knees.
    void sit(Model& m, int corner, float angle, float fold, float over) const {
        Vec3 at = m.corners[corner].at;
        if (at.y >= f.hip) return;
        // A hem below the knees is drawn up to just above them, a shorter one keeps its height.
        // The closing in is complete after .35 of the way down.
        float down = clamp01((f.hip - at.y) / (f.hip - to)), y = lerp(f.hip, std::max(to, f.knee + .035f * s), down), close = smooth(0, .35f, down);
        float thick = lerp(f.thighThick, f.kneeThick, (f.hip - y) / (f.hip - f.knee)) + over * .01f * s + fold * .4f;
        Vec3  there{std::cos(angle) * (f.legWide + thick), y, -.004f * s + std::sin(angle) * thick * 1.04f};
        m.move("SkirtSit", corner, Vec3{lerp(at.x, there.x, close), y, lerp(at.z, there.z, close)} - at);
    }

    void sway(Model& m, int corner, float down) const {
        // Grows with the square: half way down, the swing is a quarter of the hem's.
        float far = .07f * s * down * down;
        m.move("SkirtLeft", corner, {-far, 0, 0});
        m.move("SkirtRight", corner, {far, 0, 0});
    }

    /// Closes a skirt from below: nobody ever looks up one. Seated it lies at the hem.
    void lining(Model& m, const Model::Ring& ring, const Model::Ring& hem, Colour colour) const {
        Vec3    middle, seated;
        Weights weights{};
        float   share = 1.f / ring.size();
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
            edge.push_back(m.add(lerp(c.at, middle, .04f), colour * .8f, c.weights, .6f, 0));
            m.move("SkirtSit", edge.back(), lerp(hemSeated, seated, .04f) - m.corners[edge.back()].at);
        }
        int top = m.add(middle, colour * .76f, weights, .6f, 0);
        m.move("SkirtSit", top, seated - middle);
        for (size_t i = 0; i < edge.size(); i++) m.face(edge[i], edge[(i + 1) % edge.size()], top, middle + Up);
    }
};

}

void hangSkirts(Model& skirt, const Figure& figure, const Pieces& outfit) {
    Hanging hanging(skirt, figure);
    each(outfit, "skirt", [&](const Piece& p) { hanging.skirt(p); });
    each(outfit, "apron", [&](const Piece& p) { hanging.apron(p); });
}

}
