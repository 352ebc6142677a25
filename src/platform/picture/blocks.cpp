#include "platform/picture/blocks.hpp"

#include "platform/object.hpp"
#include "platform/shapes/mesh_pile.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

constexpr int   Soon = 15, Late = 60;          // frames until a change shows, and until one that nobody told of is found
constexpr float TooSmall = .5f;                // metres: left out of far versions

static uint64_t mixed(uint64_t state, uint64_t more) { return (state ^ more) * 0x9e3779b97f4a7c15 + (state >> 29); }

static uint64_t stateOf(const Shape& shape) {
    Vec3 at = shape.object()->position();
    uint64_t state = mixed(reinterpret_cast<uintptr_t>(shape.mesh.get()), shape.object()->id());
    for (float part : {at.x, at.y, at.z}) state = mixed(state, std::bit_cast<uint32_t>(part));
    return state;
}

static std::unique_ptr<LoadedMesh> merged(const std::vector<const Shape*>& shapes, bool far) {
    MeshPile pile;
    for (const Shape* shape : shapes) {
        Vec3 size = shape->bounds().size();
        if (far && std::max({size.x, size.y, size.z}) < TooSmall) continue;
        const Object& object = *shape->object();
        pile.add(far && shape->farMesh ? *shape->farMesh : *shape->mesh, object.position(), object.rotation(), object.scale());
    }
    return pile.vertices.empty() ? nullptr : std::make_unique<LoadedMesh>(*pile.take());
}

bool Blocks::refresh() {
    int since = Time::frame() - looked_;
    if (since < Soon || (since < Late && changes_ == Present<Renderer>::changes())) return false;
    looked_ = Time::frame();
    changes_ = Present<Renderer>::changes();

    std::map<Key, std::pair<uint64_t, std::vector<const Shape*>>> found;
    for (Renderer* one : Present<Renderer>::all()) {
        auto* shape = componentAs<Shape>(one);
        if (!shape || !shape->fixed || !shape->mesh) continue;
        Vec3 at = shape->object()->position();
        auto& [state, shapes] = found[{static_cast<int>(std::floor(at.x / Size)), static_cast<int>(std::floor(at.z / Size)), shape->castsShadow,
                                       shape->shared.empty() ? nullptr : shape->shared[0].get()}];
        state += stateOf(*shape);              // a sum: their order may change
        shapes.push_back(shape);
    }

    bool built = std::erase_if(blocks_, [&](auto& block) { return !found.contains(block.first); }) > 0;
    for (auto& [key, now] : found) {
        auto& [state, shapes] = now;
        Block& block = blocks_[key];
        if (block.state == state) continue;
        built = true;
        block = {shapes[0]->shared.empty() ? nullptr : shapes[0]->shared[0], merged(shapes, false), merged(shapes, true), {}, 0, key.casts, state};
        if (block.near) block.bounds = block.near->bounds;
        for (const Shape* shape : shapes) block.layers |= 1u << shape->object()->layer();
    }
    if (built) {
        list_.clear();
        for (auto& [key, block] : blocks_) list_.push_back(&block);
    }
    return built;
}
