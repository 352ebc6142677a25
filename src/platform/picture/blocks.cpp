#include "platform/picture/blocks.hpp"

#include "platform/helpers.hpp"
#include "platform/object.hpp"
#include "platform/sight/layers.hpp"
#include "platform/sight/mesh_pile.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

constexpr int   Soon = 15, Late = 60;          // frames until a change shows, and until one that nobody told of is found
constexpr size_t NewScene = 200;               // as many comings and goings at once show in the same frame
constexpr float Ahead = 15;                    // metres that a player may go on before the next blocks must be merged
constexpr int   Forgotten = 900;               // frames without being seen until a block's mesh is dropped
constexpr int   LeftBehind = 60;               // the same where nobody will soon come near enough to see it
constexpr float FarFurniture = .5f;            // metres: in a room, smaller things are left out of far versions
constexpr float Storey = 3, StoreysAway = 15;  // metres; what stands on another floor counts as that much further away for each metre

/// Squares of 40 m join to districts of 160 m and regions of 640 m; these show their far versions only.
struct Level {
    int   squares;                             // along each side
    float from, tooSmall;                      // metres: away from the viewer, and what is left out of far versions
};
static constexpr Level levels[] = {{1, 0, 2.4f}, {4, Blocks::FarFrom, 3.9f}, {16, 330, 10}};
constexpr float Thinned = 110, Slight = 7;  // metres: from there on districts leave out what is smaller, unless it shines at night

static uint64_t mixed(uint64_t state, uint64_t more) { return (state ^ more) * 0x9e3779b97f4a7c15 + (state >> 29); }

static const Material* materialOf(const Shape& shape) { return shape.shared.empty() ? nullptr : shape.shared[0].get(); }

static uint64_t stateOf(const Shape& shape, int layer) {
    Vec3 at = shape.object()->position();
    uint64_t state = mixed(reinterpret_cast<uintptr_t>(shape.mesh.get()), shape.object()->id());
    state = mixed(mixed(state, reinterpret_cast<uintptr_t>(materialOf(shape))), static_cast<uint64_t>(layer) * 2 + shape.castsShadow);
    for (float part : {at.x, at.y, at.z}) state = mixed(state, std::bit_cast<uint32_t>(part));
    return state;
}

static bool shines(const Mesh& mesh) {
    return std::ranges::any_of(mesh.vertices, [](const Vertex& corner) { return std::floor(corner.layer) == static_cast<float>(Layer::Lamp); });
}

static bool isLargeEnough(const Shape& shape, float least) {
    Vec3  size = shape.bounds().size();
    float longest = std::max({size.x, size.y, size.z});
    return longest >= least || (least == Slight && longest >= levels[1].tooSmall && shines(*shape.mesh));
}

/// Houses and walls stay where they are; whatever somebody has put there may make way for whom the camera shows.
static bool isThing(const Shape& shape) {
    constexpr float most = 12;                 // metres
    static const uint32_t built = layerMask({"Building", "Ground", "Stairs", "Water", "AICollisionIgnored"});
    Vec3 size = shape.bounds().size();
    return !(built >> shape.object()->layer() & 1) && std::max({size.x, size.y, size.z}) < most;
}

static std::vector<Placed> placed(const std::vector<Ref<Shape>>& shapes, bool far, float least) {
    std::vector<Placed> all;
    for (auto& shape : shapes) {
        if (!shape || !shape->mesh) continue;          // gone; the next look finds that out
        if (!isLargeEnough(*shape, least)) continue;
        const Object& object = *shape->object();
        all.push_back({far && shape->farMesh ? shape->farMesh : shape->mesh, object.position(), object.rotation(), object.scale(), far || !isThing(*shape) ? Bounds() : shape->bounds()});
    }
    return all;
}

static std::unique_ptr<PackedMesh> merged(const std::vector<Placed>& shapes, bool far) {
    MeshPile pile;
    size_t   corners = 0;
    for (auto& one : shapes) corners += one.mesh->vertices.size();
    pile.vertices.reserve(corners);
    std::vector<MergedThing> things;
    for (auto& one : shapes) {
        MergedThing thing{one, {}};
        for (size_t i = 0; i < thing.corners.size(); i++) thing.corners[i].first = pile.corners(static_cast<Surface>(i));
        pile.add(*one.mesh, one.at, one.turn, one.scale);
        for (size_t i = 0; i < thing.corners.size(); i++) thing.corners[i].second = pile.corners(static_cast<Surface>(i));
        if (!one.box.empty()) things.push_back(std::move(thing));
    }
    for (auto& one : shapes) one.mesh->letGo();
    if (pile.vertices.empty()) return nullptr;
    auto packed = std::make_unique<PackedMesh>(pile.take(), !far);
    packed->things = std::move(things);
    return packed;
}

/// Metres that cameras show a layer for; 0 is as far as they see. Those that are left out from afar have blocks of their own.
static float shownWithin(int layer) {
    float most = 0;
    for (const Camera* camera : Present<Camera>::all()) most = std::max(most, camera->layerDistances[static_cast<size_t>(layer)]);
    return most;
}

void Blocks::Block::begin(const Version& version) const {
    version.seen = Time::frame();
    bool afar = version.least > 0;
    if (version.made || version.merging.valid()) return;
    static Helpers mergers;
    version.merging = mergers.ask([these = placed(shapes, afar, version.least), afar] { return merged(these, afar); });
}

const LoadedMesh* Blocks::Block::of(const Version& version) const {
    begin(version);
    if (!std::exchange(version.made, true))
        if (auto packed = version.merging.get()) version.mesh = std::make_unique<LoadedMesh>(std::move(*packed));
    return version.mesh.get();
}

static float awayFrom(const Bounds& box, Vec3 eye, float up = 0) {
    constexpr float eyeLevel = 2.5f;           // metres: one looks down on the tables and mats of one's own floor
    auto along = [&](int axis) { return std::max({box.low[axis] - eye[axis], eye[axis] - box.high[axis] - (axis == 1 ? eyeLevel : 0), 0.f}); };
    return length(Vec3{along(0), along(1) * up, along(2)});
}

/// Whoever drives leaves a street after the other behind.
void Blocks::forget() {
    constexpr float soon = 60, shaded = 212;   // metres: what is driven in a few seconds, and a corner of the map of shade
    Ref<Camera> main = Camera::main();
    for (auto& level : levels_)
        for (auto& [key, block] : level) {
            float away = main && &level == &levels_[0] ? awayFrom(block.bounds, main->object()->drawn().at) : 0;
            for (auto [one, within] : {std::pair{&block.near, FarFrom}, {&block.far, shaded}})
                if (Time::frame() - one->seen > (away > within + soon ? LeftBehind : Forgotten)) {
                    one->merging = {};
                    one->mesh = nullptr;
                    one->made = false;
                }
        }
}

bool Blocks::build(std::map<Key, Block>& blocks, const Found& found, float nearLeast, float farLeast) {
    bool built = std::erase_if(blocks, [&](auto& block) { return !found.contains(block.first); }) > 0;
    for (auto& [key, now] : found) {
        auto& [state, shapes] = now;
        Block& block = blocks[key];
        if (block.state == state) continue;
        built = true;
        block = {};
        block.material = shapes[0]->shared.empty() ? nullptr : shapes[0]->shared[0];
        block.near.least = nearLeast;
        block.far.least = key.layer ? FarFurniture : farLeast;
        block.layer = key.layer;
        block.shownWithin = key.layer ? shownWithin(key.layer) : 0;
        block.castsShadow = key.casts;
        block.state = state;
        for (Shape* shape : shapes) {
            block.bounds.add(shape->bounds());     // also of what is too small to be seen from afar
            block.layers |= 1u << shape->object()->layer();
            block.shapes.push_back(shape);
        }
    }
    return built;
}

bool Blocks::refresh() {
    if (Time::frame() % LeftBehind == 0) forget();
    int    since = Time::frame() - looked_;
    size_t changes = Present<Renderer>::changes() - changes_;
    if (changes < NewScene && (since < Soon || (since < Late && !changes))) return false;
    looked_ = Time::frame();
    changes_ = Present<Renderer>::changes();

    struct Fixed {
        Shape*   shape;
        int      layer;
        uint64_t state;
    };
    std::vector<Fixed>  fixed;
    std::array<int, 32> layers;
    for (int i = 0; i < 32; i++) layers[static_cast<size_t>(i)] = shownWithin(i) > 0 ? i : 0;
    uint64_t all = 0;
    for (Renderer* one : Present<Renderer>::all()) {
        auto* shape = componentAs<Shape>(one);
        if (!shape || !shape->fixed || !shape->mesh) continue;
        int layer = layers[static_cast<size_t>(shape->object()->layer())];
        fixed.push_back({shape, layer, stateOf(*shape, layer)});
        all += fixed.back().state;             // a sum: their order may change
    }
    if (std::exchange(state_, all) == all) return false;

    std::array<Found, std::size(levels)> found;
    for (auto& [shape, layer, own] : fixed) {
        Vec3 at = shape->object()->position();
        for (size_t i = 0; i < (layer ? 1 : found.size()); i++) {
            float size = layer ? Size / 3 : Size * static_cast<float>(levels[i].squares);
            auto  square = [&](float along) { return static_cast<int>(std::floor(along / size)); };
            auto& [state, shapes] = found[i][{square(at.x), layer ? static_cast<int>(std::floor(at.y / Storey)) : 0, square(at.z), layer, shape->castsShadow, materialOf(*shape)}];
            state += own;
            shapes.push_back(shape);
        }
    }
    bool built = false;
    for (size_t i = 0; i < found.size(); i++) built |= build(levels_[i], found[i], i ? levels[i].tooSmall : 0, i == 1 ? Slight : levels[i].tooSmall);
    if (!built) return false;
    list_.clear();
    for (size_t i = 0; i < found.size(); i++)
        for (auto& [key, block] : levels_[i]) {
            bool joins = !key.layer && i + 1 < found.size();
            block.larger = joins ? &levels_[i + 1].at({key.x >> 2, 0, key.z >> 2, 0, key.casts, key.material}) : nullptr;
            if (i == 0) list_.push_back(&block);
        }
    return true;
}

bool Blocks::Block::shownFrom(Vec3 eye, float further) const { return !layer || awayFrom(bounds, eye) < shownWithin + further; }

bool Blocks::looked() const { return looked_ == Time::frame(); }

bool Blocks::loads(int milliseconds) const {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
    bool more = false;
    for (auto& level : levels_)
        for (auto& [key, block] : level)
            for (const Version* one : {&block.near, &block.far}) {
                if (!one->merging.valid()) continue;
                if (Clock::now() < end && one->merging.wait_for(std::chrono::seconds(0)) == std::future_status::ready) block.of(*one);
                else more = true;
            }
    return more;
}

std::vector<Blocks::Shown> Blocks::shownTo(const Camera& camera, const View& view, bool load) const {
    struct Seen {
        const Block*   block;
        const Version* version;
        float          away;
    };
    auto choose = [&](float closer, auto&& take) {     // what is shown from there, or a little further on
        auto away = [&](const Block& block, float up = 0) { return awayFrom(block.bounds, view.eye(), up) - closer; };
        auto offer = [&](const Block& block, const Version& version, float distance) {
            if (camera.layers & block.layers && view.holds(block.bounds)) take(Seen{&block, &version, distance});
        };
        auto joined = [&](const Block& block, size_t level) { return block.larger && away(*block.larger) > levels[level + 1].from; };
        for (size_t i = 1; i < levels_.size(); i++)
            for (auto& [key, block] : levels_[i])
                if (float distance = away(block); distance > levels[i].from && !joined(block, i)) offer(block, distance > Thinned && i == 1 ? block.far : block.near, distance);
        for (const Block* block : list_) {
            if (joined(*block, 0)) continue;
            float distance = away(*block, block->layer ? StoreysAway : 0), most = camera.layerDistances[static_cast<size_t>(block->layer)];
            if (most > 0 && distance > most) continue;
            offer(*block, distance < (most > 0 ? most / 4 : FarFrom) ? block->near : block->far, distance);
        }
    };
    std::vector<Seen> seen;
    choose(0, [&](const Seen& one) {
        one.block->begin(*one.version);
        seen.push_back(one);
    });
    std::vector<Shown> shown;
    if (!load) return shown;
    for (auto& [block, version, away] : seen)
        if (auto* mesh = block->of(*version); mesh && view.holds(mesh->bounds)) shown.push_back({block, mesh, away});
    if (Time::frame() % Soon == 0) choose(Ahead, [](const Seen& one) { one.block->begin(*one.version); });
    return shown;
}
