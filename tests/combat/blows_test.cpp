#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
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
    town.run(1);
    int lost = static_cast<int>(health - who->m_Health->m_CurrentHealth);
    EXPECT_GT(lost, 0);
    EXPECT_EQ(who->Likability[player.m_CharacterStatus->ID], 20 - lost);
    EXPECT_EQ(who->isMood, 45);
    EXPECT_NE(who->m_ChatEvent->str_Aisatu, greeting) << "it says so once more at the next greeting";
}

/// A thumb does not measure: whom one has turned to is hit, also two steps away.
TEST(Blows, ReachWhomOneTurnsTo) {
    TestWorld town("02:00");                           // nobody else is about
    Scenes::load("Hollowmere");
    town.run(1);
    auto player = TownPlayer::now().m_Character;
    auto who = World::find("Riku Iwadate")->get<CharacterAI>();
    who->object()->setActive(true);
    who->setEnabled(false);
    who->object()->get<CapsuleCollider>()->setEnabled(true);   // as people in sight are
    const Vec3 gate = World::find("School_Gate")->position();
    for (float away : {2.f, 1.7f, 0.7f}) {
        player->get<RigidbodyCharacterController>()->SetPosition(gate);
        player->get<RigidbodyCharacterController>()->SetRotation({});
        who->m_RigidbodyCC->SetPosition(gate + Vec3{0, 0, away});
        who->m_Health->SetHealthAmount(who->m_Health->m_MaxHealth);
        town.run(1);
        TouchControls::keyDown("J");
        town.frames(2);
        TouchControls::keyUp("J");
        town.run(0.5f);
        EXPECT_LT(who->m_Health->m_CurrentHealth, who->m_Health->m_MaxHealth) << away << " m away, now " << distance(player->position(), who->object()->position());
        town.run(1.5f);
    }
}
