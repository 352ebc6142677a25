#include "ui/button_key.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"

static const Register<ButtonKey> type("ButtonKey");

/// What a finger could press: of pages that lie over each other, only the uppermost.
static bool inReach(const Button& button) {
    Spot spot = button.spot();
    Vec2 middle = spot.frame.toScreen(spot.size / 2);
    auto under = interfaceAt({middle.x, static_cast<float>(Screen::height()) - middle.y});
    return !under.empty() && under[0]->isBelow(button.object());
}

Ref<Button> ButtonKey::way() const {
    auto key = object()->get<TouchButton>();
    if (!key || !TouchControls::pressed(key->button)) return {};
    auto button = object()->inParents<Button>();
    return button && button->usable() && inReach(*button) ? button : Ref<Button>();
}

static int used = -1;                                      // one press closes one page, however many it uncovers

bool ButtonKey::closesPage() {
    return used == Time::frame() || std::ranges::any_of(World::all<ButtonKey>(), [](auto& key) { return key->way().alive(); });
}

void ButtonKey::onStep() {
    if (used == Time::frame()) return;
    auto button = way();
    if (!button) return;
    used = Time::frame();
    button->click();
}
