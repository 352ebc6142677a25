/*
 * Gives people charms, moves the clock or does something to them, and checks how long a charm
 * works, what it changes and how its end is told. Starting a charm fixes its end from the clock at
 * that moment, and TimeMinusCharm later compares that end with the present day and time. The clock
 * can therefore be set directly, without letting hours run. The last test changes a person's size,
 * which does need time to run.
 */
#include "core/localize.hpp"
#include "tests/people/person.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"

TEST(Charms, EndWithTheirTime) {
    // Times are seconds of the day, and the charm lasts 18,000. From 36,000 it ends at 54,000, so
    // 53,999 is inside and 54,001 is not. From 80,000 it ends at 98,000, which is 11,600 of the
    // next day. Slept through, 25,200 is a smaller number than 54,000 but belongs to the day
    // after, so the charm is over.
    struct { const char* what; float from, now; int days; bool works; } cases[] = {
        {"the same afternoon", 36'000, 53'999, 0, true},
        {"after five hours", 36'000, 54'001, 0, false},
        {"late, past midnight", 80'000, 5'000, 1, true},
        {"late, until morning", 80'000, 11'700, 1, false},
        {"slept through", 36'000, 25'200, 1, false},
    };
    for (auto [what, from, now, days, works] : cases) {
        TestWorld town;
        clockOnly(town);
        auto      who = somebody(5);
        // Set before the start, because the end is reckoned from it.
        TownHours::now().GameTime = from;
        who->TimeCharmStart(CharmType::DamageDown, 18'000);
        TownHours::now().GameTime = now;
        TownHours::now().day += days;
        who->TimeMinusCharm();
        EXPECT_EQ(who->TimeCharmON, works) << what;
        EXPECT_EQ(who->TimeCharmDamageDown > 0, works) << what;
    }
}

TEST(Charms, AreNamedWhenTheyEnd) {
    TestWorld town;
    clockOnly(town);
    town.add<Localize>();
    SaveGameManager::EventNotice = true;
    for (auto kind : {CharmType::RecoverUp, CharmType::DamageDown, CharmType::LikabilityUp}) {
        auto& told = TownMessages::now().EventNoticeTxt;
        // Emptied for each kind, so that exactly one message is left to be counted.
        told.clear();
        auto who = somebody(5);
        who->TimeCharmStart(kind, 10);
        // Ten seconds beyond the end of a charm that lasts ten.
        TownHours::now().GameTime += 20;
        Time::setScale(0);                             // it is read once time runs again
        who->TimeMinusCharm();
        Time::setScale(1);
        ASSERT_EQ(told.size(), 1u);
        EXPECT_TRUE(told[0].starts_with(Localize::FindKey("Charm_" + enumName(kind)) + "\n")) << told[0];
    }
}

TEST(Charms, DoWhatTheyAreNamedFor) {
    // Each function first sets its own starting value and then measures one change, so it can run
    // twice on the same person. The flag at the end says whether the charm must make that change
    // bigger or smaller.
    struct { CharmType kind; const char* what; std::function<float(CharacterStatus&)> much; bool more; } const charms[] = {
        {CharmType::RecoverUp, "heals", [](CharacterStatus& who) {
             // Low enough that neither the usual healing nor the stronger one needs to stop at
             // full health.
             who.m_Health->SetHealthAmount(20);
             who.m_Health->Heal(10);
             return who.m_Health->m_CurrentHealth;
         }, true},
        {CharmType::DamageDown, "is hurt", [](CharacterStatus& who) {
             who.m_Health->SetHealthAmount(100);
             who.m_Health->Damage(30, {}, {});
             return 100 - who.m_Health->m_CurrentHealth;
         }, false},
        {CharmType::LikabilityUp, "likes", [](CharacterStatus& who) {
             who.Likability[8] = 0;
             who.AddLike(8, 10);
             return static_cast<float>(who.Likes(8));
         }, true},
        {CharmType::LikabilityUp, "resents", [](CharacterStatus& who) {
             // Starts at 50 so that there is something to lose; the charm must soften the loss.
             who.Likability[8] = 50;
             who.AddLike(8, -10);
             return static_cast<float>(50 - who.Likes(8));
         }, false},
    };
    TestWorld town;
    clockOnly(town);
    for (auto& [kind, what, much, more] : charms) {
        // A new person each time, so that no charm from the row before is still at work.
        auto  who = somebody(5);
        town.frames(1);
        float usual = much(*who);
        who->TimeCharmStart(kind, 18'000);
        EXPECT_GT(usual, 0) << what;
        // Together with the next line this also fails when the charm changes nothing.
        EXPECT_EQ(much(*who) > usual, more) << what;
        EXPECT_EQ(much(*who) < usual, !more) << what;
    }
}

TEST(Charms, ABarrierIsUsedUpByWhatItKeepsOff) {
    TestWorld town;
    clockOnly(town);
    auto who = somebody(5);
    who->TimeCharmStart(CharmType::Barrier, 18'000);
    int   ends = who->TimeCharmBarrier;
    float health = who->m_Health->m_CurrentHealth;
    who->m_Health->Damage(10, {}, {});
    // Of 10 points of damage less than one may come through; the barrier pays with its time, and
    // its end moves closer.
    EXPECT_GT(who->m_Health->m_CurrentHealth, health - 1);
    EXPECT_LT(who->TimeCharmBarrier, ends);
}

TEST(Sizes, GoFromTinyToGiantAndBack) {
    TestWorld town;
    auto      who = somebody(5);
    town.frames(1);
    auto height = [&] { return who->object()->localScale().y; };

    who->ChangeSizeSmall();
    town.run(0.7f);
    // Shrinking takes between 0.7 and 0.85 seconds, and isSmall is set at its end, not at its
    // start.
    EXPECT_FALSE(who->isSmall);
    town.run(0.15f);
    EXPECT_TRUE(who->isSmall);
    EXPECT_NEAR(height(), 0.2f, 0.001f);
    who->ChangeSizeSmall();
    // Somebody tiny cannot shrink further, so no new change begins.
    EXPECT_FALSE(who->SmallFlag);

    who->ChangeSizeBig(false);                         // only back to the own size
    EXPECT_TRUE(town.runUntil([&] { return !who->BigFlag; }, 5));
    EXPECT_FLOAT_EQ(height(), 1);
    EXPECT_FALSE(who->isSmall || who->isBig);

    // From the own size the same call now leads on to the giant, four times as high.
    who->ChangeSizeBig(false);
    EXPECT_TRUE(town.runUntil([&] { return who->isBig; }, 10));
    EXPECT_FLOAT_EQ(height(), 4);
}
