/*
 * Reads the player's axes and keys and writes throttle, brake, steering and handbrake into the
 * target car. onStep only notes the reset key; the rest happens in onPhysicsStep, which does
 * nothing unless the car says it is driven by this component. That is why onEnable and Stop take
 * the wheel first. There the steering is eased towards the axis, then Press shares out the pedals,
 * and only after that are throttle and handbrake adjusted.
 */
#include "vehicles/vehicle_standard_input.hpp"

#include "platform/object.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "vehicles/handling.hpp"
#include "vehicles/vehicle_controller.hpp"

using Axes = VehicleStandardInput::ThrottleBrakeAxes;
static const RegisterEnum<Axes> axes({{"SingleAxis", Axes::SingleAxis}, {"SeparateAxes", Axes::SeparateAxes}, {"Both", Axes::Both}});
static const Register<VehicleStandardInput> type("VehicleStandardInput", [](Fields<VehicleStandardInput>& it) {
    using I = VehicleStandardInput;
    it.field("target", &I::target);
    it.field("continuousForwardAndReverse", &I::continuousForwardAndReverse);
    it.field("throttleAndBrakeInput", &I::throttleAndBrakeInput);
    it.field("steerAxis", &I::steerAxis);
    it.field("throttleAndBrakeAxis", &I::throttleAndBrakeAxis);
    it.field("throttleAxis", &I::throttleAxis);
    it.field("brakeAxis", &I::brakeAxis);
    it.field("handbrakeAxis", &I::handbrakeAxis);
    it.field("resetVehicleKey", &I::resetVehicleKey);
    it.field("reverseKey", &I::reverseKey);
    it.field("steerRate", &I::steerRate);
    it.field("steerBackRate", &I::steerBackRate);
    it.field("gentle", &I::gentle);
    it.stepOrder(-2);                          // whoever helps, and the car's own step, use what it says
});

constexpr float Touched = .1f, Rolls = .1f;    // of a pedal; metres a second

// Steering, firmness and both requests start from nothing, so that none of the last drive carries
// over into this one.
void VehicleStandardInput::onEnable() {
    if (!target) target = object()->get<VehicleController>();
    steer_ = firmness_ = 0;
    stops_ = resetRequested_ = false;
    if (target) target->TakeWheel(*this);
}

void VehicleStandardInput::onDisable() {
    if (target) target->LetGoOfWheel(*this);
}

// Stop(false) only releases the brake; it does not give the wheel back to whoever had it.
void VehicleStandardInput::Stop(bool on) {
    stops_ = on;
    if (on && target) target->TakeWheel(*this);
}

/// A key that goes down between two physics steps counts too.
void VehicleStandardInput::onStep() { resetRequested_ |= TouchControls::pressed(resetVehicleKey); }

// A single axis is split by its sign: -.6 is .6 of reverse and no forward. A pair that is not in
// use stays at zero and so loses the comparison.
VehicleStandardInput::Pedals VehicleStandardInput::pedals() const {
    Pedals one, two;
    if (throttleAndBrakeInput != Axes::SeparateAxes) one = {clamp01(TouchControls::axis(throttleAndBrakeAxis)), clamp01(-TouchControls::axis(throttleAndBrakeAxis))};
    if (throttleAndBrakeInput != Axes::SingleAxis) two = {clamp01(TouchControls::axis(throttleAxis)), clamp01(TouchControls::axis(brakeAxis))};
    return {std::max(one.forward, two.forward), std::max(one.reverse, two.reverse)};
}

bool VehicleStandardInput::wantsToGoOn() const {
    auto [forward, reverse] = pedals();
    return forward > Touched || reverse > Touched;
}

// Stopping goes before any pedal. In continuous mode the reverse pedal brakes above .1 m/s and
// drives backwards below it. The forward pedal brakes while the car backs faster than .1 m/s, and
// only then becomes throttle. At a standstill reverse wins if both are pressed.
void VehicleStandardInput::Press(VehicleController& car, Pedals pedals) const {
    auto [forward, reverse] = pedals;
    bool back = TouchControls::held(reverseKey);
    car.throttleInput = car.brakeInput = 0;
    if (stops_) car.brakeInput = 1;
    else if (!continuousForwardAndReverse) {
        car.throttleInput = back ? -reverse : forward;
        car.brakeInput = back ? 0 : reverse;
    } else if (car.speed > Rolls) {
        car.throttleInput = forward;
        car.brakeInput = reverse;
    } else if (reverse > Touched) car.throttleInput = -reverse;
    else if (forward > Touched) (car.speed < -Rolls ? car.brakeInput : car.throttleInput) = forward;
}

/// Of the lock: at speed tyres hold only a little of it.
static float ShareThatHolds(const VehicleController& car) {
    constexpr float grip = 9, wheelbase = 2.8f;        // metres a second squared, metres
    // A curve of radius v²/grip needs a wheel angle of atan(wheelbase / radius). At 20 m/s that is
    // atan(25.2 / 400), about 3.6 degrees, or a tenth of a 36 degree lock. The lower bound of 1
    // keeps a standing car from dividing by zero.
    return std::min(degrees(std::atan(grip * wheelbase / std::max(car.speed * car.speed, 1.f))) / car.maxSteerAngle, 1.f);
}

/// Sliding they need more. A key is all or nothing, hands at a wheel are not: they take as long to that share as to the full lock
/// when it creeps.
static float ShareThatTurns(const VehicleController& car) { return std::min(ShareThatHolds(car) + std::abs(car.speedAngle) / car.maxSteerAngle, 1.f); }

void VehicleStandardInput::onPhysicsStep() {
    constexpr float parks = .3f, toFullThrottle = .2f;                     // of the handbrake; seconds
    if (!target || !target->isDrivenBy(*this)) return;
    auto& car = *target;
    float wanted = std::clamp(TouchControls::axis(steerAxis), -1.f, 1.f) * (gentle ? ShareThatHolds(car) : 1);
    // Towards the middle, or across it, the wheel moves at steerBackRate, which speed does not
    // slow: from full lock it takes .2 s at 5 locks a second.
    bool  back = std::abs(wanted) < std::abs(steer_) || wanted * steer_ < 0;
    car.steerInput = steer_ = moveTowards(steer_, wanted, (back ? steerBackRate : steerRate * ShareThatTurns(car)) * Time::step());

    // Grows only while a pedal is pressed and is not lowered until the next onEnable, so just the
    // first .2 s of pressing are soft. It weakens the throttle, not the brake.
    if (wantsToGoOn()) firmness_ = std::min(firmness_ + Time::step() / toFullThrottle, 1.f);
    Press(car, pedals());
    car.throttleInput *= firmness_;
    car.handbrakeInput = clamp01(TouchControls::axis(handbrakeAxis));
    bool stands = std::abs(car.speed) < car.sleepVelocity && car.throttleInput == 0;
    if (stands) car.handbrakeInput = std::max(car.handbrakeInput, parks);      // it does not creep down a slope

    // Several presses between two physics steps make one reset.
    if (std::exchange(resetRequested_, false)) car.ResetVehicle();
    if (Time::real() - tuned_ < 1) return;
    tuned_ = Time::real();
    Handling::refresh(*object(), car.handling);
}
