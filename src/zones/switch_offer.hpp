#pragma once
#include "town/action_switch_type.hpp"

#include <string>

/// The action button does something of that kind from now on.
void offerSwitch(ActionSwitchType kind);
/// What it did is out of reach.
void withdrawSwitch();
void playSwitchSound(const std::string& name);
