// What the player has unlocked, for all save slots.
#include "looks/chara_make_canvas_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/look_data.hpp"
#include "save/lock_table.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "ui/show_error.hpp"

namespace {
const std::string File = "Lock.txt";

using Settings = SettingManager;
using Locks = std::vector<bool>;

// Ties a tag in the file to the table in memory. Loading and saving both walk these rows, so
// renaming a tag makes existing files lose that table.
struct Table {
    const char* tag;
    Locks*      locks;
    const char* early = nullptr;                       ///< the file of early versions that held only this table
};
// The early file need not be called like the tag: LockEquipItem comes from "EquipItem". Rows
// without one are skipped when early files are read.
const Table Tables[] = {
    {"LockClothingBoy", &Settings::LockClothingBoy, "LockClothingBoy"},
    {"LockClothingGirl", &Settings::LockClothingGirl, "LockClothingGirl"},
    {"LockClothingChildBoy", &Settings::LockClothingChildBoy, "LockClothingChildBoy"},
    {"LockClothingChildGirl", &Settings::LockClothingChildGirl, "LockClothingChildGirl"},
    {"LockHairBoy", &Settings::LockHairBoy, "LockHairBoy"},
    {"LockHairGirl", &Settings::LockHairGirl, "LockHairGirl"},
    {"LockGlasses", &Settings::LockGlasses, "LockGlasses"},
    {"LockHairAcce", &Settings::LockHairAcce, "LockHairAcce"},
    {"LockMask", &Settings::LockMask, "LockMask"},
    {"LockEquipItem", &Settings::LockEquipItem, "EquipItem"},
    {"LockWings", &Settings::LockWings},
    {"LockTail", &Settings::LockTail},
    {"LockEars", &Settings::LockEars},
};

/// What no table knows cannot be worn either.
bool isLocked(const Locks& locks, int number) {
    // A short table goes to the repair first. The size is tested again afterwards, so a number
    // past the end still counts as locked: in a table of 5, number 5 is locked and 4 is looked up.
    if (locks.size() < Settings::LockArrayNum) Settings::LoadUnLockRepair();
    return number < 0 || static_cast<size_t>(number) >= locks.size() || locks[static_cast<size_t>(number)];
}

// Numbers outside the table are ignored; it does not grow here.
void set(Locks& locks, int number, bool locked) {
    if (number >= 0 && static_cast<size_t>(number) < locks.size()) locks[static_cast<size_t>(number)] = locked;
}
}

void LookData::LoadUnLock() {
    try {
        // Once this file exists, the early ones are no longer asked. A tag that it lacks leaves
        // its table as it is.
        if (TaggedFile::Exists(File)) {
            TaggedFileReader file(File);
            for (auto& [tag, locks, early] : Tables)
                if (file.TagExists(tag)) *locks = file.ReadArray<bool>(tag);
        } else
            for (auto& [tag, locks, early] : Tables) {
                Locks old;
                if (!early || !TaggedFile::LoadIfThere(old, early)) continue;
                // Makes room before copying. 30 old entries in a table of 100 replace the first 30
                // and leave 70 alone; 120 old entries make it grow to 120.
                locks->resize(std::max(locks->size(), old.size()), true);
                std::copy(old.begin(), old.end(), locks->begin());
            }
    } catch (const std::exception& problem) {
        ShowError(" LoadUnLock", problem.what());
    }
    // Runs after a failed read too, since an exception may leave some tables read and others not.
    Settings::LoadUnLockRepair();
}

// Writes all tables each time, so they must be loaded before the first save, or the file gets
// whatever they hold by then.
void LookData::SaveUnlock() {
    TaggedFileWriter file(File);
    for (auto& table : Tables) file.WriteArray(*table.locks, table.tag);
    file.Save();
}

// ---- Asked one by one ----

bool LookData::GetisLockCloth(int chara, int number) {
    auto locks = lockTable(UnlockType::Cloth, chara);
    // A body without a clothing table of its own is answered from the boys'. SetisLockCloth has no
    // such fallback and changes nothing for it.
    return isLocked(locks ? *locks : Settings::LockClothingBoy, number);
}

void LookData::SetisLockCloth(int chara, int number, bool locked) {
    if (auto locks = lockTable(UnlockType::Cloth, chara)) set(*locks, number, locked);
}

// Has no fallback as clothing has, so `chara` must be a body that lockTable knows for hair.
bool LookData::GetisLockHair(int chara, int number) { return isLocked(*lockTable(UnlockType::Hair, chara), number); }
bool LookData::GetisLockAcce(int number) { return isLocked(Settings::LockHairAcce, number); }
bool LookData::GetisLockMask(int number) { return isLocked(Settings::LockMask, number); }
bool LookData::GetisLockGlasses(int number) { return isLocked(Settings::LockGlasses, number); }
bool LookData::GetisLockWings(int number) { return isLocked(Settings::LockWings, number); }
bool LookData::GetisLockTail(int number) { return isLocked(Settings::LockTail, number); }
bool LookData::GetisLockEars(int number) { return isLocked(Settings::LockEars, number); }

// ---- Unlocked in the maker ----

void CharaMakeManager::unlock(Locks* locks, int number, const char* category) {
    // The lock opens before SaveUnlock, so that the file has it. Without a table the marks are
    // still refreshed and the file is still written.
    if (locks) set(*locks, number, false);
    if (auto lists = CharaMakeCanvasManager::Instance) lists->ButtonAdsMarkRefresh(category, CharaNum);
    SaveUnlock();
}

// Clothes and hair are unlocked for the current body only; the small things below have one table
// for everybody.
void CharaMakeManager::UnlockCloth(int number) { unlock(lockTable(UnlockType::Cloth, CharaNum), number, "Cloth"); }
void CharaMakeManager::UnlockHair(int number) { unlock(lockTable(UnlockType::Hair, CharaNum), number, "Hair"); }
void CharaMakeManager::UnlockGlasses(int number) { unlock(&Settings::LockGlasses, number, "Glasses"); }
void CharaMakeManager::UnlockAcce(int number) { unlock(&Settings::LockHairAcce, number, "Acce"); }
void CharaMakeManager::UnlockMask(int number) { unlock(&Settings::LockMask, number, "Mask"); }
void CharaMakeManager::UnlockWings(int number) { unlock(&Settings::LockWings, number, "Wings"); }
void CharaMakeManager::UnlockTail(int number) { unlock(&Settings::LockTail, number, "Tail"); }
void CharaMakeManager::UnlockEars(int number) { unlock(&Settings::LockEars, number, "Ears"); }
