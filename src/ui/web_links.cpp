// Pages outside the game, opened in the device's browser. Each address comes with the deployment; nothing that anybody typed or sent is part of it.
#include "core/localize.hpp"
#include "online/answers.hpp"
#include "online/url_manager.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "start/version.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static void open(const std::string& base, const std::string& rest = "") {
    ButtonSetting::PlayButtonSoundEnter();
    if (base.empty()) tellPlayer("This page has no address yet.");
    else if (!URLManager::OpenURL(base + rest)) tellPlayer("The browser could not be opened.");
}

/// On a button that opens one, or asks the service for sharing: it hides where the deployment names none.
class WebLink : public Component {
public:
    bool shares = false;

    void onEnable() override {
        auto button = object()->get<Button>();
        bool review = button && button->press.ends_with("ButtonReview");
        if ((shares ? URLManager::SharePropsBaseURL : review ? URLManager::ReviewAndroidURL : URLManager::BaseURL).empty()) object()->setActive(false);
    }
};
static const Register<WebLink> webLink("WebLink", [](Fields<WebLink>& it) { it.field("shares", &WebLink::shares); });

static const Calls<ButtonSetting> calls{
    {"ButtonReview", [](ButtonSetting&) { open(URLManager::ReviewAndroidURL); }},
    {"ButtonOpenURLBugReport", [](ButtonSetting&) {
        auto page = URLManager::BaseURL.empty() ? "" : URLManager::BugReportURL;
        open(page, std::string(GameIdentifier) + "&ver=" + GameVersion + "&free=free&lang=" + enumName(Localize::CurrentLanguageKey));
    }},
};
