// Whoever walks, drives, swims or flies about looks where they go.
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "tests/test_world.hpp"
#include "traffic/object_move_point.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <map>

namespace {
/// How far somebody went, and how much of that was ahead.
struct Way {
    // May be gone before the count at the end, which skips it then.
    Ref<Object> who;
    Vec3        last;
    float       gone = 0, ahead = 0;
};
using Ways = std::map<uint32_t, Way>;

template<class T> void follow(Ways& ways) {
    constexpr float jump = 3;                          // metres: put somewhere else
    for (auto& one : World::all<T>()) {
        Ref<Object> body = one->object();
        // Keyed by the object, so a body followed under two kinds shares one entry, and its second
        // look in the same round adds a step of 0.
        auto [way, isNew] = ways.try_emplace(body->id(), Way{body, body->position()});
        // The new position is kept even if the step is thrown away below, so the next one is
        // measured from behind the jump.
        Vec3  step = flat(body->position() - std::exchange(way->second.last, body->position()));
        float metres = length(step);
        if (isNew || metres > jump) continue;
        way->second.gone += metres;
        // One metre forwards adds 1, sideways 0, backwards -1.
        way->second.ahead += dot(step, normalised(flat(body->forward())));
    }
}
}

TEST(Town, LooksWhereItGoes) {
    constexpr float far = 2;                           // metres
    TestWorld town("15:10");
    Scenes::load("Hollowmere");
    town.run(3);
    Ways ways;
    for (int i = 0; i < 50; i++) {
        town.run(.1f);
        follow<CharacterStatus>(ways);
        follow<VehicleController>(ways);
        follow<PathMover>(ways);
        follow<ObjectMovePoint>(ways);
    }
    int movers = 0;
    for (auto& [_, way] : ways) {
        if (!way.who || way.gone < far) continue;
        // Somebody who went 10 metres may come to -2: going sideways passes, going mostly
        // backwards does not.
        EXPECT_GT(way.ahead, -.2f * way.gone) << way.who->name() << " goes backwards at " << way.who->position().x << " " << way.who->position().z;
        movers++;
    }
    // Guards against a town in which hardly anybody moved.
    EXPECT_GT(movers, 50);
}
