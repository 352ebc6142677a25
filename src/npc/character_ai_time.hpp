#pragma once
#include "npc/next_move.hpp"
#include "npc/special_ai.hpp"
#include "platform/component.hpp"

class CharacterAI;
class CharacterAI_Set;

/// A character's day: which entry of its timetable runs now and which comes next.
class CharacterAI_Time : public Component {
public:
    NextMoves   nextMove;
    int         NowState = -1;                         ///< the entry that runs, -1 for none
    Ref<CharacterAI>     m_CharaAI;
    Ref<CharacterAI_Set> m_CharacterAI_Set;
    SpecialAITimetable   LoadAITimetype_OnStart = SpecialAITimetable::None;

    bool Next(bool force, bool backToPatrol);          ///< chooses and starts the entry for now
    bool clockHasJumped() const;                       ///< since it last looked
    void SetComplete();
    int  GetNowState() const;
    void ResetStateNow();
    void ResetState();
    void ResetAISet();
    int  GetNextMoveCnt() const { return nextMove.size(); }
    NextMoves GetNextMove() const { return nextMove; }
    void SetNextMove(NextMoves moves) { nextMove = std::move(moves); }
    void SetAddNextMove(const NextMoves& moves);       ///< after those that it has
    void SetTime(const Times& begin, const Times& end);
    void SetTimeNextMove(int index, const Times& begin, const Times& end);
    void CopyCompleted(const NextMoves& from);         ///< a new body keeps the day's progress
    std::string GetAITitle(int index) const { return nextMove[index]->title; }
    List<Ref<Object>> GetPatrolPoint(int index) const { return nextMove[index]->PatrolPoint; }

    void onWake() override;
    void onStart() override;

private:
    bool isGoingToBed() const;
    bool letsGo(bool force, bool backToPatrol);
    void stepBackToPatrol();
    float clock(bool atOnce) const;                    ///< its own
    int  entryForNow(bool atOnce, bool sameAgain);     ///< -1 for none
    void countAsPresent(const std::string& title);
    void begin(int index, bool force, bool backToPatrol);
    void placeFor(int index);
    bool sitAgain(int satAt);
    void putAt(const Object& point);
};
