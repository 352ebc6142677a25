/*
 * Puts a walker with chosen abilities into pools, over open ground and high in the air, and checks
 * when swimming, diving and flying begin, hold and end. A test builds its world anew for each
 * case, sets how the ability starts or stops, runs the world for some seconds and then compares
 * place, height and ability state. The pools come from makePool, whose surface lies at height 0,
 * so a negative y is below the surface. Abilities set to a manual start are begun through
 * TryStartAbility, and the checks that follow depend on that call having succeeded.
 */
#include "looks/dressing.hpp"
#include "looks/markers.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/jet_pack.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "save/setting_manager.hpp"
#include "tests/people/walker.hpp"
#include "tests/town/player_half.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"

// The floor is 1 m thick with its top at -deep, and the water reaches from there up to 0: for 3 m
// the floor's middle is at -3.5 and the water's at -1.5.
static void makePool(float deep) {
    block({0, -deep - 0.5f, 0}, {30, 1, 30});
    auto water = block({0, -deep / 2, 0}, {30, deep, 30});
    water->setLayer("Water");
    // As a trigger the water does not hold bodies up; a solid block would let her stand on the
    // surface.
    water->get<BoxCollider>()->setTrigger(true);
}

TEST(Swim, WhoFallsIntoDeepWaterSwimsAndShallowWaterIsWalkedThrough) {
    struct { float deep; bool swims; } cases[] = {{3, true}, {0.8f, false}};
    for (auto [deep, swims] : cases) {
        TestWorld town;
        makePool(deep);
        auto girl = Walker::with<Swim>({0, 1, 0});
        girl.body->get<Swim>()->m_StopType = AbilityStopType::Automatic;
        town.run(3);
        EXPECT_EQ(girl.body->get<Swim>()->m_Active, swims);
        // In the shallow pool she ends on the floor at -0.8; in the deep one she hangs at about
        // -1.15, well above the floor at -3.
        EXPECT_NEAR(girl.at().y, swims ? -1.15f : -0.8f, 0.12f);
        girl.push(0, 1);
        town.run(2);
        EXPECT_GT(girl.at().z, 1.2f);
        EXPECT_EQ(girl.body->get<Animator>()->is("Move.Swim"), swims);
    }
}

TEST(Swim, SheSwimsOnInAPoolThatIsHardlyDeeperThanShe) {
    TestWorld town;
    makePool(0.9f);
    auto girl = Walker::with<Swim>({0, -0.5f, -3});
    auto swim = girl.body->get<Swim>();
    // With 0.9 m of water and a swim depth of 0.85 m there are only 5 cm to spare, so a small bob
    // could end the swimming.
    swim->m_SwimDepth = 0.85f;
    swim->m_StopType = AbilityStopType::Automatic;
    town.run(1);
    girl.push(0, 1);
    // Looking after each tenth of a second catches a swim that stops and starts again, which one
    // look after five seconds would miss.
    for (int i = 0; i < 50; i++) {
        town.run(0.1f);
        ASSERT_TRUE(swim->m_Active) << i;
    }
    EXPECT_GT(girl.at().z, 3);
    // The pool ends at z 15, so at z 40 there is no water, and the automatic stop has to notice it
    // within a tenth of a second.
    girl.motor->SetPosition({0, 0.2f, 40});
    town.run(0.1f);
    EXPECT_FALSE(swim->m_Active);
}

TEST(Swim, WhoSwimsAgainstALowEdgeClimbsOut) {
    for (float edge : {0.25f, 1.5f}) {
        TestWorld town;
        makePool(2);
        // The block stands on the pool floor at -2, has its top at the height of the edge and
        // begins at z 3. For an edge of 0.25 m the middle is at -0.875 and the height 2.25 m.
        // Being past z 3 and above 0 therefore means that she is up on it.
        block({0, edge / 2 - 1, 8}, {30, edge + 2, 10});
        auto girl = Walker::with<Swim>({0, -1, 0});
        auto swim = girl.body->get<Swim>();
        swim->m_StopType = AbilityStopType::Automatic;
        girl.body->setTag("Player");
        girl.push(0, 1);
        town.run(5);
        EXPECT_EQ(swim->m_Active, edge > 1);
        EXPECT_EQ(girl.at().z > 3, edge < 1);
        EXPECT_EQ(girl.at().y > 0, edge < 1);
        EXPECT_EQ(TownPlayer::SwimModeNow, edge > 1);
    }
}

TEST(Dive, IsOfferedOnlyWhereTheWaterIsDeepEnough) {
    for (float deep : {0.9f, 3.f}) {
        PlayerHalf play;
        auto button = play.with(&TownButtons::TouchRig_ButtonDive);
        makePool(deep);
        auto girl = Walker::with<Swim, Dive>({0, 1, 0});
        girl.body->setTag("Player");
        girl.body->get<Swim>()->m_SwimDepth = 0.85f;
        girl.body->get<Swim>()->m_StopType = AbilityStopType::Automatic;
        girl.body->get<Dive>()->m_StartType = AbilityStartType::Manual;
        play.town.run(3);
        // She has to swim in both pools; otherwise a hidden button could just mean that she
        // stands, and not that the water is too shallow for a dive.
        ASSERT_TRUE(girl.body->get<Swim>()->m_Active) << deep;
        EXPECT_EQ(button->activeSelf(), deep > 2);
    }
}

TEST(Dive, GoesWhereOneLooks) {
    for (float down : {50.f, -50.f}) {
        TestWorld town;
        makePool(8);
        auto girl = Walker::with<Dive, Swim>({0, 1, 0});
        auto dive = girl.body->get<Dive>();
        girl.body->get<Swim>()->m_SwimDepth = 0.85f;
        girl.body->get<Swim>()->m_StopType = AbilityStopType::Automatic;
        dive->m_StartType = AbilityStartType::Manual;
        girl.body->get<Fall>()->setEnabled(false);     // she would sink to the bottom first
        town.run(2);
        ASSERT_TRUE(girl.motor->TryStartAbility(dive));
        town.run(1.5f);
        float before = girl.at().y;
        girl.body->get<Steering>()->look = Quat::angles(down, 0, 0);
        girl.push(0, 1);
        town.run(1);
        EXPECT_EQ(girl.at().y < before, down > 0) << before << " " << girl.at().y;
    }
}

TEST(Fly, RisesWhileAskedAndHangsInTheAir) {
    TestWorld town;
    town.ground();
    auto girl = Walker::with<Fly>();
    auto fly = girl.body->get<Fly>();
    fly->m_StartType = AbilityStartType::Manual;
    town.run(0.3f);
    ASSERT_TRUE(girl.motor->TryStartAbility(fly));
    EXPECT_FALSE(girl.motor->TryStartAbility(girl.body->get<Jump>()));
    fly->Jump();
    town.run(1);
    fly->JumpOFF();
    float height = girl.at().y;
    EXPECT_GT(height, 2);
    girl.push(0, 1);
    town.run(1);
    EXPECT_NEAR(girl.at().y, height, 0.1f);
    EXPECT_NEAR(girl.at().z, 3, 0.3f);
}

TEST(Fly, NobodyDropsOutOfTheSky) {
    constexpr float high = 20, gentle = 8, hop = 1.6f; // metres, metres a second, metres
    for (bool sea : {false, true}) {
        TestWorld town;
        if (sea) makePool(4);
        else town.ground();
        auto girl = Walker::with<Fly>({0, high, 0});
        auto fly = girl.body->get<Fly>();
        fly->m_StartType = AbilityStartType::Manual;
        ASSERT_TRUE(girl.motor->TryStartAbility(fly));
        // High up this begins a descent and does not end the flight: the loop below runs for as
        // long as the ability stays active.
        girl.motor->TryStopAbility(fly);
        while (fly->IsActive()) {
            float before = girl.at().y;
            town.run(0.1f);
            // A tenth of a second may take less than 0.8 m off her height, but it must take
            // something. A girl who hangs still thus fails the test instead of keeping the loop
            // going for ever.
            ASSERT_GT(girl.at().y, before - gentle * 0.1f);
            ASSERT_LT(girl.at().y, before);
        }
        EXPECT_LT(girl.at().y, hop);
        EXPECT_GT(girl.at().y, 0) << "under water";
    }
}

TEST(Fly, ABoostLastsTwentyStepsUnlessAWallIsNear) {
    // The wall's near face is at the given distance. Pushing towards it from 1 m gets no boost;
    // without a push the boost goes upwards, so the same wall does not matter.
    struct { float wall; bool pushes; float boost; } cases[] = {{50, true, 2}, {1, true, 1}, {1, false, 2}};
    for (auto [wall, pushes, boost] : cases) {
        TestWorld town;
        block({0, 1, wall + 0.5f}, {10, 6, 1});
        auto girl = Walker::with<Fly>();
        auto fly = girl.body->get<Fly>();
        fly->m_StartType = AbilityStartType::Manual;
        girl.motor->TryStartAbility(fly);
        girl.motor->m_InputVector = {0, 0, pushes ? 1.f : 0.f};
        fly->Boost(true);
        EXPECT_EQ(fly->BoostBai, boost);
        EXPECT_EQ(fly->BoostY > 0, !pushes);
        town.run(0.45f);
        EXPECT_EQ(fly->BoostBai, 1);
    }
}

TEST(Fly, ThePackUnfoldsOnlyIfItShallBeSeen) {
    for (bool seen : {true, false}) {
        TestWorld town;
        town.add<SettingManager>()->JetPackVisible = seen;
        auto girl = Walker::with<JetPackOpenClose, Fly>();
        auto fly = girl.body->get<Fly>();
        fly->m_StartType = AbilityStartType::Manual;
        girl.motor->TryStartAbility(fly);
        EXPECT_EQ(girl.body->get<JetPackOpenClose>()->Open, seen);
    }
}

TEST(Fly, ABroomIsPutAwayAfterLanding) {
    TestWorld town;
    town.ground();
    auto girl = copy(Resources::object("CharaPlayerGirl/vovuziItoko_Majo(Player"));
    auto broom = girl->inChildren<MajoHoukiScript>(true)->object();
    auto fly = girl->get<Fly>();
    town.run(.3f);
    EXPECT_FALSE(broom->activeSelf());
    ASSERT_TRUE(girl->get<RigidbodyCharacterController>()->TryStartAbility(fly));
    town.run(.3f);
    EXPECT_TRUE(broom->activeSelf());
    // No frame runs between this call and the check, so the broom has to be gone when the call
    // returns.
    fly->StopAbility(true);
    EXPECT_FALSE(broom->activeSelf());
}

TEST(Fly, WingsBeatInTheAirAndRestOnTheGround) {
    for (int number : {1, 2, 3}) {
        TestWorld town;
        town.ground();
        auto girl = copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"));
        auto wing = Dressing::ChangeWings(girl, number)->findBelow("WingL");
        auto beats = [&] {                             // degrees between its highest and its lowest
            town.run(.5f);
            // The limits start crossed over, so the first sample replaces both. The half second
            // before lets the change from rest to flight or back pass unmeasured; the twenty
            // samples then cover one second.
            float low = 90, high = -90;
            for (int i = 0; i < 20; i++) {
                town.run(.05f);
                // The height of the turned unit vector is the sine of its tilt: 0.5 gives 30
                // degrees.
                float tip = degrees(std::asin((wing->localRotation() * Right).y));
                low = std::min(low, tip), high = std::max(high, tip);
            }
            return high - low;
        };
        EXPECT_LT(beats(), 10) << number;
        auto fly = girl->get<Fly>();
        ASSERT_TRUE(girl->get<RigidbodyCharacterController>()->TryStartAbility(fly));
        EXPECT_GT(beats(), 40) << number;
        fly->StopAbility(true);
        EXPECT_LT(beats(), 10) << number;
    }
}
