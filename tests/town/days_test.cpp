// Everybody in town has a day, a bed and a seat.
#include "npc/chair_manager.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "tests/test_world.hpp"
#include "town/town_hours.hpp"
#include "zones/household.hpp"

#include <bitset>

namespace {
constexpr int Minutes = 24 * 60;

/// The first minute without an entry; -1 if the day has no gap.
int gapIn(const NextMoves& day, int from = 0, int to = Minutes) {
    // One bit for each minute, so overlapping entries do no harm. An entry's end is left out: 8:00
    // to 9:00 fills minutes 480 to 539, and the next may begin at 540. A minute beyond the day
    // makes the bitset throw, which fails the test as well.
    std::bitset<Minutes> planned;
    for (auto& entry : day)
        for (int minute = static_cast<int>(entry->BeginTimes->ToGameTime()) / 60; minute < static_cast<int>(entry->EndTimes->ToGameTime()) / 60; minute++)
            planned.set(static_cast<size_t>(minute));
    for (int minute = from; minute < to; minute++)
        if (!planned.test(static_cast<size_t>(minute))) return minute;
    // No minute has this number, whereas a gap at midnight would be 0.
    return -1;
}
}

TEST(Town, EverybodyHasADayABedAndASeat) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.frames(1);
    auto& school = *StudentManager::Instance;
    for (auto& who : World::find("People")->allInChildren<CharacterStatus>(true)) {
        std::string name = who->object()->name();
        if (name == "Keikan") continue;                    // somebody is always on duty
        EXPECT_TRUE(who->HomePoint) << name;
        // Whoever has an ID outside 1 to 96 doesn't go to school and needs one plan that fills the
        // whole day. The others have theirs pieced together from three: their own from waking to
        // 8:30, the school's from 8:30 and the club's from 15:00.
        if (who->ID < 1 || who->ID > 96) {
            auto day = who->object()->get<CharacterAI_Time>();
            ASSERT_TRUE(day && day->m_CharacterAI_Set) << name;
            EXPECT_EQ(gapIn(day->m_CharacterAI_Set->GetNextMove()), -1) << name;
            continue;
        }
        EXPECT_TRUE(who->MySeat) << name;
        auto way = who->object()->get<GotoSchoolAIset>();
        ASSERT_TRUE(way && way->GotoSchoolAI) << name;
        // The minutes before waking aren't asked for; the plan's first entry tells when they end.
        int wakes = static_cast<int>(way->GotoSchoolAI->GetBeginTime(0)->ToGameTime()) / 60;
        EXPECT_EQ(gapIn(way->GotoSchoolAI->GetNextMove(), wakes, 8 * 60 + 30), -1) << name;
        EXPECT_EQ(gapIn(school.GetAI_Club(who->JoinedClub), 15 * 60), -1) << name;
        // Compared by address: a club without a plan of its own hands out the very same one as no
        // club at all. Its members then need a seat to go to, which is checked below.
        bool ownDay = &school.DayOfClub(who->JoinedClub) != &school.DayOfClub(Club::None);
        auto clubSeat = who->object()->get<ChairSelect>();
        EXPECT_TRUE(ownDay || who->JoinedClub == Club::None || (clubSeat && clubSeat->ClubChair)) << name;
        for (auto room : {RoomType::Ongaku, RoomType::Bijutsu, RoomType::Rika, RoomType::Kateika, RoomType::PC, RoomType::Tosyo})
            EXPECT_TRUE(ChairManager::Instance->IDCheck(who->ID, room)) << name << " " << enumName(room);
    }
    for (int weekday = 0; weekday < 7; weekday++) {
        TownHours::now().week = weekday;
        // The IDs go up in steps of 16, so 1, 17, 33, 49, 65 and 81 stand for six groups. The
        // weekday is set before the plan is fetched, since lessons differ from day to day.
        for (int id = 1; id <= 96; id += 16) EXPECT_EQ(gapIn(school.GetAI_School(id), 8 * 60 + 30), -1) << id << " on " << weekday;
    }
}
