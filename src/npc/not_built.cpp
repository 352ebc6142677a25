// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "npc/character_ai.hpp"
#include "platform/animation.hpp"
#include "platform/ik.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"

void CharacterAI::ResetAI(bool) { notBuilt("CharacterAI::ResetAI"); }
void CharacterAI::SetSpeed(float) { notBuilt("CharacterAI::SetSpeed"); }
void CharacterAI::SetStopDistance(float) { notBuilt("CharacterAI::SetStopDistance"); }
void CharacterAI::Wait() { notBuilt("CharacterAI::Wait"); }
void CharacterAI::NavMeshOFFCheck() { notBuilt("CharacterAI::NavMeshOFFCheck"); }
void CharacterAI::DefendStart(Ref<Object>, bool, bool) { notBuilt("CharacterAI::DefendStart"); }
bool CharacterAI::PassDefendToMount(Ref<Object>) { return notBuilt("CharacterAI::PassDefendToMount"); }
void CharacterAI::FollowerCheck(bool) { notBuilt("CharacterAI::FollowerCheck"); }
void CharacterAI::SetDefendOtherTrm(Ref<Object>) { notBuilt("CharacterAI::SetDefendOtherTrm"); }
void CharacterAI::OnDamage(Ref<Object>, bool) { notBuilt("CharacterAI::OnDamage"); }
void CharacterAI::AttackStart(Ref<Object>) { notBuilt("CharacterAI::AttackStart"); }
void CharacterAI::RunawayStart() { notBuilt("CharacterAI::RunawayStart"); }
void CharacterAI::FightBackStart() { notBuilt("CharacterAI::FightBackStart"); }
bool CharacterAI::CanFightBack() const { return notBuilt("CharacterAI::CanFightBack"); }
void CharacterAI::AttackerAdd(Ref<Object>) { notBuilt("CharacterAI::AttackerAdd"); }
void CharacterAI::AttackerReset(bool) { notBuilt("CharacterAI::AttackerReset"); }
void CharacterAI::AttackerListCheck() { notBuilt("CharacterAI::AttackerListCheck"); }
void CharacterAI::SetAttacker0(Ref<Object>) { notBuilt("CharacterAI::SetAttacker0"); }
Ref<Object> CharacterAI::GetAttacker() const { return notBuilt("CharacterAI::GetAttacker"); }
void CharacterAI::BattleCountAdd() { notBuilt("CharacterAI::BattleCountAdd"); }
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
void CharacterAI::UpdateAttack(bool) { notBuilt("CharacterAI::UpdateAttack"); }
void CharacterAI::UpdateGoto() { notBuilt("CharacterAI::UpdateGoto"); }
void CharacterAI::NavMeshOFFDelayed() { notBuilt("CharacterAI::NavMeshOFFDelayed"); }
void CharacterAI::AlertAround() { notBuilt("CharacterAI::AlertAround"); }
void CharacterAI::ConfusionStartInvokeFalse() { notBuilt("CharacterAI::ConfusionStartInvokeFalse"); }
void CharacterAI::onTriggerEnter(const Contact&) {}
void CharacterAI::onTriggerLeave(const Contact&) {}



