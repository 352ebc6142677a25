#include "platform/animation.hpp"
#include "platform/content/data_file.hpp"
#include "platform/physics.hpp"
#include "platform/shapes/person_tables.hpp"
#include "tests/test_world.hpp"

#include <set>

TEST(Town, HasItsPeople) {
    auto table = Table::read(CONTENT_FOLDER "/town/people.tsv");
    auto column = std::ranges::find(table->columns, "person") - table->columns.begin();
    std::set<int> there;
    for (auto& row : table->rows) {
        int id = std::stoi(row.cells[column]);
        EXPECT_TRUE(tailor::Tables::read().cast.contains(id)) << id;
        EXPECT_TRUE(there.insert(id).second) << id << " is there twice";
    }
    for (int id = 1; id <= 96; id++)                       // two seats are the players'
        EXPECT_EQ(there.contains(id), id != 8 && id != 48) << id;
}

TEST(Town, PeopleStandOnTheGroundAndMove) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.frames(2);
    int awake = 0;
    for (auto& person : World::find("People")->children()) {
        if (!person->active()) continue;
        awake++;
        Vec3 feet = person->position();
        auto animator = person->get<Animator>();
        EXPECT_TRUE(animator->hasState(animator->DefaultState)) << person->name();
        RayHit ground;
        ASSERT_TRUE(Physics::ray(feet + Up * .5f, -Up, &ground, 2, ~layerMask({"Player"}))) << person->name();
        EXPECT_NEAR(ground.point.y, feet.y, .04f) << person->name();
    }
    EXPECT_GE(awake, 25);
}
