/*
 * Drives an enemy through a list of waves, each of which sets how it moves, how fast, whether it
 * can be hurt, whom it calls and what ends it. onStart begins the first; each physics step then
 * checks the current wave, moves and shoots. A wave ends in RunWave by time or by its guests, in
 * Damage by hits and in Tour on arrival, and all three go on through StartWave. Death stops these
 * steps, so OnDeath does at once what must still happen.
 */
#include "events/ufo_ai.hpp"

#include "combat/barrier_script.hpp"
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/simple_turret.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "events/ufo.hpp"
#include "music/sound_manager.hpp"
#include "npc/orders.hpp"
#include "platform/events.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

// The handler names are the strings that listen, later and cancel use below; rename both together.
static const Register<UFO_AI> type("UFO_AI", [](Fields<UFO_AI>& it) {
    it.field("OldUFO", &UFO_AI::OldUFO);
    it.field("Hovers", &UFO_AI::Hovers);
    it.field("speed", &UFO_AI::speed);
    it.field("seekRate", &UFO_AI::seekRate);
    it.field("isMoveMode", &UFO_AI::isMoveMode);
    it.field("GotoPos", &UFO_AI::GotoPos);
    it.field("isBoss", &UFO_AI::isBoss);
    it.field("AttackON", &UFO_AI::AttackON);
    it.field("seekTag", &UFO_AI::seekTag);
    it.field("targetListUpdateRate", &UFO_AI::targetListUpdateRate);
    it.field("UpdateListOnStart", &UFO_AI::UpdateListOnStart);
    it.field("AddEnemyListNotEvent", &UFO_AI::AddEnemyListNotEvent);
    it.field("SpeedBounce", &UFO_AI::SpeedBounce);
    it.field("SpeedEffect", &UFO_AI::SpeedEffect);
    it.field("AddForceFlag", &UFO_AI::AddForceFlag);
    it.field("JetParticle", &UFO_AI::JetParticle);
    it.field("m_SimpleTurret2", &UFO_AI::m_SimpleTurret2);
    it.field("SpawnEffect", &UFO_AI::SpawnEffect);
    it.field("AutoDestroy", &UFO_AI::AutoDestroy);
    it.field("DestroyCount", &UFO_AI::DestroyCount);
    it.field("DamageCntON", &UFO_AI::DamageCntON);
    it.field("DamageCnt", &UFO_AI::DamageCnt);
    it.field("AttackWait", &UFO_AI::AttackWait);
    it.field("AttackCancelTime", &UFO_AI::AttackCancelTime);
    it.field("SpawnLimit", &UFO_AI::SpawnLimit);
    it.field("FinalWaveOnDead", &UFO_AI::FinalWaveOnDead);
    it.field("DestroyChildEnemies", &UFO_AI::DestroyChildEnemies);
    it.field("ExplosionEffectBoss", &UFO_AI::ExplosionEffectBoss);
    it.field("EnemySpawnPoint", &UFO_AI::EnemySpawnPoint);
    it.handler("Damage", &UFO_AI::Damage);
    it.handler("OnDeath", &UFO_AI::OnDeath);
    it.handler("Explode", &UFO_AI::Explode);
    it.handler("RigidbodyON", &UFO_AI::RigidbodyON);
    it.handler("UpdateEnemyList", &UFO_AI::UpdateEnemyList);
    it.handler("StopTurrets", &UFO_AI::StopTurrets);
    it.handler("JoinBattleList", &UFO_AI::JoinBattleList);
});

// An empty reference counts as not alive, so a guest that was destroyed is as good as beaten when
// a wave counts.
bool UFO_AI::isAlive(const Ref<Object>& one) {
    return one && !knockedOut(one);
}

void UFO_AI::onWake() {
    health_ = object()->get<Health>();
    body_ = object()->get<Body>();
    if (!JetParticle) JetParticle = object()->get<Particles>();
    if (!m_SimpleTurret) m_SimpleTurret = object()->get<SimpleTurret>();
    object()->events().listen("OnHealthDamageDetails", this, "Damage");
    object()->events().listen("OnDeath", this, "OnDeath");
}

void UFO_AI::onStart() {
    baseSpeed_ = speed;
    if (Hovers == 0 && isMoveMode == UFOMoveMode::Chase && !feet_) {
        feet_ = object()->get<NavAgent>() ? object()->get<NavAgent>() : object()->add<NavAgent>();
        feet_->Speed = speed;
        feet_->StoppingDistance = 3;
        // The agent must not move the object itself, or it would work against the body that Roll
        // pushes. Roll reports the real position back to it each step.
        if (AddForceFlag) {                            // a wheel; its feet only know the way
            constexpr float drag = .6f;
            feet_->UpdatesPosition = feet_->UpdatesRotation = false;
            object()->get<Collider>()->setMaterial({.friction = 0});
            body_->setKinematic(false);
            body_->setDrag(drag);
        }
    }
    if (AddEnemyListNotEvent) later("JoinBattleList", 1);
    if (UpdateListOnStart) later("UpdateEnemyList", 2);
    auto mission = UFOMissionManager::Instance;
    if (isBoss && mission && !mission->Enemies.holds(object())) mission->Enemies.add(object());
    if (!waves.empty()) StartWave(0);
}

// With any tag but the player's it takes the first living one found, not the nearest. The old
// target is dropped first, so if nobody fits there is none. Both timers start again, so Chase
// waits its full time before it looks round anew.
void UFO_AI::UpdateEnemyList() {
    auto town = TownPlayer::here();
    target = seekTag == "Player" && town ? town->m_Character : Ref<Object>();
    lookTime_ = targetTime_ = 0;
    if (seekTag == "Player") return;
    for (auto& one : World::findTagged(seekTag))
        if (one != object() && isAlive(one)) return void(target = one);
}

// It is called a second after the start, and by then it may already be beaten.
void UFO_AI::JoinBattleList() {
    if (TownMusic::here() && health_->IsAlive()) TownMusic::now().BattleCntAdd(object(), true);
}

void UFO_AI::Reset() {
    object()->setActive(true);
    health_->SetHealthAmount(health_->m_MaxHealth);
    object()->events().raise("OnRespawn");
    // RageMore and Explode count with these, and would otherwise go on from where the last life
    // ended.
    stage_ = bangs_ = 0;
    // A fall still pending from OnDeath would drop it again just after it has come back.
    cancel("RigidbodyON");
    if (body_) {
        body_->setKinematic(true);
        body_->setFreeze(Body::All);
    }
    // Roam gets bored at 10 seconds, so from 8 it picks its next move after two.
    roamTime_ = 8;                                     // it does not hang about for long
    isMoveMode = UFOMoveMode::Fly;
    setEnabled(true);
}

// ---- Its programme ----

void UFO_AI::StartWave(int number) {
    // Set before the range check on purpose: after the last of three waves wave_ is 3, and
    // RunWave, Damage and Tour then do nothing. Speed, mode and immunity stay as the last wave
    // left them.
    wave_ = number;
    if (wave_ < 0 || wave_ >= static_cast<int>(waves.size())) return;
    auto& wave = waves[static_cast<size_t>(wave_)];
    health_->m_Invincible = wave.InvincibleWave;
    health_->m_Muteki = wave.Muteki;
    if (auto shield = object()->inChildren<BarrierScript>(true)) wave.InvincibleWave ? shield->BarrierStart() : shield->BarrierEnd();
    speed = baseSpeed_ = wave.SpeedSet;
    isMoveMode = wave.wmovemode;
    point_ = spawned_ = 0;
    spawnNow_ = false;
    // Looks for the name with 1, 2, 3 and so on, and stops at the first gap: with 1, 2 and 4 in
    // the scene only two points are found. They are kept in the wave, so a second start does not
    // search again.
    if (wave.MovePoint.empty() && !wave.Points.empty())
        for (int i = 1; auto point = World::find(wave.Points + std::to_string(i)); i++) wave.MovePoint.push_back(point);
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
    // Taken before this step's call, so a wave that ends with HasSpawn ends one step after its
    // last guest. An empty list counts as called at once, which also keeps the % below from
    // dividing by zero.
    bool called = spawned_ >= all;
    if (!called && (std::exchange(spawnNow_, false) || spawnTime_ > wave.SpawnInterval)) {
        // Starts again even if the limit forbids a guest, so the next try comes a whole interval
        // later.
        spawnTime_ = 0;
        if (SpawnLimit < 1 || alive() < SpawnLimit) Spawn();
        // Back to 0 after the last kind, so called never becomes true, and such a wave can't end
        // by its guests, only by time, hits or arrival.
        if (wave.SpawnLoop) spawned_ %= all;
    }
    bool over = false;
    switch (wave.WaveEndType) {
    case WaveCondition::TimeCount: over = waveTime_ > wave.TimeLimit; break;
    // alive() also counts guests of earlier waves, so those must be beaten too.
    case WaveCondition::DefeatEnemiesAll: over = called && alive() == 0; break;
    // Whole numbers: of 6 guests (6 - 1) / 2 = 2 must be gone, so it ends with 4 alive. With 1 or
    // 2 guests the bound is 0.
    case WaveCondition::DefeatEnemiesHalf: over = called && all - alive() >= (all - 1) / 2; break;
    case WaveCondition::HasSpawn: over = called; break;
    default: break;
    }
    if (over) StartWave(wave_ + 1);
}

/// Below there, on a street rather than on a roof.
Vec3 UFO_AI::onFoot(Vec3 at) const {
    // The search starts at the target's height, not the saucer's, so that it finds the ground the
    // target walks on.
    constexpr float round = 15;
    Vec3 street;
    bool known = target && Navigation::nearest({at.x, target->position().y, at.z}, round, &street);
    return known ? street : aboveGround(at);
}

/// They appear below it, or round about if it has places for them.
void UFO_AI::Spawn() {
    auto mission = UFOMissionManager::Instance;
    auto& wave = waves[static_cast<size_t>(wave_)];
    if (!mission || wave.enemyTypes.empty()) return;
    auto one = mission->GetEnemyObj(wave.enemyTypes[static_cast<size_t>(spawned_) % wave.enemyTypes.size()]);
    // spawned_ has not been raised yet, so the same kind is tried again next time.
    if (!one) return;
    float beside = wave.SpawnedOnMoved ? 0 : 5;
    // Each guest stands 70 degrees further round a circle of 5 metres: 0, 70, 140. If the wave
    // calls them at its points, they come straight below.
    Vec3 at = object()->position() + Quat::angles(0, static_cast<float>(spawned_) * 70, 0) * Forward * beside;
    if (!EnemySpawnPoint.empty()) at = EnemySpawnPoint[static_cast<size_t>(spawned_) % EnemySpawnPoint.size()]->position();
    spawned_++;
    auto mind = one->get<UFO_AI>();
    one->setPosition(mind && mind->Hovers > 0 ? at : onFoot(at));
    if (!mind && target) Orders::fight(*one, target);
    if (mind && wave.SpawnedEnemyChase) {
        mind->isMoveMode = UFOMoveMode::Chase;
        mind->UpdateEnemyList();
    }
    // Must be in place before the guest's onStart, which begins its first wave.
    if (mind && wave.waveType != UFOWaveKind::None) mind->waves = mission->GetWaves(wave.waveType);
    // Keeps the list from growing without end in a looping wave; those knocked out but still there
    // stay in it.
    std::erase_if(SpawnedObj.items(), [](auto& gone) { return !gone; });
    if (auto effects = ParticleManager::Instance; effects && SpawnEffect)
        for (auto kind : {ParticleKind::SphereRe3, ParticleKind::SphereRe2}) effects->MakeParticle(one, kind, true, false);
    SpawnedObj.add(one);
    mission->Joined(one, *object(), wave.SpawnLoop);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("debuff (5)", one->position());
}

void UFO_AI::onPhysicsStep() {
    if (!health_ || !health_->IsAlive()) return;
    age_ += Time::step();
    if (AutoDestroy && age_ > DestroyCount) return health_->Damage(health_->m_MaxHealth, object()->position(), -Up);
    // Before Roam and Move, so that a new wave's mode and speed count in this very step. A call
    // that Tour asks for is met in the next one.
    RunWave();
    Roam();
    Move();
    Shoot();
}

// ---- Hits, and its end ----

void UFO_AI::Damage() {
    if (!target) UpdateEnemyList();
    // Hits count only while it is immune: with DamageCnt at 5 the fifth one ends the immunity.
    if (DamageCntON && health_->m_Muteki && --DamageCnt <= 0) health_->m_Muteki = false;
    if (wave_ < 0 || wave_ >= static_cast<int>(waves.size())) return;
    auto end = waves[static_cast<size_t>(wave_)].WaveEndType;
    if (end == WaveCondition::AttackMe || (end == WaveCondition::DestroyMe && !health_->IsAlive())) StartWave(wave_ + 1);
}

void UFO_AI::OnDeath() {
    constexpr float falls = .5f;
    // The volley's own timer is no longer needed, as the guns stop right here.
    cancel("StopTurrets");
    StopTurrets();
    if (feet_) feet_->setEnabled(false);
    // RunWave no longer runs for the dead, so Spawn is called directly, and one guest of the last
    // wave comes.
    if (FinalWaveOnDead && !waves.empty()) {
        StartWave(static_cast<int>(waves.size()) - 1);
        Spawn();
    }
    // Not after a final wave, or the guest just called would die as well.
    if (DestroyChildEnemies && !FinalWaveOnDead)
        for (auto& one : SpawnedObj)
            if (isAlive(one)) one->get<Health>()->InstantDeath();
    if (body_ && Hovers > 0) later("RigidbodyON", falls);
    if (ExplosionEffectBoss) Explode();
    // Last, so that Joined has already told the mission of a guest called above.
    if (auto mission = UFOMissionManager::Instance) mission->ClearCheck();
}

void UFO_AI::RigidbodyON() {
    body_->setFreeze(Body::None);
    body_->setUsesGravity(true);
    body_->setKinematic(false);
}

// Calls itself until five bangs are done: at 0, 0.5, 1, 1.5 and 2 seconds. Without the particle
// there is still the sound.
void UFO_AI::Explode() {
    constexpr int   bangs = 5;
    constexpr float apart = .5f, around = 2;
    if (auto original = Resources::object("Particle/ExplosiveShare")) {
        auto bang = copy(original, object()->position() + Vec3{Chance::range(-around, around), Chance::range(0.f, around), Chance::range(-around, around)}, {});
        bang->destroy(3);
    }
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("fireboo2", object()->position());
    if (++bangs_ < bangs) later("Explode", apart);
}

/// Who goes takes along whom it has called.
void UFO_AI::onDisable() {
    // If the object is still active, only this component was switched off, and the guests stay.
    if (object()->active() || !DestroyChildEnemies) return;
    for (auto& one : SpawnedObj)
        if (one) one->destroy();
}
