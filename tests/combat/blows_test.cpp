#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/touch_controls.hpp"
#include "talk/chat_event.hpp"
#include "tests/test_world.hpp"
#include "town/town_player.hpp"

/// In the true town, with bare hands and the button on the screen.
TEST(Blows, CostSympathyAndMakePeopleCryOut) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.run(1);
    auto& player = TownPlayer::now();
    auto people = World::find("People")->allInChildren<CharacterStatus>();
    ASSERT_FALSE(people.empty());
    auto who = people[0];
    who->Likability[player.m_CharacterStatus->ID] = 20;
    who->isMood = 50;
    std::string greeting = who->m_ChatEvent->str_Aisatu;
    float       health = who->m_Health->m_CurrentHealth;

    Vec3 behind = who->object()->position() - who->object()->forward() * 0.7f;
    player.m_Character->get<RigidbodyCharacterController>()->SetPosition(behind);
    player.m_Character->setRotation(who->object()->rotation());
    TouchControls::keyDown("J");
    town.frames(2);
    TouchControls::keyUp("J");
    EXPECT_TRUE(town.runUntil([&] { return who->object()->get<Animator>()->is("Move.HitBack", AnimatorMonitor::UpperLayerIndex); }, 1)) << "it winces as if hit from the front";
    town.run(1);
    int lost = static_cast<int>(health - who->m_Health->m_CurrentHealth);
    EXPECT_GT(lost, 0);
    EXPECT_EQ(who->Likability[player.m_CharacterStatus->ID], 20 - lost);
    EXPECT_EQ(who->isMood, 45);
    EXPECT_NE(who->m_ChatEvent->str_Aisatu, greeting) << "it says so once more at the next greeting";

    who->object()->get<CharacterHealth>()->SoundPlay();
    int cries = 0;
    for (auto& one : World::all<SoundSource>())
        if (one->level == Level::Voices && one->spatial == 1 && distance(one->object()->position(), who->object()->position()) < 0.1f) cries++;
    EXPECT_EQ(cries, 1) << "a cry comes from where they are";
}

/// In front of the player, who strikes him there.
static void expectHit(std::initializer_list<float> metres, const char* tag) {
    TestWorld town("02:00");                           // nobody else is about
    Scenes::load("Hollowmere");
    town.run(1);
    auto player = TownPlayer::now().m_Character, boy = TownPlayer::now().ChangeCharacter[0];
    auto health = boy->get<Health>();
    boy->setActive(true);
    boy->get<CharacterAI>()->setEnabled(false);
    boy->get<CapsuleCollider>()->setEnabled(true);     // as people in sight are
    const Vec3 gate = World::find("School_Gate")->position();
    boy->setTag(tag);
    for (float away : metres) {
        player->get<RigidbodyCharacterController>()->SetPosition(gate);
        player->get<RigidbodyCharacterController>()->SetRotation({});
        boy->get<RigidbodyCharacterController>()->SetPosition(gate + Vec3{0, 0, away});
        health->SetHealthAmount(health->m_MaxHealth);
        town.run(1);
        TouchControls::keyDown("J");
        town.frames(2);
        TouchControls::keyUp("J");
        town.run(0.5f);
        EXPECT_LT(health->m_CurrentHealth, health->m_MaxHealth) << away << " m away";
        town.run(1.5f);
    }
}

/// A thumb does not measure: whom one has turned to is hit, also two metres away. A robber is meant wherever he stands.
TEST(Blows, ReachWhomOneTurnsTo) { expectHit({2, 1.7f, 0.7f}, "Character 1"); }
TEST(Blows, ReachARobberBehindOnesBack) { expectHit({-1.2f}, "Enemy"); }
