#include "traffic/street_ai_car_obstacle_sensor.hpp"

#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "traffic/at_the_wheel.hpp"
#include "traffic/street_ai_car.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "traffic/street_traffic_light.hpp"
#include "traffic/street_waypoint.hpp"

static const Register<StreetAICarObstacleSensor> type("StreetAICarObstacleSensor");

void StreetAICarObstacleSensor::onStart() {
    if (auto body = object()->get<BoxCollider>()) nose_ = body->center().z + body->size().z / 2;
}

void StreetAICarObstacleSensor::Found(Sees what, float metres, Ref<Object> which) {
    if (metres >= freeWay) return;
    sees = what;
    freeWay = metres;
    obstacle = which;
}

void StreetAICarObstacleSensor::Look(const StreetAICar& driver, float far) {
    sees = Sees::Nothing;
    freeWay = 1000;
    obstacle = {};
    CheckObstacle(*driver.tracker, far);
    CheckPeopleBeside(*driver.tracker, far);
    CheckLights(driver, far);
    CheckRightOfWay(driver);
}

/// A ball as wide as the car flies along the lane. The town itself leaves lanes free, but may come close in a tight curve.
void StreetAICarObstacleSensor::CheckObstacle(const StreetWaypointTracker& way, float far) {
    constexpr float wide = .9f, piece = 4;
    static const uint32_t solid = QueryLayers & ~layerMask({"AICollisionIgnored", "Ground", "Road", "Building", "Room", "Fence", "Tree", "Stairs", "Plants"});
    static const int      vehicles = layerNamed("Vehicle");
    std::array<RayHit, 8> hits;
    Vec3 from = object()->position() + Up * 1.1f;
    for (float s = 0; s < far + nose_ && s < freeWay + nose_; s += piece) {
        Vec3 to = way.at(s + piece) + Up * 1.1f, on = to - from;
        int  count = Physics::sphereAll(from, wide, normalised(on), hits, length(on), solid, Triggers::Ignore, object());
        for (int i = 0; i < count; i++) {
            auto& hit = hits[static_cast<size_t>(i)];
            if (s == 0 && object()->toLocal(hit.point).z < nose_ - .2f) continue;      // it stands beside the car
            auto who = hit.object ? hit.object->inParents<CharacterStatus>(true) : Ref<CharacterStatus>();
            bool car = hit.object && hit.object->layer() == vehicles;
            return Found(who ? Sees::Somebody : car ? Sees::Vehicle : Sees::Thing, s + hit.distance + wide - nose_, hit.object);
        }
        from = to;
    }
}

bool StreetAICarObstacleSensor::isFree(const StreetWaypointTracker& way, float from, float to) const {
    constexpr float wide = .95f, piece = 2, oncoming = 45;
    for (float s = from; s < to; s += piece) {
        Vec3 here = way.at(s) + Up * 1.15f, on = way.at(s + piece) + Up * 1.15f - here;
        if (Physics::touches(here, wide, AtTheWheel::solidThings(), Triggers::Ignore, object())) return false;
        if (Physics::sphere(here, wide, normalised(on), nullptr, length(on), AtTheWheel::solidThings(), Triggers::Ignore, object())) return false;
    }
    if (way.aside <= 0 || !StreetAITrafficManager::Instance) return true;
    return std::ranges::none_of(StreetAITrafficManager::Instance->cars, [&](auto& other) {
        if (!other || other->object() == object()) return false;
        Vec3 at = object()->toLocal(other->object()->position());
        return at.z > 0 && at.z < oncoming && at.x > 0 && at.x < way.aside + 3 && dot(other->object()->forward(), object()->forward()) < 0;
    });
}

static Vec3 goes(const Object& who) {
    if (auto agent = who.get<NavAgent>(); agent && agent->enabled()) return agent->velocity();
    auto body = who.get<Body>();
    return body ? body->velocity() : Vec3{};
}

/// Whoever is about to step into the lane is as good as in it.
void StreetAICarObstacleSensor::CheckPeopleBeside(const StreetWaypointTracker& way, float far) {
    constexpr float reach = 4, apart = 6, soon = 1.8f, strolls = .4f;      // metres, seconds, metres a second
    static const uint32_t people = layerMask({"Player", "CharacterCollider"});
    std::array<Ref<Collider>, 24> found;
    for (float s = nose_ + 1; s < std::min(far, freeWay) + nose_; s += apart) {
        Vec3 here = way.at(s), on = way.wayAt(s), side = cross(Up, on);
        int  count = Physics::overlap(here + Up, reach, found, people, Triggers::Ignore, object());
        for (int i = 0; i < count; i++) {
            auto who = found[static_cast<size_t>(i)]->object()->inParents<CharacterStatus>();
            if (!who) continue;
            Vec3  from = who->object()->position() - here, walks = goes(*who->object());
            float aside = dot(from, side), comes = -dot(walks, side) * (aside < 0 ? -1.f : 1.f);
            if (comes > strolls && std::abs(aside) - 1.4f < comes * soon) Found(Sees::Somebody, s + dot(from, on) - nose_ - 1, who->object());
        }
    }
}

/// A light counts for those who cross its line as it looks at them. Who cannot stop any more goes on.
void StreetAICarObstacleSensor::CheckLights(const StreetAICar& driver, float far) {
    constexpr float near = 2, askew = .7f, hardest = 5, orange = 2;
    auto streets = StreetAITrafficManager::Instance;
    if (!streets) return;
    for (auto& light : streets->lights) {
        if (!light || !light->stop || distance(light->stopLine, object()->position()) > far + 12) continue;
        Vec3 through = Quat::angles(0, light->stopTurn, 0) * Forward;
        for (float s = nose_; s < far + nose_ && s - nose_ < freeWay; s += 1) {
            Vec3 here = driver.tracker->at(s) - light->stopLine;
            if (std::abs(dot(here, through)) > .6f || length(flat(here)) > near || dot(driver.tracker->wayAt(s), through) < askew) continue;
            float left = s - nose_, needs = driver.speed() * driver.speed() / 2 / std::max(left, .1f);
            if (needs < hardest || light->stopTimer > orange) Found(Sees::Light, left, light->object());
            break;
        }
    }
}

/// Two ways that cross: whoever is there first goes first, both know who that is, and neither thinks better of it halfway.
void StreetAICarObstacleSensor::CheckRightOfWay(const StreetAICar& driver) {
    constexpr float far = 26, apart = 2, touches = 2.6f, at_once = 3, rolls = 3;       // metres, seconds, metres a second
    auto streets = StreetAITrafficManager::Instance;
    if (!streets) return;
    auto  before = std::exchange(letsPass_, {});
    auto& mine = *driver.tracker;
    for (auto& other : streets->cars) {
        if (!other || other.get() == &driver || distance(other->object()->position(), object()->position()) > 2 * far) continue;
        auto& its = *other->tracker;
        float myPace = std::max(driver.speed(), rolls), itsPace = std::max(other->speed(), rolls);
        bool  found = false;
        for (float s = 0; s < far && !found; s += apart)
            for (float t = 0; t < far && !found; t += apart) {
                if (distance(mine.at(s), its.at(t)) > touches) continue;
                found = true;
                if (dot(mine.wayAt(std::max(s - 2, 0.f)), its.wayAt(std::max(t - 2, 0.f))) > .9f) break;          // one behind the other
                float mineIn = s / myPace, itsIn = t / itsPace;
                bool waited = std::ranges::count(before, other.get());
                if (!waited && (std::abs(mineIn - itsIn) > at_once || std::ranges::count(other->obstacleSensor->letsPass_, &driver))) break;
                bool itsTurn = waited || std::pair(itsIn, other->object()->id()) < std::pair(mineIn, object()->id());
                bool stuck = other->speed() < .5f && other->obstacleSensor->obstacleDetected();
                if (!itsTurn || stuck) break;
                letsPass_.push_back(other.get());
                Found(Sees::Vehicle, s - nose_ - 3, other->object());
            }
    }
}
