// Cars, as they come out of their files, on a wide floor.
#include "platform/picture.hpp"
#include "tests/vehicles/cars.hpp"
#include "vehicles/vehicle_damage.hpp"

// Some tests take kinds by index: 0 is the compact car and 5 is "SyoubouCar (1)". Adding at the
// end is harmless, another order changes what they test.
static const char* const kinds[] = {"Car/CompactCar (White", "Car/Car_SportsCar1", "Car/Car_SUV", "Car/MiniBanCar1(Patrol)", "Car/KeitoraCar1(Patrol)",
                                    "Car/SyoubouCar (1)", "Car/Car_MobBathToyDuck", "Car/KyukyuSyaNew1Car"};

TEST(Cars, StandOnTheirWheelsGoAndStop) {
    for (auto* path : kinds) {
        TestWorld town;
        town.ground();
        auto car = makeCar(town, path);
        town.run(2);
        // A car's origin lies at road level, so a car that stands properly has a height of 0; the
        // wheel count rules out one that rests on its body.
        EXPECT_NEAR(car->object()->position().y, 0, .04f) << path;
        EXPECT_EQ(car->wheelsOnGround(), 4) << path;
        EXPECT_LT(length(car->object()->get<Body>()->velocity()), .05f) << path;

        car->throttleInput = 1;
        town.run(4);
        EXPECT_GT(car->speed, 8) << path;
        // Without steering, four seconds at full throttle must not carry it more than 1 to either
        // side.
        EXPECT_NEAR(car->object()->position().x, 0, 1) << path;
        car->throttleInput = 0;
        car->brakeInput = 1;
        town.run(3);
        // The size of the speed is checked, not its sign: a brake that pushed the car backwards
        // would fail too.
        EXPECT_LT(std::abs(car->speed), .3f) << path;
        EXPECT_GT(car->object()->up().y, .99f) << path;
    }
}

TEST(Cars, LetABrakedWheelSlipByItsShareOfTheSpeed) {
    for (float share : {.2f, .6f}) {
        TestWorld town;
        town.ground();
        auto car = makeCar(town, kinds[0]);
        town.run(1);
        car->object()->get<Body>()->setVelocity({0, 0, 15});
        car->brakeMode = VehicleController::BrakeMode::Ratio;
        car->maxBrakeRatio = share;
        // The assistance would ease the brake by its own rule; at 0 the ratio alone limits the
        // slip.
        car->brakeAssistRatio = 0;
        car->maxBrakeForce = 1e5f;                     // more than any tyre takes up
        car->brakeInput = 1;
        // Two frames are enough for the wheel to reach its slip, while the car has hardly lost any
        // speed.
        town.frames(2);
        auto& wheel = car->wheelData()[0];
        // The speed of the rim divided by that of the road is what slip leaves over. At 15 with a
        // share of .2 the rim runs at 12, and 12 / 15 = .8; with .6 it runs at 6, which gives .4.
        EXPECT_NEAR(wheel.angularVelocity * car->wheels[0].wheelCollider->Radius / wheel.localVelocity.y, 1 - share, .03f);
    }
}

TEST(Cars, TakeOneStepAtATimeWhilePaused) {
    TestWorld town;
    town.ground();
    auto car = makeCar(town, kinds[0]);
    town.run(2);
    // Each call lets four frames pass before it measures, so the calls below are also what moves
    // time on. Height is left out, as the springs may still be working.
    auto fast = [&] {
        town.frames(4);
        return length(flat(car->object()->get<Body>()->velocity()));
    };
    car->setPaused(true);
    car->throttleInput = 1;
    EXPECT_LT(fast(), .01f);
    car->SingleStep();
    float once = fast();
    EXPECT_GT(once, .02f);
    // The speed has to stay what the one step made it: neither the throttle nor the tyres may act
    // again until the next step is asked for.
    EXPECT_NEAR(fast(), once, .01f);
}

TEST(Cars, StandOnASlopeWhileTheirBrakeIsHeld) {
    for (auto* path : {kinds[0], kinds[5]}) {
        TestWorld town;
        town.ground()->setRotation(Quat::angles(-9, 0, 0));
        auto car = makeCar(town, path, {0, .1f, 0});
        // The car is tilted like the floor, so that all its wheels touch at once and it does not
        // first drop onto the slope.
        car->object()->setRotation(Quat::angles(-9, 0, 0));
        car->brakeInput = 1;
        town.run(2);
        // The place is noted after two seconds, so that the settling of the springs is not counted
        // as creeping during the ten that follow.
        Vec3 there = car->object()->position();
        town.run(10);
        EXPECT_LT(distance(car->object()->position(), there), .02f) << path;
        // The counter-check: the slope is steep enough to move the car, so it was the brake that
        // held it.
        car->brakeInput = 0;
        town.run(2);
        EXPECT_GT(distance(car->object()->position(), there), .5f) << path << " stands with nobody's foot on the brake";
    }
}

/// Wheels spin and steer, brakes behind their spokes only steer.
TEST(Cars, ShowWhatTheirWheelsDo) {
    using V = VehicleController;
    struct { V::UpdateRate rate; V::PositionMode position; bool moves; } const cases[] = {
        {V::UpdateRate::OnUpdate, V::PositionMode::Accurate, true}, {V::UpdateRate::OnUpdate, V::PositionMode::Fast, true},
        {V::UpdateRate::OnFixedUpdate, V::PositionMode::Accurate, true}, {V::UpdateRate::OnFixedUpdate, V::PositionMode::Fast, true},
        {V::UpdateRate::Disabled, V::PositionMode::Accurate, false}};
    for (auto& it : cases) {
        std::string how = std::to_string(static_cast<int>(it.rate)) + std::to_string(static_cast<int>(it.position));
        TestWorld town;
        town.ground();
        auto car = makeCar(town, "Car/Car_SportsCar1");
        auto wheel = car->wheels[0].wheelTransform, caliper = car->wheels[0].caliperTransform;
        ASSERT_TRUE(caliper);
        car->wheelUpdateRate = it.rate;
        car->wheelPositionMode = it.position;
        town.run(1);
        Quat before = wheel->localRotation();
        car->throttleInput = .4f;
        car->steerInput = .5f;
        town.run(.7f);
        // The wheel has to have turned by more than 5 degrees against its pose at rest, or, with
        // updates disabled, by no more than that.
        EXPECT_EQ(angleBetween(before, wheel->localRotation()) > 5, it.moves) << how;
        if (!it.moves) continue;
        EXPECT_NEAR(wheel->position().y, car->wheels[0].wheelCollider->Radius, .03f) << how;
        // The caliper shares the wheel's centre but not its spin: its rotation has to be the
        // steering angle about the upright axis and nothing else. The last check makes sure that
        // there was an angle to compare with.
        EXPECT_LT(distance(caliper->position(), wheel->position()), .001f) << how;
        EXPECT_LT(angleBetween(caliper->localRotation(), Quat::angles(0, car->steerAngle, 0)), 2) << how;
        EXPECT_GT(car->steerAngle, 5) << how;
    }
}

/// Whose weight hangs to one side leans there, wherever a mark says that it is.
TEST(Cars, CarryTheirWeightWhereTheirMarkIs) {
    TestWorld town;
    town.ground();
    auto car = makeCar(town, "Car/SyoubouCar (1)");
    ASSERT_TRUE(car->centerOfMassTransform);
    // Lets the car come to rest for three seconds and gives its roll with a sign, so that a lean
    // to the right is below zero and cannot be mistaken for one to the left.
    auto leans = [&] {
        town.run(3);
        return turnBetween(0, car->object()->angles().z);
    };
    EXPECT_NEAR(leans(), 0, .2f);
    car->centerOfMassTransform->setLocalPosition(car->centerOfMassTransform->localPosition() + Right * .4f);
    float aside = leans();
    EXPECT_LT(aside, -.5f);
    // From here on the car has to ignore its mark. The mark goes back to the middle, but the lean
    // must stay at aside; a car that still followed it would return to about 0.
    car->disallowRuntimeChanges = true;
    car->centerOfMassTransform->setLocalPosition(car->centerOfMassTransform->localPosition() - Right * .4f);
    EXPECT_NEAR(leans(), aside, .2f);
}

/// Follows a course by itself, as far as its eyes reach: the time that it needs tells how a car drives.
struct Autopilot : Component {
    std::vector<Vec3> course;
    size_t next = 0;
    // time stays 0 until the last point is reached, and courseTime takes that 0 for "still under
    // way". began is set from outside once the car has settled.
    double began = 0, time = 0;

    // Runs at each physics step and not once a picture, so the driver decides equally often at any
    // frame rate. An empty or finished course leaves the controls as they are.
    void onPhysicsStep() override {
        auto& car = *object()->get<VehicleController>();
        if (next >= course.size()) return;
        Vec3 ahead = object()->toLocal(course[next]);
        // A point counts as reached within 7 units. next goes up only then, and ahead still
        // belongs to the old point for the rest of this step, so nothing is read beyond the end of
        // the course.
        if (length(flat(ahead)) < 7 && ++next == course.size()) time = Time::now() - began;
        // The sharper the point lies to the side, the slower: 28 up to 3 degrees, 8 from 60 on. At
        // 31.5 degrees, halfway between, it is 18. The steering is at full lock from 25 degrees,
        // and 10 degrees give .4.
        float aside = degrees(std::atan2(ahead.x, ahead.z)), fastest = lerp(28, 8, inverseLerp(3, 60, std::abs(aside)));
        car.steerInput = std::clamp(aside / 25, -1.f, 1.f);
        car.throttleInput = car.speed < fastest ? 1 : 0;
        // Between fastest and fastest + 2 the car merely rolls. Without that gap it would change
        // between throttle and brake at almost every step.
        car.brakeInput = car.speed > fastest + 2 ? .7f : 0;
    }
};

static double courseTime(const char* path, float frame) {
    TestWorld town;
    town.ground();
    auto car = makeCar(town, path);
    town.run(1);
    auto& drives = *car->object()->add<Autopilot>();
    drives.course = {{0, 0, 50}, {25, 0, 80}, {60, 0, 70}, {75, 0, 20}, {50, 0, -20}, {10, 0, 0}, {0, 0, 40}, {-40, 0, 75}, {-70, 0, 30}, {-30, 0, -40}};
    drives.began = Time::now();
    // Gives up after 90 seconds of the world's time, not of the clock. A car that got lost returns
    // 0 and fails the check below, which names the point it was heading for.
    for (float t = 0; t < 90 && drives.time == 0; t += frame) World::frame(frame);
    EXPECT_GT(drives.time, 0) << path << " got lost after " << drives.next;
    EXPECT_GT(car->object()->up().y, .9f) << path;
    return drives.time;
}

TEST(Cars, DriveAlikeAtEveryFrameRate) {
    std::map<std::string, double> times;
    for (auto* path : kinds) {
        double slow = courseTime(path, 1 / 30.f), fast = courseTime(path, 1 / 60.f);
        // The two rates may differ by one part in a hundred: for a course of 40 seconds that is .4
        // seconds.
        EXPECT_NEAR(fast / slow, 1, .01) << path;
        times[path] = fast;
    }
    // The paths have to be spelled as in kinds, since a map gives 0 for a key that it does not
    // know.
    EXPECT_LT(times["Car/Car_SportsCar1"], times["Car/CompactCar (White"]);
    EXPECT_LT(times["Car/CompactCar (White"], times["Car/MiniBanCar1(Patrol)"]);
}

TEST(Cars, AreDentedWhereTheyHitAndMendedAgain) {
    TestWorld town;
    town.ground();
    auto parked = town.make<VehicleDamage>("Car/CompactCar (White", {0, 0, 30});
    auto car = makeCar(town, "Car/CompactCar (White");
    town.run(1);
    auto damage = car->object()->get<VehicleDamage>();
    auto solid = car->object()->get<BoxCollider>();
    // The mesh from before the crash is kept for comparison. Bending must leave this one as it was
    // and give the car another, or every difference below would be 0.
    auto whole = car->object()->get<Shape>()->mesh;
    Vec3 size = solid->size();
    car->throttleInput = 1;
    town.run(5);
    float sags = 0;
    // Vertices are compared by index, so denting may move them but not add, drop or reorder any.
    // Only those lower than .3 count, which is where the bumper is.
    for (size_t i = 0; i < whole->vertices.size(); i++)
        if (whole->vertices[i].at.y < .3f) sags = std::max(sags, whole->vertices[i].at.y - car->object()->get<Shape>()->mesh->vertices[i].at.y);
    EXPECT_GT(sags, .08f) << "the bumper still sits tight";
    EXPECT_LT(solid->size().z, size.z - .03f);
    EXPECT_GT(damage->deepestDent(), .04f);
    EXPECT_LE(damage->deepestDent(), .301f);
    EXPECT_GT(damage->damage(), 5);
    EXPECT_GT(parked->deepestDent(), .04f) << "the one that was run into";
    // With the throttle still down the car would go on pushing into the other one and be dented
    // while it is being mended.
    car->throttleInput = 0;
    damage->Repair();
    // Mending goes on over several frames. Afterwards mesh and collider must be exactly as before,
    // without any tolerance, so that repeated repairs leave no remainder.
    EXPECT_TRUE(town.runUntil([&] { return !damage->isRepairing(); }, 5));
    EXPECT_EQ(damage->deepestDent(), 0);
    EXPECT_EQ(solid->size(), size);
}

namespace {
struct Ferry : Component {
    // Four units a second, spread over the physics steps: three seconds bring the ferry about 12
    // on, and the test asks for more than 10.
    void onPhysicsStep() override { object()->get<Body>()->moveTo(object()->position() + Forward * (4 * Time::step())); }
};
const Register<Ferry> ferries("Ferry");
}

/// A car that a ferry carries does not drive.
TEST(Cars, MeasureTheirSpeedOverWhatTheyStandOn) {
    TestWorld town;
    auto ferry = makeObject("Ferry");
    // The box is 1 high, so its upper side lies at 0, just where the car is put.
    ferry->setPosition({0, -.5f, 0});
    ferry->add<BoxCollider>()->setSize({8, 1, 60});
    auto hull = ferry->add<Body>();
    hull->setKinematic(true);
    auto car = makeCar(town, "Car/CompactCar (White");
    car->brakeInput = 1;
    town.run(1);
    // The ferry starts to move after the car has settled on it with its brake on.
    ferry->add<Ferry>();
    town.run(3);
    EXPECT_GT(ferry->position().z, 10);
    // Over the ground the car moves at about 4 by now. Its own speed has to be near 0, as it is
    // measured against the deck beneath it.
    EXPECT_NEAR(car->speed, 0, .4f);
    EXPECT_NEAR(car->object()->position().z, ferry->position().z, 1.5f);
}

/// Degrees: how far it leans out of a fast curve, and how far its nose goes down when it brakes hard.
TEST(Cars, LeanAndDipAsTheirKindDoes) {
    struct { const char* path; float leastLean, mostLean, leastDip, mostDip; } const cases[] = {
        {"Car/Car_SportsCar1", .3f, 3, .3f, 3}, {"Car/CompactCar (White", 1, 5, .8f, 4}, {"Car/MiniBanCar1(Patrol)", 2.5f, 9, 1.2f, 6}};
    for (auto& it : cases) {
        TestWorld town;
        town.ground();
        auto car = makeCar(town, it.path, {0, 0, -80});
        town.run(1);
        // A car need not stand quite level, so its pitch at rest is taken off the dip later on.
        float rest = turnBetween(0, car->object()->angles().x);
        car->throttleInput = 1;
        ASSERT_TRUE(town.runUntil([&] { return car->speed > 14; }, 9));
        car->throttleInput = .3f;
        car->steerInput = .6f;
        town.run(1.2f);
        float lean = turnBetween(0, car->object()->angles().z);        // to the left, away from the curve's middle
        car->steerInput = 0;
        // The wheels are straight again for a moment, so that the lean has gone before the dip is
        // measured.
        town.run(.8f);
        car->throttleInput = 0;
        car->brakeInput = 1;
        // The dip is read while the car is still braking hard; once it stands, the nose comes up
        // again.
        town.run(.4f);
        float dip = turnBetween(0, car->object()->angles().x) - rest;
        EXPECT_GT(lean, it.leastLean) << it.path;
        EXPECT_LT(lean, it.mostLean) << it.path;
        EXPECT_GT(dip, it.leastDip) << it.path;
        EXPECT_LT(dip, it.mostDip) << it.path;
    }
}

TEST(Cars, AreAllPutBackWhoeverOfThemLeavesTheWorld) {
    TestWorld town;
    town.ground();
    std::vector<Ref<VehicleController>> cars;
    for (int i = 0; i < 6; i++) cars.push_back(makeCar(town, kinds[0], {static_cast<float>(i) * 6, 0, 0}));
    town.run(1);
    // First 30 below the floor, then 500 above it. The second round begins where the first has put
    // them back, so returning has to work more than once.
    for (float lost : {-30.f, 500.f}) {
        // All six are lost at the same time, and each has to find its own place again: car 4 at
        // 24, not at the place of a neighbour.
        for (auto& car : cars) car->object()->setPosition(car->object()->position() + Up * lost);
        town.run(2);
        for (size_t i = 0; i < cars.size(); i++) EXPECT_LT(distance(cars[i]->object()->position(), {static_cast<float>(i) * 6, 0, 0}), 1) << lost << ", car " << i;
    }
}

/// Ice, worn-out tyres, an engine without strength: no setting makes a car vanish.
TEST(Cars, DriveOnWithAnySettingAtNothing) {
    using V = VehicleController;
    // Pointers to members let the same drive run once for each setting, with that one at 0 and the
    // others as the car's file has them. Each of them is a likely divisor or factor in the tyre's
    // sums.
    for (auto setting : {&V::tireFriction, &V::defaultGroundGrip, &V::driveForceToMaxSlip, &V::brakeForceToMaxSlip, &V::maxSpeedForward, &V::maxDriveForce, &V::maxSteerAngle}) {
        TestWorld town;
        town.ground();
        auto car = makeCar(town, kinds[0]);
        (*car).*setting = 0;
        car->throttleInput = car->steerInput = 1;
        town.run(1);
        car->object()->setPosition({0, 3, 0});         // its wheels hang, then touch and bear nothing yet
        car->brakeInput = 1;
        town.run(2);
        EXPECT_LT(length(car->object()->position()), 40);
        // One sum is enough for four values: if any of them is infinite or not a number, the sum
        // is not finite either.
        for (auto& wheel : car->wheelData()) EXPECT_TRUE(std::isfinite(wheel.angularVelocity + wheel.angularPosition + length(wheel.tireForce) + length(wheel.tireSlip)));
    }
}
