// What the title shows of the settings for weak devices.
#include "platform/not_built.hpp"
#include "save/setting_manager.hpp"

void SettingManager::RefreshMemorySaveModels() { notBuilt("SettingManager::RefreshMemorySaveModels"); }
void SettingManager::RefreshStudentNum() { notBuilt("SettingManager::RefreshStudentNum"); }
void SettingManager::RefreshTextureToggle() { notBuilt("SettingManager::RefreshTextureToggle"); }
