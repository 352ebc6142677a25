// Windows that the menu opens, and the one that waits for a player who lies knocked out.
#include "combat/condition.hpp"
#include "music/sound_manager.hpp"
#include "online/adverts.hpp"
#include "people/status_manager.hpp"
#include "platform/show.hpp"
#include "save/setting_manager.hpp"
#include "talk/sentaku_manager.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "vehicles/car_manager.hpp"

// Answers buttons that leave one window for another or for the town. The status page takes over
// from the settings, while the two buttons of the knocked-out player's window close it and then
// either get the player up or go to the title. Getting up respawns only a player who is still
// knocked out, but gives back the controls and resets the cars in either case.
static void getUp() {
    auto& player = TownPlayer::now();
    if (knockedOut(player.m_Character)) player.RespawnPlayer();        // who has rested long enough stands by now
    TownMenus::now().SousaCanvasActive(true);
    if (auto cars = CarManager::Instance) cars->ResetMyCars();
}

static const Calls<ButtonSetting> calls{
    {"OnClickWarpBotangumiInside", [](ButtonSetting&) {
        TownMenus::now().SettingBack();
        if (auto menus = SentakuManager::Instance) menus->GotoBotangumiInside();
    }},
    {"OnClickStatus", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        auto& menus = TownMenus::now();
        // Has to be asked before HideGameSetting below, after which the settings would no longer
        // count as shown.
        if (isShown(menus.m_CanvasGameSetting)) menus.SousaCanvasActive(false);
        if (auto banner = BannerAdManager::Instance) banner->BannerHide();
        menus.HideGameSetting();
        StatusManager::Instance->ShowStatus(TownPlayer::now().m_Character);
        // The settings page is being left here, so the volumes are saved on the way out.
        if (auto sounds = SoundManager::Instance()) sounds->SaveVolumeAll();
        if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
    }},
    {"ButtonPlayMovieAndRespawn", [](ButtonSetting& button) {
        ButtonSetting::PlayButtonSoundEnter();
        button.CloseThisWindow();
        getUp();
    }},
    {"ButtonBackToTitleOnCanvasPlayAds", [](ButtonSetting& button) {
        button.CloseThisWindow();
        ButtonSetting::PlayButtonSoundEnter();
        TownMenus::now().Title();
    }},
};
