#pragma once
#include "inventory/item_pickup.hpp"
#include "platform/component.hpp"

#include <vector>

class HeldItemType;
class Item;

/// What a body can take into its hands: weapons, fists, tools, and what they shoot.
class Inventory : public Component {
public:
    enum class Kind { Primary, Consumable, Secondary, DualWield };
    struct Slot {
        Ref<HeldItemType> type;
        Ref<Item>         item;                        ///< none for ammunition
        int               loaded = 0, unloaded = 0;
    };

    int  IsSwitchEquipCnt = 0, IsSwitchUnEquipCnt = 0;
    std::vector<ItemAmount>        m_DefaultLoadout;
    bool m_UnlimitedAmmo = false;
    int  m_EquipIndex = -1, m_UnequipIndex = -1;       ///< what is being drawn or put away

    Ref<Item> GetCurrentItem(Kind kind) const;
    Ref<Item> GetItem(Ref<HeldItemType> itemType) const;
    int  GetItemCount(Ref<HeldItemType> itemType, bool loadedCount = true) const;
    void SetItemCount(Ref<HeldItemType> itemType, int loadedCount, int unloadedCount);
    void GetAvailableItems(std::vector<Ref<HeldItemType>>& itemTypes) const;
    void PickupItem(int itemID, int amount, bool equip, bool immediateActivation);
    void SwitchItem(bool primaryItem, bool next);
    void EquipItem(Ref<HeldItemType> itemType);
    void UnequipCurrentItem();
    void UnequipCurrentItem(bool Fistbl);              ///< fists stay
    void ResetEquipStatus() { m_EquipIndex = m_UnequipIndex = -1; }
    void RestartEvent();
    void DeleteEvent();

    void onWake() override;
    void onStart() override;

private:
    const Slot* Find(const Ref<HeldItemType>& type) const;
    Slot*       Find(const Ref<HeldItemType>& type) { return const_cast<Slot*>(std::as_const(*this).Find(type)); }
    void        Hold(int index);
    void        ToggleEquippedItem();
    void        EndSwitch();
    friend struct InventoryRegistration;

    std::vector<Slot> slots_;
    int current_ = -1, putAway_ = -1;                  ///< indices; what an ability made it put away comes back
};
