#pragma once
#include "platform/component.hpp"

#include <vector>

class HeldItemType;
class Inventory;

struct ItemAmount {
    Ref<HeldItemType> m_ItemType;
    int               m_Amount = 0;
};

/// Gives weapons or ammunition to who touches it.
class ItemPickup : public Component {
public:
    std::vector<ItemAmount> m_ItemList;

    void SetAmount(int amount);
    bool PickUpItems(Ref<Inventory> inventory);        ///< false if there was nothing to take
    bool Shoots() const { return m_ItemList.size() > 1; }      ///< such a toy lies there with its rounds

    void onStart() override;
    void onTriggerEnter(const Contact& visitor) override;
};
