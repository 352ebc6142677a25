#include "ui/page.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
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
    for (auto& page : World::all<Page>())
        if (!page->isWindow()) return page->canvas()->object();
    return {};
}

// ---- One at a time ----

void Page::onEnable() { opened_ = true; }

/// Not before its first step: when a scene begins all stand open for a moment, so that everybody can find them.
void Page::takeOver() {
    if (!TownMenus::here() || isWindow()) return;
    auto own = canvas();
    for (auto& other : World::all<Page>())
        if (!other->isWindow() && other->canvas() != own) other->canvas()->object()->setActive(false);
    if (auto editor = CanvasCharaEditManager::Instance) editor->PageOpened(*own->object());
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
    return used == Time::frame() || std::ranges::any_of(World::all<Page>(), [](auto& page) { return page->isLeft(); });
}

void Page::onStep() {
    if (std::exchange(opened_, false)) takeOver();
    if (used == Time::frame() || !isLeft()) return;
    used = Time::frame();
    cross()->click();
}
