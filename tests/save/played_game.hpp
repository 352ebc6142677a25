#pragma once
#include "platform/ui/controls.hpp"
#include "save/save_game_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/test_world.hpp"
#include "town/town_menus.hpp"

/// From the title into the town and back, as a player goes.
struct PlayedGame : TestWorld {
    PlayedGame() {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Title");
        frames(10);
    }
    void enter(const char* button) {
        World::find(std::string("CanvasTitle/") + button)->get<Button>()->click();
        if (auto sliding = World::find("CanvasJoystick/Page/Paper/Slide")) sliding->get<Button>()->click();
        ASSERT_TRUE(runUntil([] { return Scenes::isLoaded("CharaMake") || Scenes::isLoaded("LoadGameLaunch"); }, 20));
        if (Scenes::isLoaded("CharaMake")) {           // whoever plays for the first time makes somebody first
            run(1);
            World::find("CanvasMaker/Page/Paper/Close")->get<Button>()->click();
        }
        ASSERT_TRUE(runUntil([] { return Scenes::isLoaded("Hollowmere"); }, 20));
        run(2.5f);                                     // all have their hands
    }
    void saveAndLeave() {
        SaveGameManager::Instance->Save(true);
        run(0.5f);
        TownMenus::now().Title();
        ASSERT_TRUE(runUntil([] { return Scenes::isLoaded("Title"); }, 20));
        run(1);
    }
};
