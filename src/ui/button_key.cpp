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

void ButtonKey::onStep() {
    static int used = -1;                                  // one press closes one page, however many it uncovers
    auto key = object()->get<TouchButton>();
    if (!key || !TouchControls::pressed(key->button) || used == Time::frame()) return;
    auto button = object()->inParents<Button>();
    if (!button || !button->usable() || !inReach(*button)) return;
    used = Time::frame();
    button->click();
}
