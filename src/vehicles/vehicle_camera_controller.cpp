/*
 * Keeps a camera on a vehicle from the seat, from behind or on an orbit. onLateStep first takes up
 * a changed target or mode, then runs one view, then marks what to fade and recovers from a
 * position that is not finite. The views glide from values kept between steps, such as yaw_,
 * height_ and orbitDistance_, so ResetCamera has to seed them after a change of target or mode.
 * FromBehind and Round set their position through Place, which stops at walls.
 */
#include "vehicles/vehicle_camera_controller.hpp"

#include "platform/animation.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "town/body_kinds.hpp"
#include "vehicles/bike_control.hpp"

static const RegisterEnum<VehicleCameraMode> modes({{"AttachTo", VehicleCameraMode::AttachTo}, {"SmoothFollow", VehicleCameraMode::SmoothFollow},
                                                    {"MouseOrbit", VehicleCameraMode::MouseOrbit}, {"LookAt", VehicleCameraMode::LookAt},
                                                    {"Free", VehicleCameraMode::Free}});
static const Register<VehicleViewConfig> view("VehicleViewConfig", [](Fields<VehicleViewConfig>& it) {
    it.field("lookAtPoint", &VehicleViewConfig::lookAtPoint);
    it.field("driverView", &VehicleViewConfig::driverView);
    it.field("viewDistance", &VehicleViewConfig::viewDistance);
    it.field("viewHeight", &VehicleViewConfig::viewHeight);
    it.field("viewDamping", &VehicleViewConfig::viewDamping);
    it.field("viewMinDistance", &VehicleViewConfig::viewMinDistance);
    it.field("viewMinHeight", &VehicleViewConfig::viewMinHeight);
});
using C = VehicleCameraController;
static const RegisterRecord<C::SmoothFollow> follow([](Fields<C::SmoothFollow>& it) {
    using F = C::SmoothFollow;
    it.field("distance", &F::distance);
    it.field("height", &F::height);
    it.field("viewHeightRatio", &F::viewHeightRatio);
    it.field("lookBehind", &F::lookBehind);
    it.field("followVelocity", &F::followVelocity);
    it.field("heightDamping", &F::heightDamping);
    it.field("rotationDamping", &F::rotationDamping);
    it.field("velocityDamping", &F::velocityDamping);
});
static const RegisterRecord<C::MouseOrbit> orbit([](Fields<C::MouseOrbit>& it) {
    using O = C::MouseOrbit;
    it.field("distance", &O::distance);
    it.field("OriginalDistance", &O::OriginalDistance);
    it.field("minDistance", &O::minDistance);
    it.field("maxDistance", &O::maxDistance);
    it.field("minVerticalAngle", &O::minVerticalAngle);
    it.field("maxVerticalAngle", &O::maxVerticalAngle);
    it.field("horizontalSpeed", &O::horizontalSpeed);
    it.field("verticalSpeed", &O::verticalSpeed);
    it.field("distanceSpeed", &O::distanceSpeed);
    it.field("orbitDamping", &O::orbitDamping);
    it.field("distanceDamping", &O::distanceDamping);
    it.field("horizontalAxis", &O::horizontalAxis);
    it.field("verticalAxis", &O::verticalAxis);
    it.field("distanceAxis", &O::distanceAxis);
});
static const Register<VehicleCameraController> type("VehicleCameraController", [](Fields<VehicleCameraController>& it) {
    it.field("target", &C::target);
    it.field("mode", &C::mode);
    it.field("modeBU", &C::modeBU);
    it.field("followCenterOfMass", &C::followCenterOfMass);
    it.field("useUnscaledTime", &C::useUnscaledTime);
    it.field("cameraCollisions", &C::cameraCollisions);
    it.field("changeCameraKey", &C::changeCameraKey);
    it.field("hotKeys", &C::hotKeys);
    it.field("smoothFollow", &C::smoothFollow);
    it.field("mouseOrbit", &C::mouseOrbit);
    it.lateOrder(100);                         // after all that moves bodies and bones
});

constexpr int   Modes = 4;
constexpr float FieldOfView = 50, Wider = 14;  // degrees; the second at speed

// ---- Which view, and of what ----

/// A cat butler's ears hide the road from a motorbike's saddle: it steps over every other view.
void VehicleCameraController::NextCameraMode() {
    if (!enabled()) return;
    bool ears = target && target->get<BikeControl>() && BodyKinds::isCatButler(driver);
    // Adding 2 modulo 4 keeps an even mode even and an odd one odd; with a step of 1 it goes from
    // 3 back to 0.
    mode = static_cast<VehicleCameraMode>((static_cast<int>(mode) + (ears ? 2 : 1)) % Modes);
}

void VehicleCameraController::SetViewConfig(const VehicleViewConfig& view) {
    attachTarget_ = view.driverView;
    // OriginalDistance has to be set along with the others, because onLateStep restores distance
    // from it.
    smoothFollow.distance = mouseOrbit.distance = mouseOrbit.OriginalDistance = view.viewDistance;
    smoothFollow.height = view.viewHeight;
    smoothFollow.rotationDamping = view.viewDamping;
    mouseOrbit.minDistance = view.viewMinDistance;
    mouseOrbit.minVerticalAngle = view.viewMinHeight;
}

void VehicleCameraController::onEnable() {
    camera_ = object()->get<Camera>();
    // Makes the next late step acquire the target again, even if it is the same one.
    previousTarget_ = {};
}

void VehicleCameraController::onDisable() {
    if (camera_) camera_->fieldOfView = FieldOfView;
}

void VehicleCameraController::AcquireTarget() {
    attachTarget_ = {};
    vehicle_ = target;
    if (auto view = target->get<VehicleViewConfig>()) {
        if (view->lookAtPoint) target = view->lookAtPoint;
        SetViewConfig(*view);
    }
    // Stored after the look-at point has replaced the target, or the next step would see a change
    // and take that point for the vehicle.
    previousTarget_ = target;
    body_ = vehicle_->get<Body>();
    // The centre of mass is used in the vehicle's own frame, so it does not apply once a look-at
    // point is the target.
    localCenter_ = followCenterOfMass && body_ && target == vehicle_ ? body_->centerOfMass() : Vec3{};
    ResetCamera();
}

Object::Pose VehicleCameraController::car() const { return target->drawn(); }

Vec3 VehicleCameraController::middle() const {
    auto [at, turn] = car();
    return at + turn * localCenter_;
}

void VehicleCameraController::ResetCamera() {
    if (!enabled() || !target) return;
    Quat turn = car().turn;
    lastAt_ = middle();
    way_ = turn * Forward * 2;
    targetYaw_ = yaw_ = turn.angles().y;
    height_ = lastAt_.y + smoothFollow.height;
    // Coming from the seat, the orbit starts behind the car; otherwise it keeps the camera's
    // direction, so the picture does not swing round.
    orbitYaw_ = previousMode_ == VehicleCameraMode::AttachTo ? yaw_ : object()->angles().y;
    constexpr float overCar = 15;
    orbitPitch_ = std::max(turnBetween(0, object()->angles().x), overCar);
    orbitDistance_ = mouseOrbit.distance;
    // Zero stands for not yet known: FromSeat then takes the head's place at once instead of
    // gliding there.
    eyes_ = {};
    // Last, because the orbit's yaw above still needs the mode that was left.
    previousMode_ = mode;
}

void VehicleCameraController::onLateStep() {
    if (!target || !camera_) return;
    if (target != previousTarget_) AcquireTarget();
    if (!changeCameraKey.empty() && TouchControls::pressed(changeCameraKey)) NextCameraMode();
    else
        for (size_t i = 0; i < hotKeys.size() && i < Modes; i++)
            if (TouchControls::pressed(hotKeys[i])) mode = static_cast<VehicleCameraMode>(i);
    if (previousMode_ != mode) ResetCamera();
    float seconds = useUnscaledTime ? Time::realStep() : Time::step();
    // While time stands still the camera does too, and FromBehind does not divide by zero.
    if (seconds <= 0) return;
    camera_->subject.reset();
    // At 26.5 metres a second, halfway from 8 to 45, the view settles at 50 + 14 * .5 = 57 degrees
    // outside the seat.
    float fast = body_ ? inverseLerp(8, 45, length(body_->velocity())) : 0;
    wide_ += (fast - wide_) * clamp01(2 * seconds);
    camera_->fieldOfView = FieldOfView + Wider * wide_;

    constexpr float far = 40;
    // LookAt is the orbit from afar. As distance is written anew in each running step, leaving
    // that mode brings the usual one back.
    mouseOrbit.distance = mode == VehicleCameraMode::LookAt ? far : mouseOrbit.OriginalDistance;
    if (mode == VehicleCameraMode::AttachTo) FromSeat(seconds);
    else if (mode == VehicleCameraMode::SmoothFollow) FromBehind(seconds);
    else Round(seconds);
    if (mode != VehicleCameraMode::AttachTo) FadeWhatHides();
    if (Vec3 at = object()->position(); std::isfinite(at.x + at.y + at.z)) return;
    logError("IsNAN Bug VehicleCamera " + target->name());
    // The smoothed values are seeded anew as well, or they could bring the bad number back.
    object()->setPosition(car().at);
    ResetCamera();
}

// ---- The views ----

/// Where the driver's eyes are, however tall, without the nods of the head.
void VehicleCameraController::FromSeat(float seconds) {
    constexpr Vec3 ahead{0, .1f, .1f};        // past the own face
    camera_->fieldOfView = 64 + Wider * wide_;
    if (attachTarget_) {
        auto [at, turn] = attachTarget_->drawn();
        return object()->setPose(at, turn);
    }
    auto [at, turn] = car();
    auto animator = driver ? driver->get<Animator>() : Ref<Animator>();
    auto head = animator ? animator->bone(Bone::Head) : Ref<Object>();
    Vec3 now = (head ? target->toLocal(head->position()) : Vec3{0, 1.1f, 0}) + ahead;
    // At 60 steps a second this takes up a thirtieth of the difference in each, which is what
    // swallows the nods.
    eyes_ = eyes_ == Vec3{} ? now : lerp(eyes_, now, 2 * seconds);
    object()->setPose(at + turn * eyes_, turn * Quat::angles(8, 0, 0));
}

void VehicleCameraController::FromBehind(float seconds) {
    constexpr float rolls = 1;                 // metres a second; below them it goes nowhere, however a bump has turned it
    auto& it = smoothFollow;
    Vec3  at = middle(), way = flat(at - lastAt_) / seconds;
    lastAt_ = at;
    bool  back = dot(way, car().turn * Forward) < 0;           // rolling back, or bumped
    // From here on the way points ahead of the car, or astern with lookBehind, whichever way it
    // rolls: without lookBehind, 3 metres a second backwards count as 3 forwards.
    if (it.lookBehind != back) way = way * -1;
    if (length(way) > rolls) {
        way_ = lerp(way_, way, it.velocityDamping * seconds);
        targetYaw_ = degrees(std::atan2(way_.x, way_.z));
    }
    // At a crawl the car's heading replaces the direction of travel, which a tiny shift could turn
    // anywhere.
    if (!it.followVelocity || length(way) <= rolls) targetYaw_ = car().turn.angles().y;
    yaw_ = lerpAngle(yaw_, targetYaw_, it.rotationDamping * seconds);
    height_ = lerp(height_, at.y + it.height, it.heightDamping * seconds);
    Vec3 about = at + Up * (it.height * it.viewHeightRatio);
    Vec3 wanted = Vec3{at.x, height_, at.z} - Quat::angles(0, yaw_, 0) * Forward * it.distance;
    constexpr float overRoof = 3.4f;           // with a wall close behind it looks over the car, not into its boot
    // Place tells which part of the way was free; under 60% the camera begins to rise.
    bool close = Place(about, wanted) < .6f;
    lift_ += ((close ? overRoof : 0) - lift_) * clamp01(4 * seconds);
    if (lift_ > .05f) {
        // Goes up first and then back, each time as far as walls allow; the second call starts
        // where the first one ended. With the full lift of 3.4 the way up is 2.72.
        Place(about, about + Up * (lift_ * .8f));      // not through the eaves
        Place(object()->position(), wanted + Up * lift_);
    }
    object()->lookAt(about);
}

void VehicleCameraController::Round(float seconds) {
    auto& it = mouseOrbit;
    auto  axis = [](const std::string& name) { return name.empty() ? 0 : TouchControls::axis(name); };
    orbitYaw_ += axis(it.horizontalAxis) * it.horizontalSpeed;
    orbitPitch_ = std::clamp(orbitPitch_ - axis(it.verticalAxis) * it.verticalSpeed, it.minVerticalAngle, it.maxVerticalAngle);
    constexpr float far = 20, overRoofs = 38;
    // Comes after the clamp, so it holds even against a lower maxVerticalAngle.
    if (it.distance > far) orbitPitch_ = std::max(orbitPitch_, overRoofs);
    // The axis shifts the wanted distance just while it is held, since distance itself is not
    // changed here.
    float wanted = std::clamp(it.distance - axis(it.distanceAxis) * it.distanceSpeed, it.minDistance, it.maxDistance);
    orbitDistance_ = lerp(orbitDistance_, wanted, it.distanceDamping * seconds);
    constexpr float roomy = .7f, steep = 62, hurries = 14;     // of the usual way; degrees; a second
    Vec3 about = middle();
    // Measures by moving the camera there, so the last Place below has to set its real position.
    auto room = [&](float pitch) { return orbitDistance_ * Place(about, about - Quat::angles(pitch, orbitYaw_, 0) * Forward * orbitDistance_); };
    float level = room(orbitPitch_);
    // With a usual distance of 6 this needs less than 4.2 metres of room here, and more of it at
    // 62 degrees. orbitPitch_ is left alone, so the old angle returns once there is space.
    bool  close = orbitPitch_ < steep && level < roomy * it.OriginalDistance && room(steep) > level;         // else it would see the car from inside
    Quat  turn = slerp(object()->rotation(), Quat::angles(close ? steep : orbitPitch_, orbitYaw_, 0), clamp01((close ? hurries : it.orbitDamping) * seconds));
    Place(about, about - turn * Forward * orbitDistance_);
    object()->setRotation(turn);
}

/// The higher one of the car's and the camera's.
float VehicleCameraController::Ground() const {
    static const uint32_t ground = layerMask({"Ground"});
    constexpr float deep = 20;
    RayHit below;
    return Physics::ray(object()->position(), -Up, &below, deep, ground, Triggers::Ignore) ? std::max(below.point.y, car().at.y) : car().at.y;
}

/// Whatever hangs between it and the car; the car itself stays whole. Leaves make way anyway, a crown's heart or a sign only
/// where something stands that can have one.
void VehicleCameraController::FadeWhatHides() {
    static const uint32_t things = layerMask({"Default", "Plants", "Props"});
    constexpr float wide = 2, reaches = 1.2f;          // metres: of the hole, and how far it goes beyond its middle
    constexpr float carEnds = .52f, most = 5;          // of the way from the car's middle; metres
    constexpr float chest = 1.2f, crown = 2.5f;
    Vec3  at = middle(), way = object()->position() - at;
    // At 10 metres whole is 5, and the hole's middle lies 3.8 from the car's; at 2 metres it falls
    // back to the car's middle. The least value of .1 keeps the division below from zero.
    float far = std::max(length(way), .1f), whole = std::min(carEnds * far, most);
    Vec3  between = at + way * .6f;
    between.y = car().at.y + chest;
    bool hidden = far < 2 * crown + most && Physics::touches(between, crown, things, Triggers::Ignore, vehicle_);
    Vec3 shown = at + way * std::max((whole - reaches) / far, 0.f);
    shown.y = std::max(shown.y, Ground() + wide);      // which has no hole, however low the car is
    camera_->subject = {shown, wide, hidden};
}

/// As far towards the wanted place as walls let it.
float VehicleCameraController::Place(Vec3 from, Vec3 wanted) {
    static const uint32_t walls = QueryLayers & ~layerMask({"ClearEffects", "Water", "EquipItemCol", "Weapon", "CharacterCollider", "VisualEffect", "Enemy", "Player", "CarCol", "Ragdoll"});
    Vec3  way = wanted - from;
    // The sphere grows with the field of view to keep the near plane out of the wall: a near plane
    // at .1 and 50 degrees give a radius of about .2.
    float far = length(way), radius = camera_->nearPlane * std::tan(radians(camera_->fieldOfView) / 2) + .15f;
    way = normalised(way);
    if (!cameraCollisions) {
        object()->setPosition(wanted);
        // Counts as all free, so neither the lift nor the steep view sets in.
        return 1;
    }
    RayHit wall;
    float free = Physics::sphere(from, radius, way, &wall, far, walls, Triggers::Ignore, vehicle_) ? wall.distance : far;
    object()->setPosition(from + way * free);
    return far > 0 ? free / far : 1;
}
