#include "combat/weapon_manager.hpp"
#include "player/character_footsteps.hpp"
#include "player/character_health.hpp"
#include "player/controller_handler.hpp"
#include "player/inventory.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/weapons.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "music/sound_manager.hpp"
#include "tests/player/walker.hpp"

static Ref<Object> thePlayer(Vec3 at = {}) { return copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"), at, Quat{}); }

TEST(Weapons, BareHandsAndToysReachWhoStandsThere) {
    struct { const char* item; float away; bool hits; } cases[] = {{"Fist", 0.8f, true}, {"Fist", 3, false}, {"Pistol", 6, true}, {"Shotgun", 6, true}};
    for (auto [item, away, hits] : cases) {
        TestWorld town;
        town.ground();
        auto kinds = town.add<WeaponManager>();
        for (auto field : {&WeaponManager::Pistol, &WeaponManager::Shotgun}) {
            kinds.get()->*field = town.add<HeldItemType>();
            (kinds.get()->*field)->m_ID = field == &WeaponManager::Pistol ? 1 : 2;
        }
        auto girl = thePlayer();
        auto dummy = block({0, 1, away + 0.25f}, {1, 2, 0.5f})->add<Health>();
        town.run(0.3f);
        auto bag = girl->get<Inventory>();
        if (auto kind = kinds->Named(item)) bag->PickupItem(kind->m_ID, 1, true, true);
        auto held = bag->GetCurrentItem(Inventory::Kind::Primary);
        ASSERT_TRUE(held);
        EXPECT_EQ(held->m_ItemName, item);
        EXPECT_TRUE(held->object()->active());
        EXPECT_TRUE(held->TryUse());
        town.run(1);
        EXPECT_EQ(dummy->m_CurrentHealth < 100, hits) << item << " " << away;
    }
}

TEST(Weapons, APunchOrTwoAndTheLastKickIsTheStrongest) {
    TestWorld town;
    town.ground();
    town.add<SoundManager>();
    auto girl = thePlayer();
    auto dummy = block({0, 1, 1}, {1, 2, 0.5f})->add<Health>();
    town.run(0.3f);
    auto fists = girl->get<Inventory>()->GetCurrentItem(Inventory::Kind::Primary);
    ASSERT_TRUE(fists);
    std::vector<float> blows;
    for (int frame = 0, strokes = 0; frame < 150; frame++) {
        float before = dummy->m_CurrentHealth;
        if (strokes < 3) strokes += fists->TryUse();
        town.frames(1);
        if (dummy->m_CurrentHealth < before) blows.push_back(before - dummy->m_CurrentHealth);
    }
    ASSERT_EQ(blows.size(), 5u);
    for (size_t i = 0; i < 4; i++) EXPECT_LT(blows[i], blows[4]);
    EXPECT_GT(dummy->m_CurrentHealth, 70) << "a quarrel with a classmate is not over after one combo";
}

TEST(Weapons, GangsBringTheirOwnAndNeverRunOut) {
    struct { const char *who, *weapon; float away; } cases[] = {{"Enemy/KumityoBotangumi", "RocketLauncher", 8}, {"Enemy/Yakuza2_BotangumiKatana", "Katana", 1}};
    for (auto [who, weapon, away] : cases) {
        TestWorld town;
        town.ground();
        auto kinds = town.add<WeaponManager>();
        for (auto field : {&WeaponManager::RocketLauncher, &WeaponManager::Katana}) kinds.get()->*field = town.add<HeldItemType>();
        town.add<SoundManager>();
        auto bag = town.make<Inventory>(who);
        auto dummy = block({0, 1, away + 0.25f}, {1, 2, 0.5f})->add<Health>();
        dummy->m_MaxHealth = dummy->m_CurrentHealth = 1000;
        town.run(0.3f);
        bag->EquipItem(kinds->Named(weapon));
        auto held = bag->GetCurrentItem(Inventory::Kind::Primary);
        ASSERT_TRUE(held);
        EXPECT_EQ(held->m_ItemName, weapon);
        for (int i = 0; i < 3; i++) {
            float before = dummy->m_CurrentHealth;
            EXPECT_TRUE(held->TryUse());
            town.run(2.5f);
            EXPECT_LT(dummy->m_CurrentHealth, before) << who;
        }
    }
}

TEST(Footsteps, SoundAsOneWalks) {
    TestWorld town;
    town.ground();
    town.add<SoundManager>();
    auto girl = thePlayer();
    girl->get<ControllerHandler>()->setEnabled(false);
    girl->add<Steering>();
    int heard = 0;
    auto listen = [&](float seconds) {
        heard = 0;
        std::set<uint32_t> known;
        for (int i = 0; i < seconds * 30; i++) {
            town.frames(1);
            for (auto& one : World::all<SoundSource>())
                if (one->clip && one->clip->name.find("Footsteps") != std::string::npos && known.insert(one->object()->id()).second) heard++;
        }
        return heard;
    };
    EXPECT_EQ(listen(1), 0);
    girl->get<Steering>()->push = {0, 0.5f};
    EXPECT_GE(listen(3), 4);
    EXPECT_LE(heard, 9);
}
