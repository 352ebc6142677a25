/*
 * Pins down which way turns go, with angles in degrees, and what the helpers answer at their
 * edges. Turned vectors are compared by distance, since floats do not come out exact.
 */
#include "platform/maths.hpp"

#include <gtest/gtest.h>

static void expectNear(Vec3 got, Vec3 want, const char* what) {
    EXPECT_LT(distance(got, want), 1e-4f) << what << ": " << got.x << " " << got.y << " " << got.z;
}

// Hundreds of tuned numbers rest on these turns.
TEST(Maths, TurnsTheTownsWay) {
    expectNear(Quat::angles(0, 90, 0) * Forward, Right, "yaw turns forward to the right");
    expectNear(Quat::angles(90, 0, 0) * Forward, -Up, "pitch looks down");
    expectNear(Quat::angles(0, 0, 90) * Right, Up, "roll lifts the right side");
    expectNear(Quat::angles(0, 0, -78) * Right, {.2079f, -.9781f, 0}, "the right arm hangs");
    // The 50 about z comes first and leaves Forward as it is, so it is missing on the right side.
    expectNear(Quat::angles(30, 40, 50) * Forward, Quat::angles(0, 40, 0) * (Quat::angles(30, 0, 0) * Forward), "z, then x, then y");
}

TEST(Maths, AnglesReadBackBetween0And360) {
    for (Vec3 a : {Vec3{10, 200, 30}, Vec3{350, 0, 0}, Vec3{0, 359, 1}, Vec3{90, 45, 0}, Vec3{270, 120, 0}})
        expectNear(Quat::angles(a).angles(), a, "angles");
}

TEST(Maths, LooksWhereAsked) {
    for (Vec3 way : {Vec3{1, 0, 0}, Vec3{0, 0, -1}, Vec3{1, 2, 3}, Vec3{0, 1, 0}, Vec3{0, -1, 0}, Vec3{-3, -1, -.1f}})
        expectNear(Quat::looking(way) * Forward, normalised(way), "forward");
    EXPECT_EQ(Quat::looking({}), Quat{});
}

TEST(Maths, NothingStaysNothing) {
    EXPECT_EQ(normalised(Vec3{}), Vec3{});
    // Unclamped this would be 2 + 2 * 7 = 16.
    EXPECT_EQ(lerp(2.f, 4.f, 7.f), 4);
    EXPECT_EQ(roundEven(2.5f), 2);
    EXPECT_EQ(roundEven(3.5f), 4);
    // The short way from 350 is 20 up; half of it gives 360, which is not wrapped to 0.
    EXPECT_FLOAT_EQ(lerpAngle(350, 10, .5f), 360);
    EXPECT_THROW(Colour::hex("#12345g"), std::invalid_argument);
}
