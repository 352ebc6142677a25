// A mark hangs over the player's own desk, for whoever comes into the classroom.
#include "people/abilities/sit_object.hpp"
#include "tests/events/visit.hpp"

TEST(OwnDesk, IsMarkedInTheClassroomOfBoyAndGirl) {
    Visit town;
    auto& player = TownPlayer::now();
    for (int chara : {1, 0}) {
        player.ChangeSelectCharacter(chara, true);
        town.run(1);
        player.m_CharacterController->TryStopAllAbilities(true);       // he sits there already
        auto seat = player.m_CharacterStatus->MySeat;
        ASSERT_TRUE(seat) << chara;
        Vec3 desk = seat->object()->position();
        town.go(desk + Vec3{4, 0, 0}, 8.5f);
        auto mark = player.CanvasMark_MySeat[static_cast<size_t>(chara)];
        EXPECT_TRUE(mark->active()) << chara;
        EXPECT_LT(distance(flat(mark->position()), flat(desk)), 0.1f);
    }
}
