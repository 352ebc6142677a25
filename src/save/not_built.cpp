// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "save/setting_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/system_setting_manager.hpp"
#include "save/canvas_game_setting_manager.hpp"
#include "save/canvas_system_massage_manager.hpp"
#include "save/resolution_manager.hpp"
#include "save/frame_rate_counter.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

// Registration is done by objects because only these are set up at namespace scope as the program
// starts; a plain call cannot stand here. The objects are static, so their names stay within this
// file.
static const Register<SettingManager> settingManagerType("SettingManager");
static const Register<SaveGameManager> saveGameManagerType("SaveGameManager");
static const Register<SystemSettingManager> systemSettingManagerType("SystemSettingManager");
static const Register<CanvasGameSettingManager> canvasGameSettingManagerType("CanvasGameSettingManager");
static const Register<CanvasSystemMassageManager> canvasSystemMassageManagerType("CanvasSystemMassageManager");
static const Register<ResolutionManager> resolutionManagerType("ResolutionManager");
static const Register<FrameRateCounter> frameRateCounterType("FrameRateCounter");

// Each of these bodies hands its own qualified name to notBuilt, which is what tells one call from
// another. A line copied for another member needs its string changed too, since the compiler does
// not compare the two. Parameters have no names because nothing reads them.
void SettingManager::LoadSystem() { notBuilt("SettingManager::LoadSystem"); }
void SettingManager::SaveSystem(bool) { notBuilt("SettingManager::SaveSystem"); }
void SettingManager::LoadSystemExe() { notBuilt("SettingManager::LoadSystemExe"); }
void SettingManager::RefreshSmoothCameraToggle() { notBuilt("SettingManager::RefreshSmoothCameraToggle"); }
void SettingManager::ApplyHairPhysicsOff() { notBuilt("SettingManager::ApplyHairPhysicsOff"); }
// The result of notBuilt is returned here as int64_t and further down as a string, a bool, a
// vector, a List and a Ref, so it has to convert to whatever a member returns. A new return type
// must be one to which it converts as well.
int64_t SettingManager::GetUnixTime(std::chrono::system_clock::time_point) { return notBuilt("SettingManager::GetUnixTime"); }
std::string SettingManager::AesEncrypt(const std::string&, const std::string&, const std::string&) { return notBuilt("SettingManager::AesEncrypt"); }
void SettingManager::UnLockCostumeInit(int) { notBuilt("SettingManager::UnLockCostumeInit"); }
void SettingManager::UnLockInit() { notBuilt("SettingManager::UnLockInit"); }
void SettingManager::LoadUnLockRepair() { notBuilt("SettingManager::LoadUnLockRepair"); }
void SettingManager::UnlockCloth(int) { notBuilt("SettingManager::UnlockCloth"); }
void SettingManager::UnlockChara(int) { notBuilt("SettingManager::UnlockChara"); }
// Nothing is written or read by this pair: what is unlocked in memory stays as it is, and so does
// any file.
void SettingManager::SaveUnlockChara() { notBuilt("SettingManager::SaveUnlockChara"); }
void SettingManager::LoadUnlockChara() { notBuilt("SettingManager::LoadUnlockChara"); }
bool SettingManager::LoadMemorySaveModelSetting() { return notBuilt("SettingManager::LoadMemorySaveModelSetting"); }
void SettingManager::SaveMemorySaveModelSetting() { notBuilt("SettingManager::SaveMemorySaveModelSetting"); }
void SettingManager::RefreshMemorySaveModels() { notBuilt("SettingManager::RefreshMemorySaveModels"); }
// Neither step changes the number of students, and RefreshStudentNum does not redraw it.
void SettingManager::StudentsMinus() { notBuilt("SettingManager::StudentsMinus"); }
void SettingManager::StudentsPlus() { notBuilt("SettingManager::StudentsPlus"); }
void SettingManager::RefreshStudentNum() { notBuilt("SettingManager::RefreshStudentNum"); }
void SettingManager::ShadowONOFF(bool) { notBuilt("SettingManager::ShadowONOFF"); }
void SettingManager::LoadLoadedAssets() { notBuilt("SettingManager::LoadLoadedAssets"); }
void SettingManager::SaveLoadedAssets() { notBuilt("SettingManager::SaveLoadedAssets"); }
void SettingManager::RemoveLoadedFlagAssets(const std::string&) { notBuilt("SettingManager::RemoveLoadedFlagAssets"); }
void SettingManager::LoadStartAdViewCount() { notBuilt("SettingManager::LoadStartAdViewCount"); }
void SettingManager::SaveStartAdViewCount() { notBuilt("SettingManager::SaveStartAdViewCount"); }
void SettingManager::AdsPlayComplete(bool) { notBuilt("SettingManager::AdsPlayComplete"); }
void SettingManager::AddSystemMessage(const std::string&, float) { notBuilt("SettingManager::AddSystemMessage"); }
void SettingManager::FailedMes(const std::string&) { notBuilt("SettingManager::FailedMes"); }
// The co_return makes this a coroutine. Without it the function would be an ordinary one that runs
// off its end without returning a Routine, which is undefined behaviour. It awaits nothing, so no
// frame passes inside it.
Routine SettingManager::ShowErrorNextFrame(std::string, std::string) { notBuilt("SettingManager::ShowErrorNextFrame"); co_return; }
std::vector<int> SettingManager::SaveStatusAll(const std::vector<Ref<CharacterStatus>>&) { return notBuilt("SettingManager::SaveStatusAll"); }
// The list comes by reference and is not touched: a caller finds in it afterwards just the people
// it put there.
bool SettingManager::LoadStatusAll(List<Ref<CharacterStatus>>&, int, bool, bool) { return notBuilt("SettingManager::LoadStatusAll"); }
Ref<CharacterStatus> SettingManager::LoadStatus(int) { return notBuilt("SettingManager::LoadStatus"); }
List<Ref<ItemSub>> SettingManager::LoadStatusItems(int) { return notBuilt("SettingManager::LoadStatusItems"); }
// The const belongs to the signature; without it the definition would not match its declaration.
bool SettingManager::StatusSaveDataExists(int) const { return notBuilt("SettingManager::StatusSaveDataExists"); }
Ref<CharacterStatus> SettingManager::HoseiChara(Ref<CharacterStatus>) { return notBuilt("SettingManager::HoseiChara"); }
// All that waking does is to put the object into the static Instance, by which other code reaches
// it. The last one to wake is the one that is found. No settings are loaded here, so whoever needs
// them has to call for that.
void SettingManager::onWake() { Instance = this; }
// Empty, without a call of notBuilt, so an object with this component can go through its steps
// without one.
void SettingManager::onStep() {}

bool SaveGameManager::isLowSpec() { return notBuilt("SaveGameManager::isLowSpec"); }
// timeReturn has no effect here: the call does not set the time scale.
void SaveGameManager::Save(bool) { notBuilt("SaveGameManager::Save"); }
void SaveGameManager::Load() { notBuilt("SaveGameManager::Load"); }
// None of these three keeps the Ref or touches a list, so nobody is queued, dropped or replaced by
// calling them.
void SaveGameManager::AddWaitSaveStatus(Ref<CharacterStatus>, bool) { notBuilt("SaveGameManager::AddWaitSaveStatus"); }
void SaveGameManager::DeleteSaveStatus(Ref<CharacterStatus>) { notBuilt("SaveGameManager::DeleteSaveStatus"); }
void SaveGameManager::ChangeMobSaveStatus(Ref<CharacterStatus>) { notBuilt("SaveGameManager::ChangeMobSaveStatus"); }
void SaveGameManager::SaveGameStatus() { notBuilt("SaveGameManager::SaveGameStatus"); }
void SaveGameManager::LoadGameStatus() { notBuilt("SaveGameManager::LoadGameStatus"); }
// Both lookups ignore the ID and the flag. Their result is to be tested before use, as Load does
// with that of GetCharacterStatusFromID.
Ref<CharacterStatus> SaveGameManager::GetCharacterStatusFromID(int, bool) { return notBuilt("SaveGameManager::GetCharacterStatusFromID"); }
Ref<CharacterStatus> SaveGameManager::FindCharacterStatus(int, bool) { return notBuilt("SaveGameManager::FindCharacterStatus"); }
void SaveGameManager::CheckHasWeapon(Ref<Inventory>, int) { notBuilt("SaveGameManager::CheckHasWeapon"); }
void SaveGameManager::SaveHasWeapon(Ref<Inventory>, int) { notBuilt("SaveGameManager::SaveHasWeapon"); }
void SaveGameManager::LoadHasWeapon(int) { notBuilt("SaveGameManager::LoadHasWeapon"); }
void SaveGameManager::WeaponReflect(int) { notBuilt("SaveGameManager::WeaponReflect"); }
// The float does not put anything off: notBuilt is called at once, within the call itself.
void SaveGameManager::WeaponReflectAfter(float) { notBuilt("SaveGameManager::WeaponReflectAfter"); }
void SaveGameManager::WeaponReflectCurrent() { notBuilt("SaveGameManager::WeaponReflectCurrent"); }
// The number that comes back does not depend on the inventory or the index handed in.
int SaveGameManager::CheckWeaponBullet(Ref<Inventory>, int) { return notBuilt("SaveGameManager::CheckWeaponBullet"); }
bool SaveGameManager::CheckWeaponShop() const { return notBuilt("SaveGameManager::CheckWeaponShop"); }
// Setting Instance lets callers that test it first go on to the members above.
void SaveGameManager::onWake() { Instance = this; }
void SaveGameManager::onStart() {}

// These switches take the new state and drop it: no setting is stored and nothing in the scene
// changes. A button that calls one cannot tell from the call whether the state was taken.
void SystemSettingManager::SetLookJoyStick(bool) { notBuilt("SystemSettingManager::SetLookJoyStick"); }
void SystemSettingManager::SetFriendlyFire(bool) { notBuilt("SystemSettingManager::SetFriendlyFire"); }
void SystemSettingManager::SetEventNotice(bool) { notBuilt("SystemSettingManager::SetEventNotice"); }
void SystemSettingManager::SetWeaponColoToggle(bool) { notBuilt("SystemSettingManager::SetWeaponColoToggle"); }
void SystemSettingManager::SetZZZVisible(bool) { notBuilt("SystemSettingManager::SetZZZVisible"); }
void SystemSettingManager::SetViolence(bool) { notBuilt("SystemSettingManager::SetViolence"); }
void SystemSettingManager::SetSmallAttackButton(bool) { notBuilt("SystemSettingManager::SetSmallAttackButton"); }
void SystemSettingManager::SetHideAttackButton(bool) { notBuilt("SystemSettingManager::SetHideAttackButton"); }
void SystemSettingManager::SetSmoothCamera(bool) { notBuilt("SystemSettingManager::SetSmoothCamera"); }
void SystemSettingManager::SetBlush(bool) { notBuilt("SystemSettingManager::SetBlush"); }
void SystemSettingManager::SetWalkMode(bool) { notBuilt("SystemSettingManager::SetWalkMode"); }
void SystemSettingManager::SetChatGreeting(bool) { notBuilt("SystemSettingManager::SetChatGreeting"); }
void SystemSettingManager::SetLipSync(bool) { notBuilt("SystemSettingManager::SetLipSync"); }
void SystemSettingManager::SetParticleChara(bool) { notBuilt("SystemSettingManager::SetParticleChara"); }
void SystemSettingManager::SetShadow(bool) { notBuilt("SystemSettingManager::SetShadow"); }
void SystemSettingManager::SetCharaOutline(bool) { notBuilt("SystemSettingManager::SetCharaOutline"); }
void SystemSettingManager::SetFps30mit(bool) { notBuilt("SystemSettingManager::SetFps30mit"); }
void SystemSettingManager::SetMemorySave(bool) { notBuilt("SystemSettingManager::SetMemorySave"); }
void SystemSettingManager::SetSkipAI(bool) { notBuilt("SystemSettingManager::SetSkipAI"); }
// The numbers are dropped like the switches, so no range is checked or limited here.
void SystemSettingManager::SetFarClip(float) { notBuilt("SystemSettingManager::SetFarClip"); }
void SystemSettingManager::SetCameraSpeedText(float, float) { notBuilt("SystemSettingManager::SetCameraSpeedText"); }
void SystemSettingManager::SetFollowDistance(float) { notBuilt("SystemSettingManager::SetFollowDistance"); }
void SystemSettingManager::SetFollowSpeed(float) { notBuilt("SystemSettingManager::SetFollowSpeed"); }
void SystemSettingManager::SetWeaponColorMaterial(bool) { notBuilt("SystemSettingManager::SetWeaponColorMaterial"); }
void SystemSettingManager::Redraw() { notBuilt("SystemSettingManager::Redraw"); }
void SystemSettingManager::onWake() { Instance = this; }
void SystemSettingManager::onStart() {}

// Redraws nothing, so labels and buttons keep what they showed before the call.
void CanvasGameSettingManager::UnlockRedraw() { notBuilt("CanvasGameSettingManager::UnlockRedraw"); }
void CanvasGameSettingManager::RefreshBulletMark() { notBuilt("CanvasGameSettingManager::RefreshBulletMark"); }
void CanvasGameSettingManager::SetCarInsult(bool) { notBuilt("CanvasGameSettingManager::SetCarInsult"); }
void CanvasGameSettingManager::onWake() { Instance = this; }
void CanvasGameSettingManager::onStart() {}

void CanvasSystemMassageManager::Show(const std::string&, float) { notBuilt("CanvasSystemMassageManager::Show"); }
void CanvasSystemMassageManager::Hide() { notBuilt("CanvasSystemMassageManager::Hide"); }
void CanvasSystemMassageManager::onWake() { Instance = this; }

// The choice is ignored and the picture keeps its size. Unlike the managers above, this class sets
// no Instance in these lines.
void ResolutionManager::SetResolution(int) { notBuilt("ResolutionManager::SetResolution"); }
void ResolutionManager::HideButtonVHigh() { notBuilt("ResolutionManager::HideButtonVHigh"); }
void ResolutionManager::HideButtonHigh() { notBuilt("ResolutionManager::HideButtonHigh"); }
void ResolutionManager::ButtonAllWhite() { notBuilt("ResolutionManager::ButtonAllWhite"); }
void ResolutionManager::ButtonRefresh() { notBuilt("ResolutionManager::ButtonRefresh"); }
void ResolutionManager::onStart() {}

// Counts nothing, so `steps` and `time` stay at 0 and m_text is not written.
void FrameRateCounter::onPhysicsStep() {}
