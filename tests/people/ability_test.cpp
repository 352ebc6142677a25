/*
 * Starts, stops and replaces abilities and motions on a walking body and checks who gives way, who
 * holds the body still and what comes back afterwards. Doing answers the motor's questions from
 * plain fields, so a test sets up a conflict by changing a bool and reads the outcome from two
 * counters. Motions are held through the handle that play returns, and the tests ask that handle
 * whether the motion goes on. Time passes only while the town runs, so each push or start is
 * followed by a run.
 */
#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "platform/events.hpp"
#include "tests/people/walker.hpp"

/// An ability that tells what happens to it.
struct Doing : Ability {
    // While it runs, tolerant is its answer to another ability that wants to start; concurrent
    // lets it run beside others. Without hands the held item is put away, and takesOver makes Move
    // return false, which keeps the motor from walking the body.
    bool concurrent = false, tolerant = true, mayStop = true, hands = true, takesOver = false;
    int  started = 0, warned = 0;
    // CanStartAbility agrees at any time, so the start is left to the test.
    Doing() { m_StartType = AbilityStartType::Manual; }
    bool IsConcurrentAbility() const override { return concurrent; }
    bool CanStartAbility() override { return true; }
    bool CanStartAbility(Ability&) override { return tolerant; }
    bool CanStopAbility() override { return mayStop; }
    bool CanHaveItemEquipped() const override { return hands; }
    bool Move() override { return !takesOver; }
    // Counts how often it was told that another ability is about to take its place.
    void AbilityWillStart(Ability&) override { warned++; }
    void AbilityStarted() override { started++; Ability::AbilityStarted(); }
};
// They add nothing to Doing, so their rank does not lie in them. Two types are needed so that both
// can be found on one body.
struct Strong : Doing {};
struct Weak : Doing {};

static const Register<Strong, Ability> strong("Strong");
static const Register<Weak, Ability>   weak("Weak");

TEST(Abilities, StrongerOnesEndWeakerOnesAndNotTheOtherWay) {
    // The running ability's tolerance comes first: without it neither a stronger nor a concurrent
    // one starts.
    struct { bool weakFirst, concurrent, tolerant, starts, firstGoesOn; } cases[] = {
        {false, false, true, false, true},     // a weak one while a strong one runs
        {true, false, true, true, false},      // a strong one ends a weak one
        {true, false, false, false, true},     // unless that forbids it
        {false, true, true, true, true},       // concurrent ones run beside each other
        {false, true, false, false, true},
    };
    for (auto& it : cases) {
        TestWorld town;
        auto girl = Walker::with<Strong, Weak>();
        Ref<Doing> strong = girl.body->get<Strong>(), weak = girl.body->get<Weak>(), first = it.weakFirst ? weak : strong, second = it.weakFirst ? strong : weak;
        first->tolerant = it.tolerant;
        second->concurrent = it.concurrent;
        EXPECT_TRUE(girl.motor->TryStartAbility(first));
        // What already runs is not started a second time.
        EXPECT_FALSE(girl.motor->TryStartAbility(first));
        EXPECT_EQ(girl.motor->TryStartAbility(second), it.starts);
        EXPECT_EQ(first->m_Active, it.firstGoesOn);
        // Exactly one warning if it has to give way, and none if the other is refused or runs
        // beside it.
        EXPECT_EQ(first->warned, !it.firstGoesOn);
    }
}

TEST(Abilities, MayRefuseToEndAndMayMoveTheBodyThemselves) {
    TestWorld town;
    town.ground();
    auto girl = Walker::with<Strong>();
    auto doing = girl.body->get<Strong>();
    // Lets her settle on the ground before anything is measured.
    town.run(0.2f);
    doing->mayStop = false;
    doing->takesOver = true;
    girl.motor->TryStartAbility(doing);
    // A plain stop asks CanStopAbility and is refused; the one with true further down does not
    // take no for an answer.
    EXPECT_FALSE(doing->StopAbility());
    girl.push(0, 1);
    town.run(0.5f);
    EXPECT_NEAR(girl.at().z, 0, 0.05f);
    EXPECT_TRUE(doing->StopAbility(true));
    // The push from before still holds, so she walks as soon as the ability no longer has the
    // body.
    town.run(0.5f);
    EXPECT_GT(girl.at().z, 0.4f);
}

TEST(Abilities, PutTheHeldItemAwayFirstAndTakeItAgain) {
    TestWorld town;
    auto girl = Walker::with<Strong>();
    auto sword = makeObject("Katana", girl.body);
    auto kind = town.add<HeldItemType>("KatanaType");
    kind->m_ID = 7;
    sword->add<MeleeWeapon>()->m_ItemType = kind;
    auto bag = girl.body->add<Inventory>();
    // The ability puts away and takes back through this bag, so it needs it before it starts.
    girl.body->get<Strong>()->mInventory = bag;
    bag->PickupItem(7, 1, true, true);
    // Without a sword in her hand the later check for an empty hand would prove nothing.
    ASSERT_TRUE(bag->GetCurrentItem(Inventory::Kind::Primary));

    auto doing = girl.body->get<Strong>();
    doing->hands = false;
    girl.motor->TryStartAbility(doing);
    EXPECT_EQ(doing->started, 1);
    EXPECT_FALSE(bag->GetCurrentItem(Inventory::Kind::Primary));
    doing->StopAbility();
    EXPECT_TRUE(bag->GetCurrentItem(Inventory::Kind::Primary));
}

TEST(Abilities, WalkToTheirTargetOrStandThereAtOnce) {
    for (bool atOnce : {false, true}) {
        TestWorld town;
        town.ground();
        auto girl = Walker::with<Strong>();
        auto doing = girl.body->get<Strong>();
        doing->takesOver = true;
        girl.motor->TryStartAbility(doing);
        bool there = false;
        doing->MoveToTarget({1, 0, 2}, Quat::angles(0, 90, 0), 1, [&] { there = true; }, atOnce);
        // Walking, she must still be on her way after 0.1 seconds; at once, 0.05 are enough. Both
        // end at the same place, turned the same way.
        town.run(atOnce ? 0.05f : 0.1f);
        EXPECT_EQ(there, atOnce);
        EXPECT_TRUE(town.runUntil([&] { return there; }, 3));
        EXPECT_LT(distance(girl.at(), {1, 0, 2}), 0.01f);
        EXPECT_NEAR(girl.body->angles().y, 90, 0.1f);
    }
}

// ---- Motions ----

TEST(Motions, HoldTheBodyUnlessItMayWalkAndEndWithTheirClip) {
    // Half the speed doubles the time: 2.4 to 2.7 seconds become about 4.9 to 5.4. The dance has
    // 30 for both because it does not end, and the wait stops there.
    struct { const char* when; Motion plays; float speed; bool steps; float from, to; } cases[] = {     // seconds in which it ends
        {"a greeting", Motion::whole("greet_02"), 1, true, 2.4f, 2.7f},
        {"it plays slowly", Motion::whole("greet_02"), .5f, true, 4.9f, 5.4f},
        {"it sits, and takes no steps", Motion::whole("greet_02"), 1, false, 2.4f, 2.7f},
        {"one laugh", {.upper = "laugh01", .walks = true, .once = true}, 1, true, 1, 5},
        {"a dance goes on", Motion::whole("DanceRotate"), 1, true, 30, 30},
    };
    for (auto& it : cases) {
        TestWorld town;
        town.ground();
        Walker girl;
        town.run(1.3f);                                // what she did before counts for nothing
        girl.body->get<Animator>()->Speed = it.speed;
        girl.body->get<Steering>()->setEnabled(it.steps);
        girl.push(0, 1);
        auto  motion = girl.motor->play(it.plays);
        float since = static_cast<float>(Time::now());
        town.runUntil([&] { return !motion.goesOn(); }, 30);
        float lasted = static_cast<float>(Time::now()) - since;
        EXPECT_TRUE(lasted >= it.from && lasted <= it.to + .1f) << it.when << ": " << lasted << " s";
        // A body whose steering is off does not move in any case, so it says nothing about the
        // motion.
        if (it.steps) { EXPECT_EQ(girl.at().z > .4f, it.plays.walks) << it.when; }
        town.run(.5f);
        // Once the motion has ended, the push must move her within half a second; sitting or still
        // dancing she stays where she is.
        EXPECT_EQ(girl.at().z > .2f, it.steps && !motion.goesOn()) << it.when;
    }
}

TEST(Motions, AreEndedByWhoeverBeganThemAndByNobodyElse) {
    TestWorld town;
    town.ground();
    Walker girl;
    town.run(.2f);
    auto body = girl.body->get<Animator>();
    auto laugh = girl.motor->play({.upper = "laugh01"});
    auto dance = girl.motor->play(Motion::whole("DanceRotate"));
    EXPECT_FALSE(laugh.goesOn());
    // This handle's motion was already replaced, so ending it must leave the dance alone.
    laugh.end();
    town.run(.5f);
    EXPECT_TRUE(dance.goesOn());
    EXPECT_TRUE(body->is("DanceRotate"));

    girl.body->setActive(false);                       // whoever comes back goes on with it, unless it was ended meanwhile
    EXPECT_TRUE(dance.goesOn());
    girl.body->setActive(true);
    town.run(.5f);
    EXPECT_TRUE(body->is("DanceRotate"));
    girl.body->setActive(false);
    // Ended while the body is away: the clip must not come back with it.
    dance.end();
    girl.body->setActive(true);
    town.run(.5f);
    EXPECT_FALSE(dance.goesOn());
    EXPECT_FALSE(body->is("DanceRotate"));

    dance = girl.motor->play(Motion::whole("DanceRotate"));
    girl.motor->endMotion();                           // somebody takes the body over
    EXPECT_FALSE(dance.goesOn());
}
