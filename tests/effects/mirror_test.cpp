/*
 * Moves a camera around a mirror and checks that the reflection camera runs only when the viewer
 * is in front and near enough. It also checks that the picture size can change and that disabling
 * the mirror cleans up.
 */
#include "effects/mirror_reflection.hpp"
#include "platform/picture.hpp"
#include "tests/test_world.hpp"

TEST(Mirror, WorksForWhoStandsBeforeItAndCostsNothingElse) {
    TestWorld town;
    auto eye = town.add<Camera>("Eye", {0, 2, 0});
    eye->object()->setTag("MainCamera");
    auto mirror = town.add<MirrorReflection>("Mirror");
    mirror->object()->add<Shape>()->mesh = std::make_shared<Mesh>();
    auto look = [&] {
        // Frames must pass before the mirror reacts to a new position or size, so each look runs
        // two.
        town.frames(2);
        return mirror->object()->inChildren<Camera>();
    };
    auto reflection = look();
    ASSERT_TRUE(reflection && reflection->enabled());
    EXPECT_EQ(reflection->target->width, 256);
    EXPECT_EQ(reflection->layers >> 4 & 1, 0u);
    EXPECT_EQ(mirror->object()->get<Shape>()->shared[0]->pictures["_ReflectionTex"].texture, reflection->target);

    eye->object()->setPosition({0, -2, 0});              // behind the glass
    look();
    EXPECT_FALSE(reflection->enabled());
    eye->object()->setPosition({0, 60, 0});
    look();
    EXPECT_FALSE(reflection->enabled());
    mirror->m_TextureSize = 512;
    eye->object()->setPosition({0, 2, 0});
    EXPECT_EQ(look()->target->width, 512);

    mirror->setEnabled(false);
    // Both references turn empty, so camera and texture go with the mirror.
    EXPECT_FALSE(reflection);
    EXPECT_FALSE(mirror->m_MirrorTexture);
}
