/*
 * Reads the trophy table once and keeps, for each trophy, whether it has been won. Wins go through
 * MissionClear, which sets the flag, starts the reward and shows the banner; MissionCheck only
 * reads the flag. Save writes the whole list, while Load brings back nothing but the flags. onWake
 * has to come before Load, because the flags are copied onto rows that already exist.
 */
#include "inventory/trophy_manager.hpp"

#include "core/localize.hpp"
#include "core/needs_text.hpp"
#include "events/missions.hpp"
#include "events/ufo.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "music/sound_manager.hpp"
#include "platform/content/records.hpp"
#include "platform/enum_members.hpp"
#include "platform/ui/icons.hpp"
#include "save/record_types.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/town_vehicles.hpp"

// The seats' code calls ClearSitMySeat and StayInClass through later() by these strings, so a new
// name must be changed in both places.
static const Register<TrophyManager> type("TrophyManager", [](Fields<TrophyManager>& it) {
    it.field("BotangumiEnterTrigger", &TrophyManager::BotangumiEnterTrigger);
    it.handler("ClearBotangumiInside", &TrophyManager::ClearBotangumiInside);
    it.handler("ClearSitMySeat", &TrophyManager::ClearSitMySeat);
    it.handler("StayInClass", &TrophyManager::StayInClass);
});
static const RegisterMembers<Prize> prizes;

constexpr float BannerSeconds = 3;

// ---- The table ----

/// Code wins most; those that only data give have a number behind them.
static TrophyID idOf(const std::string& name) {
    constexpr int afterAll = 1'000;
    auto& known = EnumNames<TrophyID>::all();
    auto  found = std::ranges::find(known, name, &std::pair<std::string, TrophyID>::first);
    // The size is taken before the name is added: with 60 names known the new one gets 1060, the
    // next 1061. The name stays in the shared list, so asking again gives the same number.
    return found != known.end() ? found->second : known.emplace_back(name, static_cast<TrophyID>(afterAll + known.size())).second;
}

static const std::vector<Trophy>& allTrophies() {
    static const auto all = [] {
        std::vector<Trophy> read;
        Table::plain(CONTENT_FOLDER "/things/trophies.tsv").each(1, [&](auto& row) {
            Trophy trophy;
            trophy.tID = idOf(row[0]);
            needsText(WordTable::Word, row[0]);
            trophy.Skip = oneOf(row[1], {"hidden", "secret"}) == "hidden";
            trophy.Secret = row[1] == "secret";
            // A hidden trophy is not listed and can do without text and hint, but its name is
            // still needed for the banner.
            for (auto* told : {"Text", "Hint"})
                if (!trophy.Skip) needsText(WordTable::Message, row[0] + told);
            trophy.Picture = drawnIcon(row[2]);
            if (!row[3].empty()) trophy.Gives = enumNamed<Prize>(row[3]);
            if (!row[4].empty()) trophy.Amount = toInt(row[4]);
            trophy.WaitsFor = row[5];
            read.push_back(trophy);
        });
        return read;
    }();
    return all;
}
static const ReadAtStart table([] { allTrophies(); });

void TrophyManager::onWake() {
    Instance = this;
    // A list that is already filled is kept, together with its flags.
    if (trophys.empty()) trophys = allTrophies();
}

// ---- Winning ----

static void celebrate(TrophyID id) {
    auto words = Localize::FindKey("Trophy ") + Localize::FindKey(enumName(id)), end = Localize::FindKey("Complete!");
    // Some names may already end with the translated "Complete!", which is then not said twice.
    if (!words.ends_with(end)) words += end;
    if (auto banner = CanvasTrophyMessageManager::Instance) banner->Show(words, BannerSeconds);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("bukimiC");
}

bool TrophyManager::MissionClear(TrophyID id) {
    bool first = false;
    for (auto& trophy : trophys) {
        if (trophy.tID != id) continue;
        if (!trophy.Clear) {
            // Set before the reward and the banner, so that a later call for this trophy finds it
            // won and returns false.
            trophy.Clear = first = true;
            start(TrophyReward(id));
            celebrate(id);
        }
        if (id == TrophyID::ZeimusyoBoss) start(TrophyReward(id));     // the way that it opens is not saved
    }
    return first;
}

bool TrophyManager::MissionCheck(TrophyID id) const {
    for (auto& trophy : trophys)
        if (trophy.tID == id) return trophy.Clear;
    // An id that is not in the list counts as not won.
    return false;
}

// Stops a mission only if its flag is set and its manager exists. The flags are just read here,
// not reset.
void TrophyManager::EndOtherMission() {
    if (ScrubCollectRunning && ScrubManager::Instance) ScrubManager::Instance->EndMission();
    if (OnigokoRunning && KinkaiManager::Instance) KinkaiManager::Instance->HideInvoke();
    if (GoutouRunning && GoutouManager::Instance) GoutouManager::Instance->HideInvoke();
    if (UFOmission1Running && UFOManager::Instance) UFOManager::Instance->CharacterHide();
    if (UFOmission2Running && UFOMissionManager::Instance) UFOMissionManager::Instance->HideInvoke();
}

// ---- Saving ----

static std::string fileOfSlot() { return "trophys" + SettingManager::Instance->SlotStr(); }

void TrophyManager::Save() { TaggedFile::SaveArray(trophys, fileOfSlot()); }

void TrophyManager::Load() {
    std::vector<Trophy> saved;
    if (TaggedFile::LoadIfThere(saved, fileOfSlot())) ClearCopy(saved);
    // Told to the vehicles even if there was no file, and only ever switched on here.
    if (auto town = TownVehicles::here(); town && MissionCheck(TrophyID::Car230kmh)) town->TrophyCar230Clear = true;
}

// Matches by position and not by id: with 50 saved and 52 in the table, the first 50 take their
// flags and the last two stay as they are. New rows therefore belong at the end of the table.
void TrophyManager::ClearCopy(const std::vector<Trophy>& saved) {
    for (size_t i = 0; i < trophys.size() && i < saved.size(); i++) trophys[i].Clear = saved[i].Clear;
}
