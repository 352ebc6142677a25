/*
 * Wakes the settings object: publishes it as Instance, hooks up the messages for damaged and
 * failed saves, loads stored state in numbered steps, and turns an exception among them into a
 * dialog. KnowGraphics runs before the quality check and LoadSystem, which both read the low-spec
 * flags. The remaining functions are small helpers, among them the slot test that SaveSystem asks
 * before it writes what belongs to a slot.
 */
#include "save/setting_manager.hpp"

#include "core/localize.hpp"
#include "core/table_text_loader.hpp"
#include "looks/look_data.hpp"
#include "npc/character_ai.hpp"
#include "platform/ciphers.hpp"
#include "platform/device.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "save/save_game_manager.hpp"
#include "save/tagged_file.hpp"

static const Register<SettingManager> type("SettingManager", [](Fields<SettingManager>& it) {
    it.handler("ApplyHairPhysicsOff", &SettingManager::ApplyHairPhysicsOff);
});

const std::array<const char*, 5> SettingManager::OwnNames{"Didez Daru", "Zuru Vovuzi", "Zezi Zuzi", "Rez Zuzi", "Cat Butler Robot"};

// A player who reports a failure reports the step's number with it.
void SettingManager::onWake() {
    // Raised after a stage is done, so the number names the stage that threw: a throw in
    // LoadSystem shows 9, and LoadLoadedAssets, which would follow, is skipped.
    int step = 0;
    try {
        Instance = this;
        TaggedFile::OnDamage = [](const std::string& file, const std::string& copy) { ShowLoadFailure(file, "the damaged one is now " + copy); };
        TaggedFile::OnFailure = ShowSaveFailure;
        TellOfMended();
        FunnyModeCheck = true;
        CharacterAI::AngryLikeFunny = -11;
        cResolution = device().width > 0 ? ScreenResolution{device().width, device().height} : ScreenResolution{Screen::width(), Screen::height()};
        mResolutionQuality = ResolutionQuality::High;
        TaggedFile::LoadIfThere(mResolutionQuality, "mResolutionQuality");
        step = 1;
        TaggedFile::LoadIfThere(Started, "Started");
        step = 2;
        KnowGraphics();
        step = 3;
        if (mResolutionQuality == ResolutionQuality::Vhigh && (LowSpec70 || LowSpec100)) mResolutionQuality = ResolutionQuality::High;
        step = 4;
        // Must precede the load: it assigns fresh, locked tables and would wipe what had been
        // read. LoadUnLockRepair afterwards lengthens tables that are too short.
        UnLockCostumeInit(0);
        step = 5;
        LookData::LoadUnLock();
        step = 6;
        LoadUnLockRepair();
        step = 7;
        for (auto* colours : {&PlayerGlassesC, &PlayerHairAcceC, &PlayerHairAcceC2, &PlayerMaskC}) colours->fill(-1);
        step = 8;
        TableTextLoader::LoadTabRowsShared("Text/CharacterNameList");
        step = 9;
        LoadSystem();
        // Five own names go into ten places, so entries 5 to 9 stay empty.
        for (auto& names : Cname) {
            names = {};
            std::ranges::copy(OwnNames, names.begin());
        }
        CnameChange = {};
        step = 10;
        LoadLoadedAssets();
    } catch (const std::exception& problem) {
        logError(problem.what());
        start(ShowErrorNextFrame(Localize::FindEvent("Error") + std::to_string(step), problem.what()));
    }
}

// On the title no game is played, and a new one is nowhere before it is saved.
bool SettingManager::SlotIsAnothers() const {
    // Without a SaveGameManager, a slot that holds a game counts as another's.
    auto saves = SaveGameManager::Instance;
    return at(Saved, Slot) && !(saves && saves->SlotIsOurs);
}

void SettingManager::LogMessage(const std::string& text) { logInformation(text); }

int64_t SettingManager::GetUnixTime(std::chrono::system_clock::time_point time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time - UnixEpoch).count();
}

std::string SettingManager::AesEncrypt(const std::string& bytes, const std::string& iv, const std::string& key) {
    return aesEncryptZeroPadded(bytes, {key, iv});
}
