#pragma once
#include "npc/action_mode.hpp"
#include "npc/carried_by.hpp"
#include "npc/move_mode.hpp"
#include "npc/purpose_mode.hpp"
#include "people/abilities/motion.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"

#include <string>

class AIAgent;
class AnimatorMonitor;
class BoneScriptAnimation;
class CharacterAI;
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
class RagdollGenerater;
class RigidbodyCharacterController;
class Sit;
class Sleep;
enum class AbilityStartType;
enum class AbilityStopType;

/// What all sides of a character's behaviour share: what it is about, how often it steps, and the parts of its body.
/// Each side stands on the one before: Conduct, Wayfarer, Sitter, Fighter, Companion, Wearer, Bearer,
/// Moody, CharacterAI.
class Conduct : public Component {
public:
    // ---- Role, movement, action: now, next, originally ----
    PurposeMode isPurposeMode = PurposeMode::Student, PurposeModeOriginal = PurposeMode::None, nextPurposeMode = PurposeMode::None;
    MoveMode    isMoveMode = MoveMode::None, nextMoveMode = MoveMode::None, MoveModeOriginal = MoveMode::None;
    ActionMode  isActionMode = ActionMode::None, nextActionMode = ActionMode::None;
    ActionMode  LoopActionMode = ActionMode::None, ActionModeBackup = ActionMode::Stand;
    std::string PlayAnimeStateName;
    Playing     Plays;                                 ///< what its day, a fright or a dance floor has it play
    bool        MakesWay = false;                      ///< it has stood up from that because somebody is right beside it
    float       LooksRound = 0;                        ///< when it sees to that next
    float       ActionWaitTime = 0;
    int         DanceTriggerID = 0;                    ///< the dance floor it dances for
    int         ComeNearTalkBackup = -1;               ///< -1 none, 0 off, 1 on

    // ---- Unseen people step rarely ----
    bool LoopControl = false;
    int  LoopCnt = 0, LoopControlBai = 150;            ///< its step, and how many it makes at once

    // ---- Its body ----
    Ref<Object> Mesh, Root;
    Bone HeadBone = Bone::Head, ChestBone = Bone::Chest;
    bool UseGravity = true, UnderCheckRaycastON = false, ColliderOFF_Freeze = false;
    CarriedBy carriedBy = CarriedBy::Motor;            ///< set by settleCarrier alone
    bool isRiding = false, isCarDrive = false, VisibleAlways = false, isSleepDiss = false, Disabled = false;
    bool isPlayerChara = false;                        ///< one of those that the player steers

    // ---- The body's other parts, found when it wakes ----
    Ref<NavAgent>           m_Agent;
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

    Ref<Component> AddAbility(Ref<RigidbodyCharacterController> motor, const std::string& abilityType, const std::string& inputName,
                              AbilityStartType start, AbilityStopType stop);

protected:
    CharacterAI&       mind();                         ///< all of it, for the few steps that a later side takes
    const CharacterAI& mind() const;
};
