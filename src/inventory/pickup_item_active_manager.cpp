/*
 * Records per save slot which placed things and which money were taken, and hides them again when
 * a game is continued. Each manager collects its objects on waking and, in its first step, loads
 * the flags and applies them; Save goes the other way and reads the flags off the objects. Objects
 * and flags are paired by index alone. MoneyActiveTrigger stands apart and reveals waiting money
 * once.
 */
#include "inventory/pickup_item_active_manager.hpp"

#include "inventory/trophy_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/helicopter_controller.hpp"

static const Register<PickupItemActiveManager> things("PickupItemActiveManager", [](Fields<PickupItemActiveManager>& it) {
    it.field("Items", &PickupItemActiveManager::Items);
});
static const Register<MoneyActiveManager> money("MoneyActiveManager", [](Fields<MoneyActiveManager>& it) {
    it.field("Moneys", &MoneyActiveManager::Moneys);
});
static const Register<MoneyActiveTrigger> prize("MoneyActiveTrigger", [](Fields<MoneyActiveTrigger>& it) {
    it.field("MoneyObj", &MoneyActiveTrigger::MoneyObj);
    it.field("MoneyObjAfter", &MoneyActiveTrigger::MoneyObjAfter);
    it.field("CarOnly", &MoneyActiveTrigger::CarOnly);
});

// ---- What both do ----

using Placed = std::vector<Ref<Object>>;
using Taken = std::vector<bool>;

// Children are taken only if the scene listed nothing. The flags get the same length as the
// objects, which save and show rely on when they use one index for both.
static void find(const Component& manager, Placed& placed, Taken& taken) {
    if (placed.empty()) placed = manager.object()->children();
    taken.assign(placed.size(), false);
}

/// What is gone for good was taken too.
static void save(const Placed& placed, Taken& taken, const std::string& file) {
    for (size_t i = 0; i < placed.size(); i++) taken[i] = !placed[i] || !placed[i]->activeSelf();
    TaggedFile::SaveArray(taken, file + SettingManager::Instance->SlotStr());
}

static bool load(Taken& taken, const std::string& file) {
    Taken saved;
    // Without a file for this slot the flags stay as they were and the caller changes nothing.
    if (!TaggedFile::LoadIfThere(saved, file + SettingManager::Instance->SlotStr())) return false;
    // The world may have grown or shrunk since saving: with 10 saved flags and 12 objects the last
    // two stay not taken, with 12 flags and 10 objects the last two are dropped.
    std::copy_n(saved.begin(), std::min(saved.size(), taken.size()), taken.begin());
    return true;
}

// Being active and being taken should be opposites, so equal values mean the object is in the
// wrong state. Only those are switched; objects that are gone are skipped.
static void show(const Placed& placed, const Taken& taken) {
    for (size_t i = 0; i < placed.size(); i++)
        if (placed[i] && placed[i]->activeSelf() == taken[i]) placed[i]->setActive(!taken[i]);
}

static bool goesOn() { return SaveGameManager::Instance && SaveGameManager::Instance->LoadFlag; }

// ---- Things ----

void PickupItemActiveManager::onWake() {
    Instance = this;
    find(*this, Items, ItemFlag);
}

void PickupItemActiveManager::onStep() {
    setEnabled(false);                                 // only in the first frame
    // By now onWake has sized the flags, which load needs because it copies no more than fits.
    if (goesOn() && Load()) CheckItemVisible();
}

// Save and Load must use the same file name, and one that differs from the money's, or the two
// managers would overwrite each other's flags.
void PickupItemActiveManager::Save() { save(Items, ItemFlag, "IGetFlag"); }
bool PickupItemActiveManager::Load() { return load(ItemFlag, "IGetFlag"); }
void PickupItemActiveManager::CheckItemVisible() { show(Items, ItemFlag); }

// ---- Money ----

void MoneyActiveManager::onWake() {
    Instance = this;
    find(*this, Moneys, MoneyFlag);
}

void MoneyActiveManager::onStep() {
    setEnabled(false);
    if (goesOn() && Load()) CheckMoneyVisible();
}

void MoneyActiveManager::Save() { save(Moneys, MoneyFlag, "MoneyFlag2"); }
bool MoneyActiveManager::Load() { return load(MoneyFlag, "MoneyFlag2"); }
void MoneyActiveManager::CheckMoneyVisible() { show(Moneys, MoneyFlag); }

void MoneyActiveTrigger::onTriggerEnter(const Contact& visitor) {
    auto town = TownVehicles::here();
    auto trophies = TrophyManager::Instance;
    if (GotFlag || !town || !trophies) return;
    auto& car = *visitor.otherObject;
    // With CarOnly, the touching part must be tagged Car, driving must be on, and the vehicle must
    // not be a helicopter.
    if (CarOnly && (visitor.other->object()->tag() != "Car" || !town->DriveModeNow || car.get<HelicopterController>())) return;
    // Set only after all checks, so a visitor who is turned away does not use up the prize.
    GotFlag = true;
    // MissionClear is called once per trigger at most, and its answer chooses between the two
    // prizes; either may be left empty.
    auto waits = trophies->MissionClear(TrophyID::CarSchoolRoof) ? MoneyObj : MoneyObjAfter;
    if (waits) waits->setActive(true);
}
