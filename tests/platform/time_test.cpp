#include "platform/picture.hpp"
#include "tests/test_world.hpp"

// Frames, physics steps, delayed calls and routines.

static std::vector<std::string> story;
using Story = std::vector<std::string>;

class Clockwork : public Component {
public:
    int steps = 0, physics = 0, calls = 0;
    void onStep() override { steps++; }
    void onPhysicsStep() override { physics++; EXPECT_FLOAT_EQ(Time::step(), .02f); }
    void Count() { calls++; }
    void Again() { calls++; later("Again", 0); }
    void Say(std::string word) { story.push_back(word); }
    void Fail() { throw std::runtime_error("broken spring"); }

    Routine walk() {
        story.push_back("begins");
        co_await nextFrame();
        story.push_back("frame");
        co_await nextPhysicsStep();
        story.push_back("physics");
        co_await seconds(.5f);
        story.push_back("half a second");
        co_await end(start(rest()));
        story.push_back("rested");
        co_await until([this] { return calls > 0; });
        story.push_back("called");
    }
    Routine rest() { co_await seconds(.1f); }
    Routine frames() {
        for (;;) {
            steps += 100;
            co_await nextFrame();
        }
    }
    Routine hides() {
        object()->setActive(false);
        story.push_back("hidden");                       // the step it is in goes on
        co_await nextFrame();
        story.push_back("never");
    }
    Routine fails() {
        co_await nextFrame();
        throw std::runtime_error("broken routine");
    }
};
static const Register<Clockwork> clockwork("Clockwork", [](Fields<Clockwork>& it) {
    it.handler("Count", &Clockwork::Count);
    it.handler("Again", &Clockwork::Again);
    it.handler("Say", &Clockwork::Say);
    it.handler("Fail", &Clockwork::Fail);
});

class Clocks : public testing::Test {
protected:
    void SetUp() override { story.clear(); }
    TestWorld      town;
    Ref<Clockwork> clock = town.add<Clockwork>("Clock");
};

TEST_F(Clocks, PhysicsKeepsItsOwnStepAndLetsLongFramesGo) {
    town.run(1);
    EXPECT_NEAR(clock->physics, 50, 1);
    EXPECT_EQ(clock->steps, 30);
    clock->physics = 0;
    World::frame(5);
    EXPECT_NEAR(clock->physics, 10, 1);                  // at most 0.2 s is caught up
}

TEST_F(Clocks, APausedGameStandsStillButFramesGoOn) {
    town.frames(1);
    clock->later("Count", .01f);
    clock->steps = clock->physics = 0;
    clock->start(clock->frames());
    Time::setScale(0);
    double real = Time::real();
    town.frames(10);
    EXPECT_EQ(clock->steps, 10 + 1100);
    EXPECT_EQ(clock->physics, 0);
    EXPECT_EQ(clock->calls, 0);
    EXPECT_EQ(Time::step(), 0);
    EXPECT_GT(Time::real(), real + .3);
    Time::setScale(1);
    town.frames(1);
    EXPECT_EQ(clock->calls, 1);
}

TEST_F(Clocks, DelayedCallsComeInTheOrderOfTheirTime) {
    clock->later("Say", .3f, std::string("third"));
    clock->later("Say", .1f, std::string("first"));
    clock->later("Say", .2f, std::string("second"));
    clock->later("Count", .1f);
    clock->later("Count", .2f);
    clock->cancel("Count");                              // takes all of that name
    clock->later("Fail", .05f);
    EXPECT_TRUE(clock->waitsFor("Say"));
    town.run(.5f);
    EXPECT_EQ(story, (Story{"first", "second", "third"}));
    EXPECT_EQ(clock->calls, 0);
    EXPECT_NE(town.logged().find("Clock Clockwork.Fail: broken spring"), std::string::npos);
    EXPECT_THROW(clock->later("Cuont", 1), std::invalid_argument);
}

TEST_F(Clocks, ACallWithoutDelayRunsInTheNextFrameAlsoFromWithinOne) {
    clock->later("Again", 0);
    EXPECT_EQ(clock->calls, 0);
    town.frames(5);
    EXPECT_NEAR(clock->calls, 5, 1);
}

TEST_F(Clocks, ARepeatedCallDoesAsMuchAsTheTimeAsks) {
    clock->repeat("Count", 0, .01f);
    town.run(1);
    EXPECT_NEAR(clock->calls, 100, 3);
    clock->cancel("Count");
    clock->calls = 0;
    town.run(.2f);
    EXPECT_EQ(clock->calls, 0);
}

TEST_F(Clocks, ARoutineWaitsForWhatItAsks) {
    town.frames(1);
    auto walk = clock->start(clock->walk());
    EXPECT_EQ(story, Story{"begins"});
    town.frames(1);
    EXPECT_EQ(story.back(), "frame");
    town.frames(1);
    EXPECT_EQ(story.back(), "physics");
    town.run(.4f);
    EXPECT_EQ(story.back(), "physics");
    town.run(.3f);
    EXPECT_EQ(story.back(), "rested");
    EXPECT_TRUE(walk);
    clock->Count();
    town.frames(2);
    EXPECT_EQ(story.back(), "called");
    EXPECT_FALSE(walk);
}

TEST_F(Clocks, RoutinesEndWithTheirStopTheirObjectOrTheirFailure) {
    auto one = clock->start(clock->frames()), two = clock->start(clock->frames());
    clock->start(clock->fails());
    clock->stop(one);
    clock->stop(one);
    town.frames(1);
    clock->steps = 0;
    town.frames(1);
    EXPECT_EQ(clock->steps, 101);
    clock->object()->setActive(false);
    town.frames(1);
    EXPECT_EQ(clock->steps, 101);
    clock->object()->setActive(true);
    EXPECT_FALSE(two);
    EXPECT_NE(town.logged().find("broken routine"), std::string::npos);

    clock->start(clock->hides());
    clock->object()->setActive(true);
    town.frames(2);
    EXPECT_EQ(story, Story{"hidden"});
}

TEST_F(Clocks, TheSameSeedGivesTheSameDay) {
    auto day = [] {
        Chance::seed(7);
        std::vector<int> numbers;
        for (int i = 0; i < 20; i++) numbers.push_back(Chance::range(0, 1000));
        return numbers;
    };
    EXPECT_EQ(day(), day());
    for (int i = 0; i < 1000; i++) {
        int number = Chance::range(3, 5);
        EXPECT_TRUE(number == 3 || number == 4);
    }
}

TEST_F(Clocks, WhatAPhysicsStepMovesIsDrawnOnItsWay) {
    struct Runner : Component {
        void onPhysicsStep() override { object()->move({1, 0, 0}); }
    };
    auto runner = town.add<Runner>("Runner");
    auto hat = makeObject("Hat", runner->object());
    hat->setLocalPosition({0, 2, 0});
    auto camera = hat->add<Camera>();
    float drawn = 0;
    for (int i = 0; i < 20; i++) {
        town.frames(1);
        float now = hat->drawn().at.x;
        if (i > 2) {                                     // even, though steps come one or two a frame
            EXPECT_NEAR(now - drawn, 5 / 3.f, .01f);
        }
        EXPECT_LE(now, hat->position().x + .01f);
        EXPECT_FLOAT_EQ(camera->toWorld({}).x, now);     // it looks from where its carrier is drawn
        drawn = now;
    }
    runner->object()->setPosition({100, 0, 0});          // written outside a physics step: shown at once
    EXPECT_EQ(hat->drawn().at.x, 100);
}

// ---- The order of a frame ----

class Early : public Component {
public:
    void onStep() override { story.push_back("early step"); }
    void onLateStep() override { story.push_back("early late step"); }
};
static const Register<Early> early("Early", [](Fields<Early>& it) {
    it.stepOrder(-10);
    it.lateOrder(-10);
});

class Ordinary : public Component {
public:
    void onPhysicsStep() override { story.push_back("physics"); }
    void onStep() override { story.push_back("step"); }
    void onLateStep() override { story.push_back("late step"); }
    void onDestroy() override { story.push_back("destroyed"); }
    void Call() { story.push_back("call"); }
    Routine everyFrame() {
        for (;;) {
            co_await nextFrame();
            story.push_back("routine");
        }
    }
};
static const Register<Ordinary> ordinary("Ordinary", [](Fields<Ordinary>& it) { it.handler("Call", &Ordinary::Call); });

TEST_F(Clocks, AFrameGoesInItsOrder) {
    auto one = town.add<Ordinary>("One");
    town.add<Early>("Two");                              // later in the world, but its kind goes first
    one->start(one->everyFrame());
    using enum World::Stage;
    for (auto [stage, name] : {std::pair{Input, "input"}, {Animation, "animation"}, {Sight, "sight"}, {Picture, "picture"}})
        World::join(stage, [name](float) { story.push_back(name); });
    town.frames(1);
    story.clear();
    one->later("Call", 0);
    one->object()->destroy();
    World::frame(.02f);
    EXPECT_EQ(story, (Story{"input", "physics", "early step", "step", "call", "routine", "animation", "early late step", "late step", "sight", "picture", "destroyed"}));
}

TEST_F(Clocks, AThingCanGoAfterAWhile) {
    auto lamp = makeObject("Lamp");
    lamp->destroy(.5f);
    town.run(.4f);
    EXPECT_TRUE(lamp);
    town.run(.2f);
    EXPECT_FALSE(lamp);
}
