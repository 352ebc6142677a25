// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "ui/canvas_ui_redraw_manager.hpp"
#include "ui/toggle_setting.hpp"

static const Register<CanvasUIRedrawManager> canvasUIRedrawManagerType("CanvasUIRedrawManager");
static const Register<ToggleSetting> toggleSettingType("ToggleSetting", [](Fields<ToggleSetting>& it) {
    it.field("num", &ToggleSetting::num);
});
static const Register<ButtonONOFF> buttonONOFFType("ButtonONOFF");

void CanvasUIRedrawManager::RedrawUILocalize() { notBuilt("CanvasUIRedrawManager::RedrawUILocalize"); }


