/*
 * Runs screen fades against the test clock and checks what they leave behind: the opacity of the
 * cover, the loaded scenes and the flags that say a fade is busy. Each check depends on the sum of
 * the steps run before it, so a changed step moves all the checks after it.
 */
#include "platform/picture.hpp"
#include "start/fade_manager.hpp"
#include "tests/test_world.hpp"

TEST(Fade, DarkensLoadsAndClears) {
    TestWorld town;
    auto fader = town.add<FadeManager>("Fader");
    auto second = town.add<FadeManager>("Second");
    town.frames(1);
    EXPECT_FALSE(second);                                 // one serves the whole run
    fader->LoadScene("Managers", .5f);
    fader->LoadScene("Managers", .5f);
    // .4 of a .5 second fade gives .4 / .5 = .8 of full cover, still too early for the scene.
    town.run(.4f);
    EXPECT_NEAR(Surroundings::now().cover.a, .8f, .1f);
    EXPECT_FALSE(Scenes::isLoaded("Managers"));
    // Now .7 seconds have passed: the darkening ended at .5, and the cover is on its way back.
    town.run(.3f);
    EXPECT_TRUE(Scenes::isLoaded("Managers"));
    EXPECT_TRUE(fader->isFading);
    float dark = Surroundings::now().cover.a;
    town.run(.2f);
    EXPECT_LT(Surroundings::now().cover.a, dark) << "it comes into view by and by";
    town.run(.3f);
    EXPECT_FALSE(fader->isFading);
    EXPECT_EQ(Surroundings::now().cover.a, 0);
}

TEST(Fade, AMissingSceneGivesTheScreenBack) {
    TestWorld town;
    auto fader = town.add<FadeManager>("Fader");
    fader->LoadScene("Nowhere", .1f);
    town.run(.5f);
    EXPECT_FALSE(fader->isFading);
    EXPECT_NE(town.logged().find("Nowhere"), std::string::npos);
    fader->LoadScene("Nowhere", .1f);                     // and its name is free again
    EXPECT_TRUE(fader->isFading);
}

TEST(Fade, TheWipeTakesAStepAFrame) {
    TestWorld town;
    auto fader = town.add<FadeManager>("Fader");
    fader->CanvasObj = makeObject("Wipe");
    fader->CanvasObj->setActive(false);
    fader->StartFadeCircle(true, 5);
    town.frames(30);
    EXPECT_TRUE(fader->CanvasObj->activeSelf());
    // From this call the wipe is busy after 30 frames and done after 42. Without the restart the
    // first 30 would count too, 60 at the first check.
    fader->StartFadeCircle(true, 1);                      // from the start again, but no second one
    town.frames(30);
    EXPECT_TRUE(fader->circleBusy);
    town.frames(12);
    EXPECT_FALSE(fader->circleBusy);
    EXPECT_FALSE(fader->CanvasObj->activeSelf());
}
