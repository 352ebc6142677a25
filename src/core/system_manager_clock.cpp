// The game's clock and calendar, the time on the screen and the school's chimes.
#include "core/system_manager.hpp"
#include "characters/character_status.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "ui/canvas_info_manager.hpp"

#include <cstdio>

constexpr float Day = 86'400;                  // seconds
constexpr float Dusk = 64'800, LateEvening = 72'000, EndOfNight = 14'400;
constexpr float NoticeSeconds = 3;

// When lessons begin and end.
static const char* const chimes[] = {"08:30", "08:40", "09:40", "10:30", "10:40", "11:30", "11:40", "12:30", "13:10", "14:00", "14:10", "15:00"};
constexpr int AfterSchool = 11;

// Where the next-time button leads: whole hours, and between them the lessons.
constexpr float timePoints[] = {3'600,  7'200,  10'800, 14'400, 18'000, 21'600, 27'000, 31'200, 34'800, 38'400, 42'000, 45'000,
                                47'400, 51'000, 54'000, 57'600, 61'200, 64'800, 68'400, 72'000, 75'600, 79'200, 82'800};

void SystemManager::AdvanceClock() {
    GameTime += Time::step() * ClockFactor;
    if (GameTime <= Day) return;
    GameTime -= Day;
    day++;
    week = (week + 1) % 7;
}

void SystemManager::NextTime() {
    for (float point : timePoints)
        if (GameTime < point) {
            GameTime = point;
            return;
        }
    if (GameTime >= Day) return;
    GameTime = 0;
    day++;
    week = (week + 1) % 7;
}

bool SystemManager::isNight() const { return GameTime > Dusk || GameTime < EndOfNight; }
bool SystemManager::isMidnight() const { return GameTime > LateEvening || GameTime < EndOfNight; }
std::string SystemManager::GetWeekStr(int) const { return ""; }

void SystemManager::AItime_UpdateFlagON() {
    if (auto info = CanvasInfoManager::Instance) info->MessageProcessingShow(true);
    ProcessingTimer = NoticeSeconds;
    AItimeUpdate.fill(true);
}

void SystemManager::TimeTextAndChimes() {
    char clock[8];
    int  minutes = static_cast<int>(GameTime) / 60;
    std::snprintf(clock, sizeof clock, "%02d:%02d", minutes / 60 % 100, minutes % 60);
    TimeTextBuffer.Set(LocalizeDaystrA.Data, day + 1, LocalizeDaystrB.Data, clock, " ￥ ", m_CharacterStatus ? m_CharacterStatus->Money : 0);
    TimeText = TimeTextBuffer.ToString();
    if (m_CanvasTimeText) m_CanvasTimeText->text = TimeText;

    for (int i = 0; i < static_cast<int>(std::size(chimes)); i++) {
        if (i == ChimeState || std::string_view(clock) != chimes[i]) continue;
        ChimeState = i;
        if (auto sound = SoundManager::Instance()) sound->PlaySe("chime_longs");
        if (i == AfterSchool)
            for (auto& obstacle : AfterSchoolObstacles)
                if (obstacle) obstacle->setActive(true);
        return;
    }
}
