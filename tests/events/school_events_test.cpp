// Fish that bite, mines that go boing, a target.
#include "combat/health.hpp"
#include "events/school_events.hpp"
#include "platform/physics.hpp"
#include "tests/events/visit.hpp"
#include "town/town_player.hpp"

// One visit plays three events in turn and expects the trophy of each at the moment it is earned
// and not a step earlier. The helpers share the same Visit, so trophies and the state of the town
// carry over from one to the next.
static void cookFish(Visit& it) {
    auto& kitchen = *KateikaManager::Instance;
    it.go({28, 4.1f, 96.5f});
    kitchen.AnkouCookSet();
    it.run(1);
    EXPECT_FALSE(it.won(TrophyID::Event_Ankou)) << "the class has cooked them itself";
    kitchen.AnkouLifeReset();
    for (auto& fish : kitchen.Ankous) {
        // Checked before every kill, so the flag has to stay down until the last fish is dead, not
        // just the first.
        EXPECT_FALSE(kitchen.AnkouClearFlag);
        fish->get<Health>()->SetHealthAmount(0);
        it.run(0.3f);
    }
    EXPECT_TRUE(kitchen.AnkouClearFlag);
    EXPECT_TRUE(it.won(TrophyID::Event_Ankou));
}

static void clearMines(Visit& it) {
    constexpr float onOnesFeetAgain = 6;
    // A copy of the list, so the loop keeps its six entries whatever the manager does with its
    // own.
    auto mines = JiraiEventManager::Instance->Jirais1;
    ASSERT_EQ(mines.size(), 6u);
    auto field = JiraiEventManager::Instance->object();
    field->setActive(false);                           // all at once, as when the player leaves town
    it.run(0.2f);
    field->setActive(true);
    for (auto& mine : mines) {
        EXPECT_FALSE(it.won(TrophyID::JiraiJokyo));
        // Healed before each mine, so that the blasts do not add up over the round.
        TownPlayer::now().m_Character->get<Health>()->Heal(100);
        it.go(mine->position(), 12, 0.5f);
        EXPECT_FALSE(mine && mine->active()) << "boing";
        it.run(onOnesFeetAgain);
    }
    EXPECT_TRUE(it.won(TrophyID::JiraiJokyo));
}

static void shootAtTarget(Visit& it) {
    auto target = World::find("Archery target")->position();
    // The miss goes first, since a trophy once won would hide it. From 4 m away at 28 m/s the ball
    // arrives after about 0.14 s, well within the 0.6 s run.
    for (bool hits : {false, true}) {
        auto ball = copy(Resources::object("Held/Shot"), target + Vec3{-4, 0.1f, hits ? 0 : 2.7f}, {});
        ball->get<Body>()->setVelocity({28, 0, 0});
        it.run(0.6f);
        EXPECT_EQ(it.won(TrophyID::KyudoMato), hits);
    }
}

TEST(SchoolEvents, AreWonByWhoeverFindsThem) {
    Visit it;
    shootAtTarget(it);
    cookFish(it);
    clearMines(it);
}
