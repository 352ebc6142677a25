#pragma once
#include "inventory/trophy_id.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

class SitObject;

/// What a trophy brings the player besides honour.
enum class Prize { None, Money, Arms, Legs, Wits };

/// One line of the trophy list.
struct Trophy {
    TrophyID    tID = TrophyID::None;
    bool        Clear = false;
    bool        Skip = false;                          ///< not listed
    bool        Secret = false;                        ///< nameless until cleared
    std::string Picture{};                             ///< its sign
    Prize       Gives = Prize::None;
    int         Amount = 0;
    std::string WaitsFor{};                            ///< what will let players win it; empty once they can
};

/// What the player has achieved, and which missions run.
class TrophyManager : public Component {
public:
    static inline Ref<TrophyManager> Instance;

    std::vector<Trophy> trophys;                       ///< in the order of content/things/trophies.tsv, which saved games rely on
    bool        ScrubCollectRunning = false, OnigokoRunning = false, GoutouRunning = false, UFOmission1Running = false,
                UFOmission2Running = false;
    std::string TrophyCheckedVer = "1.028", TrophyNewVer = "1.037.10";   ///< the new-trophies mark shows while they differ
    Ref<Object> BotangumiEnterTrigger;

    bool MissionClear(TrophyID id);                    ///< true only the first time; banner, sound and reward come with it
    bool MissionCheck(TrophyID id) const;
    void EndOtherMission();
    void SatOn(const SitObject& seat);                 ///< the player did: some seats give a trophy, and lessons do
    void StayInClass();                                ///< looks again and again whether a teacher has begun
    void ClearBotangumiInside() { MissionClear(TrophyID::BotangumiInside); }
    void ClearSitMySeat() { MissionClear(TrophyID::SitMySeat); }
    void Save();
    void Load();
    void ClearCopy(const std::vector<Trophy>& saved);

    void onWake() override;

private:
    Routine TrophyReward(TrophyID id);
    void    checkLessons();
};
