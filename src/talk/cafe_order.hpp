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
    List<Ref<ItemSub>> itemsub;                        ///< its card
    Ref<Object>        ShopCharacter;
    CafeKind           ctype = CafeKind::None;

    /// Whose guests sit there; none for a seat elsewhere.
    static Ref<CafeOrder> At(const Object& seat);

    void OrderStart();
    void ShoppingCanvasShow();

    const std::vector<std::string>& goods() const { return goods_; }
    void setGoods(const std::vector<std::string>& names);              ///< of the table of goods

    void onStart() override;

private:
    bool ordersSushi();

    std::vector<std::string> goods_;
};
