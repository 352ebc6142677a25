#include "ui/button_setting.hpp"

#include "core/localize.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "start/start_screens.hpp"
#include "town/frame_slots.hpp"
#include "town/town_clock.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_warps.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "vehicles/car_manager.hpp"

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
    TownMenus::now().SettingBack();
    saveVolumes();
    if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
}

void ButtonSetting::OnClickSystem() {
    PlayButtonSound();
    TownMenus::now().ShowSystemSetting();
}

void ButtonSetting::OnClickGameSetting() {
    PlayButtonSound();
    TownMenus::now().ShowGameSetting();
    saveVolumes();
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
}

void ButtonSetting::OnClickCharaChange(int character) {
    PlayButtonSoundEnter();
    TownMenus::now().SettingBack();
    TownPlayer::now().ChangeSelectCharacter(character, true);
    TownMenus::now().HideCanvasPlayVideoAd();              // it was about whom one leaves
}

void ButtonSetting::OnClickNextTime() {
    PlayButtonSound();
    TownMenus::now().SettingBack();                        // so that one sees it
    TownClock::now().NextTime();
    FrameSlots::FrameCnt = 0;
    TownMessages::now().AItime_UpdateFlagON();
}

static void travel(const Ref<Object>& to) {
    ButtonSetting::PlayButtonSound();
    TownWarps::now().Warp(to);
    TownMenus::now().SettingBack();
}

void ButtonSetting::OnClickWarpHome() {
    CloseThisWindow();
    travel(TownWarps::now().WarpPointHome);
}

void ButtonSetting::OnClickWarpTrm() {
    CloseThisWindow();
    travel(trm);
}

void ButtonSetting::OnClick_CarRepair() {
    PlayButtonSound();
    auto cars = CarManager::Instance;
    if (!cars) return;
    cars->ResetMyCars();
    SettingManager::AddSystemMessage(Localize::FindMessage("Your cars are repaired."), 3);
}

void ButtonSetting::ButtonBackToTitleOnSystenSetting() {
    PlayButtonSound();
    if (auto question = CanvasBackToTitle::Instance) question->object()->setActive(true);
}

void ButtonSetting::ButtonTitle() {
    PlayButtonSoundEnter();
    TownMenus::now().Title();
}

// ---- Notices over the game ----

void ButtonSetting::CloseThisWindow_AndShowTPC() {
    CloseThisWindow();
    TownMenus::now().SousaCanvasActive(true);
}

void ButtonSetting::FriendlyFireON() {
    PlayButtonSound();
    SaveGameManager::FriendlyFire = true;
    if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
    CloseThisWindow_AndShowTPC();
}
