// The people of a save slot: one file with a record and a list of things for everybody who was ever saved.
#include "core/localize.hpp"
#include "inventory/item_sub.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "save/record_types.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/roster.hpp"

namespace {
// Records above the first number are passed over when a list is filled; LoadStatusAllCopy goes
// through IDs 0 to 299.
constexpr int LastSavedId = 1'000'000, CopiedIds = 300;
// These texts are the keys under which FindEvent looks up the message, so a change here needs the
// same change there.
const char*   LoadError = "キャラステータスでロードエラーが発生しました ";
const char*   SaveError = "キャラステータスでセーブエラーが発生しました ";

std::string fileOf(int slot) { return "CharacterStatusAll" + SettingManager::SlotStr(slot) + ".txt"; }
// The slot is part of the tag as well as of the file's name, so a file renamed for another slot
// would not yield its people. The same text names the single file of a record in the first slot.
std::string recordTag(int id, int slot) { return "CharacterStatus" + std::to_string(id) + SettingManager::SlotStr(slot); }
std::string itemsTag(int id, int slot) { return "CharacterStatus_items" + std::to_string(id) + SettingManager::SlotStr(slot); }

// Strips spaces at both ends, but no other blanks. For " tea " first is 1 and the last letter is
// at 3, so 3 - 1 + 1 = 3 characters remain. Text of spaces alone gives an empty view. The result
// points into the argument and must not outlive it.
std::string_view trimmed(std::string_view text) {
    auto first = text.find_first_not_of(' ');
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

// Without a catalogue things stay as they were read: an empty one would cost everybody theirs.
bool hasCatalogue() { return ItemManager::Instance && !ItemManager::Instance->itemsubs.empty(); }

// The catalogue's own thing of that name; what the café serves has names that others have too.
Ref<ItemSub> templateOf(const ItemSub& item) {
    // The first match wins. The catalogue is used unchecked here, so callers ask hasCatalogue
    // first.
    for (auto& other : ItemManager::Instance->itemsubs)
        if (other && trimmed(other->Name) == trimmed(item.Name) && !contains(other->name(), "Cafe_")) return other;
    return {};
}

// Owners share the catalogue's things, so nobody may change one in place.
void readItems(const TaggedFileReader& file, int slot, CharacterStatus& owner) {
    // Each thing is read as an object of its own. With a catalogue, its counterpart goes to the
    // owner and the object that was read is destroyed; a thing that the catalogue does not know is
    // dropped. Without one, the owner gets the object itself.
    std::string tag = itemsTag(owner.ID, slot);
    if (!file.TagExists(tag)) return;
    for (auto& item : file.ReadList<Ref<ItemSub>>(tag)) {
        if (!hasCatalogue()) {
            owner.items.add(item);
            continue;
        }
        if (auto known = templateOf(*item)) {
            if (known->objType == DeskObjType::None) known->objType = DeskObjType::Bentou;
            owner.items.add(known);
        }
        item->object()->destroy();
    }
}

void applyShield(CharacterStatus& who) {
    // With 100 or less the health components keep what they have; 150 sets both the present shield
    // and its maximum to 150.
    if (who.SieldMax <= 100) return;
    if (auto health = who.object()->get<Health>()) health->SetShieldAmount(float(who.SieldMax));
    if (auto health = who.object()->get<CharacterHealth>()) health->SetMaxShield(float(who.SieldMax));
}

// One place for the choice of flags, so that a record from the file, from the queue or from a
// single key is copied alike.
void take(CharacterStatus& who, CharacterStatus& saved) { who.DeepCopy(&saved, false, false, false, false, false); }

// The record is read into a temporary object first, so one that does not read leaves the person
// unchanged. The shield comes after take because it is set from the SieldMax just copied. A person
// without a record keeps everything.
void readRecord(const TaggedFileReader& file, int slot, CharacterStatus& who) {
    std::string tag = recordTag(who.ID, slot);
    if (!file.TagExists(tag)) return;
    auto saved = file.Read<Ref<CharacterStatus>>(tag);
    take(who, *saved);
    saved->object()->destroy();
    applyShield(who);
    readItems(file, slot, who);
}
}

// Returns the IDs that reached the file, so that a caller can tell who still waits to be saved.
// People in the file who are not among the records stay there, since the writer keeps entries with
// other tags.
std::vector<int> SettingManager::SaveStatusAll(const std::vector<Ref<CharacterStatus>>& records) {
    std::vector<int> saved;
    TaggedFileWriter file(fileOf(Slot));
    for (auto& record : records) {
        if (!record || record->ID < 0) continue;
        // Caught for each person, so that one who cannot be written does not stop the others. The
        // ID is noted after both the record and the things were taken.
        try {
            std::vector<Ref<ItemSub>> items;
            // References to things that were destroyed in the meantime are left out, as there is
            // nothing to write for them.
            std::ranges::copy_if(record->items, std::back_inserter(items), &Ref<ItemSub>::alive);
            file.Write(*record, recordTag(record->ID, Slot));
            file.WriteList(items, itemsTag(record->ID, Slot));
            saved.push_back(record->ID);
        } catch (const std::exception& problem) {
            ShowSaveFailure("All " + Localize::FindEvent(SaveError) + std::to_string(record->ID) + SlotStr(), problem.what());
        }
    }
    try {
        // Up to here everything is in memory. If this fails, nobody counts as saved, whatever was
        // gathered above, and the list comes back empty.
        file.Save();
        return saved;
    } catch (const std::exception& problem) {
        ShowSaveFailure(Localize::FindEvent("Error"), problem.what());
        return {};
    }
}

// Looks for tags without reading the records, so an ID listed here may still fail to load. The IDs
// come in rising order.
std::vector<int> SettingManager::SavedPeople(int slot) const {
    std::vector<int> ids;
    // The same loop serves both ways of storing: the test passed in looks for a tag in the slot's
    // file or for a file of that name.
    auto             collect = [&](auto&& isSaved) {
        for (int id = 0; id < Roster::MaxCharacter; ++id)
            if (isSaved(recordTag(id, slot))) ids.push_back(id);
    };
    if (TaggedFile::Exists(fileOf(slot))) {
        TaggedFileReader file(fileOf(slot));
        collect([&](const std::string& tag) { return file.TagExists(tag); });
    } else if (slot == 0)
        collect(TaggedFile::Exists);           // the single keys of early versions
    return ids;
}

// With byId, new records are made for everybody found and added to the list; without it, the
// people already in the list are filled in. True means that the slot's file could be opened and
// gone through, even if single records failed on the way.
bool SettingManager::LoadStatusAll(List<Ref<CharacterStatus>>& list, int slot, bool byId, bool singleKeyOnly) {
    // Single keys exist for slot 0, so another slot without its file has nothing to load.
    if (singleKeyOnly || !TaggedFile::Exists(fileOf(slot))) return slot == 0 && LoadSingleKeys(list, byId);
    if (list.empty() && !byId) return false;

    // One record that does not read costs nobody else's.
    auto guarded = [](auto&& reads) {
        try {
            reads();
        } catch (const std::exception& problem) {
            ShowLoadFailure(Localize::FindEvent("Error") + " LoadTag 0", std::string(" ") + problem.what());
        }
    };
    try {
        TaggedFileReader file(fileOf(slot));
        for (int id = 0; byId && id <= Roster::MaxCharacter; ++id)
            guarded([&] {
                if (!file.TagExists(recordTag(id, slot))) return;
                list.add(file.Read<Ref<CharacterStatus>>(recordTag(id, slot)));
                // The record is in the list before its things are read: if those fail, the person
                // stays, with the things read so far.
                readItems(file, slot, **std::prev(list.end()));
            });
        for (int i = 0; !byId && i < list.size(); ++i) {
            auto who = list[i];
            if (!who || who->ID > LastSavedId) continue;
            // Whose body was away for a while has changes that only wait to be saved.
            auto saves = SaveGameManager::Instance;
            // The queue belongs to the slot being played; for another slot its changes would mix
            // two games. Where a copy waits it is newer than the file, so the file is not read for
            // that person.
            auto waiting = saves && slot == Slot ? saves->CopyInQueue(who) : nullptr;
            if (waiting) take(*who, *waiting);
            else
                guarded([&] { readRecord(file, slot, *who); });
        }
        return true;
    } catch (const std::exception& problem) {
        ShowLoadFailure((byId ? "AllAdd " : "All ") + Localize::FindEvent(LoadError) + SlotStr(slot), problem.what());
        return false;
    }
}

// Reads the records of the current slot into temporary objects, saves them to the same file and
// destroys them. The argument is not used.
void SettingManager::LoadStatusAllCopy(int) {
    std::vector<Ref<CharacterStatus>> records;
    if (!TaggedFile::Exists(fileOf(Slot))) return;
    TaggedFileReader file(fileOf(Slot));
    for (int id = 0; id < CopiedIds; ++id)
        try {
            if (!file.TagExists(recordTag(id, Slot))) continue;
            records.push_back(file.Read<Ref<CharacterStatus>>(recordTag(id, Slot)));
            // The things are taken as read, not exchanged through readItems. That makes them this
            // method's own to destroy below; the catalogue's things are shared and must not be.
            if (file.TagExists(itemsTag(id, Slot))) records.back()->items.items() = file.ReadList<Ref<ItemSub>>(itemsTag(id, Slot));
        } catch (const std::exception& problem) {
            ShowLoadFailure("All " + Localize::FindEvent(LoadError) + std::to_string(id) + SlotStr(), problem.what());
        }
    // Has to come before the loop that destroys: SaveStatusAll passes over records and things that
    // are gone.
    SaveStatusAll(records);
    for (auto& record : records) {
        for (auto& item : record->items) item->object()->destroy();
        record->object()->destroy();
    }
}

// Where the slot's file is missing, the single key of person 8, one of the two players, stands for
// the whole save.
bool SettingManager::StatusSaveDataExists(int slot) const {
    return TaggedFile::Exists(fileOf(slot)) || TaggedFile::Exists(recordTag(8, slot));
}

bool SettingManager::HasNewStatus0() const { return TaggedFile::Exists(fileOf(0)); }

// Two records that belong to nobody take in what the slot says about the girl and the boy.
std::string SettingManager::DescribeSlot(int slot) {
    // The two records are kept between calls and made anew when the first is gone, for instance
    // because its object was destroyed. 8 and 48 are the IDs that LoadSingleKeys treats as
    // players, too.
    if (characterStatuses.empty() || !characterStatuses[0]) {
        characterStatuses.clear();
        for (int id : {8, 48}) {
            auto holder = makeObject("SlotView");
            holder->setActive(false);
            auto record = holder->add<CharacterStatus>();
            record->ID = id;
            characterStatuses.add(record);
        }
    }
    if (!StatusSaveDataExists(slot)) return EmptySlot;
    try {                                              // as they were saved, whatever has happened to them since
        if (TaggedFile::Exists(fileOf(slot))) {
            TaggedFileReader file(fileOf(slot));
            for (auto& record : characterStatuses) readRecord(file, slot, *record);
        } else if (!LoadStatusAll(characterStatuses, slot)) return EmptySlot;
    } catch (const std::exception& problem) {
        ShowLoadFailure(Localize::FindEvent(LoadError) + SlotStr(slot), problem.what());
        return EmptySlot;
    }
    std::string text = Localize::FindMessage("Day %d");
    int         day = 0;
    TaggedFile::LoadIfThere(day, "day" + SlotStr(slot));
    // Days are stored from 0, so a stored 4 is shown as 5, and a slot without a stored day as 1. A
    // translation that lacks the sign is shown without the number.
    if (auto number = text.find("%d"); number != text.npos) text.replace(number, 2, std::to_string(day + 1));
    for (auto& record : characterStatuses) text += "\n" + StatusManager::GetName(record) + " ￥" + std::to_string(record->Money);
    return text;
}

Ref<CharacterStatus> SettingManager::HoseiChara(Ref<CharacterStatus> record) {
    // Changes the record that was passed in and hands back the same one, so it can be used within
    // an expression.
    if (record->ID == 1 || record->ID == 108 || record->ID == 139) record->Sex = 1;
    return record;
}

// ---- Early versions kept every record and every list of things of the first slot in a file of its own ----

Ref<CharacterStatus> SettingManager::LoadStatus(int id) {
    // An empty result means either that there is no such file or that it could not be read; the
    // second is also told to the player.
    if (id < 0 || !TaggedFile::Exists(recordTag(id, 0)))
        return {};
    try {
        return TaggedFile::Load<Ref<CharacterStatus>>(recordTag(id, 0));
    } catch (const std::exception& problem) {
        ShowLoadFailure(Localize::FindEvent(LoadError) + std::to_string(id) + SlotStr(), problem.what());
        return {};
    }
}

List<Ref<ItemSub>> SettingManager::LoadStatusItems(int id) {
    List<Ref<ItemSub>> items;
    if (id < 0 || !TaggedFile::Exists(itemsTag(id, 0))) return items;
    for (auto& item : TaggedFile::LoadList<Ref<ItemSub>>(itemsTag(id, 0))) {
        // Unlike readItems, this gives the owner a copy of the catalogue's thing and keeps a thing
        // that the catalogue does not know. The type set below therefore changes the owner's thing
        // and not the catalogue's.
        auto known = hasCatalogue() ? templateOf(*item) : nullptr;
        if (known) {
            item->object()->destroy();
            auto own = copy(Ref(known->object()));
            own->setActive(false);
            items.add(own->get<ItemSub>());
        } else items.add(item);
        auto& added = **std::prev(items.end());
        if (hasCatalogue() && added.objType == DeskObjType::None) added.objType = DeskObjType::Bentou;
    }
    return items;
}

bool SettingManager::LoadSingleKeys(List<Ref<CharacterStatus>>& list, bool byId) {
    auto load = [&](int id) {
        auto read = LoadStatus(id);
        // The players' names have keys of their own, chosen by Sex. Where such a key exists, its
        // text replaces the name in the record and stays in the settings' own table as well.
        if (!read || (id != 8 && id != 48)) return read;
        std::string key = GetKeyOption(read->Sex);
        if (TaggedFile::LoadIfThere(at(Cname[0], read->Sex), key + "Cname")) read->Name = Cname[0][size_t(read->Sex)];
        if (TaggedFile::LoadIfThere(at(CnameChange[0], read->Sex), key + "CnameChange")) read->NameChange = CnameChange[0][size_t(read->Sex)];
        return read;
    };
    try {
        if (byId) {
            int found = 0;
            for (int id = 0; id <= Roster::MaxCharacter; ++id)
                if (auto read = load(id)) {
                    read->items = LoadStatusItems(id);
                    list.add(read);
                    ++found;
                }
            return found > 1;                  // both players, or it is no game
        }
        for (auto& who : list) {
            if (!who) continue;
            // One person without a record ends the whole load. Those earlier in the list have been
            // changed by then, so after false the list may be partly filled.
            auto read = load(who->ID);
            if (!read) return false;
            take(*who, *read);
            who->items = LoadStatusItems(who->ID);
            applyShield(*who);
            read->object()->destroy();
        }
        return !list.empty();
    } catch (const std::exception& problem) {
        ShowLoadFailure("OLD " + Localize::FindEvent(LoadError) + SlotStr(), problem.what());
        return false;
    }
}
