/*
 * Changes colours and patterns through the pose canvas and checks where the choices end up: in the
 * player's costume tables, on another character, or in storage. The tables in LookData and the
 * fields of SettingManager are shared state that the canvas writes and the expectations read.
 * Tests of what is kept call forgetAndRead in between, so that the values compared have gone
 * through storage.
 */
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/painting.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "shapes/person_objects.hpp"
#include "tests/editor/studio.hpp"
#include "town/town_player.hpp"

/// As after the next start of the game.
static void forgetAndRead() {
    // Glasses, mask, eye and hair entries are overwritten before ReadCostumes, so a value found in
    // them afterwards was read back and did not merely stay in memory.
    auto& settings = *SettingManager::Instance;
    settings.PlayerGlassesC = settings.PlayerMaskC = {};
    std::ranges::fill(LookData::EyeColorNum, 0);
    std::ranges::fill(LookData::HairColor, -1);
    LookData::InitMateColor(-1);
    LookData::ReadCostumes();
}

TEST(PoseColour, ThePlayersOwnAreKeptInTheCostume) {
    Studio town;
    auto&  it = *town.canvas;
    Dressing::ChangeGlasses(town.player, 1);
    Dressing::ChangeMask(town.player, 8);
    it.ChangeColor(0, EditType::Hair, true);
    EXPECT_EQ(LookData::HairColor[1], -1);                // no colour of the palette
    it.ChangeColor(64, EditType::Hair, true);
    it.ChangeColor(14, EditType::Glasses, true);
    it.ChangeColor(24, EditType::Mask, true);
    it.ChangeColor(44, EditType::Cloth, true);
    it.ChangeEyeMate(3, true);
    // Cloth colours are kept per outfit, so the last expectation needs the number of the outfit
    // that was worn when 44 was chosen.
    int outfit = LookData::ClothNum[1];
    forgetAndRead();
    EXPECT_EQ(LookData::HairColor[1], 64);
    EXPECT_EQ(SettingManager::Instance->PlayerGlassesC[1], 14);
    EXPECT_EQ(SettingManager::Instance->PlayerMaskC[1], 24);
    EXPECT_EQ(LookData::EyeColorNum[1], 3);
    EXPECT_EQ(LookData::ClothMateColorGirl[static_cast<size_t>(outfit)][0], 44);
}

TEST(PoseColour, SomebodyElsesLeaveThePlayerAlone) {
    Studio town;
    auto   friendly = town.friendAt({0, 0, 2});
    // GiveChara has to be set before Show; the changes below then land on the friend.
    town.player->get<CharacterStatus>()->GiveChara = friendly->object();
    town.canvas->Show(false);
    // 7 and -1 both differ from the 14 chosen below, so a write to the player's entries would
    // show.
    int outfit = LookData::ClothNum[1] = 7;
    LookData::HairColor[1] = -1;
    town.canvas->ChangeColor(14, EditType::Cloth, true);
    town.canvas->ChangeColor(14, EditType::Hair, true);
    EXPECT_EQ(LookData::ClothNum[1], outfit);
    EXPECT_EQ(LookData::HairColor[1], -1);
    EXPECT_EQ(packed(friendly->object()->get<PersonLooks>()->wanted().hairColour), packed(LookData::GetChangeColor(14)));
}

TEST(PoseColour, EachBodyKeepsItsOwnPatterns) {
    Studio town;
    auto   boy = copy(Resources::object((*LookData::ClothStr(0))[0]));
    TownPlayer::now().ChangeCharacter = {boy, town.player};
    int outfits[2];
    for (int chara : {0, 1}) {
        auto& table = *LookData::ClothStr(chara);
        int   number = 0;
        while (number < LookData::Outfits && !Dyes::of(table[number]).patterned) number++;
        ASSERT_LT(number, LookData::Outfits);
        outfits[chara] = number;
        auto looks = (chara ? town.player : boy)->get<PersonLooks>();
        PersonLook look = looks->wanted();
        look.outfit = table[number];
        looks->wearNow(look);
        // Body 0 gets one tap and body 1 gets two, so mixed-up tables would give 2 and 1 instead
        // of 1 and 2.
        for (int taps = 0; taps <= chara; taps++) town.canvas->ClothUVOffsetSet(looks->object(), false);
    }
    forgetAndRead();
    EXPECT_EQ(LookData::MateUVOffsetNum[0][static_cast<size_t>(outfits[0])], 1);
    EXPECT_EQ(LookData::MateUVOffsetNum[1][static_cast<size_t>(outfits[1])], 2);
    // Body 1 starts at 2 here. With five patterns the loop taps four times, and 2 + 4 = 6 wraps to
    // 0, because the numbers run from 0 to 5.
    for (size_t taps = 1; taps < patterns().size(); taps++) town.canvas->ClothUVOffsetSet({}, false);
    EXPECT_EQ(LookData::MateUVOffsetNum[1][static_cast<size_t>(outfits[1])], 0);          // round to the outfit's own
}

TEST(PoseColour, OldShortListsFillOnlyTheirPart) {
    Studio town;
    LookData::ClothNum = {1, 2, 3, 4, 5, 6};
    TaggedFile::SaveArray(std::vector<int>{8, 9}, town.canvas->CharaSaveKeyPrefix(1) + "ClothNum");
    town.canvas->LoadMate();
    EXPECT_EQ(LookData::ClothNum, (LookData::Choices{8, 9, 3, 4, 5, 6}));
    // After this save LoadMate must leave ClothNum alone, although before it the short list turned
    // the first two entries into 8 and 9.
    LookData::SaveCostume(1);
    LookData::ClothNum = {1, 2, 3, 4, 5, 6};
    town.canvas->LoadMate();                           // newer choices have a file of their own
    EXPECT_EQ(LookData::ClothNum, (LookData::Choices{1, 2, 3, 4, 5, 6}));
}
