#include "combat/condition.hpp"
#include "combat/weapons.hpp"
#include "core/localize.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "save/setting_manager.hpp"
#include "town/town_messages.hpp"

// From one movement to the next. A day is a chain: the timetable says where to and what then, the movement arrives, the action
// ends, and each end asks here what comes now.

namespace {
/// Whoever lies limp has no motions to stop, and animals keep theirs.
void stopMotions(CharacterAI& who, bool sitAndSleepToo) {
    bool animal = who.m_CharacterStatus && who.m_CharacterStatus->isAnimal && !who.m_RagdollGenerater;
    if (!isFallen(who) && !animal) who.StopAllAnime(sitAndSleepToo);
}

void taken(CharacterAI& who) {
    if (who.m_CharacterStatus) who.m_CharacterStatus->MovedFlag = true;
}

void getUp(CharacterAI& who) {
    if (who.m_Sit && who.m_Sit->IsActive()) who.m_Sit->StopAbility();
}

Ref<CharacterAI> leaderOf(const CharacterAI& who) { return who.DefendCharacter ? who.DefendCharacter->get<CharacterAI>() : nullptr; }

void beginIdle(CharacterAI& who, bool standUp) {
    stopMotions(who, standUp);
    who.isActionMode = ActionMode::None;
    haltOnPath(who);
    who.Agent_Target = nullptr;
    who.StopMove(false);
    who.Patrol = false;
    if (auto leader = leaderOf(who)) leader->FollowerCheck(false);
}

// ---- Following ----

/// The first free place beside the leader; new ones lie in turn to its right and left.
Ref<Object> placeBeside(CharacterAI& leader) {
    constexpr float apart = 0.4f;
    for (auto& place : leader.OtherTrm) {
        auto taken = [&](auto& one) { return one && one->Agent_Target == place; };
        if (std::none_of(leader.Followers.begin(), leader.Followers.end(), taken)) return place;
    }
    int count = leader.Followers.size();
    if (leader.OtherTrm.size() >= count) return {};
    auto place = makeObject("FollowerTrm" + std::to_string(leader.OtherTrm.size()), leader.object());
    place->setLocalPosition({(count % 2 ? apart : -apart) * static_cast<float>(count), 0, 0});
    leader.OtherTrm.add(place);
    return place;
}

void takeFollowPlace(CharacterAI& who, bool register_) {
    auto type = SettingManager::Instance ? SettingManager::Instance->followType : FollowType::None;
    auto leader = leaderOf(who);
    if (type == FollowType::None || !register_ || !leader) {
        who.Agent_Target = who.DefendCharacter;
        return;
    }
    leader->FollowerCheck(false);
    if (leader->Followers.remove(&who)) leader->FollowerCheck(false);
    leader->Followers.add(&who);
    int count = leader->Followers.size();
    if (type == FollowType::Gyoretu) who.Agent_Target = count > 1 ? leader->Followers[count - 2]->object() : who.DefendCharacter.get();
    else if (leader->m_CharacterStatus && leader->m_CharacterStatus->GetDefenderCharaNum() >= 2) {
        if (auto place = placeBeside(*leader)) who.Agent_Target = place;
    }
}

bool beginDefend(CharacterAI& who, bool standUp, bool register_) {
    taken(who);
    if (!who.DefendCharacter || who.PassDefendToMount(who.DefendCharacter)) return false;
    constexpr float pace = 3;
    stopMotions(who, standUp);
    if (who.m_Agent && who.m_Agent->Speed < 1) who.m_Agent->Speed = pace;
    who.isActionMode = ActionMode::None;
    if (auto status = who.DefendCharacter->get<CharacterStatus>()) status->AddDefenderChara(who.object());
    takeFollowPlace(who, register_);
    if (standUp && !isFallen(who)) who.CharaView(true);
    if (standUp) {
        who.NavMeshSwitch();
        if (who.m_Agent) who.SetStopDistance(who.m_Agent->StoppingDistance);
    }
    who.Patrol = false;
    return true;
}

// ---- Fighting and fleeing ----

void beginChase(CharacterAI& who) {
    taken(who);
    getUp(who);
    stopMotions(who, true);
    who.NavMeshSwitch();
    if (who.m_IsRendered) who.m_IsRendered->HurryAnew();
    who.isActionMode = ActionMode::None;
    who.SetStopDistance(1);
    who.Patrol = false;
}

void joinEnemies(CharacterAI& who) {
    who.object()->setTag("Enemy");
    who.object()->setLayer("Enemy");
    if (auto school = StudentManager::Instance; school && school->EnemyParent) who.object()->setParent(school->EnemyParent);
    auto settings = SettingManager::Instance;
    auto town = TownMessages::here();
    if (!settings || !settings->EnemyOFF || !town) return;
    bool chinese = Localize::CurrentLanguageKey == LanguageKey::ChineseS;
    std::string name = who.m_CharacterStatus ? StatusManager::GetName(who.m_CharacterStatus) : who.name();
    auto text = chinese ? " 已被隐藏，因为它是敌人。如果要显示，请返回敌人ON设置。" : "has been hidden because of an enemy.";
    town->AddSystemMessage(name + Localize::FindMessage(text), 5);
}

bool beginAttack(CharacterAI& who) {
    if (who.BecomeEnemyWhenAttacker) joinEnemies(who);
    taken(who);
    if (!who.m_Attacker[0]) return false;
    who.Agent_Target = who.m_Attacker[0];
    if (who.m_CharacterStatus) who.m_CharacterStatus->SetShapeAnger();
    getUp(who);
    stopMotions(who, true);
    who.BattleCountAdd();
    if (!isFallen(who)) who.CharaView(true);
    who.CheckMoodParticle();
    who.SetStopDistance(1);
    who.isActionMode = ActionMode::None;
    who.Patrol = false;
    if (who.m_Agent) {
        who.m_Agent->resetPath();              // it stands and fights instead of walking on
        who.m_Agent->setNextPosition(who.object()->position());
        who.m_Agent->setVelocity({});
    }
    if (!isFallen(who)) enable(who.m_CharacterIK, true);
    if (auto weapon = who.m_CharacterStatus ? who.m_CharacterStatus->m_MeleeWeapon : nullptr) weapon->object()->setActive(true);
    who.WaitMode = who.AttackWaitMode = false;
    return true;
}

bool beginRunaway(CharacterAI& who) {
    taken(who);
    if (knockedOut(who)) {
        who.setEnabled(false);
        return false;
    }
    if (who.DefendHuman) {
        auto leader = who.DefendCharacter ? who.DefendCharacter->get<CharacterStatus>() : nullptr;
        if (leader) leader->RemoveDefenderChara(who.object());
        who.DefendCharacter = nullptr;
        who.DefendHuman = who.DefendReturned = false;
        if (who.PurposeModeOriginal != PurposeMode::None) who.isPurposeMode = who.PurposeModeOriginal;
    }
    who.CheckMoodParticle();
    stopMotions(who, true);
    who.nextMoveMode = MoveMode::None;
    who.NavReturned = false;
    who.nextActionMode = ActionMode::None;
    who.Patrol = who.SitFlag = false;
    return false;                              // it may go on ducking
}

// ---- Paths ----

void beginPathMotion(CharacterAI& who) {
    if (who.m_SplineMove) {
        who.m_SplineMove->setTravelled(0);
        who.m_SplineMove->Playing = true;
    }
    who.nextMoveMode = MoveMode::None;
    who.NavReturned = false;
    if (who.m_Agent) who.m_Agent->resetPath();
    who.Agent_Target = nullptr;
}

void beginReturn(CharacterAI& who) {
    who.AttackerReset(true);
    who.nextMoveMode = MoveMode::PathMotion;
    if (who.DefendHuman && who.DefendCharacter) who.Agent_Target = who.DefendCharacter;
    if (who.DefendPoint) who.Agent_Target = who.DefendPoint;
    enable(who.m_Agent, true);
    if (who.m_Agent && who.Agent_Target) who.m_Agent->setDestination(who.Agent_Target->position());
    who.Patrol = false;
}

void beginGoto(CharacterAI& who) {
    who.StopAllAnime(true);
    who.SetStopDistance(0.3f);
    if (who.m_Rigidbody && who.m_Rigidbody->freeze() & Body::PositionY) who.later("FreezeYRelease", 0.1f);   // there may be stairs
}

void beginAction(CharacterAI& who) {
    if (who.nextActionMode == ActionMode::None) return;
    who.isActionMode = std::exchange(who.nextActionMode, ActionMode::None);
    who.Patrol = false;
}
}

void CharacterAI::ChangeMoveMode(MoveMode mode, bool standUp, bool takeFollowSlot) {
    stage_++;
    if (loopWait == -1) loopWait = 0;
    if (mode == MoveMode::Defend) isDefendCharaEat = isDefendCharaDrive = isDefendCharaSit = isDefendCharaSleep = isDefendCharaOrder = false;
    isMoveMode = mode;
    RunawayStarted = false;
    DirectMoveCnt = 0;
    if (mode != MoveMode::Action) BodySolid(true);     // whoever arrives at a chair slips on to it
    SitDisableColFlag = false;

    bool sits = SitFlag;
    switch (mode) {
        case MoveMode::Idle: beginIdle(*this, standUp); break;
        case MoveMode::Defend:
            if (!beginDefend(*this, standUp, takeFollowSlot)) return;
            break;
        case MoveMode::Chase: beginChase(*this); break;
        case MoveMode::Attack:
            if (!beginAttack(*this)) return;
            break;
        case MoveMode::PathMotion: beginPathMotion(*this); break;
        case MoveMode::Return: beginReturn(*this); break;
        case MoveMode::Runaway: beginRunaway(*this); return;
        case MoveMode::Action: beginAction(*this); break;
        case MoveMode::Goto: beginGoto(*this); break;
        default: break;
    }
    isDucking = false;
    SitFlag = mode == MoveMode::Action && sits;
}

bool CharacterAI::CheckComplite() {
    if (isMoveMode == MoveMode::Runaway) return false;
    stage_++;
    bool moves = nextMoveMode != MoveMode::None, done = false;
    if (moves) ChangeMoveMode(nextMoveMode, true, true);
    if (nextActionMode != ActionMode::None) {
        isMoveMode = MoveMode::Action;
        isActionMode = nextActionMode;
    } else if (!moves && (!Patrol || PatrolEnd)) {
        done = true;
        isMoveMode = MoveMode::None;
        if (m_CharacterAI_Time) {
            m_CharacterAI_Time->SetComplete();
            m_CharacterAI_Time->Next(false, false);
        }
    }
    if (!done) {
        nextMoveMode = MoveMode::None;
        nextActionMode = ActionMode::None;
    }
    ComeNearTalkRestore();
    ChatCnt = 0;
    ActionWaitTime = 0;
    return done;
}

/// What ends some time later ends only what began it: whoever was hit meanwhile goes on fighting.
void CharacterAI::CompleteAfter(float seconds) { later("CompleteIfStill", seconds, stage_); }

void CharacterAI::CompleteIfStill(int stage) {
    if (stage == stage_) CheckComplite();
}

bool Fighter::isAttacker() const {
    return isMoveMode == MoveMode::Chase || isMoveMode == MoveMode::Attack || (isMoveMode == MoveMode::Goto && MoveModeOriginal == MoveMode::Attack);
}

void Wayfarer::StopMove(bool) {
    if (m_RigidbodyCC) m_RigidbodyCC->SetPhysicMaterialMaxFriction();
    if (m_Rigidbody) {
        m_Rigidbody->setVelocity({});
        m_Rigidbody->setAngularVelocity({});
        m_Rigidbody->resetInertia();
    }
    if (m_AnimatorMonitor) {
        m_AnimatorMonitor->SetHorizontalInputValue(0, 0);
        m_AnimatorMonitor->SetForwardInputValue(0, 0);
        m_AnimatorMonitor->SetYawValue(0);
    }
    if (m_RigidbodyCC) m_RigidbodyCC->StopMovement();
    if (m_Fall && m_Fall->IsActive()) m_Fall->StopAbility();
}
