/*
 * Logs the failure before looking for a dialog; `where` follows "Error" directly, so callers bring
 * their own space.
 */
#include "ui/show_error.hpp"

#include "core/localize.hpp"
#include "platform/log.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

void ShowError(const std::string& where, const std::string& text) {
    logError("Error" + where + ": " + text);
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show(Localize::FindEvent("Error") + where, text, true, false);
}
