#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class AgentHeadLabels;
class AgentPathCreator;
class CheckpointController;
class Text;

/// A race round the town: who waits in the start box in a car is counted down, against rivals who make mistakes.
class AgentRaceManager : public Component {
public:
    struct AgentsInRaceInfos {
        std::string agentsName;
        Ref<Object> car;
        bool        human = false, finished = false;
        float       metres = 0;                        ///< since the line
        double      seconds = 0;                       ///< when it finished
    };
    int  lapCount = 1, rivals = 5;
    int  racerCarType = -1;                            ///< which of the racing cars all rivals drive; -1: each another one
    bool withPolice = true;                            ///< patrol cars are after them all
    std::vector<AgentsInRaceInfos> standings;          ///< the first one first
    enum class Phase { Idle, Countdown, Racing, Over };
    Phase phase = Phase::Idle;

    bool        ready() const { return box_.alive(); } ///< there is a course
    Ref<Object> CarInTheBox(int type) const;           ///< a new one for whoever comes without
    int GetPositionInRaceHierarchy() const;            ///< the player's, from 1 on
    int GetTheLapNumber() const;                       ///< the player's, too
    void End();                                        ///< also if nobody won it

    void onStart() override;
    void onStep() override;
    void onDestroy() override { End(); }

private:
    Routine CountDown();
    void    SpawnRacers();
    void    SpawnPolice();
    void    LetDrive();
    void    PutCheckpoints();
    void    FollowRacers();
    void    Show(const std::string& big);
    std::string Board();
    Ref<AgentPathCreator> path_;
    Ref<CheckpointController> gates_;
    Ref<AgentHeadLabels> names_;
    Ref<Object> box_, board_, playersCar_;
    std::vector<Ref<Object>> police_;
    double began_ = 0, over_ = 0;
    float  waits_ = 0, lost_ = 0;                      // seconds in the box; off the course
};
