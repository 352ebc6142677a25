// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "ui/cameras.hpp"
#include "ui/canvas_ui_redraw_manager.hpp"
#include "ui/toggle_setting.hpp"

static const Register<CameraLookAtTargetFreeze> cameraLookAtTargetFreezeType("CameraLookAtTargetFreeze", [](Fields<CameraLookAtTargetFreeze>& it) {
    it.field("target", &CameraLookAtTargetFreeze::target); it.field("speed", &CameraLookAtTargetFreeze::speed);
    it.field("ZoomTarget", &CameraLookAtTargetFreeze::ZoomTarget); it.field("Zoom_offset", &CameraLookAtTargetFreeze::Zoom_offset);
});
static const Register<CameraRotate> cameraRotateType("CameraRotate", [](Fields<CameraRotate>& it) {
    it.field("targetObj", &CameraRotate::targetObj); it.field("pivot", &CameraRotate::pivot);
    it.field("Zrotate", &CameraRotate::Zrotate);
});
static const Register<CanvasUIRedrawManager> canvasUIRedrawManagerType("CanvasUIRedrawManager");
static const Register<ToggleSetting> toggleSettingType("ToggleSetting", [](Fields<ToggleSetting>& it) {
    it.field("num", &ToggleSetting::num);
});
static const Register<ButtonONOFF> buttonONOFFType("ButtonONOFF");

void CanvasUIRedrawManager::RedrawUILocalize() { notBuilt("CanvasUIRedrawManager::RedrawUILocalize"); }


