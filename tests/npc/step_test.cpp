/*
 * Checks what people do by themselves as time passes: how often hidden ones do their routine, who
 * is shown for a given place of the player, and whether somebody acts again after being a ragdoll.
 * These need frames to pass, while the check for a fall is called directly on a plain object.
 */
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "tests/npc/neighbour.hpp"

// 151 steps of .02 seconds make 3.02 seconds.
constexpr float Round = 151 * .02f;            // seconds in which everybody's counter comes round

TEST(PeopleStep, HiddenOnesDoTheirRoutineOnceARound) {
    TestWorld town;
    struct { int id; bool rarely; } cases[] = {{37, true}, {37, false}, {-1, true}, {-1, false}, {120, true}};
    std::vector<Ref<CharacterAI>> people;
    for (auto [id, rarely] : cases) {
        people.push_back(mind(id));
        people.back()->LoopControl = rarely;
    }
    // Five rounds last 15.1 seconds, and one point of hunger a round gives 5. The margin of 1
    // leaves room for a counter partway through its round.
    town.run(5 * Round);
    for (size_t i = 0; i < people.size(); i++) EXPECT_NEAR(people[i]->m_CharacterStatus->Hungry, 5, 1) << cases[i].id << cases[i].rarely;
}

TEST(PeopleStep, WhoIsInReachIsShown) {
    // Reach depends on both places: in the open 40 apart is shown and 50 is not, across the sports
    // ground even 90 is, while inside the school 10 is shown but 30, or 4 of height, is not.
    struct { const char* what; Vec3 player, at; bool shown; } cases[] = {
        {"a neighbour", {100, 0, -50}, {140, 0, -50}, true},
        {"too far", {100, 0, -50}, {150, 0, -50}, false},
        {"across the sports ground", {100, 0, 210}, {100, 0, 300}, true},
        {"next door in school", {50, 0, 95}, {60, 0, 95}, true},
        {"at the corridor's other end", {50, 0, 95}, {80, 0, 95}, false},
        {"upstairs", {50, 0, 95}, {50, 4, 95}, false},
        {"in school, from the yard", {50, 0, 80}, {50, 0, 90}, false},
        {"behind the school's window", {50, 0, 84}, {50, 0, 90}, true},
    };
    for (auto [what, player, at, shown] : cases) {
        Yard yard;
        yard.player(player);
        auto who = yard.neighbour(1, at);
        // Without gravity and with a kinematic body nobody drops from the table's height before
        // the check.
        who->UseGravity = false;
        who->m_Rigidbody->setKinematic(true);
        yard.town.run(.1f);
        EXPECT_EQ(who->Mesh->active(), shown) << what;
        EXPECT_EQ(who->m_Animator->enabled(), shown) << what;
        EXPECT_EQ(who->m_RigidbodyCC->enabled(), shown) << what;
        EXPECT_EQ(who->LoopControl, !shown) << what;
    }
}

TEST(PeopleStep, WhoGotUpActsAgain) {
    TestWorld town;
    for (int paused : {0, -1}) {
        auto who = town.make<CharacterAI>("Cast/2");
        town.run(.1f);
        who->loopWait = paused;
        who->m_RagdollGenerater->isRagDoll = true;
        town.frames(1);
        who->m_RagdollGenerater->isRagDoll = false;
        int before = who->LoopCnt;
        town.frames(3);
        // Only a change is asked for, as the counter comes round and may be lower than before.
        EXPECT_NE(who->LoopCnt, before);
        EXPECT_EQ(who->loopWait, 0);
    }
}

TEST(PeopleStep, WhoFellThroughTheGroundStandsAgain) {
    // The value back is what the call returns, height is where the body must end up. The last row
    // shows that they are separate: from 300 it is brought down to 280, yet the answer is false.
    // NAN means that no ground is made.
    struct { const char* what; Vec3 at; float ground; bool back; float height; } cases[] = {
        {"under the park", {-100, 5, -100}, 7.8f, true, 7.81f},
        {"in the park", {-100, 8, -100}, 7.8f, false, 8},
        {"north of the hill, without ground", {0, -3, 400}, NAN, true, 7.8f},
        {"in a dip", {0, -1, 0}, 0, false, -1},
        {"below the town, without ground", {30, -3, -30}, NAN, true, 1},
        {"on the shrine's steps", {-10, 3, -175}, 0, false, 3},
        {"too high up", {0, 300, 0}, 0, false, 280},
    };
    for (auto [what, at, ground, back, height] : cases) {
        TestWorld town;
        if (!std::isnan(ground)) {
            auto floor = town.ground(ground);
            floor->setPosition({at.x, ground - 1, at.z});
        }
        auto body = point(at);
        town.frames(1);
        EXPECT_EQ(CharacterAI::FallOverCheck(body, false), back) << what;
        EXPECT_NEAR(body->position().x, at.x, .01f) << what;
        EXPECT_NEAR(body->position().y, height, .01f) << what;
        EXPECT_NEAR(body->position().z, at.z, .01f) << what;
    }
}
