#include "town/town_clock.hpp"

#include "editor/still_world.hpp"
#include "events/school_events.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/town_scenery.hpp"

#include <cstdio>

constexpr float Day = 86'400;                  // seconds
constexpr float Dusk = 64'800, LateEvening = 72'000, EndOfNight = 14'400;

// When lessons begin and end.
static const char* const chimes[] = {"08:30", "08:40", "09:40", "10:30", "10:40", "11:30", "11:40", "12:30", "13:10", "14:00", "14:10", "15:00"};
constexpr int AfterSchool = 11;

// Where the next-time button leads: whole hours, and between them the lessons.
constexpr float timePoints[] = {3'600,  7'200,  10'800, 14'400, 18'000, 21'600, 27'000, 31'200, 34'800, 38'400, 42'000, 45'000,
                                47'400, 51'000, 54'000, 57'600, 61'200, 64'800, 68'400, 72'000, 75'600, 79'200, 82'800};

void TownClock::nextDay() {
    day++;
    week = (week + 1) % 7;
}

void TownClock::AdvanceClock() {
    if (StillWorld::holds()) return;
    GameTime += Time::step() * ClockFactor;
    if (GameTime <= Day) return;
    GameTime -= Day;
    nextDay();
}

void TownClock::NextTime() {
    if (GameTime >= Day) return;
    auto next = std::ranges::upper_bound(timePoints, GameTime);
    bool today = next != std::end(timePoints);
    GameTime = today ? *next : 0;
    if (!today) nextDay();
}

std::optional<HoursOfDay> HoursOfDay::read(const char* text) {
    int from = 0, fromMinute = 0, to = 0, toMinute = 0;
    if (std::sscanf(text, "%d:%d-%d:%d", &from, &fromMinute, &to, &toMinute) != 4) return {};
    return HoursOfDay{static_cast<float>(from * 3600 + fromMinute * 60), static_cast<float>(to * 3600 + toMinute * 60)};
}

bool HoursOfDay::holds(float time) const {
    bool after = time >= from, before = time < to;
    return from < to ? after && before : after || before;
}

double TownHours::sinceTheFirstDay() const { return static_cast<double>(day) * Day + GameTime; }
bool TownHours::isNight() const { return GameTime > Dusk || GameTime < EndOfNight; }
bool TownHours::isMidnight() const { return GameTime > LateEvening || GameTime < EndOfNight; }
std::string TownClock::GetWeekStr(int) const { return ""; }

void TownClock::TimeTextAndChimes(int money) {
    char clock[8];
    int  minutes = static_cast<int>(GameTime) / 60;
    std::snprintf(clock, sizeof clock, "%02d:%02d", minutes / 60 % 100, minutes % 60);
    TimeTextBuffer.Set(LocalizeDaystrA.Data, day + 1, LocalizeDaystrB.Data, clock, " ￥ ", money);
    TimeText = TimeTextBuffer.ToString();
    if (m_CanvasTimeText) m_CanvasTimeText->text = TimeText;
    chime(clock);
}

void TownClock::chime(std::string_view clock) {
    auto found = std::ranges::find(chimes, clock);
    int  now = static_cast<int>(found - chimes);
    if (found == std::end(chimes) || now == ChimeState) return;
    ChimeState = now;
    if (auto sound = SoundManager::Instance()) sound->PlaySe("chime_longs");
    if (auto boards = SchoolItagakiManager::Instance) boards->ResetAll();      // after a leap of the clock no teacher has wiped them
    if (now == AfterSchool)
        for (auto& obstacle : TownScenery::now().AfterSchoolObstacles)
            if (obstacle) obstacle->setActive(true);
}
