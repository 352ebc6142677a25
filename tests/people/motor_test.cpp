/*
 * Checks how the character controller moves a body through the physics of the world. Walker
 * supplies the figure, push holds the stick in a direction until the next push, and the town then
 * runs for some time before position, speed and heading are compared. The obstacles are plain
 * blocks whose position is their centre, so a block rests on the ground when it lies at half its
 * height. Tolerances allow for the simulation, whose results are not exact.
 */
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "save/setting_manager.hpp"
#include "tests/people/walker.hpp"

TEST(Motor, StartsWithTheStickAndStopsWithoutIt) {
    TestWorld town;
    town.ground();
    Walker girl;
    town.run(0.5f);
    EXPECT_NEAR(girl.at().y, 0, 0.02f);

    girl.push(0, 1);
    // After 0.3 seconds she need only be well under way; the full pace of about 3.3 is checked
    // after two seconds more.
    town.run(0.3f);
    EXPECT_GT(girl.speed(), 1.5f);
    town.run(2);
    EXPECT_NEAR(girl.speed(), 3.3f, 0.4f);
    EXPECT_NEAR(girl.at().x, 0, 0.05f);

    girl.push(0, 0);
    town.run(0.6f);
    Vec3 stopped = girl.at();
    town.run(1);
    EXPECT_LT(distance(girl.at(), stopped), 0.01f);
}

TEST(Motor, HasItsUsualPaceAgainAfterAnyOtherSize) {
    TestWorld town;
    town.ground();
    auto girl = Walker::with<CharacterStatus>();
    auto who = girl.body->get<CharacterStatus>();
    town.run(0.5f);
    who->ChangeSizeBig(false);
    // The change of size takes time, so the test waits for it to end, for five seconds at most,
    // before it measures any pace.
    ASSERT_TRUE(town.runUntil([&] { return who->isBig; }, 5));
    girl.push(0, 1);
    town.run(2);
    EXPECT_GT(girl.speed(), 8) << "a giant's legs are long";
    who->ChangeSizeSmall();
    ASSERT_TRUE(town.runUntil([&] { return !who->isBig; }, 5));
    // The stick was held all through the shrinking, so this second is for slowing from a giant's
    // pace to the usual one.
    town.run(1);
    EXPECT_NEAR(girl.speed(), 3.3f, 0.4f);
}

TEST(Motor, GoesWhereTheStickPoints) {
    // The yaw is the angle from straight ahead, clockwise: stick right gives 90, and equal parts
    // right and ahead give 45. It is compared by turnBetween, so that -180 and 180 count as the
    // same heading.
    struct { float x, z, yaw; } cases[] = {{0, 1, 0}, {1, 0, 90}, {-1, 0, -90}, {0, -1, 180}, {0.7f, 0.7f, 45}};
    for (auto [x, z, yaw] : cases) {
        TestWorld town;
        town.ground();
        Walker girl;
        girl.push(x, z);
        town.run(1.5f);
        EXPECT_NEAR(turnBetween(girl.body->angles().y, yaw), 0, 3) << yaw;
        EXPECT_GT(dot(girl.at(), Quat::angles(0, yaw, 0) * Forward), 2) << yaw;
    }
}

TEST(Motor, TurnsRoundInANarrowBend) {
    TestWorld town;
    town.ground();
    Walker girl;
    girl.push(0, 1);
    town.run(1.5f);
    girl.push(0, -1);
    town.run(1);
    EXPECT_LT(std::abs(girl.at().x), 0.45f);
    EXPECT_GT(girl.speed(), 2.8f);
}

TEST(Motor, ClimbsStepsAndSlopesUpToItsLimits) {
    // The cases stand on both sides of the limits: a step of 0.36 is climbed and one of 0.43 is
    // not, a slope of 30 degrees is and one of 62 is not. The ramp's lower end lies below the
    // ground, so she meets a slope there and no edge.
    struct { const char* what; Vec3 size, at; float tilt; bool up; } cases[] = {
        {"kerb", {4, 0.15f, 4}, {0, 0.075f, 4}, 0, true},
        {"high step", {4, 0.36f, 4}, {0, 0.18f, 4}, 0, true},
        {"bench", {4, 0.43f, 4}, {0, 0.215f, 4}, 0, false},
        {"table", {4, 0.7f, 4}, {0, 0.35f, 4}, 0, false},
        {"ramp", {4, 1, 12}, {0, 2.02f, 6}, -30, true},
        {"wall of rock", {4, 1, 16}, {0, 5.5f, 5}, -62, false},
    };
    for (auto& [what, size, at, tilt, up] : cases) {
        TestWorld town;
        town.ground();
        block(at, size, {tilt, 0, 0});
        Walker girl;
        girl.push(0, 1);
        town.run(1.7f);
        // The lowest thing to be climbed is 0.15 high, so 0.13 tells standing on it from standing
        // before it. The level blocks begin at z = 2, and 2.5 is well past that edge.
        EXPECT_EQ(girl.at().y > 0.13f, up) << what << " " << girl.at().y;
        EXPECT_EQ(girl.at().z > 2.5f, up) << what << " " << girl.at().z;
    }
}

TEST(Motor, StopsAtTheEndOfABenchWhoseLegIsLowEnoughToClimb) {
    TestWorld town;
    town.ground();
    // The leg alone is 0.4 high, which she could climb. The seat lies on it from 0.4 to 0.45 and
    // begins at z = 2.7, before the leg at 2.96, so what is low enough must not lift her onto what
    // is too high.
    block({0, .2f, 3}, {.3f, .4f, .08f});
    block({0, .425f, 4.7f}, {.4f, .05f, 4});
    Walker girl;
    girl.push(0, 1);
    town.run(1.7f);
    EXPECT_LT(girl.at().y, .13f);
}

TEST(Motor, ClimbsStairsWithoutLosingItsPace) {
    TestWorld town;
    town.ground();
    // Step i has its top at 0.17 * (i + 1) and its front edge at z = 2 + 0.28 * i. The eleventh
    // top is at 1.87 and the twelfth at 2.04, so a height of 1.9 is reached on the last step,
    // whose edge is at 5.08. At 3.3 metres a second that takes about 1.5 seconds, and the rest of
    // the 2.6 is for starting.
    for (int i = 0; i < 12; i++) block({0, 0.085f * static_cast<float>(i + 1), 2 + 0.28f * static_cast<float>(i) + 2}, {3, 0.17f * static_cast<float>(i + 1), 4});
    Walker girl;
    girl.push(0, 1);
    EXPECT_TRUE(town.runUntil([&] { return girl.at().y > 1.9f; }, 2.6f)) << girl.at().y << " at " << girl.at().z;
}

TEST(Motor, SlidesAlongWallsAndShufflesAgainstThem) {
    TestWorld town;
    town.ground();
    block({0, 1, 3}, {60, 2, 1});
    Walker girl;
    girl.push(0.7f, 0.7f);
    // The wall's near face is at z = 2.5. Going diagonally she meets it early and has to keep the
    // sideways part of her walk.
    town.run(4);
    EXPECT_GT(girl.at().x, 5);
    EXPECT_LT(girl.at().z, 2.5f);

    girl.push(0, 1);
    town.run(1.5f);
    // The stick is fully ahead, but the animation must show small steps, as she gets nowhere.
    EXPECT_LT(girl.body->get<Animator>()->getFloat("Forward Input"), 0.35f);
}

TEST(Motor, IsCarriedByFloorsThatMove) {
    TestWorld town;
    auto floor = block({0, -0.25f, 0}, {6, 0.5f, 6});
    floor->setLayer("MovingPlatform");
    // A kinematic body is moved by the test and not by forces, so her weight cannot push the floor
    // away.
    floor->add<Body>()->setKinematic(true);
    Walker girl;
    // She stands one metre from the centre, so the floor's turning has to carry her round as well
    // as turn her.
    girl.body->setPosition({1, 0, 0});
    town.run(0.5f);
    // Sixty frames add up to 3 metres sideways, 1.2 up and 60 degrees of turning, which are the
    // height and heading expected below.
    for (int i = 0; i < 60; i++) {
        floor->setPosition(floor->position() + Vec3{0.05f, 0.02f, 0});
        floor->turn({0, 1, 0});
        town.frames(1);
    }
    town.frames(2);
    // Local coordinates are divided by the floor's scale, so multiplying by it turns them back
    // into metres.
    Vec3 onFloor = floor->toLocal(girl.at()) * floor->scale();
    EXPECT_NEAR(onFloor.x, 1, 0.05f);
    EXPECT_NEAR(girl.at().y, 1.2f, 0.05f);
    EXPECT_NEAR(girl.body->angles().y, 60, 2);
}

TEST(Motor, JumpsAndLands) {
    TestWorld town;
    town.ground();
    Walker girl;
    town.run(0.3f);
    EXPECT_TRUE(girl.motor->TryStartAbility(girl.body->get<Jump>()));
    town.run(0.2f);
    EXPECT_FALSE(girl.motor->m_Grounded);
    EXPECT_GT(girl.at().y, 0.5f);
    EXPECT_TRUE(town.runUntil([&] { return girl.motor->m_Grounded; }, 1));
    // The ability may last a little beyond touching the ground, so it gets this time to end.
    town.run(0.6f);
    EXPECT_FALSE(girl.body->get<Jump>()->m_Active);
    EXPECT_NEAR(girl.at().y, 0, 0.02f);
}

TEST(Motor, NeverRunsInWalkMode) {
    TestWorld town;
    town.ground();
    Walker girl;
    girl.body->setTag("Player");
    town.add<SettingManager>()->WalkMode = true;
    // Straight ahead is held to 0.5. Both axes full give 0.375 each, about 0.53 in length, where
    // 0.5 each would make 0.71. A push of 0.2 is below the limit and stays as it is.
    struct { Vec2 push; Vec3 walks; } cases[] = {{{0, 1}, {0, 0, 0.5f}}, {{1, 1}, {0.375f, 0, 0.375f}}, {{0.2f, 0}, {0.2f, 0, 0}}};
    for (auto [push, walks] : cases) {
        girl.motor->Move(push.x, push.y, {});
        EXPECT_EQ(girl.motor->m_InputVector, walks);
    }
}

TEST(Motor, KeepsItsSpeedWhileItSlides) {
    TestWorld town;
    town.ground();
    Walker girl;
    town.run(0.2f);
    girl.motor->SetPhysicMaterialFrictionless();
    girl.motor->m_Rigidbody->setVelocity({0, 0, 4});
    town.run(0.5f);
    EXPECT_NEAR(girl.speed(), 4, 0.3f);
    town.run(3);
    EXPECT_NEAR(girl.speed(), 0, 0.1f);
}

// Two in a doorway let each other through, and are no ghosts afterwards.
TEST(Motor, SlipsPastSomebodyOnlyUntilItIsThrough) {
    struct { const char* what; float push; } cases[] = {{"walks on", 1}, {"stops within", 0}};
    for (auto [what, push] : cases) {
        TestWorld town;
        town.ground();
        Walker girl, boy({0, 0, .4f});
        town.frames(1);
        slipPast(*girl.body, boy.motor->m_CapsuleCollider);
        ASSERT_TRUE(girl.motor->m_CapsuleCollider->ignores(*boy.motor->m_CapsuleCollider));
        // With 0 she stays inside the other's space. Even so the two must end up farther apart
        // than the 0.4 they began with and be solid to each other again, or somebody who stops
        // halfway could be walked through for good.
        girl.push(0, push);
        town.run(3.5f);
        EXPECT_FALSE(girl.motor->m_CapsuleCollider->ignores(*boy.motor->m_CapsuleCollider)) << what;
        EXPECT_GT(distance(girl.at(), boy.at()), .4f) << what;
    }
}
