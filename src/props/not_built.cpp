// What this folder promises and nobody has written yet. Whoever builds a side moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"

// PropsSharing is one of the bases of the canvas, so its functions, too, go by the name
// CanvasCharaEditManager. A function written elsewhere has to lose its line here at the same time,
// since two definitions do not link.
void PropsSharing::ItemPropsUploadStart() { notBuilt("CanvasCharaEditManager::ItemPropsUploadStart"); }
void PropsSharing::SharePropsGetList(int) { notBuilt("CanvasCharaEditManager::SharePropsGetList"); }
void PropsSharing::ItemPropsDLCheck(int64_t, int) { notBuilt("CanvasCharaEditManager::ItemPropsDLCheck"); }
// Takes the same 64-bit number first as ItemPropsDLCheck, followed by two texts. The compiler
// cannot notice if those two are swapped, so their order has to be taken from the declaration.
void PropsSharing::ItemPropsDownloadStart(int64_t, const std::string&, const std::string&) { notBuilt("CanvasCharaEditManager::ItemPropsDownloadStart"); }
void PropsSharing::SharePropsLike() { notBuilt("CanvasCharaEditManager::SharePropsLike"); }
void PropsSharing::SharePropsDeleteMyProps() { notBuilt("CanvasCharaEditManager::SharePropsDeleteMyProps"); }
void PropsSharing::SharePropsLockReset() { notBuilt("CanvasCharaEditManager::SharePropsLockReset"); }
void PropsSharing::RefreshSharePropsUIs() { notBuilt("CanvasCharaEditManager::RefreshSharePropsUIs"); }
void PropsSharing::AddToBookmark() { notBuilt("CanvasCharaEditManager::AddToBookmark"); }
// This and RefreshBookmarkList hand over different names, so a report tells which of the two was
// called.
void PropsSharing::RefreshBookmarkListInvoke() { notBuilt("CanvasCharaEditManager::RefreshBookmarkListInvoke"); }
void PropsSharing::RefreshBookmarkList() { notBuilt("CanvasCharaEditManager::RefreshBookmarkList"); }
void PropsSharing::SharePropsDeleteBookmark() { notBuilt("CanvasCharaEditManager::SharePropsDeleteBookmark"); }
void PropsSharing::SharePropsListClear() { notBuilt("CanvasCharaEditManager::SharePropsListClear"); }
void PropsSharing::SharePropsListRefresh() { notBuilt("CanvasCharaEditManager::SharePropsListRefresh"); }
void PropsSharing::SharePropsListReload() { notBuilt("CanvasCharaEditManager::SharePropsListReload"); }
void PropsSharing::RefreshSharePropsListLeftRightButton(int, int) { notBuilt("CanvasCharaEditManager::RefreshSharePropsListLeftRightButton"); }
void PropsSharing::SharePropsShowPosition(bool) { notBuilt("CanvasCharaEditManager::SharePropsShowPosition"); }
// The only function here that does not call notBuilt: a call returns at once without a report,
// whatever the bool says.
void PropsSharing::LayoutStands(bool) {}
