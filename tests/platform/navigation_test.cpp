/*
 * Tries path finding and the agents that use it in one small yard, where the lengths of the ways
 * can be worked out by hand. Yard sets out blocks and builds the mesh from them; the tests then
 * ask Navigation for ways, or set agents walking and let the world run before looking again. An
 * agent's search and a mesh change made while the game runs need some frames, so a check straight
 * after the request still sees the old state. The last test needs no mesh and sends a mover along
 * a smooth line.
 */
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "tests/test_world.hpp"

static Ref<Object> block(Vec3 at, Vec3 size, float yaw = 0) {
    auto made = makeObject("Block");
    made->setPosition(at);
    made->setAngles({0, yaw, 0});
    made->add<BoxCollider>()->setSize(size);
    return made;
}

static float lengthOf(const std::vector<Vec3>& corners) {
    float metres = 0;
    for (size_t i = 1; i < corners.size(); i++) metres += distance(corners[i - 1], corners[i]);
    return metres;
}

// Two squares of ground with a wall between, a gate at its end, a platform with a ramp and one without.
struct Yard {
    // Comes first so that the world stands before the blocks are made and is still there when wall
    // is let go.
    TestWorld town;
    Ref<Object> wall;

    Yard() {
        block({0, -.5f, 0}, {60, 1, 60});
        wall = block({2, 1.5f, 0}, {50, 3, .2f});      // x from -23 to 27
        auto ramp = block({-20, 0, -20}, {3, .2f, 8});
        // Turning by -20 lifts one end by 4 * sin 20 = 1.37, level with the platform's top at .68
        // + .68 = 1.36; the other end sinks into the ground.
        ramp->setAngles({-20, 0, 0});
        block({-20, .68f, -14.2f}, {4, 1.36f, 4.6f});
        block({20, 1, -20}, {4, 2, 4});
        Navigation::build();
    }
};

TEST(Navigation, WaysLeadAroundWallsUpRampsAndNotUpLedges) {
    Yard yard;
    // The wall's nearer end is at x = -23, so the way around is at least 2 * sqrt(23² + 5²) =
    // 47.1; the other end would cost 55. The ledge begins at x = 18, so from 15 a way gets about 3
    // metres and stops short.
    struct { const char* what; Vec3 from, to; PathState state; float low, high; } cases[] = {
        {"straight", {0, 0, 5}, {10, 0, 5}, PathState::Complete, 10, 10.1f},
        {"around the wall", {0, 0, 5}, {0, 0, -5}, PathState::Complete, 47, 50},
        {"up the ramp", {-20, 0, -27}, {-20, 1.4f, -14}, PathState::Complete, 12.9f, 14},
        {"up a ledge", {15, 0, -20}, {20, 2, -20}, PathState::Partial, 2, 4},
        {"to nowhere", {0, 0, 5}, {200, 0, 5}, PathState::Invalid, 0, 0},
    };
    for (auto [what, from, to, state, low, high] : cases) {
        std::vector<Vec3> corners;
        EXPECT_EQ(Navigation::path(from, to, &corners), state) << what;
        EXPECT_GE(lengthOf(corners), low - .01f) << what;
        EXPECT_LE(lengthOf(corners), high) << what;
    }
    Vec3 found;
    EXPECT_TRUE(Navigation::ray({0, 0, 5}, {0, 0, -5}, &found));
    // The wall's face is at z = .1, but the mesh ends a little before it, so the ray stops
    // somewhere from .2 to .6.
    EXPECT_NEAR(found.z, .4f, .2f);
    EXPECT_FALSE(Navigation::ray({0, 0, 5}, {9, 0, 5}, nullptr));
    EXPECT_FALSE(Navigation::nearest({0, 9, 5}, 2, &found));
    ASSERT_TRUE(Navigation::nearest({0, .5f, 5}, 2, &found));
    EXPECT_NEAR(found.y, 0, .01f) << "the ground lies where it is";
    EXPECT_FALSE(Navigation::nearest({20, 1, -20}, .8f, &found)) << "nobody walks inside a block";
}

TEST(Navigation, TheMeshIsRebuiltInABoxWhileTheGameRuns) {
    Yard yard;
    auto way = [] {
        std::vector<Vec3> corners;
        Navigation::path({0, 0, 5}, {0, 0, -5}, &corners);
        return lengthOf(corners);
    };
    // Read before the wall is destroyed, since its collider goes with it.
    Bounds box = yard.wall->get<Collider>()->bounds();
    yard.wall->destroyNow();
    Navigation::rebuildInside(box);
    // The old mesh answers until the new piece is done, so the way still goes around the wall that
    // is gone.
    EXPECT_GT(way(), 40) << "not at once";
    yard.town.frames(1);
    EXPECT_FALSE(Navigation::ready());
    yard.town.frames(2);
    EXPECT_TRUE(Navigation::ready());
    EXPECT_NEAR(way(), 10, .1f);

    auto stall = makeObject("Stall");
    auto obstacle = stall->add<NavObstacle>();
    obstacle->Size = {20, 2, 2};
    yard.town.frames(6);
    EXPECT_NEAR(way(), 10, .1f) << "agents walk around it on their own";
    obstacle->Carves = true;
    yard.town.frames(6);
    // With 20 metres across, the stall's ends lie 10 to the side, and going round one costs at
    // least 2 * sqrt(10² + 5²) = 22.4.
    EXPECT_GT(way(), 20);
    stall->setActive(false);
    yard.town.frames(6);
    EXPECT_NEAR(way(), 10, .1f);
}

TEST(Navigation, AMeshIsKeptForTheNextStart) {
    Yard yard;
    std::string file = testing::TempDir() + "yard.mesh";
    ASSERT_TRUE(Navigation::save(file));
    yard.wall->destroyNow();
    Navigation::build();
    EXPECT_FALSE(Navigation::load(file + "x"));
    EXPECT_TRUE(Navigation::load(file));
    block({2, 1.5f, 0}, {50, 3, .2f});
    Navigation::build();
    std::vector<Vec3> corners;
    EXPECT_EQ(Navigation::path({0, 0, 5}, {0, 0, -5}, &corners), PathState::Complete);
    EXPECT_GT(lengthOf(corners), 40);
}

TEST(Agents, WalkToTheirGoal) {
    Yard yard;
    auto agent = yard.town.add<NavAgent>("Pupil", {0, 0, 5});
    ASSERT_TRUE(agent->onMesh());
    EXPECT_NE(agent->pathState(), PathState::Invalid) << "who has no way yet may be sent anywhere";
    ASSERT_TRUE(agent->setDestination({0, 0, -5}));
    EXPECT_TRUE(agent->pathPending());
    // No way is known yet, so this asks for no more than the straight 10 metres; the true 48 come
    // with the path.
    EXPECT_GT(agent->remainingDistance(), 9);
    yard.town.frames(2);
    EXPECT_TRUE(agent->hasPath());
    EXPECT_EQ(agent->pathState(), PathState::Complete);
    EXPECT_GT(agent->corners().size(), 1u);
    EXPECT_NEAR(agent->remainingDistance(), 48, 2);

    agent->setStopped(true);
    yard.town.run(1);
    Vec3 stood = agent->object()->position();
    yard.town.run(1);
    EXPECT_EQ(agent->object()->position(), stood);
    agent->setStopped(false);
    yard.town.run(5);
    EXPECT_NEAR(length(agent->velocity()), 3.5f, .01f);
    // After 5 seconds at 3.5 it is still on the first leg of some 24 metres, so no corner disturbs
    // its speed or facing.
    EXPECT_LT(angleBetween(agent->object()->forward(), agent->velocity()), 10);
    // An agent drops its path on arrival. 48 metres take about 14 seconds, of which 5 have gone,
    // so 12 more leave room for starting and braking.
    EXPECT_TRUE(yard.town.runUntil([&] { return !agent->hasPath(); }, 12));
    EXPECT_LT(distance(agent->object()->position(), {0, 0, -5}), .1f);
    EXPECT_EQ(agent->remainingDistance(), 0);
}

TEST(Agents, TakeImpossibleGoalsInGoodPart) {
    Yard yard;
    auto agent = yard.town.add<NavAgent>("Pupil", {0, 0, 5});
    // The bool is what setDestination answers: a goal that can be approached counts as taken, one
    // far off the ground or not a number is refused.
    struct { Vec3 goal; bool asked; PathState state; } cases[] = {
        {{20, 2, -20}, true, PathState::Partial}, {{500, 0, 0}, false, PathState::Invalid}, {{NAN, 0, 0}, false, PathState::Invalid}};
    for (auto [goal, asked, state] : cases) {
        EXPECT_EQ(agent->setDestination(goal), asked);
        yard.town.run(.1f);
        EXPECT_EQ(agent->pathState(), state);
    }
    agent->setEnabled(false);
    EXPECT_FALSE(agent->setDestination({3, 0, 5}));
    auto lost = yard.town.add<NavAgent>("Lost", {300, 0, 5});
    EXPECT_FALSE(lost->onMesh());
    EXPECT_FALSE(lost->setDestination({3, 0, 5}));
    EXPECT_TRUE(lost->warp({3, 0, 5}));
    EXPECT_TRUE(lost->setDestination({8, 0, 5}));
    yard.town.run(3);
    EXPECT_LT(distance(lost->object()->position(), {8, 0, 5}), .1f);
}

// A walker moved by its motor: the agent only says where to go.
TEST(Agents, LeadABodyThatMovesByItself) {
    Yard yard;
    auto agent = yard.town.add<NavAgent>("Pupil", {-25, 0, 5});
    agent->UpdatesPosition = agent->UpdatesRotation = false;
    auto object = agent->object();
    agent->setDestination({-25, 0, -5});
    yard.town.run(.2f);
    EXPECT_EQ(object->position(), (Vec3{-25, 0, 5}));
    for (int i = 0; i < 200; i++) {
        object->setPosition(object->position() + agent->desiredVelocity() * .02f);
        // Tells the agent how far the object really came, since it no longer moves the object
        // itself.
        agent->setNextPosition(object->position());
        yard.town.run(.02f);
    }
    EXPECT_LT(distance(object->position(), {-25, 0, -5}), .3f);
}

TEST(Agents, OutOfSightAreAsFastInFewerStrides) {
    Yard yard;
    auto seen = yard.town.add<NavAgent>("Pupil", {-25, 0, 8}), unseen = yard.town.add<NavAgent>("Pupil", {-25, 0, 12});
    unseen->AvoidsOthers = false;              // it is carried right through them
    for (auto& one : {seen, unseen}) one->setDestination(one->object()->position() + Right * 40);
    int strides = 0;
    for (int i = 0; i < 150; i++) {
        Vec3 before = unseen->object()->position();
        yard.town.frames(1);
        strides += unseen->object()->position() != before;
    }
    EXPECT_NEAR(unseen->object()->position().x, seen->object()->position().x, .3f);
    EXPECT_LT(strides, 70);
}

TEST(Agents, FindAnotherWayWhenPushedBehindACorner) {
    Yard yard;
    block({-18, 1, 2}, {.2f, 2, 4});
    // Built again because the block came after the yard's own build. Block and wall now form a
    // pocket, and the loops below carry the agent into it, to x = -15 and z = 1.5. The straight
    // line back to its old way is barred, so it has to go round the block's end at z = 4.
    Navigation::build();
    auto agent = yard.town.add<NavAgent>("Pupil", {-26, 0, 5});
    agent->setDestination({-26, 0, -15});
    yard.town.frames(2);
    for (float x = -26; x < -15; x += .5f) agent->setNextPosition({x, 0, 5});
    for (float z = 5; z > 1; z -= .5f) agent->setNextPosition({-15, 0, z});
    agent->object()->setPosition(agent->nextPosition());
    EXPECT_TRUE(yard.town.runUntil([&] { return distance(agent->object()->position(), {-26, 0, -15}) < .1f; }, 15));
}

TEST(Agents, AreCarriedByCodeAndPassEachOther) {
    Yard yard;
    auto one = yard.town.add<NavAgent>("One", {-8, 0, 5}), other = yard.town.add<NavAgent>("Other", {8, 0, 5});
    one->setDestination({8, 0, 5});
    other->setDestination({-8, 0, 5});
    float nearest = 99;
    for (int i = 0; i < 300; i++) {
        yard.town.frames(1);
        nearest = std::min(nearest, distance(one->object()->position(), other->object()->position()));
    }
    EXPECT_GT(nearest, .5f);
    EXPECT_LT(distance(one->object()->position(), {8, 0, 5}), .1f);
    EXPECT_LT(distance(other->object()->position(), {-8, 0, 5}), .1f);

    one->object()->setPosition({0, 0, -9});
    one->setDestination({3, 0, -9});
    yard.town.run(2);
    EXPECT_LT(distance(one->object()->position(), {3, 0, -9}), .1f) << "a place written by code counts";
}

TEST(PathMovers, FollowASmoothLine) {
    TestWorld town;
    auto boat = town.add<PathMover>("Boat");
    boat->Points = {{0, 0, 0}, {0, 0, 10}, {10, 0, 10}, {10, 0, 0}};
    boat->Closed = true;
    boat->Speed = 4;
    EXPECT_NEAR(boat->length(), 44, 2);
    town.frames(1);
    Vec3 last = boat->object()->position();
    for (int i = 0; i < 300; i++) {
        town.frames(1);
        Vec3 now = boat->object()->position();
        // One frame is a thirtieth of a second, so speed 4 gives .133 metres, on the bends as on
        // the straights.
        EXPECT_NEAR(distance(last, now), 4 / 30.f, .01f);
        EXPECT_LT(angleBetween(boat->object()->forward(), now - last), 4);
        last = now;
    }
    boat->Closed = false;
    boat->setTravelled(0);
    // 12 seconds at 4 are 48 metres, more than the open line has, so the boat stops at the last
    // point.
    town.run(12);
    EXPECT_FALSE(boat->Playing);
    EXPECT_LT(distance(boat->object()->position(), {10, 0, 0}), 1e-4f);
}
