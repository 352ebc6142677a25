#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

class ItemSub;

enum class CafeKind { None, Sushiya, Takoyakiya, Cafe, Shiro, WagyuRestaurant, Unagiya, Lhotel, YuenchiCastle };

/// A table at which one orders.
class CafeOrder : public Component {
public:
    List<Ref<ItemSub>> itemsub;
    Ref<Object>        ShopCharacter;
    CafeKind           ctype = CafeKind::None;

    void OrderStart();
    void ShoppingCanvasShow();
};
