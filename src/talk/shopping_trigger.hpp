#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

class ItemSub;

/// A shop's counter: who stands at it may buy.
class ShoppingTrigger : public Component {
public:
    List<Ref<ItemSub>> itemsub;                        ///< what it sells, in the menu's order
    Ref<Object>        ShopCharacter;

    void ShoppingCanvasShow();
};

/// The menu of what a counter or table sells.
class ShoppingSentakuManager : public Component {
public:
    static inline Ref<ShoppingSentakuManager> Instance;

    List<Ref<ItemSub>> itemsub;

    void UpdateSentakusiCanvas(List<Ref<ItemSub>> items);
    void RestoreControls();

    void onWake() override { Instance = this; }
};

/// A part of a shop that can be broken; its clerks take that badly.
class ShopDestroyTrigger : public Component {};

/// Whether the player is inside a shop.
class ShopEnterTrigger : public Component {
public:
    bool Enter = false;
};
