// Buttons that put a number on the page of settings back to what it usually is.
#include "save/setting_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/setting_controls.hpp"

static const Calls<ButtonSetting> calls{
    {"Button_CameraSpeedReset", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownCamera::now().TouchRig_LookJoySickONOFF(TownCamera::TouchRig_LookJoyStickON);
        SettingStepper::ShowAll();
        SettingManager::Instance->SaveSystem(true);
    }},
    {"ReSetChatSize", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownTalk::now().SetChatSize(SettingManager::Instance->ChatSize = 20);
        SettingStepper::ShowAll();
        SettingManager::Instance->SaveSystem(true);
    }},
};
