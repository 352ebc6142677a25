// What others have built, what the player shares, bookmarks, and the way to a set.
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "effects/animators.hpp"
#include "effects/destroy_manager.hpp"
#include "looks/markers.hpp"
#include "online/answers.hpp"
#include "platform/device.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/letters.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "save/setting_manager.hpp"
#include "talk/sentaku_manager.hpp"
#include "things/desk_obj_manager.hpp"
#include "things/pointers.hpp"
#include "town/town_camera.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/toggle_setting.hpp"

static void say(const std::string& message) { SettingManager::AddSystemMessage(message, 5); }

// ---- The window ----

void PropsSharing::ShowSharePropsList(int panel) {
    // Bookmarks are kept in the settings' file, so that panel opens even where hasService() says
    // no; the other three stop here.
    if (panel != Bookmarks && !hasService()) return;
    // Compared before the number is overwritten below, for it decides whether the rows on view
    // belong to another panel.
    bool other = panel != SharePropsListWindowPanelNum;
    OnlyMyProps = panel == MyLayouts;
    SharePropsListWindowPanelNum = panel;
    // Bookmarks come as one list without pages, so neither arrow has anywhere to lead.
    if (panel == Bookmarks) RefreshSharePropsListLeftRightButton(0, 0);
    // Rows of the panel just left go at once. fill() draws by the panel that is marked now and
    // would give them the wrong heart and delete button.
    if (other) SharePropsListRefresh();
    show(SharePropsListWindow, true);
    show(SharePropsOpenListPanel, panel != EnterNumber);
    show(SharePropsEnterPropsNumPanel, panel == EnterNumber);
    // The first two sorting controls also serve bookmarks; those from the third on show only for
    // the server's lists, and none while a number is typed.
    for (size_t i = 0; i < PropsSortUIs.size(); i++) show(PropsSortUIs[i], panel != EnterNumber && (i < 2 || panel != Bookmarks));
    // Coming back to the same panel keeps its rows and its page. On the very first opening
    // OpenList is already marked, so only the empty rows_ brings the list in.
    if ((panel == OpenList || panel == MyLayouts) && (other || rows_.empty())) SharePropsFirstPage();
    if (panel == Bookmarks) RefreshBookmarkListInvoke();
    RefreshSharePropsUIs();
}

void PropsSharing::RefreshSharePropsUIs() {
    // An empty yuaidhi counts as not logged in. One group of parts shows exactly when the other is
    // hidden.
    bool known = !SettingManager::yuaidhi.empty();
    for (auto& part : SharePropsLogindUIs) show(part, known);
    for (auto& part : SharePropsNonLoginUIs) show(part, !known);
}

void PropsSharing::SharePropsFirstPage() {
    // An offset counted in another order or choice would point at unrelated rows, so every change
    // of these begins at the first page.
    SharePropsListOffset = 0;
    SharePropsGetList(SharePropsNowSortNum);
}

void PropsSharing::RefreshSharePropsListLeftRightButton(int offset, int count) {
    bool pages = SharePropsListWindowPanelNum != Bookmarks;
    show(SharePropsButtonLeft, pages && offset != 0);
    // The right arrow needs more rows than a page holds: with 30 to a page, a count of 30 hides it
    // and 31 shows it.
    show(SharePropsButtonRight, pages && count > SharePropsListGetLength);
}

// ---- Its rows ----

/// As much of it as its place holds in letters that can still be read.
static std::string fitting(const Object& place, std::string text) {
    constexpr float smallest = 14;
    float           room = place.get<Place>()->size.x;
    bool            bold = place.get<Text>()->bold;
    // Measured at the smallest letters, so a text that could still shrink to fit is not cut. One
    // letter goes each turn, and the loop ends at 0 even where the place has no width.
    for (int most = letters::count(text); most > 0 && letters::width(text, smallest, bold) > room;) text = answers::line(text, --most);
    return text;
}

static void fill(Object& row, const SharedSet& set, bool bookmarks) {
    auto write = [&](const char* name, const std::string& text) {
        auto place = row.find(name);
        place->get<Text>()->text = fitting(*place, text);
    };
    // The player's own layout has a date but no builder's name. The date is needed too: bookmarks
    // carry none, so one with an empty author is not taken for an own layout.
    bool own = set.name.empty() && !set.date.empty();
    // A set made for version 6 does not fit a game at 5 and shows Update in place of Download and
    // Copy. Bookmarks keep ver at 0, as their version is not remembered.
    bool fits = !SettingManager::Instance || SettingManager::Instance->PropsVerInt >= set.ver;
    write("Name", set.title);
    write("Author", set.name);
    write("Likes", set.pop);
    write("Count", set.PropsCnt);
    write("Kind", Localize::FindButton(set.canedit ? "Can be edited" : "Only to look at"));
    write("Date", set.date);
    show(row.find("Listed"), own && set.openlist);
    show(row.find("Heart"), !bookmarks);
    show(row.find("Delete"), own || bookmarks);
    show(row.find("Download"), fits);
    show(row.find("Copy"), fits);
    show(row.find("Update"), !fits);
    // The buttons inside the row know nothing of the set; rowOf() finds this marker, and download,
    // copy and delete take the number or file name from it.
    auto marker = row.get<longScript>();
    marker->longnum = set.pid;
    marker->str = set.filename;
}

void PropsSharing::SharePropsListClear() { rows_.clear(); }

void PropsSharing::SharePropsListReload() {
    if (!SharePropsListScroll) return;
    // Both functions hold this and look into rows_ whenever the scroll asks, so they see its
    // present state, not a copy. After rows_ changes, a reload must follow, or the scroll still
    // shows the former rows.
    SharePropsListScroll->Count = [this] { return static_cast<int>(rows_.size()); };
    SharePropsListScroll->Fill = [this](int index, Object& row) { fill(row, rows_[static_cast<size_t>(index)], SharePropsListWindowPanelNum == Bookmarks); };
    SharePropsListScroll->ScrollTo(0);
}

void PropsSharing::SharePropsListRefresh() {
    SharePropsListClear();
    SharePropsListReload();
}

// ---- Bookmarks ----

static int bookmarks() {                               // five lists in the settings' file; what is there in all of them counts
    using P = PropsSharing;
    return std::min({P::PropsBookMarkNum.size(), P::PropsBookMarkTitle.size(), P::PropsBookMarkAuthor.size(), P::PropsBookMarkPropsCnt.size(),
                     P::PropsBookMarkEditable.size()});
}

static void saveSettings() {
    if (auto settings = SettingManager::Instance) settings->SaveSystem(true);
}

void PropsSharing::AddToBookmark() {
    auto& it = editor();
    // The number alone tells bookmarks apart; a set whose title has changed since is still the
    // same one.
    if (PropsBookMarkNum.holds(NowPID)) {
        say(Localize::FindMessage("Already bookmarked."));
        return ButtonSetting::PlayButtonSoundBu();
    }
    ButtonSetting::PlayButtonSoundEnter();
    say(Localize::FindButton("Added to bookmark."));
    auto written = [](const Ref<Text>& label) { return label ? label->text : std::string(); };
    // One bookmark is the same index in five lists, so all of them grow together here. A missing
    // label still adds an empty text, which keeps them in step.
    PropsBookMarkNum.add(NowPID);
    PropsBookMarkTitle.add(written(it.NowDLPropsTitleText));
    PropsBookMarkAuthor.add(written(it.NowDLPropsAuthorText));
    PropsBookMarkPropsCnt.add(static_cast<int16_t>(it.NowDLPropsCnt));
    PropsBookMarkEditable.add(it.NowCanEdit);
    saveSettings();
}

// Comes a moment later, so the window is already open and its panel marked when the rows are
// built.
void PropsSharing::RefreshBookmarkListInvoke() { editor().later("RefreshBookmarkList", .001f); }

void PropsSharing::RefreshBookmarkList() {
    SharePropsListClear();
    int count = bookmarks();
    for (int i = 0; i < count; i++) {
        // With three bookmarks the rows read 2, 1, 0; with sort 1 they read 0, 1, 2. New ones are
        // added at the end, so the highest index is the newest.
        int at = SharePropsNowSortNum == 1 ? i : count - 1 - i;        // the newest first, unless asked otherwise
        SharedSet set;
        set.pid = PropsBookMarkNum[at];
        set.title = PropsBookMarkTitle[at];
        set.name = PropsBookMarkAuthor[at];
        set.PropsCnt = std::to_string(PropsBookMarkPropsCnt[at]);
        set.canedit = PropsBookMarkEditable.items()[static_cast<size_t>(at)];
        rows_.push_back(set);
    }
    SharePropsListReload();
}

void PropsSharing::SharePropsDeleteBookmark() {
    // Nothing is removed for a number that is not found, or for an entry that is missing from one
    // of the lists. Otherwise all five lose the same index, or titles would slip to other numbers.
    if (int at = PropsBookMarkNum.indexOf(DeletePID); at >= 0 && at < bookmarks()) {
        PropsBookMarkNum.removeAt(at);
        PropsBookMarkTitle.removeAt(at);
        PropsBookMarkAuthor.removeAt(at);
        PropsBookMarkPropsCnt.removeAt(at);
        PropsBookMarkEditable.items().erase(PropsBookMarkEditable.items().begin() + at);
    }
    saveSettings();
    RefreshBookmarkList();
}

// ---- Where it stands, and away with it ----

/// Hangs before the camera, in the middle of what an open page leaves free.
class BesidePage : public Component {
public:
    void onStep() override {
        constexpr float low = -.41f, ahead = 1.5f;
        auto eye = Camera::main();
        auto view = TownCamera::here() ? TownCamera::now().m_CameraController : Ref<CameraController>();
        // Height of the view at that distance. With a field of view of 60 degrees it is 2 * 1.5 *
        // tan(30), about 1.73.
        float high = eye ? 2 * ahead * std::tan(radians(eye->fieldOfView / 2)) : 0;
        // Aside is a share of that height: at .1 the arrow hangs about .17 to the negative side.
        // This is a local position, so the object must be a child of the camera.
        object()->setLocalPosition({view ? -view->Aside * high : 0, low, ahead});
    }
};
static const Register<BesidePage> besidePage("BesidePage");

void PropsSharing::SharePropsShowPosition(bool fromRebuild) {
    auto& it = editor();
    Ref<Object> target;
    // An editable set has no parent of its own to search, so Visited stands for it. A set only to
    // look at hangs below SharePropsParent, and its first posable thing is the target.
    if (it.NowCanEdit) {
        target = Visited;
        if (!target) return ButtonSetting::PlayButtonSoundBu();           // all of it was cleared away
    } else {
        auto first = it.SharePropsParent ? it.SharePropsParent->inChildren<ItemEquipPosemode>() : Ref<ItemEquipPosemode>();
        if (!first) return ButtonSetting::PlayButtonSoundBu();
        target = first->object();
    }
    auto things = DeskObjManager::Instance;
    if (!things) return;
    // A tall pillar marks the spot from afar, for 5 on its timer. A rebuild does not raise
    // another, and its colliders are off so that nobody bumps into it.
    if (auto pillar = fromRebuild ? Ref<Object>() : things->GetObj({}, DeskObjType::Obj_Cylinder, false, 0)) {
        pillar->setPosition(target->position());
        pillar->setLocalScale({2, 200, 2});
        for (auto& collider : pillar->allInChildren<Collider>()) collider->setEnabled(false);
        pillar->add<DestroyTimer>()->SetTime(5, false);
    }
    if (Yaji) {
        // The button works as a switch: pressed while the arrow is there, it only takes it away. A
        // rebuild instead removes it at once and goes on to make a new one for the new target.
        if (!fromRebuild) Yaji->destroy();             // the same button again
        if (!fromRebuild) return;
        Yaji->destroyNow();
    }
    auto camera = Camera::main();
    Yaji = camera ? things->GetObj(camera->object(), DeskObjType::YajirusiP, true, 0) : Ref<Object>();
    if (!Yaji) return;
    for (auto& collider : Yaji->allInChildren<Collider>()) collider->destroyNow();
    auto pointer = Yaji->add<LookAtUpdate>();
    pointer->Target = target;
    pointer->DestroyTimerNear = true;
    pointer->SetDistanceText();
    // Placed by hand once, so the arrow does not wait for its first step to reach its place.
    Yaji->add<BesidePage>()->onStep();
    Yaji->setLocalScale({.25f, .25f, .25f});
}

void PropsSharing::SharePropsLockReset() {
    auto& it = editor();
    // Refused during loading, when the things about to be cleared may still be arriving.
    if (it.isLoading) return ButtonSetting::PlayButtonSoundBu();
    if (it.SharePropsParent) {
        auto props = it.SharePropsParent->children();
        // People are let go before the things they may be using are destroyed.
        it.ReleasePeople(props);
        for (auto& prop : props) {
            it.WaysChange(*prop);
            // Hidden first, since destroy() need not take effect at once, unlike destroyNow().
            prop->setActive(false);
            prop->destroy();
        }
    }
    // With the visited set gone, the town counts as the player's own again: editable, with no
    // number on view.
    it.NowCanEdit = true;
    for (auto& panel : DLSharePropsPanels) show(panel, false);
    NowPID = 0;
    if (Yaji) Yaji->destroy();
}

// ---- Buttons ----

static CanvasCharaEditManager& editor() { return *CanvasCharaEditManager::Instance; }

static Ref<longScript> rowOf(const ButtonSetting& button) { return button.object()->inParents<longScript>(); }

static std::string withoutGaps(std::string text) {
    for (std::string gap : {" ", "-", "　"})
        for (size_t at; (at = text.find(gap)) != text.npos;) text.erase(at, gap.size());
    const std::string mark = "PID:";
    // "PID:1234 5678 9012, x" has lost its gaps by now; the mark is at 0 and the comma at 16, so
    // 16 - 0 - 4 = 12 digits remain. Without a comma the length is huge and substr takes all the
    // rest.
    if (size_t at = text.find(mark); at != text.npos) text = text.substr(at + mark.size(), text.find(',', at) - at - mark.size());
    return text;
}

static Ref<TextField> numberField() {
    auto& panel = editor().SharePropsEnterPropsNumPanel;
    return panel ? panel->inChildren<TextField>(true) : Ref<TextField>();
}

static void downloadNumber(ButtonSetting&) {
    constexpr size_t shortest = 8, longest = 18;
    auto        field = numberField();
    std::string typed = field ? withoutGaps(field->text) : "";
    // Only digits pass, and at most 18 of them, which an int64_t always holds; std::stoll below
    // can then neither throw nor overflow.
    if (typed.size() < shortest || typed.size() > longest || typed.find_first_not_of("0123456789") != typed.npos) return ButtonSetting::PlayButtonSoundBu();
    editor().ItemPropsDLCheck(std::stoll(typed), SettingManager::Instance ? SettingManager::Instance->PropsVerInt : 0);
}

/// Of an own layout or a bookmark, after a question.
static void askToDelete(ButtonSetting& button) {
    auto row = rowOf(button);
    if (!row || !SentakuManager::Instance) return;
    bool bookmark = editor().SharePropsListWindowPanelNum == PropsSharing::Bookmarks;
    // The answer comes later and without the row, so the number waits here;
    // SharePropsDeleteBookmark reads it.
    PropsSharing::DeletePID = row->longnum;
    // Both questions offer the same answers, so the kind alone tells whether a bookmark or a
    // layout on the server is meant.
    SentakuManager::Instance->ShowSentaku(bookmark ? SentakuKind::CharaEditDeleteBookmark : SentakuKind::CharaEditDeleteMyProps,
                                          Localize::FindMessage(bookmark ? "Do you want to delete this bookmark?" : "Delete the prop data on the server.Is it OK?"),
                                          {Localize::FindButton("OK"), Localize::FindButton("キャンセル")}, {});
}

void PropsSharing::ShowShareUploadWindow() {
    auto& it = editor();
    // Set to 0 first, so that a count left from another slot cannot pass for this one's.
    it.NowPropsCnt = 0;
    bool there = it.CheckHasPropsSaveData(true, true);
    // A slot without a save and one whose save holds nothing are both refused, each with its own
    // message and the slot's number.
    if (!there || it.NowPropsCnt == 0) {
        ButtonSetting::PlayButtonSoundBu();
        if (auto dialog = CanvasSerihuLongManager::Instance)
            dialog->Show(Localize::FindMessage(there ? "内容がカラです。小道具が何も置かれていません。" : "No Save Data.") + Localize::FindMessage("Slot") + std::to_string(it.SaveSlotNum), "",
                         false, false);
        return;
    }
    if (!hasService()) return;
    auto write = [](const Ref<Text>& label, const std::string& text) {
        if (label) label->text = text;
    };
    write(SharePropsCntText, std::to_string(it.NowPropsCnt));
    write(SharePropsSlotNumText, std::to_string(it.SaveSlotNum));
    write(SharePropsTitleText, it.PropsTitles[it.SaveSlotNum]);
    write(SharePropsLanguageText, Localize::FindKey(device().language));
    show(SharePropsUploadWindow, true);
}

static const Calls<ButtonSetting> buttons{
    {"ShowSharePropsList", [](ButtonSetting&, int panel) { ButtonSetting::PlayButtonSound(); editor().ShowSharePropsList(panel); }},
    {"ShowShareUploadWindow", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); editor().ShowShareUploadWindow(); }},
    {"SendShareProps", [](ButtonSetting&) {
         auto& agreed = editor().SharePropsAgreeToggle;
         // Nothing is sent without agreement, and a missing toggle counts as none given.
         if (agreed && agreed->isOn()) return editor().ItemPropsUploadStart();
         ButtonSetting::PlayButtonSoundBu();
         tellPlayer("同意がない場合、ご利用できません。");
     }},
    {"SharePropsListNextPrev", [](ButtonSetting&, bool next) {
         auto& it = editor();
         ButtonSetting::PlayButtonSound();
         // With 30 to a page, next goes 0, 30, 60; going back from 0 would give -30 and is held at
         // 0.
         it.SharePropsListOffset = std::max(it.SharePropsListOffset + (next ? it.SharePropsListGetLength : -it.SharePropsListGetLength), 0);
         it.SharePropsGetList(it.SharePropsNowSortNum);
     }},
    {"SharePropsDownload", [](ButtonSetting& button) {
         auto row = rowOf(button);
         auto author = row ? row->object()->find("Author") : Ref<Object>();
         // The author is taken as the row shows it, so a name that was cut to fit arrives cut.
         if (row) editor().ItemPropsDownloadStart(row->longnum, row->str, author ? author->get<Text>()->text : "");
     }},
    {"SharePropsDownloadNum", downloadNumber},
    {"SharePropsDelete", askToDelete},
    {"SharePropsShowPosition", [](ButtonSetting&) { editor().SharePropsShowPosition(false); }},
    {"SharePropsLike", [](ButtonSetting&) { editor().SharePropsLike(); }},
    {"SharePropsLockReset", [](ButtonSetting&) { ButtonSetting::PlayButtonSoundEnter(); editor().SharePropsLockReset(); }},
    {"AddToBookmark", [](ButtonSetting&) { editor().AddToBookmark(); }},
    {"CopyPID", [](ButtonSetting& button) {
         // Copied with its mark and in groups of four; withoutGaps() undoes both when a friend
         // pastes it. Success is only told if the device took the text.
         if (auto row = rowOf(button); row && device().copy("PID:" + inFours(row->longnum))) say(Localize::FindMessage("Copied the ID"));
     }},
    {"ShowPID", [](ButtonSetting& button) {            // to read it to a friend
         auto row = rowOf(button);
         auto dialog = CanvasSerihuLongManager::Instance;
         if (!row || !dialog) return;
         ButtonSetting::PlayButtonSound();
         std::string number = inFours(row->longnum);
         device().copy(number);
         dialog->Show(number, "", true, true);
     }},
    {"PastePID", [](ButtonSetting&) {
         ButtonSetting::PlayButtonSound();
         // Only gaps and mark are taken off here; whether it is a number is checked when the
         // download is asked for.
         if (auto field = numberField()) field->text = withoutGaps(device().paste());
     }},
};

static const Calls<ToggleSetting> toggles{
    {"ShowSharePropsList", [](ToggleSetting& tab, bool on) { if (on) editor().ShowSharePropsList(tab.num); }},
    {"SharePropsListChangeSort", [](ToggleSetting& sort, bool on) {
         // Choosing one order switches the former one off, and that call must not fetch a list as
         // well.
         if (!on) return;
         editor().SharePropsNowSortNum = sort.num;
         editor().SharePropsFirstPage();
     }},
    {"SharePropsSameLanguageOnly", [](ToggleSetting&, bool on) { editor().SameLanuguageOnly = on; editor().SharePropsFirstPage(); }},
    {"SharePropsShowSample", [](ToggleSetting&, bool on) { editor().ShowSample = on; editor().SharePropsFirstPage(); }},
};
