#pragma once
#include "platform/ui/stamp.hpp"
#include <string_view>

/// The signs on buttons, written as formulas in `content/interface/icons.txt`.
bool  hasIcon(std::string_view name);
/// Drawn for exactly this size, around its middle. A sign that nobody has made is empty and logged once.
Stamp drawIcon(std::string_view name, int pixels);
