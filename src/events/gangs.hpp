#pragma once
#include "events/event_guest.hpp"
#include "events/gang_dungeon.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <array>

/// The office's parts, from the yard to the boss's room.
enum class YakuzaArea { Out, Genkan, Hiroma, Jimusyo, Rouya, Kumityo };

/// The gang's office. Its rooms fill as the player walks in; once a week all begins anew.
class YakuzaEventManager : public Component {
public:
    static inline Ref<YakuzaEventManager> Instance;

    std::vector<Ref<Object>> SpawnPointHiroma, SpawnPointJimusyo, SpawnPointKumityouShitsu, PatrolPoints;
    std::vector<EventGuest>  YakuzaObj_Rouya;          ///< those who sit in the cell
    std::vector<Ref<Object>> YakuzaWeapons;            ///< lie about in the office, named after their kind
    Ref<Object>              BossPlace, KumityouObj;
    bool EnterKumityoShitsu = false, OfficeSpawned = false;            ///< the boss has come out; the office is full
    std::vector<Ref<Object>> DestroyObj;               ///< all members that the rooms have brought

    void Reset();
    void DestroyMob();
    void DestroyAI();                                  ///< members stand still, and in nobody's way
    void WeaponYakuzaRespawn();
    void Yakuza_SetActive(YakuzaArea area);
    void YakuzaRouya_SetActive(bool on);
    void YakuzaAIChangeToAttackerStart();
    /// Whoever and whatever is far away is hidden while the player is in that house.
    void Thin(const std::vector<Ref<Object>>& things, Bounds house);
    void ShowAgain();
    void LeaveYard();
    void BossBeaten();

    void onWake() override { Instance = this; }
    void onStart() override;
    void onTriggerEnter(const Contact& guest) override;                ///< the yard

private:
    Routine     MakeMob(YakuzaArea place);
    Routine     TurnMembersOnPlayer();
    Routine     WeaponRespawnRoutine();
    Routine     waitUntilOutside(Bounds house);
    Ref<Object> addMember(Vec3 at, Quat turn, bool attacks);
    void        bringBoss();
    void        sendGuards();

    std::vector<Ref<Object>> inCell_, hidden_;
    std::array<RoutineHandle, 6> filling_;             // by area
    RoutineHandle                turning_, arming_, inside_;
};

enum class AreaTriggerType { Enter, Exit };

/// Where a part of the office begins or ends.
class YakuzaEventAreaTrigger : public Component {
public:
    AreaTriggerType          triggerType = AreaTriggerType::Enter;
    YakuzaArea               Area = YakuzaArea::Out;
    std::vector<Ref<Object>> UnVisibleObjs;            ///< out of sight from inside

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// The kick-boxing match.
class KickBoxingManager : public Component {
public:
    static inline Ref<KickBoxingManager> Instance;

    std::vector<EventGuest>    Fighters;
    std::array<Ref<Object>, 2> Members;
    bool Cleared = false, Engaged = false;

    void Invite();
    void WarmUp();
    void EventStart();
    void CheckGameClear();
    void ShakeHands();

    void onWake() override;
    void onStart() override;                           ///< they warm up
    void onStep() override;                            ///< from the match until the player has gone
};

/// The ring: whoever steps in is invited, and the match begins once one of the two is struck.
class Event_KickBoxingStart : public Component {
public:
    void BattleStart();

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};
