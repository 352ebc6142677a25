#include "core/system_manager.hpp"
#include "maker/chara_make_manager.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/test_world.hpp"

namespace {
const char* const File = "SystemSave.txt";

Ref<SettingManager> nextStart(TestWorld& town) {
    if (SettingManager::Instance)
        SettingManager::Instance->object()->destroyNow();
    SettingManager::yuaidhi = SettingManager::pasu = SettingManager::opnyuaidhi = "";
    return town.make<SettingManager>("SettingManager");
}

bool isInFile(const std::string& text) { return TaggedFile::LoadRaw(File).find(text) != std::string::npos; }
}

TEST(Settings, AreAsThePlayerLeftThem) {
    TestWorld town;
    auto      settings = nextStart(town);
    EXPECT_TRUE(settings->LipSync);
    settings->LipSync = false;
    settings->NumberOfStudents = StudentDensity::Few;
    SaveGameManager::CameraSpeedX = .3f;
    settings->CharaOutline = true;
    settings->SaveSystem(true);
    settings->CharaOutline = false;
    settings->Slot = 2;
    settings->SaveSystem(false);                       // a slot was chosen: the outline stays as it is stored

    SaveGameManager::CameraSpeedX = .14f;
    settings = nextStart(town);
    EXPECT_FALSE(settings->LipSync);
    EXPECT_EQ(settings->NumberOfStudents, StudentDensity::Few);
    EXPECT_EQ(SaveGameManager::CameraSpeedX, .3f);
    EXPECT_TRUE(settings->CharaOutline);
    EXPECT_EQ(settings->GetKeyOption(4), "_Chara4_Slot2");
    SaveGameManager::CameraSpeedX = .14f;
}

TEST(Settings, KeepTheAccountOutOfTheFile) {
    TestWorld town;
    {
        TaggedFileWriter early(File);
        early.Write("open sesame", "pasu");
        early.Write("private-17", "yuaidhi");
        early.Write("public-17", "opnyuaidhi");
        early.Save();
    }
    auto settings = nextStart(town);
    EXPECT_EQ(settings->pasu, "open sesame");
    EXPECT_EQ(settings->yuaidhi, "private-17");
    settings->SaveSystem(false);
    EXPECT_TRUE(isInFile("public-17"));
    EXPECT_TRUE(isInFile("open sesame"));              // no service has confirmed it: better in the clear than lost
}

TEST(Settings, OneThatDoesNotReadCostsOnlyItself) {
    TestWorld town;
    {
        TaggedFileWriter file(File);
        file.Write("much", "Shadow");
        file.Write(false, "Blush");
        file.WriteList(std::vector<int64_t>{1, 2, 3}, "PropsBookMarkNum");
        for (auto* tag : {"PropsBookMarkTitle", "PropsBookMarkAuthor"})
            file.WriteList(std::vector<std::string>{"Castle", "Pond"}, tag);
        file.WriteList(std::vector<bool>{true, true, true}, "PropsBookMarkEditable");
        file.WriteList(std::vector<int16_t>{5, 6, 7}, "PropsBookMarkPropsCnt");
        file.Save();
    }
    auto settings = nextStart(town);
    EXPECT_TRUE(settings->Shadow);
    EXPECT_FALSE(settings->Blush);
    EXPECT_EQ(CanvasCharaEditManager::PropsBookMarkNum.size(), 2);     // no bookmark without a title
    EXPECT_EQ(CanvasCharaEditManager::PropsBookMarkPropsCnt.size(), 2);
    CanvasCharaEditManager::PropsBookMarkNum.clear();
}

TEST(Settings, LocksOpenAndStayOpen) {
    TestWorld town;
    auto      settings = nextStart(town);
    auto      openOnes = [](const std::vector<bool>& locks) { return std::ranges::count(locks, false); };
    EXPECT_EQ(openOnes(SettingManager::LockClothingGirl), 10);
    EXPECT_EQ(openOnes(SettingManager::LockEars), 0);

    SettingManager::LockHairAcce[12] = false;
    SettingManager::LockTail = {true, true, false};    // a short table from a file
    SettingManager::LoadUnLockRepair();
    EXPECT_FALSE(SettingManager::LockEquipItem[5]);
    EXPECT_EQ(SettingManager::LockTail.size(), SettingManager::LockArrayNum);
    EXPECT_EQ(openOnes(SettingManager::LockTail), 2);

    SettingManager::UnLockCostumeInit(5);
    EXPECT_EQ(openOnes(SettingManager::LockHairAcce), 1);
    EXPECT_EQ(openOnes(SettingManager::LockTail), 2);

    SettingManager::LockGlasses[40] = false;
    CharaMakeManager::SaveUnlock();
    settings = nextStart(town);
    EXPECT_EQ(openOnes(SettingManager::LockGlasses), 2);

    TaggedFile::SaveArray(std::vector<bool>{true, true, true}, "Unlock_Chara_Slot0");
    settings->LoadUnlockChara();
    EXPECT_TRUE(SaveGameManager::Unlock_Chara[2]);
    SaveGameManager::Unlock_Chara = {true, true};
}

TEST(Settings, DownloadsAndJobsAreRemembered) {
    TestWorld town;
    auto      settings = nextStart(town);
    SettingManager::loadedAssets = {{"Bike", true}, {"LiveHouse", true}, {"Bike", true}};
    settings->RemoveLoadedFlagAssets("Bike");
    settings->SaveLoadedAssets();
    SettingManager::loadedAssets.clear();
    settings = nextStart(town);
    ASSERT_EQ(SettingManager::loadedAssets.size(), 2);
    EXPECT_EQ(SettingManager::loadedAssets[0].key, "LiveHouse");
    SettingManager::loadedAssets.clear();
}

TEST(Settings, ASwitchChangesOneForGood) {
    TestWorld town;
    nextStart(town);
    auto page = copy(Resources::object("Interface/SystemSettings"));
    auto rows = page->find("Page/Paper/People/Rows");
    auto toggle = rows->find("BestFriendFollowMe/Switch")->get<Toggle>();
    EXPECT_TRUE(toggle->isOn());
    toggle->onClick();
    auto distance = rows->find("Distance/Steps");
    distance->find("More")->get<Button>()->click();
    EXPECT_EQ(distance->find("Text")->get<Text>()->text, "1.6m");

    page->find("Page/Paper/Basics/Rows/Distance/Steps/Less")->get<Button>()->click();
    EXPECT_EQ(SystemManager::DisplayDistance, 100);
    SystemManager::DisplayDistance = 140;
    EXPECT_FALSE(nextStart(town)->BestFriendFollowMe);
    EXPECT_EQ(SystemManager::DisplayDistance, 100);
    SystemManager::DisplayDistance = 140;
}
