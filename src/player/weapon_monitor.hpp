#pragma once
#include "platform/component.hpp"

class Inventory;
class Item;
class Text;
class ThingPicture;

/// What the player has in hand, as a picture, and how often it can still shoot. Bare hands show nothing.
class WeaponMonitor : public Component {
public:
    Ref<Object>       m_Plate;
    Ref<ThingPicture> m_Picture;
    Ref<Text>         m_Count;

    void ShowCount();

    void onStep() override;

private:
    void AttachInventory(Ref<Inventory> inventory);
    void ShowWeapon();

    Ref<Inventory> inventory_;
    Ref<Item>      item_;
};
