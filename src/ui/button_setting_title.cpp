#include "ui/button_setting.hpp"

#include "core/fade_manager.hpp"
#include "core/load_game_manager.hpp"
#include "core/localize.hpp"
#include "core/title_manager.hpp"
#include "maker/chara_make_manager.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "save/setting_manager.hpp"
#include "save/system_setting_manager.hpp"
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
    Fields<ToggleSetting> toggles(typeOf<ToggleSetting>());
    toggles.handler("SelectSlot", &ToggleSetting::SelectSlot);
    toggles.handler("SelectLanguage", &ToggleSetting::SelectLanguage);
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
    else if (!startsOver) ButtonStart();
}

void ButtonSetting::ButtonStart() {
    if (auto way = LoadGameManager::Instance()) way->LoadFlag = false;
    PlayButtonSoundEnter();
    FadeManager::Instance()->LoadScene("LoadGameLaunch", 0.5f);
}

void ButtonSetting::ButtonLoad1GameOnTitle() {
    PlayButtonSoundEnter();
    if (auto way = LoadGameManager::Instance()) way->LoadFlag = SettingManager::Instance->ContinueFlag = true;
    FadeManager::Instance()->LoadScene("LoadGameLaunch", 1);
}

void ButtonSetting::ButtonAvator() {
    PlayButtonSoundEnter();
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
    Localize::RefreshLocalizeUIs();
    Localize::RefreshLocalizeDics();
    Localize::RefreshLocalizeStrs();
}

void ButtonSetting::ButtonShowSystemSettingOnTitle(bool open) {
    PlayButtonSound();
    TitleManager::Instance->ShowSystemSetting(open);
}

void ButtonSetting::ShowCredit() {
    PlayButtonSoundEnter();
    SystemSettingManager::Instance->CanvasCredit->setActive(true);
}

// ---- From the character maker back to it ----

void ButtonSetting::ButtonTitleOnCharaMake() {
    auto maker = CharaMakeManager::Instance;
    if (!maker || maker->isFade) return;
    PlayButtonSoundEnter();
    later("BackToTitleFromMaker", 0.01f);
}

void ButtonSetting::BackToTitleFromMaker() {
    auto& maker = *CharaMakeManager::Instance;
    maker.isFade = true;
    maker.Save(0);
    maker.Save(1);
    FadeManager::Instance()->LoadScene("Title", 1);
    if (auto banner = BannerAdManager::Instance) banner->BannerHide();
}
