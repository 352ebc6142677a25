// What was downloaded, and what a video that was watched to its end pays.
#include "core/localize.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "save/record_types.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "talk/chat_event.hpp"
#include "town/town_messages.hpp"
#include "ui/button_setting.hpp"

namespace {
// Opened under the same name by the loader and the writer below; a changed name leaves what was
// stored before unread.
const std::string AssetsFile = "SystemLoadedAssets.txt", StartsFile = "StartAdViewCount";
constexpr int     PayWithoutVideo = 200;
}

// Without a file, or without the tag in it, the list stays as it is; otherwise what was read
// replaces it whole.
void SettingManager::LoadLoadedAssets() {
    if (!TaggedFile::Exists(AssetsFile)) return;
    TaggedFileReader file(AssetsFile);
    if (file.TagExists("key")) loadedAssets.items() = file.ReadList<LoadedAssets>("key");
}

void SettingManager::SaveLoadedAssets() {
    TaggedFileWriter file(AssetsFile);
    file.WriteList(loadedAssets, "key");
    file.Save();
}

// Takes out the first entry with this key and does nothing if there is none. The file keeps it
// until SaveLoadedAssets is called.
void SettingManager::RemoveLoadedFlagAssets(const std::string& key) {
    auto& all = loadedAssets.items();
    if (auto asset = std::ranges::find(all, key, &LoadedAssets::key); asset != all.end()) all.erase(asset);
}

void SettingManager::LoadStartAdViewCount() {
    TaggedFile::LoadIfThere(StartAdViewCount, StartsFile);
}

void SettingManager::SaveStartAdViewCount() {
    TaggedFile::Save(StartAdViewCount, StartsFile);
}

// Everything else that a video buys is given when it starts.
void SettingManager::AdsPlayComplete(bool success) {
    // Without the event's character there is nobody to pay for. The fields cleared at the end make
    // a second call for the same video stop here.
    if (adsType != UnlockType::RepairShopPartTimeJob || !AdsEventChara) return;
    // A broken-off video still pays: with AdsMissionMoney at 1000, success gives 1000 and failure
    // 200.
    if (auto scene = TownMessages::here()) scene->MoneyAddPay(success ? AdsMissionMoney : PayWithoutVideo, true);
    if (auto speech = AdsEventChara->get<ChatEvent>()) speech->Chat(Localize::FindChat(success ? "おう！" : "時給安くてごめんな！経営苦しいんだ！"), -1, 5);
    if (auto motor = AdsEventChara->get<RigidbodyCharacterController>()) motor->endMotion();
    if (success) ButtonSetting::PlayButtonSoundEnter();
    AdsEventChara = nullptr;
    adsType = UnlockType::None;
    AdsMissionMoney = 0;
}
