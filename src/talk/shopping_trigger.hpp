#pragma once
#include "combat/health.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>
#include <vector>

class CharacterStatus;
class ItemSub;
class SentakusiCommandManager;
class Text;

/// A shop's counter: who stands at it may buy from the clerk behind it.
class ShoppingTrigger : public Component {
public:
    List<Ref<ItemSub>> itemsub;                        ///< what it sells, in the menu's order
    Ref<Object>        ShopCharacter;

    void ShoppingCanvasShow();
    bool IsServed() const;                             ///< its clerk stands there and can sell

    const std::vector<std::string>& goods() const { return goods_; }
    void setGoods(const std::vector<std::string>& names);              ///< of the table of goods

    void onWake() override;
    void onStart() override;
    void onTriggerEnter(const Contact& visitor) override;
    void onTriggerStay(const Contact& visitor) override;
    void onTriggerLeave(const Contact& visitor) override;
    void onDestroy() override { ReleaseShopCounter(); }

private:
    bool invites(const Object& visitor) const;         ///< tables only whoever sits
    void ReleaseShopCounter();

    std::vector<std::string> goods_;
};

/// The menu of what a counter or table sells.
class ShoppingSentakuManager : public Component {
public:
    static inline Ref<ShoppingSentakuManager> Instance;

    List<Ref<ItemSub>> itemsub;                        ///< on offer now
    Ref<Text>          Purse;                          ///< how much the player has

    void UpdateSentakusiCanvas(List<Ref<ItemSub>> items);
    void RestoreControls();

    void onWake() override;
    void onStep() override;

private:
    bool buys(CharacterStatus& player, Ref<ItemSub> item);             ///< false if nothing was handed over
    bool serve(CharacterStatus& player, const ItemSub& dish);
    void thank();

    Ref<SentakusiCommandManager> menu;
};

/// A part of a shop that can be broken; its clerks take that badly.
class ShopDestroyTrigger : public Health {
public:
    List<Ref<Object>> Clerk;

    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) override;
};

/// Whether the player is inside a shop.
class ShopEnterTrigger : public Component {
public:
    bool Enter = false;

    void onTriggerEnter(const Contact& visitor) override;
    void onTriggerLeave(const Contact& visitor) override;
};
