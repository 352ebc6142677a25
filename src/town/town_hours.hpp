#pragma once
#include "town/town_side.hpp"

#include <array>
#include <optional>

/// "18:00-21:00", in seconds since midnight; also over midnight.
struct HoursOfDay {
    float from = 0, to = 0;                            ///< the same: always

    static std::optional<HoursOfDay> read(const char* text);           ///< what follows them does not matter
    bool holds(float time) const;
};

/// Hour, day and weekday. Most of the game asks the clock for no more.
class TownHours : public TownSide<TownHours> {
public:
    float GameTime = 26'500;                           ///< seconds since midnight; 7:21:40
    float ClockFactor = 15;                            ///< game seconds a real second: a day lasts 96 minutes
    int   day = 0, week = 1, LastWeek = 0;             ///< weekday 0 is Sunday
    std::array<bool, 150> AItimeUpdate{};              ///< who must read the timetable again

    static constexpr int weekdayOf(int day) { return (day + 1) % 7; }  ///< every game begins on a Monday
    double sinceTheFirstDay() const;                   ///< in seconds
    bool isNight() const;
    bool isMidnight() const;
};
