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

/// An effect has nothing to look at while it rests: a star in the colour of each kind of its grains.
static Tiles sparksOf(const Object& effect) {
    constexpr int   most = 5, points = 5;
    constexpr float golden = 2.4f, pointed = .42f;
    Tiles tiles;
    int   number = 0;
    for (auto& one : effect.allInChildren<Particles>(true))
        for (size_t i = 0; one->described() && i < one->described()->kinds.size() && number < most; i++, number++) {
            auto&  colours = one->described()->kinds[i].colours;
            Colour colour = colours[colours.size() / 2];
            colour.a = 1;
            float turn = golden * static_cast<float>(number), size = .3f / (1 + .35f * static_cast<float>(number)), away = number ? .3f : 0;
            Vec2  middle = Vec2{.5f, .5f} + Vec2{std::cos(turn), std::sin(turn)} * away;
            auto  corner = [&](int k) { return middle + Vec2{std::cos(turn + Pi * k / points), std::sin(turn + Pi * k / points)} * (size * (k % 2 ? pointed : 1)); };
            for (int k = 0; k < 2 * points; k++) tiles.push_back({{middle, corner(k), corner(k + 1)}, colour});
        }
    return tiles;
}

/// Seen from its front, `turned` to the side and a little from above, in the light of a noon.
static Tiles draw(const Object& thing, float turned) {
    const Quat view = Quat::angles(24, 0, 0) * Quat::angles(0, turned, 0);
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
                    one.depth += at.z;
                }
                auto& [a, b, c] = one.tile.corners;
                float turned = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
                if (turned <= 0 && piece.surface == Surface::Solid) continue;      // its back
                float light = .66f + .34f * std::max(dot(upright * object.rotation() * first.normal, sun), 0.f);
                Colour colour = colourOf(first);
                one.tile.colour = {colour.r * light, colour.g * light, colour.b * light, piece.surface == Surface::Clear ? colour.a * .5f : colour.a};
                for (Vec2 corner : one.tile.corners) all.add(Vec3{corner.x, corner.y, 0});
                seen.push_back(one);
            }
    }
    if (seen.empty()) return sparksOf(thing);
    std::ranges::stable_sort(seen, {}, &Seen::depth);
    Tiles tiles;
    float size = std::max({all.size().x, all.size().y, .01f});
    for (auto& one : seen) {
        for (Vec2& corner : one.tile.corners) corner = (corner - Vec2{all.middle().x, all.middle().y}) / size + Vec2{.5f, .5f};
        tiles.push_back(one.tile);
    }
    return tiles;
}

/// Each is drawn when it is first asked for, from the thing itself.
static const Tiles& pictureOf(DeskObjType kind) {
    static std::unordered_map<DeskObjType, Tiles> drawn;
    auto [known, isNew] = drawn.try_emplace(kind);
    if (!isNew || !DeskObjManager::Instance) return known->second;
    if (auto thing = DeskObjManager::Instance->GetObj({}, kind, false, 0)) {
        thing->setPose({}, {});
        known->second = draw(*thing, ThingPicture{}.turned);
        thing->destroyNow();
    }
    return known->second;
}

void ThingPicture::Show(const Object& thing) { shown_ = draw(thing, turned); }

void ThingPicture::paint(Painter& painter, const Spot& spot) {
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
