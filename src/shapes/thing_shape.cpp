/*
 * Makes the solid for one line of text, with as many corners as the finish asks for. The builder
 * first asks tooSmall(), isLeg() and thinness() what becomes of the line, then calls shapeOf().
 * Faces and tubes follow their outline directly; the others are built upright or looking to +z, in
 * a size with its sides swapped to suit, and lay() then turns them along their axis. Sizes times
 * `unit` are centimetres, like the finish's size.
 */
#include "shapes/thing_shape.hpp"

#include "shapes/text_page.hpp"

using Word = ThingLine::Word;

bool tooSmall(const ThingLine& it, const Finish& finish, float unit) {
    Vec3 size = it.size;
    // For a tube `size` holds the thickness, so its extent has to come from the outline. In a
    // thing of 200 cm, what is under 32 cm is too small.
    if (it.word == Word::Tube || it.word == Word::Face) {
        Bounds box;
        for (const auto& corner : it.outline) box.add(corner.at);
        size = box.size();
    }
    return std::max({size.x, size.y, size.z}) * unit < finish.size * .16f;
}

bool isLeg(const ThingLine& it, float unit, float foot) {
    constexpr float ground = 3, thin = 3, tall = 15;     // centimetres: a flower's stem is thinner, a plinth lower
    if (it.word != Word::Box && it.word != Word::Cyl) return false;
    float thick = std::min(it.size.x, it.size.z);
    // A table leg of 5 by 45 by 5 on the ground passes; a plinth of 40 by 20 by 40 does not, being
    // less than twice as high as thick.
    return std::abs(foot) < ground && thick * unit >= thin && it.size.y * unit >= tall && it.size.y > thick * 2;
}

/// Small things have none: a bicycle would be all spokes.
float thinness(const ThingLine& it, const Finish& finish, float unit) {
    constexpr float tall = 200, thin = 14, slender = 4;  // centimetres, centimetres, times
    float thick = it.size.x, reach = 0;
    if (it.word == Word::Tube) {
        Bounds box;
        for (const auto& corner : it.outline) box.add(corner.at);
        reach = length(box.size());
    } else if (it.word == Word::Cyl) {
        std::array<float, 3> sides{it.size.x, it.size.y, it.size.z};
        std::ranges::sort(sides);
        // The middle side is the thickness whichever way the cylinder lies: 4, 4, 300 gives 4,
        // while a flat plate of 50, 2, 50 gives 50 and is not thin.
        thick = sides[1];
        reach = sides[2];
    }
    bool plain = it.paint == Layer::Plain && !it.glow && !it.shine && !it.loose && it.clear == 1;
    // The result is half the thickness in centimetres, or 0 for what is not thin. Words other than
    // Tube and Cyl have a reach of 0 and so end there.
    return plain && finish.size > tall && thick * unit < thin && reach > thick * slender ? thick * unit / 2 : 0;
}

static int sidesOf(const ThingLine& it, const Finish& finish, Vec3 size, float unit) {
    float share = std::max({size.x, size.z, size.y * .6f}) * unit / finish.size;
    int   n = it.sides ? it.sides : share > .6f ? 14 : share > .4f ? 11 : share > .22f ? 9 : share > .12f ? 7 : share > .05f ? 6 : 5;
    constexpr float tall = 300;                          // centimetres: lamps and lanterns, at 36 m and more
    bool kept = it.keep && share < .2f;
    if (kept && !(finish.far && finish.size > tall)) return n;       // eyes stay round
    // From afar 14 sides become 8, and 7 become 4. Near by, large cylinders and hoops get more
    // instead, 14 becoming 18, unless the text gives the number.
    if (finish.far) n = std::max(4, n / 2 + (kept ? 0 : 1));
    else if (!it.sides && n >= 11 && (it.word == Word::Cyl || it.word == Word::Hoop)) n = n * 13 / 10;
    if (finish.detail == 1) return n;
    float detail = share < .4f ? finish.detail : std::max(.8f, finish.detail);
    // What fills .4 of the thing or more is never thinned below .8. A floor keeps the rest round:
    // 9 sides at a share of .3 and a detail of .5 would be 5, and stay at 6.
    return std::max(share < .09f ? 4 : share < .2f ? 5 : 6, static_cast<int>(static_cast<float>(n) * detail + .5f));
}

static Solid face(const ThingLine& it) {
    std::vector<Vec3> corners;
    for (const auto& corner : it.outline) corners.push_back(corner.at);
    Solid solid = solids::face(corners);
    solid.bothSides();
    return solid;
}

static Solid tube(const ThingLine& it, const Finish& finish, float unit) {
    std::vector<solids::Joint> joints;
    for (const auto& corner : it.outline) joints.push_back({corner.at, corner.share * it.size.x});
    float thick = it.size.x * unit / finish.size;
    // Only tubes thicker than a tenth of the thing earn more than 5 sides, unless the text says
    // so.
    int   n = it.sides ? it.sides : thick > .1f ? std::min(8, sidesOf(it, finish, {it.size.x * 1.6f, 0, 0}, unit)) : 5;
    if (finish.far) n = std::max(3, n / 3);
    if (finish.detail < .7f) n = std::min(n, thick < .03f ? 3 : 4);
    return solids::tube(std::move(joints), n, it.curve && !finish.far);
}

static Solid cyl(const ThingLine& it, Vec3 size, int sides, float round, bool under) {
    // The outline is in shares of the box, and the wider end touches it: a top of 2 makes the foot
    // .5 and the top 1. With a top of 0 the rim falls away and the side runs to a point.
    float widest = std::max(1.f, it.top), edge = round / size.x * 2;
    std::vector<Vec2> outline{{1 / widest, 0}};
    if (under) outline.insert(outline.begin(), {0, 0});
    if (round > 0) outline.push_back({it.top / widest, 1 - round / size.y});
    if (it.top > 0) outline.push_back({std::max(0.f, it.top - edge) / widest, 1});
    if (!it.open) outline.push_back({0, 1});
    return solids::turned(outline, size, sides);
}

// Outlines may be in any unit: the widest and the highest point touch the box.
static Solid lathe(std::vector<Vec2> outline, Vec3 size, int sides) {
    float wide = 0, low = outline[0].y, high = low;
    for (Vec2 q : outline) {
        wide = std::max(wide, q.x);
        low = std::min(low, q.y);
        high = std::max(high, q.y);
    }
    // The smallest divisor keeps an outline without height from dividing by zero.
    for (Vec2& q : outline) q = {q.x / wide, (q.y - low) / std::max(high - low, 1e-6f)};
    return solids::turned(outline, size, sides);
}

static Solid hoop(const ThingLine& it, const Finish& finish, Vec3 size, int sides) {
    sides = std::max(sides, finish.detail < 1 ? 6 : it.sides ? it.sides : 8);
    // A part of the circle gets its part of the sides: 90 degrees of 16 are 4.
    if (it.arc.x < 360) sides = std::max(4, static_cast<int>(std::lround(static_cast<float>(sides) * it.arc.x / 360)));
    return solids::hoop(size, sides, finish.far || size.y < size.x * .26f ? 4 : 6, it.arc.x, it.arc.y);
}

static Solid sheet(const ThingLine& it, Vec3 size, bool far) {
    if (it.bend > 0) return solids::bent(size.x, size.y, 6, it.bend);
    int steps = !it.waves ? 1 : far ? it.waves : it.waves * 4;
    return solids::sheet(size.x, size.y, steps, it.waves, size.z);
}

// As big as fits into its box.
static Solid letters(const ThingLine& it, float shape) {
    // A shape of 4 in a box of 40 by 20 becomes 40 by 10, and then rises by 5 to stand in the
    // middle.
    float width = std::min(it.size.x, it.size.y * shape), height = width / shape;
    Solid solid = sheet(it, {width, height, 0}, false);
    for (Vec3& at : solid.at) at.y += (it.size.y - height) / 2;
    return solid;
}

/// From afar an outline needs no corner that hardly stands out: `least`, in the units of `size`.
static void straighten(std::vector<Vec2>& outline, Vec2 size, float least) {
    Vec2 low = outline[0], high = low;
    for (Vec2 q : outline) {
        low = {std::min(low.x, q.x), std::min(low.y, q.y)};
        high = {std::max(high.x, q.x), std::max(high.y, q.y)};
    }
    auto standsOut = [&](size_t i) {
        Vec2 q = outline[i], before = outline[(i + outline.size() - 1) % outline.size()], next = outline[(i + 1) % outline.size()];
        // Corners on the edge of the box also return before the divisions below, so an outline
        // without width or height never divides by zero.
        if (q.x == low.x || q.x == high.x || q.y == low.y || q.y == high.y) return 1e9f;         // the box stays as it is
        auto  way = [&](Vec2 to) { return Vec3{(to.x - before.x) * size.x / (high.x - low.x), (to.y - before.y) * size.y / (high.y - low.y), 0}; };
        float along = length(way(next));
        // The distance from the line between both neighbours; if these coincide, the distance from
        // them.
        return along > 0 ? length(cross(way(q), way(next))) / along : length(way(q));
    };
    while (outline.size() > 4) {
        size_t flattest = 0;
        for (size_t i = 1; i < outline.size(); i++)
            if (standsOut(i) < standsOut(flattest)) flattest = i;
        // Corners go one at a time and all are measured anew, since each loss gives its neighbours
        // another line to stand out from. Four always remain.
        if (standsOut(flattest) >= least) return;
        outline.erase(outline.begin() + static_cast<ptrdiff_t>(flattest));
    }
}

/// Lays what was built upright, or looking to +z, along its axis; its box stands on the ground again.
static void lay(Solid& solid, bool looks, char along, Vec3 size, float deep) {
    // Positions pass 1 and half the height, so they are turned and shifted; normals pass 0 and 0
    // and are only turned. A cylinder 100 long and 20 thick along z then reaches from -50 to 50,
    // and from 0 to 20 in height.
    auto turn = [&](Vec3 v, float up, float middle) -> Vec3 {
        if (looks && along == 'y') return {v.x, v.z + deep * up, middle - v.y};
        if (looks && along == 'x') return {v.z, v.y, -v.x};
        if (!looks && along == 'z') return {v.x, size.z / 2 * up - v.z, v.y - middle};
        if (!looks && along == 'x') return {v.y - middle, size.x / 2 * up - v.x, v.z};
        return v;
    };
    for (Vec3& at : solid.at) at = turn(at, 1, size.y / 2);
    for (Vec3& normal : solid.normal) normal = turn(normal, 0, 0);
}

Solid shapeOf(const ThingLine& it, const Finish& finish, float unit, bool stands, const TextPage& page) {
    if (it.word == Word::Face) return face(it);
    if (it.word == Word::Tube) return tube(it, finish, unit);

    bool looks = it.word == Word::Slab || it.word == Word::Sheet || it.word == Word::Text || it.word == Word::Disc;
    char along = it.along ? it.along : looks && it.word != Word::Disc ? 'z' : 'y';
    Vec3 size = it.size;                                 // the text gives it as it lies; here it becomes that of the upright shape
    if (it.word == Word::Pill) along = size.z >= std::max(size.x, size.y) ? 'z' : size.x >= size.y ? 'x' : 'y';
    // A cylinder given as 100 by 10 by 10 along x is built 10 by 100 by 10, and lay() brings it
    // back.
    if (!looks && along == 'z') size = {size.x, size.z, size.y};
    if (!looks && along == 'x') size = {size.y, size.x, size.z};
    if (it.word == Word::Slab && along == 'y') size = {size.x, size.z, size.y};
    if (it.word == Word::Slab && along == 'x') size = {size.z, size.y, size.x};

    int   sides = sidesOf(it, finish, size, unit);
    // Roundings below this are left out: in a thing of 90 cm that is 2 cm at full detail, 3.6
    // above .7 and 7.5 under it.
    float least = finish.size / (finish.detail == 1 ? 45 : finish.detail > .7f ? 25 : 12);
    float round = finish.far || it.round * unit < least ? 0 : it.round;
    // Turning about y does no harm here; tilting would show the underside.
    bool  upright = stands && along == 'y' && std::abs(it.turn.x) + std::abs(it.turn.z) < .1f;
    bool  small = std::max({size.x, size.y, size.z}) * unit < finish.size * .2f;
    std::vector<Vec2> outline;
    for (const auto& corner : it.outline) outline.push_back({corner.at.x, corner.at.y});

    Solid solid;
    switch (it.word) {
        // The last flag is off only for a small upright box at lowered detail.
        case Word::Box: solid = solids::box(size, {round, it.top, it.open, !upright || !small || finish.detail == 1}); break;
        case Word::Cyl: solid = cyl(it, size, sides, round, it.under || !upright); break;
        case Word::Ball: solid = solids::ball(size, sides); break;
        case Word::Dome: solid = solids::dome(size, sides); break;
        case Word::Pill: solid = solids::pill(size, sides); break;
        case Word::Hoop: solid = hoop(it, finish, size, sides); break;
        case Word::Lathe: solid = lathe(std::move(outline), size, sides); break;
        case Word::Slab:
            // Dividing by `unit` brings centimetres back to the text's measure: 160 cm at a unit
            // of 2 allow corners to go that stand out less than 1.
            if (finish.far) straighten(outline, {size.x, size.y}, finish.size / 80 / unit);
            solid = solids::slab(outline, size, round, it.top);
            break;
        case Word::Disc: solid = solids::disc(size.x, size.y, sides); break;
        case Word::Tuft: solid = solids::leaves(size, finish.far ? 4 : it.sides ? it.sides : 12); break;
        case Word::Text: solid = letters(it, page.find(it.name).shape); break;
        default: solid = sheet(it, size, finish.far); break;
    }
    // Only a slab has depth to lift when it is laid flat: half of it goes below its middle.
    lay(solid, looks, along, size, it.word == Word::Slab ? size.z / 2 : 0);
    return solid;
}
