#include "vehicles/vehicle_standard_input.hpp"

#include "platform/object.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "vehicles/handling.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<VehicleStandardInput> type("VehicleStandardInput", [](Fields<VehicleStandardInput>& it) {
    it.field("target", &VehicleStandardInput::target);
    it.field("steerRate", &VehicleStandardInput::steerRate);
    it.field("steerBackRate", &VehicleStandardInput::steerBackRate);
    it.stepOrder(-1);                          // the car's own step uses what it says
});

void VehicleStandardInput::onEnable() {
    if (!target) target = object()->get<VehicleController>();
    steer_ = firmness_ = 0;
    stops = resetRequested_ = false;
}

/// A key that goes down between two physics steps counts too.
void VehicleStandardInput::onStep() { resetRequested_ |= TouchControls::pressed("ResetVehicle"); }

bool VehicleStandardInput::wantsToGoOn() const {
    constexpr float touched = .1f;
    return std::abs(TouchControls::axis("Vertical")) > touched || TouchControls::axis("Fire2") > touched;
}

/// One pedal goes on, the other stops the car and then drives it back.
void VehicleStandardInput::onPhysicsStep() {
    constexpr float rolls = .3f, touched = .1f, toFullThrottle = .2f;      // seconds
    if (!target) return;
    auto& car = *target;
    // A key is all or nothing, hands at a wheel are not.
    float wanted = std::clamp(TouchControls::axis("Horizontal"), -1.f, 1.f);
    bool  back = std::abs(wanted) < std::abs(steer_) || wanted * steer_ < 0;
    car.steerInput = steer_ = moveTowards(steer_, wanted, (back ? steerBackRate : steerRate) * Time::step());

    float both = TouchControls::axis("Vertical");
    float on = std::max(clamp01(both), clamp01(TouchControls::axis("Fire2"))), off = std::max(clamp01(-both), clamp01(TouchControls::axis("Fire3")));
    car.handbrakeInput = clamp01(TouchControls::axis("Handbrake"));
    if (std::max(on, off) > 0) firmness_ = std::min(firmness_ + Time::step() / toFullThrottle, 1.f);
    on *= firmness_;
    if (stops) {
        car.throttleInput = 0;
        car.brakeInput = 1;
    } else if (car.speed > rolls) {
        car.throttleInput = on;
        car.brakeInput = off;
    } else if (off > touched) {
        car.throttleInput = -off * firmness_;
        car.brakeInput = 0;
    } else {
        bool rollsBack = car.speed < -rolls;
        car.throttleInput = rollsBack ? 0 : on;
        car.brakeInput = rollsBack ? on : on > touched ? 0 : .3f;      // it does not creep
    }
    if (std::exchange(resetRequested_, false)) car.ResetVehicle();
    if (Time::real() - tuned_ < 1) return;
    tuned_ = Time::real();
    Handling::refresh(*object(), car.handling);
}
