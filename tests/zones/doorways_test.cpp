/*
 * Checks the doorways of the loaded town in two ways: by probing the space around each for things
 * that block it, and by driving the player through it. Both tests work on the list of doors the
 * fixture gathers, so a door left out there is tested by neither.
 */
#include "tests/vehicles/driver.hpp"
#include "town/town_hours.hpp"
#include "zones/door_open.hpp"

namespace {
struct Doorways : Driver, testing::Test {
    std::vector<Ref<DoorOpen>> doors;

    Doorways() {
        constexpr float noon = 43'200;                 // when all houses are open
        TownHours::now().GameTime = noon;
        run(3);
        // The hour is set and three seconds run before this, so that doors count as they stand at
        // noon. Those not set to trigger, or with their collider missing or switched off, are
        // passed over.
        for (auto& door : World::all<DoorOpen>())
            if (auto zone = door->object()->get<Collider>(); door->TriggerON && zone && zone->enabled()) doors.push_back(door);
    }
    static std::string where(const Object& door) {
        std::ostringstream words;
        words << door.name() << " at " << door.position().x << " " << door.position().y << " " << door.position().z;
        return words.str();
    }
};
}

/// A body's breadth, from a step before each door to a step behind it. The leaves give way; people and what rolls do, too.
TEST_F(Doorways, HoldNoFurniture) {
    static const uint32_t scenery = QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider", "Ragdoll", "Vehicle"});
    constexpr float reach = 1.1f, step = .1f, shoulders = .2f;
    EXPECT_GT(doors.size(), 50u);
    for (auto& door : doors) {
        Object& frame = *door->object();
        std::string inTheWay;
        for (float z = -reach; z <= reach; z += step)
            for (float height : {.45f, .9f, 1.3f}) {
                // With a radius of .2, the three heights look from .25 to 1.5 above the frame's
                // origin, so low steps do not count.
                std::array<Ref<Collider>, 16> found;
                int count = Physics::overlap(frame.toWorld({0, height, z}), shoulders, found, scenery);
                for (int i = 0; i < count; i++) {
                    auto& solid = *found[static_cast<size_t>(i)];
                    bool  gives = solid.object()->isBelow(&frame) || (solid.body() && !solid.body()->isKinematic());
                    if (!gives && inTheWay.find(solid.name()) == std::string::npos) inTheWay += solid.name() + " ";
                }
            }
        EXPECT_EQ(inTheWay, "") << where(frame);
    }
}

TEST_F(Doorways, AreWalkedThroughFromBothSides) {
    auto& motor = *TownPlayer::now().m_CharacterController;
    for (auto& door : doors)
        for (float side : {-1.f, 1.f}) {
            Object& frame = *door->object();
            Vec3 from = frame.toWorld({0, .1f, side * 1.1f});
            // Side -1 starts at z = -1.1 and faces along the frame; side 1 starts at 1.1 and is
            // turned round by 180.
            float turn = frame.angles().y + (side < 0 ? 0.f : 180.f);
            motor.SetPosition(from);
            motor.SetRotation(Quat::angles(0, turn, 0));
            TownCamera::now().m_CameraController->ImmediatePosition(Quat::angles(0, turn, 0));
            TouchControls::keyDown("W");
            // Multiplying by side makes either walk run from 1.1 down past -.6, so one condition
            // serves both.
            bool through = runUntil([&] { return frame.toLocal(body().position()).z * side < -.6f; }, 3);
            TouchControls::keyUp("W");
            EXPECT_TRUE(through) << where(frame) << (side < 0 ? " from behind" : " from the front") << ", ended at " << frame.toLocal(body().position()).x << " " << frame.toLocal(body().position()).y << " " << frame.toLocal(body().position()).z;
        }
}
