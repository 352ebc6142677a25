// Ways over things that come, go and move while the game runs.
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "props/navigation_area.hpp"
#include "tests/test_world.hpp"

TEST(NavigationAreas, CarryPeopleWhereTheyStandAndOnlyWhileTheyDo) {
    TestWorld town;
    auto slab = [&](Vec3 at, Vec3 size) {
        auto made = makeObject("Slab");
        made->setPosition(at);
        made->add<BoxCollider>()->setSize(size);
        return made;
    };
    slab({0, -.5f, -8}, {8, 1, 10});
    slab({0, -.5f, 8}, {8, 1, 10});                    // six metres of nothing between them
    Navigation::build();
    auto leads = [&] {
        town.frames(5);
        std::vector<Vec3> corners;
        return Navigation::path({0, 0, -8}, {0, 0, 8}, &corners) == PathState::Complete;
    };
    EXPECT_FALSE(leads());
    auto bridge = slab({0, -.1f, 0}, {2, .2f, 8});
    bridge->add<NavigationArea>();
    EXPECT_TRUE(leads()) << "put down";
    bridge->setPosition({20, -.1f, 0});
    EXPECT_FALSE(leads()) << "carried away";
    bridge->setPosition({1, -.1f, 0});
    EXPECT_TRUE(leads()) << "back";
    bridge->setActive(false);
    EXPECT_FALSE(leads()) << "switched off";
    bridge->setActive(true);
    EXPECT_TRUE(leads()) << "on again";
    bridge->destroy();
    EXPECT_FALSE(leads()) << "gone";
}
