/*
 * Carries out what the title screen's controls ask for, from entering the game and choosing a slot
 * or language to memory settings, the recovery of old people and the way out of the character
 * maker. Static tables register the rows by name while the program starts, and the rows work
 * together through flags kept on the managers. StartsGame is set on the way into the maker and
 * read on the way out, where it chooses the next scene. LoadFlag is cleared for a new game and set
 * for a continued one.
 */
#include "ui/button_setting.hpp"

#include "core/localize.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/look_data.hpp"
#include "online/adverts.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "start/fade_manager.hpp"
#include "start/load_game_manager.hpp"
#include "start/start_screens.hpp"
#include "start/title_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/canvas_ui_redraw_manager.hpp"
#include "ui/setting_controls.hpp"
#include "ui/system_setting_manager.hpp"
#include "ui/toggle_setting.hpp"

// ---- The three ways into the game ----

/// Whoever plays for the first time makes somebody first.
static void startGame() {
    if (auto way = LoadGameManager::Instance()) way->LoadFlag = false;
    ButtonSetting::PlayButtonSoundEnter();
    // Without a costume the maker comes first, and BackToTitleFromMaker reads this flag to go on
    // into the game; with one, the game loads at once.
    CharaMakeManager::StartsGame = !LookData::HasCostume();
    FadeManager::Instance()->LoadScene(CharaMakeManager::StartsGame ? "CharaMake" : "LoadGameLaunch", 0.5f);
}

static void continueGame() {
    ButtonSetting::PlayButtonSoundEnter();
    // The chained assignment sets both flags or, without a load manager, neither.
    if (auto way = LoadGameManager::Instance()) way->LoadFlag = SettingManager::Instance->ContinueFlag = true;
    FadeManager::Instance()->LoadScene("LoadGameLaunch", 1);
}

static void openMaker() {
    ButtonSetting::PlayButtonSoundEnter();
    // Has to be cleared: a true left by startGame would make leaving the maker start a game
    // instead of returning to the title.
    CharaMakeManager::StartsGame = false;
    FadeManager::Instance()->LoadScene("CharaMake", 0.5f);
    TitleManager::Instance->HideTitleCanvas();
}

/// The settings have it, too: nobody is asked twice.
template<bool Stick> static void lookAround(ButtonSetting& button) {
    auto& settings = *SettingManager::Instance;
    settings.JoystickON = TownCamera::TouchRig_LookJoyStickON = Stick;
    // Started keeps Button_ShowCanvasVideoAd from asking again; it is stored under a tag of its
    // own besides the system settings.
    settings.JoystickSetFlag = settings.Started = true;
    TaggedFile::Save(true, "Started");
    settings.SaveSystem(true);
    button.CloseThisWindow();
    startGame();
}

static const Calls<ButtonSetting> ways{
    // Where no adverts play there is nothing to offer: only a new game beside saved ones is asked about.
    {"Button_ShowCanvasVideoAd", [](ButtonSetting&, int choice) {      // 0 new game, 1 the chosen slot, 2 the maker
        auto& title = *TitleManager::Instance;
        bool  startsOver = choice == 0 && !title.SavedFlag;
        // Set both ways, so choosing a slot or the maker also hides a canvas left open before.
        if (title.CanvasHajimekara) title.CanvasHajimekara->setActive(startsOver);
        if (choice == 1) continueGame();
        else if (choice == 2) openMaker();
        else if (startsOver) return;
        else if (auto question = CanvasJoystickManager::Instance; question && !SettingManager::Instance->Started) {
            ButtonSetting::PlayButtonSound();
            question->object()->setActive(true);
        } else startGame();
    }},
    {"ButtonStart", [](ButtonSetting&) { startGame(); }},
    {"CanvasJoystickSlide", lookAround<false>},
    {"CanvasJoystickJoy", lookAround<true>},
};
static const Calls<ToggleSetting> slots{{"SelectSlot", [](ToggleSetting& slot, bool on) {
    // A toggle reports being switched off as well; only the one switched on names the slot.
    if (on) TitleManager::Instance->SelectSlot(slot.num);
}}};

// ---- Its windows ----

static const Calls<ToggleSetting> languages{{"SelectLanguage", [](ToggleSetting& language, bool on) {
    if (!on) return;
    // The toggle's num has to be the numeric value of a LanguageKey. The key changes before the
    // redraws below, which bring the texts up to date.
    Localize::CurrentLanguageKey = static_cast<LanguageKey>(language.num);
    CanvasUIRedrawManager::RedrawUILocalize();
    SettingStepper::ShowAll();
    // Only if the page is already open, since the call would otherwise open it.
    if (TownMenus::here() && isShown(TownMenus::now().m_CanvasSystemSetting)) TownMenus::now().ShowSystemSetting();
}}};
static const Calls<ButtonSetting> windows{
    {"ButtonShowSystemSettingOnTitle", [](ButtonSetting&, bool open) {
        ButtonSetting::PlayButtonSound();
        TitleManager::Instance->ShowSystemSetting(open);
    }},
    {"ShowCredit", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSoundEnter();
        World::first<SystemSettingManager>(true)->CanvasCredit->setActive(true);       // whose page may not have been opened yet
    }},
};

// ---- Saving memory ----

static const Calls<ToggleSetting> memory{
    {"MemorySave", [](ToggleSetting&, bool on) {
        auto& settings = *SettingManager::Instance;
        // Compared before the assignment below, so the tag is written only on a real change and
        // not when a toggle repeats the current value.
        if (on != settings.MemorySave) TaggedFile::Save(on, "MemorySave");
        settings.MemorySave = on;
        // Switching off leaves the texture limit as it is; TexutureImageSizeSetFull is the row
        // that sets it to 0.
        if (on) Screen::setTextureLimit(1);
        auto title = TitleManager::Instance;
        if (on && title && title->TitleLoaded && title->CanvasMemorySaveSetting) title->CanvasMemorySaveSetting->setActive(true);
        if (auto page = SystemSettingManager::Instance; page && page->MemorySaveCaution) page->MemorySaveCaution->setActive(on);
    }},
    {"TexutureImageSizeSetFull", [](ToggleSetting&, bool on) {
        auto& settings = *SettingManager::Instance;
        // TextureHalf is the opposite of on, so an old value equal to on means a change: old true
        // with on true becomes false, which is changed; old false with on true stays false, which
        // is not.
        bool  changed = std::exchange(settings.TextureHalf, !on) == on;
        Screen::setTextureLimit(on ? 0 : 1);
        if (changed) settings.SaveSystem(true);            // the title also sets it when it shows what is stored
    }},
    {"MemorySaveModelOFF", [](ToggleSetting& vehicle, bool on) {       // whether it stands in the town
        auto& settings = *SettingManager::Instance;
        // A number without a flag gives null and alters nothing, though the save still runs.
        if (auto stands = settings.StandsInTown(vehicle.num)) *stands = on;
        settings.SaveMemorySaveModelSetting();
    }},
};

void ToggleSetting::SetValueModelOFF() {
    if (auto stands = SettingManager::Instance->StandsInTown(num)) object()->get<Toggle>()->set(*stands);
}

static const Calls<ButtonSetting> presets{
    {"ShowMemorySaveSetting", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TitleManager::Instance->CanvasMemorySaveSetting->setActive(true);
    }},
    {"MemorySaveSet", [](ButtonSetting&, int preset) {
        ButtonSetting::PlayButtonSound();
        TitleManager::Instance->MemorySaveSet(preset);
        // Read after the preset has been applied, so an existing page shows the value that now
        // holds.
        if (auto page = SystemSettingManager::Instance) page->SetMemorySave(SettingManager::Instance->MemorySave);
    }},
    {"MemorySaveWindowClose", [](ButtonSetting& button) {
        SettingManager::Instance->SaveSystem(true);
        button.CloseThisWindow();
    }},
};

// ---- People whom an early version saved ----

static void recoverPeople(ButtonSetting& button) {
    ButtonSetting::PlayButtonSoundEnter();
    button.CloseThisWindow();
    auto& settings = *SettingManager::Instance;
    // Slot is 0 until the function ends and then gets its old value back on every way out,
    // exceptions included: 2 becomes 0, then 2 again. The member slot must stand before chosen,
    // whose initialiser already uses it.
    struct Back {                                      // whatever goes wrong, later saves go where they should
        int &slot, chosen = std::exchange(slot, 0);
        ~Back() { slot = chosen; }
    } back{settings.Slot};
    List<Ref<CharacterStatus>> people;
    if (settings.LoadStatusAll(people, 0, true, true)) {
        settings.SaveStatusAll(people.items());
        settings.Saved[0] = settings.StatusSaveDataExists(0);
        TitleManager::Instance->ViewSlotDataInvoke();
    } else {
        ButtonSetting::PlayButtonSoundBu();
        if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show("", Localize::FindMessage("No Save Data."), false, false);
    }
    // These people only carry data from the load to the save, so they go after either branch,
    // along with whatever a failed load left in the list.
    for (auto& person : people) person->object()->destroy();
}

static const Calls<ButtonSetting> recovery{
    {"RecoverStatusData", [](ButtonSetting&) {             // asks first
        ButtonSetting::PlayButtonSound();
        TitleManager::Instance->CanvasOldStatusCheck->setActive(true);
    }},
    {"RecoverStatusDataStart", recoverPeople},
};

// ---- From the character maker back to it, or on into a new game ----

static const Calls<ButtonSetting> maker{
    {"ButtonTitleOnCharaMake", [](ButtonSetting& button) {
        auto maker = CharaMakeManager::Instance;
        if (!maker || maker->isFade) return;
        ButtonSetting::PlayButtonSoundEnter();
        // Finds the row below by its name, so the two strings have to match.
        button.later("BackToTitleFromMaker", 0.01f);
    }},
    {"BackToTitleFromMaker", [](ButtonSetting&) {
        auto& maker = *CharaMakeManager::Instance;
        // The first failed save ends it with isFade still false, so the button can be pressed
        // again after the dialog.
        if (!maker.Save(0) || !maker.Save(1)) return;      // a dialog says why; nothing that was made is lost
        maker.isFade = true;
        FadeManager::Instance()->LoadScene(CharaMakeManager::StartsGame ? "LoadGameLaunch" : "Title", 1);
        if (auto banner = BannerAdManager::Instance) banner->BannerHide();
    }},
};
