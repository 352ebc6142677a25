/*
 * Copies the layout's title each step and rewrites the count only when it differs from the one
 * shown. The page closes itself once the editor is gone or inactive.
 */
#include "editor/props_page.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"

static const Register<PropsPage> type("PropsPage", [](Fields<PropsPage>& it) {
    it.field("Title", &PropsPage::Title);
    it.field("Count", &PropsPage::Count);
});

// No count is -1, so the next step writes it in any case.
void PropsPage::onEnable() { shown_ = -1; }

void PropsPage::onStep() {
    auto editor = CanvasCharaEditManager::Instance;
    if (!editor || !CanvasCharaEditManager::isActive) return object()->setActive(false);
    if (Title && editor->NowPropsTitleText) Title->text = editor->NowPropsTitleText->text;
    if (int placed = editor->PropslistObjs.size(); placed != shown_ && Count) {
        shown_ = placed;
        // MakeProp refuses only above MaxProps, so one more fits.
        Count->text = std::to_string(placed) + " / " + std::to_string(CanvasCharaEditManager::MaxProps + 1);
    }
}
