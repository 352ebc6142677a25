/*
 * Lets the player describe a problem and uploads that text together with the save file it
 * concerns. The buttons and toggles at the end set the kind, slot and character on the one page
 * that Instance names, and these choices decide both the file's name and the address. Sending
 * first checks the text, then the service, the network and the file, and tells the player about
 * the first thing that is missing. Only then does a routine upload it; the page is emptied and
 * closed only after a usable answer.
 */
#include "online/canvas_bug_report_data_manager.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "online/answers.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/device.hpp"
#include "platform/files.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/letters.hpp"
#include "platform/ui/text_field.hpp"
#include "save/setting_manager.hpp"
#include "start/version.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/toggle_setting.hpp"

static const Register<CanvasBugReportDataManager> type("CanvasBugReportDataManager", [](Fields<CanvasBugReportDataManager>& it) {
    it.field("InputObj", &CanvasBugReportDataManager::InputObj);
    it.field("SlotNumText", &CanvasBugReportDataManager::SlotNumText);
    it.field("CharaNumToggles", &CanvasBugReportDataManager::CharaNumToggles);
});

void CanvasBugReportDataManager::onWake() {
    // The first page to wake stays the Instance; a later one does not replace it.
    if (!Instance) Instance = this;
    object()->setActive(false);
}

void CanvasBugReportDataManager::Show() {
    // Becoming active runs onEnable, which clears sent for the new report.
    object()->setActive(true);
    if (InputObj) InputObj->hint = Localize::FindButton("What went wrong?");
    SetType(dtype);
    ChangeSlot(SlotNum);
    for (auto& choice : object()->allInChildren<ToggleSetting>(true)) {
        // Two groups of toggles share this loop. Those directly under CharaNumToggles are compared
        // with the character's number, the others with the kind of report, so num means something
        // different in each group.
        bool whose = CharaNumToggles && choice->object()->parent() == CharaNumToggles;
        if (auto toggle = choice->object()->get<Toggle>()) toggle->setSilently(choice->num == (whose ? CharaNum : static_cast<int>(dtype)));
    }
}

void CanvasBugReportDataManager::SetType(BugDataType type) {
    dtype = type;
    if (CharaNumToggles) CharaNumToggles->setActive(dtype == BugDataType::Costume);
}

// Going down from slot 0 stays at 0; upwards there is no limit here. The result of std::max is an
// int and so picks the other overload.
void CanvasBugReportDataManager::ChangeSlot(bool up) { ChangeSlot(std::max(SlotNum + (up ? 1 : -1), 0)); }

void CanvasBugReportDataManager::ChangeSlot(int slot) {
    SlotNum = slot;
    if (SlotNumText) SlotNumText->text = std::to_string(SlotNum);
}

// ---- Sent ----

static void tell(const std::string& title, const std::string& text) {
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show(title, Localize::FindMessage(text), false, false);
}

// Counts letters and not bytes: two kana are six bytes in UTF-8, which would already pass for the
// five letters that SendData asks for.
static int letterCount(std::string_view text) {
    int count = 0;
    for (; !text.empty(); count++) letters::next(text);
    return count;
}

void CanvasBugReportDataManager::SendData() {
    constexpr int shortest = 5;
    if (!InputObj || letterCount(InputObj->text) < shortest)
        return tell(Localize::FindEvent("Error") + Localize::FindMessage(" 不具合内容が書かれていません。"), "できるだけ詳しく症状を書いてください。\n(例：棚1を置いてセーブしたのにロードしたら消えた…など)");
    // The order must be that of BugDataType, whose value is the index: Cstatus 0, Costume 1, Props
    // 2.
    const char* folders[] = {URLManager::BugReportDataStatus, URLManager::BugReportDataCostume, URLManager::BugReportDataProps};
    url = URLManager::BugReportDataBase + folders[static_cast<size_t>(dtype)];
    SendSaveData();
}

// For slot 3 and character 1 this gives "_Chara1_Slot3Costume.txt", "ItemProps3" or
// "CharacterStatusAll_Slot3.txt". The name has to match the saved file exactly, or SendSaveData
// reports it as absent.
std::string CanvasBugReportDataManager::FileName() const {
    std::string slot = std::to_string(SlotNum);
    switch (dtype) {
    case BugDataType::Costume: return "_Chara" + std::to_string(CharaNum) + "_Slot" + slot + "Costume.txt";
    case BugDataType::Props: return "ItemProps" + slot;
    default: return "CharacterStatusAll_Slot" + slot + ".txt";
    }
}

// "1.2.3" becomes 123. GameVersion has to begin with a digit once the dots are gone, as std::stoi
// throws otherwise.
static int versionNumber() {
    std::string digits = GameVersion;
    std::erase(digits, '.');
    return std::stoi(digits);
}

void CanvasBugReportDataManager::SendSaveData() {
    std::string error = Localize::FindEvent("Error");
    if (URLManager::BugReportDataBase.empty()) return tell("", "Sharing is off: no service is set.");
    if (!device().online()) return tell(error + Localize::FindMessage(" オフラインです"), "通信できません。");
    std::string file = FileName();
    if (!files::exists(file))
        return tell(error + Localize::FindMessage(" ファイルがありません"),
                    dtype == BugDataType::Costume ? "古いデータの可能性があります。\n一度コスチューム選択してから\n再度送信してください。" : "");
    // The slot and the character travel inside the comment, as in "text:Slot3 Cnum1".
    std::string comment = InputObj->text + ":Slot" + std::to_string(SlotNum);
    if (dtype == BugDataType::Costume) comment += " Cnum" + std::to_string(CharaNum);
    static RoutineHandle underWay;                         // whoever taps twice sends it once
    if (!underWay) underWay = start(SaveDataUpload(file, versionNumber(), comment));
}

// The strings are taken by value because the routine goes on after SendSaveData has returned and
// its locals are gone.
Routine CanvasBugReportDataManager::SaveDataUpload(std::string file, int version, std::string comment) {
    OvrelWeb   request(url);
    // Lives until the routine ends, so each co_return below also takes the sign away.
    Connecting sign;
    if (!sign) co_return;
    co_await end(start(request.UploadFileBugData(file, version, comment, static_cast<int>(dtype))));
    if (!hasAnswer(request)) co_return;                    // the page stays, and with it what was written
    // A short line without markup counts as received, even an empty one; "OK" is not required.
    // What gets in here is not plain, so the player reads the general refusal and keeps the text.
    if (!answers::isPlain(request.text())) {
        answers::tellRefusal(request.text());
        co_return;
    }
    sent = true;
    InputObj->text = "";
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show("", Localize::FindEvent("送信ありがとうございました。"), false, false);
    object()->setActive(false);
}

// ---- Its buttons ----

static void with(void (*act)(CanvasBugReportDataManager&)) {
    if (auto page = CanvasBugReportDataManager::Instance) act(*page);
}

static const Calls<ButtonSetting> calls{
    {"ShowBugSendCanvas", [](ButtonSetting&, int kind) {
        auto page = CanvasBugReportDataManager::Instance;
        if (!page) return;
        page->dtype = static_cast<BugDataType>(std::clamp(kind, 0, 2));
        // For props the slot open in the editor comes first, if there is one (0 or more);
        // otherwise the slot of the settings is taken. Both kind and slot must be set before Show,
        // which displays them.
        if (auto editor = CanvasCharaEditManager::Instance; page->dtype == BugDataType::Props && editor && editor->SaveSlotNum >= 0) page->SlotNum = editor->SaveSlotNum;
        else if (SettingManager::Instance) page->SlotNum = SettingManager::Instance->Slot;
        page->Show();
    }},
    {"SendBugData", [](ButtonSetting&) { with([](auto& page) { page.SendData(); }); }},
    {"ChangeSlotBug", [](ButtonSetting&, bool up) { if (auto page = CanvasBugReportDataManager::Instance) page->ChangeSlot(up); }},
};
// A toggle that goes off calls these too, with on false, and must change nothing; only the one
// going on decides.
static const Calls<ToggleSetting> choices{
    {"ChangeTypeBugReport", [](ToggleSetting& toggle, bool on) { if (auto page = CanvasBugReportDataManager::Instance; on && page) page->SetType(static_cast<BugDataType>(toggle.num)); }},
    {"ChangeCharaNumBugReport", [](ToggleSetting& toggle, bool on) { if (auto page = CanvasBugReportDataManager::Instance; on && page) page->CharaNum = toggle.num; }},
};
