#pragma once
#include "events/ufo_waves.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

class Health;
class Body;
class NavAgent;
class Particles;
class SimpleTurret;

/// The mind of saucers, octopuses and robots: it moves and shoots as the chapter of its programme says, and calls others.
class UFO_AI : public Component {
public:
    bool  OldUFO = false;                              ///< roams above the town by itself
    float Hovers = 0;                                  ///< metres above the ground; 0: it walks
    float speed = 1, seekRate = 2;                     ///< metres a second; how quickly it turns
    UFOMoveMode isMoveMode = UFOMoveMode::Stop;
    Ref<Object> GotoPos;                               ///< where it takes off to, flies or lands
    Ref<Object> target;
    std::string seekTag = "Player";                    ///< whom it is after
    float targetListUpdateRate = 10;                   ///< seconds after which it looks round for another one
    bool  UpdateListOnStart = false;                   ///< also if it does not chase anybody yet
    bool  AddEnemyListNotEvent = false;                ///< it fights the player outside of missions, too
    bool  isBoss = false;                              ///< the mission is not won without it
    bool  AttackON = true;
    bool  SpeedBounce = false;                         ///< it chases in leaps: slower and slower, then quick again
    bool  SpeedEffect = false;                         ///< its jet burns only while it is quick
    bool  AddForceFlag = false;                        ///< it is heavy: it gathers way, and rolls past who steps aside
    Ref<Particles>    JetParticle;
    Ref<SimpleTurret> m_SimpleTurret, m_SimpleTurret2; ///< its own, and another arm's
    bool  SpawnEffect = false;                         ///< those whom it calls appear in a sphere of light
    bool  AutoDestroy = false;                         ///< it bursts by itself
    float DestroyCount = 10;                           ///< after so many seconds
    bool  DamageCntON = false;                         ///< its immunity wears off
    int   DamageCnt = 5;                               ///< with so many hits
    float AttackWait = 2;                              ///< seconds between two volleys
    float AttackCancelTime = 0;                        ///< as long is each of them; 0: one shot
    int   SpawnLimit = 0;                              ///< of those it has called as many may live at once; 0: any number
    bool  FinalWaveOnDead = false, DestroyChildEnemies = false, ExplosionEffectBoss = false;
    std::vector<Ref<Object>> EnemySpawnPoint;
    std::vector<Waves>       waves;
    List<Ref<Object>>        SpawnedObj;

    void UpdateEnemyList();                            ///< looks for the player
    void Damage();                                     ///< a hit has landed
    void Reset();                                      ///< as good as new
    void StartWave(int number);
    int  wave() const { return wave_; }

    void onWake() override;
    void onStart() override;
    void onPhysicsStep() override;
    void onDisable() override;
    void OnDeath();
    void Explode();
    void RigidbodyON();                                ///< it comes down
    void StopTurrets();
    void JoinBattleList();

private:
    void RunWave();
    void Spawn();
    void Move();
    void Roam();
    void RageMore();
    void Shoot();
    void Tour();
    void Chase();
    void Swoop();
    void Leap();
    void GoStraight();
    void Roll();
    void FlyTo(Vec3 to);
    static bool isAlive(const Ref<Object>& one);
    int  alive() const;
    Vec3 aboveGround(Vec3 at) const;
    Vec3 onFoot(Vec3 at) const;
    Ref<Health>       health_;
    Ref<Body>         body_;
    Ref<NavAgent>     feet_;
    bool  spawnNow_ = false;
    int   wave_ = 0, spawned_ = 0, point_ = 0, stage_ = 0, bangs_ = 0;
    float baseSpeed_ = 0, age_ = 0;
    float waveTime_ = 0, spawnTime_ = 0, roamTime_ = 0, shotTime_ = 0, lookTime_ = 0, targetTime_ = 0;
    Vec3  way_;
};
