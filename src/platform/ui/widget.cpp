/*
 * Works out where a piece of the interface lies by passing one Spot from the whole screen down to
 * it. spotOf() takes the parent's spot first, and the object's own widgets then alter it in turn.
 * Within an object the enabled widgets measure before its Place arranges, since a Grid or Snug
 * writes the size which that Place reads. Places count y upwards and spots downwards, so signs
 * flip where the two meet. No spot is kept between calls.
 */
#include "platform/ui/widget.hpp"

#include "platform/resources.hpp"
#include "platform/ui/interface_walk.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"

static const Register<Widget> widget("Widget");
static const Register<Place, Widget> place("Place", [](Fields<Place>& it) {
    it.property("anchor", &Place::anchor, &Place::setAnchor);
    it.field("low", &Place::low);
    it.field("high", &Place::high);
    it.field("pivot", &Place::pivot);
    it.field("at", &Place::at);
    it.field("size", &Place::size);
    it.field("toEdges", &Place::toEdges);
});
static const ObjectWord box("box", [](Object& object, FieldReader& from) {
    auto n = from.numbers();
    if (n.size() != 4) from.fail("a box has four numbers");
    auto place = object.get<Place>() ? object.get<Place>() : object.add<Place>();
    // Anchors and pivot sit in the upper left corner and y goes up, so the way down turns
    // negative: 20, 16, 300, 44 puts the corner at 20, 16 in the parent's spot.
    place->low = place->high = place->pivot = {0, 1};
    place->at = {n[0], -n[1]};
    place->size = {n[2], n[3]};
});
static const ObjectWord filled("fill", [](Object& object, FieldReader& from) {
    auto n = from.numbers();
    if (n.size() != 4) from.fail("\"fill\" has four margins");
    auto place = object.get<Place>() ? object.get<Place>() : object.add<Place>();
    place->low = {0, 0};
    place->high = {1, 1};
    place->pivot = {.5f, .5f};
    // The anchors span the parent, so size holds what the margins take away. A left margin of 12
    // in a parent 200 wide gives x 6 and size -12: 188 wide, from 12 to 200.
    place->at = {(n[0] - n[2]) / 2, (n[3] - n[1]) / 2};
    place->size = {-n[0] - n[2], -n[1] - n[3]};
});
static const Register<Veil, Widget> veil("Veil", [](Fields<Veil>& it) {
    it.field("strength", &Veil::strength);
    it.field("usable", &Veil::usable);
});
static const Register<SlideIn, Widget> slideIn("SlideIn", [](Fields<SlideIn>& it) {
    it.field("from", &SlideIn::from);
});
static const Register<Grid, Widget> grid("Grid", [](Fields<Grid>& it) {
    it.field("columns", &Grid::columns);
    it.field("cell", &Grid::cell);
    it.field("gap", &Grid::gap);
});
static const Register<Snug, Widget> snug("Snug", [](Fields<Snug>& it) {
    it.field("text", &Snug::text);
    it.field("margin", &Snug::margin);
    it.field("least", &Snug::least);
    it.field("most", &Snug::most);
});

// ---- Spots ----

bool Spot::holds(Vec2 pixel, float least) const {
    if (!Area(clip).holds(pixel)) return false;
    Vec2 p = frame.fromScreen(pixel);
    // Half of what is missing goes on each side: 30 units wide with least 50 answers from -10 to
    // 40. The clip, tested before, is not widened.
    Vec2 more{std::max(least - size.x, 0.f) / 2, std::max(least - size.y, 0.f) / 2};
    return Area{-more.x, -more.y, size.x + 2 * more.x, size.y + 2 * more.y}.holds(p);
}

void Spot::squeeze(const Area& inside) {
    frame.zero = frame.toScreen({inside.x, inside.y});
    size = inside.size();
}

void Spot::scaleAbout(Vec2 point, float scale) {
    Vec2 fixed = frame.toScreen(point);
    frame.zero = fixed + (frame.zero - fixed) * scale;
    frame.scale *= scale;
}

void Spot::turnAbout(Vec2 point, float degrees) {
    Vec2 fixed = frame.toScreen(point);
    frame.turn += degrees;
    // The turn has moved the point on the screen; the difference to where it was brings it back.
    frame.zero = frame.zero + fixed - frame.toScreen(point);
}

void arrange(const Object& object, Spot& spot) {
    Place* place = nullptr;
    for (auto& component : object.components())
        if (auto* part = componentAs<Widget>(component.get()); part && part->enabled()) {
            part->measure();
            if (auto* found = componentAs<Place>(part)) place = found;
        }
    if (place) place->arrange(spot);
    for (auto& component : object.components())
        if (auto* part = componentAs<Widget>(component.get()); part && part != place && part->enabled()) part->arrange(spot);
}

Spot spotOf(const Object& object) {
    Spot spot = object.parent() ? spotOf(*object.parent()) : Canvas::wholeScreen();
    auto canvas = object.get<Canvas>();
    if (canvas && !canvas->enabled()) spot.strength = 0;
    arrange(object, spot);
    return spot;
}

Spot Widget::spot() const {
    return spotOf(*object());
}

// ---- Places ----

void Place::arrange(Spot& spot) {
    if (toEdges) {
        Spot whole = Canvas::wholeScreen();
        spot.frame = whole.frame;
        spot.size = whole.size;
    }
    Vec2 from{low.x * spot.size.x, low.y * spot.size.y}, span{(high.x - low.x) * spot.size.x, (high.y - low.y) * spot.size.y};
    Vec2 own = span + size;
    Vec2 fixed{from.x + span.x * pivot.x + at.x, spot.size.y - (from.y + span.y * pivot.y + at.y)};

    Frame& frame = spot.frame;
    // Zero rests on the pivot while scale and turn change, then steps back to the top left corner
    // in the new scale and direction.
    frame.zero = frame.toScreen(fixed);
    frame.scale *= object()->localScale().x;
    if (Quat turn = object()->localRotation(); turn.z != 0) frame.turn -= turn.angles().z;
    frame.zero = frame.toScreen({-own.x * pivot.x, -own.y * (1 - pivot.y)});
    if (frame.turn == 0)   // straight edges stay sharp
        frame.zero = {std::round(frame.zero.x), std::round(frame.zero.y)};
    spot.size = own;
}

Vec2 Place::measured() const {
    return spot().size;
}

// Solves arrange() for at, using the parent's spot because its own depends on at. With centred
// anchors in a parent of 400 by 300, a pixel that falls on 210, 130 there gives 10, 20.
void Place::putOnScreen(Vec2 pixel) {
    Spot parent = object()->parent() ? spotOf(*object()->parent()) : Canvas::wholeScreen();
    Vec2 p = parent.frame.fromScreen({pixel.x, Canvas::wholeScreen().clip.h - pixel.y});
    Vec2 anchor{(low.x + (high.x - low.x) * pivot.x) * parent.size.x, (low.y + (high.y - low.y) * pivot.y) * parent.size.y};
    at = Vec2{p.x, parent.size.y - p.y} - anchor;
}

// ---- Helpers of places ----

void Veil::arrange(Spot& spot) {
    spot.strength *= strength;
    spot.usable = spot.usable && usable;
}

void SlideIn::begin() {
    shownAt_ = Time::real();
}

void SlideIn::arrange(Spot& spot) {
    constexpr float seconds = .16f;
    float t = clamp01(float(Time::real() - shownAt_) / seconds);
    // What is left of the way shrinks by a square, fast at first: after .08 seconds it is .25, so
    // 6 of 24 units remain and strength is at three quarters.
    float left = (1 - t) * (1 - t);
    spot.strength *= 1 - left;
    spot.frame.zero = spot.frame.zero + Vec2{from.x, -from.y} * (left * spot.frame.scale);
}

void Grid::measure() {
    int count = 0;
    for (auto& child : object()->children()) {
        auto place = child->get<Place>();
        if (!child->activeSelf() || !place) continue;
        place->low = place->high = place->pivot = {0, 1};
        place->size = cell;
        // Only children that take a cell are counted, so hidden ones leave no hole. With 3
        // columns, cells of 100 by 50 and gaps of 10, the fifth lands at 110, -60. columns must
        // not be 0.
        place->at = {float(count % columns) * (cell.x + gap.x), -float(count / columns) * (cell.y + gap.y)};
        count++;
    }
    auto place = object()->get<Place>();
    if (!place) return;
    place->size.y = float((count + columns - 1) / columns) * (cell.y + gap.y) - gap.y;
    if (place->low.x == place->high.x && place->size.x <= 0)           // a row that scrolls sideways
        place->size.x = float(columns) * (cell.x + gap.x) - gap.x;
}

void Snug::measure() {
    if (!text) text = object()->inChildren<Text>();
    auto place = object()->get<Place>();
    if (!place || !text) return;
    // The text gets the greatest width less both side margins, 368 by default; the margins are
    // then added back around it.
    Vec2 room = text->wanted(most - 2 * margin.x) + margin * 2;
    place->size = {std::max(room.x, least), room.y};
}

void Snug::arrange(Spot& spot) {
    if (text && text->text.empty()) spot.strength = 0;
}
