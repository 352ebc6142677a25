/*
 * Checks how health and shields take blows, heal, and end in death. The local somebody() makes a
 * bare health component with a listener that counts deaths, while the tests of regeneration and
 * respawning use fuller characters. Most tests call Damage, Heal or InstantDeath and compare the
 * numbers at once. Where time matters, the world runs between the call and the check.
 */
#include "combat/respawner.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/ui/controls.hpp"
#include "player/health_monitor.hpp"
#include "save/save_game_manager.hpp"
#include "tests/people/walker.hpp"
#include "town/frame_slots.hpp"

struct Deaths : Component {
    int count = 0;
    void OnDeath() { count++; }
};
// Events reach their listeners by name, so the handler has to be registered under the same text
// that somebody() passes to listen.
static const Register<Deaths> deathsType("Deaths", [](Fields<Deaths>& it) { it.handler("OnDeath", &Deaths::OnDeath); });

// The shield is both filled and limited to the given amount, so the default of 0 makes somebody
// without any. The listener has to be in place before the first blow, or a death would go
// uncounted.
template<class T = Health> static Ref<T> somebody(TestWorld& town, float shield = 0) {
    auto health = town.add<T>("Somebody");
    health->m_MaxShield = health->m_CurrentShield = shield;
    health->object()->events().listen("OnDeath", health->object()->template add<Deaths>(), "OnDeath");
    return health;
}
static int deathsOf(const Ref<Health>& health) { return health->object()->get<Deaths>()->count; }

TEST(Health, TheShieldAbsorbsFirstAndDeathComesOnce) {
    TestWorld town;
    auto health = somebody(town, 30);
    // Of the 50 points the shield takes 30 and the health the other 20, which leaves 80 of 100.
    // Healing by 40 runs the other way: 20 fill up the health, and the remaining 20 go to the
    // shield.
    health->Damage(50, {}, {});
    EXPECT_EQ(health->m_CurrentShield, 0);
    EXPECT_EQ(health->m_CurrentHealth, 80);
    health->Heal(40);
    EXPECT_EQ(health->m_CurrentHealth, 100);
    EXPECT_EQ(health->m_CurrentShield, 20);
    health->InstantDeath();
    // The blow after this falls on somebody who is dead and unshielded, and must not report a
    // second death.
    health->SetShieldAmount(0);
    health->Damage(10, {}, {});
    EXPECT_EQ(deathsOf(health), 1);
    EXPECT_EQ(health->m_CurrentHealth, 0);
}

TEST(Health, ComesBackByAndByOnceTheBlowsHaveEnded) {
    TestWorld town;
    town.ground();
    auto who = town.make<CharacterStatus>("Cast/7");
    town.frames(2);
    // Each round is one frame in slot 8 followed by a second of play, so wait(8) gives eight such
    // frames and a little more than eight seconds.
    auto wait = [&](float seconds) {
        for (float second = 0; second < seconds; second++) {
            FrameSlots::FrameCnt = 8;                  // once in a round of the frame's slots
            town.frames(1);
            FrameSlots::FrameCnt = 0;
            town.run(1);
        }
    };
    auto health = who->m_Health;
    health->Damage(30, {}, {});
    // Read from the character and not worked out, so that the test holds whatever health this
    // character starts with.
    float hurt = health->m_CurrentHealth;
    wait(8);
    EXPECT_EQ(health->m_CurrentHealth, hurt);
    wait(25);
    EXPECT_GT(health->m_CurrentHealth, hurt + 10);
}

TEST(Health, BlowsAndHealingShowOnTheBar) {
    TestWorld town;
    auto health = somebody(town);
    auto bar = town.add<HealthMonitor>("Bar");
    bar->m_Slider = town.add<Slider>("Life");
    bar->m_ShieldSlider = town.add<Slider>("Shields");
    bar->AttachCharacter(health->object());
    EXPECT_FALSE(bar->m_ShieldSlider->active()) << "there are none";
    // The bar has to follow without a frame between: 100 less 30 is 70, and 10 more is 80.
    health->Damage(30, {}, {});
    EXPECT_EQ(bar->m_Slider->value(), 70);
    health->Heal(10);
    EXPECT_EQ(bar->m_Slider->value(), 80);
}

TEST(Health, SpecialHits) {
    // A blow of 40 leaves 60 in the usual case. The weak spot doubles it to 80 and leaves 20; the
    // multiplier belongs to the object hit, which is why the call below names that object last.
    struct { const char* what; void (*prepare)(Health&); float left; } cases[] = {
        {"invincible", [](Health& it) { it.m_Invincible = true; }, 100},
        {"unhurt", [](Health& it) { it.m_Muteki = true; }, 100},
        {"usual", [](Health&) {}, 60},
        {"weak spot", [](Health& it) { it.m_DamageMultipliers = {{it.object(), 2}}; }, 20},
    };
    for (auto& [what, prepare, left] : cases) {
        TestWorld town;
        auto health = somebody(town);
        prepare(*health);
        health->Damage(40, {}, {}, Ref<Object>(), Ref<Object>(health->object()));
        EXPECT_EQ(health->m_CurrentHealth, left) << what;
    }
}

TEST(CharacterHealth, FriendlyFireCanBeSwitchedOff) {
    // Switching it off spares characters from the player, but neither enemies from the player nor
    // characters from enemies. The player and a Bunshin cannot hurt each other even while it is
    // on.
    struct { bool on; const char *by, *to; float left; } cases[] = {
        {true, "Player", "Character 1", 60},  {false, "Player", "Character 1", 100}, {false, "Player", "Enemy", 60},
        {false, "Enemy", "Character 1", 60},  {true, "Bunshin", "Player", 100},      {true, "Player", "Bunshin", 100}};
    for (auto [on, by, to, left] : cases) {
        TestWorld town;
        SaveGameManager::FriendlyFire = on;
        auto health = somebody<CharacterHealth>(town);
        health->object()->setTag(to);
        auto attacker = makeObject("Attacker");
        attacker->setTag(by);
        health->Damage(40, {}, {}, 0, attacker);
        EXPECT_EQ(health->m_CurrentHealth, left) << by << " to " << to;
        // The setting is static and outlives the test world, so it is put back for the tests that
        // follow.
        SaveGameManager::FriendlyFire = true;
    }
}

TEST(CharacterHealth, FallsHurtByTheirHeightEvenWithoutABand) {
    // Between the two heights the damage grows evenly from 10 to 50. A fall of 8 is halfway from 3
    // to 13, so it costs 10 + 0.5 * 40 = 30 and leaves 70. From the deadly height on nothing is
    // left. In the last case both heights are 5, so there is no band to divide by, and the fall
    // kills.
    struct { float height, least, deadly, left; } cases[] = {{2, 3, 13, 100}, {3, 3, 13, 90}, {8, 3, 13, 70}, {13, 3, 13, 0}, {50, 3, 13, 0}, {5, 5, 5, 0}};
    for (auto [height, least, deadly, left] : cases) {
        TestWorld town;
        auto health = somebody<CharacterHealth>(town, 10);
        // The shield is emptied but keeps its maximum of 10, so the fall's whole damage reaches
        // the health.
        health->m_CurrentShield = 0;
        health->m_MinFallDamageHeight = least;
        health->m_DeathHeight = deadly;
        health->m_MinFallDamage = 10;
        health->m_MaxFallDamage = 50;
        health->OnCharacterLand(height);
        EXPECT_NEAR(health->m_CurrentHealth, left, 0.01f) << height;
    }
}

TEST(Respawner, BringsSomebodyBackUnhurtableForTwoSeconds) {
    TestWorld town;
    town.ground();
    auto girl = Walker::with<CharacterHealth, CharacterRespawner>({2, 0, 0});
    girl.body->setTag("Player");
    auto health = girl.body->get<CharacterHealth>();
    town.run(0.2f);
    health->InstantDeath();
    // The stick is pushed while she is dead, and she must not move. It is released before she
    // comes back, or she would walk away from the spot that is checked.
    girl.push(0, 1);
    town.run(0.5f);
    EXPECT_NEAR(girl.at().z, 0, 0.05f);
    girl.push(0, 0);
    girl.body->get<CharacterRespawner>()->SpawnLocal({5, 0, 0}, Quat::angles(0, 90, 0));
    EXPECT_EQ(health->m_CurrentHealth, 100);
    town.run(1);
    EXPECT_TRUE(health->m_Invincible);
    EXPECT_LT(distance(girl.at(), {5, 0, 0}), 0.15f);
    // Together with the second before, 2.2 seconds have passed since she came back, just beyond
    // the two in which nothing can hurt her.
    town.run(1.2f);
    EXPECT_FALSE(health->m_Invincible);
}
