// The big-ball game, the gate, and what the tax office hides: found by whoever walks up to them.
#include "combat/health.hpp"
#include "combat/projectile.hpp"
#include "events/big_ball.hpp"
#include "events/event_trophy.hpp"
#include "events/gang_attack.hpp"
#include "npc/student_manager.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "tests/events/visit.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "zones/koumon_gate_manager.hpp"
#include "zones/switch_select_trigger.hpp"

// Two tests put the player down at places in the town, let time run and then read the managers,
// the prompts or the score board. One looks at things that are there only while the player is near
// and drives a car through a shed; the other finds the tax gold, plays the ball game and passes
// the gate. A hidden board reads as an empty string, so that no match and "0 - 0" can be told
// apart. The helpers of a test share one Visit, and each starts with the town as the last one left
// it.
static std::string score() {
    auto board = TownMenus::now().m_CanvasScore;
    return board->active() ? board->inChildren<Text>()->text : "";
}

static void playBigBall(Visit& it) {
    // The two goals lie on one line, z = 268, and x = 122 used below is their middle: (77.4 +
    // 166.6) / 2.
    constexpr Vec3 west{77.4f, 0.1f, 268}, east{166.6f, 0.1f, 268};
    it.go({122, 0.1f, 250}, 12, 0.5f);
    EXPECT_EQ(score(), "");
    it.go(OodamaManager::Instance->StartTrigger->position(), 12, 0.5f);
    EXPECT_EQ(score(), "0 - 0");
    auto friendOfHers = StudentManager::Instance->GetStudentsObj(2, 2)[1];
    EXPECT_LT(distance(friendOfHers->position(), OodamaManager::Instance->StartPoint[1]->position()), 3) << "her class plays too";
    EXPECT_FALSE(World::all<Grenade>().empty()) << "it bangs from the beginning";
    it.go(west, 12, 0.3f);
    it.go({122, 0.1f, 268}, 12, 0.3f);
    // Back in the same goal a moment after scoring, before play has started again, so the score
    // must not go to 2.
    it.go(west, 12, 0.3f);
    EXPECT_EQ(score(), "1 - 0") << "one goal at a time";
    it.run(2.2f);
    EXPECT_GT(TownPlayer::now().m_Character->position().x, 100) << "and on from the middle";
    it.go(east, 12, 0.3f);
    EXPECT_EQ(score(), "1 - 1");

    auto ball = OodamaManager::Instance->Balls->child(0);
    // Past z = 290 the ball counts as out. It is stopped and put at 300, must still be there after
    // 0.3 s and be back 1.5 s later, solid again and not left as a trigger.
    auto gone = [&] { return ball->position().z > 290; };
    ball->get<Body>()->setVelocity({});
    ball->setPosition({122, 1, 300});
    it.run(0.3f);
    EXPECT_TRUE(gone());
    it.run(1.5f);
    EXPECT_FALSE(gone()) << "it comes back";
    EXPECT_FALSE(ball->get<Collider>()->isTrigger());

    it.go({81.7f, 0.1f, 40}, 12, 0.3f);
    EXPECT_EQ(score(), "") << "whoever leaves has had enough";
    it.go(OodamaManager::Instance->StartTrigger->position(), 12, 0.5f);
    EXPECT_EQ(score(), "0 - 0") << "another match";
    it.go({81.7f, 0.1f, 40}, 12, 0.3f);
}

static void passGate(Visit& it) {
    auto& gate = *KoumonGateManager::Instance;
    it.go({81.7f, 0.1f, -60}, 12, 3);
    EXPECT_TRUE(gate.isOpen);
    // The same spot as at noon, so only the hour can have shut the gate. The next step keeps the
    // hour and moves the player up to it instead.
    it.go({81.7f, 0.1f, -60}, 23, 4);
    EXPECT_FALSE(gate.isOpen);
    it.go({81.7f, 0.1f, 8}, 23, 3);
    EXPECT_TRUE(gate.isOpen) << "it lets in whoever comes";
}

static void findTaxGold(Visit& it) {
    auto light = World::find("Tax gold")->find("Light"), lever = World::find("Tax gold")->find("Switch"), gold = World::find("Tax gold")->find("Safe/Gold");
    // Only walks up to the lever and tells whether the prompt for it is offered; the switch itself
    // is thrown further down.
    auto press = [&] {
        it.go(lever->position() + Vec3{-0.8f, 0, 0}, 14, 0.5f);
        return TownPrompts::now().Action_SwitchSelectON;
    };
    EXPECT_FALSE(press()) << "nobody finds it before";
    it.run(4);
    auto trophies = World::all<EventTrophy>(true);
    auto boss = std::ranges::find(trophies, TrophyID::ZeimusyoBoss, &EventTrophy::m_trophy);
    ASSERT_NE(boss, trophies.end());
    ASSERT_TRUE((*boss)->object()->active());
    EXPECT_GT((*boss)->object()->position().y, 17) << "upstairs, where there is no floor";
    (*boss)->object()->get<Health>()->InstantDeath();
    it.run(0.3f);
    EXPECT_TRUE(it.won(TrophyID::ZeimusyoBoss));
    EXPECT_TRUE(light->active());
    // Walks away first, so that the second press() is a new arrival at the lever.
    it.go({122, 0.1f, 60}, 14, 0.3f);
    EXPECT_TRUE(press());
    lever->get<SwitchSelectTrigger>()->ChangeSwitch(true);
    // The switch alone wins nothing; the trophy comes with reaching the gold.
    EXPECT_FALSE(it.won(TrophyID::ZeimusyoKinkai));
    it.go(gold->position() + Vec3{-1, 0, 0}, 14, 0.5f);
    EXPECT_TRUE(it.won(TrophyID::ZeimusyoKinkai));
}

static void comeNear(Visit& it) {
    auto zones = World::find("Zones");
    auto desks = zones->find("Desks 2-2"), can = zones->find("Cans/Can 3");
    // The flag picks the place and is also what is expected there: near first, then far, which
    // shows that the desks are put away again.
    for (bool there : {true, false}) {
        it.go(there ? Vec3{97, 4.2f, 91} : Vec3{81.7f, 0.1f, -60}, 14, 1);
        EXPECT_EQ(desks->active(), there) << "books on the desks";
    }
    for (bool there : {true, false}) {
        it.go(there ? Vec3{-10, 0.2f, -14} : Vec3{81.7f, 0.1f, -60}, 14, 1);
        // The can is asked for its Body and not for being active, since it is the physics that
        // comes and goes with the player.
        EXPECT_EQ(can->get<Body>().alive(), there) << "cans that can fall";
    }
}

/// A car in its wall, and the whole gang hears of it.
static void breakShed(Visit& it) {
    auto shed = World::find("Showdown")->find("Shed");
    auto car = World::find("Car_SportsCar1");
    car->setPose({276, 8, 470}, {});
    it.go({274, 8, 470}, 14, 0.5f);
    auto drive = TownPlayer::now().m_Character->get<DriveOmbraVehicle>();
    // The ability is given its car by hand, before it is started, so the test does not depend on
    // finding a way to the door.
    drive->m_VehicleController = car->get<VehicleController>();
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
    it.run(1);
    // A second at the wheel leaves the shed standing, so it is the drive at 14 m/s that brings it
    // down.
    EXPECT_TRUE(shed->active());
    car->get<Body>()->setVelocity(Forward * 14);
    EXPECT_TRUE(it.runUntil([&] { return !shed->active(); }, 2));
    it.run(4.5f);
    // The guards are counted 4.5 s after the wall has gone and the whole gang 1.5 s later, so
    // these waits follow the order in which they turn up.
    EXPECT_EQ(BuildingBreakManager::Instance->BotangumiCnt, 2) << "its guards first";
    it.run(1.5f);
    EXPECT_TRUE(BuildingBreakManager::Instance->gangShown);
}

TEST(ThingsNearby, AreThereForWhoeverComes) {
    Visit it;
    comeNear(it);
    breakShed(it);
}

TEST(SchoolGrounds, AreForPlayingEvenAtNight) {
    Visit it;
    findTaxGold(it);
    playBigBall(it);
    passGate(it);
}
