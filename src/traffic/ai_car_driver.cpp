#include "traffic/ai_car_driver.hpp"

#include "effects/particle_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/street_traffic_light.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"

static const Register<AICarDriver> type("AICarDriver", [](Fields<AICarDriver>& it) {
    it.field("maxSpeed", &AICarDriver::maxSpeed);
    it.field("maxReverseSpeed", &AICarDriver::maxReverseSpeed);
    it.field("brakeSenstivity", &AICarDriver::brakeSenstivity);
    it.field("speedRelativeSteer", &AICarDriver::speedRelativeSteer);
    it.field("steerStabilityThreshold", &AICarDriver::steerStabilityThreshold);
    it.field("mistakes", &AICarDriver::mistakes);
    it.field("keepsOff", &AICarDriver::keepsOff);
    it.stepOrder(-1);                          // after the player's hands, before the car's own step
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
    if (car_ && car_->enabled() && !controlledByPlayer) car_->LeaveRolling();
}

/// Sparks fly where it scrapes along something.
void AICarDriver::onCollisionEnter(const Contact& hit) {
    constexpr float hard = 2;                  // metres a second
    auto effects = ParticleManager::Instance;
    if (!effects || hit.speed() < hard) return;
    for (auto& point : hit.points) effects->MakeParticle(point.at, {}, ParticleKind::SparkSmoke1);
}

void AICarDriver::onTriggerStay(const Contact& zone) {
    if (auto slow = zone.other ? zone.other->object()->get<LimitedSpeedZone>() : nullptr) zoneMaxSpeed_ = slow->maxSpeed;
}
void AICarDriver::onTriggerLeave(const Contact& zone) {
    if (zone.other && zone.other->object()->get<LimitedSpeedZone>()) zoneMaxSpeed_ = 1000;
}

/// Metres a second at which it still gets round: the farther aside its aim, the slower.
float AICarDriver::Limit(float aside) const {
    constexpr float turns = 25;                // km/h round a corner
    return std::min({lerp(maxSpeed, turns, inverseLerp(5, 50, std::abs(aside))), bendSpeed, zoneMaxSpeed_}) / 3.6f;
}

/// Nobody drives on into a wall, nor into somebody.
void AICarDriver::LookAhead() {
    constexpr float brakes = 5, wide = .7f;            // metres a second squared; metres
    float gap = dodges_ > 0 ? .4f : 1.5f;              // in a narrow street one turns round by inches
    constexpr int   every = 5;
    static const uint32_t solid = QueryLayers & ~layerMask({"Ground", "Road", "Plants", "AICollisionIgnored"});
    looks_ = every;
    float far = car_->speed * car_->speed / 2 / brakes + 6, nose = 2;
    Vec3  ahead = Quat::angles(0, car_->steerAngle / 2, 0) * Forward;
    RayHit hit;
    bool   blocked = Physics::sphere(object()->position() + Up * 1.2f, wide, object()->rotation() * ahead, &hit, far, solid, Triggers::Ignore, object());
    float  room = blocked ? std::max(hit.distance + wide - nose - gap, 0.f) : far;
    Vec3   its = blocked && hit.body ? hit.body->velocity() : Vec3{};
    mostForWay_ = blocked ? std::sqrt(2 * brakes * room) + std::max(dot(its, object()->forward()), 0.f) : 1000;
}

void AICarDriver::onPhysicsStep() {
    constexpr float backFor = 2, dodgeFor = 2, tryFor = 1;             // seconds
    if (!car_ || !agent_) return;
    if (auto hands = object()->get<VehicleStandardInput>(); controlledByPlayer || (hands && hands->enabled() && hands->stops)) return;
    car_->throttleInput = car_->handbrakeInput = 0;
    car_->brakeInput = 1;
    if (!agent_->target) return;
    constexpr float again = 4;                         // metres more before it follows anew
    waits_ = keepsOff > 0 && distance(agent_->target->position(), object()->position()) < keepsOff + (waits_ ? again : std::max(car_->speed, 0.f) * .6f);
    if (waits_) return agent_->Rest();
    Vec3  aim = object()->rotation().inverse() * agent_->SteerVector();
    float aside = degrees(std::atan2(aim.x, aim.z));
    constexpr float behindIt = 120;            // whoever has to turn round does not change its mind on the way
    if (std::abs(aside) < behindIt) round_ = aside < 0 ? -1.f : 1.f;
    else aside = round_ * std::abs(aside);
    if (agent_->isReversing() && backs_ <= 0 && dodges_ < dodgeFor - tryFor) {     // else it would push against a wall behind it for ever
        constexpr float athwart = 60;
        turnsRound_ = std::abs(aside) > athwart;
        if (turnsRound_) side_ = round_;               // back with the wheels one way, on with them the other way
        if (++tries_ % 4 == 0) side_ = -side_;          // that side does not help
        backs_ = backFor;
        dodges_ = dodgeFor;
    }
    constexpr float ahead = 35;
    if (turnsRound_ && std::abs(aside) < ahead) {
        turnsRound_ = false;
        backs_ = dodges_ = 0;
    }
    if (backs_ > 0) {
        backs_ -= Time::step();
        car_->brakeInput = car_->speed > 1 ? 1 : 0;
        car_->throttleInput = car_->speed > 1 || -car_->speed * 3.6f > maxReverseSpeed ? 0 : -.7f;
        car_->steerInput = -side_;
        return;
    }
    if (dodges_ > 0) {
        dodges_ -= Time::step();
        aside = side_ * std::max(std::abs(aside), 45.f);
    }
    float turn = aside / car_->maxSteerAngle;
    constexpr float grip = 9, wheelbase = 2.8f, least = .08f;          // metres a second squared, metres, of the lock
    float holds = degrees(std::atan(grip * wheelbase / std::max(car_->speed * car_->speed, 1.f))) / car_->maxSteerAngle;
    float most = speedRelativeSteer ? std::clamp(holds, least, 1.f) : 1;
    car_->steerInput = std::abs(turn) < steerStabilityThreshold ? 0 : std::clamp(turn, -most, most);
    bool  behind = std::abs(aside) > (1 - brakeSenstivity) * 90 + 90 && agent_->SomethingDetected() && car_->speed > 3;
    constexpr float dreams = 1.2f, overdoes = 1.5f;    // seconds; times its safe speed
    if (mistakes > 0 && (lapse_ -= Time::step()) < -dreams) lapse_ = Chance::range(4.f, 16.f) / mistakes;
    if (--looks_ <= 0) LookAhead();
    float more = std::min(Limit(aside) * (lapse_ < 0 ? overdoes : 1), mostForWay_) - car_->speed;
    car_->throttleInput = behind ? 0 : clamp01(more / 2);
    car_->brakeInput = behind ? 1 : clamp01((-more - .5f) / 5);
}
