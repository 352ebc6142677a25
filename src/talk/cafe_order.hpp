#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>
#include <vector>

class ItemSub;

enum class CafeKind { None, Sushiya, Takoyakiya, Cafe, Shiro, WagyuRestaurant, Unagiya, Lhotel, YuenchiCastle };

/// Tables at which one orders.
class CafeOrder : public Component {
public:
    std::vector<std::string> Goods;                    ///< its card: names from the table of goods
    List<Ref<ItemSub>> itemsub;
    Ref<Object>        ShopCharacter;
    CafeKind           ctype = CafeKind::None;

    /// Whose guests sit there; none for a seat elsewhere.
    static Ref<CafeOrder> At(const Object& seat);

    void OrderStart();
    void ShoppingCanvasShow();

    void onStart() override;

private:
    bool ordersSushi();
};
