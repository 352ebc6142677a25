/*
 * Turns the text lines of a thing into meshes, a near and a far one for the thing and for its
 * moving parts. Builder walks the lines recursively: build handles points, parts and uses of other
 * texts, shape makes a Solid, paints it by lookOf and passes its copies to put, which writes them
 * into the pile of the current body. Body 0 is the thing itself and body i + 1 belongs to
 * parts_[i]. buildThing runs a Builder once to measure the thing, then again with ever less detail
 * until the triangles fit the budget or the lowest detail is reached.
 */
#include "platform/shapes/thing_builder.hpp"

#include "platform/shapes/mesh_pile.hpp"
#include "platform/shapes/placing.hpp"
#include "platform/shapes/solids.hpp"
#include "platform/shapes/text_page.hpp"

using Word = ThingLine::Word;
using Tints = std::vector<Colour>;

namespace {

// Texts are written as one stands before a thing, in centimetres: their x is to the thing's own left.
const Placing town = Placing::scaled({-.01f, .01f, .01f});

constexpr float tileMetres(Layer layer) {
    switch (layer) {
        case Layer::Plain: case Layer::Plaster: return 4;
        case Layer::Asphalt: return 6;
        case Layer::Grass: return 3;
        default: return 2;
    }
}

struct Body {
    float    height = 0;               // of its pivot over the thing's ground
    MeshPile pile;
    uint32_t triangles = 0;
};

/// How fine to build.
struct Finish {
    float size = 1;                    // the whole thing's longest side; smaller shapes get fewer sides
    float detail = 1;                  // below 1 when the first try was over budget
    bool  far = false;
};

/// Colours and paint of one shape.
struct Look {
    Colour  low, high;                 // from its underside to its top
    Layer   layer = Layer::Plain;
    Surface surface = Surface::Solid;
    float   tile = 0;                  // metres that a repeating picture covers; 0 if it shows once
    Vec2    from, to{1, 1};            // the part of the picture that shows
};

// Gathers bodies, parts and points while it walks. parts_ and bodies_ grow together, so body - 1
// is the parent's index in parts_, with -1 for the thing itself. It keeps references to the texts
// and the page, which must outlive it.
class Builder {
public:
    Builder(const ThingTexts& texts, const TextPage& page, Finish finish) : bodies_(1), texts_(texts), page_(page), finish_(finish) {}

    void build(const std::vector<ThingLine>& lines, const Placing& base, int body, const Tints& tints);

    std::vector<Body>         bodies_;
    std::vector<Thing::Part>  parts_;
    std::vector<Thing::Point> points_;

private:
    void  part(const ThingLine& it, const Placing& base, int body, const Tints& tints);
    void  shape(const ThingLine& it, const Placing& base, int body, const Tints& tints);
    Solid solid(const ThingLine& it, const Placing& base, float unit) const;
    Solid flat(const ThingLine& it) const;
    Solid letters(const ThingLine& it, const TextPage::Place& place) const;
    int   sides(const ThingLine& it, Vec3 size, float unit) const;
    bool  tooSmall(const ThingLine& it, float unit) const;
    void  put(const Solid& solid, const Placing& place, int body, Look look);

    const ThingTexts& texts_;
    const TextPage&   page_;
    Finish            finish_;
};

// The places of a line's copies, as the product of its groups: a row of 3 and then a ring of 4
// make 12. A later group acts on the result of the earlier ones, so here the whole row goes round.
// Without a group there is one copy in place; a row with count 0 leaves none.
std::vector<Placing> copies(const ThingLine& it) {
    std::vector<Placing> all{{}};
    auto multiply = [&](const std::vector<Placing>& by) {
        std::vector<Placing> more;
        for (const Placing& a : by)
            for (const Placing& b : all) more.push_back(a * b);
        all = std::move(more);
    };
    for (const ThingLine::Copies& copy : it.copies) {
        std::vector<Placing> by;
        for (int i = 0; i < copy.count; i++) {
            if (copy.way == ThingLine::Copies::Row) by.push_back(Placing::moved(copy.step * static_cast<float>(i)));
            if (copy.way == ThingLine::Copies::Ring) {
                // With a step the ring is a fan about the line's own place: 3 copies at 20 degrees
                // stand at -20, 0 and 20. Without one they share the full turn, 4 of them at 0,
                // 90, 180 and 270.
                float step = copy.step.y;
                by.push_back(Placing::turned(Quat::angles(0, step != 0 ? (i - (copy.count - 1) / 2.f) * step : 360.f * i / copy.count, 0)));
            }
            if (copy.way == ThingLine::Copies::Heap) {   // evenly spread over a dome, each lying its own way
                // q falls from the rim to the middle, and the root spreads the copies evenly by
                // area. With n = 10 the first has q = .96 and lies at .07 of the height step.y,
                // the last has q = .17 and lies at .97 of it.
                float n = static_cast<float>(copy.count), q = std::sqrt((n - i - .7f) / n), t = static_cast<float>(i);
                Quat  own = Quat::angles(14 * std::sin(5.1f * t) + 22 * q, 77 * t, 14 * std::sin(3.7f * t));
                by.push_back(Placing::moved(it.at) * Placing::turned(Quat::angles(0, 137.5f * t, 0)) *
                             Placing::moved({0, copy.step.y * (1 - q * q), copy.step.x / 2 * q}) * Placing::turned(own) * Placing::moved(-it.at));
            }
        }
        if (copy.way == ThingLine::Copies::Mirror) {
            by = {{}, Placing::scaled(copy.step)};
            // Mirrored in both x and z it stands in all four corners, not just in the opposite
            // one.
            if (copy.step.x < 0 && copy.step.z < 0) by = {{}, Placing::scaled({-1, 1, 1}), Placing::scaled({1, 1, -1}), Placing::scaled({-1, 1, -1})};
        }
        multiply(by);
    }
    return all;
}

// Colours for a line: its own, or by number from those handed down, counted from 1. A number
// beyond what was given is left out: with one colour given, a line asking for 1 and 2 gets one
// tint, and lookOf uses it for bottom and top alike.
Tints chosen(const ThingLine& it, const Tints& given) {
    Tints tints;
    for (const ThingLine::Tint& tint : it.tints) {
        if (!tint.given) tints.push_back(tint.colour);
        else if (static_cast<size_t>(tint.given) <= given.size()) tints.push_back(given[tint.given - 1]);
    }
    return tints;
}

// The cube root of the volume is the mean scale: a stretch by 1, 2 and 4 gives 2. Mirrored
// placings have a negative volume, hence abs.
float unitOf(const Placing& p) { return std::cbrt(std::abs(p.volume())); }

// base leads from the lines' space to that of the body's pivot. Texts may use other texts, but not
// in a circle, since nothing here would end the recursion.
void Builder::build(const std::vector<ThingLine>& lines, const Placing& base, int body, const Tints& tints) {
    for (const ThingLine& it : lines) {
        if (it.word == Word::Point) {
            points_.push_back({it.name, body - 1, town * (base * it.at)});
        } else if (it.word == Word::Part || it.word == Word::Use) {
            // Read from the right: scaled, turned, then moved. The copies act after that, so they
            // turn and mirror its place as well.
            Placing own = Placing::moved(it.at) * Placing::turned(Quat::angles(it.turn)) * Placing::scaled(it.scale);
            for (const Placing& copy : copies(it)) {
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
    // Such a part gets no body of its own: its shapes go into the mesh of the body around it.
    if (it.name == "-") return build(it.inner, place, body, tints);
    Quat    turn = Quat::looking(place.z, place.y);
    // What is left of the axes once the turn is taken out, and without the place: the part holds
    // both, so keeping them here would apply them twice.
    Placing rest = Placing::turned(turn.inverse()) * Placing{place.x, place.y, place.z, {}};
    // Seen in the town's mirrored x, a turn keeps its x share and changes the sign of y and z.
    parts_.push_back({it.name, body - 1, town * place.at, {turn.x, -turn.y, -turn.z, turn.w}, nullptr, nullptr});
    bodies_.push_back({bodies_[body].height + parts_.back().at.y, {}, 0});
    build(it.inner, rest, static_cast<int>(bodies_.size()) - 1, tints);
}

// In a thing 100 cm long a 10 cm box is too small for the far mesh, a 20 cm one stays. Tubes and
// faces are measured by their outline instead of their size.
bool Builder::tooSmall(const ThingLine& it, float unit) const {
    float longest = std::max({it.size.x, it.size.y, it.size.z});
    if (it.word == Word::Tube || it.word == Word::Face) {
        Bounds box;
        for (const auto& corner : it.outline) box.add(corner.at);
        longest = std::max({box.size().x, box.size().y, box.size().z});
    }
    return longest * unit < finish_.size * .16f;
}

// Sides follow from the share of the whole thing that the shape takes up, unless the line sets
// them. In a thing of 100 cm, one 30 cm wide has share .3 and 9 sides, or 9 / 2 + 1 = 5 from afar.
// At detail .5 the 9 would become 5, but at this share at least 6 are kept.
int Builder::sides(const ThingLine& it, Vec3 size, float unit) const {
    float wide = std::max({size.x, size.z, size.y * .6f}) * unit, share = wide / finish_.size;
    int   n = it.sides ? it.sides : share > .6f ? 14 : share > .4f ? 11 : share > .22f ? 9 : share > .12f ? 7 : share > .05f ? 6 : 5;
    if (finish_.far) n = std::max(4, n / 2 + 1);
    else if (!it.sides && n >= 11 && (it.word == Word::Cyl || it.word == Word::Hoop)) n = n * 13 / 10;
    if (finish_.detail == 1) return n;
    float detail = share < .4f ? finish_.detail : std::max(.8f, finish_.detail);
    return std::max(share < .09f ? 4 : share < .2f ? 5 : 6, static_cast<int>(static_cast<float>(n) * detail + .5f));
}

Solid Builder::flat(const ThingLine& it) const {
    if (it.bend > 0) return solids::bent(it.size.x, it.size.y, 6, it.bend);
    int steps = !it.waves ? 1 : finish_.far ? it.waves : it.waves * 4;
    return solids::sheet(it.size.x, it.size.y, steps, it.waves, it.size.z);
}

// As big as fits into its box.
Solid Builder::letters(const ThingLine& it, const TextPage::Place& place) const {
    // Width first, then the height that goes with it: shape 2.5 in a box of 40 by 20 gives 40 by
    // 16, raised by 2 to sit in the middle.
    ThingLine fitted = it;
    fitted.size.x = std::min(it.size.x, it.size.y * place.shape);
    fitted.size.y = fitted.size.x / place.shape;
    Solid s = flat(fitted);
    for (Vec3& at : s.at) at.y += (it.size.y - fitted.size.y) / 2;
    return s;
}

// Shapes are built upright, the flat ones looking to +z, and then laid along their axis.
Solid Builder::solid(const ThingLine& it, const Placing& base, float unit) const {
    const bool far = finish_.far;
    if (it.word == Word::Face) {
        std::vector<Vec3> corners;
        for (const auto& corner : it.outline) corners.push_back(corner.at);
        Solid s = solids::face(corners);
        s.bothSides();
        return s;
    }
    if (it.word == Word::Tube) {
        std::vector<solids::Joint> joints;
        for (const auto& corner : it.outline) joints.push_back({corner.at, corner.share * it.size.x});
        float thick = it.size.x * unit / finish_.size;
        int   n = it.sides ? it.sides : thick > .1f ? std::min(8, sides(it, Vec3{1.6f, 0, 0} * it.size.x, unit)) : 5;
        if (far) n = std::max(3, n / 2);
        if (finish_.detail < .7f) n = std::min(n, thick < .03f ? 3 : 4);
        return solids::tube(std::move(joints), n, it.curve && !far);
    }

    bool  flatShape = it.word == Word::Slab || it.word == Word::Sheet || it.word == Word::Text || it.word == Word::Disc;
    char  along = it.along ? it.along : flatShape && it.word != Word::Disc ? 'z' : 'y';
    Vec3  size = it.size;                                // as built; the text's is as laid
    if (it.word == Word::Pill) along = size.z >= std::max(size.x, size.y) ? 'z' : size.x >= size.y ? 'x' : 'y';
    // The solids below are built standing, so the extent along the axis goes into y: a cylinder of
    // 10, 10, 80 along z is built as 10, 80, 10, and lay turns it back.
    if (!flatShape && along == 'z') size = {size.x, size.z, size.y};
    if (!flatShape && along == 'x') size = {size.y, size.x, size.z};
    if (it.word == Word::Slab && along == 'y') size = {size.x, size.z, size.y};
    if (it.word == Word::Slab && along == 'x') size = {size.z, size.y, size.x};

    int   n = sides(it, size, unit);
    // Roundings below this are left out: in a thing of 90 cm those under 2 cm, at lower detail
    // those under 3.6 or 7.5.
    float least = finish_.size / (finish_.detail == 1 ? 45 : finish_.detail > .7f ? 25 : 12);
    float round = far || it.round * unit < least ? 0 : it.round;
    // Undersides can be left off only where the shape stands straight; a tilted one would show the
    // hole.
    bool  upright = along == 'y' && std::abs(it.turn.x) + std::abs(it.turn.z) < .1f && normalised(base.y).y > .999f;
    std::vector<Vec2> outline;
    for (const auto& corner : it.outline) outline.push_back({corner.at.x, corner.at.y});

    Solid s;
    switch (it.word) {
        case Word::Box: {
            bool small = std::max({size.x, size.y, size.z}) * unit < finish_.size * .2f;
            s = solids::box(size, {round, it.top, it.open, round > 0 || finish_.detail == 1 || !small || !upright});
            break;
        }
        case Word::Cyl: {
            // top is the upper radius as a share of the lower one. Both are divided by the larger,
            // so the outline stays within 1: top 2 gives .5 below and 1 above. With top 0 it is a
            // cone, and the closing point at 0, 1 is its tip.
            float widest = std::max(1.f, it.top), edge = round / size.x * 2;
            if (!upright || it.under) outline.push_back({0, 0});
            outline.push_back({1 / widest, 0});
            if (round > 0) outline.push_back({it.top / widest, 1 - round / size.y});
            if (it.top > 0) outline.push_back({std::max(0.f, it.top - edge) / widest, 1});
            if (!it.open) outline.push_back({0, 1});
            s = solids::turned(outline, size, n);
            break;
        }
        case Word::Lathe: {
            // Outlines come in their own measure and are brought to 0 to 1 both ways. There must
            // be at least one corner, and one off the axis; the 1e-6 is for an outline without
            // height.
            float wide = 0, low = outline[0].y, high = low;
            for (Vec2 q : outline) {
                wide = std::max(wide, q.x);
                low = std::min(low, q.y);
                high = std::max(high, q.y);
            }
            for (Vec2& q : outline) q = {q.x / wide, (q.y - low) / std::max(high - low, 1e-6f)};
            s = solids::turned(outline, size, n);
            break;
        }
        case Word::Ball: s = solids::ball(size, n); break;
        case Word::Dome: s = solids::dome(size, n); break;
        case Word::Pill: s = solids::pill(size, n); break;
        case Word::Hoop: {
            int around = std::max(n, finish_.detail < 1 ? 6 : it.sides ? it.sides : 8);
            // Part of a ring gets its share of the steps: 18 steps and 180 degrees give 9, but
            // there are at least 4.
            if (it.arc.x < 360) around = std::max(4, static_cast<int>(std::lround(static_cast<float>(around) * it.arc.x / 360)));
            s = solids::hoop(size, around, far || size.y < size.x * .26f ? 4 : 6, it.arc.x, it.arc.y);
            break;
        }
        case Word::Slab: s = solids::slab(outline, size, round, it.top); break;
        case Word::Disc: s = solids::disc(size.x, size.y, n); break;
        case Word::Tuft: s = solids::leaves(size, far ? 6 : it.sides ? it.sides : 12); break;
        default: s = it.word == Word::Text ? letters(it, page_.find(it.name)) : flat(it); break;
    }

    float deep = it.word == Word::Slab ? size.z : 0, half = size.y / 2;
    // Lays what was built upright along its axis. These are turns without mirroring, so the order
    // of corners in a triangle holds. up and middle are 1 for places and 0 for normals, which must
    // turn but not shift.
    auto  lay = [&](Vec3 v, float up, float middle) -> Vec3 {
        if (flatShape && along == 'y') return {v.x, v.z + deep / 2 * up, half * middle - v.y};
        if (flatShape && along == 'x') return {v.z, v.y, -v.x};
        if (!flatShape && along == 'z') return {v.x, size.z / 2 * up - v.z, v.y - half * middle};
        if (!flatShape && along == 'x') return {v.y - half * middle, size.x / 2 * up - v.x, v.z};
        return v;
    };
    for (Vec3& at : s.at) at = lay(at, 1, 1);
    for (Vec3& normal : s.normal) normal = lay(normal, 0, 0);
    return s;
}

Look lookOf(const ThingLine& it, const Tints& tints) {
    bool picture = it.paint == Layer::Window || it.paint == Layer::Shop;
    bool cut = !picture && (!isGrey(it.paint) || it.paint == Layer::Leaf || it.paint == Layer::Pine);
    Look look;
    look.layer = it.word == Word::Text ? Layer::Text : it.glow ? Layer::Lamp : it.shine || it.clear < 1 ? Layer::Shine : it.paint;
    look.surface = it.word == Word::Text || it.clear < 1 ? Surface::Clear : cut ? Surface::Leaves : Surface::Solid;
    look.low = !tints.empty() ? tints[0] : it.paint != Layer::Plain ? Colour{} : Colour{.8f, .8f, .8f};
    look.high = tints.size() > 1 ? tints[1] : look.low;
    look.low.a = look.high.a = look.layer == Layer::Lamp || look.layer == Layer::Shop ? 0 : it.clear;
    if (look.surface == Surface::Solid && isGrey(look.layer)) look.tile = tileMetres(look.layer) / it.finer;
    if (picture) {                                       // one of four, clear of its neighbours
        // For a picture, finer picks the quarter: 3 shows .504 to .996 both ways, leaving .004
        // free at the edges.
        int quarter = static_cast<int>(it.finer) % 4;
        look.from = {quarter % 2 / 2.f + .004f, quarter / 2 / 2.f + .004f};
        look.to = look.from + Vec2{.492f, .492f};
    }
    return look;
}

void Builder::shape(const ThingLine& it, const Placing& base, int body, const Tints& given) {
    float unit = unitOf(base);
    if (finish_.far && !it.keep && tooSmall(it, unit)) return;

    Look  look = lookOf(it, chosen(it, given));
    Solid solid = this->solid(it, base, unit);
    if (it.word == Word::Sheet && look.surface == Surface::Solid && look.tile > 0) solid.bothSides();
    if (it.word == Word::Text) {
        look.from = page_.find(it.name).low;
        look.to = page_.find(it.name).high;
    }
    Look  inside = look;                                 // nobody looks through a crown of leaves
    Solid heart;
    if (it.word == Word::Tuft) {
        inside.low = look.low * .62f;
        inside.high = look.high * .62f;
        inside.layer = it.paint == Layer::Bloom ? Layer::Plain : Layer::Grass;
        inside.surface = Surface::Solid;
        inside.tile = tileMetres(inside.layer);
        heart = solids::ball(it.size * .72f, 7);
        // A ball of .72 raised by .14 has as much room below it as above it within the tuft.
        for (Vec3& at : heart.at) at.y += it.size.y * .14f;
    }

    Placing own = Placing::moved(it.at) * Placing::turned(Quat::angles(it.turn));
    for (const Placing& copy : copies(it)) {
        put(solid, base * copy * own, body, look);
        if (it.word == Word::Tuft) put(heart, base * copy * own, body, inside);
    }
}

/// From where a face shows its paint: above, with the picture's lower edge downhill, or from a side.
enum View { Above, AboveBack, AboveRight, AboveLeft, Side, Front, Views };

// Steep faces are painted from the side, flat ones from above, and slopes by where they lean: a
// normal of (.5, .8, .1) gives AboveRight. Undersides count like tops, since y is taken without
// its sign.
View viewOf(Vec3 n) {
    float level = std::max(std::abs(n.x), std::abs(n.z));
    bool  sideways = std::abs(n.x) > std::abs(n.z);
    if (std::abs(n.y) < level) return sideways ? Side : Front;
    if (level < std::abs(n.y) * .1f) return Above;
    return sideways ? n.x > 0 ? AboveRight : AboveLeft : n.z > 0 ? Above : AboveBack;
}

Vec2 seen(Vec3 at, View view) {
    switch (view) {
        case Above: return {at.x, at.z};
        case AboveBack: return {at.x, -at.z};
        case AboveRight: return {at.z, at.x};
        case AboveLeft: return {at.z, -at.x};
        case Side: return {at.z, -at.y};
        default: return {at.x, -at.y};
    }
}

// A share that stays the same for a place, so that a house's windows light up one after another.
float chance(Vec3 at) {
    float n = std::sin(dot(at, {12.9898f, 78.233f, 37.719f})) * 43758.5f;
    return n - std::floor(n);
}

void Builder::put(const Solid& solid, const Placing& place, int body, Look look) {
    MeshPile& pile = bodies_[body].pile;
    Placing   to = town * place;
    // town mirrors x, so an ordinary shape comes out mirrored and has two corners of its triangles
    // swapped below to keep them facing outwards. A shape already mirrored by its line needs no
    // swap, but has its picture flipped so that writing still reads the right way.
    bool      mirrored = to.volume() < 0, readable = mirrored;   // a text is built to be read as the town sees it
    bool      pictured = !solid.picture.empty() && look.tile <= 0;
    float     floor = 1e9f, top = -1e9f;
    for (Vec3 at : solid.at) {
        floor = std::min(floor, at.y);
        top = std::max(top, at.y);
    }
    if (look.layer == Layer::Window) {
        // One value for the whole shape, from its place alone: .4 gives an alpha of .59, and from
        // .62 up it is 1.
        float lit = chance(to.at);
        look.low.a = look.high.a = lit < .62f ? .05f + lit * 1.35f : 1;
    }

    auto vertex = [&](uint32_t i, View view) {
        Vertex v;
        v.at = to * solid.at[i];
        v.normal = normalised(to.normal(solid.normal[i]));
        v.colour = packed(lerp(look.low, look.high, inverseLerp(floor, top, solid.at[i].y)));
        v.layer = static_cast<float>(look.layer);
        v.height = std::max(0.f, v.at.y + bodies_[body].height);
        Vec2 at;
        // Taken from the place in the body, not in the solid, so the paint runs on across shapes
        // that touch.
        if (look.tile > 0) at = seen(v.at, view) / look.tile;
        else if (pictured) at = {readable ? solid.picture[i].x : 1 - solid.picture[i].x, solid.picture[i].y};
        if (pictured) at = {std::lerp(look.from.x, look.to.x, at.x), std::lerp(look.from.y, look.to.y, at.y)};
        v.u = at.x;
        v.v = at.y;
        pile.vertices.push_back(v);
        return static_cast<int64_t>(pile.vertices.size() - 1);
    };
    // A corner between faces that show the paint from different sides is there once for each.
    std::array<int64_t, Views> none;
    none.fill(-1);
    // For a corner and a view, the index of its vertex in the pile, or -1 while there is none.
    std::vector<std::array<int64_t, Views>> done(solid.at.size(), none);
    for (size_t i = 0; i < solid.corners.size(); i += 3) {
        std::array<uint32_t, 3> corners{solid.corners[i], solid.corners[i + 1], solid.corners[i + 2]};
        Vec3 a = solid.at[corners[0]], b = solid.at[corners[1]], c = solid.at[corners[2]];
        // Plain faces and pictures share their corners whichever way they look. On plain ones a
        // corner then picks its view by its own normal.
        View view = look.layer == Layer::Plain || look.tile <= 0 ? Front : viewOf(to.normal(cross(b - a, c - a)));
        for (uint32_t& corner : corners) {
            int64_t& known = done[corner][view];
            if (known < 0) known = vertex(corner, look.layer == Layer::Plain ? viewOf(to.normal(solid.normal[corner])) : view);
            corner = static_cast<uint32_t>(known);
        }
        if (mirrored) std::swap(corners[1], corners[2]);
        pile.triangle(look.surface, corners[0], corners[1], corners[2]);
    }
    bodies_[body].triangles += static_cast<uint32_t>(solid.corners.size() / 3);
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
        // Piles go to parts by position. A finish changes shapes but not parts, so body i + 1
        // matches parts[i] in later builds too.
        into.*body = from.bodies_[0].pile.take(path);
        for (size_t i = 0; i < into.parts.size(); i++) into.parts[i].*part = from.bodies_[i + 1].pile.take(path + "/" + into.parts[i].name);
    };

    Thing thing;
    thing.path = path;
    Builder first = build({});                           // only to see how big it is
    thing.parts = first.parts_;
    thing.points = first.points_;
    meshes(first, thing, &Thing::near, &Thing::Part::near);
    thing.bounds = thing.near->bounds;
    for (const Thing::Part& part : thing.parts) {
        // Vertices are relative to the part's pivot, so they go out through its holders, innermost
        // first, before they widen the bounds.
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

    uint32_t budget = std::max(size.x, size.z) < .16f ? 250 : 400;
    for (bool far : {false, true})
        for (float detail : {1.f, .8f, .65f, .5f, .42f}) {
            // Bounds are in metres, the sizes in the texts in centimetres. The first detail within
            // the budget wins, and .42 is taken even if it is over.
            Builder builder = build({longest * 100, detail, far});
            uint32_t all = 0;
            for (const Body& body : builder.bodies_) all += body.triangles;
            if (all > budget && detail > .42f) continue;
            if (far) meshes(builder, thing, &Thing::far, &Thing::Part::far);
            else meshes(builder, thing, &Thing::near, &Thing::Part::near);
            break;
        }
    // far is empty when all shapes were too small for it. Then, or when it came out with more
    // triangles, near serves for both.
    if (uint32_t all = triangles(thing, true); !all || all > triangles(thing)) {   // a crowd of small things, or few big ones
        thing.far = thing.near;
        for (Thing::Part& part : thing.parts) part.far = part.near;
    }
    return thing;
}
