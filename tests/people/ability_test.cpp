#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "platform/events.hpp"
#include "tests/people/walker.hpp"

/// An ability that tells what happens to it.
struct Doing : Ability {
    bool concurrent = false, tolerant = true, mayStop = true, hands = true, takesOver = false;
    int  started = 0, warned = 0;
    Doing() { m_StartType = AbilityStartType::Manual; }
    bool IsConcurrentAbility() const override { return concurrent; }
    bool CanStartAbility() override { return true; }
    bool CanStartAbility(Ability&) override { return tolerant; }
    bool CanStopAbility() override { return mayStop; }
    bool CanHaveItemEquipped() const override { return hands; }
    bool Move() override { return !takesOver; }
    void AbilityWillStart(Ability&) override { warned++; }
    void AbilityStarted() override { started++; Ability::AbilityStarted(); }
};
struct Strong : Doing {};
struct Weak : Doing {};

static const Register<Strong, Ability> strong("Strong");
static const Register<Weak, Ability>   weak("Weak");

TEST(Abilities, StrongerOnesEndWeakerOnesAndNotTheOtherWay) {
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
        EXPECT_FALSE(girl.motor->TryStartAbility(first));
        EXPECT_EQ(girl.motor->TryStartAbility(second), it.starts);
        EXPECT_EQ(first->m_Active, it.firstGoesOn);
        EXPECT_EQ(first->warned, !it.firstGoesOn);
    }
}

TEST(Abilities, MayRefuseToEndAndMayMoveTheBodyThemselves) {
    TestWorld town;
    town.ground();
    auto girl = Walker::with<Strong>();
    auto doing = girl.body->get<Strong>();
    town.run(0.2f);
    doing->mayStop = false;
    doing->takesOver = true;
    girl.motor->TryStartAbility(doing);
    EXPECT_FALSE(doing->StopAbility());
    girl.push(0, 1);
    town.run(0.5f);
    EXPECT_NEAR(girl.at().z, 0, 0.05f);
    EXPECT_TRUE(doing->StopAbility(true));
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
    girl.body->get<Strong>()->mInventory = bag;
    bag->PickupItem(7, 1, true, true);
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
        town.run(atOnce ? 0.05f : 0.1f);
        EXPECT_EQ(there, atOnce);
        EXPECT_TRUE(town.runUntil([&] { return there; }, 3));
        EXPECT_LT(distance(girl.at(), {1, 0, 2}), 0.01f);
        EXPECT_NEAR(girl.body->angles().y, 90, 0.1f);
    }
}

TEST(GenericAnime, HoldsTheBodyAndEndsWithItsState) {
    TestWorld town;
    town.ground();
    Walker girl;
    auto anime = girl.body->get<GenericAnime>();
    town.run(0.2f);
    girl.motor->TryStartGenericAnime("greet_02", "greet_02", false, false, true, false);
    girl.push(0, 1);
    town.run(0.5f);
    EXPECT_TRUE(anime->m_Active);
    EXPECT_TRUE(girl.body->get<Animator>()->is("greet_02"));
    EXPECT_NEAR(girl.at().z, 0, 0.05f);
    EXPECT_TRUE(town.runUntil([&] { return !anime->m_Active; }, 5));
    town.run(0.5f);
    EXPECT_GT(girl.at().z, 0.4f);
}
