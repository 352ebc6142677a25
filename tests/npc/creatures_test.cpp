// Moths in the store, the anglerfish of the cooking lesson, a jelly that quivers, and all that have no person's body.
#include "combat/projectile.hpp"
#include "combat/simple_turret.hpp"
#include "events/school_events.hpp"
#include "music/sound_manager.hpp"
#include "npc/ankou_ai.hpp"
#include "npc/bigger_ai.hpp"
#include "npc/chara_move.hpp"
#include "npc/ga_ai.hpp"
#include "platform/animation.hpp"
#include "talk/chat_event.hpp"
#include "tests/people/person.hpp"
#include "tests/people/walker.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

namespace {
/// The store with one moth and its clerk; the player stands inside.
struct Store : TestWorld {
    Ref<SystemManager>   clock = clockOnly(*this);
    Ref<GaAI_GotoPoints> store = add<GaAI_GotoPoints>("Store");
    Ref<ChatEvent>       clerk;

    Store() {
        auto moth = makeObject("Moth");
        moth->add<Body>()->setKinematic(true);
        moth->add<Health>();
        moth->add<GaAI_Conveni>();
        store->GaObj = moth;
        auto body = somebody(148)->object();
        clerk = body->add<ChatEvent>();
        clerk->str_Aisatu = "Welcome";
        store->Clerk = body;
        TownPlayer::now().m_CharacterStatus = somebody(8, "Player");
        frames(1);
    }
    void at(float hour) {
        TownHours::now().GameTime = hour * 3600;
        store->CharacterBeginCheck();
    }
};
}

TEST(Moths, HauntTheStoreInTheLateAfternoonUntilTheLastIsSwatted) {
    Store it;
    it.at(15.4f);
    EXPECT_FALSE(it.store->Showed);
    it.at(15.6f);
    EXPECT_EQ(it.clerk->str_Aisatu, "ガがいっぱいで大変！");
    it.run(11);
    ASSERT_EQ(it.store->m_Health.size(), 11);
    for (int i = 1; i < 11; i++) it.store->m_Health[i]->SetHealthAmount(0);
    FrameSlots::FrameCnt = 2;
    it.frames(1);
    EXPECT_FALSE(it.store->GameClear);                 // the first one still flies
    it.store->m_Health[0]->SetHealthAmount(0);
    it.frames(1);
    EXPECT_TRUE(it.store->GameClear);
    EXPECT_EQ(it.store->Clerk->get<CharacterStatus>()->Likability[8], 50);
    it.run(4);
    EXPECT_EQ(it.clerk->str_Aisatu, "Welcome");
    it.at(17.1f);
    EXPECT_FALSE(it.store->GaObj->active()) << "lies on the floor for ever";
}

TEST(Moths, NoneComesAfterClosingTime) {
    Store it;
    it.at(16.9f);
    it.run(3);
    it.at(17.1f);
    it.run(5);
    EXPECT_TRUE(it.store->m_Health.empty());
    EXPECT_TRUE(it.store->GaObjs.empty());
    EXPECT_EQ(it.clerk->str_Aisatu, "Welcome");
}

TEST(Anglerfish, ChasesJumpsAndHangsOnTheHeadUntilItIsKilled) {
    TestWorld town;
    clockOnly(town);
    TownPlaces::now().m_CharaPlace = CharaPlace::SchoolIn;
    town.ground();
    auto cook = somebody(7);
    cook->object()->setPosition({3, 0, 0});
    auto fish = town.make<AnkouAI>("Enemy/Ankou");
    auto body = fish->object();
    town.frames(1);
    fish->Target = cook->object();
    fish->isMode = AnkouMoveMode::Chase;
    fish->RigidbodyON();

    EXPECT_TRUE(town.runUntil([&] { return fish->m_AnimState == AnkouState::JumpReady; }, 10));
    EXPECT_LT(distance(body->position(), cook->object()->position()), 1.5f);
    EXPECT_GT(dot(flat(body->forward()), normalised(flat(cook->object()->position() - body->position()))), .7f) << "it chases tail first";
    EXPECT_TRUE(town.runUntil([&] { return fish->isMode == AnkouMoveMode::EatHead; }, 5)) << "its clip jumps by itself";
    EXPECT_EQ(body->parent(), cook->object());
    Vec3 place = cook->object()->position();
    town.run(3);
    EXPECT_LT(distance(cook->object()->position(), place), 0.3f) << "it drags nobody about";
    EXPECT_TRUE(town.runUntil([&] { return !body->parent(); }, 15)) << "it lets go by itself";
    EXPECT_LT(distance(flat(body->position()), {}), .5f) << "this is not the school: it is back on its board";

    fish->Target = cook->object();
    fish->isMode = AnkouMoveMode::Chase;
    ASSERT_TRUE(town.runUntil([&] { return fish->isMode == AnkouMoveMode::EatHead; }, 15));
    TownPlaces::now().m_CharaPlace = CharaPlace::SchoolOut;
    town.run(.1f);
    EXPECT_FALSE(body->parent()) << "nobody takes it home";

    fish->m_Health->SetHealthAmount(0);
    town.frames(2);
    EXPECT_FALSE(body->parent());
    EXPECT_TRUE(fish->DieStarted);
}

TEST(Anglerfish, StaysOnItsBoardUntilSomebodyIsNear) {
    TestWorld town;
    clockOnly(town);
    town.ground();
    auto cook = town.make<CharacterStatus>("Cast/7", {6, 0, 0})->object();
    auto fish = town.make<AnkouAI>("Enemy/Ankou");
    town.run(.5f);
    EXPECT_FALSE(fish->Target) << "the cook's ears reach further than the fish";
    cook->setPosition({1.5f, 0, 0});
    town.run(.5f);
    EXPECT_EQ(fish->Target, cook);
}

TEST(Mover, QuiversOnlyWhenItIsHitHard) {
    for (float speed : {1.f, 6.f}) {
        TestWorld town;
        auto jelly = town.add<CharaMove>("Jelly");
        jelly->JellyAnime = true;
        jelly->object()->add<Body>()->setKinematic(true);
        jelly->object()->add<BoxCollider>();
        town.frames(1);
        auto box = town.throwBox({0, 0, -1.2f}, {0, 0, speed});
        box->get<Body>()->setUsesGravity(false);
        bool squashed = town.runUntil([&] { return jelly->object()->localScale().y < .8f; }, 2);
        EXPECT_EQ(squashed, speed > 2) << speed;
        town.run(1);
        EXPECT_EQ(jelly->object()->localScale().y, 1);
    }
}

TEST(Creatures, AllHaveAMotionForWhateverHappens) {
    const char* paths[] = {
        "Enemy/KinokoRed", "Enemy/Obj_WatermelonEnemy", "Enemy/Robot2HokouA", "Enemy/Robot2HokouB", "Enemy/Robot2HokouC", "Enemy/UFOminiA", "Enemy/UFOminiRed",
        "Enemy/UFO_HAGE", "Enemy/UFO_KUMA_Gold", "Enemy/Robo_Kabocha", "Enemy/Robo_KabochaMini", "Enemy/Robo_Tire", "Enemy/Robo_TireAttackEnemyOnly",
        "Enemy/UFO_ToriGreen", "Enemy/UFO_ToriSpeed", "Enemy/UFO_ToriSpeed2", "Enemy/UFO_BlackSphere", "Enemy/UFO_BlackSphere2", "Enemy/UFO_BlackSphere3",
        "Enemy/UFO_BlackSphere4", "Enemy/TekiTako", "Enemy/TekiTakoBlack", "Enemy/TakoBoss", "Enemy/TakoMake", "Enemy/TakoMake 2", "Enemy/TakoMakeSphere",
        "Character/ScrubChan", "Animal/Blitz", "Animal/Chick"};
    for (auto path : paths) {
        TestWorld town;
        auto body = town.make<Animator>(path);
        ASSERT_TRUE(body) << path;
        for (auto state : {"Move.Movement", "Attack", "Hurt", "Fall", "Special"}) {
            body->restPose();
            body->play(state, Animator::Base, 0, 0.35f);
            town.frames(1);
            bool moved = std::any_of(body->Rests.begin(), body->Rests.end(), [](auto& rest) {
                return rest.bone->localPosition() != rest.at || rest.bone->localRotation() != rest.turn || rest.bone->localScale() != rest.size;
            });
            EXPECT_TRUE(moved) << path << ": " << state;
        }
    }
}

TEST(Creatures, StepStrikeWinceAndFallWhenItHappensToThem) {
    TestWorld town;
    auto body = town.make<Animator>("Enemy/TekiTako");
    auto octopus = body->object();
    auto head = octopus->findBelow("Body");
    auto health = octopus->get<Health>();
    town.run(1);
    EXPECT_LT(body->getFloat("Forward Input"), 0.1f);
    for (int i = 0; i < 45; i++) {
        octopus->setPosition(octopus->position() + Forward * Time::step());
        town.frames(1);
    }
    EXPECT_GT(body->getFloat("Forward Input"), 0.5f);
    EXPECT_NEAR(length(body->pace()) * body->Speed, 1, 0.3f) << "its arms do not slide";

    auto target = makeObject("Target");
    target->setPosition(octopus->position() + Right * 6);
    octopus->get<SimpleTurret>()->AttackStart(target);
    EXPECT_TRUE(town.runUntil([&] { return body->is("Attack"); }, 3));
    octopus->get<SimpleTurret>()->setEnabled(false);
    town.run(2);

    health->Damage(10, {}, {});
    EXPECT_TRUE(town.runUntil([&] { return head->localScale().x > head->localScale().y * 1.3f; }, 0.3f)) << "flat for a moment";
    town.run(1.5f);
    EXPECT_NEAR(head->localScale().x, head->localScale().y, 0.2f);

    health->InstantDeath();
    town.run(3);
    EXPECT_LT(head->localScale().y, 0.5f);
    EXPECT_TRUE(body->is("Fall"));
}

TEST(Horse, WalksAndGallopsAsItIsSteered) {
    TestWorld town;
    town.ground();
    auto body = town.make<Animator>("Animal/Blitz");
    auto horse = body->object();
    auto steering = horse->add<Steering>();
    town.run(1);
    EXPECT_LT(length(flat(horse->position())), 0.05f);
    EXPECT_NEAR(horse->position().y, 0, 0.1f);
    float reached = 0;
    for (auto [push, least] : {std::pair{0.5f, 1.f}, {1.f, 4.f}}) {
        steering->push = {0, push};
        town.run(2);
        reached = horse->position().z;
        town.run(1);
        EXPECT_GT(horse->position().z - reached, least) << push;
    }
}

TEST(Giant, JumpsAndFiresOnceHeIsWoken) {
    TestWorld town;
    town.ground();
    town.add<SoundManager>();
    auto giant = town.make<BiggerAI>("Character/Giant");
    town.run(1);
    EXPECT_TRUE(World::all<Projectile>().empty());
    float stood = giant->object()->position().y;
    giant->LoopStart();
    EXPECT_TRUE(town.runUntil([&] { return giant->object()->position().y > stood + 0.5f; }, 2));
    EXPECT_FALSE(World::all<Projectile>().empty());
}
