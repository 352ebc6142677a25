/*
 * Ties the handler names that buttons carry to what the menu in play and the notices over the game
 * do. Two static tables enter their rows among the handlers of ButtonSetting while the program
 * starts; a click then runs its row with the button it came from. Menu rows that lead back into
 * play leave the menu through SettingBack. Managers reached through now() are taken to exist,
 * while those reached through Instance are tested first and their step is skipped if they are
 * absent.
 */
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
#include "ui/calls.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "vehicles/car_manager.hpp"

// The buttons of the menu in play.

static void saveVolumes() {
    if (auto sounds = SoundManager::Instance()) sounds->SaveVolumeAll();
}

// Both warp rows come through here: the canvas around the button goes first, then the warp is
// made, and only after that is the menu left.
static void travel(ButtonSetting& button, const Ref<Object>& to) {
    button.CloseThisWindow();
    ButtonSetting::PlayButtonSound();
    TownWarps::now().Warp(to);
    TownMenus::now().SettingBack();
}

// Needs no button, being static; OnClickCharaChange passes on the slot that its button sends.
void ButtonSetting::PlayAs(int character) {
    PlayButtonSoundEnter();
    TownMenus::now().SettingBack();
    TownPlayer::now().ChangeSelectCharacter(character, true);
    TownMenus::now().HideCanvasPlayVideoAd();              // it was about whom one leaves
}

static const Calls<ButtonSetting> menu{
    {"OnClickBack", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownMenus::now().SettingBack();
        saveVolumes();
        if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
    }},
    {"OnClickSystem", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownMenus::now().ShowSystemSetting();
    }},
    {"OnClickGameSetting", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownMenus::now().ShowGameSetting();
        // Stored here as in OnClickBack, so volumes changed before this page opens are kept
        // without going back first.
        saveVolumes();
        if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
    }},
    {"OnClickCharaChange", [](ButtonSetting&, int character) { ButtonSetting::PlayAs(character); }},
    {"OnClickNextTime", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownMenus::now().SettingBack();                    // so that one sees it
        TownClock::now().NextTime();
        FrameSlots::FrameCnt = 0;
        TownMessages::now().AItime_UpdateFlagON();
    }},
    {"OnClickWarpHome", [](ButtonSetting& button) { travel(button, TownWarps::now().WarpPointHome); }},
    {"OnClickWarpTrm", [](ButtonSetting& button) { travel(button, button.trm); }},
    {"OnClick_CarRepair", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        auto cars = CarManager::Instance;
        // Without a car manager the sound is all that happens, and no message claims a repair.
        if (!cars) return;
        cars->ResetMyCars();
        SettingManager::AddSystemMessage(Localize::FindMessage("Your cars are repaired."), 3);
    }},
    {"ButtonBackToTitleOnSystenSetting", [](ButtonSetting&) {          // asks first
        ButtonSetting::PlayButtonSound();
        if (auto question = CanvasBackToTitle::Instance) question->object()->setActive(true);
    }},
    {"ButtonTitle", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSoundEnter();
        TownMenus::now().Title();
    }},
};

// ---- Notices over the game ----

static void backToPlay(ButtonSetting& button) {
    button.CloseThisWindow();
    TownMenus::now().SousaCanvasActive(true);
}

static const Calls<ButtonSetting> notices{
    {"CloseThisWindow_AndShowTPC", backToPlay},
    {"FriendlyFireON", [](ButtonSetting& button) {         // from the notice that explains it
        ButtonSetting::PlayButtonSound();
        SaveGameManager::FriendlyFire = true;
        if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
        // Ends in the same function as the plain closing row, so play resumes alike after either.
        backToPlay(button);
    }},
};
