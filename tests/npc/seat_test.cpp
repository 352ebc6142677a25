/*
 * Puts people on seats in two ways. In a simulated yard the move mode sends somebody to the seat
 * in their status, where they must stay while being shown and hidden, until a patrol gets them up
 * and frees the seat. The second test calls the choice of a seat directly and looks at the one
 * stored, without letting time run.
 */
#include "npc/chair_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "tests/npc/neighbour.hpp"

static Ref<SitObject> seatAt(Vec3 at) {
    auto made = makeObject("Seat");
    made->setPosition(at);
    made->setAngles({0, 180, 0});
    return made->add<SitObject>();
}

// The flag alone is not enough, as it says nothing of the place: the distance to the seat must be
// under .05 as well.
static bool sitsOn(const CharacterAI& who, const Ref<SitObject>& seat) {
    return who.m_Sit->isSat && length(flat(who.object()->position() - seat->object()->position())) < .05f;
}

TEST(OwnSeat, IsWalkedToAndKept) {
    Yard yard;
    auto seat = seatAt({3, 0, 8});
    auto who = yard.neighbour(5);
    who->m_CharacterStatus->MySeat = seat;
    yard.town.run(.1f);
    who->ChangeMoveMode(MoveMode::SitMySeat, true, true);
    // Asserted, because the height taken next means nothing unless somebody really sits.
    ASSERT_TRUE(yard.town.runUntil([&] { return sitsOn(*who, seat); }, 20));

    float height = who->object()->position().y;
    for (bool seen : {false, true, false, true}) {     // whoever looks away and back finds it as it was
        yard.town.see(who->object(), seen);
        who->CharaView(seen);
        yard.town.run(2);
        EXPECT_TRUE(sitsOn(*who, seat)) << seen;
        EXPECT_NEAR(who->object()->position().y, height, .02f) << seen;
    }

    who->PatrolPoint = {point({0, 0, 0})};
    who->Patrol = true;
    who->ResetPatrol();
    EXPECT_TRUE(yard.town.runUntil([&] { return who->PatrolEnd; }, 20));
    EXPECT_TRUE(seat->CanSit());
    EXPECT_NEAR(who->object()->position().y, 0, .03f);
}

TEST(OwnSeat, IsThatOfTheLesson) {
    Yard yard;
    auto chairs = yard.town.add<ChairManager>();
    for (auto* room : {&chairs->ClassroomChair, &chairs->RikaChair, &chairs->TosyoChair}) {
        room->resize(121);
        for (auto& one : *room) one = seatAt({});
    }
    // The index differs by room: id 5 gets chair 4 in one, id 20 chair 24 in another, id 13 chair
    // 13 in the third. The references are copied here, so the rooms must be filled before.
    struct { const char* title; int id; Ref<SitObject> seat; } cases[] = {
        {"Rika_SeatAuto", 5, chairs->RikaChair[4]},
        {"Kyoshitsu_SeatAuto", 20, chairs->ClassroomChair[24]},
        {"Tosyo_SeatAuto", 13, chairs->TosyoChair[13]},
        {"Ground_SeatAuto", 5, nullptr},
        {"Kyoshitsu_SeatAuto", 140, nullptr},          // staff have none
    };
    for (auto& [title, id, seat] : cases) {
        auto who = mind(id, {0, 0, 9});
        who->AItitle = title;
        who->SitSeatAuto(false);
        EXPECT_EQ(who->m_SittingSeat, seat) << title << id;
        EXPECT_EQ(who->Patrol, seat != nullptr) << title << id;
    }
}
