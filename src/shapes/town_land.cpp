#include "shapes/town_builder.hpp"

// Lawns, streets, slopes and hills.

static const Colour Kerb = Colour::hex("#cfcabd");
constexpr float     Thin = .1f;                // metres
constexpr float     Deep = 1;                  // metres of ground below one's feet, so that nothing falls through

/// Hills and terraces are ground themselves, however high: shade and lamps reach them.
void TownBuilder::groundFace(std::array<Vec3, 4> corners, const Paint& paint, Seen seen) {
    float below = std::exchange(ground_, std::numeric_limits<float>::max());
    face(corners, Up, paint, seen);
    ground_ = below;
}

TownBuilder::Seen TownBuilder::seenFrom(const PlanLine& it) { return it.is("near") ? Near : it.is("far") ? Far : Always; }

/// What is laid later replaces what lay there: so lawns are laid first, then streets over them.
void TownBuilder::ground(const PlanLine& it) {
    // What lies a finger's breadth over other ground would flicker with it from afar.
    Paint look = paint(it, 0);
    if (float over = it.numbers[4]; over > 0 && over < Thin) look.lift = over * 8;
    if (!straight()) {                                   // lies over what else is there
        Vec3                a = it.low(), b = it.high();
        std::array<Vec3, 4> corners{a, Vec3{a.x, a.y, b.z}, b, Vec3{b.x, a.y, a.z}};
        groundFace(corners, look, seenFrom(it));
        if (!it.is("bare")) solidFace(corners);
        return;
    }
    Bounds area;
    area.add(frame_ * it.low());
    area.add(frame_ * it.high());
    laid_.push_back({it.is("bare") ? Laid::Mark : Laid::Ground, area, look, {}, it.option("high", 0), it.option("step", Square), seenFrom(it), it.numbers[4] < Thin ? it.numbers[4] : 0});
}

/// What is left of a rectangle where another one lies.
static std::vector<Bounds> without(const Bounds& whole, const Bounds& hole) {
    if (hole.low.x >= whole.high.x || hole.high.x <= whole.low.x || hole.low.z >= whole.high.z || hole.high.z <= whole.low.z) return {whole};
    std::vector<Bounds> left;
    Bounds              middle = whole;
    if (hole.low.z > whole.low.z) left.push_back({whole.low, {whole.high.x, whole.high.y, middle.low.z = hole.low.z}});
    if (hole.high.z < whole.high.z) left.push_back({{whole.low.x, whole.low.y, middle.high.z = hole.high.z}, whole.high});
    if (hole.low.x > whole.low.x) left.push_back({middle.low, {hole.low.x, whole.high.y, middle.high.z}});
    if (hole.high.x < whole.high.x) left.push_back({{hole.high.x, whole.low.y, middle.low.z}, middle.high});
    return left;
}

/// Streets take away the lawn below them, stairs the floor above them.
bool TownBuilder::Laid::givesWayTo(const Laid& later, bool isLater) const {
    float y = area.low.y;
    if (later.kind == Climb) return kind != Mark && y < later.area.high.y + .1f && y > later.area.low.y + (kind == Floor ? .5f : -.6f);
    return kind == Ground && later.kind == Ground && isLater;
}

static bool areOver(const Bounds& one, const Bounds& other) {
    return one.low.x < other.high.x && one.high.x > other.low.x && one.low.z < other.high.z && one.high.z > other.low.z;
}

/// Lawns, courts and lines are as thin as paint where one walks on them, or shoes would sink into them. Each lies a little over
/// those below it, or they would flicker from the air.
void TownBuilder::layMarks() {
    constexpr float thinner = .2f, apart = .004f;
    std::vector<Laid*> marks, done;
    for (auto& it : laid_)
        if (it.kind == Laid::Mark && it.paint.layer != Layer::Water) marks.push_back(&it);
    std::ranges::stable_sort(marks, {}, [](Laid* it) { return it->area.low.y; });
    for (Laid* mark : marks) {
        float y = mark->area.low.y, carries = mark->over > 0 ? y - mark->over : -1e9f;       // the ground may be another plan's
        for (auto& it : laid_)
            if ((it.kind == Laid::Ground || it.kind == Laid::Floor) && it.area.low.y <= y && areOver(it.area, mark->area)) carries = std::max(carries, it.area.low.y);
        if (y - carries > Thin) continue;
        float now = carries + (y - carries) * thinner;
        for (Laid* below : done)
            if (areOver(below->area, mark->area)) now = std::max(now, std::min(below->area.low.y + apart, y));
        mark->area.low.y = mark->area.high.y = now;
        mark->paint.lift += y - now;
        done.push_back(mark);
    }
}

void TownBuilder::layGrounds() {
    frame_ = {};
    layMarks();
    for (size_t i = 0; i < laid_.size(); i++) {
        if (laid_[i].kind == Laid::Climb) continue;
        std::vector<Bounds> left{laid_[i].area};
        for (size_t j = 0; j < laid_.size(); j++) {
            if (!laid_[i].givesWayTo(laid_[j], j > i)) continue;
            std::vector<Bounds> smaller;
            for (auto& piece : left)
                for (auto& rest : without(piece, laid_[j].area)) smaller.push_back(rest);
            left = std::move(smaller);
        }
        for (auto& piece : left) layGround(laid_[i], piece);
        layKerbs(i);
    }
}

void TownBuilder::layKerbs(size_t index) {
    constexpr float step = 1, wide = .14f, high = .035f, longest = 250;      // metres
    const Laid& it = laid_[index];
    bool edged = it.paint.layer == Layer::Grass || it.paint.layer == Layer::Paving;
    if (it.kind == Laid::Climb || it.kind == Laid::Floor || !edged || it.seen != Always || it.edge > 0) return;
    Vec3 a = it.area.low, c = it.area.high;
    auto holds = [](const Bounds& area, Vec3 low, Vec3 high) { return high.x > area.low.x && low.x < area.high.x && high.z > area.low.z && low.z < area.high.z; };
    std::vector<size_t> around;                          // the last one at a place covers the others
    for (size_t i = laid_.size(); i-- > 0;) {
        bool flat = laid_[i].kind == Laid::Ground || laid_[i].kind == Laid::Mark, level = std::abs(laid_[i].area.low.y - a.y) < .08f;
        if (flat && level && holds(laid_[i].area, a - Ones, c + Ones)) around.push_back(i);
    }
    auto topAt = [&](Vec3 at) {
        auto found = std::find_if(around.begin(), around.end(), [&](size_t i) { return holds(laid_[i].area, at, at); });
        return found == around.end() ? laid_.size() : *found;
    };
    layer_ = "Ground";
    square_ = Square;
    struct Side { Vec3 from, to, outwards; };
    for (auto& side : {Side{a, {a.x, a.y, c.z}, -Right}, Side{{c.x, a.y, a.z}, {c.x, a.y, c.z}, Right},
                       Side{a, {c.x, a.y, a.z}, -Forward}, Side{{a.x, a.y, c.z}, {c.x, a.y, c.z}, Forward}}) {
        Vec3  way = normalised(side.to - side.from);
        float length = distance(side.from, side.to), begun = -1;
        for (float along = 0; length < longest && along < length + step; along += step) {
            Vec3 at = side.from + way * (along + step / 2);
            size_t beside = topAt(at + side.outwards * .3f);
            bool rim = along + step / 2 < length && topAt(at - side.outwards * .3f) == index && (beside == laid_.size() || laid_[beside].paint.layer != it.paint.layer);
            if (rim && begun < 0) begun = along;
            if (rim || begun < 0) continue;
            Bounds kerb;
            kerb.add(side.from + way * begun);
            kerb.add(side.from + way * std::min(along, length) + side.outwards * wide + Up * high);
            block(kerb.low, kerb.high, {Kerb, Kerb}, Near);
            begun = -1;
        }
    }
}

/// Alpha says how far away land is: 0 at the edge, 1 from a rim's width on.
void TownBuilder::layShore(const Laid& it, Bounds& water) {
    Vec3   size = water.size();
    float  rim = std::min({8.f, size.x / 2, size.z / 2});
    Bounds inner{water.low + Vec3{rim, 0, rim}, water.high - Vec3{rim, 0, rim}};
    auto   corner = [](const Bounds& box, int i) { return Vec3{i == 0 || i == 3 ? box.low.x : box.high.x, box.low.y, i < 2 ? box.low.z : box.high.z}; };
    for (int i = 0; i < 4; i++) {
        std::array<Vec3, 4> strip{corner(water, i), corner(water, (i + 1) % 4), corner(inner, (i + 1) % 4), corner(inner, i)};
        face(strip, Up, it.paint, it.seen);
        Pile& pile = pileAt((strip[0] + strip[1] + strip[2] + strip[3]) * .25f);
        for (MeshPile* part : {&pile.near, &pile.far})
            for (size_t k = part->vertices.size() - 4; k < part->vertices.size(); k++) {
                Vec3 at = part->vertices[k].at;
                bool edge = std::min({at.x - water.low.x, water.high.x - at.x, at.z - water.low.z, water.high.z - at.z}) < .01f;
                Colour colour = it.paint.low;
                colour.a = edge ? 0 : 1;
                part->vertices[k].colour = packed(colour);
                part->vertices[k].u = std::min(size.x, size.z) > 300 ? 1 : 0;          // waves roll in from the open
            }
    }
    water = inner;
}

void TownBuilder::layGround(const Laid& it, const Bounds& whole) {
    Bounds piece = whole;
    bool   floor = it.kind == Laid::Floor;
    layer_ = floor ? "Building" : "Ground";
    square_ = std::max(Square, it.step);
    if (it.paint.layer == Layer::Water) layShore(it, piece);
    Vec3 size = piece.size(), down{0, it.edge, 0};
    auto wide = std::max(1.f, std::ceil(size.x / it.step)), deep = std::max(1.f, std::ceil(size.z / it.step));
    for (float i = 0; i < wide; i++)
        for (float j = 0; j < deep; j++) {
            Vec3 a = piece.low + Vec3{size.x * i / wide, 0, size.z * j / deep}, b = piece.low + Vec3{size.x * (i + 1) / wide, 0, size.z * (j + 1) / deep};
            Vec3 c{a.x, a.y, b.z}, d{b.x, a.y, a.z};
            bool isRoof = floor && !indoors((a + b) * .5f, Up, a.y);          // what one sees of a house from above, also from afar
            if (floor) face({a, c, b, d}, Up, it.paint, isRoof ? Always : it.seen);
            else groundFace({a, c, b, d}, it.paint, it.seen);
            if (it.kind != Laid::Mark) solid(a - Vec3{0, floor ? it.edge : std::max(Deep, it.edge), 0}, b);
            if (floor) face({a - down, c - down, b - down, d - down}, -Up, it.under, it.seen);
            if (it.edge <= 0) continue;
            struct Side { Vec3 from, to, outwards; };
            for (auto& side : {Side{a, c, -Right}, Side{d, b, Right}, Side{a, d, -Forward}, Side{c, b, Forward}})
                face({side.from, side.to, side.to - down, side.from - down}, side.outwards, {Kerb, Kerb, it.edge > 1 ? Layer::Brick : Layer::Plain}, it.seen);
        }
}

/// Rises from its first height to its second towards north, east, south or west.
void TownBuilder::slope(const PlanLine& it) {
    Vec3 from = it.low(), to = it.high(), up = it.way();
    auto at = [&](float x, float z) {
        float share = dot(Vec3{x, 0, z} - Vec3{up.x < 0 ? to.x : from.x, 0, up.z < 0 ? to.z : from.z}, up) / dot(to - from, {std::abs(up.x), 0, std::abs(up.z)});
        float aside = up.z != 0 ? inverseLerp(from.x, to.x, x) : inverseLerp(from.z, to.z, z);
        return Vec3{x, std::lerp(it.numbers[4], it.numbers[5], share) + aside * std::lerp(it.option("lean", 0), it.option("leans", 0), share), z};
    };
    std::array<Vec3, 4> corners{at(from.x, from.z), at(from.x, to.z), at(to.x, to.z), at(to.x, from.z)};
    groundFace(corners, paint(it, 0));
    if (it.is("bare")) return;
    solidFace(corners);
    if (it.is("free")) return;
    clear(it);
    auto foot = [&](Vec3 top) { return Vec3{top.x, std::min(it.numbers[4], it.numbers[5]), top.z}; };
    Vec3 aside = cross(Up, up);
    for (auto [low, high, outwards] : {std::tuple{0, up.x != 0 ? 3 : 1, -1.f}, {2, up.x != 0 ? 1 : 3, 1.f}}) {
        std::array<Vec3, 4> side{corners[low], corners[high], foot(corners[high]), foot(corners[low])};
        face(side, Vec3{std::abs(aside.x), 0, std::abs(aside.z)} * outwards, {Kerb, Kerb, Layer::Brick});
        solidFace(side);
    }
}

void TownBuilder::clear(const PlanLine& it) {
    Vec3   from = it.low(), to = it.high();
    Bounds area;
    from.y = std::min(it.numbers[4], it.numbers[5]);
    to.y = std::max(it.numbers[4], it.numbers[5]);
    area.add(frame_ * from);
    area.add(frame_ * to);
    laid_.push_back({Laid::Climb, area, {}, {}, 0, Square, Always});
}

// ---- Hills ----

/// A part of a ring of hills round x, z: its height y, first and last angle, radius and how high they are.
void TownBuilder::hills(const PlanLine& it) {
    auto& n = it.numbers;
    float from = n[3], to = n[4], radius = n[5], high = n[6], dice = radius * .37f + from;
    auto  columns = static_cast<int>(std::ceil((to - from) / .9f));
    constexpr int rows = 6;
    Paint foot = paint(it, 0), top = paint(it, 1);
    auto  at = [&](int column, int row) {
        float share = static_cast<float>(column) / static_cast<float>(columns), angle = from + (to - from) * share, up = static_cast<float>(row) / rows;
        float peak = high * std::pow(std::max(0.f, std::sin(Pi * share)), .45f) *
                     (.62f + .25f * std::sin(angle * .11f + dice) + .16f * std::sin(angle * .27f + dice * 2) + .07f * std::sin(angle * .9f + dice * 3));
        float ridge = std::sin(angle * .75f + dice + up * 2.2f) * .5f + std::sin(angle * 1.7f + dice - up * 3) * .3f;
        Vec3  away{std::cos(radians(angle)), 0, std::sin(radians(angle))};
        float crowns = 7 * diceAt({static_cast<float>(column), 0, static_cast<float>(row)}) * up;        // the wood on it
        return Vec3{n[0], n[2], n[1]} + away * (radius + high * (1.9f * up + .28f * ridge * up * (1.4f - up))) + Vec3{0, peak * std::pow(up, .8f) + crowns, 0};
    };
    square_ = 1e4f;
    for (int i = 0; i < columns; i++)
        for (int k = 0; k < rows; k++) {
            float light = .12f * std::sin(static_cast<float>(i) * 1.3f + static_cast<float>(k) * 2.1f + dice), up = static_cast<float>(k) / rows;
            Paint look{lerp(foot.low, top.low, up + light), lerp(foot.low, top.low, up + .17f + light), Layer::Grass};
            face({at(i, k), at(i, k + 1), at(i + 1, k + 1), at(i + 1, k)}, Up, look);
        }
}

// ---- Open country ----

/// Levels the country inside; its edges are as soft as it says.
void TownBuilder::level(const PlanLine& it) {
    levels_.push_back({it.low(), it.high(), it.numbers[4], it.number(5, it.numbers[4]), it.way(), it.option("soft", 20)});
}

float TownBuilder::heightAt(float x, float z) const {
    float hill = std::sin(x * .011f + 1.3f) * std::sin(z * .009f + .4f) + .5f * std::sin(x * .023f + z * .017f) + .25f * std::sin(x * .05f - z * .043f + 2);
    float y = rough_ * (.55f + .45f * hill);
    for (auto& flat : levels_) {
        float away = length(Vec2{std::max({flat.low.x - x, x - flat.high.x, 0.f}), std::max({flat.low.z - z, z - flat.high.z, 0.f})});
        float near = clamp01(1 - away / flat.soft), share = clamp01(dot(Vec3{x, 0, z} - (flat.way.x + flat.way.z > 0 ? flat.low : flat.high), flat.way) /
                                                                    std::abs(dot(flat.high - flat.low, flat.way)));
        y = std::lerp(y, std::lerp(flat.from, flat.to, share), near * near * (3 - 2 * near));
    }
    return y;
}

static float diceAt(float x, float z) {
    float dice = std::sin(x * 12.99f + z * 78.23f) * 43758.5f;
    return dice - std::floor(dice);
}

/// Fields lie in belts, side by side, of whole cells; 0 is a meadow, all from 1 on is grown for harvest.
size_t TownBuilder::fieldAt(float x, float z) const {
    constexpr float wide = 5, deep = 4, shift = 2;       // cells; shift: from belt to belt
    float belt = std::floor((z - cells_.from.z) / cells_.size.z / deep), column = (x - cells_.from.x) / cells_.size.x;
    float dice = diceAt(std::floor((column + belt * shift) / wide), belt);
    return dice < .5f || !crops_ ? 0 : 1 + static_cast<size_t>((dice * 2 - 1) * static_cast<float>(crops_));
}

bool TownBuilder::isLevelled(float x, float z, float around) const {
    return std::any_of(levels_.begin(), levels_.end(), [&](const Level& flat) {
        return x > flat.low.x - around && x < flat.high.x + around && z > flat.low.z - around && z < flat.high.z + around;
    });
}

void TownBuilder::country(const PlanLine& it) {
    Vec3  from = it.low(), size = it.high() - from;
    float step = it.option("step", 10), rim = it.option("high", 0);
    rough_ = it.numbers[4];
    auto  wide = static_cast<int>(std::ceil(size.x / step)), deep = static_cast<int>(std::ceil(size.z / step));
    Paint flat = paint(it, 0), steep = paint(it, 1);
    crops_ = std::max<size_t>(it.tints.size(), 2) - 2;
    cells_ = {from, {size.x / static_cast<float>(wide), 0, size.z / static_cast<float>(deep)}};
    std::vector<Vec3>  points;
    std::vector<float> woods;
    for (int j = 0; j <= deep; j++)
        for (int i = 0; i <= wide; i++) {
            float x = from.x + cells_.size.x * static_cast<float>(i), z = from.z + cells_.size.z * static_cast<float>(j);
            points.push_back({x, heightAt(x, z), z});
            woods.push_back(woodAt(x, z));
        }
    auto place = [&](int i, int j) { return static_cast<size_t>(std::clamp(j, 0, deep) * (wide + 1) + std::clamp(i, 0, wide)); };
    auto at = [&](int i, int j) { return points[place(i, j)]; };
    auto normalAt = [&](int i, int j) {
        return normalised(Vec3{(at(i - 1, j).y - at(i + 1, j).y) / (2 * cells_.size.x), 1, (at(i, j - 1).y - at(i, j + 1).y) / (2 * cells_.size.z)});
    };
    auto outside = [&](int i, int j) { return i < 0 || i > wide || j < 0 || j > deep; };
    auto corner = [&](int i, int j) { return at(i, j) - Up * (outside(i, j) ? rim : 0); };
    square_ = std::max(Square, step * 16);
    if (it.is("apart")) layer_ = "AICollisionIgnored";   // too wide for people to find their way on
    for (int i = -1; i <= wide; i++)
        for (int j = -1; j <= deep; j++) {
            bool rimX = i < 0 || i == wide, rimZ = j < 0 || j == deep;
            if ((rimX && rimZ) || ((rimX || rimZ) && rim <= 0)) continue;
            std::array<Vec3, 4> corners{corner(i, j), corner(i, j + 1), corner(i + 1, j + 1), corner(i + 1, j)}, normals{normalAt(i, j), normalAt(i, j + 1), normalAt(i + 1, j + 1), normalAt(i + 1, j)};
            auto [low, high] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
            Vec3   middle = (corners[0] + corners[2]) * .5f;
            size_t field = !rimX && !rimZ && high - low < step * .25f && !isLevelled(middle.x, middle.z, step) ? fieldAt(middle.x, middle.z) : 0;
            groundFace(corners, field ? paint(it, field + 1) : flat);
            roundOff(corners, normals, {woods[place(i, j)], woods[place(i, j + 1)], woods[place(i + 1, j + 1)], woods[place(i + 1, j)]}, field ? nullptr : &steep.low);
            solidFace(corners);
        }
}

/// The last face of the country gets no edges, and where a wood stands the ground is as dark as it is, so that one sees it from afar.
void TownBuilder::roundOff(const std::array<Vec3, 4>& corners, const std::array<Vec3, 4>& normals, const std::array<float, 4>& woods, const Colour* steep) {
    static const Colour undergrowth = Colour::hex("#48703a");
    std::array<Vec3, 4> shown;
    Vec3                middle;
    for (size_t i = 0; i < 4; i++) middle += (shown[i] = frame_ * corners[i]) * .25f;
    Pile&             pile = pileAt(middle);
    std::span<Vertex> face(pile.near.vertices.end() - 4, 4);
    for (Vertex& vertex : face) {
        auto i = static_cast<size_t>(std::find(shown.begin(), shown.end(), vertex.at) - shown.begin()) % 4;
        vertex.normal = frame_.way(normals[i]);
        if (!steep) continue;
        Vec3   at = corners[i];
        Colour meadow = lerp(unpacked(vertex.colour), *steep, clamp01(4 - 4 * normals[i].y * normals[i].y + .1f * std::sin(at.x * .1f + at.z * .07f)));
        Colour ground = lerp(meadow, undergrowth, woods[i]);
        ground.a = 1 - .6f * woods[i];                   // tells the picture where to show crowns
        vertex.colour = packed(ground);
    }
    std::ranges::copy(face, pile.far.vertices.end() - 4);
}

/// Thick in some places, with clearings and fields between them.
static float groveAt(float x, float z) { return std::sin(x * .021f + 1) * std::sin(z * .017f + 2) + .5f * std::sin(x * .047f - z * .039f); }

/// How dark it is below the trees of this plan.
float TownBuilder::woodAt(float x, float z) const {
    constexpr float soft = 14;                           // metres
    float thick = 0;
    for (auto& it : *lines_) {
        if (it.word != "wood") continue;
        Vec3  low{std::min(it.numbers[0], it.numbers[2]), 0, std::min(it.numbers[1], it.numbers[3])}, high{std::max(it.numbers[0], it.numbers[2]), 0, std::max(it.numbers[1], it.numbers[3])};
        float inside = std::min({x - low.x, high.x - x, z - low.z, high.z - z}) / soft;
        thick = std::max(thick, clamp01(inside) * (it.is("groves") ? clamp01(groveAt(x, z) * 3 + .3f) : it.option("step", 12) < 25 ? .8f : 0));
    }
    return isLevelled(x, z, 6) ? 0 : thick;
}

/// On the country as its cells show it, which cut off its round tops.
float TownBuilder::surfaceAt(float x, float z) const {
    if (cells_.size.x <= 0) return heightAt(x, z);      // a wood on a lawn
    float column = std::floor((x - cells_.from.x) / cells_.size.x), row = std::floor((z - cells_.from.z) / cells_.size.z);
    float west = cells_.from.x + column * cells_.size.x, south = cells_.from.z + row * cells_.size.z;
    float east = west + cells_.size.x, north = south + cells_.size.z;
    float right = (x - west) / cells_.size.x, up = (z - south) / cells_.size.z;
    float near = heightAt(west, south), far = heightAt(east, north), side = up > right ? heightAt(west, north) : heightAt(east, south);
    return near + (side - near) * std::max(right, up) + (far - side) * std::min(right, up);
}

/// The same tree again and again where the country is neither level nor under a road.
void TownBuilder::wood(const PlanLine& it) {
    float step = it.option("step", 12), scale = it.option("scale", 1.4f);
    Vec3  from{std::min(it.numbers[0], it.numbers[2]), 0, std::min(it.numbers[1], it.numbers[3])}, to{std::max(it.numbers[0], it.numbers[2]), 0, std::max(it.numbers[1], it.numbers[3])};
    for (float x = from.x; x < to.x; x += step)
        for (float z = from.z; z < to.z; z += step) {
            float dice = diceAt(x, z);
            float at[2] = {x + dice * step * .8f, z + std::fmod(dice * 7, 1.f) * step * .8f};
            if (isLevelled(at[0], at[1], 6) || (it.is("groves") && (groveAt(at[0], at[1]) < .1f || fieldAt(at[0], at[1])))) continue;
            piece_.placed.push_back({it.name, "", frame_ * Vec3{at[0], surfaceAt(at[0], at[1]) - .2f, at[1]}, dice * 360, Ones * (scale * (.8f + .4f * dice)), false, {}, it.place()});
        }
}
