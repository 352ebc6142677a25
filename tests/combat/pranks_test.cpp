#include "combat/condition.hpp"
#include "combat/hit_triggers.hpp"
#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_health.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "tests/people/person.hpp"
#include "tests/town/player_half.hpp"

TEST(Pranks, ChangeWhoeverComesNear) {
    TestWorld town;
    town.managers();
    town.ground();
    struct { const char* thing; std::function<bool(CharacterStatus&)> works; } cases[] = {
        {"Obj/Jirai (1)", [](CharacterStatus& who) { return isDown(*who.object()); }},
        {"Obj/BigFaceMist", [](CharacterStatus& who) { return who.Headtrm->localScale().x > 1.5f; }},
        {"Obj/SmallMist", [](CharacterStatus& who) { return who.object()->localScale().x < 0.5f; }},
        {"Obj/CalmdownMist", [](CharacterStatus& who) { return who.isMood == 0; }},
    };
    float x = 0;
    for (auto& [path, works] : cases) {
        auto who = town.make<CharacterStatus>("Cast/9", {x += 30, 0, 0});
        town.run(0.2f);
        who->isMood = -4;
        EXPECT_FALSE(works(*who)) << path;
        auto thing = copy(Resources::object(path), {x, 0, 0.1f}, {});
        if (auto box = thing->get<BoxCollider>()) box->setEnabled(true);
        else thing->add<SphereCollider>()->setTrigger(true);                   // as they are put down
        EXPECT_TRUE(town.runUntil([&] { return works(*who); }, 4)) << path;
    }
}

TEST(FunnyMode, ChangesAllFistsAndGivesThemBackAsTheyWere) {
    TestWorld town;
    town.managers();
    town.ground();
    auto fist = town.make<MeleeWeapon>("Cast/9");
    town.run(0.3f);
    auto states = fist->m_UseStates;
    auto sound = fist->m_AttackSound;
    auto weapons = WeaponManager::Instance;
    for (int twice = 0; twice < 2; twice++) weapons->ChangeFunnyModeWeapon(true, {});
    EXPECT_EQ(fist->m_UseStates, std::vector<std::string>{"hone01"});
    EXPECT_NE(fist->m_AttackSound, sound);
    weapons->ChangeFunnyModeWeapon(false, {});
    EXPECT_EQ(fist->m_UseStates, states);
    EXPECT_EQ(fist->m_AttackSound, sound);
}

TEST(Pranks, ABoxOfFireworksLastsAMinute) {
    TestWorld town;
    auto box = copy(Resources::object("Obj/FireWorks"), {3, 0, 0}, {});
    auto shells = [] { return std::ranges::count_if(World::all<Particles>(), [](auto& one) { return one->playing(); }); };
    EXPECT_TRUE(box->send("StartFire", false));
    town.run(4);
    EXPECT_EQ(shells(), 0) << "time to step back";
    town.run(4);
    EXPECT_GT(shells(), 3);
    town.run(64);
    EXPECT_FALSE(box);
    EXPECT_EQ(shells(), 0);
}

TEST(Armour, IsThereForOne) {
    PlayerHalf play;
    auto&   player = TownPlayer::now().m_Character;
    auto    health = player->add<CharacterHealth>();
    auto    armour = play.town.add<ShieldUpTrigger>();
    Contact touch;
    touch.otherObject = player;
    touch.other = player->add<CapsuleCollider>();
    player->setTag("Player");
    armour->onTriggerEnter(touch);
    play.town.frames(2);
    EXPECT_EQ(health->m_CurrentShield, 100);
    EXPECT_FALSE(armour);
}
