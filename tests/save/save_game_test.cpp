#include "characters/character_status.hpp"
#include "core/system_manager.hpp"
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "platform/ui/controls.hpp"
#include "save/canvas_system_massage_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/test_world.hpp"

#include <filesystem>

namespace {
/// The players, a class with one pupil, and what saves them.
struct Town : TestWorld {
    Ref<SettingManager>  settings = make<SettingManager>("SettingManager");
    Ref<SystemManager>   scene = add<SystemManager>("SystemManager");
    Ref<StudentManager>  people = add<StudentManager>("StudentManager");
    Ref<SaveGameManager> saves;
    Ref<CharacterStatus> boy, girl, pupil;

    Town() {
        SystemManager::Instance = scene;
        boy = person(48);
        girl = person(8);
        pupil = person(12);
        scene->ChangeCharacter = {boy->object(), girl->object(), nullptr, nullptr, nullptr};
        people->Students1_1[11] = pupil->object();
        saves = add<SaveGameManager>("SaveGameManager");
        frames(2);
    }
    ~Town() { SystemManager::Instance = nullptr; }

    Ref<CharacterStatus> person(int id) {
        auto body = makeObject("Person" + std::to_string(id));
        auto ai = body->add<CharacterAI>();
        auto status = body->add<CharacterStatus>();
        status->ID = id;
        status->m_CharacterAI = ai;
        return status;
    }
};

Ref<CharacterStatus> copyOf(Town& town, int id) {
    auto copy = town.add<CharacterStatus>("Person (Dummy");
    copy->ID = id;
    return copy;
}
}

TEST(SaveGame, BringsBackTheDayTheMoneyAndTheFriends) {
    Town town;
    town.girl->Money = 4321;
    town.scene->day = 17;
    town.pupil->Likability[8] = 77;
    town.saves->AddWaitSaveStatus(town.pupil, false);
    town.saves->AddWaitSaveStatus(town.girl, false);   // players wait for the save itself
    EXPECT_EQ(town.saves->CStatusList.size(), 1);
    Time::setScale(0);
    town.saves->Save(true);
    town.frames(3);
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_TRUE(town.settings->SaveSetumei);

    town.girl->Money = 0;
    town.scene->day = 0;
    town.pupil->Likability = List<int16_t>(150);
    town.saves->CStatusList.clear();
    town.saves->Load();
    EXPECT_EQ(town.girl->Money, 4321);
    EXPECT_EQ(town.scene->day, 17);
    EXPECT_EQ(town.pupil->Likability[8], 77);
    EXPECT_TRUE(town.settings->Saved[0]);
    EXPECT_EQ(town.saves->CStatusList.size(), 1);
}

TEST(SaveGame, SaysItIsSavedOnlyIfItIs) {
    Town town;
    auto line = town.add<CanvasSystemMassageManager>("Line");
    Time::setScale(0);
    std::filesystem::create_directory(files::folder() / "CharacterStatusAll_Slot0.txt");   // nothing can be written there
    town.saves->Save(true);
    town.frames(3);
    EXPECT_FALSE(town.settings->SaveSetumei);
    EXPECT_FALSE(line->object()->active());
    EXPECT_EQ(Time::scale(), 1);                       // the game goes on
}

TEST(SaveGame, GoesWhereThePlayerSays) {
    Town town;
    auto page = copy(Resources::object("Interface/SaveSlots"));
    page->find("Page/Paper/Slots/Leaf")->get<Toggle>()->onClick();
    page->find("Page/Paper/Save")->get<Button>()->click();
    town.frames(3);
    EXPECT_FALSE(page->active());
    EXPECT_TRUE(town.settings->StatusSaveDataExists(1));
    EXPECT_FALSE(town.settings->StatusSaveDataExists(0));
}

TEST(SaveGame, OneRecordWaitsForEverybody) {
    Town  town;
    auto& queue = town.saves->CStatusList;
    auto  left = copyOf(town, 12);
    town.saves->AddWaitSaveStatus(left, false);
    town.saves->AddWaitSaveStatus(town.pupil, false);  // the living replaces what was left of it
    town.saves->AddWaitSaveStatus(town.pupil, false);
    town.saves->AddWaitSaveStatus(copyOf(town, 12), false);
    town.saves->AddWaitSaveStatus(copyOf(town, -1), false);
    town.frames(1);
    ASSERT_EQ(queue.size(), 1);
    EXPECT_EQ(queue[0], town.pupil);
    EXPECT_FALSE(left);

    auto newBody = town.person(12);
    town.saves->ChangeMobSaveStatus(newBody);
    EXPECT_EQ(queue[0], newBody);
    town.saves->DeleteSaveStatus(newBody);
    EXPECT_TRUE(queue.empty());
}

TEST(SaveGame, WhoComesBackHasWhatWasNotSavedYet) {
    Town town;
    town.pupil->Money = 100;
    town.settings->SaveStatusAll({town.pupil});
    auto left = copyOf(town, 12);
    left->Money = 900;                                 // earned after the save, before the body was unloaded
    town.saves->AddWaitSaveStatus(left, false);

    List<Ref<CharacterStatus>> list{town.person(12)};
    EXPECT_TRUE(town.settings->LoadStatusAll(list, 0));
    EXPECT_EQ(list[0]->Money, 900);
}

TEST(SaveGame, ThingsComeBackAsTheCatalogueKnowsThem) {
    Town town;
    auto catalogue = town.add<ItemManager>("ItemManager");
    auto served = town.add<ItemSub>("Cafe_Cake"), cake = town.add<ItemSub>("Cake");
    served->Name = cake->Name = "Strawberry cake";
    catalogue->itemsubs = {served, cake};
    auto other = town.person(30);
    auto gone = town.add<ItemSub>("Gone");
    town.pupil->items.add(cake);
    town.pupil->items.add(gone);
    gone->object()->destroyNow();
    EXPECT_EQ(town.settings->SaveStatusAll({town.pupil, copyOf(town, -1), other}), (std::vector{12, 30}));
    EXPECT_EQ(town.settings->SaveStatusAll({other}), std::vector{30});     // the first stays in the file

    List<Ref<CharacterStatus>> everybody;
    EXPECT_TRUE(town.settings->LoadStatusAll(everybody, 0, true));
    ASSERT_EQ(everybody.size(), 2);
    ASSERT_EQ(everybody[0]->items.size(), 1);
    EXPECT_EQ(everybody[0]->items[0], cake);
    EXPECT_FALSE(town.settings->LoadStatusAll(everybody, 2));
}

TEST(SaveGame, FindsEverybodyByTheirNumber) {
    Town town;
    auto teacher = town.person(114);
    town.people->Teacher_Sugaku = teacher->object();
    auto find = [&](int id, bool players = false) { return town.saves->GetCharacterStatusFromID(id, players); };
    EXPECT_EQ(find(12), town.pupil);
    EXPECT_EQ(find(114), teacher);
    EXPECT_EQ(teacher->Sex, 1);
    EXPECT_EQ(find(48, true), town.boy);
    EXPECT_FALSE(find(0));

    for (int id : {98, 13, 100, 104, 139}) {           // nobody there: one hidden record each, however often it is asked for
        int  before = town.people->MobResources.size();
        auto record = find(id);
        ASSERT_TRUE(record) << id;
        EXPECT_EQ(record->ID, id);
        EXPECT_FALSE(record->object()->active());
        EXPECT_EQ(find(id), record);
        EXPECT_EQ(town.people->MobResources.size(), before + 1);
    }
}
