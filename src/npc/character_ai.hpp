#pragma once
#include "npc/classroom_place.hpp"
#include "npc/moody.hpp"
#include "npc/special_ai.hpp"
#include "npc/target_kind.hpp"

class CharacterAI_Time;
enum class ConversationKind;

/// How a character behaves: what its day asks for and what it does next. Its ways, seats, fights, companions, clothes, things
/// and moods are sides with headers of their own, each on top of the one before. The source files are character_ai_*.cpp.
/// The player's bodies carry it too, mostly asleep.
class CharacterAI : public Moody {
public:
    static inline int LoopPeriod = 150;                ///< period and multiplier of reduced stepping
    static inline int ZatudanWait = 0;                 ///< attempts left until somebody may start small talk again
    static inline int AngryLikeFunny = -300;           ///< who likes the attacker less than this is angry

    // ---- Role, movement, action: now, next, originally ----
    void ChangeMoveMode(MoveMode mode, bool standUp, bool takeFollowSlot);
    bool CheckComplite();                              ///< true when the timetable's entry is done
    void ActionCheck(ActionMode action, bool resetToNone);
    void ActionLoopCheck();
    void PCTrophyCheck();
    void ComeNearTalkRestore();
    void BackUpAI();
    void RestoreAI();
    void ResetAI(bool standUp);

    // ---- The timetable's entry ----
    Ref<CharacterAI_Time> m_CharacterAI_Time;
    std::string    AItitle;
    ClassroomPlace NowPlace = ClassroomPlace::None;
    SpecialAI      LoadAItype_OnStart = SpecialAI::None;
    bool SkipStart = true, MobAItimeLoad = false, CompliteNext = true;
    int  ChatCnt = 0;
    List<std::string> chatstr;
    float chatDistance = 4;
    std::vector<Ref<Object>> EntryObjects;             ///< blackboard writings, things that actions show and hide
    int  ItagakiIndex = 0;

    // ---- Who comes near ----
    void SmallRangeEnter(Ref<Collider> other);
    void SmallRangeExit(Ref<Collider> other);
    void MiddleRangeEnter(Ref<Collider> other);
    void MiddleRangeExit(Ref<Collider> other);
    void BigRangeExit(Ref<Collider> other);
    static TargetKind TargetKindFromTag(const std::string& tag);
    void ZatudanStart();
    Ref<Object> SearchFriendMob(Vec3 centre, float radius, const std::string& layer, bool classmates, ConversationKind kind);

    // ---- Unseen people step rarely ----
    int  loopWait = 0;                                 ///< steps to skip; -1 until its movement changes
    int  LoopCntMax = 0, LoopCountdown = 150;
    bool CorpseFrozen = false;

    void LoopControlON();
    void CharaView(bool on);                           ///< its full simulation
    void VisibleMesh(bool on);

    // ---- Its body, its sleep and its dances ----
    bool  BiggerAIFlag = false, WakeupON = false;
    float WakeupTime = 0;
    Vec3  WakeupPos;
    int   WakeupDay = 0;

    void StartMethod();
    void DeepCopy(Ref<CharacterAI> other);
    void StopAllAnime(bool sitAndSleepToo);
    void AnimeReset();
    void SetDanceTriggerID(int id);
    void DanceEnd_AIActive();
    void DanceRotateRestartInvoke();
    void ItagakiInvoke();

    void onWake() override;
    void onStart() override;
    void onEnable() override;
    void onDisable() override;
    void onPhysicsStep() override;                     ///< all that it does begins here
    void onTriggerEnter(const Contact& contact) override;
    void onTriggerLeave(const Contact& contact) override;

private:
    // What the physics step does, by movement
    void UpdateItagaki();

    // What runs later, by name
    void CompleteAfter(float seconds);                 ///< CheckComplite, unless its movement or action has changed by then
    void CompleteIfStill(int stage);
    void ViewOffIfStopped();
    void ViewOffUnseen();
    void FreezeYRelease();
    void DanceRotateRestart();
    void AnimatorRestart();

    int      stage_ = 0;                               // counts the movements and actions it has begun

    // Each side's own helpers, in its source files
    friend struct StepSide;
    friend struct PatrolSide;
    friend struct ActionSide;
    friend struct CompanionSide;
    friend struct FightSide;
    friend struct CharacterAIRegistration;
};
