#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// How segways, bicycles and prams travel.

static uint32_t ground() {
    static const uint32_t all = QueryLayers & ~layerMask({"Water", "Weapon", "EquipItemCol", "CharacterCollider", "VisualEffect", "Ragdoll", "Enemy", "Player"});
    return all;
}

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

/// It goes where its front looks, and slows down to turn round.
void VehicleBaseController::Steer(Vec3 way) {
    constexpr float eager = 7, narrow = .25f, pulls = 5, brakes = 9, creeps = .1f;
    float step = Time::step(), wanted = length(way), share = 1;
    turns_ = 0;
    if (wanted > .05f) {
        float left = turnBetween(object()->angles().y, degrees(std::atan2(way.x, way.z)));
        turns_ = std::clamp(left * eager, -TurnSpeed, TurnSpeed);
        share = std::clamp(std::cos(radians(left)), narrow, 1.f);
    } else
        wanted = 0;
    if (wanted > 0 && Blocked()) share *= creeps;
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
    return Physics::ray(object()->position() + Up * chest, ahead, &wall, WheelBase / 2 + reach, ground(), Triggers::Ignore, object()) &&
           dot(wall.normal, ahead) < headOn;
}

/// Both wheels feel the ground; it rides on their mean and tilts with them. In the air it falls.
void VehicleBaseController::FollowGround() {
    constexpr float above = .5f, below = .35f, settles = 14, most = 4, steepest = 30;
    float step = Time::step(), yaw = object()->angles().y + turns_ * step, half = std::max(WheelBase, .3f) / 2;
    Vec3  at = object()->position(), ahead = Quat::angles(0, yaw, 0) * Forward;
    float height[2];
    bool  found[2];
    for (int i : {0, 1}) {
        RayHit hit;
        found[i] = Physics::ray(at + ahead * (i ? half : -half) + Up * above, -Up, &hit, above + below, ground(), Triggers::Ignore, object());
        height[i] = hit.point.y;
    }
    bool grounded = grounded_ = found[0] || found[1];
    if (grounded && !found[0]) height[0] = height[1];
    if (grounded && !found[1]) height[1] = height[0];
    float slope = grounded ? std::clamp(degrees(std::atan2(height[1] - height[0], 2 * half)), -steepest, steepest) : 0;
    tilt_ += (slope - tilt_) * clamp01(settles * step);

    float rises = std::tan(radians(slope)) * pace_;
    velocity = ahead * pace_;
    velocity.y = grounded ? std::clamp(rises + ((height[0] + height[1]) / 2 - at.y) * settles, -most, most)
                          : PropBody->velocity().y + Physics::gravity().y * step;
    object()->setRotation(Quat::angles(-tilt_, yaw, 0));
    PropBody->setVelocity(velocity);
    PropBody->setAngularVelocity({});
}

// ---- Water, and the end of a ride ----

static bool isDry(Vec3 at) {
    static const uint32_t water = layerMask({"Water"});
    constexpr float axle = .5f, depth = -50;
    std::array<Ref<Collider>, 1> found;
    return at.y > depth && !Physics::overlap(at + Up * axle, .05f, found, water, Triggers::Count);
}

/// Nobody cycles in the sea: the rider swims, and it waits on the shore.
void VehicleBaseController::StayDry() {
    constexpr int every = 10;
    if (++looked_ < every) return;
    looked_ = 0;
    if (!isDry(object()->position())) {
        if (auto ride = RidingCharacter->get<SegwayRide>()) ride->StopAbility(true);
    } else if (grounded_)
        dry_ = {object()->position(), object()->rotation()};
}

/// It stands where it was left, on the ground below, and nobody pushes it about.
void VehicleBaseController::Park() {
    constexpr float deep = 60;
    RayHit hit;
    Vec3   at = object()->position();
    if (Physics::ray(at + Up * .5f, -Up, &hit, deep, ground(), Triggers::Ignore, object()) && isDry(hit.point)) object()->setPosition(hit.point);
    else object()->setPose(dry_.at, dry_.turn);
    pace_ = turns_ = GearSpd = 0;
    velocity = {};
    PropBody->setKinematic(true);
}
