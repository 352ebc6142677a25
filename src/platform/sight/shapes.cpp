#include "platform/object.hpp"
#include "platform/picture.hpp"

// Where shapes are, and how people's faces and skirts are set.

static const Register<Renderer> renderer("Renderer", [](Fields<Renderer>& it) {
    it.field("shared", &Renderer::shared);
    it.field("castsShadow", &Renderer::castsShadow);
    it.field("outline", &Renderer::outline);
});
static const Register<Shape, Renderer> shape("Shape", [](Fields<Shape>& it) {
    it.field("mesh", &Shape::mesh);
    it.field("farMesh", &Shape::farMesh);
    it.field("fixed", &Shape::fixed);
});
static const Register<SkinnedShape, Renderer> skinned("SkinnedShape", [](Fields<SkinnedShape>& it) {
    it.field("mesh", &SkinnedShape::mesh);
    it.field("farMeshes", &SkinnedShape::farMeshes);
    it.field("root", &SkinnedShape::root);
    it.property("weights", &SkinnedShape::weights, &SkinnedShape::setWeights);
});

/// The box round a turned box.
static Bounds placed(const Bounds& box, Vec3 at, Quat turn, Vec3 scale) {
    if (box.empty()) return {at, at};
    Vec3 middle = at + turn * (box.middle() * scale), half = box.size() * scale * .5f;
    Vec3 x = turn * Vec3{half.x, 0, 0}, y = turn * Vec3{0, half.y, 0}, z = turn * Vec3{0, 0, half.z};
    Vec3 reach{std::abs(x.x) + std::abs(y.x) + std::abs(z.x), std::abs(x.y) + std::abs(y.y) + std::abs(z.y),
               std::abs(x.z) + std::abs(y.z) + std::abs(z.z)};
    return {middle - reach, middle + reach};
}

Bounds Shape::bounds() const {
    auto [at, turn] = object()->drawn();
    return placed(mesh ? mesh->bounds : Bounds{}, at, turn, object()->scale());
}

// Whatever the pose, a part stays as near to the hips as it is at rest, or nearer; its bones are not asked one by one.
Bounds SkinnedShape::bounds() const {
    const Object& from = root ? *root : *object();
    if (!mesh || mesh->bounds.empty()) return {from.position(), from.position()};
    Vec3 first = mesh->rest.empty() ? mesh->bounds.middle() : mesh->rest.front().at;
    Vec3 low = first - mesh->bounds.low, high = mesh->bounds.high - first;
    Vec3 reach = Ones * (length(Vec3{std::max(low.x, high.x), std::max(low.y, high.y), std::max(low.z, high.z)}) * 1.1f * from.scale().y);
    auto& bones = const_cast<SkinnedShape*>(this)->bones();            // who fell down the stairs unseen is not where its root is
    const Object* hips = bones.empty() ? nullptr : bones.front().get();
    Vec3 middle = hips ? hips->position() : from.toWorld(first);
    return {middle - reach, middle + reach};
}

const std::vector<Ref<Object>>& SkinnedShape::bones() {
    if (bound_ != mesh.get()) rebind();
    return bones_;
}

void SkinnedShape::rebind() {
    bound_ = mesh.get();
    bones_.clear();
    Ref<Object> top = root ? root : Ref<Object>(object());
    for (size_t i = 0; mesh && i < mesh->bones.size(); i++) bones_.push_back(top->findBelow(mesh->bones[i]));
}

int SkinnedShape::shapeCount() const { return mesh ? static_cast<int>(mesh->shapes.size()) : 0; }
int SkinnedShape::shapeNamed(const std::string& name) const { return mesh ? mesh->shapeNamed(name) : -1; }

std::string SkinnedShape::shapeName(int shape) const {
    return shape >= 0 && shape < shapeCount() ? mesh->shapes[static_cast<size_t>(shape)].name : "";
}

float SkinnedShape::weight(int shape) const {
    auto index = static_cast<size_t>(shape);
    return shape >= 0 && index < weights_.size() ? weights_[index] : 0;
}

void SkinnedShape::setWeight(int shape, float weight) {
    if (shape < 0 || shape >= shapeCount()) return;
    weights_.resize(mesh->shapes.size());
    weights_[static_cast<size_t>(shape)] = std::clamp(weight, 0.f, 100.f);
}
