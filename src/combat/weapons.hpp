#pragma once
#include "combat/item.hpp"
#include "platform/sound.hpp"

class Collider;
class RigidbodyCharacterController;

/// Strikes: fists, swords, brooms.
class MeleeWeapon : public Item {
public:
    std::vector<ClipRef> m_AttackSound;
    bool  m_InUse = false, FinalAttackStrongImpact = false;
    float m_DamageAmount = 10, m_ImpactForce = 5, OriginalImpact = 0, m_AttackDuration = 0.5f, m_Reach = 1.1f;
    float m_LastDuration = 1.4f;                       ///< of the last way of using it
    std::vector<float> m_LastLands{0.2f, 0.4f, 0.87f}; ///< when its blows land, the strongest at the end
    std::vector<Ref<Object>> m_AttackHitboxes;         ///< parts that hit whatever they touch while it is swung
    Ref<Object>              m_DefaultDust;            ///< where it lands
    Ref<Object>              m_Pillow;                 ///< bare hands take one up while they strike

    bool TryUse() override;
    void EndUse() override;
    bool InUse() const override { return m_InUse; }
    void ForceAttack();
    void ResetImpact() { m_ImpactForce = OriginalImpact; }
    void SetFireSound(ClipRef clip);
    void HitboxCollision(const Contact& collision);
    void Strike();                                     ///< hits whoever is in reach, each once
    void PutPillowAway();

    void onWake() override;
    void onCollisionEnter(const Contact& collision) override { HitboxCollision(collision); }

private:
    void FaceNearest();
    void StepTowards(RigidbodyCharacterController& motor, Vec3 way) const;
    void Hit(Object& what, Vec3 at);
    void ForgetBlows();
    bool Spares(const Object& who) const;
    void SwitchHitboxes(bool on);
    void TakePillow();
    struct Blow { Ref<Object> to; double at; };
    std::vector<Blow>        hit_;                     // by this stroke
    float                    whirls_ = 0;              // a pirouette that hits all around, and how much harder
    Ref<Object>              meant_, pillow_;          // whom the player faced with it; what it holds meanwhile
};

/// Part of a weapon, or a foot, that hits.
class MeleeWeaponHitbox : public Component {
public:
    Ref<MeleeWeapon> m_Weapon;

    void onCollisionEnter(const Contact& collision) override;
    void onTriggerEnter(const Contact& collision) override;
};

/// Shoots.
class ShootableWeapon : public Item {
public:
    std::vector<ClipRef> m_FireSound;
    Ref<Object>       m_Projectile, m_FirePoint;       ///< without a projectile it hits at once
    Ref<HeldItemType> m_ConsumableItemType;            ///< its ammunition
    float m_FireRate = 2, m_FireRange = 100, m_Spread = 0;         ///< of all that leave with the first one, in degrees
    float m_HitscanDamageAmount = 10, m_HitscanImpactForce = 5;
    int   m_FireCount = 1;

    bool TryUse() override;
    bool InUse() const override;
    bool Counts() const;                               ///< what it shoots; else it never runs out
    bool IsEmpty() const;
    void EndShot();
    void SetFireSound(ClipRef clip);

    void onWake() override;

private:
    void   TakeAmmunition();
    Vec3   Muzzle() const;
    Vec3   Towards(Vec3 from) const;
    double lastShot_ = -1e9;
};
