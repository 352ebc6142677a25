// Short messages on whatever line the scene has, and failures that come before there is any.
#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "core/system_manager.hpp"
#include "core/title_manager.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "save/canvas_system_massage_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

static const Register<CanvasSystemMassageManager> type("CanvasSystemMassageManager", [](Fields<CanvasSystemMassageManager>& it) {
    it.field("SetumeiObj", &CanvasSystemMassageManager::SetumeiObj);
});

// Instance is set before the object is switched off, so others still find the line while it is
// hidden.
void CanvasSystemMassageManager::onWake() {
    Instance = this;
    textMes = object()->inChildren<Text>(true);
    Hide();
}

void CanvasSystemMassageManager::Show(const std::string& text, float seconds) {
    auto saves = SaveGameManager::Instance;
    if (saves && saves->DisplayedSaveSetumei && SetumeiObj)
        SetumeiObj->setActive(false);
    if (textMes)
        textMes->text = text;
    // An empty text takes the line down: the object is not switched on, and Hide is due after 0
    // seconds.
    if (text.empty())
        seconds = 0;
    else
        object()->setActive(true);
    // The scene may be gone before the time is up, so the lambda holds a Ref and tests it instead
    // of using a bare `this`.
    Invoker::InvokeDelayed([line = Ref(this)] {
        if (line)
            line->Hide();
    }, seconds);
}

void CanvasSystemMassageManager::Hide() {
    object()->setActive(false);
}

// With a SystemManager the scene shows the text for as long as asked. Elsewhere the bare line
// shows it for 2 seconds, whatever `seconds` says.
void SettingManager::AddSystemMessage(const std::string& text, float seconds) {
    if (auto scene = SystemManager::Instance) {
        scene->AddSystemMessage(text, seconds);
        if (text.empty() && scene->m_CanvasSystemMessage)
            scene->m_CanvasSystemMessage->setActive(false);
    } else if (auto line = CanvasSystemMassageManager::Instance) {
        line->Show(text, 2);
        if (text.empty())
            line->Hide();
    }
}

void SettingManager::FailedMes(const std::string& detail) {
    if (auto scene = SystemManager::Instance)
        scene->AddSystemMessage(Localize::FindMessage("Load failed") + detail, 5);
}

// Title and text are taken by value, because the routine goes on after the caller's strings may be
// gone.
Routine SettingManager::ShowErrorNextFrame(std::string title, std::string text) {
    co_await nextFrame();
    if (auto dialog = CanvasSerihuLongManager::Instance)
        dialog->Show(title, text, true, false);
}

// Only the first entry starts the routine. With three damaged files the first call makes the size
// 1 and starts it, the other two just add their names, and one dialog tells of all three.
void SettingManager::TellOfDamage(const std::string& copy) {
    keptAside.push_back(copy);
    if (keptAside.size() == 1)
        start(TellWhenPossible());
}

// Files are read before there is a screen, and on screens that pass by: the next one that stays tells of them all.
Routine SettingManager::TellWhenPossible() {
    // A dialog that is already open counts as not ready, so its text is not replaced.
    auto canTell = [] {
        auto dialog = CanvasSerihuLongManager::Instance;
        return (TitleManager::Instance || SystemManager::Instance) && dialog && !dialog->object()->active();
    };
    // Waits one frame at least, even if the screen is ready, so files found damaged in the same
    // frame share one dialog.
    do
        co_await nextFrame();
    while (!canTell());
    std::string text = Localize::FindMessage("What could still be read is kept. The damaged file lies beside it, as");
    // Emptying the list with the same step lets the next damage find size 1 again and start a new
    // routine.
    for (auto& copy : std::exchange(keptAside, {}))
        text += "\n" + copy;
    CanvasSerihuLongManager::Instance->Show(Localize::FindMessage("Part of what was saved could not be read"), text, false, false);
}
