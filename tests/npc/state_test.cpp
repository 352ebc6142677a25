/*
 * Checks how one movement gives way to the next, by setting the fields of a person and calling
 * CheckComplite or ChangeMoveMode directly. No time is run, so the results must be there when the
 * call returns. Other tests cover the loop's counters and whom companions walk after.
 */
#include "save/setting_manager.hpp"
#include "tests/npc/neighbour.hpp"

TEST(Movement, WhatIsQueuedFollows) {
    TestWorld town;
    // The first row has both Goto and Sit queued and must end in MoveMode::Action with Sit, so a
    // queued action outranks a queued move. Only the row with nothing queued and no patrol reports
    // completion.
    struct { const char* what; MoveMode now, next; ActionMode then; bool patrols, done; MoveMode after; ActionMode does; } cases[] = {
        {"a way with a seat at its end", MoveMode::None, MoveMode::Goto, ActionMode::Sit, false, false, MoveMode::Action, ActionMode::Sit},
        {"only a way", MoveMode::None, MoveMode::GotoHome, ActionMode::None, false, false, MoveMode::GotoHome, ActionMode::None},
        {"only an action", MoveMode::None, MoveMode::None, ActionMode::Stand, false, false, MoveMode::Action, ActionMode::Stand},
        {"nothing", MoveMode::Goto, MoveMode::None, ActionMode::None, false, true, MoveMode::None, ActionMode::None},
        {"a patrol that goes on", MoveMode::Goto, MoveMode::None, ActionMode::None, true, false, MoveMode::Goto, ActionMode::None},
        {"a flight, which nothing ends", MoveMode::Runaway, MoveMode::Goto, ActionMode::Sit, false, false, MoveMode::Runaway, ActionMode::None},
    };
    for (auto [what, now, next, then, patrols, done, after, does] : cases) {
        auto who = mind(1);
        who->isMoveMode = now;
        who->nextMoveMode = next;
        who->nextActionMode = then;
        who->Patrol = patrols;
        EXPECT_EQ(who->CheckComplite(), done) << what;
        EXPECT_EQ(who->isMoveMode, after) << what;
        EXPECT_EQ(who->isActionMode, does) << what;
    }
}

TEST(Movement, WakesWhoeverIsFrozen) {
    TestWorld town;
    auto who = mind(1);
    // A loopWait of -1 means stopped, so a new move has to put it back to 0.
    who->loopWait = -1;
    who->ChangeMoveMode(MoveMode::Goto, true, true);
    EXPECT_EQ(who->loopWait, 0);
}

TEST(Movement, AnotherBodyGoesOnAtItsOwnRate) {
    TestWorld town;
    auto asleep = mind(1), heir = mind(2);
    asleep->LoopControl = false;               // a template that never woke says so, but still counts by 150
    asleep->LoopControlBai = CharacterAI::LoopPeriod;
    // The copy must leave heir with a rate of 1, not with the period that asleep holds.
    heir->DeepCopy(asleep);
    EXPECT_EQ(heir->LoopControlBai, 1);
}

TEST(Movement, CompanionsFindTheirPlaces) {
    TestWorld town;
    auto settings = town.add<SettingManager>();
    SettingManager::Instance = settings;
    for (auto type : {FollowType::None, FollowType::Yoko, FollowType::Gyoretu}) {
        settings->followType = type;
        auto leader = mind(10);
        std::vector<Ref<CharacterAI>> friends;
        for (int id : {11, 12, 13}) {
            friends.push_back(mind(id));
            friends.back()->DefendCharacter = friends.back()->Agent_Target = leader->object();
            friends.back()->DefendHuman = true;
            friends.back()->ChangeMoveMode(MoveMode::Defend, false, true);
        }
        // With None the third aims at the leader. With Gyoretu 13 walks after 12, which makes a
        // line. With Yoko the second and third get objects of their own, at x -.8 and 1.2 from the
        // parent.
        auto second = friends[1]->Agent_Target, third = friends[2]->Agent_Target;
        EXPECT_EQ(friends[0]->Agent_Target, leader->object());
        if (type != FollowType::Yoko) {
            EXPECT_EQ(third, (type == FollowType::None ? leader : friends[1])->object());
            continue;
        }
        EXPECT_EQ(second->name(), "FollowerTrm0");
        EXPECT_EQ(second->localPosition(), (Vec3{-.8f, 0, 0}));
        EXPECT_EQ(third->name(), "FollowerTrm1");
        EXPECT_NEAR(third->localPosition().x, 1.2f, 1e-5f);
    }
}
