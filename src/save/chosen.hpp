#pragma once
#include <map>
#include <string>

/// What players have chosen of a setting that is nothing but a row in content/interface/settings/. Whoever minds one asks by
/// its name, `if (chosen("FastSwings"))`: a switch that is on is 1. It lasts like all others.
float& chosen(const std::string& setting);
std::map<std::string, float>& allChosen();             ///< for the settings file

/// One that code keeps in a variable, by its name in the settings file; none: it is such a row, or kept elsewhere.
bool* keptSwitch(const std::string& setting);
