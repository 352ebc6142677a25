/*
 * Saves and loads a whole game by slot and keeps the list of people who go into it. CStatusList
 * gathers them while the game runs; Save and SaveInto run SaveRoutine, which waits for building to
 * finish, sets the slot and calls SaveSlot to write everything. Load fills the playable bodies and
 * adds the friends of the slot to the list. SlotIsOurs tells whether what lies in the slot belongs
 * to the game being played. Saving and loading need SettingManager::Instance.
 */
#include "save/save_game_manager.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/pickup_item_active_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/chosen_look.hpp"
#include "looks/look_data.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/small_abilities.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/files.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "start/load_game_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "vehicles/car_manager.hpp"

struct SaveGameRegistration {
    static void describe(Fields<SaveGameManager>& it) {
        it.handler("WeaponShopHint", &SaveGameManager::WeaponShopHint);
        it.handler("ArmPlayers", &SaveGameManager::ArmPlayers);
        it.handler("WeaponReflectCurrent", &SaveGameManager::WeaponReflectCurrent);
    }
};
static const Register<SaveGameManager> type("SaveGameManager", SaveGameRegistration::describe);

namespace {
bool isHero(int id) { return id == castOf(0) || id == castOf(1); }          // the boy or the girl whom one plays from the start

Ref<CharacterStatus> statusOf(Ref<Object> body) { return body ? body->get<CharacterStatus>() : nullptr; }

std::vector<Ref<Object>> playableBodies() {
    return TownPlayer::here() ? TownPlayer::now().ChangeCharacter : std::vector<Ref<Object>>();
}

void showLine(const char* key, float seconds) {
    if (auto line = CanvasSystemMassageManager::Instance) line->Show(Localize::FindKey(key), seconds);
}
}

void SaveGameManager::onWake() {
    Instance = this;
    for (auto* amounts : {&HasAssaultRifle, &HasPistol, &HasKatana, &HasShotGun, &HasSniperRifle, &HasRocketLauncher, &HasBeamLauncher})
        amounts->fill(-1);
}

void SaveGameManager::onStart() {
    auto settings = SettingManager::Instance;
    auto scene = TownCamera::here();
    if (!settings)
        return;                                // a scene by itself, without the start of the game
    // One flag for each playable body, in the order of ChangeCharacter; SaveSlot goes by the same
    // index.
    ChangedNameSaveFlag.assign(playableBodies().size(), false);
    if (settings->JoystickSetFlag && settings->JoystickON && scene) scene->TouchRig_LookJoySickONOFF(true);
    auto launch = LoadGameManager::Instance();
    // Set before Load and read again later, by ArmPlayers, WeaponShopHint and SaveSlot.
    LoadFlag = launch && launch->LoadFlag;
    if (LoadFlag) Load();
    settings->FunnyMode = false;
    settings->LoadSystem();
    settings->LoadSystemExe();
    later("ArmPlayers", 1);                    // their bodies are ready by then
    later("WeaponShopHint", 1);
    SkipAI = true;
    if (auto bodies = playableBodies(); bodies.size() > 4 && bodies[4]) CanvasCharaEditManager::ClothUVOffsetSet(bodies[4], true);
}

void SaveGameManager::LogMessage(const std::string& text) { logInformation(text); }

// ---- Who has changed ----

void SaveGameManager::AddWaitSaveStatus(Ref<CharacterStatus> status, bool force) {
    // The two heroes get in only by force, which SaveSlot uses for the playable bodies. An ID of
    // -1 is refused even then.
    if (!status || status->ID == -1 || (!force && isHero(status->ID))) return;
    for (int i = 0; i < CStatusList.size(); ++i) {
        auto waiting = CStatusList[i];
        if (!waiting || waiting->ID != status->ID) continue;
        // With the same ID waiting, the newcomer gets in only if it has an m_CharacterAI and the
        // other has none; of two living ones the first stays.
        if (!status->m_CharacterAI || waiting->m_CharacterAI) return;
        CStatusList.removeAt(i);               // a record without a body gives way to the living
        waiting->object()->destroy();
        break;
    }
    if (!status->AddedSaveTarget) CStatusList.add(status);
    status->AddedSaveTarget = true;
}

void SaveGameManager::DeleteSaveStatus(Ref<CharacterStatus> status) {
    // Goes by ID, not by Ref, and returns right after the removal, so the index never runs on
    // through the shortened list.
    for (int i = 0; status->ID != -1 && i < CStatusList.size(); ++i)
        if (CStatusList[i] && CStatusList[i]->ID == status->ID) return CStatusList.removeAt(i);
}

// Swaps the record in its place, keeping the order. Somebody who is not waiting yet is not added.
void SaveGameManager::ChangeMobSaveStatus(Ref<CharacterStatus> status) {
    if (isHero(status->ID)) return;
    for (int i = 0; i < CStatusList.size(); ++i)
        if (CStatusList[i] && CStatusList[i]->ID == status->ID) {
            CStatusList[i] = status;
            return;
        }
}

// Finds another record of the same person that has no m_CharacterAI; empty if there is none.
Ref<CharacterStatus> SaveGameManager::CopyInQueue(Ref<CharacterStatus> status) const {
    for (auto& waiting : CStatusList)
        if (waiting && waiting != status && waiting->ID == status->ID && !waiting->m_CharacterAI) return waiting;
    return {};
}

// ---- Saving ----

void SaveGameManager::Save(bool timeReturn) { start(SaveRoutine(timeReturn, SettingManager::Instance->Slot)); }
// The slot goes along by value. After a success it also stays the current one.
void SaveGameManager::SaveInto(int slot) { start(SaveRoutine(true, slot)); }

Routine SaveGameManager::SaveRoutine(bool timeReturn, int slot) {
    showLine("セーブ中", 10);
    // One frame lets the message appear before the writing starts.
    co_await nextFrame();
    // Also ends if the manager goes away during the wait.
    if (auto built = CanvasCharaEditManager::Instance)
        co_await until([built] { return !built || !built->isLoading; });       // half a house would take the place of the whole
    auto& settings = *SettingManager::Instance;
    // Copies, not references, so that a failure can put all three back.
    auto  before = std::tuple(settings.Slot, settings.Saved, SlotIsOurs);
    // Has to come before Slot is overwritten, or both sides would be equal. Playing in slot 1 and
    // saving into 2 gives false, so what lies in 2 is treated as another game's.
    SlotIsOurs &= slot == settings.Slot;
    settings.Slot = slot;
    try {
        SaveSlot();
        ShowSaved();
    } catch (const std::exception& problem) {
        std::tie(settings.Slot, settings.Saved, SlotIsOurs) = before;
        if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
        SettingManager::ShowSaveFailure("Saving slot " + std::to_string(slot), problem.what());
    }
    // Stands after the catch, so the clock goes on after a failure too.
    if (timeReturn) Time::setScale(1);
}

void SaveGameManager::SaveSlot() {
    files::Together save("Slot" + std::to_string(SettingManager::Instance->Slot));
    auto& settings = *SettingManager::Instance;
    auto  bodies = playableBodies();
    for (auto& body : bodies) AddWaitSaveStatus(statusOf(body), true);

    if (!SlotIsOurs)                           // nobody here knows the friends of another game
        TaggedFile::Delete("CharacterStatusAll" + settings.SlotStr() + ".txt");
    std::vector<int> ids;
    // An empty entry or a negative ID is written as 0, so the ids keep one place for each entry of
    // the list.
    for (auto& status : CStatusList) ids.push_back(status && status->ID >= 0 ? status->ID : 0);
    TaggedFile::SaveArray(ids, "SavedStatus" + settings.SlotStr());
    // Counts only those with a valid ID. Of five entries with one empty, four must come back from
    // SaveStatusAll, or the whole save is given up.
    size_t present = size_t(std::ranges::count_if(CStatusList, [](auto& status) { return status && status->ID >= 0; }));
    if (settings.SaveStatusAll(CStatusList.items()).size() != present) throw std::runtime_error("Somebody could not be saved");

    // Marked before the rest is written; if that fails, SaveRoutine puts the old marks back.
    settings.Saved[size_t(settings.Slot)] = true;
    TaggedFile::SaveArray(settings.Saved, "Saved");
    if (auto money = MoneyActiveManager::Instance) money->Save();
    if (auto things = PickupItemActiveManager::Instance) things->Save();
    if (auto trophies = TrophyManager::Instance) trophies->Save();
    // In a loaded game the weapons arrive only with ArmPlayers, a moment after the start. Saving
    // them earlier would overwrite the stored ones with amounts not yet loaded; a new game has
    // none to lose.
    if (LoadedWeapon || !LoadFlag) SaveWeapons();
    // Must come before SlotIsOurs is set to true, or the cars would never learn that the slot was
    // another game's.
    if (auto cars = CarManager::Instance) cars->SaveColor(!SlotIsOurs);
    if (auto built = CanvasCharaEditManager::Instance) built->SaveWithGame();
    SlotIsOurs = true;                         // its unlocks and looks are this game's from now on
    for (size_t i = 0; i < bodies.size(); ++i) LookData::RememberLook(bodies[i], int(i));
    if (auto town = TownPlayer::here()) LookData::Played = town->m_CharaNum;
    LookData::SaveCostume(1);
    settings.SaveSystem(true);
    SaveGameStatus();
    // The flags were sized at the start and the bodies are fetched anew, so the index is checked
    // against both.
    for (size_t i = 0; i < ChangedNameSaveFlag.size(); ++i)
        if (auto status = i < bodies.size() ? statusOf(bodies[i]) : nullptr; status && ChangedNameSaveFlag[i]) {
            TaggedFile::Save(status->Name, settings.GetKeyOption(int(i)) + "Cname");
            TaggedFile::Save(true, settings.GetKeyOption(int(i)) + "CnameChange");
        }
    // Reached only if nothing above has thrown.
    save.keep();
}

// The first save of a run explains itself.
void SaveGameManager::ShowSaved() {
    auto& settings = *SettingManager::Instance;
    // Either flag is enough to skip the explanation. The first time the line is asked to stay 10
    // seconds, afterwards 1, because SaveSetumei is set below.
    bool  explained = settings.SaveSetumei || settings.SaveSetumeiHideFlag;
    showLine("セーブ完了", explained ? 1 : 10);
    if (auto line = CanvasSystemMassageManager::Instance; line && line->SetumeiObj) line->SetumeiObj->setActive(!explained);
    settings.SaveSetumeiHideFlag = false;
    settings.SaveSetumei = DisplayedSaveSetumei = true;
}

void SaveGameManager::SaveGameStatus() {
    if (auto scene = TownHours::here()) TaggedFile::Save(scene->day, "day" + SettingManager::Instance->SlotStr());
}

// ---- Loading ----

void SaveGameManager::Load() {
    auto& settings = *SettingManager::Instance;
    settings.TellOfMended();                   // damaged since the game was started
    SlotIsOurs = true;
    TaggedFile::LoadIfThere(settings.Saved, "Saved");
    List<Ref<CharacterStatus>> people;
    for (auto& body : playableBodies())
        if (auto status = statusOf(body)) people.add(status);
    // Heroes are left out because their records come from the bodies above. Only friends join
    // CStatusList here; SaveSlot adds the playable ones itself.
    for (int id : settings.SavedPeople(settings.Slot))
        if (auto status = isHero(id) ? nullptr : GetCharacterStatusFromID(id, false)) {
            people.add(status);
            CStatusList.add(status);
        }
    settings.LoadStatusAll(people, settings.Slot);
    if (auto trophies = TrophyManager::Instance) trophies->Load();
    if (auto built = CanvasCharaEditManager::Instance) built->LoadWithGame(*this);
    LoadGameStatus();
}

void SaveGameManager::LoadGameStatus() {
    auto scene = TownHours::here();
    if (!scene) return;
    TaggedFile::LoadIfThere(scene->day, "day" + SettingManager::Instance->SlotStr());
    // The weekday is worked out from the day and not saved, so the two cannot disagree.
    scene->week = TownHours::weekdayOf(scene->day);
}

void SaveGameManager::ArmPlayers() {
    // LoadFlag stands in the condition of the loop: a new game loads no weapons but still sets
    // LoadedWeapon below.
    for (int chara = 0; LoadFlag && chara < Playable; ++chara) LoadHasWeapon(chara);
    LoadedWeapon = true;
}

void SaveGameManager::WeaponShopHint() {
    auto scene = TownPlayer::here();
    auto people = StudentManager::Instance;
    if (!scene || !people || people->WeaponShopCheck() || !scene->m_Character) return;
    // No hint unless the one being played has a PickupItem and it is enabled.
    if (auto hands = scene->m_Character->get<PickupItem>(); !hands || !hands->enabled()) return;
    auto today = "Words of day " + std::to_string(TownHours::now().week);
    // With a week of 3, a loaded game shows "Words of day 3"; a new one shows "First words"
    // whatever the day.
    TownMessages::now().MessageAdd(Localize::FindMessage(LoadFlag ? today : "First words"), 3);
}
