#pragma once
#include "core/localize.hpp"

/// For tables that name texts: throws if that one has no row with this key.
void needsText(WordTable table, const std::string& key);
