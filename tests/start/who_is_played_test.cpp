// One wakes as whom one made or played last, where the player wakes.
#include "looks/chara_make_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/navigation.hpp"
#include "player/camera_controller.hpp"
#include "platform/ui/touch_controls.hpp"
#include "save/setting_manager.hpp"
#include "tests/save/played_game.hpp"
#include "town/town_hours.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"

// Follows the played character through a new game and a loaded one: first the one who was made,
// then the one switched to before saving. Both have to wake at the same spot.
TEST(WhoIsPlayed, IsWhomOneMadeAndThenWhomOnePlayedLast) {
    constexpr int boy = 0, childGirl = 3;
    PlayedGame game;
    // Checks that the number, the entry in ChangeCharacter, the tag and the camera all mean the
    // same body. W is then held for two seconds and has to carry that body more than 2 away from
    // where it woke, which fails if the keys steer somebody else.
    auto isPlayed = [&](int chara) {
        auto& player = TownPlayer::now();
        auto& body = *player.m_Character;
        EXPECT_EQ(player.m_CharaNum, chara);
        EXPECT_EQ(player.ChangeCharacter[static_cast<size_t>(chara)], player.m_Character);
        EXPECT_EQ(World::findTagged("Player").size(), 1u);
        EXPECT_TRUE(CameraController::Following(body));
        EXPECT_LT(distance(body.position(), {81.7f, 0, -2.4f}), 0.5f);
        game.run(3);
        TouchControls::keyDown("W");
        game.run(2);
        TouchControls::keyUp("W");
        EXPECT_GT(distance(body.position(), {81.7f, 0, -2.4f}), 2) << "and walks where the player wants";
    };
    World::find("CanvasTitle/New")->get<Button>()->click();
    World::find("CanvasJoystick/Page/Paper/Slide")->get<Button>()->click();
    ASSERT_TRUE(game.runUntil([] { return Scenes::isLoaded("CharaMake"); }, 20));
    game.run(1);
    // Has to come before Close, which ends the making; the boy, number 0, is then expected in the
    // town.
    CharaMakeManager::Instance->ChangeGender();
    World::find("CanvasMaker/Page/Paper/Close")->get<Button>()->click();
    ASSERT_TRUE(game.runUntil([] { return Scenes::isLoaded("Hollowmere"); }, 20));
    game.run(0.5f);
    isPlayed(boy);
    TownPlayer::now().ChangeSelectCharacter(childGirl, true);
    game.run(1);
    // The switch to number 3 is saved here, so loading must not fall back on the boy with whom the
    // game began.
    game.saveAndLeave();
    game.enter("Load");
    isPlayed(childGirl);
}

TEST(WhoIsPlayed, HasNoWillOfTheirOwnInAnyClothes) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(20);                                      // all are on their way to school
    auto& player = TownPlayer::now();
    player.ChangeSelectCharacter(0, true);
    town.run(1);
    // Noted after a second to settle. A body that still followed a route of its own would be well
    // over 0.3 from here ten seconds later.
    Vec3 where = player.m_Character->position();
    TownOutfits::now().ClothObjFileName[0] = "CharaPlayerBoy/MobMan_Pajama01(Player";
    TownOutfits::now().ChangeClothPlayer(player.m_Character, false, true, {});
    town.run(10);
    EXPECT_EQ(player.m_Character->name(), "MobMan_Pajama01(Player");
    EXPECT_LT(distance(player.m_Character->position(), where), 0.3f);
}

TEST(WhoIsPlayed, LooksAtPeopleNearbyIfThePlayerWantsThatAndIsNotRunInto) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(1);
    town.add<SettingManager>()->LookAtNearCharacter = true;
    auto& player = TownPlayer::now();
    auto  somebody = World::find("People")->findBelow("Haruto Kuwabara");
    // Number 1 comes twice, so the third round takes up a body that was played before and then
    // left.
    for (int chara : {1, 3, 1}) {                      // who has been left far away is fetched back, too
        player.ChangeSelectCharacter(chara, true);
        town.run(1);
        auto& body = *player.m_Character;
        put(*somebody, body.position() + body.forward() * 2);
        town.run(.5f);
        EXPECT_TRUE(body.get<LookAtIK>()->enabled()) << chara;
        EXPECT_EQ(body.get<LookAtIK>()->target, somebody->get<CharacterStatus>()->Headtrm) << chara;
        EXPECT_TRUE(body.get<NavObstacle>()->enabled()) << chara;
        // Both are sent far apart and five seconds pass, so that the next round has to find
        // somebody to look at anew. The body stays behind at {60, 0, 150}, from where the third
        // round fetches number 1.
        put(*somebody, {70, 0, 30});
        body.get<RigidbodyCharacterController>()->SetPosition({60, 0, 150});
        town.run(5);
    }
}

TEST(WhoIsPlayed, FindsTheStepsWithTheirFeetAlsoAfterClass) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(1);
    // 9.2 * 3600 = 33,120 seconds, which is 9:12.
    TownHours::now().GameTime = 9.2f * 3600;
    auto& player = TownPlayer::now();
    player.ChangeSelectCharacter(0, true);
    ASSERT_TRUE(town.runUntil([&] { return player.ChangeCharacter[1]->get<Sit>()->IsActive(); }, 90));     // she goes to class without the player
    player.ChangeSelectCharacter(1, true);
    town.run(1);
    // She was taken over while she sat in class, so she has to stand up first. Her feet must then
    // look for the ground again, although sitting down was not the player's doing.
    player.m_Sit->StopAbility(true);
    town.run(1);
    EXPECT_TRUE(player.m_Character->get<CharacterIK>()->enabled());
}
