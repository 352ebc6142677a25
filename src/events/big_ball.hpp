#pragma once
#include "platform/component.hpp"

#include <vector>

enum class GoalSide { A, B };

/// The big-ball game on the school's field: past huge balls and bangs into a goal.
class OodamaManager : public Component {
public:
    static inline Ref<OodamaManager> Instance;

    Ref<Object>              StartTrigger, Balls;      ///< the zone that starts it; what rolls about meanwhile
    Ref<Object>              Bomb;
    std::vector<Ref<Object>> StartPoint, BombPoint;    ///< the player's place, then those of the class; where it bangs
    int   scoreA = 0, scoreB = 0;
    float bombTimer = 0, TimeLimit = 0;                ///< seconds left
    int   Checked = -1;                                ///< how wild it has become, from 1 on; below 0: nobody plays
    bool  goalLock = false;                            ///< one goal at a time

    void GameStart();
    void End();                                        ///< and never again
    void Hide();
    void Refresh();
    void RestartAfterGoal();
    void Goal(GoalSide side);
    void CharacterSet(int grade, int room);
    void BombON();

    void onWake() override { Instance = this; }
    void onStart() override { Hide(); }
    void onStep() override;

private:
    void showScore();

    std::vector<Ref<Object>> class_;                   // who plays along
};

/// Whoever steps in starts the game.
class OodamaStartTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
};

class SoccerGoalTrigger : public Component {
public:
    GoalSide goal = GoalSide::A;

    void onTriggerEnter(const Contact& guest) override;
};

/// Round the field: a big ball that leaves it sinks into the ground and falls from the sky.
class OodamaLoop : public Component {
public:
    std::vector<Ref<Object>> ReturnTrm;                ///< where from, one after the other
    std::vector<Ref<Object>> balls;                    ///< on their way
    int                      returnIndex = 0;

    void ReturnBall();

    void onTriggerEnter(const Contact& ball) override;
};
