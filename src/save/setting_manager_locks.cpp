// What the player may wear and whom they may play. Locks open one by one and close only by a reset.
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/look_data.hpp"
#include "platform/object.hpp"
#include "save/lock_table.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/town_player.hpp"

namespace {
using Locks = std::vector<bool>;

// A new row belongs at the end, since inserting one would renumber the tables after it.
struct Table {
    Locks*           locks;
    std::vector<int> everybodys;               ///< open from the beginning
};
// A table's number is its row, from 1.
const Table Tables[] = {
    {&SettingManager::LockHairBoy, {0, 1}},
    {&SettingManager::LockHairGirl, {0, 1, 21}},
    {&SettingManager::LockClothingBoy, {0, 1, 2, 7, 8, 18, 20, 23, 27}},
    {&SettingManager::LockClothingGirl, {0, 1, 2, 7, 8, 16, 19, 20, 22, 26}},
    {&SettingManager::LockHairAcce, {0}},
    {&SettingManager::LockGlasses, {0}},
    {&SettingManager::LockMask, {0, 1}},
    {&SettingManager::LockClothingChildBoy, {0, 1, 2, 3}},
    {&SettingManager::LockClothingChildGirl, {0, 1, 2, 3}},
    {&SettingManager::LockEquipItem, {}},
    {&SettingManager::LockWings, {0, 1}},
    {&SettingManager::LockTail, {0}},
    {&SettingManager::LockEars, {}},
};

// A negative number turns into a huge size_t and so counts as not open, like one beyond the end.
bool isOpen(const Locks& locks, int item) { return size_t(item) < locks.size() && !locks[size_t(item)]; }
// Numbers out of range are ignored, so a table may be shorter than expected, even empty.
void open(Locks& locks, int item) {
    if (item >= 0 && size_t(item) < locks.size()) locks[size_t(item)] = false;
}
}

// Hands out the live table, so opening an item through it takes effect at once. For outfits the
// bodies are 0 boy, 1 girl, 2 child boy, 3 child girl, and others give null. Hair has two tables:
// 2 shares with 0, and other numbers get the girls'. A kind not listed gives null.
std::vector<bool>* lockTable(UnlockType what, int body) {
    using Settings = SettingManager;
    Locks* outfits[] = {&Settings::LockClothingBoy, &Settings::LockClothingGirl, &Settings::LockClothingChildBoy, &Settings::LockClothingChildGirl};
    switch (what) {
    case UnlockType::Cloth: return body >= 0 && size_t(body) < std::size(outfits) ? outfits[body] : nullptr;
    case UnlockType::Hair: return body == 0 || body == 2 ? &Settings::LockHairBoy : &Settings::LockHairGirl;
    case UnlockType::Glasses: return &Settings::LockGlasses;
    case UnlockType::HairAcce: return &Settings::LockHairAcce;
    case UnlockType::EquipItem: return &Settings::LockEquipItem;
    case UnlockType::Mask: return &Settings::LockMask;
    case UnlockType::Wings: return &Settings::LockWings;
    case UnlockType::Tail: return &Settings::LockTail;
    case UnlockType::Ears: return &Settings::LockEars;
    default: return nullptr;
    }
}

// Sets length and content anew, so the chosen table loses what was opened. UnLockInit then goes
// through all tables: resetting 7 leaves masks 0 and 1 open, and resetting 10 reopens the hand
// items whose hair accessory is open.
void SettingManager::UnLockCostumeInit(int table) {
    for (int row = 0; row < int(std::size(Tables)); ++row)
        if (table == 0 || table == row + 1) Tables[row].locks->assign(LockArrayNum, true);
    UnLockInit();
}

// Only opens, so it may run repeatedly. Accessories 10 to 15 match equip items 3 to 8: with 12
// open, 5 opens.
void SettingManager::UnLockInit() {
    for (auto& [locks, everybodys] : Tables)
        for (int item : everybodys) open(*locks, item);
    // Six hair accessories can be held in hand too.
    for (int i = 0; i < 6; ++i)
        if (isOpen(LockHairAcce, 10 + i)) open(LockEquipItem, 3 + i);
}

// Lengthens short tables with locked entries and keeps the stored ones: 60 become 100, the last 40
// locked.
void SettingManager::LoadUnLockRepair() {
    for (auto& [locks, everybodys] : Tables)
        if (locks->size() < LockArrayNum) locks->resize(LockArrayNum, true);
    UnLockInit();
}

// Without a player in the town the boys' table, 0, is used. The lock is opened before SaveUnlock,
// so that the save includes it.
void SettingManager::UnlockCloth(int outfit) {
    int  kind = TownPlayer::here() ? TownPlayer::now().m_CharaNum : 0;
    auto locks = lockTable(UnlockType::Cloth, kind);
    if (!locks) return;
    open(*locks, outfit);
    LookData::SaveUnlock();
    if (auto wardrobe = ChangeClothCanvasManager::Instance) wardrobe->ButtonAdsMarkRefresh("Cloth", kind);
}

void SettingManager::UnlockChara(int chara) {
    at(SaveGameManager::Unlock_Chara, chara) = true;
    SaveUnlockChara();
}

// The key ends in the current slot, "Unlock_Chara_Slot0" for the first. LoadUnlockChara builds the
// same key, so both have to change together.
void SettingManager::SaveUnlockChara() {
    TaggedFile::SaveArray(SaveGameManager::Unlock_Chara, "Unlock_Chara" + SlotStr());
}

void SettingManager::LoadUnlockChara() {
    TaggedFile::LoadIfThere(SaveGameManager::Unlock_Chara, "Unlock_Chara" + SlotStr());
}
