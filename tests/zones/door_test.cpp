/*
 * Tries out one door by handing its trigger callbacks made-up contacts, so no bodies have to
 * collide. Its travel is stepped by hand at 30 frames to the second. The parts build on each
 * other: each begins with the door as the last one left it.
 */
#include "platform/physics.hpp"
#include "tests/people/person.hpp"
#include "town/town_doors.hpp"
#include "zones/door_open.hpp"

static Contact meeting(Ref<Object> who) {
    Contact contact;
    contact.other = who->get<Collider>();
    contact.otherObject = who;
    return contact;
}

static Ref<Object> visitor(const char* tag) {
    auto who = makeObject(tag);
    who->setTag(tag);
    who->setPosition({0, 0, 30});
    who->add<CapsuleCollider>();
    return who;
}

TEST(Doors, OpenForWhoComesAndCloseBehindTheLast) {
    TestWorld town;
    clockOnly(town);
    auto      door = town.make<DoorOpen>("Town/DoorGlass");
    Vec3      left = door->DoorL->localPosition(), right = door->DoorR->localPosition();
    town.frames(1);
    // Adding a half before the cast rounds to the nearest frame, so .4 s gives 12 frames and .5 s
    // gives 15.
    auto step = [&](float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 30 + .5f); i++) {
            town.frames(1);
            if (!TownDoors::now().DoorAnimeObj.empty() && TownDoors::now().DoorAnimeObj[0]) door->DoorAnime();
        }
    };

    auto girl = visitor("Player"), boy = visitor("Character 1"), ball = visitor("Ball");
    door->onTriggerEnter(meeting(ball));
    EXPECT_FALSE(door->Open);
    door->onTriggerEnter(meeting(girl));
    door->onTriggerEnter(meeting(boy));
    step(.4f);
    EXPECT_NEAR(door->DoorL->localPosition().x, left.x + .48f, .001f);
    EXPECT_NEAR(door->DoorR->localPosition().x, right.x - .48f, .001f);

    door->onTriggerLeave(meeting(girl));
    EXPECT_TRUE(door->Open);
    door->onTriggerLeave(meeting(boy));
    step(.5f);
    EXPECT_NEAR(door->DoorL->localPosition().x, left.x, .001f);
    EXPECT_FALSE(TownDoors::now().DoorAnimeObj[0]) << "a shut door costs nothing";

    door->onTriggerEnter(meeting(girl));       // she is taken away without leaving
    // No leave call comes, so the door has to give her up by itself: still open after 300 frames,
    // shut after 330.
    step(10);
    EXPECT_TRUE(door->Open);
    step(1);
    EXPECT_FALSE(door->Open);
}
