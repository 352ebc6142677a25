/*
 * Declares the two kinds of item that fight: those that strike and those that shoot. Both override
 * TryUse and EndUse of Item, so whoever holds one can use it without knowing its kind. A striking
 * weapon has its hits come in as contacts, on itself or on hitbox components that refer back to
 * it, while a shooting one names the type of item it uses up.
 */
#pragma once
#include "platform/sound.hpp"
#include "player/item.hpp"

class CharacterStatus;
class Collider;

/// Strikes: fists, swords, brooms.
class MeleeWeapon : public Item {
public:
    std::vector<ClipRef> m_AttackSound;
    bool  m_InUse = false, m_Recoil = false, FinalAttackStrongImpact = false, AllowKick = true;
    // ResetImpact copies OriginalImpact over m_ImpactForce, so a change to m_ImpactForce alone
    // lasts only until the next reset. Both start at 5; a weapon with another lasting force needs
    // both set.
    float m_DamageAmount = 10, m_ImpactForce = 5, OriginalImpact = 5, m_AttackRate = 0.5f;
    std::vector<Ref<Object>> m_AttackHitboxes;
    Ref<Collider>            m_Collider;
    Ref<Object>              m_DefaultDust, m_DefaultDecal;
    Ref<CharacterStatus>     m_CharacterStatus;

    bool TryUse() override;
    void EndUse() override;
    // Answers straight from the public flag, so whoever writes m_InUse changes the answer at once.
    bool InUse() const override { return m_InUse; }
    void ForceAttack();
    void ResetImpact() { m_ImpactForce = OriginalImpact; }
    void SetFireSound(ClipRef clip);
    void HitboxCollision(const Contact& collision);

    void onWake() override;
    void onCollisionEnter(const Contact& collision) override;
};

/// Part of a weapon, or a foot, that hits.
class MeleeWeaponHitbox : public Component {
public:
    // The hitbox is a component of its own and can hit apart from the weapon's object, so it needs
    // this to know whose blow it is.
    Ref<MeleeWeapon> m_Weapon;

    void onCollisionEnter(const Contact& collision) override;
    void onTriggerEnter(const Contact& collision) override;
};

/// Shoots.
class ShootableWeapon : public Item {
public:
    std::vector<ClipRef> m_FireSound;
    Ref<Object>       m_Projectile, m_FirePoint;
    // WeaponMonitor::ShowCount asks the inventory how many of this type it holds. The number thus
    // belongs to the ammunition and not to the weapon: two guns naming the same type show the same
    // count.
    Ref<HeldItemType> m_ConsumableItemType;            ///< its ammunition
    float m_FireRate = 2, m_FireRange = 100, m_Spread = 0.5f, m_HitscanDamageAmount = 10, m_HitscanImpactForce = 5;
    int   m_FireCount = 1, m_ClipSize = 30;

    bool TryUse() override;
    void EndUse() override;
    void SetFireSound(ClipRef clip);

private:
    double lastShot_ = -1;
};
