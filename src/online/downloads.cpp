// Removing what was downloaded, from the page of settings: all of it, or one place's or one wardrobe's share.
#include "online/answers.hpp"
#include "platform/object.hpp"
#include "platform/remote_content.hpp"
#include "save/setting_manager.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

// Each group name that a button passes in stands for the keys under which its content was fetched.
// A group with an empty list still counts as known: nothing is forgotten for it, but the player
// gets the message.
static const std::map<std::string, std::vector<const char*>> groups{
    {"LiveHouse", {"LiveHouse/kanban_new2", "LiveHouse/OutsideSkyCarLightsGlowAlpha0", "LiveHouse/tx_grade_paret0", "LiveHouse/tx_grade_paret1",
                   "LiveHouse/tx_palet_light4", "LiveHouse/InsideSkyCarLightsGlowAlpha0", "LiveHouse/glass_usume5"}},
    {"Bessou", {"Bessou/glass_usume2", "Bessou/glass013", "Bessou/tx_grade_paret0", "Bessou/tx_grade_paret1", "Bessou/tx_grade_paret4", "Bessou/tx_palet_light5"}},
    {"BoysCos", {"Boku_Body_Spring1_jacket", "Boku_Body_Spring2_jacket", "Boku_Body_KeikanFuyu_jacket"}},
    {"GirlsCos", {}},
    {"ChildBoyCos", {"SpringCoat1_face_part168", "SpringJaji_face_part169", "face_ZuziChild1_SpringStriped"}},
    {"ChildGirlCos", {"Spring_Coat1_face_part172", "Spring_Coat2_face_part167", "Spring_Jaji_face_part171", "Spring_Striped_face_part170"}},
    {"Bike", {"Motorbike Cub.template", "Motorbike Normal.template"}},
};

static const Calls<ButtonSetting> calls{
    {"ShowRemoveDLDataWindow", [](ButtonSetting& button) {
        ButtonSetting::PlayButtonSound();
        // The window is whatever object the button's trm refers to, so that reference must be set.
        button.trm->setActive(true);
    }},
    {"RemoveAllDLData", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSoundEnter();
        remote_content::forgetAll();
        // The list is emptied before it is saved, or the saved copy would go on naming assets that
        // are gone.
        SettingManager::loadedAssets.clear();
        SettingManager::Instance->SaveLoadedAssets();
        tellPlayer("全てのダウンロードデータを削除しました");
    }},
    {"RemoveDLDatas", [](ButtonSetting&, std::string group) {
        ButtonSetting::PlayButtonSoundEnter();
        if (auto found = groups.find(group); found != groups.end()) {
            for (auto& key : found->second) remote_content::forget(key);
            tellPlayer("ダウンロードデータを削除しました");
        }
        // This stands outside the check on purpose of the flags: a group without a row in the
        // table gets no message, yet its loaded flags are dropped and the shorter list is saved.
        SettingManager::Instance->RemoveLoadedFlagAssets(group);
        SettingManager::Instance->SaveLoadedAssets();
    }},
};
