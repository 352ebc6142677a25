#pragma once
#include <string>

/// What this copy of the game is told about the services around it: a line of content/services.txt, or the environment's
/// HOLLOWMERE_ and the name in capitals, which wins. Empty if nobody says.
std::string deployment(const std::string& name);
