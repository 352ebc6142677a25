/*
 * Checks colouring from the numbers of the palette to the corners of the meshes. paint gives a
 * part a colour, or its own colour back when handed an empty one, and corners then counts where
 * the colour can be seen. Other tests stay with the data: the dye words of the outfits, and the
 * colours and patterns that LookData reports for a costume. The last one compares cloth with skin
 * for the whole palette.
 */
#include "looks/chara_make_manager.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/painting.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "tests/test_world.hpp"

using Maker = CharaMakeManager;

namespace {
/// How many corners of it have that colour, in any shade.
int corners(const MeshRef& mesh, Colour colour) {
    int found = 0;
    for (auto& corner : mesh->vertices) {
        Colour c = unpacked(corner.colour);
        // share is the brightness of the corner against the wanted colour, by their strongest
        // channels. For {0, .8, 0} and a corner of {0, .4, 0} it is .5, the scaled colour matches
        // exactly, and the corner counts. Corners at .3 or less are left out, since close to black
        // different hues look alike. The .01 keeps a black colour from dividing by zero.
        float share = std::max({c.r, c.g, c.b}) / std::max({colour.r, colour.g, colour.b, .01f});
        found += share > .3f && std::abs(c.r - colour.r * share) + std::abs(c.g - colour.g * share) + std::abs(c.b - colour.b * share) < .03f;
    }
    return found;
}
MeshRef meshOf(const Ref<Object>& object) { return object->inChildren<SkinnedShape>(true)->mesh; }
}

TEST(Colouring, ThePaletteIsKnownByItsNumbers) {
    // Codes 0, 6, 106 and -5 share one dark grey, so a number below or above the palette still
    // gives a colour.
    struct { int code; Colour colour; } cases[] = {{14, {1, 0, 0}}, {105, {1, 1, 1}}, {93, {0, 0, 0}}, {80, Colour::hex("#6ea0d2")}, {0, Colour::hex("#1e1e1e")},
                                                   {6, Colour::hex("#1e1e1e")}, {106, Colour::hex("#1e1e1e")}, {-5, Colour::hex("#1e1e1e")}};
    for (auto& [code, colour] : cases) EXPECT_EQ(packed(LookData::GetChangeColor(code)), packed(colour)) << code;
    EXPECT_TRUE(LookData::GetEyeColor(10));
    EXPECT_FALSE(LookData::GetEyeColor(11));
}

TEST(Colouring, BothColoursOfARibbonAreItsOwn) {
    TestWorld town;
    auto      girl = copy(Resources::object("Cast/8"));
    town.frames(1);
    // Looks for the first hair piece that can be worn and has two colours, so the test depends on
    // no fixed number. It has to be put on before coloursOf can count, and the one found stays on
    // for the painting below.
    int number = 1;
    while (number < LookData::HairAcceStr.size() && (!Dressing::ChangeHairAcce(girl, number) || coloursOf(*girl, EditType::HairAcce) < 2)) number++;
    ASSERT_LT(number, LookData::HairAcceStr.size());
    Colour red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    paint(*girl, EditType::HairAcce, 0, red);
    // The second colour is addressed by its own EditType with slot 0, yet it must arrive as
    // Painted(1) of the same ribbon.
    paint(*girl, EditType::HairAcce2, 0, blue);
    auto ribbon = girl->inChildren<HairAcceScript>()->object()->get<MaterialChangeColorInfo>();
    EXPECT_EQ(packed(*ribbon->Painted(0)), packed(red));
    EXPECT_EQ(packed(*ribbon->Painted(1)), packed(blue));
}

TEST(Colouring, IsSeenOnClothesHairAndEyes) {
    TestWorld town;
    auto      girl = copy(Resources::object("Cast/8"));
    town.frames(1);
    const Colour green = LookData::GetChangeColor(44), pink = LookData::GetChangeColor(88);
    Ref<Object> mesh = girl->find("Mesh"), face = girl->findBelow("face");
    EXPECT_EQ(coloursOf(*girl, EditType::Cloth), 2);
    // Each entry names the object whose mesh has to take the colour; the second cloth colour is
    // looked for on the skirt.
    struct { EditType part; int slot; Ref<Object> seenOn; } parts[] = {
        {EditType::Cloth, 0, mesh}, {EditType::Cloth2, 1, mesh->find("Skirt")}, {EditType::Hair, 0, face->inChildren<HairScript>()->object()}, {EditType::Eye, 0, girl->findBelow("pupil")}};
    for (auto& [part, slot, seenOn] : parts) {
        // None before painting, so the corners counted afterwards are due to the paint. Pink must
        // then replace green completely, and an empty colour must remove pink.
        EXPECT_EQ(corners(meshOf(seenOn), green), 0) << enumName(part);
        paint(*girl, part, slot, green);
        EXPECT_GT(corners(meshOf(seenOn), green), 8) << enumName(part);
        paint(*girl, part, slot, pink);
        EXPECT_EQ(corners(meshOf(seenOn), green), 0) << enumName(part);
        paint(*girl, part, slot, {});
        EXPECT_EQ(corners(meshOf(seenOn), pink), 0) << enumName(part) << " has its own colour back";
    }
}

TEST(Colouring, WhatATableLetsPlayersColourIsOnTheOutfit) {
    // A dye word has to sit on some piece as its first or its other dye, or players could pick a
    // colour that shows nowhere.
    for (auto& [path, outfit] : tailor::Tables::read().outfits)
        for (auto& slot : Dyes::of(path).slots)
            for (auto& word : slot)
                EXPECT_TRUE(std::ranges::any_of(outfit.pieces, [&](auto& piece) { return piece.dye.word == word || piece.otherDye.word == word; })) << path << ": " << word;
}

TEST(Colouring, ThingsGetBothColoursWithTheirShades) {
    TestWorld town;
    auto      girl = copy(Resources::object("Cast/8"));
    town.frames(1);
    const Colour blue = LookData::GetChangeColor(64), orange = LookData::GetChangeColor(24);
    struct { EditType part; Ref<Object> thing; } things[] = {
        {EditType::Glasses, Dressing::ChangeGlasses(girl, 1)}, {EditType::HairAcce, Dressing::ChangeHairAcce(girl, 19)}, {EditType::Wings, Dressing::ChangeWings(girl, 1)},
        {EditType::Tail, Dressing::ChangeTail(girl, 2)},       {EditType::Mask, Dressing::ChangeMask(girl, 8)},          {EditType::Ears, Dressing::ChangeEars(girl, 1)}};
    for (auto& [part, thing] : things) {
        auto shape = thing->inChildren<Shape>();
        // Kept for the end, when both colours are off again and the corners must match it exactly.
        auto before = shape->mesh;
        ASSERT_GE(coloursOf(*girl, part), 1) << enumName(part);
        paint(*girl, part, 0, blue);
        EXPECT_GT(corners(shape->mesh, blue), 8) << enumName(part);
        // Things with a single colour skip this. The first colour is counted again, because
        // painting the second must not wipe it.
        if (coloursOf(*girl, part) > 1) {
            paint(*girl, part, 1, orange);
            EXPECT_GT(corners(shape->mesh, orange), 3) << enumName(part);
            EXPECT_GT(corners(shape->mesh, blue), 8) << enumName(part) << ": the first colour stays";
            paint(*girl, part, 1, {});
        }
        paint(*girl, part, 0, {});
        for (size_t i = 0; i < before->vertices.size(); i++) ASSERT_EQ(shape->mesh->vertices[i].colour, before->vertices[i].colour) << enumName(part);
    }
}

TEST(Colouring, OfAnOutfitGoesWithItAndItsPatternStepsRound) {
    TestWorld town;
    town.add<SettingManager>();
    LookData::ReadCostumes();
    // A -1 means that no colour was chosen, so one of the three places is reported.
    LookData::ClothMateColorGirl[16] = {-1, 24, -1};      // only the second of the sailor's colours
    auto sailor = LookData::OutfitColors(1, LookData::ClothStrGirl[16]);
    EXPECT_EQ(sailor.size(), 1u);
    EXPECT_TRUE(LookData::OutfitColors(1, LookData::ClothStrGirl[0]).empty());

    auto maker = town.add<Maker>();
    maker->CharaNum = 1;
    LookData::ClothNum[1] = 15;                           // the yukata
    std::set<uint32_t> cloths;
    // As many steps as there are patterns must give that many different cloths; the set drops
    // repeats, so equal sizes prove it. With three patterns, steps 1 to 3 would each give a new
    // cloth and step 4 would lead back to no colours.
    for (size_t i = 0; i < patterns().size(); i++) {
        maker->ChangeMaterialUVOffset();
        auto colours = LookData::OutfitColors(1, LookData::ClothStrGirl[15]);
        EXPECT_EQ(colours.size(), 2u);
        cloths.insert(packed(colours.begin()->second));
    }
    EXPECT_EQ(cloths.size(), patterns().size());
    maker->ChangeMaterialUVOffset();
    EXPECT_TRUE(LookData::OutfitColors(1, LookData::ClothStrGirl[15]).empty()) << "its own again";
    LookData::ClothNum[1] = 0;
    // Outfit 0 has nothing to step through, so its number has to stay at 0.
    maker->ChangeMaterialUVOffset();
    EXPECT_EQ(LookData::MateUVOffsetNum[1][0], 0) << "a uniform has no patterns";
}

TEST(Colouring, ClothNeverLooksLikeSkin) {
    TestWorld town;
    for (auto* who : {"Cast/8", "Cast/48"}) {
        Colour skin = copy(Resources::object(who))->get<PersonLooks>()->look.skin;
        for (int code = 1; code <= 105; code++) {
            Colour cloth = onCloth(LookData::GetChangeColor(code));
            // The differences of the three channels are added up. Cloth that is off by .08 in each
            // makes .24 and passes; .07 in each makes .21 and fails.
            EXPECT_GT(std::abs(cloth.r - skin.r) + std::abs(cloth.g - skin.g) + std::abs(cloth.b - skin.b), .22f) << who << " " << code;
        }
    }
}
