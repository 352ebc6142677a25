// Motorbikes, from where they stand in town.
#include "combat/projectile.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "town/town_warps.hpp"
#include "traffic/police_manager.hpp"
#include "vehicles/bike_control.hpp"

namespace {
// A Driver who takes motorbikes that already stand in town, by name. getsOn has to come first in a
// test, because it sets the bike that the later checks look at, and each further call replaces it.
struct Biker : Driver {
    // Null until getsOn has run, then the bike that was taken last.
    BikeControl* bike = nullptr;

    bool rides() { return body().get<RideBike>()->IsActive(); }
    // Moves the bike to the given place, unrotated, stands the player .9 to its left and taps E.
    // It looks once after half a second and does not wait any longer, so a slow mount counts as a
    // failure.
    bool getsOn(const char* name, Vec3 out = {56.6f, 0, -110}) {
        bike = World::find(name)->get<BikeControl>().get();
        bike->object()->setPose(out, {});
        stand(bike->object()->toWorld({-.9f, 0, 0}), 0);
        press("E", .1f);
        run(.5f);
        return rides();
    }
};
}

TEST(Motorbikes, GetOnPullAwayLeanIntoTheCurveAndStopToLetOneOff) {
    Biker it;
    ASSERT_TRUE(it.getsOn("Motorbike Police"));
    Object& bike = *it.bike->object();
    EXPECT_EQ(TownVehicles::now().m_Bike, it.bike);
    auto animator = it.body().get<Animator>();
    // While the bike still stands, both hands and both feet have to be within .08 of the points of
    // these names on it.
    for (auto [bone, goal] : {std::pair{Bone::LeftHand, "GripL"}, {Bone::RightHand, "GripR"}, {Bone::LeftFoot, "FootL"}, {Bone::RightFoot, "FootR"}})
        EXPECT_LT(distance(animator->bone(bone)->position(), bike.findBelow(goal)->position()), .08f) << goal;
    TouchControls::keyDown("W");
    it.run(1);
    EXPECT_EQ(it.bike->currentGear, 1);
    EXPECT_GT(bike.forward().y, 0) << "its front wheel dips into the road";
    it.run(3);
    // The rider has touched no gear key, so after four seconds of throttle the gearbox must have
    // shifted up by itself.
    EXPECT_GT(it.bike->currentGear, 1);
    EXPECT_GT(it.bike->speed, 50);
    float yaw = bike.angles().y;
    auto glows = [&] { return bike.findBelow("brakeLightMesh")->activeSelf(); };
    EXPECT_FALSE(glows()) << "nobody brakes";
    TouchControls::keyDown("A");
    it.run(.5f);
    // A steers left, which lowers the yaw: half a second has to bring more than 5 degrees.
    EXPECT_LT(turnBetween(yaw, bike.angles().y), -5);
    // An up vector below .97 means a tilt of more than about 14 degrees, to whichever side; the
    // next check tells the side.
    EXPECT_LT(bike.up().y, .97f) << "it does not lean";
    // The yaw alone, applied to -Right, gives the level direction to the bike's left. A positive
    // product with its up vector means that the top tips to the left, into this curve.
    EXPECT_GT(dot(bike.up(), Quat::angles(0, bike.angles().y, 0) * -Right), .1f) << "it leans out of the curve";
    TouchControls::keyUp("A");
    TouchControls::keyUp("W");
    TouchControls::keyDown("S");
    it.run(.2f);
    EXPECT_TRUE(glows());
    TouchControls::keyUp("S");
    it.press("N", .1f);
    EXPECT_TRUE(it.bike->Siren);
    it.press("E", .1f);
    // E at speed does not end the ride at once. She must still sit after the tap and be off within
    // the next 4 seconds.
    EXPECT_TRUE(it.rides()) << "she is thrown off at speed";
    EXPECT_TRUE(it.runUntil([&] { return !it.rides(); }, 4));
    it.expectFree("off the motorbike");
    EXPECT_FALSE(it.bike->Siren);
    // Once left, the bike is kinematic, so that forces no longer move it, and it stands within
    // about 11 degrees of upright.
    EXPECT_TRUE(bike.get<Body>()->isKinematic());
    EXPECT_GT(bike.up().y, .98f);
}

TEST(Motorbikes, LeaveTheGearsToTheirRiderIfTheyAreBuiltSo) {
    Biker it;
    ASSERT_TRUE(it.getsOn("Motorbike Police", {56.6f, 0, -180}));
    it.bike->automaticGear = false;
    TouchControls::keyDown("W");
    it.run(3);
    EXPECT_EQ(it.bike->currentGear, 1);
    // Taps a gear key, gives the gearbox .4 seconds and then compares gear and neutral together.
    // Both are needed, because gear 0 stands for two things: neutral when the flag is set, reverse
    // when it is not.
    auto shifts = [&](const char* key, int gear, bool neutral) {
        it.press(key, .1f);
        it.run(.4f);
        EXPECT_EQ(it.bike->currentGear, gear) << key;
        EXPECT_EQ(it.bike->NeutralGear, neutral) << key << " " << gear;
    };
    shifts("PageUp", 2, false);
    shifts("PageUp", 3, false);
    shifts("PageDown", 2, false);
    TouchControls::keyUp("W");
    // In second gear S may only brake: three seconds of it must end in a standstill and not in
    // driving backwards.
    it.press("S", 3);
    EXPECT_LT(it.bike->speed, .5f) << "the brake drives it back";
    shifts("PageDown", 1, false);
    shifts("PageDown", 0, true);
    it.press("W", 1);
    EXPECT_LT(it.bike->speed, .5f) << "it pulls without a gear";
    // High revs at a standstill show that the throttle reaches the engine and only the gear is
    // missing.
    EXPECT_GT(it.bike->motorRPM, 2500);
    shifts("PageDown", 0, false);
    // Reverse is the lowest step, so one more tap down changes nothing.
    shifts("PageDown", 0, false);
    Vec3 from = it.bike->object()->position();
    // In reverse it is the throttle, not the brake, that drives the bike back, here towards a
    // smaller z.
    it.press("W", 1.5f);
    EXPECT_LT(it.bike->object()->position().z, from.z - 1) << "it does not drive back";
    shifts("PageUp", 0, true);
    shifts("PageUp", 1, false);
}

TEST(Motorbikes, BoostForTenSecondsAndThenHaveToGather) {
    Biker it;
    ASSERT_TRUE(it.getsOn("Motorbike Police", {56.6f, 0, -180}));
    PoliceManager::Instance->EndChase();               // or patrol cars bar her way
    // Indexed by the bool of the loop: 0 holds the gain without boost, 1 the gain with it.
    float gained[2];
    for (bool boosts : {false, true}) {
        // Both runs start from the same place and from a standstill, and both are measured from
        // just above 52, so the boost is what makes the difference.
        it.bike->object()->setPose({56.6f, 0, -180}, {});
        it.bike->StopVehicle();
        it.run(.2f);
        TouchControls::keyDown("W");
        ASSERT_TRUE(it.runUntil([&] { return it.bike->speed > 52; }, 6));
        if (boosts) TouchControls::keyDown("Space");
        // Read before another frame passes, so no boosted frame is counted in the starting speed.
        float from = it.bike->speed;
        it.run(1.5f);
        gained[boosts] = it.bike->speed - from;
        // A missing particle system counts as not playing, which is right for the run without
        // boost.
        EXPECT_EQ(it.bike->shiftParticle1 && it.bike->shiftParticle1->playing(), boosts);
        if (boosts) { EXPECT_LT(it.bike->object()->toLocal(it.bike->shiftParticle1->object()->position()).z, -.5f) << "flames come out of the exhaust"; }
        TouchControls::keyUp("Space");
        TouchControls::keyUp("W");
    }
    EXPECT_GT(gained[true], gained[false] * 1.25f);
    // The boosted run comes last, so the store is read before it can refill. The 85 fits the ten
    // seconds in the test's name: at 10 a second, 1.5 seconds take 15 out of 100.
    EXPECT_NEAR(it.bike->powerShift, 85, 2);
}

TEST(Motorbikes, ShootWhereTheyGoIfTheyHaveATurret) {
    Biker it;
    struct { const char* name; bool shoots; } const bikes[] = {{"Motorbike3 Original2", true}, {"Motorbike Police", false}};
    for (auto& [name, shoots] : bikes) {
        ASSERT_TRUE(it.getsOn(name)) << name;
        EXPECT_EQ(TownButtons::now().TouchRig_AttackCar->active(), shoots) << name;
        it.press("J", .1f);
        auto balls = World::all<Projectile>();
        // The bool is compared as a number: exactly one ball for the bike with a turret, none for
        // the other.
        ASSERT_EQ(balls.size(), shoots) << name;
        for (auto& ball : balls) EXPECT_GT(it.bike->object()->toLocal(ball->object()->position()).z, 1.5f);
        it.press("E", .1f);
        it.run(1);
        EXPECT_FALSE(TownButtons::now().TouchRig_AttackCar->active()) << name;
        // A ball may have gone by itself in the meantime. Those left are removed, so that the
        // count for the next bike starts at none.
        for (auto& ball : balls)
            if (ball) ball->object()->destroyNow();
    }
}

TEST(Motorbikes, FallAsFastAsAnything) {
    Biker it;
    ASSERT_TRUE(it.getsOn("Motorbike Police"));
    it.bike->object()->setPosition({56.6f, 30, -110});
    // The stone falls beside the bike from the same height and is the measure for it. In one
    // second free fall takes about 4.9, which brings it from 30 to roughly 25.
    auto stone = it.throwBox({66.6f, 30, -110}, {});
    it.run(1);
    EXPECT_LT(stone->position().y, 26);
    EXPECT_NEAR(it.bike->object()->position().y, stone->position().y, .3f);
}

TEST(Motorbikes, HoweverARideEndsOneStandsOnFreeGround) {
    Biker it;
    // The lambdas look up it.bike when they run, so they act on the bike just mounted. Vanishing
    // comes last, because nothing switches the bike on again afterwards.
    struct { const char* how; std::function<void()> end; } const ends[] = {
        {"in the air", [&] { it.bike->object()->setPosition({56.6f, 12, -100}); it.body().get<RideBike>()->StopAbility(true); }},
        {"in the sea", [&] { it.bike->object()->setPosition({40, -1, -330}); it.run(3); EXPECT_TRUE(it.body().get<Swim>()->IsActive()); it.stand({56.6f, 0, -120}, 0); }},
        {"wrecked", [&] { it.bike->BrokenFlag = true; }},
        {"warped away", [&] { TownWarps::now().Warp(World::find("Warp_Beach")); }},
        {"it vanishes", [&] { it.bike->object()->setActive(false); }},
    };
    for (auto& end : ends) {
        ASSERT_TRUE(it.getsOn("Motorbike3 Original2")) << end.how;
        end.end();
        it.frames(2);
        it.expectFree(end.how);
        // Two frames are too short for a fall from 12, so a bike left in the air must be set down
        // at once.
        EXPECT_LT(it.bike->object()->position().y, 2) << end.how << ": it hangs in the air";
        EXPECT_FALSE(TownVehicles::now().m_Bike) << end.how;
        // Otherwise the next round would begin with a wreck.
        it.bike->BrokenFlag = false;
    }
}

TEST(Motorbikes, OfThePoliceAreNotTakenBeforeAnOfficersEyes) {
    Biker it;
    Ref<Object> officer;
    // Empty entries and inactive officers are passed over; of the others the last one is taken.
    for (auto& one : StudentManager::Instance->Polices)
        if (one && one->active()) officer = one;
    ASSERT_TRUE(officer);
    // The bike that may be taken comes first: an officer who already gives chase would spoil the
    // check that he stays calm.
    for (auto [name, chased] : {std::pair{"Motorbike3 Original2", false}, {"Motorbike Police", true}}) {
        // Put back for each bike, about 4 from where it is mounted, since he may have walked off
        // in between.
        officer->get<RigidbodyCharacterController>()->SetPosition({60, 0, -112});
        ASSERT_TRUE(it.getsOn(name));
        EXPECT_EQ(officer->get<CharacterAI>()->isAttacker(), chased) << name << " " << distance(officer->position(), TownPlayer::now().cPos);
        it.body().get<RideBike>()->StopAbility(true);
        // Clears the place, for the next bike is mounted on the same spot.
        it.bike->object()->setPosition({56.6f, 0, -140});
    }
}
