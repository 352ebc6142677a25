/*
 * Shows a title and a long text with one button, which either copies the title or sends both as a
 * report. Show sets the mode and the labels, Copy acts on that mode, and SendToDeveloper waits for
 * the server and writes the outcome into the same text label. The flag sending_ links them: Copy
 * raises it, Show lowers it, and the routine looks at it after its wait.
 */
#include "ui/canvas_serihu_long_manager.hpp"

#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "online/url_manager.hpp"
#include "platform/device.hpp"
#include "platform/enum_members.hpp"
#include "platform/files.hpp"
#include "platform/http.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "start/version.hpp"
#include "town/town_messages.hpp"
#include "ui/calls.hpp"

static const Register<CanvasSerihuLongManager> type("CanvasSerihuLongManager", [](Fields<CanvasSerihuLongManager>& it) {
    it.field("Sname", &CanvasSerihuLongManager::Sname);
    it.field("Schat", &CanvasSerihuLongManager::Schat);
    it.field("ButtonText", &CanvasSerihuLongManager::ButtonText);
    it.field("ButtonCopy", &CanvasSerihuLongManager::ButtonCopy);
});
static const Calls<CanvasSerihuLongManager> buttons{
    {"Copy", &CanvasSerihuLongManager::Copy},
};

void CanvasSerihuLongManager::onWake() {
    Instance = this;
    object()->setActive(false);
}

/// Where files lie often holds their owner's name, which goes to nobody.
static std::string withoutFolders(std::string text) {
    const char* home = std::getenv("HOME");
    // The game's own folder comes first: if it lies below HOME, replacing HOME would break it up
    // and it would no longer be found. The length test skips an empty HOME, which would match for
    // ever, and a bare "/". With the folder "/home/me/game", "/home/me/game/a.txt" becomes
    // "…/a.txt".
    for (const std::string& folder : {files::folder().string(), std::string(home ? home : "")})
        for (size_t at; folder.size() > 1 && (at = text.find(folder)) != text.npos;) text.replace(at, folder.size(), "…");
    return text;
}

void CanvasSerihuLongManager::Show(const std::string& title, const std::string& text, bool showButton, bool copyMode) {
    CopyMode = copyMode;
    // A report may still be under way for the previous text; as long as the flag is down, its
    // answer does not overwrite the new one.
    sending_ = false;
    // Both texts are shortened before they reach the labels. Copy and SendToDeveloper read them
    // back from there, so the same shortened words leave the dialog.
    if (Sname) Sname->text = withoutFolders(title);
    if (Schat) Schat->text = withoutFolders(text);
    if (ButtonCopy) ButtonCopy->setActive(showButton);
    object()->setActive(true);
    if (showButton && ButtonText) ButtonText->text = Localize::FindButton(copyMode ? "Copy" : "Send to the Developer");
}

void CanvasSerihuLongManager::Copy() {
    if (CopyMode) {
        device().copy(Sname->text);
        if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindMessage("Copied the ID"), 5);
        return;
    }
    sending_ = true;
    ButtonCopy->setActive(false);                      // one dialog sends once
    Invoker::Instance()->start(SendToDeveloper(URLManager::BugReportURL));         // also if the player closes it at once
}

Routine CanvasSerihuLongManager::SendToDeveloper(std::string address) {
    constexpr int firstRefusal = 400;
    // An address that isPrivate turns down ends the routine before any request is made, and the
    // dialog says so.
    if (!isPrivate(address)) {
        Schat->text = Localize::FindMessage("Sharing is off: no service is set.");
        co_return;
    }
    bool english = Localize::CurrentLanguageKey == LanguageKey::English;
    address += std::string(GameIdentifier) + "&ver=" + GameVersion + "&free=free&lang=" +
               (english ? "eng" : enumName(Localize::CurrentLanguageKey)) + "&w=1";
    // The labels are read here, before the first wait, so a later Show does not change what this
    // report contains.
    HttpRequest report(address, {{"kaki", Sname->text + " " + Schat->text + " " + device().model}}, 0);
    while (report.state() == HttpState::Waiting) co_await nextFrame();
    if (!sending_) co_return;                          // it tells of something else by now
    // Three outcomes: no answer gives the request's own error, a status such as 404 gives the
    // refusal, and one below 400 gives the thanks.
    Schat->text = report.state() != HttpState::Answered ? report.error()
                  : report.status() >= firstRefusal     ? Localize::FindMessage("The server could not do that.")
                                                        : Localize::FindEvent("送信ありがとうございました。");
}
