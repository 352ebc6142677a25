/*
 * Sets a 100 kg box on four sprung wheels above flat ground and checks how it rests and how far it
 * leans. One helper builds the box and leaves the kind of wheel to its caller, so both tests share
 * one geometry. The first reads the resting height, the second twists the body with and without
 * roll bars and compares the two leans.
 */
#include "platform/wheel.hpp"
#include "tests/test_world.hpp"
#include "vehicles/raycast_wheels.hpp"

/// A box over four wheels.
static Ref<Body> trolley(const std::function<void(Object&)>& addWheel) {
    auto box = makeObject("Trolley");
    box->setPosition({0, 1, 0});
    box->add<BoxCollider>()->setSize({1.2f, .3f, 2});
    auto body = box->add<Body>();
    body->setMass(100);
    for (float x : {-.6f, .6f})
        for (float z : {-.9f, .9f}) {
            auto wheel = makeObject(x < 0 ? "L" : "R", box);
            wheel->setLocalPosition({x, 0, z});
            addWheel(*wheel);
        }
    return body;
}

TEST(RaycastWheels, BearATrolley) {
    TestWorld town;
    town.ground();
    auto body = trolley([](Object& place) {
        auto wheel = place.add<RaycastWheelSimple>();
        wheel->radius = .3f;
        wheel->spring = 1000;
        wheel->damper = 200;
    });
    town.run(3);
    Object& box = *body->object();
    // Each wheel bears 100 * 9.81 / 4 = 245 N, which presses a spring of 1000 by .245, so .755 of
    // the .5 m is left: about .377 m.
    EXPECT_NEAR(box.position().y, .5f * (1 - 100 * 9.81f / 4 / 1000), .02f);
    EXPECT_TRUE(box.inChildren<RaycastWheelSimple>()->IsGrounded());
}

TEST(RaycastWheels, ABarBetweenThemKeepsABodyFromLeaning) {
    float leans[2];
    for (bool tied : {false, true}) {
        TestWorld town;
        town.ground();
        auto body = trolley([](Object& place) {
            auto wheel = place.add<WheelCollider>();
            wheel->Radius = .3f;
            wheel->Spring = 4000;
            wheel->Damper = 400;
        });
        auto wheels = body->object()->allInChildren<WheelCollider>();
        // The helper adds both wheels of the left side before those of the right, so i and i + 2
        // share the same z: 0 with 2 behind, 1 with 3 in front.
        for (size_t i : {0, 1}) {
            if (!tied) continue;
            auto bar = body->object()->add<AntiRoll>();
            bar->antiRoll = 1500;
            bar->WheelL = wheels[i];
            bar->WheelR = wheels[i + 2];
        }
        // The condition never holds, so this runs the full two seconds and renews the twist at
        // each check.
        town.runUntil([&] { body->spinLocal({0, 0, 250}); return false; }, 2);
        leans[tied] = std::abs(turnBetween(0, body->object()->angles().z));
    }
    EXPECT_GT(leans[false], 1) << leans[true];
    EXPECT_LT(leans[true], leans[false] * .7f);
}
