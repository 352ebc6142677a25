// What pedals and keys ask of a car.
#include "platform/ui/touch_controls.hpp"
#include "tests/vehicles/cars.hpp"
#include "vehicles/vehicle_standard_input.hpp"

using Axes = VehicleStandardInput::ThrottleBrakeAxes;

TEST(CarInput, AsksForWhatThePedalsMeanAtThatSpeed) {
    // The sign of the speed decides on a single axis: S brakes at 10 and goes back at 0, and W
    // brakes at -5. Where forward and reverse are not continuous, S at rest stays a brake until
    // the reverse gear is held.
    struct { const char* what; Axes axes; bool continuous; float speed; std::vector<const char*> keys; float throttle, brake; } const cases[] = {
        {"goes on", Axes::SingleAxis, true, 10, {"W"}, 1, 0},
        {"stops before it goes back", Axes::SingleAxis, true, 10, {"S"}, 0, 1},
        {"goes back from rest", Axes::SingleAxis, true, 0, {"S"}, -1, 0},
        {"stops before it goes on", Axes::SingleAxis, true, -5, {"W"}, 0, 1},
        {"does not know the pedals", Axes::SingleAxis, true, 10, {"K"}, 0, 0},
        {"knows only the pedals", Axes::SeparateAxes, true, 10, {"W"}, 0, 0},
        {"goes on by pedal", Axes::SeparateAxes, true, 10, {"K"}, 1, 0},
        {"stops by pedal", Axes::SeparateAxes, true, 10, {"L"}, 0, 1},
        {"takes both", Axes::Both, true, 10, {"W", "L"}, 1, 1},
        {"stands on the brake", Axes::SingleAxis, false, 0, {"S"}, 0, 1},
        {"goes back with the gear in", Axes::SingleAxis, false, 0, {"S", "Left Ctrl"}, -1, 0},
        {"rolls", Axes::Both, true, 10, {}, 0, 0},
    };
    for (auto& it : cases) {
        TestWorld town;
        auto stick = town.add<TouchStick>();
        stick->across = "Horizontal";
        stick->upright = "Vertical";
        for (auto* button : {"Fire2", "Fire3", "ReverseGear"}) town.add<TouchButton>()->button = button;
        // With no wheels nothing measures or changes the speed, so the value set below stands for
        // how fast the car goes.
        auto car = town.add<VehicleController>("Car");             // without wheels: it only listens
        auto hands = car->object()->add<VehicleStandardInput>();
        hands->throttleAndBrakeInput = it.axes;
        hands->continuousForwardAndReverse = it.continuous;
        for (auto* key : it.keys) TouchControls::keyDown(key);
        car->speed = it.speed;
        // The inputs rise gradually, and the checks want exactly 1, so they need this time to
        // arrive.
        town.run(.4f);                                             // feet are gentle at first
        // Key states are kept outside the world and would still be down in the next row. No frame
        // runs after the release, so the car still holds what the keys asked for.
        for (auto* key : it.keys) TouchControls::keyUp(key);
        EXPECT_EQ(car->throttleInput, it.throttle) << it.what;
        EXPECT_EQ(car->brakeInput, it.brake) << it.what;
    }
}
