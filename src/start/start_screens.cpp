/*
 * Small components for the screens around the start: one rewrites the version text at each step,
 * the others can hide their objects on waking.
 */
#include "start/start_screens.hpp"

#include "core/localize.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "start/version.hpp"

static const Register<VersionGetText> version("VersionGetText");
static const Register<HidebyOS> hide("HidebyOS", [](Fields<HidebyOS>& it) {
    it.field("ON", &HidebyOS::ON);
    it.field("Android", &HidebyOS::Android);
});
static const Register<CanvasBackToTitle> back("CanvasBackToTitle");
static const Register<CanvasJoystickManager> joystick("CanvasJoystickManager");

void VersionGetText::onStep() { object()->get<Text>()->text = Localize::FindButton("Ver. ") + GameVersion; }

void HidebyOS::onWake() {
    if (ON && Android) object()->setActive(false);
}

void CanvasBackToTitle::onWake() {
    // Noted before the object is switched off, so that others can still reach the hidden canvas.
    Instance = this;
    object()->setActive(false);
}

void CanvasJoystickManager::onWake() {
    Instance = this;
    object()->setActive(false);
}
