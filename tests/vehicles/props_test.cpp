// Bicycles, segways, prams: from the street where they stand to where they are left.
#include "combat/health.hpp"
#include "events/big_ball.hpp"
#include "looks/markers.hpp"
#include "music/played_sound.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "platform/animation.hpp"
#include "platform/resources.hpp"
#include "platform/ui/images.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "town/town_vehicles.hpp"
#include "town/town_warps.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_ride.hpp"
#include "vehicles/vehicle_base_controller.hpp"

#include <map>

namespace {
// A Driver for everything that is ridden through a VehicleBaseController. takes chooses one from
// the town and brings it to the street, getsOn mounts whatever prop holds, so a test can also set
// prop itself, or call getsOn alone to mount the same one again.
struct Rider : Driver {
    Ref<VehicleBaseController> prop;

    /// Takes the one that stands nearest to that place, out into the empty street.
    bool takes(const char* name, Vec3 near, Vec3 out = {56.6f, 0, -100}) {
        // prop is itself the best find so far, so one left from an earlier call competes from
        // where it stands now, whatever its name. Tests that go on to another kind therefore empty
        // prop first.
        for (auto& one : World::all<VehicleBaseController>(true))
            if (one->name() == name && (!prop || distance(one->object()->position(), near) < distance(prop->object()->position(), near))) prop = one;
        if (!prop) return false;
        prop->object()->setPose(out, {});
        return getsOn();
    }
    bool getsOn() {
        stand(prop->object()->toWorld({-.9f, 0, 0}), 0);
        press("E", .1f);
        run(.6f);
        // Riding something else that happened to be nearer counts as a failure too.
        return TownVehicles::now().m_VehicleBase == prop;
    }
    float gap(Bone bone, const Ref<Object>& goal) { return distance(body().get<Animator>()->bone(bone)->position(), goal->position()); }
};
}

TEST(Props, WhatStandsInTownIsRiddenByKeysAndLeftWhereItStops) {
    // least and most bound how far two seconds of W carry each one. The Jitensya, for example, has
    // to get between 8 and 12 away, which is 4 to 6 a second.
    struct { const char* name; Vec3 near; float least, most; } const all[] = {
        {"Jitensya", {87.4f, 0, -44}, 8, 12}, {"Segway", {88, 0, 14}, 7, 10.5f}, {"JitensyaChild", {7, 0, -139}, 4.5f, 7}, {"Sanrinsya", {2, 0, -139}, 2.4f, 4}, {"BabyCar", {9, 0, -139}, 2.4f, 4},
        {"WheelchairSport", {150, 3, -154}, 3.5f, 6},
    };
    Rider it;
    for (auto& one : all) {
        it.prop = {};
        ASSERT_TRUE(it.takes(one.name, one.near)) << one.name;
        Object& prop = *it.prop->object();
        for (auto [hand, grip] : {std::pair{Bone::LeftHand, it.prop->IKPoints.leftHand}, {Bone::RightHand, it.prop->IKPoints.rightHand}}) EXPECT_LT(it.gap(hand, grip), .08f) << one.name;
        // Matches the child's bicycle as well. These two have the bell button, and they are also
        // the ones that need a foot on the ground while they stand.
        bool rings = std::string(one.name).starts_with("Jitensya");
        EXPECT_EQ(TownButtons::now().TouchRig_ButtonSiren->activeSelf(), rings) << one.name;
        it.press("N", .1f);
        Vec3 from = prop.position();
        // Kept from the standing prop, because the left foot gets another goal once it rolls. The
        // check below compares this old point with the new one, which has to be higher.
        auto rests = it.prop->IKPoints.leftFoot;
        TouchControls::keyDown("W");
        it.run(2);
        // A prop with no foot goal, or with one named FootL, has no separate resting point; that
        // is accepted for anything but a bicycle.
        if (rests && rests->name() != "FootL") { EXPECT_LT(rests->position().y, it.prop->IKPoints.leftFoot->position().y) << one.name << ": a foot drags over the ground"; }
        else EXPECT_FALSE(rings) << one.name << ": nobody holds it while it stands";
        TouchControls::keyUp("W");
        it.frames(2);
        // The straight line from start to end, taken before the turn so that the curve does not
        // shorten it.
        float gone = distance(prop.position(), from);
        EXPECT_TRUE(gone > one.least && gone < one.most) << one.name << " went " << gone;
        // One second of D has to turn it from 0 to somewhere between 78 and 102 degrees.
        it.press("D", 1);
        EXPECT_NEAR(prop.angles().y, 90, 12) << one.name;
        it.press("E", .1f);
        it.expectFree(one.name);
        EXPECT_TRUE(prop.get<Body>()->isKinematic()) << one.name;
        EXPECT_FALSE(it.prop->RidingCharacter) << one.name;
        // Parked 40 behind the starting place, out of the way of the next one.
        prop.setPosition({56.6f, 0, -140});
    }
    // N was pressed on each of them, with or without a bell, so one look at the log at the end
    // covers them all.
    EXPECT_EQ(it.logged().find("BellSound"), std::string::npos) << "nobody knows the sound of a bell";
}

TEST(Props, WhoDancesInTheRingJustWalksAwayFromIt) {
    Rider it;
    auto place = it.make<VehicleBaseController>("Ride/BonDance", {56.6f, 0, -100});
    it.stand({56.6f, 0, -100.3f}, 0);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return TownVehicles::now().m_VehicleBase == place; }, 2));
    it.run(1);
    // Walking straight on does not break off the dance, while a step to the side does.
    it.press("W", .5f);
    EXPECT_EQ(TownVehicles::now().m_VehicleBase, place);
    it.press("D", .3f);
    it.expectFree("the dance");
}

TEST(Props, SticksAreInTheHandsOfWhoeverPlays) {
    Rider it;
    // Six apart, so that the player reaches only the game at hand.
    struct { const char* name; float z; } const games[] = {{"Obj/Obj_Suikawari", -100}, {"Room/Taiko", -106}, {"Obj/DrumSet", -112}, {"Obj/Eguitar", -118}};
    for (auto& [name, z] : games) {
        auto thing = copy(Resources::object(name), {56.6f, 0, z}, {});
        auto game = thing->inChildren<VehicleBaseController>();
        // Not each of these has a MoveObj; without one the check on it further down passes.
        auto ready = thing->find("MoveObj");
        it.stand(game->object()->position(), 0);
        // The same key takes up the game and puts it down again, so plays is the state expected
        // after each tap.
        for (bool plays : {true, false}) {
            it.press("E", .1f);
            EXPECT_TRUE(it.runUntil([&] { return bool(it.body().inChildren<ItemEquipHandR>()) == plays; }, 2)) << name << plays;
            EXPECT_EQ(TownVehicles::now().m_VehicleBase == game, plays) << name;
            if (std::string(name) == "Obj/DrumSet") { EXPECT_EQ(it.body().inChildren<ItemEquipHandL>().alive(), plays) << "two sticks"; }
            // While the game is on, the player changes to somebody else and back: from 0 to 1 and
            // back to 0, from any other number to 0 and back. The checks that follow, and putting
            // the game down, must still work after that.
            if (int player = TownPlayer::now().m_CharaNum; plays)
                for (int who : {player ? 0 : 1, player}) TownPlayer::now().ChangeSelectCharacter(who, true);
            EXPECT_FALSE(TownButtons::now().TouchRig_ChangePose->active()) << name << " is played in one way only";
            // What lies ready is hidden while somebody plays and shown again afterwards.
            EXPECT_TRUE(!ready || ready->active() != plays) << name;
            it.run(1);
        }
    }
}

TEST(Props, EachInstrumentHasItsOwnSound) {
    TestWorld town;
    // From a sound to the instrument that had it first. emplace leaves an existing entry alone, so
    // a second instrument with the same sound gets false and can name the first.
    std::map<std::string, std::string> whose;
    for (std::string name : {"Obj/DrumSet", "Obj/DJSet", "Obj/Synthe", "Obj/Eguitar", "Obj/Bassguitar"}) {
        auto played = town.make<PlayedSound>(name);
        ASSERT_TRUE(played) << name;
        auto [other, isNew] = whose.emplace(played->Sound, name);
        EXPECT_TRUE(isNew) << name << " sounds like " << other->second;
    }
}

TEST(Props, OneHangsOnAPoleOrABarSwingsAndLetsGo) {
    Rider it;
    for (auto [name, slot] : {std::pair{"Pole", 2}, {"Tetsubou", 0}}) {
        TownPlayer::now().ChangeSelectCharacter(slot, true);
        it.run(1);
        auto thing = World::find(name);
        ASSERT_TRUE(thing) << name;
        it.stand(thing->toWorld({0, 0, -.8f}), 0);
        it.press("E", .1f);
        auto sit = it.body().get<Sit>();
        it.run(1);
        ASSERT_TRUE(sit->IsActive()) << name;
        it.run(.5f);
        // Her direction after hanging for a while. A product below .98 means that she has turned
        // by more than about 11 degrees since.
        Vec3 looked = it.body().forward();
        EXPECT_TRUE(it.runUntil([&] { return dot(looked, it.body().forward()) < .98f; }, 2)) << name << " does not turn";
        auto hands = it.body().get<Animator>();
        // The goal is the point on the thing's own axis at the height of her hand, so only the
        // distance sideways from the axis counts, however high she holds on.
        EXPECT_LT(distance(hands->bone(Bone::LeftHand)->position(), thing->toWorld({0, thing->toLocal(hands->bone(Bone::LeftHand)->position()).y, 0})), .6f) << name;
        it.press("E", .1f);
        EXPECT_FALSE(sit->IsActive()) << name;
        it.expectFree(name);
    }
}

/// The stand is as high as its singer, and each pose says which hands hold it.
TEST(Props, SingersHoldTheMicrophoneWithTheHandsThatTheyDoNotSpeakWith) {
    // One entry for each pose, in the order in which V goes through them, with the hands that rest
    // on the stand. In the second pose neither does.
    struct { bool left, right; } const holds[] = {{true, false}, {false, false}, {true, false}, {true, false}, {true, false}, {false, true}, {false, true}};
    Rider it;
    for (auto& one : World::all<VehicleBaseController>(true))
        if (one->name() == "MicStand2") it.prop = one;
    ASSERT_TRUE(it.prop);
    // The controller sits below the stand; it is the parent that is fitted to the singer's height
    // and has to be measured.
    Object& stand = *it.prop->object()->parent();
    for (int slot : {0, 2}) {
        TownPlayer::now().ChangeSelectCharacter(slot, true);
        it.run(1);
        it.stand(it.prop->object()->position(), stand.angles().y);
        TouchControls::keyDown("E");
        // Counted in frames, because the question for a song has to be open before the answer is
        // written below.
        it.frames(3);
        TouchControls::keyUp("E");
        it.frames(10);
        TownTalk::now().ChoiceSentakusi = 0;           // it asks for a song: none
        it.frames(30);
        it.run(1);
        ASSERT_EQ(TownVehicles::now().m_VehicleBase, it.prop) << it.body().name();
        auto changesPose = TownButtons::now().TouchRig_ChangePose;
        // Character 1 does not sing here, so the button has to go away for that one and come back
        // with the singer. The first round changes nobody and checks the plain case.
        for (int who : {slot, 1, slot}) {
            if (who != TownPlayer::now().m_CharaNum) TownPlayer::now().ChangeSelectCharacter(who, true);
            it.run(.1f);
            EXPECT_EQ(changesPose->active(), who == slot) << "the button is for whoever holds the microphone";
        }
        // 1.45 is measured in the stand's own space and so follows its scale. It has to end up
        // about .08 above the head bone, for tall and small singers alike.
        EXPECT_NEAR(stand.toWorld({0, 1.45f, 0}).y, it.body().get<Animator>()->bone(Bone::Head)->position().y + .08f, .12f) << it.body().name();
        for (auto& hand : holds) {
            // Compared for equality, so this fails both when a hand misses the stand and when one
            // that should be free still holds it.
            EXPECT_EQ(it.gap(Bone::LeftHand, it.prop->IKPoints.leftHand) < .02f, hand.left) << it.prop->AnimeState;
            EXPECT_EQ(it.gap(Bone::RightHand, it.prop->IKPoints.rightHand) < .02f, hand.right) << it.prop->AnimeState;
            it.press("V", .1f);
            it.run(.5f);
        }
        it.press("E", .1f);
        it.run(.5f);
        EXPECT_FALSE(TownVehicles::now().m_VehicleBase);
        EXPECT_FALSE(changesPose->active());
        // The fitting to the singer must be undone exactly, or the next one would start from the
        // wrong size.
        EXPECT_EQ(stand.scale(), (Vec3{1, 1, 1}));
    }
}

/// Boy, girl and child hold the bars with bent arms, and their feet find the pedals.
TEST(Props, EveryPlayerFitsOnABicycle) {
    Rider it;
    float high = 0;
    for (int slot : {0, 1, 2}) {
        TownPlayer::now().ChangeSelectCharacter(slot, true);
        it.run(1);
        // Nine apart for each slot, at -100, -109 and -118, so that a bicycle left behind does not
        // stand in the next one's way.
        ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}, {56.6f, 0, -100.f - 9 * static_cast<float>(slot)})) << it.body().name();
        it.run(.5f);
        auto& holds = it.prop->IKPoints;
        auto  body = it.body().get<Animator>();
        auto  between = [&](Bone a, Bone b) { return distance(body->bone(a)->position(), body->bone(b)->position()); };
        EXPECT_LT(it.gap(Bone::LeftHand, holds.leftHand), .02f) << it.body().name();
        EXPECT_LT(it.gap(Bone::RightHand, holds.rightHand), .02f) << it.body().name();
        EXPECT_LT(it.gap(Bone::RightFoot, holds.rightFoot), .04f) << it.body().name();
        // Upper arm and forearm together are the reach of a stretched arm. With .3 and .25, for
        // example, the hand has to stay within .539 of the shoulder end, which leaves the elbow
        // bent.
        EXPECT_LT(between(Bone::LeftArm, Bone::LeftHand), .98f * (between(Bone::LeftArm, Bone::LeftForearm) + between(Bone::LeftForearm, Bone::LeftHand))) << it.body().name() << " barely reaches the bars";
        Ref<Object> bicycle = it.prop->object();
        it.press("E", .1f);
        it.run(.5f);
        // Slot 0 sets the measure. After the others have got off, the bicycle must have exactly
        // the same scale, although it may be fitted to them while they ride.
        if (slot == 0) high = bicycle->scale().y;
        EXPECT_EQ(bicycle->scale().y, high) << "it stays as small as the child";
    }
}

/// Kerbs are rolled over, walls are not ridden through, and nobody flies off a roof's edge for ever.
TEST(Props, FollowTheGround) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}));
    Object& bicycle = *it.prop->object();
    // A box that stands on the ground: its centre is at half its height. The length runs along z,
    // around -94.
    auto    put = [&](float x, float height, float length) {
        auto box = makeObject("Kerb");
        box->setPosition({56.6f + x, height / 2, -94});
        box->add<BoxCollider>()->setSize({4, height, length});
        return box;
    };
    auto kerb = put(0, .15f, 3);
    it.press("W", 1.6f);
    // The kerb begins at z -95.5, so beyond -95.4 the bicycle's centre is over it, and the next
    // check wants it at the kerb's height.
    EXPECT_GT(bicycle.position().z, -95.4f) << "a kerb stops it";
    EXPECT_NEAR(bicycle.position().y, .15f, .05f);
    // Has to go before the wall is put in the same place.
    kerb->destroyNow();
    bicycle.setPose({56.6f, 0, -100}, {});
    auto wall = put(0, 2, .4f);
    it.press("W", 3);
    // The wall is .4 thick and its near face is at -94.2, so the bicycle's centre must stay short
    // of that.
    EXPECT_LT(bicycle.position().z, -94.2f) << "it goes through a wall";
    EXPECT_GT(bicycle.up().y, .95f);
    wall->destroyNow();
    // Lifted to 5 with its rider on: it has to come down within two seconds, and she has to keep
    // her seat.
    bicycle.setPose({56.6f, 5, -100}, {});
    it.run(2);
    EXPECT_LT(bicycle.position().y, .2f) << "it hangs in the air";
    EXPECT_TRUE(TownVehicles::now().m_VehicleBase);
}

/// Whoever cycles uphill is slower; many shoulders take a shrine up at a run.
TEST(Props, ASlopeSlowsABicycleButNotAShrine) {
    Rider it;
    constexpr float steep = 8, length = 30, thick = 1;
    const Vec3 foot{56.6f, 0, -97};
    const Quat turn = Quat::angles(-steep, 0, 0);
    auto ramp = makeObject("Ramp");
    // The centre is moved by half the length along the slope and half the thickness below it, so
    // that the upper face begins exactly at foot. At 8 degrees, 30 of length climb about 4.2.
    ramp->setPose(foot + turn * Vec3{0, -thick / 2, length / 2}, turn);
    ramp->add<BoxCollider>()->setSize({5, thick, length});
    // The bounds are for the way uphill divided by the way on level ground: .7 to .9 means 10 to
    // 30 percent slower, and a value above 1 means faster uphill.
    struct { const char* path; float least, most; } const cases[] = {{"Car/JitensyaChild", .7f, .9f}, {"Festival/Mikoshi", 1.1f, 1.3f}};
    for (auto& [path, least, most] : cases) {
        it.prop = copy(Resources::object(path))->get<VehicleBaseController>();
        Object& prop = *it.prop->object();
        float   went[2];
        for (bool uphill : {false, true}) {
            // On the level it starts 12 before the foot, more than the child's bicycle covers in
            // the 2.5 seconds of a run. Uphill it starts 4 along the slope, already clear of the
            // edge.
            prop.setPose(uphill ? foot + turn * Vec3{0, 0, 4} : foot - Forward * 12, {});
            // Mounts only before the level run. For the second one the rider stays on while the
            // prop is moved to the slope.
            ASSERT_TRUE(uphill || it.getsOn()) << path;
            TouchControls::keyDown("W");
            // Lets it gather speed first; only the 1.5 seconds after that are compared.
            it.run(1);
            Vec3 from = prop.position();
            it.run(1.5f);
            // Measured without the height. At 8 degrees that shortens the way uphill by only about
            // 1 percent, well inside the bounds.
            went[uphill] = distance(flat(from), flat(prop.position()));
            TouchControls::keyUp("W");
            it.run(.5f);
        }
        float share = went[1] / went[0];
        EXPECT_TRUE(share > least && share < most) << path << ": " << share;
        // She gets off before the prop is destroyed, so that the next case starts on foot.
        it.press("E", .1f);
        it.run(.5f);
        prop.destroyNow();
    }
}

TEST(Props, NobodyIsThrownOffByACarThatStands) {
    Rider it;
    ASSERT_TRUE(it.takes("Segway", {88, 0, 14}));
    Object& segway = *it.prop->object();
    // Puts the car across the way, 6 ahead, and rides into its side. Ending within 2.2 of its
    // centre shows that the segway did get there, so keeping the seat means something.
    auto    runsInto = [&](const char* how) {
        it.car->object()->setPose(segway.position() + Forward * 6, Quat::angles(0, 90, 0));
        it.press("W", 3);
        EXPECT_GT(segway.position().z, it.car->object()->position().z - 2.2f) << how;
        EXPECT_EQ(TownVehicles::now().m_VehicleBase, it.prop) << how;
    };
    runsInto("parked");
    it.press("E", .1f);
    // At the car's left and facing the way it does, since runsInto has turned it by 90 degrees.
    it.stand(it.car->object()->toWorld({-1.7f, 0, 0}), 90);
    it.press("E", .1f);
    it.run(.5f);
    ASSERT_TRUE(it.drives());
    // Driving has to arm the car first; otherwise the second run would not show that getting out
    // disarms it.
    EXPECT_TRUE(it.car->object()->get<CarAttack>()->ON);
    it.press("E", .1f);
    it.run(1);
    segway.setPose({56.6f, 0, -100}, {});
    ASSERT_TRUE(it.getsOn());
    runsInto("left by its driver");
}

TEST(Props, ThrowTheirRiderOffOnAMine) {
    Rider it;
    for (auto [name, near, mine] : {std::tuple{"Segway", Vec3{88, 0, 14}, "Run/Mine"}, {"Jitensya", Vec3{87.4f, 0, -44}, "Obj/Jirai (1)"}}) {
        it.prop = {};
        ASSERT_TRUE(it.takes(name, near)) << name;
        // Four ahead, which the segway passes easily: two seconds carry it at least 7 by the
        // bounds in the first of these tests.
        copy(Resources::object(mine), it.prop->object()->toWorld({0, .02f, 4}), Quat());
        it.press("W", 2);
        EXPECT_TRUE(it.body().get<RagdollGenerater>()->isRagDoll) << name;
        EXPECT_FALSE(it.prop->RidingCharacter) << name;
        // Time for the fallen rider to get back on her feet, because the next prop is mounted with
        // the same body.
        it.run(9);
        it.prop->object()->setPosition({56.6f, 0, -140});
    }
}

TEST(Props, HoweverARideEndsOneStandsOnFreeGround) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}));
    // A plain pointer for the lambdas. Destroying the prop has to be the last of the ends, since
    // the others and the mounting need it alive.
    auto* prop = it.prop.get();
    struct { const char* how; std::function<void()> end; } const ends[] = {
        {"in the air", [&] { prop->object()->setPosition({56.6f, 9, -100}); it.press("E", .1f); }},
        {"against a wall", [&] { prop->object()->setPosition({47.4f, 0, -76}); it.press("E", .1f); }},
        {"warped away", [&] { TownWarps::now().Warp(World::find("Warp_Beach")); }},
        {"it vanishes", [&] { prop->object()->destroyNow(); }},
    };
    for (auto& end : ends) {
        // The first round uses the ride begun above; later ones put the prop back on the street
        // and mount again.
        if (!TownVehicles::now().m_VehicleBase) {
            prop->object()->setPose({56.6f, 0, -100}, {});
            ASSERT_TRUE(it.getsOn()) << end.how;
        }
        end.end();
        // After the prop is destroyed the reference tests false, and 0 stands in for a height that
        // cannot be read.
        float height = it.prop ? it.prop->object()->position().y : 0;
        EXPECT_LT(height, 3) << end.how << ": it hangs in the air";
        it.expectFree(end.how);
    }
}

// Drives the controller with bare objects: one frame lets it choose the goals of the hands, then
// the test moves the left goal itself, as a turning wheel would, and looks at what the right one
// does.
TEST(Props, WhoTurnsWheelsByHandReachesBackForThem) {
    TestWorld town;
    auto chair = town.add<BicycleController>("Chair");
    auto part = [&](const char* name, Vec3 at) {
        auto made = makeObject(name, chair->object());
        made->setLocalPosition(at);
        return made;
    };
    // Entered by hand, so that the controller finds a rider without anybody getting on.
    chair->RidingCharacter = makeObject("Rider");
    chair->TireFL = part("Wheel", {0, .3f, 0});
    chair->PedalTrm = part("Back", {0, .3f, 0});
    chair->HandStartL = part("StartL", {-.3f, .6f, 0});
    chair->HandStartR = part("StartR", {.3f, .6f, 0});
    chair->HandReverseL = part("ReverseL", {-.4f, .4f, .3f});
    chair->HandReverseR = part("ReverseR", {.4f, .4f, .3f});
    auto left = chair->IKPoints.leftHand = part("HandL", {-.3f, .6f, 0}), right = chair->IKPoints.rightHand = part("HandR", {.3f, .6f, 0});
    // Set before the first frame, so the hands work in this mode from the start.
    chair->HandReverseFlag = true;
    town.frames(1);
    // At first the goal hangs on the wheel, and so it is carried along when the wheel turns.
    EXPECT_EQ(left->parent(), chair->TireFL);
    // The left goal has now gone .3 forward and down with the wheel. The right one has to let go,
    // hang on PedalTrm and lie at its reverse point.
    left->setPosition({-.3f, .3f, .3f});
    town.frames(1);
    EXPECT_EQ(right->parent(), chair->PedalTrm);
    EXPECT_LT(distance(right->position(), chair->HandReverseR->position()), .001f);
    // Back to within .05 of where it started: the right goal takes hold of the wheel again, at its
    // own start point.
    left->setPosition({-.3f, .6f, .05f});
    town.frames(1);
    EXPECT_EQ(right->parent(), chair->TireFL);
    EXPECT_LT(distance(right->position(), chair->HandStartR->position()), .001f);
}

TEST(Props, KeepTheirRiderWhileThePlayerIsSomebodyElse) {
    Rider it;
    int   rider = TownPlayer::now().m_CharaNum;
    auto& bell = *TownButtons::now().TouchRig_ButtonSiren;
    for (auto [name, near, rings] : {std::tuple{"Jitensya", Vec3{87.4f, 0, -44}, true}, {"Segway", {88, 0, 14}, false}}) {
        SCOPED_TRACE(name);
        it.prop = {};
        ASSERT_TRUE(it.takes(name, near));
        // Taken in local space, so that a change of character and back can be compared even if the
        // prop has moved a little.
        Vec3 stood = it.body().localPosition();
        // Anybody else will do: 0 for a rider with another number, 1 if the rider is 0 herself.
        TownPlayer::now().ChangeSelectCharacter(rider ? 0 : 1, true);
        it.expectFree("somebody else");
        // The button goes by whoever is played now, although the bicycle still has its rider.
        EXPECT_FALSE(bell.activeSelf()) << "who rides nothing has no bell";
        TownPlayer::now().ChangeSelectCharacter(rider, true);
        it.run(1);
        EXPECT_EQ(TownVehicles::now().m_VehicleBase, it.prop);
        // It comes back with the rider, but only on the prop that has a bell.
        EXPECT_EQ(bell.activeSelf(), rings);
        EXPECT_LT(distance(it.body().localPosition(), stood), .05f) << "she sinks through it";
        it.press("E", .1f);
        it.expectFree("off it in the end");
        it.prop->object()->setPosition({56.6f, 0, -140});
    }
}

TEST(Props, AreLeftByOneTouchEvenBesideACarThatInvitesOneIn) {
    Rider it;
    auto toy = World::find("ToyCar");
    ASSERT_TRUE(it.takes("BabyCar", {9, 0, -139}));
    // Close enough for the toy car to offer itself while she still sits on the pram.
    toy->setPose(it.prop->object()->toWorld({1.5f, 0, -.4f}), {});
    it.run(1);
    it.press("E", .1f);
    // Half a second more, so that the tap that got her off would also show if it let her into the
    // car.
    it.run(.5f);
    EXPECT_FALSE(it.body().get<CarRide>()->IsActive()) << "she sits in the next one";
    EXPECT_FALSE(TownVehicles::now().m_VehicleBase);
    it.press("E", .1f);
    it.run(.5f);
    // The second tap may take either of the two, but exactly one: the values have to differ.
    EXPECT_NE(it.body().get<CarRide>()->IsActive(), bool(TownVehicles::now().m_VehicleBase)) << "on both, or on none";
    EXPECT_TRUE(TownPrompts::now().AbilityIndicatorShare->active()) << "it tells whoever drives how to get off";
}

TEST(Props, AreLeftByOneTouchEvenBesideABench) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}));
    // Only .5 ahead of the bicycle's centre, so that bench and bicycle both lay claim to the same
    // key.
    it.make<SitObject>("Seat/bench", it.prop->object()->toWorld({0, 0, .5f}));
    it.run(.5f);
    EXPECT_EQ(TownPrompts::now().AbilityIndicatorShare->inChildren<Text>()->text, "Action:Get off") << "it promises her the bench";
    it.press("E", .1f);
    it.run(.5f);
    EXPECT_FALSE(it.body().get<Sit>()->IsActive()) << "she only wanted to get off";
    EXPECT_FALSE(TownVehicles::now().m_VehicleBase);
}

TEST(Props, WhoStrikesFromTheSaddleDoesNotTurnRoundOnIt) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}));
    auto beside = makeObject("Scarecrow");
    // To the right and ahead, about 31 degrees off the way she faces. Turning to it would bring
    // the product below down to about .86, far under the .99 that is asked for.
    beside->setPosition(it.prop->object()->toWorld({.6f, 1, 1}));
    // The collider gives the blow something to hit, and the health shows that it landed.
    beside->add<SphereCollider>();
    beside->add<Health>();
    it.run(.1f);
    it.press("J", .3f);
    EXPECT_LT(beside->get<Health>()->m_CurrentHealth, beside->get<Health>()->m_MaxHealth) << "it was out of reach";
    EXPECT_GT(dot(it.body().forward(), it.prop->object()->forward()), .99f);
}

TEST(Props, AreLeftAsideInAGameOfBall) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}, {122, .05f, 234}));
    // Held until she is off the bicycle, because it is riding on from here that leads into the
    // game.
    TouchControls::keyDown("W");
    EXPECT_TRUE(it.runUntil([] { return !TownVehicles::now().m_VehicleBase; }, 3));
    TouchControls::keyUp("W");
    // Leaving the bicycle is not enough: she has to have been brought to the first starting point.
    EXPECT_LT(distance(it.body().position(), OodamaManager::Instance->StartPoint[0]->position()), 1);
    it.expectFree("she plays on foot");
}

TEST(Props, WhoCyclesIntoTheSeaSwimsAndTheBicycleWaitsOnTheShore) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}));
    it.run(.5f);
    // The last place on dry ground, remembered before the bicycle is put into the water.
    Vec3 shore = it.prop->object()->position();
    it.prop->object()->setPosition({40, -1, -330});
    EXPECT_TRUE(it.runUntil([&] { return !TownVehicles::now().m_VehicleBase; }, 2));
    EXPECT_TRUE(it.runUntil([&] { return it.body().get<Swim>()->IsActive(); }, 3));
    // The bicycle has to be brought back to that place and must not stay where she began to swim.
    EXPECT_LT(distance(it.prop->object()->position(), shore), 1);
}

TEST(Props, AFriendRidesOnTheRackAndGetsOffToo) {
    Rider it;
    ASSERT_TRUE(it.takes("Jitensya", {87.4f, 0, -44}));
    // About 1.9 from the bicycle, at its left and a little behind, so she has to come over by
    // herself.
    Object& mate = it.takeFriend({55, 0, -101});
    EXPECT_TRUE(it.runUntil([&] { return mate.get<Sit>()->IsActive(); }, 10)) << "left behind";
    it.press("W", 2);
    Object& bicycle = *it.prop->object();
    EXPECT_LT(distance(mate.position(), bicycle.position()), 1);
    // More than .3 behind the centre puts her on the rack and not on the rider's saddle.
    EXPECT_LT(bicycle.toLocal(mate.position()).z, -.3f);
    it.press("E", .1f);
    // One tap of the rider ends both rides; nobody waits for the friend here.
    EXPECT_FALSE(mate.get<Sit>()->IsActive());
    EXPECT_GT(distance(mate.position(), it.body().position()), .5f) << "they stand in each other";
    // Whatever kept the two bodies from colliding during the ride has to be undone once both are
    // off.
    EXPECT_FALSE(mate.get<CapsuleCollider>()->ignores(*it.body().get<CapsuleCollider>())) << "they pass through each other from now on";
    auto& mind = *mate.get<CharacterAI>();
    // Both wishes have to be cleared with the ride, or she would go on looking for a seat.
    EXPECT_FALSE(mind.isDefendCharaDrive || mind.isDefendCharaVehicle) << "she looks for a ride though nobody rides";
    it.expectFree("with a friend");
}
