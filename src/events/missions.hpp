#pragma once
#include "events/mission.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

// Missions to look for and to catch. Only one of robbers, scrubs and saucers runs at a time.

/// Robbers go from shop to shop and run for the tunnel. The player stops them before one gets there.
class GoutouManager : public Component {
public:
    static inline Ref<GoutouManager> Instance;

    struct Shop {
        std::string Name, Place;                       ///< and how the map calls the place where it is, if not by that name
        Ref<Object> Point, Clerk;                      ///< where its robber comes out; who cries for help
    };
    /// How it goes at a level: seconds from one robber to the next, each time so much less, metres a second at which they get
    /// away, and the shops in three orders.
    struct LevelPlan {
        float Every = 15, Less = 0, Pace = 3;
        std::vector<std::vector<int>> Orders;
    };

    std::vector<Shop>      Shops;
    std::vector<LevelPlan> Levels;
    int   Level = 1, SpawnCount = 0, KilledCount = 0;
    float SpawnInterval = 15;
    std::vector<int>         SpawnTable;               ///< the order of this time
    std::vector<Ref<Object>> SpawnedEnemies;

    static bool isRobber(const Object& who);           ///< while the mission runs

    void EventStart(int level);
    void MakeEnemy();
    void AddKilled();
    void MissionFailed();
    bool ClearCheck();
    void HideInvoke();                                 ///< the end

    void onWake() override { Instance = this; }
    void onLateStep() override;                        ///< an arrow over the player points to the nearest robber

private:
    void alarm(const Shop& shop, const Ref<Object>& robber);

    mission::WayTo way_;
};

/// Ten scrubs have run away from the hidden cat and hop about all over town.
class ScrubManager : public Component {
public:
    static inline Ref<ScrubManager> Instance;

    struct Scrub {
        Ref<Object> Hides;                             ///< where
        Vec3        Home;                              ///< at the cat's
        float       JumpInterval = 1, JumpForce = 100, Rotate = 0;
        bool        AutoJump = true, Fun = false, Sleeps = false;
        std::vector<Ref<Object>> Walks;                ///< along these points, round and round
    };

    std::vector<Scrub> Scrubs;
    int MaxScrub = 10, CollectedScrub = 0;
    std::vector<Ref<Object>> Sobjs;

    void StartMakeScrub();
    void AddScrub();
    bool ClearCheck();
    void ClearShowScrub();                             ///< all are at home again
    void ScrubFridgeWalk();                            ///< the fourth sets off
    void HideInvoke();
    void EndMission();

    void onWake() override;

private:
    Routine SpawnScrubs(bool home);
    void    sendAllAway();
    RoutineHandle coming_;
};

/// Tag, with gold bars to collect. The teddy explains it, the gate begins it, and it ends with the last bar or when the
/// player gives up.
class KinkaiManager : public Component {
public:
    static inline Ref<KinkaiManager> Instance;

    int MaxObj = 10, CollectedObj = 0, Level = 1;
    std::vector<Ref<Object>> SpawnPoints, SpawnPointsLV2, SpawnPointsLV3;      ///< of every level; more of the second and of the third
    std::vector<Ref<Object>> Sobjs;
    Ref<Object> Gate;

    void Answer(int option, Ref<Object> teddy);        ///< at which level, or that one has had enough
    void StartMakeObj();
    void AddCollect();
    bool ClearCheck();
    void HideInvoke();

    void onWake() override;
    void onStep() override;                            ///< only from the teddy's words to the end

private:
    Routine SpawnGoldBars();
    void    markGoals();
    Ref<Object>   teddy_;
    RoutineHandle coming_;
};
