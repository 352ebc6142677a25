#pragma once
#include "npc/next_move.hpp"
#include "platform/component.hpp"

#include <vector>

class CharacterAI_Time;

/// One block of a set: the entries of a timetable in a time window of their own.
struct CharacterAI_TimeExt {
    bool Skip = false;
    std::shared_ptr<Times> BeginTimeE, EndTimeE;
    Ref<CharacterAI_Time>  AItime;
};

/// A day put together from blocks, as a class or a club has it.
class CharacterAI_Set : public Component {
public:
    std::string title;
    std::vector<CharacterAI_TimeExt> AItime;

    NextMoves GetNextMove();
    std::shared_ptr<Times> GetBeginTime(int block) const;
    std::shared_ptr<Times> GetEndTime(int block) const;
    static int  GetClassRoomNum(const std::string& name);
    Ref<Object> GetLecternPoint(Ref<Object> point, int classCode);     ///< the same place before that class

private:
    void faceClass(NextMove& entry, int classCode);
};

/// A pupil's way to school.
class GotoSchoolAIset : public Component {
public:
    Ref<CharacterAI_Set> GotoSchoolAI;
};
