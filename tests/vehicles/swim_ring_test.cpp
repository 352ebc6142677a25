// The rings on the beach.
#include "people/abilities/swim_and_dive.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_player.hpp"
#include "vehicles/float_ukiwa.hpp"

TEST(SwimRing, FloatsIsPutOnKeepsOneAboveTheWaterAndComesOffAgain) {
    Driver it;
    auto ring = World::first<FloatUkiwa>(true);
    ASSERT_TRUE(ring);
    Object& thing = *ring->object();
    // Local to nothing but the world's axes: .8 m towards negative z from the ring, facing along
    // positive z and so towards it.
    it.stand(thing.position() + Vec3{0, .2f, -.8f}, 0);
    it.press("E", .1f);
    ASSERT_TRUE(ring->EquipmentItem) << "nobody offers it";
    it.run(.5f);
    EXPECT_TRUE(thing.isBelow(&it.body()));
    EXPECT_LT(distance(thing.position(), it.body().position() + Up), .5f) << "it hangs somewhere else";
    // Set straight into the sea, far below the surface, so the six seconds have to bring her up
    // again.
    TownPlayer::now().m_CharacterController->SetPosition({40, -9, -330});
    it.run(6);
    auto swim = it.body().get<Swim>();
    ASSERT_TRUE(swim->IsActive());
    // Together with the next check this keeps her feet between .7 m and 1.8 m under the surface:
    // the head out, the body in.
    EXPECT_GT(it.body().position().y + 1.7f, swim->Surface() - .1f) << "it lets her sink";
    EXPECT_LT(it.body().position().y + .7f, swim->Surface()) << "she stands on the water";
    // The same key that put the ring on takes it off, and it must then hang on nobody and float by
    // itself.
    it.press("E", .1f);
    EXPECT_FALSE(ring->EquipmentItem);
    EXPECT_FALSE(thing.parent());
    it.run(4);
    EXPECT_NEAR(thing.position().y, swim->Surface(), .3f) << "it does not float";
}
