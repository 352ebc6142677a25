#include "traffic/lent_car.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"

static const Register<LentCar> type("LentCar", [](Fields<LentCar>& it) {
    it.stepOrder(-1);                                  // after the player's hands, before the car's own step
});

constexpr float Keeps = .8f;                           // of its speed

void LentCar::onStart() {
    car_ = object()->get<VehicleController>();
    hands_ = object()->get<VehicleStandardInput>();
    body_ = object()->get<Body>();
}

void LentCar::onPhysicsStep() {
    touches_ = std::max(touches_ - Time::step(), 0.f);
    if (touches_ <= 0) {
        if (std::exchange(past_, {}) != Vec3{} && car_->throttleInput > 0) body_->setVelocity(object()->forward() * (came_ * Keeps));
        else came_ = car_->speed;
    }
    if (car_->isDrivenBy(*hands_)) KeepToRoad();
}

/// As the race shows it to everybody who takes part.
void LentCar::KeepToRoad() {
    constexpr float bold = 1.05f, firmly = .8f;        // of the speed at which others take a bend; of the pedal
    constexpr float eager = 1, grip = 9, wheelbase = 2.8f;     // a second; metres a second squared, metres
    auto mind = object()->get<AgentController>();
    auto others = object()->get<AICarDriver>();
    if (!mind || !mind->target || !others || car_->speed < 1) return;
    if (car_->speed * 3.6f > others->bendSpeed * bold) {
        car_->throttleInput = 0;
        car_->brakeInput = std::max(car_->brakeInput, firmly);
    }
    Vec3  road = object()->toLocal(mind->target->position());
    float most = grip / car_->speed, turn = std::clamp(std::atan2(road.x, road.z) * eager, -most, most);
    car_->steerInput += degrees(std::atan(turn * wheelbase / car_->speed)) / car_->maxSteerAngle;
}

/// With the nose along a hedge; before a lamp it steps to the side where there is less of it, and goes on. What moves, or lives, is
/// no wall.
void LentCar::SlideAlong(const Contact& hit) {
    constexpr float least = 1, upright = .5f, headOn = .4f;    // metres a second; of a normal; of its way
    constexpr float lasts = .15f, aside = 4;                   // seconds; metres a second
    constexpr float turns = 2, quickest = 1.2f;                // a second; radians a second
    bool stands = !hit.otherBody || hit.otherBody->isKinematic();
    if (!stands || !car_ || !car_->isDrivenBy(*hands_) || car_->throttleInput <= 0 || hit.points.empty()) return;
    auto& [at, normal] = hit.points[0];
    Vec3  ahead = normalised(flat(object()->forward())), right = object()->right(), along = cross(Up, normalised(flat(normal)));
    if (std::abs(normal.y) > upright || dot(normal, ahead) > 0) return;
    if (dot(along, ahead) < 0) along = -along;
    if (touches_ <= 0 && dot(along, ahead) < headOn) past_ = object()->toLocal(at).x > 0 ? -right : right;
    touches_ = lasts;
    came_ = std::max(came_ * (1 - (1 - Keeps) * Time::step()), least);         // also whoever stood there already
    Vec3 way = past_ == Vec3{} ? ahead * (came_ * Keeps) + along * aside : past_ * aside;
    body_->setVelocity({way.x, body_->velocity().y, way.z});
    body_->setAngularVelocity({0, past_ == Vec3{} ? std::clamp(dot(along, right) * turns, -quickest, quickest) : 0, 0});
}
