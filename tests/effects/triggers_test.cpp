/*
 * Checks small components that react to touch, blows or time: money lost to a blow, fire damage,
 * rocket trails, blinking lamps and a hole that narrows bodies. Each test builds its own world,
 * brings the parts together and runs simulated time before it compares values. The checks look at
 * states in between as well as at the end, so the lengths of the runs matter.
 */
#include "combat/attack_coin.hpp"
#include "combat/projectile.hpp"
#include "combat/weapons.hpp"
#include "effects/animators.hpp"
#include "effects/lines.hpp"
#include "effects/materials.hpp"
#include "effects/object_pool.hpp"
#include "platform/picture.hpp"
#include "tests/people/person.hpp"
#include "zones/touch_triggers.hpp"

TEST(SmallTriggers, ABlowOfTheTraderCostsMoney) {
    TestWorld town;
    town.managers();
    town.ground();
    auto trader = town.make<CharacterStatus>("Cast/134"), boy = town.make<CharacterStatus>("Cast/2", {0, 0, 0.8f});
    trader->object()->add<AttackCoin>();
    town.run(0.3f);
    boy->Money = 10000;
    int rich = trader->Money;
    trader->m_CharacterAI->AttackerAdd(boy->object());
    ASSERT_TRUE(trader->object()->inChildren<MeleeWeapon>(true)->TryUse());
    ASSERT_TRUE(town.runUntil([] { return World::first<CoinGetAnime>() != nullptr; }, 1)) << "it flies from one to the other";
    // The sum must stay the same, so what the boy loses is exactly what the trader gains.
    EXPECT_EQ(boy->Money + trader->Money, 10000 + rich);
    EXPECT_LT(boy->Money, 10000);
}

TEST(SmallTriggers, ACampFireHurtsWhoeverStandsInItOnceASecond) {
    TestWorld town;
    town.managers();
    town.ground();
    town.make<Component>("Effect/CampFire");
    auto boy = town.make<CharacterStatus>("Cast/2", {0, 0, 0.1f});
    auto health = boy->object()->get<CharacterHealth>();
    town.run(0.5f);
    float first = health->m_CurrentHealth;
    // Half a second in the fire is less than one interval, so just one burn of about 10 may have
    // landed.
    EXPECT_NEAR(first, health->m_MaxHealth - 10, 1);
    boy->object()->setPosition({9, 0, 0});
    town.run(2);
    // Health may rise again outside the fire, hence at least the old value and not exactly it.
    EXPECT_GE(health->m_CurrentHealth, first);
}

TEST(SmallTriggers, ARocketsTrailStaysAndFadesWhileTheRocketFliesAgain) {
    TestWorld town;
    town.managers();
    town.add<ObjectPool>();
    auto trails = [] { return World::all<TrailFadeOut>(); };
    auto fly = [&] {
        auto rocket = ObjectPool::Spawn(Resources::object("Held/Rocket"), {0, 5, 0}, {});
        rocket->get<Projectile>()->Initialize(Forward, {}, {}, {}, false, EnemyType::None);
        town.run(0.2f);
        return rocket;
    };
    auto rocket = fly();
    ASSERT_EQ(trails().size(), 1u);
    auto left = trails()[0];
    ObjectPool::Destroy(rocket);
    town.run(0.5f);
    ASSERT_TRUE(left);
    EXPECT_GT(left->object()->position().z, 2);
    // Half a second after the rocket is given back, the trail must be partly faded, neither still
    // full nor already gone.
    float fading = left->object()->get<Particles>()->colour.a;
    EXPECT_GT(fading, 0.2f);
    EXPECT_LT(fading, 0.8f);
    // The pool hands out the same rocket again, yet there are two trails for a moment: the old one
    // still fading and the new one in flight.
    EXPECT_EQ(fly(), rocket);
    EXPECT_EQ(trails().size(), 2u);
    town.run(1);
    EXPECT_FALSE(left);
}

TEST(SmallTriggers, ThreeLampsTakeTurnsAndThenShineTogether) {
    TestWorld town;
    auto lights = makeObject("Tree")->add<MaterialAnimation>();
    for (const char* name : {"1", "2", "3"}) {
        lights->_material.push_back(std::make_shared<Material>());
        lights->_material.back()->name = name;
    }
    lights->animeType = MaterialAnimeType::TreeBlink;
    lights->HSV_S = 0;
    lights->Spd = 5;
    std::string order, last;
    for (int i = 0; i < 140; i++) {
        std::vector<float> before;
        for (auto& one : lights->_material) before.push_back(one->colour().r);
        town.run(0.02f);
        std::string now;
        for (size_t k = 0; k < 3; k++)
            if (lights->_material[k]->colour().r != before[k]) now += lights->_material[k]->name;
        // A change that spans several steps is noted once, because the same name as last time is
        // skipped. Lamps that change within the same step are joined, which gives 123 when all
        // three shine together.
        if (!now.empty() && now != last) order += (last = now) + " ";
    }
    EXPECT_EQ(order, "1 2 3 2 1 123 1 2 3 2 1 ");
}

TEST(SmallTriggers, WhoWasShrunkFitsThroughAHoleAndIsAsWideAsBeforeBehindIt) {
    TestWorld town;
    auto hole = town.add<BoxCollider>("Hole");
    hole->setTrigger(true);
    hole->object()->add<ColSizeChangeTrigger>();
    auto body = [&](float scale) {
        auto made = town.add<CapsuleCollider>("Body", {9, 0, 0});
        made->object()->setLocalScale(Ones * scale);
        made->object()->add<Body>()->setKinematic(true);
        return made;
    };
    auto small = body(0.2f), usual = body(1);
    // Both bodies were made at x = 9, outside the hole, so this move is what brings them into the
    // trigger.
    for (auto& one : {small, usual}) one->object()->setPosition({});
    town.run(0.1f);
    // The body at scale 0.2 is narrowed from 0.5 to 0.3, while the one at full scale keeps its
    // radius. Leaving the hole must bring back 0.5.
    EXPECT_FLOAT_EQ(small->radius(), 0.3f);
    EXPECT_FLOAT_EQ(usual->radius(), 0.5f);
    for (auto& one : {small, usual}) one->object()->setPosition({9, 0, 0});
    town.run(0.1f);
    EXPECT_FLOAT_EQ(small->radius(), 0.5f);
}
