#pragma once

constexpr const char* GameVersion = "1.0.0";
constexpr const char* GameIdentifier = "hollowmere";           ///< tells services which game asks
