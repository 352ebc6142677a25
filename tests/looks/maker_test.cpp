/*
 * Plays the character maker through its buttons and its manager, and compares what was chosen with
 * what the doll wears, what LookData and SettingManager hold, and what comes back after saving.
 * The fixture loads the scene for each test and lets five frames pass before the first tap.
 * Choices lie in tables indexed by character, 0 for the boy and 1 for the girl, and ChangeGender
 * switches between the two, so a test has to keep track of whose turn it is. The last test taps at
 * random and follows the choices through saving, loading and building both bodies.
 */
#include "core/localize.hpp"
#include "looks/chara_make_canvas_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/chara_make_tpc_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/painting.hpp"
#include "looks/wear_photos.hpp"
#include "online/adverts.hpp"
#include "online/download_mesh_script.hpp"
#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/test_world.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

#include <fstream>

using Maker = CharaMakeManager;

/// The maker as a player finds it.
struct MakerScene : testing::Test {
    TestWorld world;

    void SetUp() override {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("CharaMake");
        world.frames(5);
    }
    static Maker& maker() { return *Maker::Instance; }
    // Paths start at CanvasMaker's Page. Gender, Face and Abilities lie beside Page and are looked
    // up directly by the tests.
    static Ref<Object> page(const std::string& path) { return World::find("CanvasMaker")->find("Page/" + path); }
    // A player cannot tap what is hidden, so an inactive button fails here instead of being
    // clicked. The assertion leaves only this function; the calling test goes on.
    void tap(const std::string& path) {
        auto thing = page(path);
        ASSERT_TRUE(thing && thing->active()) << path;
        thing->get<Button>()->click();
    }
    /// All that is seen of a body: every corner and colour of it and of what it wears.
    static std::map<std::string, std::vector<uint32_t>> seen(const Ref<Object>& body) {
        // The key is the mesh's name with its number of corners, by which a part can be found
        // again on another body. Renderers that share a key add their colours to one list, in the
        // order in which they are visited.
        std::map<std::string, std::vector<uint32_t>> parts;
        for (auto& renderer : body->allInChildren<Renderer>(true)) {
            auto mesh = renderer->shown();
            bool worn = renderer->object()->inParents<PersonLooks>(true).alive();
            // The object's own switch is asked and not that of its parents, so a body that is
            // hidden as a whole still yields its parts. Whatever has no PersonLooks above it is no
            // part of a person and is left out.
            if (!mesh || !worn || !renderer->enabled() || !renderer->object()->activeSelf()) continue;
            auto& colours = parts[mesh->name + std::to_string(mesh->vertices.size())];
            for (auto& corner : mesh->vertices) colours.push_back(corner.colour);
        }
        return parts;
    }
};

TEST_F(MakerScene, EveryTapIsSeenInTheNextPicture) {
    // Fetches the doll anew and returns a copy of its look, so each expectation sees the state
    // after the latest tap.
    auto look = [&] { return maker().Doll()->get<PersonLooks>()->look; };
    // This test lets no frame pass between a tap and its check, so the change must be there when
    // the click returns.
    tap("Paper/Wear/Outfits/Content/8");
    EXPECT_EQ(look().outfit, "CharaPlayerGirl/MobGirl_Pajama01(Player");
    EXPECT_TRUE(page("Paper/Wear/Outfits/Content/8/Chosen")->active());
    EXPECT_FALSE(page("Paper/Wear/Outfits/Content/0/Chosen")->active());
    page("Paper/Sheets/Color")->get<Toggle>()->set(true);
    tap("Paper/Colour/Palette/Content/14");
    EXPECT_EQ(look().colours.size(), 1u);
    // With the second sheet switched on, the palette fills the second colour and leaves the first,
    // so the list grows from one entry to two.
    page("Paper/Colour/Second")->get<Toggle>()->set(true);
    tap("Paper/Colour/Palette/Content/64");
    EXPECT_EQ(look().colours.size(), 2u);
    tap("Tabs/Eyes");
    tap("Paper/Colour/Eye colours/5");
    EXPECT_EQ(packed(look().eyes), packed(*LookData::GetEyeColor(5)));
    tap("Tabs/Hair");
    EXPECT_TRUE(page("Paper/Wear/Hair")->active());
    EXPECT_FALSE(page("Paper/Wear/Outfits")->active());
    tap("Paper/Wear/Hair/Content/1");
    EXPECT_EQ(look().hair, "Girl_Hair_Fumitsu_hnum1");

    auto field = page("Paper/Name")->get<TextField>();
    // Reads the text that is drawn and not field->text, because an emptied field has to show the
    // character's own name again.
    auto name = [&] {
        field->measure();
        return field->object()->inChildren<Text>()->text;
    };
    std::string mine = name();
    EXPECT_NE(mine, "");
    field->onClick();
    field->type("Mina");
    field->finish();
    EXPECT_EQ(name(), "Mina") << "nothing had to be wiped out";
    while (!field->text.empty()) field->erase();
    field->finish();
    EXPECT_EQ(name(), mine) << "their own again";
    World::find("CanvasMaker")->find("Gender")->get<Button>()->click();
    EXPECT_EQ(maker().Doll()->get<PersonLooks>()->look.girl, false);
    EXPECT_NE(name(), mine);
    EXPECT_TRUE(page("Paper/Wear/Hair of boys")->active());
    // It is the boy's turn here, so these clicks step through his faces, and the ninth has to land
    // on 0.
    for (int face = 0; face < 9; face++) World::find("CanvasMaker")->find("Face")->get<Button>()->click();
    EXPECT_EQ(LookData::FaceNum[0], 0) << "after the last comes the first";
    World::find("CanvasMaker")->find("Gender")->get<Button>()->click();
    EXPECT_EQ(look().hair, "Girl_Hair_Fumitsu_hnum1") << "she stayed as she was";

    // Places in the list of hats: the first can be coloured twice, the other once.
    enum { TwoColours = 1, OneColour = 24 };
    tap("Tabs/Hats");
    // The girl gets the hat with one colour, the boy the one with two. The second sheet is then
    // switched on for him and left on when it is her turn again, so colour 14 has to go into her
    // first colour, index 0.
    maker().ChangeHairAcce(OneColour);
    maker().ChangeGender();
    maker().ChangeHairAcce(TwoColours);
    page("Paper/Sheets/Color")->get<Toggle>()->set(true);
    page("Paper/Colour/Second")->get<Toggle>()->set(true);
    maker().ChangeGender();
    tap("Paper/Colour/Palette/Content/14");
    EXPECT_EQ(*LookData::ChosenColor(1, EditType::HairAcce, 0), 14) << "her hat has no second colour";
}

TEST_F(MakerScene, WhatIsLockedIsWornAtOnceWhereNoVideosPlay) {
    tap("Tabs/Hats");
    tap("Paper/Wear/Hats/Content/3");
    EXPECT_FALSE(maker().CanvasPlayMovieUnlock->active());
    EXPECT_TRUE(maker().Doll()->inChildren<HairAcceScript>());
    // One tap has to do all of it: the hat is on the doll, its lock is gone from the list and its
    // mark is set, with no film page in between.
    EXPECT_FALSE(page("Paper/Wear/Hats/Content/3/Lock")->active());
    EXPECT_TRUE(page("Paper/Wear/Hats/Content/3/Chosen")->active());

    tap("Tabs/Ears");
    tap("Paper/Wear/Ears/Content/1");
    EXPECT_TRUE(maker().Doll()->inChildren<EarsScript>()) << "these are for everybody";
}

TEST_F(MakerScene, OutfitsLeaveNoRoomForSomeThingsAndSayWhatTheyCanDo) {
    // Joins the names of the notes that are switched on, with a space after each. That is why the
    // expected texts below end in a space.
    auto shownNotes = [&] {
        std::string notes;
        for (auto& note : World::find("CanvasMaker")->find("Abilities")->children())
            if (note->activeSelf()) notes += note->name() + " ";
        return notes;
    };
    // Each row names an outfit by a piece of its name, a part, whether that part can be worn with
    // it, and the notes that are shown. With "Keikan", for example, no hat can be chosen and the
    // one note is PistolUp.
    struct { const char* outfit; EditType part; bool room; const char* notes; } cases[] = {
        {"Sentai", EditType::Glasses, false, "AttackPower "}, {"Sentai", EditType::Hair, false, "AttackPower "}, {"Sentai", EditType::Wings, true, "AttackPower "},
        {"_Devil", EditType::Tail, false, ""},                {"_Angel", EditType::Wings, false, ""},            {"_Angel", EditType::Mask, true, ""},
        {"Alice", EditType::Glasses, true, "ChangeSize Alice "}, {"BabyBody1(", EditType::Mask, true, "Invincible "}, {"Keikan", EditType::HairAcce, false, "PistolUp "}};
    for (auto& [outfit, part, room, notes] : cases) {
        maker().ChangeClothing(LookData::GetClothNum_FromClothName(1, outfit));
        EXPECT_EQ(maker().CanChange(part, false), room) << outfit << " " << enumName(part);
        // The notes are read after the clothes have been selected, since the check before it asked
        // about another part.
        maker().SelectPart(EditType::Cloth);
        EXPECT_EQ(shownNotes(), notes) << outfit;
    }
}

TEST_F(MakerScene, AnOutfitsOwnHatTakesThePlaceOfTheChosenOneWhichCanBePutOnAgain) {
    maker().ChangeHairAcce(19);
    ASSERT_TRUE(maker().Doll()->inChildren<HairAcceScript>());
    // Colours hat 19, so that there is a choice which must not pass on to hat 1. The value -1
    // stands for no chosen colour.
    maker().ChangeColor(14);
    maker().ChangeHairAcce(1);
    EXPECT_EQ(*LookData::ChosenColor(1, EditType::HairAcce, 0), -1) << "the next hat comes in its own colour";
    maker().ChangeClothing(LookData::GetClothNum_FromClothName(1, "Keikan"));
    EXPECT_EQ(LookData::HairAcceNum[1], 0);
    // With true, hidden things are found as well: the hat has to be gone and not just switched
    // off.
    EXPECT_FALSE(maker().Doll()->inChildren<HairAcceScript>(true));
    // Going back to outfit 0 is not expected to bring the hat back by itself; it is chosen once
    // more.
    maker().ChangeClothing(0);
    maker().ChangeHairAcce(19);
    EXPECT_TRUE(maker().Doll()->inChildren<HairAcceScript>());
}

TEST_F(MakerScene, AnOutfitFromFarAwayIsWornOnceItIsThereUnlessSomethingElseWasChosen) {
    // Being constexpr, these can be named in the lambdas without a capture below, which have to
    // turn into plain function pointers.
    constexpr int far = 8, other = 1;
    auto& outfit = (*LookData::ClothStr(1))[far];
    // The pyjamas are no longer sewn here: they come ready made, but for a hood that has to be fetched.
    auto& sewn = const_cast<tailor::Tables&>(tailor::Tables::read()).outfits;
    // Takes the outfit out of the table that the whole program reads, so that the file written
    // next supplies it. The last line of the test puts it back; without that, whatever runs later
    // in the same process would miss it.
    auto  pattern = sewn.extract(outfit);
    auto  file = (files::folder() / "far.json").string();
    std::ofstream(file) << R"({")" << outfit << R"(": {"template": "Cast/8/CharaPlayerGirl/vovuziItokoBody(Player",
        "children": [{"name": "Hood", "components": ["Shape", {"DownloadMeshScript": {"meshAssetName": "Ears/ElfEars"}}]}]}})";
    Resources::addFile(file);
    bool online = true;
    // The lambda refers to the local variable, so setting online further down changes at once what
    // the game is told.
    device().online = [&] { return online; };
    // This is the piece in the resource itself and not on a doll. What is changed here is met by
    // the next ChangeClothing.
    auto part = Resources::object(outfit)->inChildren<DownloadMeshScript>(true);
    ASSERT_TRUE(part);
    // Makes the hood unfetched again. Key, flag and mesh are reset together, for with a mesh still
    // in place there would be nothing to wait for.
    auto awayAgain = [&](const char* key) {
        part->meshAssetName = key;
        part->hasMesh = false;
        part->meshRenderer->mesh = {};
    };

    maker().ChangeClothing(far);
    // The number changes when the hood has arrived and not when the outfit is chosen; until then
    // it stays 0.
    EXPECT_EQ(LookData::ClothNum[1], 0) << "she keeps her own on so long";
    world.frames(5);
    EXPECT_EQ(LookData::ClothNum[1], far);
    auto hood = maker().Doll()->inChildren<DownloadMeshScript>();
    ASSERT_TRUE(hood);
    EXPECT_TRUE(hood->object()->get<Shape>()->mesh);
    // The doll in its fetched outfit still has to take a change of hair.
    maker().ChangeHair(1);
    EXPECT_EQ(maker().Doll()->inChildren<HairScript>()->Num, 1);

    // What happens while the hood is on its way. If outfit 1 is chosen meanwhile, the girl ends
    // with 1; if the character is switched, both end with 0. In neither case may the late outfit
    // be put on.
    struct { void (*meanwhile)(Maker&); int girls, boys; } cases[] = {
        {[](Maker& it) { it.ChangeClothing(other); }, other, 0}, {[](Maker& it) { it.ChangeGender(); }, 0, 0}};
    for (auto& [meanwhile, girls, boys] : cases) {
        maker().ChangeClothing(0);
        awayAgain("Ears/ElfEars");
        maker().ChangeClothing(far);
        meanwhile(maker());
        world.frames(5);
        EXPECT_EQ(LookData::ClothNum[1], girls);
        EXPECT_EQ(LookData::ClothNum[0], boys);
    }
    // The last case left the boy on show, and the outfit belongs to the girl's list.
    maker().ChangeGender();
    auto dialog = CanvasSerihuLongManager::Instance;
    for (bool network : {false, true}) {
        online = network;
        awayAgain("Nowhere/Hood");
        maker().ChangeClothing(far);
        // Offline the message comes between 1.5 and 2.5 seconds after the choice, with a network
        // between 5.5 and 6.5. Both ends are checked, so it may come neither too early nor too
        // late.
        world.run(network ? 5.5f : 1.5f);
        EXPECT_FALSE(dialog->object()->active());
        world.run(1);
        ASSERT_TRUE(dialog->object()->active());
        EXPECT_EQ(dialog->Sname->text, Localize::FindMessage(network ? "Time out" : "Offline : Can't connect"));
        EXPECT_NE(LookData::ClothNum[1], far);
        // Hidden again, or the second round would find it open before its time.
        dialog->object()->setActive(false);
    }
    sewn.insert(std::move(pattern));
}

TEST_F(MakerScene, ATypedNameWaitsForTheGameThatItIsFor) {
    maker().SetName("Mio");
    // Save(1) runs only if Save(0) succeeded. Both are needed, since ReadCostumes is called for
    // both characters at once.
    ASSERT_TRUE(maker().Save(0) && maker().Save(1));
    // Overwrites the girl's name in memory, so that the Mio expected in the field has to come from
    // what was saved.
    SettingManager::Cname[0][1] = "Zuru Vovuzi";       // another day
    SettingManager::CnameChange[0][1] = false;
    LookData::ReadCostumes();
    maker().RefreshNameInput();
    EXPECT_EQ(page("Paper/Name")->get<TextField>()->text, "Mio");
    EXPECT_FALSE(SettingManager::CnameChange[0][0]) << "he kept his";
}

TEST_F(MakerScene, WhatIsWornBehindIsChosenFromBehind) {
    auto behind = [&] {
        // The doll turns over some time, so it gets two seconds to arrive.
        world.run(2);
        // Anything less than 60 degrees from 180 counts as behind: 150 does, 0 does not.
        return std::abs(turnBetween(maker().Doll()->localAngles().y, 180)) < 60;
    };
    // The order covers staying behind, turning to the front and turning back again. Tails comes
    // twice, once from behind and once from the front.
    for (auto [tab, back] : {std::pair("Wings", true), {"Tails", true}, {"Hats", false}, {"Tails", true}, {"Outfits", false}}) {
        tap(std::string("Tabs/") + tab);
        EXPECT_EQ(behind(), back) << tab;
        // An unmarked tab has the empty colour, and exactly the tapped one may differ from it.
        for (auto& other : page("Tabs")->children()) EXPECT_EQ(other->get<Image>()->colour != Colour{}, other->name() == tab) << other->name() << " is marked as " << tab << " is";
    }
}

TEST_F(MakerScene, ThumbsTurnTheDollOnTheirSideOnly) {
    // Drags a finger 20 units to the right in five steps, a frame for each, and returns by how
    // many degrees the doll turned, with its sign.
    auto turnBy = [&](float from) {
        float before = maker().Doll()->angles().y;
        Touches::begin(1, {from, 300});
        world.frames(1);
        for (int i = 1; i <= 5; i++) {
            Touches::move(1, {from + 4.f * static_cast<float>(i), 300});
            world.frames(1);
        }
        Touches::end(1);
        world.frames(1);
        return turnBetween(before, maker().Doll()->angles().y);
    };
    float width = static_cast<float>(Screen::width());
    // A drag that begins at a fifth of the width turns the doll; the same drag from two fifths
    // must leave it still.
    EXPECT_LT(turnBy(width * .2f), -15);
    // Gives the doll time to come to rest, so that the next measurement starts from a standstill.
    world.run(2);
    EXPECT_EQ(turnBy(width * .4f), 0);
    maker().TurnRound(true);                           // a page shows it from behind: the thumb has the last word
    // A tenth of a second leaves the turn under way, and the thumb breaks into it. Had that turn
    // gone on, the doll would end near 150 degrees.
    world.run(.1f);
    turnBy(width * .2f);
    world.run(2);
    EXPECT_GT(std::abs(turnBetween(maker().Doll()->localAngles().y, 150)), 40) << "it turns its back all the same";
}

// Twenty minutes of a player who taps on anything, and then walks into the town.
TEST_F(MakerScene, WhateverIsTappedIsWhatIsSavedLoadedAndBuilt) {
    auto& settings = *SettingManager::Instance;
    // Gathers the choices of both characters from LookData and the settings, so that one
    // comparison covers them all after loading.
    auto  choices = [&] {
        return std::tuple(LookData::ClothNum, LookData::FaceNum, LookData::HairNum, LookData::HairColor, LookData::GlassesNum, LookData::HairAcceNum, LookData::EyeColorNum, LookData::MaskNum,
                          LookData::WingsNum, LookData::TailNum, LookData::EarsNum, LookData::ClothMateColorBoy, LookData::ClothMateColorGirl, LookData::MateUVOffsetNum, settings.PlayerGlassesC,
                          settings.PlayerHairAcceC, settings.PlayerHairAcceC2, settings.PlayerMaskC, settings.PlayerWingsC, settings.PlayerTailC, settings.PlayerEarsC);
    };
    // The upper end of Chance::range is left out, as its use for an index shows: a table of 9
    // gives 0 to 8.
    auto pick = [](const LookTable& table) { return Chance::range(0, table.size()); };
    // Lets a second pass and releases what is unused first, so that only what is really held gets
    // counted.
    auto bytes = [&] {
        world.run(1);
        Resources::releaseUnused();
        return bytesInUse();
    };
    constexpr int taps = 20 * 60, warm = taps / 2;     // one a second; by then all lists and tables have been read
    size_t objects = 0, held = 0;
    for (int tap = 0; tap < taps; tap++) {
        auto& it = maker();
        // Gives 0 to 12. Eleven and below have their own case, and 12 falls to the default, which
        // colours the first or second material.
        int   kind = Chance::range(0, 13);
        switch (kind) {
        case 0: it.ChangeClothing(pick(*LookData::ClothStr(it.CharaNum))); break;
        case 1: it.ChangeHair(pick(LookData::HairResStrs[static_cast<size_t>(it.CharaNum)])); break;
        case 2: it.ChangeFace(-1); break;
        // The current outfit may leave no room for a part, so the maker is asked first, as for the
        // other things worn over an outfit.
        case 3: if (it.CanChange(EditType::HairAcce, true)) it.ChangeHairAcce(pick(LookData::HairAcceStr)); break;
        case 4: if (it.CanChange(EditType::Glasses, true)) it.ChangeGlasses(pick(LookData::GlassesResStrs)); break;
        case 5: if (it.CanChange(EditType::Mask, true)) it.ChangeMask(pick(LookData::MaskResStrs)); break;
        case 6: if (it.CanChange(EditType::Wings, true)) it.ChangeWings(pick(LookData::WingsResStrs)); break;
        case 7: if (it.CanChange(EditType::Tail, true)) it.ChangeTail(pick(LookData::TailResStrs)); break;
        case 8: it.ChangeEyeMate(Chance::range(1, 11)); break;
        case 9: it.ChangeMaterialUVOffset(); break;
        // Switching is kept rare, one in 52 taps or about 23 times in 1200, so that long runs of
        // choices pile up on one character.
        case 10: if (Chance::range(0, 4) == 0) it.ChangeGender(); break;
        case 11: if (it.CanChange(EditType::Ears, true)) it.ChangeEars(pick(LookData::EarsResStrs)); break;
        default: it.ChangeEditingMaterial(Chance::range(0, 2)); it.ChangeColor(Chance::range(1, 106));
        }
        world.frames(1);
        auto doll = it.Doll();
        // Checked after a frame has passed, when whatever was replaced must be gone.
        ASSERT_LE(doll->allInChildren<HairAcceScript>(true).size(), 1u) << tap;
        ASSERT_LE(doll->allInChildren<HairScript>(true).size(), 1u) << tap;   // none looks out from under a surgeon's cap
        if (tap != warm) continue;
        // Measured once, after tap 600. The 599 taps that follow may add less than two million
        // bytes and fewer than 100 objects.
        held = bytes();
        objects = World::objectCount();
    }
    EXPECT_LT(bytes(), held + 2'000'000);
    EXPECT_LT(World::objectCount(), objects + 100) << "nothing is left over";
    EXPECT_EQ(world.logged().find("Error"), std::string::npos);

    const auto made = choices();
    std::map<std::string, std::vector<uint32_t>> dolls[2];
    for (int i : {0, 1}) {
        // Stored under the character's own number, because the random taps may have ended on
        // either. Two switches fill both places.
        dolls[maker().CharaNum] = seen(maker().Doll());
        maker().ChangeGender();
        (void)i;
    }
    ASSERT_TRUE(maker().Save(0) && maker().Save(1));
    LookData::ReadCostumes();
    EXPECT_EQ(choices(), made);
    maker().MakeTPC_Ready();
    for (int chara : {0, 1}) {
        auto body = seen(CharaMakeTPCManager::Instance->Characters[static_cast<size_t>(chara)]);
        // A part that is missing from the built body gives an empty list here and so fails the
        // comparison.
        for (auto& [part, colours] : dolls[chara]) EXPECT_EQ(body[part], colours) << part;
    }
}
