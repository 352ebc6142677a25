/*
 * Checks which lesson notice a pupil gets at a given minute and weekday. Bell sets the clock,
 * empties the places where a notice can be, lets the town run briefly and picks out the notice
 * that speaks of a lesson. The test first goes through a table of bells, then through a chain of
 * moments in which each depends on what was told before, so their order matters.
 */
#include "events/school_events.hpp"
#include "platform/ui/images.hpp"
#include "tests/events/visit.hpp"
#include "town/town_messages.hpp"

namespace {
struct Bell : Visit {
    /// At that time, and not the one before.
    std::string at(float minutes, int week) {
        auto& told = TownMessages::now();
        TownHours::now().week = week;
        TownHours::now().GameTime = minutes * 60;
        // The waiting notices, the canvas and its text are all emptied, or a notice from an
        // earlier call would be found again and pass for a new one.
        told.EventNoticeTxt.clear();
        told.m_CanvasEventNotice->setActive(false);
        told.m_EventNoticeText->text.clear();
        // At the town's usual pace of 15, these 2.5 seconds are 37.5 seconds on its clock, so the
        // lesson is still judged by the minute that was set.
        run(2.5f);
        auto all = told.EventNoticeTxt;                // shops and events have theirs, too
        // A notice may have left the queue for the canvas by now, so the text on show is searched
        // as well.
        all.push_back(told.m_EventNoticeText->text);
        auto lesson = std::ranges::find_if(all, [](auto& notice) { return notice.find("授業") != notice.npos; });
        return lesson == all.end() ? "" : *lesson;
    }
    // Five minutes ahead of the bell: 8:40 becomes minute 515, a GameTime of 30,900.
    std::string before(int hour, int minute, int week) { return at(static_cast<float>(hour * 60 + minute - 5), week); }
};
}

/// By their keys: no language is loaded.
TEST(ClassNotices, TellLessonRoomAndWayBeforeTheBell) {
    Bell girl;                                             // 1-1
    struct { int hour, minute, week; const char* notice; } cases[] = {
        {8, 40, 2, "国語の授業\n8:40-9:30\n1-1: Way 1 left"},
        {9, 40, 2, "英語の授業\n9:40-10:30\n1-1: Way 1 left"},
        {10, 40, 2, "理科の授業\n10:40-11:30\nScience room: Way 2 right"},
        {14, 10, 2, "バレエの授業\n14:10-15:00\nWay to the gym"},
        {8, 40, 0, ""},
    };
    for (auto& [hour, minute, week, notice] : cases) EXPECT_EQ(girl.before(hour, minute, week), notice) << hour << " on day " << week;

    // Day 2 comes first and must stay silent at 7:25; day 1 then tells the first lesson at that
    // same minute. The loop leaves the town on day 1 for the checks that follow.
    for (int day : {2, 1}) {                               // who is new has the whole first morning to find the room
        TownHours::now().day = day;
        EXPECT_EQ(girl.before(7, 30, 2), day == 1 ? cases[0].notice : "") << day;
    }
    EXPECT_EQ(girl.before(8, 40, 2), cases[0].notice) << "and hears it again";

    // 9:00 lies inside the lesson from 8:40 to 9:30, which was announced by the call before.
    EXPECT_EQ(girl.at(9 * 60, 2), "") << "it is told once";
    auto chalk = SchoolItagakiManager::Instance->Itagaki_Kokugo->find("Writing/Chalk_Kokugo_1");
    // Switched on by hand, to stand for what the first lesson wrote; the call for the next lesson
    // has to clear it.
    chalk->setActive(true);
    EXPECT_EQ(girl.at(9 * 60 + 40, 2), cases[1].notice) << "whoever skips ahead lands on the bell";
    EXPECT_FALSE(chalk->active()) << "the last lesson's words, below the next one's";
    EXPECT_EQ(girl.at(10 * 60 + 55, 2), cases[2].notice) << "or later";

    TownPlayer::now().m_CharacterStatus->ID = 48;          // the boy is in 2-1
    // Goes with the new ID: what the girl was told last must not keep the boy's notice back.
    TownMessages::now().LessonTold = 0;
    EXPECT_EQ(girl.before(8, 40, 1), "ＰＣの授業\n8:40-9:30\nComputer room: Way 2 right");
}
