/*
 * Sets a heavy body on four wheel colliders and measures how it rests, drives, steers, brakes and
 * slides. Each test makes the world and ground before the car, then runs time so that it settles.
 * Torque, steering and friction are set on the wheels; the effect is read from the body's motion
 * and the wheels' rpm.
 */
#include "platform/wheel.hpp"
#include "tests/test_world.hpp"

/// 1,000 kg on four wheels, heavier in front.
struct Car {
    Ref<Object>                object = makeObject("Car");
    Ref<Body>                  body;
    std::vector<Ref<WheelCollider>> wheels;

    explicit Car(Vec3 at) {
        object->setPosition(at);
        object->add<BoxCollider>()->setSize({1.6f, .6f, 4});
        body = object->add<Body>();
        body->setMass(1000);
        body->setCenterOfMass({0, -.1f, .4f});
        for (Vec3 corner : {Vec3{-.8f, 0, 1.4f}, {.8f, 0, 1.4f}, {-.8f, 0, -1.4f}, {.8f, 0, -1.4f}}) {
            auto wheel = makeObject("Wheel", object);
            wheel->setLocalPosition(corner);
            wheels.push_back(wheel->add<WheelCollider>());
        }
    }
};

TEST(Wheels, CarryTheirShareWhereTheirSpringsWantIt) {
    TestWorld town;
    town.ground();
    Car car({0, 1.2f, 0});
    town.run(4);
    EXPECT_NEAR(car.object->position().y, .5f + .15f, .02f);
    EXPECT_GT(car.object->up().y, .999f);
    float all = 0;
    for (auto& wheel : car.wheels) {
        WheelCollider::Ground ground;
        ASSERT_TRUE(wheel->grounded(&ground));
        EXPECT_NEAR(ground.force, wheel->sprungMass() * 9.81f, 60);
        all += wheel->sprungMass();
    }
    EXPECT_NEAR(all, 1000, 1);
    // The centre of mass lies 0.4 m ahead of the middle between axles at 1.4 and -1.4, so the
    // front bears 1.8 / 2.8 of the weight: about 321 kg on each front wheel against 179 behind.
    EXPECT_GT(car.wheels[0]->sprungMass(), car.wheels[2]->sprungMass() + 100);
    car.object->setPosition({0, 9, 0});
    town.frames(2);
    EXPECT_FALSE(car.wheels[0]->grounded());
}

TEST(Wheels, DriveSteerAndBrake) {
    TestWorld town;
    town.ground();
    Car car({0, .7f, 0});
    town.run(1);
    for (auto& wheel : car.wheels) wheel->MotorTorque = 400;
    town.run(2);
    // At a radius of 0.5 m, 400 Nm push with 800 N a wheel, 3,200 N in all: 3.2 m/s² for 2 s make
    // 6.4 m/s, or about 122 rpm.
    EXPECT_NEAR(car.body->velocity().z, 400 / .5f * 4 / 1000 * 2, .7f);
    EXPECT_NEAR(car.wheels[0]->rpm(), car.body->velocity().z / .5f * 60 / (2 * Pi), 5);
    EXPECT_NEAR(car.object->position().x, 0, .05f);

    for (auto& wheel : car.wheels) wheel->MotorTorque = 0;
    for (int front : {0, 1}) car.wheels[static_cast<size_t>(front)]->SteerAngle = 15;
    town.run(1);
    EXPECT_GT(car.object->position().x, .4f);
    EXPECT_GT(car.object->forward().x, .3f);

    for (auto& wheel : car.wheels) wheel->BrakeTorque = 2000;
    town.run(2);
    EXPECT_LT(length(car.body->velocity()), .05f);
}

TEST(Wheels, WithoutFrictionTheyOnlyBearAndSpin) {
    TestWorld town;
    town.ground();
    Car car({0, .7f, 0});
    for (auto& wheel : car.wheels) wheel->ForwardFriction = wheel->SidewaysFriction = 0;
    town.run(1);
    // Without grip this sideways speed must last, and the torque below may not push the car ahead.
    car.body->setVelocity({3, 0, 0});
    for (auto& wheel : car.wheels) wheel->MotorTorque = 10;
    town.run(1);
    EXPECT_NEAR(car.body->velocity().x, 3, .1f);
    EXPECT_NEAR(car.body->velocity().z, 0, .1f);
    EXPECT_GT(car.wheels[0]->rpm(), 10);
}
