#pragma once
#include "platform/ref.hpp"

#include <string>
#include <vector>

class Object;

enum class UFOMoveMode { Stop, TakeOff, Fly, Landing, Die, None, Yuragi, Chase, MoveLoop, Goto, MoveToPlayerPosInstant };
enum class WaveCondition { None, TimeCount, Time20, Time30, Time40, Time50, Time60, Time90, Time120, Time180, DefeatEnemiesAll, DefeatEnemiesHalf,
                           DefeatEnemiesAlmost, DefeatEnemyOne, AttackMe, AttackEnemy, GetCloser, GotoTarget, HasSpawn, DestroyMe };
enum class UFOWaveKind { None, UFOGoldWave1, OctopusWave, UFOGoldWave3, BlackSphere1, BlackSphere2, BlackSphere3, BlackSphere4 };
enum class UFOEnemyKind { Hokou2A, Hokou2B, Hokou2C, UFOminiA, UFOminiB, UFOhage, UFOgold, Robo_Kabocha, Robo_KabochaMini, Robo_Tire, UFO_ToriGreen,
                          UFO_BlackSphere, TakoZako, TakoSpeed, TakoBoss, TakoMake, YellowShecker, UFO_BlackSphere2, UFO_BlackSphere3,
                          UFO_BlackSphere4, TakoMake2, ToriSpeed1, Robo_TireAttackEnemy, ToriSpeed2 };

/// One chapter of an enemy's programme: how it moves, whom it calls, and what ends it.
struct Waves {
    WaveCondition WaveEndType = WaveCondition::None;
    float TimeLimit = 0, SpeedSet = 1;                 ///< seconds; metres a second
    std::vector<UFOEnemyKind> enemyTypes;
    bool  InvincibleWave = false, Muteki = false;
    std::vector<Ref<Object>> MovePoint;
    std::string Points;                                ///< or the town's points of that name, numbered from 1
    UFOMoveMode wmovemode = UFOMoveMode::None;
    float SpawnInterval = 2;
    bool  SpawnLoop = false, SpawnedEnemyChase = true;
    bool  SpawnedOnMoved = false;                      ///< it calls one wherever it arrives
    UFOWaveKind waveType = UFOWaveKind::None;          ///< the programme of those whom it calls
    bool  BossBGMStart = false;

    /// The programme of that name in content/objects/Waves.tsv; an unknown one is empty.
    static const std::vector<Waves>& named(const std::string& programme);
};
