#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class AgentController;
class AgentHeadLabels;

/// Who is where in a race, who has finished it, and what the player reads of that.
class AgentRaceManager : public Component {
public:
    struct AgentsInRaceInfos {
        std::string agentsName;
        Ref<AgentController> myAgentController;
        float  agentsCurrentLapProgress = 0;           ///< laps and the share of this one; whoever has finished stands above them
        int    agentsLapNumber = 1;
        float  longestLegalTravel = 0;                 ///< the share of this lap that was really driven
        bool   recievedFirstProgress = false, canFinishTheLap = false;
        bool   skipedFirstLap = false;                 ///< it has left the start behind
        bool   finished = false;
        double seconds = 0;                            ///< that it took

        void ReceiveProgress(float share, float cheats);
    };
    float reverseFinishLineCheetingThreshold = .2f;    ///< of a lap: whoever is so much farther at once has not driven it
    std::vector<AgentsInRaceInfos> standings;          ///< the first one first
    bool  raceConcluded = false, endScreenShown = false;               ///< all are there; the player is

    void InitiateRaceManager(Ref<AgentController> human, int laps);    ///< next it is told who races
    void Enter(Ref<AgentController> racer, const std::string& name);
    void UpdateAgentsCurrentLapPosition(const AgentController& agent, float share);
    void SortTheRacingAgents();
    void AgentFinishedTheLap(const AgentController& agent);
    void Begin();                                      ///< the clock runs
    void Close();

    int HowManyLaps() const { return lapCount_; }
    int HowManyRacing() const { return static_cast<int>(standings.size()); }
    int GetPositionInRaceHierarchy() const;            ///< the player's, from 1 on
    int GetTheLapNumber() const;                       ///< the player's, too
    void ShowCount(const std::string& count);

    void onStep() override;

private:
    std::vector<AgentsInRaceInfos>::const_iterator Human() const;
    void ShowEndScreen();
    void RefreshProgressBoard();
    void Write(const char* part, const std::string& text);
    Ref<AgentController> human_;
    Ref<AgentHeadLabels> names_;
    Ref<Object>          board_;
    double began_ = 0;
    int    lapCount_ = 1;
};

/// The line across the course.
class AgentRaceFinisher : public Component {
public:
    Ref<AgentRaceManager> myRaceManager;

    void onTriggerEnter(const Contact& visitor) override;
};
