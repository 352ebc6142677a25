/*
 * Feeds fingers and keys to the controls on the screen and checks what a game then reads by name
 * as buttons and axes. A test begins, moves or ends a touch, lets the town run a frame so that the
 * controls take notice, and then asks TouchControls. PlayScreen supplies a few controls at known
 * places; the last test takes the Play template and its table of keys instead. Touches count y
 * from the bottom, but toScreen counts from the top, so positions from a Spot have to be turned
 * over.
 */
#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/test_world.hpp"

#include <fstream>
#include <set>
#include <sstream>

namespace {

/// A move stick at the lower left, two buttons at the lower right, and a pad to look around behind them.
struct PlayScreen {
    TestWorld       town;
    Ref<Object>     canvas;
    Ref<Trackpad>   pad;
    Ref<TouchStick> stick;
    Ref<TouchButton> jump, action;

    PlayScreen() {
        Screen::setSize(975, 450);
        canvas = makeObject("Canvas");
        canvas->add<Canvas>();
        // Put first, so that the later ones lie above it. It is larger than the screen, so a
        // finger that meets nothing else lands here.
        pad = put<Trackpad>("Trackpad", {.5f, .5f}, {}, {2000, 1000});
        pad->across = "Mouse X";
        pad->upright = "Mouse Y";
        stick = put<TouchStick>("Joystick", {0, 0}, {104, 108}, {128, 128});
        stick->across = "Horizontal";
        stick->upright = "Vertical";
        jump = put<TouchButton>("Jump", {1, 0}, {-171, 50}, {76, 76});
        action = put<TouchButton>("Action", {1, 0}, {-41.5f, 183.7f}, {72, 72});
        jump->button = "Jump";
        action->button = "Action";
    }

    // Low and high share one corner, so at is the offset from that corner of the canvas and size
    // stays as given.
    template<class T> Ref<T> put(const char* name, Vec2 corner, Vec2 at, Vec2 size) {
        auto object = makeObject(name, canvas);
        auto place = object->add<Place>();
        place->low = place->high = corner;
        place->at = at;
        place->size = size;
        return object->add<T>();
    }

    // The words can stand together, each with a space behind it: a tap within one frame gives both
    // pressed and released.
    std::string state(const char* button) {
        std::string all;
        if (TouchControls::pressed(button)) all += "pressed ";
        if (TouchControls::held(button)) all += "held ";
        if (TouchControls::released(button)) all += "released ";
        return all;
    }
};

// At one pixel to a unit, with 44 units kept free at either side: 44 + 104 = 148 for the stick,
// 975 - 44 - 171 = 760 for Jump and 975 - 44 - 41.5 = 889.5 for Action. OnNothing meets only the
// pad.
const Vec2 OnStick{148, 108}, OnJump{760, 50}, OnAction{889, 184}, OnNothing{500, 300};

}

TEST(UiTouchControls, TellPressHoldAndRelease) {
    PlayScreen screen;
    Touches::begin(1, OnJump);
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "pressed held ");
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "held ");
    Touches::end(1);
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "released ");
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "");

    Touches::begin(1, OnJump);
    Touches::end(1);
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "pressed released ") << "a tap shorter than a frame is not lost";
    EXPECT_EQ(screen.state("Nobody"), "");
}

TEST(UiTouchControls, SeveralFingersAtOnce) {
    PlayScreen screen;
    // The ids come in no order, and a finger stays with the control it began on.
    Touches::begin(7, OnStick);
    Touches::begin(3, OnJump);
    Touches::begin(9, OnNothing);
    screen.town.frames(1);
    // 64 is half the stick's size of 128, so this is a full push and the axis reads 1.
    Touches::move(7, OnStick + Vec2{0, 64});
    Touches::move(9, OnNothing + Vec2{20, -5});
    Touches::begin(4, OnAction);
    screen.town.frames(1);
    EXPECT_NEAR(TouchControls::axis("Vertical"), 1, .01f);
    EXPECT_NEAR(TouchControls::axis("Horizontal"), 0, .01f);
    EXPECT_NEAR(TouchControls::axis("Mouse X"), 20, .01f);
    EXPECT_NEAR(TouchControls::axis("Mouse Y"), -5, .01f);
    EXPECT_EQ(screen.state("Jump"), "held ");
    EXPECT_EQ(screen.state("Action"), "pressed held ");
    EXPECT_EQ(Touches::now().size(), 4u);
    // Fingers are listed as they came, not by id: 7 was first although 3 is smaller.
    EXPECT_EQ(Touches::now()[0].id, 7);

    Touches::end(3);
    screen.town.frames(1);
    // The stick reports where its finger is and so stays at 1 while that rests; the pad reports
    // only the movement of the last frame.
    EXPECT_NEAR(TouchControls::axis("Vertical"), 1, .01f);
    EXPECT_EQ(TouchControls::axis("Mouse X"), 0) << "a finger at rest does not turn the view";
    Touches::end(7);
    screen.town.frames(1);
    EXPECT_EQ(TouchControls::axis("Vertical"), 0);
}

TEST(UiTouchControls, HiddenOnesAreNotPressed) {
    struct { const char* how; std::function<void(PlayScreen&, bool)> show; } cases[] = {
        {"the button", [](PlayScreen& s, bool on) { s.jump->object()->setActive(on); s.stick->object()->setActive(on); }},
        {"the whole canvas", [](PlayScreen& s, bool on) { s.canvas->get<Canvas>()->setEnabled(on); }},
    };
    PlayScreen screen;
    for (auto& [how, show] : cases) {
        Touches::begin(1, OnJump);
        Touches::begin(2, OnStick);
        // Space is a key for Jump, so hiding the button has to silence finger and key alike.
        TouchControls::keyDown("Space");
        screen.town.frames(2);
        EXPECT_EQ(screen.state("Jump"), "held ") << how;
        show(screen, false);
        // No frame has run since the hiding: the answer has to change at once.
        EXPECT_EQ(screen.state("Jump"), "") << how;
        screen.town.frames(1);
        EXPECT_EQ(TouchControls::axis("Horizontal"), 0) << how;
        // Finger and key are let go while the button is hidden, so showing it again may bring
        // neither a press nor a release.
        Touches::end(1);
        Touches::end(2);
        TouchControls::keyUp("Space");
        screen.town.frames(1);
        EXPECT_EQ(screen.state("Jump"), "") << how;
        show(screen, true);
        screen.town.frames(1);
        EXPECT_EQ(screen.state("Jump"), "") << how;
    }
}

TEST(UiTouchControls, KeysStandIn) {
    PlayScreen screen;
    TouchControls::keyDown("Space");
    TouchControls::keyDown("W");
    TouchControls::keyDown("D");
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "pressed held ");
    // W and D together make a diagonal of length 1, so each axis gets the root of a half, about
    // .707.
    EXPECT_NEAR(TouchControls::axis("Vertical"), .707f, .01f);
    EXPECT_NEAR(TouchControls::axis("Horizontal"), .707f, .01f);
    EXPECT_EQ(TouchControls::axis("Jump"), 1);
    TouchControls::keyDown("Space");
    TouchControls::keyUp("W");
    TouchControls::keyDown("S");
    TouchControls::keyUp("D");
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "held ") << "a key that repeats itself is not pressed again";
    EXPECT_EQ(TouchControls::axis("Vertical"), -1);
    TouchControls::keyUp("Space");
    screen.town.frames(1);
    EXPECT_EQ(screen.state("Jump"), "released ");
}

TEST(UiTouchControls, AWheelTurnsWithTheFingerAndBack) {
    PlayScreen screen;
    auto wheel = screen.put<TouchWheel>("Wheel", {0, 0}, {104, 240}, {164, 164});
    wheel->across = "Steer";
    const Vec2 middle{148, 240};
    // 0 degrees is straight up and the angle grows clockwise. A radius of 60 stays inside the
    // wheel, which reaches 82 from its middle.
    auto around = [&](float degrees) { return middle + Vec2{std::sin(radians(degrees)), std::cos(radians(degrees))} * 60; };
    Touches::begin(1, around(-45));
    for (float turn = -45; turn <= 90; turn += 15) Touches::move(1, around(turn));
    screen.town.frames(1);
    // From -45 to 90 is 135 degrees, which reads as .5, so the axis is full at 270.
    EXPECT_NEAR(wheel->angle(), 135, .1f);
    EXPECT_NEAR(TouchControls::axis("Steer"), .5f, .01f);
    // Another 450 degrees make 585 in all, far beyond the full axis, which stays at 1.
    for (float turn = 90; turn <= 540; turn += 15) Touches::move(1, around(turn));
    screen.town.frames(1);
    EXPECT_NEAR(TouchControls::axis("Steer"), 1, .01f);
    Touches::end(1);
    screen.town.run(.3f);
    EXPECT_EQ(TouchControls::axis("Steer"), 0);

    // Gripped near its middle, the wheel goes by the sideways pull and not by the angle: 82, half
    // its width, is the whole way, so -41 gives -.5 whether or not the finger also moves up.
    for (auto [pulled, steers] : {std::pair(Vec2{-41, 0}, -.5f), {{-41, 30}, -.5f}, {{82, -30}, 1.f}, {{0, 60}, 0.f}}) {
        Touches::begin(1, middle + Vec2{0, -8});
        for (float share : {.3f, .7f, 1.f}) {          // it turns below the finger
            Touches::move(1, middle + Vec2{0, -8} + pulled * share);
            screen.town.frames(1);
        }
        EXPECT_NEAR(TouchControls::axis("Steer"), steers, .01f) << "from its middle " << pulled.x;
        Touches::end(1);
        screen.town.run(.3f);
    }

    // The switch is shared by all wheels, so it is set back at the end. A lean of -.2 steers -.3,
    // one and a half times as much; .8 would make 1.2 and is held at 1.
    TouchWheel::FollowsTilt = true;
    for (auto [lean, steers] : {std::pair(-.2f, -.3f), {.8f, 1.f}, {0.f, 0.f}}) {
        device().lean = lean;
        screen.town.run(.7f);
        EXPECT_NEAR(TouchControls::axis("Steer"), steers, .01f) << lean;
    }
    TouchWheel::FollowsTilt = false;
}

TEST(UiTouchControls, AxesHaveAScale) {
    PlayScreen screen;
    TouchControls::setScale("Mouse X", .2f);
    Touches::begin(1, OnNothing);
    screen.town.frames(1);
    Touches::move(1, OnNothing + Vec2{50, 0});
    screen.town.frames(1);
    // 50 pixels times the scale of .2.
    EXPECT_NEAR(TouchControls::axis("Mouse X"), 10, .01f);
}

TEST(UiPlayScreen, EveryButtonCanBePressedByFingerAndByKey) {
    TestWorld town;
    Screen::setSize(975, 450);
    auto play = copy(Resources::object("Interface/Play"));
    // With true the hidden ones are found as well; only those shown can be tried with a finger.
    std::vector<Ref<TouchButton>> shown = play->allInChildren<TouchButton>(), all = play->allInChildren<TouchButton>(true);
    EXPECT_GT(shown.size(), 12u);
    EXPECT_GT(all.size(), 35u);
    for (auto& button : shown) {
        Spot spot = button->spot();
        Vec2 middle = spot.frame.toScreen(spot.area().middle());
        Touches::begin(1, {middle.x, 450 - middle.y});
        town.frames(1);
        EXPECT_TRUE(TouchControls::pressed(button->button)) << button->name();
        Touches::end(1);
        town.frames(1);
    }

    // A part is hidden as long as a parent is, so the whole chain above each button is switched
    // on.
    for (auto& button : all)
        for (Ref<Object> part = button->object(); part; part = part->parent())     // some belong to the steering wheel
            part->setActive(true);
    std::ifstream keys(CONTENT_FOLDER "/interface/keys.txt");
    std::set<std::string> reached;
    // A line without a word, such as an empty one, fails at >> and is passed over.
    for (std::string line, key; std::getline(keys, line);)
        if (line[0] != '#' && std::istringstream(line) >> key) {
            // A name ends at the first blank for >>, so the table writes an underscore where a
            // key's name has a space.
            std::replace(key.begin(), key.end(), '_', ' ');
            TouchControls::keyDown(key);
            town.frames(1);
            for (auto& button : all)
                if (TouchControls::pressed(button->button)) reached.insert(button->button);
            TouchControls::keyUp(key);
        }
    for (auto& button : all) EXPECT_TRUE(reached.contains(button->button)) << "no key for " << button->button;
}
