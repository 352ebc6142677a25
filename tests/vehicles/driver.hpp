/*
 * Puts the town scene, its player and one car in a test's hands. A test places the player with
 * stand, sends keys through press and, once a ride is over, calls expectFree to check that nothing
 * of it has stuck to her. Those helpers advance the simulation themselves, so a position read
 * before one of them may be stale after it. The player is looked up anew on each use, while the
 * car is a field that a test may point at another vehicle.
 */
#pragma once
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "tests/test_world.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_ik.hpp"
#include "vehicles/vehicle_controller.hpp"

/// The player in the real town before dawn, when its streets are empty.
struct Driver : TestWorld {
    Ref<VehicleController> car;
    float                  view = 0;                   // degrees, on foot

    // The field of view is read here, before anyone drives, because expectFree later compares the
    // camera with it.
    Driver() : TestWorld("05:00") {
        Scenes::load("Hollowmere");
        run(3);
        car = World::find("CompactCar (White")->get<VehicleController>();
        view = Camera::main()->fieldOfView;
    }
    Object& body() { return *TownPlayer::now().m_Character; }
    bool    drives() { return body().get<DriveOmbraVehicle>()->IsActive(); }
    // Lasts for the given seconds plus two frames, so that the release has been played through
    // before the next step.
    void    press(const char* key, float seconds) {
        TouchControls::keyDown(key);
        run(seconds);
        TouchControls::keyUp(key);
        frames(2);
    }
    void stand(Vec3 at, float turn) {
        TownPlayer::now().m_CharacterController->SetPosition(at);
        TownPlayer::now().m_CharacterController->SetRotation(Quat::angles(0, turn, 0));
        TownCamera::now().m_CameraController->ImmediatePosition(Quat::angles(0, turn, 0));
        run(.5f);
    }
    /// On the action button.
    std::string reads() {
        auto shown = TownPrompts::now().AbilityIndicatorShare;
        return shown->active() ? shown->inChildren<Text>()->text : "";
    }
    /// Whoever holds on to something or treads on it does so with each hand and foot on its own side.
    void expectUncrossed(const std::string& on) {
        // Metres of tolerance: a right hand may lie up to 2 cm to the left of the left one before
        // it counts as crossed.
        constexpr float beside = .02f;
        auto hold = body().get<VehicleBaseIK>();
        if (!hold) return;
        auto& it = hold->IKPoints;
        for (auto& [right, left] : {std::pair{it.rightHand, it.leftHand}, {it.rightFoot, it.leftFoot}})
            if (right && left) { EXPECT_GT(body().toLocal(right->position()).x, body().toLocal(left->position()).x - beside) << on << ": " << right->name(); }
    }
    /// Somebody of the cast who walks about, and comes along from now on.
    Object& takeFriend(Vec3 at) {
        Ref<CharacterAI> mate;
        for (auto& one : World::all<CharacterAI>()) {
            auto body = one->object()->get<CapsuleCollider>();
            // The first match wins: an active, untagged-as-player walker with the Sit ability and
            // an enabled capsule.
            if (!mate && one->object()->tag() == "Character 1" && one->object()->active() && one->object()->get<Sit>() && one->name().find("Player") == std::string::npos && body && body->enabled()) mate = one;
        }
        auto motor = mate->object()->get<RigidbodyCharacterController>();
        motor->TryStopAllAbilities(true);
        motor->SetPosition(at);
        mate->DefendStart(&body(), true, true);
        run(1);
        return *mate->object();
    }
    /// On a floor, in nothing, and going where the keys send it.
    void expectFree(const char* how) {
        // People are masked out of both physics queries below, so a friend standing close counts
        // neither as a wall nor as a floor.
        static const uint32_t people = layerMask({"Player", "Enemy", "CharacterCollider", "Ragdoll"});
        run(1);
        EXPECT_FALSE(drives() || TownVehicles::now().m_VehicleBase) << how;
        EXPECT_FALSE(body().parent()) << how;
        for (std::string button : {"GasPedal", "BrakePedal", "Handbrake", "HeliGasPedal", "HeliBrakePedal", "BikeBoost", "CarCameraChange", "CarLight", "HeliLight", "Siren", "WaterJet", "AttackCar", "ChangePose"})
            EXPECT_FALSE(World::find("/Play/Buttons/" + button)) << how << ": " << button << " is still there";
        EXPECT_NEAR(Camera::main()->fieldOfView, view, 1) << how << ": the view stays as it was on the way";
        EXPECT_GT(body().up().y, .99f) << how;
        // The sphere spans .45 to .75 m above her feet, clear of kerbs and of the floor itself.
        EXPECT_FALSE(Physics::touches(body().position() + Up * .6f, .15f, QueryLayers & ~people, Triggers::Ignore, &body())) << how;
        // Starting .2 m up and reaching .4 m, the ray accepts a floor at most .2 m below her feet.
        EXPECT_TRUE(Physics::ray(body().position() + Up * .2f, -Up, nullptr, .4f, QueryLayers & ~people, Triggers::Ignore, &body())) << how;
        Vec3 from = body().position();
        float gone = 0;
        // The keys partly undo one another, so the greatest distance after any of them counts, not
        // the last. One blocked side therefore does not fail the check.
        for (const char* key : {"W", "D", "S", "A"}) {
            press(key, .6f);
            gone = std::max(gone, distance(body().position(), from));
        }
        EXPECT_GT(gone, .6f) << how;
        EXPECT_TRUE(TownCamera::now().m_CameraController->enabled()) << how;
    }
};

/// Where a finger touches it.
inline Vec2 middleOf(const char* control) {
    Spot spot = World::find(control)->get<Control>()->spot();
    Vec2 at = spot.frame.toScreen(spot.size / 2);
    // Touches count y from the opposite edge to toScreen: on a screen 1080 high, 200 becomes 880.
    return {at.x, static_cast<float>(Screen::height()) - at.y};
}
