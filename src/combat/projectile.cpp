/*
 * Launches shots and grenades, steers and shrinks them in flight, and ends them on contact or when
 * their time is up. A shot comes from the ObjectPool and may still carry its last flight, so
 * Initialize has to run at each launch: it sets owner, target, clocks and first velocity. From
 * then on onPhysicsStep handles age, size and course, while onCollisionEnter passes a hit to
 * Collide. A grenade has a shorter path: ApplyThrowForce pushes it and sets a timer, and Burst
 * calls Collide at its own position.
 */
#include "combat/projectile.hpp"

#include "effects/object_pool.hpp"
#include "npc/character_ai.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"

static const Register<Projectile, DestructableS> projectile("Projectile", [](Fields<Projectile>& it) {
    it.field("m_ProjectileType", &Projectile::m_ProjectileType);
    it.field("m_InitialSpeed", &Projectile::m_InitialSpeed);
    it.field("m_Speed", &Projectile::m_Speed);
    it.field("m_Lifespan", &Projectile::m_Lifespan);
    it.field("m_DestroyOnCollision", &Projectile::m_DestroyOnCollision);
    it.field("isPlayer", &Projectile::isPlayer);
    it.field("fadeoutScale", &Projectile::fadeoutScale);
    it.field("m_SeekTag", &Projectile::m_SeekTag);
});
static const Register<Grenade, DestructableS> grenade("Grenade", [](Fields<Grenade>& it) {
    it.field("m_Lifespan", &Grenade::m_Lifespan);
    // ApplyThrowForce asks for this handler by name, so the string here and the one given to later
    // must stay the same.
    it.handler("Burst", &Grenade::Burst);
});

/// Shots that leave together do not stop each other.
static void letShotsPass() {
    // A local static is initialised on the first call only, so the layer rule is set once, however
    // many shots follow.
    static const bool done = [] {
        int weapons = layerNamed("Weapon");
        Physics::ignoreLayers(weapons, weapons);
        return true;
    }();
    (void)done;
}

// The length of direction counts: a unit vector with m_InitialSpeed 20 adds 20 units a second. An
// object without a Body still gets its owner and clocks, and so still expires, but nothing here
// moves it.
void Projectile::Initialize(Vec3 direction, Vec3 torque, Ref<Object> originator, Ref<Object> targetTrm, bool EnemyTypeNoHit, EnemyType enemyType) {
    letShotsPass();
    EnemyTypeNoHitFlag = EnemyTypeNoHit;
    m_EnemyType = enemyType;
    originator_ = originator;
    target_ = targetTrm;
    // Both clocks start now, so age counts from this launch and a seeker without a target may
    // search in its first physics step.
    born_ = retargetAt_ = Time::now();
    // The list is taken once at launch; whoever gets the tag later is not found during this
    // flight.
    if (!target_ && m_ProjectileType == ProjectileType::Seeker) enemyList = World::findTagged(m_SeekTag);
    if (fadeoutScale) SizeY = object()->localScale().y;

    auto body = object()->get<Body>();
    if (!body) return;
    // A kinematic body does not answer to pushes, so this comes before them. The old velocity is
    // cleared next, because each push adds to what is there.
    body->setKinematic(false);
    body->setVelocity({});
    // Has to come before the first push, or the shot could strike the collider it starts in.
    PassThrough(originator);
    if (m_InitialSpeed != 0) {
        body->push(direction * m_InitialSpeed, Body::Push::VelocityChange);
        body->spinLocal(torque, Body::Push::VelocityChange);
    }
    if (m_ProjectileType == ProjectileType::Ball) ThrowBall(*body);
    // Adds to the first push: with m_Speed 10 it gives 10 units a second ahead and 1 upwards.
    if (m_ProjectileType == ProjectileType::UpAndFall) body->push(object()->forward() * m_Speed + object()->up(), Body::Push::VelocityChange);
}

/// A used one may have been shot by whom it is meant for now.
void Projectile::PassThrough(const Ref<Object>& shooter) {
    // Stores the new shooter's colliders and takes out the former ones in one step. Without a
    // shooter the new list is empty, so old exemptions are lifted and none are added.
    auto before = std::exchange(passes_, shooter ? shooter->allInChildren<Collider>(true) : std::vector<Ref<Collider>>());
    for (auto& one : object()->allInChildren<Collider>(true)) {
        one->setEnabled(true);
        // Lift the old pairs before setting the new ones. If the same shooter fires again, its
        // colliders are in both lists, and the other order would make the shot hit its own
        // shooter.
        for (auto& old : before)
            if (old) one->ignore(old, false);
        for (auto& own : passes_) one->ignore(own);
    }
}

/// The player's ball goes to the first enemy, everybody else's to the player.
void Projectile::ThrowBall(Body& body) {
    auto town = TownPlayer::here();
    Ref<Object> target = isPlayer ? (enemyList.empty() ? nullptr : enemyList[0]) : (town ? town->m_Character : nullptr);
    // Turns first, since the push below reads forward. Without a target the ball keeps the
    // direction it was spawned with.
    if (target) object()->lookAt(target->position());
    // The upper bound of a whole-number range is left out, so the factor is 1 or 2 and the lift 0
    // to 9. With m_Speed 10 the ball gets 10 or 20 ahead.
    Vec3 way = object()->forward() * (m_Speed * static_cast<float>(Chance::range(1, 3))) + object()->up() * static_cast<float>(Chance::range(0, 10));
    body.push(way, Body::Push::VelocityChange);
}

// Goes through the whole list and passes over entries that are null. At equal distance the earlier
// one stays; the result is null if nobody is left.
static Ref<Object> nearestOf(const std::vector<Ref<Object>>& all, Vec3 to) {
    Ref<Object> best;
    for (auto& one : all)
        if (one && (!best || distance(one->position(), to) < distance(best->position(), to))) best = one;
    return best;
}

void Projectile::onPhysicsStep() {
    // Leaves at once, so a shot past its time is neither shrunk nor steered.
    if (Time::now() - born_ > m_Lifespan) return ObjectPool::Destroy(object());
    if (fadeoutScale) {
        Vec3 size = object()->localScale();
        // Always scales from the height kept at launch, not from the present one, so the shrinking
        // is even: with m_Lifespan 10, at 2.5 seconds three quarters of SizeY are left.
        size.y = SizeY * (1 - static_cast<float>((Time::now() - born_) / m_Lifespan));
        object()->setLocalScale(size);
    }
    auto body = object()->get<Body>();
    if (m_ProjectileType != ProjectileType::Seeker || !body) return;
    constexpr float retarget = 0.5f, turn = 4;           // seconds; share a second
    // Searching measures the distance to everybody in the list, so it happens at most twice a
    // second, and only while there is no target.
    if (!target_ && Time::now() >= retargetAt_) {
        target_ = nearestOf(enemyList, object()->position());
        retargetAt_ = Time::now() + retarget;
    }
    // Aims one unit above the target's position, not at its base. Without a target it flies on
    // where it points.
    Vec3 way = target_ ? normalised(target_->position() + Up - object()->position()) : object()->forward();
    // Takes over a share of the wanted velocity in each step, so it flies a curve. With steps of
    // 0.02 seconds the share is 4 * 0.02, or 8 percent.
    body->setVelocity(lerp(body->velocity(), way * m_Speed, turn * Time::physicsStep()));
}

void Projectile::onCollisionEnter(const Contact& collision) {
    auto behaviour = collision.otherObject ? collision.otherObject->get<CharacterAI>() : nullptr;
    // Returns before Collide and before the destroying, so the shot flies on after touching its
    // own kind. Things without a CharacterAI are not exempt.
    if (EnemyTypeNoHitFlag && behaviour && behaviour->m_EnemyType == m_EnemyType) return;
    // A contact may bring no points; then the shot's own position and a zero normal stand in.
    bool point = !collision.points.empty();
    Collide(originator_, collision.otherObject, point ? collision.points[0].at : object()->position(), point ? collision.points[0].normal : Vec3{}, m_DestroyOnCollision);
    if (m_DestroyOnCollision) ObjectPool::Destroy(object());
}

// ---- Thrown, and bursting later ----

void Grenade::ApplyThrowForce(Ref<Object> thrower, Vec3 force, Vec3 torque) {
    thrower_ = thrower;
    if (auto body = object()->get<Body>()) {
        body->setKinematic(false);
        body->push(force, Body::Push::VelocityChange);
        body->spinLocal(torque, Body::Push::VelocityChange);
    }
    // Set outside the body check, so a grenade without a Body bursts as well.
    later("Burst", m_Lifespan);
}

void Grenade::Burst() {
    // The empty second argument means that nobody in particular was struck; position and upward
    // normal are the grenade's own.
    Collide(thrower_, {}, object()->position(), Up, true);
    ObjectPool::Destroy(object());
}
