/*
 * Joins several skinned shapes into one mesh on the component's own object, when it wakes or when
 * it starts. Combine() picks the parts, append() adds them one after the other with their numbers
 * shifted, and boneIn() merges the bones they share. The parts' objects are destroyed afterwards.
 * The first part gives the materials, root and shadow for the whole, so the order of the parts
 * matters.
 */
#include "looks/skinned_mesh_combiner.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static const Register<SkinnedMeshCombiner> type("SkinnedMeshCombiner", [](Fields<SkinnedMeshCombiner>& it) {
    it.field("smRenderers", &SkinnedMeshCombiner::smRenderers); it.field("randomMaterials", &SkinnedMeshCombiner::randomMaterials);
    it.field("ignoreBlendshapes", &SkinnedMeshCombiner::ignoreBlendshapes); it.field("doRestoreBindPose", &SkinnedMeshCombiner::doRestoreBindPose);
    it.field("combineOnAwake", &SkinnedMeshCombiner::combineOnAwake);
});

void SkinnedMeshCombiner::onWake() {
    if (combineOnAwake) Combine();
}

void SkinnedMeshCombiner::onStart() {
    if (!combineOnAwake) Combine();
}

/// Each bone stands there once, however many shapes hang on it.
static uint8_t boneIn(Mesh& whole, const Mesh& part, size_t bone) {
    // The rest pose is that of the first part which brings the bone. Indices are bytes, so there
    // is room for 256 different bones.
    auto known = std::ranges::find(whole.bones, part.bones[bone]);
    if (known == whole.bones.end()) {
        whole.bones.push_back(part.bones[bone]);
        whole.rest.push_back(part.rest[bone]);
        known = whole.bones.end() - 1;
    }
    return static_cast<uint8_t>(known - whole.bones.begin());
}

static void append(Mesh& whole, const Mesh& part, bool shapes) {
    // Both are taken before anything is added. With 100 vertices and 300 indices already there,
    // index 5 of the part becomes 105 and its piece from 0 on starts at 300.
    auto first = static_cast<uint32_t>(whole.vertices.size()), firstIndex = static_cast<uint32_t>(whole.indices.size());
    whole.vertices.insert(whole.vertices.end(), part.vertices.begin(), part.vertices.end());
    for (uint32_t index : part.indices) whole.indices.push_back(first + index);
    for (auto piece : part.pieces) whole.pieces.push_back({piece.surface, firstIndex + piece.first, piece.count});
    std::vector<uint8_t> bones(part.bones.size());
    for (size_t i = 0; i < bones.size(); i++) bones[i] = boneIn(whole, part, i);
    for (auto skin : part.skin) {
        for (auto& bone : skin.bone) bone = bones[bone];
        whole.skin.push_back(skin);
    }
    if (!shapes) return;
    for (auto& shape : part.shapes) {
        int known = whole.shapeNamed(shape.name);
        if (known < 0) {
            known = static_cast<int>(whole.shapes.size());
            whole.shapes.push_back({shape.name, {}, {}, {}});
        }
        auto& all = whole.shapes[static_cast<size_t>(known)];
        for (uint32_t vertex : shape.vertex) all.vertex.push_back(first + vertex);
        // Normals must stay in step with `at`: after 40 entries without normals, 10 with them are
        // put at 40 to 49. So this comes before `at` grows.
        if (!shape.normal.empty()) all.normal.resize(all.at.size());        // parts without normals of their own came before
        all.at.insert(all.at.end(), shape.at.begin(), shape.at.end());
        all.normal.insert(all.normal.end(), shape.normal.begin(), shape.normal.end());
    }
}

void SkinnedMeshCombiner::Combine() {
    auto parts = smRenderers.empty() ? object()->allInChildren<SkinnedShape>() : smRenderers;
    if (auto animator = object()->inParents<Animator>(true); animator && doRestoreBindPose) animator->restPose();
    std::erase_if(parts, [](auto& part) { return !part || !part->mesh || !part->object()->active(); });
    if (parts.empty()) return;

    auto whole = std::make_shared<Mesh>();
    whole->name = name();
    // The first part decides for all whether shapes of the face are kept.
    bool shapes = !ignoreBlendshapes && !parts.front()->mesh->shapes.empty();
    for (auto& part : parts) append(*whole, *part->mesh, shapes);
    whole->measure();

    // Read before the parts are destroyed below.
    auto look = parts.front()->shared;
    auto root = parts.front()->root;
    bool casts = parts.front()->castsShadow;
    for (auto& part : parts)
        if (part->object() != object()) part->object()->destroy();
    auto one = object()->get<SkinnedShape>();
    if (!one) one = object()->add<SkinnedShape>();
    one->mesh = whole;
    one->root = root;
    one->castsShadow = casts;
    one->shared = look;
    if (!randomMaterials.empty()) one->shared = {randomMaterials[static_cast<size_t>(Chance::range(0, static_cast<int>(randomMaterials.size())))]};
    // Last, once the mesh and the root are in place.
    one->rebind();
}
