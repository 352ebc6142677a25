#pragma once
#include "combat/destructable.hpp"
#include "combat/health.hpp"
#include "town/bgm_track.hpp"

#include <map>
#include <vector>

class CharacterStatus;
struct Contact;

// Things that hurt, and things that change when they are hurt.

/// Hurts whoever comes into it.
class AttackTrigger : public Component {
public:
    float       DamageAmount = 1;
    Vec3        mForce{0, 1, 0};
    bool        DamageAttacker = false;                ///< its owner too
    bool        AutoGetAttacker = true, AttackEffect = true;
    Ref<Object> EffectTrm, Attacker;                   ///< where it sparks; who is blamed

    void onStart() override;
    void onTriggerEnter(const Contact& victim) override;
};

/// Flames and the like: they hurt whoever is among their grains, which its trigger tells.
class ParticleDamage : public Component {
public:
    float DamageNum = 10;

    void onTriggerStay(const Contact& victim) override;

private:
    std::map<uint32_t, double> hurt_;                  // when, by object
};

/// The foot that kicks.
class KickAttackHitCollider : public Component {
public:
    Ref<CharacterStatus> m_CharacterStatus;

    void onWake() override;
    void onTriggerEnter(const Contact& hit) override { onCollisionEnter(hit); }
    void onCollisionEnter(const Contact& hit) override;
};

/// Goes off when somebody steps on it.
class BombEnterTrigger : public DestructableS {
public:
    bool        ON = true, DisableOnHit = true;
    bool        AttackPlayer = true;                   ///< the player sets it off too
    Ref<Object> Originator;                            ///< who is blamed, if anybody

    void AttackSwitch(bool on, bool colliders);
    void SetOriginator(Ref<Object> who) { Originator = who; }

    void onTriggerEnter(const Contact& foot) override { GoOff(foot); }
    void onCollisionEnter(const Contact& foot) override { GoOff(foot); }

private:
    void GoOff(const Contact& foot);
};

enum class ObjHealthType { Switch, None };

/// A thing that breaks or falls, or that one switches on by striking it.
class ObjHealth : public Health {
public:
    ObjHealthType objType = ObjHealthType::None;
    bool          HealthON = false;                    ///< it can be hurt at all
    bool          ObjGravityOnDeath = false;           ///< it falls once it has had enough

    using Health::Damage;
    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) override;
};

/// Armour to pick up.
class ShieldUpTrigger : public Component {
public:
    int amount = 100, SetMax = 101;

    void onTriggerEnter(const Contact& guest) override;
};

/// Knows who stands close to the player, in the order in which they came; enemies push friends out.
class EnemyHitTrigger : public Component {
public:
    std::vector<Ref<Object>> Enemy;
    bool FriendTarget = false;                         ///< there is a friend among them

    bool HasEnemy() const;                             ///< not only passers-by
    void DeleteHitEnemy(int index);
    void DeleteAll();

    void onTriggerEnter(const Contact& near) override;
    void onTriggerLeave(const Contact& near) override;
};

/// Looks harmless, and becomes an enemy when the player touches it.
class EnemyReplaceTrigger : public Component {
public:
    Ref<Object> ReplaceEnemy;
    bool        ON = false;                            ///< armed, for one time

    void Reset();

    void onTriggerEnter(const Contact& guest) override;
};

/// Other music from the first blow on.
class ChangeBgmOnDamage : public Component {
public:
    BGMTrack BgmID = BGMTrack::None;

    void ChangeMusic();

    void onWake() override;
};
