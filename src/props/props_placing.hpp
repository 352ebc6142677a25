#pragma once
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "posemode/edit_side.hpp"

class ItemEquipPosemode;
class Object;

/// Makes things, in hands, on tables and in the town, and takes them away.
class PropsPlacing : public EditSide<PropsPlacing> {
public:
    static constexpr int MaxProps = 319;               ///< whoever has more gets no other

    List<Ref<Object>> PropslistObjs;                   ///< placed, the oldest first
    Ref<Object>       PropsParent;                     ///< over those that may be edited
    Ref<Object>       SharePropsParent;                ///< over a set that may not
    int               SelectItemNum = 0;               ///< last chosen

    void SetItemObj(int itemNum, int parentSel);
    void SetItemObj(Ref<Object> chara, int itemNum, bool rememberSelection, int parentSel);
    void PropsListAdd(Ref<Object> prop);
    void RefreshPropsList();
    Ref<ItemEquipPosemode> GetItemEquip(Ref<Object> of);       ///< what is edited now
    void ChangeItemPropsObjType(int step, int propIndex);
    void DestroyItemProps(bool all, bool keepSharedPanels);
};
