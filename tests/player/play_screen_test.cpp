/*
 * Tests the game's central manager with only those parts of the screen that a test needs.
 * PlayerHalf supplies the manager and a character, and its with functions put a fresh object or
 * text into the member named, so that the test can watch what the manager does to it. Most checks
 * call one method and look at once; delayed calls need the manager enabled and time to run.
 * Opening a menu or choice stops the clock, so tests also check that closing it lets time go on.
 */
#include "platform/log.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touches.hpp"
#include "player/health.hpp"
#include "save/resolution_manager.hpp"
#include "talk/sentaku_kind.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/player/player_half.hpp"
#include "ui/toggle_setting.hpp"

using M = SystemManager;

TEST(PlayScreen, SwimmersSeeOnlyWhatTheyCanDo) {
    PlayerHalf play;
    auto fire = play.with(&M::TouchRig_ButtonFire), jump = play.with(&M::TouchRig_ButtonJump), dive = play.with(&M::TouchRig_ButtonDive);
    play.game->TouchRig_ChangeButtonVisible_Adventure();
    EXPECT_TRUE(fire->activeSelf() && jump->activeSelf() && !dive->activeSelf());
    play.game->TouchRig_ChangeButtonVisible_Swim();
    EXPECT_TRUE(!fire->activeSelf() && !jump->activeSelf() && dive->activeSelf());
    // Going from swimming to diving must take away the dive button too, and the return to land has
    // to bring back what swimming hid.
    play.game->TouchRig_ChangeButtonVisible_Dive();
    EXPECT_TRUE(!fire->activeSelf() && !dive->activeSelf());
    play.game->TouchRig_ChangeButtonVisible_Adventure();
    EXPECT_TRUE(fire->activeSelf() && jump->activeSelf());
}

TEST(PlayScreen, SomeButtonsBelongToSomeBodies) {
    struct { const char* body; bool repairs, clones, changesSize; } cases[] = {
        {"Mechanic_Body(Player", true, false, false}, {"NinjaGirl", false, true, false}, {"Alice_Body", false, false, true}, {"Girl", false, false, false},
    };
    for (auto [body, repairs, clones, changesSize] : cases) {
        PlayerHalf play(body);
        auto clone = play.with(&M::TouchRig_Bunshin), repair = makeObject("Repair"), small = makeObject("Small");
        repair->setActive(false);
        // The second entry is empty, so the manager has to get past a gap in the list.
        play.game->TouchRig_ButtonRepairs = {repair, {}};
        play.game->TouchRig_ChangeSizes = {small};
        play.game->BunshinButtonVisible();
        play.game->AliceButtonVisible();
        // The repair button starts hidden and depends on both body and mode: only the mechanic
        // gets it in a car, and on foot it goes away again.
        play.game->TouchRig_ChangeButtonVisible_Car();
        EXPECT_EQ(clone->activeSelf(), clones) << body;
        EXPECT_EQ(small->activeSelf(), changesSize) << body;
        EXPECT_EQ(repair->activeSelf(), repairs) << body;
        play.game->TouchRig_ChangeButtonVisible_Adventure();
        EXPECT_FALSE(repair->activeSelf()) << body;
    }
}

TEST(PlayScreen, ListsNeedALongerDragOnWiderScreens) {
    // Up to 24 the value asked for is taken as it is, even on a wide screen. From 25 on it grows
    // with the width, but only from 1280 pixels: 25 becomes 28 there, 35 at 1920 and 56 at 2700,
    // and stays 25 at 1279.
    struct { int width, asked, pixels; } cases[] = {
        {1920, 24, 24}, {1920, 25, 35}, {2700, 25, 56}, {1280, 25, 28}, {1279, 25, 25}, {3000, 5, 5},
    };
    PlayerHalf play;
    auto screen = play.town.add<ResolutionManager>();
    for (auto [width, asked, pixels] : cases) {
        // The width must be set first, because the threshold is worked out from it in the call
        // below.
        screen->resoNow.width = width;
        play.game->SetDragThreshold(asked);
        EXPECT_EQ(Touches::dragThreshold(), pixels) << width << " " << asked;
    }
}

// ---- Messages ----

TEST(PlayScreen, MessageWindowKeepsFourLinesAndBoundsItsTime) {
    PlayerHalf play;
    auto text = play.withText(&M::m_MessageText);
    for (auto line : {"1", "2", "3", "4", "5"}) play.game->MessageAdd(line, 4);
    // The fifth line pushes out the first, and each line that stays keeps its own line break.
    EXPECT_EQ(text->text, "2\n3\n4\n5\n");
    EXPECT_EQ(play.game->MessageTimer, 12);            // 4, 8, 12, and no more from there on
}

TEST(PlayScreen, MoneyHasATop) {
    PlayerHalf play;
    play.game->m_CharacterStatus->Money = 999'999'500;
    play.game->MoneyAddPay(1000, false);
    EXPECT_EQ(play.game->m_CharacterStatus->Money, 999'999'999);
    // The sum would be 2,999,999,999, more than a signed 32-bit number holds. Added in that width
    // it would wrap round before it could be compared with the top.
    play.game->MoneyAddPay(2'000'000'000, false);
    EXPECT_EQ(play.game->m_CharacterStatus->Money, 999'999'999);
}

// ---- Choices and pages ----

TEST(PlayScreen, AChoicePausesAndTellsItsNumber) {
    PlayerHalf play;
    play.game->m_CanvasCommand = copy(Resources::object("Interface/Question"));
    play.game->m_CanvasCommand->setActive(false);
    // An empty answer hides its button but keeps its place, so Home stays the third although only
    // two are shown. Answers count from 1: the button at index 2 gives choice 3.
    play.game->ShowSentakusi("Where to?", {"School", "", "Home"}, {}, {}, SentakuKind::None);
    EXPECT_EQ(Time::scale(), 0);
    EXPECT_TRUE(play.game->isWaitingSentaku);
    auto menu = play.game->m_CanvasCommand->get<SentakusiCommandManager>();
    EXPECT_EQ(menu->GetTitle(), "Where to?");
    std::vector<bool> shown;
    for (auto& button : menu->Sentakusi) shown.push_back(button->active());
    EXPECT_EQ(shown, (std::vector<bool>{true, false, true, false, false, false}));

    menu->Sentakusi[2]->click();
    EXPECT_EQ(play.game->ChoiceSentakusi, 3);
    play.game->HideSentakusi();
    EXPECT_EQ(Time::scale(), 1);
}

TEST(PlayScreen, LabelsOfGroupsDoNotGrow) {
    PlayerHalf play;
    auto page = play.with(&M::m_CanvasSystemSetting);
    auto label = makeObject("CarButton", page);
    label->add<ButtonONOFF>();
    label->add<Text>()->text = "Cars ";
    play.with(&M::CarObjs);
    play.game->ShowSystemSetting();
    // Shown twice, since a state added to the label's present text would give "Cars ON ON" the
    // second time.
    play.game->ShowSystemSetting();
    EXPECT_EQ(label->get<Text>()->text, "Cars ON");
    play.game->CarObjs->setActive(false);
    play.game->ShowSystemSetting();
    EXPECT_EQ(label->get<Text>()->text, "Cars OFF");
}
TEST(PlayScreen, MessagesWaitBehindTheSettings) {
    PlayerHalf play;
    auto text = play.withText(&M::m_MessageText);
    // This page is open from the start, so messages are held back rather than shown. Only one is
    // kept: "last" replaces "first", and going back shows it once and empties the store.
    play.with(&M::m_CanvasSystemSetting);
    for (auto line : {"first", "last"}) play.game->MessageAdd(line, 3);
    EXPECT_EQ(text->text, "");
    play.game->SettingBack();
    EXPECT_EQ(text->text, "last\n");
    EXPECT_EQ(play.game->HeldBackMessage, "");
}


TEST(PlayScreen, AMenuOverTheGamePausesItAndBackResumes) {
    PlayerHalf play;
    auto controls = play.with(&M::m_CanvasUserController), menu = play.with(&M::m_CanvasGameSetting);
    menu->setActive(false);
    play.game->ShowGameSetting();
    EXPECT_TRUE(menu->active() && !controls->active());
    EXPECT_EQ(Time::scale(), 0);
    play.game->SettingBack();
    EXPECT_TRUE(!menu->active() && controls->active());
    EXPECT_EQ(Time::scale(), 1);
}

TEST(PlayScreen, ControlsThatStayedAwayComeBackForTheLivingOnly) {
    for (bool lives : {true, false}) {
        PlayerHalf play;
        play.game->setEnabled(true);                   // only then its delayed calls come
        auto controls = play.with(&M::m_CanvasUserController);
        play.game->m_Character->add<Health>()->m_CurrentHealth = lives ? 100 : 0;
        play.game->SettingBack();
        // Hidden after SettingBack, which shows them itself; what brings them back is then the
        // delayed call, and that has to look at her health first.
        controls->setActive(false);
        play.town.run(1.5f);
        EXPECT_EQ(controls->active(), lives);
    }
}

// ---- Notices ----

TEST(PlayScreen, NoticesComeOneAfterAnotherAndWaitForTheClock) {
    PlayerHalf play;
    play.game->setEnabled(true);                       // only then its delayed calls come
    auto banner = play.with(&M::m_CanvasEventNotice);
    auto text = play.withText(&M::m_EventNoticeText);
    banner->setActive(false);
    // With the clock stopped, both notices must wait in the queue, and frames alone may not bring
    // up the first.
    Time::setScale(0);
    play.game->ShowEventNotice("twelve chars");
    play.game->ShowEventNotice("next");
    play.town.frames(3);
    EXPECT_FALSE(banner->active());
    Time::setScale(1);
    play.town.run(0.2f);
    EXPECT_TRUE(banner->active());
    EXPECT_EQ(text->text, "twelve chars");
    // Now 3.8 s have passed since the clock started, just short of the first notice's end; half a
    // second later its successor must be up.
    play.town.run(3.6f);
    EXPECT_EQ(text->text, "twelve chars");             // four seconds
    play.town.run(0.5f);
    EXPECT_EQ(text->text, "next");
    // That is 6.8 s in all. The short text came up after 3.8 s at the earliest, so it had 3 s at
    // most: the time depends on the length.
    play.town.run(2.5f);
    EXPECT_FALSE(banner->active());
}
