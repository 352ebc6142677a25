#pragma once
#include <functional>
#include <string>

/// Passwords and the like, by name: in the desktop's secret service, and until that has confirmed them in a file that its
/// owner alone can read. Nothing here waits for the service.
namespace secrets {

/// An empty value forgets what is known.
void keep(const std::string& name, const std::string& value);
/// At once if it is known; else when the service has answered, if anybody has kept it and nobody has changed it meanwhile.
void recall(const std::string& name, std::function<void(const std::string& value)> then);
/// For tests, as after a start. Without a service the player's own secrets stay untouched.
void startWith(bool service);

}
