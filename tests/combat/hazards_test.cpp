#include "combat/destructable.hpp"
#include "combat/health.hpp"
#include "combat/impulse.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "tests/people/person.hpp"

TEST(Hazards, ASiloFallsApartWhenACarHitsIt) {
    struct { float speed; bool falls; } cases[]{{3, false}, {9, true}};
    for (auto& [speed, falls] : cases) {
        TestWorld town;
        town.ground();
        auto silo = town.make<HouseBreak>("Building/Farm/FarmSairoMatome_Break");
        auto car = town.throwBox({0, 0.6f, 5}, {0, 0, -speed});
        car->get<Body>()->setUsesGravity(false);
        town.run(2);
        EXPECT_EQ(silo->object()->active(), !falls) << speed;
        EXPECT_EQ(World::find("Piece 1") != nullptr, falls) << speed;
    }
}

TEST(Hazards, ARidesHullKnocksOverWhomItHits) {
    TestWorld town;
    town.managers();
    town.ground();
    auto boy = town.make<CharacterStatus>("Cast/2");
    town.run(0.3f);
    auto ball = town.throwBox({0, 1, 3}, {0, 0, -8});
    ball->add<ImpulseCollider>();
    EXPECT_TRUE(town.runUntil([&] { return boy->object()->get<RagdollGenerater>()->isRagDoll; }, 2));
}

TEST(Hazards, ABangHurtsLessTheFartherOneIs) {
    TestWorld town;
    std::vector<float> left;
    for (float away : {1.f, 2.5f, 4.f, 9.f}) {
        auto who = town.throwBox({away, 0, 0}, {})->add<Health>();
        who->object()->get<Body>()->setKinematic(true);
        town.frames(2);
        auto bang = town.add<Explosion>("Bang");
        bang->m_Radius = 6;
        bang->m_DamageAmount = 50;
        bang->Explode({});
        left.push_back(who->m_CurrentHealth);
        who->object()->destroyNow();
    }
    EXPECT_LT(left[0], left[1]);
    EXPECT_LT(left[1], left[2]);
    EXPECT_LT(left[2], 100);
    EXPECT_EQ(left[3], 100) << "out of reach";
}
