/*
 * Walks the lines of a thing's text and drops each shape into the mesh pile of the body it belongs
 * to, carrying placing and tints downwards. Named parts open a body of their own; groups and used
 * texts are walked in place. buildThing() walks once to learn the size, then again with less and
 * less detail until the triangles fit the budget, for near and for far. Parts, points and fittings
 * are kept from the first walk.
 */
#include "shapes/thing_builder.hpp"

#include "shapes/thing_shape.hpp"

using Word = ThingLine::Word;
using Tints = std::vector<Colour>;

namespace {

// Number 0 is the thing itself and number i + 1 belongs to parts_[i], so `body - 1` is the parent
// written down, and -1 means the thing.
struct Body {
    float    height = 0;               // of its pivot over the thing's ground
    MeshPile pile;
};

class Builder {
public:
    Builder(const ThingTexts& texts, const TextPage& page, Finish finish) : bodies_(1), texts_(texts), page_(page), finish_(finish) {}

    void build(const std::vector<ThingLine>& lines, const Placing& base, int body, const Tints& tints);

    std::vector<Body>           bodies_;
    std::vector<Thing::Part>    parts_;
    std::vector<Thing::Point>   points_;
    std::vector<Thing::Fitting> fittings_;

private:
    void  part(const ThingLine& it, const Placing& base, int body, const Tints& tints);
    void  fitting(const ThingLine& it, const Placing& base, int body);
    void  shape(const ThingLine& it, const Placing& base, int body, const Tints& tints);

    const ThingTexts& texts_;
    const TextPage&   page_;
    Finish            finish_;
};

// Each entry multiplies what those before it made: a Row of 3 and a Ring of 4 give 12. Without
// entries there is one unmoved placing.
std::vector<Placing> copies(const ThingLine& it) {
    std::vector<Placing> all{{}};
    auto multiply = [&](const std::vector<Placing>& by) {
        std::vector<Placing> more;
        // The later entry stands on the left and so moves the whole pattern made so far: a Ring
        // after a Row turns the row as one.
        for (const Placing& a : by)
            for (const Placing& b : all) more.push_back(a * b);
        all = std::move(more);
    };
    for (const ThingLine::Copies& copy : it.copies) {
        std::vector<Placing> by;
        for (int i = 0; i < copy.count; i++) {
            if (copy.way == ThingLine::Copies::Row) by.push_back(Placing::moved(copy.step * static_cast<float>(i)));
            if (copy.way == ThingLine::Copies::Ring) {
                // With a step the ring is a fan about its middle: 3 copies at 30 stand at -30, 0
                // and 30 degrees. Without one, 4 copies stand at 0, 90, 180 and 270.
                float step = copy.step.y;
                by.push_back(Placing::turned(Quat::angles(0, step != 0 ? (i - (copy.count - 1) / 2.f) * step : 360.f * i / copy.count, 0)));
            }
            if (copy.way == ThingLine::Copies::Heap) {   // evenly spread over a dome, each lying its own way
                // `q` is the distance from the middle as a share of the radius: of 10 copies the
                // first has .96 and lies low at the rim, the last .17 and lies near the top.
                // Moving by -it.at undoes the line's own position, so that each copy tilts about
                // itself.
                float n = static_cast<float>(copy.count), q = std::sqrt((n - i - .7f) / n), t = static_cast<float>(i);
                Quat  own = Quat::angles(14 * std::sin(5.1f * t) + 22 * q, 77 * t, 14 * std::sin(3.7f * t));
                by.push_back(Placing::moved(it.at) * Placing::turned(Quat::angles(0, 137.5f * t, 0)) *
                             Placing::moved({0, copy.step.y * (1 - q * q), copy.step.x / 2 * q}) * Placing::turned(own) * Placing::moved(-it.at));
            }
        }
        if (copy.way == ThingLine::Copies::Mirror) {
            by = {{}, Placing::scaled(copy.step)};
            if (copy.step.x < 0 && copy.step.z < 0) by = {{}, Placing::scaled({-1, 1, 1}), Placing::scaled({1, 1, -1}), Placing::scaled({-1, 1, -1})};
        }
        multiply(by);
    }
    return all;
}

Tints chosen(const ThingLine& it, const Tints& given) {
    Tints tints;
    for (const ThingLine::Tint& tint : it.tints) {
        // `given` counts from 1, and 0 means the line's own colour. A number beyond the tints
        // handed over drops out, and later tints move up.
        if (!tint.given) tints.push_back(tint.colour);
        else if (static_cast<size_t>(tint.given) <= given.size()) tints.push_back(given[tint.given - 1]);
    }
    return tints;
}

// The mean scale: 2 by 2 by 2 gives 2, and so does 1 by 1 by 8. Mirroring makes the volume
// negative, hence the abs.
float unitOf(const Placing& p) { return std::cbrt(std::abs(p.volume())); }

Quat turnOf(const Placing& p) { return Quat::looking(p.z, p.y); }
// The same turn with x running the other way: turns about y and z change their sense, those about
// x do not.
Quat inTown(Quat turn) { return {turn.x, -turn.y, -turn.z, turn.w}; }

void Builder::build(const std::vector<ThingLine>& lines, const Placing& base, int body, const Tints& tints) {
    for (const ThingLine& it : lines) {
        if (it.word == Word::Point) {
            points_.push_back({it.name, body - 1, town * (base * it.at)});
        } else if (it.word == Word::With) {
            fitting(it, base, body);
        } else if (it.word == Word::Part || it.word == Word::Use) {
            Placing own = Placing::moved(it.at) * Placing::turned(Quat::angles(it.turn)) * Placing::scaled(it.scale);
            for (const Placing& copy : copies(it)) {
                // Read from the right: the line's own scale, turn and position, then the copy,
                // then the holder. So a Ring runs round the holder's origin, and a line at x = 50
                // circles it at 50.
                Placing place = base * copy * own;
                if (it.word == Word::Part) part(it, place, body, tints);
                else build(texts_.find(it.name)->lines, place, body, it.tints.empty() ? tints : chosen(it, tints));
            }
        } else {
            shape(it, base, body, tints);
        }
    }
}

// What moves gets a mesh of its own round its pivot: turned by the part, mirrored and stretched in the mesh.
void Builder::part(const ThingLine& it, const Placing& place, int body, const Tints& tints) {
    // "-" only groups: its lines go into the body at hand.
    if (it.name == "-") return build(it.inner, place, body, tints);
    Quat    turn = turnOf(place);
    // What remains without turn and position: scale and mirroring, which the part's pose cannot
    // hold and its vertices must.
    Placing rest = Placing::turned(turn.inverse()) * Placing{place.x, place.y, place.z, {}};
    // Both lists grow together, and before the inner lines are built: so the numbers match, and a
    // parent stands ahead of its children.
    parts_.push_back({it.name, body - 1, town * place.at, inTown(turn), nullptr, nullptr});
    bodies_.push_back({bodies_[body].height + parts_.back().at.y, {}});
    build(it.inner, rest, static_cast<int>(bodies_.size()) - 1, tints);
}

void Builder::fitting(const ThingLine& it, const Placing& base, int body) {
    Thing::Fitting made{it.name, body - 1, {}};
    for (const Placing& copy : copies(it)) {
        Placing place = base * copy * Placing::moved(it.at) * Placing::turned(Quat::angles(it.turn));
        made.places.push_back({town * place.at, inTown(turnOf(place))});
    }
    fittings_.push_back(std::move(made));
}

void Builder::shape(const ThingLine& it, const Placing& base, int body, const Tints& given) {
    float unit = unitOf(base);
    float height = bodies_[body].height + (town * (base * it.at)).y;
    // A leg stays however small it is, or from afar a table would float. isLeg() wants
    // centimetres, hence the 100.
    if (finish_.far && !it.keep && tooSmall(it, finish_, unit) && !isLeg(it, unit, height * 100)) return;

    Look  look = lookOf(it, chosen(it, given), page_);
    look.thin = thinness(it, finish_, unit) / 100;
    if (look.thin > 0) {
        look.layer = Layer::Thin;
        look.tile = 0;
    }
    constexpr float chest = 1.2f, wide = 60;             // metres; centimetres: of a roof that begins higher one sees the underside
    bool  roof = height > chest && std::min(it.size.x, it.size.z) * unit > wide;
    // Upright to within about 2.6 degrees, and not a roof seen from below: shapeOf() may then
    // leave undersides out.
    bool  stands = normalised(base.y).y > .999f && !roof;
    Solid solid = shapeOf(it, finish_, unit, stands, page_), heart;
    bool  painted = it.paint == Layer::Window || it.paint == Layer::Shop;
    if (it.word == Word::Sheet && look.surface == Surface::Solid && !painted) solid.bothSides();
    if (it.word == Word::Tuft) {                         // nobody looks through a crown of leaves
        bool  little = std::max(it.size.x, it.size.y) * unit < 200;      // centimetres: from afar few leaves are left of it
        float share = finish_.far && little ? .42f : .56f;       // smaller than the leaves hide, or it shows as a bare ball
        heart = solids::ball(it.size * share, finish_.far ? 3 : 7);
        for (Vec3& at : heart.at) at.y += it.size.y * (1 - share) / 2;
    }
    Placing own = Placing::moved(it.at) * Placing::turned(Quat::angles(it.turn));
    for (const Placing& copy : copies(it)) {
        Placing place = base * copy * own;
        paint(bodies_[body].pile, solid, place, look, bodies_[body].height);
        if (it.word == Word::Tuft) paint(bodies_[body].pile, heart, place, heartOf(look), bodies_[body].height);
    }
}

} // namespace

uint32_t triangles(const Thing& thing, bool far) {
    uint32_t all = 0;
    auto count = [&](const MeshRef& mesh) { all += mesh ? static_cast<uint32_t>(mesh->indices.size() / 3) : 0; };
    count(far ? thing.far : thing.near);
    for (const Thing::Part& part : thing.parts) count(far ? part.far : part.near);
    return all;
}

Thing buildThing(const ThingTexts& texts, const TextPage& page, const std::string& path, std::span<const Colour> colours) {
    const ThingText& text = *texts.find(path);
    Tints tints(colours.begin(), colours.end());
    auto  build = [&](Finish finish) {
        Builder builder(texts, page, finish);
        builder.build(text.lines, {}, 0, tints);
        return builder;
    };
    auto meshes = [&](Builder& from, Thing& into, MeshRef Thing::*body, MeshRef Thing::Part::*part) {
        into.*body = from.bodies_[0].pile.take(path);
        for (size_t i = 0; i < into.parts.size(); i++) into.parts[i].*part = from.bodies_[i + 1].pile.take(path + "/" + into.parts[i].name);
    };

    Thing thing;
    thing.path = path;
    Builder first = build({});                           // only to see how big it is
    // The finish decides which shapes are made and how round, but not these three lists, so they
    // fit the later walks too.
    thing.parts = first.parts_;
    thing.points = first.points_;
    thing.fittings = first.fittings_;
    meshes(first, thing, &Thing::near, &Thing::Part::near);
    thing.bounds = thing.near->bounds;
    for (const Thing::Part& part : thing.parts) {
        // Vertices are measured from their part's pivot; each holder, innermost first, carries
        // them one step outwards.
        std::vector<const Thing::Part*> above{&part};
        while (above.back()->parent >= 0) above.push_back(&thing.parts[above.back()->parent]);
        for (const Vertex& vertex : part.near->vertices) {
            Vec3 at = vertex.at;
            for (auto* holder : above) at = holder->at + holder->turn * at;
            thing.bounds.add(at);
        }
    }
    Vec3  size = thing.bounds.size();
    float longest = std::max({size.x, size.y, size.z});
    thing.farFrom = longest * 12;

    uint32_t budget = text.triangles ? text.triangles : std::max(size.x, size.z) < .16f ? 250 : 400;
    for (bool far : {false, true})
        for (float detail : {1.f, .8f, .65f, .5f, .42f}) {
            Builder builder = build({longest * 100, detail, far});
            uint32_t all = 0;
            for (const Body& body : builder.bodies_) all += body.pile.triangles();
            // The first that fits wins: 520, 430 and 380 triangles against a budget of 400 take
            // the third step, .65. The last step is taken whatever it comes to, so no mesh stays
            // unset.
            if (all > budget && detail > .42f) continue;
            if (far) meshes(builder, thing, &Thing::far, &Thing::Part::far);
            else meshes(builder, thing, &Thing::near, &Thing::Part::near);
            break;
        }
    if (uint32_t all = triangles(thing, true); !all || all > triangles(thing)) {   // a crowd of small things, or few big ones
        thing.far = thing.near;
        for (Thing::Part& part : thing.parts) part.far = part.near;
    }
    return thing;
}
