#include "vehicles/vehicle_camera_controller.hpp"

#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/body_kinds.hpp"
#include "vehicles/bike_control.hpp"

static const RegisterEnum<VehicleCameraMode> modes({{"AttachTo", VehicleCameraMode::AttachTo}, {"SmoothFollow", VehicleCameraMode::SmoothFollow},
                                                    {"MouseOrbit", VehicleCameraMode::MouseOrbit}, {"LookAt", VehicleCameraMode::LookAt},
                                                    {"Free", VehicleCameraMode::Free}});
static const Register<VehicleViewConfig> view("VehicleViewConfig", [](Fields<VehicleViewConfig>& it) {
    it.field("viewDistance", &VehicleViewConfig::viewDistance);
    it.field("viewHeight", &VehicleViewConfig::viewHeight);
});
static const Register<VehicleCameraController> type("VehicleCameraController", [](Fields<VehicleCameraController>& it) {
    it.field("target", &VehicleCameraController::target);
    it.field("mode", &VehicleCameraController::mode);
    it.field("modeBU", &VehicleCameraController::modeBU);
    it.field("hotKeys", &VehicleCameraController::hotKeys);
    it.lateOrder(100);                         // after all that moves bodies and bones
});

constexpr int   Modes = 4;
constexpr float FieldOfView = 50, Wider = 14;  // degrees; the second at speed

/// A cat butler's ears hide the road from a motorbike's saddle: it steps over every other view.
void VehicleCameraController::NextCameraMode() {
    if (!enabled()) return;
    bool ears = target && target->get<BikeControl>() && BodyKinds::isCatButler(driver);
    mode = static_cast<VehicleCameraMode>((static_cast<int>(mode) + (ears ? 2 : 1)) % Modes);
}

Object::Pose VehicleCameraController::car() const { return target->drawn(); }

void VehicleCameraController::onEnable() {
    camera_ = object()->get<Camera>();
    shown_ = VehicleCameraMode::Free;
}

void VehicleCameraController::onDisable() {
    if (camera_) camera_->fieldOfView = FieldOfView;
}

void VehicleCameraController::Reset() {
    body_ = target->get<Body>();
    view_ = target->get<VehicleViewConfig>();
    auto [at, turn] = car();
    lastAt_ = at;
    way_ = turn * Forward * 2;
    yaw_ = orbitYaw_ = turn.angles().y;
    near_ = view_ ? view_->viewDistance : 6;
    away_ = near_;
    height_ = at.y + (view_ ? view_->viewHeight : 2);
    eyes_ = {};
    shown_ = mode;
}

void VehicleCameraController::onLateStep() {
    if (!target || !camera_) return;
    for (size_t i = 0; i < hotKeys.size() && i < Modes; i++)
        if (TouchControls::pressed(hotKeys[i])) mode = static_cast<VehicleCameraMode>(i);
    if (shown_ != mode) Reset();
    float seconds = Time::step();
    if (seconds <= 0) return;
    camera_->subject.reset();
    float fast = body_ ? inverseLerp(8, 45, length(body_->velocity())) : 0;
    wide_ += (fast - wide_) * clamp01(2 * seconds);
    camera_->fieldOfView = FieldOfView + Wider * wide_;
    switch (mode) {
    case VehicleCameraMode::AttachTo: return FromSeat(seconds);
    case VehicleCameraMode::SmoothFollow: return FromBehind(seconds);
    case VehicleCameraMode::MouseOrbit: return Round(seconds, near_);
    default: return Round(seconds, 40);
    }
}

/// Where the driver's eyes are, however tall, without the nods of the head.
void VehicleCameraController::FromSeat(float seconds) {
    constexpr Vec3 ahead{0, .1f, .1f};        // past the own face
    auto [at, turn] = car();
    auto animator = driver ? driver->get<Animator>() : Ref<Animator>();
    auto head = animator ? animator->bone(Bone::Head) : Ref<Object>();
    Vec3 now = (head ? target->toLocal(head->position()) : Vec3{0, 1.1f, 0}) + ahead;
    eyes_ = eyes_ == Vec3{} ? now : lerp(eyes_, now, 2 * seconds);
    camera_->fieldOfView = 64 + Wider * wide_;
    object()->setPose(at + turn * eyes_, turn * Quat::angles(8, 0, 0));
}

/// It looks where the car goes, not where it points: so a slide is seen as one.
void VehicleCameraController::FromBehind(float seconds) {
    constexpr float rolls = 1;                 // metres a second below which it keeps its heading
    auto [at, turn] = car();
    Vec3 way = flat(at - lastAt_) / seconds;
    lastAt_ = at;
    float tall = view_ ? view_->viewHeight : 2;
    bool  back = body_ && dot(body_->velocity(), target->forward()) < 0;
    if (length(way) > rolls && !back) way_ = lerp(way_, way, velocityDamping * seconds);
    else way_ = lerp(way_, turn * Forward * 2, velocityDamping * seconds);
    float heading = degrees(std::atan2(way_.x, way_.z));
    yaw_ += turnBetween(yaw_, heading) * clamp01(rotationDamping * seconds);
    height_ += (at.y + tall - height_) * clamp01(heightDamping * seconds);
    Vec3 about = at + Up * (tall * .55f);
    Vec3 wanted = Vec3{at.x, height_, at.z} - Quat::angles(0, yaw_, 0) * Forward * near_;
    constexpr float overRoof = 3.4f;           // with a wall close behind it looks over the car, not into its boot
    bool close = Place(about, wanted) < .6f;
    lift_ += ((close ? overRoof : 0) - lift_) * clamp01(4 * seconds);
    if (lift_ > .05f) {
        Place(about, about + Up * (lift_ * .8f));      // not through the eaves
        Place(object()->position(), wanted + Up * lift_);
    }
    object()->lookAt(about);
}

void VehicleCameraController::Round(float seconds, float away) {
    orbitYaw_ += TouchControls::axis("Mouse X") * horizontalSpeed;
    orbitPitch_ = std::clamp(orbitPitch_ - TouchControls::axis("Mouse Y") * verticalSpeed, -5.f, 80.f);
    constexpr float far = 20, overRoofs = 38;
    if (away > far) orbitPitch_ = std::max(orbitPitch_, overRoofs);
    away_ += (away - away_) * clamp01(4 * seconds);
    Quat turn = slerp(object()->rotation(), Quat::angles(orbitPitch_, orbitYaw_, 0), orbitDamping * seconds);
    Vec3 about = car().at + Up * 1;
    Place(about, about - turn * Forward * away_);
    object()->setRotation(turn);
}

/// As far towards the wanted place as walls let it.
float VehicleCameraController::Place(Vec3 from, Vec3 wanted) {
    static const uint32_t walls = QueryLayers & ~layerMask({"ClearEffects", "Water", "EquipItemCol", "Weapon", "CharacterCollider", "VisualEffect", "Enemy", "Player", "CarCol", "Ragdoll"});
    Vec3  way = wanted - from;
    float far = length(way), radius = camera_->nearPlane * std::tan(radians(camera_->fieldOfView) / 2) + .15f;
    way = normalised(way);
    RayHit wall;
    float free = Physics::sphere(from, radius, way, &wall, far, walls, Triggers::Ignore, target) ? wall.distance : far;
    object()->setPosition(from + way * free);
    return far > 0 ? free / far : 1;
}
