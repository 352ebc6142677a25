#pragma once
#include "inventory/item_type.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "things/desk_obj_type.hpp"

#include <string>
#include <vector>

struct Good;

/// A thing that someone can own: its name, price and what it does.
class ItemSub : public Component {
public:
    std::string Name;                                  ///< key of the word table; saved items find their template by it
    int         Amount = 0, Recovery = 0;
    ItemType    type = ItemType::None;
    int         value = 100;                           ///< the price, and how strongly it works
    Ref<Object> CoverObj;                              ///< a lid or wrapper
    bool        OnlyOne = false;
    DeskObjType objType = DeskObjType::None;           ///< what is seen in hand

    void RemoveCover();
    void RemoveNoneCover();                            ///< only the wrapper stays
    void ResetCover();
    void DeepCopy(Ref<ItemSub> other);                 ///< all but the cover
    void Describe(const Good& good);                   ///< the same from the table
};

/// The templates of all items in the scene.
class ItemManager : public Component {
public:
    static inline Ref<ItemManager> Instance;

    std::vector<Ref<ItemSub>> itemsubs;

    Ref<Object> GetObj(Ref<ItemSub> item) const;       ///< the template of that name, or none
    List<Ref<ItemSub>> Named(const std::vector<std::string>& objects) const;

    void onWake() override;                            ///< all goods are there from the start
};
