#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

/// Hit points and shield of whatever can be hurt or broken.
class Health : public Component {
public:
    struct DamageMultiplier { Ref<Object> m_Object; float m_Multiplier = 1; };

    bool  m_Invincible = false;                        ///< no hit counts
    bool  m_Muteki = false;                            ///< hits land but do no harm
    float m_MaxHealth = 100, m_MaxShield = 0, m_CurrentHealth = 100, m_CurrentShield = 0;
    std::vector<DamageMultiplier> m_DamageMultipliers;
    std::vector<Ref<Object>>      m_SpawnedObjectsOnDeath, m_DestroyedObjectsOnDeath;
    bool  m_DeactivateOnDeath = false, m_DestroyOnDeath = false;
    float m_DeactivateOnDeathDelay = 0;
    int   m_DeathLayer = 0;                            ///< 0 keeps the body's own
    float m_TimeInvincibleAfterSpawn = 0;
    bool  SmallAnimeOnDestroy = false;                 ///< it shrinks away instead of vanishing
    Ref<Object> SpawnedObjTrm;                         ///< where its death drops appear, and how large
    bool  BigFlag = false;                             ///< a giant takes a twentieth
    bool  ChangeDropMoney = false;                     ///< it drops the money that it carries

    void Damage(float amount, Vec3 position, Vec3 force);
    void Damage(float amount, Vec3 position, Vec3 force, float radius);
    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker);
    void Damage(float amount, Vec3 position, Vec3 force, Ref<Object> attacker, Ref<Object> hitObject);
    virtual void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject);
    bool IsAlive() const { return m_CurrentHealth > 0 || m_CurrentShield > 0; }
    void InstantDeath();
    void KnockOver(Vec3 position, Vec3 force, float radius);           ///< limp on to the floor for three seconds; whom something holds, stays
    virtual void Heal(float amount);                   ///< what health has no room for goes to the shield
    void SetHealthAmount(float value);
    void SetShieldAmount(float value);
    void DeepCopy(Ref<Health> other);
    virtual void Die(Vec3 position, Vec3 force, Ref<Object> attacker);
    void SmallAnimeInvoke();

    void OnRespawn();
    void Deactivate();

    void onWake() override;

private:
    void Push(Vec3 position, Vec3 force, float radius);
    double spawnedAt_ = 0;
    int    layerBefore_ = -1;
};
