#include "platform/object.hpp"
#include "platform/world.hpp"
#include "traffic/at_the_wheel.hpp"
#include "traffic/street_ai_car.hpp"
#include "traffic/street_ai_car_obstacle_sensor.hpp"
#include "traffic/street_waypoint.hpp"
#include "vehicles/vehicle_controller.hpp"

// What a driver does whose way stays blocked: wait, sound the horn, back up, go round.

Ref<StreetAICar> StreetAICar::driverOf(const Ref<Object>& car) {
    auto driver = car ? car->get<StreetAICar>() : nullptr;
    return driver && driver->enabled() ? driver : nullptr;
}

/// Of those who wait for each other in a ring the first to lose patience goes back, and whoever stands behind it as well.
bool StreetAICar::shouldGoBack() const {
    constexpr float patience = 6, each = 4;            // seconds
    auto ahead = driverOf(obstacleSensor->obstacle);
    if (!ahead) return false;
    bool behind = ahead->needsRoom_ && dot(ahead->object()->forward(), object()->forward()) > 0;
    int  turn = 0;
    for (int i = 0; i < 8 && ahead && ahead.get() != this; i++) {
        turn += ahead->object()->id() < object()->id();
        ahead = driverOf(ahead->obstacleSensor->obstacle);
    }
    return behind || (ahead.get() == this && blocked_ > patience + each * static_cast<float>(turn));
}

/// To and fro does not count as having got on.
bool StreetAICar::isTrying() const {
    constexpr float near = 8;
    return tried_ > 0 && distance(object()->position(), stoodAt_) < near;
}

void StreetAICar::FindWayOut() {
    constexpr float patience = 7, pause = 20, passed = 4.5f, room = 5, most = 14, least = 1.5f;          // seconds, metres
    if (round_ && object()->toLocal(*round_).z < -passed) {
        round_.reset();
        tracker->aside = 0;
    }
    if (backs_ > 0 || blocked_ <= 0) return void(needsRoom_ = false);
    needsRoom_ = shouldGoBack();
    bool stays = blocked_ > patience && obstacleSensor->obstacle && !driverOf(obstacleSensor->obstacle);
    if (stays && obstacleSensor->freeWay > room) return GoRound();
    bool soon = tried_ > 0 && blocked_ < tried_ + pause;
    if ((!needsRoom_ && !stays) || soon || carModel->speed > .4f) return;
    float behind = AtTheWheel(*carModel).RoomAlong(-object()->forward(), most).metres - 1;
    if (behind < least) return;
    backs_ = std::min(behind, needsRoom_ ? most : room);
    tried_ = blocked_;
    stoodAt_ = object()->position();
}

/// On the side of the oncoming lane first.
void StreetAICar::GoRound() {
    constexpr float half = 2, beyond = 7;              // metres: of a car's length; behind what it passes
    float there = obstacleSensor->freeWay + half;
    for (float side : {1.7f, 2.4f, 3.2f, -1.7f, -2.4f}) {
        tracker->aside = side;
        if (!obstacleSensor->isFree(*tracker, there - half, there + beyond)) continue;
        round_ = obstacleSensor->obstacle->position();
        return;
    }
    tracker->aside = 0;
    round_.reset();
}

void StreetAICar::BackUp() {
    constexpr float pace = 2, enough = 8;              // metres a second; metres
    backs_ -= std::max(-carModel->speed, .3f) * Time::step();
    if (!AtTheWheel(*carModel).BackUp(pace) || obstacleSensor->freeWay > enough) backs_ = 0;
}
