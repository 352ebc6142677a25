#include "player/cameras.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"

static const Register<CameraLookAtTargetFreeze> freezeType("CameraLookAtTargetFreeze", [](Fields<CameraLookAtTargetFreeze>& it) {
    it.field("target", &CameraLookAtTargetFreeze::target);
    it.field("speed", &CameraLookAtTargetFreeze::speed);
    it.field("Zoom_offset", &CameraLookAtTargetFreeze::Zoom_offset);
});
static const Register<CameraRotate> rotateType("CameraRotate", [](Fields<CameraRotate>& it) {
    it.field("pivot", &CameraRotate::pivot);
    it.field("Zrotate", &CameraRotate::Zrotate);
});
static const Register<CameraScript> followType("CameraScript", [](Fields<CameraScript>& it) {
    it.field("target", &CameraScript::target);
    it.field("distance", &CameraScript::distance);
    it.field("height", &CameraScript::height);
    it.field("heightDamping", &CameraScript::heightDamping);
    it.field("rotationDamping", &CameraScript::rotationDamping);
});

void CameraLookAtTargetFreeze::onPhysicsStep() {
    auto main = Camera::main();
    if (!main || !target) return;
    auto& camera = *main->object();
    camera.lookAt(target->position());
    float way = std::clamp(speed * Time::step(), 0.f, 1.f);
    camera.setPosition(camera.position() + (target->position() + Zoom_offset - camera.position()) * way);
}

void CameraRotate::onPhysicsStep() {
    constexpr float degrees = 50;                      // a second, with the control pushed all the way
    auto parent = object()->parent();
    if (!parent) return;
    pivot = parent->position();
    float x = TouchControls::axis("Mouse X"), y = TouchControls::axis("Mouse Y");
    if (x == 0 && y == 0) return;
    auto circle = [&](Vec3 axis, float angle) {
        Quat turn = Quat::around(axis, angle);
        object()->setPose(pivot + turn * (object()->position() - pivot), turn * object()->rotation());
    };
    circle(Up, x * Time::step() * degrees);
    circle(object()->right(), y * Time::step() * -degrees);
    if (Zrotate) return;
    Vec3 level = object()->localAngles();
    object()->setLocalAngles({level.x, level.y, 0});
}

void CameraScript::onLateStep() {
    if (!target) return;
    float now = object()->rotation().angles().y, wanted = target->rotation().angles().y;
    float yaw = now + std::remainder(wanted - now, 360.f) * std::min(rotationDamping * Time::step(), 1.f);
    float high = std::lerp(object()->position().y, target->position().y + height, std::min(heightDamping * Time::step(), 1.f));
    Vec3  behind = target->position() - Quat::angles(0, yaw, 0) * Forward * distance;
    object()->setPosition({behind.x, high, behind.z});
    object()->lookAt(target->position());
}
