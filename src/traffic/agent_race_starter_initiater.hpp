#pragma once
#include "platform/component.hpp"

class AgentRaceStarter;

/// Carries a race into the next scene: as soon as that has a course, the player sits in her car in the start box.
class AgentRaceStarterInitiater : public Component {
public:
    int  racerCarType = -1, playerCarType = -1;        ///< places in the list of racing cars; -1: rivals have each another one, the player the one that helps
    int  lapCount = 1, racerCount = 1;
    bool withPolice = false;

    void AssignVars(int racerCar, int playerCar, int laps, int racers, bool police);

    void onStep() override;

private:
    void SeatPlayer(AgentRaceStarter& race) const;
};
