#include "npc/character_ai_set.hpp"

#include "npc/ai_manager.hpp"
#include "npc/character_ai_time.hpp"
#include "platform/object.hpp"

static const Register<CharacterAI_Set> type("CharacterAI_Set", [](Fields<CharacterAI_Set>& it) {
    it.field("title", &CharacterAI_Set::title);
});
static const Register<GotoSchoolAIset> wayType("GotoSchoolAIset", [](Fields<GotoSchoolAIset>& it) {
    it.field("GotoSchoolAI", &GotoSchoolAIset::GotoSchoolAI);
});

std::shared_ptr<Times> CharacterAI_Set::GetBeginTime(int block) const { return at(AItime, block).BeginTimeE; }
std::shared_ptr<Times> CharacterAI_Set::GetEndTime(int block) const { return at(AItime, block).EndTimeE; }

// ---- Teachers: "the" blackboard of a timetable becomes that of the class being taught ----

namespace {
constexpr int classCodes[] = {11, 12, 21, 22, 31, 32};

bool holds(const std::string& text, const char* word, size_t from = 0) { return text.find(word, from) != std::string::npos; }
bool isLectern(const Ref<Object>& point) { return point && holds(point->name(), "Kyodan"); }
bool isLecternOnTheWay(const Ref<Object>& point) { return point && holds(point->name(), "Kyodan", 1); }

bool isAtLectern(const NextMove& entry) {
    return isLectern(entry.StartPoint) || isLectern(entry.Agent_Target) || isLectern(entry.nextTarget) ||
           std::ranges::any_of(entry.PatrolPoint, isLecternOnTheWay);
}

/// The door that the teacher has just come through names the class, or the timetable before this one.
int classBefore(const NextMoves& day, const CharacterAI_TimeExt* blockBefore) {
    if (!day.empty())
        if (auto& points = day[day.size() - 1]->PatrolPoint; points.size() >= 2)
            return points[1] ? CharacterAI_Set::GetClassRoomNum(points[1]->name()) : 0;
    return blockBefore ? CharacterAI_Set::GetClassRoomNum(blockBefore->AItime->name()) : 0;
}
}

int CharacterAI_Set::GetClassRoomNum(const std::string& name) {
    for (int code : classCodes)
        if (holds(name, (std::to_string(code / 10) + "_" + std::to_string(code % 10)).c_str(), 1)) return code;
    return 0;
}

Ref<Object> CharacterAI_Set::GetLecternPoint(Ref<Object> point, int classCode) {
    auto places = AI_MovePointManager::Instance;
    if (!places || !point || std::ranges::find(classCodes, classCode) == std::end(classCodes)) return point;
    auto& name = point->name();
    auto* row = holds(name, "KyodanC")                          ? &places->KyodanPosC
                : holds(name, "KyodanL")                        ? &places->KyodanPosL
                : holds(name, "KyodanR")                        ? &places->KyodanPosR
                : holds(name, "Rotate") && holds(name, "Kyodan") ? &places->KyodanPosRotate
                                                                : nullptr;
    return row ? at(at(*row, classCode / 10).trm, classCode % 10) : point;
}

void CharacterAI_Set::faceClass(NextMove& entry, int classCode) {
    if (isLectern(entry.StartPoint)) entry.StartPoint = GetLecternPoint(entry.StartPoint, classCode);
    if (isLectern(entry.Agent_Target)) entry.Agent_Target = GetLecternPoint(entry.Agent_Target, classCode);
    if (isLectern(entry.nextTarget)) entry.nextTarget = GetLecternPoint(entry.nextTarget, classCode);
    for (auto& point : entry.PatrolPoint)
        if (isLecternOnTheWay(point)) point = GetLecternPoint(point, classCode);
}

// ---- The day: the entries of all blocks, each a copy of its own ----

NextMoves CharacterAI_Set::GetNextMove() {
    NextMoves day;
    bool      teacher = holds(name(), "Sensei");
    int       taught = 0;
    for (size_t i = 0; i < AItime.size() && AItime[i].AItime; i++) {
        auto& block = AItime[i];
        for (auto& original : block.AItime->nextMove) {
            auto entry = std::make_shared<NextMove>(*original);
            entry->Complited = false;
            entry->Skip |= block.Skip;
            entry->PatrolPoint = original->PatrolPoint.copy();
            if (block.BeginTimeE) entry->BeginTimes = block.BeginTimeE;
            if (block.EndTimeE) entry->EndTimes = block.EndTimeE;
            if (teacher && holds(entry->title, "Goto_")) taught = GetClassRoomNum(entry->title);
            if (teacher && holds(entry->title, "Begin_Teach") && isAtLectern(*entry)) {
                if (int named = classBefore(day, i > 0 ? &AItime[i - 1] : nullptr)) taught = named;
                faceClass(*entry, taught);
            }
            day.add(entry);
        }
    }
    return day;
}
