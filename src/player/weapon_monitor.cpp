/*
 * Keeps a small display in step with the primary item of the player in town. Each step compares
 * the player's inventory and current item with the two remembered here, and redraws only when the
 * item differs. Ammunition can change while the item stays the same, so it comes by another way:
 * an inventory event that calls ShowCount. AttachInventory moves that subscription from one
 * inventory to the next, and has to do so before a new item is shown, since the count is read from
 * the remembered inventory.
 */
#include "player/weapon_monitor.hpp"

#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "things/thing_picture.hpp"
#include "town/town_player.hpp"

static const Register<WeaponMonitor> type("WeaponMonitor", [](Fields<WeaponMonitor>& it) {
    it.field("m_Plate", &WeaponMonitor::m_Plate);
    it.field("m_Picture", &WeaponMonitor::m_Picture);
    it.field("m_Count", &WeaponMonitor::m_Count);
    // The event finds the method by this string, so it has to stay the same as the one
    // AttachInventory hands to listen and ignore.
    it.handler("ShowCount", &WeaponMonitor::ShowCount);
});

void WeaponMonitor::AttachInventory(Ref<Inventory> inventory) {
    // The old inventory is let go before it is replaced; otherwise its changes would go on calling
    // ShowCount for an inventory no longer shown.
    if (inventory_) inventory_->object()->events().ignore("OnInventoryConsumableItemCountChange", this, "ShowCount");
    inventory_ = inventory;
    if (inventory_) inventory_->object()->events().listen("OnInventoryConsumableItemCountChange", this, "ShowCount");
}

void WeaponMonitor::onStep() {
    auto inventory = TownPlayer::here() ? TownPlayer::now().m_CharacterInventory : Ref<Inventory>();
    if (inventory != inventory_) AttachInventory(inventory);
    // Without a player the item becomes empty, which differs from a weapon shown before, so the
    // plate is hidden through the same path as any other change.
    auto item = inventory ? inventory->GetCurrentItem(Inventory::Kind::Primary) : Ref<Item>();
    if (item == item_) return;
    item_ = item;
    ShowWeapon();
}

void WeaponMonitor::ShowWeapon() {
    bool armed = item_ && !item_->IsFist();
    m_Plate->setActive(armed);
    if (armed) m_Picture->Show(*item_->object());
    ShowCount();
}

void WeaponMonitor::ShowCount() {
    constexpr int most = 9999;                         // more never run out
    auto gun = dynamic_cast<ShootableWeapon*>(item_.get());
    bool counts = gun && gun->Counts();
    int  left = counts ? inventory_->GetItemCount(gun->m_ConsumableItemType) : 0;
    // Nothing left shows "0", and 9999 is still written out; from 10000 the text is empty, just as
    // for items that do not count.
    m_Count->text = counts && left <= most ? std::to_string(left) : "";
}
