#include "ui/button_setting.hpp"

#include "core/start_screens.hpp"
#include "core/system_manager.hpp"
#include "maker/change_cloth_canvas_manager.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "save/canvas_system_massage_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "traffic/car_manager.hpp"

// The buttons of the menu in play.

static const bool handlers = [] {
    Fields<ButtonSetting> it(typeOf<ButtonSetting>());
    it.handler("OnClickBack", &ButtonSetting::OnClickBack);
    it.handler("OnClickSystem", &ButtonSetting::OnClickSystem);
    it.handler("OnClickGameSetting", &ButtonSetting::OnClickGameSetting);
    it.handler("OnClickCharaChange", &ButtonSetting::OnClickCharaChange);
    it.handler("OnClickNextTime", &ButtonSetting::OnClickNextTime);
    it.handler("OnClickWarpHome", &ButtonSetting::OnClickWarpHome);
    it.handler("OnClickWarpTrm", &ButtonSetting::OnClickWarpTrm);
    it.handler("OnClick_CarRepair", &ButtonSetting::OnClick_CarRepair);
    it.handler("ButtonTitle", &ButtonSetting::ButtonTitle);
    it.handler("ButtonBackToTitleOnSystenSetting", &ButtonSetting::ButtonBackToTitleOnSystenSetting);
    it.handler("CloseThisWindow_AndShowTPC", &ButtonSetting::CloseThisWindow_AndShowTPC);
    it.handler("FriendlyFireON", &ButtonSetting::FriendlyFireON);
    return true;
}();

static void saveVolumes() {
    if (auto sounds = SoundManager::Instance()) sounds->SaveVolumeAll();
}

void ButtonSetting::OnClickBack() {
    PlayButtonSound();
    SystemManager::Instance->SettingBack();
    saveVolumes();
    if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
}

void ButtonSetting::OnClickSystem() {
    PlayButtonSound();
    SystemManager::Instance->ShowSystemSetting();
}

void ButtonSetting::OnClickGameSetting() {
    PlayButtonSound();
    SystemManager::Instance->ShowGameSetting();
    saveVolumes();
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
}

void ButtonSetting::OnClickCharaChange(int character) {
    PlayButtonSoundEnter();
    if (auto wardrobe = ChangeClothCanvasManager::Instance) wardrobe->object()->setActive(false);
    SystemManager::Instance->SettingBack();
    SystemManager::Instance->ChangeSelectCharacter(character, true);
}

void ButtonSetting::OnClickNextTime() {
    PlayButtonSound();
    SystemManager::Instance->SettingBack();                // so that one sees it
    SystemManager::Instance->NextTime();
    SystemManager::FrameCnt = 0;
    SystemManager::Instance->AItime_UpdateFlagON();
}

static void travel(const Ref<Object>& to) {
    ButtonSetting::PlayButtonSound();
    SystemManager::Instance->Warp(to);
    SystemManager::Instance->SettingBack();
}

void ButtonSetting::OnClickWarpHome() { travel(SystemManager::Instance->WarpPointHome); }
void ButtonSetting::OnClickWarpTrm() { travel(trm); }

void ButtonSetting::OnClick_CarRepair() {
    PlayButtonSound();
    if (auto cars = CarManager::Instance) cars->ResetMyCars();
}

void ButtonSetting::ButtonBackToTitleOnSystenSetting() {
    PlayButtonSound();
    if (auto question = CanvasBackToTitle::Instance) question->object()->setActive(true);
}

void ButtonSetting::ButtonTitle() {
    PlayButtonSoundEnter();
    SystemManager::Instance->Title();
}

// ---- Notices over the game ----

void ButtonSetting::CloseThisWindow_AndShowTPC() {
    CloseThisWindow();
    SystemManager::Instance->SousaCanvasActive(true);
}

void ButtonSetting::FriendlyFireON() {
    PlayButtonSound();
    SaveGameManager::FriendlyFire = true;
    if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
    CloseThisWindow_AndShowTPC();
}
