/*
 * Registers a camera's fields by name, keeps enabled cameras in the list that main() picks from,
 * and converts between world and screen. toScreen and toWorld undo each other, as both rest on the
 * same Eye and size().
 */
#include "platform/sight/present.hpp"
#include "platform/sight/view.hpp"
#include "platform/world.hpp"

static const Register<Camera> type("Camera", [](Fields<Camera>& it) {
    it.field("fieldOfView", &Camera::fieldOfView);
    it.field("nearPlane", &Camera::nearPlane);
    it.field("farPlane", &Camera::farPlane);
    it.field("layerDistances", &Camera::layerDistances);
    it.field("layers", &Camera::layers);
    it.field("aspect", &Camera::aspect);
    it.field("order", &Camera::order);
    it.field("counts", &Camera::counts);
    it.field("clears", &Camera::clears);
    it.field("showsSky", &Camera::showsSky);
    it.field("background", &Camera::background);
});

void Camera::onEnable() { Present<Camera>::join(*this); }
void Camera::onDisable() { Present<Camera>::leave(*this); }

// Takes the lowest object id among enabled cameras with the tag, so the order of the list has no
// say; null without one.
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

Vec3 Camera::toScreen(Vec3 world) const {
    Eye   eye(*this);
    Vec3  way = world - eye.at;
    Vec2  screen = size();
    // Keeps a point level with the eye from dividing by zero. The distance returned as z stays
    // exact, and is negative behind the camera.
    float ahead = dot(eye.ahead, way), near = ahead == 0 ? 1e-6f : ahead;
    return {screen.x / 2 * (1 + dot(eye.right, way) / eye.wide / near), screen.y / 2 * (1 + dot(eye.up, way) / eye.high / near), ahead};
}

Vec3 Camera::toWorld(Vec3 point) const {
    Eye  eye(*this);
    Vec2 screen = size();
    // On a screen 800 wide, x = 600 gives 2 * 600 / 800 - 1 = .5, halfway from the middle to the
    // right edge.
    return eye.at + (eye.ahead + eye.right * (eye.wide * (2 * point.x / screen.x - 1)) + eye.up * (eye.high * (2 * point.y / screen.y - 1))) * point.z;
}

Camera::Ray Camera::rayThrough(Vec2 point) const {
    Vec3 from = toWorld({point.x, point.y, nearPlane});
    return {from, normalised(from - Eye(*this).at)};
}

bool Camera::sees(const Bounds& box, int layer) const {
    // Zero or less sets no distance limit for the layer.
    float most = layerDistances[static_cast<size_t>(layer)];
    return (layers >> layer & 1) && View(*this).holds(box, most > 0 ? most : 1e30f);
}
