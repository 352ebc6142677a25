#include "ui/button_setting.hpp"

#include "core/localize.hpp"
#include "looks/chara_make_manager.hpp"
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

static const bool handlers = [] {
    Fields<ButtonSetting> it(typeOf<ButtonSetting>());
    it.handler("Button_ShowCanvasVideoAd", &ButtonSetting::Button_ShowCanvasVideoAd);
    it.handler("ButtonStart", &ButtonSetting::ButtonStart);
    it.handler("ButtonLoad1GameOnTitle", &ButtonSetting::ButtonLoad1GameOnTitle);
    it.handler("ButtonAvator", &ButtonSetting::ButtonAvator);
    it.handler("ButtonShowSystemSettingOnTitle", &ButtonSetting::ButtonShowSystemSettingOnTitle);
    it.handler("ShowCredit", &ButtonSetting::ShowCredit);
    it.handler("ButtonTitleOnCharaMake", &ButtonSetting::ButtonTitleOnCharaMake);
    it.handler("BackToTitleFromMaker", &ButtonSetting::BackToTitleFromMaker);
    it.handler("ShowMemorySaveSetting", &ButtonSetting::ShowMemorySaveSetting);
    it.handler("MemorySaveSet", &ButtonSetting::MemorySaveSet);
    it.handler("MemorySaveWindowClose", &ButtonSetting::MemorySaveWindowClose);
    it.handler("RecoverStatusData", &ButtonSetting::RecoverStatusData);
    it.handler("RecoverStatusDataStart", &ButtonSetting::RecoverStatusDataStart);
    Fields<ToggleSetting> toggles(typeOf<ToggleSetting>());
    toggles.handler("SelectSlot", &ToggleSetting::SelectSlot);
    toggles.handler("SelectLanguage", &ToggleSetting::SelectLanguage);
    toggles.handler("MemorySave", &ToggleSetting::MemorySave);
    toggles.handler("TexutureImageSizeSetFull", &ToggleSetting::TexutureImageSizeSetFull);
    toggles.handler("MemorySaveModelOFF", &ToggleSetting::MemorySaveModelOFF);
    return true;
}();

// ---- The three ways into the game ----

// Where no adverts play there is nothing to offer: only a new game beside saved ones is asked about.
void ButtonSetting::Button_ShowCanvasVideoAd(int choice) {
    auto& title = *TitleManager::Instance;
    bool  startsOver = choice == 0 && !title.SavedFlag;
    if (title.CanvasHajimekara) title.CanvasHajimekara->setActive(startsOver);
    if (choice == 1) ButtonLoad1GameOnTitle();
    else if (choice == 2) ButtonAvator();
    else if (startsOver) return;
    else if (auto question = CanvasJoystickManager::Instance; question && !SettingManager::Instance->Started) {
        PlayButtonSound();
        question->object()->setActive(true);
    } else ButtonStart();
}

/// The settings have it, too: nobody is asked twice.
template<bool Stick> static void lookAround(ButtonSetting& button) {
    auto& settings = *SettingManager::Instance;
    settings.JoystickON = TownCamera::TouchRig_LookJoyStickON = Stick;
    settings.JoystickSetFlag = settings.Started = true;
    TaggedFile::Save(true, "Started");
    settings.SaveSystem(true);
    button.CloseThisWindow();
    button.ButtonStart();
}

static const Calls<ButtonSetting> answers{{"CanvasJoystickSlide", lookAround<false>}, {"CanvasJoystickJoy", lookAround<true>}};

/// Whoever plays for the first time makes somebody first.
void ButtonSetting::ButtonStart() {
    if (auto way = LoadGameManager::Instance()) way->LoadFlag = false;
    PlayButtonSoundEnter();
    CharaMakeManager::StartsGame = !CharaMakeManager::HasCostume();
    FadeManager::Instance()->LoadScene(CharaMakeManager::StartsGame ? "CharaMake" : "LoadGameLaunch", 0.5f);
}

void ButtonSetting::ButtonLoad1GameOnTitle() {
    PlayButtonSoundEnter();
    if (auto way = LoadGameManager::Instance()) way->LoadFlag = SettingManager::Instance->ContinueFlag = true;
    FadeManager::Instance()->LoadScene("LoadGameLaunch", 1);
}

void ButtonSetting::ButtonAvator() {
    PlayButtonSoundEnter();
    CharaMakeManager::StartsGame = false;
    FadeManager::Instance()->LoadScene("CharaMake", 0.5f);
    TitleManager::Instance->HideTitleCanvas();
}

void ToggleSetting::SelectSlot(bool on) {
    if (on) TitleManager::Instance->SelectSlot(num);
}

// ---- Its windows ----

void ToggleSetting::SelectLanguage(bool on) {
    if (!on) return;
    Localize::CurrentLanguageKey = static_cast<LanguageKey>(num);
    CanvasUIRedrawManager::RedrawUILocalize();
    SettingStepper::ShowAll();
    if (TownMenus::here() && isShown(TownMenus::now().m_CanvasSystemSetting)) TownMenus::now().ShowSystemSetting();
}

void ButtonSetting::ButtonShowSystemSettingOnTitle(bool open) {
    PlayButtonSound();
    TitleManager::Instance->ShowSystemSetting(open);
}

void ButtonSetting::ShowCredit() {
    PlayButtonSoundEnter();
    World::first<SystemSettingManager>(true)->CanvasCredit->setActive(true);   // whose page may not have been opened yet
}

// ---- Saving memory ----

void ToggleSetting::MemorySave(bool on) {
    auto& settings = *SettingManager::Instance;
    if (on != settings.MemorySave) TaggedFile::Save(on, "MemorySave");
    settings.MemorySave = on;
    if (on) Screen::setTextureLimit(1);
    auto title = TitleManager::Instance;
    if (on && title && title->TitleLoaded && title->CanvasMemorySaveSetting) title->CanvasMemorySaveSetting->setActive(true);
    if (auto page = SystemSettingManager::Instance; page && page->MemorySaveCaution) page->MemorySaveCaution->setActive(on);
}

void ToggleSetting::TexutureImageSizeSetFull(bool on) {
    auto& settings = *SettingManager::Instance;
    bool  changed = std::exchange(settings.TextureHalf, !on) == on;
    Screen::setTextureLimit(on ? 0 : 1);
    if (changed) settings.SaveSystem(true);            // the title also sets it when it shows what is stored
}

void ToggleSetting::MemorySaveModelOFF(bool on) {
    auto& settings = *SettingManager::Instance;
    if (auto stands = settings.StandsInTown(num)) *stands = on;
    settings.SaveMemorySaveModelSetting();
}

void ToggleSetting::SetValueModelOFF() {
    if (auto stands = SettingManager::Instance->StandsInTown(num)) object()->get<Toggle>()->set(*stands);
}

void ButtonSetting::ShowMemorySaveSetting() {
    PlayButtonSound();
    TitleManager::Instance->CanvasMemorySaveSetting->setActive(true);
}

void ButtonSetting::MemorySaveSet(int preset) {
    PlayButtonSound();
    TitleManager::Instance->MemorySaveSet(preset);
    if (auto page = SystemSettingManager::Instance) page->SetMemorySave(SettingManager::Instance->MemorySave);
}

void ButtonSetting::MemorySaveWindowClose() {
    SettingManager::Instance->SaveSystem(true);
    CloseThisWindow();
}

// ---- People whom an early version saved ----

void ButtonSetting::RecoverStatusData() {
    PlayButtonSound();
    TitleManager::Instance->CanvasOldStatusCheck->setActive(true);
}

void ButtonSetting::RecoverStatusDataStart() {
    PlayButtonSoundEnter();
    CloseThisWindow();
    auto& settings = *SettingManager::Instance;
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
        PlayButtonSoundBu();
        if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show("", Localize::FindMessage("No Save Data."), false, false);
    }
    for (auto& person : people) person->object()->destroy();
}

// ---- From the character maker back to it, or on into a new game ----

void ButtonSetting::ButtonTitleOnCharaMake() {
    auto maker = CharaMakeManager::Instance;
    if (!maker || maker->isFade) return;
    PlayButtonSoundEnter();
    later("BackToTitleFromMaker", 0.01f);
}

void ButtonSetting::BackToTitleFromMaker() {
    auto& maker = *CharaMakeManager::Instance;
    if (!maker.Save(0) || !maker.Save(1)) return;      // a dialog says why; nothing that was made is lost
    maker.isFade = true;
    FadeManager::Instance()->LoadScene(CharaMakeManager::StartsGame ? "LoadGameLaunch" : "Title", 1);
    if (auto banner = BannerAdManager::Instance) banner->BannerHide();
}
