// What stands about in the town to be met: one walks there, as players do, and sees it work.
#include "combat/health.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/small_abilities.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/character_ik.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/agent_race_starter.hpp"
#include "ui/button_setting.hpp"
#include "vehicles/item_ik.hpp"

namespace {
struct Walk : Driver {
    /// How far that part gets from where it is now, in so many seconds.
    float moves(Object& part, float seconds) {
        Vec3  from = part.position();
        float most = 0;
        for (float t = 0; t < seconds; t += .1f) {
            run(.1f);
            most = std::max(most, distance(part.position(), from));
        }
        return most;
    }
    void face(const Object& thing, float away) { stand(thing.toWorld({0, .1f, away}), thing.angles().y + 180); }
};
}

TEST(ThingsToMeet, ToysRunByThemselvesAndBeginAnew) {
    Walk it;
    struct { const char *name, *part; float round, least; } const toys[] = {
        {"MusicClock", "Bird/Top", 10, .2f},           // it calls with each round of the pendulum
        {"DuckParade", "Duck", 10, 1.2f},
        {"TinSoldier", "ArmL/Arm2L/HandL", 4, .1f},
        {"Butterfly", nullptr, 95, 20},
    };
    for (auto& [name, part, round, least] : toys) {
        Object& toy = *World::find(name);
        it.face(toy, 3);
        auto moved = part ? toy.find(part) : &toy;
        ASSERT_TRUE(moved) << name;
        for (int again = 0; again < 2; again++) EXPECT_GT(it.moves(*moved, round), least) << name << " " << again;
    }
}

TEST(ThingsToMeet, APandaRocksItsRiderForAWhile) {
    Walk it;
    Object& panda = *World::find("PandaRide");
    auto    sit = it.body().get<Sit>();
    it.face(panda, 1.1f);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return sit->isSat; }, 3));
    EXPECT_GT(it.moves(*panda.find("Body/Saddle"), 6), .02f);
    EXPECT_TRUE(it.runUntil([&] { return !sit->IsActive(); }, 12)) << "it never ends";
    it.expectFree("panda");
}

TEST(ThingsToMeet, WhoSitsThereCanUseAComputerAndMakeTea) {
    Walk it;
    struct { const char *seat, *prompt, *does, *inHand; } const seats[] = {
        {"PC_Seat_3", "PC", "pc01", ""},
        {"Sadou_ClubSeat_2", "Drink", "sado_otoko", "Cha_Yunomi"},     // once it is whisked
    };
    for (auto& [name, prompt, does, inHand] : seats) {
        Object& seat = *World::find(name);
        auto    sit = it.body().get<Sit>();
        it.face(seat, 1);
        it.press("E", .1f);
        ASSERT_TRUE(it.runUntil([&] { return sit->isSat; }, 4)) << name;
        it.run(.5f);
        EXPECT_TRUE(contains(TownPrompts::now().AbilityIndicatorShare->inChildren<Text>(true)->text, prompt)) << name;
        it.press("E", .1f);
        it.run(7);
        EXPECT_EQ(it.body().get<GenericAction>()->m_UpperBodyStateName, does) << name;
        EXPECT_EQ(!it.body().get<CharacterStatus>()->HandRtrm->allInChildren<ItemSub>().empty(), *inHand != 0) << name;
        it.press("E", .1f);
        it.press("E", .1f);
        EXPECT_TRUE(it.runUntil([&] { return !sit->IsActive(); }, 3)) << name;
    }
}

TEST(ThingsToMeet, ABenchKeepsTheEyeLowOnlyForWhoeverSitsOnIt) {
    Walk it;
    auto looksAt = [] { return TownCamera::now().m_CameraController->View().above / TownPlayer::now().m_CharacterController->StandingHeight(); };
    it.stand({56.6f, 0, -100}, 0);
    it.make<SitObject>("Seat/bench", {56.6f, 0, -99.4f});
    it.run(.5f);
    float standing = looksAt();
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.body().get<Sit>()->isSat; }, 3));
    EXPECT_LT(looksAt(), standing - .03f);
    TownPlayer::now().ChangeSelectCharacter(TownPlayer::now().m_CharaNum ? 0 : 1, true);
    it.run(.5f);
    EXPECT_FLOAT_EQ(looksAt(), standing);
}

TEST(ThingsToMeet, WhoeverIsTakenOverOnABenchFindsTheirFeetWhenTheyGetUp) {
    Walk  it;
    auto  boy = TownPlayer::now().ChangeCharacter[0];
    auto  sit = boy->get<Sit>();
    auto& feet = *boy->get<CharacterIK>();
    feet.setEnabled(false);                            // as everybody's whom nobody steers
    sit->SetSitObject(it.make<SitObject>("Seat/bench", {56.6f, 0, -100}));
    ASSERT_TRUE(boy->get<RigidbodyCharacterController>()->TryStartAbility(sit));
    TownPlayer::now().ChangeSelectCharacter(0, true);
    it.run(1);
    ASSERT_TRUE(sit->IsActive());
    it.press("E", .1f);
    it.run(1);
    ASSERT_FALSE(sit->IsActive());
    EXPECT_TRUE(feet.enabled());
}

TEST(ThingsToMeet, WhoSwimsToTheRaftClimbsOntoItAndDriftsAlong) {
    Walk it;
    Object& raft = *World::find("BathingRaft");
    auto    swim = it.body().get<Swim>();
    it.stand(raft.toWorld({0, -1.2f, 4.4f}), 180);
    ASSERT_TRUE(it.runUntil([&] { return swim->IsActive(); }, 3));
    TouchControls::keyDown("W");
    bool on = it.runUntil([&] { return raft.toLocal(it.body().position()).y > .1f && raft.toLocal(it.body().position()).z < 1.4f; }, 12);
    TouchControls::keyUp("W");
    Vec3 at = raft.toLocal(it.body().position());
    ASSERT_TRUE(on) << at.x << " " << at.y << " " << at.z;
    it.run(1);
    EXPECT_FALSE(swim->IsActive());
    Vec3 place = raft.toLocal(it.body().position()), from = raft.position();
    it.run(12);
    at = raft.toLocal(it.body().position());
    EXPECT_GT(distance(raft.position(), from), .3f);
    EXPECT_LT(distance(at, place), .3f) << at.x << " " << at.y << " " << at.z;
    it.press("W", 3);
    EXPECT_TRUE(swim->IsActive()) << "over the other edge";
    EXPECT_FALSE(it.body().parent()) << it.body().parent()->name();

    it.stand(raft.toWorld({0, .3f, 0}), 0);
    EXPECT_TRUE(it.body().parent());
    it.body().get<Health>()->Damage(10'000, {}, {}, {}, {});
    it.run(1);
    EXPECT_FALSE(it.body().parent()) << "the hospital drifts, too";
}

TEST(ThingsToMeet, WhoeverLooksASwimmerStaysAfloat) {
    Walk it;
    it.lookWithCameras();
    auto swim = it.body().get<Swim>();
    for (Vec3 at : {Vec3{24, -7.1f, -322}, Vec3{90, -7.1f, -340}}) {
        it.stand(at, 90);
        it.run(2);
        ASSERT_TRUE(swim->IsActive());
        float rests = it.body().position().y;
        it.press("W", 4);
        EXPECT_NEAR(it.body().position().y, rests, .1f);
        EXPECT_GT(rests, swim->Surface() - 1.3f) << "only the hair looks out of the water";
        EXPECT_NEAR(it.body().angles().y, 90, 5);
    }
}

TEST(ThingsToMeet, AHayCartRollsWhenSomebodyPushesIt) {
    Walk it;
    Object& cart = *World::find("HayCart");
    it.stand(cart.toWorld({0, .1f, -2.2f}), cart.angles().y);
    it.run(1);
    Vec3 from = cart.position();
    EXPECT_GT(cart.up().y, .98f) << "it stands askew";
    it.press("W", 4);
    EXPECT_GT(distance(cart.position(), from), .5f);
    EXPECT_GT(cart.up().y, .95f) << "it leans";
}

TEST(ThingsToMeet, WhoStepsUnderTheRacingTentStandsAtTheStart) {
    Walk it;
    it.face(*World::find("Tent"), 0);
    EXPECT_TRUE(it.runUntil([] { return World::first<AgentRaceStarter>()->phase == AgentRaceStarter::Phase::Racing; }, 12));
    EXPECT_TRUE(it.drives());
    auto drone = World::find("Drone(Clone)");
    ASSERT_TRUE(drone);
    it.run(8);
    auto leader = World::first<AgentRaceManager>()->standings.at(0).myAgentController->object();
    EXPECT_LT(distance(drone->position(), leader->position()), 12) << "it films whoever leads";
    Ref<Object> lent = TownVehicles::now().m_Vehicle->object();
    TownPlayer::now().m_Character->get<DriveOmbraVehicle>()->StopAbility(true);
    it.run(2);
    EXPECT_TRUE(lent);
    it.stand({300, .2f, 60}, 0);
    it.run(1);
    EXPECT_FALSE(lent) << "each race leaves a car behind";
}

TEST(ThingsToMeet, BuildersAndAJudgeAreAtTheSandCastles) {
    Walk it;
    it.stand({-112, -5, -262}, 180);
    ASSERT_TRUE(it.runUntil([] { return bool(World::find("Sand castles")); }, 5));
    it.run(1);
    Object& castles = *World::find("Sand castles");
    for (const char* builder : {"Girl", "Boy", "Tourist"}) EXPECT_TRUE(castles.find("Builders")->find(builder)->active()) << builder;
    auto judge = castles.find("In charge");
    EXPECT_FALSE(judge->active());
    it.stand(castles.toWorld({-2, .1f, 7}), 180);
    EXPECT_TRUE(judge->active());
    auto tourist = castles.find("Builders/Tourist");
    Vec3 from = tourist->position();
    EXPECT_TRUE(it.runUntil([&] { return distance(tourist->position(), from) > 1; }, 150)) << "he cannot decide";
}

TEST(ThingsToMeet, StarsHangOverTheStageForWhoeverWantsThem) {
    Walk  it;
    it.lookWithCameras();
    auto& offer = *World::find("Stage scenery")->find("Offer");
    auto  star = World::find("Stage scenery")->find("Star 2")->get<Shape>();
    it.face(offer, .8f);
    EXPECT_FALSE(star->active());
    TouchControls::keyDown("E");
    it.frames(2);                                      // the clock stands still until one has chosen
    TouchControls::keyUp("E");
    ASSERT_TRUE(TownTalk::now().isWaitingSentaku);
    TownTalk::now().ChoiceSentakusi = 1;
    it.frames(10);
    EXPECT_TRUE(it.runUntil([&] { return star->active() && star->mesh; }, 3));
    it.stand({80, .1f, 20}, 0);
    it.run(1);
    EXPECT_FALSE(star->active() || star->mesh);
    it.stand({366, 4.8f, 130}, -90);
    EXPECT_TRUE(it.runUntil([&] { return star->active() && star->mesh; }, 3)) << "it comes back by itself";
}

TEST(ThingsToMeet, ACarThatCameWithTheLakeStaysWithWhoeverDroveIt) {
    Walk it;
    for (bool driven : {false, true}) {
        it.stand({720, 22.4f, 1456}, 0);
        Ref<Object> car;
        ASSERT_TRUE(it.runUntil([&] { return (car = World::find("Car_SUV(Clone)")).alive(); }, 5));
        if (driven) {
            it.run(1);
            it.stand(car->toWorld({-1.6f, .1f, .3f}), car->angles().y + 90);
            it.press("E", .1f);
            ASSERT_TRUE(it.runUntil([&] { return it.drives(); }, 3));
            it.run(1);
            it.press("E", .1f);
            ASSERT_TRUE(it.runUntil([&] { return !it.drives(); }, 5));
        }
        it.stand({80, .1f, 20}, 0);
        it.run(1);
        EXPECT_EQ(car.alive(), driven);
    }
}

TEST(ThingsToMeet, OneCrouchesThroughThePipeAndStandsUpBehindIt) {
    Walk it;
    Object& pipe = *World::find("CrawlPipe");
    auto    body = it.body().get<CapsuleCollider>();
    float   tall = body->height(), least = tall;
    it.stand(pipe.toWorld({0, .1f, 3}), pipe.angles().y + 180);
    TouchControls::keyDown("W");
    bool through = it.runUntil([&] {
        least = std::min(least, body->height());
        return pipe.toLocal(it.body().position()).z < -2.6f;
    }, 12);
    TouchControls::keyUp("W");
    Vec3 at = pipe.toLocal(it.body().position());
    EXPECT_TRUE(through) << at.x << " " << at.y << " " << at.z;
    EXPECT_LT(least, tall - .3f);
    it.run(.5f);
    EXPECT_NEAR(body->height(), tall, .01f);
}

/// Time stands still over the page.
static void openBag(Walk& it) {
    TouchControls::keyDown("I");
    it.frames(3);
    TouchControls::keyUp("I");
    it.frames(3);
}

TEST(ThingsToMeet, ASwimRingIsAlsoTakenOffAmongOnesThings) {
    Walk it;
    Ref<ItemIK> ring;
    for (auto& one : World::all<ItemIK>())
        if (!ring && one->object()->get<ItemEquipUpperBody_Game>()) ring = one;
    ASSERT_TRUE(ring);
    it.stand(ring->object()->position() + Vec3{0, .1f, .8f}, 180);
    ring->Init(&it.body(), false);
    auto things = ItemListManager::Instance;
    things->m_CharacterStatus = TownPlayer::now().m_CharacterStatus;
    openBag(it);
    auto button = things->ButtonUnEquipUpperBody;
    EXPECT_TRUE(button->activeSelf());
    button->get<Button>()->click();
    it.frames(6);
    ASSERT_TRUE(ring) << "it is no more";
    EXPECT_FALSE(ring->worn());
}

TEST(ThingsToMeet, TheButlerPutsHisBellAwayAmongHisThings) {
    Walk it;
    auto things = ItemListManager::Instance;
    auto& player = TownPlayer::now();
    auto  butler = World::find("nekoSituji(Player")->get<CharacterStatus>();
    ASSERT_TRUE(butler->object()->findBelow("Bell"));
    player.m_Character = butler->object();
    player.m_CharacterStatus = butler;
    openBag(it);
    EXPECT_TRUE(things->ButtonUnEquipHandL->activeSelf());
    things->ButtonUnEquipHandL->get<Button>()->click();
    it.frames(3);
    EXPECT_FALSE(butler->object()->findBelow("Bell"));
}

TEST(ThingsToMeet, NinjasAreAFootFaster) {
    TestWorld town;
    town.managers();
    town.ground();
    auto quick = town.make<SpeedChange>("CharaPlayerGirl/vovuziItokoNinja(Player", {0, .1f, 0});
    town.run(1);
    EXPECT_TRUE(quick->IsActive());
    auto& pace = quick->object()->get<RigidbodyCharacterController>()->m_RootMotionSpeedMultiplier;
    EXPECT_NEAR(pace, 1.3f, .01f);
    quick->StopAbility(true);
    EXPECT_NEAR(pace, 1, .01f);
}
