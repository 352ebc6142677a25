/*
 * Follows an elevator through one long chain of events: it is called, carries the player to the
 * fourth floor, is called away to the second, and is then refused and accepted by the player at
 * the top. Each step needs the car where the step before left it. The doors are counted from 0, so
 * evDoors[3] belongs to floor 4.
 */
#include "platform/ui/touch_controls.hpp"
#include "tests/answer.hpp"
#include "tests/test_world.hpp"
#include "town/town_talk.hpp"
#include "zones/door_open.hpp"
#include "zones/elevator.hpp"

TEST(Elevator, TakesThePlayerToTheTopFloor) {
    TestWorld town("10:00");
    Scenes::load("Hollowmere");
    town.frames(3);
    auto car = World::first<EV>();
    auto player = World::find("vovuziItokoBody(Player");
    EXPECT_EQ(car->GetFloorsNumText(), (std::vector<std::string>{"1", "2", "3", "4"}));

    car->evDoors[0]->EVcall();                 // it is there already: only the doors open
    ASSERT_TRUE(town.runUntil([&] { return car->innerDoor->Slide.z > .9f && car->evDoors[0]->DoorOutside->Slide.z > .9f; }, 3));
    player->setPosition(car->object()->position() + Vec3{.6f, .1f, 0});
    town.run(.5f);
    auto choose = [&](int option) {                    // as the action button offers it
        // Down and up each get two frames, so that press and release are seen apart; the answer is
        // tapped only after both.
        for (auto press : {&TouchControls::keyDown, &TouchControls::keyUp}) {
            press("E");
            town.frames(2);
        }
        tapAnswer(option);
        town.frames(3);
    };
    choose(4);
    town.run(.3f);
    EXPECT_NEAR(car->object()->position().y, .04f, .01f) << "it waits for its door";
    auto above = [&] { return player->position().y - car->object()->position().y; };
    float lowest = above(), highest = lowest;
    // The condition also samples the player's height over the car each time it is asked, so the
    // spread covers the climb and not just its end.
    ASSERT_TRUE(town.runUntil([&] {
        lowest = std::min(lowest, above());
        highest = std::max(highest, above());
        return car->object()->position().y > 17.1f;
    }, 12));
    EXPECT_LT(highest - lowest, .05f) << "it neither sinks into the floor nor hops on it";
    town.run(2);
    EXPECT_EQ(car->NowFloor, 4);
    EXPECT_GT(car->innerDoor->Slide.z, .9f);
    EXPECT_NEAR(player->position().y, 17.1f, .2f);

    player->setPosition(player->position() - Vec3{3, 0, 0});
    town.run(.5f);
    for (auto& door : car->evDoors)
        for (auto& [arrow, way] : {std::pair{door->LightUp, 1.f}, {door->LightDown, -1.f}}) EXPECT_TRUE(!arrow || arrow->up().y * way > .9f) << "an arrow of floor " << door->Floor;
    car->evDoors[1]->EVcall();
    EXPECT_TRUE(car->evDoors[1]->LightDown->activeSelf() && !car->evDoors[1]->LightUp->activeSelf()) << "it comes down to whoever waits there";
    town.run(3);
    EXPECT_NEAR(player->position().y, 17.1f, .2f) << "who got off stays";
    EXPECT_TRUE(car->object()->position().y > 8 && car->object()->position().y < 17) << "it is on its way down, at " << car->object()->position().y;
    EXPECT_TRUE(town.runUntil([&] { return car->NowFloor == 2 && car->innerDoor->Slide.z > .9f; }, 20)) << "it comes to who has called it, and its door opens";
    EXPECT_NEAR(car->object()->position().y, car->evDoors[1]->EVtrm->position().y, .01f) << "level with that floor";
    // Refusing comes first, as accepting changes where the car is bound: after 2 the outside door
    // is still that of floor 2, after 1 it is that of floor 4. Going off to 4 m and back to 1 m
    // makes each answer follow a new approach.
    for (int answer : {2, 1}) {                        // whoever does not want to ride is not fetched
        for (float away : {4.f, 1.f}) {
            player->setPosition(car->evDoors[3]->object()->toWorld({-away, .1f, 0}));
            town.run(.5f);
        }
        choose(answer);
        town.run(1);
        EXPECT_EQ(car->evDoorOutside->Floor, answer == 1 ? 4 : 2);
    }
}
