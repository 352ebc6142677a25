#include "combat/item.hpp"
#include "combat/weapon_manager.hpp"
#include "core/localize.hpp"
#include "inventory/inventory.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/answer.hpp"
#include "tests/test_world.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"

/// Found, put away with the one button there is for it, shot empty, and laid aside for a desk.
TEST(Toys, AreDrawnPutAwayAndToldOf) {
    TestWorld town("12:00");
    Scenes::load("Hollowmere");
    town.run(1);
    auto& player = TownPlayer::now();
    auto  bag = player.m_Character->get<Inventory>();
    auto  kinds = WeaponManager::Instance;
    auto  said = [](const char* key) { return TownMessages::now().m_MessageText->text.find(Localize::FindKey(key)) != std::string::npos; };
    auto  holds = [&] { return bag->GetCurrentItem(Inventory::Kind::Primary)->m_ItemName; };
    auto  press = [&](const char* key) {
        TouchControls::keyDown(key);
        town.frames(3);
        TouchControls::keyUp(key);
        town.run(.5f);
    };
    press("Q");
    EXPECT_TRUE(said("No other weapon"));
    for (auto& toy : World::all<ItemPickup>(true))
        if (toy->m_ItemList[0].m_ItemType == kinds->Pistol) toy->PickUpItems(bag);
    EXPECT_TRUE(said("Pistol"));
    EXPECT_EQ(holds(), "Pistol");
    press("Q");
    EXPECT_EQ(holds(), "Fist");
    press("Q");
    EXPECT_EQ(holds(), "Pistol");
    bag->SetItemCount(kinds->PistolBullet, 1, 0);
    press("J");
    EXPECT_TRUE(said("Toy is empty"));

    for (auto& toy : World::all<ItemPickup>(true))
        if (toy->m_ItemList[0].m_ItemType == kinds->Katana || toy->m_ItemList[0].m_ItemType == kinds->Shotgun) toy->PickUpItems(bag);
    for (int option : {2, 1, 2}) {
        TouchControls::keyDown("Tab");                 // the clock stands still until one has chosen
        town.frames(3);
        TouchControls::keyUp("Tab");
        auto button = answerNumber(option);
        ASSERT_TRUE(button) << option;
        auto label = button->object()->inChildren<Text>()->text;
        tapAnswer(option);
        town.frames(3);
        town.run(.5f);
        auto item = bag->GetCurrentItem(Inventory::Kind::Primary);
        EXPECT_EQ(label, Localize::FindKey(item->IsFist() ? "Fist" : item->m_ItemType->name()));
    }
    while (holds() != "Pistol") press("Q");

    auto desk = player.m_CharacterStatus->MySeat;
    player.m_CharacterController->SetPosition(desk->object()->position() + Vec3{0, 0, .8f});
    town.run(1);
    player.m_Sit->SetSitObject(desk);
    ASSERT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sit));
    town.run(2);
    press("Q");
    EXPECT_FALSE(bag->GetCurrentItem(Inventory::Kind::Primary)) << "nobody writes with it";
    player.m_CharacterController->TryStopAbility(player.m_Sit, true);
    town.run(1);
    EXPECT_EQ(holds(), "Pistol");
}
