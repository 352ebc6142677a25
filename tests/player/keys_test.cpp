/*
 * Presses each walking and looking key in turn and checks that body and view go where it points on
 * the screen.
 */
#include "platform/picture.hpp"
#include "tests/vehicles/driver.hpp"

/// As seen on the screen.
TEST(Keys, LeadTheWalkerAndTheEyeWhereTheyPoint) {
    Driver it;
    it.stand({81, .1f, 10}, 0);
    auto eye = Camera::main()->object();
    struct { const char* key; float right, ahead; } const steps[] = {{"W", 0, 1}, {"S", 0, -1}, {"D", 1, 0}, {"A", -1, 0}};
    for (auto& [key, right, ahead] : steps) {
        // Taken before the key is pressed, because the view may turn while she walks.
        Vec3 way = normalised(flat(eye->right() * right + eye->forward() * ahead)), from = it.body().position();
        it.press(key, .6f);
        Vec3 gone = flat(it.body().position() - from);
        EXPECT_GT(length(gone), .5f) << key;
        // A dot product above 0.8 allows her to stray about 37 degrees.
        EXPECT_GT(dot(normalised(gone), way), .8f) << key;
    }
    struct { const char* key; float right, up; } const looks[] = {{"Right", 1, 0}, {"Left", -1, 0}, {"Up", 0, 1}, {"Down", 0, -1}};
    for (auto& [key, right, up] : looks) {
        Vec3 aside = eye->right(), above = eye->up();
        it.press(key, .3f);
        EXPECT_GT(dot(eye->forward(), aside * right + above * up), .05f) << key;
    }
}
