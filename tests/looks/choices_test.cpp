#include "looks/chara_make_manager.hpp"
#include "people/character_status.hpp"
#include "people/lip_sync_script.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/test_world.hpp"

using Maker = CharaMakeManager;

TEST(Looks, HaveOneNumberInEveryTableAndName) {
    for (int chara = 0; chara < 4; chara++)
        for (int i = 0; i < Maker::ClothStr(chara)->size(); i++) {
            auto& path = (*Maker::ClothStr(chara))[i];
            int   number = path.empty() ? i : Maker::GetClothNum_FromClothName(chara, path.substr(path.rfind('/') + 1));
            EXPECT_EQ(number, i) << "who wears " << path << " would be taken to wear another";
        }
    for (int chara : {-1, 4}) EXPECT_EQ(Maker::GetClothNum_FromClothName(chara, "Boku_Uniform1"), -1);
    struct { const char* name; int number; } hair[] = {
        {"Hair_otoko_Tanpatu_hnum7(Clone)", 7}, {"hairTaichi (1)_hnum1", 1}, {"Girl_Hair_202103Twin_hnum30(Clone)(Clone)", 30}, {"X_hnum7 (1)", 7}, {"Boku", 0}};
    for (auto [name, number] : hair) EXPECT_EQ(Maker::GetHairNum(name), number) << name;
    for (auto* table : {&Maker::HairAcceStr, &Maker::GlassesResStrs, &Maker::MaskResStrs, &Maker::WingsResStrs, &Maker::TailResStrs, &Maker::EarsResStrs, Maker::ClothStr(0),
                        Maker::ClothStr(1), Maker::ClothStr(2), Maker::ClothStr(3), &Maker::FaceRes[0], &Maker::FaceRes[1], &Maker::HairResStrs[0], &Maker::HairResStrs[1]})
        for (int i = 0; i < table->size(); i++) EXPECT_TRUE((*table)[i].empty() || Resources::exists((*table)[i])) << (*table)[i];
}

TEST(Looks, OfEverySlotComeBackAsTheyWere) {
    TestWorld town;
    auto      settings = town.add<SettingManager>();
    for (int slot : {0, 4}) {
        settings->Slot = slot;
        Maker::HairNum = {3, 12 + slot, 0, 0, 0, 0};
        Maker::MaskNum = {0, 5, 0, 0, 0, 0};
        settings->PlayerGlassesC[1] = 23 + slot;
        Maker::InitMateColor(1);
        Maker::ClothMateColorGirl[16][2] = 34;
        Maker::SaveCostume(1);
    }
    settings->Slot = 0;
    Maker::HairNum = Maker::MaskNum = {0, 0};
    Maker::ClothMateColorGirl.clear();
    ASSERT_TRUE(Maker::LoadCostume(1));
    EXPECT_EQ(Maker::HairNum, (Maker::Choices{3, 12, 0, 0, 0, 0}));
    EXPECT_EQ(Maker::MaskNum[1], 5);
    EXPECT_EQ(settings->PlayerGlassesC[1], 23);
    EXPECT_EQ(Maker::ClothMateColorGirl[16][2], 34);
    settings->Slot = 2;
    EXPECT_FALSE(Maker::LoadCostume(1)) << "nobody ever saved there";
}

TEST(Looks, OfOldAndStrangeFilesAreMended) {
    TestWorld town;
    town.add<SettingManager>();
    auto prefix = Maker::CharaKeyPrefix(1);
    TaggedFileWriter file(prefix + "Costume.txt");
    file.WriteArray(std::vector<int>{0, 1}, prefix + "FaceNum");
    file.WriteArray(std::vector<int>{-1, 9999}, prefix + "ClothNum");          // nobody has sewn that one
    file.WriteArray(std::vector<int>{0, -7}, prefix + "HairAcceNum");
    file.Write2DArray(std::vector<std::vector<int>>(12, std::vector<int>(50, 2)), prefix + "MateUVOffsetNum");
    file.Save();
    Maker::MateUVOffsetNum[1][70] = 1;
    ASSERT_TRUE(Maker::LoadCostume(1));
    EXPECT_EQ(Maker::ClothNum, Maker::Choices(Maker::Charas));
    EXPECT_EQ(Maker::HairAcceNum, Maker::Choices(Maker::Charas));
    EXPECT_EQ(Maker::FaceNum[1], 1);
    EXPECT_EQ(Maker::MateUVOffsetNum.size(), 10u);
    EXPECT_EQ(Maker::MateUVOffsetNum[1][49], 2);
    EXPECT_EQ(Maker::MateUVOffsetNum[1][70], 1);
}

TEST(Looks, WhatIsUnlockedStaysSo) {
    TestWorld town;
    town.add<SettingManager>();
    auto maker = town.add<CharaMakeManager>();
    EXPECT_TRUE(Maker::GetisLockCloth(1, 45));
    maker->CharaNum = 1;
    maker->UnlockCloth(45);
    maker->UnlockWings(3);
    SettingManager::UnLockCostumeInit(0);
    EXPECT_TRUE(Maker::GetisLockCloth(1, 45));
    Maker::LoadUnLock();
    EXPECT_FALSE(Maker::GetisLockCloth(1, 45));
    EXPECT_FALSE(Maker::GetisLockWings(3));
    EXPECT_TRUE(Maker::GetisLockCloth(0, 45));
    SettingManager::LockClothingGirl.resize(40);       // a file of an earlier version knew fewer
    EXPECT_TRUE(Maker::GetisLockCloth(1, 99));
    EXPECT_FALSE(Maker::GetisLockCloth(1, 16));
}

TEST(Looks, LipsFollowTheSong) {
    TestWorld town;
    auto      singer = copy(Resources::object("Cast/8"))->get<CharacterStatus>();
    town.frames(2);
    auto lips = singer->object()->add<LipSyncScript>();
    lips->SetMouth(0.1f, {MouthKana::ka, MouthKana::n});
    EXPECT_EQ(lips->GetNowMouth(), "");
    town.frames(1);
    EXPECT_EQ(lips->GetNowMouth(), "a") << "a consonant lasts a single frame";
    town.run(0.25f);
    EXPECT_GT(singer->LipOpenWeight, 60);
    town.run(1.5f);
    EXPECT_EQ(lips->GetNowMouth(), "");
    EXPECT_EQ(singer->LipOpenWeight, 0);
    EXPECT_EQ(singer->LipCloseWeight, 100);
}
