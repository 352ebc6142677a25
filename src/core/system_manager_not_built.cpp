// What the central manager promises and nobody has written yet. Whoever builds a side of it moves its lines there.
#include "core/system_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"

[[gnu::weak]] LocalizeString::~LocalizeString() {}        // gives way to the true one

Ref<SystemManager> SystemManager::Instance;
bool SystemManager::ButtonJumpVisible = true, SystemManager::ButtonCrouchVisible, SystemManager::ButtonZoomVisible = true;
bool SystemManager::Shadow, SystemManager::Shade = true, SystemManager::ShadowCircle;
int SystemManager::FPS_Limit = 30;
double SystemManager::NowFPS = 10;
int SystemManager::FpsDownCnt, SystemManager::FpsMinusDistance;
float SystemManager::DisplayDistance = 140;
int SystemManager::MaxCharacter = 150;
bool SystemManager::CameraForDriveSet = true, SystemManager::TouchRig_LookJoyStickON;
int SystemManager::HeightNow, SystemManager::SchlAreaNow, SystemManager::SchlGymAreaNow, SystemManager::FrameCnt;
int SystemManager::GoodsIndexA, SystemManager::GoodsIndexB;
bool SystemManager::SwimModeNow, SystemManager::DiveModeNow, SystemManager::SwimModeCancel;
int SystemManager::LikeAcquaintance = 1, SystemManager::LikeFriend = 30, SystemManager::LikeCloseFriend = 50;
int SystemManager::LikeBestFriend = 70;
const std::array<std::string, 4> SystemManager::PlayerBodyFolders{"CharaPlayerBoy/", "CharaPlayerGirl/", "CharaPlayerChildBoy/", "CharaPlayerChildGirl/"};
std::vector<Ref<YureManager>> SystemManager::YureManagers;
std::vector<Ref<SpringManager>> SystemManager::SpringManagers;
std::vector<Ref<ClothSimulation>> SystemManager::ClothRegistry;
bool SystemManager::Visible_GymDoor;
std::array<bool, 3> SystemManager::Visible_SchlTyurinCollHits;
bool SystemManager::Visible_SchlTukueIsuSet3_1, SystemManager::Visible_SchlTukueIsuSet3_2;
bool SystemManager::Visible_SchlTukueIsuSet2_1, SystemManager::Visible_SchlTukueIsuSet2_2;
bool SystemManager::Visible_SchlTukueIsuSet1_1, SystemManager::Visible_SchlTukueIsuSet1_2;
bool SystemManager::Visible_SchlTukueIsuSetLOD1, SystemManager::Visible_SchlTukueIsuSetLOD0Moto, SystemManager::Visible_SchlKyukei;
bool SystemManager::Visible_ConvenienceSyohinCollHit1, SystemManager::Visible_ConvenienceSyohinCollHit2;
bool SystemManager::Visible_SusiyaNaka, SystemManager::Visible_HomeKagu, SystemManager::Visible_MachiSeaSideCenter;
bool SystemManager::Visible_HomeBokuKagu, SystemManager::Visible_HomeChildrenKagu, SystemManager::Visible_JetCoaster;
bool SystemManager::Visible_FreeFallCage, SystemManager::Visible_CoffeeCupDodai, SystemManager::Visible_YuenchiAtt;
bool SystemManager::Visible_BeachWave = true, SystemManager::Visible_BeachCaustic = true, SystemManager::Flag_BeachFar;
bool SystemManager::Visible_SchlPoolCaustic;

void SystemManager::NextTime() { notBuilt("SystemManager::NextTime"); }
void SystemManager::AItime_UpdateFlagON() { notBuilt("SystemManager::AItime_UpdateFlagON"); }
bool SystemManager::isNight() const { return notBuilt("SystemManager::isNight"); }
bool SystemManager::isMidnight() const { return notBuilt("SystemManager::isMidnight"); }
std::string SystemManager::GetWeekStr(int) const { return notBuilt("SystemManager::GetWeekStr"); }
CharaPlace SystemManager::NowPlace(Vec3, bool, bool) { return notBuilt("SystemManager::NowPlace"); }
void SystemManager::CharaOff_MobAll() { notBuilt("SystemManager::CharaOff_MobAll"); }
void SystemManager::CharaOff_OtherMain() { notBuilt("SystemManager::CharaOff_OtherMain"); }
void SystemManager::CharaOff_Boys(bool) { notBuilt("SystemManager::CharaOff_Boys"); }
void SystemManager::CharaOff_Girls(bool) { notBuilt("SystemManager::CharaOff_Girls"); }
void SystemManager::CharaOff_Clerks(bool) { notBuilt("SystemManager::CharaOff_Clerks"); }
void SystemManager::CharaOff_Police(bool) { notBuilt("SystemManager::CharaOff_Police"); }
void SystemManager::CharaOff_Teachers(bool) { notBuilt("SystemManager::CharaOff_Teachers"); }
void SystemManager::CharaOff_Enemy(bool) { notBuilt("SystemManager::CharaOff_Enemy"); }
void SystemManager::CharaOff_Passerby(bool) { notBuilt("SystemManager::CharaOff_Passerby"); }
void SystemManager::CarOff(bool) { notBuilt("SystemManager::CarOff"); }
void SystemManager::HideTunnelEnemies() { notBuilt("SystemManager::HideTunnelEnemies"); }
void SystemManager::BarrierAreaCheck() { notBuilt("SystemManager::BarrierAreaCheck"); }
void SystemManager::FrameSlotChecks() { notBuilt("SystemManager::FrameSlotChecks"); }
Colour SystemManager::GetLightTimeColor() const { return notBuilt("SystemManager::GetLightTimeColor"); }
Colour SystemManager::GetSkyboxTimeColor() const { return notBuilt("SystemManager::GetSkyboxTimeColor"); }
void SystemManager::LightUpDown(Colour, float) { notBuilt("SystemManager::LightUpDown"); }
void SystemManager::SkyboxUpDown(Colour, float) { notBuilt("SystemManager::SkyboxUpDown"); }
void SystemManager::LightReset(float) { notBuilt("SystemManager::LightReset"); }
void SystemManager::SetLightAngle(float, float) { notBuilt("SystemManager::SetLightAngle"); }
void SystemManager::NightFog(bool) { notBuilt("SystemManager::NightFog"); }
void SystemManager::FogOFF() { notBuilt("SystemManager::FogOFF"); }
void SystemManager::CarHeadLampONOFF(bool) { notBuilt("SystemManager::CarHeadLampONOFF"); }
void SystemManager::RoomLightCheck() { notBuilt("SystemManager::RoomLightCheck"); }
Routine SystemManager::NightLightsOn() { notBuilt("SystemManager::NightLightsOn"); co_return; }
Routine SystemManager::MidnightLightsOn() { notBuilt("SystemManager::MidnightLightsOn"); co_return; }
void SystemManager::Play_BGM_Main(bool) { notBuilt("SystemManager::Play_BGM_Main"); }
void SystemManager::PlayBGM_FromID(BGMTrack) { notBuilt("SystemManager::PlayBGM_FromID"); }
void SystemManager::BattleCntAdd(Ref<Object>, bool) { notBuilt("SystemManager::BattleCntAdd"); }
void SystemManager::BattleCheckBGM() { notBuilt("SystemManager::BattleCheckBGM"); }
void SystemManager::Play_BGM_Morning() { notBuilt("SystemManager::Play_BGM_Morning"); }
void SystemManager::Play_BGM_Afternoon() { notBuilt("SystemManager::Play_BGM_Afternoon"); }
void SystemManager::Play_BGM_AfterSchool() { notBuilt("SystemManager::Play_BGM_AfterSchool"); }
void SystemManager::Play_BGM_Yuenchi() { notBuilt("SystemManager::Play_BGM_Yuenchi"); }
void SystemManager::Play_BGM_Battle1() { notBuilt("SystemManager::Play_BGM_Battle1"); }
void SystemManager::Play_BGM_BattleUFO() { notBuilt("SystemManager::Play_BGM_BattleUFO"); }
void SystemManager::Play_BGM_BattleUFOmissionA() { notBuilt("SystemManager::Play_BGM_BattleUFOmissionA"); }
void SystemManager::Play_BGM_BattleUFOmissionB() { notBuilt("SystemManager::Play_BGM_BattleUFOmissionB"); }
void SystemManager::Play_BGM_Mizuumi() { notBuilt("SystemManager::Play_BGM_Mizuumi"); }
void SystemManager::Play_BGM_ScrubMission() { notBuilt("SystemManager::Play_BGM_ScrubMission"); }
void SystemManager::Play_BGM_Xmas1() { notBuilt("SystemManager::Play_BGM_Xmas1"); }
void SystemManager::Play_BGM_Xmas2() { notBuilt("SystemManager::Play_BGM_Xmas2"); }
void SystemManager::Play_BGM_BotangumiInside() { notBuilt("SystemManager::Play_BGM_BotangumiInside"); }
void SystemManager::Play_BGM_BotangumiInsideBoss() { notBuilt("SystemManager::Play_BGM_BotangumiInsideBoss"); }
void SystemManager::Play_BGM_Matsuri() { notBuilt("SystemManager::Play_BGM_Matsuri"); }
void SystemManager::Play_BGM_TeddyShow() { notBuilt("SystemManager::Play_BGM_TeddyShow"); }
void SystemManager::PopCalcBegin() { notBuilt("SystemManager::PopCalcBegin"); }
void SystemManager::PopularityCalc() { notBuilt("SystemManager::PopularityCalc"); }
void SystemManager::PopCalcDelete() { notBuilt("SystemManager::PopCalcDelete"); }
void SystemManager::ChangeSelectCharacter(int, bool) { notBuilt("SystemManager::ChangeSelectCharacter"); }
void SystemManager::SwitchPlayerCharacter(int) { notBuilt("SystemManager::SwitchPlayerCharacter"); }
void SystemManager::DelBunshin() { notBuilt("SystemManager::DelBunshin"); }
void SystemManager::GetSkinnedMeshRenderer() { notBuilt("SystemManager::GetSkinnedMeshRenderer"); }
void SystemManager::SkinnedMeshRendererVisible(bool) { notBuilt("SystemManager::SkinnedMeshRendererVisible"); }
void SystemManager::CharacterUnVisible(Ref<Object>) { notBuilt("SystemManager::CharacterUnVisible"); }
void SystemManager::TriggerDummyMove() { notBuilt("SystemManager::TriggerDummyMove"); }
void SystemManager::TriggerDummyDisable() { notBuilt("SystemManager::TriggerDummyDisable"); }
void SystemManager::UnequipPlayerItem() { notBuilt("SystemManager::UnequipPlayerItem"); }
Ref<Object> SystemManager::GetCharacterObjFromID(int) { return notBuilt("SystemManager::GetCharacterObjFromID"); }
int SystemManager::GetPlayerNum(Ref<Object>) { return notBuilt("SystemManager::GetPlayerNum"); }
int SystemManager::GetPlayerNum() { return notBuilt("SystemManager::GetPlayerNum"); }
void SystemManager::RespawnPlayer() { notBuilt("SystemManager::RespawnPlayer"); }
float SystemManager::GetDistancePlayer(Vec3) const { return notBuilt("SystemManager::GetDistancePlayer"); }
bool SystemManager::InSusiya() const { return notBuilt("SystemManager::InSusiya"); }
int SystemManager::GetBestFriendsCnt(bool) { return notBuilt("SystemManager::GetBestFriendsCnt"); }
void SystemManager::RemoveBestFriendsBlush() { notBuilt("SystemManager::RemoveBestFriendsBlush"); }
void SystemManager::HideUI(bool) { notBuilt("SystemManager::HideUI"); }
bool SystemManager::isBoy(Ref<Object>) { return notBuilt("SystemManager::isBoy"); }
bool SystemManager::isGirl(Ref<Object>) { return notBuilt("SystemManager::isGirl"); }
bool SystemManager::isChild(Ref<Object>) { return notBuilt("SystemManager::isChild"); }
bool SystemManager::isCatButler(Ref<Object>) { return notBuilt("SystemManager::isCatButler"); }
bool SystemManager::isTeddy(Ref<Object>) { return notBuilt("SystemManager::isTeddy"); }
bool SystemManager::isKitten(Ref<Object>) { return notBuilt("SystemManager::isKitten"); }
bool SystemManager::isAltRigModel(Ref<Object>) { return notBuilt("SystemManager::isAltRigModel"); }
bool SystemManager::isFaceModel(Ref<Object>) { return notBuilt("SystemManager::isFaceModel"); }
int SystemManager::GetCharaNum(Ref<Object>) { return notBuilt("SystemManager::GetCharaNum"); }
Ref<Object> SystemManager::GetRoot(Ref<Object>) { return notBuilt("SystemManager::GetRoot"); }
std::string SystemManager::GetBetweenString(const std::string&, const std::string&, const std::string&) { return notBuilt("SystemManager::GetBetweenString"); }
void SystemManager::ChangeClothPlayer(Ref<Object>, bool, bool, Ref<Object>) { notBuilt("SystemManager::ChangeClothPlayer"); }
void SystemManager::ChangeClothPlayerLater() { notBuilt("SystemManager::ChangeClothPlayerLater"); }
void SystemManager::HairPhysicsONOFF(bool, bool) { notBuilt("SystemManager::HairPhysicsONOFF"); }
void SystemManager::ChangeBodySize(Ref<Object>, BodySizeKind) { notBuilt("SystemManager::ChangeBodySize"); }
void SystemManager::BlobShadowONOFF(bool) { notBuilt("SystemManager::BlobShadowONOFF"); }
void SystemManager::CameraStateReset() { notBuilt("SystemManager::CameraStateReset"); }
void SystemManager::CameraChangeBehind(bool) { notBuilt("SystemManager::CameraChangeBehind"); }
void SystemManager::CameraResetFromBehind() { notBuilt("SystemManager::CameraResetFromBehind"); }
void SystemManager::CameraChangeVehicleBehind(bool) { notBuilt("SystemManager::CameraChangeVehicleBehind"); }
void SystemManager::CameraChangeLookatTarget(Ref<Object>, float, Vec3) { notBuilt("SystemManager::CameraChangeLookatTarget"); }
void SystemManager::CameraReset() { notBuilt("SystemManager::CameraReset"); }
void SystemManager::CameraOFF() { notBuilt("SystemManager::CameraOFF"); }
void SystemManager::CameraChangeFreeFall() { notBuilt("SystemManager::CameraChangeFreeFall"); }
void SystemManager::CameraSpeedSet(float, float) { notBuilt("SystemManager::CameraSpeedSet"); }
void SystemManager::TouchRig_LookJoySickONOFF(bool) { notBuilt("SystemManager::TouchRig_LookJoySickONOFF"); }
void SystemManager::TouchRig_LookActive(bool) { notBuilt("SystemManager::TouchRig_LookActive"); }
void SystemManager::SetDragThreshold(int) { notBuilt("SystemManager::SetDragThreshold"); }
void SystemManager::SetDragThreshold_Game() { notBuilt("SystemManager::SetDragThreshold_Game"); }
void SystemManager::SetDragThreshold_ScrollView() { notBuilt("SystemManager::SetDragThreshold_ScrollView"); }
bool SystemManager::IsUiHit(Vec2) { return notBuilt("SystemManager::IsUiHit"); }
void SystemManager::ShowTalk() { notBuilt("SystemManager::ShowTalk"); }
void SystemManager::HideTalk() { notBuilt("SystemManager::HideTalk"); }
void SystemManager::ReleaseTalkPartner() { notBuilt("SystemManager::ReleaseTalkPartner"); }
void SystemManager::SetTalkCnt(float) { notBuilt("SystemManager::SetTalkCnt"); }
void SystemManager::ShowSentakusi(const std::string&, const std::vector<std::string>&, Ref<Object>, Ref<Object>, SentakuKind) { notBuilt("SystemManager::ShowSentakusi"); }
void SystemManager::HideSentakusi() { notBuilt("SystemManager::HideSentakusi"); }
void SystemManager::MessageAdd(const std::string&, float) { notBuilt("SystemManager::MessageAdd"); }
void SystemManager::MessageClose() { notBuilt("SystemManager::MessageClose"); }
void SystemManager::MessageTimePlus(float, float) { notBuilt("SystemManager::MessageTimePlus"); }
void SystemManager::MessageTimePlus(float) { notBuilt("SystemManager::MessageTimePlus"); }
void SystemManager::ShowNowLoading(bool) { notBuilt("SystemManager::ShowNowLoading"); }
void SystemManager::MessageProcessTimePlus() { notBuilt("SystemManager::MessageProcessTimePlus"); }
void SystemManager::AddSystemMessage(const std::string&, float) { notBuilt("SystemManager::AddSystemMessage"); }
void SystemManager::ItemGetMessageShow(const std::string&) { notBuilt("SystemManager::ItemGetMessageShow"); }
void SystemManager::ShowEventNotice(const std::string&) { notBuilt("SystemManager::ShowEventNotice"); }
void SystemManager::ShowNextEventNotice() { notBuilt("SystemManager::ShowNextEventNotice"); }
void SystemManager::HideEventNoticeInvoke() { notBuilt("SystemManager::HideEventNoticeInvoke"); }
void SystemManager::JimakuNewText(const std::string&, float) { notBuilt("SystemManager::JimakuNewText"); }
void SystemManager::JimakuExpireCheck() { notBuilt("SystemManager::JimakuExpireCheck"); }
void SystemManager::ChatNewText(Ref<Object>, const std::string&, float, float, float, Ref<Object>) { notBuilt("SystemManager::ChatNewText"); }
void SystemManager::HideChatFromCharacter(Ref<Object>) { notBuilt("SystemManager::HideChatFromCharacter"); }
void SystemManager::SetChatSize(int) { notBuilt("SystemManager::SetChatSize"); }
void SystemManager::ShowChatLifeBar(bool) { notBuilt("SystemManager::ShowChatLifeBar"); }
void SystemManager::MoneyAddPay(int, bool, Ref<Object>) { notBuilt("SystemManager::MoneyAddPay"); }
int SystemManager::SearchRagdoll(Ref<Object>, bool, bool, float) { return notBuilt("SystemManager::SearchRagdoll"); }
void SystemManager::ActionCancel() { notBuilt("SystemManager::ActionCancel"); }
void SystemManager::ChangeClothFlagOFF() { notBuilt("SystemManager::ChangeClothFlagOFF"); }
void SystemManager::ResetAbilityIndicatorShare() { notBuilt("SystemManager::ResetAbilityIndicatorShare"); }
void SystemManager::TouchRig_ChangeButtonVisible_Adventure() { notBuilt("SystemManager::TouchRig_ChangeButtonVisible_Adventure"); }
void SystemManager::TouchRig_ChangeButtonVisible_Swim() { notBuilt("SystemManager::TouchRig_ChangeButtonVisible_Swim"); }
void SystemManager::TouchRig_ChangeButtonVisible_Dive() { notBuilt("SystemManager::TouchRig_ChangeButtonVisible_Dive"); }
void SystemManager::TouchRig_ChangeButtonVisible_Car() { notBuilt("SystemManager::TouchRig_ChangeButtonVisible_Car"); }
void SystemManager::TouchRig_HideButtonOnDie() { notBuilt("SystemManager::TouchRig_HideButtonOnDie"); }
void SystemManager::TouchRig_ChangeButtonVisible_Buy(bool) { notBuilt("SystemManager::TouchRig_ChangeButtonVisible_Buy"); }
void SystemManager::TouchRig_ChangeButtonVisible_Camera(bool) { notBuilt("SystemManager::TouchRig_ChangeButtonVisible_Camera"); }
void SystemManager::SetSmallButtonLayout() { notBuilt("SystemManager::SetSmallButtonLayout"); }
void SystemManager::AliceButtonVisible() { notBuilt("SystemManager::AliceButtonVisible"); }
void SystemManager::PoliceButtonVisible() { notBuilt("SystemManager::PoliceButtonVisible"); }
void SystemManager::BunshinButtonVisible() { notBuilt("SystemManager::BunshinButtonVisible"); }
void SystemManager::ShowCarSpeed(bool) { notBuilt("SystemManager::ShowCarSpeed"); }
void SystemManager::CarRepair() { notBuilt("SystemManager::CarRepair"); }
void SystemManager::SousaCanvasActive(bool) { notBuilt("SystemManager::SousaCanvasActive"); }
void SystemManager::ShowTouchRigCanvas(bool) { notBuilt("SystemManager::ShowTouchRigCanvas"); }
void SystemManager::ShowGameSetting() { notBuilt("SystemManager::ShowGameSetting"); }
void SystemManager::HideGameSetting() { notBuilt("SystemManager::HideGameSetting"); }
void SystemManager::ShowSystemSetting() { notBuilt("SystemManager::ShowSystemSetting"); }
void SystemManager::ReShowSystemSetting() { notBuilt("SystemManager::ReShowSystemSetting"); }
void SystemManager::ReShowSystemSetting2() { notBuilt("SystemManager::ReShowSystemSetting2"); }
void SystemManager::SettingBack() { notBuilt("SystemManager::SettingBack"); }
void SystemManager::SettingBackRecheck() { notBuilt("SystemManager::SettingBackRecheck"); }
void SystemManager::ShowCanvasPlayVideoAd() { notBuilt("SystemManager::ShowCanvasPlayVideoAd"); }
void SystemManager::Title() { notBuilt("SystemManager::Title"); }
Ref<Component> SystemManager::AddAbility(Ref<RigidbodyCharacterController>, const std::string&, const std::string&, AbilityStartType, AbilityStopType) { return notBuilt("SystemManager::AddAbility"); }
void SystemManager::DoorAnimeObjSet(Ref<DoorOpen>) { notBuilt("SystemManager::DoorAnimeObjSet"); }
void SystemManager::DoorAnimeObjDestory(Ref<DoorOpen>) { notBuilt("SystemManager::DoorAnimeObjDestory"); }
void SystemManager::LogMessage(const std::string&) { notBuilt("SystemManager::LogMessage"); }
void SystemManager::VisibleArea(const std::string&, int, bool) { notBuilt("SystemManager::VisibleArea"); }
void SystemManager::Warp(Ref<Object>) { notBuilt("SystemManager::Warp"); }
void SystemManager::EnableClothAfterWarp() { notBuilt("SystemManager::EnableClothAfterWarp"); }
void SystemManager::FreeMemoryAfterWarp() { notBuilt("SystemManager::FreeMemoryAfterWarp"); }
void SystemManager::MemoryFreeInvoke() { notBuilt("SystemManager::MemoryFreeInvoke"); }
void SystemManager::OnLowMemory() { notBuilt("SystemManager::OnLowMemory"); }
void SystemManager::FPS_Visible(bool) { notBuilt("SystemManager::FPS_Visible"); }
void SystemManager::StartScreenShot() { notBuilt("SystemManager::StartScreenShot"); }
void SystemManager::ResetAll() { notBuilt("SystemManager::ResetAll"); }
std::vector<Ref<Object>> SystemManager::FindObjectsInLayer(int) { return notBuilt("SystemManager::FindObjectsInLayer"); }
void SystemManager::ResumeDanceBGM() { notBuilt("SystemManager::ResumeDanceBGM"); }
void SystemManager::PauseDanceBGM() { notBuilt("SystemManager::PauseDanceBGM"); }
void SystemManager::SaveButtonCheck() { notBuilt("SystemManager::SaveButtonCheck"); }
void SystemManager::onWake() {}
void SystemManager::onStart() {}
void SystemManager::onStep() {}
void SystemManager::TakePlayerPosition() { notBuilt("SystemManager::TakePlayerPosition"); }
void SystemManager::AdjustFarClip() { notBuilt("SystemManager::AdjustFarClip"); }
void SystemManager::CullOneByDistance() { notBuilt("SystemManager::CullOneByDistance"); }
void SystemManager::EarlySlotWork() { notBuilt("SystemManager::EarlySlotWork"); }
void SystemManager::VehicleStep() { notBuilt("SystemManager::VehicleStep"); }
void SystemManager::TalkProbe() { notBuilt("SystemManager::TalkProbe"); }
void SystemManager::RagdollProbe() { notBuilt("SystemManager::RagdollProbe"); }
void SystemManager::AdvanceClock() { notBuilt("SystemManager::AdvanceClock"); }
void SystemManager::TimeTextAndChimes() { notBuilt("SystemManager::TimeTextAndChimes"); }
void SystemManager::SwitchTimeBand() { notBuilt("SystemManager::SwitchTimeBand"); }
void SystemManager::DailyReset() { notBuilt("SystemManager::DailyReset"); }
void SystemManager::ClassNotices() { notBuilt("SystemManager::ClassNotices"); }
void SystemManager::FadeLightAndSky() { notBuilt("SystemManager::FadeLightAndSky"); }
void SystemManager::SwimCancelCheck() { notBuilt("SystemManager::SwimCancelCheck"); }
void SystemManager::TapSelectProps() { notBuilt("SystemManager::TapSelectProps"); }
void SystemManager::OnScreenButtons() { notBuilt("SystemManager::OnScreenButtons"); }
void SystemManager::MakeClone() { notBuilt("SystemManager::MakeClone"); }
bool SystemManager::ActionPrompts() { return notBuilt("SystemManager::ActionPrompts"); }
void SystemManager::PickItemUp() { notBuilt("SystemManager::PickItemUp"); }
bool SystemManager::SwitchAction() { return notBuilt("SystemManager::SwitchAction"); }
void SystemManager::MirrorSceneryFlags() { notBuilt("SystemManager::MirrorSceneryFlags"); }
void SystemManager::MirrorGoods(std::vector<Ref<Object>>&, int&) { notBuilt("SystemManager::MirrorGoods"); }
void SystemManager::MessageTimers() { notBuilt("SystemManager::MessageTimers"); }
void SystemManager::PlayerLookAtIKOff() { notBuilt("SystemManager::PlayerLookAtIKOff"); }
void SystemManager::PlayerAnimatorNormalUpdate() { notBuilt("SystemManager::PlayerAnimatorNormalUpdate"); }
void SystemManager::PlayerAnimatorPhysicsUpdate() { notBuilt("SystemManager::PlayerAnimatorPhysicsUpdate"); }
void SystemManager::CarriedAnimatorOff() { notBuilt("SystemManager::CarriedAnimatorOff"); }
void SystemManager::CarriedAnimatorRebind() { notBuilt("SystemManager::CarriedAnimatorRebind"); }
