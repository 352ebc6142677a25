#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

/// Robbers go from shop to shop, and the player stops them.
class GoutouManager : public Component {
public:
    static inline Ref<GoutouManager> Instance;

    int Level = 1, KilledCount = 0;

    void EventStart(int level);
    void AddKilled();
    void MissionFailed();
    void HideInvoke();

    void onWake() override { Instance = this; }
};

/// Scrubs hide all over town.
class ScrubManager : public Component {
public:
    static inline Ref<ScrubManager> Instance;

    int MaxScrub = 10, CollectedScrub = 0;

    void StartMakeScrub();
    void AddScrub();
    bool ClearCheck();
    void ClearShowScrub();
    void ScrubFridgeWalk();                            ///< the fourth one walks out of its hiding place
    void EndMission();

    void onWake() override { Instance = this; }
};

/// Tag, with gold bars to collect.
class KinkaiManager : public Component {
public:
    static inline Ref<KinkaiManager> Instance;

    int MaxObj = 10, CollectedObj = 0, Level = 1;

    void StartMakeObj();
    void AddCollect();
    bool ClearCheck();

    void onWake() override { Instance = this; }
};
