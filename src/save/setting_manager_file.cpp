// The settings file: everything that the player has chosen, rewritten whenever a choice changes.
#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/look_data.hpp"
#include "platform/files.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/secrets.hpp"
#include "platform/ui/touch_controls.hpp"
#include "save/chosen.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/picture_quality.hpp"
#include "town/town_camera.hpp"

namespace {
const std::string File = "SystemSave.txt", LaterFile = "PlaySettings.txt";

// In the file's order.
void eachSetting(SettingManager& it, auto&& row) {
    // One list serves reading, saving, the old single keys and keptSwitch, so a setting added here
    // takes part in all of them. The tag is the key under which the value is stored: rename it and
    // the stored value is no longer found. The row function has to cope with bools, numbers,
    // enums, strings and lists.
    row("DisplayDistance", PictureQuality::DisplayDistance);
    row("NumberOfStudents", it.NumberOfStudents);
    row("TouchRig_LookJoyStickON", TownCamera::TouchRig_LookJoyStickON);
    row("CameraSpeedX", SaveGameManager::CameraSpeedX);
    row("CameraSpeedY", SaveGameManager::CameraSpeedY);
    row("FriendlyFire", SaveGameManager::FriendlyFire);
    row("EventNotice", SaveGameManager::EventNotice);
    row("WeaponColorChange", SaveGameManager::WeaponColorChange);
    row("ZZZVisible", SaveGameManager::ZZZVisible);
    row("CarInsult", SaveGameManager::CarInsult);
    row("Shadow", it.Shadow);
    row("CharaOutline", it.CharaOutline);
    row("Fps30limit", it.Fps30limit);
    row("TextureHalf", it.TextureHalf);
    row("SmallAttackButton", it.SmallAttackButton);
    row("HideAttackButton", it.HideAttackButton);
    row("SmoothCamera", it.SmoothCamera);
    row("Violence", it.Violence);
    row("ChatGreeting", it.ChatGreeting);
    row("ParticleChara", it.ParticleChara);
    row("LipSync", it.LipSync);
    row("Blush", it.Blush);
    row("ActionHoldHandsEnd", it.ActionHoldHandsEnd);
    row("BestFriendFollowMe", it.BestFriendFollowMe);
    row("HairPhysics", it.HairPhysics);
    row("RoomLight", it.RoomLight);
    row("LookAtNearCharacter", it.LookAtNearCharacter);
    row("HelpButton", it.HelpButton);
    row("CameraButton", it.CameraButton);
    row("SaveButton", it.SaveButton);
    row("RadarButton", it.RadarButton);
    row("MissionButton", it.MissionButton);
    row("UITransparent", it.UITransparent);
    row("KyukyusyaTankaFreeze", it.KyukyusyaTankaFreeze);
    row("ReleaseMaterialCostume", it.ReleaseMaterialCostume);
    row("FunnyMode", it.FunnyMode);
    row("Slot", it.Slot);
    row("FaceShadeTypeNum", it.FaceShadeTypeNum);
    row("opnyuaidhi", it.opnyuaidhi);
    row("handlename", it.handlename);
    row("PropsSelectEffectShow", CanvasCharaEditManager::PropsSelectEffectShow);
    row("PropsSelectEffectLoop", CanvasCharaEditManager::PropsSelectEffectLoop);
    row("PropsBookMarkNum", CanvasCharaEditManager::PropsBookMarkNum);
    row("PropsBookMarkTitle", CanvasCharaEditManager::PropsBookMarkTitle);
    row("PropsBookMarkAuthor", CanvasCharaEditManager::PropsBookMarkAuthor);
    row("PropsBookMarkEditable", CanvasCharaEditManager::PropsBookMarkEditable);
    row("PropsBookMarkPropsCnt", CanvasCharaEditManager::PropsBookMarkPropsCnt);
    row("TransitionEffect", it.TransitionEffect);
}

// Other builds of the game know the first file alone, and nothing more in it.
void eachLaterSetting(SettingManager& it, auto&& row) {
    row("FollowDistance", it.FollowDistance);
    row("FollowSpeed", it.FollowSpeed);
    row("WalkMode", it.WalkMode);
    row("LifeBar", it.LifeBar);
    row("SmoothCameraMove", it.SmoothCameraMove);
    row("SmoothCameraTurn", it.SmoothCameraTurn);
    row("followType", it.followType);
    row("HugDistance", it.HugDistance);
    row("TiltSteering", TouchWheel::FollowsTilt);
    row("ChatSize", it.ChatSize);
    row("MidnightFog", SaveGameManager::MidnightFog);
    // Stands in the first file too, but this value decides: LoadSystem sets the switch to true
    // after the first file and then reads this one. With false there and no row here, it ends up
    // true.
    row("WeaponColorChange", SaveGameManager::WeaponColorChange);
    for (auto& [name, value] : allChosen()) row(name.c_str(), value);
}

// What has no place in a file that players pass on. An id and its password are one secret, or a game that ends between two
// writes would keep the new id with the old password. Earlier games kept each for itself.
const std::pair<const char*, std::string*> Secrets[] = {{"yuaidhi", &SettingManager::yuaidhi}, {"pasu", &SettingManager::pasu}};
const std::string                          Account = "account";

// Writes id and password as one entry with a line break between them, and overwrites the two
// separate entries only afterwards; an exception from the first write leaves those as they were.
void keepAccount() {
    const std::string &id = SettingManager::yuaidhi, &password = SettingManager::pasu;
    secrets::keep(Account, id.empty() && password.empty() ? "" : id + "\n" + password);
    for (auto& [tag, value] : Secrets) secrets::keep(tag, "");
}

// Each may come later, in any order.
void recallAccount() {
    auto shown = [] {
        if (auto canvas = CanvasCharaEditManager::Instance) canvas->RefreshSharePropsUIs();
    };
    // Shared by the callbacks, which may run after this function has returned, so it lives on the
    // heap and the pointer is captured by value.
    auto isWhole = std::make_shared<bool>(false);
    secrets::recall(Account, [=](const std::string& kept) {
        // Cuts at the first line break: in "ab\ncd" end is 2, the id becomes "ab" and the password
        // "cd". A further line break would stay part of the password.
        size_t end = std::min(kept.find('\n'), kept.size() - 1);
        SettingManager::yuaidhi = kept.substr(0, end);
        SettingManager::pasu = kept.substr(end + 1);
        *isWhole = true;
        shown();
    });
    for (auto& [tag, value] : Secrets)
        secrets::recall(tag, [=, value = value](const std::string& kept) {
            // The separate entries count only until the joined one has come. If they arrive first,
            // it replaces them; if they arrive later, they are dropped.
            if (*isWhole) return;
            *value = kept;
            shown();
        });
}

// Each list holds one side of the same bookmarks.
void cutBookmarksToTheShortest() {
    auto each = [](auto&& does) {
        does(CanvasCharaEditManager::PropsBookMarkNum);
        does(CanvasCharaEditManager::PropsBookMarkTitle);
        does(CanvasCharaEditManager::PropsBookMarkAuthor);
        does(CanvasCharaEditManager::PropsBookMarkEditable);
        does(CanvasCharaEditManager::PropsBookMarkPropsCnt);
    };
    // The lists are read one by one, so one that fails to read can differ in length from the
    // others. Lengths of 5, 5, 4, 5 and 5 cut all to 4, and an index valid in one is then valid in
    // the others.
    int shortest = CanvasCharaEditManager::PropsBookMarkNum.size();
    each([&](auto& list) { shortest = std::min(shortest, list.size()); });
    each([&](auto& list) { list.resize(size_t(shortest)); });
}

// Tells at compile time whether a setting goes through ReadList and WriteList or through Read and
// Write.
template <class T> constexpr bool IsList = false;
template <class T> constexpr bool IsList<List<T>> = true;

// A setting that does not read costs only itself.
void read(const TaggedFileReader& file, const char* tag, auto& value) try {
    using Value = std::remove_reference_t<decltype(value)>;
    // A missing tag leaves the value alone, which is how defaults, and what LoadSystem presets for
    // weak devices, survive a file that does not name them.
    if (!file.TagExists(tag)) return;
    if constexpr (IsList<Value>) value.items() = file.ReadList<typename std::remove_reference_t<decltype(value.items())>::value_type>(tag);
    else value = file.Read<Value>(tag);
} catch (const InvalidData& problem) {
    logWarning(problem.what());
}

bool secretsAreInside = false;                         // they are known, but there was no room to take them out

// Early versions left them here.
void takeSecretsOut() try {
    TaggedFileReader file(File);
    TaggedFileWriter without(File);
    if (!file.TagExists(Secrets[0].first) && !file.TagExists(Secrets[1].first)) return;
    for (auto& [tag, value] : Secrets) read(file, tag, *value);
    // Raised before the move and lowered only after the file is saved without the tags. If a step
    // between throws, it stays up, and the next SaveSystem tries the removal again.
    secretsAreInside = true;
    keepAccount();
    for (auto& [tag, value] : Secrets) without.Delete(tag);
    without.Save();
    files::forgetFormer(File);
    secretsAreInside = false;
} catch (const std::exception& problem) {              // a full disk, for one: they go with the next start
    logWarning(problem.what());
}

// Before there was a settings file, each setting had one of its own.
void readSingleKeys(SettingManager& settings) {
    // Both keys are tried, and the plain one comes last and wins: for Shadow first "Shadow_Slot0",
    // then "Shadow". Lists are passed over.
    eachSetting(settings, [](const std::string& tag, auto& value) {
        if constexpr (!IsList<std::remove_reference_t<decltype(value)>>)
            for (const std::string& key : {tag + "_Slot0", tag}) TaggedFile::LoadIfThere(value, key);
    });
}
}

// Finds a bool setting by its tag and returns the live variable, so writing through the pointer
// changes the setting at once; saving is left to the caller. Null for an unknown tag or one that
// is no bool, such as "Slot". Instance must be set before.
bool* keptSwitch(const std::string& setting) {
    bool* found = nullptr;
    auto  look = [&]<class T>(const char* tag, T& value) {
        if constexpr (std::is_same_v<T, bool>)
            if (setting == tag) found = &value;
    };
    eachSetting(*SettingManager::Instance, look);
    eachLaterSetting(*SettingManager::Instance, look);
    return found;
}

void SettingManager::LoadSystem() {
    // Presets come before the files, so a stored choice overrides them. LowSpec70 gives a distance
    // of 70, isLowSpec alone 100, both with VeryLittle students and no shadow; LowSpec100 alone
    // changes only the distance.
    if (SaveGameManager::isLowSpec() || LowSpec70) {
        PictureQuality::DisplayDistance = LowSpec70 ? 70 : 100;
        NumberOfStudents = StudentDensity::VeryLittle;
        Shadow = false;
    } else if (LowSpec100) PictureQuality::DisplayDistance = 100;

    if (TaggedFile::Exists(File)) {
        // Has to run before the reader below is opened, because it may rewrite the same file.
        takeSecretsOut();
        TaggedFileReader file(File);
        eachSetting(*this, [&](const char* tag, auto& value) { read(file, tag, value); });
        cutBookmarksToTheShortest();
    } else readSingleKeys(*this);
    SaveGameManager::WeaponColorChange = true;   // the first file has pink weapons for phones whose shops ask for them
    if (TaggedFile::Exists(LaterFile)) {
        TaggedFileReader file(LaterFile);
        eachLaterSetting(*this, [&](const char* tag, auto& value) { read(file, tag, value); });
    }
    recallAccount();
    // Slot indexes arrays of five, and the file may hold another number: a stored 7 becomes 4, and
    // -1 becomes 0.
    Slot = std::clamp(Slot, 0, Slots - 1);
}

void SettingManager::SaveSystem(bool flag) {
    TaggedFileWriter file(File);
    eachSetting(*this, [&]<class T>(const std::string& tag, const T& value) {
        if constexpr (IsList<T>) file.WriteList(value, tag);
        else if constexpr (std::is_same_v<T, std::string>) {
            if (!value.empty()) file.Write(value, tag);
        } else if (flag || tag != "CharaOutline") file.Write(value, tag);
    });
    try {
        // The tags go only once the account is kept elsewhere. If keepAccount throws, Delete is
        // not reached, the player is told, and the save of the settings goes on.
        keepAccount();
        if (secretsAreInside)                          // else they would come back with the next start
            for (auto& [tag, value] : Secrets) file.Delete(tag);
    } catch (const std::exception& problem) {
        ShowSaveFailure("The account", problem.what());
    }
    file.Save();
    TaggedFileWriter later(LaterFile);
    eachLaterSetting(*this, [&](const char* tag, auto& value) { later.Write(value, tag); });
    later.Save();
    // What follows belongs to the slot. If it holds a game other than the one played, writing
    // would replace that game's unlocked characters and look.
    if (!flag || SlotIsAnothers()) return;

    SaveUnlockChara();
    auto saveLook = [&](const std::vector<int>& choice, const char* key) {
        // Needs at least two entries, the first two 0 or more; {3, -1} is not written. In slot 2
        // the outfit's key is "_Chara1_Slot2ClothNum".
        if (choice.size() > 1 && choice[0] >= 0 && choice[1] >= 0) TaggedFile::SaveArray(choice, GetKeyOption(1) + key);
    };
    saveLook(LookData::ClothNum, "ClothNum");
    if (MaskSaveFlag) saveLook(LookData::MaskNum, "MaskNum");
}
