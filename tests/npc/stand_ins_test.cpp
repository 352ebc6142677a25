#include "npc/character_point_manager.hpp"
#include "npc/is_rendered_dummy.hpp"
#include "tests/npc/neighbour.hpp"

TEST(StandIns, WalkAPatrolInSomebodysPlace) {
    TestWorld town;
    auto pool = town.add<CharacterPointManager>();
    pool->Dummy = makeObject("Dummy");
    pool->Dummy->add<IsRenderedDummy>();
    town.frames(1);

    auto who = mind(7);
    patrol(*who, {point({0, 0, 8}), point({8, 0, 8})}, PatrolMode::Point);
    who->Agent_Target = who->PatrolPoint[who->isPatroled = 0];
    EXPECT_FALSE(pool->Add(who->object(), 151));
    auto standIn = pool->Add(who->object(), 7);
    ASSERT_TRUE(standIn);
    who->object()->setActive(false);
    EXPECT_TRUE(town.runUntil([&] { return who->PatrolEnd; }, 10));
    EXPECT_LT(distance(standIn->position(), {8, 0, 8}), 1);

    town.see(standIn, true);
    EXPECT_TRUE(who->object()->active());
    EXPECT_EQ(who->object()->position(), standIn->position());
    EXPECT_FALSE(standIn->active());
}
