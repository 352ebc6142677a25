// What scenes set on a character's behaviour, and what clips, events and delayed calls find by name.
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"

struct CharacterAIRegistration {
    static void describe(Fields<CharacterAI>& it) {
        it.stepOrder(1);                               // it has the last word on how its body moves

        it.field("isPurposeMode", &CharacterAI::isPurposeMode); it.field("PurposeModeOriginal", &CharacterAI::PurposeModeOriginal);
        it.field("nextPurposeMode", &CharacterAI::nextPurposeMode); it.field("isMoveMode", &CharacterAI::isMoveMode);
        it.field("nextMoveMode", &CharacterAI::nextMoveMode); it.field("MoveModeOriginal", &CharacterAI::MoveModeOriginal);
        it.field("isActionMode", &CharacterAI::isActionMode); it.field("nextActionMode", &CharacterAI::nextActionMode);
        it.field("LoopActionMode", &CharacterAI::LoopActionMode); it.field("ActionModeBackup", &CharacterAI::ActionModeBackup);
        it.field("PlayAnimeStateName", &CharacterAI::PlayAnimeStateName); it.field("ActionWaitTime", &CharacterAI::ActionWaitTime);
        it.field("SitFlagBackup", &CharacterAI::SitFlagBackup); it.field("DanceTriggerID", &CharacterAI::DanceTriggerID);
        it.field("ComeNearTalkBackup", &CharacterAI::ComeNearTalkBackup);
        it.field("m_CharacterAI_Time", &CharacterAI::m_CharacterAI_Time); it.field("AItitle", &CharacterAI::AItitle);
        it.field("isRoom", &CharacterAI::isRoom); it.field("NowPlace", &CharacterAI::NowPlace);
        it.field("LoadAItype_OnStart", &CharacterAI::LoadAItype_OnStart); it.field("SkipStart", &CharacterAI::SkipStart);
        it.field("MobAItimeLoad", &CharacterAI::MobAItimeLoad); it.field("CompliteNext", &CharacterAI::CompliteNext);
        it.field("MoveComplite", &CharacterAI::MoveComplite); it.field("ChatCnt", &CharacterAI::ChatCnt);
        it.field("chatstr", &CharacterAI::chatstr); it.field("chatDistance", &CharacterAI::chatDistance);
        it.field("EntryObjects", &CharacterAI::EntryObjects); it.field("ItagakiIndex", &CharacterAI::ItagakiIndex);
        it.field("SitFlag", &CharacterAI::SitFlag); it.field("Agent_Target", &CharacterAI::Agent_Target);
        it.field("nextTarget", &CharacterAI::nextTarget); it.field("stopDistance", &CharacterAI::stopDistance);
        it.field("Speed", &CharacterAI::Speed); it.field("SpeedBackup", &CharacterAI::SpeedBackup);
        it.field("SpeedMax", &CharacterAI::SpeedMax); it.field("idSpeed", &CharacterAI::idSpeed);
        it.field("Patrol", &CharacterAI::Patrol); it.field("PatrolLoop", &CharacterAI::PatrolLoop);
        it.field("PatrolEnd", &CharacterAI::PatrolEnd); it.field("isPatrolMode", &CharacterAI::isPatrolMode);
        it.field("PatrolPoint", &CharacterAI::PatrolPoint); it.field("isPatroled", &CharacterAI::isPatroled);
        it.field("PatrolWait", &CharacterAI::PatrolWait); it.field("NavMeshFlag", &CharacterAI::NavMeshFlag);
        it.field("NavReturned", &CharacterAI::NavReturned);
        it.field("TargetSqrDistance", &CharacterAI::TargetSqrDistance); it.field("LastDestination", &CharacterAI::LastDestination);
        it.field("StuckCheckPos", &CharacterAI::StuckCheckPos);
        it.field("NowPos", &CharacterAI::NowPos); it.field("DirectMoveCnt", &CharacterAI::DirectMoveCnt);
        it.field("ChaseCheckTimer", &CharacterAI::ChaseCheckTimer); it.field("StuckCheckTimer", &CharacterAI::StuckCheckTimer);
        it.field("WalkStop", &CharacterAI::WalkStop); it.field("WaitMode", &CharacterAI::WaitMode);
        it.field("StopTalkWait", &CharacterAI::StopTalkWait); it.field("UseGravity", &CharacterAI::UseGravity);
        it.field("UnderCheckRaycastON", &CharacterAI::UnderCheckRaycastON);
        it.field("ColliderOFF_Freeze", &CharacterAI::ColliderOFF_Freeze); it.field("SitDisableColFlag", &CharacterAI::SitDisableColFlag);
        it.field("isRiding", &CharacterAI::isRiding); it.field("isCarDrive", &CharacterAI::isCarDrive);
        it.field("VisibleAlways", &CharacterAI::VisibleAlways); it.field("isSleepDiss", &CharacterAI::isSleepDiss);
        it.field("Disabled", &CharacterAI::Disabled); it.field("DefendHuman", &CharacterAI::DefendHuman);
        it.field("DefendReturned", &CharacterAI::DefendReturned); it.field("DefendCharacter", &CharacterAI::DefendCharacter);
        it.field("DefendPoint", &CharacterAI::DefendPoint);
        it.field("FollowBeginDistance", &CharacterAI::FollowBeginDistance);
        it.field("Followers", &CharacterAI::Followers); it.field("OtherTrm", &CharacterAI::OtherTrm);
        it.field("isDefendCharaDrive", &CharacterAI::isDefendCharaDrive); it.field("isDefendCharaSit", &CharacterAI::isDefendCharaSit);
        it.field("isDefendCharaSleep", &CharacterAI::isDefendCharaSleep);
        it.field("isDefendCharaOrder", &CharacterAI::isDefendCharaOrder); it.field("isDefendCharaEat", &CharacterAI::isDefendCharaEat);
        it.field("isDefendCharaRide", &CharacterAI::isDefendCharaRide);
        it.field("isDefendCharaVehicle", &CharacterAI::isDefendCharaVehicle); it.field("isHoldHands", &CharacterAI::isHoldHands);
        it.field("m_Attacker", &CharacterAI::m_Attacker); it.field("AttackWait", &CharacterAI::AttackWait);
        it.field("AttackTime", &CharacterAI::AttackTime); it.field("waitcnt", &CharacterAI::waitcnt);
        it.field("MeleeDistance", &CharacterAI::MeleeDistance); it.field("GoutouAttackLeft", &CharacterAI::GoutouAttackLeft);
        it.field("GoutouAttackNum", &CharacterAI::GoutouAttackNum); it.field("LastAlertTime", &CharacterAI::LastAlertTime);
        it.field("AttackMelee2Second", &CharacterAI::AttackMelee2Second); it.field("MeleeRandomSelect", &CharacterAI::MeleeRandomSelect);
        it.field("isSniper", &CharacterAI::isSniper); it.field("isSnipePlayer", &CharacterAI::isSnipePlayer);
        it.field("FriendlyFire", &CharacterAI::FriendlyFire); it.field("BecomeEnemyWhenAttacker", &CharacterAI::BecomeEnemyWhenAttacker);
        it.field("isLoopAttackAnime", &CharacterAI::isLoopAttackAnime); it.field("AttackWaitMode", &CharacterAI::AttackWaitMode);
        it.field("isDucking", &CharacterAI::isDucking); it.field("m_EnemyType", &CharacterAI::m_EnemyType);
        it.field("HasWeapon", &CharacterAI::HasWeapon); it.field("MeleeWeaponFlag", &CharacterAI::MeleeWeaponFlag);
        it.field("HasHealItem", &CharacterAI::HasHealItem); it.field("HasBarrierItem", &CharacterAI::HasBarrierItem);
        it.field("WeaponChecked", &CharacterAI::WeaponChecked); it.field("ShootableWeaponNow", &CharacterAI::ShootableWeaponNow);
        it.field("BarrierWeaponNow", &CharacterAI::BarrierWeaponNow); it.field("BarrierUsed", &CharacterAI::BarrierUsed);
        it.field("EventOnDamage", &CharacterAI::EventOnDamage); it.field("EventOnDeath", &CharacterAI::EventOnDeath);
        it.field("loopWait", &CharacterAI::loopWait); it.field("LoopCnt", &CharacterAI::LoopCnt);
        it.field("LoopCntMax", &CharacterAI::LoopCntMax); it.field("LoopControlBai", &CharacterAI::LoopControlBai);
        it.field("LoopCountdown", &CharacterAI::LoopCountdown); it.field("LoopControl", &CharacterAI::LoopControl);
        it.field("CorpseFrozen", &CharacterAI::CorpseFrozen); it.field("RunawayStarted", &CharacterAI::RunawayStarted);
        it.field("Mesh", &CharacterAI::Mesh); it.field("Root", &CharacterAI::Root); it.field("ChestTrm", &CharacterAI::ChestTrm);
        it.field("KabanTrm", &CharacterAI::KabanTrm); it.field("HeadBone", &CharacterAI::HeadBone);
        it.field("ChestBone", &CharacterAI::ChestBone); it.field("isPlayerChara", &CharacterAI::isPlayerChara);
        it.field("isClothChanged", &CharacterAI::isClothChanged); it.field("BiggerAIFlag", &CharacterAI::BiggerAIFlag);
        it.field("EatFlag", &CharacterAI::EatFlag); it.field("RestoreCloth", &CharacterAI::RestoreCloth);
        it.field("NewCloth", &CharacterAI::NewCloth); it.field("FunParticle", &CharacterAI::FunParticle);
        it.field("AngerParticle", &CharacterAI::AngerParticle); it.field("HeartParticle", &CharacterAI::HeartParticle);
        it.field("WakeupON", &CharacterAI::WakeupON); it.field("WakeupTime", &CharacterAI::WakeupTime);
        it.field("WakeupPos", &CharacterAI::WakeupPos); it.field("WakeupDay", &CharacterAI::WakeupDay);
        it.field("WillDestroyObj", &CharacterAI::WillDestroyObj); it.field("m_Animator", &CharacterAI::m_Animator);
        it.field("m_Rigidbody", &CharacterAI::m_Rigidbody); it.field("m_CapsuleCollider", &CharacterAI::m_CapsuleCollider);
        it.field("m_LookAtIK", &CharacterAI::m_LookAtIK); it.field("m_IsRendered", &CharacterAI::m_IsRendered);
        it.field("SitEventObj", &CharacterAI::SitEventObj); it.field("MySeatObj", &CharacterAI::MySeatObj);
        it.field("m_SittingSeat", &CharacterAI::m_SittingSeat); it.field("SleepEventObj", &CharacterAI::SleepEventObj);
        it.field("m_ArriveRampDownCurve", &CharacterAI::m_ArriveRampDownCurve); it.field("DebugTalk", &CharacterAI::DebugTalk);
        it.field("m_Event", &CharacterAI::m_Event); it.field("m_EventDeath", &CharacterAI::m_EventDeath);

        it.handler("ActionLoopCheck", &CharacterAI::ActionLoopCheck); it.handler("PCTrophyCheck", &CharacterAI::PCTrophyCheck);
        it.handler("ComeNearTalkRestore", &CharacterAI::ComeNearTalkRestore); it.handler("SitRestore", &CharacterAI::SitRestore);
        it.handler("SitRestoreInvoke", &CharacterAI::SitRestoreInvoke); it.handler("ItagakiInvoke", &CharacterAI::ItagakiInvoke);
        it.handler("NavMeshOFF", &CharacterAI::NavMeshOFF); it.handler("NavMeshOFFCheck", &CharacterAI::NavMeshOFFCheck);
        it.handler("NavMeshOFFDelayed", &CharacterAI::NavMeshOFFDelayed); it.handler("NavMeshWarp", &CharacterAI::NavMeshWarp);
        it.handler("ResetPatrol", &CharacterAI::ResetPatrol); it.handler("Wait", &CharacterAI::Wait);
        it.handler("CompleteIfStill", &CharacterAI::CompleteIfStill); it.handler("CharaView", &CharacterAI::CharaView);
        it.handler("VisibleMesh", &CharacterAI::VisibleMesh); it.handler("ViewOffIfStopped", &CharacterAI::ViewOffIfStopped);
        it.handler("ViewOffUnseen", &CharacterAI::ViewOffUnseen); it.handler("FreezeYRelease", &CharacterAI::FreezeYRelease);
        it.handler("RunawayStart", &CharacterAI::RunawayStart); it.handler("FightBackStart", &CharacterAI::FightBackStart);
        it.handler("AttackStart", &CharacterAI::AttackStart); it.handler("AlertAround", &CharacterAI::AlertAround);
        it.handler("ConfusionStartInvokeFalse", &CharacterAI::ConfusionStartInvokeFalse);
        it.handler("StarsGone", &CharacterAI::StarsGone);
        it.handler("DuckingON", &CharacterAI::DuckingON); it.handler("DuckingOFF", &CharacterAI::DuckingOFF);
        it.handler("ResetAim", &CharacterAI::ResetAim); it.handler("ResetAI", &CharacterAI::ResetAI);
        it.handler("UnEquip", &CharacterAI::UnEquip); it.handler("StopAllAnime", &CharacterAI::StopAllAnime);
        it.handler("AnimeReset", &CharacterAI::AnimeReset); it.handler("AnimatorRestart", &CharacterAI::AnimatorRestart);
        it.handler("SetDanceTriggerID", &CharacterAI::SetDanceTriggerID);
        it.handler("DanceEnd_AIActive", &CharacterAI::DanceEnd_AIActive);
        it.handler("DanceRotateRestart", &CharacterAI::DanceRotateRestart);
        it.handler("DanceRotateRestartInvoke", &CharacterAI::DanceRotateRestartInvoke);
        it.handler("CheckMoodParticle", &CharacterAI::CheckMoodParticle);
        it.handler("DestroyMoodParticles", &CharacterAI::DestroyMoodParticles);
        it.handler("LikeUpInstantInvoke", &CharacterAI::LikeUpInstantInvoke); it.handler("MakeBlush", &CharacterAI::MakeBlush);
        it.handler("MakeShadowFace", &CharacterAI::MakeShadowFace); it.handler("MakeSweat", &CharacterAI::MakeSweat);
        it.handler("MakeTears", &CharacterAI::MakeTears); it.handler("MakeTongue", &CharacterAI::MakeTongue);
        it.handler("RemoveBlushFace", &CharacterAI::RemoveBlushFace); it.handler("RemoveShadowFace", &CharacterAI::RemoveShadowFace);
        it.handler("RemoveSweat", &CharacterAI::RemoveSweat); it.handler("RemoveTears", &CharacterAI::RemoveTears);
        it.handler("RemoveTongue", &CharacterAI::RemoveTongue); it.handler("WillDestroyObjReset", &CharacterAI::WillDestroyObjReset);
        it.handler("DestroyWillDestroyObjFromName", &CharacterAI::DestroyWillDestroyObjFromName);
        it.handler("ReadBookStart", &CharacterAI::ReadBookStart); it.handler("SadouStart", &CharacterAI::SadouStart);
        it.handler("SadouObjMake", &CharacterAI::SadouObjMake);
        it.handler("SadouMazeDeleteAndYunomiHand", &CharacterAI::SadouMazeDeleteAndYunomiHand);
        it.handler("DanberuStart", &CharacterAI::DanberuStart); it.handler("KabanToru", &CharacterAI::KabanToru);
        it.handler("AddSitAbility", &CharacterAI::AddSitAbility);
        it.handler("SetWillDestroyObj", &CharacterAI::SetWillDestroyObj); it.handler("MakeObjHandL", &CharacterAI::MakeObjHandL);
        it.handler("MakeObjHandR", &CharacterAI::MakeObjHandR); it.handler("MakeObjHandR_NoParent", &CharacterAI::MakeObjHandR_NoParent);
        it.handler("MakeObjHead", &CharacterAI::MakeObjHead); it.handler("MakeObjChest", &CharacterAI::MakeObjChest);
        it.handler("MakeObjLowerBody", &CharacterAI::MakeObjLowerBody); it.handler("DestroyObjHandL", &CharacterAI::DestroyObjHandL);
        it.handler("DestroyObjHandR", &CharacterAI::DestroyObjHandR); it.handler("DestroyObjHead", &CharacterAI::DestroyObjHead);
        it.handler("DestroyObjChest", &CharacterAI::DestroyObjChest);
        it.handler("DestroyObjUpperBody", &CharacterAI::DestroyObjUpperBody);
        it.handler("DestroyObjLowerBody", &CharacterAI::DestroyObjLowerBody);
        it.handler("KabanOku", static_cast<void (CharacterAI::*)()>(&CharacterAI::KabanOku));
        it.handler("ConfusionStartInvoke", static_cast<void (CharacterAI::*)()>(&CharacterAI::ConfusionStartInvoke));
    }
};

static const Register<CharacterAI> type("CharacterAI", CharacterAIRegistration::describe);
