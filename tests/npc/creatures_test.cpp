// Moths in the store, the anglerfish of the cooking lesson, a jelly that quivers.
#include "events/school_events.hpp"
#include "npc/ankou_ai.hpp"
#include "npc/chara_move.hpp"
#include "npc/ga_ai.hpp"
#include "platform/animation.hpp"
#include "talk/chat_event.hpp"
#include "tests/characters/person.hpp"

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
        clock->m_CharacterStatus = somebody(8, "Player");
        frames(1);
    }
    void at(float hour) {
        clock->GameTime = hour * 3600;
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
    SystemManager::FrameCnt = 2;
    it.frames(1);
    EXPECT_FALSE(it.store->GameClear);                 // the first one still flies
    it.store->m_Health[0]->SetHealthAmount(0);
    it.frames(1);
    EXPECT_TRUE(it.store->GameClear);
    EXPECT_EQ(it.store->Clerk->get<CharacterStatus>()->Likability[8], 50);
    it.run(4);
    EXPECT_EQ(it.clerk->str_Aisatu, "Welcome");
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
    auto clock = clockOnly(town);
    clock->m_CharaPlace = CharaPlace::SchoolIn;
    town.ground();
    auto cook = somebody(7);
    cook->object()->setPosition({3, 0, 0});
    auto body = makeObject("Ankou");
    body->add<Body>()->setUsesGravity(false);
    body->add<BoxCollider>()->setSize(Ones * .2f);
    body->add<Health>();
    body->add<Animator>();
    auto fish = body->add<AnkouAI>();
    town.frames(1);
    fish->Target = cook->object();
    fish->isMode = AnkouMoveMode::Chase;

    EXPECT_TRUE(town.runUntil([&] { return fish->m_AnimState == AnkouState::JumpReady; }, 10));
    EXPECT_LT(distance(body->position(), cook->object()->position()), 1.5f);
    fish->JumpStart();                                 // as its clip does
    EXPECT_TRUE(town.runUntil([&] { return fish->isMode == AnkouMoveMode::EatHead; }, 5));
    EXPECT_EQ(body->parent(), cook->object());

    fish->m_Health->SetHealthAmount(0);
    town.frames(2);
    EXPECT_FALSE(body->parent());
    EXPECT_TRUE(fish->DieStarted);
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
