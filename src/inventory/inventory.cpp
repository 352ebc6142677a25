/*
 * Keeps what a body can hold as a list of slots and puts one of them at a time into the hand.
 * onWake builds slots from the child items, and onStart fills in missing types and hands out the
 * default loadout. After that, drawing, putting away and switching all go through Hold, which
 * changes current_. The stored indices stay right because slots_ only grows at its end once onWake
 * is done.
 */
#include "inventory/inventory.hpp"

#include "combat/item.hpp"
#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "people/abilities/small_abilities.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"

#include <limits>

struct InventoryRegistration {
    static void describe(Fields<Inventory>& it) {
        it.field("m_DefaultLoadout", &Inventory::m_DefaultLoadout);
        it.field("m_UnlimitedAmmo", &Inventory::m_UnlimitedAmmo);
        // Events and delayed calls find these methods by name, so the strings given to listen,
        // ignore and later must match.
        it.handler("ToggleEquippedItem", &Inventory::ToggleEquippedItem);
        it.handler("EndSwitch", &Inventory::EndSwitch);
    }
};
static const Register<Inventory> type("Inventory", InventoryRegistration::describe);

// ---- What it has ----

void Inventory::onWake() {
    slots_.clear();
    for (auto& item : object()->allInChildren<Item>(true)) {
        // Fists start with 1 loaded and everything else with 0. Since drawing asks for more than
        // 0, other items stay out of reach until a pickup, the loadout or m_UnlimitedAmmo raises
        // their count.
        slots_.push_back({item->m_ItemType, item, item->IsFist() ? 1 : 0, 0});
        item->object()->setActive(item->IsFist());
        if (item->IsFist()) current_ = static_cast<int>(slots_.size()) - 1;
    }
    RestartEvent();
}

/// Items of a template are told by their names of which kind they are: the kinds belong to the town.
void Inventory::onStart() {
    for (auto& one : slots_)
        if (one.item && !one.type && WeaponManager::Instance) one.type = one.item->m_ItemType = WeaponManager::Instance->Named(one.item->m_ItemName);
    if (object()->get<::PickupItem>() && WeaponManager::Instance)        // who finds weapons finds their rounds, too
        for (auto& one : slots_)
            if (auto gun = dynamic_cast<ShootableWeapon*>(one.item.get()); gun && !gun->m_ConsumableItemType)
                gun->m_ConsumableItemType = WeaponManager::Instance->Named(gun->m_ItemName + "Bullet");
    if (m_UnlimitedAmmo)                               // and is armed from the start
        for (auto& one : slots_) one.loaded = std::max(one.loaded, 1);
    // Comes after the types are filled in: PickupItem finds a slot by its type's ID, and a slot
    // still without one would be passed over and get a second slot without an item.
    for (auto& one : m_DefaultLoadout)
        if (one.m_ItemType) PickupItem(one.m_ItemType->m_ID, one.m_Amount, false, true);
}

const Inventory::Slot* Inventory::Find(const Ref<HeldItemType>& type) const {
    auto found = std::find_if(slots_.begin(), slots_.end(), [&](auto& one) { return one.type && one.type == type; });
    return found == slots_.end() ? nullptr : &*found;
}

Ref<Item> Inventory::GetCurrentItem(Kind kind) const {
    return kind == Kind::Primary && current_ >= 0 ? slots_[static_cast<size_t>(current_)].item : nullptr;
}

Ref<Item> Inventory::GetItem(Ref<HeldItemType> itemType) const {
    auto slot = Find(itemType);
    return slot ? slot->item : nullptr;
}

int Inventory::GetItemCount(Ref<HeldItemType> itemType, bool loadedCount) const {
    auto slot = Find(itemType);
    return !slot ? 0 : loadedCount ? slot->loaded : slot->unloaded;
}

void Inventory::SetItemCount(Ref<HeldItemType> itemType, int loadedCount, int unloadedCount) {
    auto slot = Find(itemType);
    if (!slot) return;
    slot->loaded = loadedCount;
    slot->unloaded = unloadedCount;
    // Raised just for slots without an item, which is how ammunition is kept; a new count for a
    // weapon is stored silently.
    if (!slot->item) object()->events().raise("OnInventoryConsumableItemCountChange", {itemType->name(), loadedCount, unloadedCount});
}

void Inventory::GetAvailableItems(std::vector<Ref<HeldItemType>>& itemTypes) const {
    itemTypes.clear();
    for (auto& one : slots_)
        if (one.item && one.type && one.loaded > 0) itemTypes.push_back(one.type);
}

void Inventory::PickupItem(int itemID, int amount, bool equip, bool) {
    auto own = std::find_if(slots_.begin(), slots_.end(), [&](auto& one) { return one.type && one.type->m_ID == itemID; });
    auto kind = own == slots_.end() ? WeaponManager::Instance ? WeaponManager::Instance->WithId(itemID) : nullptr : own->type;
    if (!kind) return;
    // A kind that has no slot yet gets one without an item. The iterator is taken anew from
    // insert, because growing the vector makes the old one invalid.
    if (own == slots_.end()) own = slots_.insert(slots_.end(), Slot{kind, nullptr, 0, 0});
    constexpr int most = std::numeric_limits<int>::max();
    // The test subtracts first, since the plain sum could overflow. With 5 loaded and an amount of
    // 2147483645, most - 5 is 2147483642, which is less than the amount, so the count stops at
    // 2147483647.
    SetItemCount(kind, amount > most - own->loaded ? most : own->loaded + amount, own->unloaded);
    if (equip) EquipItem(kind);
}

// ---- What it holds ----

void Inventory::Hold(int index) {
    if (index == current_) return;
    if (auto before = GetCurrentItem(Kind::Primary)) {
        before->EndUse();
        before->object()->setActive(before->IsFist());
    }
    current_ = index;
    auto item = GetCurrentItem(Kind::Primary);
    if (item) item->object()->setActive(true);
    // Passes 0 just for a melee weapon other than fists; guns, bare hands and an empty hand pass
    // 1.
    if (auto status = object()->get<CharacterStatus>()) status->ShowBodyAcce(item && componentAs<MeleeWeapon>(item.get()) && !item->IsFist() ? 0 : 1);
    if (auto monitor = object()->get<AnimatorMonitor>()) monitor->DetermineStates();
    // Until EndSwitch runs, m_EquipIndex and m_UnequipIndex tell which slots are changing; then
    // both go back to -1.
    later("EndSwitch", 0.3f);
}

void Inventory::EndSwitch() { ResetEquipStatus(); }

void Inventory::EquipItem(Ref<HeldItemType> itemType) {
    auto slot = Find(itemType);
    if (!slot || !slot->item || slot->loaded <= 0) return;
    m_EquipIndex = static_cast<int>(slot - slots_.data());
    IsSwitchEquipCnt++;
    Hold(m_EquipIndex);
}

static int fistsIn(const std::vector<Inventory::Slot>& slots) {
    auto found = std::find_if(slots.begin(), slots.end(), [](auto& one) { return one.item && one.item->IsFist(); });
    return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}

void Inventory::UnequipCurrentItem() {
    int fists = fistsIn(slots_);
    if (current_ < 0 || current_ == fists) return;     // bare hands stay
    m_UnequipIndex = current_;
    IsSwitchUnEquipCnt++;
    // A body without fists gets -1 here, which leaves the hand empty.
    Hold(fists);
}

void Inventory::UnequipCurrentItem(bool) {
    auto item = GetCurrentItem(Kind::Primary);
    if (item && !item->IsFist()) UnequipCurrentItem();
}

void Inventory::SwitchItem(bool, bool next) {
    int count = static_cast<int>(slots_.size());
    for (int i = 1; i <= count; i++) {
        // Walks round the slots in a ring; adding count - i steps back without a negative number.
        // With 4 slots and slot 1 in hand, going back tries (1 + 3) % 4 = 0, then 3, then 2, and
        // at last 1 itself, where Hold does nothing.
        int index = ((current_ < 0 ? 0 : current_) + (next ? i : count - i)) % count;
        auto& slot = slots_[static_cast<size_t>(index)];
        if (slot.item && slot.loaded > 0 && slot.item->object()) return Hold(index);
    }
}

// ---- Abilities that need free hands ----

void Inventory::RestartEvent() {
    object()->events().listen("OnAbilityToggleEquippedItem", this, "ToggleEquippedItem");
    ResetEquipStatus();
}

void Inventory::DeleteEvent() { object()->events().ignore("OnAbilityToggleEquippedItem", this, "ToggleEquippedItem"); }

// The first call remembers the index and empties the hand, the second brings the item back. If the
// hand was empty at first, putAway_ stays -1 and the next call counts as a first one again.
void Inventory::ToggleEquippedItem() {
    if (putAway_ >= 0) return Hold(std::exchange(putAway_, -1));
    putAway_ = current_;
    Hold(-1);
    object()->events().raise("OnAnimatorItemUnequipped");
}
