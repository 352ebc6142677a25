// Where stairs and lifts lead, nobody falls down: each edge has a fence that one cannot get over.
#include "tests/vehicles/driver.hpp"

/// The roof of the school, in the town's own metres: its floor and the side towards the yard.
constexpr float Roof = 10.72f, Fence = 103.235f;

TEST(Heights, NobodyGetsOverTheFenceOnTheSchoolsRoofOnFoot) {
    Driver it;
    auto stand = [&](float high) {
        auto table = makeObject("Table");
        table->setPosition({70, Roof + high / 2, Fence - 1.1f});
        table->add<BoxCollider>()->setSize({3, high, 1.6f});
        return table;
    };
    struct { const char* from; float high; float thrown; } cases[] = {
        {"the floor", 0, 0}, {"a bench", .45f, 0}, {"a table on a table", 1.6f, 0}, {"somebody's shoulders, on a table", 2.6f, 0}, {"a trampoline", .4f, 11}};
    for (auto [from, high, thrown] : cases) {
        auto table = high > 0 ? stand(high) : Ref<Object>();
        it.stand({70, Roof + high + .1f, Fence - 1}, 0);
        TouchControls::keyDown("W");
        for (int jump = 0; jump < 5; jump++) {
            it.press("Space", .1f);
            if (thrown > 0) it.body().get<Body>()->setVelocity({0, thrown, 4});
            it.run(thrown > 0 ? 2.6f : 1.2f);
        }
        TouchControls::keyUp("W");
        EXPECT_GT(it.body().position().y, Roof - .2f) << from;
        EXPECT_LT(it.body().position().z, Fence) << from;
        if (table) table->destroyNow();
    }
    it.stand({70, Roof + .1f, Fence - 1}, 0);
    it.press("1", .1f);
    it.press("Space", 1.2f);
    it.press("W", 2);
    EXPECT_GT(it.body().position().z, Fence + 1) << "whoever flies gets over it";
}

TEST(Heights, RailsStandWhereStairsLeadHigh) {
    struct { const char* place; Vec3 at; float turn, lowest; } const cases[] = {
        {"the promenade", {256, 4.8f, 60}, -90, 4.5f}, {"the sea wall", {80, .2f, -239}, 180, 0}, {"the shrine", {-4, 4, -200}, 90, 3.7f}, {"the park over the beach", {-150, 7.9f, -233.5f}, 180, 7.6f}};
    Driver it;
    for (auto& [place, at, turn, lowest] : cases) {
        it.stand(at, turn);
        TouchControls::keyDown("W");
        for (int jump = 0; jump < 4; jump++) {
            it.press("Space", .1f);
            it.run(1.1f);
        }
        TouchControls::keyUp("W");
        EXPECT_GE(it.body().position().y, lowest) << place << ": at " << it.body().position().x << " " << it.body().position().z;
    }
}

TEST(Heights, CarsStillDriveUpToTheSchoolsRoof) {
    Driver it;
    it.car->object()->setPose({134, .2f, 106.1f}, Quat::angles(0, -90, 0));
    it.stand({134, .2f, 109}, -90);
    auto& drive = *it.body().get<DriveOmbraVehicle>();
    drive.m_VehicleController = it.car;
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(&drive));
    it.run(1);
    TouchControls::keyDown("W");
    EXPECT_TRUE(it.runUntil([&] { return it.car->object()->position().y > Roof - .1f; }, 20)) << "it is at " << it.car->object()->position().x << " " << it.car->object()->position().y;
    TouchControls::keyUp("W");
    it.run(3);
    EXPECT_GT(it.car->object()->position().y, Roof - .3f) << "the fence stops it";
}
