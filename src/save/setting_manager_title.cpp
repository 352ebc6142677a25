// What the title shows of the settings for weak devices.
#include "core/localize.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "start/title_manager.hpp"
#include "ui/toggle_setting.hpp"

// Needs no check by its callers: away from the title, or without the panel, nothing happens.
void SettingManager::RefreshMemorySaveModels() {
    if (auto title = TitleManager::Instance; title && title->PanelVehicleONOFF)
        for (auto& vehicle : title->PanelVehicleONOFF->allInChildren<ToggleSetting>(true)) vehicle->SetValueModelOFF();
}

void SettingManager::RefreshStudentNum() {
    // The enumerator's name is the key of the text, so renaming one in StudentDensity needs the
    // same change in the translations.
    if (auto title = TitleManager::Instance; title && title->StudentNumText)
        title->StudentNumText->text = Localize::FindKey(enumName(NumberOfStudents));
}

// The switch stands for full textures, hence the opposite of TextureHalf.
void SettingManager::RefreshTextureToggle() {
    if (auto title = TitleManager::Instance; title && title->TextureImageFull) title->TextureImageFull->set(!TextureHalf);
}
