// Before the bell the player reads which lesson comes, and the way there: by weekday, class and own seat. On the very first
// morning it comes at once, too: whoever is new needs time to look for the room.
#include "town/system_manager.hpp"

#include "core/localize.hpp"
#include "core/table_text_loader.hpp"
#include "npc/chair_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/registry.hpp"

namespace {
constexpr float Minute = 60, Ahead = 12 * Minute, Morning = 7 * 60 * Minute;

struct Lesson { float from; const char* hours; };
constexpr float at(int hour, int minute) { return static_cast<float>(hour * 3600 + minute * 60); }
constexpr Lesson lessons[] = {{at(8, 40), "8:40-9:30"},    {at(9, 40), "9:40-10:30"},   {at(10, 40), "10:40-11:30"},
                              {at(11, 40), "11:40-12:30"}, {at(13, 10), "13:10-14:00"}, {at(14, 10), "14:10-15:00"}};
}

void SystemManager::ClassNotices() {
    static const auto notices = TableTextLoader::LoadRecords("timetables/notices").value();
    auto school = StudentManager::Instance;
    auto chairs = ChairManager::Instance;
    constexpr int early = -1;
    int  number = 0;
    for (auto& [from, hours] : lessons) {
        number++;
        bool soon = GameTime >= from - Ahead, isNew = day <= 1 && number == 1 && GameTime >= Morning;
        if ((!soon && !isNew) || GameTime >= from) continue;
        int now = soon ? number : early;
        if (LessonTold == now || !school || !chairs || !m_CharacterStatus) return;
        LessonTold = now;
        for (auto& step : school->GetAI_School(m_CharacterStatus->ID)) {
            // It begins on the way there, which is a quarter of an hour at most.
            float begins = step->BeginTimes ? step->BeginTimes->ToGameTime() : 0;
            if (begins < from - 17 * Minute || begins > from) continue;
            for (auto& notice : notices)
                if (notice[0] == step->title) return ShowEventNotice(Localize::FindEvent(notice[1]) + '\n' + hours + '\n' + chairs->WayTo(m_CharacterStatus->ID, enumNamed<RoomType>(notice[2]), notice[3]));
        }
        return;
    }
    LessonTold = 0;
}
