/*
 * Checks how bodies move and how they get on with the objects that carry them. The tests give a
 * body a motion or a push, let the world run for a set time and compare with a number worked out
 * by hand; gravity is switched off where it would get in the way. A physics step is .02 seconds,
 * which is why several expected values have .02 in them. Where one world serves several cases,
 * each case destroys its object so that the next finds the place empty.
 */
#include "platform/physics.hpp"
#include "tests/test_world.hpp"

static void expectNear(Vec3 got, Vec3 want, float within, const char* what = "") {
    EXPECT_LT(distance(got, want), within) << what << ": " << got.x << " " << got.y << " " << got.z;
}

static Ref<Body> ball(Vec3 at, Ref<Object> parent = {}) {
    auto made = makeObject("Ball", parent);
    made->setPosition(at);
    made->add<SphereCollider>();
    return made->add<Body>();
}

TEST(Bodies, FallAndComeToRest) {
    TestWorld town;
    town.ground();
    auto box = town.throwBox({0, 5, 0}, {});
    town.run(.5f);
    // Half of 9.81 * .5² is 9.81 / 8 = 1.23 metres of fall; .15 allows for falling in steps.
    expectNear(box->position(), {0, 5 - 9.81f / 8, 0}, .15f, "after half a second");
    town.run(5);
    expectNear(box->position(), {0, .2f, 0}, .01f, "on the ground");
    EXPECT_TRUE(box->get<Body>()->asleep());
}

// A pose written by code carries the body at once; a free one keeps its own motion.
TEST(Bodies, FollowTheirObjectAndItsParents) {
    TestWorld town;
    struct { const char* what; bool kinematic; uint32_t freeze; bool keepsSpeed; } cases[] = {
        {"kinematic", true, 0, false}, {"frozen", false, Body::All, false}, {"free", false, 0, true}};
    for (auto [what, kinematic, freeze, keepsSpeed] : cases) {
        auto cart = makeObject("Cart");
        auto body = ball({1, 0, 0}, cart);
        body->setUsesGravity(false);
        body->setKinematic(kinematic);
        body->setFreeze(freeze);
        body->setVelocity({0, 1, 0});
        town.run(.1f);
        Vec3 before = body->object()->localPosition();
        cart->setPosition({0, 0, 50});
        expectNear(body->object()->position(), before + Vec3{0, 0, 50}, 1e-4f, what);
        // Asked before another step, so the physics must already have the body at its new place.
        EXPECT_TRUE(Physics::touches(before + Vec3{0, 0, 50}, .1f)) << what;
        town.run(1);
        expectNear(body->object()->position(), before + Vec3{0, keepsSpeed ? 1.f : 0.f, 50}, .03f, what);
        EXPECT_EQ(body->velocity().y, keepsSpeed ? 1 : 0) << what;
        cart->destroyNow();
    }
}

// A ragdoll's bones: all are moved by force, though one hangs below the other.
TEST(Bodies, DoNotDragTheBodiesBelowThem) {
    TestWorld town;
    auto hips = ball({0, 10, 0});
    auto chest = ball({0, 12, 0}, hips->object());
    auto lying = ball({5, 0, 0}, hips->object());
    lying->sleep();
    auto rider = ball({-5, 10, 0}, hips->object());
    rider->setKinematic(true);
    chest->setUsesGravity(false);
    lying->setUsesGravity(false);
    town.run(.5f);
    // Half a second of falling takes the hips down 1.23. Chest and sleeper keep their place in the
    // world, while the kinematic rider keeps its offset from the hips.
    EXPECT_LT(hips->object()->position().y, 9);
    expectNear(chest->object()->position(), {0, 12, 0}, 1e-3f, "chest");
    expectNear(lying->object()->position(), {5, 0, 0}, 1e-3f, "asleep");
    expectNear(rider->object()->position(), hips->object()->position() - Vec3{5, 0, 0}, 1e-3f, "who sits on it rides along");
}

TEST(Bodies, FreezeReadsBackExactlyAndHolds) {
    TestWorld town;
    struct { uint32_t mask; Vec3 moves; bool turns; } cases[] = {
        {0, {1, 1, 1}, true}, {Body::Rotation, {1, 1, 1}, false}, {Body::Rotation | Body::PositionY, {1, 0, 1}, false},
        {Body::PositionX | Body::PositionZ, {0, 1, 0}, true}, {Body::All, {}, false}};
    for (auto [mask, moves, turns] : cases) {
        auto body = ball({});
        body->setUsesGravity(false);
        // Without drag the spin of 1 radian a second gives 57 degrees in the second that runs,
        // well over the 40 asked below.
        body->setAngularDrag(0);
        body->setFreeze(mask);
        EXPECT_EQ(body->freeze(), mask);
        body->setVelocity({1, 1, 1});
        body->spin({0, 1, 0}, Body::Push::VelocityChange);
        town.run(1);
        expectNear(body->object()->position(), moves, .05f);
        EXPECT_EQ(body->object()->angles().y > 40, turns) << mask;
        body->object()->destroyNow();
    }
}

TEST(Bodies, ArePushedInEveryWay) {
    TestWorld town;
    using Push = Body::Push;
    // A push of 1 on mass 4: a force acts for one step and is shared out over the mass, .02 / 4 =
    // .005; an impulse gives 1 / 4 = .25. The other two leave the mass out.
    struct { Push kind; float speed; } cases[] = {{Push::Force, .02f / 4}, {Push::Acceleration, .02f}, {Push::Impulse, .25f}, {Push::VelocityChange, 1}};
    for (auto [kind, speed] : cases) {
        auto body = ball({});
        body->setUsesGravity(false);
        body->setMass(4);
        // Turned by 90, the body's own Forward is the world's Right, so the speed shows up in x.
        body->object()->setAngles({0, 90, 0});
        body->pushLocal(Forward, kind);
        town.run(.1f);
        expectNear(body->velocity(), Vec3{speed, 0, 0}, 1e-4f);
        body->object()->destroyNow();
    }
    auto body = ball({});
    body->pushAt({0, 0, 1}, {1, 0, 0}, Push::Impulse);
    EXPECT_LT(body->angularVelocity().y, -1) << "pushed forward on its right side it turns to the left";
    expectNear(body->velocityAt({1, 0, 0}), body->velocity() + cross(body->angularVelocity(), Right), 1e-4f);

    auto near = ball({20, 0, 0}), far = ball({23, 0, 0}), away = ball({30, 0, 0});
    // The balls are 2, 5 and 12 from the centre; the reach is 6, so the last gets nothing.
    for (auto& one : {near, far, away}) one->explode(10, {18, 0, 0}, 6, 0, Push::Impulse);
    EXPECT_GT(near->velocity().x, far->velocity().x);
    EXPECT_GT(far->velocity().x, .5f);
    EXPECT_EQ(away->velocity(), Vec3{});
}

TEST(Bodies, DragSlowsAndTheCentreOfMassTips) {
    TestWorld town;
    auto body = ball({});
    body->setUsesGravity(false);
    body->setDrag(2);
    body->setVelocity({10, 0, 0});
    town.run(1);
    // Each step leaves 1 - 2 * .02 = .96 of the speed, and 50 steps leave 10 * .96^50 = 1.30.
    EXPECT_NEAR(body->velocity().x, 10 * std::pow(1 - 2 * .02f, 50.f), .1f);

    town.ground(-5);
    auto made = [&](Vec3 centre) {
        auto car = makeObject("Car");
        car->setPosition({9, -4, 0});
        car->add<BoxCollider>()->setSize({1, 2, 1});
        auto body = car->add<Body>();
        EXPECT_LT(length(body->centerOfMass()), 1e-4f);
        body->setCenterOfMass(centre);
        town.run(3);
        float tilt = angleBetween(car->up(), Up);
        car->destroyNow();
        return tilt;
    };
    EXPECT_LT(made({0, -.8f, 0}), 1);
    // The box is 1 wide, so a centre .7 to the side lies beyond its edge at .5 and it falls over.
    EXPECT_GT(made({.7f, 0, 0}), 45);
}

TEST(Bodies, KinematicOnesPushWhatIsInTheirWay) {
    TestWorld town;
    auto ram = ball({-3, 0, 0}), box = ball({0, 0, 0});
    ram->setKinematic(true);
    box->setUsesGravity(false);
    for (int i = 0; i < 50; i++) {
        // .06 in .02 seconds is 3 metres a second, and the ball has to take on more than 2 of
        // that.
        ram->moveTo({-3 + i * .06f, 0, 0});
        town.run(.02f);
    }
    expectNear(ram->object()->position(), {-3 + 49 * .06f, 0, 0}, .07f);
    EXPECT_GT(box->velocity().x, 2);
    EXPECT_GT(box->object()->position().x, .9f);
}

TEST(Bodies, FastOnesStopAtThinWalls) {
    TestWorld town;
    auto wall = makeObject("Wall");
    wall->setPosition({0, 0, 10});
    wall->add<BoxCollider>()->setSize({9, 9, .05f});
    auto bullet = ball({});
    bullet->setUsesGravity(false);
    bullet->object()->get<SphereCollider>()->setRadius(.1f);
    // At 200 the bullet goes 4 metres a step, from z = 8 to 12, and would jump over a wall .05
    // thick if just its end points were tested.
    bullet->setDetectsContinuously(true);
    bullet->setVelocity({0, 0, 200});
    town.run(.3f);
    EXPECT_LT(bullet->object()->position().z, 10);
}

TEST(Bodies, MaterialsRubAndBounce) {
    TestWorld town;
    town.ground()->setAngles({0, 0, 20});
    auto slide = [&](float friction, float bounce) {
        auto box = town.throwBox({0, .3f, 0}, {});
        box->setAngles({0, 0, 20});
        box->get<Collider>()->setMaterial({friction, bounce});
        town.run(1);
        // The box starts above the origin, so its flat distance from there is the way it slid.
        // Without friction that is about .5 * 9.81 * sin 20 * cos 20 = 1.58 in one second.
        float way = length(flat(box->position()));
        box->destroyNow();
        return way;
    };
    EXPECT_GT(slide(0, 0), 1);
    EXPECT_LT(slide(1, 0), .1f);
}

// What is drawn moves smoothly between the steps; code reads the true pose.
TEST(Bodies, AreDrawnBetweenTheirSteps) {
    TestWorld town;
    auto body = ball({});
    body->setUsesGravity(false);
    body->setVelocity({0, 0, 5});
    town.run(.1f);
    float drawn = body->object()->drawn().at.z;
    for (int i = 0; i < 20; i++) {
        World::frame(.005f);                   // four pictures a step
        float next = body->object()->drawn().at.z;
        // 5 metres a second times .005 is .025 for each picture; without the smoothing it would be
        // three times 0 and then .1.
        EXPECT_NEAR(next - drawn, .025f, .002f);
        drawn = next;
    }
    body->object()->setPosition({0, 0, 90});
    EXPECT_EQ(body->object()->drawn().at.z, 90) << "what code puts elsewhere is there at once";
}

TEST(Bodies, ACopyHasTheirFieldsAndItsOwnMotion) {
    TestWorld town;
    auto body = ball({0, 10, 0});
    body->setMass(7);
    body->setFreeze(Body::Rotation);
    body->object()->get<SphereCollider>()->setRadius(.2f);
    body->setVelocity({3, 0, 0});
    auto twin = copy(body->object())->get<Body>();
    EXPECT_EQ(twin->mass(), 7);
    EXPECT_EQ(twin->freeze(), Body::Rotation);
    EXPECT_EQ(twin->object()->get<SphereCollider>()->radius(), .2f);
    EXPECT_EQ(twin->velocity(), Vec3{});
}

TEST(Bodies, NothingEverMovesToAPlaceThatIsNoNumber) {
    TestWorld town;
    auto body = ball({1, 2, 3});
    body->setUsesGravity(false);
    body->setVelocity({NAN, 0, 0});
    // A number that is not finite would spread to every later sum, so neither the speed nor the
    // push may reach the place.
    body->push({INFINITY, 0, 0});
    town.run(.1f);
    expectNear(body->object()->position(), {1, 2, 3}, 1e-4f);
    body->object()->setPosition({NAN, 0, 0});
    town.run(.1f);
    body->object()->setPosition({4, 0, 0});
    town.run(.1f);
    expectNear(body->object()->position(), {4, 0, 0}, 1e-4f);
}

// A pile of boxes falls the same way in every run, wherever memory lies.
TEST(Bodies, TheSameSeedGivesTheSameHeap) {
    auto heap = [](std::vector<std::unique_ptr<char[]>>& litter) {
        TestWorld town("", 5);
        town.ground();
        std::vector<Ref<Object>> boxes;
        for (int i = 0; i < 60; i++) {
            // Values in braces are worked out from left to right, so x is drawn before z and both
            // runs get the same places.
            boxes.push_back(town.throwBox({Chance::range(-1.f, 1.f), 1 + i * .3f, Chance::range(-1.f, 1.f)}, {}));
            // Blocks of changing size lie between the boxes: 1, 38, 75 bytes and so on, and from
            // 421 in the second run.
            litter.push_back(std::make_unique<char[]>(litter.size() * 37 % 900 + 1));
        }
        town.run(4);
        std::vector<Vec3> at;
        for (auto& box : boxes) at.push_back(box->position());
        return at;
    };
    std::vector<std::unique_ptr<char[]>> litter;
    auto first = heap(litter);
    // Holes in place of every third block let the second run land at other addresses; the places
    // must still be equal, with no tolerance.
    for (size_t i = 0; i < litter.size(); i += 3) litter[i].reset();
    EXPECT_EQ(first, heap(litter));
}
