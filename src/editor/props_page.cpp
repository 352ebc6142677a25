#include "editor/props_page.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"

static const Register<PropsPage> type("PropsPage", [](Fields<PropsPage>& it) {
    it.field("Title", &PropsPage::Title);
    it.field("Count", &PropsPage::Count);
});

void PropsPage::onEnable() { shown_ = -1; }

/// Who holds an arrow down goes on and on.
void PropsPage::Repeat() {
    constexpr double patience = .4, pause = .08;       // seconds
    auto   button = dynamic_cast<Button*>(Touches::selected().get());
    bool   steps = button && button->held() && button->press.starts_with("ButtonSetting.ItemSet") && !contains(button->press, "Mirror");
    double now = Time::real();
    if (!steps || held_ != button) {
        held_ = steps ? button : nullptr;
        next_ = now + patience;
    } else if (now >= next_) {
        next_ = now + pause;
        button->click();
    }
}

void PropsPage::onStep() {
    Repeat();
    auto editor = CanvasCharaEditManager::Instance;
    if (!editor || !CanvasCharaEditManager::isActive) return object()->setActive(false);
    if (Title && editor->NowPropsTitleText) Title->text = editor->NowPropsTitleText->text;
    if (int placed = editor->PropslistObjs.size(); placed != shown_ && Count) {
        shown_ = placed;
        Count->text = std::to_string(placed) + " / " + std::to_string(CanvasCharaEditManager::MaxProps + 1);
    }
}
