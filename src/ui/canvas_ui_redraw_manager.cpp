#include "ui/canvas_ui_redraw_manager.hpp"

#include "core/localize.hpp"
#include "core/localize_ui.hpp"
#include "platform/object.hpp"

static const Register<CanvasUIRedrawManager> type("CanvasUIRedrawManager", [](Fields<CanvasUIRedrawManager>& it) {
    it.field("LocalizeUI", &CanvasUIRedrawManager::LocalizeUI);
});

void CanvasUIRedrawManager::RedrawUILocalize() {
    if (Instance)
        for (auto& picture : Instance->LocalizeUI)
            if (picture) picture->ChangeImage();
    Localize::RefreshLocalizeUIs();
    Localize::RefreshLocalizeStrs();
    Localize::RefreshLocalizeDics();
}
