/*
 * Gives the listed weapons and rounds to an inventory when its owner touches the object, then
 * switches the object off. onTriggerEnter checks the visitor, PickUpItems hands over the list and
 * announces the player's finds, and openGearShop brings the weapon record, shop and bullet mark up
 * to date. The object's active state ties them together: PickUpItems clears it, and onTriggerEnter
 * ignores touches once it is cleared.
 */
#include "inventory/item_pickup.hpp"

#include "combat/item.hpp"
#include "combat/weapon_manager.hpp"
#include "core/localize.hpp"
#include "inventory/inventory.hpp"
#include "looks/material_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/small_abilities.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_game_setting_manager.hpp"

static const RegisterRecord<ItemAmount> amount([](Fields<ItemAmount>& it) {
    it.field("m_ItemType", &ItemAmount::m_ItemType);
    it.field("m_Amount", &ItemAmount::m_Amount);
});
static const Register<ItemPickup> type("ItemPickup", [](Fields<ItemPickup>& it) { it.field("m_ItemList", &ItemPickup::m_ItemList); });

// Only a list of two or more entries is painted; a single entry, such as rounds alone, keeps its
// look.
void ItemPickup::onStart() {
    if (auto colours = MaterialManager::Instance; colours && Shoots()) colours->PaintNewWeapon(*object());
}

// Every entry gets the same amount, the weapon as well as its rounds. With 0 or less PickUpItems
// skips them all and the object stays where it is.
void ItemPickup::SetAmount(int amount) {
    for (auto& one : m_ItemList) one.m_Amount = amount;
}

// Stays silent for any inventory whose object is not tagged Player. The name stands between two
// translated parts, so a language can put words on both sides of it.
static void announce(const Inventory& inventory, const HeldItemType& kind) {
    auto town = TownMessages::here();
    if (!town || inventory.object()->tag() != "Player") return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("itemg_pop1");
    town->MessageAdd(Localize::FindKey("IGot1") + Localize::FindKey(kind.name()) + Localize::FindKey("IGot2"), 3);
}

/// Whoever finds a toy with bare hands wants to try it.
bool ItemPickup::PickUpItems(Ref<Inventory> inventory) {
    bool any = false;
    for (auto& one : m_ItemList) {
        if (!one.m_ItemType || one.m_Amount <= 0) continue;
        // Read afresh for each entry, since the one before may have changed what is held. An empty
        // slot does not count as a fist.
        auto held = inventory->GetCurrentItem(Inventory::Kind::Primary);
        inventory->PickupItem(one.m_ItemType->m_ID, one.m_Amount, held && held->IsFist(), true);
        // Announced only if the inventory really has the kind afterwards. The object is used up
        // either way, because any is set for each valid entry.
        if (inventory->GetItem(one.m_ItemType)) announce(*inventory, *one.m_ItemType);
        any = true;
    }
    if (any) object()->setActive(false);
    return any;
}

/// Who has found a weapon can buy rounds for it at once.
static void openGearShop(const Ref<Inventory>& inventory) {
    auto saves = SaveGameManager::Instance;
    auto people = StudentManager::Instance;
    if (!saves || !people || !TownPlayer::here()) return;
    // The new weapon is counted first, so the shop check and the bullet mark run on a current
    // record.
    saves->CheckHasWeapon(inventory, TownPlayer::now().GetPlayerNum(inventory->object()));
    people->WeaponShopCheck();
    if (auto menu = CanvasGameSettingManager::Instance) menu->RefreshBulletMark();
}

/// Whoever can pick things up does so by touching them.
void ItemPickup::onTriggerEnter(const Contact& visitor) {
    if (!object()->active()) return;                   // another part of the same body has touched it
    auto hands = visitor.otherObject ? visitor.otherObject->get<PickupItem>() : nullptr;
    auto inventory = visitor.otherObject ? visitor.otherObject->get<Inventory>() : nullptr;
    if (hands && hands->enabled() && inventory && PickUpItems(inventory)) openGearShop(inventory);
}
