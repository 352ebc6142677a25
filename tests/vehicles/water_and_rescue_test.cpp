// The duck that swims, the ambulance that carries, and the toys that drive.
#include "combat/health.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "save/setting_manager.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_buttons.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "vehicles/car_ride.hpp"
#include "vehicles/vehicle_standard_input.hpp"

TEST(Duck, DrivesIntoTheSeaSwimsOnAndLetsOneOffInTheWater) {
    Driver it;
    it.car = it.make<VehicleController>("Car/Car_MobBathToyDuck", {56.6f, .1f, -100});
    // The car stands at x = 56.6 and she 1.6 m beside it, near enough to get in at the press of a
    // key.
    it.stand({58.2f, .2f, -100}, 0);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 2));
    Object& duck = *it.car->object();
    // Turned by 180 degrees, so that W leads towards smaller z: from -330 it must get beyond -340.
    duck.setPose({40, -1, -330}, Quat::angles(0, 180, 0));
    it.run(4);
    // The height at which it has come to rest after four seconds is the measure for the checks
    // that follow, with her in it and without.
    float surface = duck.position().y;
    it.press("W", 4);
    EXPECT_LT(duck.position().z, -340) << "it does not swim on";
    EXPECT_NEAR(duck.position().y, surface, .2f);
    float yaw = duck.angles().y;
    TouchControls::keyDown("W");
    // W stays down while D is held, so the turn is made under way and not on the spot.
    it.press("D", 1.5f);
    TouchControls::keyUp("W");
    EXPECT_GT(turnBetween(yaw, duck.angles().y), 20) << "it has no rudder";
    EXPECT_GT(duck.up().y, .98f);
    EXPECT_TRUE(it.drives());
    EXPECT_FALSE(it.car->BrokenFlag);
    it.press("E", .1f);
    // Two waits, as getting out takes its time and swimming can begin only after it.
    EXPECT_TRUE(it.runUntil([&] { return !it.drives(); }, 7));
    EXPECT_TRUE(it.runUntil([&] { return it.body().get<Swim>()->IsActive(); }, 3));
    it.run(5);
    EXPECT_NEAR(duck.position().y, surface, .3f) << "it sinks";
}

TEST(Duck, IsTheOnlyCarThatSwims) {
    Driver it;
    it.car = it.make<VehicleController>("Car/Car_SUV", {56.6f, .1f, -100});
    it.stand({58.2f, .2f, -100}, 0);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 2));
    Object& car = *it.car->object();
    auto    health = car.get<Health>();
    car.setPose({40, -1, -330}, Quat::angles(0, 180, 0));
    // The same spot in the sea as in the duck's test, but this car must put its driver out and be
    // broken, both within four seconds.
    EXPECT_TRUE(it.runUntil([&] { return !it.drives() && it.body().get<Swim>()->IsActive(); }, 4));
    EXPECT_FALSE(health->IsAlive());
    // She is taken about 100 m away from where the car was made, and within 40 seconds it must be
    // whole again and within 2 m of that place.
    it.stand({80, .2f, -2}, 0);
    EXPECT_TRUE(it.runUntil([&] { return health->IsAlive() && distance(car.position(), {56.6f, .1f, -100}) < 2; }, 40)) << "it is lost";
}

TEST(Ambulance, TakesWhomOneCarriesThereKnockedOutAndLaysThemDownOutside) {
    Driver it;
    // Added by the test, because it sets the strap through SettingManager::Instance further down.
    it.add<SettingManager>();
    it.car = World::find("KyukyuSyaNew1Car")->get<VehicleController>();
    Object& car = *it.car->object();
    car.setPose({56.6f, .1f, -100}, {});
    it.stand(car.toWorld({1.6f, 0, 1}), 0);
    Object& patient = it.takeFriend(car.toWorld({2.4f, 0, 2}));
    // Far more damage than is needed, then two seconds for her to fall and lie still before she is
    // picked up.
    patient.get<Health>()->Damage(10000, patient.position(), {});
    it.run(2);
    auto arms = it.body().get<Carry>();
    ASSERT_TRUE(arms);
    // The ability has to know whom to carry before it is started.
    arms->m_CarryObject = &patient;
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(arms));
    it.run(1);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 2));
    it.press("W", 2);
    // Getting in must end the carrying, as the patient now belongs on the stretcher: hips near the
    // bed, head at the pillow's place in the car's own frame.
    EXPECT_FALSE(arms->IsActive());
    auto bed = car.findBelow("Stretcher");
    auto hips = patient.get<Animator>()->bone(Bone::Hips);
    EXPECT_LT(distance(hips->position(), bed->position()), .7f) << "she lies somewhere else";
    Vec3 head = car.toLocal(patient.get<Animator>()->bone(Bone::Head)->position());
    EXPECT_LT(distance(head, {.38f, .8f, -2.1f}), .4f) << "her head is not on the pillow but at " << head.x << " " << head.y << " " << head.z;
    // Drives a bend of one second, 20 steps of .05, and returns how many degrees the patient has
    // rolled to the side. Speed and turn are set anew at each step so that neither the tyres nor
    // the slope wear them down; 8 m/s at .6 rad/s pulls sideways with 4.8 m/s².
    auto rollsInABend = [&] {
        for (int i = 0; i < 20; i++) {
            car.get<Body>()->setVelocity(car.forward() * 8);
            car.get<Body>()->setAngularVelocity({0, .6f, 0});
            it.run(.05f);
        }
        return std::abs(turnBetween(0, patient.localAngles().z));
    };
    // The same bend twice: loose she must roll by more than 3 degrees, with the setting on by less
    // than 1.
    EXPECT_GT(rollsInABend(), 3);
    SettingManager::Instance->KyukyusyaTankaFreeze = true;
    EXPECT_LT(rollsInABend(), 1) << "strapped in";
    // The bends have carried the car off, so it goes back to the open street, where there is room
    // beside it to lay her down.
    car.setPose({56.6f, .1f, -100}, {});
    it.run(1);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return !it.drives(); }, 5));
    it.run(3);
    EXPECT_FALSE(patient.isBelow(&car));
    EXPECT_LT(hips->position().y, .6f);
    // Measured across the car and on either side, since both are outside; less than .8 m would
    // still be within the body.
    EXPECT_GT(std::abs(car.toLocal(hips->position()).x), .8f) << "she is left in the wall of the car";
    it.expectFree("out of the ambulance");
}

TEST(FireEngine, KnocksOverWhomItsWaterHits) {
    Driver it;
    it.car = World::find("SyoubouCar (1)")->get<VehicleController>();
    Object& car = *it.car->object();
    car.setPose({56.6f, .1f, -110}, {});
    it.stand(car.toWorld({1.9f, 0, 2}), 0);
    Object& mate = it.takeFriend(car.toWorld({3, 0, 2}));
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 2));
    ASSERT_TRUE(TownButtons::now().TouchRig_WaterJet->activeSelf());
    // Her seat and her own will are ended before she is moved, so that she stays where she is put,
    // 10 m straight ahead of the car.
    mate.get<Sit>()->StopAbility(true);
    mate.get<CharacterAI>()->setEnabled(false);
    mate.get<RigidbodyCharacterController>()->SetPosition(car.toWorld({0, 0, 10}));
    it.run(.5f);
    it.press("O", .1f);
    EXPECT_TRUE(it.runUntil([&] { return mate.get<RagdollGenerater>()->isRagDoll; }, 2)) << "the water goes past her";
    it.press("E", .1f);
    it.run(1);
    // Getting off while the water may still be running has to take away both the button and the
    // jet itself.
    EXPECT_FALSE(TownButtons::now().TouchRig_WaterJet->activeSelf());
    EXPECT_FALSE(car.findBelow("Jet")->active());
    it.expectFree("out of the fire engine");
}

TEST(CarProps, AreDrivenByWhoeverSitsInThem) {
    Driver it;
    auto toy = World::find("ToyCar");
    ASSERT_TRUE(toy);
    toy->setPose({56.6f, 0, -100}, {});
    it.stand({58.2f, .2f, -100}, 0);
    it.press("E", .1f);
    auto& ride = *it.body().get<CarRide>();
    ASSERT_TRUE(ride.IsActive());
    EXPECT_FALSE(TownMenus::now().m_CanvasCarSpeed->active()) << "a soapbox has no clock";
    it.press("W", 2);
    // From -100 to beyond -97: more than 3 m in two seconds, and the next check keeps it on the
    // ground meanwhile.
    EXPECT_GT(toy->position().z, -97);
    EXPECT_NEAR(toy->position().y, 0, .08f);
    TouchControls::keyDown("D");
    it.press("W", 1);
    TouchControls::keyUp("D");
    EXPECT_GT(toy->angles().y, 20);
    // The upper bound tells right from left where angles run from 0 to 360: 30 degrees to the left
    // would read as 330.
    EXPECT_LT(toy->angles().y, 170);
    EXPECT_GT(toy->up().y, .95f);
    EXPECT_LT(distance(it.body().position(), toy->position()), 1.5f);
    it.press("E", .1f);
    EXPECT_FALSE(ride.IsActive());
    it.expectFree("out of the toy");
    // Left alone, the toy must come to rest and be made kinematic within six seconds, so that
    // nothing rolls it on.
    EXPECT_TRUE(it.runUntil([&] { return toy->get<Body>()->isKinematic(); }, 6)) << "it rolls for ever";
    it.stand(toy->toWorld({1.6f, 0, 0}), 0);
    it.press("E", .1f);
    ASSERT_TRUE(ride.IsActive());
    // Picks whichever character she is not: 0 becomes 1, any other becomes 0. The change comes in
    // the middle of the ride and has to end it, leaving the new one free to walk.
    TownPlayer::now().ChangeSelectCharacter(TownPlayer::now().m_CharaNum ? 0 : 1, true);
    EXPECT_FALSE(ride.IsActive());
    it.expectFree("somebody else than the driver");
}
