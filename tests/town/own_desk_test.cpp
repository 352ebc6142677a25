// A mark hangs over the player's own desk, for whoever comes into the classroom, and her school bag hangs beside it.
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/events/visit.hpp"

TEST(OwnDesk, IsMarkedInTheClassroomOfBoyAndGirl) {
    Visit town;
    auto& player = TownPlayer::now();
    for (int chara : {1, 0}) {
        player.ChangeSelectCharacter(chara, true);
        town.run(1);
        // Without this the later start would prove nothing, as the ability would be running
        // already.
        player.m_CharacterController->TryStopAllAbilities(true);       // he sits there already
        auto seat = player.m_CharacterStatus->MySeat;
        ASSERT_TRUE(seat) << chara;
        Vec3 desk = seat->object()->position();
        town.go(desk + Vec3{4, 0, 0}, 8.5f);
        auto mark = player.CanvasMark_MySeat[static_cast<size_t>(chara)];
        EXPECT_TRUE(mark->active()) << chara;
        // Compared without height, because the mark hangs above the desk.
        EXPECT_LT(distance(flat(mark->position()), flat(desk)), 0.1f);

        auto& body = *player.m_Character;
        player.m_CharacterController->SetPosition(desk + Vec3{0, 0, 1.1f});
        player.m_CharacterController->SetRotation({});                     // with one's back to it
        town.run(.3f);
        EXPECT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sit)) << chara;
        town.run(2);
        // He was set down 1.1 away, outside the .8 allowed here, so the check passes only if
        // sitting has really moved the body to the desk.
        EXPECT_LT(distance(flat(body.position()), flat(desk)), .8f) << chara;
    }
}

TEST(OwnDesk, StaysFreeWhenOneSitsOnANeighboursChair) {
    Visit town;
    auto& player = TownPlayer::now();
    town.go(player.m_CharacterStatus->MySeat->object()->position() + Vec3{0, 0, .8f}, 8);
    auto own = player.m_CharacterStatus->MySeat;
    Ref<CharacterStatus> neighbour;
    for (auto& mate : World::all<CharacterStatus>()) {
        // Reads the seat of whoever it is given, so a missing seat has to be ruled out before it
        // is called.
        auto away = [&](auto& one) { return distance(one->MySeat->object()->position(), own->object()->position()); };
        // Keeps the nearest seat owner other than the player. With distances 3, 1.2 and 2 the
        // first is taken because there is none yet, 1.2 replaces it and 2 is passed over. The test
        // for MySeat must stay in front of the call to away.
        if (mate != player.m_CharacterStatus && mate->MySeat && (!neighbour || away(mate) < away(neighbour))) neighbour = mate;
    }
    // The seat has to be named before the ability starts, so that the player takes the neighbour's
    // chair and not her own.
    player.m_Sit->SetSitObject(neighbour->MySeat);
    ASSERT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sit));
    town.run(2);
    // The clock counts seconds: 8.7 hours are 31320, or 08:42.
    TownHours::now().GameTime = 8.7f * 3600;
    auto seat = neighbour->object()->get<Sit>();
    // The neighbour must be sitting before the next line is asked. Until then the player's desk
    // would be free whatever the neighbour was going to choose.
    EXPECT_TRUE(town.runUntil([&] { return seat->IsActive(); }, 60)) << "finds no other";
    EXPECT_TRUE(own->CanSit()) << "the neighbour took it";
}

TEST(OwnDesk, HoldsTheSchoolBagThatWaitsAtHome) {
    Visit town;
    auto& player = TownPlayer::now();
    auto  bag = World::find("OfTheGirl");
    // Worn means hanging somewhere below her body in the object tree, so the same bag can be
    // followed from floor to shoulder to desk.
    auto  isWorn = [&] { return bag->isBelow(player.m_Character.get()); };
    // The second of running after the key is let go gives the act time to finish before anything
    // is checked.
    auto  press = [&](const char* key) {
        TouchControls::keyDown(key);
        town.run(.1f);
        TouchControls::keyUp(key);
        town.run(1);
    };
    // The bag's place is read at each call, so this works at home, where it was put down, and at
    // the desk.
    auto goToBag = [&](Vec3 from = {0, .1f, -.5f}) { town.go(bag->position() + from, 7.5f, .5f); };
    goToBag();
    press("E");
    EXPECT_TRUE(isWorn());
    press("G");
    EXPECT_FALSE(isWorn());
    EXPECT_LT(bag->position().y, .2f) << "it stands on the floor";
    goToBag();
    press("E");
    EXPECT_TRUE(isWorn());

    auto desk = player.m_CharacterStatus->MySeat;
    town.go(desk->object()->position() + Vec3{0, 0, .8f}, 8, .5f);
    player.m_CharacterController->TryStartAbility(player.m_Sit);
    town.run(2);
    // No key was pressed for this: sitting down at her own desk is what moves the bag from her to
    // it.
    EXPECT_TRUE(bag->isBelow(desk->object()));
    player.m_CharacterController->TryStopAllAbilities(true);
    goToBag({-.3f, .1f, .4f});                         // where it is nearer than her chair
    press("E");
    EXPECT_TRUE(isWorn()) << "she takes it home";
}
