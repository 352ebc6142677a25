#include "combat/barrier_script.hpp"
#include "combat/magic_item.hpp"
#include "combat/projectile.hpp"
#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "player/controller_handler.hpp"
#include "tests/people/walker.hpp"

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

/// Neither shots nor blows nor blasts go through the ring, only through the gap of a plate that broke.
TEST(Weapons, ASpellOfGoldStopsWhateverComesUntilAPlateBreaks) {
    TestWorld town;
    town.ground();
    auto girl = thePlayer({0, 0, -1.7f});
    auto boss = town.make<CharacterHealth>("Enemy/KumityoBotangumiSP");
    boss->object()->get<Body>()->setKinematic(true);
    town.run(0.3f);
    boss->object()->get<CharacterAI>()->m_Inventory = nullptr; // he does not fight back
    boss->object()->setRotation(Quat::angles(0, 180, 0));      // he looks at her
    auto bag = boss->object()->get<Inventory>();
    auto spell = boss->object()->inChildren<MagicItem>(true);
    ASSERT_TRUE(spell);
    bag->EquipItem(spell->m_ItemType);
    struct { const char* with; std::function<void()> attack; } const cases[] = {
        {"fists", [&] { girl->get<Inventory>()->GetCurrentItem(Inventory::Kind::Primary)->TryUse(); }},
        {"balls", [&] { copy(Resources::object("Held/Shot"), Vec3{0, 1.2f, -4}, Quat{})->get<Projectile>()->Initialize(Forward, {}, girl, {}, false, EnemyType::None); }},
        {"blasts", [&] { copy(Resources::object("Held/Burst"), Vec3{0, 1, -1.8f}, Quat{})->get<Explosion>()->Explode(girl); }},
    };
    for (auto& [with, attack] : cases) {
        EXPECT_TRUE(spell->TryUse()) << with;
        EXPECT_FALSE(spell->TryUse()) << "it stands already";
        town.run(2.5f);                                        // he has got up again, too
        girl->setPosition({0, 0, -1.7f});                      // it has pushed her away
        float before = boss->m_CurrentHealth;
        for (int i = 0; i < 4 && spell->BarrierObj->BarrierLife; i++) {
            attack();
            town.run(1);
        }
        EXPECT_EQ(boss->m_CurrentHealth, before) << with;
        EXPECT_EQ(spell->BarrierObj->BarrierLife, 0) << with;
        girl->setPosition({0, 0, -1});
        attack();
        town.run(1);
        EXPECT_LT(boss->m_CurrentHealth, before) << with << " go through the gap";
        girl->setPosition({0, 0, -4});
    }
    spell->m_Reach = 6;                                // a spell for others: she gets a ring of her own
    EXPECT_TRUE(spell->TryUse());
    town.run(0.5f);
    auto ring = girl->inChildren<BarrierScript>();
    EXPECT_TRUE(ring && ring->BarrierLife == 1);
    bag->UnequipCurrentItem();
    EXPECT_TRUE(spell->BarrierObj->object()->active()) << "it needs no hands";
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
