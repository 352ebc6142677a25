/*
 * Runs an enemy through a list of waves, each of which sets its speed, its way of moving, its
 * protection and whom it calls. While it lives, a physics step goes through age, wave, roaming,
 * moving and shooting in that order, so a mode or goal chosen early is acted on in the same step.
 * Hits and death arrive as events and can also change the wave. The wave number, the move mode and
 * the target are what these parts share.
 */
#include "traffic/ufo_ai.hpp"

#include "combat/particle_manager.hpp"
#include "core/localize.hpp"
#include "core/town_music.hpp"
#include "music/sound_manager.hpp"
#include "npc/student_manager.hpp"
#include "platform/events.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "player/health.hpp"
#include "player/simple_turret.hpp"
#include "player/town_messages.hpp"
#include "player/town_player.hpp"
#include "traffic/barrier_script.hpp"
#include "traffic/ufo.hpp"

static const Register<UFO_AI> type("UFO_AI", [](Fields<UFO_AI>& it) {
    it.field("OldUFO", &UFO_AI::OldUFO);
    it.field("Hovers", &UFO_AI::Hovers);
    it.field("speed", &UFO_AI::speed);
    it.field("seekRate", &UFO_AI::seekRate);
    it.field("isMoveMode", &UFO_AI::isMoveMode);
    it.field("GotoPos", &UFO_AI::GotoPos);
    it.field("isBoss", &UFO_AI::isBoss);
    it.field("AttackON", &UFO_AI::AttackON);
    it.field("SpeedBounce", &UFO_AI::SpeedBounce);
    it.field("SpawnEffect", &UFO_AI::SpawnEffect);
    it.field("AutoDestroy", &UFO_AI::AutoDestroy);
    it.field("DestroyCount", &UFO_AI::DestroyCount);
    it.field("DamageCntON", &UFO_AI::DamageCntON);
    it.field("DamageCnt", &UFO_AI::DamageCnt);
    it.field("AttackWait", &UFO_AI::AttackWait);
    it.field("SpawnLimit", &UFO_AI::SpawnLimit);
    it.field("FinalWaveOnDead", &UFO_AI::FinalWaveOnDead);
    it.field("DestroyChildEnemies", &UFO_AI::DestroyChildEnemies);
    it.field("ExplosionEffectBoss", &UFO_AI::ExplosionEffectBoss);
    it.field("EnemySpawnPoint", &UFO_AI::EnemySpawnPoint);
    it.handler("Damage", &UFO_AI::Damage);
    it.handler("OnDeath", &UFO_AI::OnDeath);
    it.handler("Explode", &UFO_AI::Explode);
});

static bool isAlive(const Ref<Object>& one) {
    auto health = one ? one->get<Health>() : nullptr;
    return health && health->IsAlive();
}

void UFO_AI::onWake() {
    health_ = object()->get<Health>();
    turret_ = object()->get<SimpleTurret>();
    object()->events().listen("OnHealthDamageDetails", this, "Damage");
    object()->events().listen("OnDeath", this, "OnDeath");
}

void UFO_AI::onStart() {
    // SpeedBounce lets speed run down while chasing and then comes back to this value.
    baseSpeed_ = speed;
    // Just a chaser without hover height gets a navigation agent here, and one that is already
    // there is taken over.
    if (Hovers == 0 && isMoveMode == UFOMoveMode::Chase && !feet_) {
        feet_ = object()->get<NavAgent>() ? object()->get<NavAgent>() : object()->add<NavAgent>();
        feet_->Speed = speed;
        feet_->StoppingDistance = 3;
    }
    auto mission = UFOMissionManager::Instance;
    if (isBoss && mission && !mission->Enemies.holds(object())) mission->Enemies.add(object());
    if (!waves.empty()) StartWave(0);
}

void UFO_AI::UpdateEnemyList() {
    auto town = TownPlayer::here();
    target = town ? town->m_Character : Ref<Object>();
    lookTime_ = 0;
}

// With stage_ at 0 the speed steps count anew, with bangs_ at 0 the full row of explosions. Of the
// 10 seconds until Roam picks a place 8 are already gone.
void UFO_AI::Reset() {
    object()->setActive(true);
    health_->SetHealthAmount(health_->m_MaxHealth);
    object()->events().raise("OnRespawn");
    stage_ = bangs_ = 0;
    roamTime_ = 8;                                     // it does not hang about for long
    isMoveMode = UFOMoveMode::Stop;
    setEnabled(true);
}

// ---- Its programme ----

void UFO_AI::StartWave(int number) {
    wave_ = number;
    // A number past the last is kept and ends the programme: RunWave and Damage then start no more
    // waves.
    if (wave_ < 0 || wave_ >= static_cast<int>(waves.size())) return;
    auto& wave = waves[static_cast<size_t>(wave_)];
    health_->m_Invincible = wave.InvincibleWave;
    health_->m_Muteki = wave.Muteki;
    if (auto shield = object()->inChildren<BarrierScript>(true)) wave.InvincibleWave ? shield->BarrierStart() : shield->BarrierEnd();
    speed = baseSpeed_ = wave.SpeedSet;
    isMoveMode = wave.wmovemode;
    // Those called earlier stay in SpawnedObj, so they still count as alive in the new wave.
    point_ = spawned_ = 0;
    waveTime_ = spawnTime_ = 0;
    if (isMoveMode == UFOMoveMode::Chase) UpdateEnemyList();
    if (!wave.BossBGMStart || !TownMusic::here()) return;
    TownMusic::now().Play_BGM_BattleUFOmissionB();
    TownMessages::now().MessageAdd(Localize::FindKey("巨大ＵＦＯを倒せ！"), 3);
}

int UFO_AI::alive() const { return static_cast<int>(std::count_if(SpawnedObj.begin(), SpawnedObj.end(), isAlive)); }

void UFO_AI::RunWave() {
    if (wave_ < 0 || wave_ >= static_cast<int>(waves.size())) return;
    auto& wave = waves[static_cast<size_t>(wave_)];
    waveTime_ += Time::step();
    spawnTime_ += Time::step();
    int  all = static_cast<int>(wave.enemyTypes.size());
    // An empty list counts as all called, which also keeps the remainder below from dividing by 0.
    // With SpawnLoop spawned_ wraps to 0 on reaching the full count, so a wave with enemies then
    // ends by time or through Damage.
    bool called = spawned_ >= all;
    if (!called && spawnTime_ > wave.SpawnInterval) {
        // Also when the limit forbids a spawn: the next try waits a full interval.
        spawnTime_ = 0;
        if (SpawnLimit < 1 || alive() < SpawnLimit) Spawn();
        if (wave.SpawnLoop) spawned_ %= all;
    }
    bool over = false;
    switch (wave.WaveEndType) {
    case WaveCondition::TimeCount: over = waveTime_ > wave.TimeLimit; break;
    case WaveCondition::DefeatEnemiesAll: over = called && alive() == 0; break;
    // Half is rounded down: with 5 to call it ends at 2 alive.
    case WaveCondition::DefeatEnemiesHalf: over = called && alive() <= all / 2; break;
    case WaveCondition::HasSpawn: over = called; break;
    default: break;
    }
    if (over) StartWave(wave_ + 1);
}

/// They appear below it, or round about if it has places for them.
void UFO_AI::Spawn() {
    auto mission = UFOMissionManager::Instance;
    auto& wave = waves[static_cast<size_t>(wave_)];
    if (!mission || wave.enemyTypes.empty()) return;
    auto one = mission->GetEnemyObj(wave.enemyTypes[static_cast<size_t>(spawned_) % wave.enemyTypes.size()]);
    if (!one) return;
    // A ring of 5 metres, each 70 degrees on from the last: 0, 70, 140 and so on, with the seventh
    // at 60, between those before it.
    Vec3 at = object()->position() + Quat::angles(0, static_cast<float>(spawned_) * 70, 0) * Forward * 5;
    if (!EnemySpawnPoint.empty()) at = EnemySpawnPoint[static_cast<size_t>(spawned_) % EnemySpawnPoint.size()]->position();
    // Reached just when there is an enemy to place, so after a failed call the same kind is tried
    // again.
    spawned_++;
    auto mind = one->get<UFO_AI>();
    one->setPosition(mind && mind->Hovers > 0 ? at : aboveGround(at));
    if (auto school = StudentManager::Instance; school && school->EnemyParent) one->setParent(school->EnemyParent);
    if (mind && wave.SpawnedEnemyChase) {
        mind->isMoveMode = UFOMoveMode::Chase;
        mind->UpdateEnemyList();
    }
    if (mind && wave.waveType != UFOWaveKind::None) mind->waves = mission->GetWaves(wave.waveType);
    std::erase_if(SpawnedObj.items(), [](auto& gone) { return !gone; });
    if (auto effects = ParticleManager::Instance; effects && SpawnEffect)
        for (auto kind : {ParticleKind::SphereRe3, ParticleKind::SphereRe2}) effects->MakeParticle(one, kind, true, false);
    SpawnedObj.add(one);
    mission->Joined(one);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("debuff (5)", one->position());
}

// ---- Moving ----

Vec3 UFO_AI::aboveGround(Vec3 at) const {
    static const uint32_t solid = QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider", "Ragdoll", "Tree", "Plants"});
    RayHit ground;
    // It starts at least 40 high, so ground above a low point is found too, and ignores
    // characters, trees and plants. Without ground the point comes back as it was, with no hover
    // height added.
    bool   found = Physics::ray({at.x, std::max(at.y, 40.f), at.z}, -Up, &ground, 120, solid, Triggers::Ignore, object());
    return found ? ground.point + Up * Hovers : at;
}

void UFO_AI::onPhysicsStep() {
    // The dead run no waves, which is why OnDeath has to call Spawn itself.
    if (!health_ || !health_->IsAlive()) return;
    age_ += Time::step();
    if (AutoDestroy && age_ > DestroyCount) return health_->Damage(health_->m_MaxHealth, object()->position(), -Up);
    RunWave();
    Roam();
    Move();
    Shoot();
}

/// Softly: it swings into each new way.
void UFO_AI::FlyTo(Vec3 to) {
    Vec3  at = object()->position(), on = to - at;
    // Within speed metres of the goal it slows: at speed 9 with 3 metres left it aims for 3 metres
    // a second.
    float far = length(on), pace = std::min(speed, far);
    way_ = lerp(way_, normalised(on) * pace, seekRate * Time::step());
    object()->setPosition(at + way_ * Time::step());
    Vec3 look = flat(target ? target->position() - at : on);
    if (length(look) > .5f) object()->setRotation(slerp(object()->rotation(), Quat::looking(look), clamp01(seekRate * Time::step())));
}

/// Where no ways are known it goes straight on, up to the next wall.
static void rollTo(Object& body, Vec3 to, float speed) {
    constexpr float near = 3, reach = 1.5f;
    Vec3 way = flat(to - body.position());
    if (length(way) < near) return;
    way = normalised(way);
    body.setRotation(Quat::looking(way));
    // A wall within 1.5 metres stops it, though it has already turned to the target.
    if (!Physics::ray(body.position() + Up, way, nullptr, reach, QueryLayers, Triggers::Ignore, &body)) body.move(way * (speed * Time::step()));
}

void UFO_AI::Move() {
    constexpr float lookEvery = .5f, keepsOff = 7, there = 1.5f, gap = 2.5f, tires = 1;        // the last in metres a second squared
    switch (isMoveMode) {
    case UFOMoveMode::Chase:
        // From 5 it falls by 1 each second, and below 0 it jumps back to 5.
        if (SpeedBounce && (speed -= tires * Time::step()) < 0) speed = baseSpeed_;
        if (!target) return UpdateEnemyList();
        lookTime_ += Time::step();
        if (feet_ && !feet_->onMesh()) return rollTo(*object(), target->position(), speed);
        if (feet_) {
            // Between two looks the agent keeps the destination it has; it gets a new one about
            // twice a second.
            if (lookTime_ < lookEvery) return;
            feet_->setDestination(target->position());
            lookTime_ = 0;
            return;
        }
        if (Hovers > 0) {
            // While nothing can hurt it, it looks on from afar; then it comes down.
            auto  hull = object()->get<CapsuleCollider>();
            float wide = hull ? hull->radius() : 0, above = health_->m_Invincible ? 2 * wide : 0;
            Vec3  away = flat(object()->position() - target->position());
            // For a radius of 4: while invincible 14.5 metres off (4 + 2.5 + 8) and 8 higher,
            // otherwise 7 off, since 4 + 2.5 is less.
            FlyTo(target->position() + normalised(away) * std::max(keepsOff, wide + gap + above) + Up * (Hovers + above));
        }
        return;
    case UFOMoveMode::MoveLoop:
    case UFOMoveMode::Goto: {
        // After the last wave its number is out of range; the clamp keeps it on that wave's
        // points. Without waves it flies between the spawn points.
        auto& points = waves.empty() ? EnemySpawnPoint : waves[static_cast<size_t>(std::clamp(wave_, 0, static_cast<int>(waves.size()) - 1))].MovePoint;
        if (point_ >= static_cast<int>(points.size())) return;
        Vec3 to = points[static_cast<size_t>(point_)]->position();
        FlyTo(to);
        if (distance(object()->position(), to) > there) return;
        // Goto leaves point_ past the end, so it stops moving there; the loop starts over.
        if (++point_ == static_cast<int>(points.size()) && isMoveMode == UFOMoveMode::MoveLoop) point_ = 0;
        return;
    }
    case UFOMoveMode::MoveToPlayerPosInstant:
        if (!target) UpdateEnemyList();
        if (target) object()->setPosition(target->position());
        return;
    case UFOMoveMode::TakeOff:
    case UFOMoveMode::Fly:
    case UFOMoveMode::Landing: {
        if (!GotoPos) return;
        Vec3 to = isMoveMode == UFOMoveMode::Landing ? aboveGround(GotoPos->position()) : GotoPos->position();
        FlyTo(to);
        // Taking off turns into flying and landing into standing still; flying goes on until
        // something else sets the mode.
        if (distance(object()->position(), to) < there) isMoveMode = isMoveMode == UFOMoveMode::TakeOff ? UFOMoveMode::Fly : isMoveMode == UFOMoveMode::Landing ? UFOMoveMode::Stop : isMoveMode;
        return;
    }
    default: return;
    }
}

/// The one over the town at night flies about as it likes, and gets quicker the less it has left.
void UFO_AI::Roam() {
    constexpr float bored = 10;
    if (!OldUFO || isMoveMode == UFOMoveMode::Chase) return;
    roamTime_ += Time::step();
    static const struct { float health, speed; } stages[] = {{.8f, 5}, {.5f, 7}, {.3f, 9}, {.15f, 12}};
    // One heavy hit can take several steps: from full to 40 percent passes .8 and .5, so speed
    // becomes 7. Healing does not bring stage_ back, but Reset does.
    while (stage_ < 4 && health_->m_CurrentHealth < health_->m_MaxHealth * stages[stage_].health) {
        speed = stages[stage_++].speed;
        UpdateEnemyList();
    }
    if (roamTime_ < bored) return;
    roamTime_ = 0;
    auto night = UFOManager::Instance;
    if (!night || night->UFO_RandomPoint.empty()) return;
    auto&  points = night->UFO_RandomPoint;
    size_t here = static_cast<size_t>(std::ranges::min_element(points, {}, [&](auto& one) { return distance(one->position(), object()->position()); }) - points.begin());
    // A step of 1 to size - 1 leads away from the nearest point: of 5 with number 3 nearest, 4 on
    // is 7, which is number 2. A lone point is taken again.
    GotoPos = points[(here + static_cast<size_t>(Chance::range(1, std::max(static_cast<int>(points.size()), 2)))) % points.size()];
    isMoveMode = Chance::range(0, 3) ? UFOMoveMode::Fly : UFOMoveMode::Landing;
}

void UFO_AI::Shoot() {
    constexpr float far = 30;
    if (!turret_ || !AttackON || !target) return;
    // Runs on while the target is too far away, so a shot that is due comes as soon as it is near.
    shotTime_ += Time::step();
    if (shotTime_ < AttackWait || !isAlive(target) || distance(target->position(), object()->position()) > far) return;
    shotTime_ = 0;
    turret_->m_TargetTransform = target;
    turret_->FireRangeON = false;
    turret_->CheckForAttack();
}

// ---- Hits, and its end ----

void UFO_AI::Damage() {
    if (!target) UpdateEnemyList();
    // Counted just while m_Muteki holds: with DamageCnt at 3 the third hit takes it away.
    if (DamageCntON && health_->m_Muteki && --DamageCnt <= 0) health_->m_Muteki = false;
    if (wave_ < 0 || wave_ >= static_cast<int>(waves.size())) return;
    auto end = waves[static_cast<size_t>(wave_)].WaveEndType;
    if (end == WaveCondition::AttackMe || (end == WaveCondition::DestroyMe && !health_->IsAlive())) StartWave(wave_ + 1);
}

void UFO_AI::OnDeath() {
    if (feet_) feet_->setEnabled(false);
    if (FinalWaveOnDead && !waves.empty()) {
        StartWave(static_cast<int>(waves.size()) - 1);
        Spawn();
    }
    // After a final wave the one just called must live, and it stands in the same list.
    if (DestroyChildEnemies && !FinalWaveOnDead)
        for (auto& one : SpawnedObj)
            if (isAlive(one)) one->get<Health>()->InstantDeath();
    if (Hovers > 0 && !OldUFO)
        if (auto body = object()->get<Body>()) {       // it comes down
            body->setKinematic(false);
            body->setUsesGravity(true);
        }
    if (ExplosionEffectBoss) Explode();
    // Last, so that whoever the final wave called has already joined the mission.
    if (auto mission = UFOMissionManager::Instance) mission->ClearCheck();
}

void UFO_AI::Explode() {
    constexpr int   bangs = 5;
    constexpr float apart = .5f, around = 2;
    if (auto original = Resources::object("Particle/ExplosiveShare")) {
        auto bang = copy(original, object()->position() + Vec3{Chance::range(-around, around), Chance::range(0.f, around), Chance::range(-around, around)}, {});
        bang->destroy(3);
    }
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("fireboo2", object()->position());
    // Five bangs half a second apart, the last 2 seconds after the first.
    if (++bangs_ < bangs) later("Explode", apart);
}

/// Who goes takes along whom it has called.
void UFO_AI::onDisable() {
    // Switching off the component alone leaves them; the object itself must have gone inactive.
    if (object()->active() || !DestroyChildEnemies) return;
    for (auto& one : SpawnedObj)
        if (one) one->destroy();
}
