#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <array>

/// The gang's office and yard.
class YakuzaEventManager : public Component {
public:
    static inline Ref<YakuzaEventManager> Instance;

    void Reset();
    void DestroyMob();
    void WeaponYakuzaRespawn();

    void onWake() override { Instance = this; }
};

/// The building behind the office, floor after floor.
class BotangumiDungeonManager : public Component {
public:
    static inline Ref<BotangumiDungeonManager> Instance;

    List<Ref<Object>> SpawnedEnemies, Bosses;          ///< no bosses: none is alive
    Ref<Object>       BotangumiInsideObj;

    void MakeBuilding();
    void ResetBuilding();
    void CarONOFF(bool show);

    void onWake() override { Instance = this; }
};

/// The kick-boxing match.
class KickBoxingManager : public Component {
public:
    static inline Ref<KickBoxingManager> Instance;

    std::array<Ref<Object>, 2> Members;
    bool Cleared = false, Engaged = false;

    void onWake() override { Instance = this; }
};
