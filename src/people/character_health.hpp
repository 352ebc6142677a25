#pragma once
#include "combat/health.hpp"
#include "platform/sound.hpp"

class CharacterStatus;

/// A person's health: who may hurt whom, and what they say to it.
class CharacterHealth : public Health {
public:
    static inline bool hasFriendlyFireMesView = false; ///< the player knows why nobody is hurt

    bool  m_UseFallDamage = false;
    float m_MinFallDamageHeight = 3, m_DeathHeight = 20, m_MinFallDamage = 1, m_MaxFallDamage = 30;
    std::vector<Vec2>    m_DamageCurve{{0, 0}, {1, 1}};                ///< share of the height, share of the damage
    std::vector<ClipRef> m_DamageSound;

    using Health::Damage;
    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) override;
    void Heal(float amount) override;
    void HealWithSound(float amount);
    void SoundPlay();
    void SetMaxHealth(float value);
    void AddMaxHealth(float value);
    void SetMaxShield(float value);
    void AddMaxShield(float value);
    void SetBig(bool flag) { BigFlag = flag; }
    void SetDamageSound(std::vector<ClipRef> clips) { m_DamageSound = std::move(clips); }
    const std::vector<ClipRef>& GetDamageSound() const { return m_DamageSound; }
    void OnCharacterLand(float height);
    void GetWell();                                    ///< by and by, once the blows have ended

    void onEnable() override;
    void onDisable() override;

private:
    bool  SparedBy(const Object& attacker, float amount);
    void  ExplainFriendlyFire(const Object& attacker);
    float AfterCharms(float amount);
    void  Keep(int CharacterStatus::*field, float value);
};
