/*
 * Leafs through a row of objects of which one is active at a time. onWake gathers them and sets
 * the last index; after that Show, NextPage and PrevPage all go through Turn, which alone changes
 * pageNum. Show switches the town's Sousa canvas off and Close switches it on again, so the one
 * has to follow the other.
 */
#include "ui/canvas_help_manager.hpp"

#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "town/town_menus.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static const Register<CanvasHelpManager> type("CanvasHelpManager", [](Fields<CanvasHelpManager>& it) {
    it.field("Pages", &CanvasHelpManager::Pages);
    it.field("PageText", &CanvasHelpManager::PageText);
    it.field("PageMax", &CanvasHelpManager::PageMax);
    it.field("CloseWhenFinished", &CanvasHelpManager::CloseWhenFinished);
    it.field("pageNum", &CanvasHelpManager::pageNum);
    it.field("lastPage", &CanvasHelpManager::lastPage);
});
static const Calls<CanvasHelpManager> buttons{
    {"NextPage", &CanvasHelpManager::NextPage},
    {"PrevPage", &CanvasHelpManager::PrevPage},
    {"Close", &CanvasHelpManager::Close},
};

void CanvasHelpManager::onWake() {
    Instance = this;
    if (auto all = Pages.empty() ? object()->findBelow("Pages") : Ref<Object>())
        for (auto& page : all->children()) Pages.push_back(page);
    // Without pages this is -1, so NextPage counts as finished at once.
    lastPage = static_cast<int>(Pages.size()) - 1;
    if (PageMax) PageMax->text = "/ " + std::to_string(Pages.size());
    if (!CloseWhenFinished) object()->setActive(false);
}

void CanvasHelpManager::Show() {
    object()->setActive(true);
    if (auto town = TownMenus::here()) town->SousaCanvasActive(false);
    Turn(0);
}

void CanvasHelpManager::NextPage() {
    // Asked before Turn, which wraps the number: with 3 pages, pageNum 2 becomes 0, and the end
    // could no longer be told from the start.
    bool finished = pageNum >= lastPage;
    Turn(1);
    if (finished && CloseWhenFinished) Close();
}

void CanvasHelpManager::PrevPage() { Turn(-1); }

void CanvasHelpManager::Turn(int pages) {
    int count = static_cast<int>(Pages.size());
    if (count == 0) return;
    // Adding count keeps the sum from going below 0: with 4 pages, one back from page 0 is (0 - 1
    // + 4) % 4 = 3.
    pageNum = (pageNum + pages + count) % count;
    for (int i = 0; i < count; i++) Pages[static_cast<size_t>(i)]->setActive(i == pageNum);
    if (PageText) PageText->text = std::to_string(pageNum + 1);
    // Show turns by 0, which only draws the current page and makes no sound.
    if (pages != 0) ButtonSetting::PlayButtonSound();
}

void CanvasHelpManager::Close() {
    ButtonSetting::PlayButtonSound();
    object()->setActive(false);
    if (auto town = TownMenus::here()) town->SousaCanvasActive(true);
}
