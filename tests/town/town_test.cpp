#include "platform/navigation.hpp"
#include "tests/test_world.hpp"

/// Every named place of the main scene: bare objects that plans have put there.
static std::vector<const Object*> places() {
    std::vector<const Object*> all;
    World::find("Town")->visit([&](const Object& one) {
        if (one.components().empty() && one.children().empty() && one.parent()->components().empty()) all.push_back(&one);
        return true;
    });
    return all;
}

/// A long way is asked for again where its first part ends.
static bool leads(Vec3 from, Vec3 to) {
    std::vector<Vec3> corners;
    for (int i = 0; i < 8; i++) {
        PathState state = Navigation::path(from, to, &corners);
        if (state != PathState::Partial) return state == PathState::Complete;
        if (distance(corners.back(), from) < 20) return false;
        from = corners.back();
    }
    return false;
}

TEST(Town, PeopleCanWalkFromAnyPlaceToAnyOther) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.frames(2);
    Navigation::build();

    Vec3 gate = World::find("School_Gate")->position();
    auto all = places();
    EXPECT_GT(all.size(), 600u);
    std::string cutOff;
    for (auto& place : all)
        if (!leads(gate, place->position())) cutOff += place->name() + " ";
    EXPECT_EQ(cutOff, "");
}
