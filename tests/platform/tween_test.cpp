#include "platform/tween.hpp"
#include "tests/test_world.hpp"

namespace {
struct Flame : Component {
    std::string told;
    Routine grow() {
        co_await end(start(scaleTo(object(), {1, 2, 1}, .5f)));
        told = "grown";
    }
};
}

TEST(Tween, EndsWhereItShouldAndOnTime) {
    TestWorld town;
    auto flame = town.add<Flame>();
    flame->start(flame->grow());
    town.run(.25f);
    float half = flame->object()->localScale().y;
    EXPECT_GT(half, 1.5f) << "fast at first";
    EXPECT_LT(half, 2);
    EXPECT_EQ(flame->told, "");
    town.run(.4f);
    EXPECT_EQ(flame->object()->localScale(), (Vec3{1, 2, 1}));
    EXPECT_EQ(flame->told, "grown");
}

TEST(Tween, AShakenThingComesHome) {
    TestWorld town;
    auto flame = town.add<Flame>("Flame", {1, 2, 3});
    auto shaking = flame->start(punch(flame->object(), {0, .1f, 0}, .5f, true));
    float highest = 0;
    for (int i = 0; i < 60; i++) {
        town.frames(1);
        highest = std::max(highest, flame->object()->localPosition().y);
    }
    EXPECT_GT(highest, 2.04f);
    EXPECT_LE(highest, 2.1f);
    EXPECT_TRUE(shaking.running());
    flame->stop(shaking);

    flame->start(punch(flame->object(), {0, .1f, 0}, .2f));
    Vec3 home = flame->object()->localPosition();
    town.run(.5f);
    EXPECT_EQ(flame->object()->localPosition(), home);
}
