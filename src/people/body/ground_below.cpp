#include "people/body/ground_below.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/shapes/layers.hpp"

GroundKind groundBelow(const Object& ground, Vec3 place) {
    auto shape = ground.get<Shape>();
    if (!shape || !shape->mesh) return GroundKind::Hard;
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
    if (!below) return GroundKind::Hard;
    auto layer = static_cast<Layer>(static_cast<int>(below->layer));
    return layer == Layer::Grass ? GroundKind::Grass : isSand(layer, unpacked(below->colour)) ? GroundKind::Sand : GroundKind::Hard;
}
