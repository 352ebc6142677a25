// How the invaders of each kind get about and shoot.
#include "combat/health.hpp"
#include "combat/projectile.hpp"
#include "events/ufo_ai.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "tests/people/person.hpp"
#include "tests/test_world.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

namespace {
// Sets invaders on an empty meadow and watches how they move, shoot and come down. Each test
// builds its own Meadow; invader() puts one at the origin, already chasing a prey that stands
// twelve metres along z. The tests then step time with runUntil, which gives false once its
// seconds are over, and read positions, shots and colliders. The landing test makes its saucer
// itself and gives it a place to go instead of a prey.
struct Meadow : TestWorld {
    Ref<Object> prey = add<Health>("Prey", {0, 0, 12})->object();
    Meadow() {
        clockOnly(*this);
        ground();
    }
    Ref<UFO_AI> invader(const char* path) {
        auto one = make<UFO_AI>(path, {0, .1f, 0});
        one->isMoveMode = UFOMoveMode::Chase;
        one->target = prey;
        return one;
    }
};
}

TEST(Invaders, ATyreRollsPastWhoeverItIsAfterAndTurnsRound) {
    Meadow it;
    auto tyre = it.invader("Enemy/Robo_Tire")->object();
    // It starts at z 0 and the prey stands at 12, so 14 is two metres too far; being back under 11
    // means that it has come past the prey once more.
    EXPECT_TRUE(it.runUntil([&] { return tyre->position().z > 14; }, 9)) << "it cannot stop";
    EXPECT_TRUE(it.runUntil([&] { return tyre->position().z < 11; }, 9));
    EXPECT_TRUE(TownMusic::now().BattleObj[static_cast<size_t>(TownPlayer::now().m_CharaNum)].Objects.holds(tyre)) << "it fights outside of missions";
}

TEST(Invaders, ABirdsJetBurnsWhileItLeaps) {
    Meadow it;
    auto bird = it.invader("Enemy/UFO_ToriSpeed");
    int  changes = 0;
    // Waits in turn for off, on, off and on. A change that takes over four seconds ends the loop
    // early, which the count below shows.
    for (bool burns = true; it.runUntil([&] { return bird->JetParticle->playing() != burns; }, 4) && changes < 4; changes++) {
        burns = !burns;
        EXPECT_EQ(bird->speed > 3, burns);
    }
    EXPECT_EQ(changes, 4);
}

TEST(Invaders, AGreatRobotFiresVolleysFromBothArms) {
    Meadow it;
    auto robot = it.invader("Enemy/Robot2HokouC");
    auto shots = [&] {
        std::set<float> sides;
        // Rounded to whole metres, shots in one column count once, so two entries are shots side
        // by side in the air.
        for (auto& one : World::all<Projectile>()) sides.insert(std::round(one->object()->position().x));
        return sides.size();
    };
    EXPECT_TRUE(it.runUntil([&] { return shots() >= 2; }, 4));
    it.run(3);
    EXPECT_EQ(robot->object()->get<Health>()->m_CurrentHealth, 150) << "and never hits itself";
}

TEST(Invaders, FlyingOnesComeWithinReachOfFists) {
    for (const char* path : {"Enemy/UFOminiA", "Enemy/UFO_ToriGreen", "Enemy/UFO_BlackSphere", "Enemy/UFO_KUMA_Gold"}) {
        Meadow it;
        auto flier = it.invader(path)->object();
        auto hull = flier->get<CapsuleCollider>();
        Vec3 chest = it.prey->position() + Up * 1.2f, head = chest + Up * .4f;
        // Measured from the hull's nearest point, not from its centre, so a wide flier need not
        // come closer than a small one.
        EXPECT_TRUE(it.runUntil([&] { return distance(hull->closestPoint(chest), chest) < 1; }, 20)) << path;
        EXPECT_FALSE(it.runUntil([&] { return hull->holds(head); }, 5)) << path << " sits on her head";
    }
}

TEST(Invaders, TheSaucerAtNightLandsWithinReachOfFists) {
    Meadow it;
    auto saucer = it.make<UFO_AI>("Enemy/UFO_Night", {40, 8, 0});
    saucer->object()->setLocalScale({3, 3, 3});        // as it comes over the town
    saucer->GotoPos = makeObject("Meadow");
    saucer->isMoveMode = UFOMoveMode::Landing;
    EXPECT_TRUE(it.runUntil([&] { return saucer->isMoveMode == UFOMoveMode::Stop; }, 60));
    Vec3 fist = flat(saucer->object()->position()) + Vec3{1.5f, 1.2f, 0};
    EXPECT_TRUE(saucer->object()->get<CapsuleCollider>()->holds(fist));
}
