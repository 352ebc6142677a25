#pragma once
#include "editor/edit_side.hpp"
#include "platform/list.hpp"
#include "platform/ref.hpp"
#include "things/item_parent_type.hpp"

#include <string>

class Object;

/// More of the same: copies of placed things, and what the edited person holds in friends' hands too.
class PropsCopies : public EditSide<PropsCopies> {
public:
    List<Ref<Object>> PropsCopyBuffer;                 ///< the originals
    Ref<Object>       ButtonPutCopy;
    bool              CopyPropsSamePosition = false;

    void AskToPick() const;                            ///< whoever wants to copy or bin nothing
    void DuplicatePropsItem();
    void PutPropsCopy();
    void SetSameItemPosemode(bool give);
    void SetSameItemPosemodeInvokeStart();
    void SetSameItemPosemodeInvoke();
    void SameItemFriends(Ref<Object> centre, bool give, float radius, const std::string& layer);

private:
    ItemParentType shared() const;
    ItemParentType given_ = ItemParentType::WristR;
};
