/*
 * Turns the use of a held weapon into damage and pushes. A melee TryUse opens a stroke and sets
 * timers: Strike searches the space in front, hitboxes report what they touch, and both lead to
 * Hit, which decides who is spared and counts each target once a blow. EndUse closes the stroke
 * and clears its state. A gun does its work within one TryUse: it checks pace and ammunition,
 * turns the shooter, finds the muzzle, and for each shot either spawns a Projectile or casts a
 * ray.
 */
#include "combat/weapons.hpp"

#include "combat/aim.hpp"
#include "combat/attack_coin.hpp"
#include "combat/barrier_script.hpp"
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "combat/projectile.hpp"
#include "combat/weapon_manager.hpp"
#include "effects/object_pool.hpp"
#include "effects/particle_manager.hpp"
#include "inventory/inventory.hpp"
#include "looks/material_manager.hpp"
#include "looks/outfit_ability.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static const Register<MeleeWeapon, Item> melee("MeleeWeapon", [](Fields<MeleeWeapon>& it) {
    it.field("m_AttackSound", &MeleeWeapon::m_AttackSound);
    it.field("FinalAttackStrongImpact", &MeleeWeapon::FinalAttackStrongImpact);
    it.field("m_DamageAmount", &MeleeWeapon::m_DamageAmount);
    it.field("m_ImpactForce", &MeleeWeapon::m_ImpactForce);
    it.field("m_AttackDuration", &MeleeWeapon::m_AttackDuration);
    it.field("m_Reach", &MeleeWeapon::m_Reach);
    it.field("m_LastDuration", &MeleeWeapon::m_LastDuration);
    it.field("m_LastLands", &MeleeWeapon::m_LastLands);
    it.field("m_AttackHitboxes", &MeleeWeapon::m_AttackHitboxes);
    it.field("m_DefaultDust", &MeleeWeapon::m_DefaultDust);
    it.field("m_Pillow", &MeleeWeapon::m_Pillow);
    // TryUse and EndUse start and cancel these by name, so the strings must match theirs.
    it.handler("Strike", &MeleeWeapon::Strike);
    it.handler("EndUse", &MeleeWeapon::EndUse);
    it.handler("PutPillowAway", &MeleeWeapon::PutPillowAway);
});
static const Register<MeleeWeaponHitbox> hitbox("MeleeWeaponHitbox", [](Fields<MeleeWeaponHitbox>& it) { it.field("m_Weapon", &MeleeWeaponHitbox::m_Weapon); });
static const Register<ShootableWeapon, Item> gun("ShootableWeapon", [](Fields<ShootableWeapon>& it) {
    it.field("m_FireSound", &ShootableWeapon::m_FireSound);
    it.field("m_Projectile", &ShootableWeapon::m_Projectile);
    it.field("m_FirePoint", &ShootableWeapon::m_FirePoint);
    it.field("m_ConsumableItemType", &ShootableWeapon::m_ConsumableItemType);
    it.field("m_FireRate", &ShootableWeapon::m_FireRate);
    it.field("m_FireRange", &ShootableWeapon::m_FireRange);
    it.field("m_Spread", &ShootableWeapon::m_Spread);
    it.field("m_HitscanDamageAmount", &ShootableWeapon::m_HitscanDamageAmount);
    it.field("m_HitscanImpactForce", &ShootableWeapon::m_HitscanImpactForce);
    it.field("m_FireCount", &ShootableWeapon::m_FireCount);
    it.handler("EndShot", &ShootableWeapon::EndShot);
});

static void playOne(const std::vector<ClipRef>& sounds, Vec3 at) {
    auto player = SoundManager::Instance();
    if (sounds.empty() || !player) return;
    // The upper bound is left out: three sounds give an index from 0 to 2. An empty entry stays
    // silent.
    if (auto& sound = sounds[static_cast<size_t>(Chance::range(0, static_cast<int>(sounds.size())))]) player->PlaySeAtPoint(sound->name, at);
}

static void putFirst(std::vector<ClipRef>& sounds, ClipRef clip) {
    // Makes room for the first entry if there is none. Further sounds stay in the list and are
    // still picked by chance.
    if (sounds.empty()) sounds.push_back({});
    sounds[0] = std::move(clip);
}

// ---- Strikes ----

constexpr float Lunge = 0.4f;                  // share of a stroke after which it lands

void MeleeWeapon::onWake() {
    Item::onWake();
    // Hit compares with this value to tell a strengthened blow from an ordinary one.
    OriginalImpact = m_ImpactForce;
    // Hitboxes are on during a stroke only, so a weapon that is merely carried strikes nobody.
    SwitchHitboxes(false);
}

void MeleeWeapon::SetFireSound(ClipRef clip) { putFirst(m_AttackSound, std::move(clip)); }

void MeleeWeapon::SwitchHitboxes(bool on) {
    for (auto& one : m_AttackHitboxes)
        if (one) one->setActive(on);
}

/// Nobody here strikes with a fist.
void MeleeWeapon::TakePillow() {
    // Without a pillow to copy, an Animator or a right hand the stroke goes on without one.
    auto body = m_Pillow ? m_Character->get<Animator>() : nullptr;
    auto hand = body ? body->bone(Bone::RightHand) : nullptr;
    if (!hand) return;
    // Copied once and then only shown and hidden.
    if (!pillow_) pillow_ = copy(m_Pillow, hand);
    // The last stroke may have left a timer running, which would take the pillow away in the
    // middle of this one.
    cancel("PutPillowAway");
    pillow_->setActive(true);
}

void MeleeWeapon::PutPillowAway() {
    if (pillow_) pillow_->setActive(false);
}

bool MeleeWeapon::TryUse() {
    // A stroke must end before the next begins; the caller learns from false that nothing was
    // started.
    if (m_InUse || !m_Character) return false;
    // Comes before the stroke is set up, because Strike relies on the direction and on meant_.
    if (m_Character->tag() == "Player") FaceNearest();       // everybody else looks at whom it fights
    m_InUse = true;
    SwitchHitboxes(true);
    TakePillow();
    // Above zero, this is both the sign that the stroke may be a whirl and the factor for its
    // damage.
    whirls_ = OutfitAbility::of(*m_Character, OutfitAbility::Pirouette);
    // ShowUse tells whether this is the last stroke of a series. Only that one whirls, so for the
    // others the value is set back to 0 and Strike treats them as ordinary.
    bool last = ShowUse(whirls_ > 0 ? "Attack Pirouette" : nullptr);
    if (!last) whirls_ = 0;
    // An ordinary stroke lands once, at 0.4 of its time: a duration of 0.5 seconds gives 0.2. The
    // last one lands at each time in m_LastLands.
    if (!last) later("Strike", m_AttackDuration * Lunge);
    else for (float lands : m_LastLands) later("Strike", lands);
    later("EndUse", last ? m_LastDuration : m_AttackDuration);
    m_Character->events().raise("OnItemUse");
    return true;
}

/// A thumb does not aim: the nearest one in front is meant, and a friend at one's side only if nobody else is there.
void MeleeWeapon::FaceNearest() {
    constexpr float reach = 2;
    std::array<Ref<Collider>, 32> found;
    auto count = static_cast<size_t>(Physics::overlap(m_Character->position() + Up, reach, found, QueryLayers, Triggers::Ignore, m_Character));
    // Somebody with several colliders is listed several times, which does not change who is
    // nearest.
    std::vector<Object*> around;
    for (size_t i = 0; i < count; i++)
        if (auto health = found[i]->object()->inParents<Health>(); health && !FairPlay::isSpared(*health->object())) around.push_back(health->object());
    auto robs = [](Object* who) { return who->tag() == "Enemy"; };
    bool fights = std::ranges::any_of(around, robs);   // then no passer-by is meant, and a robber behind one's back is
    float least = 0;
    // Cleared first, so that nobody from an earlier stroke is still taken as meant if no one is
    // found now.
    meant_ = nullptr;
    for (Object* who : around) {
        Vec3  way = flat(who->position() - m_Character->position());
        // A follower counts as 2 units farther off: at 0.5 it is reckoned as 2.5, and a stranger
        // at 1.9 is chosen instead.
        float away = length(way) + (FairPlay::follows(*who, *m_Character) ? reach : 0);
        // With an enemy near, everybody else is dropped, whatever the direction. Without one, only
        // those in front are left.
        if (fights ? !robs(who) : dot(way, m_Character->forward()) <= 0) continue;
        if (meant_ && away >= least) continue;
        meant_ = who;
        least = away;
    }
    auto motor = m_Character->get<RigidbodyCharacterController>();
    bool held = motor && motor->m_Rigidbody && motor->m_Rigidbody->isKinematic();            // nobody turns round in the saddle
    // A rider is not turned, but meant_ stays set, so Spares still knows who was chosen.
    if (!motor || !meant_ || held) return;
    Vec3 way = flat(meant_->position() - m_Character->position());
    motor->SetRotation(Quat::looking(way));
    StepTowards(*motor, way);
}

/// Half a step, so that the blow arrives where the thumb has sent it.
void MeleeWeapon::StepTowards(RigidbodyCharacterController& motor, Vec3 way) const {
    constexpr float most = 0.6f, slides = 0.13f;       // metres; and how far the ground lets one slide, for each metre a second
    // With a reach of 1 and somebody 1.4 away, 0.4 is missing and the push is 0.4 / 0.13, about
    // 3.1 metres a second. From farther off it stops at 0.6. Within reach the value is not
    // positive and no step is taken.
    float missing = std::min(length(way) - m_Reach, most);
    // Adds to the present speed, and only on the ground, since the sliding is reckoned for the
    // ground.
    if (missing > 0 && motor.m_Grounded && motor.m_Rigidbody) motor.m_Rigidbody->setVelocity(motor.m_Rigidbody->velocity() + normalised(way) * (missing / slides));
}

/// A foot or a hammer's head may touch somebody just before the stroke lands: that is one blow.
void MeleeWeapon::ForgetBlows() {
    double recent = Time::now() - .18;         // seconds; blows that follow each other are farther apart
    // Lets a later blow of the same stroke hit the same person. Landings at 0.3 and 0.4 seconds
    // count as one blow; at 0.3 and 0.6 the first is forgotten and the second hits again.
    std::erase_if(hit_, [&](auto& blow) { return blow.at < recent; });
}

void MeleeWeapon::Strike() {
    ForgetBlows();
    std::array<Ref<Collider>, 32> found;
    // The ball lies ahead of the wielder: a centre at 0.6 and a radius of 0.5 of the reach cover
    // from 0.1 to 1.1 of it. A whirl is centred on the wielder and uses the full reach.
    Vec3 at = m_Character->position() + Up + m_Character->forward() * (whirls_ > 0 ? 0 : m_Reach * 0.6f);
    int  count = Physics::overlap(at, whirls_ > 0 ? m_Reach : m_Reach * 0.5f, found, QueryLayers, Triggers::Ignore, m_Character);
    for (int i = 0; i < count; i++) Hit(*found[static_cast<size_t>(i)]->object(), at);
    // Blows reported by hitboxes shortly before count as well, so the sound of air is heard only
    // if neither way met anybody.
    if (auto sounds = SoundManager::Instance(); sounds && hit_.empty()) sounds->PlaySeAtPoint("swing", at);
}

void MeleeWeapon::HitboxCollision(const Contact& collision) {
    // Touches outside a stroke do not count, nor do the wielder's own parts. Without contact
    // points the weapon's position is used.
    if (m_InUse && collision.otherObject && !collision.otherObject->isBelow(m_Character.get()))
        Hit(*collision.otherObject, collision.points.empty() ? object()->position() : collision.points[0].at);
}

/// In a crowded corridor a fight of two stays one of two. Only the player strikes whoever is there, but for friends.
bool MeleeWeapon::Spares(const Object& who) const {
    if (FairPlay::isSpared(who)) return true;
    // A friend is spared unless FaceNearest chose that very one.
    if (m_Character->tag() == "Player") return meant_ != &who && FairPlay::follows(who, *m_Character);
    auto mind = m_Character->get<CharacterAI>();
    auto opponent = mind ? mind->GetAttacker() : nullptr;
    // Whoever has an opponent hits only that one and what hangs below it. Without an opponent
    // nobody else is spared here.
    return opponent && !who.isBelow(opponent.get());           // its shield counts, too
}

void MeleeWeapon::Hit(Object& what, Vec3 at) {
    // Looks upwards from the part that was touched, so arm, head and trunk all lead to the same
    // owner. Health goes before a body; what has neither is ignored.
    auto health = what.inParents<Health>();
    auto body = what.inParents<Body>();
    Ref<Object> meant = health ? health->object() : body ? body->object() : nullptr;
    if (!meant || std::ranges::find(hit_, meant, &Blow::to) != hit_.end()) return;
    // Asked before the blow is noted, so somebody spared or behind a barrier neither sounds nor
    // keeps Strike from playing the swing. Things without health skip this.
    if (health && (Spares(*meant) || BarrierScript::Stops(m_Character->position() + Up, *meant, m_Character))) return;
    // Only the first target of a blow sounds, even if several are struck together.
    if (hit_.empty()) playOne(m_AttackSound, at);        // a blow that meets nobody sounds of air, see Strike
    hit_.push_back({meant, Time::now()});
    // A whirl drives everybody outwards from the wielder, an ordinary blow in the direction the
    // wielder faces.
    Vec3  force = (whirls_ > 0 ? normalised(flat(meant->position() - m_Character->position())) : m_Character->forward()) * m_ImpactForce;
    // The greatest one counts, they are not multiplied: 1.5 from the outfit and a whirl of 2 give
    // 2. It is never below 1.
    float harder = std::max({OutfitAbility::of(*m_Character, OutfitAbility::HitsHarder), whirls_, 1.f});
    bool  strong = m_ImpactForce > OriginalImpact;
    // A strengthened blow doubles the damage: an amount of 10 with a factor of 1.5 gives 30.
    if (health) health->Damage((strong ? 2 : 1) * harder * m_DamageAmount, at, force, 0, m_Character, &what);
    else body->pushAt(force, at, Body::Push::Impulse);
    if (health) ForceAttack();
    auto touched = what.get<Collider>();
    auto lens = Camera::main();
    // Shows the effect on the side of the target that faces the camera. Without a collider or a
    // camera it stays at the point of the blow.
    ParticleManager::Hit(touched ? touched->closestPoint(lens ? lens->object()->position() : at) : at, {}, &what);         // not behind whoever strikes
    if (auto effects = ParticleManager::Instance; effects && m_DefaultDust) effects->Play(m_DefaultDust, at);
}

/// With some people a blow costs money, too.
void MeleeWeapon::ForceAttack() {
    // Each step needs the one before, so without AttackCoin, a mind, an opponent or its status
    // nothing is taken. The money comes from the opponent, who need not be the one just struck.
    auto thief = m_Character ? m_Character->get<AttackCoin>() : nullptr;
    auto mind = thief ? m_Character->get<CharacterAI>() : nullptr;
    auto opponent = mind ? mind->GetAttacker() : nullptr;
    auto victim = opponent ? opponent->get<CharacterStatus>() : nullptr;
    if (victim) thief->Attack(CoinAttackType::CoinGet, m_Character->get<CharacterStatus>(), opponent, victim, m_DamageAmount);
}

void MeleeWeapon::EndUse() {
    // Both the timer and others may end a stroke; the second call finds it closed and does
    // nothing.
    if (!m_InUse) return;
    // A stroke broken off early must not land afterwards, nor may its timer end the next one.
    cancel("Strike");
    cancel("EndUse");
    m_InUse = false;
    ResetImpact();
    hit_.clear();
    SwitchHitboxes(false);
    constexpr float nextStroke = 0.8f;                 // till then it keeps the pillow
    if (pillow_) later("PutPillowAway", nextStroke);
    // The wielder may be gone by now, so the weapon's own state is cleared before this and only
    // the wielder's after it.
    if (!m_Character) return;
    if (auto status = m_Character->get<CharacterStatus>()) status->OnKickAttackEnd();      // also of a kick that was broken off
    if (auto behaviour = m_Character->get<CharacterAI>()) behaviour->isLoopAttackAnime = false;
    m_Character->events().raise("OnItemStopUse");
}

// A hitbox may be solid or a trigger; both kinds of contact are passed on alike, and the weapon
// decides whether they count.
void MeleeWeaponHitbox::onCollisionEnter(const Contact& collision) {
    if (m_Weapon) m_Weapon->HitboxCollision(collision);
}
void MeleeWeaponHitbox::onTriggerEnter(const Contact& collision) {
    if (m_Weapon) m_Weapon->HitboxCollision(collision);
}

// ---- Shots ----

void ShootableWeapon::onWake() {
    Item::onWake();
    if (auto colours = MaterialManager::Instance) colours->PaintNewWeapon(*object());
}

void ShootableWeapon::SetFireSound(ClipRef clip) { putFirst(m_FireSound, std::move(clip)); }

constexpr float ArmUp = 0.45f;                 // seconds after a shot

// For a gun this depends on time alone: the arm stays up for 0.45 seconds after the latest shot.
bool ShootableWeapon::InUse() const { return Time::now() - lastShot_ < ArmUp; }

void ShootableWeapon::EndShot() {
    // In rapid fire the timer of an earlier shot finds the gun still in use and does nothing; the
    // arm comes down after the last one.
    if (auto monitor = m_Character && !InUse() ? m_Character->get<AnimatorMonitor>() : nullptr) monitor->DetermineStates();
}

// Where this is false, shots cost nothing: IsEmpty stays false and TakeAmmunition leaves the
// inventory alone.
bool ShootableWeapon::Counts() const { return m_Inventory && !m_Inventory->m_UnlimitedAmmo && m_ConsumableItemType; }

bool ShootableWeapon::IsEmpty() const { return Counts() && m_Inventory->GetItemCount(m_ConsumableItemType) <= 0; }

void ShootableWeapon::TakeAmmunition() {
    // Takes one from the first count and hands the second back unchanged.
    if (Counts()) m_Inventory->SetItemCount(m_ConsumableItemType, m_Inventory->GetItemCount(m_ConsumableItemType) - 1, m_Inventory->GetItemCount(m_ConsumableItemType, false));
}

/// The player shoots at what the middle of the picture shows, others at their opponent or straight ahead.
Vec3 ShootableWeapon::Towards(Vec3 from) const {
    auto mind = m_Character->get<CharacterAI>();
    auto opponent = mind ? mind->GetAttacker() : nullptr;
    // Reckoned from the given start, not from the camera, so the shot crosses the middle of the
    // picture at the point aimed at.
    if (m_Character->tag() == "Player") return normalised(Aim::byPicture(*m_Character, m_FireRange) - from);
    return opponent ? normalised(Aim::at(*opponent) - from) : m_Character->forward();
}

/// Where the shot leaves it: not behind a wall, nor within whoever stands close, nor while it still hangs beside the leg.
Vec3 ShootableWeapon::Muzzle() const {
    Vec3 chest = m_Character->position() + Up * Aim::Chest, close = chest + m_Character->forward() * .4f;
    Vec3 at = m_FirePoint ? m_FirePoint->position() : close, way = at - chest;
    constexpr float raised = .25f, low = -.5f;
    // The fire point must be at least 0.25 ahead of the chest and at most 0.5 below it. One that
    // is 0.6 ahead but 0.7 below is refused, and the shot starts from the close point.
    if (dot(way, m_Character->forward()) < raised || way.y < low) return close;
    RayHit hit;
    // Anything between chest and fire point means that the barrel reaches into it, so the shot
    // starts in front of the chest instead.
    return Physics::ray(chest, normalised(way), &hit, length(way), QueryLayers, Triggers::Ignore, m_Character) ? close : at;
}

bool ShootableWeapon::TryUse() {
    // A fire rate of 4 allows a shot every 0.25 seconds. This is checked before anything is taken,
    // so a refused shot costs no ammunition.
    if (!m_Character || Time::now() - lastShot_ < 1 / m_FireRate || IsEmpty()) return false;
    TakeAmmunition();
    lastShot_ = Time::now();
    // The shooter turns before the muzzle is looked for, because Muzzle reads the direction it
    // faces. Height is left out, so nobody tilts.
    if (auto motor = m_Character->get<RigidbodyCharacterController>()) motor->SetRotation(Quat::looking(flat(Towards(m_Character->position() + Up))));
    ShowUse();
    // The small extra lets the timer run out after InUse has ended; otherwise EndShot could still
    // find the gun in use.
    later("EndShot", ArmUp + 0.02f);
    playOne(m_FireSound, object()->position());
    // The direction is taken anew from the real starting point, not from the one used for turning.
    Vec3 from = Muzzle(), straight = Towards(from);
    auto spread = [&] { return Chance::range(-m_Spread, m_Spread); };
    // The outfit strengthens the pistol only, and never makes it weaker than usual.
    float harder = m_ItemName == "Pistol" ? std::max(OutfitAbility::of(*m_Character, OutfitAbility::ShootsHarder), 1.f) : 1;
    for (int i = 0; i < m_FireCount; i++) {
        // The first shot goes exactly where it was aimed, the others scatter about it: with a
        // count of 6, one is straight and five are spread.
        Vec3 way = i == 0 ? straight : Quat::looking(straight) * (Quat::angles(spread(), spread(), 0) * Forward);
        if (m_Projectile) {
            auto shot = ObjectPool::Spawn(m_Projectile, from, Quat::looking(way));
            auto flies = shot->get<Projectile>();
            if (!flies) continue;
            // Reckoned from the template, not from the spawned shot, so the factor does not pile
            // up on reuse: 10 with 1.5 gives 15 each time.
            flies->m_DamageAmount = harder * m_Projectile->get<Projectile>()->m_DamageAmount;          // it may have been another's
            // No target is given, so a seeker looks for one by its tag.
            flies->Initialize(way, {}, m_Character, {}, false, EnemyType::None);
            continue;
        }
        RayHit hit;
        // A ray that meets nothing within range leaves no trace; the next shot of the same use
        // follows.
        if (!Physics::ray(from, way, &hit, m_FireRange, QueryLayers, Triggers::Ignore, m_Character)) continue;
        // Whoever has health gets the force along with the damage; a plain body is only pushed.
        if (auto health = hit.object->inParents<Health>()) health->Damage(harder * m_HitscanDamageAmount, hit.point, way * m_HitscanImpactForce, 0, m_Character, hit.object);
        else if (hit.body) hit.body->pushAt(way * m_HitscanImpactForce, hit.point, Body::Push::Impulse);
        ParticleManager::Hit(hit.point, hit.normal, hit.object.get());
    }
    // Raised once for a use, however many shots it held.
    m_Character->events().raise("OnItemUse");
    return true;
}
