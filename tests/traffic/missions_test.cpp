// Missions of the streets: how they are won, and that nothing is left of them however they end.
#include "combat/health.hpp"
#include "combat/hit_triggers.hpp"
#include "events/collection_manager.hpp"
#include "events/syogaibutu_manager.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/test_world.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_head_labels.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/agent_race_starter.hpp"
#include "traffic/agent_race_starter_initiater.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/checkpoint.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <set>

namespace {
// Plays the missions of the loaded scene from start to finish: invasions in waves, a saucer at
// night, an obstacle run and car races. Town loads the scene and lets it settle; a test then
// starts a mission through its manager or by setting the player down somewhere, lets time pass,
// and compares the managers' state, the shown texts and the objects that remain. Managers are
// reached through global accessors, so the scene has to be loaded before they are read. Race binds
// its references to what the scene holds and is therefore made after the load.
struct Town : TestWorld {
    TrophyManager*  trophies;
    explicit Town(const char* clock = "10:00") : TestWorld(clock) {
        Scenes::load("Hollowmere");
        // The rate is set through a static call and not on this world, so the destructor puts 30
        // back for the tests that follow.
        Time::setWantedRate(10);
        run(3);
        trophies = TrophyManager::Instance.get();
        TownPlayer::now().m_Character->get<Health>()->m_Invincible = true;
    }
    ~Town() { Time::setWantedRate(30); }
    void walkTo(Vec3 at) {
        TownPlayer::now().m_CharacterController->SetPosition(at);
        run(.5f);
    }
    // The saucer of the night event has a UFO_AI too, but belongs to no invasion. Counted in, it
    // could spoil the checks for zero.
    int enemies() const {
        int count = 0;
        for (auto& one : World::all<UFO_AI>()) count += one->object()->name() != "NightUFO";
        return count;
    }
    /// As fast as its enemies come.
    void defeatAll() {
        // Whoever is dead or cannot be hurt at the moment is passed over, so callers repeat this
        // as time goes on.
        for (auto& one : World::all<UFO_AI>())
            if (one->object()->get<Health>()->IsAlive() && !one->object()->get<Health>()->m_Invincible) one->object()->get<Health>()->InstantDeath();
        // Goes through a copy, so that a death which changes Makers cannot upset the loop. Entries
        // may be empty, and those with a UFO_AI were dealt with above, where m_Invincible is
        // respected.
        for (auto& one : UFOMissionManager::Instance->Makers.copy())
            if (one && !one->get<UFO_AI>()) one->get<Health>()->InstantDeath();
    }
    // Sets her down two metres to the right of the car, hands the car to her driving ability and
    // starts that. The offset turns with the car, so she stands beside it whichever way it faces.
    // A failed ASSERT leaves just this function; the calling test goes on.
    void drive(const char* name, Vec3 at, float turn) {
        auto car = World::find(name);
        car->setPose(at, Quat::angles(0, turn, 0));
        walkTo(at + Quat::angles(0, turn, 0) * Right * 2);
        auto ability = TownPlayer::now().m_Character->get<DriveOmbraVehicle>();
        ability->m_VehicleController = car->get<VehicleController>();
        ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(ability));
    }
};

struct Race {
    AgentRaceStarter& start = *World::first<AgentRaceStarter>();
    AgentRaceManager& board = *start.object()->get<AgentRaceManager>();
    AgentPathCreator& course = *start.object()->get<AgentPathCreator>();
    static Ref<Object> carOf(const AgentRaceManager::AgentsInRaceInfos& racer) { return racer.myAgentController->object(); }
    // A racer is taken for hers if its car is the vehicle that TownVehicles holds now, so this can
    // be asked only while she has one.
    static bool isHuman(const AgentRaceManager::AgentsInRaceInfos& racer) { return carOf(racer) == TownVehicles::now().m_Vehicle->object(); }
};
}

TEST(Missions, SaucersAndOctopusesAreBeatenWaveByWaveAndLeaveNothingBehind) {
    Town it;
    auto& invasion = *UFOMissionManager::Instance;
    // Strikes once a second, for at most 120 seconds, since further enemies come while time
    // passes. If missionCleared is already true on entry, nothing is struck.
    auto  win = [&] {
        for (float seconds = 0; seconds < 120 && !invasion.missionCleared; seconds++) {
            it.defeatAll();
            it.run(1);
        }
        EXPECT_TRUE(invasion.missionCleared) << invasion.Level;
    };
    auto expectPeace = [&](const char* how) {
        EXPECT_EQ(it.enemies(), 0) << how;
        EXPECT_FALSE(it.trophies->UFOmission2Running) << how;
        EXPECT_EQ(TownMusic::now().EnemyObjs.size(), 0) << how;
        EXPECT_FALSE(World::find("Way of the mission")) << how;
    };
    auto counter = [] { return CollectionManager::Instance->Numtxt->text + CollectionManager::Instance->Maxtxt->text; };
    invasion.EventStart(1);
    EXPECT_EQ(counter(), "0/5");
    // The condition itself strikes before it reads the counter. So 4/5 shows up only if the fifth
    // enemy does not fall in the same go as the fourth.
    EXPECT_TRUE(it.runUntil([&] { it.defeatAll(); return counter() == "4/5"; }, 120)) << "the great one is left";
    EXPECT_FALSE(invasion.missionCleared);
    win();
    EXPECT_EQ(counter(), "5/5");
    for (int level : {3, 4, 5}) {
        invasion.EventStart(level);
        // win() does nothing while missionCleared is still true from the level before, so the flag
        // has to be down again by the end of these five seconds.
        it.run(5);
        win();
    }
    invasion.EventStart(2);                            // the end of the first one does not end the second
    it.run(14);
    EXPECT_TRUE(it.trophies->UFOmission2Running);
    EXPECT_TRUE(World::find("Way of the mission")) << "an arrow leads to them";
    EXPECT_GT(it.enemies(), 0);
    for (auto& one : World::all<UFO_AI>()) EXPECT_TRUE(one->Hovers > 0 || one->object()->position().y < 1) << "it stands on a roof";
    win();
    it.run(13);
    expectPeace("won");
    EXPECT_TRUE(it.trophies->MissionCheck(TrophyID::UFOmissionStage1) && it.trophies->MissionCheck(TrophyID::UFOmissionStage2));

    // Each of these is called while level 2 runs with enemies about. The third starts it anew and
    // ends it at the same moment, so whatever a start puts off until later must not arrive after
    // the end. The fourth asks for level 6, which has to end the running level and bring no
    // enemies of its own.
    struct { const char* how; std::function<void()> end; } const ways[] = {
        {"called off", [&] { invasion.HideInvoke(); }},
        {"overtaken by another", [&] { it.trophies->EndOtherMission(); }},
        {"begun and ended at once", [&] { invasion.EventStart(2); invasion.HideInvoke(); }},
        {"of a level that nobody has thought up", [&] { invasion.EventStart(6); }},
    };
    for (auto& way : ways) {
        invasion.EventStart(2);
        it.run(10);
        EXPECT_GT(it.enemies(), 0) << way.how;
        way.end();
        it.run(4);
        expectPeace(way.how);
    }
}

// One button serves both ways: the first round of the inner loop begins the invasion, the second
// gives up the one that now runs. Hence true has to come before false, and the next button finds a
// town at peace.
TEST(Missions, InvasionsBeginAndAreGivenUpFromTheTrophyList) {
    Town it;
    auto& list = *CanvasTrophyManager::Instance;
    for (auto button : {&CanvasTrophyManager::buttonUFOmission2, &CanvasTrophyManager::buttonUFOmission3})
        for (bool runs : {true, false}) {
            list.Show();
            it.frames(2);
            EXPECT_TRUE((list.*button)->interactable);
            (list.*button)->click();
            it.frames(3);
            const char* asks = button == &CanvasTrophyManager::buttonUFOmission3 ? "OCTOPUS MISSION" : "UFO MISSION";
            EXPECT_TRUE(std::ranges::any_of(World::all<SentakusiCommandManager>(), [&](auto& menu) { return menu->Title && menu->Title->text == asks; })) << asks;
            TownTalk::now().ChoiceSentakusi = 1;
            it.run(6);
            // The message matters after a start only. It has to name the residential area for
            // buttonUFOmission3 and must not for the other: both sides of the comparison are true,
            // or both are false.
            EXPECT_TRUE(!runs || (TownMessages::now().m_MessageText->text.find("residential area") != std::string::npos) == (button == &CanvasTrophyManager::buttonUFOmission3)) << TownMessages::now().m_MessageText->text;
            EXPECT_EQ(it.trophies->UFOmission2Running, runs);
            EXPECT_EQ(it.enemies() > 0, runs);
        }
}

TEST(Missions, SomethingHoversOverTheTownAtNight) {
    Town it("19:58");
    auto& night = *UFOManager::Instance;
    EXPECT_FALSE(night.Showed);
    // GameTime counts the seconds of the day: 72,100 is 20:01:40, when the saucer has to be there,
    // and 11,000 further down is 03:03:20, when it has to be gone.
    TownHours::now().GameTime = 72'100;
    EXPECT_TRUE(it.runUntil([&] { return night.Showed; }, 5));
    Vec3 at = night.UFOObj->position();
    it.run(14);
    EXPECT_GT(distance(at, night.UFOObj->position()), 10);
    // A blow that does not kill comes first, because the flag has to rise with it; the death
    // afterwards lowers the flag and gives the trophy.
    night.UFOObj->get<Health>()->Damage(1, {}, {});
    EXPECT_TRUE(it.trophies->UFOmission1Running) << "it has its own music";
    night.UFOObj->get<Health>()->InstantDeath();
    it.run(2);
    EXPECT_TRUE(it.trophies->MissionCheck(TrophyID::Event_UFO) && !it.trophies->UFOmission1Running);
    TownHours::now().GameTime = 11'000;
    EXPECT_TRUE(it.runUntil([&] { return !night.Showed; }, 5));
    TownHours::now().GameTime = 72'100;                // the next evening there is a whole one again
    EXPECT_TRUE(it.runUntil([&] { return night.Showed; }, 5));
    EXPECT_TRUE(night.UFOObj->get<Health>()->IsAlive());
}

TEST(Missions, TheObstacleRunIsThereForWhoRides) {
    Town it;
    auto& run = *SyogaibutuManager::Instance;
    EXPECT_EQ(run.CheckPoint.size(), 10u);
    EXPECT_FALSE(run.Baria.at(0)->active());
    it.walkTo({33, .2f, 218});
    EXPECT_TRUE(run.Baria.at(0)->active());
    EXPECT_FALSE(run.CheckPoint.at(0)->active()) << "she is on foot";
    for (int answer : {0, 1}) {
        TownPlayer::now().m_CharacterController->SetPosition(run.StartTrigger->position() + Up * .2f);
        it.frames(5);                                  // the question stops the time
        ASSERT_TRUE(TownTalk::now().isWaitingSentaku) << "she is asked first";
        EXPECT_EQ(Time::scale(), 0);
        // Agreeing goes through the button itself, refusing through the value 0. After a refusal
        // she is taken away from the trigger, so that the next round enters it afresh.
        if (answer) TownTalk::now().m_CanvasCommand->get<SentakusiCommandManager>()->Sentakusi.at(0)->click();
        else TownTalk::now().ChoiceSentakusi = 0;      // the page's way out
        it.frames(5);
        EXPECT_EQ(run.StartTrigger->active(), !answer) << "it has begun only if she wants that";
        if (!answer) it.walkTo({33, .2f, 218});
    }
    double began = Time::now();
    // These four seconds and ten times 0.2 in the loop make a run of about six seconds, which the
    // message has to tell at the end.
    it.run(4);
    for (size_t i = 0; i < run.CheckPoint.size(); i++) {
        EXPECT_FALSE(run.Goaled);
        run.CheckPoint[i]->setActive(true);            // as if she rode
        TownPlayer::now().m_CharacterController->SetPosition(run.CheckPoint[i]->position() + Up * .2f);
        it.run(.2f);
        EXPECT_EQ(run.Checked, static_cast<int>(i) + 1);
    }
    EXPECT_TRUE(run.Goaled);
    auto&  told = TownMessages::now().m_MessageText->text;
    size_t end = told.find(" s\n");
    ASSERT_NE(end, told.npos) << told;
    // The cut starts behind the last line break before the mark, and stoi stops at the blank, so a
    // line "6 s" gives 6. If no line break came before, rfind gives npos, and adding one to that
    // starts at the beginning of the text.
    EXPECT_NEAR(std::stoi(told.substr(told.rfind('\n', end) + 1)), Time::now() - began, 1.5);
    auto mine = run.Jirai.at(0)->inChildren<BombEnterTrigger>();
    TownPlayer::now().m_CharacterController->SetPosition(mine->object()->position());
    EXPECT_TRUE(it.runUntil([&] { return !mine || !mine->object()->active(); }, 2)) << "it goes off";
    it.walkTo({80, .2f, -2});
    EXPECT_EQ(run.Checked, -1);
    EXPECT_FALSE(run.Baria.at(0)->active());
    it.walkTo({33, .2f, 218});
    EXPECT_TRUE(run.Jirai.at(0)->inChildren<BombEnterTrigger>()) << "and lies there again for the next run";
}

TEST(Missions, ARaceIsCountedDownAndRun) {
    Town it;
    Race race;
    auto box = World::find("Race_Player");
    it.drive("Car_SportsCar1", box->position() + Up * .1f, box->angles().y);
    EXPECT_TRUE(it.runUntil([&] { return race.start.phase == AgentRaceStarter::Phase::Countdown; }, 4));
    std::set<std::string> names;
    for (auto& racer : race.board.standings) names.insert(racer.agentsName);
    EXPECT_EQ(names.size(), 7u) << "each has a name of their own";
    it.run(5);
    EXPECT_EQ(race.start.phase, AgentRaceStarter::Phase::Racing);
    it.run(25);
    EXPECT_EQ(race.board.GetPositionInRaceHierarchy(), 7) << "she still stands at the start";
    EXPECT_LT(distance(TownVehicles::now().m_Vehicle->object()->position(), box->position()), 1) << "and nobody pushes her";
    std::set<std::string> astray;
    for (auto& rival : race.board.standings) {
        if (race.isHuman(rival)) continue;
        EXPECT_GT(race.course.MetresTo(race.course.Nearest(race.carOf(rival)->position())), 120) << rival.agentsName;
        astray.insert(rival.agentsName);
    }
    // A name is struck off once its car has been within six metres of the course, so the rivals
    // need not be there at the same moment. If time runs out, the set is not empty and the message
    // can read its first name.
    EXPECT_TRUE(it.runUntil([&] {
        for (auto& rival : race.board.standings)
            if (Vec3 at = race.carOf(rival)->position(); distance(flat(race.course.Nearest(at).at), flat(at)) < 6) astray.erase(rival.agentsName);
        return astray.empty();
    }, 12)) << *astray.begin() << " errs and does not find back to the road";
    race.carOf(race.board.standings[2])->destroyNow(); // whoever is gone altogether stands on no board
    it.run(1);
    // One rival fewer of the six ahead turns her seventh place into the sixth.
    EXPECT_EQ(race.board.GetPositionInRaceHierarchy(), 6);

    auto gates = race.start.object()->inChildren<CheckpointController>();
    auto& first = *gates->CheckpointsList.at(0)->object();
    // Sets the car six metres before the gate, heading for it at 12 metres a second. One second
    // takes it about twelve metres, so it ends some six beyond.
    auto  through = [&](const Ref<Object>& car, const Object& gate) {
        car->setPose(gate.position() - gate.forward() * 6 + Up * .2f, gate.rotation());
        car->get<Body>()->setVelocity(gate.forward() * 12);
        it.run(1);
    };
    through(race.carOf(race.board.standings[1]), first);
    EXPECT_EQ(gates->currentIndex, 0u) << "a rival opens no gate for her";
    auto hers = TownVehicles::now().m_Vehicle->object();
    // The finish comes before its turn and opens nothing: after both passages the index is 1, not
    // 2.
    through(hers, *World::find("Race_Finish"));
    through(hers, first);
    EXPECT_EQ(gates->currentIndex, 1u);
    auto& missed = *gates->CheckpointsList.at(1)->object();
    hers->setPose(missed.position() + missed.forward() * 20 + Up * .2f, missed.rotation());
    it.run(1);
    EXPECT_EQ(gates->currentIndex, 2u) << "nor is she sent back to one that she missed";
    EXPECT_EQ(std::ranges::count_if(gates->CheckpointsList, [](auto& gate) { return gate->object()->activeSelf(); }), 1) << "one shows the way";
    EXPECT_TRUE(gates->Arrow->active());
    TownPlayer::now().m_Character->get<DriveOmbraVehicle>()->StopAbility(true);
    it.run(1);
    EXPECT_NE(TownMessages::now().m_MessageText->text.find("You got out."), std::string::npos) << TownMessages::now().m_MessageText->text;
    it.run(8);
    EXPECT_EQ(race.start.phase, AgentRaceStarter::Phase::Idle);
    EXPECT_FALSE(World::find("Kaito") || World::find("Race/Arrow") || World::first<Checkpoint>());
    EXPECT_FALSE(race.start.object()->inChildren<Shape>(true)) << race.start.object()->inChildren<Shape>(true)->name() << " stays";
}

/// Wherever that happens on the course.
TEST(Missions, WhoHangsOnAPostInARaceStandsOnTheRoadAgain) {
    Town it;
    Race race;
    race.start.withPolice = false;
    auto box = World::find("Race_Player");
    it.drive("Car_SportsCar1", box->position() + Up * .1f, box->angles().y);
    ASSERT_TRUE(it.runUntil([&] { return race.start.phase == AgentRaceStarter::Phase::Racing; }, 12));
    auto car = World::find("Car_SportsCar1");
    auto away = [&] { return distance(flat(car->position()), flat(race.course.Nearest(car->position()).at)); };
    // The cross product of up and the way points sideways, so this is nine metres beside the road
    // at metre 200, two more than the check below asks for.
    car->setPosition(race.course.at(200) + cross(Up, race.course.wayAt(200)) * 9 + Up);
    car->get<Body>()->setKinematic(true);
    it.run(6);
    EXPECT_GT(away(), 7) << "who does not want to go on is left alone";
    TouchControls::keyDown("W");
    EXPECT_TRUE(it.runUntil([&] { return away() < 1; }, 8));
    TouchControls::keyUp("W");
    // This far off, help has to come with no key held down; at nine metres it waited for W.
    car->setPosition(race.course.at(200) + cross(Up, race.course.wayAt(200)) * 45 + Up);
    EXPECT_TRUE(it.runUntil([&] { return away() < 1; }, 10)) << "and who cannot find back";
    EXPECT_EQ(race.start.phase, AgentRaceStarter::Phase::Racing);

    race.start.End();
    auto waits = World::find("Race_Car");
    Vec3 home = waits->position();
    waits->setPosition(race.course.at(400));
    it.walkTo(home + Right * 3);
    EXPECT_TRUE(it.runUntil([&] { return distance(waits->position(), home) < 2; }, 3)) << "no car stands there for the next race";
}

TEST(Missions, ACarWaitsAtTheRaceAlsoForWhoeverLeftItNearBy) {
    Town it;
    auto waits = World::find("Race_Car");
    Vec3 home = waits->position(), meadow = home - Forward * 30;
    // She stands 20 metres on one side of the car's usual place and the car goes 30 to the other,
    // so 50 lie between them. Two seconds later it must still be away.
    it.walkTo(home + Forward * 20);
    it.run(2);
    waits->setPosition(meadow);
    it.run(2);
    EXPECT_GT(distance(waits->position(), home), 20) << "it goes while she looks";
    it.walkTo(home);                                   // a journey leads there again
    EXPECT_TRUE(it.runUntil([&] { return distance(waits->position(), home) < 2; }, 3));
}

TEST(Missions, WhoSpinsInARaceIsSoonOnTheWayAgain) {
    Town it;
    Race race;
    race.start.withPolice = false;                     // or it runs into whoever stands athwart
    auto box = World::find("Race_Player");
    it.drive("Car_SportsCar1", box->position() + Up * .1f, box->angles().y);
    ASSERT_TRUE(it.runUntil([&] { return race.start.phase == AgentRaceStarter::Phase::Racing; }, 12));
    Ref<Object> rival;
    for (auto& one : race.board.standings) {
        if (race.isHuman(one)) continue;
        if (rival) race.carOf(one)->destroyNow();
        else rival = race.carOf(one);
    }
    rival->get<Health>()->m_Invincible = true;
    auto& course = race.course;
    float all = 0, count = 0;
    // Keeps 60 metres from both ends, so that the goal, 15 metres further on, still lies before
    // the point where the metres start again from zero.
    for (float metres = 60; metres < course.length() - 60; metres += 460)
        for (float turned : {180.f, 90.f, -90.f}) {
            Vec3 way = course.wayAt(metres);
            // atan2(x, z) gives the heading of the road: a way along x is 90 degrees, and 180 more
            // makes 270, straight against it.
            rival->setPose(course.at(metres) + Up * .1f, Quat::angles(0, degrees(std::atan2(way.x, way.z)) + turned, 0));
            rival->get<Body>()->setVelocity({});
            rival->get<Body>()->setAngularVelocity({});
            float seconds = 0;
            auto  gone = [&] { return course.MetresTo(course.Nearest(rival->position())) - metres; };
            // Progress counts from 15 metres on. More than 120 is not taken for driving: the
            // nearest point has then jumped to another stretch, as when the car backs over the
            // start and its metres leap up to nearly the full length.
            while (seconds < 20 && !(gone() > 15 && gone() < 120)) {
                it.run(.5f);
                seconds += .5f;
            }
            all += seconds;
            count++;
            EXPECT_LT(seconds, 18) << "turned by " << turned << " at " << metres;       // centimetres decide how often it has to back off
        }
    // One start may take up to 18 seconds, but the mean has to stay under 7.5, so slowness spread
    // over many places shows up here.
    EXPECT_LT(all / count, 7.5f);
}

/// Whoever chose a race before the town was there finds it ready. Here her car drives itself from the start to the end.
TEST(Missions, ARaceIsCarriedIntoTheNextSceneAndDrivenToItsEnd) {
    // A bare TestWorld, because the object that carries the race has to be there before the scene
    // is loaded, and Town loads it in its constructor.
    TestWorld it("10:00");
    it.add<AgentRaceStarterInitiater>("Race for later")->AssignVars(4, 1, 1, 3, false);
    Scenes::load("Hollowmere");
    Time::setWantedRate(10);
    it.run(2);
    Race race;
    EXPECT_TRUE(it.runUntil([&] { return race.start.phase == AgentRaceStarter::Phase::Racing; }, 12));
    EXPECT_EQ(race.board.HowManyRacing(), 4);
    EXPECT_EQ(race.board.HowManyLaps(), 1);
    EXPECT_FALSE(World::find("Race for later") || World::find("Pato Car(AI)"));

    auto car = TownVehicles::now().m_Vehicle->object();
    for (bool on : {false, true}) car->get<AgentController>()->setEnabled(on);      // it sets off together with the others
    car->get<AICarDriver>()->setEnabled(true);
    auto arrived = [&] { return race.board.standings.at(0).finished; };
    it.run(5);
    EXPECT_FALSE(arrived()) << "the start is no finish";
    EXPECT_TRUE(it.runUntil(arrived, 240)) << "nobody comes round";
    EXPECT_GT(race.board.standings.at(0).seconds, 40);
    Time::setWantedRate(30);
}

// Feeds shares of a lap straight to a racer, without a world. Each is measured against the last
// one accepted: .15 after .01 is taken, .75 after .15 is not, and .9 is still too far from .15, so
// the shortcut stays at 1.15. The leap from .01 to .99 is refused as well, which leaves 1.01.
// Turning back from .3 to .2 is followed, to 1.2.
TEST(Missions, ARaceCountsOnlyRoundsThatWereDriven) {
    using Racer = AgentRaceManager::AgentsInRaceInfos;
    struct { const char* how; std::vector<float> shares; bool mayFinish; float progress; } const rounds[] = {
        {"driven", {.01f, .15f, .3f, .45f, .6f, .75f, .9f}, true, 1.9f},
        {"cut short", {.01f, .15f, .75f, .9f}, false, 1.15f},
        {"backwards over the line", {.01f, .99f, .9f}, false, 1.01f},
        {"turned round on the way", {.01f, .15f, .3f, .2f}, false, 1.2f},
    };
    for (auto& round : rounds) {
        Racer racer;
        racer.skipedFirstLap = true;
        for (float share : round.shares) racer.ReceiveProgress(share, .2f);
        EXPECT_EQ(racer.canFinishTheLap, round.mayFinish) << round.how;
        EXPECT_NEAR(racer.agentsCurrentLapProgress, round.progress, .001f) << round.how;
    }
}

/// Rivals stand close behind each other, and each one's name can be read.
TEST(Missions, ARaceEndsWithWhoCameWhen) {
    Town it;
    Race race;
    auto box = World::find("Race_Player");
    it.drive("Car_SportsCar1", box->position() + Up * .1f, box->angles().y);
    ASSERT_TRUE(it.runUntil([&] { return race.start.phase == AgentRaceStarter::Phase::Countdown; }, 4));
    it.run(1);
    auto labels = World::first<AgentHeadLabels>();
    ASSERT_TRUE(labels);
    Ref<Object> board = labels->object();
    std::vector<Ref<Place>> signs;
    for (auto& one : board->allInChildren<Place>())
        if (one->object()->name().find("RacerName") != std::string::npos) signs.push_back(one);
    EXPECT_GT(signs.size(), 1u);
    // Signs of equal size are clear of each other if their places differ by a full width or by a
    // full height; one of the two is enough.
    for (auto& one : signs)
        for (auto& other : signs)
            EXPECT_TRUE(one == other || std::abs(one->at.x - other->at.x) >= one->size.x || std::abs(one->at.y - other->at.y) >= one->size.y);

    auto reads = [&](const char* part) { return board->findBelow(part)->inChildren<Text>(true)->text; };
    ASSERT_TRUE(it.runUntil([&] { return race.start.phase == AgentRaceStarter::Phase::Racing; }, 6));
    it.run(12);                                        // the others are gone
    // Takes hold of her car's Health now and strikes it for 50 at each call. Nothing may be lost
    // during the race, something must be after it.
    auto isHurt = [strength = TownVehicles::now().m_Vehicle->object()->get<Health>()] {
        float before = strength->m_CurrentHealth;
        strength->Damage(50, {}, {});
        return strength->m_CurrentHealth < before;
    };
    EXPECT_FALSE(isHurt()) << "bumps would end her race";
    EXPECT_TRUE(reads("Lap").ends_with("1/2")) << reads("Lap");
    EXPECT_TRUE(reads("Position").ends_with("7/7")) << reads("Position");
    auto needle = [&] { return board->findBelow("Hand")->get<Place>()->spot().frame.turn; };
    float rests = needle();
    TouchControls::keyDown("W");
    it.run(2);
    TouchControls::keyUp("W");
    EXPECT_NEAR(std::stof(reads("Speed")), std::abs(TownVehicles::now().m_Vehicle->speed) * 3.6f, 3);
    EXPECT_GT(needle(), rests + 1) << "the clock's hand goes back with speed";
    EXPECT_FALSE(board->findBelow("End")->active());
    // On the last straight of their last round, one behind the other.
    auto arrive = [&](bool human) {
        float before = 10;
        for (auto& racer : race.board.standings) {
            if (race.isHuman(racer) != human) continue;
            // These values stand in for a race that was really driven: second lap of two, nearly
            // round, and allowed to finish. Without them the line would be crossed for nothing.
            racer.skipedFirstLap = racer.canFinishTheLap = true;
            racer.agentsLapNumber = 2;
            racer.longestLegalTravel = .95f;
            Vec3 way = flat(race.course.wayAt(-before));
            race.carOf(racer)->setPose(race.course.at(-before) + Up * .2f, Quat::looking(way));
            race.carOf(racer)->get<Body>()->setVelocity(way * 15);
            before += 8;
        }
        it.run(human ? 1 : 5);
    };
    arrive(true);
    EXPECT_TRUE(board->findBelow("End")->active());
    EXPECT_FALSE(board->findBelow("Dials")->active());
    EXPECT_TRUE(reads("Reached").ends_with("1/7")) << reads("Reached");
    auto before = reads("Results");
    auto car = TownVehicles::now().m_Vehicle->object();
    Vec3 at = car->position();
    arrive(false);
    EXPECT_GT(reads("Results").size(), before.size()) << "the others arrive, too";
    size_t colon = before.find(':');
    // A time such as 1:05 ends its line, so the line break comes three characters after the colon.
    EXPECT_TRUE(colon != before.npos && before.find('\n', colon) == colon + 3) << "no time in " << before;
    EXPECT_GT(distance(at, car->position()), 20) << "her car drives on by itself";
    it.run(21);
    EXPECT_FALSE(board || World::find("Kaito"));
    EXPECT_FALSE(car->get<AICarDriver>()) << "she has her wheel again";
    EXPECT_TRUE(isHurt());
}
