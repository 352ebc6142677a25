#include "combat/health.hpp"
#include "looks/wardrobe_zones.hpp"
#include "platform/log.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touches.hpp"
#include "shapes/person_objects.hpp"
#include "tests/town/player_half.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "ui/resolution_manager.hpp"
#include "ui/toggle_setting.hpp"

TEST(PlayScreen, SwimmersSeeOnlyWhatTheyCanDo) {
    PlayerHalf play;
    auto& buttons = TownButtons::now();
    auto fire = play.with(&TownButtons::TouchRig_ButtonFire), jump = play.with(&TownButtons::TouchRig_ButtonJump);
    auto dive = play.with(&TownButtons::TouchRig_ButtonDive);
    buttons.TouchRig_ChangeButtonVisible_Adventure();
    EXPECT_TRUE(fire->activeSelf() && jump->activeSelf() && !dive->activeSelf());
    buttons.TouchRig_ChangeButtonVisible_Swim();
    EXPECT_TRUE(!fire->activeSelf() && !jump->activeSelf() && dive->activeSelf());
    buttons.TouchRig_ChangeButtonVisible_Dive();
    EXPECT_TRUE(!fire->activeSelf() && !dive->activeSelf());
    buttons.TouchRig_ChangeButtonVisible_Adventure();
    EXPECT_TRUE(fire->activeSelf() && jump->activeSelf());
}

TEST(PlayScreen, SomeButtonsBelongToSomeBodies) {
    struct { const char* body; bool repairs, clones, changesSize; } cases[] = {
        {"CharaPlayerBoy/Boku_Body_Mechanic(Player", true, false, false}, {"CharaPlayerGirl/vovuziItokoNinja(Player", false, true, false}, {"CharaPlayerGirl/vovuziItokoAlice(Player", false, false, true}, {"CharaPlayerGirl/vovuziItokoBody(Player", false, false, false},
    };
    for (auto [body, repairs, clones, changesSize] : cases) {
        PlayerHalf play;
        TownPlayer::now().m_Character->add<PersonLooks>()->look.outfit = body;
        auto clone = play.with(&TownButtons::TouchRig_Bunshin), repair = makeObject("Repair"), small = makeObject("Small");
        repair->setActive(false);
        TownButtons::now().TouchRig_ButtonRepairs = {repair, {}};
        TownButtons::now().TouchRig_ChangeSizes = {small};
        TownButtons::now().BunshinButtonVisible();
        TownButtons::now().AliceButtonVisible();
        TownButtons::now().TouchRig_ChangeButtonVisible_Car();
        EXPECT_EQ(clone->activeSelf(), clones) << body;
        EXPECT_EQ(small->activeSelf(), changesSize) << body;
        EXPECT_EQ(repair->activeSelf(), repairs) << body;
        TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
        EXPECT_FALSE(repair->activeSelf()) << body;
    }
}

TEST(PlayScreen, ListsNeedALongerDragOnWiderScreens) {
    struct { int width, asked, pixels; } cases[] = {
        {1920, 24, 24}, {1920, 25, 35}, {2700, 25, 56}, {1280, 25, 28}, {1279, 25, 25}, {3000, 5, 5},
    };
    PlayerHalf play;
    auto screen = play.town.add<ResolutionManager>();
    for (auto [width, asked, pixels] : cases) {
        screen->resoNow.width = width;
        TownCamera::now().SetDragThreshold(asked);
        EXPECT_EQ(Touches::dragThreshold(), pixels) << width << " " << asked;
    }
}

// ---- Messages ----

TEST(PlayScreen, EveryMessageStaysUntilItIsReadAndOneAlarmIsEnough) {
    SmallTown play;
    auto& town = TownMessages::now();
    auto  text = town.m_MessageText = play.add<Text>();
    for (auto line : {"1", "2", "3", "4", "5"}) town.MessageAdd(line, 4);
    EXPECT_EQ(text->text, "2\n3\n4\n5\n");
    play.run(3);
    for (auto line : {"a robber", "another robber"}) town.MessageAlarm(line, 30);
    town.MessageAdd("forty letters take somebody who reads ten", 1);
    EXPECT_EQ(text->text, "4\n5\nanother robber\nforty letters take somebody who reads ten\n");
    play.run(2);
    EXPECT_EQ(text->text, "another robber\nforty letters take somebody who reads ten\n");
    play.run(9);
    EXPECT_EQ(text->text, "another robber\n");
    town.MessageClose();
    town.MessageAdd("news", 4);
    EXPECT_EQ(text->text, "news\n") << "what was closed stays closed";
}

TEST(PlayScreen, MoneyHasATop) {
    PlayerHalf play;
    TownPlayer::now().m_CharacterStatus->Money = 999'999'500;
    TownMessages::now().MoneyAddPay(1000, false);
    EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, 999'999'999);
    TownMessages::now().MoneyAddPay(2'000'000'000, false);
    EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, 999'999'999);
}

// ---- Choices and pages ----

TEST(PlayScreen, LabelsOfGroupsDoNotGrow) {
    PlayerHalf play;
    auto page = play.with(&TownMenus::m_CanvasSystemSetting);
    auto label = makeObject("CarButton", page);
    label->add<ButtonONOFF>();
    label->add<Text>()->text = "Cars ";
    play.with(&TownPlaces::CarObjs);
    TownMenus::now().ShowSystemSetting();
    TownMenus::now().ShowSystemSetting();
    EXPECT_EQ(label->get<Text>()->text, "Cars ON");
    TownPlaces::now().CarObjs->setActive(false);
    TownMenus::now().ShowSystemSetting();
    EXPECT_EQ(label->get<Text>()->text, "Cars OFF");
}
TEST(PlayScreen, MessagesWaitBehindTheSettings) {
    PlayerHalf play;
    auto text = play.withText(&TownMessages::m_MessageText);
    play.with(&TownMenus::m_CanvasSystemSetting);
    for (auto line : {"first", "last"}) TownMessages::now().MessageAdd(line, 3);
    EXPECT_EQ(text->text, "");
    TownMenus::now().SettingBack();
    EXPECT_EQ(text->text, "last\n");
    EXPECT_EQ(TownMessages::now().HeldBackMessage, "");
}

TEST(PlayScreen, ACleanPictureHasNoMarksOverClothes) {
    SmallTown play;
    auto clothes = play.add<ChangeClothTrigger>();
    auto mark = makeObject("Mark", clothes->object())->add<Shape>();
    TownPrompts::now().ChangeClothTriggers.add(clothes->object());
    for (bool hidden : {true, false}) {
        TownMenus::now().HideUI(hidden);
        EXPECT_EQ(mark->enabled(), !hidden);
    }
}

TEST(PlayScreen, AMenuOverTheGamePausesItAndBackResumes) {
    PlayerHalf play;
    auto controls = play.with(&TownMenus::m_CanvasUserController), menu = play.with(&TownMenus::m_CanvasGameSetting);
    menu->setActive(false);
    TownMenus::now().ShowGameSetting();
    EXPECT_TRUE(menu->active() && !controls->active());
    EXPECT_EQ(Time::scale(), 0);
    TownMenus::now().SettingBack();
    EXPECT_TRUE(!menu->active() && controls->active());
    EXPECT_EQ(Time::scale(), 1);
}

TEST(PlayScreen, ControlsThatStayedAwayComeBackForTheLivingOnly) {
    for (bool lives : {true, false}) {
        PlayerHalf play;
        TownMenus::now().hub().setEnabled(true);       // only then its delayed calls come
        auto controls = play.with(&TownMenus::m_CanvasUserController);
        TownPlayer::now().m_Character->add<Health>()->m_CurrentHealth = lives ? 100 : 0;
        TownMenus::now().SettingBack();
        controls->setActive(false);
        play.town.run(1.5f);
        EXPECT_EQ(controls->active(), lives);
    }
}

// ---- Notices ----

TEST(PlayScreen, NoticesThatAreOverAreDropped) {
    PlayerHalf play;
    auto banner = play.with(&TownMessages::m_CanvasEventNotice);
    auto text = play.withText(&TownMessages::m_EventNoticeText);
    banner->setActive(false);
    auto& told = TownMessages::now();
    for (const char* notice : {"First", "English class\n9:40-10:30", "Fireworks\n20:00-3:00", "Moths\n15:30-17:00"}) told.ShowEventNotice(notice);
    EXPECT_EQ(text->text, "First");
    TownHours::now().GameTime = 21 * 3600;                 // "Skip ahead"
    play.town.run(4);
    EXPECT_EQ(text->text, "Fireworks\n20:00-3:00");
    TownHours::now().GameTime = 4 * 3600;                  // and once more
    told.EventNoticeCheck();
    EXPECT_FALSE(banner->active());
}

TEST(PlayScreen, NoticesComeOneAfterAnotherAndWaitForTheClock) {
    PlayerHalf play;
    TownMenus::now().hub().setEnabled(true);           // only then its delayed calls come
    auto banner = play.with(&TownMessages::m_CanvasEventNotice);
    auto text = play.withText(&TownMessages::m_EventNoticeText);
    banner->setActive(false);
    Time::setScale(0);
    TownMessages::now().ShowEventNotice("twelve chars");
    TownMessages::now().ShowEventNotice("next");
    play.town.frames(3);
    EXPECT_FALSE(banner->active());
    Time::setScale(1);
    play.town.run(0.2f);
    EXPECT_TRUE(banner->active());
    EXPECT_EQ(text->text, "twelve chars");
    play.town.run(3.6f);
    EXPECT_EQ(text->text, "twelve chars");             // four seconds
    play.town.run(0.5f);
    EXPECT_EQ(text->text, "next");
    play.town.run(2.5f);
    EXPECT_FALSE(banner->active());
}
