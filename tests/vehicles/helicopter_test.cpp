// The helicopter, from its place in town to the school's roof.
#include "combat/health.hpp"
#include "combat/projectile.hpp"
#include "core/localize.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/solid_body.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_buttons.hpp"
#include "town/town_vehicles.hpp"
#include "town/town_warps.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/helicopter_controller.hpp"

#include <set>

namespace {
// Adds the helicopter to Driver. The pointer stays null until getsIn has run, so height may only
// be called after it.
struct Pilot : Driver {
    HelicopterController* heli = nullptr;

    bool flies() {
        auto ride = body().get<RideHeli>();
        return ride && ride->IsActive();
    }
    // Works as setup and check in one: it moves the helicopter to the given place, stands her 1.5
    // m beside it, presses E and reports whether she is aboard half a second later. Repeated calls
    // reset the pose, not any damage.
    bool getsIn(Vec3 out) {
        heli = World::first<HelicopterController>(true).get();
        heli->object()->setPose(out, {});
        stand(heli->object()->toWorld({-1.5f, 0, .3f}), 0);
        press("E", .1f);
        run(.5f);
        return flies();
    }
    float height() { return heli->object()->position().y; }
};
const Vec3 Street{56.6f, 0, -110};
}

/// Friends hurry to get in, and whoever is on their way past may bump into it.
TEST(Helicopter, HurtsNobodyItMeets) {
    // Speeds in metres per second: first a standing helicopter that somebody runs into, then a
    // flying one that meets somebody standing.
    struct { float flies, runs; } const cases[] = {{0, 5}, {6, 0}};
    for (auto& it : cases) {
        TestWorld town;
        town.managers();
        town.ground();
        auto heli = town.make<HelicopterController>("Car/Helicopter", {0, .1f, 0})->object();
        auto other = town.make<Health>("Cast/212", {0, 0, 5});
        CarManager::DriverChanged(*heli, makeObject("Pilot"));
        town.run(.2f);
        heli->get<CarAttack>()->ON = true;
        // A kinematic body would not be moved by the velocity set in the loop.
        heli->get<Body>()->setKinematic(false);
        holdBody(*other->object(), heli, {});
        other->object()->get<RigidbodyCharacterController>()->setEnabled(false);
        // The speeds are set anew before each frame, so that neither friction nor the collision
        // itself ends the approach early.
        for (int i = 0; i < 45; i++) {
            heli->get<Body>()->setVelocity(Forward * it.flies);
            if (it.runs > 0) other->object()->get<Body>()->setVelocity(Forward * -it.runs);
            town.frames(1);
        }
        // They start about 5 m apart; without this check, unhurt health could just mean that they
        // missed each other.
        EXPECT_LT(distance(heli->position(), other->object()->position()), 4) << "they never met";
        EXPECT_EQ(other->m_CurrentHealth, other->m_MaxHealth) << it.flies;
    }
}

TEST(Helicopter, TakesOffHoversFliesAndLandsOnTheSchoolsRoof) {
    Pilot it;
    ASSERT_TRUE(it.getsIn(Street));
    Object& heli = *it.heli->object();
    EXPECT_EQ(TownVehicles::now().m_Heli, it.heli);
    it.press("W", 1);
    EXPECT_EQ(it.reads(), "Action:Get out");
    // On the ground W must not push it along, so less than .3 m of drift is allowed.
    EXPECT_LT(distance(heli.position(), Street), .3f) << "it slides over the ground";
    TouchControls::keyDown("Space");
    EXPECT_TRUE(it.runUntil([&] { return it.height() > 14; }, 20));
    TouchControls::keyUp("Space");
    // Four seconds for the climb to die away; only then is the height taken that it has to hold
    // within 1.5 m.
    it.run(4);
    float high = it.height();
    it.run(3);
    EXPECT_NEAR(it.height(), high, 1.5f) << "it does not hover";
    std::set<long> views;                              // metres from which one sees it
    for (int i = 0; i < 3; i++) {
        it.press("C", .1f);
        it.run(1);
        // Rounded to whole metres, so that small camera movements do not pass for separate views:
        // 12.2 and 12.4 both count as 12.
        views.insert(std::lround(distance(Camera::main()->object()->position(), heli.position())));
    }
    EXPECT_GT(views.size(), 1u);
    TouchControls::keyDown("W");
    it.run(3);
    EXPECT_LT(heli.forward().y, -.03f) << "its nose is up";
    TouchControls::keyUp("W");
    EXPECT_GT(heli.position().z - Street.z, 12);
    // The remainder brings angles to between -180 and 180, so a blade at 359.5 degrees counts as
    // -.5 and not as hanging.
    for (auto& blade : heli.findBelow("MainRotor")->children())
        if (blade->name().starts_with("Blade")) { EXPECT_LT(std::abs(std::remainder(blade->localAngles().x, 360.f)), 1) << "blades hang while it flies"; }
    EXPECT_GT(heli.up().y, .8f);
    // Time to level out after the forward flight, so that the yaw and lean below come from D
    // alone.
    it.run(3);
    float yaw = heli.angles().y;
    TouchControls::keyDown("D");
    it.run(1.5f);
    EXPECT_GT(turnBetween(yaw, heli.angles().y), 15);
    EXPECT_LT(heli.right().y, -.02f) << "it leans out of its turn";
    EXPECT_EQ(it.reads(), "Action:Land");
    TouchControls::keyUp("D");

    Vec3 roof = World::find("RoofMoney")->position();
    heli.setPose(roof + Vec3{0, 8, 0}, {});
    // Stops the remaining flight speed, which would carry it past the roof during the descent.
    heli.get<Body>()->setVelocity({});
    it.press("E", .1f);
    // In the air E begins a landing: she must still be aboard right after the key, and the ride
    // ends by itself once it is down.
    EXPECT_TRUE(it.flies()) << "she steps out into the air";
    EXPECT_TRUE(it.runUntil([&] { return !it.flies(); }, 15)) << "it does not come down";
    EXPECT_NEAR(it.height(), roof.y, .4f);
    EXPECT_NEAR(it.body().position().y, roof.y, .4f);
    it.expectFree("on the roof");
    EXPECT_FALSE(heli.inChildren<Light>()) << "its lamps burn on";
    EXPECT_TRUE(heli.get<Body>()->isKinematic());
}

TEST(Helicopter, HoweverAFlightEndsOneStandsOnFreeGround) {
    Pilot it;
    // The first and last rows lift the helicopter before ending the flight; the second ends it at
    // the street. Nothing in the loop undoes BreakBody, which stands last.
    struct { const char* how; std::function<void()> end; } const ends[] = {
        {"high in the air", [&] { it.heli->object()->setPosition({56.6f, 40, -100}); it.body().get<RideHeli>()->StopAbility(true); }},
        {"warped away", [&] { TownWarps::now().Warp(World::find("Warp_Beach")); }},
        {"wrecked", [&] { it.heli->object()->setPosition({56.6f, 6, -100}); it.heli->BreakBody(); }},
    };
    for (auto& end : ends) {
        ASSERT_TRUE(it.getsIn(Street)) << end.how;
        end.end();
        it.frames(2);
        EXPECT_FALSE(it.flies()) << end.how;
        it.expectFree(end.how);
        EXPECT_FALSE(TownVehicles::now().m_Heli) << end.how;
        // Together with the more than 3 s inside expectFree this leaves over 5 s for the fall;
        // from 40 m a free fall takes about 2.9 s.
        it.run(2);
        EXPECT_LT(it.height(), 2) << end.how << ": it hangs in the air";
    }
}

TEST(Helicopter, TakesWhoeverHoversBesideIt) {
    Pilot it;
    auto& motor = *it.body().get<RigidbodyCharacterController>();
    // She is already flying when getsIn presses E, so boarding has to end that ability, as the
    // last check confirms.
    ASSERT_TRUE(motor.TryStartAbility(motor.m_Fly));
    EXPECT_TRUE(it.getsIn(Street)) << "the button does nothing while the jet pack is on";
    EXPECT_FALSE(motor.m_Fly->IsActive());
}

TEST(Helicopter, FliesWithoutWhatItHasLostAndTheDialogNamesIt) {
    Pilot it;
    // The lamp is removed before she gets in, so that the boarding steps themselves come upon the
    // gap.
    World::first<HelicopterController>(true)->HeliLight->destroyNow();
    ASSERT_TRUE(it.getsIn(Street));
    auto& dialog = *CanvasSerihuLongManager::Instance;
    EXPECT_TRUE(dialog.active());
    EXPECT_EQ(dialog.Sname->text, Localize::FindEvent("Error") + "1");
    EXPECT_NE(dialog.Schat->text, "");
    EXPECT_TRUE(TownButtons::now().TouchRig_ButtonHeliGasPedal->active()) << "the steps after it were left out";
    // Closes the dialog before any further keys are sent.
    dialog.object()->setActive(false);
    it.press("Space", 6);
    EXPECT_GT(it.height(), 2);
    for (const char* pedal : {"HeliGasPedal", "HeliBrakePedal"}) {
        float from = it.heli->EngineForce();
        Touches::begin(1, middleOf(("/Play/Buttons/" + std::string(pedal)).c_str()));
        it.run(.5f);
        Touches::end(1);
        // The gas pedal must raise the engine force and the brake must not; for the brake an
        // unchanged force passes too.
        EXPECT_EQ(it.heli->EngineForce() > from, pedal == std::string("HeliGasPedal")) << pedal;
    }
    EXPECT_TRUE(TownButtons::now().TouchRig_AttackCar->active());
    it.press("J", .1f);
    auto balls = World::all<Projectile>();
    ASSERT_EQ(balls.size(), 1u);
    // Measured in the helicopter's own space: the shot has to be more than 2 m ahead of its
    // origin.
    EXPECT_GT(it.heli->object()->toLocal(balls[0]->object()->position()).z, 2);
}

TEST(Helicopter, HasAKeyAndAButtonForEachOfItsLights) {
    Pilot it;
    ASSERT_TRUE(it.getsIn(Street));
    auto beam = CarManager::Instance->SpotLight;
    auto& buttons = TownButtons::now();
    EXPECT_GT(length(buttons.TouchRig_CarLight->get<Place>()->at - buttons.TouchRig_HeliLight->get<Place>()->at), 50) << "one lies on the other";
    // F switches both lights on, O then only the helicopter's own lamp off, and F again leaves
    // both dark, although just one was still burning.
    it.press("F", .1f);
    EXPECT_TRUE(beam->activeSelf() && it.heli->HeliLight->activeSelf());
    it.press("O", .1f);
    EXPECT_TRUE(beam->activeSelf() && !it.heli->HeliLight->activeSelf());
    it.press("F", .1f);
    EXPECT_FALSE(beam->activeSelf() || it.heli->HeliLight->activeSelf()) << "there is no way to fly in the dark";
}

TEST(Helicopter, ABurnerFlaresWhileItsThrottleIsHeld) {
    Pilot it;
    auto heli = World::first<HelicopterController>(true);
    // Set before getting in, so that the burner is already asked for when the flight begins.
    heli->HasUpForceBurner = true;
    ASSERT_TRUE(it.getsIn(Street));
    auto burns = [&] { return heli->BurnerParticle && heli->BurnerParticle->playing(); };
    EXPECT_FALSE(burns());
    TouchControls::keyDown("Space");
    // Four samples over 1.6 s, because an effect that plays once and stops would pass a single
    // check.
    for (int i = 0; i < 4; i++) {
        it.run(.4f);
        EXPECT_TRUE(burns()) << i;
    }
    TouchControls::keyUp("Space");
    it.run(.6f);
    EXPECT_FALSE(burns());
}

TEST(Helicopter, ClimbsAlikeAtEveryFrameRate) {
    Pilot it;
    float heights[2]{};
    for (int rate : {30, 60}) {
        ASSERT_TRUE(it.getsIn(Street));
        TouchControls::keyDown("Space");
        // Eight simulated seconds either way: 240 frames of 1/30 s or 480 of 1/60 s.
        for (int i = 0; i < rate * 8; i++) World::frame(1.f / static_cast<float>(rate));
        TouchControls::keyUp("Space");
        // The comparison serves as the index: 30 frames a second go to heights[0], 60 to
        // heights[1].
        heights[rate == 60] = it.height();
        it.body().get<RideHeli>()->StopAbility(true);
        it.run(1);
    }
    // Rules out that the two heights agree merely because it never left the ground.
    EXPECT_GT(heights[0], 3);
    EXPECT_NEAR(heights[0], heights[1], heights[1] * .05f);
}
