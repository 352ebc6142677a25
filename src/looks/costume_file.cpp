// The looks of the playable characters in their files, for each save slot.
#include "looks/chara_make_manager.hpp"
#include "looks/look_data.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/town_player.hpp"
#include "ui/show_error.hpp"

namespace {
using Maker = CharaMakeManager;
using Settings = SettingManager;

// The lists in this code count the other way round: the boy is 0 and the girl is 1.
constexpr int GirlsRecord = 8, BoysRecord = 48;        // places of the playable two in the roster

// Joins a list of choices to its word in the file and to the tables that limit it. `otherwise`
// fills places the file lacks, and is the lowest number allowed where no table applies.
struct Chosen {
    const char*     word;
    LookData::Choices* numbers;
    std::vector<const LookTable*> tables;              ///< for each body, or one for all; none for colours
    int             otherwise = 0;
};
// The words are part of the keys in saved files, so a changed word no longer finds what was saved
// under the old one.
const Chosen Look[] = {
    {"FaceNum", &LookData::FaceNum, {&LookData::FaceRes[0], &LookData::FaceRes[1]}},
    {"ClothNum", &LookData::ClothNum, {&LookData::ClothStrBoy, &LookData::ClothStrGirl, &LookData::ClothStrChildBoy, &LookData::ClothStrChildGirl}},
    {"HairNum", &LookData::HairNum, {&LookData::HairResStrs[0], &LookData::HairResStrs[1]}},
    {"HairColor", &LookData::HairColor, {}, -1},
    {"GlassesNum", &LookData::GlassesNum, {&LookData::GlassesResStrs}},
    {"MaskNum", &LookData::MaskNum, {&LookData::MaskResStrs}},
    {"HairAcceNum", &LookData::HairAcceNum, {&LookData::HairAcceStr}},
    {"AcceNum", &LookData::AcceSubNum, {}},
    {"EyeColorNum", &LookData::EyeColorNum, {}},
    {"WingsNum", &LookData::WingsNum, {&LookData::WingsResStrs}},
    {"TailNum", &LookData::TailNum, {&LookData::TailResStrs}},
    {"EarsNum", &LookData::EarsNum, {&LookData::EarsResStrs}},
};

const std::pair<const char*, std::array<int, 10> Settings::*> Colours[] = {
    {"AcceColor", &Settings::PlayerHairAcceC}, {"AcceColor2", &Settings::PlayerHairAcceC2}, {"GlassColor", &Settings::PlayerGlassesC},
    {"MaskColor", &Settings::PlayerMaskC},     {"TailColor", &Settings::PlayerTailC},       {"WingsColor", &Settings::PlayerWingsC},
    {"EarsColor", &Settings::PlayerEarsC}};

/// Early versions knew two characters, and any file may name what there is no more.
LookData::Choices mended(LookData::Choices numbers, const Chosen& look) {
    // A list of two grows to one place for each character, filled with `otherwise`; a longer one
    // is cut.
    numbers.resize(LookData::Charas, look.otherwise);
    for (size_t i = 0; i < numbers.size(); i++) {
        // A single table serves every body, several are picked by the body's number. A body beyond
        // them, such as a child with the two hair tables, has its number checked only against the
        // lower limit.
        auto table = look.tables.empty() ? nullptr : look.tables.size() == 1 ? look.tables[0] : i < look.tables.size() ? look.tables[i] : nullptr;
        numbers[i] = table ? table->clamped(numbers[i]) : std::max(numbers[i], look.otherwise);
    }
    return numbers;
}

/// Into a grid of our size, whatever the other's was.
void take(LookData::Grid& to, const LookData::Grid& from) {
    // Copies only where both grids have a place. With two codes in the file's row and three in
    // ours, the third stays as it was, so `to` must have its size and defaults beforehand.
    for (size_t row = 0; row < std::min(to.size(), from.size()); row++) std::copy_n(from[row].begin(), std::min(to[row].size(), from[row].size()), to[row].begin());
}

std::string fileOf(int chara) { return LookData::CharaKeyPrefix(chara) + "Costume.txt"; }

/// What was typed for a game that nobody has begun yet. From then on its people know their names.
void takeNames(const TaggedFileReader& file, const std::string& prefix) {
    auto settings = Settings::Instance;
    // Once the slot has saved people, the names in this file are left unread.
    if (!settings || !file.TagExists(prefix + "NamesTyped") || settings->StatusSaveDataExists(settings->Slot)) return;
    auto slot = static_cast<size_t>(settings->Slot);
    auto names = file.ReadArray<std::string>(prefix + "Names", Settings::PlayerNames);
    auto typed = file.ReadArray<bool>(prefix + "NamesTyped", Settings::PlayerNames);
    // Goes only as far as both lists reach, and a name not marked as typed leaves the present one
    // alone.
    for (size_t i = 0; i < std::min(names.size(), typed.size()); i++)
        if (typed[i]) {
            Settings::Cname[slot][i] = names[i];
            Settings::CnameChange[slot][i] = true;
        }
}

/// `read` fills a list by its word and says whether there was one.
template<class Read> void takeLook(Read read) {
    for (auto& look : Look) {
        LookData::Choices numbers;
        // A missing list is set to zeros if it has tables. One without tables, such as hair or eye
        // colour, keeps what it held before.
        bool there = read(look.word, numbers);
        if (there) *look.numbers = mended(std::move(numbers), look);
        else if (look.tables.size()) *look.numbers = LookData::Choices(LookData::Charas);
    }
    auto settings = Settings::Instance;
    if (!settings) return;
    for (auto& [word, colours] : Colours) {
        LookData::Choices codes;
        // A short list changes only the first places; the rest keep their codes.
        if (read(word, codes)) std::copy_n(codes.begin(), std::min(codes.size(), (settings.get()->*colours).size()), (settings.get()->*colours).begin());
    }
    // Hair colour comes in with the other choices, not with `Colours`, so the settings get their
    // copy here. HairColor must have at least as many places as PlayerHairC.
    std::copy_n(LookData::HairColor.begin(), settings->PlayerHairC.size(), settings->PlayerHairC.begin());
}
}

std::string LookData::SlotStr() { return Settings::SlotStr(Settings::Instance ? Settings::Instance->Slot : 0); }
// Starts both the file's name and the keys inside it, so both follow the slot that is set at the
// time of the call.
std::string LookData::CharaKeyPrefix(int chara) { return "_Chara" + std::to_string(chara) + SlotStr(); }

// ---- Writing ----

bool LookData::SaveCostume(int chara) try {
    auto prefix = CharaKeyPrefix(chara);
    TaggedFileWriter file(fileOf(chara));
    // What all characters share lies in the girl's file only: every list of choices, who was
    // played, the colours of small things and the names. Saving just the boy therefore does not
    // keep a changed choice of glasses.
    if (chara == 1) {
        for (auto& look : Look) file.WriteArray(*look.numbers, prefix + look.word);
        file.Write(Played, prefix + "Played");
        if (auto settings = Settings::Instance) {
            for (auto& [word, colours] : Colours) file.WriteArray(settings.get()->*colours, prefix + word);
            auto slot = static_cast<size_t>(settings->Slot);
            file.WriteArray(Settings::Cname[slot], prefix + "Names");
            file.WriteArray(Settings::CnameChange[slot], prefix + "NamesTyped");
        }
    }
    // An outfit grid nobody has touched is still empty; filling it first writes full rows of -1.
    if (ClothMateColorBoy.empty()) InitMateColor(0);
    if (ClothMateColorGirl.empty()) InitMateColor(1);
    if (chara == 0 || chara == 1) file.Write2DArray(chara == 0 ? ClothMateColorBoy : ClothMateColorGirl, prefix + "ClothMateColor");
    // Goes into both files, but LoadCostume takes it from the girl's alone.
    file.Write2DArray(MateUVOffsetNum, prefix + "MateUVOffsetNum");
    file.Save();
    return true;
} catch (const std::exception& problem) {
    // Any failure ends up here as a message and false, and CharaMakeManager::Save then stops
    // before names and unlocks.
    ShowError("0", problem.what());
    return false;
}

bool CharaMakeManager::Save(int chara) {
    if (!SaveCostume(chara)) return false;
    // Tied to the girl's file, so saving both characters renames the saved people once. It is
    // skipped while there is a player in the town.
    if (chara == 1 && !TownPlayer::here() && NameEdited) nameInSlot();
    SaveUnlock();
    return true;
}

/// Whoever's name is wiped out goes by their own again.
void CharaMakeManager::SetName(const std::string& text) {
    auto slot = static_cast<size_t>(Settings::Instance->Slot);
    // An empty text or one of spaces only counts as not typed; " Bo" is kept with its space. The
    // name is only in memory until SaveCostume writes it and nameInSlot passes it on.
    bool typed = text.find_first_not_of(' ') != text.npos;
    at(Settings::Cname[slot], CharaNum) = typed ? text : at(Settings::OwnNames, CharaNum);
    at(Settings::CnameChange[slot], CharaNum) = typed;
    NameEdited = true;
}

/// The saved people of the slot get the names that were typed here. Where nobody has played yet, the new game takes them.
void CharaMakeManager::nameInSlot() {
    auto& settings = *Settings::Instance;
    auto  slot = static_cast<size_t>(settings.Slot);
    List<Ref<CharacterStatus>> people;
    settings.LoadStatusAll(people, settings.Slot, true);
    // An empty list has two meanings. Without saved data there is nobody to rename yet; with it,
    // reading has failed, and returning here avoids writing an empty list over those people.
    if (people.empty()) {
        if (settings.StatusSaveDataExists(settings.Slot)) logError("The saved people of this slot cannot be read: nobody is renamed");
        return;
    }
    for (auto& who : people) {
        if (!who || (who->ID != GirlsRecord && who->ID != BoysRecord)) continue;
        size_t chara = who->ID == BoysRecord ? 0 : 1;
        // The mark is passed on either way, but the recorded name is replaced only by one that was
        // typed.
        who->NameChange = Settings::CnameChange[slot][chara];
        if (who->NameChange) who->Name = Settings::Cname[slot][chara];
    }
    // Passes on everybody who was read, not just the two, because the whole list is written back.
    start(SaveStatusesRoutine(people));
}

// Takes the list by value: the routine goes on a frame later, when the list in nameInSlot is gone.
Routine CharaMakeManager::SaveStatusesRoutine(List<Ref<CharacterStatus>> statuses) {
    co_await nextFrame();
    Settings::Instance->SaveStatusAll({statuses.begin(), statuses.end()});
}

// ---- Reading ----

bool CharaMakeManager::Load(int chara, bool apply) {
    if (!LoadCostume(chara)) return false;
    if (apply) ShowLook(chara);
    return true;
}

bool LookData::LoadCostume(int chara) {
    auto prefix = CharaKeyPrefix(chara), path = fileOf(chara);
    bool there = TaggedFile::Exists(path), girls = chara == 1;
    // Without a file the girl can still come from the single keys of early versions, recognised by
    // FaceNum. A missing file for the boy is no failure: nothing is read and the result is true.
    if (girls && !there && !TaggedFile::Exists(prefix + "FaceNum")) return false;
    try {
        if (!there && girls) takeLook([&](const char* word, Choices& numbers) { return TaggedFile::LoadIfThere(numbers, prefix + word); });
        if (there) {
            TaggedFileReader file(path);
            // A file without FaceNum counts as no costume at all, and nothing has been changed by
            // then.
            if (girls && !file.TagExists(prefix + "FaceNum")) return false;
            if (girls)
                takeLook([&](const char* word, Choices& numbers) {
                    if (!file.TagExists(prefix + word)) return false;
                    numbers = file.ReadArray<int>(prefix + word, 1000);
                    return true;
                });
            if (girls) takeNames(file, prefix);
            // Held within the characters there are, because it serves as a place in lists.
            if (girls && file.TagExists(prefix + "Played")) Played = std::clamp(file.Read<int>(prefix + "Played"), 0, Charas - 1);
            if (girls && file.TagExists(prefix + "MateUVOffsetNum")) take(MateUVOffsetNum, file.Read2DArray<int>(prefix + "MateUVOffsetNum"));
            if (file.TagExists(prefix + "ClothMateColor")) {
                // Resets the grid first, so that places missing from the file hold -1 and not the
                // codes of an earlier load.
                InitMateColor(girls ? 1 : 0);
                take(girls ? ClothMateColorGirl : ClothMateColorBoy, file.Read2DArray<int>(prefix + "ClothMateColor"));
            }
        }
    } catch (const std::exception& problem) {          // what was read before it stays
        // Reading goes on to the unlocks and still returns true, so ReadCostumes continues with
        // the boy after trouble in the girl's file.
        ShowError(girls ? "LoadSub0" : "0", problem.what());
    }
    LoadUnLock();
    return true;
}

// Looks only for the file or the old key without opening it, so LoadCostume may still refuse a
// file that has no FaceNum.
bool LookData::HasCostume() { return TaggedFile::Exists(fileOf(1)) || TaggedFile::Exists(CharaKeyPrefix(1) + "FaceNum"); }

bool LookData::ReadCostumes() {
    // Everything goes back to its default first, since loading overwrites only what it finds.
    // These defaults are what remains when there is no costume.
    for (auto& look : Look) *look.numbers = Choices(Charas, look.otherwise);
    HairNum[Girl] = GirlsUsualHair;
    Played = Girl;
    InitMateColor(-1);
    MateUVOffsetNum = Grid(10, Choices(Outfits));
    if (auto settings = Settings::Instance)
        for (auto& colours : Colours) (settings.get()->*colours.second).fill(-1);
    // The girl comes first because her file holds what is shared; if she has none, the boy's file
    // is not read.
    return LoadCostume(1) && LoadCostume(0);
}

// ---- Single keys of early versions, which knew only the first slot ----

void LookData::DeleteSaveData(int mode) {
    // Only words of old keys are written out; the rest come from the two tables, so a list added
    // there is deleted as well. The costume files themselves are not among them.
    std::vector<std::string> words{"Cname", "CnameChange", "ClothMateColor", "HairMateColor", "MateUVOffsetNum", "AcceMateColor", "GlassMateColor", "MaskMateColor"};
    for (auto& look : Look) words.push_back(look.word);
    for (auto& colours : Colours) words.push_back(colours.first);
    auto remove = [](const std::string& key) {
        if (TaggedFile::Exists(key)) TaggedFile::Delete(key);
    };
    for (int chara : {0, 1}) {
        logInformation("Delete " + std::to_string(chara));
        for (auto& word : words) remove("_Chara" + std::to_string(chara) + Settings::SlotStr(0) + word);
    }
    // Only mode 1 touches the unlocks. Their keys go before UnLockCostumeInit and LoadUnLock set
    // them up again.
    if (mode != 1) return;
    for (auto* key : {"LockClothingBoy", "LockClothingGirl", "LockHairBoy", "LockHairGirl", "LockGlasses", "LockMask", "LockHairAcce", "LockWings", "LockTail", "LockEars"})
        remove(key);
    Settings::UnLockCostumeInit(0);
    LoadUnLock();
}
