#pragma once
#include "core/localize_string.hpp"
#include "core/string_buffer.hpp"
#include "town/town_hours.hpp"

#include <string>
#include <string_view>

class Text;

/// What makes the hours pass and what tells of them: the time on the screen, the school's chimes.
class TownClock : public TownHours, public TownSide<TownClock> {
public:
    using TownSide<TownClock>::here;
    using TownSide<TownClock>::now;

    int   ChimeState = -1;
    std::string    TimeText;
    StringBuffer   TimeTextBuffer{100};
    LocalizeString LocalizeDaystrA{"<Day >"}, LocalizeDaystrB{"< - >"};
    Ref<Text>                  m_CanvasTimeText;

    void NextTime();
    std::string GetWeekStr(int weekday) const;

protected:
    void AdvanceClock();
    void TimeTextAndChimes(int money);

private:
    void nextDay();
    void chime(std::string_view clock);
};
