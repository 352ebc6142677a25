// What happens to somebody who picks a fight with an officer, until it is over.
#include "combat/health.hpp"
#include "npc/ai_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/test_world.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_race_starter.hpp"
#include "traffic/dummy_driver.hpp"
#include "traffic/police_manager.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

namespace {
// Provokes the police and follows the chase until it is over. A blow with the player as its
// attacker, or a death reported straight to PoliceManager, starts the chase; the manager then
// sends out patrol cars and reinforcements, and the tests watch its counters, its cars and the
// officers' attackers. Town loads the scene and has to exist before the managers are read. Chase
// adds a car with the player in it, and Flight a stolen patrol car that steers itself along the
// streets by pressing keys.
struct Town : TestWorld {
    PoliceManager* police;
    Ref<Object>    player;

    Town() : TestWorld("10:00") {
        Scenes::load("Hollowmere");
        Time::setWantedRate(10);
        run(3);
        police = PoliceManager::Instance.get();
        player = TownPlayer::now().m_Character;
        // Otherwise the officers could end a test by beating her. Tests that measure what she
        // suffers take this back.
        player->get<Health>()->m_Invincible = true;
    }
    ~Town() { Time::setWantedRate(30); }
    void walkTo(Vec3 at) {
        TownPlayer::now().m_CharacterController->SetPosition(at);
        run(.5f);
    }
    // Patrol cars off duty stay in the list switched off, so 0 means that none is out.
    int cars() const {
        return static_cast<int>(std::ranges::count_if(police->PatoCars, [](auto& car) { return car->active(); }));
    }
};
}

TEST(Police, AnswersMoreAndMoreStronglyAndLetsItBeAtLast) {
    Town it;
    it.lookWithCameras();                              // a child plays in the street: what nobody sees gets round it
    auto officer = StudentManager::Instance->Polices.at(0);
    it.walkTo(officer->position() + Vec3{2, 0, 0});
    officer->get<Health>()->Damage(5, officer->position(), {}, 0, it.player);
    it.run(1);
    EXPECT_EQ(officer->get<CharacterAI>()->GetAttacker(), it.player);
    EXPECT_TRUE(it.police->isChasing());
    EXPECT_EQ(it.cars(), 0) << "one blow is no riot";

    officer->get<Health>()->Damage(1000, officer->position(), {}, 0, it.player);
    it.run(4);
    EXPECT_EQ(it.cars(), 2);
    EXPECT_EQ(it.police->reinforcements.size(), 2);
    // One death costs one of the budget, four before it, and brings two reinforcements.
    EXPECT_EQ(it.police->reinforcementBudget, 3);
    Vec3 away = it.player->position();
    auto nearest = [&] {
        float metres = 1e9f;
        for (auto& car : it.police->PatoCars) metres = std::min(metres, distance(car->position(), away));
        return metres;
    };
    EXPECT_TRUE(it.runUntil([&] { return nearest() < 20; }, 60)) << "no car finds its way: " << nearest();

    it.walkTo({-150, 5, 500});                         // out of town
    EXPECT_TRUE(it.runUntil([&] { return !it.police->isChasing(); }, 70));
    for (auto& car : it.police->PatoCars) EXPECT_FALSE(car->get<VehicleTireEffects>()->Siren) << "they drive home quietly";
    EXPECT_TRUE(it.runUntil([&] { return it.cars() == 0; }, 20));
    EXPECT_EQ(it.police->reinforcements.size(), 0);
}

TEST(Police, RunsAfterWhoeverTakesItsCarBeforeItsEyes) {
    // The same theft twice, each time in a fresh town: 30 metres from the officer it goes
    // unnoticed and she keeps the car, at 6 metres he is after her within a second and has her out
    // twelve seconds later.
    for (auto [away, runs] : {std::pair{30.f, false}, std::pair{6.f, true}}) {
        Town it;
        auto officer = StudentManager::Instance->Polices.at(0);
        auto car = World::find("Car_Fast_PatoCar");
        car->setPosition(officer->position() + Vec3{away, .2f, 0});
        it.walkTo(car->position() + Vec3{1.6f, 0, 0});
        auto drive = it.player->get<DriveOmbraVehicle>();
        drive->m_VehicleController = car->get<VehicleController>();
        ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
        it.run(1);
        EXPECT_EQ(officer->get<CharacterAI>()->GetAttacker() == it.player, runs) << away;
        EXPECT_EQ(it.police->isChasing(), runs) << away;
        it.run(12);
        EXPECT_EQ(drive->IsActive(), !runs) << "who stands is taken out";
    }
}

/// One blow, and three officers stand there: they pay it back, not more, and do not lay hands on each other.
TEST(Police, WhoeverStopsIsLetOffWithALesson) {
    Town it;
    it.player->get<Health>()->m_Invincible = false;
    auto& polices = StudentManager::Instance->Polices;
    auto  on = it.police->PoliceManLive;
    Vec3  place{54, .1f, -185};
    // Two officers stand one and three metres to one side of her, the third three metres to the
    // other, so she is between them and they can hit each other.
    for (auto& [officer, beside] : {std::pair{polices.at(0), 1.f}, {polices.at(1), 3.f}, {on, -3.f}}) officer->setPosition(place + Forward * beside);
    it.walkTo(place);
    polices[0]->get<Health>()->Damage(4, place, {}, 0, it.player);
    ASSERT_TRUE(it.runUntil([&] { return !it.police->isChasing(); }, 40));
    float left = it.player->get<Health>()->m_CurrentHealth;
    EXPECT_GT(left, 80) << "one bonk is enough";
    it.run(10);
    EXPECT_GE(it.player->get<Health>()->m_CurrentHealth, left);
    for (auto& officer : {polices[0], polices[1], on}) {
        EXPECT_EQ(officer->get<CharacterAI>()->GetAttacker().get(), nullptr) << officer->name();
        // Of a health of 100 her one blow takes 4, which leaves 96 to the officer struck. Less
        // would mean that officers had hit each other.
        EXPECT_GE(officer->get<Health>()->m_CurrentHealth, 96) << officer->name();
    }
}

TEST(Police, ItsCarsFindTheirWayThroughTheWholeTownAndStayBesideWhomTheyAreAfter) {
    Town it;
    for (Vec3 place : {Vec3{81, .2f, 6}, {3, .2f, 200}, {150, .2f, 339}, {410, .2f, 5}}) {
        it.walkTo(place);
        // The budget is filled up again for each place, because the call before has taken from it.
        // The death is then reported directly, without a fight.
        it.police->ResetPoliceMaxCnt();
        it.police->PoliceDie(it.player);
        auto beside = [&] { return std::ranges::any_of(it.police->PatoCars, [&](auto& car) { return car->active() && distance(car->position(), place) < 10; }); };
        EXPECT_TRUE(it.runUntil(beside, 60)) << place.x;
        it.run(4);
        EXPECT_TRUE(beside()) << place.x;
        it.police->EndChase();
        // Switched off by hand instead of waiting until they are home, so that no car from this
        // place is about at the next.
        for (auto& car : it.police->PatoCars) car->setActive(false);
    }
}

/// Then its officer is out of it, it goes where the thief steers, in a race, too, and it is the police's again the next time.
TEST(Police, WhoeverTakesACarThatIsAfterThemDrivesIt) {
    Town it;
    Vec3 street{81, .2f, 6};
    it.walkTo(street);
    it.police->PoliceDie(it.player);
    Ref<Object> car;
    // Besides answering, this fills in car, which the rest of the test works with. A patrol car
    // counts once it is out, near and all but standing, so that she can get in; if several do, the
    // last in the list is taken.
    auto beside = [&] {
        for (auto& one : it.police->PatoCars)
            if (one->active() && distance(one->position(), street) < 10 && length(one->get<Body>()->velocity()) < .3f) car = one;
        return car.alive();
    };
    ASSERT_TRUE(it.runUntil(beside, 60));
    // Fetched before she gets in, because he is switched off then. The same reference shows at the
    // end that he is back at his wheel.
    auto officer = car->inChildren<DummyDriver>();
    ASSERT_TRUE(officer);
    auto drive = it.player->get<DriveOmbraVehicle>();
    it.walkTo(car->toWorld({-1.6f, 0, 0}));
    drive->m_VehicleController = car->get<VehicleController>();
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
    EXPECT_FALSE(officer->object()->active()) << "two on one seat";
    Vec3 from = car->position();
    it.run(4);
    EXPECT_LT(distance(from, car->position()), 1) << "it drives itself";
    TouchControls::keyDown("S");
    it.run(2);
    TouchControls::keyUp("S");
    EXPECT_GT(distance(from, car->position()), 1.5f);

    auto& race = *World::first<AgentRaceStarter>();
    auto  box = World::find("Race_Player");
    race.withPolice = false;
    car->setPose(box->position() + Up * .1f, box->rotation());
    ASSERT_TRUE(it.runUntil([&] { return race.phase == AgentRaceStarter::Phase::Racing; }, 12));
    it.run(3);
    EXPECT_LT(distance(box->position(), car->position()), 1) << "it races by itself";
    TouchControls::keyDown("W");
    it.run(3);
    TouchControls::keyUp("W");
    EXPECT_GT(distance(box->position(), car->position()), 10);
    race.End();

    it.police->EndChase();
    it.run(6);
    EXPECT_TRUE(drive->IsActive()) << "it is called home with the thief in it";
    drive->StopAbility(true);
    it.walkTo({3, .2f, 200});
    EXPECT_TRUE(it.runUntil([&] { return !car->active(); }, 20));
    it.police->ResetPoliceMaxCnt();
    it.police->PoliceDie(it.player);
    it.run(4);
    EXPECT_TRUE(officer->object()->active());
    EXPECT_GT(length(car->get<Body>()->velocity()), 2);
}

/// Seen or unseen, whoever gets there tells on the player, unless hours were skipped on the way.
TEST(Police, HearsWhoeverFleesToItsBox) {
    Town it;
    auto& refuges = AI_MovePointManager::Instance->RunawayPoint;
    auto  box = refuges.at(0);
    // The second refuge becomes the same spot as the first, so a runaway who picks either of them
    // comes to the box.
    refuges.at(1) = box;
    it.walkTo({56.6f, .1f, -90});
    // The third witness has two hours skipped on the way, which adds 7200 to GameTime. No chase
    // may come of that one, so its wait below has to run out after the full 30 seconds.
    struct { const char* name; bool seen; float skipped; } const cases[] = {{"Haruto Kuwabara", true, 0}, {"Riku Iwadate", false, 0}, {"Kento Ubukata", true, 2}};
    for (auto& [name, seen, skipped] : cases) {
        auto who = World::find(name)->get<CharacterAI>();
        who->m_CharacterStatus->HomePoint = {};
        who->m_RigidbodyCC->TryStopAllAbilities(true);
        who->MoveWithNavMesh({56.6f, .1f, -100});
        it.see(who->object(), seen);
        who->SetAttacker0(it.player);
        who->ChangeMoveMode(MoveMode::Runaway, true, true);
        it.run(.5f);
        TownHours::now().GameTime += skipped * 3600;
        EXPECT_EQ(it.runUntil([&] { return it.police->isChasing(); }, 30), skipped == 0) << name << ", " << distance(who->object()->position(), box->position()) << " m away";
        who->object()->destroyNow();
        it.police->EndChase();
    }
}

TEST(Police, LeavesRacersAlone) {
    Town it;
    auto race = World::first<AgentRaceStarter>();
    auto officer = StudentManager::Instance->Polices.at(0);
    it.walkTo(officer->position() + Vec3{2, 0, 0});
    officer->get<Health>()->Damage(5, officer->position(), {}, 0, it.player);
    EXPECT_TRUE(it.police->isChasing());
    race->setEnabled(false);                           // or it ends at once: she sits in no car
    race->phase = AgentRaceStarter::Phase::Countdown;
    it.run(1);
    EXPECT_FALSE(it.police->isChasing()) << "it goes on after the start";
    it.police->PoliceDie(it.player);
    it.police->Hear(false, it.player);
    EXPECT_FALSE(it.police->isChasing());
    EXPECT_EQ(it.cars(), 0);
    // The phase goes back to Idle before the starter is switched on; the other way round it would
    // find a countdown without a car.
    race->phase = AgentRaceStarter::Phase::Idle;
    race->setEnabled(true);
}

TEST(Police, SpendsItsBudgetOnceADay) {
    Town it;
    it.police->PoliceDie({});
    EXPECT_EQ(it.police->reinforcementBudget, 4) << "whoever falls by themselves is nobody's fault";
    // Six deaths at once are not answered one by one: spawnWaves stands at 3, and three seconds
    // later four reinforcements are there.
    for (int call = 0; call < 6; call++) it.police->PoliceDie(it.player);
    EXPECT_EQ(it.police->spawnWaves, 3);
    it.run(3);
    EXPECT_EQ(it.police->reinforcements.size(), 4) << "two waves of two";
    it.police->ResetPoliceMaxCnt();
    EXPECT_EQ(it.police->reinforcementBudget, 4);
}

namespace {
struct Chase : Town {
    Ref<Object> car;
    /// In a car that stands there, with patrol cars on their way.
    explicit Chase(Vec3 place = {81, .2f, 6}) {
        car = World::find("SedanCar (2)");
        // Turned by 90 degrees the car faces along x, so two metres along z are beside it and not
        // before its nose.
        car->setPose(place, Quat::angles(0, 90, 0));
        walkTo(place + Vec3{0, 0, 2});
        player->get<DriveOmbraVehicle>()->m_VehicleController = car->get<VehicleController>();
        EXPECT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(player->get<DriveOmbraVehicle>()));
        police->PoliceDie(player);
    }
    bool drives() const { return player->get<DriveOmbraVehicle>()->IsActive(); }
    // A patrol car that is out but has no driver in it is one whose officer has got out. The
    // result is empty if there is none, so callers wait with alive() first.
    Ref<Object> emptyCar() const {
        for (auto& one : police->PatoCars)
            if (one->active() && !one->inChildren<DummyDriver>()) return one;
        return {};
    }
};
}

/// Also from the hospital's yard, to which no street leads. Once she is off in a car again, so are they.
TEST(Police, GetsOutAndTakesWhoeverStopsOutOfTheirCar) {
    for (Vec3 place : {Vec3{81, .2f, 6}, {162, 3.2f, -155}}) {
        Chase it(place);
        ASSERT_TRUE(it.runUntil([&] { return it.emptyCar().alive(); }, 60)) << "nobody gets out";
        auto patrol = it.emptyCar();
        EXPECT_TRUE(it.runUntil([&] { return !it.drives(); }, 20)) << place.x;
        it.walkTo({81, .2f, 200});
        EXPECT_TRUE(it.runUntil([&] { return patrol->inChildren<DummyDriver>() && length(patrol->get<Body>()->velocity()) > 2; }, 25)) << "it stays where it stopped";
        it.police->EndChase();
        it.walkTo({-150, 5, 500});
        EXPECT_TRUE(it.runUntil([&] { return it.cars() == 0; }, 40));
    }
}

/// It pushes, but no car is wrecked by that.
TEST(Police, NudgesWhoeverDrivesOn) {
    Chase it;
    auto patrol = it.police->PatoCars[0];
    it.police->PatoCars[1]->setActive(false);
    // Starts 21 metres behind her and faces the same way. The other patrol car is switched off, so
    // this one alone does the pushing.
    patrol->setPose({60, .2f, 6}, Quat::angles(0, 90, 0));
    auto& health = *it.car->get<Health>();
    float before = health.m_CurrentHealth;
    TouchControls::keyDown("W");
    bool touched = false;
    it.runUntil([&] {
        // The key is let go above a speed of 6 and pressed again below it. She keeps moving that
        // way, but slowly enough to be caught.
        if (it.car->get<VehicleController>()->speed > 6) TouchControls::keyUp("W");
        else TouchControls::keyDown("W");
        return touched = touched || distance(patrol->position(), it.car->position()) < 5;
    }, 12);
    TouchControls::keyUp("W");
    EXPECT_TRUE(touched) << distance(patrol->position(), it.car->position());
    it.run(1);
    EXPECT_GT(health.m_CurrentHealth, before * .7f);
}

namespace {
/// Picks a fight with officers, and drives off by the streets in the patrol car of the police box.
struct Flight : Town {
    // The base class has loaded the scene by the time these members are set, so both the car and
    // the player can be found here.
    Ref<Object> car = World::find("Car_Fast_PatoCar");
    Ref<DriveOmbraVehicle> drive = player->get<DriveOmbraVehicle>();
    std::vector<Vec3> way;

    void strike(size_t which, float damage) {
        auto officer = StudentManager::Instance->Polices.at(which);
        walkTo(officer->position() + Vec3{1, 0, 0});
        for (int blow = 0; blow < 2; blow++) officer->get<Health>()->Damage(damage, officer->position(), {}, 0, player);
    }
    // Puts the car on the first point of the way, facing the second, and her at its left side. The
    // way therefore needs two points at least.
    void driveOff(Vec3 to) {
        way = StreetAITrafficManager::Instance->WayBetween(player->position(), Forward, to);
        car->setPose(way[0] + Up * .2f, Quat::looking(flat(way[1] - way[0])));
        walkTo(car->toWorld({-1.6f, 0, 0}));
        drive->m_VehicleController = car->get<VehicleController>();
        ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
    }
    // Called again and again while time runs. Points nearer than nine metres are dropped, but the
    // last one stays, so that there is something to aim at.
    void steer() {
        while (way.size() > 1 && distance(way[0], car->position()) < 9) way.erase(way.begin());
        // Seen from the car, x is aside and z ahead: a point as far to the right as ahead gives 45
        // degrees, so D is pressed and the pace falls from 11 to 5. Within four degrees either way
        // she holds the wheel straight.
        Vec3  aim = car->rotation().inverse() * (way[0] - car->position());
        float aside = degrees(std::atan2(aim.x, aim.z)), speed = car->get<VehicleController>()->speed, pace = std::abs(aside) > 20 ? 5 : 11;
        // Between the pace and three above it neither pedal is pressed: at 11 she gives gas below
        // 11, rolls up to 14 and brakes beyond.
        press({{"D", aside > 4}, {"A", aside < -4}, {"W", speed < pace}, {"S", speed > pace + 3}});
    }
    static void press(std::initializer_list<std::pair<const char*, bool>> keys) {
        for (auto& [key, down] : keys) down ? TouchControls::keyDown(key) : TouchControls::keyUp(key);
    }
    /// While she is on her way.
    bool isCaughtUp(float mostSeconds) {
        bool caught = runUntil([&] {
            steer();
            return std::ranges::any_of(police->PatoCars, [&](auto& one) { return one->active() && distance(one->position(), car->position()) < 10; });
        }, mostSeconds);
        // Keys stay down until they are let go, so without this she would drive on after the wait.
        // The last part of the test below needs her car to come to a stop.
        press({{"W", false}, {"A", false}, {"S", false}, {"D", false}});
        return caught;
    }
};
}

/// Two blows with a pillow are enough. Also if the cars are still on their way home from the last time. Whoever then stops is taken out, and pays for it.
TEST(Police, FollowsWhoeverFleesInItsCar) {
    Flight it;
    it.strike(0, 4);
    it.driveOff({3, 0, 200});
    EXPECT_TRUE(it.isCaughtUp(30));
    it.police->EndChase();
    it.drive->StopAbility(true);
    it.run(2);
    // Two seconds after the end both cars still have to be out, or the second flight would not
    // show that they can be called back on their way home.
    ASSERT_EQ(it.cars(), 2);

    it.strike(1, 60);
    it.driveOff({81, 0, 6});
    EXPECT_TRUE(it.isCaughtUp(50));
    // The keys are up by now, so this is the part in which she has stopped. From here on she can
    // be hurt.
    it.player->get<Health>()->m_Invincible = false;
    EXPECT_TRUE(it.runUntil([&] { return !it.drive->IsActive(); }, 40)) << "nobody takes her out";
    EXPECT_TRUE(it.runUntil([&] { return !it.police->isChasing(); }, 60));
}

/// From the school, from the police box and out of the streets.
TEST(Police, ItsCarsGetAwayFromWhereTheyWait) {
    for (Vec3 deed : {Vec3{81.7f, .2f, 95}, {67, .2f, -121}, {81, .2f, 6}}) {
        Town it;
        it.walkTo(deed);
        it.run(1);
        // The death is reported where she stands now, and directly afterwards she is elsewhere.
        // The cars must follow her to the new place and not just drive to the deed.
        it.police->PoliceDie(it.player);
        Vec3 refuge{3, .2f, 200};
        it.walkTo(refuge);
        for (auto& car : it.police->PatoCars)
            EXPECT_TRUE(it.runUntil([&] { return distance(car->position(), refuge) < 30; }, 60)) << deed.z << ": " << car->position().x << ' ' << car->position().z;
    }
}
