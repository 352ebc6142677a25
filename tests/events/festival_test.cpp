#include "events/festival.hpp"
#include "events/switch_select_trigger.hpp"
#include "platform/picture.hpp"
#include "talk/shopping_trigger.hpp"
#include "tests/test_world.hpp"

TEST(Festival, HasItsKeepersDrumAndFireworksWhileItLasts) {
    TestWorld town("18:00");
    Scenes::load("Hollowmere");
    town.frames(3);
    Ref<SwitchSelectTrigger> post;
    for (auto& one : World::all<SwitchSelectTrigger>())
        if (one->Atype == ActionSwitchType::Syogatsu) post = one;
    ASSERT_TRUE(post);
    EXPECT_EQ(World::all<MatsuriCharaTrigger>().size(), 0u);
    post->GetResObj(1);
    town.run(1);
    auto keepers = World::all<MatsuriCharaTrigger>();
    ASSERT_EQ(keepers.size(), 3u);
    for (auto& one : keepers) {
        EXPECT_EQ(one->strigger->ShopCharacter, one->object());
        EXPECT_GT(one->object()->position().y, 3.5f) << "on the terrace";
    }
    EXPECT_TRUE(World::first<TaikoController>());

    MatsuriManager::Instance->StartFireWorks();
    auto shells = [] { return std::ranges::count_if(World::all<Particles>(), [](auto& one) { return one->playing() && one->effect.find("FireWorks") != std::string::npos; }); };
    EXPECT_TRUE(town.runUntil([&] { return shells() > 2; }, 9));

    post->DestroyObj();
    town.run(0.2f);
    EXPECT_EQ(World::all<MatsuriCharaTrigger>().size(), 0u);
}
