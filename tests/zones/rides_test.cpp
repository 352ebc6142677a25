/*
 * Sends people on the fairground's rides and checks what becomes of rider, bystander and camera.
 * All tests but the one with the bench load the town through Park; that one builds a small world
 * for each pairing of ride and person. A typical test seats the player with board, lets time run
 * and then compares positions, cries or abilities. Where a lever's options are tried, nobody walks
 * up to it: the prompt is pointed at the lever and chosenAtSwitch is given the option's number.
 */
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "effects/anime_rotate.hpp"
#include "events/timed_events.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "talk/sentaku_kind.hpp"
#include "tests/test_world.hpp"
#include "town/system_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "town/town_warps.hpp"
#include "zones/park.hpp"
#include "zones/rides.hpp"
#include "zones/switch_select_trigger.hpp"
#include "zones/switches.hpp"

#include <set>

/// The town's own rides, and its player.
struct Park {
    TestWorld   town{"14:00"};
    Ref<Object> girl;

    Park() {
        Scenes::load("Hollowmere");
        town.frames(3);
        girl = World::find("vovuziItokoBody(Player");
    }
    // Puts the player at the seat, lets two frames pass, then starts Sit with that seat. What
    // TryStartAbility answers is not kept: a refusal shows as false after 3 s without sitting,
    // which is why the callers assert the result.
    bool board(Ref<Object> car) {
        auto seat = car->inChildren<SitObject>(true);
        girl->setPosition(seat->object()->position());
        town.frames(2);
        auto sit = girl->get<Sit>();
        sit->SetSitObject(seat);
        girl->get<RigidbodyCharacterController>()->TryStartAbility(sit);
        return town.runUntil([&] { return sit->isSat; }, 3);
    }
};

TEST(Rides, TheCoasterTakesItsRidersRoundAndBack) {
    Park it;
    auto coaster = World::first<YuenchiWayPointEvent>();
    auto car = coaster->JetBoat[0];
    Vec3 station = car->position();
    ASSERT_TRUE(it.board(car));
    // This is 1 when the camera looks the way the car points and 0 when it looks sideways; .8
    // allows about 37 degrees.
    auto ahead = [&] { return dot(Camera::main()->object()->forward(), car->forward()); };
    EXPECT_GT(ahead(), 0.8f) << "one sees where it goes";
    float high = 0, fastest = 0;
    Vec3  last = it.girl->position();
    bool  back = false;
    int   backwards = 0;
    for (int i = 0; i < 1500 && !back; i++) {
        it.town.run(0.1f);
        Vec3 now = it.girl->position();
        ASSERT_LT(distance(now, car->position()), 2) << i;
        high = std::max(high, now.y);
        // The way made in .1 s, times ten, is metres a second: 1.5 m gives 15.
        fastest = std::max(fastest, distance(now, last) * 10);
        // A comparison adds 1 when true, so this counts the steps made against the car's heading.
        backwards += dot(now - last, car->forward()) < 0;
        last = now;
        // Without the height, a car still standing at its station would count as back on the very
        // first step.
        back = high > 25 && distance(car->position(), station) < 0.1f;
    }
    EXPECT_TRUE(back);
    EXPECT_EQ(backwards, 0);
    for (auto* cry : {"しゅっぱつー！", "のぼるよー！", "あー、楽しかった！"}) EXPECT_TRUE(TownTalk::now().WasSaid(Localize::FindChat(cry), last, it.girl)) << cry;
    EXPECT_GT(fastest, 10);
    EXPECT_LT(fastest, 25);
    EXPECT_GT(ahead(), 0.8f);
    it.girl->get<Sit>()->StopAbility();
    it.town.run(1);
    EXPECT_EQ(Camera::main(), TownCamera::now().m_Camera);
}

TEST(Rides, ASwanTakesWhoeverBoardsItRoundThePond) {
    Park it;
    it.girl->get<RigidbodyCharacterController>()->SetPosition({-196, 7.9f, -84});
    auto boat = SwanManager::Instance->SwanS[0];
    // The boat need not be active from the start, so the test waits for that once she is at the
    // pond.
    ASSERT_TRUE(it.town.runUntil([&] { return boat->active(); }, 3));
    ASSERT_TRUE(it.board(boat));
    Vec3 from = boat->position();
    it.town.run(10);
    EXPECT_GT(distance(boat->position(), from), 5);
    // A stretch of .3 s is nearly straight, so its direction can be held against the bow; over the
    // 10 s before, the boat may have turned.
    Vec3 here = boat->position();
    it.town.run(.3f);
    EXPECT_GT(dot(boat->position() - here, boat->forward()), 0) << "it swims tail first";
    EXPECT_LT(distance(boat->position(), it.girl->position()), 1.5f);
    EXPECT_TRUE(TrophyManager::Instance->MissionCheck(TrophyID::Yuenchi_SwanBoat));
    it.girl->get<Sit>()->StopAbility();
    it.town.run(1);
    EXPECT_LT(distance(it.girl->position(), World::find("Yuenchi_Swans_3")->position()), 1) << "with dry feet";
}

TEST(Rides, WhoeverGetsUpHighOnTheWheelStandsBelow) {
    Park it;
    Ref<Object> low;
    // The lowest gondola is taken, so that there is a climb left for the 40 s that follow.
    for (auto& one : World::all<KanranSyaGondoraRigidPivot>())
        if (!low || one->object()->position().y < low->position().y) low = one->object();
    ASSERT_TRUE(it.board(low));
    it.town.run(40);
    EXPECT_GT(it.girl->position().y, 40);
    EXPECT_GT(low->up().y, 0.99f);
    it.girl->get<Sit>()->StopAbility();
    it.town.run(1);
    EXPECT_LT(distance(it.girl->position(), World::find("Yuenchi_WheelDoor")->position()), 1);

    // She boards the same gondola again without the wheel being turned back, since board puts her
    // at the seat wherever that is. This time the warp, and not StopAbility, has to end the ride.
    ASSERT_TRUE(it.board(low));
    auto beach = World::find("Warp_Beach");
    TownWarps::now().Warp(beach);
    it.town.run(1);
    EXPECT_LT(distance(it.girl->position(), beach->position()), 2) << "the wheel takes back whoever has gone elsewhere";
}

TEST(Rides, TheBalloonRisesWithWhoeverStepsInUnderItsFlame) {
    Park  it;
    Ref<Object> balloon = World::first<YuenchiKikyuMove>()->object();
    float ground = balloon->position().y;
    it.girl->get<RigidbodyCharacterController>()->SetPosition(balloon->toWorld({0, .15f, 0}));
    ASSERT_TRUE(it.town.runUntil([&] { return balloon->position().y > ground + 6; }, 12));
    EXPECT_LT(distance(it.girl->position(), balloon->position()), 1);
    auto effects = World::all<Particles>();
    // Takes the first playing effect within the balloon's own hierarchy, since others may be
    // playing elsewhere in the town.
    auto flame = std::ranges::find_if(effects, [&](auto& one) { return one->object()->isBelow(balloon.get()) && one->playing(); });
    ASSERT_NE(flame, effects.end());
    float over = (*flame)->object()->position().y - it.girl->position().y;
    EXPECT_TRUE(over > 1.8f && over < 2.6f) << "it burns " << over << " m over her feet";
    // Kept as a Ref because that turns false once the flame is gone; the wait below relies on it.
    Ref<Particles> burns = *flame;
    World::first<YuenchiKikyuMove>()->speed = 60;
    EXPECT_TRUE(it.town.runUntil([&] { return !burns; }, 60)) << "it burns on after the flight";
    it.girl->get<RigidbodyCharacterController>()->SetPosition(balloon->position() + Vec3{9, 0, 0});
    it.town.run(.5f);
    EXPECT_FALSE(it.girl->isBelow(balloon.get())) << "the next flight takes her along";
}

TEST(Rides, TheFreeFallSweepsAsideWhoeverStandsUnderIt) {
    Park it;
    auto cage = World::first<YuenchiFreeFallCage>()->object();
    auto boy = TownPlayer::now().ChangeCharacter[0];
    ASSERT_TRUE(it.board(cage));
    // The boy is put down only when the cage is high up, so that what strikes him is its coming
    // down and not its start.
    ASSERT_TRUE(it.town.runUntil([&] { return cage->localPosition().y > 25; }, 40));
    boy->setActive(true);
    // Measured from the cage's parent, as the cage itself is more than 25 m above it by now.
    boy->get<RigidbodyCharacterController>()->SetPosition(cage->parent()->position() + Vec3{1.8f, 0.3f, 0});
    boy->get<CapsuleCollider>()->setEnabled(true);     // as people in sight are
    EXPECT_TRUE(it.town.runUntil([&] { return boy->get<RagdollGenerater>()->isRagDoll; }, 30));
    EXPECT_LT(boy->get<Health>()->m_CurrentHealth, boy->get<Health>()->m_MaxHealth) << "it hurts";
    EXPECT_TRUE(it.girl->get<Sit>()->IsActive()) << "whoever rides keeps her seat";
}

TEST(Rides, TheCameraFallsWithWhoeverFalls) {
    Park it;
    ASSERT_TRUE(it.board(World::first<YuenchiFreeFallCage>()->object()));
    it.town.run(2);
    float least = 1e9f, most = 0, high = 0;
    auto  said = [&](const char* cry) { return TownTalk::now().WasSaid(Localize::FindChat(cry), it.girl->position(), it.girl); };
    bool  early = false;
    for (int i = 0; i < 320; i++) {
        it.town.run(0.1f);
        // Latches if the cry of the fall is ever heard while the one from the top is not. A single
        // look at the end would find both and could not tell their order.
        early |= said("きゃーっ！！") && !said("たかーい！");
        float girl = it.girl->position().y, over = Camera::main()->object()->position().y - girl;
        high = std::max(high, girl);
        least = std::min(least, over);
        most = std::max(most, over);
    }
    EXPECT_GT(high, 35);
    EXPECT_LT(most - least, 0.3f) << "she leaves the picture";
    EXPECT_TRUE(said("きゃーっ！！") && !early) << "she looks about before she falls";
}

TEST(Rides, TheLeverMakesTheCupsFasterAndStopsThem) {
    Park it;
    auto lever = World::first<YuenchiSwitchSpeedTrigger>();
    auto table = lever->m_AnimeRotate[0];
    float usual = table->speed;
    auto  choose = [&](int option) {
        TownPrompts::now().m_SpeedSwitchTrigger = lever;
        chosenAtSwitch(*SystemManager::Instance, SentakuKind::SpeedUpDown, option);
    };
    constexpr int faster = 1, slower = 2;
    choose(faster);
    EXPECT_GT(std::abs(table->speed - usual), 0.05f);
    // After one step up, three steps down must end at exactly 0 and not go on into turning
    // backwards; one step up from there has to give the usual speed again.
    for (int i = 0; i < 3; i++) choose(slower);
    EXPECT_EQ(table->speed, 0);
    choose(faster);
    EXPECT_EQ(table->speed, usual);
}

TEST(Rides, WhoeverBoardsACupCriesForJoy) {
    Park it;
    auto table = World::first<YuenchiSwitchSpeedTrigger>()->m_AnimeRotate[0]->object();
    ASSERT_TRUE(it.board(table->inChildren<RideCarriage>(true)->object()));
    // Only two frames pass, so the cry has to come with sitting down and not later in the ride.
    it.town.frames(2);
    EXPECT_TRUE(TownTalk::now().WasSaid(Localize::FindChat("ぐるぐる楽しい！"), it.girl->position(), it.girl));
}

TEST(Rides, WhoeverOneChangesIntoBesideTheLeverCanPullIt) {
    Park it;
    auto lever = World::first<YuenchiSwitchSpeedTrigger>();
    auto boy = TownPlayer::now().ChangeCharacter[0];
    boy->get<RigidbodyCharacterController>()->SetPosition(lever->object()->position() + Vec3{0.7f, 0, 0});
    it.girl->get<RigidbodyCharacterController>()->SetPosition(lever->object()->position() + Vec3{3, 0, 0});
    it.town.run(1);
    // The boy already stands beside the lever, yet the prompt must stay off while he is not the
    // one played.
    ASSERT_FALSE(TownPrompts::now().Action_SwitchSelectON);
    TownPlayer::now().ChangeSelectCharacter(0, true);
    Vec3 stood = boy->position();
    it.town.run(1);
    EXPECT_TRUE(TownPrompts::now().Action_SwitchSelectON);
    EXPECT_EQ(TownPrompts::now().m_SpeedSwitchTrigger, lever);
    EXPECT_LT(distance(flat(boy->position()), flat(stood)), 0.05f);
}

TEST(Rides, EverybodySitsOnTheBenchWhateverTheirHeight) {
    struct { const char* who; } cases[]{{"Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"}, {"Cast/48/CharaPlayerBoy/Boku_Uniform1(Player"},
                                        {"Cast/100/CharaPlayerChildBoy/ZuziChild1_FBX(Player"}};
    for (const char* ride : {"Ride/gondola", "Ride/cup", "Ride/coaster"})
        for (auto& [who] : cases) {
            TestWorld town;
            town.managers();
            auto seat = copy(Resources::object(ride), {0, 5, 0}, {})->inChildren<SitObject>();
            auto one = town.make<Sit>(who, {0, 5, 0});
            // Seat and sitter are 5 m up and no ground is laid, so with gravity the sitter would
            // drop during the three frames before the seat is taken.
            one->object()->get<Body>()->setUsesGravity(false);
            town.frames(3);
            one->SetSitObject(seat);
            ASSERT_TRUE(one->object()->get<RigidbodyCharacterController>()->TryStartAbility(one)) << ride << who;
            town.run(1.5f);
            // Measured from the seat and not from the ground, so one range has to fit three
            // different bodies.
            float hips = one->object()->get<Animator>()->bone(Bone::Hips)->position().y - seat->object()->position().y;
            EXPECT_GT(hips, 0.42f) << ride << " " << who;
            EXPECT_LT(hips, 0.62f) << ride << " " << who;
        }
}

TEST(Rides, TheWildestSwingKnocksOverWhoeverStandsUnderItAndKeepsItsRiders) {
    Park it;
    auto ship = World::find("SwingShip");
    auto lever = ship->find("Lever");
    auto seat = ship->find("Ship")->inChildren<SitObject>(true);
    ASSERT_TRUE(it.board(seat->object()));
    auto swing = lever->get<SwitchSelectTrigger>()->gobj[0]->get<AnimeRotate>();
    // A set drops equals: if two of the four options gave the same speed, its size would be 3.
    std::set<float> wildness;
    for (int speed : {1, 2, 3, 4}) {
        TownPrompts::now().SwitchTrigger = lever;
        chosenAtSwitch(*SystemManager::Instance, SentakuKind::SwingSpeed, speed);
        wildness.insert(std::abs(swing->RotateV * swing->speed));
    }
    EXPECT_EQ(wildness.size(), 4u) << "each is a speed of its own";
    // Option 4 was chosen last and stays in force, so the ship swings at that speed from here on.
    auto boy = TownPlayer::now().ChangeCharacter[0];
    boy->setActive(true);
    boy->get<RigidbodyCharacterController>()->SetPosition(ship->toWorld({5, .1f, 0}));
    boy->get<CapsuleCollider>()->setEnabled(true);     // as people in sight are
    EXPECT_TRUE(it.town.runUntil([&] { return boy->get<RagdollGenerater>()->isRagDoll; }, 30));
    EXPECT_TRUE(it.girl->get<Sit>()->IsActive()) << "whoever rides keeps her seat";
}
