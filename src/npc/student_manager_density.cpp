// How many pupils are about: at each level more of them stay at home.
#include "npc/student_manager.hpp"

#include "core/string_split.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/content/data_file.hpp"
#include "platform/content/records.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/town_player.hpp"

namespace {
// Counts on VeryLittle being the last level and on the values running from 0 without gaps.
constexpr int Levels = static_cast<int>(StudentDensity::VeryLittle) + 1;

/// By class and level: the places in class of those who leave there; -1 is an empty cell. Nobody whom one can play leaves.
using Leaving = std::vector<std::array<std::vector<int>, Levels>>;

// The file is read on the first call and kept. Rows follow the order of Codes, and the levels
// stand in the cells from index 1 on: "3|7" gives the places 3 and 7. An empty place becomes -1,
// which matches no seat.
const Leaving& leaving() {
    static const Leaving all = [] {
        Leaving classes;
        Table::read(CONTENT_FOLDER "/timetables/density.tsv")->each(1, [&](auto& row) {
            auto& levels = classes.emplace_back();
            for (size_t level = 0; level < levels.size(); level++)
                for (auto& place : StringSplit::Split(row.at(level + 1), "|")) levels[level].push_back(place.empty() ? -1 : toInt(place));
        });
        return classes;
    }();
    return all;
}
const ReadAtStart table([] { leaving(); });
}

// The rows add up: a place listed in row 1 is filled at level 0 and empty from level 1 on. An
// empty seat counts as not shown, and a pupil whom one can play is shown at each level.
bool StudentManager::IsStudentShown(int index, int classCode, StudentDensity level) const {
    int number = numberOfClass(classCode);
    if (number < 0) return true;
    auto& student = at(students(number), index);
    if (!student || TownPlayer::CanSteer(*student)) return student.alive();
    for (int row = 0; row <= static_cast<int>(level); row++)
        if (std::ranges::count(at(leaving(), number)[static_cast<size_t>(row)], index)) return false;
    return true;
}

bool StudentManager::isShown(const CharacterStatus& person) const {
    int  code = GetClassroomFromID(person.ID);
    auto level = SettingManager::Instance ? SettingManager::Instance->NumberOfStudents : StudentDensity::Max;
    // Turns the ID back into class and seat: 18 belongs to 12 and gives 17 % 16 = 1. Whoever is no
    // pupil is shown at any level.
    return code < 0 || IsStudentShown((person.ID - 1) % ClassSize, code, level);
}

// Returns how many the level would show; with apply it also switches the bodies. Those asleep are
// in the count although they stay hidden.
int StudentManager::SetNumberOfStudents(StudentDensity level, bool apply) {
    int count = 0;
    for (int number = 0; number < Classes; number++)
        for (size_t seat = 0; seat < students(number).size(); seat++) {
            auto student = students(number)[seat];
            if (!student) continue;
            bool shown = IsStudentShown(static_cast<int>(seat), Codes[number], level);
            count += shown;
            if (!apply || shown == student->activeSelf()) continue;
            auto mind = student->get<CharacterAI>();
            // Hiding works on anybody, but a pupil with isSleepDiss is not brought back here, else
            // a change of level would get it out of bed.
            if (!shown || !mind || !mind->isSleepDiss) student->setActive(shown);
        }
    return count;
}

void StudentManager::showCount(const std::string& before, int count) {
    if (textNumberOfStudents) textNumberOfStudents->text = before + "(" + std::to_string(count) + ")";
}

static const char* mostOrNot(StudentDensity level) { return level == StudentDensity::Max ? "Max" : ""; }

void StudentManager::StudentsPlus() {
    auto& level = SettingManager::Instance->NumberOfStudents;
    // More pupils means a lower value, as Max is the first level; the bounds here and in
    // StudentsMinus stop at either end.
    level = static_cast<StudentDensity>(std::max(static_cast<int>(level) - 1, 0));
    showCount(mostOrNot(level), SetNumberOfStudents(level, true));
}

void StudentManager::StudentsMinus() {
    auto& level = SettingManager::Instance->NumberOfStudents;
    level = static_cast<StudentDensity>(std::min(static_cast<int>(level) + 1, Levels - 1));
    showCount("", SetNumberOfStudents(level, true));
}

void StudentManager::RefreshNumberOfStudents() {
    if (!SettingManager::Instance) return;             // the town was entered without the title
    auto level = SettingManager::Instance->NumberOfStudents;
    // Without apply just the label changes, and nobody appears or vanishes.
    showCount(mostOrNot(level), SetNumberOfStudents(level, false));
}

// Counts who is active at this moment, whereas SetNumberOfStudents counts who belongs to the
// level.
int StudentManager::HowManyStudent() {
    int count = 0;
    for (int number = 0; number < Classes; number++)
        for (auto& student : students(number)) count += student && student->active();
    showCount("", count);
    return count;
}

/// Those of the level itself stay, asleep: one step up brings them back.
void StudentManager::DestroyHiddenStudents() {
    int level = static_cast<int>(SettingManager::Instance->NumberOfStudents);
    // Stops short of the chosen level: at level 2 the pupils of rows 0 and 1 go, while those of
    // row 2 are merely hidden.
    for (int row = 0; row < level; row++)
        for (int number = 0; number < Classes; number++)
            for (int seat : at(leaving(), number)[static_cast<size_t>(row)]) {
                if (seat < 0) break;
                // A reference to the seat, so that emptying it below changes the roster itself and
                // later loops skip it.
                auto& student = at(students(number), seat);
                if (student && TownPlayer::CanSteer(*student)) continue;
                // The record has to be kept first, as the status goes with the body.
                if (student && SaveGameManager::Instance) SaveGameManager::Instance->KeepRecord(student->get<CharacterStatus>());
                if (student) student->destroy();
                student = {};
            }
}
