// Pages outside the game, opened in the device's browser. Each address comes with the deployment; nothing that anybody typed or sent is part of it.
#include "core/localize.hpp"
#include "online/answers.hpp"
#include "online/url_manager.hpp"
#include "platform/enum_members.hpp"
#include "start/version.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static void open(const std::string& base, const std::string& rest = "") {
    ButtonSetting::PlayButtonSoundEnter();
    if (base.empty()) tellPlayer("This page has no address yet.");
    else if (!URLManager::OpenURL(base + rest)) tellPlayer("The browser could not be opened.");
}

static const Calls<ButtonSetting> calls{
    {"ButtonReview", [](ButtonSetting&) { open(URLManager::ReviewAndroidURL); }},
    {"ButtonOpenURLBugReport", [](ButtonSetting&) {
        auto page = URLManager::BaseURL.empty() ? "" : URLManager::BugReportURL;
        open(page, std::string(GameIdentifier) + "&ver=" + GameVersion + "&free=free&lang=" + enumName(Localize::CurrentLanguageKey));
    }},
};
