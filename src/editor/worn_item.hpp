#pragma once
#include "platform/ref.hpp"
#include "things/item_parent_type.hpp"

#include <vector>

class CanvasCharaEditManager;
class ItemEquipPosemode;
class Object;
struct MadeItem;

/// A thing on somebody: in a hand, on the head, around the body, or on the table before them.
struct WornItem {
    static Ref<Object>            placeOn(const Ref<Object>& chara, ItemParentType where);  ///< none if they lack it, or sit at no table
    static Ref<ItemEquipPosemode> on(const Ref<Object>& chara, ItemParentType where);
    static void        takeOff(Object& place, const Ref<Object>& chara, ItemParentType where);
    static Ref<Object> make(const MadeItem& item, const Ref<Object>& chara, ItemParentType where, Object& place);
    static void        hold(CanvasCharaEditManager& editor, Object& thing, const MadeItem& item, const Object& chara, ItemParentType where);    ///< as one does

    /// Everybody gets up from these things, off them and out of them.
    static void release(const std::vector<Ref<Object>>& things);
};
