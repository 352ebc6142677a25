#include "traffic/ai_car_driver.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/street_traffic_light.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<AICarDriver> type("AICarDriver", [](Fields<AICarDriver>& it) {
    it.field("maxSpeed", &AICarDriver::maxSpeed);
    it.field("maxReverseSpeed", &AICarDriver::maxReverseSpeed);
    it.field("brakeSenstivity", &AICarDriver::brakeSenstivity);
    it.field("mistakes", &AICarDriver::mistakes);
    it.field("keepsOff", &AICarDriver::keepsOff);
    it.stepOrder(-2);                          // the car's own step uses what it says
});

void AICarDriver::onWake() {
    agent_ = object()->get<AgentController>();
    car_ = object()->get<VehicleController>();
}

void AICarDriver::onEnable() {
    if (auto body = object()->get<Body>()) body->setKinematic(false);
    if (car_) car_->setEnabled(true);
}

void AICarDriver::onDisable() {
    if (car_ && car_->enabled()) car_->LeaveRolling();
}

bool AICarDriver::IsReversing() const { return agent_ && agent_->isReversing(); }

void AICarDriver::onTriggerEnter(const Contact& zone) {
    if (auto slow = zone.other ? zone.other->object()->get<LimitedSpeedZone>() : nullptr) zoneMaxSpeed_ = slow->maxSpeed;
}
void AICarDriver::onTriggerLeave(const Contact& zone) {
    if (zone.other && zone.other->object()->get<LimitedSpeedZone>()) zoneMaxSpeed_ = 1000;
}

/// Metres a second at which it still gets round: the farther aside its aim, the slower.
float AICarDriver::Limit(float aside) const {
    constexpr float turns = 25;                // km/h round a corner
    float most = std::min(maxSpeed, std::max(zoneMaxSpeed_, 60.f));            // who chases or races heeds signs only so far
    return lerp(most, turns, inverseLerp(5, 50, std::abs(aside))) / 3.6f;
}

void AICarDriver::onPhysicsStep() {
    constexpr float backFor = 1.4f;
    if (!car_ || !agent_) return;
    car_->throttleInput = car_->handbrakeInput = 0;
    car_->brakeInput = 1;
    if (!agent_->target) return;
    if (keepsOff > 0 && distance(agent_->target->position(), object()->position()) < keepsOff + std::max(car_->speed, 0.f) * .6f) return;
    Vec3  aim = object()->rotation().inverse() * agent_->SteerVector();
    float aside = degrees(std::atan2(aim.x, aim.z));
    backs_ = agent_->isReversing() ? backFor : std::max(backs_ - Time::step(), 0.f);
    if (backs_ > 0) {
        car_->brakeInput = car_->speed > 1 ? 1 : 0;
        car_->throttleInput = car_->speed > 1 || -car_->speed * 3.6f > maxReverseSpeed ? 0 : -.7f;
        car_->steerInput = std::clamp(-aside / 40, -1.f, 1.f);
        return;
    }
    car_->steerInput = std::clamp(aside / car_->maxSteerAngle, -1.f, 1.f);
    bool  behind = std::abs(aside) > (1 - brakeSenstivity) * 90 + 90 && agent_->SomethingDetected() && car_->speed > 3;
    constexpr float dreams = 1.2f, overdoes = 1.5f;    // seconds; times its safe speed
    if (mistakes > 0 && (lapse_ -= Time::step()) < -dreams) lapse_ = Chance::range(4.f, 16.f) / mistakes;
    float more = Limit(aside) * (lapse_ < 0 ? overdoes : 1) - car_->speed;
    car_->throttleInput = behind ? 0 : clamp01(more / 2);
    car_->brakeInput = behind ? 1 : clamp01((-more - .5f) / 5);
}
