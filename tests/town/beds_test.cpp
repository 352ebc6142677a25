// A bed is for one, as a player finds out who tries all day.
#include "npc/character_ai.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/lying.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/test_world.hpp"
#include "town/town_clock.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"

namespace {
// Loads the town at ten in the morning and lets it settle for twelve seconds before the player is
// looked up. The tests go on with that same body.
struct TiredVisitor : TestWorld {
    Ref<Object> player;

    TiredVisitor() : TestWorld("10:00") {
        Scenes::load("Hollowmere");
        run(12);
        player = TownPlayer::now().m_Character;
    }
    /// Walks up to it as near as one gets and presses the button.
    void tryBed(const std::string& name) {
        Vec3 bed = bedOf(name)->object()->position(), beside;
        // Looks for ground within 1.2 metres of a point .9 to the bed's right and half a metre
        // below its middle. A failed ASSERT leaves just this method and the test goes on, so
        // callers check afterwards whether somebody sleeps.
        ASSERT_TRUE(Navigation::nearest(bed + Vec3{0, -.5f, 0} + bedOf(name)->object()->right() * .9f, 1.2f, &beside));
        player->get<RigidbodyCharacterController>()->SetPosition(beside);
        player->get<RigidbodyCharacterController>()->SetRotation(Quat::looking(flat(bed - beside)));
        run(.5f);
        pressButton();
    }
    // The same key lies down and gets up; which of them it does depends on the state the player is
    // in.
    void pressButton() {
        TouchControls::keyDown("E");
        frames(2);
        TouchControls::keyUp("E");
        run(1);
    }
    // Steps the clock forward until it is within .4 hours, so 12.53 is met anywhere from 12.13 to
    // 12.93. An hour that no step comes so near to would keep the loop running for good. After
    // each step people get four seconds to go where they belong, then all sleepers are measured.
    void goOnTo(float hour) {
        while (std::abs(TownHours::now().GameTime / 3600 - hour) > .4f) {
            TownClock::now().NextTime();
            TownMessages::now().AItime_UpdateFlagON();
            run(4);
            expectRoomForAll();
        }
    }
    static Ref<SleepObject> bedOf(const std::string& name) { return World::find(name)->inChildren<SleepObject>(); }
    // The weight must exceed 90, so lids that are half closed do not count as sleep.
    static bool eyesShut(const Ref<Object>& who) {
        auto face = who->get<CharacterStatus>();
        return face->m_SkinnedMeshRendererFace->weight(face->ShapeKey_EyeClose) > 90;
    }
    // Whoever is awake passes at once; only sleepers need the room.
    static void expectRoomForAll() {
        for (auto& who : World::all<CharacterStatus>())
            EXPECT_TRUE(!does<Sleep>(*who->object()) || gapWhileLying(*who->object()) >= LyingRoom) << who->Name << " at " << TownHours::now().GameTime / 3600;
    }
};
}

TEST(Beds, AreKeptByWhoeverSleepsThere) {
    TiredVisitor town;
    // Kept to compare later: a vain try must neither wake her nor put the player's name on the
    // bed.
    auto officer = TiredVisitor::bedOf("Police_Bed")->SleepHuman;
    ASSERT_TRUE(officer) << "she has the night shift";
    town.tryBed("Police_Bed");
    EXPECT_FALSE(does<Sleep>(town.player));
    EXPECT_EQ(TiredVisitor::bedOf("Police_Bed")->SleepHuman, officer);

    // Two friends and two beds, one of which a pupil wants after lunch.
    town.goOnTo(12.53f);
    std::vector<Ref<Object>> friends;
    for (const char* name : {"Mio Hatakeda", "Haruto Kuwabara"}) {
        friends.push_back(World::find(name));
        // Both are set down beside the bed before they begin to follow, so that the search for a
        // bed starts there and not across the town.
        friends.back()->get<RigidbodyCharacterController>()->SetPosition(TiredVisitor::bedOf("SickRoom_Bed")->object()->position() + Vec3{1, -.6f, 2});
        friends.back()->get<CharacterAI>()->DefendStart(town.player, true, true);
    }
    // A smile shapes the face as well. Put on before bed, it shows further down whether sleep
    // shuts the eyes all the same.
    for (auto& one : {town.player, friends[0], friends[1]}) one->get<CharacterStatus>()->SetShapeSmile();
    town.tryBed("SickRoom_Bed");
    ASSERT_TRUE(does<Sleep>(town.player));
    // Unequal means exactly one of the two sleeps. Both or neither would be wrong, with the player
    // in one of two beds.
    EXPECT_TRUE(town.runUntil([&] { return does<Sleep>(friends[0]) != does<Sleep>(friends[1]); }, 15)) << "one of them finds the other bed";
    town.goOnTo(13.2f);
    // Time for the pupil to arrive and find the bed taken. The player must still hold it
    // afterwards.
    town.run(20);
    TiredVisitor::expectRoomForAll();
    EXPECT_EQ(TiredVisitor::bedOf("SickRoom_Bed")->SleepHuman, town.player);
    auto sleeper = does<Sleep>(friends[0]) ? friends[0] : friends[1];
    EXPECT_TRUE(TiredVisitor::eyesShut(town.player) && TiredVisitor::eyesShut(sleeper)) << "though they went to bed with a smile";
    auto pupil = World::find("Yume Anzai");
    // The nap is still the pupil's plan, so staying awake comes from the lack of a bed and not
    // from other business.
    EXPECT_EQ(pupil->get<CharacterAI>()->AItitle, "Own_Nap");
    EXPECT_FALSE(does<Sleep>(pupil));
    // Sleeping or sitting may lift a body; everybody else must have the floor under them.
    for (auto& one : {pupil, friends[0], friends[1]})
        EXPECT_TRUE(does<Sleep>(one) || does<Sit>(one) || one->position().y < .2f) << one->name() << " floats at " << one->position().y;

    // Not everybody has a bag, so an empty one passes here and below. One that exists is hidden
    // during sleep and back after getting up.
    auto bag = town.player->get<CharacterAI>()->KabanTrm;
    EXPECT_FALSE(bag && bag->active()) << "nobody sleeps on a bag";
    town.pressButton();
    EXPECT_TRUE(!bag || bag->active());
    EXPECT_FALSE(does<Sleep>(town.player));
    EXPECT_LT(town.player->position().y, .2f) << "nobody gets up onto the bed";
    // Getting up must also empty the bed's own record, or it would stay taken for everyone.
    EXPECT_FALSE(TiredVisitor::bedOf("SickRoom_Bed")->SleepHuman);
    // The friend follows the player out of bed and gets five seconds for it.
    EXPECT_TRUE(town.runUntil([&] { return !does<Sleep>(sleeper); }, 5));
    town.run(1);
    EXPECT_FALSE(TiredVisitor::eyesShut(town.player) || TiredVisitor::eyesShut(sleeper));
    // From early afternoon through the night to the next morning, with the room of all sleepers
    // checked at each step.
    town.goOnTo(10);                                   // and round the clock
}

TEST(Beds, WhomOneLeftAsleepWalksWheneverOneComesBack) {
    TestWorld town("21:40");
    town.lookWithCameras();
    Scenes::load("Hollowmere");
    town.run(6);
    auto& player = TownPlayer::now();
    // Sets day and hour directly instead of stepping, then raises the flag for people's plans and
    // gives them two seconds.
    auto  jumpTo = [&](int day, float hour) {
        TownHours::now().day = day;
        TownHours::now().GameTime = hour * 3600;
        TownMessages::now().AItime_UpdateFlagON();
        town.run(2);
    };
    player.ChangeSelectCharacter(1, true);
    auto sleeper = player.m_Character;
    // Of the beds that this person may sleep in, the nearest one.
    Ref<SleepObject> own;
    auto away = [&](auto& bed) { return distance(bed->object()->position(), sleeper->position()); };
    for (auto& bed : World::all<SleepObject>())
        if (bed->CanSleep(*sleeper) && (!own || away(bed) < away(own))) own = bed;
    int day = TownHours::now().day;
    // Hours from 24 on belong to the next morning: 30.4 becomes 6.4 with the day raised by one,
    // while 22 stays on the same evening. The next round starts on the evening of the day reached,
    // so the calendar does not run back.
    for (float hour : {22.f, 30.4f, 31.05f, 31.5f, 32.f, 32.7f, 33.5f}) {
        player.ChangeSelectCharacter(1, true);
        player.m_CharacterController->TryStopAllAbilities(true);
        jumpTo(day, 21.7f);
        player.m_CharacterController->SetPosition(own->object()->position());
        // The bed has to be named before the ability starts, as the start itself says nothing
        // about which one.
        player.m_Sleep->SetSleepObject(own);
        ASSERT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sleep)) << hour;
        town.run(.5f);
        // Taking another character leaves the sleeper to themselves. From here
        // m_CharacterController belongs to the one now played, so the jump to the gate does not
        // move the sleeper.
        player.ChangeSelectCharacter(0, true);
        player.m_CharacterController->SetPosition({81.7f, 0, -2.4f});  // the school's gate
        town.run(.5f);
        jumpTo(hour < 24 ? day : ++day, std::fmod(hour, 24.f));

        player.ChangeSelectCharacter(1, true);
        // The distances below are measured on sleeper, which makes sense only if the keys move
        // that very body again.
        ASSERT_EQ(player.m_Character, sleeper);
        player.m_CharacterController->TryStopAllAbilities(true);
        town.run(1);
        // The best of up to four directions, a second each, ending once more than a metre is
        // reached. Height is left out, so sliding down from the bed is not taken for walking.
        float far = 0;
        for (const char* way : {"W", "A", "S", "D"}) {                 // wherever walls stand
            if (far > 1) break;
            Vec3 from = sleeper->position();
            TouchControls::keyDown(way);
            town.run(1);
            TouchControls::keyUp(way);
            far = std::max(far, distance(flat(from), flat(sleeper->position())));
        }
        EXPECT_GT(far, 1) << "at " << hour;
    }
}
