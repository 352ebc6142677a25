/*
 * Tests the tables and choices in LookData and how they are saved. Names and numbers must lead
 * back to each other, and the paths in the tables must exist. Costumes go through SaveCostume and
 * LoadCostume, and unlocked items through CharaMakeManager and LoadUnLock. The choices are static,
 * so the tests overwrite them between saving and loading to show that the file brought them back.
 * The last test follows a singer's mouth frame by frame.
 */
#include "looks/chara_make_manager.hpp"
#include "looks/look_data.hpp"
#include "people/character_status.hpp"
#include "people/lip_sync_script.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/test_world.hpp"

using Maker = CharaMakeManager;

TEST(Looks, HaveOneNumberInEveryTableAndName) {
    for (int chara = 0; chara < 4; chara++)
        for (int i = 0; i < LookData::ClothStr(chara)->size(); i++) {
            auto& path = (*LookData::ClothStr(chara))[i];
            // The part after the last slash is looked up and must give the index it came from.
            // Without a slash, npos + 1 wraps to 0 and the whole path is used. Empty entries have
            // no name to look up and pass as they are.
            int   number = path.empty() ? i : LookData::GetClothNum_FromClothName(chara, path.substr(path.rfind('/') + 1));
            EXPECT_EQ(number, i) << "who wears " << path << " would be taken to wear another";
        }
    // The characters are 0 to 3, so these are the nearest numbers outside.
    for (int chara : {-1, 4}) EXPECT_EQ(LookData::GetClothNum_FromClothName(chara, "Boku_Uniform1"), -1);
    // What counts is the number after _hnum, not a copy number in brackets: "X_hnum7 (1)" gives 7.
    // A name without the mark gives 0.
    struct { const char* name; int number; } hair[] = {
        {"Hair_otoko_Tanpatu_hnum7(Clone)", 7}, {"hairTaichi (1)_hnum1", 1}, {"Girl_Hair_202103Twin_hnum30(Clone)(Clone)", 30}, {"X_hnum7 (1)", 7}, {"Boku", 0}};
    for (auto [name, number] : hair) EXPECT_EQ(LookData::GetHairNum(name), number) << name;
    for (auto* table : {&LookData::HairAcceStr, &LookData::GlassesResStrs, &LookData::MaskResStrs, &LookData::WingsResStrs, &LookData::TailResStrs, &LookData::EarsResStrs, LookData::ClothStr(0),
                        LookData::ClothStr(1), LookData::ClothStr(2), LookData::ClothStr(3), &LookData::FaceRes[0], &LookData::FaceRes[1], &LookData::HairResStrs[0], &LookData::HairResStrs[1]})
        for (int i = 0; i < table->size(); i++) EXPECT_TRUE((*table)[i].empty() || Resources::exists((*table)[i])) << (*table)[i];
}

TEST(Looks, OfEverySlotComeBackAsTheyWere) {
    TestWorld town;
    auto      settings = town.add<SettingManager>();
    // The slots get different numbers: hair 12 and 16, glasses 23 and 27. Slot 4 is saved last, so
    // reading 12 and 23 from slot 0 shows that it did not overwrite the first.
    for (int slot : {0, 4}) {
        settings->Slot = slot;
        LookData::HairNum = {3, 12 + slot, 0, 0, 0, 0};
        LookData::MaskNum = {0, 5, 0, 0, 0, 0};
        settings->PlayerGlassesC[1] = 23 + slot;
        LookData::InitMateColor(1);
        LookData::ClothMateColorGirl[16][2] = 34;
        LookData::SaveCostume(1);
    }
    settings->Slot = 0;
    // Shortened to two entries and, for the colours, emptied, so loading has to restore the sizes
    // as well as the values.
    LookData::HairNum = LookData::MaskNum = {0, 0};
    LookData::ClothMateColorGirl.clear();
    ASSERT_TRUE(LookData::LoadCostume(1));
    EXPECT_EQ(LookData::HairNum, (LookData::Choices{3, 12, 0, 0, 0, 0}));
    EXPECT_EQ(LookData::MaskNum[1], 5);
    EXPECT_EQ(settings->PlayerGlassesC[1], 23);
    EXPECT_EQ(LookData::ClothMateColorGirl[16][2], 34);
    settings->Slot = 2;
    EXPECT_FALSE(LookData::LoadCostume(1)) << "nobody ever saved there";
}

TEST(Looks, OfOldAndStrangeFilesAreMended) {
    TestWorld town;
    town.add<SettingManager>();
    auto prefix = LookData::CharaKeyPrefix(1);
    TaggedFileWriter file(prefix + "Costume.txt");
    file.WriteArray(std::vector<int>{0, 1}, prefix + "FaceNum");
    // Numbers that no table holds, -1, 9999 and -7, must come back as 0, while the valid FaceNum
    // of 1 is kept. The arrays also have two entries and must grow to LookData::Charas.
    file.WriteArray(std::vector<int>{-1, 9999}, prefix + "ClothNum");          // nobody has sewn that one
    file.WriteArray(std::vector<int>{0, -7}, prefix + "HairAcceNum");
    // The file has 12 rows of 50, the table in memory 10 longer ones. The two extra rows must be
    // dropped, columns up to 49 take the 2 from the file, and column 70 keeps the 1 set below.
    file.Write2DArray(std::vector<std::vector<int>>(12, std::vector<int>(50, 2)), prefix + "MateUVOffsetNum");
    file.Save();
    LookData::MateUVOffsetNum[1][70] = 1;
    ASSERT_TRUE(LookData::LoadCostume(1));
    EXPECT_EQ(LookData::ClothNum, LookData::Choices(LookData::Charas));
    EXPECT_EQ(LookData::HairAcceNum, LookData::Choices(LookData::Charas));
    EXPECT_EQ(LookData::FaceNum[1], 1);
    EXPECT_EQ(LookData::MateUVOffsetNum.size(), 10u);
    EXPECT_EQ(LookData::MateUVOffsetNum[1][49], 2);
    EXPECT_EQ(LookData::MateUVOffsetNum[1][70], 1);
}

TEST(Looks, WhatIsUnlockedStaysSo) {
    TestWorld town;
    town.add<SettingManager>();
    auto maker = town.add<CharaMakeManager>();
    EXPECT_TRUE(LookData::GetisLockCloth(1, 45));
    maker->CharaNum = 1;
    maker->UnlockCloth(45);
    maker->UnlockWings(3);
    maker->UnlockMask(4);
    maker->UnlockEars(5);
    // Locks everything opened above again in memory, so that what LoadUnLock opens must come from
    // what was saved.
    SettingManager::UnLockCostumeInit(0);
    EXPECT_TRUE(LookData::GetisLockCloth(1, 45));
    LookData::LoadUnLock();
    EXPECT_FALSE(LookData::GetisLockCloth(1, 45));
    EXPECT_FALSE(LookData::GetisLockWings(3) || LookData::GetisLockMask(4) || LookData::GetisLockEars(5));
    EXPECT_TRUE(LookData::GetisLockWings(4) && LookData::GetisLockMask(5) && LookData::GetisLockEars(3)) << "and nothing else";
    // UnlockCloth goes by CharaNum, so the same number stays locked for character 0.
    EXPECT_TRUE(LookData::GetisLockCloth(0, 45));
    struct { void (CharaMakeManager::*unlock)(int); bool (*isLocked)(int); } const kinds[] = {
        {&CharaMakeManager::UnlockGlasses, LookData::GetisLockGlasses}, {&CharaMakeManager::UnlockAcce, LookData::GetisLockAcce},
        {&CharaMakeManager::UnlockMask, LookData::GetisLockMask},       {&CharaMakeManager::UnlockWings, LookData::GetisLockWings},
        {&CharaMakeManager::UnlockTail, LookData::GetisLockTail},       {&CharaMakeManager::UnlockEars, LookData::GetisLockEars}};
    int number = 20;
    // Each kind gets its own number, from 21 to 26. It must be open in that kind and locked in the
    // other five, which would expose two kinds sharing one list.
    for (auto& one : kinds) {
        (maker.get()->*one.unlock)(++number);
        for (auto& other : kinds) EXPECT_EQ(other.isLocked(number), &other != &one) << number;
    }
    SettingManager::LockClothingGirl.resize(40);       // a file of an earlier version knew fewer
    // A number past the end of the list counts as locked.
    EXPECT_TRUE(LookData::GetisLockCloth(1, 99));
    EXPECT_FALSE(LookData::GetisLockCloth(1, 16));
}

TEST(Looks, LipsFollowTheSong) {
    TestWorld town;
    auto      singer = copy(Resources::object("Cast/8"))->get<CharacterStatus>();
    town.frames(2);
    auto lips = singer->object()->add<LipSyncScript>();
    lips->SetMouth(0.1f, {MouthKana::ka, MouthKana::n});
    // Nothing shows until a frame has run.
    EXPECT_EQ(lips->GetNowMouth(), "");
    town.frames(1);
    EXPECT_EQ(lips->GetNowMouth(), "a") << "a consonant lasts a single frame";
    town.run(0.25f);
    EXPECT_GT(singer->LipOpenWeight, 60);
    // Long enough for both sounds to pass, after which the mouth must be fully closed.
    town.run(1.5f);
    EXPECT_EQ(lips->GetNowMouth(), "");
    EXPECT_EQ(singer->LipOpenWeight, 0);
    EXPECT_EQ(singer->LipCloseWeight, 100);
}
