/*
 * Turns plan lines of the town into flat pictures, awnings, wires, beams and fences. A picture's
 * name is resolved by partNamed to a rectangle within one texture layer, which sheet then places;
 * the other shapes end in face or thread. Plan lines give positions as x, z, y, so each reader
 * swaps the last two for Vec3. Points are meant in the current frame_, which awning changes for a
 * while and puts back.
 */
#include "shapes/town_builder.hpp"

#include "shapes/painter.hpp"

// What hangs on walls and over streets: pictures, awnings and wires.

TownBuilder::Part TownBuilder::partNamed(const std::string& name) {
    // Splits off the trailing digits: "sign6" gives "sign" and 6, and without digits the number is
    // 0, so "shop" and "shop0" are the same picture. For digits alone the search finds nothing and
    // npos + 1 wraps to 0.
    size_t digits = name.find_last_not_of("0123456789") + 1;
    int    number = digits < name.size() ? std::stoi(name.substr(digits)) : 0;
    auto   row = static_cast<float>(number % 4);
    // Quarters are counted along u first: 3 runs from .504, .504 to .996, .996. Higher numbers
    // wrap, so window5 shows the same quarter as window1.
    auto   quarter = [&](Layer layer, int which) {       // clear of its neighbours
        Vec2 from{static_cast<float>(which % 2) / 2 + .004f, static_cast<float>(which / 2 % 2) / 2 + .004f};
        return Part{layer, from, from + Vec2{.492f, .492f}};
    };
    auto column = [&](Layer layer) { return Part{layer, {row / 4 + .002f, .002f}, {row / 4 + .248f, .998f}}; };
    // Four strips fill a layer, then the next one is used, so the layers of a series must follow
    // each other in the enum. sign6 lies on the second sign layer, at v from .502 to .748.
    auto after = [&](Layer first) { return static_cast<Layer>(static_cast<int>(first) + number / 4); };

    std::string kind = name.substr(0, digits);
    if (kind == "window") return quarter(Layer::Window, number);
    if (kind == "shop") return quarter(Layer::Shop, number);
    if (kind == "sign" && number < 16) return {after(Layer::Signs), {.002f, row / 4 + .002f}, {.998f, row / 4 + .248f}};
    if (kind == "banner" && number < 4) return column(Layer::Banners);
    if (kind == "upright" && number < 8) return column(after(Layer::Uprights));
    // Shares its layer with the blackboard, which keeps to v below .5.
    if (kind == "scroll" && number < 4) return {Layer::Blackboard, {row / 4 + .002f, .502f}, {row / 4 + .248f, .998f}};
    if (name == "clock") {
        Part round = quarter(Layer::Notices, 0);
        round.cut = true;
        return round;
    }
    if (name == "drinks") return quarter(Layer::Notices, 1);
    if (name == "busstop") return quarter(Layer::Notices, 2);
    if (name == "notices") return quarter(Layer::Notices, 3);
    if (name == "blackboard") return {Layer::Blackboard, {.002f, .002f}, {.998f, .498f}};
    if (name == "stop") return {Layer::RoadMarks, {0, 0}, {.5f, 1}};
    if (name == "drain") return quarter(Layer::RoadMarks, 1);
    if (name == "limit") return quarter(Layer::RoadMarks, 3);
    if (name == "petals") return {Layer::Petals, {0, 0}, {1, 1}};
    if (int plate = painter::plateNamed(name); plate >= 0) {
        // Plates stand two by eight on a layer. Plate 19 goes to MorePlates, second column and
        // second row, so from is .502, .127.
        Vec2 from{static_cast<float>(plate % 2) / 2 + .002f, static_cast<float>(plate / 2 % 8) / 8 + .002f};
        return {plate < 16 ? Layer::Plates : Layer::MorePlates, from, from + Vec2{.496f, .121f}};
    }
    throw std::runtime_error("there is no picture \"" + name + "\"");
}

void TownBuilder::picture(const PlanLine& it) {
    // The numbers are x, z, y, width, height and the turn. The point is the middle of the lower
    // edge for a standing picture, but the centre of a lying one.
    Vec3  at{it.numbers[0], it.numbers[2], it.numbers[1]}, ahead = Quat::angles(0, it.numbers[5], 0) * Forward;
    Vec2  size{it.numbers[3], it.numbers[4]};
    Part  part = partNamed(named(it.name));
    Paint look = paint(it, 0, {1, 1, 1});
    // Compares layers by their order, so moving a value in the enum changes what its pictures get
    // here. Windows ask litFrom with the point taken through frame_, since at is still local.
    look.low.a = part.layer == Layer::Shop || (part.layer >= Layer::Signs && part.layer <= Layer::Notices) || part.layer >= Layer::Plates ? .1f : part.layer == Layer::Window ? litFrom(frame_ * at) : 1;
    if (it.is("lying")) return sheet(at, Up, ahead, size, part, look.low, Near);
    sheet(at + Vec3{0, size.y / 2, 0}, ahead, Up, size, part, look.low, it.is("near") ? Near : Always);
    if (it.name == "clock") hands(at + Vec3{0, size.y / 2, 0}, ahead, size.y / 2, it.is("near") ? Near : Always);
}

/// The picture turns them: all their corners lie in the clock's middle, u and v say where they belong.
void TownBuilder::hands(Vec3 middle, Vec3 ahead, float radius, Seen seen) {
    struct Hand {
        Layer layer;
        float width, length, before;
    };
    // The part's corners are lengths here, not places in a texture: with a radius of .5 the hour
    // hand reaches .225 out and .036 back past the middle. The small offsets keep the hands apart
    // from the face and from each other.
    for (auto& [layer, width, length, before] : {Hand{Layer::HourHand, .085f, .45f, .02f}, {Layer::MinuteHand, .055f, .7f, .025f}})
        sheet(middle + ahead * before, ahead, Up, {}, {layer, Vec2{-width, length} * radius, Vec2{width, -length * .16f} * radius}, Colour::hex("#2b3038"), seen);
}

/// Striped cloth before a shop; x, z and y are the middle of its upper edge.
void TownBuilder::awning(const PlanLine& it) {
    // A width of 3 makes seven stripes of about .43; the minimum of two lets both paints appear.
    float   wide = it.numbers[3], stripes = std::max(2.f, std::round(wide / .45f)), out = 1.35f, fall = .5f, hem = .26f;
    Placing own = frame_;
    frame_ = own * Placing::moved({it.numbers[0], it.numbers[2], it.numbers[1]}) * Placing::turned(Quat::angles(0, it.numbers[4], 0));
    for (float i = 0; i < stripes; i++) {
        float a = wide * (i / stripes - .5f), b = wide * ((i + 1) / stripes - .5f);
        Paint cloth = static_cast<int>(i) % 2 ? paint(it, 1, {1, 1, 1}) : paint(it, 0);
        Paint below = cloth;
        below.low = below.high = cloth.low * .75f;
        // The lower corners of the hem are drawn in by a fiftieth of the stripe's width on each
        // side, which leaves notches between the stripes.
        std::array<Vec3, 4> top{Vec3{a, 0, 0}, {b, 0, 0}, {b, -fall, out}, {a, -fall, out}}, edge{Vec3{a, -fall, out}, {b, -fall, out}, {b * .98f + a * .02f, -fall - hem, out}, {a * .98f + b * .02f, -fall - hem, out}};
        face(top, Up, cloth);
        face(top, -Up, below, Near);
        face(edge, Forward, cloth, Near);
        face(edge, -Forward, below, Near);
    }
    // Later plan lines are placed by frame_ too and would otherwise hang on this awning.
    frame_ = own;
}

/// Hangs between two points by as much as its last number says.
void TownBuilder::wire(const PlanLine& it) {
    auto  n = it.numbers;
    Vec3  from{n[0], n[2], n[1]}, to{n[3], n[5], n[4]}, last = from;
    float thick = it.option("thick", .03f);
    Paint look = paint(it, 0, Colour::hex("#2e3238"));
    constexpr float parts = 8;
    for (float i = 1; i <= parts; i++) {
        float share = i / parts;
        // The curve 4s(1 - s) is 0 at both ends and 1 in the middle. With a last number of .4 the
        // first joint, an eighth of the way along, hangs .175 below the straight line.
        Vec3  next = from + (to - from) * share - Vec3{0, n[6] * 4 * share * (1 - share), 0};
        thread(last, next, thick, look);
        last = next;
    }
}

/// Three sides are round enough for what is that thin. Nobody sees it from afar.
void TownBuilder::thread(Vec3 from, Vec3 to, float thick, Paint paint) {
    constexpr uint32_t sides = 3;
    // The corners go straight into a pile, so frame_ is applied here; callers hand over local
    // points.
    from = frame_ * from;
    to = frame_ * to;
    paint.layer = Layer::Thin;
    // A nearly upright thread has no usable cross product with Up, so Right takes its place there.
    Vec3      along = normalised(to - from), side = normalised(cross(along, std::abs(along.y) > .9f ? Right : Up));
    MeshPile& into = pileAt((from + to) / 2).near;
    std::array<std::array<uint32_t, 2>, sides> made;
    for (uint32_t i = 0; i < sides; i++) {
        Vec3 out = Quat::around(along, 360.f / sides * static_cast<float>(i)) * side;
        made[i] = {corner(into, from + out * (thick / 2), out, paint, .5f, {thick / 2, 0}), corner(into, to + out * (thick / 2), out, paint, .5f, {thick / 2, 0})};
    }
    for (uint32_t i = 0; i < sides; i++) {
        // The remainder leads from the last side back to the first. Neighbouring sides share their
        // corners, and the ends stay open.
        auto &a = made[i], &b = made[(i + 1) % sides];
        into.triangle(Surface::Solid, a[0], b[0], b[1]);
        into.triangle(Surface::Solid, a[0], b[1], a[1]);
    }
}

void TownBuilder::bar(Vec3 from, Vec3 to, float thick, const Paint& paint, Seen seen) {
    // Both side and up are half the thickness long, so they serve as offsets as they are. The four
    // faces leave the ends open.
    Vec3 along = normalised(to - from), side = normalised(cross(along, std::abs(along.y) > .9f ? Right : Up)) * (thick / 2), up = cross(side, along);
    for (auto [out, half] : {std::pair{side, up}, {-side, up}, {up, side}, {-up, side}})
        face({from + out - half, from + out + half, to + out + half, to + out - half}, out, paint, seen);
}

/// As thick as its last number says; nobody bumps into it.
void TownBuilder::beam(const PlanLine& it) {
    auto n = it.numbers;
    bar({n[0], n[2], n[1]}, {n[3], n[5], n[4]}, n[6], paint(it, 0), it.is("near") ? Near : Always);
}

/// Posts, two rails and bars that stand too close for a child's head. As high as its last number says.
void TownBuilder::fence(const PlanLine& it) {
    constexpr float apart = 2.2f, between = .14f, post = .07f, thin = .025f;    // metres
    auto  n = it.numbers;
    Vec3  from{n[0], n[2], n[1]}, way = Vec3{n[3], n[5], n[4]} - from;
    // Ten metres give 5 panels and so 6 posts, and 71 spaces with 70 bars between them, as the end
    // posts stand in for the outermost bars. A very short fence still gets one panel.
    float high = n[6], far = length(way), panels = std::max(1.f, std::round(far / apart)), bars = std::round(far / between);
    Paint look = paint(it, 0, Colour::hex("#f4f7f4"));
    auto  foot = [&](float share) { return from + way * share; };
    for (float low : {.08f, high - .03f}) bar(foot(0) + Up * low, foot(1) + Up * low, .05f, look);
    for (float i = 0; i <= panels; i++) bar(foot(i / panels), foot(i / panels) + Up * (high + .04f), post, look);
    for (float i = 1; i < bars; i++) bar(foot(i / bars) + Up * .08f, foot(i / bars) + Up * (high - .03f), thin, look, Near);
    solidFace({foot(0), foot(0) + Up * high, foot(1) + Up * high, foot(1)});
    guard(it);
}

/// Over a railing: the air there holds back whoever climbs on it. On a slope it rises in pieces.
void TownBuilder::guard(const PlanLine& it) {
    constexpr float piece = 1.5f;                        // metres that it may rise
    float above = it.option("high", 12);                 // as high as anybody gets thrown, or to the ceiling
    auto  n = it.numbers;
    Vec3  from{n[0], n[2], n[1]}, way = Vec3{n[3], n[5], n[4]} - from;
    // A rise of 4 makes three pieces of 1.33 each; level ground makes one.
    float pieces = std::max(1.f, std::ceil(std::abs(way.y) / piece));
    for (float i = 0; i < pieces; i++) {
        Vec3  a = from + way * (i / pieces), b = from + way * ((i + 1) / pieces);
        // high is the full height of the piece, from its lower foot to above the railing at its
        // higher end. Rising from 0 to 1 with a railing of 1.1 and the usual 12, it is 14.1.
        float low = std::min(a.y, b.y), high = std::max(a.y, b.y) + n[6] + above - low;
        TownPiece::Placed one;
        one.path = "Town/AirGuard";
        one.line = it.place();
        one.at = frame_ * Vec3{(a.x + b.x) / 2, low + high / 2, (a.z + b.z) / 2};
        // Turns the piece's length along the railing. frame_ moves the point alone, so turn_ has
        // to be added for the angle.
        one.turn = turn_ + degrees(std::atan2(-way.z, way.x));
        one.size = {length(flat(b - a)), high, 1};
        piece_.placed.push_back(std::move(one));
    }
}
