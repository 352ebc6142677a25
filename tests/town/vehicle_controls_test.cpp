// What the player's hands do to whatever is driven. Bare bodies stand in for cars and helicopters.
#include "inventory/trophy_manager.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_menus.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

namespace {
// The drive mode has to be on and the text has to exist before the first frame, as `shown` reads
// what that frame wrote into it.
struct Driving : SmallTown {
    Driving() {
        TownVehicles::now().DriveModeNow = true;
        TownMenus::now().m_CanvasCarSpeedText = makeObject("Speed")->add<Text>();
    }
    std::string shown() const { return TownMenus::now().m_CanvasCarSpeedText->text; }
};
}

TEST(Driving, TheSpeedIsShown) {
    Driving town;
    auto& driving = TownVehicles::now();
    auto    car = driving.m_Vehicle = town.add<VehicleController>("Sports car");
    driving.isSportsCar = true;
    // Metres per second times 3.6, with the fraction cut off: 63.8 gives 229.68 and shows 229,
    // while 63.9 gives 230.04 and earns the trophy. That row comes last because the flag is not
    // reset between rows.
    struct { float speed; const char* text; bool trophy; } cases[] = {{10, "36", false}, {63.8f, "229", false}, {63.9f, "230", true}};
    for (auto& it : cases) {
        car->speed = it.speed;
        town.frames(1);
        EXPECT_EQ(town.shown(), it.text);
        EXPECT_EQ(driving.TrophyCar230Clear, it.trophy);
    }
    // The car is taken away first, so that the text can only come from the bike. The bike's speed
    // is shown as it is, without the factor 3.6: 42.9 becomes 42.
    driving.m_Vehicle = {};
    driving.m_Bike = town.add<BikeControl>("Motorbike");
    driving.m_Bike->speed = 42.9f;
    town.frames(1);
    EXPECT_EQ(town.shown(), "42");
}

// Force before and after a frame: a burner answers at once, rotors lag, and nobody need hold the height.
TEST(Driving, AHelicopterRisesAndSinks) {
    // The rows also hold the limits: 15 does not rise with the burner, and .1 sinks to 0 and not
    // below. With no key in the air, the force works against the movement: climbing takes 12 to
    // 11.8, sinking takes 5 to 5.2. On the ground it stays at 5.
    struct { const char* key; bool burner, ground; float climb, before, after; } cases[] = {
        {"Space", true, true, 0, 2, 2.2f},   {"Space", true, true, 0, 15, 15},     {"Space", false, true, 0, 2, 2.06f},
        {"Space", false, true, 0, 4, 4.08f}, {"Space", false, true, 0, 8, 8.1f},   {"L", false, true, 0, 5, 4.88f},
        {"L", false, true, 0, .1f, 0},   {"L", false, false, 0, 12, 11.8f}, {"", false, false, 1, 12, 11.8f},
        {"", false, false, -1, 5, 5.2f},     {"", false, false, -1, 9.9f, 9.9f},   {"", false, true, 0, 5, 5},
    };
    for (auto& it : cases) {
        Driving town;
        auto    heli = TownVehicles::now().m_Heli = town.add<HelicopterController>("Helicopter", {0, 100, 0});
        auto    body = heli->object()->add<Body>();
        // Gravity would change the climb during the frame, and with it both the force and the
        // speed shown.
        body->setUsesGravity(false);
        body->setVelocity({0, it.climb, 0});
        heli->HasUpForceBurner = it.burner;
        heli->IsOnGround = it.ground;
        heli->SetEngineForce(it.before);
        for (auto* name : {"Boost", "Fire3"}) town.add<TouchButton>()->button = name;
        TouchControls::keyDown(it.key);
        town.frames(1);
        // The keys do not belong to the world of one row, so a key left down would still be held
        // in the next.
        TouchControls::keyUp(it.key);
        EXPECT_NEAR(heli->EngineForce(), it.after, .001f) << it.key << " " << it.before;
        // The sign is dropped: climbing or sinking at 1 gives 3.6 and shows 3.
        EXPECT_EQ(town.shown(), std::to_string(static_cast<int>(std::abs(it.climb) * 3.6f)));
    }
}
