/*
 * Runs the title screen: clears what a town left behind, offers new or saved games, describes the
 * slots and applies the memory settings. The order in onStart matters, since the settings must be
 * loaded and Saved filled before buttons and slots are shown. The slots are read a frame later by
 * a routine, which turns an exception into a message. The methods share their state through
 * SettingManager.
 */
#include "start/title_manager.hpp"

#include "core/localize.hpp"
#include "core/localize_ui.hpp"
#include "effects/destroy_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "music/music_areas.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "shapes/person.hpp"
#include "start/load_game_manager.hpp"
#include "talk/chat_hp_ui.hpp"
#include "town/town_player.hpp"
#include "ui/show_error.hpp"
#include "ui/system_setting_manager.hpp"
#include "ui/toggle_setting.hpp"

struct TitleRegistration {
    static void describe(Fields<TitleManager>& it) {
        it.field("NewButton", &TitleManager::NewButton); it.field("LoadButton", &TitleManager::LoadButton);
        it.field("CostumeButton", &TitleManager::CostumeButton);
        it.field("CanvasSystem", &TitleManager::CanvasSystem);
        it.field("CanvasHajimekara", &TitleManager::CanvasHajimekara);
        it.field("CanvasMemorySaveSetting", &TitleManager::CanvasMemorySaveSetting);
        it.field("CanvasOldStatusCheck", &TitleManager::CanvasOldStatusCheck);
        it.field("PanelVehicleONOFF", &TitleManager::PanelVehicleONOFF);
        it.field("StudentNumText", &TitleManager::StudentNumText);
        it.field("TextureImageFull", &TitleManager::TextureImageFull);
        it.field("SlotStatusText", &TitleManager::SlotStatusText); it.field("SlotToggles", &TitleManager::SlotToggles);
        // later is given these two names as strings, so both places have to agree.
        it.handler("ViewSlotData", &TitleManager::ViewSlotData);
        it.handler("MarkTitleLoaded", &TitleManager::MarkTitleLoaded);
    }
};
static const Register<TitleManager> type("TitleManager", TitleRegistration::describe);

static void write(Ref<Text> where, const std::string& text) {
    if (where) where->text = text;
}

// ---- Arriving ----

void TitleManager::onWake() {
    Instance = this;
}

/// What a town leaves behind outside its scenes: its sky, and where its player was.
static void forgetTown() {
    auto& sky = Surroundings::now();
    // Assigns a fresh value that carries over cover alone; the other fields fall back to their
    // defaults.
    sky = {.cover = sky.cover};                        // the fade from there to here goes on
    BGM_Trigger_Yuenchi::count = 0;
    ChatHP_UI::JimakuEventON = false;
    TownPlayer::SwimModeNow = TownPlayer::DiveModeNow = TownPlayer::SwimModeCancel = false;
}

void TitleManager::onStart() {
    forgetTown();
    auto& settings = *SettingManager::Instance;
    if (auto maker = CharaMakeManager::Instance) maker->object()->destroy();
    SoundManager::Instance()->LoadVolumeAll();
    settings.LoadSystemExe();
    settings.TellOfSecondGame();
    settings.ContinueFlag = false;
    SoundManager::Instance()->PlayBgm("track_95964s");
    Time::setScale(1);
    if (auto leftOver = World::first<DestroyManager>()) leftOver->DestoryAll();        // of the town that was left

    // Must be filled before ShowStartButtons, which reads it to choose the buttons.
    for (int slot = 0; slot < SettingManager::Slots; slot++) settings.Saved[slot] = settings.StatusSaveDataExists(slot);
    ShowStartButtons();
    if (auto way = LoadGameManager::Instance()) {
        // A flag left from an earlier game would otherwise still tell the main scene to continue.
        way->LoadFlag = false;
        if (auto page = SystemSettingManager::Instance) page->SetMemorySave(settings.MemorySave);
    }
    later("MarkTitleLoaded", 0.1f);
    settings.RefreshStudentNum();
    settings.RefreshMemorySaveModels();
    if (TextureImageFull) TextureImageFull->set(!settings.TextureHalf);
    ViewSlotData();
    // As size_t a negative slot becomes huge and fails the test, so it picks no toggle.
    if (size_t slot = settings.Slot; slot < SlotToggles.size()) SlotToggles[slot]->setSilently(true);
}

// Whoever has a game saved is most likely here to go on with it: then the new game steps back.
void TitleManager::ShowStartButtons() {
    auto& settings = *SettingManager::Instance;
    // True when none of the three slots holds a game, so there is nothing to load.
    SavedFlag = !settings.Saved[0] && !settings.Saved[1] && !settings.Saved[2];
    if (SavedFlag) {
        show(LoadButton, false);
        return;
    }
    // Looks at the chosen slot alone: with a game in slot 1 and slot 0 chosen, loading stays
    // hidden until SelectSlot changes that.
    show(LoadButton, settings.Saved[settings.Slot]);
    if (!NewButton) return;
    NewButton->setLocalScale({.9f, .9f, .9f});
    if (auto image = NewButton->get<Image>()) image->colour = {.7f, .5f, .6f, 1};
    if (auto words = NewButton->inChildren<Text>()) words->colour = {1, 1, 1, 1};
}

/// While somebody reads it, the town's people are read too.
void TitleManager::MarkTitleLoaded() {
    TitleLoaded = true;
    makeCastLater();
}

// ---- Slots ----

void TitleManager::ViewSlotData() { start(ViewSlotDataRoutine()); }
void TitleManager::ViewSlotDataInvoke() { later("ViewSlotData", 0.5f); }

// slot must be one that Saved holds. The load button follows from Saved, without reading the
// slot's file again.
void TitleManager::SelectSlot(int slot) {
    auto& settings = *SettingManager::Instance;
    settings.Slot = slot;
    show(LoadButton, settings.Saved[slot]);
    settings.SaveSystem(false);
}

Routine TitleManager::ViewSlotDataRoutine() {
    co_await nextFrame();                              // the title is on the screen before its files are read
    // Declared outside the try so that the message can say which slot failed; the slots after it
    // are then not shown.
    int slot = 0;
    try {
        for (; slot < ShownSlots; slot++) ViewSlot(slot);
        show(LoadButton, SettingManager::Instance->Saved[SettingManager::Instance->Slot]);
    } catch (const std::exception& failure) {
        ShowError(" TitleM " + std::to_string(slot), failure.what());
    }
}

void TitleManager::ViewSlot(int slot) {
    auto& settings = *SettingManager::Instance;
    // characterStatuses has no place for each slot, so the names below must be taken before the
    // next slot is described.
    auto  text = settings.DescribeSlot(slot);
    if (static_cast<size_t>(slot) < SlotStatusText.size()) write(SlotStatusText[slot], text);
    // An empty slot leaves its names in Cname and CnameChange as they were.
    if (text == SettingManager::EmptySlot) return;
    for (size_t i = 0; i < 2; i++) {                   // the names are kept by playable body: the boy first
        // Name 0 comes from status 1, name 1 from status 0.
        auto& record = *settings.characterStatuses[1 - i];
        SettingManager::Cname[slot][i] = record.Name;
        SettingManager::CnameChange[slot][i] = record.NameChange;
    }
}

// ---- Settings ----

void TitleManager::ShowSystemSetting(bool open) {
    show(CanvasSystem, open);                          // the page shows volumes and language itself, and keeps them
    if (auto page = SystemSettingManager::Instance; page && page->MemorySave) page->MemorySave->setSilently(SettingManager::Instance->MemorySave);
}

void TitleManager::HideTitleCanvas() {
    for (auto& button : {NewButton, LoadButton, CostumeButton}) show(button, false);
}

// A preset of -1 turns saving off, 0 and above turn it on. It also settles which vehicles stand in
// the town and how many students there are: Max for -1, VeryLittle for 0 and 1, Normal from 2.
void TitleManager::MemorySaveSet(int preset) {
    auto& settings = *SettingManager::Instance;
    if (vehicleToggles.empty() && PanelVehicleONOFF) vehicleToggles = PanelVehicleONOFF->allInChildren<Toggle>(true);

    bool saving = preset >= 0;
    // Compared before the setting is overwritten, so the file is written only on a change.
    if (saving != settings.MemorySave) TaggedFile::Save(saving, "MemorySave");
    settings.MemorySave = saving;
    if (TextureImageFull) TextureImageFull->set(!saving);
    if (auto page = SystemSettingManager::Instance) show(page->MemorySaveCaution, saving);

    // Names are matched by parts: preset 1 keeps three kinds, 2 drops just the minivan, 0 keeps
    // none.
    auto drives = [preset](const std::string& vehicle) {
        auto is = [&](const char* word) { return contains(vehicle, word); };
        switch (preset) {
        case -1: return true;
        case 1: return is("PatoCar") || is("PatrolCar Sedan") || is("Bike");
        case 2: return !is("Minivan");
        default: return false;
        }
    };
    for (auto& toggle : vehicleToggles) {              // written once for all of them, not at each toggle's turn
        // The first toggle stands under any preset, so even 0 leaves one on.
        bool stands = toggle == vehicleToggles.front() || drives(toggle->name());
        toggle->setSilently(stands);
        // A toggle without a ToggleSetting, or with a number for which StandsInTown gives null,
        // changes on the screen alone.
        if (auto vehicle = toggle->object()->get<ToggleSetting>())
            if (bool* kept = settings.StandsInTown(vehicle->num)) *kept = stands;
    }
    settings.SaveMemorySaveModelSetting();
    settings.NumberOfStudents = preset < 0 ? StudentDensity::Max : preset < 2 ? StudentDensity::VeryLittle : StudentDensity::Normal;
    settings.RefreshStudentNum();
}
