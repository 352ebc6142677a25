#pragma once
#include "platform/ui/stamp.hpp"

#include <string>
#include <string_view>

/// The signs on buttons, written as formulas in `content/interface/icons.txt`.
/// Drawn for exactly this size, around its middle; one that nobody has made is empty and logged once.
Stamp drawIcon(std::string_view name, int pixels);
const std::string& drawnIcon(const std::string& name);                 ///< for tables: throws if nobody has made it
