/*
 * Shows a prop as a flat mosaic of coloured triangles inside a widget. draw() projects the meshes
 * of a thing, lights them, sorts them by depth and fits them into a unit square; an effect without
 * visible triangles gets a few enlarged grains from grainsOf instead. paint() takes the tiles
 * either from shown_, which Show fills from a given thing, or from pictureOf, which keeps one
 * picture for each kind, and stretches them over a square in its spot.
 */
#include "things/thing_picture.hpp"

#include "platform/picture.hpp"
#include "platform/sight/effects.hpp"
#include "platform/sight/layers.hpp"
#include "platform/ui/text_block.hpp"
#include "things/desk_obj_manager.hpp"

#include <algorithm>
#include <unordered_map>

static const Register<ThingPicture, Widget> type("ThingPicture", [](Fields<ThingPicture>& it) {
    it.field("kind", &ThingPicture::kind);
    it.field("turned", &ThingPicture::turned);
});

using Tiles = std::vector<Painter::Tile>;

/// What letters, windows and shop fronts look like from afar.
static Colour colourOf(const Vertex& corner) {
    Colour colour = unpacked(corner.colour);
    auto   layer = static_cast<Layer>(static_cast<int>(corner.layer));
    float  share = layer == Layer::Text ? .35f : 1;
    return {colour.r, colour.g, colour.b, share};
}

/// What one grain looks like from afar, one wide and high round its middle, y down.
static std::vector<Vec2> outlineOf(Grain grain) {
    switch (grain) {
    case Grain::Flame: return {{0, -1}, {.3f, -.45f}, {.56f, .1f}, {.5f, .6f}, {0, .95f}, {-.5f, .6f}, {-.56f, .1f}, {-.16f, -.3f}};
    case Grain::Drop: case Grain::Streak: return {{0, -1}, {.28f, -.1f}, {.36f, .4f}, {0, .85f}, {-.36f, .4f}, {-.28f, -.1f}};
    case Grain::Petal: return {{0, .95f}, {.5f, .3f}, {.52f, -.3f}, {.24f, -.85f}, {0, -.6f}, {-.24f, -.85f}, {-.52f, -.3f}, {-.5f, .3f}};
    default: break;
    }
    // What is not round gets every second corner drawn in to .42, which makes a star with five
    // points, the first one straight up.
    bool  round = grain == Grain::Dot || grain == Grain::Puff || grain == Grain::Ball || grain == Grain::Disc;
    constexpr int   corners = 10;
    constexpr float pointed = .42f;
    std::vector<Vec2> all;
    for (int k = 0; k < corners; k++) {
        float turn = 2 * Pi * static_cast<float>(k) / corners;
        all.push_back(Vec2{std::sin(turn), -std::cos(turn)} * (round || k % 2 == 0 ? 1 : pointed));
    }
    return all;
}

/// An effect has nothing to look at while it rests: a few of its grains, each with an edge that shows on any ground.
static Tiles grainsOf(const Object& effect) {
    constexpr struct { float x, y, size, turn; } places[] = {{.5f, .56f, .34f, 0}, {.22f, .3f, .17f, 50}, {.78f, .26f, .2f, -35}, {.2f, .78f, .16f, -70}, {.82f, .8f, .15f, 25}};
    constexpr float edge = .035f, dark = .62f, bright = 1.5f, least = .4f;
    std::vector<const GrainKind*> kinds;
    for (auto& one : effect.allInChildren<Particles>(true))
        if (one->described())
            for (auto& kind : one->described()->kinds) kinds.push_back(&kind);
    Tiles tiles;
    // Starts above zero because sizes are divided by it further down.
    float largest = .001f;
    for (auto* kind : kinds) largest = std::max(largest, kind->size.y);
    // The kinds take turns over the places: with two of them the grains go 0, 1, 0, 1, 0. Without
    // any kind the picture stays empty.
    for (size_t i = 0; i < std::size(places) && !kinds.empty(); i++) {
        auto&  place = places[i];
        auto&  kind = *kinds[i % kinds.size()];
        auto   outline = outlineOf(kind.picture);
        Colour colour = kind.colours[kind.colours.size() / 2];
        float  turn = radians(kind.picture == Grain::Petal || kind.picture == Grain::Star ? place.turn : 0);
        Vec2   middle{place.x, place.y};
        // A kind a tenth as large as the largest would hardly show, so it is drawn at .4 of its
        // place's size: .136 instead of .034 in the first place.
        float  size = place.size * std::max(kind.size.y / largest, least);
        // The wider shape goes in first and the grain itself over it, which leaves a rim of .035:
        // brighter for what glows, darker for the rest.
        for (bool inner : {false, true}) {
            auto corner = [&](size_t k) {
                Vec2 at = outline[k % outline.size()] * (size + (inner ? 0 : edge));
                return middle + Vec2{at.x * std::cos(turn) - at.y * std::sin(turn), at.x * std::sin(turn) + at.y * std::cos(turn)};
            };
            float light = inner ? 1 : kind.glow ? bright : dark;
            // Triangles fan out from the middle; corner() wraps round, so the last one closes the
            // outline.
            for (size_t k = 0; k < outline.size(); k++) tiles.push_back({{middle, corner(k), corner(k + 1)}, {colour.r * light, colour.g * light, colour.b * light, 1}});
        }
    }
    return tiles;
}

/// Seen from its front, `turned` to the side and a little from above, in the light of a noon.
static Tiles draw(const Object& thing, float turned) {
    const Quat view = Quat::angles(24, 0, 0) * Quat::angles(0, turned, 0);
    // Takes the thing's own rotation out of the normals, so that the light does not depend on how
    // it happens to stand.
    const Quat upright = thing.rotation().inverse();
    const Vec3 sun = normalised(Vec3{.35f, .8f, .5f});
    struct Seen {
        Painter::Tile tile;
        float         depth = 0;
    };
    std::vector<Seen> seen;
    Bounds            all;
    for (auto& shape : thing.allInChildren<Shape>()) {
        if (!shape->mesh) continue;
        const Mesh&   mesh = *shape->mesh;
        const Object& object = *shape->object();
        for (auto& piece : mesh.pieces)
            for (uint32_t i = piece.first; i < piece.first + piece.count; i += 3) {
                const Vertex& first = mesh.vertices[mesh.indices[i]];
                Seen one;
                for (uint32_t k = 0; k < 3; k++) {
                    Vec3 at = view * thing.toLocal(object.toWorld(mesh.vertices[mesh.indices[i + k]].at));
                    one.tile.corners[k] = {-at.x, -at.y};                  // whoever stands before it has its x on the left
                    // The sum of three corners serves as well as their mean, since depths are only
                    // compared. The front has the larger z, so sorting upwards puts what is far
                    // away first and what is near over it.
                    one.depth += at.z;
                }
                auto& [a, b, c] = one.tile.corners;
                // Twice the area of the flat triangle, with a sign that tells which way round its
                // corners run. Pieces that are not solid keep both sides.
                float turned = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
                if (turned <= 0 && piece.surface == Surface::Solid) continue;      // its back
                // Between .66 in shade and 1 in full sun; a cosine of .5 gives .83. The normal of
                // the first corner stands for the whole triangle.
                float light = .66f + .34f * std::max(dot(upright * object.rotation() * first.normal, sun), 0.f);
                Colour colour = colourOf(first);
                one.tile.colour = {colour.r * light, colour.g * light, colour.b * light, piece.surface == Surface::Clear ? colour.a * .5f : colour.a};
                for (Vec2 corner : one.tile.corners) all.add(Vec3{corner.x, corner.y, 0});
                seen.push_back(one);
            }
    }
    if (seen.empty()) return grainsOf(thing);
    std::ranges::stable_sort(seen, {}, &Seen::depth);
    Tiles tiles;
    // One scale for both directions keeps the proportions: what is 2 wide and 1 high fills 0 to 1
    // across and .25 to .75 down. The .01 is there for the division.
    float size = std::max({all.size().x, all.size().y, .01f});
    for (auto& one : seen) {
        for (Vec2& corner : one.tile.corners) corner = (corner - Vec2{all.middle().x, all.middle().y}) / size + Vec2{.5f, .5f};
        tiles.push_back(one.tile);
    }
    return tiles;
}

/// Each is drawn when it is first asked for, from the thing itself.
static const Tiles& pictureOf(DeskObjType kind) {
    // The references handed out stay valid when more kinds are added, as an unordered_map does not
    // move its elements.
    static std::unordered_map<DeskObjType, Tiles> drawn;
    auto [known, isNew] = drawn.try_emplace(kind);
    if (!isNew || !DeskObjManager::Instance) return known->second;
    if (auto thing = DeskObjManager::Instance->GetObj({}, kind, false, 0)) {
        thing->setPose({}, {});
        // All widgets that show this kind share the picture, so it uses the default turn and not
        // that of any one widget.
        known->second = draw(*thing, ThingPicture{}.turned);
        thing->destroyNow();
    }
    return known->second;
}

// Drawn once, with the turn set at this moment: later changes to the thing or to turned need
// another Show. paint() uses the result only while kind is None.
void ThingPicture::Show(const Object& thing) { shown_ = draw(thing, turned); }

void ThingPicture::paint(Painter& painter, const Spot& spot) {
    // The shorter side decides: a spot of 200 by 100 gets a picture of 100 by 100 in its middle.
    float side = std::min(spot.size.x, spot.size.y);
    if (kind == DeskObjType::Obj_Text) {               // a clear board as long as nobody has written on it
        constexpr Colour ink{.14f, .26f, .24f};
        return painter.text(fitText("Aa", side * .7f, true, TextFit::Shrink, spot.size), spot.area(), {.5f, .5f}, true, ink);
    }
    auto& picture = kind == DeskObjType::None ? shown_ : pictureOf(kind);
    if (picture.empty()) return;
    Vec2  middle = spot.area().middle();
    painter.mosaic({middle.x - side / 2, middle.y - side / 2, side, side}, picture);
}
