/*
 * Checks that people walk their points to the end: around walls and each other, straight or in a
 * loop, with waits, and out of view. Most tests build a Yard, place somebody, and start them with
 * patrol(); runUntil then waits for PatrolEnd or for isPatroled to reach a number. Others call
 * PatrolStart, TrmHosei or glide directly and look at one step alone. What must stay untouched is
 * checked as well: the shared list of points, the agent's pace, and whoever sits or lies.
 */
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "tests/npc/neighbour.hpp"

TEST(Patrol, LeadsAroundWallsAndPeople) {
    // The wall reaches from x = -6 to 6 at z = 6, so the way to z = 12 leads round one of its
    // ends. Somebody stands close to the line from the start to the right end.
    Yard yard({{{0, 1, 6}, {12, 2, .4f}}});
    auto who = yard.neighbour(1), inTheWay = yard.neighbour(2, {3.6f, 0, 3.2f});
    yard.town.run(.1f);
    patrol(*who, {point({0, 0, 12}), point({-8, 0, 12})}, PatrolMode::NavMesh);
    float nearest = 9, lowest = 0;
    // The condition also keeps the smallest distance and height of the whole walk; looking at the
    // end alone would miss a collision or a dip on the way.
    EXPECT_TRUE(yard.town.runUntil([&] {
        nearest = std::min(nearest, distance(who->object()->position(), inTheWay->object()->position()));
        lowest = std::min(lowest, who->object()->position().y);
        return who->PatrolEnd;
    }, 30));
    EXPECT_LT(distance(who->object()->position(), {-8, 0, 12}), 1.3f);
    EXPECT_GT(nearest, .48f) << "nobody is pushed aside";
    EXPECT_GT(lowest, -.05f);
    EXPECT_FALSE(who->Patrol);
    EXPECT_TRUE(who->MoveComplite);
}

TEST(Patrol, PassesOthersWhereThereIsRoomForOne) {
    // The inner faces are at x = -.65 and .65, which leaves a lane 1.3 wide from z = 1 to 9. Both
    // walk its whole length in opposite directions and so have to meet inside.
    Yard yard({{{-.85f, 1, 5}, {.4f, 2, 8}}, {{.85f, 1, 5}, {.4f, 2, 8}}});
    auto one = yard.neighbour(10, {0, 0, -1}), other = yard.neighbour(11, {0, 0, 11});
    yard.town.run(.1f);
    patrol(*one, {point({0, 0, 11})}, PatrolMode::NavMesh);
    patrol(*other, {point({0, 0, -1})}, PatrolMode::NavMesh);
    EXPECT_TRUE(yard.town.runUntil([&] { return one->PatrolEnd && other->PatrolEnd; }, 40));
}

TEST(Patrol, WhoWaitsAtAPlaceLooksWhereItLooks) {
    Yard yard;
    auto who = yard.neighbour(9);
    auto place = point({0, 0, 4});
    // The walk itself leads along z, an angle of 0, so 120 at the end can come from the place and
    // not from the way there.
    place->setRotation(Quat::angles(0, 120, 0));
    yard.town.run(.1f);
    patrol(*who, {place}, PatrolMode::NavMesh);
    who->nextMoveMode = MoveMode::Action;
    who->nextActionMode = ActionMode::PlayAnimeUpper;
    who->PlayAnimeStateName = "laugh01";
    ASSERT_TRUE(yard.town.runUntil([&] { return who->PatrolEnd; }, 20));
    yard.town.run(1);
    EXPECT_NEAR(who->object()->angles().y, 120, 1);
}

TEST(Patrol, GoesStraightAndRoundAndRound) {
    Yard yard;
    auto who = yard.neighbour(3);
    List<Ref<Object>> corners{point({4, 0, 0}), point({4, 0, 4}), point({0, 0, 4})};
    patrol(*who, corners, PatrolMode::Point, true);
    // After the last corner the count goes back to 0 and the target with it; PatrolEnd must stay
    // false all the while.
    for (int next : {0, 1, 2, 0, 1})
        EXPECT_TRUE(yard.town.runUntil([&] { return who->isPatroled == next && who->Agent_Target == corners[next]; }, 15)) << next;
    EXPECT_FALSE(who->PatrolEnd);
}

// It gives up the point that it cannot get to, and finds the way to the next.
TEST(Patrol, AStraightOneEndsAlsoWithAWallAcrossIt) {
    Yard yard({{{0, 1, 4}, {12, 2, .4f}}});
    auto who = yard.neighbour(3);
    yard.town.run(.1f);
    // Both points lie behind the wall, so reaching the second needs a way round its end at x = 6
    // or -6.
    patrol(*who, {point({0, 0, 8}), point({3, 0, 10})}, PatrolMode::Point);
    EXPECT_TRUE(yard.town.runUntil([&] { return who->PatrolEnd; }, 30)) << "it walks against the wall for ever";
    EXPECT_LT(distance(who->object()->position(), {3, 0, 10}), 1.3f);
}

TEST(Patrol, LingersAtEachPoint) {
    Yard yard;
    for (auto mode : {PatrolMode::Point, PatrolMode::NavMesh}) {
        auto who = yard.neighbour(12);
        yard.town.run(.1f);
        patrol(*who, {point({0, 0, 3}), point({0, 0, 12})}, mode);
        who->PatrolWait = 3;
        // isPatroled turns to 1 on reaching the first point, and the wait of three seconds is
        // measured from here.
        ASSERT_TRUE(yard.town.runUntil([&] { return who->isPatroled == 1; }, 10));
        yard.town.run(2.5f);
        // After 2.5 seconds they still stand at z = 3. At 4.5 the wait has been over for a second
        // and a half, enough to be past 3.6.
        EXPECT_LT(who->object()->position().z, 3.3f);
        yard.town.run(2);
        EXPECT_GT(who->object()->position().z, 3.6f);
        // The next mode starts with the same ID at the same spot, which has to be free.
        who->object()->destroyNow();
    }
}

TEST(Patrol, TakesNobodyOffASeatOrUpFromTheGround) {
    Yard yard;
    for (bool sits : {true, false}) {
        auto who = yard.neighbour(sits ? 3 : 4);
        // The bench is within reach of the one who sits and 40 away from the one who lies.
        auto bench = copy(Resources::object("Obj/ChairBenchPark"), Vec3{0, 0, sits ? 1.f : 40.f}, Quat{})->inChildren<SitObject>();
        yard.town.run(.5f);
        patrol(*who, {point({12, 0, 0})}, PatrolMode::Point);
        yard.town.run(.2f);
        if (sits) {
            who->m_Sit->SetSitObject(bench);
            ASSERT_TRUE(who->m_RigidbodyCC->TryStartAbility(who->m_Sit, true));
            yard.town.run(1);
        } else who->m_RagdollGenerater->isRagDoll = true;
        // Taken after sitting down or falling, since both may move the body; only the gliding is
        // to be measured.
        Vec3 there = who->object()->position();
        // Fifty pushes without a frame in between: glide itself has to refuse, as nothing else
        // gets the chance to put the body back.
        for (int i = 0; i < 50; i++) glide(*who, {12, 0, 0}, 1);
        EXPECT_LT(distance(who->object()->position(), there), .1f) << (sits ? "sits" : "lies");
        EXPECT_EQ(who->carriedBy, sits ? CarriedBy::Seat : CarriedBy::Nobody);
        who->object()->destroyNow();
    }
}

// The points belong to the timetable, and others walk them too.
TEST(Patrol, LeavesTheAuthoredPointsAsTheyWere) {
    Yard yard;
    // kept is a list of its own, so that a change made through points shows in the comparison at
    // the end.
    List<Ref<Object>> points{point({4, 0, 0}), point({4, 0, 4}), point({0, 0, 4})}, kept = points.copy();
    auto who = mind(5), heir = mind(6);
    patrol(*who, points, PatrolMode::NavMeshRandom);
    who->PatrolStart();
    // The random patrol cuts its list down to the chosen point, and that must be a list of its
    // own, not the shared one.
    EXPECT_EQ(who->PatrolPoint.size(), 1);
    std::vector<Ref<Object>> taken{who->Agent_Target};
    // Three people for three points: the last has a single free one left, so a choice that ignored
    // the others would soon be caught.
    for (int other : {7, 8}) {
        auto one = mind(other);
        patrol(*one, points, PatrolMode::NavMeshRandom);
        one->PatrolStart();
        EXPECT_EQ(std::ranges::count(taken, one->Agent_Target), 0) << "everybody has a place of their own";
        taken.push_back(one->Agent_Target);
    }

    patrol(*who, points, PatrolMode::NavMesh);
    heir->DeepCopy(who);
    // Writes into the heir's list after DeepCopy; were it still the shared one, points would lose
    // its first entry.
    heir->PatrolPoint[0] = nullptr;
    who->m_CharacterStatus->HomePoint = point({9, 0, 9}, "Home");
    who->ChangeMoveMode(MoveMode::GotoHome, true, true);
    yard.town.run(.1f);
    EXPECT_EQ(who->Agent_Target->name(), "Home");
    EXPECT_EQ(points.items(), kept.items());
}

TEST(Patrol, ClassmatesSpreadAroundTheirPoint) {
    TestWorld town;
    // The places lie on a grid with steps of .3 around the point. 16 falls on the same spot as 0,
    // so they repeat from there.
    struct { int place; Vec3 by; } cases[] = {{0, {}}, {1, {.3f, 0, 0}}, {13, {-.3f, 0, .6f}}, {15, {.6f, 0, -.3f}}, {16, {}}};
    auto who = mind(1);
    for (auto [place, by] : cases) {
        // TrmHosei moves the body, so each case has to begin at the point again.
        who->object()->setPosition({});
        who->idSpeed = place;
        who->TrmHosei();
        EXPECT_EQ(who->object()->position(), by) << place;
    }
}

// Out of view the agent alone carries people on, faster, and gives them back their pace.
TEST(Patrol, GoesOnOutOfView) {
    Yard yard;
    auto who = yard.neighbour(7);
    yard.town.run(.1f);
    patrol(*who, {point({0, 0, 40}), point({0, 0, 80})}, PatrolMode::NavMesh);
    yard.town.run(1);
    // The pace while seen is the measure for all that follows.
    float pace = who->m_Agent->Speed;
    // Several rounds, because a pace not given back exactly would grow with each change of view.
    for (int time = 0; time < 3; time++) {
        yard.town.see(who->object(), false);
        Vec3 from = who->object()->position();
        yard.town.run(1);
        // More than three times the way that the normal pace would cover in this second.
        EXPECT_GT(distance(who->object()->position(), from), 3 * pace);
        EXPECT_FALSE(who->m_Animator->enabled());
        yard.town.see(who->object(), true);
        EXPECT_EQ(who->m_Agent->Speed, pace) << time;
        yard.town.run(1);
        EXPECT_TRUE(who->m_Animator->enabled());
        EXPECT_GT(length(who->m_Rigidbody->velocity()), 1) << "it walks by itself again";
    }

    yard.town.see(who->object(), false);
    // A speed set while out of view must win over the one remembered from before.
    who->m_Agent->Speed = 2;
    yard.town.see(who->object(), true);
    EXPECT_EQ(who->m_Agent->Speed, 2) << "given while nobody looked";
    yard.town.see(who->object(), false);
    EXPECT_TRUE(yard.town.runUntil([&] { return who->PatrolEnd; }, 20));
    yard.town.see(who->object(), true);
    EXPECT_EQ(who->m_Agent->Speed, 2) << "arrived meanwhile";
}

TEST(Patrol, WhoComesToATakenPlaceUnseenStandsBesideIt) {
    // The wall ends at z = 39.5, half a step behind the place, so spreading out must not push
    // anybody through it.
    Yard yard({{{0, 1, 39.4f}, {4, 2, .2f}}});         // a wall behind the place
    auto place = point({0, 0, 40});
    std::vector<Ref<CharacterAI>> friends;
    for (int id : {1, 2, 3, 4}) friends.push_back(yard.neighbour(id, {id * 1.f, 0, 50}));
    yard.town.run(.1f);
    for (auto& who : friends) {
        yard.town.see(who->object(), false);
        patrol(*who, {place}, PatrolMode::NavMesh);
    }
    // All four are unseen and share one point, so they arrive with no body to keep them apart on
    // the way.
    ASSERT_TRUE(yard.town.runUntil([&] { return std::ranges::all_of(friends, [](auto& who) { return who->PatrolEnd; }); }, 30));
    yard.town.run(1);
    for (auto& who : friends) {
        Vec3 at = who->object()->position();
        EXPECT_LT(distance(at, place->position()), 2);
        EXPECT_GT(at.z, 39.5f) << "through no wall";
        // Nobody is compared with themselves; any two others must be more than .4 apart.
        for (auto& other : friends) EXPECT_TRUE(other == who || distance(other->object()->position(), at) > .4f) << who->object()->name() << " in " << other->object()->name();
    }
}
