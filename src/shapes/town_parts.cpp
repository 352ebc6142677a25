#include "shapes/town_builder.hpp"

// Floors, walls, roofs and stairs.

static const Colour White{1, 1, 1}, Trim = Colour::hex("#fffaf0"), Stone = Colour::hex("#cfcabd"), Wood = Colour::hex("#c9a074");

void TownBuilder::box(const PlanLine& it) {
    Vec3 from = it.low(), to = it.high();
    if (it.word == "box") {
        Paint look = paint(it, 0);
        if (it.tints.size() > 1) look.high = paint(it, 1).low;
        block(from, to, look, it.is("near") || it.is("inside") ? Near : it.is("far") ? Far : Always, it.is("free"));
    }
    if (!it.is("bare")) solid(from, to);
}

/// Its top is where one stands; seen from below it is a ceiling.
void TownBuilder::floor(const PlanLine& it) {
    Bounds area;
    area.add(frame_ * it.low());
    area.add(frame_ * it.high());
    Paint under = paint(it, 1, Trim);
    under.layer = Layer::Plain;
    if (!it.is("free")) cover(it);
    laid_.push_back({Laid::Floor, area, paint(it, 0), under, it.option("thick", .25f), Square, it.is("free") ? Always : Near});
}

void TownBuilder::windows(Vec3 left, Vec3 along, Vec3 outwards, const PlanLine::Opening& it, float foot) {
    // Painted panes face outwards only: from inside one looks out, and the sun comes in.
    float panes = std::max(1.f, std::round(it.width / 2)), wide = it.width / panes, y = foot + it.low;
    Part  part = partNamed((it.window < 4 ? "window" : "shop") + std::to_string(it.window % 4));
    bool  plain = it.window == 8;                        // goods stand behind it; from afar it is painted like the others
    for (float i = 0; i < panes; i++) {
        Vec3  middle = left + along * (wide * (i + .5f)) + Vec3{0, y + it.height / 2, 0};
        Colour lit{1, 1, 1, it.window < 4 ? litFrom(frame_ * middle) : .1f};
        sheet(middle + outwards * .04f, outwards, Up, {wide, it.height}, part, lit, Far);      // the wall has no holes there
        if (!plain) sheet(middle, outwards, Up, {wide, it.height}, part, lit, Near);           // flush, or one would look in past its edge
        if (plain) sheet(middle, outwards, Up, {wide, it.height}, {Layer::Shine, {}, {}}, {.8f, .9f, .95f, .05f}, Near);
        else sheet(middle, -outwards, Up, {wide, it.height}, {Layer::Shine, {}, {}}, {1, 1, 1, 0}, Near);      // in the panes of a room stands the evening
        Vec3 bar = middle - Vec3{0, it.height / 2, 0};
        block(bar + Vec3{-.03f, 0, -.03f}, bar + Vec3{.03f, it.height, .03f}, {White, White}, Near);
    }
}

/// Seen from its first end towards its second, the right side is outside.
void TownBuilder::wall(const PlanLine& it) {
    Vec3    from{it.numbers[0], 0, it.numbers[1]}, to{it.numbers[2], 0, it.numbers[3]}, along = normalised(to - from);
    float   foot = it.numbers[4], top = it.numbers[5], half = it.option("thick", .2f) / 2, beyond = it.is("free") ? 0 : half, end = distance(from, to) + beyond;
    bool    within = it.is("inside");
    Paint   outer = paint(it, 0), inner = it.tints.size() > 1 ? paint(it, 1) : outer;
    if (it.tints.size() > 1) inner.layer = Layer::Plain;
    Placing own = frame_;
    frame_ = own * Placing{along, Up, {-along.z, 0, along.x}, from};

    auto side = [&](float a, float b, float low, float high, float z, const Paint& look, Seen seen) {
        float shaded = high == top && top - foot > 2 && !it.is("free") ? std::max(low, high - .9f) : high;   // under eaves and ceilings
        if (shaded > low) face({Vec3{a, low, z}, {a, shaded, z}, {b, shaded, z}, {b, low, z}}, Forward * z, look, seen);
        Paint dark = look;
        dark.high = look.high * (z < 0 && !within ? .8f : .88f);
        if (shaded < high) face({Vec3{a, shaded, z}, {a, high, z}, {b, high, z}, {b, shaded, z}}, Forward * z, dark, seen);
    };
    // Rooms are boarded up to a rail, and darker near the floor.
    bool  boarded = it.tints.size() > 2;
    float rail = foot + it.option("rail", 1);
    auto room = [&](float a, float b, float low, float high, float z, Paint look) {
        Paint boards = paint(it, 2);
        boards.layer = Layer::Plank;
        float to = boarded ? std::clamp(rail, low, high) : low;
        for (Paint* part : {&boards, &look})
            if (low < foot + .01f) part->low = part->low * .8f;
        if (to > low) face({Vec3{a, low, z}, {a, to, z}, {b, to, z}, {b, low, z}}, Forward * z, boards, Near);
        if (to > low) look.low = look.high;
        if (high > to) side(a, b, to, high, z, look, Near);
    };
    auto panel = [&](float a, float b, float low, float high) {
        if (b - a < .001f || high - low < .001f) return;
        within ? room(a, b, low, high, -half, outer) : side(a, b, low, high, -half, outer, Near);
        it.is("free") ? side(a, b, low, high, half, inner, Near) : room(a, b, low, high, half, inner);
        if (it.is("free")) face({Vec3{a, high, -half}, {a, high, half}, {b, high, half}, {b, high, -half}}, Up, outer, Near);
    };
    auto openings = it.openings;
    std::sort(openings.begin(), openings.end(), [](auto& a, auto& b) { return a.at < b.at; });
    float done = -beyond, held = -beyond;
    for (auto& hole : openings) {
        float a = hole.at, b = a + hole.width, low = foot + hole.low, high = low + hole.height;
        if (a < done - .01f || b > end + .01f || high > top + .01f) throw std::runtime_error("an opening does not fit into its wall");
        panel(done, a, foot, top);
        panel(a, b, foot, low);
        panel(a, b, high, top);
        Paint frame{Trim, Trim};
        for (float x : {a, b}) face({Vec3{x, low, -half}, {x, low, half}, {x, high, half}, {x, high, -half}}, Right * (x == a ? 1.f : -1.f), frame, Near);
        face({Vec3{a, high, -half}, {a, high, half}, {b, high, half}, {b, high, -half}}, -Up, frame, Near);
        done = b;
        if (hole.window >= 0) {
            face({Vec3{a, low, -half}, {a, low, half}, {b, low, half}, {b, low, -half}}, Up, frame, Near);
            block({a - .05f, low - .07f, -half - .09f}, {b + .05f, low, -half}, frame, Near);
            windows({a, 0, -half}, Right, -Forward, {0, hole.width, hole.low, hole.height, hole.window}, foot);
            continue;
        }
        if (!it.name.empty()) hang(it, {a, low, 0}, hole, degrees(std::atan2(-along.z, along.x)));
        if (!it.is("bare") && a > held) solid({held, foot, -half}, {a, top, half});
        if (!it.is("bare") && top > high + .01f) solid({a, high, -half}, {b, top, half});
        held = b;
    }
    panel(done, end, foot, top);
    if (!it.is("bare") && end > held) solid({held, foot, -half}, {end, top, half});
    if (it.is("free"))
        for (float x : {0.f, end}) face({Vec3{x, foot, -half}, {x, top, -half}, {x, top, half}, {x, foot, half}}, Right * (x > 0 ? 1.f : -1.f), outer, Near);
    if (!within) side(-beyond, end, foot, top, -half, outer, Far);
    frame_ = own;
}

/// Doors are drawn 1 m wide and 2.1 m high. They slide into the wall.
void TownBuilder::hang(const PlanLine& wall, Vec3 corner, const PlanLine::Opening& hole, float turn) {
    TownPiece::Placed one;
    one.path = wall.name;
    one.line = wall.place();
    one.at = frame_ * (corner + Vec3{hole.width / 2, 0, 0});
    one.turn = turn_ + turn;
    one.size = {hole.width, hole.height / 2.1f, 1};
    piece_.placed.push_back(std::move(one));
}

void TownBuilder::roof(const PlanLine& it) {
    if (it.is("shed")) return leanTo(it);                // a porch is no room
    if (!it.is("bare")) cover(it);
    if (it.is("swept")) return sweptRoof(it);
    Vec3    from = it.low(), to = it.high(), size = to - from;
    bool    turned = (it.is("north") || size.z > size.x) && !it.is("east");      // where the ridge runs
    float   halfLong = (turned ? size.z : size.x) / 2, half = (turned ? size.x : size.z) / 2, over = it.option("over", .6f);
    float   rise = it.numbers[5], pitch = rise / half, drop = over * pitch, y = it.numbers[4];
    Placing own = frame_;
    Vec3    middle = (from + to) * .5f;
    frame_ = own * Placing{turned ? Forward : Right, Up, turned ? -Right : Forward, {middle.x, y, middle.z}};

    Paint tiles = paint(it, 0), edge{Trim, Trim}, wall = paint(it, 1, Trim), under{Wood, Wood, Layer::Plank};
    wall.layer = Layer::Plaster;
    float long_ = halfLong + over, deep = half + over, ridge = it.is("hip") ? std::max(0.f, halfLong - half) : long_;
    for (float s : {-1.f, 1.f}) {
        std::array<Vec3, 4> slope{Vec3{-long_, -drop, s * deep}, {-ridge, rise, 0}, {ridge, rise, 0}, {long_, -drop, s * deep}}, below = slope;
        for (Vec3& at : below) at.y -= .14f;
        face(slope, {0, 1, s * .01f}, tiles);
        face(below, -Up, under, Near);
        float top = std::min(ridge, halfLong), low = -.16f;                      // what one sees of it from the room
        face({Vec3{-halfLong, low, s * half}, {-top, rise + low, 0}, {top, rise + low, 0}, {halfLong, low, s * half}}, -Up, under, Near);
        face({slope[0], slope[3], below[3], below[0]}, Forward * s, edge, Near);
        if (!it.is("bare")) solidFace(slope);
        if (it.is("hip")) {
            std::array<Vec3, 4> end{Vec3{s * long_, -drop, -deep}, {s * ridge, rise, 0}, {s * ridge, rise, 0}, {s * long_, -drop, deep}};
            face(end, {s, 1, 0}, tiles);
            if (!it.is("bare")) solidFace(end);
            for (Vec3& at : end) at.y -= .14f;
            face(end, -Up, under, Near);
            face({Vec3{s * long_, -drop, -deep}, {s * long_, -drop, deep}, {s * long_, -drop - .14f, deep}, {s * long_, -drop - .14f, -deep}}, Right * s, edge, Near);
            continue;
        }
        std::array<Vec3, 4> gable{Vec3{s * halfLong, 0, -half}, {s * halfLong, rise, 0}, {s * halfLong, rise, 0}, {s * halfLong, 0, half}};
        face(gable, Right * s, wall);
        for (Vec3& at : gable) at.x -= s * .05f;
        face(gable, -Right * s, wall, Near);             // from inside
        for (float side : {-1.f, 1.f})
            face({Vec3{s * long_, -drop, side * deep}, {s * long_, rise, 0}, {s * long_, rise - .24f, 0}, {s * long_, -drop - .24f, side * deep}}, Right * s, edge, Near);
    }
    Paint cap = tiles;
    cap.low = cap.high = tiles.low * .82f;
    cap.layer = Layer::Plain;
    if (ridge > .3f) block({-ridge, rise - .08f, -.15f}, {ridge, rise + .16f, .15f}, cap, Near, true);
    frame_ = own;
}

/// A single slope that rises towards a wall.
void TownBuilder::leanTo(const PlanLine& it) {
    Vec3    from = it.low(), to = it.high(), up = it.way(), size = to - from, middle = (from + to) * .5f;
    float   run = std::abs(up.x) > 0 ? size.x : size.z, half = (std::abs(up.x) > 0 ? size.z : size.x) / 2 + it.option("over", .3f), rise = it.numbers[5];
    float   out = it.option("over", .3f), drop = out * rise / run;
    Placing own = frame_;
    frame_ = own * Placing{{up.z, 0, -up.x}, Up, up, Vec3{middle.x, it.numbers[4], middle.z} - up * (run / 2)};
    std::array<Vec3, 4> slope{Vec3{-half, -drop, -out}, {-half, rise, run}, {half, rise, run}, {half, -drop, -out}}, below = slope;
    for (Vec3& at : below) at.y -= .12f;
    Paint edge{Trim, Trim};
    face(slope, Up, paint(it, 0));
    face(below, -Up, {Wood, Wood, Layer::Plank}, Near);
    face({slope[0], slope[3], below[3], below[0]}, -Forward, edge, Near);
    for (size_t i : {0u, 3u}) face({slope[i], slope[i == 0 ? 1 : 2], below[i == 0 ? 1 : 2], below[i]}, Right * (i == 0 ? -1.f : 1.f), edge, Near);
    if (!it.is("bare")) solidFace(slope);
    frame_ = own;
}

/// Steps to see, a slope to walk on.
void TownBuilder::stairs(const PlanLine& it) {
    Vec3    from = it.low(), to = it.high(), up = it.way(), size = to - from;
    float   rise = it.numbers[5] - it.numbers[4], run = std::abs(up.x) > 0 ? size.x : size.z, half = (std::abs(up.x) > 0 ? size.z : size.x) / 2;
    float   steps = std::max(1.f, std::round(rise / .17f)), tread = run / steps;
    Vec3    middle = (from + to) * .5f;
    Placing own = frame_;
    frame_ = own * Placing{{up.z, 0, -up.x}, Up, up, Vec3{middle.x, it.numbers[4], middle.z} - up * (run / 2)};
    Paint look = paint(it, 0), front = it.tints.size() > 1 ? paint(it, 1) : look;
    if (it.tints.size() < 2) front.low = front.high = look.low * .76f;
    Paint riser = front;                                 // light along its edge: so one counts the steps from below
    riser.low = front.low * .84f;
    riser.high = lerp(front.high, look.low, .8f);
    float hangs = it.is("free") ? .34f : 0;              // thick, where one sees its underside
    Paint side = front;
    if (hangs == 0 && rise > 1 && it.tints.size() < 2 && it.paint == Layer::Plain) side = {Stone, Stone, Layer::Brick};    // as the terraces that they lead up to
    auto  foot = [&](float z) { return hangs > 0 ? rise * z / run - hangs : 0; };
    for (float i = 0; i <= steps; i++) {                 // the slope meets each tread in its middle: there feet stand on it
        float z = i * tread, low = rise * std::max(0.f, i - .5f) / steps, y = rise * std::min(steps, i + .5f) / steps;
        face({Vec3{-half, low, z}, {-half, y, z}, {half, y, z}, {half, low, z}}, -Forward, riser, Near);
        if (i == steps) break;
        face({Vec3{-half, y, z}, {-half, y, z + tread}, {half, y, z + tread}, {half, y, z}}, Up, look, Near);
        for (float s : {-1.f, 1.f}) face({Vec3{s * half, foot(z), z}, {s * half, y, z}, {s * half, y, z + tread}, {s * half, foot(z + tread), z + tread}}, Right * s, side, Near);
    }
    std::array<Vec3, 4> slope{Vec3{-half, 0, 0}, {-half, rise, run}, {half, rise, run}, {half, 0, 0}};
    solidFace(slope);
    face(slope, Up, look, Far);
    for (Vec3& at : slope) at.y -= hangs;
    if (hangs > 0) face(slope, -Up, front, Near);
    else {                                               // else one would walk in from behind; whoever leaves them above steps over it
        constexpr float step = .3f;
        auto back = [&](float top) { return std::array<Vec3, 4>{Vec3{-half, 0, run}, {-half, top, run}, {half, top, run}, {half, 0, run}}; };
        face(back(rise), Forward, front, Near);
        if (rise > step) solidFace(back(rise - step));
    }
    for (float s : {-1.f, 1.f}) solidFace({Vec3{s * half, 0, 0}, {s * half, rise, run}, {s * half, 0, run}, {s * half, 0, 0}});
    frame_ = own;
    clear(it);
}
