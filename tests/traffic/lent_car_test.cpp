// The car that is lent at the race, among what stands beside a road.
#include "platform/ui/touch_controls.hpp"
#include "tests/vehicles/cars.hpp"
#include "traffic/lent_car.hpp"
#include "vehicles/vehicle_standard_input.hpp"

/// Nobody steers: there is only gas, from a standstill or at speed.
TEST(LentCar, GetsPastWhatStandsBeforeItsNose) {
    struct { const char* what; Vec3 at, size; float speed; } const things[] = {
        {"a lamp, from a standstill", {.3f, 1, 2.3f}, {.2f, 3, .2f}, 0},
        {"a lamp, at speed", {.3f, 1, 12}, {.2f, 3, .2f}, 15},
        {"a planter", {.4f, .4f, 12}, {1.6f, .8f, .8f}, 12},
        {"a hedge aslant", {6, .6f, 16}, {1, 1.2f, 40}, 15},
    };
    for (auto& thing : things) {
        TestWorld town;
        town.ground();
        town.add<TouchStick>()->upright = "Vertical";
        auto made = makeObject("Thing");
        made->setPose(thing.at, Quat::angles(0, thing.size.z > 10 ? -20.f : 0.f, 0));
        made->add<BoxCollider>()->setSize(thing.size);
        auto car = makeCar(town, "Car/Car_Racing");
        car->object()->get<VehicleStandardInput>()->setEnabled(true);
        car->object()->add<LentCar>();
        town.run(.3f);
        car->object()->get<Body>()->setVelocity(Forward * thing.speed);
        TouchControls::keyDown("W");
        town.run(6);
        TouchControls::keyUp("W");
        EXPECT_GT(car->object()->position().z, 25) << thing.what;
    }
}
