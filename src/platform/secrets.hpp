#pragma once
#include <string>

/// Passwords and the like, by name, in the desktop's secret service and never in a file.
/// Where no service answers they last for this run only, and the log says so.
namespace secrets {

/// True once the service has confirmed it.
bool        keep(const std::string& name, const std::string& value);
/// Empty for a name that nobody kept.
std::string recall(const std::string& name);
/// For tests: the player's own secrets stay untouched.
void        lastForThisRunOnly();

}
