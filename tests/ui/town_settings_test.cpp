#include "core/localize.hpp"
#include "core/town_places.hpp"
#include "npc/character_ai.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "player/town_menus.hpp"
#include "player/town_player.hpp"
#include "save/setting_manager.hpp"
#include "tests/test_world.hpp"

// In the running town each group goes and comes back, and the page tells the same whenever it opens.
TEST(TownSettings, LeaveGroupsOut) {
    TestWorld town("12:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    town.add<Localize>();
    auto& menus = TownMenus::now();
    auto& places = TownPlaces::now();
    menus.ShowSystemSetting();
    auto sheet = menus.m_CanvasSystemSetting->find("Page/Paper/Town");
    auto words = [&](const char* name) { return sheet->find("Rows")->find(name)->find("Text")->get<Text>()->text; };
    auto press = [&](const char* name) { sheet->find("Rows")->find(name)->get<Button>()->click(); };

    struct { const char* name; Ref<Object> group; std::string on, off; } const groups[] = {
        {"Boys", places.CharacterBoys, "Boys: ON", "Boys: OFF"},
        {"Girls", places.CharacterGirls, "Girls: ON", "Girls: OFF"},
        {"Teachers", places.CharacterTeachers, "Teachers: ON", "Teachers: OFF"},
        {"Shop staff", places.CharacterClerks, "Shop staff: ON", "Shop staff: OFF"},
        {"Police", places.CharacterPolices, "Police: ON", "Police: OFF"},
        {"Passerby", places.CharacterPasserby, "Passers-by: ON", "Passers-by: OFF"},
        {"Enemy", places.CharacterEnemy, "Enemies: ON", "Enemies: OFF"},
        {"Cars", places.CarObjs, "Cars: ON", "Cars: OFF"},
    };
    for (auto& [name, group, on, off] : groups) {
        ASSERT_TRUE(group && group->active()) << name;
        EXPECT_EQ(words(name), on);
        press(name);
        EXPECT_FALSE(group->active()) << name;
        EXPECT_EQ(words(name), off);
    }
    EXPECT_TRUE(SettingManager::Instance->EnemyOFF);
    menus.SettingBack();
    town.run(2);                                           // the town does without them
    menus.ShowSystemSetting();
    for (auto& [name, group, on, off] : groups) {
        EXPECT_EQ(words(name), off);
        press(name);
        EXPECT_TRUE(group->active()) << name;
        EXPECT_EQ(words(name), on);
    }
    EXPECT_FALSE(SettingManager::Instance->EnemyOFF);

    press("Girls");
    auto languages = menus.m_CanvasSystemSetting->find("Page/Paper/Basics/Sound/Language");
    languages->find("Japanese")->get<Toggle>()->onClick();
    EXPECT_EQ(words("Boys"), "男子：ON");
    EXPECT_EQ(words("Girls"), "女子：OFF");
    languages->find("English")->get<Toggle>()->onClick();
    EXPECT_EQ(words("Girls"), "Girls: OFF");

    sheet->find("Everybody")->get<Button>()->click();
    EXPECT_FALSE(menus.m_CanvasSystemSetting->active());
    EXPECT_FALSE(places.CharacterBoys->active() || places.CharacterPasserby->active() || places.CarObjs->active());
    EXPECT_TRUE(places.CharacterClerks->active());
    town.run(1);
}

// Whoever already comes along takes the new place at once.
TEST(TownSettings, LetCompanionsFallIntoLine) {
    TestWorld town("12:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    auto player = TownPlayer::now().m_Character;
    std::vector<Ref<CharacterAI>> friends;
    for (auto name : {"Ami Hanamura", "Kurumi Satoyoshi"}) {
        friends.push_back(World::find(name)->get<CharacterAI>());
        friends.back()->DefendStart(player, true, true);
    }
    TownMenus::now().ShowSystemSetting();
    auto walk = TownMenus::now().m_CanvasSystemSetting->find("Page/Paper/People/Rows/Formation/Steps");
    EXPECT_EQ(walk->find("Text")->get<Text>()->text, "Freely");
    walk->find("Less")->get<Button>()->click();
    EXPECT_EQ(walk->find("Text")->get<Text>()->text, "In line");
    EXPECT_EQ(friends[0]->Agent_Target, player);
    EXPECT_EQ(friends[1]->Agent_Target, friends[0]->object());
    walk->find("More")->get<Button>()->click();
    EXPECT_EQ(friends[1]->Agent_Target, player);
}
