/*
 * Checks that a change of the played body or its outfit leaves the town with one steerable player
 * and nothing half done. The tests fill fields of TownPlayer and TownOutfits by hand, call
 * ChangeSelectCharacter or ChangeClothPlayer, and compare the body, its slot number, its tag and
 * its handler afterwards. A change of clothes is given one frame before its result is read. Two
 * tests stand apart: one counts doors in the list of moving ones, the other looks at the marks
 * above the player's own seat.
 */
#include "people/abilities/fly.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/log.hpp"
#include "platform/navigation.hpp"
#include "platform/resources.hpp"
#include "player/controller_handler.hpp"
#include "tests/town/player_half.hpp"
#include "town/town_doors.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "zones/door_open.hpp"

TEST(ChangingBodies, NobodyIsLostToAnEmptySlot) {
    PlayerHalf play;
    auto& player = TownPlayer::now();
    auto girl = player.m_Character;
    player.ChangeCharacter = {{}, girl, {}};
    // Slots 0 and 2 hold empty references, 3 is one past the end of the list and -1 lies before
    // it. Each must leave both the body and the slot number as they were, since a number without
    // its body would mislead whoever looks up the player by slot.
    for (int slot : {0, 2, 3, -1}) {
        player.ChangeSelectCharacter(slot, true);
        EXPECT_EQ(player.m_Character, girl) << slot;
        EXPECT_EQ(player.m_CharaNum, 1) << slot;
    }
}

TEST(ChangingBodies, TheOtherOneIsSteeredFromThenOn) {
    PlayerHalf play;
    auto& player = TownPlayer::now();
    auto girl = player.m_Character, boy = PlayerHalf::body("Boku_Body");
    girl->setTag("Player");
    girl->add<ControllerHandler>();
    // He starts hidden and, unlike the girl, gets no handler in this test. The change has to show
    // him, and the handler read from him below must exist by then.
    boy->setActive(false);
    player.ChangeCharacter = {boy, girl};
    player.ChangeSelectCharacter(0, true);
    EXPECT_EQ(player.m_Character, boy);
    EXPECT_EQ(player.GetPlayerNum(), 0);
    EXPECT_EQ(boy->tag(), "Player");
    // The body left behind takes the tag of the townspeople, so a search by tag finds a single
    // "Player".
    EXPECT_EQ(girl->tag(), "Character 1");
    EXPECT_TRUE(boy->active());
    EXPECT_FALSE(girl->get<ControllerHandler>()->enabled());
    EXPECT_TRUE(boy->get<ControllerHandler>()->enabled());
    // 5 is the answer for an object that is in none of the slots; it is no index into
    // ChangeCharacter, which holds two bodies here.
    EXPECT_EQ(player.GetPlayerNum(makeObject("Somebody")), 5);
}

TEST(ChangingBodies, OthersWalkRoundWhomeverOnePlays) {
    TestWorld town("17:30");
    Scenes::load("Hollowmere");
    town.run(3);
    auto& player = TownPlayer::now();
    Vec3  meadow = World::find("Warp_Meadow")->position();
    auto  walker = town.add<NavAgent>("Passer-by", meadow + Right * 5);
    // Going to 0 and back to 1 means that both bodies have been taken up and one has been let go
    // again. The walker is then tested against a body that has been through a change, not one
    // fresh from loading.
    for (int to : {0, 1}) player.ChangeSelectCharacter(to, true);
    player.m_CharacterController->SetPosition(meadow);
    town.run(1);
    // The walker starts 5 to the right of the player and is sent 5 to the left, so the straight
    // way leads right through the player.
    ASSERT_TRUE(walker->setDestination(meadow - Right * 5));
    float nearest = 5;
    EXPECT_TRUE(town.runUntil([&] {
        // Measured inside the condition because that is evaluated again as the town runs; a look
        // at the end would miss the moment of passing. The distance is taken from the meadow,
        // where the player was put and is left standing.
        nearest = std::min(nearest, length(flat(walker->object()->position() - meadow)));
        return walker->object()->position().x < meadow.x - 2;
    }, 15));
    EXPECT_GT(nearest, .4f);
}

TEST(ChangingBodies, WhoIsLeftInTheAirStandsOnTheGroundBelow) {
    PlayerHalf play;
    play.town.ground();
    auto girl = copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"), Vec3{0, 20, 0}, Quat{});
    TownPlayer::now().m_Character = girl;
    TownPlayer::now().ChangeCharacter = {copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"), Vec3{5, 0, 0}, Quat{}), girl};
    play.town.frames(2);
    girl->get<Fly>()->StartAbility();
    play.town.run(0.5f);
    // Shows that she is still high up at the moment of the change, so the landing below is the
    // work of the change.
    EXPECT_GT(girl->position().y, 18);
    TownPlayer::now().ChangeSelectCharacter(0, true);
    // A free fall from 20 takes about two seconds. To stand at 0 after a tenth of a second she
    // must be set down at once, and the second pass, two seconds later, shows that she neither
    // sinks nor takes off again.
    for (float later : {0.1f, 2.f}) {
        play.town.run(later);
        EXPECT_FALSE(girl->get<Fly>()->IsActive());
        EXPECT_NEAR(girl->position().y, 0, 0.05f);
    }
}

TEST(ChangingBodies, EveryDoorMovesOnce) {
    PlayerHalf play;
    std::vector<Ref<DoorOpen>> doors;
    for (int i = 0; i < 25; i++) doors.push_back(play.town.add<DoorOpen>("Door"));
    for (auto& door : doors) TownDoors::now().DoorAnimeObjSet(door);
    TownDoors::now().DoorAnimeObjDestory(doors[3]);
    TownDoors::now().DoorAnimeObjSet(doors[20]);       // again, with a free place before its own
    auto& moving = TownDoors::now().DoorAnimeObj;
    // Door 20 is the telling one: putting it into the place freed by door 3 without looking
    // further along the list would count it twice. Door 3 must be gone, and the other doors must
    // not have been lost when it was removed.
    for (auto& door : doors) EXPECT_EQ(std::count(moving.begin(), moving.end(), door), door == doors[3] ? 0 : 1);
}

TEST(ChangingBodies, AnOutfitThatComesTooLateIsPutOnNobody) {
    PlayerHalf play;
    auto& player = TownPlayer::now();
    auto girl = player.m_Character, boy = PlayerHalf::body("Boku_Body"), outfit = PlayerHalf::body("Outfit");
    player.m_CharaNum = 1;
    // The outfit is waiting for slot 1 when the player moves to slot 0, so the call below arrives
    // for a body that is no longer played.
    TownOutfits::now().NewClothBodies[1] = outfit;
    player.ChangeCharacter = {boy, girl};
    player.ChangeSelectCharacter(0, true);
    TownOutfits::now().ChangeClothPlayer(girl, false, false, outfit);
    play.town.frames(1);
    EXPECT_EQ(player.m_Character, boy);
    // The reference turns false when its object is gone: the late outfit must not be left standing
    // in the town.
    EXPECT_FALSE(outfit);
}

TEST(ChangingBodies, ClothesComeOffByAskingForThemAgainAndNeverChangeWhoWearsThem) {
    PlayerHalf play;
    auto& player = TownPlayer::now();
    player.m_Character = copy(Resources::object("Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"));
    player.m_Character->setName("vovuziItokoBody(Player");
    player.m_CharacterStatus = player.m_Character->get<CharacterStatus>();
    player.ChangeCharacter = {{}, player.m_Character};
    player.m_CharaNum = 1;
    // The same outfit is asked for in both passes. In the first she puts it on; in the second she
    // already wears it, so she gets her first body back. The names are those expected after each
    // pass.
    for (auto name : {"vovuziItokoAlice(Player", "vovuziItokoBody(Player"}) {
        TownOutfits::now().ClothObjFileName[1] = "CharaPlayerGirl/vovuziItokoAlice(Player";
        TownOutfits::now().ChangeClothPlayer(player.m_Character, false, false, {});
        play.town.frames(1);
        EXPECT_EQ(player.m_Character->name(), name);
        // The status is read through the player's own reference, which has to follow to the new
        // body. The outfit's path names no cast member, so the 8 must be carried over from the
        // body she wore before.
        EXPECT_EQ(player.m_CharacterStatus->ID, 8);
        // The slot has to hold the new body too, or the next change of character would reach for
        // the one that was replaced.
        EXPECT_EQ(player.ChangeCharacter[1], player.m_Character);
    }
}

TEST(ChangingBodies, WhatIsNoOutfitOfTheirsIsRefusedEachTime) {
    PlayerHalf play;
    auto girl = TownPlayer::now().m_Character;
    // This source claims to have whatever path contains "..", so the third case can't be refused
    // merely because nothing was found there.
    Resources::addSource(99, [](const std::string& path, Object&) { return path.find("..") != path.npos; });
    struct { int slot; const char* asked; } cases[] = {
        {1, "CharaPlayerGirl/Nothing"}, {1, "Cast/8"}, {1, "CharaPlayerGirl/../Secret"}, {4, "CharaPlayerGirl/vovuziItokoAlice(Player"}, {5, ""}};
    int refused = 0;
    for (auto [slot, asked] : cases) {
        TownPlayer::now().m_CharaNum = slot;
        // A new list for each case keeps the request of the case before from lingering in another
        // slot. Six entries make slot 5 the last valid index.
        TownOutfits::now().ClothObjFileName = List<std::string>(6);
        TownOutfits::now().ClothObjFileName[slot] = asked;
        TownOutfits::now().ChangeClothPlayer(girl, false, true, {});
        play.town.frames(1);
        EXPECT_EQ(TownPlayer::now().m_Character, girl) << asked;
        // The log is counted over the whole test, so the expected number grows by one per case: a
        // silent refusal fails here, and so does one that is logged twice.
        EXPECT_EQ(timesLogged("ErrorChangeClothPlayer"), ++refused) << asked;
    }
}

// An ability that fails while it is being stopped, to interrupt a change of clothes halfway.
struct StuckInTheAir : Fly {
    void AbilityStopped() override {
        // Cleared before the throw, as nothing after it would run and the ability would stay
        // active.
        m_Active = false;
        throw std::runtime_error("stuck");
    }
};
static const Register<StuckInTheAir, Fly> stuckInTheAir("StuckInTheAir");

TEST(ChangingBodies, WhoCannotChangeStaysAsSheIs) {
    PlayerHalf play;
    auto girl = TownPlayer::now().m_Character;
    // Set by hand, so that there is something to stop without a real take-off.
    girl->add<StuckInTheAir>()->m_Active = true;
    TownPlayer::now().m_CharaNum = 1;
    TownOutfits::now().ClothObjFileName[1] = "CharaPlayerGirl/vovuziItokoAlice(Player";
    TownOutfits::now().ChangeClothPlayer(girl, false, true, {});
    play.town.frames(1);
    EXPECT_EQ(TownPlayer::now().m_Character, girl);
    EXPECT_TRUE(girl && girl->active());
    // A second status would mean that the new body was left in the world beside the old one.
    EXPECT_EQ(World::all<CharacterStatus>().size(), 1u);
    EXPECT_EQ(TownOutfits::now().m_CharacterFileName[1].find("Alice"), std::string::npos);
    // The error must have been met, or the test would prove nothing, and it must have ended in the
    // log instead of leaving the frame.
    EXPECT_EQ(timesLogged("stuck"), 1);
}

TEST(OwnDesk, IsMarkedWhileItsOwnerLooksForIt) {
    PlayerHalf play;
    auto desk = makeObject("Desk")->add<SitObject>();
    desk->object()->setPosition({5, 4, 0});
    TownPlayer::now().m_CharacterStatus->MySeat = desk;
    for (auto& mark : TownPlayer::now().CanvasMark_MySeat) mark = makeObject("Mark");
    struct { Vec3 player; bool sits; int slot; bool boys, girls; } cases[] = {
        {{0, 4, 0}, false, 1, false, true},
        {{0, 4, 0}, false, 0, true, false},
        {{5, 4, 0}, true, 1, false, false},
        {{0, 4, 0}, true, 1, false, true},             // on somebody else's chair
        {{0, 0, 0}, false, 1, false, false},           // on the floor below
        {{40, 4, 0}, false, 1, false, false},
    };
    // The first mark belongs to slot 0 and the second to slot 1, and at most one is shown. With
    // the seat at (5, 4, 0), a player 5 away on the same height sees it, while one 35 away
    // doesn't. Nor does one who is 4 lower, though that is only about 6.4 away in a straight line.
    // Sitting hides the mark only at the seat itself.
    for (auto& [player, sits, slot, boys, girls] : cases) {
        TownPlayer::now().cPos = player;
        TownPlayer::now().isCharacterSat = sits;
        TownPlayer::now().m_CharaNum = slot;
        TownPlayer::now().MarkOwnSeat();
        EXPECT_EQ(TownPlayer::now().CanvasMark_MySeat[0]->activeSelf(), boys) << player.x << player.y << sits << slot;
        EXPECT_EQ(TownPlayer::now().CanvasMark_MySeat[1]->activeSelf(), girls) << player.x << player.y << sits << slot;
    }
}
