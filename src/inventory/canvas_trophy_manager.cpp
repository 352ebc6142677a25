/*
 * Shows the trophy list, a short banner message and the mark that tells of new trophies. Switching
 * the list on makes onEnable fill it: rows are made the first time, and each row stands for the
 * trophy of the same index in trophys. The list and the mark work through TrophyCheckedVer: the
 * mark compares it with TrophyNewVer, Show saves it, and onDisable has the mark check again.
 */
#include "inventory/canvas_trophy_manager.hpp"

#include "core/localize.hpp"
#include "events/ufo.hpp"
#include "inventory/trophy_manager.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/tagged_file.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static const Register<TrophyMissionNameGetScript>  name("TrophyMissionNameGetScript");
static const Register<TrophyMissionClearGetScript> mark("TrophyMissionClearGetScript");
static const Register<CanvasTrophyManager> list("CanvasTrophyManager", [](Fields<CanvasTrophyManager>& it) {
    it.field("buttonUFOmission2", &CanvasTrophyManager::buttonUFOmission2);
    it.field("buttonUFOmission3", &CanvasTrophyManager::buttonUFOmission3);
    it.field("Rows", &CanvasTrophyManager::Rows);
    it.field("Count", &CanvasTrophyManager::Count);
    it.field("Level", &CanvasTrophyManager::Level);
});
static const Calls<CanvasTrophyManager> buttons{
    {"Close", &CanvasTrophyManager::Close},
};
static const Register<CanvasTrophyMessageManager> banner("CanvasTrophyMessageManager", [](Fields<CanvasTrophyMessageManager>& it) {
    it.handler("Hide", &CanvasTrophyMessageManager::Hide);
});
static const Register<TrophyCheckMark> news("TrophyCheckMark");

static const char* const SeenVersion = "TrophyCheckedVer";

// ---- The list ----

void CanvasTrophyManager::onWake() {
    Instance = this;
    object()->setActive(false);
}

void CanvasTrophyManager::Show() {
    if (auto town = TownCamera::here()) town->SetDragThreshold_ScrollView();
    if (auto banner = CanvasTrophyMessageManager::Instance) banner->Hide();
    object()->setActive(true);
    // Once Check has raised TrophyCheckedVer in memory, this writes down that the news has been
    // seen.
    if (auto trophies = TrophyManager::Instance) TaggedFile::Save(trophies->TrophyCheckedVer, SeenVersion);
}

void CanvasTrophyManager::Close() {
    ButtonSetting::PlayButtonSound();
    object()->setActive(false);
    if (auto town = TownMenus::here()) town->SousaCanvasActive(true);
}

void CanvasTrophyManager::makeRows() {
    auto trophies = TrophyManager::Instance;
    // Rows that are already there are kept; new ones are made only when Rows is empty.
    if (Rows && trophies && Rows->children().empty())
        for (auto& trophy : trophies->trophys) {
            auto row = ::copy(Resources::object("Interface/TrophyRow"), Rows);
            for (auto& icon : row->allInChildren<Icon>(true)) icon->icon = trophy.Picture;
        }
    nameScripts = object()->allInChildren<TrophyMissionNameGetScript>(true);
    clearScripts = object()->allInChildren<TrophyMissionClearGetScript>(true);
}

// Needs a TrophyManager, which onEnable has checked, and a row below clearScripts.size().
void CanvasTrophyManager::showRow(size_t row) {
    auto& all = TrophyManager::Instance->trophys;
    auto  line = clearScripts[row]->object()->parent();
    // There can be more rows than trophies; the extra ones and those marked Skip are hidden.
    bool  listed = row < all.size() && !all[row].Skip;
    clearScripts[row]->object()->setActive(row < all.size() && all[row].Clear);
    line->setActive(listed);
    if (!listed) return;

    auto&       trophy = all[row];
    std::string id = enumName(trophy.tID);
    if (row < nameScripts.size()) nameScripts[row]->object()->get<Text>()->text = trophy.Secret && !trophy.Clear ? " ? ? ? " : Localize::FindKey(id);
    auto about = line->find("About");
    if (!about) return;
    bool soon = !trophy.Clear && !trophy.WaitsFor.empty();
    // For UFOmissionStage1 the message is "UFOmissionStage1Text" when won and
    // "UFOmissionStage1Hint" before; a trophy with WaitsFor set gets Reserved21 until it is won.
    about->get<Text>()->text = soon ? Localize::FindKey("Reserved21") : Localize::FindMessage(id + (trophy.Clear ? "Text" : "Hint"));
}

void CanvasTrophyManager::onEnable() {
    auto trophies = TrophyManager::Instance;
    if (!trophies) return;
    auto invasion = UFOMissionManager::Instance;
    if (buttonUFOmission2) buttonUFOmission2->interactable = invasion && invasion->MayAsk(false);
    if (buttonUFOmission3) buttonUFOmission3->interactable = invasion && invasion->MayAsk(true);
    if (clearScripts.empty()) makeRows();
    for (size_t row = 0; row < clearScripts.size(); row++) showRow(row);

    // Counts those with Skip false. With 10 trophies, 2 of them skipped and 4 others won, Count
    // shows "4 / 8" and Level is filled to 0.5.
    auto listed = std::ranges::count(trophies->trophys, false, &Trophy::Skip);
    auto won = std::ranges::count_if(trophies->trophys, [](auto& trophy) { return trophy.Clear && !trophy.Skip; });
    if (Count) Count->text = std::to_string(won) + " / " + std::to_string(listed);
    if (Level) Level->fill = listed ? static_cast<float>(won) / static_cast<float>(listed) : 0;
}

void CanvasTrophyManager::onDisable() {
    auto news = TrophyCheckMark ? TrophyCheckMark->get<::TrophyCheckMark>() : Ref<::TrophyCheckMark>();
    // Init is false until the mark's first step, and before that it isn't asked to check.
    if (news && news->Init) news->Check();
}

// ---- The banner ----

void CanvasTrophyMessageManager::onWake() {
    Instance = this;
    if (!textMes) textMes = object()->inChildren<Text>(true);
    Hide();
}

// With 3 seconds each, a second message at 2 s would vanish at 3 s if the first Hide were still
// waiting; this way it stays until 5 s.
void CanvasTrophyMessageManager::Show(const std::string& text, float seconds) {
    if (textMes) textMes->text = text;
    object()->setActive(true);
    cancel("Hide");                                    // the one before may have just come
    later("Hide", seconds);
}

void CanvasTrophyMessageManager::Hide() { object()->setActive(false); }

// ---- News ----

void TrophyCheckMark::onStep() {
    Init = true;
    setEnabled(false);
    if (auto list = CanvasTrophyManager::Instance) list->TrophyCheckMark = object();
    Check();
}

void TrophyCheckMark::Check() {
    auto trophies = TrophyManager::Instance;
    if (!trophies) return;
    TaggedFile::LoadIfThere(trophies->TrophyCheckedVer, SeenVersion);
    // With 3 saved and 4 new, the mark stays and only the value in memory goes to 4. Opening the
    // list saves 4, and the Check on closing finds both equal and hides the mark. If the list
    // isn't opened, the saved value is still 3.
    if (trophies->TrophyCheckedVer != trophies->TrophyNewVer) trophies->TrophyCheckedVer = trophies->TrophyNewVer;
    else object()->setActive(false);
}
