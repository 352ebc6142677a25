#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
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
