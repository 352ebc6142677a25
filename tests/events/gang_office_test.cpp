// In the gang's hall one opponent at a time comes forward, and whoever sits on the floor is left alone.
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "tests/vehicles/driver.hpp"

TEST(GangOffice, FightsOneAtATimeAndLeavesWhoeverSitsAlone) {
    Driver it;
    it.stand({-26, .1f, 160}, 0);
    it.press("W", 2.6f);
    auto& health = *it.body().get<Health>();
    int   sat = 0;
    float left = 0;
    constexpr float reach = 1.8f;                      // metres
    for (int i = 0; i < 300; i++) {
        it.run(.1f);
        int at = 0;
        for (auto& mind : World::all<CharacterAI>()) at += mind->isAttacker() && distance(mind->object()->position(), it.body().position()) < reach;
        if (i > 20) { EXPECT_LE(at, 2) << "one steps back while the next comes forward"; }
        if (isDown(it.body()) && !sat++) left = health.m_CurrentHealth;
    }
    EXPECT_GT(sat, 0) << "nobody has come forward";
    EXPECT_GT(health.m_CurrentHealth, left - 15) << "she is struck on, though she does not strike";
}
