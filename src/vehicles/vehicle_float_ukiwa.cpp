/*
 * Lifts, drives and steers a car in water from its controller's inputs, once a physics step,
 * unless its body is kinematic or no surface is found. Lift and drive also work while wheels touch
 * the ground; turning and levelling wait until none does.
 */
#include "vehicles/vehicle_float_ukiwa.hpp"

#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "vehicles/footing.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<VehicleFloatUkiwa, FloatUkiwa> type("VehicleFloatUkiwa", [](Fields<VehicleFloatUkiwa>& it) {
    it.field("Speed", &VehicleFloatUkiwa::Speed);
    it.field("TurnSpeed", &VehicleFloatUkiwa::TurnSpeed);
    it.field("Draught", &VehicleFloatUkiwa::Draught);
});

void VehicleFloatUkiwa::onPhysicsStep() {
    constexpr float rolls = .3f, bobs = 3, drifts = 2, pulls = .9f, levels = 2, deepest = 2.5f;
    auto body = object()->get<Body>();
    auto car = object()->get<VehicleController>();
    if (!body || !car || body->isKinematic()) return;
    auto surface = Footing::surfaceOver(object()->position());
    if (!surface) return;
    // At a depth of Draught wet is 1 and the lift below just cancels gravity; deeper it grows, up
    // to 2.5 times that.
    float wet = std::min((*surface - object()->position().y) / Draught, deepest), step = Time::step();
    Vec3  way = body->velocity(), ahead = normalised(flat(object()->forward()));
    float pace = dot(way, ahead), pedal = car->throttleInput - (car->speed > rolls ? car->brakeInput : 0);
    Vec3  aside = flat(way) - ahead * pace;
    body->push(Up * (wet * -Physics::gravity().y), Body::Push::Acceleration);
    body->push((ahead * ((pedal * Speed - pace) * pulls) - aside * drifts - Up * (way.y * bobs)) * std::min(wet, 1.f), Body::Push::Acceleration);
    if (car->wheelsOnGround()) return;

    // Even at rest .4 of the rudder works, all of it from 2 m/s, and it is reversed when backing.
    float rudder = std::clamp(std::abs(pace) / 2, .4f, 1.f) * (pace < -rolls ? -1.f : 1.f);
    turns_ += (car->steerInput * TurnSpeed * rudder - turns_) * clamp01(4 * step);
    body->setAngularVelocity({0, radians(turns_), 0});
    object()->setRotation(slerp(object()->rotation(), Quat::angles(0, object()->angles().y, 0), levels * step));
}
