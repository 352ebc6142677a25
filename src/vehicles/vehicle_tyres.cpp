#include "platform/world.hpp"
#include "vehicles/ground_material.hpp"
#include "vehicles/vehicle_controller.hpp"

// What tyres do: they push as far as they grip, and share that grip between going on and going round.

/// Half and half, each axle takes the full value; towards one axle the other's share goes down to nothing.
static float ramp(float value, float balance, float front) {
    return value * (front * clamp01(2 * balance) + (1 - front) * clamp01(2 * (1 - balance)));
}

static float balanced(float value, float balance, float front) { return value * 2 * (balance * front + (1 - balance) * (1 - front)); }

/// The faster, the weaker; above the top speed the engine holds the car back.
float VehicleController::ComputeDriveForce(float demand, float most) {
    float top = std::max(speed >= 0 ? maxSpeedForward : maxSpeedReverse, .1f), left = 1 - std::abs(speed) / top;
    bool  against = demand * speed < 0;
    if (left > 0) {
        if (!against) most *= forceCurve_(left, forceCurveShape);
        return std::clamp(demand, -most, most);
    }
    float held = std::max(left, -1.f) * most * (speed < 0 ? -1.f : 1.f);
    return against ? std::clamp(held + demand, -most, most) : held;
}

/// At speed the lock narrows, but never below the slide that one steers out of.
void VehicleController::ComputeSteerAngle() {
    constexpr float sideways = 3;              // metres a second that the front may be pushed aside
    float wanted = maxSteerAngle * std::clamp(steerInput, -1.f, 1.f), rolls = inverseLerp(.1f, 3, speed);
    if (float fast = rolls * speed * steeringLimitRatio; steeringLimit && fast > sideways) {
        float most = std::min(maxSteerAngle, std::max(degrees(std::asin(sideways / fast)), std::abs(speedAngle)));
        wanted = std::clamp(wanted, -most, most);
    }
    if (steeringAssist) wanted += inverseLerp(2, 3, std::abs(speedAngle)) * rolls * speedAngle * steeringAssistRatio;
    steerAngle = std::clamp(wanted, -maxSteerAngle, maxSteerAngle);
}

void VehicleController::ComputeTireForces(const Wheel& wheel, WheelData& data) {
    float vx = data.localVelocity.x, vy = data.grounded ? data.localVelocity.y : speed, front = data.positionRatio, radius = wheel.wheelCollider->Radius;

    // What its driver wants of this wheel: to go on, or to stop.
    float throttle = wheel.drive ? throttleInput : 0, ahead = throttle < 0 ? -1.f : 1.f;
    bool  byHand = wheel.handbrake && (handbrakeInput >= brakeInput || !wheel.brake);
    float brake = std::max(wheel.brake ? brakeInput : 0, wheel.handbrake ? handbrakeInput : 0);
    float spins = maxDriveSlip - (ahead * vy < 0 ? vy * ahead : 0), locks = byHand ? maxHandbrakeSlip : maxBrakeSlip, share = 1;
    if ((byHand ? handbrakeMode : brakeMode) == BrakeMode::Ratio) {
        locks = std::abs(vy);
        share = byHand ? maxHandbrakeRatio : maxBrakeRatio;
    }
    float demand = std::abs(throttle) * (rollingResistance + 1) - rollingResistance - brake * (1 - rollingResistance), force;
    data.isBraking = demand < 0;
    data.finalInput = data.isBraking ? -demand : demand * ahead;
    if (data.isBraking) force = maxBrakeForce * ramp(1, brakeBalance, front) * data.finalInput;
    else {
        float most = maxDriveForce * ramp(1, driveBalance, front);
        force = ComputeDriveForce(data.finalInput * most, most);
    }

    // What the ground takes up.
    data.tireSlip = data.tireForce = data.dragForce = data.frictionLimit = {};
    data.combinedTireSlip = data.downforceRatio = 0;
    if (data.grounded) {
        constexpr float holds = .1f;           // metres a second of slip that aids leave to a tyre
        if (tractionControl) spins = lerp(spins, holds, tractionControlRatio);
        if (brakeAssist && brakeInput > handbrakeInput) {
            locks = lerp(locks, holds, brakeAssistRatio);
            share = lerp(share, share * holds, brakeAssistRatio);
        }
        auto  ground = GroundMaterialManager::GetGroundMaterial(data.ground);
        float grip = (ground ? ground->grip : defaultGroundGrip) * tireFriction * balanced(1, tireFrictionBalance, front) * data.downforce;
        Vec2& slip = data.tireSlip = {vx, vy - data.angularVelocity * radius};

        // Whoever pushes while it slides sideways spins or locks at least so much.
        float least = grip > 0 ? std::abs(force * slip.x) / grip : 0;
        least = data.isBraking ? std::clamp(least, 0.f, std::max(std::abs(share * vy), locks)) : std::min(least, spins);
        if (!data.isBraking && force != 0) least = std::max(least, .1f);
        if (least > std::abs(slip.y)) slip.y = slip.y < 0 ? -least : least;
        float whole = length(slip);
        Vec2  limit = data.frictionLimit = whole > 1e-4f ? Vec2{std::abs(slip.x), std::abs(slip.y)} * (grip / whole) : Vec2{grip, grip};

        float most = data.isBraking ? std::min(limit.y, force) : limit.y;
        data.tireForce.x = std::clamp(data.holdingForce.x, -limit.x, limit.x);
        data.tireForce.y = std::clamp(data.isBraking ? data.holdingForce.y : force, -most, most);

        float fast = length(data.localVelocity), soft = ground ? ground->drag : defaultGroundDrag;
        data.dragForce = data.localVelocity * (-.001f * soft * grip * fast);
        data.combinedTireSlip = fast > .01f ? length(Vec2{slip.x * vx / fast, slip.y}) : whole;
        data.downforceRatio = data.downforce * static_cast<float>(wheels.size()) / (body_->mass() * length(Physics::gravity()));
    }

    // What it does not take up makes the wheel spin, or locks it.
    float lost = clamp01((std::abs(force) - std::abs(data.tireForce.y)) / std::max(data.isBraking ? brakeForceToMaxSlip : driveForceToMaxSlip, 1.f));
    float slip = data.isBraking ? -std::clamp(share * lost * vy, -locks, locks) : spins * lost * (force < 0 ? -1.f : 1.f);
    data.angularVelocity = (slip + vy) / radius;
}

/// The higher the sideways push acts, the less the car leans.
void VehicleController::Push(const Wheel& wheel, WheelData& data) {
    if (!data.grounded) return;
    auto& hit = data.hit;
    auto& spring = *wheel.wheelCollider;
    if (data.forceDistance == 0 || !disallowRuntimeChanges)
        data.forceDistance = spring.Radius + body_->centerOfMass().y - spring.object()->localPosition().y + spring.Travel * (1 - spring.TargetPosition);
    Vec3 side = hit.point + object()->up() * (antiRoll * data.forceDistance);
    if (data.steerAngle * data.tireSlip.x < 0) side += object()->forward() * ((front_ - rear_) * (handlingBias - .5f));
    Vec3 along = hit.forward * (data.tireForce.y + data.dragForce.y), across = hit.sideways * (data.tireForce.x + data.dragForce.x);
    body_->pushAt(along, hit.point);
    body_->pushAt(across, side);
    if (auto other = hit.collider->body(); other && !other->isKinematic()) {
        other->pushAt(-along, hit.point);
        other->pushAt(-across, side);
    }
}
