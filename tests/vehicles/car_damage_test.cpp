// From the first scratch to the wreck, and back.
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/point_manager.hpp"
#include "looks/material_change_color_info.hpp"
#include "npc/character_ai.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/widget.hpp"
#include "save/setting_manager.hpp"
#include "save/save_game_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_hp_ui.hpp"
#include "tests/test_world.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "traffic/agent_police.hpp"
#include "traffic/street_ai_car.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

// An effect counts while it is playing; grains that exist but have been stopped do not. The search
// covers the whole car, since the effects hang on its children.
static bool shows(const Object& car, const std::string& effect) {
    for (auto& grains : car.allInChildren<Particles>())
        if (grains->effect == effect && grains->playing()) return true;
    return false;
}

TEST(CarDamage, SmokesBurnsExplodesAndIsMended) {
    TestWorld town;
    town.managers();
    town.ground();
    auto health = town.make<CarHealth>("Car/CompactCar (White");
    auto& car = *health->object();
    town.run(1);
    // The first step shows that a car at half its health is still clean. Smoke has to begin
    // somewhere between .5 and .3 of full health, fire between .3 and .05.
    struct { float left; bool smokes, burns; } const steps[] = {{.5f, false, false}, {.3f, true, false}, {.05f, true, true}};
    for (auto& step : steps) {
        // The amount is what brings the car to exactly the wanted share. With a full health of 100
        // the three hits would be 50, 20 and 25, leaving 50, 30 and 5.
        health->Damage(health->m_CurrentHealth - step.left * health->m_MaxHealth, {}, {});
        EXPECT_EQ(shows(car, "CarSmoke"), step.smokes) << step.left;
        EXPECT_EQ(shows(car, "Fire"), step.burns) << step.left;
        EXPECT_FALSE(health->isWreck());
    }
    health->Damage(1000, {}, {});
    EXPECT_TRUE(health->isWreck());
    EXPECT_TRUE(car.get<VehicleController>()->BrokenFlag);
    // 40 and 21 seconds make 61 since the first blast. If the second one started the minute again,
    // just 21 seconds of it would be over and the car would still stand there.
    town.run(40);
    health->Damage(1000, {}, {});                      // a second blast delays nothing
    town.run(21);
    EXPECT_FALSE(car.active());

    CarManager::Instance->CarRepair(&car, false);
    // Another 61 seconds pass after the mending, so that a hiding still pending from either blast
    // would have come due and shown itself.
    town.run(61);
    EXPECT_TRUE(car.active());
    EXPECT_FALSE(car.get<VehicleController>()->BrokenFlag || shows(car, "CarSmoke") || shows(car, "Fire"));
}

TEST(CarDamage, ThePaintFlashesAtAHitAndIsItselfAgain) {
    TestWorld town;
    town.managers();
    town.ground();
    auto health = town.make<CarHealth>("Car/CompactCar (White");
    town.run(.5f);
    auto body = health->object()->get<Shape>();
    ASSERT_TRUE(body);
    auto before = body->shared;
    // The red of the first material stands for the brightness. A body without materials gives 1,
    // which fails the check for a flash below instead of passing it.
    auto light = [&] { return body->shared.empty() ? 1 : body->shared[0]->colour().r; };
    health->Damage(1, {}, {});
    // The second hit comes while the paint still flashes from the first. Whoever took the flashing
    // material for the real one at that moment would put the wrong one back, and the comparison
    // with before would fail.
    health->Damage(1, {}, {});
    EXPECT_GT(light(), 1.5f);
    town.run(1);
    EXPECT_EQ(body->shared, before);
}

TEST(CarDamage, OnlyWhoDrivesHurtsAndNobodyIsHurtMoreThanOnceAsMuch) {
    // The first row creeps, the second drives, the third rolls just as fast without throttle, and
    // the fourth is there for the upper limit: three times the speed must not cost more than about
    // 100.
    struct { float speed, throttle; bool hurts; } const cases[] = {{.9f, .12f, false}, {8, 1, true}, {8, 0, false}, {25, 1, true}};
    for (auto& it : cases) {
        TestWorld town;
        town.managers();
        town.ground();
        auto car = town.make<VehicleController>("Car/CompactCar (White", {0, 0, -3.4f});
        auto other = town.make<CarHealth>("Car/MiniBanCar1(Patrol)", {0, 0, 3});
        // The car that is hit must not attack in its turn, so that the outcome depends on the one
        // that drives.
        other->object()->get<CarAttack>()->ON = false;
        town.run(.2f);
        // Both cars settle first; a kinematic body would not take up the speed that is set next.
        car->object()->get<Body>()->setKinematic(false);
        car->setEnabled(true);
        car->object()->get<Body>()->setVelocity(Forward * it.speed);
        car->throttleInput = it.throttle;
        town.run(1.5f);
        EXPECT_EQ(other->m_CurrentHealth < other->m_MaxHealth, it.hurts) << it.speed << " " << it.throttle;
        EXPECT_GE(other->m_CurrentHealth, other->m_MaxHealth - 101) << it.speed;
    }
}

/// In the town: who drives for it lends it and jogs home, whoever takes the wheel is blamed, the garage wants money, and the
/// round goes on without the player.
TEST(CarDamage, WhoTakesATrafficCarLeavesItToItsRound) {
    TestWorld it("10:00");
    Scenes::load("Hollowmere");
    // The rate is set globally and not in the world of this test, so the last line sets it to 30
    // again.
    Time::setWantedRate(10);
    it.run(3);
    auto  traffic = World::find("SedanCar1(Patrol)")->get<StreetAICar>();
    auto& car = *traffic->object();
    auto  drive = TownPlayer::now().m_Character->get<DriveOmbraVehicle>();
    // The player has to stand beside the car, and the ability has to know which car is meant,
    // before it is started.
    TownPlayer::now().m_CharacterController->SetPosition(car.position() + car.right() * 2);
    drive->m_VehicleController = car.get<VehicleController>();
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
    it.run(1);
    EXPECT_FALSE(traffic->enabled());
    auto people = World::all<CharacterAI>();
    // The driver is recognised by what he does: he walks, and his goal is this one point. The same
    // test is used again five seconds later to see that he has kept to it.
    auto goesHome = [](auto& who) { return who->isMoveMode == MoveMode::Goto && who->Agent_Target == PointManager::Instance->Tonneru_Tonarimachi; };
    // driver is an iterator into people, so that list has to stay as it is until the last use of
    // driver.
    auto driver = std::ranges::find_if(people, goesHome);
    ASSERT_NE(driver, people.end()) << "the driver is gone";
    it.run(5);
    EXPECT_TRUE(goesHome(*driver) && !(*driver)->isDucking) << "they fear whoever they lend it to";
    EXPECT_GT(distance((*driver)->object()->position(), car.position()), 8);
    EXPECT_EQ(car.get<CarAttack>()->GetAttacker(), TownPlayer::now().m_Character);

    auto health = car.get<CarHealth>();
    // The first sum is too small: nothing is mended and nothing is taken. With 5000 the car is
    // mended for 3000, which leaves 2000.
    for (int money : {100, 5000}) {
        health->Damage(50, {}, {});
        TownPlayer::now().m_CharacterStatus->Money = money;
        // The car is first set 6 units off and left there for a while, so that the second sum is
        // tried by coming in again and not by still standing in the garage.
        car.setPose({240, .1f, -23.5f}, Quat::angles(0, -90, 0));
        it.run(5);
        car.setPose({234, .1f, -23.5f}, Quat::angles(0, -90, 0));
        it.run(1);
        EXPECT_EQ(health->m_CurrentHealth == health->m_MaxHealth, money == 5000);
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, money == 5000 ? 2000 : 100);
    }
    car.setPose({233.8f, .1f, -35.5f}, Quat::angles(0, -90, 0));
    it.run(1);
    // The 2000 left by the garage become 1000. A second payment would have left nothing.
    EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, 1000) << "the booth is paid once, however many sides a car has";
    EXPECT_TRUE(CanvasCharaEditManager::Instance->PaintsCar);
    EXPECT_TRUE(World::find("/Screens/Pose/Page/Paper/Main/Color")->inChildren<Widget>()->enabled()) << "a page without colours";
    CanvasCharaEditManager::Instance->object()->setActive(false);
    drive->StopAbility(true);
    it.run(1);
    // The player is sent far off, as the round has to go on without anybody near the car.
    TownPlayer::now().m_CharacterController->SetPosition({30, .2f, -100});
    // Being enabled is not enough: the car has to be moving faster than 3 as well, within 40
    // seconds.
    EXPECT_TRUE(it.runUntil([&] { return traffic->enabled() && traffic->speed() > 3; }, 40));
    EXPECT_NE(car.get<CarAttack>()->GetAttacker(), TownPlayer::now().m_Character);

    // A wreck is back on another day.
    car.get<CarHealth>()->Damage(1000, {}, {});
    EXPECT_FALSE(traffic->enabled());
    it.run(61);
    EXPECT_FALSE(car.active());
    // The days are numbered from 0 to 6, so 6 is followed by 7 % 7 = 0. The change of day is what
    // brings the wreck back.
    TownHours::now().week = (TownHours::now().week + 1) % 7;
    EXPECT_TRUE(it.runUntil([&] { return car.active() && traffic->speed() > 3; }, 10));
    Time::setWantedRate(30);
}

TEST(CarDamage, AFreshCoatIsSavedWithTheGame) {
    TestWorld town;
    town.managers();
    town.add<SettingManager>();
    // Two cars of one kind: the first is listed as the player's, the other is not and serves to
    // read back what was saved.
    auto  make = [&] { return town.make<CarHealth>("Car/Car_SUV")->object(); };
    auto  car = make();
    auto& cars = *CarManager::Instance;
    cars.AddCar(CarKind::MyCar, car);
    cars.SaveColor(false);
    auto other = make();
    cars.LoadColor(other);
    auto paint = car->get<MaterialChangeColorInfo>(), copied = other->get<MaterialChangeColorInfo>();
    EXPECT_FALSE(copied->Painted(0)) << "nothing was painted, so nothing was saved";
    Colour pink{1, .5f, .7f, 1};
    paint->Paint(0, pink);
    cars.SaveFlag = true;
    cars.AddCar(CarKind::MyCar, town.make<CarHealth>("Car/Car_SportsCar1")->object());
    // The list keeps its entry although the object is gone, so SaveColor has to get past it and
    // still save the first car.
    cars.MyCars[1]->destroyNow();                      // a car that is gone costs the others nothing
    cars.SaveColor(false);
    // The list is emptied before loading. The other car was not painted here, so its colour can
    // come from nowhere but the saved data.
    cars.ResetMyCars();
    cars.LoadColor(other);
    ASSERT_TRUE(copied->Painted(0));
    // Green is .5, which neither a white nor a black coat would give. The tolerance leaves room
    // for rounding: in 255 steps .5 could come back as 128 / 255, about .502.
    EXPECT_NEAR(copied->Painted(0)->g, pink.g, .01f);
}

/// Somebody runs into them in the middle of the town: whoever sits in the car that was hit has a word to say.
TEST(CarDamage, WhoIsRunIntoSaysSoInThePlayersLanguage) {
    TestWorld it("10:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    Time::setWantedRate(10);
    it.run(3);
    auto patrol = makePatrolCar("Pato Car(AI) 9", {});
    patrol->setActive(true);
    auto mine = World::find("Car_SUV");
    struct { LanguageKey language; Ref<Object> car; const char *who; } const cases[] = {
        {LanguageKey::English, World::find("SedanCar1(Patrol)"), "Driver"},
        {LanguageKey::Japanese, World::find("SedanCar1(Patrol)"), "運転手"},
        {LanguageKey::ChineseS, patrol, "警察"},
    };
    Vec3 place{100, .2f, 6.4f};             // on the eastbound lane before the school
    for (auto& one : cases) {
        Localize::CurrentLanguageKey = one.language;
        // Each collision gets a fresh stretch of road, at 125, 150 and 175, away from whatever the
        // one before has left.
        place += Right * 25;
        auto east = Quat::angles(0, 90, 0);
        one.car->setPose(place, east);
        // The car that runs into the other starts 8 behind it at 12 units a second, so they meet
        // in less than a second; the 3 seconds below leave time for the words.
        mine->setPose(place - Right * 8, east);
        // The player stands 4 beside the lane: near the accident, but not in its way.
        TownPlayer::now().m_CharacterController->SetPosition(place - Forward * 4);
        auto body = mine->get<Body>();
        body->setKinematic(false);
        body->setVelocity(Right * 12);
        std::string said;
        it.runUntil([&] {
            for (auto& bubble : TownTalk::now().ChatBubbles)
                if (bubble && bubble->m_Character && bubble->m_Character->isBelow(one.car.get()) && bubble->NameText->text == one.who) said = bubble->ChatText->text;
            return !said.empty();
        }, 3);
        EXPECT_NE(said, "") << one.who;
        it.run(1);                                     // nobody scolds twice in one breath
    }
    Localize::CurrentLanguageKey = LanguageKey::English;

    auto me = TownPlayer::now().m_Character;
    auto other = cases[0].car;
    // From here on the player counts as the driver of the car that runs into the other, without
    // having to get in. Now it is the player who has to speak.
    CarManager::DriverChanged(*mine, me);
    for (bool cross : {false, true}) {                 // as the player's settings say
        SaveGameManager::CarInsult = cross;
        // An empty chat clears what the player said in the round before; the loop below waits for
        // text that is not empty and would otherwise take the old words.
        me->get<ChatEvent>()->Chat("");
        place = {cross ? 150.f : 125.f, .2f, 6.4f};
        other->setPose(place, Quat::angles(0, 90, 0));
        mine->setPose(place - Right * 8, Quat::angles(0, 90, 0));
        TownPlayer::now().m_CharacterController->SetPosition(place - Forward * 4);
        mine->get<Body>()->setKinematic(false);
        mine->get<Body>()->setVelocity(Right * 12);
        std::string said;
        EXPECT_TRUE(it.runUntil([&] {
            for (auto& bubble : TownTalk::now().ChatBubbles)
                if (bubble && bubble->m_Character == me) said = bubble->ChatText->text;
            return !said.empty();
        }, 3));
        auto& friendly = Localize::Instance->Table(WordTable::Damage);
        // Friendly words must come from this table and cross ones must not. When the setting is
        // off, one entry matches, so none_of is false and equals cross. The English column fits
        // because the language was set back above.
        EXPECT_EQ(std::ranges::none_of(friendly, [&](auto& word) { return word.English == said; }), cross) << said;
        it.run(1);
    }
    // Settings are static and outlive the world of this test, so they are put back.
    SaveGameManager::CarInsult = false;
    Time::setWantedRate(30);
}

/// The camera in the cockpit does not see who drives.
TEST(Driving, WhoeverComesIntoViewAgainStaysInTheirSeat) {
    TestWorld it("10:00");
    Scenes::load("Hollowmere");
    it.run(3);
    auto car = World::find("Car_SportsCar1");
    // The heading is noted before anybody gets in, so that a push from the player's body inside
    // the car shows up at the end.
    float parked = car->angles().y;
    auto me = TownPlayer::now().m_Character;
    auto drive = me->get<DriveOmbraVehicle>();
    TownPlayer::now().m_CharacterController->SetPosition(car->position() + car->right() * 2);
    drive->m_VehicleController = car->get<VehicleController>();
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
    it.run(1);
    auto body = me->inChildren<IsRendered>(true);
    body->AnimatorStop = true;
    // The body is first reported as out of sight and then as seen again; it is the return that
    // must not wake the player's physics in the seat.
    for (bool seen : {false, true}) {
        it.see(body->object(), seen);
        it.run(.5f);
    }
    // A body that is not kinematic would fall or collide inside the car. The two seconds that
    // follow give such a collision time to move the player from the seat or turn the car.
    EXPECT_TRUE(me->get<Body>()->isKinematic());
    it.run(2);
    EXPECT_LT(length(me->localPosition()), .3f);
    EXPECT_NEAR(car->angles().y, parked, 1);
}

TEST(CarDamage, AWreckThrowsItsDriverOutOnce) {
    TestWorld town;
    town.managers();
    town.ground();
    auto health = town.make<CarHealth>("Car/CompactCar (White");
    auto traffic = health->object()->add<StreetAICar>();
    traffic->SeatDriver(212);
    town.run(.5f);
    auto people = [] { return World::all<CharacterAI>().size(); };
    // A seated driver is no CharacterAI yet, so the count starts at zero and the first blast has
    // to make it one.
    EXPECT_EQ(people(), 0u);
    // The second and third blast hit a wreck whose seat is already empty; the count has to stay at
    // one.
    for (int blast = 0; blast < 3; blast++) {
        health->Damage(1000, {}, {});
        town.run(1);
        EXPECT_EQ(people(), 1u) << blast;
    }
}

TEST(CarDamage, NobodyStaysInABurningPatrolCar) {
    TestWorld town;
    town.managers();
    town.ground();
    auto car = makePatrolCar("Pato Car(AI) 1", {});
    car->setActive(true);
    town.run(.5f);
    auto driver = car->findBelow("Police officer");
    ASSERT_TRUE(driver && driver->active());
    car->get<CarHealth>()->Damage(1000, {}, {});
    // No time passes between the blast and this check: the officer has to be out of the seat at
    // once, not when the car disappears.
    EXPECT_FALSE(driver->active());
    town.run(31);
    EXPECT_FALSE(car->active());
    CarManager::Instance->CarRepair(car, false);
    // As long again as it took the wreck to disappear, so that a timer left over from before the
    // mending would have gone off by now.
    town.run(31);
    EXPECT_TRUE(driver->active()) << "a mended car does not vanish in mid-chase";
}

/// What has two wheels or a rotor bears as little for ever as a car does.
TEST(CarDamage, MotorbikesAndTheHelicopterBreakAndAreMendedAndRepainted) {
    for (const char* path : {"Car/Motorbike Police", "Car/Helicopter"}) {
        TestWorld town;
        town.managers();
        town.ground();
        auto  health = town.make<CarHealth>(path);
        auto& vehicle = *health->object();
        // Each vehicle keeps the flag in its own kind of controller. What has no BikeControl is
        // taken for a helicopter, so a path with neither would need a branch of its own here.
        auto  broken = [&] { return vehicle.get<BikeControl>() ? vehicle.get<BikeControl>()->BrokenFlag : vehicle.get<HelicopterController>()->BrokenFlag; };
        town.run(1);
        // Dropped from a height of 8 while broken, the vehicle may land on its side; that gives
        // the later check that it stands upright something to prove.
        vehicle.setPosition({0, 8, 0});
        health->Damage(1000, {}, {});
        town.run(5);
        EXPECT_TRUE(broken()) << path;
        CarManager::Instance->CarRepair(&vehicle, false);
        town.run(1);
        EXPECT_FALSE(broken()) << path;
        EXPECT_TRUE(vehicle.get<Body>()->isKinematic()) << path;
        EXPECT_GT(vehicle.up().y, .99f) << path << " stands upright again";
        vehicle.get<MaterialChangeColorInfo>()->Paint(0, Colour{1, .5f, .7f, 1});
        EXPECT_TRUE(vehicle.get<MaterialChangeColorInfo>()->Painted(0)) << path;
    }
}

TEST(CarDamage, ParkedCarsComeBackAndKeepTheirPaintEachOnItsOwn) {
    TestWorld town("12:00");
    Scenes::load("Hollowmere");
    Time::setWantedRate(10);
    town.run(3);
    auto& cars = *CarManager::Instance;
    std::vector<Ref<Object>> vans;
    for (auto& car : cars.MobCars)
        if (car->name() == "Car_MobMiniban") vans.push_back(car);
    // The vans are used by index below, so the test must stop here if there are too few of them.
    ASSERT_GT(vans.size(), 10u);

    // A wreck that was left in the road stands before its house again on another day.
    auto& van = *vans[0];
    Vec3  home = van.position();
    // 4 along both axes puts the van about 5.7 from its place, far more than the .5 that is
    // allowed once it is back.
    van.setPosition(home + Vec3{4, 0, 4});
    van.get<CarHealth>()->isEnemyRobot = true;         // also while nobody looks
    van.get<CarHealth>()->Damage(1000, {}, {});
    // The hiding is called directly instead of letting the minute pass.
    van.get<CarHealth>()->HideCar();                   // a minute later
    EXPECT_FALSE(van.active());
    TownHours::now().week = (TownHours::now().week + 1) % 7;
    EXPECT_TRUE(town.runUntil([&] { return van.active(); }, 10));
    EXPECT_LT(distance(van.position(), home), .5f);
    EXPECT_FALSE(van.get<CarHealth>()->isWreck());

    auto paintOf = [](const Ref<Object>& car) { return car->get<MaterialChangeColorInfo>(); };
    auto pink = Colour{1, .5f, .7f, 1};
    paintOf(vans[1])->Paint(0, pink);
    town.add<SettingManager>();
    cars.SaveColor(true);
    // The pink is taken off again after saving, so that it can come back through LoadColorAll and
    // in no other way.
    paintOf(vans[1])->Paint(0, {});
    cars.LoadColorAll();
    ASSERT_TRUE(paintOf(vans[1])->Painted(0));
    EXPECT_NEAR(paintOf(vans[1])->Painted(0)->g, pink.g, .01f);
    // The vans all bear the same name. A colour saved under the name alone would turn up on this
    // one too.
    EXPECT_FALSE(paintOf(vans[2])->Painted(0)) << "its neighbour was not painted";
    Time::setWantedRate(30);
}

TEST(CarDamage, ACarStopsBeforePeopleAsBeforeAWall) {
    Driver it;
    SaveGameManager::FriendlyFire = true;
    for (int who : {0, 2}) {                   // a pupil and a small child
        auto boy = TownPlayer::now().ChangeCharacter[who];
        boy->setActive(true);
        // The car faces the person from 7 units away and is then sent there at 16 units a second,
        // so it arrives long before the 2 seconds are over.
        it.car->object()->setPose({95, .1f, -4}, Quat::angles(0, -90, 0));
        Vec3 place{88, .1f, -4};
        boy->get<RigidbodyCharacterController>()->SetPosition(place);
        it.run(1);
        auto body = it.car->object()->get<Body>();
        it.car->object()->get<CarAttack>()->ON = true;
        body->setKinematic(false);
        body->setVelocity(Right * -16);
        it.run(2);
        EXPECT_LT(distance(boy->position(), place), 5) << who << " is pushed along";       // the pupil walks on by himself
        // The person's being unhurt and in place would mean nothing if the car had stopped far
        // away or missed, so it has to end up close to him.
        EXPECT_LT(distance(it.car->object()->position(), place), 3) << "it came as far as him";
        EXPECT_EQ(boy->get<Health>()->m_CurrentHealth, boy->get<Health>()->m_MaxHealth) << who;
        // Out of the lane, or the next one would be standing behind the first at the same spot.
        boy->get<RigidbodyCharacterController>()->SetPosition({81, .1f, 20});
    }
    SaveGameManager::FriendlyFire = false;
}
