#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "vehicles/footing.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// How segways, bicycles and prams travel.

void VehicleBaseController::onPhysicsStep() {
    if (!RidingCharacter) return setEnabled(false);
    if (!Travels() || !PropBody || PropBody->isKinematic()) return;
    RiderIsPlayer = RidingCharacter->tag() == "Player";
    Steer(WantedWay());
    ChangeGear();
    FollowGround();
    StayDry();
}

/// The player's stick pushes away from the camera; others go as their mind tells their legs.
Vec3 VehicleBaseController::WantedWay() const {
    Vec3 way;
    Quat look = RidingCharacter->rotation();
    if (RiderIsPlayer) {
        way = {TouchControls::axis("Horizontal"), 0, TouchControls::axis("Vertical")};
        if (auto camera = Camera::main()) look = camera->object()->rotation();
    } else if (RiderAnimator)
        way = {RiderAnimator->getFloat("Horizontal Input"), 0, RiderAnimator->getFloat("Forward Input")};
    float whole = length(way);
    return Quat::angles(0, look.angles().y, 0) * (whole > 1 ? way / whole : way);
}

/// By a slope or by what is in the way; a shrine has many shoulders, and people make room for it.
float VehicleBaseController::Slowed() const {
    constexpr float creeps = .1f, uphill = .8f, helped = 1.2f, level = 1, steep = 20;         // shares; degrees
    bool shrine = astype == ActionSwitchType::Mikoshi;
    if (shrine) return SakamichiAddForce && tilt_ > level && tilt_ <= steep && !Blocked() ? helped : 1;
    return (tilt_ > level ? uphill : 1) * (Blocked() ? creeps : 1);
}

/// It goes where its front looks, and slows down to turn round.
void VehicleBaseController::Steer(Vec3 way) {
    constexpr float eager = 7, narrow = .25f, pulls = 5, brakes = 9;
    float step = Time::step(), wanted = length(way), share = 1;
    turns_ = 0;
    if (wanted > .05f) {
        float left = turnBetween(object()->angles().y, degrees(std::atan2(way.x, way.z)));
        turns_ = std::clamp(left * eager, -TurnSpeed, TurnSpeed);
        share = std::clamp(std::cos(radians(left)), narrow, 1.f);
    } else wanted = 0;
    if (wanted > 0) share *= Slowed();
    float to = wanted * share * Speed * (GearChange ? 1 + GearSpd : 1);
    pace_ = moveTowards(pace_, to, (to > pace_ ? pulls : brakes) * step);
}

void VehicleBaseController::ChangeGear() {
    constexpr float fast = 4.5f, change = .5f;
    if (!GearChange) return;
    if (pace_ <= 0) GearSpd = 0;
    else GearSpd = std::clamp(GearSpd + (pace_ >= fast ? change : -change) * Time::step(), 0.f, MaxGearSpd);
}

/// Something that it would run straight into.
bool VehicleBaseController::Blocked() const {
    constexpr float chest = .7f, reach = .5f, headOn = -.6f;
    RayHit wall;
    Vec3   ahead = flat(object()->forward());
    return Physics::ray(object()->position() + Up * chest, ahead, &wall, WheelBase / 2 + reach, Footing::layers(), Triggers::Ignore, object()) &&
           dot(wall.normal, ahead) < headOn;
}

/// It rides on what its wheels stand on and tilts with them. In the air it falls.
void VehicleBaseController::FollowGround() {
    constexpr float settles = 14, most = 4;
    float step = Time::step(), yaw = object()->angles().y + turns_ * step;
    Vec3  ahead = Quat::angles(0, yaw, 0) * Forward;
    auto  feet = Footing::of(*object(), object()->position(), ahead, WheelBase);
    grounded_ = feet.grounded;
    tilt_ += (feet.slope - tilt_) * clamp01(settles * step);
    float rises = std::tan(radians(feet.slope)) * pace_;
    velocity = ahead * pace_;
    velocity.y = grounded_ ? std::clamp(rises + (feet.height - object()->position().y) * settles, -most, most) : PropBody->velocity().y + Physics::gravity().y * step;
    object()->setRotation(Quat::angles(-tilt_, yaw, 0));
    PropBody->setVelocity(velocity + feet.drift);
    PropBody->setAngularVelocity({});
}

/// Nobody cycles in the sea: the rider swims, and it waits on the shore.
void VehicleBaseController::StayDry() {
    constexpr int every = 10;
    if (++looked_ < every) return;
    looked_ = 0;
    if (!Footing::isDry(object()->position())) {
        if (auto ride = RidingCharacter->get<SegwayRide>()) ride->StopAbility(true);
    } else if (grounded_)
        dry_ = {object()->position(), object()->rotation()};
}

/// It stands where it was left, and nobody pushes it about.
void VehicleBaseController::Park() {
    Footing::putDown(*object(), dry_);
    pace_ = turns_ = GearSpd = 0;
    velocity = {};
    PropBody->setKinematic(true);
}
