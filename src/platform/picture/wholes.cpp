#include "platform/picture/wholes.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/sight/mesh_pile.hpp"

#include <set>

constexpr float StillFrom = 20, FarThing = 12;           // times the size of a part, and of a thing

static const Object* topOf(const Shape& part) {
    auto body = part.object()->inParents<Body>();
    return body && !part.object()->inParents<Animator>() ? body->object() : nullptr;
}

void Wholes::gather(const std::vector<Shape*>& things) {
    struct Part {
        std::pair<const Object*, const Material*> of;
        const Shape*                              shape;
    };
    std::vector<Part> found;
    for (const Shape* thing : things)
        if (auto top = thing->mesh && thing->border.a <= 0 ? topOf(*thing) : nullptr)
            found.push_back({{top, thing->shared.empty() ? nullptr : thing->shared[0].get()}, thing});
    std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.of < b.of; });

    all_.clear();
    places_.clear();
    std::set<uint64_t> kinds;
    for (auto first = found.begin(), next = first; first != found.end(); first = next) {
        next = std::find_if(first, found.end(), [&](auto& part) { return part.of != first->of; });
        if (next - first < 2) continue;
        std::vector<Ref<const Shape>> parts;
        for (auto part = first; part != next; ++part) parts.push_back(part->shape);
        Whole& it = all_.emplace_back(Whole{first->of.first, parts});
        for (auto& part : parts) {
            float size = length(part->bounds().size());
            it.size = std::max(it.size, size);
            if (part->object() != it.top) it.from = std::max(it.from, size * StillFrom);
            it.state += std::hash<const Mesh*>{}(part->mesh.get()) * 0x9e3779b97f4a7c15;    // a sum: their order may change
            places_[part.get()] = all_.size() - 1;
        }
        kinds.insert(it.state);
    }
    std::erase_if(meshes_, [&](auto& one) { return !kinds.contains(one.first.first); });
}

bool Wholes::complete() const {
    return std::ranges::all_of(all_, [](auto& whole) { return std::ranges::all_of(whole.parts, [](auto& part) { return part && part->active(); }); });
}

const Wholes::Whole* Wholes::of(const Shape* part) const {
    auto found = places_.find(part);
    return found == places_.end() ? nullptr : &all_[found->second];
}

void Wholes::look(Vec3 eye) {
    for (Whole& it : all_) it.shown = distance(it.top->drawn().at, eye) > it.from;
}

const MeshRef& Wholes::mesh(const Whole& whole, bool far) {
    MeshRef& mesh = meshes_[{whole.state, far}];
    if (mesh) return mesh;
    MeshPile pile;
    Vec3     at = whole.top->position(), size = whole.top->scale(), smaller{1 / size.x, 1 / size.y, 1 / size.z};
    Quat     back = whole.top->rotation().inverse();
    for (auto& part : whole.parts) {
        const Object& object = *part->object();
        bool          rough = part->farMesh && (far || whole.from > length(part->bounds().size()) * FarThing);
        pile.add(*(rough ? part->farMesh : part->mesh), (back * (object.position() - at)) * smaller, back * object.rotation(), object.scale() * smaller);
    }
    return mesh = pile.take();
}
