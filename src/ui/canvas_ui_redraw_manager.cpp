/*
 * Has Localize refresh its UIs, strings and dictionaries, in this order, without needing an
 * instance.
 */
#include "ui/canvas_ui_redraw_manager.hpp"

#include "core/localize.hpp"

static const Register<CanvasUIRedrawManager> type("CanvasUIRedrawManager");

void CanvasUIRedrawManager::RedrawUILocalize() {
    Localize::RefreshLocalizeUIs();
    Localize::RefreshLocalizeStrs();
    Localize::RefreshLocalizeDics();
}
