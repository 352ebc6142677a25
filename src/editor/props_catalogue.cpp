/*
 * Keeps track of what is being edited, a place on the body or a group of things in the town, and
 * offers the things that suit it as tiles. A change of place or group ends in `ChangeItemParent`,
 * which stores the target, rebuilds the tiles through `Reload` and then refreshes the panels. The
 * tiles are filled on demand from a list of pointers, and the number left on a tile is what its
 * button later chooses by.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "editor/made_item.hpp"
#include "editor/props_item_select_list.hpp"
#include "looks/unlock_markers.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/scroll_view.hpp"
#include "things/thing_picture.hpp"
#include "ui/button_setting.hpp"

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("eScroll", &CanvasCharaEditManager::eScroll);
    it.field("Groups", &CanvasCharaEditManager::Groups);
    return true;
}();

void PropsCatalogue::ChangeItemParent(ItemParentType target) {
    auto& it = editor();
    // Compares with the old target, so it must stand before the assignment.
    if (target != ItemParentType::Props && itemParentType == ItemParentType::Props) it.ResetMultiSelectProps(false, false);    // the page is about somebody's hands now
    itemParentType = target;
    Reload();
    // Copies can only be put into the town, and only while the first original still exists.
    show(it.ButtonPutCopy, target == ItemParentType::Props && !it.PropsCopyBuffer.empty() && it.PropsCopyBuffer[0]);
    it.RefreshPropsDetailPanels();
}

void PropsCatalogue::ShowChip() {
    auto list = Groups ? Groups->inParents<ScrollView>() : Ref<ScrollView>();
    auto chips = Groups ? Groups->children() : std::vector<Ref<Object>>();
    // Every child of `Groups` needs a `Toggle`, as it is used untested.
    auto chosen = std::ranges::find_if(chips, [](auto& chip) { return chip->template get<Toggle>()->isOn(); });
    // Index over last index: the third of five chips gives 2 / 4 = .5. A single chip would divide
    // by zero.
    if (list && chosen != chips.end() && chips.size() > 1) list->scrollTo({static_cast<float>(chosen - chips.begin()) / static_cast<float>(chips.size() - 1), 0});
}

// The group is stored first because `Reload` reads it.
void PropsCatalogue::ChangeGroup(PropsType group) {
    itemPropsType = group;
    ChangeItemParent(ItemParentType::Props);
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
    // Type and number are set before `Check`, which takes no arguments. `chooseItem` reads the
    // same two.
    if (auto lock = tile.inChildren<VisibleObjUnlock>(true)) {
        lock->unlockType = row.unlockType;
        lock->num = row.unlockNum;
        if (row.unlockType == UnlockType::None) lock->object()->setActive(false);
        else lock->Check();
    }
}

void PropsCatalogue::Reload() {
    bool stands = itemParentType == ItemParentType::Props;
    // Set silently, or the chip would call `ChangeItemParent` again and come back here.
    if (auto chip = Groups ? Groups->find(stands ? enumName(itemPropsType) : enumName(itemParentType)) : Ref<Object>()) chip->get<Toggle>()->setSilently(true);
    if (!eScroll || !PropsItemSelectList::Instance) return;
    // Only pointers are kept, so the rows must outlive the tiles.
    tiles_ = PropsItemSelectList::Instance->Offered(itemParentType, stands ? itemPropsType : PropsType::All);
    eScroll->Count = [this] { return static_cast<int>(tiles_.size()); };
    eScroll->Fill = [this](int index, Object& tile) { fill(tile, *tiles_[static_cast<size_t>(index)]); };
    eScroll->ScrollTo(0);
}
