#include "combat/weapon_manager.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/dressing.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "start/title_manager.hpp"
#include "tests/save/played_game.hpp"
#include "town/town_hours.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_game_setting_manager.hpp"

namespace {
struct Game : PlayedGame {
    /// On the title's page for weak devices.
    void saveMemory(const char* how) {
        auto press = [](Ref<Object> button) { button->get<Button>()->click(); };
        press(World::find("CanvasTitle/Settings"));
        press(TitleManager::Instance->CanvasSystem->find("Page/Paper/Memory/Cars"));
        auto window = TitleManager::Instance->CanvasMemorySaveSetting;
        press(window->find(std::string("Page/Paper/Presets/") + how));
        press(window->find("Page/Paper/Close"));
    }
    static Ref<CharacterStatus> pupil(int id) { return SaveGameManager::Instance->GetCharacterStatusFromID(id, false); }
    static Ref<Inventory>       hands(int chara) { return TownPlayer::now().ChangeCharacter[static_cast<size_t>(chara)]->get<Inventory>(); }
};
}

TEST(Continue, FindsEverybodyAndEverythingAgain) {
    Game game;
    game.enter("New");
    constexpr int boy = 0, girl = 1, homebody = 4;     // who stays at home as soon as fewer pupils are wanted
    auto cake = game.add<ItemSub>("Cake");
    cake->Name = "ShortCake";
    for (int id : {5, homebody}) {
        Game::pupil(id)->AddLike(8, 40 + id);
        Game::pupil(id)->AddMoney(1000 + id);
        Game::pupil(id)->AddItem(cake);
    }
    TownPlayer::now().m_CharacterStatus->AddItem(cake);
    auto types = WeaponManager::Instance;
    for (int chara : {boy, girl}) {
        Game::hands(chara)->PickupItem(types->Pistol->m_ID, 1, false, true);
        Game::hands(chara)->PickupItem(types->PistolBullet->m_ID, 20 + chara, false, true);
    }
    game.saveAndLeave();

    for (bool fewer : {true, false}) {
        game.saveMemory(fewer ? "Some" : "Nothing");
        game.enter("Load");
        for (int id : {5, homebody}) {
            auto who = Game::pupil(id);
            EXPECT_EQ(who->Likes(8), 40 + id) << id << (fewer ? " with few pupils" : " with all");
            EXPECT_EQ(who->Money, 1500 + id) << id;
            ASSERT_EQ(who->items.size(), 1) << id;
            EXPECT_EQ(who->items[0]->Name, "ShortCake");
        }
        EXPECT_EQ(!StudentManager::Instance->Students1_1[homebody - 1], fewer);
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->items.size(), 1);
        EXPECT_TRUE(TownPlayer::now().m_CharacterStatus->MySeat) << "no desk of her own";
        types = WeaponManager::Instance;
        for (int chara : {boy, girl}) {
            TownPlayer::now().ChangeSelectCharacter(chara, true);
            game.run(0.5f);
            EXPECT_EQ(Game::hands(chara)->GetItemCount(types->Pistol), 1) << chara;
            EXPECT_EQ(Game::hands(chara)->GetItemCount(types->PistolBullet), 20 + chara) << chara;
        }
        TownPlayer::now().ChangeSelectCharacter(girl, true);
        game.saveAndLeave();
    }
}

TEST(Continue, ChildrenStillWearWhatTheyChose) {
    constexpr int childBoy = 2;
    const char*   pyjamas = "CharaPlayerChildBoy/ZuziChild1_Pajama(Player";
    Game          game;
    auto          worn = [] { return TownPlayer::now().ChangeCharacter[childBoy]->get<PersonLooks>()->wanted(); };
    game.enter("New");
    auto hair = worn().hair;
    TownPlayer::now().ChangeSelectCharacter(childBoy, true);
    game.run(.5f);
    TownOutfits::now().ClothObjFileName = List<std::string>(5);
    TownOutfits::now().ClothObjFileName[childBoy] = pyjamas;
    TownOutfits::now().ChangeClothPlayer(TownPlayer::now().m_Character, false, true, {});
    ASSERT_TRUE(game.runUntil([&] { return worn().outfit == pyjamas; }, 10));
    game.saveAndLeave();
    game.enter("Load");
    EXPECT_EQ(worn().outfit, pyjamas);
    EXPECT_EQ(worn().hair, hair);
}

TEST(Continue, UnderAPoliceCapThereIsNoOtherHat) {
    Game game;
    game.enter("New");
    Dressing::ChangeHairAcce(TownPlayer::now().m_Character, 19);
    auto wear = [&](const char* outfit) {
        TownOutfits::now().ClothObjFileName[1] = outfit;
        TownOutfits::now().ChangeClothPlayer(TownPlayer::now().m_Character, false, true, {});
        game.run(2);
    };
    auto hats = [] {                                   // the outfit's, her own
        auto& girl = *TownPlayer::now().m_Character;
        return std::pair(bool(girl.inChildren<BoushiScript>()), bool(girl.inChildren<HairAcceScript>()));
    };
    wear("CharaPlayerGirl/vovuziItokoKeikan(Player");
    EXPECT_EQ(hats(), std::pair(true, false));
    game.saveAndLeave();
    game.enter("Load");
    EXPECT_EQ(hats(), std::pair(true, false));
    wear("CharaPlayerGirl/vovuziItokoBody(Player");
    EXPECT_EQ(hats(), std::pair(false, true)) << "she has kept it";
}

TEST(Continue, WhatWasWonIsStillOpenAndEverybodyIsAsStrongAsBefore) {
    Game game;
    game.enter("New");
    TrophyManager::Instance->MissionClear(TrophyID::Event_Botangumi);
    TrophyManager::Instance->MissionClear(TrophyID::BotangumiInside);
    auto  playable = [](size_t chara) { return TownPlayer::now().ChangeCharacter[chara]->get<CharacterStatus>(); };
    for (size_t chara = 0; chara < 4; chara++) {
        auto  who = playable(chara);
        float much = static_cast<float>(chara + 2);
        who->Money = 100 * (static_cast<int>(chara) + 2);
        who->ArmStrength = much, who->LegStrength = much + 10, who->Intelligence = much + 20;
        who->isMood = static_cast<int>(chara) + 30;
    }
    auto newOnes = [] { return CanvasTrophyManager::Instance->TrophyCheckMark->activeSelf(); };
    EXPECT_TRUE(newOnes());
    CanvasTrophyManager::Instance->Show();
    CanvasTrophyManager::Instance->Close();
    game.run(3);
    game.saveAndLeave();
    game.enter("Load");
    game.run(2);
    EXPECT_FALSE(newOnes()) << "which have been looked at";
    EXPECT_TRUE(TrophyManager::Instance->BotangumiEnterTrigger->active());
    EXPECT_TRUE(CanvasGameSettingManager::Instance->BotangumiInsideWarp->activeSelf());
    for (size_t chara = 0; chara < 4; chara++) {
        SCOPED_TRACE(chara);
        auto  who = playable(chara);
        float much = static_cast<float>(chara + 2);
        EXPECT_EQ(who->Money, 100 * (static_cast<int>(chara) + 2));
        EXPECT_EQ(std::vector({who->ArmStrength, who->LegStrength, who->Intelligence}), std::vector({much, much + 10, much + 20}));
        EXPECT_EQ(who->isMood, static_cast<int>(chara) + 30);
        EXPECT_GT(Game::hands(static_cast<int>(chara))->GetItemCount(WeaponManager::Instance->BeamLauncher), 0);
    }
}

TEST(Continue, ThePageOfSavedGamesTellsWhatIsSaved) {
    Game game;
    game.enter("New");
    SaveGameManager::Instance->Save(true);
    game.run(.5f);
    auto saved = SettingManager::Instance->DescribeSlot(0);
    auto me = TownPlayer::now().m_CharacterStatus;
    me->AddMoney(1000);
    SaveGameManager::Instance->ChangeMobSaveStatus(me);
    EXPECT_EQ(SettingManager::Instance->DescribeSlot(0), saved);
    auto page = World::find("/Screens")->find("SaveSlots");
    auto slots = page->allInChildren<Toggle>(true);
    for (int played : {1, 0}) {
        SettingManager::Instance->Slot = played;
        page->setActive(true);
        for (size_t i = 0; i < slots.size(); i++) EXPECT_EQ(slots[i]->isOn(), static_cast<int>(i) == played) << i;
        page->setActive(false);
    }
}

TEST(Continue, OnTheWeekdayOnWhichOneLeft) {
    Game game;
    game.enter("New");
    TownHours::now().day = 3;                          // the fourth day of a game is a Thursday
    game.saveAndLeave();
    game.enter("Load");
    EXPECT_EQ(TownHours::now().week, 4);
    game.run(9);                                       // the last class arrives
    for (int id : {5, 48, 90}) {                       // the boy whom one does not play as well
        auto& day = SaveGameManager::Instance->GetCharacterStatusFromID(id, true)->m_CharacterAI->m_CharacterAI_Time->nextMove;
        auto  lessons = StudentManager::Instance->GetAI_School(id);
        ASSERT_GT(day.size(), lessons.size()) << id;
        for (int i = 1; i <= 10; i++) EXPECT_EQ(day[day.size() - i]->title, lessons[lessons.size() - i]->title) << id;
    }
    auto& thursday = *StudentManager::Instance->DayOfClass("2-1 Thu");
    EXPECT_EQ(StudentManager::Instance->GetAI_School(48)[0]->title, thursday.GetNextMove()[0]->title);
}
