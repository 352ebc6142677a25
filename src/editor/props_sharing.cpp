/*
 * Carries layouts to the server and back: uploads the saved one, fetches lists, looks up an id,
 * downloads, likes and deletes. Apart from bookmarks, a request begins in a plain method that
 * tests hasService and starts a routine; the routine holds a Connecting sign, awaits its request
 * and reads the text only after hasAnswer. A downloaded layout goes through Arrive, which parks it
 * in Waiting and may ask the player, and then through PutUp, which gives it to Rebuild. PutUp also
 * sets NowPID, the id that Like sends.
 */
#include "core/localize.hpp"
#include "core/string_split.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "looks/markers.hpp"
#include "online/answers.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/contains.hpp"
#include "platform/device.hpp"
#include "platform/log.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "talk/sentaku_manager.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("DLSharePropsPanels", &M::DLSharePropsPanels);
    it.field("PropsLikeButton", &M::PropsLikeButton);
    it.field("ResetNonEditableSharePropsButtonObj", &M::ResetNonEditableSharePropsButtonObj);
    it.field("SharePropsListWindow", &M::SharePropsListWindow);
    it.field("SharePropsOpenListPanel", &M::SharePropsOpenListPanel);
    it.field("SharePropsEnterPropsNumPanel", &M::SharePropsEnterPropsNumPanel);
    it.field("SharePropsButtonLeft", &M::SharePropsButtonLeft);
    it.field("SharePropsButtonRight", &M::SharePropsButtonRight);
    it.field("PropsSortUIs", &M::PropsSortUIs);
    it.field("SharePropsLogindUIs", &M::SharePropsLogindUIs);
    it.field("SharePropsNonLoginUIs", &M::SharePropsNonLoginUIs);
    it.field("SharePropsListScroll", &M::SharePropsListScroll);
    it.field("SharePropsUploadWindow", &M::SharePropsUploadWindow);
    it.field("SharePropsTitleText", &M::SharePropsTitleText);
    it.field("SharePropsSlotNumText", &M::SharePropsSlotNumText);
    it.field("SharePropsCntText", &M::SharePropsCntText);
    it.field("SharePropsLanguageText", &M::SharePropsLanguageText);
    it.field("SharePropsAgreeToggle", &M::SharePropsAgreeToggle);
    it.field("SharePropsCanEditToggle", &M::SharePropsCanEditToggle);
    it.field("SharePropsOpenListToggle", &M::SharePropsOpenListToggle);
    // The calls of later name these handlers by the same strings, so a name has to change in both
    // places.
    it.handler("UploadLockRelease", &M::UploadLockRelease);
    it.handler("ConnectWaitDecay", &M::ConnectWaitDecay);
    it.handler("RefreshBookmarkList", &M::RefreshBookmarkList);
    return true;
}();

constexpr int Building = 1;                            // the kind of set that all are

static bool isOn(const Ref<Toggle>& toggle) { return toggle && toggle->isOn(); }
static int  version() { return SettingManager::Instance ? SettingManager::Instance->PropsVerInt : 0; }
static std::string address(const char* folder) { return URLManager::SharePropsBaseURL + folder; }

static void refuse(const std::string& message) {
    tellPlayer(message);
    ButtonSetting::PlayButtonSoundBu();
}

// For answers that came from the server; refuse is for words of our own.
static void refuseWith(const std::string& answer) {
    answers::tellRefusal(answer);
    ButtonSetting::PlayButtonSoundBu();
}

// ---- Up ----

void PropsSharing::ItemPropsUploadStart() {
    auto& it = editor();
    if (!hasService()) return;
    if (SharePropsUpCnt > 0) {
        SharePropsUpCnt++;                             // whoever is impatient waits longer
        return tellPlayer("You cannot post continuously. Please wait for a while.");
    }
    // The lock runs from the start of the upload, not its end, and a failed upload does not lift
    // it.
    SharePropsUpCnt = 1;
    it.later("UploadLockRelease", 10);
    it.start(Upload(it.SaveSlotNum < it.PropsTitles.size() ? it.PropsTitles[it.SaveSlotNum] : ""));
}

// Each run takes one off and waits again while something is left. One upload means one wait of 10;
// two impatient tries meanwhile raise the count to 3 and make it three waits.
void PropsSharing::UploadLockRelease() {
    if (--SharePropsUpCnt >= 1) editor().later("UploadLockRelease", 10);
    else SharePropsUpCnt = 0;
}

// The title is taken by value because the routine goes on after its caller has returned, when a
// reference to the caller's temporary string would dangle. Download takes its strings by value for
// the same reason.
Routine PropsSharing::Upload(std::string title) {
    auto& it = editor();
    bool  editable = isOn(SharePropsCanEditToggle);
    // An editable layout goes up under its own key, any other under the NonEditable key. The
    // renaming must succeed before the request is made, as the upload is asked for by the name in
    // sent.
    std::string key = it.GetItemPropsSaveFileName(), sent = editable ? key : Layout::key(Layout::NonEditable);
    try {
        if (!editable) it.Rename(key, sent);           // whoever gets it knows by its name that it is only to be looked at
    } catch (const std::exception& failure) {
        logWarning(failure.what());
        refuse("データが異常です。");
        co_return;
    }
    OvrelWeb   request(address(URLManager::SharePropsUploadURL));
    // Being local, the sign ends with the routine, whichever co_return is taken.
    Connecting sign;
    if (!sign) co_return;
    co_await end(it.start(request.UploadFileProps(sent, true, title, version(), SettingManager::yuaidhi, Building, editable, device().language,
                                                  it.NowPropsCnt, isOn(SharePropsOpenListToggle))));
    if (!hasAnswer(request)) co_return;
    int64_t issued = answers::number(request.text());
    // A zero means that the answer holds no id, so its text is passed on as the refusal.
    if (!issued) {
        refuseWith(request.text());
        co_return;
    }
    if (auto dialog = CanvasSerihuLongManager::Instance)
        dialog->Show(inFours(issued), Localize::FindMessage("send completely. A prop ID has been issued."), true, true);
    show(SharePropsUploadWindow, false);
}

// ---- The list ----

void PropsSharing::SharePropsGetList(int sort) {
    if (SharePropsListWindowPanelNum == Bookmarks) return RefreshBookmarkList();
    if (hasService()) editor().start(GetList(sort));
}

// Takes half off and comes back until nothing is left. A single list request adds 1, which two
// runs bring back to 0; a request made before that first waits for the rest.
void PropsSharing::ConnectWaitDecay() {
    SettingManager::ConnectWait = std::max(SettingManager::ConnectWait - .5f, 0.f);
    if (SettingManager::ConnectWait > 0) editor().later("ConnectWaitDecay", 1);
}

Routine PropsSharing::GetList(int sort) {
    auto&      it = editor();
    OvrelWeb   request(address(URLManager::SharePropsListURL));
    Connecting sign;
    if (!sign) co_return;
    // Copied before the first wait, since the members can change while the routine sleeps. The
    // request and the arrow buttons thus speak of the same offset, and the panel can be compared
    // once the answer is there.
    int panel = SharePropsListWindowPanelNum, offset = SharePropsListOffset;
    std::string only;
    if (SameLanuguageOnly) only = device().language;
    if (SettingManager::ConnectWait > 0) co_await realSeconds(SettingManager::ConnectWait);
    SettingManager::ConnectWait += 1;                  // many requests in a row come slower and slower
    // One chain of runs is enough; a second beside it would let the wait sink twice as fast.
    if (!it.waitsFor("ConnectWaitDecay")) it.later("ConnectWaitDecay", 1);
    co_await end(it.start(request.GetSharePropsList(version(), SettingManager::yuaidhi, Building, isOn(SharePropsCanEditToggle), device().language,
                                                    it.NowPropsCnt, isOn(SharePropsOpenListToggle), sort, offset, SharePropsListGetLength, OnlyMyProps,
                                                    only, ShowSample)));
    if (!hasAnswer(request) || panel != SharePropsListWindowPanelNum) co_return;       // somebody has turned the page meanwhile
    auto                   parts = StringSplit::Split(request.text(), "<split>");
    std::vector<SharedSet> rows;
    for (size_t i = 0; i < parts.size() && i < static_cast<size_t>(SharePropsListGetLength); i++)
        if (auto set = SharedSet::read(parts[i])) rows.push_back(*set);
        else if (!parts[i].empty()) logWarning("a shared layout's row does not read");
    // If not one row reads, the answer is taken for a message and told to the player. The old rows
    // are replaced by the empty list all the same.
    if (rows.empty() && !request.text().empty()) answers::tellRefusal(request.text());
    rows_ = std::move(rows);
    // Gets the number of all parts, with those that did not read or went beyond
    // SharePropsListGetLength, and not the number of rows.
    RefreshSharePropsListLeftRightButton(offset, static_cast<int>(parts.size()));
    SharePropsListReload();
}

// ---- Down ----

void PropsSharing::ItemPropsDLCheck(int64_t id, int wanted) {
    if (hasService()) editor().start(Check(id, wanted));
}

Routine PropsSharing::Check(int64_t id, int wanted) {
    // Places in the answer once it is split. Author is the last one needed and so serves as the
    // length test too: fewer than four parts are a refusal.
    enum Part { Title = 2, Author = 3 };
    OvrelWeb   request(address(URLManager::SharePropsUploadURL));
    Connecting sign;
    if (!sign) co_return;
    co_await end(editor().start(request.DownloadCheck(id, SettingManager::yuaidhi, wanted)));
    if (!hasAnswer(request)) co_return;
    auto parts = StringSplit::Split(request.text(), "<split>");
    if (parts.size() <= Author || parts[0].starts_with("<")) {    // somebody's page
        refuseWith(request.text());
        co_return;
    }
    // Keeps the id and the author for AnswerDownload, which is told nothing but the option. A new
    // lookup that succeeds replaces the earlier one.
    found_ = {};
    found_.pid = id;
    found_.title = answers::line(parts[Title], SharedSet::LongestTitle);
    found_.name = answers::line(parts[Author], SharedSet::LongestName);
    ButtonSetting::PlayButtonSoundEnter();
    if (auto choice = SentakuManager::Instance)
        choice->ShowSentaku(SentakuKind::PropsDownloadCheck, std::to_string(id) + "\n" + found_.title + "\n" + found_.name, {Localize::FindButton("Download")}, {});
}

// Only option 1 downloads, and a pid of 0 means that nothing has been found yet.
void PropsSharing::AnswerDownload(int option) {
    if (option == 1 && found_.pid) ItemPropsDownloadStart(found_.pid, "", found_.name);
}

void PropsSharing::ItemPropsDownloadStart(int64_t id, const std::string& filename, const std::string& author) {
    auto& it = editor();
    if (it.isLoading) return ButtonSetting::PlayButtonSoundBu();
    if (hasService()) it.start(Download(id, filename, author));
}

Routine PropsSharing::Download(int64_t id, std::string filename, std::string author) {
    auto&      it = editor();
    OvrelWeb   request(address(URLManager::SharePropsUploadURL));
    Connecting sign;
    if (!sign) co_return;
    co_await end(it.start(request.DownloadProps(id, SettingManager::yuaidhi, version())));
    if (!hasAnswer(request)) co_return;
    if (answers::isPlain(request.text()) && !request.text().empty()) {     // a layout is packed
        refuseWith(request.text());
        co_return;
    }
    try {
        constexpr size_t longestEditable = 15;         // a longer name marks a set that is only to be looked at
        std::string bytes = GZipCompressor::DecompressByte(request.data()), key = Layout::keyIn(bytes);
        // The key found in the bytes is used unless the caller names another valid one that the
        // bytes really contain, recognised by its entry ending in "Transform".
        if (Layout::isKey(filename) && contains(bytes, filename + "Transform")) key = filename;
        // A key of 15 characters can still be edited, one of 16 cannot, and the NonEditable key
        // never can, whatever its length.
        Arrived set{Layout::readBytes(bytes, key), id, author, key != Layout::key(Layout::NonEditable) && key.size() <= longestEditable};
        // Thrown to the catch below, so that a layout without things ends in the same message as
        // one that cannot be read.
        if (set.layout.things.empty()) throw std::runtime_error("nothing of it can stand here");
        Arrive(std::move(set));
    } catch (const std::exception& failure) {
        logWarning("a shared layout: " + std::string(failure.what()));
        refuse("データが異常です。");
    }
}

/// Whoever has built something is asked what becomes of it.
void PropsSharing::Arrive(Arrived set) {
    auto& it = editor();
    // Asked again although ItemPropsDownloadStart has done so, because another loading can have
    // begun while the download ran.
    if (it.isLoading) return ButtonSetting::PlayButtonSoundBu();
    // Counted before the set is moved into Waiting, which takes its things along. Adding to what
    // stands is offered up to and including MostThings; beyond that its label is left empty.
    size_t most = Layout::MostThings, together = set.layout.things.size() + static_cast<size_t>(it.PropslistObjs.size());
    Waiting = std::move(set);
    // With nothing placed there is nothing to ask, and the set goes up at once. Otherwise it stays
    // in Waiting until PutUp fetches it or a later arrival takes its place.
    if (it.PropslistObjs.empty()) return PutUp(true);
    if (auto choice = SentakuManager::Instance)
        choice->ShowSentaku(SentakuKind::CharaEditPropsLoad, Localize::FindKey("置いた小道具を全部消しますか？"),
                            {Localize::FindKey("全部消す"), together <= most ? Localize::FindKey("Additional load") : "", Localize::FindKey("いいえ")}, {});
}

void PropsSharing::PutUp(bool replace) {
    auto& it = editor();
    if (!Waiting) return;
    // Taken out and reset before anything is built, so a second call finds Waiting empty and
    // returns instead of building the set twice.
    Arrived set = std::move(*Waiting);
    Waiting.reset();
    SharePropsLockReset();
    NowPID = set.id;
    auto write = [](const Ref<Text>& label, const std::string& text) {
        if (label) label->text = text;
    };
    write(it.NowDLPropsTitleText, answers::line(set.layout.title, SharedSet::LongestTitle));
    // The author written in the layout itself comes first; the name that came with the request
    // only fills in when there is none.
    write(it.NowDLPropsAuthorText, answers::line(set.layout.author.empty() ? set.author : set.layout.author, SharedSet::LongestName));
    // No liking from the list of one's own sets, nor without the yuaidhi that Like has to send.
    show(PropsLikeButton, !OnlyMyProps && !SettingManager::yuaidhi.empty());
    show(ResetNonEditableSharePropsButtonObj, !set.editable);
    for (auto& panel : DLSharePropsPanels) show(panel, true);
    show(SharePropsListWindow, false);
    ButtonSetting::PlayButtonSoundEnter();
    // Stands last because the layout is moved away here, while its title and author are read
    // above.
    it.Rebuild(std::move(set.layout), replace, true, set.editable);
}

// ---- What one thinks of it ----

void PropsSharing::SharePropsLike() {
    if (hasService()) editor().start(Like());
}

Routine PropsSharing::Like() {
    OvrelWeb   request(address(URLManager::SharePropsLikeURL));
    Connecting sign;
    if (!sign) co_return;
    co_await end(editor().start(request.SharePropsLike(std::to_string(NowPID), SettingManager::yuaidhi, SettingManager::pasu)));
    if (!hasAnswer(request)) co_return;
    auto& answer = request.text();
    if (answers::agrees(answer)) {
        SettingManager::AddSystemMessage(Localize::FindMessage("いいねしました。"), 5);
        RefreshSharePropsUIs();
    } else if (answers::isPlain(answer) && contains(answer, "Duplicate")) tellPlayer("You have already liked this props.");
    else {
        answers::tellRefusal(answer);
        // The button goes after a like, after a duplicate and after an answer with "Error" in it.
        // Any other answer leaves it for another try.
        if (!contains(answer, "Error")) co_return;     // then it was not the server, and one may try again
    }
    show(PropsLikeButton, false);
}

void PropsSharing::SharePropsDeleteMyProps() {
    if (hasService()) editor().start(Delete());
}

Routine PropsSharing::Delete() {
    OvrelWeb   request(address(URLManager::SharePropsDeleteMyPropsURL));
    Connecting sign;
    if (!sign) co_return;
    // DeletePID is read only after this pause, so it must keep its value until then.
    co_await realSeconds(1.5f);
    co_await end(editor().start(request.SharePropsDelete(std::to_string(DeletePID), SettingManager::yuaidhi, SettingManager::pasu)));
    if (!hasAnswer(request)) co_return;
    // Any plain answer without "Error" counts as done, a looser test than the agrees of Like. The
    // list is then fetched anew in the order last used.
    if (answers::isPlain(request.text()) && !contains(request.text(), "Error")) {
        SettingManager::AddSystemMessage(Localize::FindMessage("Deleted the prop data on the server."), 5);
        SharePropsGetList(SharePropsNowSortNum);
    } else answers::tellRefusal(request.text());
}
