// Whatever page lies open, each button of the play screen does what it says, and a finger finds the way back.
#include "combat/health.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/item_sub.hpp"
#include "online/adverts.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "player/controller_handler.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/share.hpp"
#include "tests/test_world.hpp"
#include "town/system_manager.hpp"
#include "town/town_messages.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "ui/page.hpp"

namespace {
// A page and the taps that lead to it. The part of way before '>' names a button under
// /Play/Buttons, the part after it a path under /Screens; without '>' one tap is enough. So
// "Radar>Map/Call" taps Radar, then /Screens/Map/Call, and must end at Phone.
struct Opened {
    const char* page;
    const char* way;                                   // buttons of the menu or the map, or of the play screen
};
// The first name has to match Page::open()->name() exactly. A page added here is taken up by both
// loops over the table, and the first test also wants to know whether play goes on beside it.
const Opened pages[] = {
    {"Menu", "Setting"}, {"Settings", "Setting>Menu/Page/Paper/Buttons/System"}, {"Map", "Radar"}, {"Phone", "Radar>Map/Call"}, {"CanvasPlaces", "Radar>Map/Places"},
    {"Help", "Help"}, {"Trophies", "Trophy"}, {"Items", "Items"}, {"SaveSlots", "Save"}, {"Pose", "Setting>Menu/Page/Paper/Buttons/Pose"},
    {"Props", "Setting>Menu/Page/Paper/Buttons/Props"}, {"Weather", "Setting>Menu/Page/Paper/Buttons/Weather"}, {"Status", "Setting>Menu/Page/Paper/Buttons/Status"},
};

// Loads the town and works it as a hand would. After tap, key and escape a few frames have run, so
// whoever calls them finds the effect already there.
struct Player {
    TestWorld          world{"12:30"};
    Ref<SystemManager> game;

    Player() {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Hollowmere");
        world.frames(60);
        game = SystemManager::Instance;
        auto lunch = makeObject("Onigiri")->add<ItemSub>();            // an empty bag does not open
        lunch->object()->setActive(false);
        lunch->Name = lunch->name();
        lunch->type = ItemType::Eat;
        lunch->objType = DeskObjType::Onigiri;
        game->m_CharacterStatus->items.add(lunch);
        // Answers yes without doing anything, so a button that shares a picture does not depend on
        // the device.
        device().shareScreenshot = [] { return true; };
    }

    // Touches count y from the opposite edge to toScreen, hence the flip: on a screen 720 high, a
    // middle at y 200 is touched at y 520.
    static Vec2 middleOf(const Control& control) {
        Spot spot = control.spot();
        Vec2 at = spot.frame.toScreen(spot.size / 2);
        return {at.x, static_cast<float>(Screen::height()) - at.y};
    }
    /// Whether a finger that comes down there presses it.
    static bool inReach(const Control& control) {
        if (!control.active() || !control.usable()) return false;
        // The first hit alone decides. A button covered by a page may still be active and usable,
        // but something else comes first in the list; where nothing is hit at all, the answer is
        // no.
        auto under = interfaceAt(middleOf(control));
        return !under.empty() && under[0]->isBelow(control.object());
    }
    void tap(const Control& control) {
        Vec2 at = middleOf(control);
        Touches::begin(1, at);
        world.frames(2);
        Touches::end(1);
        world.frames(3);
    }
    // Calls the handlers directly and so passes by the hit test, which lets a button be pressed
    // that no finger could reach.
    void key(TouchButton& button) {
        button.onPress({});
        world.frames(2);
        button.onRelease({});
        world.frames(3);
    }
    void escape() {
        TouchControls::keyDown("Escape");
        world.frames(1);
        TouchControls::keyUp("Escape");
        world.frames(3);
    }
    Ref<TouchButton> playButton(const std::string& name) const {
        auto all = World::find("/Play/Buttons");
        auto one = all ? all->find(name) : Ref<Object>();
        return one ? one->get<TouchButton>() : Ref<TouchButton>();
    }
    // A failed ASSERT leaves just this method, not the test that called it, so the loops over the
    // pages check afterwards which page is open.
    void open(const Opened& page) {
        std::string way = page.way;
        size_t      next = way.find('>');
        auto        first = playButton(way.substr(0, next));
        ASSERT_TRUE(first && inReach(*first)) << way;
        tap(*first);
        if (next == way.npos) return;
        auto second = World::find("/Screens/" + way.substr(next + 1));
        ASSERT_TRUE(second) << way;
        tap(*second->get<Button>());
    }
    bool steers() const { return game->m_Character->get<ControllerHandler>()->AllowGameplayInput; }
    /// All that play needs: no page, time that runs, and controls that obey.
    std::string missing() const {
        // Gathers the hindrances instead of stopping at the first, so a failure names them
        // together; an empty string means that play is on.
        std::string lacks;
        if (auto page = Page::open()) lacks += page->name() + " is open, ";
        if (Time::scale() != 1) lacks += "time stands still, ";
        if (!game->m_CanvasUserController->active()) lacks += "no controls, ";
        if (!steers()) lacks += "nobody heeds the controls, ";
        return lacks;
    }
    // Empty when no page is open, or when one is and its cross can be touched. With two or more
    // pages the count is given instead, and what was found about the crosses is dropped.
    std::string crossOutOfReach() const {
        int open = 0;
        std::string lost;
        for (auto& page : World::all<Page>()) {
            auto cross = page->object()->inParents<Button>();
            open++;
            if (!inReach(*cross)) lost += Page::open() ? Page::open()->name() : cross->name();
        }
        return open > 1 ? std::to_string(open) + " pages" : lost;
    }
};
}

struct OnePage : Share {};
INSTANTIATE_TEST_SUITE_P(Share, OnePage, Share::all());

TEST_P(OnePage, EachPlayButtonWorksOverEachPageAndEscapeLeadsBackToPlay) {
    Player player;
    auto& world = player.world;
    for (auto& page : pages) {
        if (!isMine()) continue;
        std::vector<std::string> names;
        for (auto& button : World::find("/Play/Buttons")->allInChildren<TouchButton>(false)) names.push_back(button->name());
        int pressed = 0;
        for (auto& name : names) {
            std::string where = std::string(page.page) + " then " + name;
            // The page is opened anew for each button, because the press before may have closed it
            // or put another in its place.
            player.open(page);
            EXPECT_TRUE(Page::open() && Page::open()->name() == page.page) << where;
            EXPECT_EQ(player.crossOutOfReach(), "") << where;
            auto button = player.playButton(name);
            if (button && button->active()) {
                if (Player::inReach(*button)) player.tap(*button);
                else player.key(*button);              // it lies under the page
                world.frames(10);
                pressed++;
                // The press may have led to another page; what counts is that no two are open and
                // that the cross of the one left can be touched.
                EXPECT_EQ(player.crossOutOfReach(), "") << where;
            }
            if (TownTalk::now().isWaitingSentaku && !Page::open()) TownTalk::now().ChoiceSentakusi = 0;   // a question has a button for that
            world.frames(2);
            // One Escape may lead from a page to another, so a second is allowed. A page that is
            // open even then is reported by missing().
            for (int tries = 0; tries < 2 && Page::open(); tries++) player.escape();
            world.frames(5);
            EXPECT_EQ(player.missing(), "") << where;
            player.game->SettingBack();                // the next finds its way from the start
            world.frames(2);
        }
        // page.page is a bare pointer; the std::string on the right makes this compare letters,
        // not addresses.
        bool beside = page.page == std::string("Weather") || page.page == std::string("Phone") || page.page == std::string("Pose") || page.page == std::string("Props");
        // Works both ways: eleven presses pass for Phone and fail for Map, ten the other way
        // round. Presses by key() count as well as taps.
        EXPECT_EQ(pressed > 10, beside) << page.page << " lets one press " << pressed;     // play goes on beside these, and behind no other
    }
}

TEST(OnePage, EachCrossLeadsBackToPlay) {
    Player player;
    for (auto& page : pages) {
        player.open(page);
        auto open = Page::open();
        ASSERT_TRUE(open && open->name() == page.page) << page.page;
        EXPECT_TRUE(Time::scale() > 0 || !player.steers()) << page.page << " stops play, and one steers on behind it";
        for (auto& one : World::all<Page>())
            if (one->object()->isBelow(open.get())) player.tap(*one->object()->inParents<Button>());
        player.world.frames(5);
        EXPECT_EQ(player.missing(), "") << page.page;
    }
}

/// Nobody has taken a pose yet, nor anything in hand.
TEST(OnePage, WhatNobodyCanShareIsNotLit) {
    Player player;
    auto& me = *player.game->m_Character;
    auto  ami = World::find("Ami Hanamura");
    ami->get<CharacterStatus>()->Likability[player.game->m_CharacterStatus->ID] = 300;
    ami->get<RigidbodyCharacterController>()->SetPosition(me.position() + me.right() * 1.5f);
    player.world.frames(5);
    player.open({"Pose", "Setting>Menu/Page/Paper/Buttons/Pose"});
    const std::string page = "/Screens/Pose/Page/";
    player.tap(*World::find(page + "Tabs/Friends")->get<Toggle>());
    for (const char* name : {"SamePoseBestFriend", "SetSameItemPosemode"}) {
        auto choice = World::find(page + "Paper/PoseMode/Friends/Together/Content/" + name)->get<Toggle>();
        ASSERT_TRUE(Player::inReach(*choice)) << name;
        player.tap(*choice);
        player.world.frames(5);
        EXPECT_FALSE(choice->isOn()) << name;
    }
    // With a pose chosen the same tap has to hold, and Ami, who was put beside the player, has to
    // join in.
    CanvasCharaEditManager::Instance->PoseChoose(1);
    auto pose = World::find(page + "Paper/PoseMode/Friends/Together/Content/SamePoseBestFriend")->get<Toggle>();
    player.tap(*pose);
    EXPECT_TRUE(pose->isOn());
    EXPECT_TRUE(ami->get<CharacterStatus>()->PoseMode);
}

TEST(OnePage, WhoeverPlaysSomebodyHealthyReadsNothingOfTheFallOfWhomTheyLeft) {
    Player player;
    auto fallen = [] { return CanvasPlayVideoAd::Instance->object()->active(); };
    player.game->m_Character->get<Health>()->Damage(10'000, {}, {}, 0, {}, {});
    player.world.run(1);
    // Going back must not close what the fall has brought up; it takes another character to do
    // that.
    player.game->SettingBack();
    EXPECT_TRUE(fallen());
    ButtonSetting::PlayAs(0);
    player.world.run(1);
    EXPECT_FALSE(fallen());
    EXPECT_EQ(player.missing(), "");
}
