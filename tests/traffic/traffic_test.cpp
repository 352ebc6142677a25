// Cars that drive by themselves: alone on a wide floor, then in the whole town.
#include "npc/character_ai.hpp"
#include "platform/animation.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "tests/test_world.hpp"
#include "traffic/road_net.hpp"
#include "traffic/street_ai_car.hpp"
#include "traffic/street_ai_car_obstacle_sensor.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "traffic/street_traffic_light.hpp"
#include "traffic/street_waypoint.hpp"
#include "vehicles/vehicle_controller.hpp"

namespace {
using Sees = StreetAICarObstacleSensor::Sees;

/// A straight lane to the north with an end, and cars on it.
struct Lane : TestWorld {
    // In order from south to north. The last one gets no NextWaypoints, so the road ends at z =
    // 80.
    std::vector<Ref<StreetWaypoint>> points;
    Lane() {
        ground();
        // Seventeen points, ten metres apart. Whole tens are exact in a float, so the point at 80
        // is made as well.
        for (float z = -80; z <= 80; z += 10) {
            points.push_back(add<StreetWaypoint>("Waypoint", {0, 0, z}));
            if (points.size() > 1) points[points.size() - 2]->NextWaypoints = {points.back()};
        }
    }
    // The points ascend, so the first one beyond z is the nearest ahead. A car set down at -70
    // heads for -60, since the point at -70 itself does not count. Set() comes after the target is
    // known.
    Ref<StreetAICar> drive(float z, const char* path = "Car/CompactCar (White") {
        auto car = make<VehicleController>(path, {0, 0, z})->object()->add<StreetAICar>();
        for (auto& point : points)
            if (point->object()->position().z > z && !car->tracker->waypointTarget) car->tracker->waypointTarget = point;
        car->tracker->Set();
        return car;
    }
    // Kinematic, so that no push from a car moves her: she stands where a test puts her until it
    // puts her elsewhere.
    Object& somebody(Vec3 at) {
        auto who = make<Animator>("Cast/12", at)->object();
        who->get<Body>()->setKinematic(true);
        return *who;
    }
};
float z(const Ref<StreetAICar>& car) { return car->object()->position().z; }
}

TEST(Traffic, DrivesUntilTheRoadEnds) {
    Lane road;
    auto car = road.drive(-70);
    road.run(5);
    // Speed is in metres per second; times 3.6 it is km/h. 40 give or take 3 is about 10.3 to 11.9
    // m/s.
    EXPECT_NEAR(car->speed() * 3.6f, 40, 3);
    road.run(18);
    EXPECT_LT(car->speed(), .1f);
    EXPECT_NEAR(z(car), 80, 3);
    EXPECT_NEAR(car->object()->position().x, 0, .2f);
}

TEST(Traffic, WaitsForWhoeverIsInTheWayAndHonksAtThem) {
    Lane road;
    road.managers();
    auto &who = road.somebody({.3f, 0, 0});
    // Both are in the same lane, the second twenty metres behind, so it has to stop for the first
    // and not for her.
    auto first = road.drive(-40), second = road.drive(-60, "Car/MiniBanCar1(Patrol)");
    auto horns = [] {
        int count = 0;
        // A source without a clip counts as nothing; the comparison adds 0 or 1.
        for (auto& sound : World::all<SoundSource>()) count += sound->clip && sound->clip->name == "car_horn1";
        return count;
    };
    // Patience in two steps: after one second of standing no horn has sounded yet, within five
    // more one must.
    EXPECT_TRUE(road.runUntil([&] { return first->blockedFor() > 1; }, 15));
    EXPECT_EQ(first->obstacleSensor->obstacle.get(), &who);
    EXPECT_EQ(horns(), 0);
    EXPECT_TRUE(road.runUntil([&] { return horns() > 0; }, 5));
    // Both distances run between the positions of the objects, not between bumpers, so they
    // include part of the cars' own length.
    EXPECT_GT(who.position().z - z(first), 2.2f) << "it touches her";
    EXPECT_GT(z(first) - z(second), 4.2f) << "they stand in each other";
    who.setPosition({6, 0, 0});
    // The second car can pass five metres beyond her old place only once the first has cleared the
    // lane, so this covers both.
    EXPECT_TRUE(road.runUntil([&] { return z(second) > 5; }, 12));
}

TEST(Traffic, BacksUpAndGoesRoundWhoeverStaysThere) {
    Lane road;
    auto& who = road.somebody({.2f, 0, 0});
    auto  car = road.drive(-30);
    // Larger than the thirty metres at the start, so the first look already replaces it. The
    // closest approach is kept over the whole drive, not just its end.
    float nearest = 100;
    EXPECT_TRUE(road.runUntil([&] {
        nearest = std::min(nearest, distance(car->object()->position(), who.position()));
        return z(car) > 20;
    }, 45));
    EXPECT_GT(nearest, 1.2f) << "it touches her";
    EXPECT_NEAR(car->object()->position().x, 0, .4f) << "and is back in its lane";
}

/// A light counts for those who come towards it, at each crossing anew.
TEST(Traffic, StopsAtEachRedLightThatItComesTo) {
    Lane road;
    auto streets = road.add<StreetAITrafficManager>("Streets");
    // The light is entered in the manager's list by hand. stopTurn is the direction in degrees: 0
    // is for cars going north like ours, 90 for those who cross its way.
    auto lightAt = [&](float z, float turn) {
        auto light = road.add<StreetTrafficLight>("Light");
        light->stopLine = {0, 0, z};
        light->stopTurn = turn;
        streets->lights.push_back(light);
        return light;
    };
    auto early = lightAt(-30, 0), across = lightAt(0, 90), late = lightAt(30, 0);
    auto car = road.drive(-60);
    // The car must stop at the first light, be let go, and stop again at the second. It never gets
    // there if it obeys the one across the road at 0.
    for (auto& [light, line] : {std::pair{early, -30.f}, {late, 30.f}}) {
        EXPECT_TRUE(road.runUntil([&] { return car->obstacleSensor->sees == Sees::Light && car->speed() < .1f; }, 15)) << line;
        // That is between 1.5 and 4.5 metres before the line.
        EXPECT_NEAR(z(car), line - 3, 1.5f);
        EXPECT_EQ(car->blockedFor(), 0) << "who waits at a light is patient";
        light->stop = false;
        // A second to pull away, so that the next round does not find it still standing here.
        road.run(1);
    }
    EXPECT_TRUE(road.runUntil([&] { return z(car) > 40; }, 10));
    // Still red at the end, so the car has passed a red light that was not meant for it.
    EXPECT_TRUE(across->stop);
}

/// Whoever is too near to stop drives on.
TEST(Traffic, NobodyStandsOnTheCrossingBecauseTheLightChanged) {
    // The first number is the room left when the light turns red. At 9 m/s, stopping within 11
    // metres takes 81 / 22, about 3.7 m/s² of braking; within 30 metres it takes under 1.4.
    for (auto [ahead, stops] : {std::pair{7.f, false}, {9.f, false}, {11.f, false}, {30.f, true}}) {
        Lane road;
        auto streets = road.add<StreetAITrafficManager>("Streets");
        auto light = road.add<StreetTrafficLight>("Light");
        light->stopLine = {0, 0, 30};
        light->stop = false;
        streets->lights.push_back(light);
        auto car = road.drive(-60);
        // From the front of the car to the line: half the length of its box comes off. With the
        // car at 18 and a box four metres long, 30 - 18 - 2 leaves 10.
        auto left = [&] { return 30 - z(car) - car->object()->get<BoxCollider>()->size().z / 2; };
        ASSERT_TRUE(road.runUntil([&] { return left() < ahead; }, 20));
        // A slow car could stop anywhere, and the distances above would prove nothing.
        ASSERT_GT(car->speed(), 9);
        light->stop = true;
        road.run(6);
        EXPECT_EQ(car->speed() < .1f, stops) << ahead;
        // Who stops must have its nose before the line; who drives on must be fifteen metres past
        // it after six seconds, not halfway over.
        EXPECT_TRUE(stops ? left() > 0 : z(car) > 45) << ahead << ": it stands on the crossing";
    }
}

TEST(Traffic, LightsOfACrossingTakeTurns) {
    TestWorld town;
    auto group = town.add<StreetTrafficLightGroup>();
    auto one = town.add<StreetTrafficLight>(), other = town.add<StreetTrafficLight>();
    auto walk = makeObject("Walk"), orange = makeObject("Orange");
    one->greenLightsWalk = {walk};
    one->orangeLights = {orange};
    group->trafficLightsGroup1 = {one};
    group->trafficLightsGroup2 = {other};
    // What must hold at each of these seconds from the start. Both stop at 1 and at 11, between
    // two turns, and the walkers' green still shows what it did before the change: on at 1, off at
    // 11.
    struct { float until; bool oneStops, otherStops, walks; } const phases[] = {
        {1, true, true, true}, {3, false, true, false}, {9, false, true, false}, {11, true, true, false}, {12.5f, true, false, true}, {19, true, false, true}, {22.5f, false, true, false}};
    float now = 0;
    for (auto& phase : phases) {
        // run() takes a duration, so the time already gone comes off: from 3 to 9 it runs for six
        // seconds.
        town.run(phase.until - now);
        now = phase.until;
        EXPECT_EQ(one->stop, phase.oneStops) << now;
        EXPECT_EQ(other->stop, phase.otherStops) << now;
        EXPECT_EQ(walk->activeSelf(), phase.walks) << now;
        // now is copied from the table and not summed up, so comparing floats for equality is
        // exact here.
        EXPECT_EQ(orange->activeSelf(), now == 1 || now == 11) << now;
    }
}

// ---- On all the town's roads, but without the town ----

namespace {
struct Roads : TestWorld {
    Ref<StreetAITrafficManager> streets;
    Roads() {
        auto floor = makeObject("Ground");
        floor->setPosition({200, -1, 50});
        // Two metres thick around y = -1, so its top lies at 0. It reaches from -250 to 650 in x
        // and from -400 to 500 in z.
        floor->add<BoxCollider>()->setSize({900, 2, 900});
        std::map<std::string, int> posts;
        // posts numbers the lights of each crossing from 1: a missing entry starts at 0 and is
        // raised before it is used, which gives names such as Light_Gate_1. The posts stand before
        // the manager is added.
        for (auto& light : RoadNet::read().lights) makeObject("Light_" + light.crossing + "_" + std::to_string(++posts[light.crossing]));
        streets = add<StreetAITrafficManager>("Streets");
        // One frame is then a tenth of a second, which the tests below count with. The rate
        // outlives the world, so the destructor puts it back to 30.
        Time::setWantedRate(10);
        frames(1);
    }
    ~Roads() { Time::setWantedRate(30); }
    Ref<StreetAICar> drive(Vec3 at, Vec3 ahead, const Ref<StreetWaypoint>& to) {
        constexpr const char* kinds[] = {"Car/CompactCar (White", "Car/MiniBanCar1(Patrol)", "Car/SedanCar1(Patrol)", "Car/KeitoraCar1(Patrol)"};
        // The kinds take turns by the number of cars already there, so the mix is the same in
        // every run.
        auto object = copy(Resources::object(kinds[streets->cars.size() % 4]), at + Up * .1f, Quat::looking(ahead));
        // A model may already bring its driver; a second one on the same car would steer against
        // it.
        auto car = object->get<StreetAICar>() ? object->get<StreetAICar>() : object->add<StreetAICar>();
        car->tracker->waypointTarget = to;
        car->tracker->Set();
        return car;
    }
    Ref<StreetWaypoint> near(Vec3 at) {
        // Needs at least one waypoint, since the result is dereferenced without a look.
        return *std::ranges::min_element(streets->waypoints, {}, [&](auto& one) { return distance(one->object()->position(), at); });
    }
};
}

/// At each crossing they meet: whoever goes first must not think better of it halfway.
TEST(Traffic, DoesNotJamWithManyCars) {
    Roads town;
    // Steps of 37 scatter the cars over the net. A start is passed over if a car stands within
    // twelve metres or no road leads on. Nothing else ends the loop, so the net must have room for
    // thirty.
    for (size_t i = 0; town.streets->cars.size() < 30; i += 37) {
        auto& from = *town.streets->waypoints[i % town.streets->waypoints.size()];
        Vec3  at = from.object()->position();
        bool  taken = std::ranges::any_of(town.streets->cars, [&](auto& car) { return distance(car->object()->position(), at) < 12; });
        if (!taken && !from.NextWaypoints.empty()) town.drive(at, from.NextWaypoints[0]->object()->position() - at, from.NextWaypoints[0]);
    }
    float longest = 0, way = 0;
    for (int i = 0; i < 1800; i++) {
        town.frames(1);
        for (auto& car : town.streets->cars) {
            longest = std::max(longest, car->blockedFor());
            // Speed times a tenth of a second; the absolute value lets metres in reverse count
            // too.
            way += std::abs(car->speed()) * .1f;
        }
    }
    EXPECT_LT(longest, 20);
    // 1800 frames are 180 seconds, so each car must average more than 6 m/s: over 1080 metres.
    EXPECT_GT(way / 30, 180 * 6);
}

/// Nose to nose, each in the other's way.
TEST(Traffic, OneGoesBackWhereTwoStandInEachOthersWay) {
    Roads town;
    auto one = town.drive({241.8f, 0, -75.1f}, {0, 0, -1}, town.near({241.8f, 0, -90}));
    auto other = town.drive({242.6f, 0, -80.3f}, {-.5f, 0, .9f}, town.near({239.2f, 0, -68}));
    // They begin about five metres apart, at -75 and -80. Both conditions together mean that they
    // have passed each other and got well clear.
    EXPECT_TRUE(town.runUntil([&] { return z(one) < -110 && z(other) > -50; }, 45)) << z(one) << " " << z(other);
}

// ---- In the town ----

static std::string faultOf(const StreetAICar& car) {
    const Object& one = *car.object();
    Vec3 at = one.position();
    // Rounded to whole metres, so that the same trouble in many frames gives the same words and
    // the caller's set keeps it once.
    auto where = one.name() + " at " + std::to_string(std::lround(at.x)) + "," + std::to_string(std::lround(at.z));
    // Below .9 it leans by more than about 26 degrees.
    if (one.up().y < .9f) return where + " lies on its side";
    // Measured against the point that the tracker gives for distance 0, sideways and in height
    // apart.
    if (distance(flat(at), flat(car.tracker->at(0))) > 1.6f || std::abs(at.y - car.tracker->at(0).y) > .5f) return where + " is off its lane";
    if (car.blockedFor() > 30) return where + " is stuck behind " + (car.obstacleSensor->obstacle ? car.obstacleSensor->obstacle->name() : "nothing");
    for (auto& other : StreetAITrafficManager::Instance->cars)
        if (other.get() != &car && distance(other->object()->position(), at) < 1.9f) return where + " drives through " + other->object()->name();
    return "";
}

/// People who know only one way: over the crossing and back.
static void letPeopleCross() {
    struct { Vec3 from, to; } const ways[] = {{{81.7f, 0, -.5f}, {81.7f, 0, 9.5f}}, {{227.5f, 0, 0}, {227.5f, 0, 9.5f}}, {{21.5f, 0, -234}, {21.5f, 0, -225}}};
    for (auto& way : ways) {
        auto who = copy(Resources::object("Cast/213"), way.from, Quat{});
        // Everything but her shape and body is switched off, so that no will of her own moves her.
        // The PathMover is added afterwards and so stays on.
        for (auto& part : who->components())
            if (!dynamic_cast<Collider*>(part.get()) && !dynamic_cast<Body*>(part.get())) part->setEnabled(false);
        who->get<Body>()->setKinematic(true);
        auto walk = who->add<PathMover>();
        walk->Points = {way.from, way.to, way.from};
        walk->Closed = true;
        walk->Speed = 1.4f;
    }
}

static void liveOnTheStreets(float seconds) {
    TestWorld town("12:00");
    Scenes::load("Hollowmere");
    Time::setWantedRate(10);
    town.frames(1);
    letPeopleCross();
    auto streets = StreetAITrafficManager::Instance;
    ASSERT_EQ(streets->cars.size(), 4u);
    std::map<std::string, float> metres;
    std::set<std::string> faults;
    for (float t = 0; t < seconds; t += .1f) {
        town.frames(1);
        for (auto& car : streets->cars) {
            // Keyed by name, so each car answers for its own distance below.
            metres[car->object()->name()] += std::abs(car->speed()) * .1f;
            if (auto fault = faultOf(*car); !fault.empty()) faults.insert(fault);
        }
    }
    Time::setWantedRate(30);
    // These do not end the test, so one run lists all the faults. The demand below is 4 m/s on
    // average: 360 metres in 90 seconds.
    for (auto& fault : faults) ADD_FAILURE() << fault;
    for (auto& [car, way] : metres) EXPECT_GT(way, seconds * 4) << car;
}

TEST(Traffic, FlowsThroughTheTownWithEverybodyAbout) { liveOnTheStreets(90); }

/// ./build/check/tests --gtest_also_run_disabled_tests --gtest_filter='Traffic.*Day'
TEST(Traffic, DISABLED_FlowsForADay) { liveOnTheStreets(96 * 60); }

TEST(Traffic, WhoeverIsStuckForTooLongBeginsItsRoundAnew) {
    TestWorld it("10:00");
    Scenes::load("Hollowmere");
    Time::setWantedRate(10);
    it.run(1);
    auto car = World::find("SedanCar1(Patrol)")->get<StreetAICar>();
    auto wall = makeObject("Wall");
    // Turned as the car is, so its twelve metres of width lie across the way.
    wall->setPose(car->object()->position() + car->object()->forward() * 25, car->object()->rotation());
    wall->add<BoxCollider>()->setSize({12, 6, 1});
    EXPECT_TRUE(it.runUntil([&] { return car->blockedFor() > 50; }, 70));
    it.run(12);                                        // it is back where it set out
    wall->destroy();
    it.run(8);
    EXPECT_GT(car->speed(), 3);
    Time::setWantedRate(30);
}

TEST(Traffic, PeopleWaitAtTheKerbUntilTheirLightIsGreen) {
    TestWorld it("10:00");
    Scenes::load("Hollowmere");
    it.run(4);                                         // the cars have begun to drive
    auto light = World::find("Light_Gate_1")->get<StreetTrafficLight>();
    ASSERT_FALSE(light->stop);
    // Above zero for a red lamp, below it for a green one, read from the first corner of its mesh.
    // This tells which lamp has which colour, not which one is lit.
    auto redder = [](const Ref<Object>& lamp) {
        Colour colour = unpacked(lamp->inChildren<Shape>(true)->mesh->vertices[0].colour);
        return colour.r - colour.g;
    };
    for (auto& lamp : {light->greenLights[0], light->greenLightsWalk[0]}) EXPECT_LT(redder(lamp), -.3f) << lamp->name();
    for (auto& lamp : {light->redLights[0], light->redLightsWalk[0]}) EXPECT_GT(redder(lamp), .3f) << lamp->name();
    auto stands = [&](Vec3 at) {
        auto who = it.make<CharacterAI>("Cast/12", at);
        who->VisibleAlways = true;                     // near enough to be watched
        return who;
    };
    // Two stand at the near kerb, the third at the far one. Only the first is given somewhere to
    // go.
    auto crosses = stands({81.7f, .2f, .7f}), isCarriedOff = stands({82.7f, .2f, .7f}), arrives = stands({81.7f, .2f, 8.9f});
    auto across = makeObject("Across");
    across->setPosition({81.7f, .2f, 11});
    crosses->NavMeshStart(across);
    it.run(.2f);
    EXPECT_TRUE(crosses->WalkStop);
    EXPECT_TRUE(isCarriedOff->WalkStop);
    // Moved away while waiting, to see that the wait ends without the light changing.
    isCarriedOff->object()->setPosition({81.7f, .2f, -20});
    it.run(1);
    EXPECT_FALSE(isCarriedOff->WalkStop) << "nobody waits for ever where they no longer are";
    EXPECT_FALSE(arrives->WalkStop) << "she has already got across";
    ASSERT_TRUE(it.runUntil([&] { return light->stopTimer > 2.5f; }, 20));
    // She set out from .7, so this leaves her less than a metre of drift while she waits.
    EXPECT_LT(crosses->object()->position().z, 1.5f) << "she has walked at red";
    EXPECT_TRUE(it.runUntil([&] { return crosses->object()->position().z > 4; }, 8));
}
