// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/character_point_manager.hpp"
#include "npc/is_rendered.hpp"
#include "npc/random_walk.hpp"
#include "platform/animation.hpp"
#include "platform/ik.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"

static const Register<CharacterPointManager> characterPointManagerType("CharacterPointManager", [](Fields<CharacterPointManager>& it) {
    it.field("Dummy", &CharacterPointManager::Dummy);
});
static const Register<IsRendered> isRenderedType("IsRendered", [](Fields<IsRendered>& it) {
    it.field("isRendered", &IsRendered::isRendered); it.field("AnimatorStop", &IsRendered::AnimatorStop);
    it.field("StopAnimatorAfterStart", &IsRendered::StopAnimatorAfterStart); it.field("isNavMesh", &IsRendered::isNavMesh);
    it.field("isCar", &IsRendered::isCar); it.field("isHorse", &IsRendered::isHorse); it.field("isDancing", &IsRendered::isDancing);
    it.field("Started", &IsRendered::Started); it.field("FallChecked", &IsRendered::FallChecked);
    it.field("SavedAgentSpeed", &IsRendered::SavedAgentSpeed); it.field("LastGridShiftTime", &IsRendered::LastGridShiftTime);
    it.field("m_Character", &IsRendered::m_Character); it.field("m_Animator", &IsRendered::m_Animator);
    it.field("m_Rigidbody", &IsRendered::m_Rigidbody); it.field("m_CapsuleCollider", &IsRendered::m_CapsuleCollider);
    it.field("m_CharacterAI", &IsRendered::m_CharacterAI); it.field("m_LookAtIK", &IsRendered::m_LookAtIK);
    it.field("m_Renderer", &IsRendered::m_Renderer);
});
static const Register<RandomWalk> randomWalkType("RandomWalk", [](Fields<RandomWalk>& it) {
    it.field("RandomAnimeBase", &RandomWalk::RandomAnimeBase); it.field("WalkF", &RandomWalk::WalkF);
    it.field("ImmediatelyStart", &RandomWalk::ImmediatelyStart); it.field("minCnt", &RandomWalk::minCnt);
    it.field("MinWalkSpd", &RandomWalk::MinWalkSpd); it.field("NextWait", &RandomWalk::NextWait);
    it.field("m_CharacterAI", &RandomWalk::m_CharacterAI); it.field("WalkTarget", &RandomWalk::WalkTarget);
    it.field("WalkPos", &RandomWalk::WalkPos);
});

void CharacterAI::ChangeMoveMode(MoveMode, bool, bool) { notBuilt("CharacterAI::ChangeMoveMode"); }
bool CharacterAI::CheckComplite() { return notBuilt("CharacterAI::CheckComplite"); }
void CharacterAI::ActionCheck(ActionMode, bool) { notBuilt("CharacterAI::ActionCheck"); }
void CharacterAI::ActionLoopCheck() { notBuilt("CharacterAI::ActionLoopCheck"); }
void CharacterAI::PCTrophyCheck() { notBuilt("CharacterAI::PCTrophyCheck"); }
void CharacterAI::ComeNearTalkRestore() { notBuilt("CharacterAI::ComeNearTalkRestore"); }
void CharacterAI::BackUpAI() { notBuilt("CharacterAI::BackUpAI"); }
void CharacterAI::RestoreAI() { notBuilt("CharacterAI::RestoreAI"); }
void CharacterAI::ResetAI(bool) { notBuilt("CharacterAI::ResetAI"); }
void CharacterAI::SetRoomFromName(const std::string&) { notBuilt("CharacterAI::SetRoomFromName"); }
void CharacterAI::SitSeatAuto(bool) { notBuilt("CharacterAI::SitSeatAuto"); }
void CharacterAI::SitRestore() { notBuilt("CharacterAI::SitRestore"); }
void CharacterAI::SitRestoreInvoke() { notBuilt("CharacterAI::SitRestoreInvoke"); }
void CharacterAI::SetSpeed(float) { notBuilt("CharacterAI::SetSpeed"); }
void CharacterAI::SetStopDistance(float) { notBuilt("CharacterAI::SetStopDistance"); }
void CharacterAI::StopMove(bool) { notBuilt("CharacterAI::StopMove"); }
void CharacterAI::Wait() { notBuilt("CharacterAI::Wait"); }
void CharacterAI::NavMeshStart(Ref<Object>) { notBuilt("CharacterAI::NavMeshStart"); }
void CharacterAI::NavMeshSwitch() { notBuilt("CharacterAI::NavMeshSwitch"); }
void CharacterAI::NavMeshOFF() { notBuilt("CharacterAI::NavMeshOFF"); }
void CharacterAI::NavMeshOFFCheck() { notBuilt("CharacterAI::NavMeshOFFCheck"); }
void CharacterAI::NavMeshWarp() { notBuilt("CharacterAI::NavMeshWarp"); }
void CharacterAI::MoveWithNavMesh(Vec3) { notBuilt("CharacterAI::MoveWithNavMesh"); }
void CharacterAI::PatrolStart() { notBuilt("CharacterAI::PatrolStart"); }
void CharacterAI::ResetPatrol() { notBuilt("CharacterAI::ResetPatrol"); }
void CharacterAI::TrmHosei() { notBuilt("CharacterAI::TrmHosei"); }
void CharacterAI::StuckCheck() { notBuilt("CharacterAI::StuckCheck"); }
void CharacterAI::ResetRigidbody() { notBuilt("CharacterAI::ResetRigidbody"); }
bool CharacterAI::FallOverCheck(Ref<Object>, bool) { return notBuilt("CharacterAI::FallOverCheck"); }
void CharacterAI::DefendStart(Ref<Object>, bool, bool) { notBuilt("CharacterAI::DefendStart"); }
bool CharacterAI::PassDefendToMount(Ref<Object>) { return notBuilt("CharacterAI::PassDefendToMount"); }
void CharacterAI::FollowerCheck(bool) { notBuilt("CharacterAI::FollowerCheck"); }
void CharacterAI::SetDefendOtherTrm(Ref<Object>) { notBuilt("CharacterAI::SetDefendOtherTrm"); }
void CharacterAI::OnDamage(Ref<Object>, bool) { notBuilt("CharacterAI::OnDamage"); }
void CharacterAI::AttackStart(Ref<Object>) { notBuilt("CharacterAI::AttackStart"); }
void CharacterAI::RunawayStart() { notBuilt("CharacterAI::RunawayStart"); }
void CharacterAI::FightBackStart() { notBuilt("CharacterAI::FightBackStart"); }
bool CharacterAI::CanFightBack() const { return notBuilt("CharacterAI::CanFightBack"); }
bool CharacterAI::isAttacker() const { return notBuilt("CharacterAI::isAttacker"); }
void CharacterAI::AttackerAdd(Ref<Object>) { notBuilt("CharacterAI::AttackerAdd"); }
void CharacterAI::AttackerReset(bool) { notBuilt("CharacterAI::AttackerReset"); }
void CharacterAI::AttackerListCheck() { notBuilt("CharacterAI::AttackerListCheck"); }
void CharacterAI::SetAttacker0(Ref<Object>) { notBuilt("CharacterAI::SetAttacker0"); }
Ref<Object> CharacterAI::GetAttacker() const { return notBuilt("CharacterAI::GetAttacker"); }
void CharacterAI::BattleCountAdd() { notBuilt("CharacterAI::BattleCountAdd"); }
void CharacterAI::CheckWeapons() { notBuilt("CharacterAI::CheckWeapons"); }
void CharacterAI::UnEquip() { notBuilt("CharacterAI::UnEquip"); }
void CharacterAI::ResetAim() { notBuilt("CharacterAI::ResetAim"); }
void CharacterAI::DuckingON() { notBuilt("CharacterAI::DuckingON"); }
void CharacterAI::DuckingOFF() { notBuilt("CharacterAI::DuckingOFF"); }
void CharacterAI::AlertCol(float, const std::string&) { notBuilt("CharacterAI::AlertCol"); }
void CharacterAI::AlertReceive(Ref<Object>, Ref<Object>) { notBuilt("CharacterAI::AlertReceive"); }
void CharacterAI::ConfusionStartInvoke() { notBuilt("CharacterAI::ConfusionStartInvoke"); }
void CharacterAI::ConfusionStartInvoke(bool) { notBuilt("CharacterAI::ConfusionStartInvoke"); }
void CharacterAI::ConfusionStartInvoke(float) { notBuilt("CharacterAI::ConfusionStartInvoke"); }
void CharacterAI::SmallRangeEnter(Ref<Collider>) { notBuilt("CharacterAI::SmallRangeEnter"); }
void CharacterAI::SmallRangeExit(Ref<Collider>) { notBuilt("CharacterAI::SmallRangeExit"); }
void CharacterAI::MiddleRangeEnter(Ref<Collider>) { notBuilt("CharacterAI::MiddleRangeEnter"); }
void CharacterAI::MiddleRangeExit(Ref<Collider>) { notBuilt("CharacterAI::MiddleRangeExit"); }
void CharacterAI::BigRangeExit(Ref<Collider>) { notBuilt("CharacterAI::BigRangeExit"); }
TargetKind CharacterAI::TargetKindFromTag(const std::string&) { return notBuilt("CharacterAI::TargetKindFromTag"); }
void CharacterAI::ZatudanStart() { notBuilt("CharacterAI::ZatudanStart"); }
Ref<Object> CharacterAI::SearchFriendMob(Vec3, float, const std::string&, bool, ConversationKind) { return notBuilt("CharacterAI::SearchFriendMob"); }
void CharacterAI::LoopControlON() { notBuilt("CharacterAI::LoopControlON"); }
void CharacterAI::CharaView(bool) { notBuilt("CharacterAI::CharaView"); }
void CharacterAI::VisibleMesh(bool) { notBuilt("CharacterAI::VisibleMesh"); }
void CharacterAI::StartMethod() { notBuilt("CharacterAI::StartMethod"); }
void CharacterAI::DeepCopy(Ref<CharacterAI>) { notBuilt("CharacterAI::DeepCopy"); }
bool CharacterAI::ChangeCloth(ClothType, bool, bool, bool, bool) { return notBuilt("CharacterAI::ChangeCloth"); }
void CharacterAI::ChangeClothStart(ClothType) { notBuilt("CharacterAI::ChangeClothStart"); }
bool CharacterAI::ResetCloth(bool, bool) { return notBuilt("CharacterAI::ResetCloth"); }
bool CharacterAI::CanResetCloth() const { return notBuilt("CharacterAI::CanResetCloth"); }
void CharacterAI::CheckMoodParticle() { notBuilt("CharacterAI::CheckMoodParticle"); }
void CharacterAI::LikeUpInstantInvoke() { notBuilt("CharacterAI::LikeUpInstantInvoke"); }
void CharacterAI::StopAllAnime(bool) { notBuilt("CharacterAI::StopAllAnime"); }
void CharacterAI::AnimeReset() { notBuilt("CharacterAI::AnimeReset"); }
void CharacterAI::SetDanceTriggerID(int) { notBuilt("CharacterAI::SetDanceTriggerID"); }
void CharacterAI::DanceEnd_AIActive() { notBuilt("CharacterAI::DanceEnd_AIActive"); }
void CharacterAI::DanceRotateRestartInvoke() { notBuilt("CharacterAI::DanceRotateRestartInvoke"); }
void CharacterAI::ItagakiInvoke() { notBuilt("CharacterAI::ItagakiInvoke"); }
void CharacterAI::MakeBlush(bool) { notBuilt("CharacterAI::MakeBlush"); }
void CharacterAI::MakeShadowFace() { notBuilt("CharacterAI::MakeShadowFace"); }
void CharacterAI::MakeSweat() { notBuilt("CharacterAI::MakeSweat"); }
void CharacterAI::MakeTears() { notBuilt("CharacterAI::MakeTears"); }
void CharacterAI::MakeTongue() { notBuilt("CharacterAI::MakeTongue"); }
void CharacterAI::RemoveBlushFace() { notBuilt("CharacterAI::RemoveBlushFace"); }
void CharacterAI::RemoveShadowFace() { notBuilt("CharacterAI::RemoveShadowFace"); }
void CharacterAI::RemoveSweat() { notBuilt("CharacterAI::RemoveSweat"); }
void CharacterAI::RemoveTears() { notBuilt("CharacterAI::RemoveTears"); }
void CharacterAI::RemoveTongue() { notBuilt("CharacterAI::RemoveTongue"); }
void CharacterAI::Eat(int) { notBuilt("CharacterAI::Eat"); }
void CharacterAI::Drink(int) { notBuilt("CharacterAI::Drink"); }
void CharacterAI::EatKnifeForkStart(bool, bool) { notBuilt("CharacterAI::EatKnifeForkStart"); }
void CharacterAI::EatForkStart(bool, bool) { notBuilt("CharacterAI::EatForkStart"); }
void CharacterAI::EatHandStart(bool, bool) { notBuilt("CharacterAI::EatHandStart"); }
void CharacterAI::EatHasiStart(bool, bool) { notBuilt("CharacterAI::EatHasiStart"); }
void CharacterAI::EatSpoonStart(bool, bool) { notBuilt("CharacterAI::EatSpoonStart"); }
void CharacterAI::EatSpoonHStart(bool, bool) { notBuilt("CharacterAI::EatSpoonHStart"); }
void CharacterAI::EatObjStart(DeskObjType, bool, bool) { notBuilt("CharacterAI::EatObjStart"); }
void CharacterAI::Drink1Start(DeskObjType, bool, bool, bool) { notBuilt("CharacterAI::Drink1Start"); }
void CharacterAI::ReadBookStart(bool) { notBuilt("CharacterAI::ReadBookStart"); }
void CharacterAI::SadouStart(bool) { notBuilt("CharacterAI::SadouStart"); }
void CharacterAI::SadouObjMake() { notBuilt("CharacterAI::SadouObjMake"); }
void CharacterAI::SadouMazeDeleteAndYunomiHand() { notBuilt("CharacterAI::SadouMazeDeleteAndYunomiHand"); }
void CharacterAI::DanberuStart(bool) { notBuilt("CharacterAI::DanberuStart"); }
void CharacterAI::KabanOku() { notBuilt("CharacterAI::KabanOku"); }
void CharacterAI::KabanOku(Ref<SitObject>, Ref<Object>) { notBuilt("CharacterAI::KabanOku"); }
void CharacterAI::KabanToru() { notBuilt("CharacterAI::KabanToru"); }
void CharacterAI::WillDestroyObjReset() { notBuilt("CharacterAI::WillDestroyObjReset"); }
void CharacterAI::DestroyWillDestroyObjFromName(const std::string&) { notBuilt("CharacterAI::DestroyWillDestroyObjFromName"); }
void CharacterAI::ChangeWillDestroyObjParent(const std::string&, Ref<Object>) { notBuilt("CharacterAI::ChangeWillDestroyObjParent"); }
Ref<Object> CharacterAI::GetWillDestroyObj() const { return notBuilt("CharacterAI::GetWillDestroyObj"); }
void CharacterAI::SetWillDestroyObj(Ref<Object>) { notBuilt("CharacterAI::SetWillDestroyObj"); }
void CharacterAI::MakeObjHandL(const std::string&) { notBuilt("CharacterAI::MakeObjHandL"); }
Ref<Object> CharacterAI::MakeObjHandR(const std::string&) { return notBuilt("CharacterAI::MakeObjHandR"); }
void CharacterAI::MakeObjHandR_NoParent(const std::string&) { notBuilt("CharacterAI::MakeObjHandR_NoParent"); }
void CharacterAI::MakeObjHead(const std::string&) { notBuilt("CharacterAI::MakeObjHead"); }
void CharacterAI::MakeObjChest(const std::string&) { notBuilt("CharacterAI::MakeObjChest"); }
void CharacterAI::MakeObjLowerBody(const std::string&) { notBuilt("CharacterAI::MakeObjLowerBody"); }
void CharacterAI::DestroyObjHandL(const std::string&) { notBuilt("CharacterAI::DestroyObjHandL"); }
void CharacterAI::DestroyObjHandR(const std::string&) { notBuilt("CharacterAI::DestroyObjHandR"); }
void CharacterAI::DestroyObjHead(const std::string&) { notBuilt("CharacterAI::DestroyObjHead"); }
void CharacterAI::DestroyObjChest(const std::string&) { notBuilt("CharacterAI::DestroyObjChest"); }
void CharacterAI::DestroyObjUpperBody(const std::string&) { notBuilt("CharacterAI::DestroyObjUpperBody"); }
void CharacterAI::DestroyObjLowerBody(const std::string&) { notBuilt("CharacterAI::DestroyObjLowerBody"); }
void CharacterAI::SetColONItem(Bone) { notBuilt("CharacterAI::SetColONItem"); }
void CharacterAI::SetDrinkObjPose(Ref<Object>) { notBuilt("CharacterAI::SetDrinkObjPose"); }
Ref<SitObject> CharacterAI::SitSearchCol(Vec3, float, const std::string&) { return notBuilt("CharacterAI::SitSearchCol"); }
Ref<SleepObject> CharacterAI::SleepSearchCol(Vec3, float) { return notBuilt("CharacterAI::SleepSearchCol"); }
Ref<VehicleBaseController> CharacterAI::SearchVehicleCol(Vec3, float) { return notBuilt("CharacterAI::SearchVehicleCol"); }
Ref<Component> CharacterAI::AddAbility(Ref<RigidbodyCharacterController>, const std::string&, const std::string&, AbilityStartType, AbilityStopType) { return notBuilt("CharacterAI::AddAbility"); }
void CharacterAI::AddSitAbility() { notBuilt("CharacterAI::AddSitAbility"); }
void CharacterAI::UpdateDefend() { notBuilt("CharacterAI::UpdateDefend"); }
void CharacterAI::UpdateAttack(bool) { notBuilt("CharacterAI::UpdateAttack"); }
void CharacterAI::UpdateGoto() { notBuilt("CharacterAI::UpdateGoto"); }
void CharacterAI::NavMeshOFFDelayed() { notBuilt("CharacterAI::NavMeshOFFDelayed"); }
void CharacterAI::AlertAround() { notBuilt("CharacterAI::AlertAround"); }
void CharacterAI::ConfusionStartInvokeFalse() { notBuilt("CharacterAI::ConfusionStartInvokeFalse"); }
void CharacterAI::DestroyMoodParticles() { notBuilt("CharacterAI::DestroyMoodParticles"); }
void CharacterAI::DanceRotateRestart() { notBuilt("CharacterAI::DanceRotateRestart"); }
void CharacterAI::AnimatorRestart() { notBuilt("CharacterAI::AnimatorRestart"); }
void CharacterAI::KateikaColliderOff() { notBuilt("CharacterAI::KateikaColliderOff"); }
void CharacterAI::BodySolid(bool) { notBuilt("CharacterAI::BodySolid"); }
void CharacterAI::UpdateRunaway() { notBuilt("CharacterAI::UpdateRunaway"); }
void CharacterAI::UpdateItagaki() { notBuilt("CharacterAI::UpdateItagaki"); }
void CharacterAI::UpdateNavMove() { notBuilt("CharacterAI::UpdateNavMove"); }
void CharacterAI::SlowLoopNearCheck(float) { notBuilt("CharacterAI::SlowLoopNearCheck"); }
void CharacterAI::UnderCheckRaycast() { notBuilt("CharacterAI::UnderCheckRaycast"); }
void CharacterAI::CompleteAfter(float) { notBuilt("CharacterAI::CompleteAfter"); }
void CharacterAI::CompleteIfStill(int) { notBuilt("CharacterAI::CompleteIfStill"); }
void CharacterAI::ViewOffIfStopped() { notBuilt("CharacterAI::ViewOffIfStopped"); }
void CharacterAI::ViewOffUnseen() { notBuilt("CharacterAI::ViewOffUnseen"); }
void CharacterAI::FreezeYRelease() { notBuilt("CharacterAI::FreezeYRelease"); }
void CharacterAI::onWake() {}
void CharacterAI::onStart() {}
void CharacterAI::onEnable() {}
void CharacterAI::onDisable() {}
void CharacterAI::onPhysicsStep() {}
void CharacterAI::onTriggerEnter(const Contact&) {}
void CharacterAI::onTriggerLeave(const Contact&) {}

Ref<Object> CharacterPointManager::Add(Ref<Object>, int) { return notBuilt("CharacterPointManager::Add"); }

void IsRendered::StopBecame() { notBuilt("IsRendered::StopBecame"); }
void IsRendered::StartBecame() { notBuilt("IsRendered::StartBecame"); }
void IsRendered::StopBecameInvoke() { notBuilt("IsRendered::StopBecameInvoke"); }
void IsRendered::SetSleep(Ref<Sleep>) { notBuilt("IsRendered::SetSleep"); }
void IsRendered::SetSit(Ref<Sit>) { notBuilt("IsRendered::SetSit"); }

void RandomWalk::RandomWalkStep() { notBuilt("RandomWalk::RandomWalkStep"); }

