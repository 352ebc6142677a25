#include "traffic/ai_car_driver.hpp"

#include "effects/particle_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/at_the_wheel.hpp"
#include "traffic/street_traffic_light.hpp"
#include "vehicles/vehicle_controller.hpp"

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
    if (car_) car_->TakeWheel(*this);
}

void AICarDriver::onDisable() {
    if (car_) car_->LetGoOfWheel(*this);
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

// ---- How fast ----

/// Metres a second at which it still gets round: the farther aside its aim, the slower.
float AICarDriver::Limit(float aside) const {
    constexpr float turns = 25;                // km/h round a corner
    return std::min({lerp(maxSpeed, turns * bold * bold, inverseLerp(5, 50, std::abs(aside))), bendSpeed * bold, zoneMaxSpeed_}) / 3.6f;
}

/// Nobody drives on into a wall, nor into somebody. Whom it has to stop it touches, gently.
void AICarDriver::LookAhead() {
    constexpr float brakes = 5, nudge = 2.5f;          // metres a second squared; a second faster
    constexpr int   every = 5;
    constexpr float atNose = .6f;                      // with the wheels turned one does not get past that either
    float gap = dodges_ > 0 ? .4f : 1.5f;              // in a narrow street one turns round by inches
    looks_ = every;
    AtTheWheel wheel(*car_);
    auto mayTouch = [&](const AtTheWheel::Room& room) { return rams && room.before && room.before->isBelow(rams.get()); };
    Vec3 way = object()->rotation() * (Quat::angles(0, car_->steerAngle / 2, 0) * Forward);
    auto room = wheel.RoomAlong(way, car_->speed * car_->speed / 2 / brakes + 6), nose = wheel.RoomAlong(object()->forward(), 1);
    if (!room.before) mostForWay_ = 1000;
    else if (mayTouch(room)) mostForWay_ = AtTheWheel::SpeedToStopWithin(room.metres, brakes) + std::max(room.itsSpeed, 0.f) + nudge;
    else mostForWay_ = AtTheWheel::SpeedToStopWithin(room.metres - gap, brakes) + std::max(room.itsSpeed, 0.f);
    if (nose.metres < atNose && !mayTouch(nose)) mostForWay_ = 0;
}

/// Now and then it dreams, and is too fast for what comes.
bool AICarDriver::Errs() {
    constexpr float dreams = 1.2f;                     // seconds
    if (mistakes > 0 && (lapse_ -= Time::step()) < -dreams) lapse_ = Chance::range(4.f, 16.f) / mistakes;
    return lapse_ < 0;
}

void AICarDriver::HoldPace(float aside) {
    constexpr float overdoes = 1.5f, rolls = 3;        // times its safe speed; metres a second
    if (--looks_ <= 0) LookAhead();
    bool behind = std::abs(aside) > (1 - brakeSenstivity) * 90 + 90 && agent_->SomethingDetected() && car_->speed > rolls;
    float safe = Limit(aside) * (Errs() ? overdoes : 1);
    AtTheWheel(*car_).Hold(behind ? 0 : std::min(safe, mostForWay_));
}

// ---- Where to ----

/// Degrees to the right. Whoever has to turn round does not change its mind on the way.
float AICarDriver::Aside() {
    constexpr float behindIt = 120;
    Vec3  aim = object()->rotation().inverse() * agent_->SteerVector();
    float aside = degrees(std::atan2(aim.x, aim.z));
    if (std::abs(aside) >= behindIt) return round_ * std::abs(aside);
    round_ = aside < 0 ? -1.f : 1.f;
    return aside;
}

void AICarDriver::Steer(float aside) const {
    constexpr float grip = 9, wheelbase = 2.8f, least = .08f;          // metres a second squared, metres, of the lock
    float holds = degrees(std::atan(grip * wheelbase / std::max(car_->speed * car_->speed, 1.f))) / car_->maxSteerAngle;
    bool  straight = std::abs(aside) < steerStabilityThreshold * car_->maxSteerAngle;
    AtTheWheel(*car_).TurnBy(straight ? 0 : aside, speedRelativeSteer ? std::clamp(holds, least, 1.f) : 1);
}

bool AICarDriver::WaitsBesideTarget() {
    constexpr float again = 4, reacts = .6f;           // metres more before it follows anew; seconds
    waits_ = keepsOff > 0 && distance(agent_->target->position(), object()->position()) < keepsOff + (waits_ ? again : std::max(car_->speed, 0.f) * reacts);
    if (waits_) agent_->Rest();
    return waits_;
}

// ---- Stuck ----

/// Back with the wheels one way, on with them the other way, until it sees where it wants to go.
void AICarDriver::LookForAWayOut(float aside) {
    constexpr float backFor = 2, dodgeFor = 2, tryFor = 1;             // seconds
    constexpr float athwart = 60, ahead = 35;          // degrees
    constexpr float creeps = .5f;                      // metres a second
    bool atWall = turnsRound_ && dodges_ < dodgeFor && mostForWay_ < creeps && car_->speed < creeps;
    bool stuck = agent_->isReversing() && dodges_ < dodgeFor - tryFor;
    if (backs_ <= 0 && (atWall || stuck)) {
        turnsRound_ = std::abs(aside) > athwart || atWall;
        if (turnsRound_) side_ = round_;
        if (!atWall && ++tries_ % 4 == 0) side_ = -side_;              // that side does not help
        backs_ = backFor;
        dodges_ = dodgeFor;
    }
    if (!turnsRound_ || std::abs(aside) >= ahead) return;
    turnsRound_ = false;
    backs_ = dodges_ = 0;
}

void AICarDriver::BackUp() {
    backs_ -= Time::step();
    if (!AtTheWheel(*car_).BackUp(maxReverseSpeed / 3.6f, -side_)) backs_ = 0;
    looks_ = 0;
    mostForWay_ = 1000;                                // it has not looked yet
}

float AICarDriver::GoRound(float aside) {
    constexpr float least = 45;                        // degrees
    dodges_ -= Time::step();
    return side_ * std::max(std::abs(aside), least);
}

void AICarDriver::onPhysicsStep() {
    if (!car_ || !agent_ || !car_->isDrivenBy(*this)) return;
    car_->handbrakeInput = 0;
    if (!agent_->target || WaitsBesideTarget()) return AtTheWheel(*car_).Hold(0);
    float aside = Aside();
    LookForAWayOut(aside);
    if (backs_ > 0) return BackUp();
    if (dodges_ > 0) aside = GoRound(aside);
    Steer(aside);
    HoldPace(aside);
}
