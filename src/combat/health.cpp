/*
 * Keeps health and shield, takes hits and heals, and carries out death and what follows it. The
 * shorter Damage overloads end in the full one, which wears down the shield before the health,
 * pushes the body, raises the event and calls Die once both are used up. Die raises its events,
 * makes the drops, changes the layer and sets a timer for the body's removal. OnRespawn fills both
 * values again and takes back the layer and the pending Deactivate.
 */
#include "combat/health.hpp"

#include "effects/object_pool.hpp"
#include "inventory/item_pickup.hpp"
#include "people/abilities/die.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "town/town_music.hpp"

static const RegisterRecord<Health::DamageMultiplier> multiplier([](Fields<Health::DamageMultiplier>& it) {
    it.field("m_Object", &Health::DamageMultiplier::m_Object);
    it.field("m_Multiplier", &Health::DamageMultiplier::m_Multiplier);
});

static const Register<Health> type("Health", [](Fields<Health>& it) {
    it.field("m_Invincible", &Health::m_Invincible);
    it.field("m_MaxHealth", &Health::m_MaxHealth);
    it.field("m_MaxShield", &Health::m_MaxShield);
    it.field("m_DamageMultipliers", &Health::m_DamageMultipliers);
    it.field("m_SpawnedObjectsOnDeath", &Health::m_SpawnedObjectsOnDeath);
    it.field("m_DestroyedObjectsOnDeath", &Health::m_DestroyedObjectsOnDeath);
    it.field("m_DeactivateOnDeath", &Health::m_DeactivateOnDeath);
    it.field("m_DestroyOnDeath", &Health::m_DestroyOnDeath);
    it.field("m_DeactivateOnDeathDelay", &Health::m_DeactivateOnDeathDelay);
    it.field("m_DeathLayer", &Health::m_DeathLayer);
    it.field("m_TimeInvincibleAfterSpawn", &Health::m_TimeInvincibleAfterSpawn);
    it.field("SmallAnimeOnDestroy", &Health::SmallAnimeOnDestroy);
    it.field("SpawnedObjTrm", &Health::SpawnedObjTrm);
    it.field("BigFlag", &Health::BigFlag);
    it.field("ChangeDropMoney", &Health::ChangeDropMoney);
    it.field("m_Muteki", &Health::m_Muteki);
    it.handler("InstantDeath", &Health::InstantDeath);
    it.handler("SmallAnimeInvoke", &Health::SmallAnimeInvoke);
    it.handler("Deactivate", &Health::Deactivate);
    it.handler("OnRespawn", &Health::OnRespawn);
});

void Health::onWake() {
    if (SettingManager::Instance && SettingManager::Instance->MemorySave) m_DeactivateOnDeathDelay /= 2;
    m_CurrentHealth = m_MaxHealth;
    m_CurrentShield = m_MaxShield;
    // A time far in the past, so that the grace period does not hold after waking. Only OnRespawn
    // starts it.
    spawnedAt_ = -1e9;
    object()->events().listen("OnRespawn", this, "OnRespawn");
}

void Health::OnRespawn() {
    m_CurrentShield = m_MaxShield;
    SetHealthAmount(m_MaxHealth);
    spawnedAt_ = Time::now();
    // -1 means that no layer was saved. The exchange makes sure that a saved layer is put back
    // only once.
    if (layerBefore_ >= 0) object()->setLayer(std::exchange(layerBefore_, -1));
    // A respawn before the delay is over would otherwise be followed by the body being switched
    // off or destroyed.
    cancel("Deactivate");
}

// ---- Hits ----

void Health::Damage(float amount, Vec3 position, Vec3 force) { Damage(amount, position, force, 0, {}, {}); }
void Health::Damage(float amount, Vec3 position, Vec3 force, float radius) { Damage(amount, position, force, radius, {}, {}); }
void Health::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker) { Damage(amount, position, force, radius, attacker, {}); }
void Health::Damage(float amount, Vec3 position, Vec3 force, Ref<Object> attacker, Ref<Object> hitObject) {
    Damage(amount, position, force, 0, attacker, hitObject);
}

void Health::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) {
    if (m_Invincible || !IsAlive() || Time::now() - spawnedAt_ < m_TimeInvincibleAfterSpawn) return;
    auto ragdoll = object()->get<RagdollGenerater>();
    // Someone already limp takes neither damage nor a push, and no event is raised.
    if (ragdoll && ragdoll->isRagDoll) {
        if (auto animator = object()->get<Animator>()) animator->setEnabled(false);
        return;
    }
    // Radius 0 marks a direct hit, where the part that was struck matters. A blast has no such
    // part. Several entries for the same part multiply together.
    if (radius == 0)
        for (auto& one : m_DamageMultipliers)
            if (hitObject && one.m_Object == hitObject) amount *= one.m_Multiplier;
    // Unlike m_Invincible, this does not end the call: the push and the event still happen, with
    // an amount of 0.
    if (m_Muteki) amount = 0;

    // A hit of 30 on a shield of 20 and health of 100 leaves 0 and 90. Both amounts are capped by
    // what is there, so neither falls below zero.
    float shielded = std::min(amount, m_CurrentShield);
    m_CurrentShield -= shielded;
    m_CurrentHealth -= std::min(amount - shielded, m_CurrentHealth);
    Push(position, force, radius);
    // Listeners get the amount after the multipliers, not what was really lost: a hit of 30 on the
    // last 10 points still reports 30.
    object()->events().raise("OnHealthDamageDetails", {amount, attacker});
    if (m_CurrentHealth <= 0 && TownMusic::here()) TownMusic::now().BattleCntAdd(object(), false);
    if (!IsAlive()) Die(position, force, attacker);
}

/// A strong blow sits people down with a bump. Bodies that cannot sit fall over.
void Health::Push(Vec3 position, Vec3 force, float radius) {
    auto body = object()->get<Body>();
    if (!body || body->isKinematic() || force == Vec3{}) return;
    constexpr float throwsPlayer = 60, throwsOthers = 30;              // squared force
    auto ragdoll = object()->get<RagdollGenerater>();
    // A force of length 6 squares to 36, which is enough to throw others but not the player.
    bool strong = ragdoll && dot(force, force) > (object()->tag() == "Player" ? throwsPlayer : throwsOthers);
    // Bump is tried only on a strong blow, and its false leads to KnockOver. If it succeeds, the
    // ordinary push below is still applied.
    if (strong && !ragdoll->Bump()) KnockOver(position, force, radius);
    else if (radius == 0) body->pushAt(force, position, Body::Push::Impulse);
    else body->explode(length(force), position, radius, 0, Body::Push::Impulse);
}

void Health::KnockOver(Vec3 position, Vec3 force, float radius) {
    constexpr float down = 3;                          // seconds
    auto body = object()->get<Body>();
    auto ragdoll = object()->get<RagdollGenerater>();
    // Someone already limp is left alone, so a second blow does not start the three seconds again.
    if (!body || body->isKinematic() || !ragdoll || ragdoll->isRagDoll) return;
    if (auto reaction = object()->get<DamageVisualization>()) reaction->StopAbility();
    ragdoll->RagdollON(down, false);
    // A force of 10 with a physics step of 0.02 seconds becomes 500, which over that single step
    // gives the same impulse of 10.
    ragdoll->AddExplosionForceRigidbodies(length(force) / Time::physicsStep(), position, radius, 0);           // all of it in one step
}

// This takes the usual way through Damage, so invincibility, the grace period, a limp body and
// m_Muteki all hold it off.
void Health::InstantDeath() { Damage(m_CurrentHealth + m_CurrentShield, {}, {}, 0, {}, {}); }

// ---- Healing ----

void Health::Heal(float amount) {
    // With 95 of 100 health and an empty shield of 50, healing 20 gives 5 to the health and 15 to
    // the shield.
    float health = std::min(amount, m_MaxHealth - m_CurrentHealth);
    if (health > 0) SetHealthAmount(m_CurrentHealth + health);
    // Health above its maximum makes the room negative. The max keeps that from adding to the
    // shield's part.
    float shield = std::min(amount - std::max(health, 0.f), m_MaxShield - m_CurrentShield);
    if (shield > 0) SetShieldAmount(m_CurrentShield + shield);
}

void Health::SetHealthAmount(float value) {
    // Stored as given, without a cap and without a check for death. Callers must keep it in range,
    // as Heal does.
    m_CurrentHealth = value;
    object()->events().raise("OnHealthAmountChange", {value});
}

/// Only the change from living to dead is a death.
void Health::SetShieldAmount(float value) {
    bool lived = IsAlive();
    m_CurrentShield = value;
    object()->events().raise("OnHealthShieldAmountChange", {value});
    if (lived && !IsAlive()) Die(object()->position(), {}, {});
}

void Health::DeepCopy(Ref<Health> other) {
    // Only the current amounts are taken over. The maxima stay, and no event is raised.
    m_CurrentHealth = other->m_CurrentHealth;
    m_CurrentShield = other->m_CurrentShield;
}

// ---- Its end ----

void Health::Die(Vec3 position, Vec3 force, Ref<Object> attacker) {
    object()->events().raise("OnDeath");
    object()->events().raise("OnDeathDetails", {attacker});
    (void)position, (void)force;
    auto status = object()->get<CharacterStatus>();
    for (auto& drop : m_SpawnedObjectsOnDeath) {
        auto made = ObjectPool::Instantiate(drop, (SpawnedObjTrm ? SpawnedObjTrm.get() : object())->position(), object()->rotation());
        if (SpawnedObjTrm) made->setLocalScale(SpawnedObjTrm->scale());
        auto money = made->get<ItemPickup>();
        // The exchange empties the purse, so the money is not dropped twice: with 800 and two
        // pickups, the first gets 800 and the second 0.
        if (ChangeDropMoney && status && money) money->SetAmount(std::exchange(status->Money, 0));
    }
    for (auto& one : m_DestroyedObjectsOnDeath)
        if (one) one->destroy();
    if (m_DeathLayer) {
        // Kept for OnRespawn, which could not know the old layer otherwise.
        layerBefore_ = object()->layer();
        object()->setLayer(m_DeathLayer);
    }
    // Shrinking goes first and ends in destruction, whatever the two flags say.
    if (SmallAnimeOnDestroy) later("SmallAnimeInvoke", m_DeactivateOnDeathDelay);
    else if (m_DeactivateOnDeath || m_DestroyOnDeath) later("Deactivate", m_DeactivateOnDeathDelay);
    if (TownMusic::here() && object()->tag() == "Enemy") TownMusic::now().EnemyObjs.remove(object());
}

void Health::Deactivate() {
    m_DestroyOnDeath ? object()->destroy() : object()->setActive(false);
}

void Health::SmallAnimeInvoke() {
    constexpr float gone = 0.11f;
    Vec3 size = object()->localScale();
    // Only the height decides when it ends. From a height of 1 it takes 45 steps of 0.02 to reach
    // 0.1, about half a second.
    if (size.y <= gone) {
        object()->setActive(false);
        return object()->destroy();
    }
    for (int axis = 0; axis < 3; axis++) size[axis] -= size[axis] > 1 ? 0.1f : 0.02f;
    object()->setLocalScale(size);
    later("SmallAnimeInvoke", 0.01f);
}
