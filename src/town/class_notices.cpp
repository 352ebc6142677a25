// Before the bell the player reads which lesson comes, and the way there: by weekday, class and own seat. On the very first
// morning it comes at once, too: whoever is new needs time to look for the room.
#include "town/system_manager.hpp"

#include "core/localize.hpp"
#include "npc/chair_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/content/records.hpp"

#include <cstdlib>

namespace {
constexpr float Minute = 60, Ahead = 12 * Minute, Morning = 7 * 60 * Minute;
constexpr const char* lessons[] = {"8:40-9:30", "9:40-10:30", "10:40-11:30", "11:40-12:30", "13:10-14:00", "14:10-15:00"};

HoursOfDay hoursOf(int lesson) { return *HoursOfDay::read(lessons[lesson - 1]); }

/// The one that comes soon or goes on, from 1: whoever skips ahead lands on the bell, or later. 0 is none.
int lessonAt(float time) {
    int last = static_cast<int>(std::size(lessons));
    while (last > 0 && time < hoursOf(last).from - Ahead) last--;
    return last > 0 && time < hoursOf(last).to ? last : 0;
}

struct Notice {
    std::string step, lesson, name;
    RoomType    room = RoomType::Classroom;
};
const RegisterRecord<Notice> row([](Fields<Notice>& it) {
    it.field("step", &Notice::step);
    it.field("lesson", &Notice::lesson);
    it.field("room", &Notice::room);
    it.field("name", &Notice::name);
});

const std::vector<Notice>& notices() {
    static const auto all = recordsIn<Notice>("timetables/notices.tsv");
    return all;
}
const ReadAtStart table([] { notices(); });
}

void SystemManager::ClassNotices() {
    constexpr int early = -1;                          // the first, on the very first morning
    auto school = StudentManager::Instance;
    auto chairs = ChairManager::Instance;
    bool isNew = day <= 1 && GameTime >= Morning && GameTime < hoursOf(1).from - Ahead;
    int  now = isNew ? early : lessonAt(GameTime), lesson = std::abs(now);
    if (LessonTold == now || !school || !chairs || !m_CharacterStatus) return;
    LessonTold = now;
    if (lesson == 0) return;
    float from = hoursOf(lesson).from;
    for (auto& step : school->GetAI_School(m_CharacterStatus->ID)) {
        // It begins on the way there, which is a quarter of an hour at most.
        float begins = step->BeginTimes ? step->BeginTimes->ToGameTime() : 0;
        if (begins < from - 17 * Minute || begins > from) continue;
        for (auto& notice : notices())
            if (notice.step == step->title)
                return ShowEventNotice(Localize::FindEvent(notice.lesson) + '\n' + lessons[lesson - 1] + '\n' + chairs->WayTo(m_CharacterStatus->ID, notice.room, notice.name), true);
    }
}
