#include "platform/animation/playing.hpp"
#include "platform/object.hpp"

// Clips move the named shapes of the face. What code sets holds until a clip moves that shape again.

void BodyShapes::find(Object& body) {
    looks_ = body.allInChildren<Renderer>(true);
    meshes_.clear();
    for (auto& shape : body.allInChildren<SkinnedShape>(true)) {
        Mesh mesh{shape, shape->mesh, {}, shape->shapeNamed("SkirtSit")};
        for (auto& name : Motions::all().shapes) mesh.indexOf.push_back(shape->shapeNamed(name));
        meshes_.push_back(std::move(mesh));
    }
}

bool BodyShapes::stale() const {
    return looks_.empty() || std::find(looks_.begin(), looks_.end(), nullptr) != looks_.end() ||
           std::any_of(meshes_.begin(), meshes_.end(), [](auto& mesh) { return mesh.shape->mesh != mesh.known; });
}

bool BodyShapes::seen() const {
    return looks_.empty() || std::any_of(looks_.begin(), looks_.end(), [](auto& look) { return look && look->seen(); });
}

float BodyShapes::weight(int number) const {
    for (auto& mesh : meshes_)
        if (int index = mesh.indexOf[static_cast<size_t>(number)]; index >= 0 && mesh.shape) return mesh.shape->weight(index);
    return 0;
}

void BodyShapes::set(int number, float weight) {
    for (auto& mesh : meshes_)
        if (int index = mesh.indexOf[static_cast<size_t>(number)]; index >= 0 && mesh.shape) mesh.shape->setWeight(index, weight);
}

void MotionRun::takeFace(const BodyShapes& shapes) {
    auto& clip = leading();
    face.clear();
    shown.clear();
    for (auto& moved : clip.shapes) {
        shown.push_back(shapes.weight(moved.number));
        face.push_back(shown.back() - moved.track.at(clipSeconds(clip)).x);
    }
}

/// Starts from the face as it is, without taking anything from a blink's speed.
void MotionRun::moveFace(BodyShapes& shapes, float share) {
    auto& clip = leading();
    if (clip.shapes.size() != face.size()) takeFace(shapes);
    for (size_t i = 0; i < face.size(); i++) {
        float weight = clip.shapes[i].track.at(clipSeconds(clip)).x + face[i] * (1 - share);
        if (weight == shown[i]) continue;
        shown[i] = weight;
        shapes.set(clip.shapes[i].number, weight);
    }
}

/// A skirt lies round both thighs when both are lifted, and falls on them when one lies down.
void BodyShapes::seat(const BodyBones& bones) {
    auto *hips = bones.slot(static_cast<int>(Bone::Hips)), *left = bones.slot(static_cast<int>(Bone::LeftThigh)), *right = bones.slot(static_cast<int>(Bone::RightThigh));
    if (!hips || !left || !right) return;
    float lifted = 180;
    for (auto* thigh : {left, right})
        if (thigh->object) lifted = std::min(lifted, angleBetween(thigh->object->localRotation() * Up, Up));
    float lies = hips->object ? angleBetween(hips->object->rotation() * Up, Up) : 0;
    float share = clamp01((std::max(lifted, lies - 25) - 30) / 25);
    for (auto& mesh : meshes_)
        if (mesh.skirt >= 0 && mesh.shape) mesh.shape->setWeight(mesh.skirt, 100 * share * share * (3 - 2 * share));
}
