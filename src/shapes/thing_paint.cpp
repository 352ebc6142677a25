/*
 * Decides how a line's surface looks and writes its solid into a mesh pile with that look.
 * lookOf() settles layer, surface, colours and the piece of picture; the builder may change the
 * result before paint() uses it. paint() carries the corners into the town and finds their picture
 * coordinates, either from their position, for paint that repeats, or from the solid's own
 * picture.
 */
#include "shapes/text_page.hpp"
#include "shapes/thing_shape.hpp"
#include "shapes/town_piece.hpp"

using Word = ThingLine::Word;

Look lookOf(const ThingLine& it, const std::vector<Colour>& tints, const TextPage& page) {
    bool picture = it.paint == Layer::Window || it.paint == Layer::Shop;
    bool cut = !picture && (!isGrey(it.paint) || it.paint == Layer::Leaf || it.paint == Layer::Pine);
    Look look;
    // The order matters: text goes before glow, glow before shine or clearness, and the line's own
    // paint comes last.
    look.layer = it.word == Word::Text ? Layer::Text : it.glow ? Layer::Lamp : it.shine || it.clear < 1 ? Layer::Shine : it.paint;
    look.loose = it.loose;
    look.surface = it.word == Word::Text || it.clear < 1 ? Surface::Clear : cut ? Surface::Leaves : Surface::Solid;
    look.low = !tints.empty() ? tints[0] : it.paint != Layer::Plain ? Colour{} : Colour{.8f, .8f, .8f};
    look.high = tints.size() > 1 ? tints[1] : look.low;
    // For windows paint() overwrites this alpha later, once for each copy.
    look.low.a = look.high.a = look.layer == Layer::Lamp || look.layer == Layer::Shop ? 0 : it.clear;
    if (look.surface == Surface::Solid && isGrey(look.layer)) look.tile = tileMetres(look.layer) / it.finer;
    if (picture) {                                       // one of four, clear of its neighbours
        // Here `finer` picks the picture: 1 is the upper right quarter, from .504, .004 to .996,
        // .496, and 6 is the same as 2, the lower left.
        int quarter = static_cast<int>(it.finer) % 4;
        look.from = {static_cast<float>(quarter % 2) / 2 + .004f, static_cast<float>(quarter / 2) / 2 + .004f};
        look.to = look.from + Vec2{.492f, .492f};
    }
    if (it.word == Word::Text) {
        look.from = page.find(it.name).low;
        look.to = page.find(it.name).high;
    }
    return look;
}

Look heartOf(Look crown) {
    crown.low = crown.low * .93f;
    crown.high = crown.high * .93f;
    crown.layer = Layer::Grass;
    crown.surface = Surface::Solid;
    crown.loose = true;                                  // it stirs with its leaves, and is lit like them
    // The tile has to follow the new layer, or the grass would repeat at the crown's measure.
    crown.tile = tileMetres(crown.layer);
    return crown;
}

/// From where a face shows its paint: above, with the picture's lower edge downhill, or from a side.
enum View { Above, AboveBack, AboveRight, AboveLeft, Side, Front, Views };

static View viewOf(Vec3 n) {
    float level = std::max(std::abs(n.x), std::abs(n.z));
    bool  sideways = std::abs(n.x) > std::abs(n.z);
    if (std::abs(n.y) < level) return sideways ? Side : Front;
    // Within about 6 degrees of level a face has no downhill side worth following. Steeper ones go
    // by it: a normal of 0, .8, -.6 gives AboveBack, whose v grows towards -z.
    if (level < std::abs(n.y) * .1f) return Above;
    return sideways ? n.x > 0 ? AboveRight : AboveLeft : n.z > 0 ? Above : AboveBack;
}

static Vec2 seen(Vec3 at, View view) {
    switch (view) {
        case Above: return {at.x, at.z};
        case AboveBack: return {at.x, -at.z};
        case AboveRight: return {at.z, at.x};
        case AboveLeft: return {at.z, -at.x};
        case Side: return {at.z, -at.y};
        default: return {at.x, -at.y};
    }
}

void paint(MeshPile& into, const Solid& solid, const Placing& place, Look look, float ground) {
    Placing to = town * place;
    // A placing that mirrors turns the corner order round, which the last line of paint() undoes.
    // Of a mirrored pair just one is `readable` as it is; the other has its u reversed, so that
    // both can be read.
    bool    mirrored = to.volume() < 0, readable = mirrored;   // texts are written as the town sees them
    Bounds  own, box;
    for (Vec3 at : solid.at) {
        own.add(at);
        box.add(to * at);
    }
    if (look.layer == Layer::Window) look.low.a = look.high.a = litFrom(to.at);

    auto picture = [&](uint32_t i, Vec3 at, View view) -> Vec2 {
        if (look.tile > 0) {
            // Tiles are laid by position and not by shape, so the pattern runs on from one shape
            // to the next. Planks turn their picture where the box is over 1.3 times as wide as
            // high.
            Vec2 tiled = seen(at, view) / look.tile, wide = seen(box.size(), view);
            bool lengthways = look.layer == Layer::Plank && std::abs(wide.x) > 1.3f * std::abs(wide.y);
            return lengthways ? Vec2{tiled.y, tiled.x} : tiled;
        }
        if (solid.picture.empty()) return {};
        Vec2 part = solid.picture[i];
        if (!readable) part.x = 1 - part.x;
        return {std::lerp(look.from.x, look.to.x, part.x), std::lerp(look.from.y, look.to.y, part.y)};
    };
    auto vertex = [&](uint32_t i, View view) {
        Vertex v;
        v.at = to * solid.at[i];
        v.normal = normalised(to.normal(solid.normal[i]));
        // Measured in the solid's own box before it is placed, so the fade from low to high turns
        // with the shape.
        v.colour = packed(lerp(look.low, look.high, inverseLerp(own.low.y, own.high.y, solid.at[i].y)));
        // The whole number is the layer and the fraction says loose; isStrung() takes it apart
        // again.
        v.layer = static_cast<float>(look.layer) + (look.loose ? Loose : 0);
        v.height = std::clamp(v.at.y + ground, 0.f, HighestOutdoors);
        Vec2 at = picture(i, v.at, look.layer == Layer::Plain ? viewOf(v.normal) : view);
        v.u = look.thin > 0 ? look.thin : at.x;
        v.v = at.y;
        into.vertices.push_back(v);
        return static_cast<int64_t>(into.vertices.size() - 1);
    };
    // A corner between faces that show their paint from different sides is there once for each. Plain paint hides the seams.
    std::array<int64_t, Views> none;
    none.fill(-1);
    std::vector<std::array<int64_t, Views>> done(solid.at.size(), none);
    for (size_t i = 0; i < solid.corners.size(); i += 3) {
        std::array<uint32_t, 3> corners{solid.corners[i], solid.corners[i + 1], solid.corners[i + 2]};
        Vec3 a = solid.at[corners[0]], b = solid.at[corners[1]], c = solid.at[corners[2]];
        // Only tiled paint needs corners for each view; the rest keeps to one slot, and each
        // corner is made once.
        View view = look.layer == Layer::Plain || look.tile <= 0 ? Front : viewOf(to.normal(cross(b - a, c - a)));
        for (uint32_t& corner : corners) {
            int64_t& known = done[corner][view];
            if (known < 0) known = vertex(corner, view);
            corner = static_cast<uint32_t>(known);
        }
        into.triangle(look.surface, corners[0], corners[mirrored ? 2 : 1], corners[mirrored ? 1 : 2]);
    }
}
