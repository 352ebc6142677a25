/*
 * Turns contacts and hits into their consequences: damage from zones, flames and bombs, kicks,
 * armour, switches, music and a list of who is near. Most components here wait for a contact,
 * filter out whom it does not concern, and then call into the health or status of the one that was
 * met. Bombs go through the Collide they inherit, so they strike directly or explode as
 * DestructableS decides. Breakable things and the music react to damage instead of contact.
 */
#include "combat/hit_triggers.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "music/sound_manager.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/enum_members.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/switch_select_trigger.hpp"

static const Register<AttackTrigger> attack("AttackTrigger", [](Fields<AttackTrigger>& it) {
    it.field("DamageAmount", &AttackTrigger::DamageAmount); it.field("mForce", &AttackTrigger::mForce);
    it.field("DamageAttacker", &AttackTrigger::DamageAttacker); it.field("AutoGetAttacker", &AttackTrigger::AutoGetAttacker);
    it.field("AttackEffect", &AttackTrigger::AttackEffect); it.field("EffectTrm", &AttackTrigger::EffectTrm);
    it.field("Attacker", &AttackTrigger::Attacker);
});
static const Register<ParticleDamage> flames("ParticleDamage", [](Fields<ParticleDamage>& it) { it.field("DamageNum", &ParticleDamage::DamageNum); });
static const Register<KickAttackHitCollider> kick("KickAttackHitCollider");
static const Register<BombEnterTrigger, DestructableS> bomb("BombEnterTrigger", [](Fields<BombEnterTrigger>& it) {
    it.field("ON", &BombEnterTrigger::ON); it.field("DisableOnHit", &BombEnterTrigger::DisableOnHit);
    it.field("AttackPlayer", &BombEnterTrigger::AttackPlayer); it.field("Originator", &BombEnterTrigger::Originator);
});
static const RegisterMembers<ObjHealthType> objHealthTypes;
static const Register<ObjHealth, Health> breakable("ObjHealth", [](Fields<ObjHealth>& it) {
    it.field("objType", &ObjHealth::objType); it.field("HealthON", &ObjHealth::HealthON);
    it.field("ObjGravityOnDeath", &ObjHealth::ObjGravityOnDeath);
});
static const Register<ShieldUpTrigger> armour("ShieldUpTrigger", [](Fields<ShieldUpTrigger>& it) {
    it.field("amount", &ShieldUpTrigger::amount);
    it.field("SetMax", &ShieldUpTrigger::SetMax);
});
static const Register<EnemyHitTrigger> whoIsClose("EnemyHitTrigger");
static const Register<EnemyReplaceTrigger> replaced("EnemyReplaceTrigger", [](Fields<EnemyReplaceTrigger>& it) {
    it.field("ReplaceEnemy", &EnemyReplaceTrigger::ReplaceEnemy);
    it.field("ON", &EnemyReplaceTrigger::ON);
});
static const Register<ChangeBgmOnDamage> music("ChangeBgmOnDamage", [](Fields<ChangeBgmOnDamage>& it) {
    it.field("BgmID", &ChangeBgmOnDamage::BgmID);
    it.handler("ChangeMusic", &ChangeBgmOnDamage::ChangeMusic);
});

// ---- Zones, feet and bombs ----

void AttackTrigger::onStart() {
    auto owner = object()->inParents<CharacterStatus>();
    // Without an owner above it, or with the flag off, the Attacker that was set beforehand stays.
    if (AutoGetAttacker && owner) Attacker = owner->object();
}

void AttackTrigger::onTriggerEnter(const Contact& victim) {
    // Only solid colliders with a body count, and the health must sit on the touched object
    // itself, not on a parent.
    auto health = victim.otherBody && !victim.other->isTrigger() ? victim.otherObject->get<Health>() : nullptr;
    if (!health || (!DamageAttacker && victim.otherObject == Attacker)) return;
    // The radius of 1 makes this a blast for Health: no limb multipliers apply, and an ordinary
    // push goes outward from the zone, using only the strength of mForce and not its direction.
    health->Damage(DamageAmount, object()->position(), mForce, 1, Attacker);
    auto effects = ParticleManager::Instance;
    if (AttackEffect && effects) effects->MakeParticle((EffectTrm ? EffectTrm.get() : object())->position(), {}, ParticleKind::AttackSpark);
}

void ParticleDamage::onTriggerStay(const Contact& victim) {
    constexpr double pause = 1;                // seconds to get away
    auto health = victim.otherObject ? victim.otherObject->get<CharacterHealth>() : nullptr;
    auto grains = object()->inChildren<Particles>();
    if (!health || health->m_CurrentHealth <= 0 || !grains || !grains->anyAlive()) return;
    // Each victim has its own clock. A new one starts at -1, so the first touch hurts at once,
    // even at time 0. Hurt at 0.3, it is not hurt again before 1.3.
    double& last = hurt_.try_emplace(victim.otherObject->id(), -pause).first->second;
    if (Time::now() - last < pause) return;
    last = Time::now();
    health->Damage(DamageNum, object()->position(), Ones);
}

void KickAttackHitCollider::onWake() {
    m_CharacterStatus = object()->inParents<CharacterStatus>();
    auto foot = object()->get<CapsuleCollider>();
    if (!m_CharacterStatus || !foot) return;
    // The parent's name decides the side, and anything other than LeftFoot is taken for the right
    // foot.
    if (object()->parent() && object()->parent()->name() == "LeftFoot") m_CharacterStatus->KickColliderL = foot;
    else m_CharacterStatus->KickColliderR = foot;
    // The foot starts switched off, so plain walking does not touch anything with it.
    foot->setEnabled(false);
}

void KickAttackHitCollider::onCollisionEnter(const Contact& hit) {
    if (!m_CharacterStatus || !m_CharacterStatus->isKickAttack) return;
    m_CharacterStatus->isKickHit = true;
    // The pointer is borrowed from the physics call and is valid only during Kick. It is cleared
    // right after, so that nobody reads a contact that is gone.
    m_CharacterStatus->KickCol = &hit;
    m_CharacterStatus->Kick();
    m_CharacterStatus->KickCol = nullptr;
}

void BombEnterTrigger::AttackSwitch(bool on, bool colliders) {
    // Arming and colliders are separate: a bomb can keep its colliders and still not go off.
    ON = on;
    for (auto& one : object()->all<Collider>()) one->setEnabled(colliders);
}

/// Whoever stepped on it, or rides what rolled over it.
static Ref<Object> victimOf(const Contact& foot) {
    if (!foot.other || foot.other->isTrigger() || !foot.otherObject) return {};
    auto scooter = foot.otherObject->get<VehicleBaseController>();
    // With a rider, the rider is the victim instead of the vehicle, so the checks for health and
    // the player tag apply to the person.
    return scooter && scooter->RidingCharacter ? scooter->RidingCharacter : foot.otherObject;
}

void BombEnterTrigger::GoOff(const Contact& foot) {
    auto somebody = ON ? victimOf(foot) : Ref<Object>();
    if (!somebody || !somebody->get<Health>() || (!AttackPlayer && somebody->tag() == "Player")) return;
    bool touched = !foot.points.empty();
    // Without contact points, the bomb's own place and an upward normal stand in. In a direct hit,
    // that normal gives a downward force.
    Collide(Originator, somebody, touched ? foot.points[0].at : object()->position(), touched ? foot.points[0].normal : Up, true);
    if (auto ride = somebody->get<SegwayRide>()) ride->ThrowOff();
    if (!DisableOnHit) return;
    // Disarmed along with being switched off, so a further contact finds ON false and does nothing
    // during the wait.
    ON = false;
    object()->setActive(false);
    object()->destroy(8);                      // whoever was hit may still ask what it was
}

// ---- Things that are hurt ----

void ObjHealth::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) {
    // With HealthON off, the thing loses no health, but a switch still answers to the blow below.
    if (HealthON) {
        Health::Damage(amount, position, force, radius, attacker, hitObject);
        if (auto body = object()->get<Body>(); body && ObjGravityOnDeath && m_CurrentHealth <= 0) {
            // A kinematic body ignores forces, so it must be released before the push can throw it
            // up.
            body->setKinematic(false);
            body->push({0.1f, 10, 0.1f});
        }
    }
    constexpr float firm = 4;
    auto lever = object()->get<SwitchSelectTrigger>();
    // The amount is the raw one, before any multiplier, and must be above 4: a blow of exactly 4
    // does not move the lever.
    if (objType == ObjHealthType::Switch && lever && attacker && attacker->tag() == "Player" && amount > firm) lever->ChangeSwitch(true);
}

void ShieldUpTrigger::onTriggerEnter(const Contact& guest) {
    auto health = isPlayer(guest) ? guest.otherObject->get<CharacterHealth>() : nullptr;
    if (!health) return;
    health->m_MaxShield = static_cast<float>(SetMax);
    // The shield is replaced, not added to: with 30 left and an amount of 50, it becomes 50.
    health->SetShieldAmount(static_cast<float>(amount));
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("se_shield2");
    if (auto messages = TownMessages::here()) messages->MessageAdd(Localize::FindKey("アーマーを手に入れた！"), 3);
    object()->destroy();
}

void ChangeBgmOnDamage::onWake() { object()->events().listen("OnHealthDamageDetails", this, "ChangeMusic"); }

void ChangeBgmOnDamage::ChangeMusic() {
    if (TownMusic::here()) TownMusic::now().PlayBGM_FromID(BgmID);
}

// ---- Who is close ----

void EnemyHitTrigger::onTriggerEnter(const Contact& near) {
    constexpr size_t most = 6;
    auto who = near.otherObject;
    if (!who || object()->tag() != "Player" || !isSomebody(*who) || who->tag() == "Player") return;
    // Those that no longer exist go first. They would take up places, and the filter below reads
    // the tag of every entry without checking it.
    std::erase_if(Enemy, [](auto& one) { return !one; });
    if (Enemy.size() >= most || std::find(Enemy.begin(), Enemy.end(), who) != Enemy.end()) return;
    bool enemy = who->tag() == "Enemy";
    // Enemies take precedence: with two friends in the list, an arriving enemy removes both and
    // stands alone. Later friends can still join.
    if (enemy && FriendTarget) std::erase_if(Enemy, [](auto& one) { return one->tag() != "Enemy"; });
    FriendTarget |= !enemy;
    Enemy.push_back(who);
}

void EnemyHitTrigger::onTriggerLeave(const Contact& near) { std::erase(Enemy, near.otherObject); }

bool EnemyHitTrigger::HasEnemy() const {
    // Somebody lying down or getting up does not count, but stays in the list.
    return std::ranges::any_of(Enemy, [](auto& one) { return one && one->tag() == "Enemy" && !isDown(*one); });
}

void EnemyHitTrigger::DeleteHitEnemy(int index) {
    // An index out of range is ignored. The entries behind the removed one move up, so indexes
    // held elsewhere no longer fit.
    if (index >= 0 && static_cast<size_t>(index) < Enemy.size()) Enemy.erase(Enemy.begin() + index);
}

void EnemyHitTrigger::DeleteAll() {
    Enemy.clear();
    FriendTarget = false;
}

void EnemyReplaceTrigger::onTriggerEnter(const Contact& guest) {
    if (!ON || !ReplaceEnemy || !isPlayer(guest)) return;
    // The two change places: the waiting enemy appears and the trigger vanishes, so it cannot fire
    // twice.
    ReplaceEnemy->setActive(true);
    object()->setActive(false);
}

void EnemyReplaceTrigger::Reset() {
    // Afterwards the trigger is visible again but idle, and touching it does nothing until ON is
    // set from elsewhere.
    ON = false;
    object()->setActive(true);
    if (!ReplaceEnemy) return;
    ReplaceEnemy->setActive(false);
    ReplaceEnemy->setPose(object()->position(), object()->localRotation());
}
