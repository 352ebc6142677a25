#include "people/body/ground_below.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sight/layers.hpp"
#include "platform/town_wear.hpp"

static const Vertex* cornerBelow(const Object& ground, Vec3 place) {
    auto shape = ground.get<Shape>();
    if (!shape || !shape->mesh) return nullptr;
    const Mesh&   mesh = *shape->mesh;
    const Vertex* below = nullptr;
    Vec3          at = ground.toLocal(place);
    float         highest = -1e9f;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        auto corner = [&](size_t k) -> const Vertex& { return mesh.vertices[mesh.indices[i + k]]; };
        auto high = heightAt(at, {corner(0).at, corner(1).at, corner(2).at});
        if (!high || *high < highest || *high > at.y + 0.3f) continue;
        highest = *high;
        below = &corner(0);
    }
    return below;
}

static Layer layerOf(const Vertex& corner) { return static_cast<Layer>(static_cast<int>(corner.layer)); }

GroundKind groundBelow(const Object& ground, Vec3 place) {
    auto below = cornerBelow(ground, place);
    if (!below) return GroundKind::Hard;
    auto layer = layerOf(*below);
    return layer == Layer::Grass ? GroundKind::Grass : isSand(layer, unpacked(below->colour)) ? GroundKind::Sand : GroundKind::Hard;
}

static TownWear::Ground kindOf(const Vertex& corner) {
    Layer layer = layerOf(corner);
    if (isSand(layer, unpacked(corner.colour))) return TownWear::Sand;
    switch (layer) {
    case Layer::Grass: return TownWear::Grass;
    case Layer::Asphalt: return TownWear::Roads;
    case Layer::Tile: case Layer::Brick: case Layer::Paving: return TownWear::Tiles;
    default: return TownWear::Concrete;
    }
}

bool isRoad(const Object& ground, Vec3 place) {
    auto below = cornerBelow(ground, place);
    return below && (kindOf(*below) == TownWear::Roads || layerOf(*below) == Layer::RoadMarks);
}

bool isSnowy(const Object& ground, Vec3 place) {
    constexpr float closed = 0.4f, overhead = 2.2f, roof = 12;           // less snow lies in patches; metres
    auto& town = TownWear::now();
    if (town.snow < closed || Physics::ray(place + Up * overhead, Up, nullptr, roof)) return false;
    auto below = cornerBelow(ground, place);
    return below && town.snowy[kindOf(*below)];
}
