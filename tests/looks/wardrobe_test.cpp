/*
 * Checks changing clothes at the wardrobe's page, in a zone that people walk through, and for a
 * friend who is helped. Changing puts a girl in the player's place and keeps the page; tests use
 * its buttons through tap() and open(), or call Show() and Press() directly. Results are read from
 * PersonLooks and from LookData::ClothNum, which keeps the player's choice by body number.
 * Show(true) is for the player, Show(false) for whomever GiveChara names.
 */
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/character_base_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/wardrobe_zones.hpp"
#include "npc/character_ai.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "player/camera_controller.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "tests/people/walker.hpp"
#include "tests/town/player_half.hpp"
#include "town/town_camera.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"

namespace {
/// The girl that players are, with the wardrobe's page.
struct Changing : PlayerHalf {
    Ref<ChangeClothCanvasManager> wardrobe;

    // The status, the list of characters and the number are set along with the new body, as they
    // would otherwise still tell of the destroyed one. Place 0 of the list is empty and the girl
    // is at 1, so m_CharaNum 1 stands for her and her outfit is kept in ClothNum[1].
    Changing() {
        town.add<SettingManager>();
        LookData::LoadUnLock();
        TownPlayer::now().m_Character->destroy();
        TownPlayer::now().m_Character = copy(Resources::object("Cast/8"));
        TownPlayer::now().m_Character->setName("vovuziItokoBody(Player");
        TownPlayer::now().m_Character->setTag("Player");
        TownPlayer::now().m_CharacterStatus = TownPlayer::now().m_Character->get<CharacterStatus>();
        TownPlayer::now().ChangeCharacter = {{}, TownPlayer::now().m_Character};
        TownPlayer::now().m_CharaNum = 1;
        wardrobe = copy(Resources::object("Interface/Wardrobe"))->get<ChangeClothCanvasManager>();
        town.frames(2);
    }
    // Waits first, since the page ignores a tap that comes too soon after it opened or after the
    // last tap. Buttons are named by their number, which several lists can share, so the click
    // goes to the list that is active.
    void tap(int number) {
        town.run(1.1f);
        for (auto& list : wardrobe->object()->find("Page/Paper/Rows")->children())
            if (list->active()) list->find("Content/" + std::to_string(number))->get<Button>()->click();
        town.frames(3);
    }
    void open(const char* tab) {
        wardrobe->object()->find(std::string("Page/Tabs/") + tab)->get<Toggle>()->set(true);
        town.frames(1);
    }
};
}

TEST(Wardrobe, InFrontOfItThePlayerChangesAndLeavingClosesIt) {
    Changing girl;
    auto& player = TownPlayer::now();
    copy(Resources::object("Obj/Closet1"), Vec3{0, 0, 40}, Quat{});
    player.m_Character->setPosition({0, 0, 40.9f});
    girl.town.ground();
    girl.town.run(.2f);
    auto mayChange = [] { return std::ranges::any_of(TownPrompts::now().Offers(), [](auto& one) { return one.deed == ActionDeed::ChangeCloth && one.guest == TownPlayer::now().m_Character; }); };
    ASSERT_TRUE(mayChange());
    World::first<ChangeClothTrigger>()->LayOut();
    EXPECT_TRUE(TownOutfits::now().ClothObjFileName.empty()) << "the player chooses";
    girl.wardrobe->Show(true);
    ASSERT_TRUE(girl.wardrobe->active());
    auto look = [&] { return player.m_Character->get<PersonLooks>()->wanted(); };
    girl.tap(8);
    EXPECT_EQ(look().outfit, "CharaPlayerGirl/MobGirl_Pajama01(Player");
    EXPECT_EQ(LookData::ClothNum[1], 8) << "these are hers now";
    EXPECT_TRUE(girl.wardrobe->active());
    girl.open("Hair");
    girl.tap(1);
    EXPECT_EQ(look().hair, "Girl_Hair_Fumitsu_hnum1");
    girl.open("Masks");
    girl.tap(1);
    EXPECT_TRUE(player.m_Character->inChildren<MaskScript>());
    // Expects that of the buttons under Take off the one named here shows and the others are
    // hidden, then clicks it.
    auto takeOff = [&](const char* what) {
        for (auto& button : girl.wardrobe->object()->find("Page/Paper/Take off")->children()) EXPECT_EQ(button->active(), button->name() == what) << button->name();
        girl.wardrobe->object()->find("Page/Paper/Take off")->find(what)->get<Button>()->click();
    };
    takeOff("Face mask");
    girl.town.frames(2);
    EXPECT_FALSE(player.m_Character->inChildren<MaskScript>(true));
    girl.open("Hats");
    // Hat 2 is unlocked and hat 3 stays as it was, so the same kind of tap puts on the one and
    // does nothing for the other.
    SettingManager::LockHairAcce[2] = false;
    auto& settings = *SettingManager::Instance;
    // Some number other than -1 has to stand here beforehand, or the checks after the tap would
    // pass without any reset.
    settings.PlayerHairAcceC[1] = settings.PlayerHairAcceC2[1] = 23;           // of the hat that she had on before
    girl.tap(2);
    EXPECT_TRUE(player.m_Character->inChildren<HairAcceScript>());
    EXPECT_EQ(settings.PlayerHairAcceC[1], -1);
    EXPECT_EQ(settings.PlayerHairAcceC2[1], -1) << "the new one comes in its own";
    takeOff("Hat off");
    girl.town.frames(2);
    girl.tap(3);
    EXPECT_FALSE(player.m_Character->inChildren<HairAcceScript>(true)) << "it is still locked";
    for (int i = 0; i < 10; i++) {                     // she walks away
        player.m_Character->get<Body>()->setVelocity({0, 0, 4});
        girl.town.run(.1f);
    }
    EXPECT_FALSE(girl.wardrobe->active());
    EXPECT_FALSE(mayChange());
}

TEST(Wardrobe, WhoeverChangesIsSeenFromTheFrontLeftOfThePage) {
    Changing girl;
    girl.town.ground();
    block({0, 2, 1}, {10, 4, .3f});                    // the wardrobe's wall, which she looks at
    auto camera = TownCamera::now().m_CameraController = copy(Resources::object("Camera/Player"))->get<CameraController>();
    camera->SetCharacter(TownPlayer::now().m_Character);
    girl.town.run(.5f);
    girl.wardrobe->Show(true);
    // 0 looks at the page as it opened, without a tap; 1 and 8 look again after a change, and the
    // body is fetched anew each time in case another object has taken its place.
    for (int outfit : {0, 1, 8}) {
        if (outfit) girl.tap(outfit);
        girl.town.run(1);
        auto& body = *TownPlayer::now().m_Character;
        auto  lens = camera->object()->get<Camera>();
        Vec3  way = flat(camera->object()->position() - body.position()), face = lens->toScreen(body.position() + Up * 1.3f);
        // Above .6 the camera stands within about 53 degrees of the way that she faces.
        EXPECT_GT(dot(normalised(way), body.rotation() * Vec3{0, 0, 1}), .6f) << outfit;
        EXPECT_GT(length(way), 1.5f) << outfit;
        // A quarter of the width, give or take .08 of it: on a screen 1000 wide, x lies between
        // 170 and 330.
        EXPECT_NEAR(face.x, lens->size().x * .25f, lens->size().x * .08f) << outfit;
    }
    girl.wardrobe->object()->setActive(false);
    girl.town.run(1);
    EXPECT_NEAR(camera->Aside, 0, 0);
    auto& body = *TownPlayer::now().m_Character;
    // Her heading and the camera are set back, so that what the first opening left behind cannot
    // make the second check pass.
    body.setAngles({});
    camera->ImmediatePosition();
    girl.wardrobe->Show(true);
    girl.town.run(1);
    EXPECT_GT(dot(normalised(flat(camera->object()->position() - body.position())), body.forward()), .6f) << "and so the next time";
}

// The first Press() comes right after Show() and is ignored. After 1.1 seconds Press(1) counts,
// and Press(8) directly behind it is too early again, so ClothNum[1] goes from 0 to 1 and stays
// there.
TEST(Wardrobe, ATapThatOpensItOrComesTwiceChangesNothing) {
    Changing girl;
    girl.wardrobe->Show(true);
    girl.wardrobe->Press(1);
    EXPECT_EQ(LookData::ClothNum[1], 0);
    girl.town.run(1.1f);
    girl.wardrobe->Press(1);
    girl.wardrobe->Press(8);
    girl.town.frames(3);
    EXPECT_EQ(LookData::ClothNum[1], 1);
}

TEST(Wardrobe, ListsWhatEachBodyCanWear) {
    Changing girl;
    struct { int body; EditType list; const char* first; size_t least; } cases[] = {
        {0, EditType::Cloth, "0", 70}, {2, EditType::Cloth, "0", 20}, {2, EditType::Hair, "0", 20}, {3, EditType::Hair, "0", 30}, {1, EditType::Mask, "0", 19}};
    for (auto& [body, list, first, least] : cases) {
        TownPlayer::now().m_CharaNum = body;
        girl.wardrobe->Cate = list;
        girl.wardrobe->Show(true);
        for (auto& shown : girl.wardrobe->object()->find("Page/Paper/Rows")->children())
            if (shown->activeSelf()) { EXPECT_GE(shown->find("Content")->children().size(), least) << body << enumName(list); }
    }
    // Show(false) needs a GiveChara, and this test has named none, so the page has to stay closed.
    TownPlayer::now().m_CharaNum = 1;
    girl.wardrobe->object()->setActive(false);
    girl.wardrobe->Show(false);
    EXPECT_FALSE(girl.wardrobe->active()) << "nobody is there to be dressed";
}

// ON turns over with each walker: it is false, true and false after three entries. The player
// comes while it is false, when one more walker would make it true, so a player who was counted
// would show.
TEST(Wardrobe, AZoneChangesEverySecondWhoWalksThrough) {
    TestWorld town;
    auto      zone = town.add<ChangeClothMobTrigger>();
    auto      walker = copy(Resources::object("Cast/12"));
    town.frames(2);
    auto collider = walker->get<CapsuleCollider>();
    Contact contact{{}, collider, walker, {}, {}, {}};
    for (bool armed : {false, true, false}) {
        zone->onTriggerEnter(contact);
        EXPECT_EQ(zone->ON, armed);
    }
    walker->setTag("Player");
    zone->onTriggerEnter(contact);
    EXPECT_FALSE(zone->ON) << "players choose for themselves";
}

TEST(Wardrobe, AFriendIsHelpedIntoOtherClothesAndOutOfThemAgain) {
    Changing girl;
    girl.town.add<CharacterBaseManager>();
    auto friendly = copy(Resources::object("Cast/12"));
    friendly->setName("Mio");                          // not made for a change of clothes
    friendly->setPosition({1, 0, 1});
    girl.town.frames(3);
    // Finds the friend by the outfit wanted, among those with a CharacterAI, because a change may
    // put a new object in the old one's place. Null when nobody wears it.
    auto wears = [](const std::string& outfit) {
        for (auto& mind : World::all<CharacterAI>())
            if (auto looks = mind->object()->get<PersonLooks>(); looks && looks->wanted().outfit == outfit) return mind->object();
        return static_cast<Object*>(nullptr);
    };
    std::string own = friendly->get<PersonLooks>()->look.outfit;
    TownPlayer::now().m_CharacterStatus->GiveChara = friendly;
    girl.wardrobe->Show(false);
    ASSERT_TRUE(girl.wardrobe->active());
    EXPECT_TRUE(girl.wardrobe->ResetButton->active());
    // No wait is needed here: a press right after Show(false) counts, unlike one right after
    // Show(true).
    girl.wardrobe->Press(1);
    girl.town.frames(3);
    EXPECT_FALSE(girl.wardrobe->active()) << "one thing at a time";
    Ref<Object> dressed = wears(CharacterBaseManager::OutfitPath(CharacterBaseManager::ClothTypeMobGirl[1], 1));
    ASSERT_TRUE(dressed);
    EXPECT_FALSE(wears(own));

    TownPlayer::now().m_CharacterStatus->GiveChara = dressed;
    girl.wardrobe->Show(false);
    girl.wardrobe->Undress();
    girl.town.frames(3);
    EXPECT_TRUE(wears(own));
}
