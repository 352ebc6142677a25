#include "core/load_game_manager.hpp"
#include "core/runtime_initializer.hpp"
#include "core/title_manager.hpp"
#include "maker/chara_make_tpc_manager.hpp"
#include "player/camera_controller.hpp"
#include "platform/ui/controls.hpp"
#include "save/setting_manager.hpp"
#include "tests/test_world.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

/// The game as a player finds it.
struct Title : testing::Test {
    TestWorld world;

    void SetUp() override {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        arriveAt("Title");
    }
    void arriveAt(const std::string& scene) {
        Scenes::load(scene);
        world.frames(10);
    }
    static void press(const std::string& button) { World::find(button)->get<Button>()->click(); }
};

TEST_F(Title, ANewGameLeadsIntoTheTown) {
    EXPECT_FALSE(TitleManager::Instance->LoadButton->active());        // nobody has a game to go on with
    press("CanvasTitle/New");
    ASSERT_TRUE(world.runUntil([] { return Scenes::isLoaded("Hollowmere"); }, 20));
    world.run(1);

    auto girl = World::first<CameraController>()->Character();
    ASSERT_TRUE(girl);
    EXPECT_TRUE(girl->active());
    EXPECT_EQ(girl->scene(), Scenes::find("Hollowmere"));              // she goes when the town does
    EXPECT_EQ(World::findTagged("Player").size(), 2u);                 // and no stand-in is left
    EXPECT_FALSE(LoadGameManager::Instance()->LoadFlag);
}

TEST_F(Title, BodiesThatCannotBeBuiltLeadBackToTheTitle) {
    CharaMakeTPCManager::Instance->object()->find("Bodies")->destroyNow();
    CharaMakeTPCManager::Instance->destroyNow();
    press("CanvasTitle/New");
    ASSERT_TRUE(world.runUntil([] { return Scenes::isLoaded("LoadGameLaunch"); }, 5));
    world.run(2);
    auto dialog = CanvasSerihuLongManager::Instance;
    ASSERT_TRUE(dialog->active());                                     // stays until the player has read it
    dialog->object()->setActive(false);
    EXPECT_TRUE(world.runUntil([] { return Scenes::isLoaded("Title"); }, 5));
}

TEST_F(Title, ASlotIsChosenAndRemembered) {
    SettingManager::Instance->Saved[1] = true;
    TitleManager::Instance->SlotToggles[1]->set(true);
    EXPECT_EQ(SettingManager::Instance->Slot, 1);
    EXPECT_TRUE(TitleManager::Instance->LoadButton->active());
    TitleManager::Instance->SlotToggles[2]->set(true);
    EXPECT_FALSE(TitleManager::Instance->LoadButton->active());
}
