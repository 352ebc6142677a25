/*
 * Walks the running town through its menu, the help pages, the save slot page, the friendly fire
 * notice and a knock-out, all in one long test. Each stage opens something, checks which canvases
 * are active and whether time stands or runs, and has to hand the town back in play, because the
 * next stage starts from there. Keys go in through TouchControls and need frames to take effect,
 * while several buttons are clicked directly and checked at once.
 */
#include "combat/health.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "save/save_game_manager.hpp"
#include "tests/test_world.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_warps.hpp"
#include "ui/canvas_help_manager.hpp"

// One frame runs with the key down and one after its release, so a second press of the same key
// starts from a released key.
static void press(TestWorld& town, const char* key) {
    TouchControls::keyDown(key);
    town.frames(1);
    TouchControls::keyUp(key);
    town.frames(1);
}

/// In the true town, with its true buttons and pages.
TEST(LiveScreen, TheMenuPausesTheTownAndLeadsBack) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.frames(3);
    auto& menus = TownMenus::now();
    auto& player = TownPlayer::now();
    ASSERT_TRUE(menus.hub().enabled());
    EXPECT_TRUE(TownWarps::now().WarpPointHome);
    EXPECT_EQ(World::findTagged("Player").size(), 1u);
    EXPECT_TRUE(menus.m_CanvasUserController->active());
    EXPECT_FALSE(menus.m_CanvasGameSetting->active());

    press(town, "Escape");
    EXPECT_TRUE(menus.m_CanvasGameSetting->active());
    EXPECT_FALSE(menus.m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 0);
    press(town, "Escape");
    EXPECT_FALSE(menus.m_CanvasGameSetting->active());
    EXPECT_EQ(Time::scale(), 1);
    // Opened once more because the School button clicked next stands on this page.
    press(town, "Escape");
    EXPECT_TRUE(menus.m_CanvasGameSetting->active());

    menus.m_CanvasGameSetting->find("Page/Paper/Buttons/School")->get<Button>()->click();
    town.frames(2);
    EXPECT_FALSE(menus.m_CanvasGameSetting->active());
    EXPECT_TRUE(menus.m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_LT(distance(player.m_Character->position(), World::find("Warp_SchoolDoor")->position()), 2);

    press(town, "F1");
    auto help = CanvasHelpManager::Instance;
    ASSERT_TRUE(help && help->object()->active());
    EXPECT_EQ(Time::scale(), 0);
    // Looks the page up anew at each call, since every click below changes pageNum.
    auto headline = [&] { return help->Pages[static_cast<size_t>(help->pageNum)]->find("Title")->get<Text>()->text; };
    auto first = headline();
    help->object()->find("Page/Paper/Next")->get<Button>()->click();
    EXPECT_NE(headline(), first);
    // One Next and two Previous end one page before the start, which is lastPage only if turning
    // back from the first page leads round to the end.
    help->object()->find("Page/Paper/Previous")->get<Button>()->click();
    help->object()->find("Page/Paper/Previous")->get<Button>()->click();
    EXPECT_EQ(help->pageNum, help->lastPage);
    press(town, "Escape");
    EXPECT_FALSE(help->object()->active());
    EXPECT_EQ(Time::scale(), 1);

    menus.m_CanvasSelectSaveSlot->setActive(true);     // the buttons of play stay in sight below it
    town.frames(1);
    press(town, "Escape");
    EXPECT_FALSE(menus.m_CanvasSelectSaveSlot->active());
    // The Escape that closes the slot page must not open the menu as well.
    EXPECT_FALSE(menus.m_CanvasGameSetting->active());
    EXPECT_EQ(Time::scale(), 1);

    // The first to hit somebody whose own hits do not count brings up the reason.
    SaveGameManager::FriendlyFire = false;
    auto neighbour = makeObject("Neighbour");
    neighbour->setTag("Character 1");
    player.m_Character->get<Health>()->Damage(1, {}, {}, 0, neighbour);
    EXPECT_TRUE(menus.m_CanvasFriendlyFire->active());
    EXPECT_FALSE(menus.m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 0);
    menus.m_CanvasFriendlyFire->find("Page/Paper/Switch")->get<Button>()->click();
    EXPECT_TRUE(SaveGameManager::FriendlyFire);
    EXPECT_FALSE(menus.m_CanvasFriendlyFire->active());
    EXPECT_TRUE(menus.m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 1);

    // Whoever is knocked out comes round, and can be steered again whatever was opened meanwhile.
    player.m_Character->get<Health>()->InstantDeath();
    // Opens and closes the menu during the knock-out. Closing it must not bring the controls back
    // early, so they are expected to be off first and to return within the wait of 8.
    press(town, "Escape");
    press(town, "Escape");
    EXPECT_FALSE(menus.m_CanvasUserController->active());
    EXPECT_TRUE(town.runUntil([&] { return menus.m_CanvasUserController->active(); }, 8));
    EXPECT_GT(player.m_Character->get<Health>()->m_CurrentHealth, 0);
}
