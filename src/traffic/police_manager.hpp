#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <vector>

/// How the police answer violence.
class PoliceManager : public Component {
public:
    static inline Ref<PoliceManager> Instance;

    std::vector<Ref<Object>> PatoCars, SpawnPoint, SpawnPointSchool, SpawnPointKoban;
    Ref<Object> PoliceManCopy, PoliceWomanCopy, PoliceManLive, PoliceParent, RunawayPoint_Mizuumi;
    int  maxReinforcementBudget = 4, reinforcementBudget = 4, spawnWaves = 0, maxSpawnWaves = 3;
    List<Ref<Object>> reinforcements;

    bool KeikanChase(bool nearOnly, Ref<Object> attacker);             ///< true if somebody went after them
    void PoliceDie(Ref<Object> attacker);
    void ResetPoliceMaxCnt();
    void ClearPolice();

    void onWake() override { Instance = this; }
};
