#pragma once
#include <string>

/// One piece of content that was downloaded on demand. `SettingManager::LoadedAssets` means this.
struct LoadedAssets {
    std::string key;
    bool        loaded = false;
};
