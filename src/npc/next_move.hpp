#pragma once
#include "npc/action_mode.hpp"
#include "npc/move_mode.hpp"
#include "npc/patrol_mode.hpp"
#include "npc/purpose_mode.hpp"
#include "platform/list.hpp"
#include "platform/ref.hpp"

#include <memory>
#include <string>

class Object;
class SitObject;
class SleepObject;

/// A time of day.
struct Times {
    int Hour = 0, Minute = 0, Second = 0;
    float ToGameTime() const { return Hour * 3600.0f + Minute * 60.0f + Second; }
};

/// One line of a day's timetable: when, where to and what to do there.
struct NextMove {
    std::string title;
    bool        Skip = false, Complited = false;
    bool        CompliteNext = true;                   ///< it holds the character until it is done or its time is over
    bool        DontSkip = false;
    Ref<Object> StartPoint;
    std::shared_ptr<Times> BeginTimes, EndTimes;       ///< entries of one block share them
    PurposeMode Purpose = PurposeMode::Patroller, nextPurpose = PurposeMode::None;
    ::MoveMode  MoveMode = ::MoveMode::Goto, nextMoveMode = ::MoveMode::None;
    ActionMode  actionMode = ActionMode::None, nextActionMode = ActionMode::None;
    Ref<SitObject>   SitEventObj;
    Ref<SleepObject> SleepEventObj;
    Ref<Object> Agent_Target, nextTarget;
    float       Speed = 0.5f;
    bool        DefendHuman = false;
    Ref<Object> DefendCharacter, DefendPoint;
    bool        Patrol = false, PatrolLoop = false;
    PatrolMode  patrolMode = PatrolMode::Point;
    List<Ref<Object>> PatrolPoint;
    float       PatrolWait = 0;
    List<Ref<Object>> EntryObjects;
    List<std::string> Chatstrs;
    float       chatDistance = 4;
    std::vector<std::string> AnimeName;                ///< one, or several of which each in a class has its own

    /// Whether its hours hold that second. One without hours never runs.
    bool runsAt(float gameTime, bool endToo = false) const {
        return BeginTimes && EndTimes && BeginTimes->ToGameTime() <= gameTime &&
               (gameTime < EndTimes->ToGameTime() || (endToo && gameTime == EndTimes->ToGameTime()));
    }
};

/// The entries are shared by all who follow the same preset.
using NextMoves = List<std::shared_ptr<NextMove>>;
