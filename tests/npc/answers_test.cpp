// How people of the town answer what the player does to them, on a morning like any other.
#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/test_world.hpp"
#include "town/town_player.hpp"

TEST(Answers, TheBadTemperedStrikeBackAndTheQuietRun) {
    struct { const char *who, *clock; bool walks, fights; } cases[] = {
        {"Riku Iwadate", "07:40", true, true},
        {"Riku Iwadate", "12:30", false, true},
        {"Haruto Kuwabara", "07:40", true, false},
    };
    for (auto& [name, clock, walks, fights] : cases) {
        SCOPED_TRACE(std::string(name) + " at " + clock);
        TestWorld town(clock);
        town.lookWithCameras();
        Scenes::load("Hollowmere");
        town.run(15);
        auto who = World::find(name)->get<CharacterAI>();
        auto player = TownPlayer::now().m_Character;
        auto goBehind = [&] {
            player->get<RigidbodyCharacterController>()->SetPosition(who->object()->position() - who->object()->forward() * .7f);
            player->setRotation(who->object()->rotation());
        };
        goBehind();
        town.run(.3f);                                 // it has come into view
        goBehind();
        ASSERT_EQ(who->Patrol, walks);
        auto health = player->get<Health>();
        Vec3 here = who->object()->position();
        TouchControls::keyDown("J");
        town.frames(2);
        TouchControls::keyUp("J");
        ASSERT_TRUE(town.runUntil([&] { return who->m_Health->m_CurrentHealth < who->m_Health->m_MaxHealth; }, 1));
        EXPECT_EQ(town.runUntil([&] { return health->m_CurrentHealth < health->m_MaxHealth; }, 2), fights);
        if (fights) {
            float left = who->m_Health->m_CurrentHealth;
            town.run(2);
            EXPECT_EQ(who->m_Health->m_CurrentHealth, left) << "the player's body does not fight by itself";
        } else {
            EXPECT_TRUE(town.runUntil([&] { return distance(who->object()->position(), here) > 8; }, 12)) << "through all who come to school";
            EXPECT_EQ(who->isMoveMode, MoveMode::Runaway);
        }
    }
}

TEST(Answers, ShopStaffWhoFledComeBack) {
    TestWorld town("10:00");
    Scenes::load("Hollowmere");
    town.run(15);
    auto cook = World::find("Ippei Hifumi")->get<CharacterAI>();
    Vec3 counter = cook->object()->position();
    cook->m_Health->Damage(10, counter, {}, 0, TownPlayer::now().m_Character, cook->object());
    auto away = [&] { return distance(cook->object()->position(), counter); };
    ASSERT_TRUE(town.runUntil([&] { return away() > 4; }, 20));
    EXPECT_TRUE(town.runUntil([&] { return cook->object()->active() && away() < 1; }, 120));
}

TEST(Answers, AFriendAtOnesSideDefendsOne) {
    TestWorld town("12:55");
    town.lookWithCameras();
    Scenes::load("Hollowmere");
    town.run(15);
    auto player = TownPlayer::now().m_Character;
    auto bully = World::find("Riku Iwadate")->get<CharacterAI>(), mate = World::find("Haruto Kuwabara")->get<CharacterAI>();
    player->get<RigidbodyCharacterController>()->SetPosition(bully->object()->position() - bully->object()->forward() * .7f);
    mate->MoveWithNavMesh(player->position() + player->right());
    mate->DefendStart(player, true, true);
    town.run(1);
    bully->AttackStart(player);
    EXPECT_TRUE(town.runUntil([&] { return bully->m_Health->m_CurrentHealth < bully->m_Health->m_MaxHealth; }, 5)) << "the friend strikes";
    bully->ResetAI(true);
    EXPECT_TRUE(town.runUntil([&] { return mate->isMoveMode == MoveMode::Defend; }, 3)) << "and is a friend as before";
    EXPECT_EQ(mate->DefendCharacter, player);
}

TEST(Answers, AFriendFollowsFromFloorToFloor) {
    TestWorld town("16:30");
    town.lookWithCameras();
    Scenes::load("Hollowmere");
    town.run(5);
    auto player = TownPlayer::now().m_Character;
    auto friendly = World::find("Boku_Uniform1(Player")->get<CharacterAI>();
    auto goTo = [&](Vec3 place) { player->get<RigidbodyCharacterController>()->SetPosition(place); };
    const Vec3 above{82, 7.4f, 98}, below{50, .1f, 99};
    goTo(above);
    friendly->MoveWithNavMesh(above + Vec3{1, 0, 0});
    friendly->DefendStart(player, true, true);
    town.run(1);
    for (Vec3 place : {below, above}) {
        goTo(place);
        EXPECT_TRUE(town.runUntil([&] { return distance(friendly->object()->position(), player->position()) < 3; }, 25)) << place.y;
    }
}

TEST(Answers, FiveOfTheTownCanBePlayed) {
    TestWorld town("09:30");
    Scenes::load("Hollowmere");
    town.run(1);
    ASSERT_EQ(TownPlayer::now().ChangeCharacter.size(), 5u);
    for (int slot : {0, 2, 3, 4, 1}) {
        auto body = TownPlayer::now().ChangeCharacter[static_cast<size_t>(slot)];
        ASSERT_TRUE(body) << slot;
        TownPlayer::now().ChangeSelectCharacter(slot, true);
        town.run(1);
        ASSERT_EQ(TownPlayer::now().m_Character, body);
        Vec3 here = body->position();
        TouchControls::keyDown("W");
        town.run(1.5f);
        TouchControls::keyUp("W");
        EXPECT_GT(distance(flat(body->position()), flat(here)), 1) << body->name() << " walks when the player wants it";
    }
}
