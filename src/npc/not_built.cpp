// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/character_point_manager.hpp"
#include "npc/is_rendered.hpp"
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

void CharacterAI::ChangeMoveMode(MoveMode, bool, bool) { notBuilt("CharacterAI::ChangeMoveMode"); }
bool CharacterAI::CheckComplite() { return notBuilt("CharacterAI::CheckComplite"); }
void CharacterAI::ResetAI(bool) { notBuilt("CharacterAI::ResetAI"); }
void CharacterAI::SitSeatAuto(bool) { notBuilt("CharacterAI::SitSeatAuto"); }
void CharacterAI::SitRestore() { notBuilt("CharacterAI::SitRestore"); }
void CharacterAI::SetSpeed(float) { notBuilt("CharacterAI::SetSpeed"); }
void CharacterAI::SetStopDistance(float) { notBuilt("CharacterAI::SetStopDistance"); }
void CharacterAI::StopMove(bool) { notBuilt("CharacterAI::StopMove"); }
void CharacterAI::Wait() { notBuilt("CharacterAI::Wait"); }
void CharacterAI::NavMeshStart(Ref<Object>) { notBuilt("CharacterAI::NavMeshStart"); }
void CharacterAI::NavMeshSwitch() { notBuilt("CharacterAI::NavMeshSwitch"); }
void CharacterAI::NavMeshOFFCheck() { notBuilt("CharacterAI::NavMeshOFFCheck"); }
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
void CharacterAI::MakeBlush(bool) { notBuilt("CharacterAI::MakeBlush"); }
void CharacterAI::MakeShadowFace() { notBuilt("CharacterAI::MakeShadowFace"); }
void CharacterAI::UpdateAttack(bool) { notBuilt("CharacterAI::UpdateAttack"); }
void CharacterAI::UpdateGoto() { notBuilt("CharacterAI::UpdateGoto"); }
void CharacterAI::NavMeshOFFDelayed() { notBuilt("CharacterAI::NavMeshOFFDelayed"); }
void CharacterAI::AlertAround() { notBuilt("CharacterAI::AlertAround"); }
void CharacterAI::ConfusionStartInvokeFalse() { notBuilt("CharacterAI::ConfusionStartInvokeFalse"); }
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

