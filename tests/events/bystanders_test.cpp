// Who is about without a timetable, as the player meets them.
#include "events/bystanders.hpp"

#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "tests/people/person.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "tests/events/visit.hpp"
#include "vehicles/vehicle_base_controller.hpp"

namespace {
/// An empty square, and a player without a body who can be anywhere.
struct Square : TestWorld {
    // Every `go()` relies on this clock, so it is created with the world, before a test places
    // anybody.
    Ref<SystemManager> clock = clockOnly(*this);
    Ref<Object>        all = makeObject("Bystanders");

    Square() { ground(); }
    // Makes one place below `all`, with the numbers of whoever may stand there in `Who` and the
    // hours given as text. Without hours the place is open around the clock. The tests call this
    // before `open()`, so that the places already hang below `all` when `Bystanders` is added to
    // it.
    Ref<Bystander> place(std::vector<int> who, Vec3 at, const char* hours = "00:00-24:00") {
        auto spot = makeObject("Place", all);
        spot->setPosition(at);
        auto one = spot->add<Bystander>();
        one->Who = std::move(who);
        one->setHours(hours);
        return one;
    }
    void open() { all->add<Bystanders>(); }
    // Moves the player by writing `cPos` alone, as there is no body to carry along. The hour
    // becomes seconds, so 7.5 is 27000. The run afterwards gives the bystanders time to come or go
    // before a test looks at them.
    void go(Vec3 player, float hour, int day = 1) {
        TownPlayer::now().cPos = player;
        TownHours::now().GameTime = hour * 3600;
        TownHours::now().day = day;
        run(1.5f);
    }
};
// Distances from the origin, where most places stand: at 200 metres nobody is expected to have a
// body, at 14 everybody whose hour it is.
constexpr Vec3 Far{200, 0, 0}, Near{14, 0, 0};
}

TEST(Bystanders, AreThereAtTheirHoursForWhoeverComes) {
    Square it;
    // The second place is open across midnight, so its end, 02:00, is a smaller number than its
    // beginning.
    auto   day = it.place({237}, {}, "07:30-17:00"), night = it.place({238}, {2, 0, 0}, "21:00-02:00");
    it.open();
    // The rows run in order, and each starts from what the last one left. 1.9 is 6840 seconds,
    // still before 02:00 at 7200, while 2.1 is 7560 and past it. The return to `Far` at noon shows
    // that distance alone takes a body away.
    struct { Vec3 player; float hour; bool day, night; } cases[] = {
        {Far, 12, false, false}, {Near, 12, true, false}, {Far, 12, false, false}, {Near, 19, false, false},
        {Near, 21.1f, false, true}, {Near, 1.9f, false, true}, {Near, 2.1f, false, false},
    };
    for (auto& [player, hour, byDay, byNight] : cases) {
        it.go(player, hour);
        EXPECT_EQ(day->Body.alive(), byDay) << hour;
        EXPECT_EQ(night->Body.alive(), byNight) << hour;
    }
    // Hours that cannot be read are refused with an exception.
    EXPECT_THROW(day->setHours("noon"), std::invalid_argument);
}

TEST(Bystanders, NeitherComeNorGoBeforeThePlayersEyes) {
    Square it;
    // Fifteen metres along z, which is straight ahead of the camera at turn 0 and behind it at
    // 180.
    auto   one = it.place({237}, {0, 0, 15}, "07:30-17:00");
    it.open();
    auto eye = TownCamera::now().mainCamera = it.add<Camera>("Eye", {0, 1, 0});
    auto look = [&](float turn) { eye->object()->setRotation(Quat::angles({0, turn, 0})); };
    look(0);
    // At 7 he is not due yet, so he is certainly absent when his hour comes while the camera looks
    // at his place.
    it.go({}, 7);
    it.go({}, 8);
    EXPECT_FALSE(one->Body) << "out of nothing";
    look(180);
    it.go({}, 8);
    EXPECT_TRUE(one->Body);
    look(0);
    // His time ended at 17:00, yet he stays as long as he is in the picture, and leaves once the
    // camera has turned.
    it.go({}, 17.5f);
    EXPECT_TRUE(one->Body) << "into nothing";
    look(180);
    it.go({}, 17.5f);
    EXPECT_FALSE(one->Body);
}

TEST(Bystanders, NobodyIsInTwoPlacesAtOnce) {
    Square it;
    // Three places share two people, so whichever two are filled first use up both numbers and the
    // third stays empty.
    auto   first = it.place({237, 238}, {}), second = it.place({237, 238}, {3, 0, 0}), third = it.place({237, 238}, {6, 0, 0});
    it.open();
    it.go(Near, 12);
    EXPECT_TRUE(first->Body && second->Body);
    EXPECT_NE(first->Is, second->Is);
    EXPECT_FALSE(third->Body);
}

TEST(Bystanders, HoldWhatTheirMotionNeeds) {
    Square it;
    auto   one = it.place({237}, {});
    // One motion in the list that needs a thing is enough: "laugh01" needs nothing, but
    // "on_a_call" beside it puts a phone into the left hand. What a place names in `Holds` is
    // expected in the right one.
    struct { std::vector<std::string> does; const char *own, *right, *left; } cases[] = {
        {{"laugh01"}, "", "", ""}, {{"laugh01", "on_a_call"}, "", "", "SmartPhone"}, {{"Taking a Photograph"}, "", "SmartPhone", ""}, {{"drink 03"}, "TeaCup", "TeaCup", ""}};
    for (auto& [does, own, right, left] : cases) {
        // `hands()` works from these two fields without a body, so the square need not be opened
        // and one place serves all cases.
        one->Does = does;
        one->Holds = own;
        EXPECT_EQ(one->hands().right, right) << does.back();
        EXPECT_EQ(one->hands().left, left) << does.back();
    }
}

TEST(Bystanders, WhoFellIsBackOnTheNextDay) {
    Square it;
    auto   one = it.place({237}, {});
    it.open();
    it.go(Near, 12);
    ASSERT_TRUE(one->Body);
    one->Body->get<Health>()->m_CurrentHealth = 0;
    // Going away and coming back on the same day would bring a fresh body for anybody else. The
    // day changes only while the player is far off.
    it.go(Far, 12);
    it.go(Near, 13);
    EXPECT_FALSE(one->Body);
    it.go(Far, 13, 2);
    it.go(Near, 13, 2);
    EXPECT_TRUE(one->Body);
}

TEST(Bystanders, NobodyStoopsRightBesideThePlayer) {
    Square it;
    auto   keeper = it.place({277}, {});
    keeper->Does = {"Goalkeeper Ready"};
    it.open();
    it.go(Near, 12);
    ASSERT_TRUE(keeper->Body);
    // Reads the bone anew at each call, so the same lambda measures every pose.
    auto head = [&] { return keeper->Body->get<Animator>()->bone(Bone::Head)->position().y; };
    float ready = head();
    it.go({0, 0, .7f}, 12);
    float upright = head();
    EXPECT_GT(upright, ready + .1f) << "a hand at a schoolgirl's skirt";
    // This step has to follow the one at .7: whoever has stood up stays up while the player backs
    // off a little, and crouches again only further away.
    it.go({0, 0, 1.2f}, 12);
    EXPECT_NEAR(head(), upright, .03f) << "bobs up and down";
    it.go({0, 0, 3}, 12);
    EXPECT_LT(head(), upright - .1f);
}

TEST(Bystanders, LeaveRoomForWhoeverTakesAnInstrument) {
    Visit stage;
    stage.go({356, 4.8f, 130}, 12, 8);
    int band = 0, free = 0;
    for (auto& prop : World::all<VehicleBaseController>()) {
        // Only instruments within eight metres of the middle of the stage count.
        if (distance(prop->object()->position(), {351, 5.6f, 130}) > 8) continue;
        // An instrument with a rider belongs to the band, any other is free for the player.
        prop->RidingCharacter ? band++ : free++;
        for (auto& one : World::all<CharacterStatus>()) {
            bool player = one == TownPlayer::now().m_CharacterStatus, near = distance(one->object()->position(), prop->object()->position()) < 1.2f;
            EXPECT_FALSE(near && !player && !prop->RidingCharacter) << one->Name << " at " << prop->object()->name();
        }
    }
    EXPECT_GE(band, 1) << "the drummer";
    EXPECT_GE(free, 4);
}

TEST(Bystanders, SquatTogetherButNotRightBesideWhoStands) {
    // At .6 metres a standing neighbour keeps one upright, but a squatting one does not. At 1.5
    // metres it no longer matters that the other stands.
    struct { const char* other; float away; bool squats; } cases[] = {{"Relaxed Stand", 1.5f, true}, {"Relaxed Stand", .6f, false}, {"Squatting Down", .6f, true}};
    for (auto& [other, away, squats] : cases) {
        // A new square for each row, so that no pose is carried over from the last.
        Square it;
        auto   one = it.place({277}, {}), friendly = it.place({276}, {0, 0, away});
        one->Does = {"Squatting Down"};
        friendly->Does = {other};
        it.open();
        it.go(Near, 12);
        // The second visit gives both another second and a half with their bodies already there,
        // as the pose of one depends on the other.
        it.go(Near, 12);
        ASSERT_TRUE(one->Body && friendly->Body);
        // A head lower than 1.2 metres counts as squatting.
        EXPECT_EQ(one->Body->get<Animator>()->bone(Bone::Head)->position().y < 1.2f, squats) << other << " at " << away;
    }
}
