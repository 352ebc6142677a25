// What one sees of the car that one drives.
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/vehicles/cars.hpp"
#include "vehicles/vehicle_camera_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"

namespace {
// A world with a floor, one car that is ready to go and a camera object whose controller has that
// car as its target. away() measures to the car's origin, not to its body.
struct Chase : TestWorld {
    Ref<VehicleController>       car;
    Ref<VehicleCameraController> view;

    explicit Chase(const char* kind = "Car/CompactCar (White") {
        ground();
        car = makeCar(*this, kind);
        auto eye = makeObject("Eye");
        eye->add<Camera>();
        view = eye->add<VehicleCameraController>();
        view->target = car->object();
    }
    Vec3  from() const { return view->object()->position(); }
    float away() const { return distance(from(), car->object()->position()); }
    // Down and up each get a frame of their own, so that four taps of the same key in a row count
    // as four presses.
    void  tap(const char* key) {
        TouchControls::keyDown(key);
        frames(1);
        TouchControls::keyUp(key);
        frames(1);
    }
};
using Mode = VehicleCameraMode;
constexpr Mode modes[] = {Mode::AttachTo, Mode::SmoothFollow, Mode::MouseOrbit, Mode::LookAt};
}

TEST(CarCamera, HasTheCarInViewFromTheFirstFrameAndWhileTimeStandsStill) {
    for (auto mode : modes) {
        Chase it;
        it.view->mode = mode;
        // The first frame has no length at all: the view must find its place without any time to
        // move there, and must not divide by that time.
        for (float frame : {0.f, 1 / 60.f, 0.f, 1 / 60.f}) {
            World::frame(frame);
            EXPECT_LT(it.away(), 60) << static_cast<int>(mode);
        }
        it.run(2);
        Vec3 towards = normalised(it.car->object()->position() + Up - it.from());
        // AttachTo need not look at the car, so its limit of -1 lets practically every direction
        // pass. For the others .8 means that the car is within about 37 degrees of the middle of
        // the picture.
        EXPECT_GT(dot(it.view->object()->forward(), towards), mode == Mode::AttachTo ? -1 : .8f) << static_cast<int>(mode);
    }
}

TEST(CarCamera, GoesThroughItsViewsAndShowsAnyOfThemAtOnce) {
    Chase it;
    for (auto* button : {"Zoom", "Talk", "Buy", "Item", "CarCameraChange"}) it.add<TouchButton>()->button = button;
    it.view->changeCameraKey = "CarCameraChange";
    it.view->hotKeys = {"Zoom", "Talk", "Buy", "Item"};
    struct { const char* key; Mode shown; float away, most; } const presses[] = {
        {"C", Mode::MouseOrbit, 4, 8}, {"C", Mode::LookAt, 37, 41}, {"C", Mode::AttachTo, 0, 2}, {"C", Mode::SmoothFollow, 4, 8},
        {"I", Mode::LookAt, 37, 41}, {"Z", Mode::AttachTo, 0, 2}, {"B", Mode::MouseOrbit, 4, 8}, {"T", Mode::SmoothFollow, 4, 8}};
    for (auto& press : presses) {
        it.tap(press.key);
        // The distance is measured after the view has had time to glide to its new place.
        it.run(3);
        EXPECT_EQ(it.view->mode, press.shown) << press.key;
        EXPECT_GT(it.away(), press.away) << press.key << static_cast<int>(press.shown);
        EXPECT_LT(it.away(), press.most) << press.key << static_cast<int>(press.shown);
    }
}

TEST(CarCamera, ComesRoundBehindACarThatABumpHasTurned) {
    Chase it;
    auto  body = it.car->object();
    for (float turned : {150.f, -90.f}) {
        body->get<Body>()->setVelocity(body->forward() * 8);
        it.run(0.5f);
        // The car stands still when it is turned, so the view has to come round by the car's
        // heading; there is no movement to follow.
        body->get<Body>()->setVelocity({});
        body->setAngles({0, body->angles().y + turned, 0});
        it.run(3);
        EXPECT_GT(dot(it.view->object()->forward(), body->forward()), 0.7f) << turned;
    }
}

TEST(CarCamera, NeverSeesACarFromInsideThatBacksToAWall) {
    for (auto mode : {Mode::SmoothFollow, Mode::MouseOrbit}) {
        Chase it;
        auto  body = it.car->object();
        auto  wall = makeObject("Wall");
        // The wall is .4 thick, so its near face is at -15.8, well behind the car's start at 0.
        wall->setPosition({0, 4, -16});
        wall->add<BoxCollider>()->setSize({30, 8, .4f});
        it.view->mode = mode;
        it.run(1);
        for (int i = 0; i < 240; i++) {
            // The speed is set anew in each of the first 80 frames, or the car would slow down by
            // itself and at the wall. The other 160 frames watch the view while the car is left
            // alone.
            if (i < 80) body->get<Body>()->setVelocity(body->forward() * -10);
            it.frames(1);
            // In the car's own space a single test is enough, whichever way the car stands: less
            // than 2 from its middle along its length and lower than 1.5 counts as inside.
            Vec3 eye = body->toLocal(it.from());
            ASSERT_FALSE(std::abs(eye.z) < 2 && eye.y < 1.5f) << static_cast<int>(mode) << " after " << i << ": " << eye.y << " " << eye.z;
        }
        // Without this the loop above could pass with a car that had stayed far from the wall.
        EXPECT_LT(body->position().z, -12) << "it has got there";
    }
}

/// Before the car things have a hole as wide as half a body, but not so far down.
TEST(CarCamera, LeavesTheRoadWholeAlsoBehindALowCar) {
    constexpr float down = .8f;                        // of the half that shaders leave out
    Chase it;
    for (float high : {.8f, 2.f, 4.f}) {
        it.view->smoothFollow.height = high;
        it.run(3);
        auto& subject = *it.view->object()->get<Camera>()->subject;
        // The lower edge of the hole has to stay above the road. With a middle at 1 and a half of
        // 1, it would be at 1 - .8 = .2, which passes.
        EXPECT_GT(subject.middle.y - subject.half * down, .1f) << high;
    }
}

TEST(CarCamera, StaysBeforeAWall) {
    Chase it;
    auto wall = makeObject("Wall");
    // With a thickness of .4 the wall reaches from -4.6 to -4.2. The view must stay before the
    // near face, and once collisions are off it must go beyond the far one, which shows that it
    // was the wall that held it.
    wall->setPosition({0, 4, -4.4f});
    wall->add<BoxCollider>()->setSize({30, 30, .4f});
    for (auto mode : {Mode::SmoothFollow, Mode::MouseOrbit}) {
        it.view->mode = mode;
        it.run(3);
        EXPECT_GT(it.from().z, -4.2f) << static_cast<int>(mode);
    }
    it.view->cameraCollisions = false;
    it.run(1);
    EXPECT_LT(it.from().z, -4.7f);
}

/// By keys, at thirty pictures a second: a tap keeps the lane, a long press goes round a bend, and the road stays in view.
TEST(CarCamera, KeepsUpWithWhoeverSteersByKeys) {
    // least and most bound the degrees that the car has turned, late bounds how far the view's
    // heading may lag behind the car's. At 40 km/h the start is 40 / 3.6, about 11 units a second.
    struct { float kmh, pressed, least, most, late; } const bends[] = {{40, .2f, 2, 6, 4}, {80, .2f, 2, 4.6f, 4}, {40, 1, 25, 48, 12}, {80, 1, 15, 32, 10}};
    for (auto* kind : {"Car/Car_SportsCar1", "Car/Car_SUV", "Car/SedanCar (2)", "Car/Car_MobMaru", "Car/CompactCar (White", "Car/Car_Fast_PatoCar", "Car/SedanCar (yakuza)"})
        for (auto& bend : bends) {
            Chase it(kind);
            auto  body = it.car->object();
            auto  stick = it.add<TouchStick>();
            stick->across = "Horizontal";
            stick->upright = "Vertical";
            // The keys reach the car through this component; makeCar enables the controller alone.
            body->get<VehicleStandardInput>()->setEnabled(true);
            it.run(1);
            body->get<Body>()->setVelocity(body->forward() * (bend.kmh / 3.6f));
            TouchControls::keyDown("W");
            TouchControls::keyDown("D");
            float late = 0;
            // Measuring goes on for 1.5 seconds after D is released, as both the car and the view
            // are still turning then.
            for (float t = 0; t < bend.pressed + 1.5f; t += 1 / 30.f) {
                if (t >= bend.pressed) TouchControls::keyUp("D");
                World::frame(1 / 30.f);
                // Headings wrap at 360, so the difference is folded to between -180 and 180. A car
                // at 350 and a view at 10 differ by 340, which becomes -20 and counts as 20.
                late = std::max(late, std::abs(std::remainder(body->angles().y - it.view->object()->angles().y, 360.f)));
            }
            TouchControls::keyUp("W");
            float turned = std::remainder(body->angles().y, 360.f);
            EXPECT_GT(turned, bend.least) << kind << " " << bend.kmh << " " << bend.pressed;
            EXPECT_LT(turned, bend.most) << kind << " " << bend.kmh << " " << bend.pressed;
            EXPECT_LT(late, bend.late) << kind << " " << bend.kmh << " " << bend.pressed;
        }
}
