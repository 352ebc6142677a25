/*
 * Runs the editor's account window: it switches between the panels for logging in, making an ID
 * and changing the name, and answers the buttons on them. The ID and password are static strings
 * in SettingManager, while the canvas holds the windows, labels and input fields. The button
 * functions stand in a table under their names and fetch canvas and settings afresh when pressed,
 * doing without whichever is absent. Questions that take time become routines that run on the
 * settings, one at a time.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/device.hpp"
#include "platform/object.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "save/setting_manager.hpp"
#include "start/version.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

// The value is of no interest: initialising this static runs the lambda, and that enters the
// fields under their names.
static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("LoginWindow", &CanvasCharaEditManager::LoginWindow);
    it.field("PanelLogin", &CanvasCharaEditManager::PanelLogin);
    it.field("PanelMakeLoginID", &CanvasCharaEditManager::PanelMakeLoginID);
    it.field("PanelChangeNameLoginID", &CanvasCharaEditManager::PanelChangeNameLoginID);
    it.field("SharePropsNowConnectingWindow", &CanvasCharaEditManager::SharePropsNowConnectingWindow);
    it.field("IDCheckText", &CanvasCharaEditManager::IDCheckText);
    it.field("PassCheckText", &CanvasCharaEditManager::PassCheckText);
    it.field("InputHandleName", &CanvasCharaEditManager::InputHandleName);
    it.field("InputHandleNameF", &CanvasCharaEditManager::InputHandleNameF);
    it.field("IDInput", &CanvasCharaEditManager::IDInput);
    it.field("PassInput", &CanvasCharaEditManager::PassInput);
    return true;
}();

void EditAccount::ShowLoginPanel(Ref<Object> panel) {
    if (!LoginWindow || !panel) return;
    LoginWindow->setActive(true);
    // The panels differ by whether their Canvas is enabled, not by being active, so each panel
    // that is set must carry a Canvas.
    for (auto& one : {PanelLogin, PanelMakeLoginID, PanelChangeNameLoginID})
        if (one) one->get<Canvas>()->setEnabled(one == panel);
    for (auto& tab : LoginWindow->allInChildren<Toggle>(true)) {
        // A tab belongs to the panel that its mark sits on, so the marks follow the panel here
        // even if no tab was pressed.
        if (tab->mark) tab->setSilently(tab->mark->object() == panel.get());
        if (tab->group) tab->group->object()->setActive(panel != PanelChangeNameLoginID);
    }
}

// Around every request, this page's and those of shared layouts.
bool PropsSharing::ShowNowConnecting(bool on) {
    // False comes back only for a switch to on while offline and with a dialog to say so; the
    // waiting window then stays as it was. Switching off hides it, online or not.
    auto dialog = CanvasSerihuLongManager::Instance;
    if (on && dialog && !device().online()) {
        dialog->Show(Localize::FindMessage("Offline : Can't connect"), "", false, false);
        return false;
    }
    if (auto& window = editor().SharePropsNowConnectingWindow) window->setActive(on);
    return true;
}

void EditAccount::HideLoginWindow() {
    if (LoginWindow) LoginWindow->setActive(false);
}

void EditAccount::ShowPassword(bool plain) {
    // The dots are eight whatever the password's length, so they do not give that away. An empty
    // password leaves the label empty.
    if (PassCheckText) PassCheckText->text = plain ? SettingManager::pasu : SettingManager::pasu.empty() ? "" : "••••••••";
}

// ---- Its buttons ----

static const std::string Together = "ID&PASS:";        // before both of them on the clipboard

static void say(const std::string& message) { SettingManager::AddSystemMessage(Localize::FindMessage(message), 5); }

// It takes a plain function pointer, so the lambdas handed to it can capture nothing and have to
// work with the canvas and statics.
static void with(void (*act)(CanvasCharaEditManager&)) {
    if (auto canvas = CanvasCharaEditManager::Instance) act(*canvas);
}

/// One question at a time. The settings ask, so that the answer counts even if this page is closed meanwhile.
static void ask(SettingManager& settings, Routine question) {
    static RoutineHandle underWay;
    // While the handle counts as under way, a further question is dropped, not queued.
    if (!underWay) underWay = settings.start(std::move(question));
}

// When it answers true it has already told the user, by message and sound, so the callers simply
// stop.
static bool isBlank(const TextField& name) {
    if (!name.text.empty()) return false;
    say("The name is blank.");
    ButtonSetting::PlayButtonSoundBu();
    return true;
}

static void makeAccount(ButtonSetting&) {
    auto canvas = CanvasCharaEditManager::Instance;
    auto settings = SettingManager::Instance;
    // isBlank comes last because it needs the field to exist and speaks up itself; without
    // settings there is no message either.
    if (canvas && canvas->InputHandleNameF && settings && !isBlank(*canvas->InputHandleNameF))
        ask(*settings, settings->MakeLoginID(canvas->InputHandleNameF->text, device().language));
}

static void rename(ButtonSetting&) {
    auto canvas = CanvasCharaEditManager::Instance;
    auto settings = SettingManager::Instance;
    if (canvas && canvas->InputHandleName && settings && !isBlank(*canvas->InputHandleName))
        ask(*settings, settings->ChangeNameID(canvas->InputHandleName->text, device().language));
}

static void paste(ButtonSetting&) {
    auto        canvas = CanvasCharaEditManager::Instance;
    std::string text = device().paste();
    size_t      at = text.find(Together);
    if (at == text.npos || !canvas) return ButtonSetting::PlayButtonSoundBu();
    // Whatever stands before the marker is skipped, as is the rest after the second comma.
    // "ID&PASS:abc,xyz," gives the ID abc and the password xyz; "ID&PASS:abc," has no second part
    // and only makes the sound.
    std::istringstream both(text.substr(at + Together.size()));
    std::string        id, password;
    if (!std::getline(both, id, ',') || !std::getline(both, password, ',')) return ButtonSetting::PlayButtonSoundBu();
    // Both parts were read before either field is written, so a text that does not fit leaves the
    // fields as they were.
    if (canvas->IDInput) canvas->IDInput->text = id;
    if (canvas->PassInput) canvas->PassInput->text = password;
}

static void logOut(ButtonSetting&) {
    // Emptied first, so that the save and the refresh after it find nobody logged in. ShowLoginID,
    // too, goes by whether yuaidhi is empty.
    SettingManager::yuaidhi = SettingManager::pasu = SettingManager::opnyuaidhi = "";
    if (SettingManager::Instance) SettingManager::Instance->SaveSystem(true);
    with([](auto& canvas) {
        canvas.RefreshSharePropsUIs();
        canvas.HideLoginWindow();                          // it shows whose account it was
    });
}

static void showOwnAccount(ButtonSetting&) {
    if (SettingManager::Instance) SettingManager::Instance->RefreshSharePropsLoginUI();
    with([](auto& canvas) { canvas.ShowLoginPanel(canvas.PanelChangeNameLoginID); });
}

static const Calls<ButtonSetting> calls{
    {"ShowLoginID", [](ButtonSetting& button) {
        if (!SettingManager::yuaidhi.empty()) return showOwnAccount(button);           // who is logged in wants to see it
        with([](auto& canvas) { canvas.ShowLoginPanel(canvas.PanelLogin); });
    }},
    {"ShowMakeLoginID", [](ButtonSetting&) { with([](auto& canvas) { canvas.ShowLoginPanel(canvas.PanelMakeLoginID); }); }},
    {"ShowChangeNameLoginID", showOwnAccount},
    {"MakeLoginID", makeAccount},
    {"ChangeNameLoginID", rename},
    {"Login", [](ButtonSetting&) { if (auto settings = SettingManager::Instance) ask(*settings, settings->Login()); }},
    {"ResetID", logOut},
    {"CopyIDpass", [](ButtonSetting&) {
        // The same form that paste takes apart; the last comma ends the password, so that text
        // added behind it does no harm.
        device().copy(Together + SettingManager::yuaidhi + "," + SettingManager::pasu + ",");
        say("Copied the ID and the password");
    }},
    {"PasteIDpass", paste},
    {"ShowPassword", [](ButtonSetting&) {
        // The label itself is the memory: if it shows the password it goes back to dots, otherwise
        // to plain text.
        with([](auto& canvas) { if (canvas.PassCheckText) canvas.ShowPassword(canvas.PassCheckText->text != SettingManager::pasu); });
    }},
};
