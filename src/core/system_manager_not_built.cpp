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
void SystemManager::ChangeClothPlayerLater() { notBuilt("SystemManager::ChangeClothPlayerLater"); }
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
void SystemManager::PlayerAnimatorNormalUpdate() { notBuilt("SystemManager::PlayerAnimatorNormalUpdate"); }
void SystemManager::PlayerAnimatorPhysicsUpdate() { notBuilt("SystemManager::PlayerAnimatorPhysicsUpdate"); }
