// What this folder promises and nobody has written yet. Whoever builds a side moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("PropsParent", &CanvasCharaEditManager::PropsParent);
    it.field("PropslistObjs", &CanvasCharaEditManager::PropslistObjs);
    it.field("PropsTitles", &CanvasCharaEditManager::PropsTitles);
    it.field("SaveSlotNum", &CanvasCharaEditManager::SaveSlotNum);
    it.field("NowPropsTitleText", &CanvasCharaEditManager::NowPropsTitleText);
    return true;
}();

void PropsCatalogue::ChangeItemParent(ItemParentType) { notBuilt("CanvasCharaEditManager::ChangeItemParent"); }
void PropsCatalogue::RefreshPropItemsButtons() { notBuilt("CanvasCharaEditManager::RefreshPropItemsButtons"); }
void PropsCatalogue::SelectBoneForTarget() { notBuilt("CanvasCharaEditManager::SelectBoneForTarget"); }

void PropsCopies::DuplicatePropsItem() { notBuilt("CanvasCharaEditManager::DuplicatePropsItem"); }
void PropsCopies::PutPropsCopy() { notBuilt("CanvasCharaEditManager::PutPropsCopy"); }
void PropsCopies::SetSameItemPosemode(bool) { notBuilt("CanvasCharaEditManager::SetSameItemPosemode"); }
void PropsCopies::SetSameItemPosemodeInvokeStart() { notBuilt("CanvasCharaEditManager::SetSameItemPosemodeInvokeStart"); }
void PropsCopies::SetSameItemPosemodeInvoke() { notBuilt("CanvasCharaEditManager::SetSameItemPosemodeInvoke"); }
void PropsCopies::SameItemFriends(Ref<Object>, bool, float, const std::string&) { notBuilt("CanvasCharaEditManager::SameItemFriends"); }

void PropsDetails::SetItemPropsPhysics(bool, Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemPropsPhysics"); }
void PropsDetails::SetItemPropsCollision(bool, Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemPropsCollision"); }
void PropsDetails::SetItemPropsActionTriggerONOFF(bool, Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemPropsActionTriggerONOFF"); }
void PropsDetails::SetItemPropsHitCamera(bool, Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemPropsHitCamera"); }
void PropsDetails::SetItemCover(bool) { notBuilt("CanvasCharaEditManager::SetItemCover"); }
void PropsDetails::ChangeItemHeadAngle(bool) { notBuilt("CanvasCharaEditManager::ChangeItemHeadAngle"); }
void PropsDetails::SetItemHeadAngle(float) { notBuilt("CanvasCharaEditManager::SetItemHeadAngle"); }
Vec3 PropsDetails::GetItemHeadAngle() { return notBuilt("CanvasCharaEditManager::GetItemHeadAngle"); }
void PropsDetails::ChangeDeformationAmount(bool) { notBuilt("CanvasCharaEditManager::ChangeDeformationAmount"); }
void PropsDetails::ChangeRotateSpeedItem(bool) { notBuilt("CanvasCharaEditManager::ChangeRotateSpeedItem"); }
void PropsDetails::RefreshItemRotateSpeedNum() { notBuilt("CanvasCharaEditManager::RefreshItemRotateSpeedNum"); }
bool PropsDetails::IsDeformableKind(int) { return notBuilt("CanvasCharaEditManager::IsDeformableKind"); }
void PropsDetails::RefreshPropsDetailPanels() { notBuilt("CanvasCharaEditManager::RefreshPropsDetailPanels"); }
void PropsDetails::RefreshPanelTextInput() { notBuilt("CanvasCharaEditManager::RefreshPanelTextInput"); }
void PropsDetails::RefreshPanelWind() { notBuilt("CanvasCharaEditManager::RefreshPanelWind"); }
void PropsDetails::RefreshPanelMaterial() { notBuilt("CanvasCharaEditManager::RefreshPanelMaterial"); }
void PropsDetails::RefreshPanelAccessory(Ref<ItemEquipPosemode>) { notBuilt("CanvasCharaEditManager::RefreshPanelAccessory"); }
void PropsDetails::RefreshPanelSpeed(Ref<ItemEquipPosemode>) { notBuilt("CanvasCharaEditManager::RefreshPanelSpeed"); }
void PropsDetails::RefreshPanelDeformation(Ref<ItemEquipPosemode>) { notBuilt("CanvasCharaEditManager::RefreshPanelDeformation"); }

std::string PropsLayouts::GetItemPropsSaveFileName() const { return notBuilt("CanvasCharaEditManager::GetItemPropsSaveFileName"); }
void PropsLayouts::ItemPropsSaveLoad(bool, bool) { notBuilt("CanvasCharaEditManager::ItemPropsSaveLoad"); }
bool PropsLayouts::CheckHasPropsSaveData(bool, bool) { return notBuilt("CanvasCharaEditManager::CheckHasPropsSaveData"); }
void PropsLayouts::Rename(const std::string&, const std::string&) { notBuilt("CanvasCharaEditManager::Rename"); }
void PropsLayouts::ItemPropsSaveSlotChange(bool, bool) { notBuilt("CanvasCharaEditManager::ItemPropsSaveSlotChange"); }
void PropsLayouts::ClearPropsSelectionList() { notBuilt("CanvasCharaEditManager::ClearPropsSelectionList"); }

void PropsMaterials::SetItemColor(Colour) { notBuilt("CanvasCharaEditManager::SetItemColor"); }
void PropsMaterials::SetItemColor(Ref<Object>, Colour, bool, bool) { notBuilt("CanvasCharaEditManager::SetItemColor"); }
bool PropsMaterials::HasChangedItemColor(Ref<Object>) { return notBuilt("CanvasCharaEditManager::HasChangedItemColor"); }
Colour PropsMaterials::GetItemColor(Ref<Object>) { return notBuilt("CanvasCharaEditManager::GetItemColor"); }
void PropsMaterials::ChangeMaterialUV(Ref<Object>, float, float, bool) { notBuilt("CanvasCharaEditManager::ChangeMaterialUV"); }
void PropsMaterials::ChangeMaterialUVoffset(Ref<Object>, float, float, bool) { notBuilt("CanvasCharaEditManager::ChangeMaterialUVoffset"); }
void PropsMaterials::ChangeMaterial(int) { notBuilt("CanvasCharaEditManager::ChangeMaterial"); }
void PropsMaterials::ChangeMaterial(Ref<Object>, int) { notBuilt("CanvasCharaEditManager::ChangeMaterial"); }

void PropsMoving::SetItemPosAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetItemPosAdd"); }
void PropsMoving::SetItemRotateAdd(float, float, float) { notBuilt("CanvasCharaEditManager::SetItemRotateAdd"); }
void PropsMoving::SetItemMirror(Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemMirror"); }
void PropsMoving::SetItemScaleXYZ(int, bool, bool, Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemScaleXYZ"); }
void PropsMoving::EffectScaleSet(Ref<ItemEquipPosemode>, bool, float, float, float) { notBuilt("CanvasCharaEditManager::EffectScaleSet"); }
void PropsMoving::SetItemSameScale(Ref<Object>) { notBuilt("CanvasCharaEditManager::SetItemSameScale"); }
void PropsMoving::SetParentPropsParent(Ref<Object>) { notBuilt("CanvasCharaEditManager::SetParentPropsParent"); }
void PropsMoving::PropsParentTrmSetPlayerPos() { notBuilt("CanvasCharaEditManager::PropsParentTrmSetPlayerPos"); }
void PropsMoving::PropsParentTrmReset() { notBuilt("CanvasCharaEditManager::PropsParentTrmReset"); }
void PropsMoving::MultiParentPositionToCharacterFront() { notBuilt("CanvasCharaEditManager::MultiParentPositionToCharacterFront"); }

void PropsPlacing::SetItemObj(int, int) { notBuilt("CanvasCharaEditManager::SetItemObj"); }
void PropsPlacing::SetItemObj(Ref<Object>, int, bool, int) { notBuilt("CanvasCharaEditManager::SetItemObj"); }
void PropsPlacing::PropsListAdd(Ref<Object>) { notBuilt("CanvasCharaEditManager::PropsListAdd"); }
void PropsPlacing::RefreshPropsList() { notBuilt("CanvasCharaEditManager::RefreshPropsList"); }
Ref<ItemEquipPosemode> PropsPlacing::GetItemEquip(Ref<Object>) { return notBuilt("CanvasCharaEditManager::GetItemEquip"); }
void PropsPlacing::ChangeItemPropsObjType(int, int) { notBuilt("CanvasCharaEditManager::ChangeItemPropsObjType"); }
void PropsPlacing::DestroyItemProps(bool, bool) { notBuilt("CanvasCharaEditManager::DestroyItemProps"); }

void PropsSelection::SetSelectedProps(int, bool, bool) { notBuilt("CanvasCharaEditManager::SetSelectedProps"); }
void PropsSelection::ResetMultiSelectProps(bool, bool) { notBuilt("CanvasCharaEditManager::ResetMultiSelectProps"); }
void PropsSelection::MultiSelectPropsToggleONOFF(bool) { notBuilt("CanvasCharaEditManager::MultiSelectPropsToggleONOFF"); }
void PropsSelection::MultiParentTrmSetPos() { notBuilt("CanvasCharaEditManager::MultiParentTrmSetPos"); }
void PropsSelection::PropsPanelVisible(bool) { notBuilt("CanvasCharaEditManager::PropsPanelVisible"); }
void PropsSelection::RefreshPropsTransformPanel() { notBuilt("CanvasCharaEditManager::RefreshPropsTransformPanel"); }
void PropsSelection::RefreshPanelColor(Ref<ItemEquipPosemode>) { notBuilt("CanvasCharaEditManager::RefreshPanelColor"); }
void PropsSelection::ResetPropsPhysicsToggle() { notBuilt("CanvasCharaEditManager::ResetPropsPhysicsToggle"); }
void PropsSelection::RefreshColliderPanel(Ref<Body>, bool) { notBuilt("CanvasCharaEditManager::RefreshColliderPanel"); }
void PropsSelection::AutoSelectProps() { notBuilt("CanvasCharaEditManager::AutoSelectProps"); }
int PropsSelection::SearchPropsByInstanceID(uint32_t) const { return notBuilt("CanvasCharaEditManager::SearchPropsByInstanceID"); }
void PropsSelection::SelectPropsByInstanceID(uint32_t) { notBuilt("CanvasCharaEditManager::SelectPropsByInstanceID"); }
Ref<Object> PropsSelection::GetPropsParent() const { return notBuilt("CanvasCharaEditManager::GetPropsParent"); }

void PropsSharing::ItemPropsUploadStart() { notBuilt("CanvasCharaEditManager::ItemPropsUploadStart"); }
void PropsSharing::SharePropsGetList(int) { notBuilt("CanvasCharaEditManager::SharePropsGetList"); }
void PropsSharing::ItemPropsDLCheck(int64_t, int) { notBuilt("CanvasCharaEditManager::ItemPropsDLCheck"); }
void PropsSharing::ItemPropsDownloadStart(int64_t, const std::string&, const std::string&) { notBuilt("CanvasCharaEditManager::ItemPropsDownloadStart"); }
void PropsSharing::SharePropsLike() { notBuilt("CanvasCharaEditManager::SharePropsLike"); }
void PropsSharing::SharePropsDeleteMyProps() { notBuilt("CanvasCharaEditManager::SharePropsDeleteMyProps"); }
void PropsSharing::SharePropsLockReset() { notBuilt("CanvasCharaEditManager::SharePropsLockReset"); }
bool PropsSharing::ShowNowConnecting(bool) { return notBuilt("CanvasCharaEditManager::ShowNowConnecting"); }
void PropsSharing::RefreshSharePropsUIs() { notBuilt("CanvasCharaEditManager::RefreshSharePropsUIs"); }
void PropsSharing::AddToBookmark() { notBuilt("CanvasCharaEditManager::AddToBookmark"); }
void PropsSharing::RefreshBookmarkListInvoke() { notBuilt("CanvasCharaEditManager::RefreshBookmarkListInvoke"); }
void PropsSharing::RefreshBookmarkList() { notBuilt("CanvasCharaEditManager::RefreshBookmarkList"); }
void PropsSharing::SharePropsDeleteBookmark() { notBuilt("CanvasCharaEditManager::SharePropsDeleteBookmark"); }
void PropsSharing::SharePropsListClear() { notBuilt("CanvasCharaEditManager::SharePropsListClear"); }
void PropsSharing::SharePropsListRefresh() { notBuilt("CanvasCharaEditManager::SharePropsListRefresh"); }
void PropsSharing::SharePropsListReload() { notBuilt("CanvasCharaEditManager::SharePropsListReload"); }
void PropsSharing::RefreshSharePropsListLeftRightButton(int, int) { notBuilt("CanvasCharaEditManager::RefreshSharePropsListLeftRightButton"); }
void PropsSharing::SharePropsShowPosition(bool) { notBuilt("CanvasCharaEditManager::SharePropsShowPosition"); }
