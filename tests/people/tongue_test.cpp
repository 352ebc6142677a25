#include "people/body/yure_manager.hpp"
#include "people/tongue_script.hpp"
#include "platform/animation.hpp"
#include "tests/test_world.hpp"

TEST(Tongue, IsHeldSwungOrHangsLoose) {
    TestWorld town;
    auto      tongue = town.make<TongueScript>("Particle/Tongue");
    auto      moves = tongue->object()->get<Animator>();
    auto      sways = tongue->object()->get<YureManager>();
    struct { TonguePose pose; bool clips, sway; float tip, aside; } cases[] = {
        {TonguePose::Down, false, false, 34.43f, 0}, {TonguePose::Up, false, false, -34.43f, 0}, {TonguePose::Left, false, false, -20, 24},
        {TonguePose::Right, false, false, -20, -24}, {TonguePose::DownPhysics, false, true, 0, 0}, {TonguePose::UpDown, true, false, 0, 0},
    };
    for (auto [pose, clips, sway, tip, aside] : cases) {
        tongue->ChangePose(pose);
        EXPECT_EQ(moves->enabled(), clips) << static_cast<int>(pose);
        EXPECT_EQ(sways->ON, sway) << static_cast<int>(pose);
        EXPECT_NEAR(angleBetween(tongue->bone4->localRotation(), Quat::angles(tip, aside, 0)), 0, 0.1f) << static_cast<int>(pose);
    }
    tongue->ChangePose(TonguePose::UpDownSpeed2);
    EXPECT_EQ(moves->Speed, 3);
}
