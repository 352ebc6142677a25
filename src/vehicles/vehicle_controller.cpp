/*
 * Runs a car from its four inputs. In a physics step it measures its speed over the floor it
 * stands on, settles weight and springs, finds what is under the wheels, applies tyre and air
 * forces, and then decides whether the car sleeps, parks or must be put back. Enabling it comes
 * first, since that builds the per-wheel records which later steps match to the wheels by index.
 * Collisions arrive separately and pile up in shared sums, from which an impact is reported at
 * intervals. Frames in between only move the visible wheels and let the scraping fade.
 */
#include "vehicles/vehicle_controller.hpp"

#include "combat/health.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"
#include "vehicles/ground_material.hpp"
#include "vehicles/riding_abilities.hpp"

// A car's step: what each wheel stands on, what its tyre does there, and the air. The tyres have a file of their own.

static const RegisterRecord<VehicleController::Wheel> wheel([](Fields<VehicleController::Wheel>& it) {
    using W = VehicleController::Wheel;
    it.field("wheelCollider", &W::wheelCollider);
    it.field("wheelTransform", &W::wheelTransform);
    it.field("steer", &W::steer);
    it.field("drive", &W::drive);
    it.field("brake", &W::brake);
    it.field("handbrake", &W::handbrake);
    it.field("caliperTransform", &W::caliperTransform);
});
static const RegisterEnum<VehicleController::BrakeMode> brakeModes({{"Slip", VehicleController::BrakeMode::Slip}, {"Ratio", VehicleController::BrakeMode::Ratio}});
static const RegisterEnum<VehicleController::CenterOfMassMode> centres({{"Parametric", VehicleController::CenterOfMassMode::Parametric},
                                                                       {"Transform", VehicleController::CenterOfMassMode::Transform}});
static const RegisterEnum<VehicleController::UpdateRate> rates({{"OnUpdate", VehicleController::UpdateRate::OnUpdate},
                                                                {"OnFixedUpdate", VehicleController::UpdateRate::OnFixedUpdate},
                                                                {"Disabled", VehicleController::UpdateRate::Disabled}});
static const RegisterEnum<VehicleController::PositionMode> positions({{"Accurate", VehicleController::PositionMode::Accurate}, {"Fast", VehicleController::PositionMode::Fast}});
static const Register<VehicleController> type("VehicleController", [](Fields<VehicleController>& it) {
    using V = VehicleController;
    it.field("centerOfMassMode", &V::centerOfMassMode);
    it.field("centerOfMassTransform", &V::centerOfMassTransform);
    it.field("centerOfMassPosition", &V::centerOfMassPosition);
    it.field("centerOfMassHeightOffset", &V::centerOfMassHeightOffset);
    it.field("maxSpeedForward", &V::maxSpeedForward);
    it.field("maxSpeedReverse", &V::maxSpeedReverse);
    it.field("tireFriction", &V::tireFriction);
    it.field("rollingResistance", &V::rollingResistance);
    it.field("antiRoll", &V::antiRoll);
    it.field("maxSteerAngle", &V::maxSteerAngle);
    it.field("aeroDrag", &V::aeroDrag);
    it.field("aeroDownforce", &V::aeroDownforce);
    it.field("driveBalance", &V::driveBalance);
    it.field("brakeBalance", &V::brakeBalance);
    it.field("tireFrictionBalance", &V::tireFrictionBalance);
    it.field("aeroBalance", &V::aeroBalance);
    it.field("handlingBias", &V::handlingBias);
    it.field("maxDriveForce", &V::maxDriveForce);
    it.field("forceCurveShape", &V::forceCurveShape);
    it.field("maxDriveSlip", &V::maxDriveSlip);
    it.field("driveForceToMaxSlip", &V::driveForceToMaxSlip);
    it.field("maxBrakeForce", &V::maxBrakeForce);
    it.field("brakeForceToMaxSlip", &V::brakeForceToMaxSlip);
    it.field("maxBrakeSlip", &V::maxBrakeSlip);
    it.field("maxHandbrakeSlip", &V::maxHandbrakeSlip);
    it.field("brakeMode", &V::brakeMode);
    it.field("handbrakeMode", &V::handbrakeMode);
    it.field("maxBrakeRatio", &V::maxBrakeRatio);
    it.field("maxHandbrakeRatio", &V::maxHandbrakeRatio);
    it.field("tractionControl", &V::tractionControl);
    it.field("tractionControlRatio", &V::tractionControlRatio);
    it.field("brakeAssist", &V::brakeAssist);
    it.field("brakeAssistRatio", &V::brakeAssistRatio);
    it.field("steeringLimit", &V::steeringLimit);
    it.field("steeringLimitRatio", &V::steeringLimitRatio);
    it.field("steeringAssist", &V::steeringAssist);
    it.field("steeringAssistRatio", &V::steeringAssistRatio);
    it.field("defaultGroundGrip", &V::defaultGroundGrip);
    it.field("defaultGroundDrag", &V::defaultGroundDrag);
    it.field("sleepVelocity", &V::sleepVelocity);
    it.field("disallowRuntimeChanges", &V::disallowRuntimeChanges);
    it.field("impactThreeshold", &V::impactThreeshold);
    it.field("impactMinSpeed", &V::impactMinSpeed);
    it.field("impactInterval", &V::impactInterval);
    it.field("impactIntervalRandom", &V::impactIntervalRandom);
    it.field("wheelUpdateRate", &V::wheelUpdateRate);
    it.field("wheelPositionMode", &V::wheelPositionMode);
    it.field("invertVisualWheelSpinDirection", &V::invertVisualWheelSpinDirection);
    it.field("handling", &V::handling);
    it.field("wheels", &V::wheels);
    it.field("SteeringWheel", &V::SteeringWheel);
    it.field("IK_ON", &V::IK_ON);
    it.field("IK_HandL", &V::IK_HandL);
    it.field("IK_HandR", &V::IK_HandR);
    it.field("sitObjGroup", &V::sitObjGroup);
    it.field("isUkiwa", &V::isUkiwa);
    it.field("BrokenFlag", &V::BrokenFlag);
    it.handler("StopVehicle", &V::StopVehicle);
    // BreakDown and GoHome pass this same string to later(), so the spellings have to change
    // together.
    it.handler("GoHome", &V::GoHome);
    it.handler("ResetVehicle", &V::ResetVehicle);
});

// ---- Getting ready ----

void VehicleController::onDestroy() { RidingAbility::LetEverybodyOff(*object()); }

// Without wheels, a Body or one of the WheelColliders the car switches itself off, because the
// steps below use them unchecked. Enabling again clears the wheel records, the parking state and
// the timers.
void VehicleController::onEnable() {
    body_ = object()->get<Body>();
    visibility_ = object()->inChildren<IsRendered>(true);
    if (wheels.empty() || !body_) {
        logWarning("The wheels property is empty. You must configure wheels and WheelColliders first. Component is disabled.");
        return setEnabled(false);
    }
    for (auto& one : wheels)
        if (!one.wheelCollider) {
            logError("A WheelCollider is missing in the list of wheels for this vehicle: " + name());
            return setEnabled(false);
        }
    // Taken at the first enabling only. A car that was parked elsewhere and is taken again keeps
    // its old home.
    if (!home_) home_ = {object()->position(), object()->rotation()};
    // One record for each wheel, at the same index. FitAxles writes into them, so this comes
    // first, and the list of wheels must keep its length while the car is enabled.
    data_.assign(wheels.size(), {});
    parks_ = false;
    still_ = overturned_ = 0;
    lastGoodAt_ = object()->position();
    lastGoodYaw_ = object()->angles().y;
    FitAxles();
}

// Splits the wheels into two axles at their mean z. Wheels at 1.4, 1.4, -1.2 and -1.2 have their
// mean at .1, so front_ becomes 1.4 and rear_ -1.2.
void VehicleController::FitAxles() {
    float middle = 0, count[2]{};
    auto  at = [&](const Wheel& one) { return object()->toLocal(one.wheelCollider->object()->position()); };
    front_ = rear_ = height_ = 0;
    for (auto& one : wheels) middle += at(one).z / static_cast<float>(wheels.size());
    for (size_t i = 0; i < wheels.size(); i++) {
        bool ahead = at(wheels[i]).z >= middle;
        data_[i].positionRatio = ahead;
        (ahead ? front_ : rear_) += at(wheels[i]).z;
        count[ahead]++;
        auto& spring = *wheels[i].wheelCollider;
        // Averages where the wheels' middles rest: a mount at y .4 with Travel .3 and
        // TargetPosition .5 hangs .15 lower, at .25.
        height_ += (at(wheels[i]).y - spring.Travel * (1 - spring.TargetPosition)) / static_cast<float>(wheels.size());
        spring.ForwardFriction = spring.SidewaysFriction = 0;          // from here on this is the tyres' business

        auto &seen = wheels[i].wheelTransform, &caliper = wheels[i].caliperTransform;
        data_[i].isWheelChildOfCaliper = seen && caliper && seen->parent() == caliper;
        if (caliper && seen && caliper->parent() == seen)
            logWarning(name() + ": caliper (" + caliper->name() + ") should not be child of wheel (" + seen->name() +
                       ").\nVisual issues will surely appear. Either make wheel child of caliper, or put both at the same level (siblings).");
    }
    // The max avoids a division by zero. If no wheel lies behind the mean, the rear axle takes the
    // front one's place and the balances between them have no effect.
    front_ /= std::max(count[1], 1.f);
    rear_ = count[0] > 0 ? rear_ / count[0] : front_;
    UpdateCenterOfMass();
}

// Runs at enabling and, unless disallowRuntimeChanges is set, in each physics step, so changed
// settings act while driving. With axles at -1.2 and 1.4, a centerOfMassPosition of .5 puts the
// weight at z .1.
void VehicleController::UpdateCenterOfMass() {
    constexpr float same = 1e-3f;
    Vec3 middle{0, height_ + centerOfMassHeightOffset, lerp(rear_, front_, centerOfMassPosition)};
    // In Transform mode without a transform, the body's own centre is taken, which leaves it as it
    // is.
    if (centerOfMassMode == CenterOfMassMode::Transform) middle = centerOfMassTransform ? object()->toLocal(centerOfMassTransform->position()) : body_->centerOfMass();
    if (distance(middle, body_->centerOfMass()) > same) body_->setCenterOfMass(middle);
}

/// Each spring is strong enough for its share of the car, and lets go of the ground when that hangs on it no more.
/// Its upper end moves along, so that the car stands as high as it was built.
void VehicleController::FitSuspension(WheelCollider& spring) const {
    constexpr float same = 1e-3f;
    // Force in newtons, not mass. A wheel that bears nothing leaves here, before its spring could
    // be fitted to zero.
    float weight = spring.sprungMass() * length(Physics::gravity());
    if (weight <= 0) return;
    // The share of its travel by which the load presses the spring in: 3000 N on a Spring of 30000
    // gives .1 m, which is .5 of a Travel of .2.
    float pressed = clamp01(weight / std::max(spring.Spring, 1.f) / spring.Travel);
    // The least strength that bears the load within the travel, 15000 in that example. A weaker
    // spring was clamped to 1 above, and 1 is also what the raised one gives.
    spring.Spring = std::max(spring.Spring, weight / spring.Travel);
    // Once fitted, the mount stays put instead of being shifted a little in each physics step.
    if (std::abs(pressed - spring.TargetPosition) < same) return;
    Object& place = *spring.object();
    // The mount rises by as much as the wheel will hang lower, so mount height minus Travel * (1 -
    // TargetPosition) stays the same and height_ from FitAxles remains right. Both lines must
    // change together.
    place.setLocalPosition(place.localPosition() + Up * (spring.Travel * (spring.TargetPosition - pressed)));
    spring.TargetPosition = pressed;
}

// ---- Who drives ----

Ref<Component> VehicleController::driver() const {
    // Searches from the newest entry back and passes over drivers that no longer exist. If none is
    // left the result is an empty Ref.
    auto last = std::ranges::find_if(drivers_.rbegin(), drivers_.rend(), &Ref<Component>::alive);
    return last == drivers_.rend() ? Ref<Component>() : *last;
}

void VehicleController::TakeWheel(Component& who) {
    // Taking the wheel twice moves a driver to the end instead of listing him twice, and dead
    // entries go at the same time.
    std::erase_if(drivers_, [&](auto& one) { return !one || one == &who; });
    drivers_.push_back(&who);
    // Fetched anew, as body_ is set in onEnable, which may not have run yet. This and the next
    // line undo what ComeToRest did to a parked car.
    if (auto body = object()->get<Body>()) body->setKinematic(false);
    setEnabled(true);
    // Stops a roll-out that is still going on and releases the handbrake that RollOut pulled.
    parks_ = false;
    handbrakeInput = 0;
}

void VehicleController::LetGoOfWheel(Component& who) {
    std::erase(drivers_, &who);
    // If an earlier driver is still listed he takes over with the inputs as they are. A disabled
    // car needs no roll-out.
    if (enabled() && !driver()) RollOut();
}

void VehicleController::RollOut() {
    throttleInput = steerInput = brakeInput = 0;
    handbrakeInput = 1;
    // From now on the physics step calls ComeToRest, which ends the roll-out when the car has been
    // still long enough.
    parks_ = true;
    still_ = 0;
}

// ---- The step ----

void VehicleController::onPhysicsStep() {
    // A paused car uses up its pending single step here. The exchange clears the flag, so one
    // request gives one step.
    if (body_->isKinematic() || (paused_ && !std::exchange(stepPhysicsPending_, false))) return;
    float step = Time::step();
    throttleInput = std::clamp(throttleInput, -1.f, 1.f);
    brakeInput = clamp01(brakeInput);
    handbrakeInput = clamp01(handbrakeInput);

    // Speed counts relative to the floor, so a car standing on a moving ferry has speed 0. The
    // floors are those found in the previous step, as FeelGround runs further down.
    Vec3 way = body_->velocity() - FloorVelocity(), ahead = object()->forward();
    speed = dot(way, ahead);
    speedAngle = angleBetween(way, ahead) * (dot(way, object()->right()) < 0 ? -1.f : 1.f);
    ComputeSteerAngle();
    if (!disallowRuntimeChanges) UpdateCenterOfMass();
    for (size_t i = 0; i < wheels.size(); i++) {
        if (!disallowRuntimeChanges) FitSuspension(*wheels[i].wheelCollider);
        // FeelGround must come first: it renews the contact, the local velocity and the holding
        // force in the record that the two tyre calls then receive.
        FeelGround(wheels[i], data_[i], step);
        ComputeTireForces(wheels[i], data_[i]);
        Push(wheels[i], data_[i]);
    }
    Air();
    UpdateWheelSleep();
    // In this combination onStep leaves the wheels alone, so they are turned once for each physics
    // step and not again in the frame.
    if (wheelUpdateRate == UpdateRate::OnFixedUpdate && wheelPositionMode == PositionMode::Fast) ShowWheels(step);
    ReportImpact();
    if (parks_) ComeToRest();
    StayInTheWorld();
}

/// Of the lift or ferry on which more than half of its wheels stand.
Vec3 VehicleController::FloorVelocity() const {
    for (auto& wheel : data_) {
        if (!wheel.floor) continue;
        // More than half is meant strictly: two wheels of four do not count, three do. The speed
        // is taken at the contact point, so a turning floor gives the right one too.
        auto same = std::count_if(data_.begin(), data_.end(), [&](auto& one) { return one.floor == wheel.floor; });
        if (static_cast<size_t>(same) > data_.size() / 2) return wheel.floor->velocityAt(wheel.hit.point);
    }
    return {};
}

int VehicleController::wheelsOnGround() const {
    return static_cast<int>(std::count_if(data_.begin(), data_.end(), [](auto& one) { return one.grounded; }));
}

/// What it stands on, how fast that passes below, and which force would hold the car there.
void VehicleController::FeelGround(const Wheel& wheel, WheelData& data, float step) {
    // Looking up the kind of ground is spread over steps. The counter starts at 0, so the first
    // contact looks at once, and it stands still while the wheel is in the air.
    constexpr int lookEvery = 6;               // physics steps
    auto& spring = *wheel.wheelCollider;
    data.grounded = spring.grounded(&data.hit);
    // Steered wheels on the rear axle turn the opposite way to the front ones.
    data.steerAngle = wheel.steer ? (data.positionRatio > .5f ? steerAngle : -steerAngle) : 0;
    data.floor = data.grounded ? data.hit.collider->body() : Ref<Body>();
    // Forces and speeds are cleared so that nothing from the last contact acts in the air. The
    // steering angle stays, as the visible wheel still shows it.
    if (!data.grounded) {
        data.downforce = data.suspensionCompression = 0;
        data.holdingForce = data.localVelocity = {};
        return;
    }
    auto& hit = data.hit;
    Vec3  ahead = spring.object()->rotation() * (Quat::angles(0, data.steerAngle, 0) * Forward);
    // Both axes lie in the plane of the ground, so the pairs of sideways and forward mean the same
    // on a slope as on the flat.
    hit.forward = normalised(onPlane(ahead, hit.normal));
    hit.sideways = cross(hit.normal, hit.forward);
    data.downforce = hit.force;
    data.suspensionCompression = spring.compression();
    if (--data.groundSeen <= 0) {
        data.ground = groundBelow(*hit.collider->object(), hit.point);
        data.groundSeen = lookEvery;
    }

    Vec3 under;
    if (data.floor) under = data.floor->velocityAt(hit.point);
    data.contactVelocity = onPlane(body_->velocityAt(hit.point) - under, hit.normal);
    data.localVelocity = {dot(data.contactVelocity, hit.sideways), dot(data.contactVelocity, hit.forward)};

    // At rest it also holds against the slope.
    float slow = 1 - inverseLerp(.25f, 1, dot(data.contactVelocity, data.contactVelocity)), weight = length(Physics::gravity());
    // hit.force / normal.y gives back the full weight on the wheel, and its part along the ground
    // is what pulls downhill. On 30 degrees, 3464 N / .866 is 4000 N, of which 2000 N hold uphill.
    // The factor fades this out between .5 and 1 m/s, since it compares squared speeds.
    // Near-vertical ground is left out to avoid dividing by almost zero.
    Vec3  uphill = hit.normal.y > 1e-3f ? onPlane(Up * (hit.force / hit.normal.y), hit.normal) * slow : Vec3{};
    // The limit keeps a hard landing, with its brief high force, from counting as more mass than
    // the wheel bears.
    float carried = std::clamp(hit.force / weight, 0.f, spring.sprungMass());
    // Takes away half of the sliding speed in one step: 300 kg at 1 m/s with a step of .02 s gives
    // -7500 N, and that over the step is 150 of 300 kg m/s.
    data.holdingForce = Vec2{dot(uphill, hit.sideways), dot(uphill, hit.forward)} + data.localVelocity * (-.5f * carried / step);
}

void VehicleController::Air() {
    // The air does not move with a ferry, so this takes the speed in the world and not the one
    // over the floor. aeroBalance sets where between the axles the forces act.
    Vec3  way = body_->velocity(), at = object()->toWorld({0, body_->centerOfMass().y, lerp(rear_, front_, aeroBalance)});
    float fast = length(way);
    // Drag grows with the square of the speed: an aeroDrag of .5 gives 50 N at 10 m/s and 200 N at
    // 20.
    body_->pushAt(way * (-fast * aeroDrag), at);
    if (wheelsOnGround()) body_->pushAt(object()->up() * (-dot(way, object()->forward()) * fast * aeroDownforce), at);
}

// ---- Stopping, and never being lost ----

void VehicleController::setPaused(bool on) {
    // A single step that was asked for but not yet made is dropped when the pause begins or ends.
    if (paused_ != on) stepPhysicsPending_ = stepVisualsPending_ = false;
    paused_ = on;
}

void VehicleController::SingleStep() {
    // Physics goes first, and onStep waits for it before it shows the result. Asking again before
    // the physics step has run adds nothing.
    if (paused_ && !stepPhysicsPending_) stepPhysicsPending_ = stepVisualsPending_ = true;
}

void VehicleController::StopVehicle() {
    body_->setVelocity({});
    body_->setAngularVelocity({});
}

void VehicleController::ResetVehicle() {
    constexpr float lift = 1.6f;
    // Keeps the heading and drops pitch and roll. The lift gives the car room to turn over before
    // it falls onto its wheels.
    object()->setPose(object()->position() + Up * lift, Quat::angles(0, object()->angles().y, 0));
    StopVehicle();
}

void VehicleController::BreakDown() {
    constexpr float smoulders = 20;
    // A second call ends here, so a wreck has one timer for going home and not several.
    if (std::exchange(BrokenFlag, true)) return;
    // A car that was wrecked before anybody drove it may have no home yet, and GoHome does nothing
    // without one.
    if (!home_) home_ = {object()->position(), object()->rotation()};
    later("GoHome", smoulders);
}

/// Nothing is lost for good, and nobody sees it vanish.
void VehicleController::GoHome() {
    constexpr float sight = 40, again = 5;
    auto town = TownPlayer::here();
    if (!BrokenFlag || !home_) return;
    // With the player within 40 metres it tries again every 5 seconds until he has gone.
    if (town && distance(town->cPos, object()->position()) < sight) return later("GoHome", again);
    body_->setKinematic(true);
    setEnabled(false);
    object()->setPose(home_->at, home_->turn);
    // Forgets the water it may have sunk in. The car stands parked at home until TakeWheel wakes
    // it.
    water_ = {};
    BrokenFlag = false;
    object()->send("Repair");
}

void VehicleController::onTriggerEnter(const Contact& zone) {
    static const int water = layerNamed("Water");
    // Nothing clears this when the car leaves the water, so those who use water_ must also ask
    // whether it holds the point in question.
    if (zone.other && zone.other->object()->layer() == water) water_ = zone.other;
}

/// Held by its brakes and all but still, it stands: no car creeps down a slope.
void VehicleController::UpdateWheelSleep() {
    constexpr double shaken = .2;              // seconds after a hard hit
    // Otherwise a braked car would lose at once the push that the blow gave it.
    if (Time::now() - lastStrongHit_ < shaken) return;
    bool rests = std::all_of(data_.begin(), data_.end(), [&](auto& wheel) {
        // The exact comparison is meant: the forces are equal when the tyre gives just the holding
        // force, and differ as soon as it gives another.
        return wheel.isBraking && length(wheel.localVelocity) < sleepVelocity && wheel.tireForce == wheel.holdingForce;
    });
    if (!rests || !wheelsOnGround() || length(body_->angularVelocity()) > sleepVelocity) return;
    // It takes on the floor's speed, not zero, so a braked car rides along on a ferry.
    body_->setVelocity(FloorVelocity());
    body_->setAngularVelocity({});
}

/// A parked car is part of the street: nobody pushes it about, and it costs nothing.
void VehicleController::ComeToRest() {
    constexpr float quiet = .15f, patience = .5f;
    bool moves = length(body_->velocity()) > quiet || length(body_->angularVelocity()) > quiet;
    // A floating car counts as carried while its water holds it. One that hangs in the air for a
    // moment does not, so it is not frozen there.
    bool carried = wheelsOnGround() || (isUkiwa && water_ && water_->holds(object()->position()));
    // Any movement starts the half second anew. Speeds are those in the world, so a car on a
    // moving ferry goes on waiting.
    still_ = moves || !carried ? 0 : still_ + Time::step();
    if (still_ < patience) return;
    parks_ = false;
    body_->setKinematic(true);
    setEnabled(false);
}

/// Whoever lies on the roof is put back on the wheels, whoever fell out of the town onto the last street.
void VehicleController::StayInTheWorld() {
    constexpr float depth = -10, sky = 300, patience = 2;
    Vec3 at = object()->position();
    constexpr float engine = .5f;              // metres above the ground: wading is fine
    // Tests a point .5 m above the car's origin. BreakDown sets BrokenFlag, so this happens once
    // for each wreck.
    if (water_ && !isUkiwa && !BrokenFlag && water_->holds(at + Up * engine)) {
        constexpr float all = 100'000;
        BreakDown();
        if (auto health = object()->get<Health>()) health->Damage(all, at, {});
    }
    bool upright = object()->up().y > .5f;
    // Written as a negation because comparisons with NaN are false: a broken height is caught as
    // well as one out of range.
    if (!(at.y > depth && at.y < sky) || !std::isfinite(at.x + at.z)) {
        if (!std::isfinite(at.x + at.y + at.z)) logError("IsNAN " + name());
        object()->setPose(lastGoodAt_ + Up * .5f, Quat::angles(0, lastGoodYaw_, 0));
        return StopVehicle();
    }
    // Remembered only with all wheels down and the car upright, so the place it returns to was one
    // where it could stand.
    if (upright && wheelsOnGround() == static_cast<int>(wheels.size())) {
        lastGoodAt_ = at;
        lastGoodYaw_ = object()->angles().y;
    }
    // Upright means tilted by less than 60 degrees. A car still sliding on its roof faster than 1
    // m/s is left alone, and the two seconds begin when it slows down.
    overturned_ = upright || length(body_->velocity()) > 1 ? 0 : overturned_ + Time::step();
    if (overturned_ < patience) return;
    overturned_ = 0;
    ResetVehicle();
}

Vec3 VehicleController::RaycastOthers(Vec3 origin, Vec3 end, uint32_t mask) const {
    RayHit hit;
    // With nothing in the way this gives the end point itself, and the ball below likewise gives
    // the full distance.
    return Physics::ray(origin, normalised(end - origin), &hit, distance(origin, end), mask, Triggers::Ignore, object()) ? hit.point : end;
}

float VehicleController::SphereRaycastOthers(Vec3 origin, Vec3 direction, float radius, float distance, uint32_t mask) const {
    RayHit hit;
    return Physics::sphere(origin, radius, direction, &hit, distance, mask, Triggers::Ignore, object()) ? hit.distance : distance;
}

// ---- What is seen ----

void VehicleController::onStep() {
    constexpr float turns = 2.6f;              // of the steering wheel for each of the wheels': no hand lets go
    // In a pause it waits until the pending physics step is done, then shows that one result.
    if (paused_ && (stepPhysicsPending_ || !std::exchange(stepVisualsPending_, false))) return;
    // True when there is nothing to do here. OnFixedUpdate with Accurate is still drawn in each
    // frame, as that mode measures the hang afresh.
    bool shown = wheelUpdateRate == UpdateRate::Disabled || (wheelUpdateRate == UpdateRate::OnFixedUpdate && wheelPositionMode == PositionMode::Fast);
    if (!shown) ShowWheels(paused_ ? Time::physicsStep() : Time::step());
    if (SteeringWheel) SteeringWheel->setLocalAngles({SteeringWheel->localAngles().x, 0, -steerAngle * turns});
    // A call without speed takes the fading branch. Contacts raise the scrape again while they
    // last.
    ProcessDrag({}, {}, scrape_.hard);
}

void VehicleController::ShowWheels(float seconds) {
    // Unseen wheels are skipped altogether, so their spin goes on from the old angle when they
    // come into view.
    if (visibility_ && !visibility_->isRendered) return;
    for (size_t i = 0; i < wheels.size(); i++) ShowWheel(wheels[i], data_[i], seconds);
}

void VehicleController::ShowWheel(const Wheel& wheel, WheelData& data, float seconds) {
    constexpr float flat = .05f;               // share of their radius that tyres are pressed in
    auto &seen = wheel.wheelTransform, &caliper = wheel.caliperTransform;
    bool there = wheel.wheelCollider->active() && wheel.wheelCollider->enabled();
    show(seen, there);
    show(caliper, there);
    if (!there) return;
    float turned = degrees(data.angularVelocity) * seconds;
    // Wrapping at a full turn keeps the number small, so long drives do not cost precision.
    data.angularPosition = std::fmod(data.angularPosition + (invertVisualWheelSpinDirection ? -turned : turned), 360.f);
    auto& place = *wheel.wheelCollider->object();
    bool  anew = wheelPositionMode == PositionMode::Accurate;
    // Fast mode works from the last physics step: a Travel of .2 that is pressed in by .25 hangs
    // .15 m.
    float hangs = anew ? wheel.wheelCollider->hangsNow() : wheel.wheelCollider->Travel * (1 - data.suspensionCompression);
    // Given in the space of the collider's parent, so visible wheels and calipers must hang in
    // that same space. The extra 5% of the radius sinks the tyre slightly into the ground.
    Vec3  middle = place.localPosition() - Up * (hangs + wheel.wheelCollider->Radius * flat);
    Quat  steered = Quat::angles(0, data.steerAngle, 0), rolled = Quat::angles(data.angularPosition, 0, 0);
    if (caliper) caliper->setLocalPose(middle, steered);
    // A wheel under its caliper inherits place and steering and only rolls. One beside it gets
    // both, with the roll applied first so that it spins about its steered axle.
    if (seen && data.isWheelChildOfCaliper) seen->setLocalRotation(rolled);
    else if (seen) seen->setLocalPose(middle, steered * rolled);
}

// ---- Bumps ----

void VehicleController::onCollisionEnter(const Contact& contact) {
    constexpr float strong = 4;
    if (contact.speed() > strong) lastStrongHit_ = Time::now();
    ProcessContacts(contact, true);
}
void VehicleController::onCollisionStay(const Contact& contact) { ProcessContacts(contact, false); }

void VehicleController::ProcessContacts(const Contact& contact, bool isNew) {
    bool parked = !enabled() || !body_ || body_->isKinematic();
    // A parked car heeds only a new blow from another vehicle. The empty test also protects
    // points[0] below.
    if (contact.points.empty() || (parked && (!isNew || !contact.otherObject || !contact.otherObject->get<VehicleController>()))) return;
    if (!body_) body_ = object()->get<Body>();
    bool hard = !contact.other || !GroundMaterialManager::isSoft(groundBelow(*contact.other->object(), contact.points[0].at));
    Hit  drags;
    int  dragging = 0;
    for (auto& point : contact.points) {
        Vec3  slides = body_->velocityAt(point.at) - (contact.otherBody ? contact.otherBody->velocityAt(point.at) : Vec3{});
        // Negative means moving into the surface. A new contact uses the speed of the meeting, a
        // lasting one the present sliding at that point.
        float into = dot(isNew ? -contact.relativeVelocity : slides, point.normal);
        // With a threshold of .6, a lasting contact at -.1 scrapes and one at -1 is a hit. A new
        // contact faster than impactMinSpeed is a hit even at a grazing angle.
        if (into < -impactThreeshold || (isNew && contact.speed() > impactMinSpeed)) {
            // Kept in the car's own space, because the car moves on before the report. Place and
            // velocity are averaged later, while the speed keeps the hardest blow.
            sum_.at += object()->toLocal(point.at);
            sum_.velocity += object()->rotation().inverse() * -contact.relativeVelocity;
            sum_.speed = std::max(sum_.speed, -into);
            sum_.hard = hard;
            hits_++;
        } else if (into < impactThreeshold) {
            drags.at += object()->toLocal(point.at);
            drags.velocity += object()->rotation().inverse() * slides;
            dragging++;
        }
    }
    if (dragging) ProcessDrag(drags.at / static_cast<float>(dragging), drags.velocity / static_cast<float>(dragging), hard);
    if (parked) ReportImpact();                // nobody steps it, but it has its dents
}

/// Follows what scrapes, and fades when nothing does any more.
void VehicleController::ProcessDrag(Vec3 at, Vec3 velocity, bool hard) {
    constexpr float scrapes = .001f, moves = 10, grows = 20, fades = 10;   // a second
    float seconds = Time::step();
    if (dot(velocity, velocity) > scrapes) {
        // The mark moves half as fast as its strength grows: in a .02 s step it covers .2 of the
        // gap and the strength .4, so 0 towards 5 m/s gives 2, then 3.2.
        scrape_.at = lerp(scrape_.at, at, moves * seconds);
        scrape_.velocity = lerp(scrape_.velocity, velocity, grows * seconds);
        scrape_.hard = hard;
    } else scrape_.velocity = lerp(scrape_.velocity, {}, fades * seconds);
}

void VehicleController::ReportImpact() {
    // Blows that come too soon stay in the sum and are told with the next report.
    if (!hits_ || Time::now() < nextImpact_) return;
    float count = static_cast<float>(std::exchange(hits_, 0));
    impact_ = {sum_.at / count, sum_.velocity / count, sum_.speed, sum_.hard};
    sum_ = {};
    // With .2 and .4 the next report is possible after .12 to .28 s. The result is stored and the
    // sum cleared before the event is raised, so listeners find the new blow in lastImpact.
    nextImpact_ = Time::now() + impactInterval * (1 + Chance::range(-impactIntervalRandom, impactIntervalRandom));
    object()->events().raise("OnVehicleImpact", {impact_.speed});
}
