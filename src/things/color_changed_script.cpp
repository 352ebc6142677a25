/*
 * Registers both colour components under their names, each with the fields that can be filled by
 * name, and the names of PropsMateType's members. ColorChanged2Script names ColorChangedScript as
 * its base and lists just its own two fields.
 */
#include "things/color_changed_script.hpp"

#include "platform/enum_members.hpp"

static const RegisterMembers<PropsMateType> materials;
static const Register<ColorChangedScript> one("ColorChangedScript", [](Fields<ColorChangedScript>& it) {
    it.field("Changed", &ColorChangedScript::Changed);
    it.field("color", &ColorChangedScript::color);
    it.field("MateChanged", &ColorChangedScript::MateChanged);
    it.field("mateType", &ColorChangedScript::mateType);
    it.field("Tiling", &ColorChangedScript::Tiling);
    it.field("Offset", &ColorChangedScript::Offset);
});
static const Register<ColorChanged2Script, ColorChangedScript> two("ColorChanged2Script", [](Fields<ColorChanged2Script>& it) {
    it.field("hasColor2", &ColorChanged2Script::hasColor2);
    it.field("color2", &ColorChanged2Script::color2);
});
