/*
 * Fills and opens the window that asks for a layout's title, taking the slot number and the old
 * title from the editor on every showing. It hides itself on waking and leaves itself in Instance
 * for others to reach.
 */
#include "editor/props_save_window_manager.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "player/input_manager.hpp"

static const Register<PropsSaveWindowManager> type("PropsSaveWindowManager", [](Fields<PropsSaveWindowManager>& it) {
    it.field("mSlotText", &PropsSaveWindowManager::mSlotText);
    it.field("mMessageText", &PropsSaveWindowManager::mMessageText);
    it.field("mInputManager", &PropsSaveWindowManager::mInputManager);
});

void PropsSaveWindowManager::onWake() {
    Instance = this;
    object()->setActive(false);
}

void PropsSaveWindowManager::Show() {
    auto editor = CanvasCharaEditManager::Instance;
    if (!editor) return;
    auto field = mInputManager ? mInputManager->object()->get<TextField>() : Ref<TextField>();
    if (field) field->text = editor->SaveSlotNum < editor->PropsTitles.size() ? editor->PropsTitles[editor->SaveSlotNum] : "";
    if (mSlotText) mSlotText->text = std::to_string(editor->SaveSlotNum);
    // Switching the object on brings Show back through onEnable; by then activeSelf holds, so the
    // second run does not switch again.
    if (!object()->activeSelf()) object()->setActive(true);
    if (field) field->onClick();                       // letters are a title now, no keys of the game
}

void PropsSaveWindowManager::ShowMessage(bool on) {
    if (mMessageText) mMessageText->setActive(on);
}
