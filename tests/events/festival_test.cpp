/*
 * Starts the festival through its switch, looks at keepers, clerk, drum and fireworks, and ends it
 * while the player carries the shrine. It is one long test in one town, so each step needs what
 * the last one left: `GetResObj(1)` on the switch sets everything up and `DestroyObj()` on the
 * same switch takes it down. The clerk is borrowed from her shop for that time, so the end also
 * checks that she is back in it and free.
 */
#include "events/festival.hpp"
#include "inventory/goods.hpp"
#include "looks/cloth_type.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "npc/waiting.hpp"
#include "platform/picture.hpp"
#include "talk/shopping_trigger.hpp"
#include "tests/events/visit.hpp"
#include "zones/switch_select_trigger.hpp"

TEST(Festival, HasItsKeepersDrumAndFireworksWhileItLasts) {
    Visit town;
    town.go({-22, 4, -196}, 18, 0.5f);
    Ref<SwitchSelectTrigger> post;
    for (auto& one : World::all<SwitchSelectTrigger>())
        if (one->Atype == ActionSwitchType::Syogatsu) post = one;
    ASSERT_TRUE(post);
    EXPECT_EQ(World::all<MatsuriCharaTrigger>().size(), 0u);
    post->GetResObj(1);
    town.run(1);
    auto keepers = World::all<MatsuriCharaTrigger>();
    ASSERT_EQ(keepers.size(), 4u);
    for (auto& one : keepers) {
        ASSERT_TRUE(one->Cobj) << one->name();
        EXPECT_EQ(one->strigger->ShopCharacter, one->Cobj);
        // A keeper's trigger marks the spot and the direction. The character must stand within
        // half a metre of it and look the same way.
        EXPECT_LT(distance(one->Cobj->position(), one->object()->position()), 0.5f) << "on the terrace";
        EXPECT_GT(dot(one->Cobj->forward(), one->object()->forward()), 0.9f) << "guests see a back";
    }
    constexpr size_t takoyaki = 12;
    auto& clerk = StudentManager::Instance->Clerks[takoyaki];
    // Height tells the two places apart: above 3.5 she is on the terrace, below 3 in her shop.
    EXPECT_GT(clerk->position().y, 3.5f);
    EXPECT_EQ(clerk->get<CharacterAI>()->isClothType, ClothType::Matsuri);
    EXPECT_TRUE(World::first<TaikoController>());

    auto shows = Good::named("Matsuri_Fireworks");
    shows->does(*TownPlayer::now().m_CharacterStatus, *shows);
    Vec3 terrace = MatsuriManager::Instance->object()->child(0)->position();
    // Counts the fireworks playing at this moment within 60 metres. Heights are left out of the
    // distance, since shells burst far above the terrace.
    auto shells = [&] { return std::ranges::count_if(World::all<Particles>(), [&](auto& one) { return one->playing() && one->effect.find("FireWorks") != std::string::npos && distance(flat(one->object()->position()), flat(terrace)) < 60; }); };
    EXPECT_TRUE(town.runUntil([&] { return shells() > 2; }, 9));

    auto shrine = World::first<MikoshiController>();
    // The bearer is set before the ride starts, as the shrine has to know who carries it.
    shrine->SetRidingCharacter(TownPlayer::now().m_Character);
    shrine->RideStart(true);
    town.run(0.2f);
    // The festival ends during the ride, so the shrine has to wait for `RideStart(false)` before
    // it may vanish.
    post->DestroyObj();
    town.run(0.2f);
    EXPECT_TRUE(shrine) << "she carries it still";
    shrine->RideStart(false);
    town.run(0.2f);
    EXPECT_FALSE(shrine) << "and it goes after its feast";
    EXPECT_EQ(World::all<MatsuriCharaTrigger>().size(), 0u);
    EXPECT_TRUE(clerk->active());
    EXPECT_LT(clerk->position().y, 3) << "back in her shop";
    EXPECT_FALSE(clerk->get<CharacterAI>()->CanResetCloth());
    EXPECT_FALSE(waits(*clerk->get<CharacterAI>())) << "and about again";
}
