#include "events/school_events.hpp"
#include "tests/npc/neighbour.hpp"

/// A line of chalk: hidden, in a frame that hangs where it belongs.
static Ref<Object> writing() {
    auto line = makeObject("Line", makeObject("Frame", makeObject("Holder")));
    line->setActive(false);
    return line;
}

TEST(Blackboard, ATeacherWritesLineByLine) {
    Yard yard;
    auto board = yard.town.add<SchoolItagakiManager>();
    for (int i = 0; i < 6; i++) board->ItagakiPos.push_back(point({static_cast<float>(i), 9, 0}));
    auto plan = makeObject("Plan");                    // spots are told by where they lie on it
    plan->setPosition({12, 0, 3});
    struct { Vec3 spot; size_t place; } cases[] = {{{-12, 0, 0}, 0}, {{-12, 4, 0}, 2}, {{-4, 1, 0}, 1}, {{-4, 8, 0}, 5}};
    auto teacher = yard.neighbour(112);
    yard.town.run(.1f);
    for (auto& [spot, place] : cases) {
        auto mark = makeObject("Spot", plan);
        mark->setLocalPosition(spot);
        teacher->PatrolPoint = {mark};
        teacher->PatrolLoop = false;
        teacher->isPatrolMode = PatrolMode::Point;
        teacher->EntryObjects = {writing()};
        teacher->ChangeMoveMode(MoveMode::Itagaki, true, true);
        teacher->ResetPatrol();
        teacher->Patrol = true;
        teacher->object()->setPosition(mark->position());
        yard.town.run(1.2f);
        EXPECT_TRUE(teacher->EntryObjects[0]->activeSelf());
        EXPECT_EQ(teacher->EntryObjects[0]->root()->position(), board->ItagakiPos[place]->position()) << place;
    }
}
