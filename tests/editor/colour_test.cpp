#include "looks/chara_make_manager.hpp"
#include "looks/painting.hpp"
#include "platform/person_body.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/editor/studio.hpp"
#include "town/town_player.hpp"

using Maker = CharaMakeManager;

/// As after the next start of the game.
static void forgetAndRead() {
    auto& settings = *SettingManager::Instance;
    settings.PlayerGlassesC = settings.PlayerMaskC = {};
    std::ranges::fill(Maker::EyeColorNum, 0);
    std::ranges::fill(Maker::HairColor, -1);
    Maker::InitMateColor(-1);
    Maker::ReadCostumes();
}

TEST(PoseColour, ThePlayersOwnAreKeptInTheCostume) {
    Studio town;
    auto&  it = *town.canvas;
    Maker::ChangeGlasses(town.player, 1);
    Maker::ChangeMask(town.player, 8);
    it.ChangeColor(0, EditType::Hair, true);
    EXPECT_EQ(Maker::HairColor[1], -1);                // no colour of the palette
    it.ChangeColor(64, EditType::Hair, true);
    it.ChangeColor(14, EditType::Glasses, true);
    it.ChangeColor(24, EditType::Mask, true);
    it.ChangeColor(44, EditType::Cloth, true);
    it.ChangeEyeMate(3, true);
    int outfit = Maker::ClothNum[1];
    forgetAndRead();
    EXPECT_EQ(Maker::HairColor[1], 64);
    EXPECT_EQ(SettingManager::Instance->PlayerGlassesC[1], 14);
    EXPECT_EQ(SettingManager::Instance->PlayerMaskC[1], 24);
    EXPECT_EQ(Maker::EyeColorNum[1], 3);
    EXPECT_EQ(Maker::ClothMateColorGirl[static_cast<size_t>(outfit)][0], 44);
}

TEST(PoseColour, SomebodyElsesLeaveThePlayerAlone) {
    Studio town;
    auto   friendly = town.friendAt({0, 0, 2});
    town.player->get<CharacterStatus>()->GiveChara = friendly->object();
    town.canvas->Show(false);
    int outfit = Maker::ClothNum[1] = 7;
    Maker::HairColor[1] = -1;
    town.canvas->ChangeColor(14, EditType::Cloth, true);
    town.canvas->ChangeColor(14, EditType::Hair, true);
    EXPECT_EQ(Maker::ClothNum[1], outfit);
    EXPECT_EQ(Maker::HairColor[1], -1);
    EXPECT_EQ(packed(friendly->object()->get<PersonLooks>()->wanted().hairColour), packed(Maker::GetChangeColor(14)));
}

TEST(PoseColour, EachBodyKeepsItsOwnPatterns) {
    Studio town;
    auto   boy = copy(Resources::object((*Maker::ClothStr(0))[0]));
    TownPlayer::now().ChangeCharacter = {boy, town.player};
    int outfits[2];
    for (int chara : {0, 1}) {
        auto& table = *Maker::ClothStr(chara);
        int   number = 0;
        while (number < Maker::Outfits && !Dyes::of(table[number]).patterned) number++;
        ASSERT_LT(number, Maker::Outfits);
        outfits[chara] = number;
        auto looks = (chara ? town.player : boy)->get<PersonLooks>();
        PersonLook look = looks->wanted();
        look.outfit = table[number];
        looks->wearNow(look);
        for (int taps = 0; taps <= chara; taps++) town.canvas->ClothUVOffsetSet(looks->object(), false);
    }
    forgetAndRead();
    EXPECT_EQ(Maker::MateUVOffsetNum[0][static_cast<size_t>(outfits[0])], 1);
    EXPECT_EQ(Maker::MateUVOffsetNum[1][static_cast<size_t>(outfits[1])], 2);
    for (size_t taps = 1; taps < patterns().size(); taps++) town.canvas->ClothUVOffsetSet({}, false);
    EXPECT_EQ(Maker::MateUVOffsetNum[1][static_cast<size_t>(outfits[1])], 0);          // round to the outfit's own
}

TEST(PoseColour, OldShortListsFillOnlyTheirPart) {
    Studio town;
    Maker::ClothNum = {1, 2, 3, 4, 5, 6};
    TaggedFile::SaveArray(std::vector<int>{8, 9}, town.canvas->CharaSaveKeyPrefix(1) + "ClothNum");
    town.canvas->LoadMate();
    EXPECT_EQ(Maker::ClothNum, (Maker::Choices{8, 9, 3, 4, 5, 6}));
    Maker::SaveCostume(1);
    Maker::ClothNum = {1, 2, 3, 4, 5, 6};
    town.canvas->LoadMate();                           // newer choices have a file of their own
    EXPECT_EQ(Maker::ClothNum, (Maker::Choices{1, 2, 3, 4, 5, 6}));
}
