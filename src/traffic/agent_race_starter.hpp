#pragma once
#include "platform/component.hpp"

#include <vector>

class AICarDriver;
class AgentController;
class AgentPathCreator;
class AgentRaceManager;
class CheckpointController;
class SoundSource;

/// Races round the town: whoever waits in the start box in a car is counted down, against rivals who make mistakes.
class AgentRaceStarter : public Component {
public:
    static inline Ref<AgentRaceStarter> Instance;
    int   racerCarType = -1;                           ///< which of the racing cars all rivals drive; -1: each another one
    int   racerCount = 6, lapCount = 2;
    bool  withPolice = true;                           ///< patrol cars drive along and are in everybody's way
    float delay = 1;                                   ///< seconds between two counts
    enum class Phase { Idle, Countdown, Racing, Over };
    Phase phase = Phase::Idle;

    bool        ready() const { return box_.alive(); } ///< there is a course
    Ref<Object> CarInTheBox(int type);                 ///< lent to whoever comes without
    void        End();                                 ///< also if nobody won it
    static bool isOn();                                ///< the player is counted down, or races
    static bool isShown();                             ///< that, or reads how it ended

    void onStart() override;
    void onStep() override;
    void onDestroy() override { End(); }

private:
    struct Rival {
        Ref<AICarDriver> driver;
        float fastest = 0;                             // km/h, as it would drive alone
        Vec3  hungAt{};                                // where it has not got away from
        float hangs = 0;                               // for so many seconds
    };
    Routine CountDown();
    Ref<AgentController> TakeMind();
    void    GiveMindBack() const;
    void    SpawnRacers();
    void    SpawnPolice();
    float   Lead(const Rival& one) const;
    void    WaitForPlayer() const;
    void    CatchUp() const;
    void    MarkRivals() const;
    void    SendDrone();
    void    LetDrive(bool patrols);
    void    PutCheckpoints();
    float   GatesApart() const;
    void    FindHerPlace();
    void    PassMissedGates() const;
    void    ShowWay() const;
    void    PutBack();
    void    PutRivalsBack();
    bool    PutOnRoad(Object& car, float along) const;
    void    BringCarHome(const Ref<Object>& driven);
    void    TakeBackLentCar(const Ref<Object>& driven) const;
    void    Invite(const Ref<Object>& car);
    bool    IsWaiting(const Ref<Object>& car);
    bool    IsLost();
    void    GiveUp(const char* why);
    Ref<AgentPathCreator> path_;
    Ref<AgentRaceManager> race_;
    Ref<CheckpointController> gates_;
    Ref<SoundSource>      audioPlayer_;
    Ref<Object>           box_, playersCar_, lent_, drone_;
    std::vector<Ref<Object>> others_;                  // cars that come and go with the race
    std::vector<Rival> rivals_;
    double over_ = 0;
    float  along_ = 0, beside_ = 0;                    // metres of the course up to the player's car, and from there to it
    Vec3   hungAt_;                                    // where the player's car has not got away from
    float  hangs_ = 0, strays_ = 0;                    // for so many seconds; and off the road
    Ref<Object>  waiting_;                             // the car that stands there for everybody
    Vec3         homeAt_, sheWas_;
    Quat         homeTurn_;
    double       arrived_ = -1;                        // when the player last came by a journey
    float  waits_ = 0, lost_ = 0;                      // seconds in the box; off the course
    bool   invited_ = false;
    bool   patrols_ = false;                           // her car has a mind of its own, which is after somebody again once the race is over
};
