/*
 * Changes the player's outfit and checks what must survive it. Wearer swaps in a copy of Cast/8 as
 * player number 1, and changeInto asks TownOutfits for an outfit and returns the body that
 * results. A change can replace the whole body, so hair, worn things, health and place have to
 * move to the new one. The last test goes through a saved game instead: it saves a look, wipes the
 * static choices and rebuilds the bodies from a slot.
 */
#include "combat/health.hpp"
#include "looks/chara_make_dummy.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/chara_make_tpc_manager.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "people/character_status.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "tests/town/player_half.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"

using Maker = CharaMakeManager;

namespace {
/// The girl that players are, in her uniform.
struct Wearer : PlayerHalf {
    Wearer() {
        TownPlayer::now().m_Character->destroy();
        TownPlayer::now().m_Character = copy(Resources::object("Cast/8"));
        TownPlayer::now().m_Character->setName("vovuziItokoBody(Player");
        TownPlayer::now().m_CharacterStatus = TownPlayer::now().m_Character->get<CharacterStatus>();
        // The girl is number 1 throughout: entry 0 stays empty, m_CharaNum is 1, and changeInto
        // writes ClothObjFileName[1].
        TownPlayer::now().ChangeCharacter = {{}, TownPlayer::now().m_Character};
        TownPlayer::now().m_CharaNum = 1;
        town.frames(2);
    }
    // Use the returned body afterwards, since a Ref taken before the change may be dead. With
    // forGood the outfit becomes her own, the one she returns to when a costume comes off.
    Ref<Object> changeInto(const char* outfit, bool forGood = false) {
        TownOutfits::now().ClothObjFileName[1] = outfit;
        TownOutfits::now().ChangeClothPlayer(TownPlayer::now().m_Character, false, forGood, {});
        town.frames(2);
        return TownPlayer::now().m_Character;
    }
};

float heightOf(const Ref<Object>& body) { return body->get<PersonLooks>()->look.height; }
}

TEST(ChangingClothes, InTheMiddleOfTheStreetSheStaysWhoSheIs) {
    Wearer girl;
    auto& player = TownPlayer::now();
    auto   before = player.m_Character;
    Dressing::ChangeHair(before, 7);
    // The Refs are kept to show later that these very objects moved to the new body, and not
    // copies of them.
    auto   cap = Dressing::ChangeHairAcce(before, 19), glasses = Dressing::ChangeGlasses(before, 3), wings = Dressing::ChangeWings(before, 2);
    girl.town.frames(2);
    // The mask is an item hung below the face and not a choice made through Dressing, so it covers
    // the other way of wearing something.
    auto fox = girl.town.add<DeskObjManager>()->GetObj(Dressing::GetFaceTrm(player.m_CharacterStatus), DeskObjType::MaskFox, true, 1);
    fox->add<ItemEquipHead_Game>();
    // Unusual numbers, so that a new body with its own starting values would be noticed.
    player.m_CharacterStatus->Likability[4] = 77;
    before->get<Health>()->m_CurrentHealth = 41;
    before->get<Health>()->m_MaxShield = 300;
    before->setPosition({12, 0, 3});
    // Read now, because the old body is gone after the change.
    float tall = heightOf(before);

    auto after = girl.changeInto("CharaPlayerGirl/vovuziItokoAlice(Player");
    ASSERT_NE(after, before);
    EXPECT_FALSE(before);
    auto& look = after->get<PersonLooks>()->look;
    EXPECT_EQ(look.outfit, "CharaPlayerGirl/vovuziItokoAlice(Player");
    EXPECT_EQ(look.hair, "Girl_HairLong1_hnum7");
    EXPECT_EQ(look.height, tall);
    EXPECT_EQ(player.m_CharacterStatus->Likability[4], 77);
    EXPECT_EQ(after->get<Health>()->m_CurrentHealth, 41);
    EXPECT_EQ(after->get<Health>()->m_MaxShield, 300) << "armour that she found";
    EXPECT_NEAR(after->position().x, 12, 0.5f);
    for (auto& worn : {cap, glasses, wings, fox}) EXPECT_TRUE(worn && worn->isBelow(after.get()));
    // Hair left over beside the hair that was carried across would make this 2.
    EXPECT_EQ(after->allInChildren<HairScript>(true).size(), 1u);

    // Looked up again, since the earlier face belonged to the old body.
    auto face = Dressing::GetFaceTrm(player.m_CharacterStatus)->get<SkinnedShape>();
    player.m_CharacterStatus->SetShapeEyeClose();
    EXPECT_EQ(face->weight(face->shapeNamed("EyeClose")), 100) << "her face still moves";
}

TEST(ChangingClothes, WhatTheOutfitBringsIsWornInsteadOfHerOwn) {
    Wearer girl;
    auto   cap = Dressing::ChangeHairAcce(TownPlayer::now().m_Character, 19);
    auto   officer = girl.changeInto("CharaPlayerGirl/vovuziItokoKeikan(Player");
    EXPECT_TRUE(officer->inChildren<BoushiScript>());
    EXPECT_FALSE(cap->active()) << "one hat is enough";
    girl.changeInto("CharaPlayerGirl/vovuziItokoBrausu(Player");
    // The cap was put away and not destroyed, so the same Ref comes back once the outfit has no
    // hat of its own.
    EXPECT_TRUE(cap->active());
}

TEST(ChangingClothes, ACostumeThatIsForAllCanBePutOnAnewAndTakenOff) {
    Wearer girl;
    girl.changeInto("CharaPlayerBoy/Boku_BodyKigurumiCat(Player");
    // The second argument is true here, where changeInto passes false. With true the same costume
    // is put on anew; with false, asking for it again takes it off.
    TownOutfits::now().ChangeClothPlayer(TownPlayer::now().m_Character, true, false, {});
    girl.town.frames(2);
    EXPECT_EQ(TownPlayer::now().m_Character->get<PersonLooks>()->look.outfit, "CharaPlayerBoy/Boku_BodyKigurumiCat(Player");
    auto own = girl.changeInto("CharaPlayerBoy/Boku_BodyKigurumiCat(Player");  // asked for again
    EXPECT_EQ(own->get<PersonLooks>()->look.outfit, "CharaPlayerGirl/vovuziItokoBody(Player");

    const char* imp = "CharaPlayerBoy/BabyBody2Devil(Player";
    // Worn for good, so taking the cat costume off has to lead back here and not to the uniform as
    // above.
    girl.changeInto(imp, true);
    girl.changeInto("CharaPlayerBoy/Boku_BodyKigurumiCat(Player");
    own = girl.changeInto("CharaPlayerBoy/Boku_BodyKigurumiCat(Player");
    EXPECT_EQ(own->get<PersonLooks>()->look.outfit, imp) << "such a costume can be somebody's own";
}

TEST(ChangingClothes, ASavedGameBringsThePlayersBackAsTheyLooked) {
    Wearer girl;
    auto   settings = girl.town.add<SettingManager>();
    Dressing::ChangeHair(TownPlayer::now().m_Character, 30);
    Dressing::ChangeGlasses(TownPlayer::now().m_Character, 3);
    Dressing::ChangeWings(TownPlayer::now().m_Character, 1);
    auto sailor = girl.changeInto("CharaPlayerGirl/vovuziItokoSailor(Player");
    // The look has to be in LookData before SaveCostume, which writes the choices held there.
    LookData::RememberLook(sailor, 1);
    LookData::SaveCostume(1);

    // Wiped, so that the looks below have to come from the saved file.
    LookData::ClothNum = LookData::HairNum = LookData::GlassesNum = LookData::WingsNum = LookData::Choices(LookData::Charas);
    auto standIn = copy(Resources::object("Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"))->add<CharaMakeDummy>();
    auto holder = girl.town.add<CharaMakeTPCManager>();
    makeObject("Bodies", holder->object())->setActive(false);
    auto maker = girl.town.add<CharaMakeManager>();
    for (bool saved : {false, true}) {
        settings->Slot = saved ? 0 : 3;                // where nobody was ever saved
        maker->MakeTPC_Ready();
        auto& body = holder->Characters[1];
        auto& look = body->get<PersonLooks>()->look;
        EXPECT_EQ(look.outfit, saved ? "CharaPlayerGirl/vovuziItokoSailor(Player" : "CharaPlayerGirl/vovuziItokoBody(Player");
        // Comparing with saved covers both rounds: the empty slot must give other hair and no
        // glasses or wings, the saved slot must give hers. The face is the same in both.
        EXPECT_EQ(look.hair == "Girl_Hair_202103Twin_hnum30", saved);
        EXPECT_EQ(look.face, sailor->get<PersonLooks>()->look.face);
        EXPECT_EQ(body->inChildren<GlassesScript>(true).alive(), saved);
        EXPECT_EQ(body->inChildren<WingsScript>(true).alive(), saved);
    }
    Ref<Object> back = holder->Characters[1];
    ASSERT_TRUE(standIn->ChangeStart(back));
    EXPECT_EQ(back->name(), "vovuziItokoSailor(Player") << "outfits are known by their name";
}
