#pragma once
#include "platform/component.hpp"

class CharacterAI;

/// A character's physics step: whether it may take it, whether it is shown, and the work of its movement and action.
struct StepSide {
    CharacterAI& who;
    float        viewBox = 0;                          ///< half the side of the square round the player in which it is shown

    void run();
    void keepInView();
    bool isDue();
    bool stopsHere();
    static bool isHeld(const Object& body, const Object& area);       // it waits there, as at a red light
    bool timeForRoutine() const;
    void routine();
    void eatAndDrink();
    void readTimetable();
    void move();
    void next();
    void takeNextTarget();
};

/// Ways that only have a goal: to its seat, to its club, home. Each becomes a patrol of one point.
struct ErrandSide {
    CharacterAI& who;

    void headFor(Ref<Object> place);
    bool toClubSeat();                                 ///< false when it has left this body
    void toOwnSeat();
    void home();
};

/// Its way along its patrol points.
struct PatrolSide {
    CharacterAI& who;
    float        viewBox = 0;

    void step();
    void walkStraight();
    void strideOn();
    void followPath();
    bool isThere() const;
    void arrive();
    bool lingers();
    void goOn();
    void finish();
    void jumpAhead();
};
