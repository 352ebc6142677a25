/*
 * Loads the whole town and works its pages as a player would, by keys and button clicks. It is one
 * long run: each part starts from the state the part before left, so their order matters. Three
 * things are checked together throughout: which page is open, whether the controls are shown, and
 * whether the clock stands at 0 or 1.
 */
#include "core/system_manager.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/health.hpp"
#include "save/save_game_manager.hpp"
#include "tests/test_world.hpp"
#include "ui/canvas_help_manager.hpp"

// The key is down for one frame and up for another, so that the next press of the same key counts
// as a new one.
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
    auto game = SystemManager::Instance;
    ASSERT_TRUE(game && game->enabled());
    EXPECT_TRUE(game->WarpPointHome);
    EXPECT_EQ(World::findTagged("Player").size(), 1u);
    EXPECT_TRUE(game->m_CanvasUserController->active());
    EXPECT_FALSE(game->m_CanvasGameSetting->active());

    press(town, "Escape");
    EXPECT_TRUE(game->m_CanvasGameSetting->active());
    EXPECT_FALSE(game->m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 0);
    press(town, "Escape");
    EXPECT_FALSE(game->m_CanvasGameSetting->active());
    EXPECT_EQ(Time::scale(), 1);
    // Opened a third time and left open, because the button below belongs to this page.
    press(town, "Escape");
    EXPECT_TRUE(game->m_CanvasGameSetting->active());

    game->m_CanvasGameSetting->find("Page/Paper/Buttons/School")->get<Button>()->click();
    town.frames(2);
    EXPECT_FALSE(game->m_CanvasGameSetting->active());
    EXPECT_TRUE(game->m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_LT(distance(game->m_Character->position(), {81.7f, 0, 18}), 2);

    press(town, "F1");
    auto help = CanvasHelpManager::Instance;
    ASSERT_TRUE(help && help->object()->active());
    EXPECT_EQ(Time::scale(), 0);
    // Looks the page up by pageNum on each call, so it gives the headline of whichever page is
    // open then.
    auto headline = [&] { return help->Pages[static_cast<size_t>(help->pageNum)]->find("Title")->get<Text>()->text; };
    auto first = headline();
    help->object()->find("Page/Paper/Next")->get<Button>()->click();
    EXPECT_NE(headline(), first);
    help->object()->find("Page/Paper/Previous")->get<Button>()->click();
    // The first step back undoes Next; the second goes below the first page and must come round to
    // the last.
    help->object()->find("Page/Paper/Previous")->get<Button>()->click();
    EXPECT_EQ(help->pageNum, help->lastPage);
    press(town, "Escape");
    EXPECT_FALSE(help->object()->active());
    EXPECT_EQ(Time::scale(), 1);

    // The first to hit somebody whose own hits do not count brings up the reason.
    SaveGameManager::FriendlyFire = false;
    auto neighbour = makeObject("Neighbour");
    neighbour->setTag("Character 1");
    game->m_Character->get<Health>()->Damage(1, {}, {}, 0, neighbour);
    EXPECT_TRUE(game->m_CanvasFriendlyFire->active());
    EXPECT_FALSE(game->m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 0);
    // The button must do two things at once: switch the setting on and close the page, which
    // starts the clock again.
    game->m_CanvasFriendlyFire->find("Page/Paper/Switch")->get<Button>()->click();
    EXPECT_TRUE(SaveGameManager::FriendlyFire);
    EXPECT_FALSE(game->m_CanvasFriendlyFire->active());
    EXPECT_TRUE(game->m_CanvasUserController->active());
    EXPECT_EQ(Time::scale(), 1);

    // Whoever is knocked out comes round, and can be steered again whatever was opened meanwhile.
    game->m_Character->get<Health>()->InstantDeath();
    // Opens and closes the menu while she lies there. Closing normally brings the controls back,
    // but now they must stay away until she has come round.
    press(town, "Escape");
    press(town, "Escape");
    EXPECT_FALSE(game->m_CanvasUserController->active());
    EXPECT_TRUE(town.runUntil([&] { return game->m_CanvasUserController->active(); }, 8));
    EXPECT_GT(game->m_Character->get<Health>()->m_CurrentHealth, 0);
}
