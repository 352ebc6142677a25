/*
 * Registers two components; only num is named as a field.
 */
#include "ui/toggle_setting.hpp"

static const Register<ToggleSetting> type("ToggleSetting", [](Fields<ToggleSetting>& it) { it.field("num", &ToggleSetting::num); });
static const Register<ButtonONOFF> label("ButtonONOFF");
