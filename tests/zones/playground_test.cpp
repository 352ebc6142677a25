/*
 * Puts a person on or beside the playground's things and watches what comes of it over some
 * seconds. The seesaw and the trampoline are built alone on bare ground; the other things are
 * found by name in the world that Driver brings. For the slide and the mouse house, positions are
 * turned into the thing's own space, so the limits hold wherever it stands.
 */
#include "combat/health.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/picture.hpp"
#include "tests/vehicles/driver.hpp"
#include "tests/people/person.hpp"
#include "zones/touch_triggers.hpp"

TEST(Playground, ASeesawTakesItsRiderUpAndDown) {
    TestWorld town;
    town.managers();
    town.ground();
    auto girl = town.make<CharacterStatus>("Cast/4", {1.3f, 0, 1});
    town.make<Component>("Town/Seesaw");
    town.run(0.5f);
    auto motor = girl->object()->get<RigidbodyCharacterController>();
    auto sit = girl->object()->get<Sit>();
    sit->SetSitObject(World::first<SitObject>());
    ASSERT_TRUE(motor->TryStartAbility(sit));
    ASSERT_TRUE(town.runUntil([&] { return sit->isSat; }, 5));
    // Both start beyond the heights expected, so the first sample replaces them; 60 samples of .1
    // s cover 6 s.
    float low = 9, high = -9;
    for (int i = 0; i < 60; i++) {
        town.run(0.1f);
        low = std::min(low, girl->object()->position().y);
        high = std::max(high, girl->object()->position().y);
    }
    EXPECT_GT(high - low, 0.3f);
    EXPECT_GT(low, -0.3f);
    EXPECT_LT(high, 0.6f);
}

TEST(Playground, ATrampolineThrowsEverybodyEquallyHigh) {
    TestWorld town;
    town.managers();
    town.ground();
    town.make<Component>("Town/Trampoline");
    auto girl = town.make<CharacterStatus>("Cast/4", {0, 1.5f, 0});
    float high = 0;
    for (int i = 0; i < 60; i++) {
        town.run(0.1f);
        // A bounce that gave back these 12 m/s would rise about 7 m under common gravity (144 /
        // 19.6), so the limit of 3.5 shows that the throw does not grow with the fall.
        if (i == 30) girl->object()->get<Body>()->setVelocity({0, -12, 0});    // from a roof
        high = std::max(high, girl->object()->position().y);
    }
    EXPECT_GT(high, 2);
    EXPECT_LT(high, 3.5f);
}

TEST(Playground, OneWalksUpTheSlidesStepsAndComesDownInFront) {
    Driver it;
    Object& slide = *World::find("Slide");
    it.stand(slide.toWorld({0, .1f, -4.2f}), slide.angles().y);
    TouchControls::keyDown("W");
    bool down = it.runUntil([&] { return slide.toLocal(it.body().position()).z > 1.4f; }, 8);
    TouchControls::keyUp("W");
    Vec3 at = slide.toLocal(it.body().position());
    // A product above .9 allows her to be turned by about 25 degrees at the most.
    EXPECT_GT(dot(it.body().forward(), slide.forward()), .9f) << "feet first";
    EXPECT_TRUE(down) << at.x << " " << at.y << " " << at.z;
    it.run(1);
    EXPECT_FALSE(it.body().get<GenericAnime>()->IsActive()) << "it slides on";
}

TEST(Playground, OnlyWhoHasShrunkGetsIntoTheMouseHouse) {
    Driver it;
    Object& house = *World::find("MouseHouse");
    // Full size goes first, because the shrinking is not undone in between. That round has to
    // spend its whole 6 s walking against the house in vain.
    for (bool tiny : {false, true}) {
        if (tiny) {
            TownPlayer::now().m_CharacterStatus->ChangeSizeSmall();
            it.run(4);
        }
        it.stand(house.toWorld({0, .1f, 1.7f}), house.angles().y + 180);
        TouchControls::keyDown("W");
        bool inside = it.runUntil([&] { return house.toLocal(it.body().position()).z < .4f; }, 6);
        TouchControls::keyUp("W");
        Vec3 at = house.toLocal(it.body().position());
        EXPECT_EQ(inside, tiny) << at.x << " " << at.y << " " << at.z << " " << it.body().localScale().y;
    }
}

TEST(Playground, ACrabPinchesAndAJetRestsUnderWhoStandsOnIt) {
    Driver it;
    auto health = it.body().get<Health>();
    float before = health->m_CurrentHealth;
    Object& crab = *World::find("Crab");
    it.stand(crab.position() + Up * .1f, 0);
    EXPECT_TRUE(it.runUntil([&] { return health->m_CurrentHealth < before; }, 8));
    // The wait ends at the first loss seen, so this bounds a single pinch and not the sum of
    // several.
    EXPECT_GE(health->m_CurrentHealth, before - 3);

    auto water = World::find("WaterJet")->get<Particles>();
    EXPECT_TRUE(water->playing());
    Vec3 at = water->object()->position();
    it.stand(at + Up * .1f, 0);
    EXPECT_FALSE(water->playing());
    it.stand(at + Vec3{0, .1f, 1.3f}, 0);
    EXPECT_TRUE(water->playing());
}

TEST(Playground, TheBallCannonFiresWhenStruckAndItsBallsSwell) {
    Driver it;
    Object& cannon = *World::find("Ball cannon");
    auto balls = [&] {
        std::vector<Ref<AddScale>> all;
        for (auto& one : World::all<AddScale>())
            if (one->object()->active()) all.push_back(one);
        return all;
    };
    it.stand(cannon.toWorld({0, .1f, -.9f}), cannon.angles().y);
    // The blows stop as soon as there are balls, at the latest after six. Only active ones are
    // counted, so any that are kept switched off do not end the loop.
    for (int blow = 0; blow < 6 && balls().empty(); blow++) {
        it.press("J", .1f);
        it.run(.5f);
    }
    ASSERT_GE(balls().size(), 3u) << "a few blows, the last of them a firm one";
    auto ball = balls().front()->object();
    EXPECT_LT(ball->localScale().y, 2);
    it.run(3);
    EXPECT_GE(ball->localScale().y, 3);
    EXPECT_GT(ball->position().y, -1) << "it fell through the ground";
}

TEST(Playground, SandCastlesStandFarDownTheBeachWhileOneIsNear) {
    Driver it;
    // Asked before the move, this shows that the castles are not there from the start.
    EXPECT_FALSE(World::find("Sand castles"));
    it.stand({-112, -5, -262}, 180);
    EXPECT_TRUE(it.runUntil([] { return bool(World::find("Sand castles")); }, 5));
}
