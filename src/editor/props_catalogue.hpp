#pragma once
#include "editor/edit_side.hpp"
#include "platform/animation.hpp"
#include "platform/ref.hpp"
#include "things/item_parent_type.hpp"

#include <vector>

class InfiniteScroll;
class Object;
struct ItemSelectList;

/// Where the next thing goes, and which things are offered for it.
class PropsCatalogue : public EditSide<PropsCatalogue> {
public:
    ItemParentType itemParentType = ItemParentType::None;
    ItemParentType itemParentTypeBU = ItemParentType::None;    ///< comes back with the page of things
    PropsType      itemPropsType = PropsType::All;
    Bone           SelectedBone = Bone::RightHand;     ///< of `itemParentType`

    bool ItemPanelsShownOnce = false;
    Ref<Object> PanelItemSelect, PanelPropType;
    std::vector<Ref<Object>> PanelItemHideOnStart, PanelItemProps, PanelItemNPC;
    Ref<InfiniteScroll> eScroll;                       ///< the things on offer, as tiles

    void ChangeItemParent(ItemParentType target);
    void RefreshPropItemsButtons();
    void SelectBoneForTarget();

private:
    void ReloadAll(PropsType group);
    std::vector<const ItemSelectList*> tiles_;
};
