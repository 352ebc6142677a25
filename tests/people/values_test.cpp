#include "inventory/item_sub.hpp"
#include "save/save_game_manager.hpp"
#include "tests/people/person.hpp"

TEST(People, LikeEachOtherWithinLimits) {
    TestWorld town;
    auto      who = somebody(5);
    struct { int old, delta, likes; bool charm; } cases[] = {
        {0, 5, 5, false}, {990, 50, 999, false}, {-990, -50, -999, false},
        {0, 30, 60, true}, {0, 100, 100, true}, {0, -9, -4, true},
    };
    for (auto [old, delta, likes, charm] : cases) {
        who->Likability[7] = static_cast<int16_t>(old);
        who->TimeCharmON = charm;
        who->TimeCharmLikabilityUp = charm ? 50'000 : 0;
        who->AddLike(7, delta);
        EXPECT_EQ(who->Likability[7], likes) << old << " + " << delta;
    }
    for (int nobody : {-1, 5, 150, 4000}) who->AddLike(nobody, 10);    // itself is nobody too
    EXPECT_EQ(who->Likability[5], 0);
}

TEST(People, KeepTheirValuesInBounds) {
    TestWorld town;
    auto      who = somebody(5);
    who->AddMoney(999'999'999);
    who->AddMoney(999'999'999);
    who->AddMoney(999'999'999);
    EXPECT_EQ(who->Money, 999'999'999);
    who->Money = 49'800;
    who->AddMoney(500, 50'000);
    EXPECT_EQ(who->Money, 50'000);
    who->AddHungry(300);
    EXPECT_EQ(who->Hungry, 100);
    who->AddHungry(-200);
    EXPECT_EQ(who->Hungry, 0);
    who->AddArmStrength(1e9f, false);
    EXPECT_EQ(who->ArmStrength, 9'999'999);

    who->AddMood(-5, true);
    EXPECT_EQ(who->isMood, 0);
    who->AddMood(-5);
    who->m_Health->m_CurrentHealth = 0;
    who->AddMood(3);
    EXPECT_EQ(who->isMood, -5) << "who is knocked out feels nothing";
}

TEST(People, CarryTenThings) {
    TestWorld town;
    auto      who = somebody(5);
    auto      apple = town.add<ItemSub>("Apple");
    for (int i = 0; i < 10; i++) EXPECT_TRUE(who->AddItem(apple));
    EXPECT_FALSE(who->AddItem(apple));
    EXPECT_FALSE(somebody(-1)->AddItem(apple)) << "who is on no roster owns nothing";
}

TEST(People, AreTheSameOnAnotherBody) {
    TestWorld town;
    auto      before = somebody(5), after = somebody(-1);
    before->Likability = List<int16_t>(20, 3);
    before->Money = 77;
    before->isCat = true;
    after->DeepCopy(before, false, false, true, false, false);
    EXPECT_EQ(after->ID, 5);
    EXPECT_EQ(after->Money, 77);
    EXPECT_TRUE(after->isCat);
    ASSERT_EQ(after->Likability.size(), 150);
    EXPECT_EQ(after->Likability[19], 3);
    EXPECT_EQ(after->Likability[20], 0);
    before->items.add(town.add<ItemSub>("Apple"));
    EXPECT_EQ(after->items.size(), 1) << "both hold the same bag";

    auto other = somebody(6);
    other->DeepCopy(before, false, true, false, false, false);
    EXPECT_EQ(other->Money, 500);
}

TEST(People, KeepWhatTheyFeltWhileTheirQuarterWasUnloaded) {
    TestWorld town;
    clockOnly(town);
    auto      saves = town.add<SaveGameManager>("SaveGameManager");
    SaveGameManager::Instance = saves;
    auto who = somebody(20);
    who->LoadStatusOnInstantiate = true;
    town.frames(2);
    who->AddLike(7, 42);
    who->object()->destroy();
    town.frames(2);

    ASSERT_EQ(saves->CStatusList.size(), 1);
    auto waiting = saves->CStatusList[0];
    EXPECT_EQ(waiting->name(), "Somebody(Dummy");
    auto back = somebody(20, "Again");
    back->LoadStatusOnInstantiate = true;
    town.frames(2);
    EXPECT_EQ(back->Likability[7], 42);
    EXPECT_FALSE(waiting);
}
