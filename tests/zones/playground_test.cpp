#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "tests/vehicles/driver.hpp"
#include "tests/people/person.hpp"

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
    EXPECT_TRUE(down) << at.x << " " << at.y << " " << at.z;
}
