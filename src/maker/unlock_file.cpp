// What the player has unlocked, for all save slots.
#include "core/show_error.hpp"
#include "maker/chara_make_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"

namespace {
const std::string File = "Lock.txt";

using Settings = SettingManager;
// Loading and saving both walk this table, so a new kind of lock needs one more row here. The tags
// are what the file is read by: under a changed tag, locks saved earlier are no longer found.
const std::pair<const char*, std::vector<bool>*> Tables[] = {
    {"LockClothingBoy", &Settings::LockClothingBoy},
    {"LockClothingGirl", &Settings::LockClothingGirl},
    {"LockClothingChildBoy", &Settings::LockClothingChildBoy},
    {"LockClothingChildGirl", &Settings::LockClothingChildGirl},
    {"LockHairBoy", &Settings::LockHairBoy},
    {"LockHairGirl", &Settings::LockHairGirl},
    {"LockGlasses", &Settings::LockGlasses},
    {"LockHairAcce", &Settings::LockHairAcce},
    {"LockMask", &Settings::LockMask},
    {"LockEquipItem", &Settings::LockEquipItem},
    {"LockWings", &Settings::LockWings},
    {"LockTail", &Settings::LockTail},
    {"LockEars", &Settings::LockEars},
};
}

void CharaMakeManager::LoadUnLock() {
    try {
        // Having no file yet is no error; the tables then keep what they hold.
        if (TaggedFile::Exists(File)) {
            TaggedFileReader file(File);
            // A tag that the file lacks leaves its table as it was, so a file with fewer tables
            // can still be read.
            for (auto& [tag, locks] : Tables)
                if (file.TagExists(tag))
                    *locks = file.ReadArray<bool>(tag);
        }
    } catch (const std::exception& problem) {
        ShowError(" LoadUnLock", problem.what());
    }
    // Stands outside the try, so the repair also runs after a failed read, when some tables may be
    // loaded and others not.
    Settings::LoadUnLockRepair();
}

void CharaMakeManager::SaveUnlock() {
    TaggedFileWriter file(File);
    for (auto& [tag, locks] : Tables)
        file.WriteArray(*locks, tag);
    file.Save();
}
