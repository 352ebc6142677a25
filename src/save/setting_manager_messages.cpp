// Short messages on whatever line the scene has, and failures that come before there is any.
#include "core/localize.hpp"
#include "platform/contains.hpp"
#include "platform/files.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "save/setting_manager.hpp"
#include "start/title_manager.hpp"
#include "town/town_messages.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/canvas_system_massage_manager.hpp"

#include <ctime>

void SettingManager::AddSystemMessage(const std::string& text, float seconds) {
    if (auto scene = TownMessages::here()) {
        scene->AddSystemMessage(text, seconds);
        if (text.empty() && scene->m_CanvasSystemMessage) scene->m_CanvasSystemMessage->setActive(false);
    } else if (auto line = CanvasSystemMassageManager::Instance) {
        line->Show(text, 2);
        if (text.empty()) line->Hide();
    }
}

void SettingManager::FailedMes(const std::string& detail) {
    if (auto scene = TownMessages::here()) scene->AddSystemMessage(Localize::FindMessage("Load failed") + detail, 5);
}

// ---- What went wrong ----

// Much fails before there is a screen, or on one that passes by: each waits for one that stays, and for its turn.
static bool canTell() {
    auto dialog = CanvasSerihuLongManager::Instance;
    return (TitleManager::Instance || TownMessages::here()) && dialog && !dialog->object()->active();
}

Routine SettingManager::ShowErrorNextFrame(std::string title, std::string text) {
    do
        co_await nextFrame();
    while (!canTell());
    CanvasSerihuLongManager::Instance->Show(title, text, true, false);
}

// In the language that the player has by then. The text may hold signs for a date.
static Routine tellSoon(const char* title, const char* text, std::time_t date) {
    do
        co_await nextFrame();
    while (!canTell());
    char dated[500];
    std::strftime(dated, sizeof dated, Localize::FindMessage(text).c_str(), std::localtime(&date));
    CanvasSerihuLongManager::Instance->Show(Localize::FindMessage(title), dated, false, false);
}

static RoutineHandle tell(const char* title, const char* text, std::time_t date = 0) {
    auto settings = SettingManager::Instance;
    return settings ? settings->start(tellSoon(title, text, date)) : RoutineHandle();
}

void SettingManager::ShowSaveFailure(const std::string& what, const std::string& reason) {
    logError(what + ": " + reason);
    static RoutineHandle telling;                      // whoever wrote the file may tell it, too
    bool full = contains(reason, "Disk full");
    if (!telling) telling = tell(full ? "The disk is full." : "Could not save", "Nothing was saved. What was there before still is.");
}

void SettingManager::ShowLoadFailure(const std::string& what, const std::string& reason) {
    logError(what + ": " + reason);
    if (Instance && !std::exchange(Instance->tellsOfLoss, true))
        tell("Saved data was damaged", "Part of it could not be read. All the rest is here.");
}

void SettingManager::TellOfMended() {
    auto mended = files::mend();
    if (!mended.names.empty())
        tell("Saved data was damaged", "It is repaired: all is as it was saved on %B %-d at %H:%M.", std::chrono::system_clock::to_time_t(mended.saved));
}

void SettingManager::TellOfSecondGame() {
    if (!files::isOurs()) tell("The game is open twice", "What one of them saves takes the place of what the other did. Better close one.");
}
