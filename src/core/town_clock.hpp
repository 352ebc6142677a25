#pragma once
#include "core/localize_string.hpp"
#include "core/string_buffer.hpp"
#include "core/town_side.hpp"
#include "platform/ref.hpp"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class Object;
class Text;

/// The town's clock and calendar, the time on the screen, the school's chimes.
class TownClock : public TownSide<TownClock> {
public:
    float GameTime = 26'500;                           ///< seconds since midnight; 7:21:40
    float ClockFactor = 15;                            ///< game seconds a real second: a day lasts 96 minutes
    int   day = 0, week = 1, LastWeek = 0;             ///< weekday 0 is Sunday
    int   ChimeState = -1;
    std::string    TimeText;
    StringBuffer   TimeTextBuffer{100};
    LocalizeString LocalizeDaystrA{"<Day >"}, LocalizeDaystrB{"< - >"};
    std::array<std::string, 7> WeekdayLabels{"(日) ", "(月) ", "(火) ", "(水) ", "(木) ", "(金) ", "(土) "};
    std::array<bool, 150>      AItimeUpdate{};         ///< who must read the timetable again
    Ref<Text>                  m_CanvasTimeText;
    std::vector<Ref<Object>>   AfterSchoolObstacles;   ///< put up at the last chime

    void NextTime();
    bool isNight() const;
    bool isMidnight() const;
    std::string GetWeekStr(int weekday) const;

protected:
    void AdvanceClock();
    void TimeTextAndChimes(int money);

private:
    void nextDay();
    void chime(std::string_view clock);
};
