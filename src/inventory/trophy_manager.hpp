#pragma once
#include "inventory/trophy_id.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

class SitObject;

/// One line of the trophy list.
struct Trophy {
    TrophyID tID = TrophyID::None;
    bool     Clear = false;
    bool     Skip = false;                             ///< not listed
    bool     Secret = false;                           ///< nameless until cleared
    bool     StartButton = false, StartBCheck = false;
};

/// What the player has achieved, and which missions run.
class TrophyManager : public Component {
public:
    static inline Ref<TrophyManager> Instance;

    std::vector<Trophy> trophys;
    bool        ScrubCollectRunning = false, OnigokoRunning = false, GoutouRunning = false, UFOmission1Running = false,
                UFOmission2Running = false;
    std::string TrophyCheckedVer = "1.028", TrophyNewVer = "1.037.10";   ///< the new-trophies mark shows while they differ
    Ref<Object> BotangumiEnterTrigger;

    bool MissionClear(TrophyID id);                    ///< true only the first time; banner, sound and reward come with it
    bool MissionCheck(TrophyID id) const;
    void EndOtherMission();
    void SitAreaCheckAll(Ref<SitObject> seat);
    void Save();
    void Load();
    void ClearCopy(const std::vector<Trophy>& saved);

    void onWake() override { Instance = this; }
};
