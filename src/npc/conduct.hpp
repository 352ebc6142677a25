#pragma once
#include "npc/action_mode.hpp"
#include "npc/move_mode.hpp"
#include "npc/patrol_mode.hpp"
#include "npc/purpose_mode.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"

#include <string>
#include <vector>

class AIAgent;
class AnimatorMonitor;
class BoneScriptAnimation;
class CharacterIK;
class CharacterStatus;
class ChatEvent;
class Fall;
class FullBodyIK;
class GenericAnime;
class Health;
class Inventory;
class IsRendered;
class LookAtIK;
class NavMeshAgentBridge;
class RagdollGenerater;
class RigidbodyCharacterController;
class Sit;
class Sleep;

/// What all sides of a character's behaviour share: what it is about, where to, and the parts of its body.
class Conduct : public Component {
public:
    // ---- Role, movement, action: now, next, originally ----
    PurposeMode isPurposeMode = PurposeMode::Student, PurposeModeOriginal = PurposeMode::None, nextPurposeMode = PurposeMode::None;
    MoveMode    isMoveMode = MoveMode::None, nextMoveMode = MoveMode::None, MoveModeOriginal = MoveMode::None;
    ActionMode  isActionMode = ActionMode::None, nextActionMode = ActionMode::None;
    ActionMode  LoopActionMode = ActionMode::None, ActionModeBackup = ActionMode::Stand;
    std::string PlayAnimeStateName;
    float       ActionWaitTime = 0;
    bool        SitFlagBackup = false;
    int         DanceTriggerID = 0;                    ///< the dance floor it dances for
    int         ComeNearTalkBackup = -1;               ///< -1 none, 0 off, 1 on

    // ---- Ways and patrols ----
    Ref<Object> Agent_Target, nextTarget;
    float stopDistance = 1.2f;                         ///< squared
    float Speed = 0.5f, SpeedBackup = 0.5f, SpeedMax = 0.5f;
    int   idSpeed = 0;                                 ///< its place in class, 0 to 15: no two neighbours walk alike
    bool  Patrol = false, PatrolLoop = true, PatrolEnd = false;
    PatrolMode isPatrolMode = PatrolMode::NavMesh;
    List<Ref<Object>> PatrolPoint;
    int   isPatroled = -1;                             ///< the point it walks to, -1 before the patrol
    float PatrolWait = 0;
    bool  NavMeshFlag = false, NavReturned = false, Nav_DrawPath = false;
    float TargetSqrDistance = 0;
    Vec3  LastDestination, MoveInput, StuckCheckPos, NowPos;
    std::vector<Vec2> m_ArriveRampDownCurve{{0, 1}, {1, 0.25f}};       ///< share of the way still to slow down in, share of the pace
    int   DirectMoveCnt = 0;
    float ChaseCheckTimer = 0, StuckCheckTimer = 0;
    bool  WalkStop = false, WaitMode = false;
    float StopTalkWait = 0;                            ///< seconds for which it stands still
    bool  UseGravity = true, UnderCheckRaycastON = false, ColliderOFF_Freeze = false, SitDisableColFlag = false;
    bool  isRiding = false, isCarDrive = false, VisibleAlways = false, isSleepDiss = false, Disabled = false;

    // ---- The body's other parts, found when it wakes ----
    Ref<NavAgent>           m_Agent;
    Ref<NavMeshAgentBridge> m_naveMeshAgentBridge;
    Ref<Animator>           m_Animator;
    Ref<RigidbodyCharacterController> m_RigidbodyCC;
    Ref<Body>               m_Rigidbody;
    Ref<CapsuleCollider>    m_CapsuleCollider;
    Ref<LookAtIK>           m_LookAtIK;
    Ref<BoneScriptAnimation> m_BoneScriptAnimation;
    Ref<Health>             m_Health;
    Ref<CharacterStatus>    m_CharacterStatus;
    Ref<ChatEvent>          m_chatEvent;
    Ref<IsRendered>         m_IsRendered;
    Ref<RagdollGenerater>   m_RagdollGenerater;
    Ref<Sit>                m_Sit;
    Ref<Sleep>              m_Sleep;
    Ref<GenericAnime>       m_GenericAnime;
    Ref<Fall>               m_Fall;
    Ref<Inventory>          m_Inventory;
    Ref<CharacterIK>        m_CharacterIK;
    Ref<AIAgent>            m_AIAgent;
    Ref<AnimatorMonitor>    m_AnimatorMonitor;
    Ref<PathMover>          m_SplineMove;
    Ref<FullBodyIK>         m_IKBridge;
};
