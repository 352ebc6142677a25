/*
 * Puts up one short line and takes it down after its time. Each Show raises shown_ and leaves a
 * delayed call with that number, which hides the line only if the number is still the latest.
 */
#include "ui/canvas_system_massage_manager.hpp"

#include "core/invoker.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"

static const Register<CanvasSystemMassageManager> type("CanvasSystemMassageManager", [](Fields<CanvasSystemMassageManager>& it) {
    it.field("SetumeiObj", &CanvasSystemMassageManager::SetumeiObj);
});

void CanvasSystemMassageManager::onWake() {
    Instance = this;
    textMes = object()->inChildren<Text>(true);
    Hide();
}

void CanvasSystemMassageManager::Show(const std::string& text, float seconds) {
    auto saves = SaveGameManager::Instance;
    if (saves && saves->DisplayedSaveSetumei && SetumeiObj) SetumeiObj->setActive(false);
    if (textMes) textMes->text = text;
    // An empty text does not open the line, and with a delay of 0 its call takes down one that is
    // still up.
    if (text.empty()) seconds = 0;
    else object()->setActive(true);
    Invoker::InvokeDelayed([line = Ref(this), own = ++shown_] {
        if (line && line->shown_ == own) line->Hide(); // a later one stays for its own time
    }, seconds);
}

void CanvasSystemMassageManager::Hide() {
    object()->setActive(false);
}
