#pragma once
#include <string>
#include <string_view>
#include <vector>

/// Plain lines on the console. Safe from every thread.
void logInformation(std::string_view text);
void logWarning(std::string_view text);
void logError(std::string_view text);
/// A warning that would come every frame: the same text is told only the first time.
void logOnce(std::string_view text);

/// What was logged last, oldest first, as it stands on the console.
std::vector<std::string> loggedLines();
/// How many of those lines hold the text.
int timesLogged(std::string_view text);
