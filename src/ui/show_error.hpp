#pragma once
#include <string>

/// Tells the player of a failure in the long-message dialog; the title is the localised "Error" and where it was.
/// Without a dialog in the scene the log has it.
void ShowError(const std::string& where, const std::string& text);
