#pragma once
#include "combat/enemy_type.hpp"
#include "npc/sitter.hpp"
#include "people/abilities/motion.hpp"

#include <array>

class BarrierScript;
class Item;

/// Whom somebody fights and with what, and when it runs.
class Fighter : public Sitter {
public:
    std::array<Ref<Object>, 4> m_Attacker;             ///< the latest first
    float AttackWait = 0.3f, AttackTime = 0, waitcnt = 0, MeleeDistance = 2, GoutouAttackLeft = 0, GoutouAttackNum = 3, LastAlertTime = 0, ChaseCheckTimer = 0;
    bool  AttackMelee2Second = true, MeleeRandomSelect = false, isSniper = false, isSnipePlayer = false, FriendlyFire = true,
          BecomeEnemyWhenAttacker = false, isLoopAttackAnime = false, AttackWaitMode = false, isDucking = false, RunawayStarted = false;
    EnemyType m_EnemyType = EnemyType::None;
    bool  HasWeapon = false, MeleeWeaponFlag = false, HasHealItem = false, HasBarrierItem = false, WeaponChecked = false,
          ShootableWeaponNow = false, BarrierWeaponNow = false, BarrierUsed = false;
    Ref<Item>          m_Barrier;
    Ref<BarrierScript> m_BarrierScript;
    Playing Laughs;                                    ///< at a small child who strikes it
    bool EventOnDamage = false, EventOnDeath = false;
    std::string m_Event, m_EventDeath;                 ///< what scenes call then: "Component.Method(argument)"

    void OnDamage(Ref<Object> attacker, bool alarm);
    void AttackStart(Ref<Object> target);
    void RunawayStart();
    void FightBackStart();
    bool CanFightBack() const;
    bool isAttacker() const;
    bool HasNews() const;                              ///< it runs from what has just happened; tomorrow nobody calls the police for that
    void AttackerAdd(Ref<Object> attacker);
    void AttackerReset(bool updateBattleList);
    void AttackerListCheck();
    void SetAttacker0(Ref<Object> attacker);
    Ref<Object> GetAttacker() const;
    void BattleCountAdd();
    void CheckWeapons();
    void UnEquip();
    void ResetAim();
    void DuckingON();
    void DuckingOFF();
    void AlertCol(float radius, const std::string& layer);
    void AlertReceive(Ref<Object> attacker, Ref<Object> sender);
    void ConfusionStartInvoke();
    void ConfusionStartInvoke(bool endFight);
    void ConfusionStartInvoke(float seconds);

protected:
    void UpdateAttack(bool onScreen);
    void UpdateChase();                                ///< strikes as soon as it can
    void UpdateRunaway();
    void AlertAround();
    void ConfusionStartInvokeFalse();
    void StarsGone();

    double   RunsSince = 0;                            ///< in the game's seconds
    uint32_t SightMask = 0;
    RayHit   SightHit;                                 ///< what stands in its line of fire
};
