#include "ui/button_key.hpp"

#include "platform/object.hpp"
#include "platform/ui/touch_controls.hpp"

static const Register<ButtonKey> type("ButtonKey");

void ButtonKey::onStep() {
    auto key = object()->get<TouchButton>();
    auto button = key && TouchControls::pressed(key->button) ? object()->inParents<Button>() : nullptr;
    if (button && button->usable()) button->click();
}
