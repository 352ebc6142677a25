#include "ui/page.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/sight/present.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "town/town_menus.hpp"

static const Register<Page> type("Page");

constexpr int Windows = 6;                             // from this order on they lie over pages

Ref<Button> Page::cross() const { return object()->inParents<Button>(); }
Ref<Canvas> Page::canvas() const { return object()->inParents<Canvas>(); }

bool Page::isWindow() const {
    auto shown = canvas();
    return !shown || shown->order >= Windows;
}

Ref<Object> Page::open() {
    for (Page* page : Present<Page>::all())
        if (!page->isWindow()) return page->canvas()->object();
    return {};
}

// ---- One at a time ----

void Page::onEnable() {
    static int count = 0;
    Present<Page>::join(*this);
    opened_ = ++count;
    new_ = true;
}

void Page::onDisable() { Present<Page>::leave(*this); }

/// Not before their first step: when a scene begins all stand open for a moment, so that everybody can find them.
void Page::keepNewest() {
    auto pages = Present<Page>::all();                 // a copy: those that close leave it
    std::erase_if(pages, [](Page* page) { return page->isWindow(); });
    if (!TownMenus::here() || pages.empty()) return;
    Page* newest = *std::ranges::max_element(pages, {}, &Page::opened_);
    for (Page* page : pages)
        if (page != newest) page->canvas()->object()->setActive(false);
    if (auto editor = CanvasCharaEditManager::Instance) editor->PageOpened(*newest->canvas()->object());
}

// ---- The way back ----

/// What a finger could press: of pages that lie over each other, only the uppermost.
static bool inReach(const Button& button) {
    Spot spot = button.spot();
    Vec2 middle = spot.frame.toScreen(spot.size / 2);
    auto under = interfaceAt({middle.x, static_cast<float>(Screen::height()) - middle.y});
    return !under.empty() && under[0]->isBelow(button.object());
}

bool Page::isLeft() const {
    auto key = object()->get<TouchButton>();
    if (!key || !TouchControls::pressed(key->button)) return false;
    auto way = cross();
    return way && way->usable() && inReach(*way);
}

static int used = -1;                                      // one press closes one page, however many it uncovers

bool Page::takesEscape() {
    return used == Time::frame() || std::ranges::any_of(Present<Page>::all(), &Page::isLeft);
}

void Page::onStep() {
    if (std::exchange(new_, false)) keepNewest();
    if (used == Time::frame() || !isLeft()) return;
    used = Time::frame();
    cross()->click();
}
