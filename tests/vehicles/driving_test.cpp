// Getting in, driving and getting out, by keys, in the real town.
#include "combat/health.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "town/town_warps.hpp"
#include "vehicles/car_attack.hpp"

// The whole way by keys: walk until the prompt shows, press E, reverse, brake and get out while
// the car may still be rolling.
TEST(Driving, ThePlayerWalksToACarDrivesAndGetsOut) {
    Driver it;
    it.stand({26.4f, .12f, -80}, 90);
    TouchControls::keyDown("W");
    EXPECT_TRUE(it.runUntil([&] { return it.body().get<DriveOmbraVehicle>()->m_ShowIndicator; }, 4)) << "nobody invites her in";
    TouchControls::keyUp("W");
    it.press("E", .1f);
    // The vehicle is registered before the ride is checked; the further second lets her settle
    // before her hands are measured.
    ASSERT_TRUE(it.runUntil([&] { return TownVehicles::now().m_Vehicle == it.car; }, 3)) << "she walks up to it and gets in";
    it.run(1);
    ASSERT_TRUE(it.drives());
    auto animator = it.body().get<Animator>();
    for (auto [hand, grip] : {std::pair{Bone::LeftHand, "GripL"}, {Bone::RightHand, "GripR"}})
        EXPECT_LT(distance(animator->bone(hand)->position(), it.car->SteeringWheel->find(grip)->position()), .06f) << grip;

    Vec3 home = it.car->object()->position();
    it.press("S", 2);
    TouchControls::keyDown("Space");
    it.run(.1f);
    // Read while the key is still down, since the value stands for the held brake.
    EXPECT_EQ(it.car->handbrakeInput, 1);
    TouchControls::keyUp("Space");
    EXPECT_GT(distance(it.car->object()->position(), home), 3);
    EXPECT_LT(distance(it.body().position(), it.car->object()->position()), 1.5f);
    it.press("E", .1f);
    // Getting out may take up to 4 s because the car has to come to a stop first.
    EXPECT_TRUE(it.runUntil([&] { return !it.drives(); }, 4)) << "the car does not stop for who wants to get out";
    it.expectFree("by key");
    it.run(1);
    // Once left, the parked car must be kinematic, so that physics no longer pushes it about.
    EXPECT_TRUE(it.car->object()->get<Body>()->isKinematic());
}

TEST(Driving, TheSportsCarWinsItsTrophyOnTheLakeRoad) {
    Driver it;
    // The controller is searched for among the children here, and the pose below goes to the
    // object that carries it.
    it.car = World::find("Car_SportsCar1")->inChildren<VehicleController>(true);
    it.car->object()->setPose({328, 22.4f, 712}, {});
    it.stand({330.2f, 22.3f, 712}, 0);
    auto& drive = *it.body().get<DriveOmbraVehicle>();
    // Naming the car by hand replaces the walk up to it; it has to be set before the ability
    // starts.
    drive.m_VehicleController = it.car;
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(&drive));
    it.run(2);
    TouchControls::keyDown("W");
    // Waits at most 25 s with the pedal down; the message gives the speed at that moment, which
    // tells a slow car from a missed trophy.
    EXPECT_TRUE(it.runUntil([] { return TownVehicles::now().TrophyCar230Clear; }, 25)) << TownVehicles::now().SpeedValue << " km/h before it ends";
    TouchControls::keyUp("W");
}

TEST(Driving, ByTouchTheWheelSteersAndTheFirstStepOnThePedalIsGentle) {
    Driver it;
    it.car->object()->setPose({56.6f, .2f, -100}, {});
    it.stand({58.4f, .2f, -100}, 0);
    auto& drive = *it.body().get<DriveOmbraVehicle>();
    drive.m_VehicleController = it.car;
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(&drive));
    it.run(1);

    Vec2 pedal = middleOf("/Play/Buttons/GasPedal"), wheel = middleOf("/Play/WheelControll");
    Touches::begin(1, pedal);
    it.run(.1f);
    // A tenth of a second into the first touch the throttle may be anywhere from .3 to .7; at .3 s
    // it must be full.
    EXPECT_NEAR(it.car->throttleInput, .5f, .2f);
    it.run(.2f);
    EXPECT_EQ(it.car->throttleInput, 1);
    Touches::end(1);
    it.frames(3);
    EXPECT_EQ(it.car->throttleInput, 0);
    Touches::begin(1, pedal);
    it.frames(3);
    // The second touch gets only three frames to reach full throttle, so a ramp that started over
    // on each touch would fail here.
    EXPECT_EQ(it.car->throttleInput, 1) << "only the first";
    Touches::end(1);
    Touches::begin(1, middleOf("/Play/Buttons/BrakePedal"));
    it.run(.5f);
    // The difference is tested, so either a negative throttle or a positive brake input satisfies
    // it.
    EXPECT_LT(it.car->throttleInput - it.car->brakeInput, 0) << "the other pedal";
    Touches::end(1);
    it.frames(3);

    // The finger lands 40 above the wheel's middle and moves to 40 beside it, a quarter turn. The
    // frame between lets the wheel take the first point as its start. With 150 degrees as full
    // lock, 90 / 150 gives .6.
    Touches::begin(2, wheel + Vec2{0, 40});
    it.frames(1);
    Touches::move(2, wheel + Vec2{40, 0});
    it.run(.3f);
    EXPECT_NEAR(it.car->steerInput, 90 / 150.f, .02f);
    Touches::end(2);
    it.run(.5f);
    EXPECT_NEAR(it.car->steerInput, 0, .01f);
    EXPECT_FALSE(World::find("/Play/Buttons/Weapon")) << "it would lie under the pedal";
    // Runs a second before measuring, so the camera has time to reach its new place; each call
    // therefore moves the world on.
    auto eyes = [&] {
        it.run(1);
        return distance(Camera::main()->object()->position(), it.car->object()->position());
    };
    float behind = eyes();
    Vec2  view = middleOf("/Play/Buttons/CarCameraChange");
    // Two separate taps, with frames both down and up, so that they are not taken for one long
    // touch.
    for (int i = 0; i < 2; i++) {
        Touches::begin(3, view);
        it.frames(2);
        Touches::end(3);
        it.frames(2);
    }
    EXPECT_GT(eyes(), behind + 20) << "from far off";
    it.press("I", .1f);
    EXPECT_TRUE(World::find("/Screens/Hud/SystemMessage")) << "the bag stays closed, and she hears why";
    drive.StopAbility(true);
    it.frames(2);
    EXPECT_TRUE(World::find("/Play/Buttons/Weapon"));
}

/// However a drive ends, she stands on free ground and can walk.
TEST(Driving, NobodyIsLeftInAWallInTheAirOrWithoutControls) {
    Driver it;
    auto& drive = *it.body().get<DriveOmbraVehicle>();
    auto  body = it.car->object()->get<Body>();
    // One row for each ending: where the car is put once she sits in it, how it is turned and
    // moving, and what then ends the drive. The functions hold references to the locals above and
    // run only inside the loop.
    struct { const char* how; Vec3 at, angles, velocity; std::function<void()> end; } const ends[] = {
        {"at speed", {56.6f, .2f, -100}, {}, {0, 0, 20}, [&] { drive.StopAbility(true); }},
        {"in the air", {56.6f, 14, -100}, {}, {}, [&] { drive.StopAbility(true); }},
        {"on the roof", {56.6f, 1.6f, -100}, {0, 0, 180}, {}, [&] { drive.StopAbility(true); }},
        {"wrecked", {56.6f, .2f, -100}, {}, {}, [&] { it.car->BrokenFlag = true; }},
        {"the car vanishes", {56.6f, .2f, -100}, {}, {}, [&] { it.car->object()->setActive(false); }},
        {"warped away", {56.6f, .2f, -100}, {}, {}, [&] { TownWarps::now().Warp(World::find("Warp_Beach")); }},
    };
    for (auto& end : ends) {
        // Undoes what an earlier row left behind: the wrecked car is whole again and the vanished
        // one active, or she could not get in for the next row.
        it.car->BrokenFlag = false;
        it.car->object()->setActive(true);
        it.car->object()->setPose({56.6f, .2f, -100}, {});
        it.stand({58.4f, .2f, -100}, 0);
        drive.m_VehicleController = it.car;
        ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(&drive)) << end.how;
        it.run(.5f);
        // The row's pose comes only after she has got in on level ground, because the case is
        // about leaving the car there, not entering it.
        it.car->object()->setPose(end.at, Quat::angles(end.angles));
        body->setVelocity(end.velocity);
        it.frames(2);
        end.end();
        // Two frames let the ending take effect; expectFree then gives it another second before
        // judging.
        it.frames(2);
        it.expectFree(end.how);
    }
}

/// Boy, girl and child: hands on the wheel, eyes over the dashboard, hair under the roof, in low cars and high ones.
TEST(Driving, EveryPlayerFitsBehindTheWheel) {
    Driver it;
    for (int slot : {0, 1, 2}) {
        TownPlayer::now().ChangeSelectCharacter(slot, true);
        it.run(1);
        for (const char* name : {"CompactCar (White", "Car_SportsCar1", "Car_SUV"}) {
            std::string who = it.body().name() + " in " + name;
            it.car = World::find(name)->get<VehicleController>();
            Object& car = *it.car->object();
            // The place is given in the car's own space, 1.4 m to its side, so it fits however the
            // car is parked.
            it.stand(car.toWorld({1.4f, 0, 0}), 0);
            // Fetched inside the loop because a change of slot can change the character; a
            // reference from an earlier slot would miss the new one.
            auto& drive = *it.body().get<DriveOmbraVehicle>();
            drive.m_VehicleController = it.car;
            ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(&drive)) << who;
            it.run(1);
            auto animator = it.body().get<Animator>();
            for (auto [hand, grip] : {std::pair{Bone::LeftHand, "GripL"}, {Bone::RightHand, "GripR"}})
                EXPECT_LT(distance(animator->bone(hand)->position(), it.car->SteeringWheel->find(grip)->position()), .08f) << who;
            // Both heights are measured in the car's space, so a sloping parking place does not
            // distort them.
            float eyes = car.toLocal(animator->bone(Bone::Head)->position()).y, wheel = car.toLocal(it.car->SteeringWheel->position()).y;
            EXPECT_GT(eyes, wheel + .1f) << who;
            // The head bone sits below the top of the hair, hence .2 m on top: under a roof at 1.4
            // m the bone must stay below 1.2 m.
            EXPECT_LT(eyes + .2f, car.get<Shape>()->mesh->bounds.high.y) << who;
            // Leaves the car before the next one is tried, as the same ability is started again
            // for it.
            drive.StopAbility(true);
            it.run(.3f);
        }
    }
}

TEST(Driving, AFriendComesAlongAndGetsOutToo) {
    Driver it;
    it.stand({28.6f, .12f, -79.5f}, 90);
    // The friend has to be following before the player gets in, as it is the player's ride that
    // brings her to the car.
    Object& mate = it.takeFriend({27, .12f, -78});
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 2));
    auto sit = mate.get<Sit>();
    // Up to 15 s, since she has to reach the car on her own before she can sit.
    EXPECT_TRUE(it.runUntil([&] { return sit->IsActive(); }, 15)) << "she is left behind";
    it.run(1);
    EXPECT_TRUE(it.car->object()->get<CarAttack>()->Passenger_ChatEvent) << "she has no word for a crash";
    Vec3 head = it.car->object()->toLocal(mate.get<Animator>()->bone(Bone::Head)->position());
    EXPECT_LT(head.y + .2f, it.car->object()->get<Shape>()->mesh->bounds.high.y) << "her head is through the roof";
    EXPECT_GT(distance(mate.position(), it.body().position()), .4f) << "she sits on the driver's lap";
    it.press("S", 1);
    // After a second in reverse she must still be within 2 m, which shows that she is carried
    // along and not left sitting in the street.
    EXPECT_LT(distance(mate.position(), it.car->object()->position()), 2);
    it.press("E", .1f);
    EXPECT_TRUE(it.runUntil([&] { return !it.drives() && !sit->IsActive(); }, 6));
    it.run(.3f);
    // Sideways distance from the car's middle line, in its own space: more than .8 m on either
    // side puts her outside.
    EXPECT_GT(std::abs(it.car->object()->toLocal(mate.position()).x), .8f) << "she stands in the car";
}

TEST(Driving, AFriendWhoIsKnockedOutOnTheWayLiesOnTheStreetNotInTheCar) {
    Driver it;
    it.stand({28.6f, .12f, -79.5f}, 90);
    Object& mate = it.takeFriend({27, .12f, -78});
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return mate.get<Sit>()->IsActive(); }, 15));
    Object& car = *it.car->object();
    // The car is moved with both aboard to a spot known to the other tests, so the distances below
    // have a fixed origin.
    car.setPose({56.6f, .1f, -100}, {});
    it.run(1);
    mate.get<Health>()->Damage(10000, mate.position(), {});
    it.run(3);
    Vec3 hips = mate.get<Animator>()->bone(Bone::Hips)->position(), aside = car.toLocal(hips);
    EXPECT_FALSE(mate.isBelow(&car));
    EXPECT_LT(hips.y, .6f);
    // Clear of the car means beyond .8 m to a side or 1.8 m to the front or back; either is
    // enough. At x .3 and z 2.1 she lies behind or before it and passes.
    EXPECT_TRUE(std::abs(aside.x) > .8f || std::abs(aside.z) > 1.8f) << aside.x << " " << aside.z;
    EXPECT_LT(length(aside), 9) << "she is farther than the pavement";
    // A body let go inside the car's colliders could push it away, so the car may have shifted by
    // less than half a metre.
    EXPECT_LT(distance(car.position(), {56.6f, .1f, -100}), .5f) << "the car is flung away";
    EXPECT_TRUE(it.drives());
}

TEST(Driving, WhoDrivesIntoTheSeaSwimsAndTheCarIsBackAtHomeLater) {
    Driver it;
    // Taken before the drive, as this is the place the car has to return to.
    Vec3 home = it.car->object()->position();
    it.stand({28.6f, .12f, -79.5f}, 90);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 2));
    it.car->object()->setPose({40, -1, -330}, Quat::angles(0, 180, 0));
    EXPECT_TRUE(it.runUntil([&] { return !it.drives(); }, 3));
    EXPECT_TRUE(it.runUntil([&] { return it.body().get<Swim>()->IsActive(); }, 3));
    Vec3 from = it.body().position();
    it.press("W", 2);
    EXPECT_GT(distance(it.body().position(), from), .5f);
    // She is put back on land before the wait, which runs up to 40 s until the car is whole again.
    it.stand({58.4f, .2f, -150}, 0);
    EXPECT_TRUE(it.runUntil([&] { return !it.car->BrokenFlag; }, 40));
    EXPECT_LT(distance(it.car->object()->position(), home), .5f);
}

TEST(Driving, WhoeverLeavesTheStreetComesBackOntoIt) {
    Driver it;
    it.stand({26.4f, .12f, -80}, 90);
    it.press("W", 1);
    it.press("E", .1f);
    it.run(1);
    ASSERT_TRUE(it.drives());
    Object& car = *it.car->object();
    struct { Vec3 from; float turn; const char* where; } const ways[] = {
        {{440, 0, -10}, 0, "south of the front street"}, {{440, 0, -9}, 45, "there, slantwise"}, {{474, 0, 20}, -30, "below the eastern hills"},
        {{472, 0, -8}, -45, "their corner"},             {{60, 27, 692}, 0, "the road to the lake"}, {{200, 25, 711}, 180, "its other side"}};
    for (auto& [from, turn, where] : ways) {
        RayHit below;
        // The heights in the table are only rough. The ray runs from 3 m above to 6 m below: for y
        // 27 it searches from 30 down to 21. The car itself is left out, or it could be found as
        // its own ground.
        ASSERT_TRUE(Physics::ray(from + Up * 3, -Up, &below, 9, QueryLayers, Triggers::Ignore, &car));
        car.setPose(below.point + Up * .1f, Quat::angles(0, turn, 0));
        // Takes away the speed of the previous way, which would otherwise help the car along this
        // one.
        it.car->StopVehicle();
        it.run(.5f);
        float least = 1;
        TouchControls::keyDown("W");
        // The comma lets each check first record the lowest tilt so far and then test the
        // distance, so a brief tip on the way is not missed. The 7 m are measured flat, without
        // climb or drop.
        bool there = it.runUntil([&] { return least = std::min(least, car.up().y), distance(flat(car.position()), flat(from)) > 7; }, 4);
        TouchControls::keyUp("W");
        EXPECT_TRUE(there) << where;
        // An up.y of .97 is a tilt of about 14 degrees.
        EXPECT_GT(least, .97f) << where;
        // Speed along its nose, so a car that slides sideways or has run against something does
        // not pass.
        EXPECT_GT(dot(it.car->object()->get<Body>()->velocity(), car.forward()), 3) << where;
    }
}

TEST(Driving, AKeyPutsTheCarBackOnItsWheels) {
    Driver it;
    it.stand({26.4f, .12f, -80}, 90);
    // With the car named beforehand, E works without the walk that would bring up the prompt.
    it.body().get<DriveOmbraVehicle>()->m_VehicleController = it.car;
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return TownVehicles::now().m_Vehicle == it.car; }, 3));
    it.car->object()->setPose({56.6f, 1.6f, -100}, Quat::angles(0, 0, 180));
    it.run(.3f);
    // Proves that the car really lies on its roof; without this, the key might seem to work on a
    // car that had righted itself.
    ASSERT_LT(it.car->object()->up().y, 0);
    it.press("Return", .1f);
    EXPECT_GT(it.car->object()->up().y, .9f);
    EXPECT_TRUE(it.drives());
}
