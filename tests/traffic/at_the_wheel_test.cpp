// The deeds that all drivers share, each alone on a wide floor.
#include "tests/vehicles/cars.hpp"
#include "traffic/at_the_wheel.hpp"

// The box is 2 high and raised by 1, so it stands on the floor. It is 1 thick, so its faces lie
// half a metre before and behind `at`.
static void wall(Vec3 at) {
    auto made = makeObject("Wall");
    made->setPosition(at + Up);
    made->add<BoxCollider>()->setSize({9, 2, 1});
}

TEST(AtTheWheel, HoldsASpeedUphillAndDownToAStand) {
    TestWorld town;
    town.ground();
    auto car = makeCar(town, "Car/CompactCar (White");
    auto hold = [&](float speed, float seconds) {
        // `Hold` is called anew before each frame, thirty times a second. The car is the same
        // throughout, so 3 is reached from 8 by slowing down.
        for (float t = 0; t < seconds; t += 1 / 30.f) {
            AtTheWheel(*car).Hold(speed);
            town.frames(1);
        }
        return car->speed;
    };
    EXPECT_NEAR(hold(8, 8), 8, .8f);
    EXPECT_NEAR(hold(3, 4), 3, .8f);
    EXPECT_NEAR(hold(0, 3), 0, .1f);
}

TEST(AtTheWheel, BacksUpUntilSomethingStandsBehindIt) {
    TestWorld town;
    town.ground();
    wall({0, 0, -8});
    auto car = makeCar(town, "Car/CompactCar (White");
    town.run(.5f);
    bool free = true;
    // The loop gives up after 300 frames, so `free` still being true afterwards means that the
    // wall was never noticed.
    for (int i = 0; i < 300 && free; i++) {
        free = AtTheWheel(*car).BackUp(2);
        EXPECT_GT(car->speed, -3.5f);
        town.frames(1);
    }
    EXPECT_FALSE(free);
    // It must really have backed up, and not have refused from the start.
    EXPECT_LT(car->object()->position().z, -3);
    EXPECT_EQ(car->lastImpact().speed, 0) << "it ran into the wall";
}

TEST(AtTheWheel, SeesHowFarTheWayIsFree) {
    TestWorld town;
    town.ground();
    wall({0, 0, 12});
    auto car = makeCar(town, "Car/SedanCar (2)");
    town.run(.5f);
    auto body = car->object()->get<BoxCollider>();
    auto ahead = AtTheWheel(*car).RoomAlong(Forward, 30), aside = AtTheWheel(*car).RoomAlong(Right, 30);
    // The wall's near face is at 11.5, and the room is counted from the car's front. A box 4 long
    // around the middle would leave 9.5.
    EXPECT_NEAR(ahead.metres, 11.5f - body->center().z - body->size().z / 2, .3f);
    EXPECT_EQ(ahead.before->name(), "Wall");
    EXPECT_FALSE(aside.before);
}
