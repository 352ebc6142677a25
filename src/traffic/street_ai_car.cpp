#include "traffic/street_ai_car.hpp"

#include "music/sound_manager.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "traffic/at_the_wheel.hpp"
#include "traffic/dummy_driver.hpp"
#include "traffic/street_ai_car_obstacle_sensor.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "traffic/street_waypoint.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/vehicle_audio.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

static const Register<StreetAICar> type("StreetAICar", [](Fields<StreetAICar>& it) {
    it.field("tracker", &StreetAICar::tracker);
    it.field("obstacleSensor", &StreetAICar::obstacleSensor);
    it.field("maxFullSpeed", &StreetAICar::maxFullSpeed);
    it.field("maxSlowSpeed", &StreetAICar::maxSlowSpeed);
    it.field("maxBlockedTime", &StreetAICar::maxBlockedTime);
    it.handler("DriveOn", &StreetAICar::DriveOn);
    it.stepOrder(-2);                          // the car's own step uses what it says
});

void StreetAICar::onWake() {
    carModel = object()->get<VehicleController>();
    if (!tracker) tracker = object()->add<StreetWaypointTracker>();
    if (!obstacleSensor) obstacleSensor = object()->add<StreetAICarObstacleSensor>();
}

void StreetAICar::onEnable() {
    if (!carModel) return setEnabled(false);
    float front = -1e9f, rear = 1e9f;
    for (auto& wheel : carModel->wheels) {
        float z = object()->toLocal(wheel.wheelCollider->object()->position()).z;
        front = std::max(front, z);
        rear = std::min(rear, z);
    }
    if (front > rear) wheelbase_ = front - rear;
    if (auto hole = object()->get<NavObstacle>()) hole->Carves = false;          // people walk round it, and no way changes
    if (auto hits = object()->get<CarAttack>()) hits->ON = true;       // the player may have left it
    carModel->TakeWheel(*this);
    blocked_ = tried_ = backs_ = 0;
    round_.reset();
    if (driver_) driver_->setActive(true);
    StreetAITrafficManager::join(this, true);
}

void StreetAICar::onDisable() {
    StreetAITrafficManager::join(this, false);
    if (driver_) driver_->setActive(false);
    if (auto hole = object()->get<NavObstacle>()) hole->Carves = true;
    if (carModel) carModel->LetGoOfWheel(*this);
    if (auto engine = object()->get<VehicleAudio>()) engine->setEnabled(false);
}

void StreetAICar::SeatDriver(int looksLike) {
    if (!driver_) driver_ = seatDummy(*object(), looksLike);
}

void StreetAICar::JumpOut(const std::string& line, Ref<Object> from) {
    if (auto dummy = driver_ ? driver_->get<DummyDriver>() : nullptr) dummy->JumpOut(line, from);
}

void StreetAICar::HandOver(bool toPlayer) {
    constexpr float returns = 20;
    cancel("DriveOn");
    if (toPlayer && enabled()) JumpOut("Borrow my car!", {});
    if (toPlayer) setEnabled(false);
    else later("DriveOn", returns);
}

/// From where it always begins, as it may stand anywhere. Whoever could see that keeps it where it is.
void StreetAICar::DriveOn() {
    constexpr float sight = 60, again = 5;
    auto town = TownPlayer::here();
    auto cars = CarManager::Instance;
    if (!cars || !carModel) return;
    if (carModel->BrokenFlag || (town && distance(town->cPos, object()->position()) < sight)) {
        if (!enabled()) later("DriveOn", again);
        return;
    }
    blocked_ = tried_ = backs_ = 0;
    round_.reset();
    cars->CarRepair(object(), true);
}

float StreetAICar::speed() const { return carModel ? carModel->speed : 0; }

void StreetAICar::onPhysicsStep() {
    constexpr int lookEvery = 5;
    if (!tracker || !carModel || !carModel->enabled() || !carModel->isDrivenBy(*this)) return;
    if (--thinks_ <= 0) {
        thinks_ = lookEvery;
        Think();
    }
    if (backs_ > 0) return BackUp();
    Steer();
    AtTheWheel(*carModel).Hold(wanted_);
}

/// How fast one may be now, to be slow enough for all that comes.
float StreetAICar::SafeSpeed() const {
    constexpr float brakes = 3, leans = 2.2f, apart = 3;             // metres a second squared; metres between two looks
    float slowest = maxSlowSpeed / 3.6f, safe = std::min(maxFullSpeed, tracker->maxSpeed()) / 3.6f;
    float far = safe * safe / 2 / brakes + apart;
    for (float s = 0; s < far; s += apart) {
        Vec3  here = tracker->at(s), before = s < apart ? here - tracker->wayAt(s) * apart : tracker->at(s - apart), after = tracker->at(s + apart);
        float bend = radians(angleBetween(here - before, after - here)) / apart;
        if (distance(here, after) < .5f) bend = 0;
        if (bend > .005f) safe = std::min(safe, std::sqrt(std::max(leans / bend, slowest * slowest) + 2 * brakes * s));
    }
    constexpr float gap = 1.2f;
    if (round_) safe = std::min(safe, slowest);
    float free = std::min(obstacleSensor->freeWay, tracker->left()) - gap;
    return std::min(safe, AtTheWheel::SpeedToStopWithin(free, brakes));
}

void StreetAICar::Think() {
    using Sees = StreetAICarObstacleSensor::Sees;
    float fast = std::max(carModel->speed, 0.f);
    obstacleSensor->Look(*this, 8 + fast * 1.5f + fast * fast / 6);
    wanted_ = SafeSpeed();
    LampsAndEngine();

    constexpr float still = .4f, step = .1f;
    auto ahead = driverOf(obstacleSensor->obstacle);
    atLight_ = obstacleSensor->sees == Sees::Light || (ahead && ahead->atLight_);
    bool waits = carModel->speed < still && !atLight_;
    if (waits || isTrying()) blocked_ += step;
    else blocked_ = tried_ = 0;
    if (waits) Honk();
    FindWayOut();
    constexpr float again = 5;
    if (blocked_ <= maxBlockedTime) return;
    blocked_ -= again;
    DriveOn();
}

/// Only whoever is near hears the engine, and sees what the lamps throw onto the street.
void StreetAICar::LampsAndEngine() {
    constexpr float hearing = 70;
    auto town = TownPlayer::here();
    bool near = town && distance(town->cPos, object()->position()) < hearing;
    if (auto engine = object()->get<VehicleAudio>(); engine && engine->enabled() != near) engine->setEnabled(near);
    if (auto lamps = object()->get<VehicleTireEffects>()) {
        lamps->HeadLampONOFF(near && TownHours::now().isNight());
        lamps->TailLampONOFF(true);
    }
}

/// After a while of patience, and then now and again.
void StreetAICar::Honk() {
    constexpr float patience = 3;
    if (blocked_ < patience) honks_ = patience;
    if (blocked_ < honks_ || !obstacleSensor->obstacleDetected()) return;
    honks_ = blocked_ + Chance::range(4.f, 9.f);
    auto sounds = SoundManager::Instance();
    if (auto horn = sounds ? sounds->PlaySeAtPoint("car_horn1", object()->position()) : nullptr) horn->pitch = 1;
}

/// Aims at a point of the lane a little ahead: the faster, the farther.
void StreetAICar::Steer() {
    float ahead = std::clamp(carModel->speed * .55f + 1, 2.5f, 9.f);
    Vec3  rear = object()->position() - object()->forward() * (wheelbase_ / 2);
    Vec3  aim = object()->rotation().inverse() * (tracker->at(ahead) - rear);
    float far = std::max(length(flat(aim)), 1.f), aside = std::atan2(aim.x, aim.z);
    AtTheWheel(*carModel).TurnBy(degrees(std::atan(2 * wheelbase_ * std::sin(std::clamp(aside, -1.5f, 1.5f)) / far)));
}
