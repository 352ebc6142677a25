#include "shapes/town_builder.hpp"

#include "platform/sight/layers.hpp"

#include <cstring>

// How lines become faces and solids, and where those are gathered.

TownPiece buildPlan(const std::string& name, Vec3 at, float turn) {
    TownBuilder builder(at, turn);
    builder.build(name, {});
    return builder.take();
}

TownBuilder::TownBuilder(Vec3 at, float turn) : frame_(Placing::moved(at) * Placing::turned(Quat::angles(0, turn, 0))), turn_(turn), ground_(at.y) {}

void TownBuilder::build(const std::string& plan, std::vector<Colour> tints) {
    if (++depth_ > 12) throw std::runtime_error("the plan \"" + plan + "\" holds itself");
    std::swap(tints_, tints);
    auto* outer = std::exchange(lines_, &PlanTexts::all().find(plan));
    for (auto& it : *lines_) {
        try {
            Placing own = frame_;
            int     copies = 1;
            for (auto& row : it.rows) copies *= row.count;
            for (int i = 0; i < copies; i++) {
                Vec3 by;
                int  left = i;
                for (auto& row : it.rows) {
                    by += row.step * static_cast<float>(left % row.count);
                    left /= row.count;
                }
                frame_ = own * Placing::moved(by);
                copy_ = i;
                line(it);
            }
            frame_ = own;
        } catch (const std::exception& fault) {
            std::string text = fault.what();
            throw std::runtime_error(text.find(".plan:") != text.npos ? text : it.place() + ": " + text);
        }
    }
    std::swap(tints_, tints);
    lines_ = outer;
    depth_--;
}

void TownBuilder::line(const PlanLine& it) {
    using Build = void (TownBuilder::*)(const PlanLine&);
    struct Way {
        Build       build;
        const char* layer;
    };
    static const std::map<std::string, Way> ways = {
        {"ground", {&TownBuilder::ground, "Ground"}},   {"slope", {&TownBuilder::slope, "Ground"}},     {"box", {&TownBuilder::box, "Building"}},
        {"floor", {&TownBuilder::floor, "Building"}},   {"wall", {&TownBuilder::wall, "Building"}},     {"roof", {&TownBuilder::roof, "Building"}},
        {"stairs", {&TownBuilder::stairs, "Stairs"}},   {"picture", {&TownBuilder::picture, "Building"}}, {"awning", {&TownBuilder::awning, "Building"}},
        {"wire", {&TownBuilder::wire, "Building"}},    {"beam", {&TownBuilder::beam, "Building"}},
        {"fence", {&TownBuilder::fence, "Building"}},   {"guard", {&TownBuilder::guard, "Building"}},
        {"hills", {&TownBuilder::hills, "Ground"}},     {"level", {&TownBuilder::level, ""}},           {"country", {&TownBuilder::country, "Ground"}},
        {"wood", {&TownBuilder::wood, ""}},     {"solid", {&TownBuilder::box, "Building"}},     {"put", {&TownBuilder::put, ""}},
        {"point", {&TownBuilder::put, ""}},             {"use", {&TownBuilder::use, ""}},               {"lamp", {&TownBuilder::put, ""}},
    };
    auto& way = ways.at(it.word);
    layer_ = way.layer;
    square_ = Square;
    (this->*way.build)(it);
}

void TownBuilder::use(const PlanLine& it) {
    Placing own = frame_;
    float   turn = it.number(3, 0), turned = turn_;
    frame_ = own * Placing::moved({it.numbers[0], it.number(2, 0), it.numbers[1]}) * Placing::turned(Quat::angles(0, turn, 0));
    turn_ += turn;
    std::vector<Colour> tints;
    for (size_t i = 0; i < it.tints.size(); i++) tints.push_back(paint(it, i).low);
    std::string label = std::exchange(label_, it.label.empty() ? label_ : it.label);
    build(it.name, tints.empty() ? tints_ : tints);
    label_ = label;
    frame_ = own;
    turn_ = turned;
}

std::string TownBuilder::named(std::string name) const {
    if (size_t star = name.find('*'); star != name.npos) name.replace(star, 1, label_);
    if (size_t mark = name.find('#'); mark != name.npos) {
        int first = mark + 1 < name.size() ? std::stoi(name.substr(mark + 1)) : 1;
        name.replace(mark, name.npos, std::to_string(first + copy_));
    }
    return name;
}

void TownBuilder::put(const PlanLine& it) {
    if (it.word == "lamp") {
        piece_.lamps.push_back({frame_ * Vec3{it.numbers[0], it.numbers[2], it.numbers[1]}, it.numbers[3], paint(it, 0, Colour::hex("#ffd08a")).low, it.components, it.place()});
        return;
    }
    TownPiece::Placed one;
    one.components = it.components;
    one.line = it.place();
    if (it.word == "put") one.path = named(it.name);
    one.name = named(it.word == "put" ? it.label : it.name);
    one.at = frame_ * Vec3{it.numbers[0], it.number(2, 0), it.numbers[1]};
    one.turn = it.number(3, 0) + turn_;
    one.size = Ones * it.option("scale", 1);
    one.bare = it.is("bare");
    if (it.is("vary")) {                                 // nothing that grows stands in line
        float dice = diceAt(one.at), other = diceAt(one.at + Ones);
        one.turn += dice * 360;
        one.size *= .82f + .36f * other;
        one.at += Quat::angles(0, other * 360, 0) * Forward * (dice * .5f);
    }
    piece_.placed.push_back(std::move(one));
}

/// Whether two meshes are the same, or at least as solid.
static bool alike(const MeshRef& a, const MeshRef& b, bool inLooks) {
    auto same = [&](const Vertex& one, const Vertex& other) { return inLooks ? std::memcmp(&one, &other, sizeof one) == 0 : one.at == other.at; };
    return a && b && a->indices == b->indices && std::ranges::equal(a->vertices, b->vertices, same);
}

TownPiece TownBuilder::take() {
    layGrounds();
    for (auto& [key, pile] : piles_) {
        TownPiece::Block block{key.layer, Vec3{static_cast<float>(key.x) + .5f, 0, static_cast<float>(key.z) + .5f} * key.square, {}, {}, {}, {}};
        for (auto* part : {&pile.near, &pile.far, &pile.slopes})
            for (size_t i = 0; i < part->vertices.size(); i += 4) {             // faces of four corners
                std::span<Vertex> face(&part->vertices[i], 4);
                float foot = std::min({face[0].at.y, face[1].at.y, face[2].at.y, face[3].at.y});
                bool  inside = indoors((face[0].at + face[2].at) * .5f + Vec3(face[0].normal) * .05f, face[0].normal, foot);
                for (Vertex& corner : face) {
                    if (inside) corner.height = InRooms;
                    corner.at -= block.at;
                }
            }
        for (auto& box : pile.boxes) block.boxes.push_back({box.middle - block.at, box.size});
        if (pile.near.triangles()) block.near = pile.near.take(key.layer);
        if (pile.far.triangles()) block.far = pile.far.take(key.layer);
        if (pile.slopes.triangles()) block.slopes = pile.slopes.take(key.layer);
        if (alike(block.far, block.near, true)) block.far = block.near;         // one mesh is enough for the open country
        if (alike(block.slopes, block.near, false)) block.slopes = block.near;
        piece_.blocks.push_back(std::move(block));
    }
    for (auto& one : piece_.placed) one.indoors = indoors(one.at + Vec3{0, .1f, 0}, Up, one.at.y);
    return std::move(piece_);
}

void TownBuilder::cover(const PlanLine& it) {
    Bounds area;
    float rise = it.word == "roof" ? it.numbers[5] : 0;
    for (Vec3 corner : {it.low(), it.high()}) area.add(frame_ * Vec3{corner.x, it.numbers[4], corner.z});
    area.high.y += rise;
    const Vec3 reveals{.03f, 0, .03f};                   // metres: the sides of windows lie in the middle of the wall
    covers_.push_back({area.low - reveals, area.high + reveals});
}

/// Under a roof, what looks down or sideways belongs to the room up to the ridge.
bool TownBuilder::indoors(Vec3 at, Vec3 normal, float foot) const {
    return std::any_of(covers_.begin(), covers_.end(), [&](const Bounds& cover) {
        bool attic = normal.y < .01f && foot > cover.low.y - .2f;
        return at.y < (attic ? cover.high.y : cover.low.y) - .02f && at.x > cover.low.x && at.x < cover.high.x && at.z > cover.low.z && at.z < cover.high.z;
    });
}

TownBuilder::Pile& TownBuilder::pileAt(Vec3 at) {
    return piles_[{static_cast<int>(std::floor(at.x / square_)), static_cast<int>(std::floor(at.z / square_)), square_, layer_}];
}

// ---- Faces ----

TownBuilder::Paint TownBuilder::paint(const PlanLine& it, size_t tint, Colour otherwise) const {
    Colour colour = otherwise;
    if (tint < it.tints.size()) {
        auto given = static_cast<size_t>(it.tints[tint].given);
        if (given > tints_.size()) throw std::runtime_error("no colour $" + std::to_string(given) + " is given");
        colour = given ? tints_[given - 1] : it.tints[tint].colour;
    }
    if (it.paint == Layer::Lamp && colour.a == 1) colour.a = 0;      // the darkness from which it is switched on
    if (it.paint == Layer::Grass && colour.r > colour.g * .9f) colour.a = 0;      // fields, whose furrows one sees from afar
    return {colour, colour, it.paint, it.finer};
}

uint32_t TownBuilder::corner(MeshPile& into, Vec3 at, Vec3 normal, const Paint& paint, float share, Vec2 picture) const {
    Vertex vertex;
    vertex.at = at;
    vertex.normal = normal;
    vertex.colour = packed(lerp(paint.low, paint.high, share));
    vertex.layer = static_cast<float>(paint.layer);
    vertex.height = std::clamp(at.y - ground_, 0.f, HighestOutdoors);
    vertex.u = picture.x;
    vertex.v = picture.y;
    into.vertices.push_back(vertex);
    return static_cast<uint32_t>(into.vertices.size() - 1);
}

void TownBuilder::face(std::array<Vec3, 4> corners, Vec3 outwards, const Paint& paint, Seen seen) {
    Vec3  middle;
    float low = 1e9f, high = -1e9f;
    for (Vec3& at : corners) {
        at = frame_ * at;
        middle += at * .25f;
        low = std::min(low, at.y);
        high = std::max(high, at.y);
    }
    Vec3 normal = normalised(cross(corners[2] - corners[0], corners[3] - corners[1]));
    if (dot(normal, frame_.way(outwards)) < 0) {
        std::swap(corners[1], corners[3]);
        normal = -normal;
    }
    // Bricks and tiles lie level, their lower edge downhill.
    Vec3  level = std::abs(normal.y) > .99f ? Right : normalised(cross(Up, normal)), down = cross(normal, level);
    float metres = tileMetres(paint.layer) / paint.finer;
    Pile& pile = pileAt(middle);
    for (MeshPile* into : {&pile.near, &pile.far}) {
        if (into == (seen == Far ? &pile.near : seen == Near ? &pile.far : nullptr)) continue;
        std::array<uint32_t, 4> made;
        for (size_t i = 0; i < 4; i++)
            made[i] = corner(*into, corners[i] + Vec3{0, into == &pile.far ? paint.lift : 0, 0}, normal, paint, inverseLerp(low, high, corners[i].y), {dot(corners[i], level) / metres, dot(corners[i], down) / metres});
        into->triangle(Surface::Solid, made[0], made[1], made[2]);
        into->triangle(Surface::Solid, made[0], made[2], made[3]);
    }
}

void TownBuilder::sheet(Vec3 middle, Vec3 outwards, Vec3 up, Vec2 size, const Part& part, Colour tint, Seen seen) {
    Vec3  normal = normalised(frame_.way(outwards)), high = frame_.way(up) * (size.y / 2), right = normalised(cross(frame_.way(up), -normal)) * (size.x / 2);
    Vec3  at = frame_ * middle;
    bool  cut = part.cut || part.layer == Layer::RoadMarks || part.layer == Layer::Petals || part.layer == Layer::Flower;
    Surface surface = part.layer == Layer::Shine ? Surface::Clear : cut ? Surface::Leaves : Surface::Solid;
    Paint paint{tint, tint, part.layer, 1};
    Pile& pile = pileAt(at);
    for (MeshPile* into : {&pile.near, &pile.far}) {
        if (into == (seen == Far ? &pile.near : seen == Near ? &pile.far : nullptr)) continue;
        uint32_t a = corner(*into, at - right + high, normal, paint, 0, part.from), b = corner(*into, at + right + high, normal, paint, 0, {part.to.x, part.from.y});
        uint32_t c = corner(*into, at + right - high, normal, paint, 0, part.to), d = corner(*into, at - right - high, normal, paint, 0, {part.from.x, part.to.y});
        into->triangle(surface, a, b, c);
        into->triangle(surface, a, c, d);
    }
}

void TownBuilder::block(Vec3 low, Vec3 high, const Paint& paint, Seen seen, bool under) {
    Vec3 l = low, h = high;
    face({Vec3{l.x, h.y, l.z}, {l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z}}, Up, paint, seen);
    if (under) face({Vec3{l.x, l.y, l.z}, {l.x, l.y, h.z}, {h.x, l.y, h.z}, {h.x, l.y, l.z}}, -Up, paint, seen);
    for (float side : {-1.f, 1.f}) {
        float x = side < 0 ? l.x : h.x, z = side < 0 ? l.z : h.z;
        face({Vec3{x, l.y, l.z}, {x, h.y, l.z}, {x, h.y, h.z}, {x, l.y, h.z}}, Right * side, paint, seen);
        face({Vec3{l.x, l.y, z}, {l.x, h.y, z}, {h.x, h.y, z}, {h.x, l.y, z}}, Forward * side, paint, seen);
    }
}

// ---- Solids ----

bool TownBuilder::straight() const { return std::abs(frame_.x.x) < .001f || std::abs(frame_.x.z) < .001f; }

void TownBuilder::solid(Vec3 low, Vec3 high) {
    if (straight()) {
        Bounds box;
        box.add(frame_ * low);
        box.add(frame_ * high);
        pileAt(box.middle()).boxes.push_back({box.middle(), box.size()});
        return;
    }
    Vec3 l = low, h = high;
    solidFace({Vec3{l.x, h.y, l.z}, {l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z}});
    for (float x : {l.x, h.x}) solidFace({Vec3{x, l.y, l.z}, {x, h.y, l.z}, {x, h.y, h.z}, {x, l.y, h.z}});
    for (float z : {l.z, h.z}) solidFace({Vec3{l.x, l.y, z}, {l.x, h.y, z}, {h.x, h.y, z}, {h.x, l.y, z}});
}

void TownBuilder::solidFace(std::array<Vec3, 4> corners) {
    MeshPile& into = pileAt(frame_ * ((corners[0] + corners[2]) * .5f)).slopes;
    auto      first = static_cast<uint32_t>(into.vertices.size());
    for (Vec3 at : corners) into.vertices.push_back({frame_ * at, Up, 0, 0, 0, 0, 0});       // nobody sees it
    into.triangle(Surface::Solid, first, first + 1, first + 2);
    into.triangle(Surface::Solid, first, first + 2, first + 3);
}
