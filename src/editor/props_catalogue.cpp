#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "editor/made_item.hpp"
#include "editor/props_item_select_list.hpp"
#include "looks/markers.hpp"
#include "looks/unlock_markers.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "things/thing_picture.hpp"
#include "ui/button_setting.hpp"

#include <map>

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("PanelItemSelect", &CanvasCharaEditManager::PanelItemSelect);
    it.field("PanelPropType", &CanvasCharaEditManager::PanelPropType);
    it.field("PanelItemHideOnStart", &CanvasCharaEditManager::PanelItemHideOnStart);
    it.field("PanelItemProps", &CanvasCharaEditManager::PanelItemProps);
    it.field("PanelItemNPC", &CanvasCharaEditManager::PanelItemNPC);
    it.field("eScroll", &CanvasCharaEditManager::eScroll);
    return true;
}();

void PropsCatalogue::ChangeItemParent(ItemParentType target) {
    bool props = target == ItemParentType::Props;
    itemParentType = itemParentTypeBU = target;
    ReloadAll(PropsType::All);
    show(PanelItemSelect, true);
    if (!std::exchange(ItemPanelsShownOnce, true))
        for (auto& panel : PanelItemHideOnStart) show(panel, true);
    RefreshPropItemsButtons();
    editor().PropsPanelVisible(props);
    if (!props) show(editor().ButtonPutCopy, false);
    else if (!editor().PropsCopyBuffer.empty() && editor().PropsCopyBuffer[0]) show(editor().ButtonPutCopy, true);
    editor().RefreshPropsTransformPanel();
    SelectBoneForTarget();
    if (!props) editor().RefreshPanelColor({});
}

void PropsCatalogue::RefreshPropItemsButtons() {
    if (PanelItemSelect)
        for (auto& marker : PanelItemSelect->allInChildren<ItemParentTypeScript>(true))
            show(marker->object(), marker->itemParentType == itemParentType && marker->propsType != PropsType::Hide);
    show(PanelPropType, itemParentType == ItemParentType::Props);
    if (itemParentType == ItemParentType::Props) ReloadAll(itemPropsType);
}

void PropsCatalogue::SelectBoneForTarget() {
    static const std::map<ItemParentType, Bone> bones{{ItemParentType::Head, Bone::Head}, {ItemParentType::WristL, Bone::LeftHand},
                                                      {ItemParentType::WristR, Bone::RightHand}, {ItemParentType::UpperBody, Bone::Spine}};
    if (auto bone = bones.find(itemParentType); bone != bones.end()) SelectedBone = bone->second;
}

// ---- The tiles ----

static Colour tintOf(PropsType group) {
    switch (group) {
    case PropsType::Funiture: return {1, .85f, .75f, 1};
    case PropsType::Cooking: case PropsType::Food: return {.95f, .95f, .6f, 1};
    case PropsType::Effect: case PropsType::Enemy: return {1, .75f, .75f, 1};
    case PropsType::PrimitiveObj: return {.8f, 1, 1, 1};
    case PropsType::Garden: return {.75f, 1, .75f, 1};
    case PropsType::Building: case PropsType::PartsOfHouse: return {.8f, .8f, 1, 1};
    default: return {1, 1, 1, 1};
    }
}

static void fill(Object& tile, const ItemSelectList& row) {
    tile.get<ButtonSetting>()->num = row.Num;
    if (auto words = tile.find("Text")) words->get<Text>()->text = Localize::Find(row.LocalizeDataType, row.Name);
    if (auto plate = tile.find("Plate")) {
        plate->get<Image>()->colour = tintOf(row.mPropsType);
        if (auto picture = plate->inChildren<ThingPicture>(true)) picture->kind = MadeItem::of(row.Num)->kind;
    }
    if (auto lock = tile.inChildren<VisibleObjUnlock>(true)) {
        lock->unlockType = row.unlockType;
        lock->num = row.unlockNum;
        if (row.unlockType == UnlockType::None) lock->object()->setActive(false);
        else lock->Check();
    }
}

void PropsCatalogue::ReloadAll(PropsType group) {
    if (!eScroll || !PropsItemSelectList::Instance) return;
    tiles_ = PropsItemSelectList::Instance->Offered(itemParentType, group);
    eScroll->Count = [this] { return static_cast<int>(tiles_.size()); };
    eScroll->Fill = [this](int index, Object& tile) { fill(tile, *tiles_[static_cast<size_t>(index)]); };
    eScroll->ScrollTo(0);
}
