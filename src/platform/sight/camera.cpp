#include "platform/sight/present.hpp"
#include "platform/sight/view.hpp"
#include "platform/world.hpp"

static const Register<Camera> type("Camera", [](Fields<Camera>& it) {
    it.field("fieldOfView", &Camera::fieldOfView);
    it.field("nearPlane", &Camera::nearPlane);
    it.field("farPlane", &Camera::farPlane);
    it.field("layerDistances", &Camera::layerDistances);
    it.field("layers", &Camera::layers);
    it.field("order", &Camera::order);
    it.field("counts", &Camera::counts);
    it.field("clears", &Camera::clears);
    it.field("showsSky", &Camera::showsSky);
    it.field("background", &Camera::background);
});

void Camera::onEnable() { Present<Camera>::join(*this); }
void Camera::onDisable() { Present<Camera>::leave(*this); }

Ref<Camera> Camera::main() {
    Camera* first = nullptr;
    for (Camera* one : Present<Camera>::all())
        if (one->object()->tag() == "MainCamera" && (!first || one->object()->id() < first->object()->id())) first = one;
    return first;
}

Vec2 Camera::size() const {
    if (target) return {static_cast<float>(target->width), static_cast<float>(target->height)};
    return {static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
}

static float half(const Camera& camera) { return std::tan(radians(camera.fieldOfView) / 2); }

Vec3 Camera::toScreen(Vec3 world) const {
    auto [at, turn] = object()->drawn();
    Vec3  seen = turn.inverse() * (world - at);
    Vec2  screen = size();
    float pixels = screen.y / 2 / half(*this) / (seen.z == 0 ? 1e-6f : seen.z);
    return {screen.x / 2 + seen.x * pixels, screen.y / 2 + seen.y * pixels, seen.z};
}

Vec3 Camera::toWorld(Vec3 point) const {
    auto [at, turn] = object()->drawn();
    Vec2  screen = size();
    float metres = 2 * half(*this) / screen.y * point.z;
    return at + turn * Vec3{(point.x - screen.x / 2) * metres, (point.y - screen.y / 2) * metres, point.z};
}

Camera::Ray Camera::rayThrough(Vec2 point) const {
    Vec3 from = toWorld({point.x, point.y, nearPlane});
    return {from, normalised(from - object()->drawn().at)};
}

bool Camera::sees(const Bounds& box, int layer) const {
    float most = layerDistances[static_cast<size_t>(layer)];
    return (layers >> layer & 1) && View(*this, size()).holds(box, most > 0 ? most : 1e30f);
}
