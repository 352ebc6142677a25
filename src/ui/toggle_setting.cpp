#include "ui/toggle_setting.hpp"

// What toggles do is registered beside the code that does it.
static const Register<ToggleSetting> type("ToggleSetting", [](Fields<ToggleSetting>& it) { it.field("num", &ToggleSetting::num); });
static const Register<ButtonONOFF> label("ButtonONOFF");
