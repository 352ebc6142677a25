#pragma once
#include "editor/edit_side.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "things/item_parent_type.hpp"

#include <vector>

class InfiniteScroll;
class ItemEquipPosemode;
class Object;
class ScrollView;
struct MadeItem;

/// Makes things, in hands, on tables and in the town, and takes them away.
class PropsPlacing : public EditSide<PropsPlacing> {
public:
    static constexpr int MaxProps = 319;               ///< whoever has more gets no other

    List<Ref<Object>> PropslistObjs;                   ///< placed, the oldest first
    Ref<Object>       PropsParent;                     ///< over those that may be edited
    Ref<Object>       SharePropsParent;                ///< over a set that may not
    int               SelectItemNum = 0;               ///< last chosen
    Ref<InfiniteScroll> iScroll;                       ///< the list of what is placed

    void SetItemObj(int itemNum, int parentSel);
    void SetItemObj(Ref<Object> chara, int itemNum, bool rememberSelection, int parentSel);
    /// A thing of the town, whatever is chosen to be edited: none if there is no such item or no room.
    Ref<Object> MakeProp(int itemNum, bool shared);
    void Equip(Ref<Object> chara, int itemNum, ItemParentType where);     ///< 0 takes it away
    void PropsListAdd(Ref<Object> prop);
    void RefreshPropsList();
    Ref<ItemEquipPosemode> GetItemEquip(Ref<Object> of);       ///< what is edited now
    void ChangeItemPropsObjType(int step, int propIndex);
    void DestroyItemProps(bool all, bool keepSharedPanels);
    /// As they stand to each other, where there is room before the player.
    void PutBefore(const Object& player, std::span<const Ref<Object>> group) const;
    /// Lets go of all who sit, lie or ride on them.
    static void ReleasePeople(const std::vector<Ref<Object>>& props);

    /// People find new ways round a thing: say it before and after it moves. Many changes are one rebuilding.
    void WaysChange(const Object& around);
    void RebuildWays();

private:
    void RemoveProp(int index);
    Bounds changed_;
};
