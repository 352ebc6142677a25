// How the game is made lighter for weak devices: by what the device is, and by what its player chooses.
#include "online/adverts.hpp"
#include "platform/contains.hpp"
#include "platform/device.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "save/save_game_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/picture_quality.hpp"
#include "town/town_player.hpp"
#include "town/town_sky.hpp"
#include "ui/resolution_manager.hpp"
#include "ui/system_setting_manager.hpp"

namespace {
// Adapters that are matched by a part of their names.
const char* const SlowGraphics[] = {"Mali-400MP", "Mali-T604", "Mali-T624", "SGX544MP", "Mali-T628MP", "Mali-T720",
                                    "Adreno (TM) 203", "Adreno (TM) 205", "Adreno (TM) 220", "Adreno (TM) 225", "Adreno (TM) 302",
                                    "Adreno (TM) 304", "Adreno (TM) 305", "Adreno (TM) 306", "Adreno (TM) 320"};
const char* const MiddlingGraphics[] = {"Mali-T760", "Mali-T830", "Adreno (TM) 308", "Adreno (TM) 330", "Adreno (TM) 405", "Adreno (TM) 418",
                                        "Adreno (TM) 420", "Adreno (TM) 504", "Adreno (TM) 505", "Adreno (TM) 506", "GE8320"};
// Up to 2648 MB ApplyDevice turns MemorySave on; up to 2048 MB isLowSpec says yes whatever the
// settings are.
constexpr int SmallMemory = 2648, VerySmallMemory = 2048;   // MB

// A part is enough, so an adapter reported with more text around the listed name matches, too.
bool isAmong(const std::string& adapter, const auto& names) {
    return std::ranges::any_of(names, [&](const char* name) { return contains(adapter, name); });
}

// Pairs a stored tag with the field it belongs to, so that loading, saving and lookup by number
// share one table.
struct Vehicle {
    const char*           tag;
    bool SettingManager::*stands;
};
// The position is the number that StandsInTown takes, so a new row belongs at the end. The tags
// are what the file holds; a changed one loses the stored choice.
const Vehicle Vehicles[] = {
    {"LoadCar_CompactMyCar", &SettingManager::LoadCar_CompactMyCar},   {"LoadCar_SportsMyCar", &SettingManager::LoadCar_SportsMyCar},
    {"LoadCar_SUVMyCar", &SettingManager::LoadCar_SUVMyCar},           {"LoadCar_SedanSchool", &SettingManager::LoadCar_SedanSchool},
    {"LoadCar_SedanSuiren", &SettingManager::LoadCar_SedanSuiren},     {"LoadCar_Kyukyusya", &SettingManager::LoadCar_Kyukyusya},
    {"LoadCar_Syoubousya", &SettingManager::LoadCar_Syoubousya},       {"LoadCar_SedanPatrol", &SettingManager::LoadCar_SedanPatrol},
    {"LoadCar_CompactPatrol", &SettingManager::LoadCar_CompactPatrol}, {"LoadCar_KeitoraPatrol", &SettingManager::LoadCar_KeitoraPatrol},
    {"LoadCar_MinivanPatrol", &SettingManager::LoadCar_MinivanPatrol}, {"LoadCar_BikeEV", &SettingManager::LoadCar_BikeEV},
    {"LoadCar_BikePolice", &SettingManager::LoadCar_BikePolice},       {"LoadCar_PatoCar", &SettingManager::LoadCar_PatoCar},
};
const std::string VehicleFile = "MemorySaveModel.txt";
}

bool SaveGameManager::isLowSpec() {
    auto& model = device().model;
    if (model == "SHARP SH-01H" || model == "LGE Q6" || model == "LG Q6") return true;
    auto settings = SettingManager::Instance;
    // LowSpec100 does not count here. Before the settings exist, the memory alone decides.
    return (settings && (settings->MemorySave || settings->LowSpec70)) || device().memory <= VerySmallMemory;
}

void SettingManager::KnowGraphics() {
    auto& adapter = device().graphics;
    LowSpec70 = isAmong(adapter, SlowGraphics);
    LowSpec100 = isAmong(adapter, MiddlingGraphics);
    // This adapter is among the middling ones, which otherwise do not get half textures here.
    if (contains(adapter, "Adreno (TM) 330")) TextureHalf = true;
}

// Waits step by step for the resolution manager, then switches itself off first, so that
// ApplyDevice runs once.
void SettingManager::onStep() {
    if (!ResolutionManager::Instance) return;
    setEnabled(false);
    ApplyDevice();
}

// The order matters: first a guess from the memory, then the player's stored MemorySave over it,
// then the defaults for weak devices.
void SettingManager::ApplyDevice() {
    auto quality = ResolutionManager::Instance;
    auto page = SystemSettingManager::Instance;
    auto showMemorySave = [&] {
        if (page) page->SetMemorySave(MemorySave);
    };

    LoadStartAdViewCount();
    StartAdViewCount = 2;   // starting without a video is for phones whose shops ask for it

    if (device().memory > 0 && device().memory <= SmallMemory) {
        quality->SetResolution(1024);
        MemorySave = true;
        quality->HideButtonVHigh();
    }
    TaggedFile::LoadIfThere(MemorySave, "MemorySave");
    showMemorySave();
    // The load stands first so that it runs on strong devices, too. Its file exists once vehicle
    // choices were saved; from then on these defaults are no longer forced on the player.
    if (!LoadMemorySaveModelSetting() && (MemorySave || LowSpec70 || LowSpec100)) {
        MemorySave = TextureHalf = true;
        RefreshTextureToggle();
        RefreshMemorySaveModels();
        RefreshStudentNum();
        showMemorySave();
    }
    constexpr int Widths[] = {800, 1024, 1280, 1920};
    // The quality is an index into the widths: 2 gives 1280.
    quality->SetResolution(at(Widths, int(mResolutionQuality)));
}

// True says that the file exists, not that every tag was in it; a vehicle without a tag keeps its
// present value.
bool SettingManager::LoadMemorySaveModelSetting() {
    if (!TaggedFile::Exists(VehicleFile)) return false;
    TaggedFileReader file(VehicleFile);
    for (auto& vehicle : Vehicles)
        if (file.TagExists(vehicle.tag)) this->*vehicle.stands = file.Read<bool>(vehicle.tag);
    RefreshMemorySaveModels();
    return true;
}

// Gives the field itself, so the caller can change it through the pointer. Numbers outside 0 to 13
// give null.
bool* SettingManager::StandsInTown(int vehicle) {
    return vehicle >= 0 && size_t(vehicle) < std::size(Vehicles) ? &(this->*Vehicles[vehicle].stands) : nullptr;
}

void SettingManager::SaveMemorySaveModelSetting() {
    TaggedFileWriter file(VehicleFile);
    for (auto& vehicle : Vehicles) file.Write(this->*vehicle.stands, vehicle.tag);
    file.Save();
}

// The enumeration runs from most to fewest, so fewer pupils means adding one: Normal, 2, becomes
// Few, 3. VeryLittle stays.
void SettingManager::StudentsMinus() {
    if (NumberOfStudents != StudentDensity::VeryLittle) NumberOfStudents = StudentDensity(int(NumberOfStudents) + 1);
    RefreshStudentNum();
}

void SettingManager::StudentsPlus() {
    if (NumberOfStudents != StudentDensity::Max) NumberOfStudents = StudentDensity(int(NumberOfStudents) - 1);
    RefreshStudentNum();
}

// The round shadow stands in for the real ones, so the two are set to opposites. The choice is
// kept even where there is no scene to apply it to.
void SettingManager::ShadowONOFF(bool on) {
    Shadow = on;
    PictureQuality::ShadowCircle = !on;                // comes back when one gets up or off
    auto scene = TownSky::here();
    if (!scene) return;
    if (scene->m_light) scene->m_light->shadows = on;
    if (TownPlayer::now().BlobShadow) TownPlayer::now().BlobShadow->setActive(!on);
}
