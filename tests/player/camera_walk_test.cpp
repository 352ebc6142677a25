// On foot and under water with the game's own camera: it always shows whom it follows, and never leaps.
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/navigation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "player/controller_handler.hpp"
#include "tests/events/visit.hpp"
#include "town/town_camera.hpp"

namespace {
/// Goes along a way with the stick, which counts from where the camera looks.
struct Stick : Component {
    std::vector<Vec3> way;
    float push = 1;
    void onPhysicsStep() override {
        Vec3 at = object()->position();
        while (!way.empty() && length(flat(way.front() - at)) < 0.35f) way.erase(way.begin());
        Quat look = Camera::main()->object()->rotation();
        // Taking the camera's yaw out of the world direction gives the tilt as a thumb would make
        // it. With the camera at yaw 90 and the next point along +x, the result is (0, 0, 1),
        // straight ahead. With no way left the tilt is zero, so Move still runs and she stops.
        Vec3 tilt = way.empty() ? Vec3{} : Quat::angles(0, -look.angles().y, 0) * normalised(flat(way.front() - at)) * push;
        object()->get<RigidbodyCharacterController>()->Move(tilt.x, tilt.z, look);
    }
};

struct Quarter {
    const char* name;
    Vec3 low, high;
    // Draws points from the box until navigation accepts one. It has no other end, so a quarter
    // must contain walkable ground. The heights of a box choose the floor.
    Vec3 somewhere() const {
        for (Vec3 found;;) {
            Vec3 at{Chance::range(low.x, high.x), Chance::range(low.y, high.y), Chance::range(low.z, high.z)};
            if (Navigation::nearest(at, 1, &found)) return found;
        }
    }
};
void PrintTo(const Quarter& one, std::ostream* out) { *out << one.name; }
constexpr Quarter quarters[] = {{"school, ground floor", {20, -.5f, 88}, {143, 1, 103}}, {"school, upper floors", {20, 3.5f, 88}, {143, 8, 103}},
                                {"shopping street", {55, -.5f, -56}, {105, 1, 2}},       {"homes", {-5, -.5f, -125}, {60, 5, -92}},
                                {"hospital", {108, 2, -200}, {158, 8, -160}},            {"convenience store", {-40, -.5f, -45}, {0, 1, 0}}};

/// One who walks about there, and whose player looks about now and then.
struct Stroll {
    Visit        town;
    Ref<Object>  girl;
    Ref<Stick>   stick;
    Ref<Camera>  eye;
    double       since = 0;

    Stroll() {
        town.go(World::find("Warp_Shops")->position());
        girl = TownPlayer::now().m_Character;
        // Her usual controller is switched off before the Stick joins, so that the two do not
        // steer the same body.
        girl->get<ControllerHandler>()->setEnabled(false);
        stick = girl->add<Stick>();
        eye = Camera::main();
    }
    void start(const Quarter& quarter) {
        Vec3 at;
        // A place counts only if a complete path leads from it to a second random one. The stick's
        // way serves as scratch space here and is cleared afterwards, or she would set off at
        // once.
        do at = quarter.somewhere();                   // not in a garden without a gate
        while (Navigation::path(at, quarter.somewhere(), &stick->way) != PathState::Complete);
        stick->way.clear();
        town.go(at);
        // After the jump the camera is put in place at once; otherwise its journey there would
        // count as lost sight or a leap.
        TownCamera::now().m_CameraController->ImmediatePosition();
        town.run(1);
    }
    /// False if there is no way on from here.
    bool goOn(const Quarter& quarter) {
        constexpr double most = 25, looks = 6, turns = 0.7;      // seconds
        if (stick->way.empty() || Time::now() > since + most) {
            since = Time::now();
            stick->push = Chance::value() < 0.3f ? 0.5f : 1;
            // Up to forty goals are tried; too near or unreachable ones leave the way empty, so
            // that no partial path is walked.
            for (int tries = 0; tries < 40; tries++) {
                Vec3 goal = quarter.somewhere();
                if (distance(goal, girl->position()) > 5 && Navigation::path(girl->position(), goal, &stick->way) == PathState::Complete) break;
                stick->way.clear();
            }
        }
        // In a cycle of 12 s the view turns by 4 degrees a frame during the first 0.7 s, and back
        // by as much a frame from second 6 to 6.7.
        if (double part = std::fmod(Time::now(), 2 * looks); std::fmod(part, looks) < turns)
            TownCamera::now().m_CameraController->Turn(part < looks ? 4.f : -4.f, 0);
        town.frames(1);
        return !stick->way.empty() || Time::now() < since + 1;
    }
    // The head must lie before the lens and inside the picture. Then either the picture reports
    // her as hidden, which counts as seen without a ray, or nothing on the wall layers may stand
    // between head and lens.
    bool seen() const {
        static const uint32_t walls = layerMask({"Default", "Ground", "Building", "Room", "Fence", "Stairs", "Furniture"});
        Vec3 lens = eye->object()->position(), head = girl->position() + Up * 1.4f, at = eye->toScreen(head);
        if (at.z <= 0 || at.x < 0 || at.y < 0 || at.x > eye->size().x || at.y > eye->size().y) return false;
        return (eye->subject && eye->subject->hidden) || !Physics::ray(head, lens - head, nullptr, distance(lens, head), walls, Triggers::Ignore, girl);
    }
    /// In their head, or in a wall that the picture does not leave out.
    bool inSomething() const {
        static const uint32_t walls = layerMask({"Ground", "Building", "Room", "Stairs"});
        Vec3 lens = eye->object()->position(), way = lens - girl->position();
        // A wall that the picture leaves out excuses the touch test, but not the second one:
        // within 0.25 m of her axis and below 1.6 m the lens is in her body either way.
        bool leftOut = eye->subject && eye->subject->inwards != Vec3{};
        return (!leftOut && Physics::touches(lens, eye->nearPlane, walls, Triggers::Ignore, girl)) || (length(flat(way)) < 0.25f && way.y < 1.6f);
    }
};
}

/// Ten minutes in all, a part of them in each quarter.
struct CameraWalk : testing::TestWithParam<Quarter> {};
INSTANTIATE_TEST_SUITE_P(Quarter, CameraWalk, testing::ValuesIn(quarters));

TEST_P(CameraWalk, NeverLosesWhomItFollows) {
    constexpr float leap = 1;                  // metres in a frame, besides her own way
    auto&  quarter = GetParam();
    Stroll walk;
    int    frames = 0, hidden = 0, inside = 0, leaps = 0;      // frames
    walk.start(quarter);
    // Taken relative to her, so that her own steps cancel out and only the camera's movement
    // counts as a leap.
    auto from = [&] { return walk.eye->object()->position() - walk.girl->position(); };
    Vec3 before = from();
    for (double end = Time::now() + 100; Time::now() < end; frames++) {
        // A new start moves her and the camera, so the old offset is dropped or the jump would be
        // counted.
        if (!walk.goOn(quarter)) walk.start(quarter), before = from();
        hidden += !walk.seen();
        inside += walk.inSomething();
        leaps += distance(from(), before) > leap;
        before = from();
    }
    // At least 20 frames a second of the 100 s must have been looked at, or the small limits below
    // would prove little.
    EXPECT_GT(frames, 2'000);
    EXPECT_LT(hidden, 20);
    EXPECT_LT(inside, 30);
    EXPECT_LT(leaps, 4);
}

TEST(CameraWalk, SeesWhoDivesFromAboveAlsoWhereItIsShallow) {
    Visit town;
    town.go({-60, -5, -330});
    auto girl = TownPlayer::now().m_Character;
    auto eye = Camera::main();
    TouchControls::keyDown("X");
    town.frames(2);
    TouchControls::keyUp("X");
    TouchControls::keyDown("W");               // who rests floats up
    town.run(1);
    // Ten looks, 0.2 s apart, follow her for 2 s while W stays held down; it is released only at
    // the end.
    for (int i = 0; i < 10; i++, town.run(0.2f)) {
        ASSERT_TRUE(TownPlayer::DiveModeNow);
        Vec3 lens = eye->object()->position(), hips = girl->get<Animator>()->bone(Bone::Hips)->position();
        EXPECT_GT(lens.y, hips.y + 1);
        EXPECT_GT(distance(lens, hips), 2.5f);
        ASSERT_TRUE(eye->subject);
        // Above the surface the lens can look at her only through the water, so there the picture
        // must treat her as hidden.
        EXPECT_TRUE(lens.y < girl->get<Swim>()->Surface() || eye->subject->hidden);
    }
    eye->object()->setPosition(girl->position());
    town.frames(1);
    EXPECT_GT(Surroundings::now().fogColour.b, Surroundings::now().fogColour.r + .2f) << "water is blue from within";
    TouchControls::keyUp("W");
}
