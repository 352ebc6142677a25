/*
 * Counts frames and game seconds for a routine that waits, repeats its progress message, and ends
 * the wait with a dialog.
 */
#include "online/patience.hpp"

#include "core/localize.hpp"
#include "platform/device.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

static bool giveUp(const char* title) {
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show(Localize::FindMessage(title), "", false, false);
    Patience::StopSaying();
    return false;
}

bool Patience::goesOn(const std::string& progress) {
    // The count is read before it grows, so the first call speaks at once: with every = 180, calls
    // 1, 181 and 361 do.
    if (frames_++ % limits_.every == 0) SettingManager::AddSystemMessage(progress, 5);
    waited_ += Time::step();
    if (waited_ > limits_.offline && !device().online()) return giveUp("Offline : Can't connect");
    if (waited_ > limits_.most) return giveUp("Time out");
    return true;
}

std::string Patience::Loading(int done, int all) {
    return Localize::FindMessage("Loading...") + std::to_string(done) + "/" + std::to_string(all);
}

void Patience::StopSaying() { SettingManager::AddSystemMessage("", 0); }

void Patience::NotFound() { giveUp("Not Found"); }
