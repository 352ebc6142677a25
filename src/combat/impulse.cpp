/*
 * Turns collisions and trigger contacts into harm, shoves and wreckage. Each component first
 * filters what touched it, then works out who is blamed, and only then hurts, throws or breaks.
 * People go through their health and ragdoll components, loose things get a direct change of
 * velocity, and a building puts a copy of its loose pieces in its place and goes inactive. Steps
 * that must wait are asked for by name through later, so those names have to match the handlers
 * registered here.
 */
#include "combat/impulse.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "effects/particle_manager.hpp"
#include "events/gang_attack.hpp"
#include "music/sound_manager.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "save/save_game_manager.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<ImpulseCollider> hard("ImpulseCollider", [](Fields<ImpulseCollider>& it) {
    it.field("isWeapon", &ImpulseCollider::isWeapon); it.field("HitEffect", &ImpulseCollider::HitEffect);
    it.field("AttackerNull", &ImpulseCollider::AttackerNull); it.field("TagCheck", &ImpulseCollider::TagCheck);
    it.field("Originalobj", &ImpulseCollider::Originalobj); it.field("RagdollTime", &ImpulseCollider::RagdollTime);
    it.field("DamageNum", &ImpulseCollider::DamageNum); it.field("SoundName", &ImpulseCollider::SoundName);
    it.field("IgnoreTag", &ImpulseCollider::IgnoreTag);
});
static const Register<ImpulseTrigger> jet("ImpulseTrigger", [](Fields<ImpulseTrigger>& it) {
    it.field("AttackEnemy", &ImpulseTrigger::AttackEnemy); it.field("AttackPlayer", &ImpulseTrigger::AttackPlayer);
    it.field("DontAttackMe", &ImpulseTrigger::DontAttackMe); it.field("DisableTriggerAfterStart", &ImpulseTrigger::DisableTriggerAfterStart);
    it.field("AttackerAutoSet", &ImpulseTrigger::AttackerAutoSet); it.field("power", &ImpulseTrigger::power); it.field("radius", &ImpulseTrigger::radius);
    it.field("DamageAmount", &ImpulseTrigger::DamageAmount); it.field("SoundName", &ImpulseTrigger::SoundName);
    // onEnable passes this same string to later, so the two must change together.
    it.handler("DisableTrigger", &ImpulseTrigger::DisableTrigger);
});
static const Register<HouseBreak> breaks("HouseBreak", [](Fields<HouseBreak>& it) {
    it.field("ObjRigidbodyResPath", &HouseBreak::ObjRigidbodyResPath);
    it.field("m_Velocity", &HouseBreak::m_Velocity);
    it.field("m_ClearTime", &HouseBreak::m_ClearTime);
    it.field("DissObj", &HouseBreak::DissObj);
    it.field("BreakSpawnTrm", &HouseBreak::BreakSpawnTrm);
    it.field("EnemyON", &HouseBreak::EnemyON);
    it.field("BotangumiShow", &HouseBreak::BotangumiShow);
    it.field("EnemyPoint", &HouseBreak::EnemyPoint);
    it.field("isSniper", &HouseBreak::isSniper);
    it.field("CharaNum", &HouseBreak::CharaNum);
    it.handler("SpawnEnemies", &HouseBreak::SpawnEnemies);
    it.handler("ShowBotangumi", &HouseBreak::ShowBotangumi);
});

// Either manager may be absent; that half is then skipped and the other still happens.
static void bang(Vec3 at, const std::string& sound) {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint(sound, at);
    if (auto effects = ParticleManager::Instance) effects->MakeParticle(at, {}, ParticleKind::AttackSpark);
}

// ---- Hard things ----

void ImpulseCollider::onWake() {
    // A weapon blames the character above it in the hierarchy. With no such character, or with
    // AttackerNull on something that is no weapon, Originalobj keeps the value it was given.
    auto owner = object()->inParents<CharacterStatus>();
    if (isWeapon && owner) Originalobj = owner->object();
    else if (!isWeapon && !AttackerNull) Originalobj = object();
}

void ImpulseCollider::onCollisionEnter(const Contact& hit) {
    auto what = hit.otherObject;
    if (!what || !hit.otherBody || (TagCheck && IgnoreTag.holds(what->tag())) || FairPlay::isSmallChild(*what)) return;
    constexpr float people = 500, things = 5, heavy = 100;     // newtons for one step; metres a second; kilograms
    Vec3 at = hit.points.empty() ? object()->position() : hit.points[0].at;
    if (auto who = what->get<CharacterStatus>()) {
        // The limit goes by each character's own size: with OriginalSize 1, a scale of 2 or more
        // is left alone.
        if (what->localScale().y >= who->OriginalSize + 1) return;             // giants do not mind
        auto health = what->get<CharacterHealth>();
        auto limbs = what->get<RagdollGenerater>();
        // Read once before Damage, so that effect, harm and push all follow the same answer even
        // if the blow changes it.
        bool lies = isFallen(*what);
        // For somebody lying down HitEffect decides; for somebody standing it is enough to have
        // health, whatever HitEffect says.
        if (lies ? HitEffect : health != nullptr) bang(at, SoundName);
        if (health && !lies && DamageNum > 0) health->Damage(static_cast<float>(DamageNum), object()->position(), {}, 0, Originalobj);
        // Bump is asked only when this object is itself a character; if it answers true, the blow
        // ends without a ragdoll.
        if (!limbs || (object()->get<CharacterStatus>() && limbs->Bump())) return;        // a giant is no vehicle
        lies ? limbs->ResetVelocity() : limbs->RagdollON(RagdollTime, false);
        limbs->AddExplosionForceRigidbodies(people, object()->position(), 100, 100);
        return;
    }
    // A body frozen on all axes is meant to stay put, so it gets neither push nor spark.
    if (hit.otherBody->freeze() == Body::All) return;
    bool light = hit.otherBody->mass() <= heavy;
    // Light things are torn loose even if they were kinematic or without gravity; heavier ones
    // move only if gravity already acts on them.
    if (light || hit.otherBody->usesGravity()) {
        hit.otherBody->setKinematic(false);
        hit.otherBody->setUsesGravity(true);
        Vec3 away = normalised(flat(what->position() - object()->position())) + Up * 0.6f;
        // VelocityChange takes no account of mass, so weight is allowed for by hand: 100 kg gets
        // the factor 5, 101 kg gets 2.5.
        hit.otherBody->push(away * (light ? things : things / 2), Body::Push::VelocityChange);
    }
    if (HitEffect) bang(at, SoundName);
}

// ---- The water jet ----

void ImpulseTrigger::onStart() {
    auto owner = AttackerAutoSet ? object()->inParents<CharacterStatus>() : nullptr;
    if (owner) Attacker = owner->object();
}

void ImpulseTrigger::onEnable() {
    // DisableTrigger may have switched the collider off last time, so it has to come back on with
    // every enable.
    if (auto zone = object()->get<Collider>()) zone->setEnabled(true);
    if (DisableTriggerAfterStart) later("DisableTrigger", 0.3f);
}

void ImpulseTrigger::DisableTrigger() {
    if (auto zone = object()->get<Collider>()) zone->setEnabled(false);
}

void ImpulseTrigger::onTriggerEnter(const Contact& victim) {
    auto engine = object()->inParents<VehicleController>();
    // Looked up at each contact, since whoever is to blame on a vehicle can change while the zone
    // lives.
    if (auto hull = engine ? engine->object()->inChildren<CarAttack>(true) : nullptr) Attacker = hull->GetAttacker();
    auto who = victim.other && !victim.other->isTrigger() ? victim.otherObject : nullptr;
    if (!who || (DontAttackMe && who == Attacker) || FairPlay::isSmallChild(*who)) return;
    // "Character 1" is hit whatever the switches say; the other two tags depend on theirs.
    bool meant = who->tag() == "Character 1" || (who->tag() == "Player" && AttackPlayer) || (who->tag() == "Enemy" && AttackEnemy);
    auto health = meant ? who->get<CharacterHealth>() : nullptr;
    if (!health || isFallen(*who)) return;
    if (auto ride = who->get<SegwayRide>(); ride && ride->IsActive()) ride->StopAbility();
    // The blow comes from halfway between the two: attacker at x 0 and victim at x 4 give x 2. The
    // next line brings it level with the victim.
    Vec3 from = Attacker ? (who->position() + Attacker->position()) * 0.5f : object()->position();
    from.y = who->position().y;
    // On a vehicle Damage gets no force, because KnockOver below applies power; otherwise it would
    // count twice.
    health->Damage(DamageAmount, from, engine ? Vec3{} : power, radius, Attacker, object());
    if (engine) health->KnockOver(from, power, radius);                // nobody keeps their feet in its water
    bang(who->position() + Up * 0.9f, SoundName);
}

// ---- Buildings ----

void HouseBreak::onCollisionEnter(const Contact& hit) {
    constexpr float giant = 3, soon = 6;
    // Speeds are compared squared, which saves a root: with m_Velocity 20, a hit at 4 m/s gives 16
    // and the house stands, 5 m/s gives 25 and it breaks.
    bool crash = dot(hit.relativeVelocity, hit.relativeVelocity) > m_Velocity || (hit.otherObject && hit.otherObject->localScale().y > giant);
    if (broken_ || !crash) return;
    // Further contacts are ignored from here until onEnable clears the flag, so one crash leaves
    // one heap of pieces.
    broken_ = true;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("HouseBreak", object()->position());
    // BreakSpawnTrm goes first, then DissObj, then the house itself. The place is used before
    // DissObj is destroyed below, as it may be that very object.
    auto& place = BreakSpawnTrm ? *BreakSpawnTrm : DissObj ? *DissObj : *object();
    if (auto pieces = ObjRigidbodyResPath.empty() ? nullptr : copy(Resources::object(ObjRigidbodyResPath), place.position(), place.rotation())) {
        pieces->setLocalScale(object()->scale() * PiecesSize);
        pieces->destroy(SaveGameManager::isLowSpec() ? soon : m_ClearTime);
    }
    if (DissObj) DissObj->destroy();
    constexpr float untilTheyCome = 4;
    if (EnemyON && !EnemyPoint.empty()) later("SpawnEnemies", untilTheyCome);
    object()->setActive(false);
}

void HouseBreak::SpawnEnemies() {
    auto gang = BuildingBreakManager::Instance;
    // When the whole gang is due, a beaten boss calls off everybody, the ordinary arrivals too.
    if (!gang || (BotangumiShow && gang->BossIsBeaten())) return;
    // The lists are matched by index, and short ones are allowed: three points with isSniper {1}
    // give one sniper and two who are not. An empty point is skipped without shifting the others.
    for (size_t i = 0; i < EnemyPoint.size(); i++)
        if (EnemyPoint[i]) gang->StartEvent(*EnemyPoint[i], i < isSniper.size() && isSniper[i] != 0, i < CharaNum.size() ? CharaNum[i] : 0);
    if (BotangumiShow) later("ShowBotangumi", 1);
}

void HouseBreak::ShowBotangumi() {
    if (auto gang = BuildingBreakManager::Instance) gang->BotangumiVisible();
}
