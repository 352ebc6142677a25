#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

// Hard and heavy things.

/// Knocks over whom it bumps into, and pushes what is loose: giants, and whatever swings wildly.
class ImpulseCollider : public Component {
public:
    bool        isWeapon = false, HitEffect = true, AttackerNull = false, TagCheck = false;
    Ref<Object> Originalobj;                           ///< who is blamed
    float       RagdollTime = 5;
    int         DamageNum = 20;
    std::string SoundName = "hit1";
    List<std::string> IgnoreTag;

    void onWake() override;
    void onCollisionEnter(const Contact& hit) override;
};

/// A zone that throws people over: the water jet of a fire engine.
class ImpulseTrigger : public Component {
public:
    bool        AttackEnemy = false, AttackPlayer = true, DontAttackMe = false;
    bool        AttackerAutoSet = false;               ///< it is somebody's own
    bool        DisableTriggerAfterStart = false;      ///< it works only for a moment each time it comes on
    Ref<Object> Attacker;                              ///< who is blamed, if anybody; on a vehicle its driver
    Vec3        power{300, 300, 300};
    float       radius = 20, DamageAmount = 0.01f;
    std::string SoundName = "hit1";

    void DisableTrigger();

    void onStart() override;
    void onEnable() override;
    void onTriggerEnter(const Contact& victim) override;
};

/// A building that falls apart when something fast or a giant hits it. It stands again the next time one comes to town, or when
/// somebody sets it up.
class HouseBreak : public Component {
public:
    std::string ObjRigidbodyResPath;                   ///< its pieces, loose
    float       m_Velocity = 20;                       ///< squared metres a second that it stands
    float       m_ClearTime = 60;                      ///< seconds for which the pieces lie about
    float       PiecesSize = 1;
    Ref<Object> DissObj, BreakSpawnTrm;                ///< goes with it; where the pieces lie, if not where it stood
    bool        EnemyON = true, BotangumiShow = false; ///< somebody comes to see who it was; so does the whole gang
    std::vector<Ref<Object>> EnemyPoint;               ///< where they come from
    std::vector<int>         isSniper;                 ///< and for each: 1 keeps away and shoots
    std::vector<int>         CharaNum;                 ///< a worker, a member of the gang or its boss

    void SpawnEnemies();
    void ShowBotangumi();

    void onEnable() override { broken_ = false; }
    void onCollisionEnter(const Contact& hit) override;

private:
    bool broken_ = false;
};
