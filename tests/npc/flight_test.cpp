/*
 * Checks how a flight begins and ends, that a fight outlasts a seat being taken, and that somebody
 * who hides gets up again. Each test builds a Yard, lets its people start for a moment, changes
 * their mode or gives an order, and then runs time until the expected state shows.
 */
#include "npc/ai_manager.hpp"
#include "npc/orders.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "tests/npc/neighbour.hpp"

TEST(Flight, LeadsAwayFromWhereItBegan) {
    Yard yard;
    auto refuges = yard.town.add<AI_MovePointManager>();
    refuges->RunawayPoint = {point({0, 0, 0}, "Square"), point({0, 0, 30}, "Gate")};
    // From the first refuge to the second and the other way round: whoever begins at one must
    // choose the other, though its own is nearest.
    for (auto [from, to] : {std::pair{0, 1}, {1, 0}}) {
        auto who = yard.neighbour(20 + from, refuges->RunawayPoint[static_cast<size_t>(from)]->position());
        yard.town.run(.1f);
        who->m_CharacterStatus->HomePoint = point({50, 0, 50}, "Apart_3");     // flats are no refuge
        who->ChangeMoveMode(MoveMode::Runaway, true, true);
        yard.town.run(.1f);
        EXPECT_EQ(who->Agent_Target, refuges->RunawayPoint[static_cast<size_t>(to)]);
        EXPECT_FALSE(who->CheckComplite()) << "nothing ends a flight but its end";
        EXPECT_TRUE(yard.town.runUntil([&] { return who->isMoveMode != MoveMode::Runaway; }, 30));
        EXPECT_LT(distance(who->object()->position(), refuges->RunawayPoint[static_cast<size_t>(to)]->position()), 1.5f);
        EXPECT_TRUE(who->isDucking) << "out of breath";
        EXPECT_TRUE(yard.town.runUntil([&] { return !who->isDucking; }, 25)) << "nobody cowers for good";
    }
}

// Whoever is attacked while sitting down does not go on with the day two seconds later.
TEST(Flight, APendingSeatEndsNoFight) {
    Yard yard;
    auto who = yard.neighbour(30), bully = yard.neighbour(31, {0, 0, 12});
    yard.town.run(.1f);
    who->SitEventObj = point({0, 0, 1}, "Seat")->add<SitObject>();
    who->isActionMode = ActionMode::Sit;
    // Long enough to start sitting, but short of the two seconds after which the day would go on.
    yard.town.run(.5f);
    ASSERT_TRUE(who->m_Sit->IsActive());
    who->SetAttacker0(bully->object());
    who->nextMoveMode = MoveMode::Goto;
    who->ChangeMoveMode(MoveMode::Attack, true, true);
    // Runs past those two seconds, so a pending change to Goto would show.
    yard.town.run(2.5f);
    EXPECT_TRUE(who->isAttacker());
}

TEST(Orders, WhoHidesGetsUpOnceTheDangerIsGone) {
    Yard yard;
    auto who = yard.neighbour(30);
    auto robber = point({0, 0, 4}, "Robber");
    yard.town.run(.1f);
    Orders::hideFrom(*who->object(), robber);
    // With the robber 4 away, six seconds must not bring anybody up; at 40, two are enough.
    yard.town.run(6);
    EXPECT_TRUE(who->isDucking);
    robber->setPosition({0, 0, 40});
    yard.town.run(2);
    EXPECT_FALSE(who->isDucking);
}
