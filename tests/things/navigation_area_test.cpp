// Ways over things that come, go and move while the game runs.
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "tests/test_world.hpp"
#include "things/navigation_area.hpp"

// The slabs cover z -13 to -3 and 3 to 13. The bridge is put down after the single build, so each
// later answer depends on its NavigationArea keeping up with the running game.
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
    // Five frames pass before the question, so that a change made just before the call has time to
    // reach the paths.
    auto leads = [&] {
        town.frames(5);
        std::vector<Vec3> corners;
        return Navigation::path({0, 0, -8}, {0, 0, 8}, &corners) == PathState::Complete;
    };
    EXPECT_FALSE(leads());
    // It reaches from z -4 to 4, a metre onto either slab, and its top is level with theirs: -.1 +
    // .1 = 0.
    auto bridge = slab({0, -.1f, 0}, {2, .2f, 8});
    bridge->add<NavigationArea>();
    EXPECT_TRUE(leads()) << "put down";
    bridge->setPosition({20, -.1f, 0});
    EXPECT_FALSE(leads()) << "carried away";
    // A metre beside its first place, so an area that merely remembered where it once lay would
    // not be enough.
    bridge->setPosition({1, -.1f, 0});
    EXPECT_TRUE(leads()) << "back";
    bridge->setActive(false);
    EXPECT_FALSE(leads()) << "switched off";
    bridge->setActive(true);
    EXPECT_TRUE(leads()) << "on again";
    bridge->destroy();
    EXPECT_FALSE(leads()) << "gone";
}

namespace {
// A flat sheet with a mesh and no collider. The corners are multiplied by half, so {1.5, 1, 7}
// gives 3 by 14 metres; its y changes nothing, as the corners lie at 0.
Ref<NavigationArea> lay(Vec3 at, Vec3 half, int kind) {
    auto sheet = std::make_shared<Mesh>();
    for (Vec3 corner : {Vec3{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}}) sheet->vertices.emplace_back().at = corner * half;
    // Both triangles share the diagonal from 0 to 2 and wind the same way round, so they face the
    // same side.
    sheet->indices = {0, 1, 2, 0, 2, 3};
    sheet->measure();
    auto thing = makeObject("Sheet");
    thing->setPosition(at);
    thing->add<Shape>()->mesh = sheet;
    auto area = thing->add<NavigationArea>();
    area->area = kind;
    return area;
}
}

/// On what only shows, people walk as on a floor; and its kind says whether they do so gladly, never, or if all else is farther.
TEST(NavigationAreas, LeadOverWhatIsNotSolidAndByTheirKindRoundIt) {
    TestWorld town;
    // Taken down by half its thickness of one metre, so that at names the upper side.
    auto floor = [&](Vec3 at, Vec3 size) {
        auto made = makeObject("Floor");
        made->setPosition(at - Up * .5f);
        made->add<BoxCollider>()->setSize(size);
    };
    floor({0, 0, -10}, {30, 1, 10});
    floor({0, 0, 10}, {30, 1, 10});
    floor({12, 0, 0}, {4, 1, 12});                     // a bridge far to the right, and ten metres of nothing
    Navigation::build();
    // Returns how far right the way swings. The plank ends at x 1.5 and the bridge begins at x 10,
    // so below 2 means straight across and above 9 means round.
    auto way = [&] {
        town.frames(5);
        std::vector<Vec3> corners;
        EXPECT_EQ(Navigation::path({0, 0, -8}, {0, 0, 8}, &corners), PathState::Complete);
        float aside = 0;
        for (Vec3 corner : corners) aside = std::max(aside, corner.x);
        return aside;
    };
    EXPECT_GT(way(), 9);
    auto plank = lay({0, 0, 0}, {1.5f, 1, 7}, 0);
    EXPECT_LT(way(), 2) << "nobody dares to step on it";
    for (auto [kind, aside] : {std::pair{1, 9.f}, {2, 9.f}}) {
        plank->area = kind;
        EXPECT_GT(way(), aside) << kind;
    }
    // Six metres wide, it shuts the bridge from x 9 to 15. The plank still has kind 2 from the
    // last round, so this tells the kinds apart: 1 closes a way, 2 leaves it as a last resort.
    auto gate = lay({12, 0, 0}, {3, 1, 1}, 1);
    EXPECT_LT(way(), 2) << "the detour is the only way left";
    gate->setEnabled(false);
    EXPECT_GT(way(), 9);
    plank->area = 0;
    EXPECT_LT(way(), 2);
    // The area itself stays switched on; with its mesh gone it has nothing left to carry people
    // on.
    plank->object()->get<Shape>()->mesh = {};
    EXPECT_GT(way(), 9) << "it has no shape any more";
}
