#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <vector>

/// How the police answer violence: first whoever is near, then patrol cars, then more officers; and one day it is over.
class PoliceManager : public Component {
public:
    static inline Ref<PoliceManager> Instance;

    std::vector<Ref<Object>> PatoCars, SpawnPoint, SpawnPointSchool, SpawnPointKoban;
    Ref<Object> PoliceManCopy, PoliceWomanCopy, PoliceManLive, PoliceParent, RunawayPoint_Mizuumi;
    int  maxReinforcementBudget = 4, reinforcementBudget = 4, spawnWaves = 0, maxSpawnWaves = 3;
    List<Ref<Object>> reinforcements;
    Ref<Object> lastAttacker;

    static bool isOfficer(const Object& who);

    void CarTaken(Ref<Object> rider);                  ///< before their eyes
    void AskForCar();
    bool KeikanChase(bool nearOnly, Ref<Object> attacker);                           ///< true if somebody went after them
    void PoliceDie(Ref<Object> attacker);                             ///< calls for more, until the day's budget is spent
    void Hear(bool nearOnly, Ref<Object> attacker);                    ///< somebody has run here to tell on them
    void ResetPoliceMaxCnt();
    void ClearPolice();
    void EndChase();                                                   ///< everybody back to their day
    Ref<Object> LetOut(Object& car);                                   ///< a patrol car's officer, who goes on on foot
    void Recall(Object& officer, Ref<Object> to);                      ///< out of the fight, and there
    bool isChasing() const { return chasing_; }
    bool isAfter(const Object& who) const { return chasing_ && lastAttacker == &who; }

    void onWake() override { Instance = this; }
    void onStart() override;
    void Watch();
    void GoneHome();

private:
    struct Points { Ref<Object> carA, carB, officerA, officerB; };
    Points  PointsNear(Ref<Object> attacker) const;
    void    SendOfficer(Object& officer, Ref<Object> attacker);
    bool    DrivesHome(const Object& car) const;
    bool    DispatchPatrolCars(Ref<Object> attacker, const Points& from);
    int     ReviveFallen(const Points& at);
    Routine SpawnReinforcementsRoutine(Ref<Object> man, Ref<Object> woman);
    Ref<Object> SpawnOfficer(const Ref<Object>& original, const Ref<Object>& at);
    void    Calm(const Ref<Object>& officer) const;
    void    BackToTheirBeat() const;
    void    Begin(Ref<Object> attacker);
    void    LetOff(Object& officer);
    Ref<Object> OfficerBeside(const Object& who) const;
    void    NoRefugeInVehicles();
    static void TellOfReinforcements();
    void    SendCarsHome();
    std::vector<Ref<Object>> goHome_;                                  // officers who came for this one chase
    bool    chasing_ = false, byCar_ = false;
    Vec3    stands_;                                                   // the attacker there
    double  stood_ = 0;                                                // since then
    float   health_ = 0;                                               // the attacker's, a moment ago
    double  letOff_ = -1e9;                                            // the last attacker, with a bonk
    double  offence_ = 0, seen_ = 0;                                   // when the last one was, when somebody last saw the attacker
};

/// The zone round a police box: whoever flees into it tells on the player.
class PoliceRunawayKobanTrigger : public Component {
public:
    void onTriggerEnter(const Contact& visitor) override;

private:
    double lastReport_ = -10;
};
