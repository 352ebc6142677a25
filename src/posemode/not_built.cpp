// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "posemode/canvas_pos_scale.hpp"

static const Register<CanvasCharaEditManager> canvasCharaEditManagerType("CanvasCharaEditManager", [](Fields<CanvasCharaEditManager>& it) {
    it.field("EditChara", &CanvasCharaEditManager::EditChara); it.field("NowPlayer", &CanvasCharaEditManager::NowPlayer);
    it.field("LipSync", &CanvasCharaEditManager::LipSync); it.field("PropsParent", &CanvasCharaEditManager::PropsParent);
    it.field("PropslistObjs", &CanvasCharaEditManager::PropslistObjs); it.field("PropsTitles", &CanvasCharaEditManager::PropsTitles);
    it.field("SaveSlotNum", &CanvasCharaEditManager::SaveSlotNum);
    it.field("NowPropsTitleText", &CanvasCharaEditManager::NowPropsTitleText);
});
static const Register<CanvasPosScale> canvasPosScaleType("CanvasPosScale");

void CanvasCharaEditManager::InitializeEditChara() { notBuilt("CanvasCharaEditManager::InitializeEditChara"); }
void CanvasCharaEditManager::Show(bool) { notBuilt("CanvasCharaEditManager::Show"); }
void CanvasCharaEditManager::IgnoreCollision(bool) { notBuilt("CanvasCharaEditManager::IgnoreCollision"); }
void CanvasCharaEditManager::ClothUVOffsetSet(Ref<Object>, bool) { notBuilt("CanvasCharaEditManager::ClothUVOffsetSet"); }
void CanvasCharaEditManager::SelectPropsByInstanceID(uint32_t) { notBuilt("CanvasCharaEditManager::SelectPropsByInstanceID"); }
void CanvasCharaEditManager::SetParentPropsParent(Ref<Object>) { notBuilt("CanvasCharaEditManager::SetParentPropsParent"); }
void CanvasCharaEditManager::DestroyItemProps(bool, bool, bool) { notBuilt("CanvasCharaEditManager::DestroyItemProps"); }
void CanvasCharaEditManager::ItemPropsSaveLoad(bool, bool) { notBuilt("CanvasCharaEditManager::ItemPropsSaveLoad"); }
void CanvasCharaEditManager::ItemPropsDownloadStart(int64_t, const std::string&, const std::string&) { notBuilt("CanvasCharaEditManager::ItemPropsDownloadStart"); }
void CanvasCharaEditManager::SharePropsDeleteMyProps() { notBuilt("CanvasCharaEditManager::SharePropsDeleteMyProps"); }
void CanvasCharaEditManager::SharePropsDeleteBookmark() { notBuilt("CanvasCharaEditManager::SharePropsDeleteBookmark"); }

void CanvasPosScale::SetTransformPos(float, int) { notBuilt("CanvasPosScale::SetTransformPos"); }
void CanvasPosScale::SetTransformRotate(float, int) { notBuilt("CanvasPosScale::SetTransformRotate"); }
void CanvasPosScale::SetTransformScale(float, int) { notBuilt("CanvasPosScale::SetTransformScale"); }
