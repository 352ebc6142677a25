#pragma once
#include "editor/edit_side.hpp"
#include "platform/ref.hpp"
#include "things/item_parent_type.hpp"

#include <vector>

class InfiniteScroll;
class Object;
struct ItemSelectList;

/// What is edited: things that stand in the town, or what `EditChara` has in a hand, on the head, on the table … And which
/// things are offered for that.
class PropsCatalogue : public EditSide<PropsCatalogue> {
public:
    ItemParentType itemParentType = ItemParentType::Props;     ///< changed only by `ChangeItemParent`
    PropsType      itemPropsType = PropsType::All;
    Ref<InfiniteScroll> eScroll;                       ///< the things on offer, as tiles
    Ref<Object>         Groups;                        ///< the chips that choose, called like places and groups

    void ChangeItemParent(ItemParentType target);
    void ChangeGroup(PropsType group);                 ///< of things that stand in the town
    void ShowChip();                                   ///< the chosen one, wherever in their row it is

private:
    void Reload();
    std::vector<const ItemSelectList*> tiles_;
};
