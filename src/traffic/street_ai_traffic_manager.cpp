/*
 * Turns the road net into live objects when the town wakes, then fits out the traffic lights that
 * already stand there once it starts. Waypoints are made in the order in which the net lists them,
 * and that order matters: links, start places and the route search use the position in the list as
 * a waypoint's number. The route search builds its own table of links and changes nothing, while
 * cars are signed in and out through the static instance.
 */
#include "traffic/street_ai_traffic_manager.hpp"

#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "traffic/road_net.hpp"
#include "traffic/street_ai_car.hpp"
#include "traffic/street_traffic_light.hpp"
#include "traffic/street_waypoint.hpp"

#include <map>
#include <set>

static const Register<StreetAITrafficManager> type("StreetAITrafficManager");

void StreetAITrafficManager::join(StreetAICar* car, bool on) {
    if (!Instance) return;
    // Empty entries and the car itself go first, so joining twice leaves one entry, and leaving
    // without having joined does nothing.
    std::erase_if(Instance->cars, [&](auto& one) { return !one || one.get() == car; });
    if (on) Instance->cars.push_back(car);
}

void StreetAITrafficManager::onWake() {
    Instance = this;
    RoadNet net = RoadNet::read();
    for (auto& it : net.waypoints) {
        auto place = makeObject("Waypoint", object());
        place->setPosition(it.at);
        waypoints.push_back(place->add<StreetWaypoint>());
        // The point is tested at the zone's own middle height, so just its place on the map
        // counts. Where zones overlap the lowest limit wins: 50 from the start, then 30 and 20,
        // gives 20.
        for (auto& zone : net.zones)
            if (zone.area.holds({it.at.x, zone.area.middle().y, it.at.z})) waypoints.back()->maxSpeed = std::min(waypoints.back()->maxSpeed, zone.speed);
    }
    // Links need a round of their own, since a waypoint may lead to one further down the list.
    for (size_t i = 0; i < waypoints.size(); i++)
        for (size_t next : net.waypoints[i].next) waypoints[i]->NextWaypoints.push_back(waypoints[next]);
    starts_ = net.starts;
    constexpr float hurried = 60;                      // km/h: who chases or races heeds signs only so far
    for (auto& zone : net.zones) {                     // for cars that do not keep to lanes
        auto place = makeObject("Slow zone", object());
        place->setPosition(zone.area.middle());
        auto box = place->add<BoxCollider>();
        box->setTrigger(true);
        box->setSize(zone.area.size() + Up * 20);
        // A zone of 30 becomes 60 here, one of 80 stays 80; the waypoints above take the zone's
        // own figure.
        place->add<LimitedSpeedZone>()->maxSpeed = std::max(zone.speed, hurried);
    }
}

/// Whoever wants to cross stops at the kerb while these light up.
static void putKerbs(const RoadNet::Crossing& crossing, const Ref<Object>& folder, std::vector<Ref<Object>>& redForWalkers) {
    constexpr float wide = 5, deep = 1.4f, high = 3;
    for (auto [kerb, other] : {std::pair(crossing.from, crossing.to), std::pair(crossing.to, crossing.from)}) {
        Vec3 across = normalised(flat(other - kerb));
        auto place = makeObject("Kerb", folder);
        place->setTag("WalkStop");
        // Set back by half its depth, so that the box ends at the kerb instead of reaching into
        // the road.
        place->setPose(kerb - across * (deep / 2) + Up, Quat::looking(across));
        auto zone = place->add<BoxCollider>();
        zone->setTrigger(true);
        zone->setSize({wide, high, deep});
        redForWalkers.push_back(place);
    }
}

/// The lights stand in the town's plan, named by their crossing and in the order of their stop lines.
void StreetAITrafficManager::onStart() {
    std::map<std::string, Ref<StreetTrafficLightGroup>> crossings;
    std::map<std::string, int> count;
    RoadNet net = RoadNet::read();
    for (auto& line : net.lights) {
        // Counted from 1 for each crossing, and also when a post is not found, so those after it
        // keep their names.
        std::string name = "Light_" + line.crossing + "_" + std::to_string(++count[line.crossing]);
        auto post = World::find(name);
        if (!post) {
            logWarning("No traffic light " + name);
            continue;
        }
        auto light = post->add<StreetTrafficLight>();
        auto lamp = [&](const char* part, std::vector<Ref<Object>>& to) {
            auto found = post->findBelow(part);
            if (!found) return;
            for (auto& shape : found->allInChildren<Shape>(true)) shape->fixed = false;          // else each change merges the street anew
            to.push_back(found);
        };
        lamp("Green", light->greenLights);
        lamp("Orange", light->orangeLights);
        lamp("Red", light->redLights);
        lamp("WalkGreen", light->greenLightsWalk);
        lamp("WalkRed", light->redLightsWalk);
        std::erase_if(net.crossings, [&](auto& crossing) {             // the one behind its stop line
            constexpr float near = 7, beside = 5;
            // Seen from the stop line, z is metres ahead and x metres to the side: a middle 3
            // ahead and 1 beside belongs to this light, one 8 ahead does not. A match leaves the
            // list, so no second light puts kerbs there.
            Vec3 there = Quat::angles(0, line.turn, 0).inverse() * flat((crossing.from + crossing.to) * .5f - line.stop);
            bool its = there.z > 0 && there.z < near && std::abs(there.x) < beside;
            if (its) putKerbs(crossing, object(), light->redLightsWalk);
            return its;
        });
        light->stopLine = line.stop;
        light->stopTurn = line.turn;
        lights.push_back(light);
        auto& group = crossings[line.crossing];
        // The first light of a crossing makes its group; a group number other than 1 goes to the
        // second set.
        if (!group) group = makeObject(line.crossing + " crossing", object())->add<StreetTrafficLightGroup>();
        (line.group == 1 ? group->trafficLightsGroup1 : group->trafficLightsGroup2).push_back(light);
    }
}

Ref<StreetWaypoint> StreetAITrafficManager::StartOf(const std::string& model) const {
    for (auto& [name, waypoint] : starts_)
        if (name == model) return waypoints[waypoint];
    return {};
}

/// Whoever wails may drive on either side.
std::vector<Vec3> StreetAITrafficManager::WayBetween(Vec3 from, Vec3 heading, Vec3 to) const {
    constexpr float turnsRound = 12;                   // metres that a start behind the car costs
    if (waypoints.empty()) return {};
    std::map<const StreetWaypoint*, size_t> numbers;
    std::vector<Vec3>                       places;
    for (size_t i = 0; i < waypoints.size(); i++) {
        numbers[waypoints[i].get()] = i;
        places.push_back(waypoints[i]->object()->position());
    }
    std::vector<std::vector<size_t>> ways(waypoints.size());
    for (size_t i = 0; i < waypoints.size(); i++)
        for (auto& next : waypoints[i]->NextWaypoints) {
            size_t other = numbers[next.get()];
            ways[i].push_back(other);
            ways[other].push_back(i);
        }
    size_t start = 0, goal = 0;
    // A place 5 metres behind counts as 17, so one 15 metres ahead is taken first.
    auto   fromHere = [&](size_t i) { return distance(places[i], from) + (dot(places[i] - from, heading) < 0 ? turnsRound : 0); };
    for (size_t i = 1; i < places.size(); i++) {
        if (fromHere(i) < fromHere(start)) start = i;
        if (distance(places[i], to) < distance(places[goal], to)) goal = i;
    }

    // From the goal backwards: then each place knows the next one.
    std::vector<float>  metres(places.size(), 1e9f);
    // Stands until a way is found. With no link between start and goal the result is just those
    // two points, and the walk along next still ends.
    std::vector<size_t> next(places.size(), goal);
    std::set<std::pair<float, size_t>> open{{0, goal}};
    metres[goal] = 0;
    while (!open.empty()) {
        auto [far, here] = *open.begin();
        open.erase(open.begin());
        // The set is sorted by metres, so a place that is taken out has its final distance and the
        // search may stop.
        if (here == start) break;
        for (size_t other : ways[here]) {
            float way = far + distance(places[here], places[other]);
            if (way >= metres[other]) continue;
            // The old entry is found by its old distance, so it has to go before metres changes.
            open.erase({metres[other], other});
            metres[other] = way;
            next[other] = here;
            open.insert({way, other});
        }
    }
    std::vector<Vec3> way{places[start]};
    for (size_t here = start; here != goal;) way.push_back(places[here = next[here]]);

    // Lanes that are taken the other way meet a little behind the crossing: nobody drives there and back.
    constexpr float back = 100;                        // degrees
    // Both ends stay. After a removal it steps back one, as the point before has a new turn now:
    // of 0, 10, 8 and 20 along a line the 10 goes, then 0, 8, 20 is checked again.
    for (size_t i = 1; i + 1 < way.size();)
        if (angleBetween(way[i] - way[i - 1], way[i + 1] - way[i]) > back) {
            way.erase(way.begin() + static_cast<long>(i));
            i = std::max<size_t>(i - 1, 1);
        } else i++;
    return way;
}
