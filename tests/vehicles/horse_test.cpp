// The riding club's horses carry whoever gets up on them.
#include "combat/health.hpp"
#include "people/abilities/sit.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/sound_source.hpp"
#include "tests/answer.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "town/town_warps.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/rideable_object.hpp"

namespace {
// A Driver with one horse of its own. getsUp sets the horse back on the same spot before it
// mounts, so a test can call it again once a ride has ended, and ride() hands out the ability
// whose state tells how far mounting has come.
struct Horseman : Driver {
    Ref<RideableObject> horse = make<RideableObject>("Animal/Blitz", {56.6f, 0, -110});

    Ride& ride() { return *body().get<Ride>(); }
    // The side is an offset along the horse's own x axis: -1 stands the player at its left, 1 at
    // its right. Mounting takes time, so this waits up to 4 seconds for the state Rides and
    // returns false if it does not come.
    bool  getsUp(float side) {
        horse->object()->setPose({56.6f, 0, -110}, {});
        stand(horse->object()->toWorld({side, 0, 0}), 0);
        press("E", .1f);
        return runUntil([&] { return ride().m_RideID == Ride::Rides; }, 4);
    }
};
}

TEST(Horses, AreMountedFromEitherSideGoWhereOneLooksAndLetOneDown) {
    Horseman it;
    auto& legs = *it.horse->object()->get<RigidbodyCharacterController>();
    // Read before the first mount, because this is the value that has to be back after each ride.
    float walks = legs.m_RootMotionSpeedMultiplier;
    for (float side : {-1.f, 1.f}) {
        ASSERT_TRUE(it.getsUp(side)) << side;
        EXPECT_EQ(it.horse->m_UseRightMount, side > 0);
        it.run(.3f);
        auto hips = it.body().get<Animator>()->bone(Bone::Hips);
        EXPECT_LT(distance(hips->position(), it.horse->SitPosition->position()), .2f) << side;
        Vec3 from = it.horse->object()->position();
        it.press("W", 3);
        // The horse starts unrotated, so forward is +z: from about -110 it has to get past -100 in
        // three seconds.
        EXPECT_GT(it.horse->object()->position().z - from.z, 10) << "it does not gallop";
        EXPECT_LT(distance(hips->position(), it.horse->SitPosition->position()), .3f) << "the rider stays behind";
        EXPECT_TRUE(it.horse->object()->get<CarAttack>()->ON);
        it.press("E", .1f);
        EXPECT_TRUE(it.runUntil([&] { return !it.ride().IsActive(); }, 4));
        it.expectFree("off the horse");
        // Compared exactly, since the old multiplier has to be put back and not merely approached.
        EXPECT_EQ(legs.m_RootMotionSpeedMultiplier, walks) << "it gallops on without a rider";
        EXPECT_FALSE(it.horse->isRiding || it.horse->object()->get<CarAttack>()->ON);
    }
}

TEST(Horses, HoweverARideEndsOneStandsOnFreeGround) {
    Horseman it;
    // The horse is destroyed last, because getsUp needs it at the start of each round.
    struct { const char* how; std::function<void()> end; } const ends[] = {
        {"warped away", [&] { TownWarps::now().Warp(World::find("Warp_Beach")); }},
        {"thrown off", [&] { it.ride().ResetRideID(); it.ride().StopAbility(); }},
        {"the horse is gone", [&] { it.horse->object()->destroyNow(); }},
    };
    for (auto& end : ends) {
        ASSERT_TRUE(it.getsUp(-1)) << end.how;
        end.end();
        it.frames(2);
        EXPECT_FALSE(it.ride().IsActive()) << end.how;
        it.expectFree(end.how);
    }
}

TEST(Horses, HurtNobodyInTheirWay) {
    TestWorld town;
    town.managers();
    town.ground();
    auto horse = town.make<RideableObject>("Animal/Blitz")->object();
    Vec3 place{0, 0, 2.5f};
    auto other = town.make<Health>("Cast/212", place);
    // A bare object serves as rider here: the horse counts as driven without anybody going through
    // the mounting.
    CarManager::DriverChanged(*horse, makeObject("Rider"));
    town.run(.2f);
    // With the controller off, the velocity set on the body is what moves the horse. One second at
    // 6 covers more than the 2.5 at which the other one stands.
    horse->get<RigidbodyCharacterController>()->setEnabled(false);
    horse->get<Body>()->setVelocity(Forward * 6);
    town.run(1);
    EXPECT_EQ(other->m_CurrentHealth, other->m_MaxHealth);
    // Being nudged aside by less than 1 is allowed, losing health is not.
    EXPECT_LT(distance(other->object()->position(), place), 1);
}

TEST(Horses, CarryAFriendToo) {
    Horseman it;
    ASSERT_TRUE(it.getsUp(-1));
    // About 2.6 from the horse, so she has to walk up to it before she can sit.
    Object& mate = it.takeFriend({55, 0, -112});
    mate.get<CharacterAI>()->isDefendCharaRide = true;         // she has only just joined
    EXPECT_TRUE(it.runUntil([&] { return mate.get<Sit>()->IsActive(); }, 10)) << "left behind";
    it.press("W", 2);
    EXPECT_LT(distance(mate.position(), it.horse->object()->position()), 2);
    it.press("E", .1f);
    EXPECT_TRUE(it.runUntil([&] { return !it.ride().IsActive() && !mate.get<Sit>()->IsActive(); }, 5));
}

TEST(Horses, AnswerWithTheirVoice) {
    Horseman it;
    // The horse is entered as the partner before the talk opens, so that the greeting goes to it.
    TownPlayer::now().m_CharacterStatus->GiveChara = it.horse->object();
    TownTalk::now().ShowTalk();
    tapInTalk("Greet");
    it.frames(2);
    auto voice = World::find("TempAudio");
    ASSERT_TRUE(voice);
    EXPECT_EQ(voice->get<SoundSource>()->clip, Clip::find("CarAttack.m_DefaultImpactSound_Horse"));
}
