// A beginner plays the first game of tag, invasion and race.
#include "combat/health.hpp"
#include "combat/weapon_manager.hpp"
#include "events/missions.hpp"
#include "events/ufo.hpp"
#include "inventory/inventory.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touches.hpp"
#include "tests/events/beginner.hpp"
#include "town/town_music.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/agent_race_starter.hpp"
#include "traffic/checkpoint.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <deque>

TEST(Beginner, WinsTheGameOfTag) {
    Beginner it;
    auto& tag = *KinkaiManager::Instance;
    it.go({-157, 8, -2}, 12, 3);                       // before the green teddy
    tag.Answer(1, {});
    EXPECT_TRUE(it.walkTo(tag.Gate->position(), 30));
    it.run(.5f);
    // The nearest active bar is chosen afresh each time, and the loop ends when none is left. A
    // bar that cannot be reached within 40 seconds ends the test.
    while (auto bar = it.nearest(tag.Sobjs)) {
        ASSERT_TRUE(it.walkTo(bar->position(), 40, .4f)) << "cannot get to " << bar->position().x << " " << bar->position().z;
        it.run(.2f);
    }
    EXPECT_TRUE(it.won(TrophyID::OnigokoLV1));
}

/// With two cakes from the shop.
static bool winsInvasion(int level, TrophyID trophy, bool hammer, uint64_t day) {
    constexpr float patience = 420, tired = 40, cake = 30, reach = 2;
    int cakes = 2;
    Beginner it;
    it.go({30, .2f, -100}, 12, 2);
    // A fixed seed makes the chances of the fight depend on the chosen day.
    Chance::seed(day);
    if (hammer) {
        auto bag = it.body().get<Inventory>();
        bag->PickupItem(WeaponManager::Instance->Katana->m_ID, 1, false, true);
        bag->EquipItem(WeaponManager::Instance->Katana);
    }
    auto health = it.body().get<Health>();
    UFOMissionManager::Instance->EventStart(level);
    // The fight ends with the trophy, with her death or after 420 seconds, whichever comes first.
    for (double end = Time::now() + patience; Time::now() < end && health->IsAlive() && !it.won(trophy);) {
        std::vector<Ref<Object>> hurtable;
        // Foes that are gone, dead or invincible at the moment are left out, so she does not chase
        // what she cannot hurt.
        for (auto& one : TownMusic::now().EnemyObjs)
            if (auto foe = one ? one->get<Health>() : nullptr; foe && foe->IsAlive() && !foe->m_Invincible) hurtable.push_back(one);
        auto near = it.nearest(hurtable);
        if (near && !it.touches(*near)) {
            Vec3 below = near->position();
            // For a foe higher than 2 metres the goal is the ground beneath it. The step itself
            // lets time pass, so the loop can go on at once.
            it.stepTo(below.y > reach ? flat(below) : below);          // not up to a room behind which it hovers
            continue;
        }
        // A short push on the keys turns her to the foe before she strikes. With no foe to hurt
        // she just waits a tenth of a second.
        it.hold(near ? it.towards(near->position()) : std::set<std::string>());
        it.run(.1f);
        it.hold({});
        if (near) it.tap("J", .3f);
        // The count of cakes stands last in the condition, so one is used up only when health is
        // below 40. This line is not reached while she is still walking to a foe.
        if (health->IsAlive() && health->m_CurrentHealth < tired && cakes-- > 0) health->Heal(cake);
    }
    return it.won(trophy);
}

TEST(Beginner, WinsTheFirstInvasionWithBareHands) { EXPECT_TRUE(winsInvasion(1, TrophyID::UFOmissionStage1, false, 2)); }
TEST(Beginner, WinsTheLongestInvasionWithTheHammerFromUpstairs) { EXPECT_TRUE(winsInvasion(4, TrophyID::UFOmissionStage4, true, 2)); }

/// Rivals are in earnest: a race may be lost, but not three in a row. Her place in the last one.
static int placeOfThree(int wanted, const std::function<int(uint64_t day)>& race) {
    int place = 0;
    // The first day is always raced, and another follows only while the place is worse than
    // wanted. With 3 wanted, places 5 and 2 end it after the second day with 2. A race never
    // finished gives 0, which also ends the loop, and the check inside reports it.
    for (uint64_t day = 1; day <= 3 && (day == 1 || place > wanted); day++) {
        place = race(day);
        EXPECT_GE(place, 1) << "never arrives";
    }
    return place;
}

/// In the first car that stands about, never faster than 80, and slower before bends.
static int placeInAnOwnCar(uint64_t day) {
    constexpr float patience = 400;
    Beginner it;
    auto& race = *World::first<AgentRaceStarter>();
    auto& course = *race.object()->get<AgentPathCreator>();
    auto  box = World::find("Race_Player"), car = World::find("CompactCar (White");
    // The car is put 12 metres behind the starting box and faces the same way, so that driving
    // straight on leads into it.
    car->setPose(box->position() - box->forward() * 12 + Up * .1f, box->rotation());
    it.go(car->position() + car->right() * 2, 12, .5f);
    Chance::seed(day);
    auto drives = it.body().get<DriveOmbraVehicle>();
    drives->m_VehicleController = car->get<VehicleController>();
    EXPECT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drives));
    auto speed = [&] { return length(flat(car->get<Body>()->velocity())); };
    auto left = [&] { return dot(box->position() - car->position(), box->forward()); };
    // The allowed speed shrinks with the distance left: 6.5 metres a second at 12 metres, 1.5 at 2
    // metres. Above it she brakes, otherwise she gives gas.
    for (double end = Time::now() + 30; Time::now() < end && left() > 2; it.run(.1f)) it.hold({speed() > left() * .5f + .5f ? "S" : "W"});
    it.hold({"Space"});
    EXPECT_TRUE(it.runUntil([&] { return race.phase == AgentRaceStarter::Phase::Racing; }, 14)) << "who stops in the box takes part";

    float stuck = 0;
    for (double end = Time::now() + patience; race.phase == AgentRaceStarter::Phase::Racing && Time::now() < end;) {
        float here = course.MetresTo(course.Nearest(car->position()));
        // Gives the angle from the car's nose to a point further along the course, in degrees,
        // positive to the right.
        auto  turnTo = [&](float metres) {
            Vec3 way = normalised(flat(course.at(here + metres) - car->position()));
            return degrees(std::atan2(dot(way, car->right()), dot(way, car->forward())));
        };
        // Both looks reach further at speed. At 20 metres a second she steers by a point 20 metres
        // on and judges the bend by one 51 metres on. A bend of 30 degrees then allows 12 metres a
        // second.
        float ahead = turnTo(8 + speed() * .6f), bend = std::abs(turnTo(15 + speed() * 1.8f)), wanted = bend > 40 ? 7 : bend > 20 ? 12 : 22;
        // Each slow step adds .2 seconds, so the eighth in a row passes 1.5 and makes her back
        // off. One faster step starts the count again.
        stuck = speed() < 1 ? stuck + .2f : 0;
        bool backsOff = stuck > 1.5f;
        if (backsOff) stuck = 0;
        std::set<std::string> keys;
        // Steering is swapped while backing off, since a car in reverse swings its nose the other
        // way.
        if (std::abs(ahead) > 4) keys.insert((ahead > 0) != backsOff ? "D" : "A");
        // Between the wanted speed and 4 above it neither pedal is held, which keeps her from
        // switching between gas and brake.
        if (backsOff || speed() > wanted + 4) keys.insert("S");
        else if (speed() < wanted) keys.insert("W");
        it.hold(keys);
        it.run(backsOff ? 2 : .2f);
    }
    auto& result = *race.object()->get<AgentRaceManager>();
    // 0 stands for a race that did not reach its end screen in time.
    return result.endScreenShown ? result.GetPositionInRaceHierarchy() : 0;
}

TEST(Beginner, WinsARace) { EXPECT_EQ(placeOfThree(1, placeInAnOwnCar), 1); }

/// One thumb pulls the wheel from its middle, the other one has the pedals.
static void pullWheel(float share) {
    auto spot = World::first<TouchWheel>()->spot();
    Vec2 middle = spot.frame.toScreen(spot.size / 2);
    // The height is flipped because touches count it from the opposite edge of the screen.
    middle.y = static_cast<float>(Screen::height()) - middle.y;
    // The finger goes down only when no touch exists and then stays down, so later calls just move
    // it. A share of 1 is half the wheel's width to the right, and anything beyond is clamped.
    if (Touches::now().empty()) Touches::begin(0, middle);
    Touches::move(0, middle + Vec2{std::clamp(share, -1.f, 1.f) * spot.size.x / 2, 0});
}

/// In the car that waits there, always at full gas, after the yellow arrow as it pointed half a second ago.
static int placeAfterTheArrow(bool byWheel, uint64_t day) {
    constexpr float  patience = 400, notices = 5, sharp = 35, careful = 14, fullLock = 40;     // seconds; degrees; metres a second
    constexpr size_t late = 5;                         // tenths of a second
    Beginner it;
    auto& race = *World::first<AgentRaceStarter>();
    auto& result = *race.object()->get<AgentRaceManager>();
    it.go(World::find("Warp_Race")->position(), 12, 1);
    Chance::seed(day);
    it.tap("E");
    if (!it.runUntil([&] { return race.phase == AgentRaceStarter::Phase::Racing; }, 20)) return 0;
    auto  car = TownVehicles::now().m_Vehicle->object();
    std::deque<float> seen;                            // degrees to the right
    for (double end = Time::now() + patience; !result.endScreenShown && Time::now() < end; it.run(.1f)) {
        Vec3 way = race.object()->inChildren<CheckpointController>()->Arrow->forward();
        seen.push_back(degrees(std::atan2(dot(way, car->right()), dot(way, car->forward()))));
        // At most five readings are kept, taken a tenth of a second apart, and the oldest one
        // steers. Until the list is full, that is the first reading of the race.
        if (seen.size() > late) seen.pop_front();
        float aside = seen.front();
        // She brakes only if the arrow points more than 35 degrees aside and the car is faster
        // than 14 metres a second. A slow car keeps its gas even in a sharp turn.
        bool  brakes = std::abs(aside) > sharp && length(car->get<Body>()->velocity()) > careful;
        std::set<std::string> keys{brakes ? "S" : "W"};
        // The wheel turns in proportion: 20 degrees aside give half lock, 40 or more full lock.
        // The keys know only left and right, so up to 5 degrees are ignored there.
        if (byWheel) pullWheel(aside / fullLock);
        else if (std::abs(aside) > notices) keys.insert(aside > 0 ? "D" : "A");
        it.hold(keys);
    }
    // The finger is lifted so that the next race finds no touch and can put it down anew.
    Touches::end(0);
    return result.endScreenShown ? result.GetPositionInRaceHierarchy() : 0;
}

TEST(Beginner, IsAmongTheFirstInTheLentCarByKeys) { EXPECT_LE(placeOfThree(3, [](uint64_t day) { return placeAfterTheArrow(false, day); }), 3); }
TEST(Beginner, IsAmongTheFirstInTheLentCarByItsWheel) { EXPECT_LE(placeOfThree(3, [](uint64_t day) { return placeAfterTheArrow(true, day); }), 3); }
