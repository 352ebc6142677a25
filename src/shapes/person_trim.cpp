/*
 * Adds trimmings to a finished cloth: strips, quads, dots, vees and prints are drawn on its front
 * or back, while collars, belts and balls are built as small models of their own. The two entry
 * points run the same pass and differ only in which pieces they take, those with a skirt number
 * above 0 or the others. Everything made is gathered in a separate model, which is appended to the
 * cloth after the last piece.
 */
#include "shapes/person_clothes.hpp"

// What is laid on finished clothes. Widths are centimetres on somebody of 1.56 m, heights are marks of the figure.
namespace tailor {

namespace {

class Trim {
public:
    // Centimetres grow with the figure: at size 1 a width of 5 is .05, at size 2 it is .1. The
    // figure and the cloth are held by reference and must outlive this object.
    Trim(Model& body, const Figure& figure) : body(body), f(figure), cm(.01f * figure.size), front(body), back(body, true) {}

    // Shapes not named here are passed over, so a whole outfit can be handed in, with its tops and
    // legs.
    void add(const Piece& p) {
        if (p.shape == "collar") collar(p);
        if (p.shape == "belt")   belt(p);
        if (p.shape == "ball")   ball(p);
        if (p.shape == "strip")  bothSides(p, &Trim::strip);
        if (p.shape == "quad")   bothSides(p, &Trim::quad);
        if (p.shape == "dot")    bothSides(p, &Trim::dot);
        if (p.shape == "vee")    vee(p);
        if (p.shape == "print")  print(p);
    }

    Model added;

private:
    Model&        body;
    const Figure& f;
    float         cm;
    Canvas        front, back;

    Drawing drawing(const Piece& p, int across, int along) const {
        // Lift is given in tenths of a centimetre; without one, the drawing lies .4 cm off the
        // cloth.
        Drawing d{across, along, p("lift", 4) * .1f * cm};
        d.paint = [colour = p.colour](float, float) { return colour; };
        return d;
    }

    const Canvas& side(const Piece& p) const { return p("back") ? back : front; }

    // The second pass turns the sign of x and leaves the height alone, so the pair lies left and
    // right on the same side of the cloth.
    void bothSides(const Piece& p, void (Trim::*put)(const Piece&, float)) {
        (this->*put)(p, 1);
        if (p("both")) (this->*put)(p, -1);
    }

    void strip(const Piece& p, float mirror) {
        Vec2 from{mirror * p("x") * cm, f.heightOf(p("y"))}, to{mirror * p("x2", p("x")) * cm, f.heightOf(p("y2"))};
        // The direction turned by a quarter, at length 1. The small floor keeps a strip without
        // length from dividing by zero.
        Vec2 way = to - from, aside = Vec2{-way.y, way.x} / std::max(length(way), 1e-6f);
        // One step for each 2.5 cm, so 20 cm are cut into 8; a shorter strip still gets one.
        auto d = drawing(p, 1, std::max(1, static_cast<int>(length(way) / (2.5f * cm))));
        // Across, u from 0 to 1 runs from -1 to 1, so "wide" is half the width. From wide 2 to
        // wide2 4 the strip reaches 3 cm to each side at the middle.
        d.place = [=, this](float u, float v) { return from + way * v + aside * ((2 * u - 1) * (p("wide") + (p("wide2", p("wide")) - p("wide")) * v) * cm); };
        draw(added, side(p), d);
    }

    void quad(const Piece& p, float mirror) {
        auto corner = [&](const char* x, const char* y) { return Vec2{mirror * p(x) * cm, f.heightOf(p(y))}; };
        Vec2 a = corner("x1", "y1"), b = corner("x2", "y2"), c = corner("x3", "y3"), e = corner("x4", "y4");
        auto d = drawing(p, std::max(1, static_cast<int>(length(c - e) / (4 * cm))), std::max(1, static_cast<int>(length(e - a) / (2.5f * cm))));
        // The corners go round the quad: one edge runs from 1 to 2, the opposite one from 4 to 3.
        // Swapping 3 and 4 would cross it over itself.
        d.place = [=](float u, float v) { return lerp(lerp(a, b, u), lerp(e, c, u), v); };
        draw(added, side(p), d);
    }

    /// With `points` a star or a flower, `deep` the share cut away between them.
    void dot(const Piece& p, float mirror) {
        Vec2  middle{mirror * p("x") * cm, f.heightOf(p("y"))};
        float radius = p("r", 1) * cm, points = p("points"), deep = p("deep", .5f);
        // A star gets two steps for each point, so that tips and notches both fall on a step: 5
        // points make 10. Plain dots have 10 steps above a radius of 1.5 and 6 otherwise.
        auto  d = drawing(p, points > 0 ? static_cast<int>(2 * points) : p("r", 1) > 1.5f ? 10 : 6, 1 + static_cast<int>(p("r", 1) / 3.5f));
        d.disc = true;
        d.place = [=](float u, float v) {
            // The cosine is 1 at a tip and -1 at a notch, so with deep .5 the notches lie at half
            // the radius. The quarter turn added to the angle sets the first tip upright.
            float r = radius * v * (points > 0 ? 1 - deep * (.5f - .5f * std::cos(2 * Pi * u * points)) : 1), a = 2 * Pi * u + Pi / 2;
            return middle + Vec2{std::cos(a), std::sin(a)} * r;
        };
        draw(added, side(p), d);
    }

    /// What an open jacket shows: a point below, wide at the neck.
    void vee(const Piece& p) {
        float low = f.heightOf(p("y", 2.5f)), high = f.neck + .2f * cm, wide = p("wide", 5) * cm;
        auto  d = drawing(p, 4, 10);
        // At v 0 the width is 0, which makes the point. The power widens it early: half way up it
        // has .57 of its full width.
        d.place = [=](float u, float v) { return Vec2{(2 * u - 1) * wide * std::pow(v, .8f), low + (high - low) * v}; };
        draw(added, front, d);
    }

    /// The same mark scattered over a cloth, front and back, in two shifted rows.
    void print(const Piece& p) {
        float from = p("from", 1.4f), to = p("to", 3.6f), step = p("step", 5.5f);
        for (bool behind : {false, true}) {
            int row = 0;
            // With a step of 5.5 the rows lie 4.4 cm apart, the first 2.2 cm above "from". Even
            // rows have marks at -2 to 2 steps, odd rows at -1.5 to 1.5, which shifts them by half
            // a step.
            for (float y = f.heightOf(from) + step * .4f * cm; y < f.heightOf(to); y += step * .8f * cm, row++)
                for (float x = row % 2 ? -1.5f : -2; x <= 2; x++) {
                    // Marks beyond .85 of the half width are left out, as they would come too near
                    // the sides. Below the hip the width of the hip counts.
                    if (std::abs(x) * step * cm > f.girth(std::max(y, f.hip)).wide * .85f) continue;
                    Piece mark = p;
                    mark.numbers["x"] = x * step;
                    // dot turns marks into heights itself, so the height has to go back to a mark
                    // first.
                    mark.numbers["y"] = f.markOf(y);
                    mark.numbers["back"] = behind;
                    dot(mark, 1);
                }
        }
    }

    /// Stands around the neck and folds outwards, open in front.
    void collar(const Piece& p) {
        constexpr int Columns = 16;
        float open = p("open", .4f), inner = p("in", 1.2f), outer = p("out", 1.6f), high = p("high", 2.4f), low = p("low", .4f), drop = p("drop", 1);
        Model cloth;
        std::vector<Model::Ring> rings;
        for (int k = 0; k < 3; k++) {
            Model::Ring ring;
            for (int i = 0; i <= Columns; i++) {
                // Starts and ends "open" radians away from straight ahead, so .4 leaves a gap of
                // .8. "infront" falls from 1 ahead to 0 behind and lowers the collar towards the
                // front.
                float a = Pi / 2 + open + (2 * Pi - 2 * open) * i / Columns, infront = std::pow(.5f + .5f * std::sin(a), 2.f);
                float r = (k == 0 ? inner : k == 1 ? lerp(inner, outer, .35f) : outer) * f.neckThick;
                // The three rings are the inner edge, the fold and the outer edge. With the
                // defaults they stand 2.4, 2.7 and .4 cm above the neck behind; towards the front
                // the last one drops the most.
                float y = f.neck + (k < 2 ? high - drop * .35f * infront + k * .3f : low - drop * infront) * cm;
                ring.push_back(cloth.add({std::cos(a) * r, y, -cm + std::sin(a) * r * (k == 2 ? 1 + .16f * infront : 1)}, p.colour, bound(UpperChest, Neck, .35f)));
            }
            rings.push_back(ring);
        }
        cloth.band(rings[0], rings[1], false, false);
        cloth.band(rings[1], rings[2], false, false);
        cloth.bend();
        added.append(cloth);
    }

    /// A ring around trunk or neck: belt, sash, scarf.
    void belt(const Piece& p) {
        constexpr int Columns = 18;
        float y = f.heightOf(p("y", 2)), half = p("high", 3) * .5f * cm, loose = p("loose", 2) * cm, thick = p("thick", .5f) * cm;
        // Above 3.7 the ring goes round the neck, with its thickness and its bones instead of the
        // trunk's.
        bool  atNeck = p("y", 2) > 3.7f;
        Model cloth;
        std::vector<Model::Ring> rings;
        // Height and outward share of the four rings, from bottom to top. With the defaults they
        // lie 1.75, 2.5, 2.5 and 1.75 cm off the body, so both edges turn inwards.
        for (auto [up, out] : {Vec2{-1, -.5f}, Vec2{-.85f, 1}, Vec2{.85f, 1}, Vec2{1, -.5f}}) {
            Model::Ring ring;
            for (int i = 0; i < Columns; i++) {
                float a = 2 * Pi * i / Columns, h = y + up * half, r = loose + out * thick;
                auto  g = atNeck ? Figure::Girth{f.neckThick * 1.25f, f.neckThick * 1.25f, -.3f * cm} : f.girth(h);
                Vec3  at{(g.wide + r) * std::cos(a), h, g.forward + (g.deep + r) * std::sin(a)};
                // On the trunk the weights are taken at the middle for this height, so a whole
                // ring bends as one.
                ring.push_back(cloth.add(at, p.colour, atNeck ? bound(UpperChest, Neck, .4f) : f.trunkWeights({0, h, 0})));
            }
            rings.push_back(ring);
        }
        for (size_t k = 0; k + 1 < rings.size(); k++) cloth.band(rings[k], rings[k + 1]);
        cloth.bend();
        added.append(cloth);
    }

    void ball(const Piece& p) {
        Vec3  at{p("x") * cm, f.heightOf(p("y")), 0};
        float behind = p("z") < 0 ? -1 : 1;
        // z counts outwards from the body: 1 is 1 cm before the front, -1 is 1 cm behind the back,
        // and 0 sits on the front.
        at.z = behind * f.girth(at.y).deep + p("z") * cm;
        Model cloth;
        float r = p("r", 3);
        cloth.ball(at, Vec3{p("wide", r), p("high", r), p("deep", r)} * cm, p.colour, f.trunkWeights(at), 10, 5);
        cloth.bend();
        added.append(cloth);
    }
};

}

static void add(Model& cloth, const Figure& figure, const Pieces& outfit, bool onSkirt) {
    // Someone without a skirt has an empty cloth here, and there is nothing to lay marks on.
    if (cloth.corners.empty()) return;
    Trim trim(cloth, figure);
    for (const Piece& piece : outfit)
        if ((piece("skirt") > 0) == onSkirt) trim.add(piece);
    cloth.append(trim.added);
}

void trim(Model& body, const Figure& figure, const Pieces& outfit) {
    add(body, figure, outfit, false);
}

void print(Model& skirt, const Figure& figure, const Pieces& outfit) {
    add(skirt, figure, outfit, true);
}

}
