/*
 * Keeps tyre tracks in a ring of 32 strips with up to 32 pieces each, shared by all callers, and
 * smoke in a ring of 32 reused puffs. TyreMarks::add appends to the current strip; once that is
 * full it moves to the next, empties it and has fadeOldest pale the half that will be wiped
 * soonest. Short strips matter, since each new piece copies its strip's whole mesh.
 */
#include "vehicles/tyre_marks.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

// Tracks lie in a few meshes; when a new one begins, the oldest one is wiped and the older half grows paler.

constexpr size_t Pieces = 32, Meshes = 32, Puffs = 32;

struct Strip {
    Ref<Object> object;
    std::shared_ptr<Mesh> mesh;
    size_t pieces = 0;
};
static std::array<Strip, Meshes> strips;
static size_t nowStrip = 0;

static void extend(Mesh& mesh, const std::array<Vec3, 4>& corners, Vec3 normal, Colour colour) {
    auto first = static_cast<uint32_t>(mesh.vertices.size());
    for (Vec3 at : corners) {
        Vertex corner;
        corner.at = at;
        corner.normal = normal;
        corner.colour = packed(colour);
        mesh.vertices.push_back(corner);
    }
    for (uint32_t i : {0, 2, 1, 1, 2, 3}) mesh.indices.push_back(first + i);
    mesh.pieces = {{Surface::Clear, 0, static_cast<uint32_t>(mesh.indices.size())}};
    mesh.measure();
}

static void fadeOldest() {
    constexpr size_t Paling = Meshes / 2;
    for (size_t i = 1; i <= Paling; i++) {
        auto& old = strips[(nowStrip + i) % Meshes];
        if (!old.object || !old.pieces) continue;
        auto paler = std::make_shared<Mesh>(*old.mesh);
        for (auto& corner : paler->vertices) {
            Colour colour = unpacked(corner.colour);
            // Over successive calls the factors multiply to an even ramp: a strip gets 16/17, then
            // 15/16 of that, which is 15/17, and so on down to 1/17 before it is wiped.
            colour.a *= static_cast<float>(i) / static_cast<float>(i + 1);
            corner.colour = packed(colour);
        }
        old.object->get<Shape>()->mesh = old.mesh = paler;
    }
}

void TyreMarks::add(Vec3 from, Vec3 to, Vec3 normal, float width, float strength, bool soft) {
    if (strips[nowStrip].pieces >= Pieces) {
        nowStrip = (nowStrip + 1) % Meshes;
        // Zero pieces make the code below start from an empty mesh instead of copying the old
        // track.
        strips[nowStrip].pieces = 0;
        fadeOldest();
    }
    Strip& strip = strips[nowStrip];
    // A strip whose object is missing starts over with zero pieces, even if some were counted
    // before.
    if (!strip.object) {
        strip = {makeObject("Tyre marks"), nullptr, 0};
        strip.object->add<Shape>()->castsShadow = false;
    }
    // A mesh that is drawn must not change: a longer one takes its place.
    auto grown = strip.pieces ? std::make_shared<Mesh>(*strip.mesh) : std::make_shared<Mesh>();
    Vec3 side = normalised(cross(normal, to - from)) * (width / 2);
    Colour colour = Colour::hex(soft ? "#4a3a24" : "#1c1c20");
    colour.a = lerp(soft ? .35f : .3f, soft ? .8f : .85f, strength);
    extend(*grown, {from - side, from + side, to - side, to + side}, normal, colour);
    strip.mesh = grown;
    strip.pieces++;
    strip.object->get<Shape>()->mesh = grown;
}

void TyreMarks::smoke(Vec3 at, float strength, bool soft) {
    static std::array<Ref<Object>, Puffs> puffs;
    static size_t next = 0;
    // The 33rd call gets the first puff again, even if that one is still going, so it is stopped
    // before its effect changes.
    auto& puff = puffs[next++ % Puffs];
    if (!puff) {
        puff = makeObject("Tyre smoke");
        puff->setActive(false);                // until it knows what it looks like
        puff->add<Particles>()->playOnWake = false;
    }
    auto grains = puff->get<Particles>();
    if (!grains->effect.empty()) grains->stop(true);
    grains->effect = soft ? "Dust" : "TireParticleEmitter";
    grains->size = lerp(.6f, 1.6f, strength);
    puff->setPosition(at + Up * .15f);
    puff->setActive(true);
    grains->play();
}

int TyreMarks::count() {
    size_t all = 0;
    // Pieces of a strip whose object is gone are left out, though their number is still stored.
    for (auto& strip : strips) all += strip.object ? strip.pieces : 0;
    return static_cast<int>(all);
}
