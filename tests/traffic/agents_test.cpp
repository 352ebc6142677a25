// Minds that steer, shields that rise, things that move from point to point: each on a wide floor.
#include "combat/barrier_script.hpp"
#include "combat/health.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "tests/test_world.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/object_move_point.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/vehicle_controller.hpp"

// The target lies 100 straight ahead, so an agent left alone has no reason to steer sideways. What
// a test finds to the side comes from the neighbour.
static Ref<AgentController> agentAt(TestWorld& town, Vec3 at, bool police = false) {
    auto agent = town.add<AgentController>("Agent", at);
    agent->isPolice = police;
    agent->target = makeObject("Target");
    agent->target->setPosition(at + Forward * 100);
    return agent;
}

TEST(AgentCars, KeepOffEachOtherButPoliceMindsOnlyPolice) {
    // Police mind police and others mind others, but a police agent does not give way to one who
    // is not. In the last row the neighbour no longer exists.
    struct { bool own, other; bool gone, minds; } const cases[] = {{false, false, false, true}, {true, true, false, true}, {true, false, false, false}, {false, false, true, false}};
    for (auto& it : cases) {
        TestWorld town;
        // The other stands 1.5 to the right, so keeping off it shows as a steering vector that
        // points left, with x below -1.
        auto one = agentAt(town, {}, it.own), other = agentAt(town, {1.5f, 0, 0}, it.other);
        if (it.gone) other->object()->destroyNow();    // and nobody falls over it
        town.frames(3);
        EXPECT_EQ(one->SteerVector().x < -1, it.minds) << it.own << it.other << it.gone;
    }
}

TEST(AgentCars, KnowTheirSpeedAlsoAfterTheGameStoodStill) {
    TestWorld town;
    auto agent = agentAt(town, {});
    for (int i = 0; i < 10; i++) {
        agent->object()->move(Forward * .2f);
        // The clock stands still for the frames 6 and 7, while the agent is still moved by .2 each
        // time. A speed worked out as way by time would divide by zero there, so it has to stay
        // finite and above 1.
        if (i == 6) Time::setScale(0);
        town.frames(1);
        if (i == 7) Time::setScale(1);
        ASSERT_TRUE(std::isfinite(agent->velocity.z) && agent->velocity.z > 1) << i;
    }
}

TEST(AgentCars, DriveRoundAWallToWhereTheyAreSent) {
    TestWorld town;
    town.ground();
    auto wall = makeObject("Wall");
    wall->setPosition({0, 1, 25});
    // The wall reaches 4.5 to each side. The straight line to the goal crosses it at x = 1.25, so
    // the car cannot get there without turning aside.
    wall->add<BoxCollider>()->setSize({9, 2, 1});
    auto car = makeAgentCar("Car/Car_SUV", "Somebody", 212, {});
    auto goal = makeObject("Goal");
    goal->setPosition({3, 0, 60});
    // The target is set before the car is switched on, so its first frame already knows where to
    // go.
    car->get<AgentController>()->target = goal;
    car->setActive(true);
    EXPECT_TRUE(town.runUntil([&] { return distance(car->position(), goal->position()) < 8; }, 40)) << car->position().x << "," << car->position().z;
    // An upward axis of .95 allows a lean of about 18 degrees: the car must arrive on its wheels.
    EXPECT_GT(car->up().y, .95f);
}

/// Near the line they drive as they like, from farther off back to it; whoever is after somebody is not led.
TEST(AgentCars, FollowTheLineOfARace) {
    // An agent 4 beside the line keeps its 4, while one 12 beside it is led back to 5. The last
    // row stands at 4 as well, but is policing and gets no lead.
    struct { float beside; bool policing; float led; } const cases[] = {{0, false, 0}, {4, false, 4}, {12, false, 5}, {4, true, 4}};
    for (auto& it : cases) {
        TestWorld town;
        auto line = town.add<AgentPathCreator>("Race");
        for (float z : {0.f, 10.f, 20.f, 30.f, 40.f}) line->points.push_back({0, 0, z});
        line->StartTheRace();
        // Starting the race turns the five points into a finer path, which must be no longer than
        // the 40 between the first and the last.
        EXPECT_EQ(line->path.size(), 44u);
        EXPECT_NEAR(line->length(), 40, .1f);
        auto agent = agentAt(town, {it.beside, 0, 12});
        line->AddNewAgent(agent);
        agent->policing = it.policing;
        // The agent jumps from 12 to 17 along the line, so a target that leads it has to move on
        // too.
        agent->object()->move(Forward * 5);
        town.frames(4);                                // it stands again
        EXPECT_NEAR(agent->target->position().x, it.led, .1f);
        // Only a led agent has its target carried beyond 14. For one that is policing it must stay
        // behind that mark.
        EXPECT_EQ(agent->target->position().z > 14, !it.policing);
    }
}

/// Whoever drives for the town or in a race: hands on the wheel, hair under the roof.
TEST(AgentCars, FitTheirDrivers) {
    struct { const char* car; int driver; } const pairs[] = {{"Car/SedanCar1(Patrol)", 212}, {"Car/KeitoraCar1(Patrol)", 203}, {"Car/MiniBanCar1(Patrol)", 204}, {"Car/CompactCar (Blue)(Patrol)", 214},
        {"Car/Car_SportsCar1", 213}, {"Car/Car_SUV", 204}, {"Car/SedanCar (2)", 206}, {"Car/Car_MobMaru", 214}, {"Car/Car_MobMiniban", 216}, {"Car/Car_Fast_PatoCar", 217}};
    for (auto& [path, driver] : pairs) {
        TestWorld town;
        town.ground();
        auto car = makeAgentCar(path, "Somebody", driver, {});
        car->setActive(true);
        // Half a second passes before measuring, so that the car has come to rest and the driver
        // has taken his pose.
        town.run(.5f);
        auto  body = car->findBelow("Driver")->get<Animator>();
        auto  wheel = car->get<VehicleController>()->SteeringWheel;
        // The grips are children of the steering wheel, so the hands are measured against the
        // wheel as it is turned now.
        for (auto [hand, grip] : {std::pair{Bone::LeftHand, "GripL"}, {Bone::RightHand, "GripR"}})
            EXPECT_LT(distance(body->bone(hand)->position(), wheel->find(grip)->position()), .08f) << path;
        // The hair is taken to reach .24 above the head bone. Both heights are in the car's own
        // space, so it does not matter how the car stands on its springs.
        float hair = car->toLocal(body->bone(Bone::Head)->position()).y + .24f;
        // At least .04 has to remain between the hair and the highest point of the mesh.
        EXPECT_LT(hair, car->get<Shape>()->mesh->bounds.high.y - .04f) << path;
    }
}

TEST(AgentCars, GoForWhoeverRamsThemForAMoment) {
    TestWorld town;
    town.managers();
    town.ground();
    auto car = makeAgentCar("Car/Car_SUV", "Somebody", 212, {});
    auto goal = makeObject("Goal"), player = makeObject("Player"), wall = makeObject("Wall");
    // The tag is set before any hit, as the car has to tell the player from a wall by what it is
    // given.
    player->setTag("Player");
    car->get<AgentController>()->target = goal;
    car->setActive(true);
    town.run(.5f);
    // The wall comes first: it must leave the goal alone, which could not be seen once the player
    // had become the target.
    struct { Ref<Object> by, then; } const hits[] = {{wall, goal}, {player, player}};
    for (auto& [by, then] : hits) {
        car->get<CarHealth>()->Damage(5, {}, {}, 0, by);
        EXPECT_EQ(car->get<AgentController>()->target, then);
    }
    // After seven seconds without another hit the car must have gone back to its old goal by
    // itself.
    town.run(7);
    EXPECT_EQ(car->get<AgentController>()->target, goal);
}

TEST(AgentCars, StrikeSparksFromAWall) {
    TestWorld town;
    town.managers();
    town.ground();
    auto wall = makeObject("Wall");
    // The near face of the wall is at 7.5, so at 15 metres a second the car needs about half a
    // second or less to reach it. The limit of two seconds leaves room to spare.
    wall->setPosition({0, 1, 8});
    wall->add<BoxCollider>()->setSize({9, 2, 1});
    auto car = makeAgentCar("Car/Car_SUV", "Somebody", 212, {});
    car->setActive(true);
    town.run(.5f);
    auto sparks = [] { return std::ranges::count_if(World::all<Particles>(), [](auto& one) { return one->effect.find("Spark") != std::string::npos && one->playing(); }); };
    // None may play before the drive, or the wait below would end at once without any collision.
    EXPECT_EQ(sparks(), 0);
    car->get<Body>()->setVelocity(Forward * 15);
    EXPECT_TRUE(town.runUntil([&] { return sparks() > 0; }, 2));
}

TEST(Shields, RiseOneByOneAndAreDownWithTheFirstThatBreaks) {
    TestWorld town;
    auto caster = town.add<BoxCollider>("Caster")->object();
    auto ring = makeObject("Ring", caster);
    // The ring stays off until its type and segments are set, so the script does not start with an
    // empty list.
    ring->setActive(false);
    auto shield = ring->add<BarrierScript>();
    shield->btype = BarrierType::CoinTubeHalf;
    for (int i = 0; i < 4; i++) shield->Objs.push_back(makeObject("Segment", ring)->add<Health>());
    ring->setActive(true);
    town.frames(1);
    // This asks for each segment's own switch, whatever the state of the ring above it.
    auto up = [&] { return std::ranges::count_if(shield->Objs, [](auto& one) { return one->object()->activeSelf(); }); };
    EXPECT_EQ(up(), 0);
    shield->BarrierStart();
    town.run(.5f);
    EXPECT_EQ(up(), 4);
    EXPECT_EQ(shield->BarrierLife, 1);
    shield->LifeMinus();
    // The second call finds the life already at 0 and must not take it to -1.
    shield->LifeMinus();
    EXPECT_EQ(shield->BarrierLife, 0);
}

TEST(Movers, GoFromPointToPointOnceOrForEver) {
    for (bool loops : {false, true}) {
        TestWorld town;
        // The way is 2 to the first point and 2 to the second, one second at speed 4, so three
        // seconds are plenty. Without a loop the mover then switches itself off near the last
        // point. With one it must still be enabled, wherever it happens to be.
        auto mover = town.add<ObjectMovePoint>("Mover");
        mover->speed = 4;
        mover->Loop = loops;
        for (Vec3 at : {Vec3{2, 0, 0}, {2, 0, 2}}) {
            mover->MovePoints.push_back(makeObject("Point"));
            mover->MovePoints.back()->setPosition(at);
        }
        town.run(3);
        EXPECT_EQ(mover->enabled(), loops);
        EXPECT_TRUE(loops || distance(mover->object()->position(), {2, 0, 2}) < .3f);
    }
}

TEST(Shields, OfTheGreatOnesStopWhateverComesWhileTheyAreUp) {
    TestWorld town;
    town.managers();
    auto shield = town.make<BarrierScript>("Enemy/Shield", {});
    // The ray comes from z = 20 at height 3 and ends at z = 6. The `Health` is looked for upwards
    // from the collider that was hit, and null means that nothing was met or that it has none.
    auto met = [&] {
        RayHit hit;
        return Physics::ray({0, 3, 20}, -Forward, &hit, 14) ? hit.object->inParents<Health>() : nullptr;
    };
    town.run(.5f);
    EXPECT_FALSE(met()) << "it is down";
    shield->BarrierStart();
    town.run(.5f);
    ASSERT_TRUE(met());
    // The shield takes 50 damage and must still be there half a second later.
    met()->Damage(50, {}, {});
    town.run(.5f);
    EXPECT_TRUE(met()) << "nobody takes them for safe who are not";
    shield->BarrierEnd();
    // No frame runs in between: the end has to take the shield out of the way of rays at once.
    EXPECT_FALSE(met());
}

TEST(Invaders, WearDownLeapAndBurst) {
    TestWorld town;
    town.managers();
    town.ground();
    auto sphere = town.make<UFO_AI>("Enemy/UFO_BlackSphere", {0, 5, 0});
    Waves safe;
    // The only wave has this flag set, and `DamageCnt` is 2: the first two hits must leave the
    // health full, and the third is the first to lower it.
    safe.Muteki = true;
    sphere->waves = {safe};
    sphere->DamageCnt = 2;
    town.run(.2f);
    auto health = sphere->object()->get<Health>();
    for (int hit = 1; hit <= 3; hit++) {
        health->Damage(10, {}, {});
        EXPECT_EQ(health->m_CurrentHealth < health->m_MaxHealth, hit > 2) << hit;
    }

    // The speed is read three times: under 1 after 1.5 seconds, over 1 again after 2.5, and by 4.5
    // the bird is gone, which is past its `DestroyCount` of 4.
    auto bird = town.make<UFO_AI>("Enemy/UFO_ToriSpeed", {9, 3, 0});
    bird->isMoveMode = UFOMoveMode::Chase;
    bird->speed = 2;
    bird->DestroyCount = 4;
    town.run(1.5f);
    EXPECT_LT(bird->speed, 1);
    town.run(1);
    EXPECT_GT(bird->speed, 1);
    town.run(2);
    // The reference may be empty by now, so it is tested before anything is asked of it.
    EXPECT_FALSE(bird && bird->object()->get<Health>()->IsAlive());
}

/// More enemies than places, a last wave that was never written, an enemy that is gone before it is counted.
TEST(Invaders, DoNotMindWhatIsMissing) {
    TestWorld town;
    town.managers();
    town.ground();
    auto mother = town.make<UFO_AI>("Enemy/UFO_HAGE", {0, 3, 0});
    // A last wave on death is asked for although no waves were set, so the death must bring out
    // nobody.
    mother->FinalWaveOnDead = true;
    mother->object()->get<Health>()->InstantDeath();
    town.run(1);
    EXPECT_EQ(mother->SpawnedObj.size(), 0);

    auto caller = town.make<UFO_AI>("Enemy/UFO_HAGE", {9, 3, 0});
    Waves wave;
    // Three enemies share one place. At .2 seconds apart they are all out well within the two
    // seconds below.
    wave.enemyTypes = {UFOEnemyKind::UFOminiA, UFOEnemyKind::TakoZako, UFOEnemyKind::UFOminiA};
    wave.SpawnInterval = .2f;
    wave.WaveEndType = WaveCondition::DefeatEnemiesAll;
    caller->waves = {wave};
    caller->EnemySpawnPoint = {makeObject("Place")};
    town.run(2);
    EXPECT_EQ(caller->SpawnedObj.size(), 3);
    // They are removed without being damaged or killed, and the wave must still count them as
    // defeated and move on from 0 to 1.
    for (auto& one : caller->SpawnedObj) one->destroyNow();
    town.run(.5f);
    EXPECT_EQ(caller->wave(), 1);
}
