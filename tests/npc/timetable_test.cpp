// Which entry of a day runs, and how days are put together.
#include "npc/ai_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "tests/people/person.hpp"
#include "town/town_hours.hpp"

#include <set>

namespace {
std::shared_ptr<Times> clockAt(int hour, int minute = 0) { return std::make_shared<Times>(Times{hour, minute}); }

/// Somebody with a day, and a clock to turn.
struct Day : TestWorld {
    Ref<SystemManager>    clock = clockOnly(*this);
    Ref<CharacterAI_Time> day;
    Ref<CharacterAI>      who;

    Day() {
        auto body = somebody(112)->object();
        who = body->get<CharacterAI>();
        day = body->add<CharacterAI_Time>();
        frames(1);
    }
    // The day shares ownership of the entry, so the reference returned stays valid when more are
    // added.
    NextMove& add(const char* title, int from, int to) {
        auto entry = std::make_shared<NextMove>();
        entry->title = title;
        entry->BeginTimes = clockAt(from);
        entry->EndTimes = clockAt(to);
        day->nextMove.add(entry);
        return *entry;
    }
    // Turns the clock and asks for the next entry. GameTime counts seconds, so 6.5 becomes 23400.
    // The title is read from the person, so when no entry starts, the one from before is still
    // there.
    std::string now(float hour, bool force = false) {
        TownHours::now().GameTime = hour * 3600;
        day->Next(force, false);
        return who->AItitle;
    }
};
}

TEST(Timetable, TheFirstEntryWhoseHoursHaveComeRuns) {
    Day it;
    it.add("Wash", 6, 7);
    // With CompliteNext false, completing the entry does not end it: SetComplete below changes
    // nothing, and Walk holds until 8.
    it.add("Walk", 7, 8).CompliteNext = false;
    it.add("Sit", 8, 9);
    it.add("Write", 8, 9);
    EXPECT_EQ(it.now(5), "");
    EXPECT_EQ(it.now(6.5f), "Wash");
    EXPECT_EQ(it.now(7), "Wash");                       // unfinished: it keeps her through the second in which it ends
    EXPECT_EQ(it.now(7.1f), "Walk");
    it.day->SetComplete();
    EXPECT_EQ(it.now(7.9f), "Walk");                    // this one lasts until its hours end
    EXPECT_EQ(it.now(8), "Sit");
    EXPECT_EQ(it.now(8.1f), "Sit");
    // Sit and Write share their hours, so their order in the list decides, and Write waits until
    // Sit is complete.
    it.day->SetComplete();
    EXPECT_EQ(it.now(8.2f), "Write");
}

TEST(Timetable, WhoMustGetThereFirstGoesOnLate) {
    Day it;
    // At 9.5 the hours of Seat are over and those of Lesson have come, but DontSkip holds Lesson
    // back until Seat is complete.
    it.add("Seat", 8, 9).DontSkip = true;
    it.add("Lesson", 9, 10);
    it.now(8);
    EXPECT_EQ(it.now(9.5f), "Seat");
    it.day->SetComplete();
    EXPECT_EQ(it.now(9.5f), "Lesson");
}

TEST(Timetable, AJumpOfTheClockStrikesTheUnfinishedEntryAndKeepsItsRoom) {
    Day it;
    it.add("Go_Rika", 8, 10);
    it.add("Next", 9, 10);
    it.now(8);
    // Forcing the change at 9 passes over an unfinished entry although its hours last until 10.
    // ResetState later clears the Skip mark, and Go_Rika, first in the list, runs again.
    EXPECT_EQ(it.now(9, true), "Next");
    EXPECT_TRUE(it.day->nextMove[0]->Skip);
    EXPECT_EQ(it.who->isRoom, RoomType::Rika);
    it.day->ResetState();
    EXPECT_EQ(it.now(9), "Go_Rika");
}

TEST(Timetable, WhoeverGoesOnRightAfterAJumpOfTheClockIsInPlaceToo) {
    Day  it;
    auto hall = makeObject("Hall");
    hall->setPosition({30, 0, 0});
    it.who->m_CharacterStatus = it.who->object()->get<CharacterStatus>();
    it.add("Greet", 6, 9);
    auto& round = it.add("Round", 8, 10);
    round.Patrol = true;
    round.PatrolPoint = {hall};
    it.now(6);
    it.day->SetComplete();
    // The flag's index is the person's id, 112. With it set, the change to Round must move the
    // body at once, since no frame is run before the position is checked, and must also clear the
    // flag.
    TownHours::now().AItimeUpdate[112] = true;
    EXPECT_EQ(it.now(9), "Round");
    EXPECT_NEAR(it.who->object()->position().x, 30, 1);
    EXPECT_FALSE(TownHours::now().AItimeUpdate[112]);
}

TEST(Timetable, ClassmatesWhoWaitTogetherMoveEachInTheirOwnWay) {
    Day it;
    std::set<std::string> seen;
    for (int place : {1, 2, 3}) {
        it.who->idSpeed = place;
        // Three animations are offered while idSpeed is 1, 2 and 3 in turn. Each entry has an hour
        // of its own, such as 7 to 8 with the clock at 7.5, so that a fresh one starts each time.
        it.add("Wait", 6 + place, 7 + place).AnimeName = {"laugh01", "thinkingtime", "talk_kurukuru"};
        it.now(6.5f + static_cast<float>(place));
        seen.insert(it.who->PlayAnimeStateName);
    }
    EXPECT_EQ(seen.size(), 3u);
}

TEST(Timetable, AnEntryWithoutHoursNeverRuns) {
    Day it;
    it.add("Never", 0, 24).EndTimes = nullptr;
    EXPECT_EQ(it.now(12), "");
}

TEST(Timetable, AfterACompanionshipThePatrolIsTakenUpAgain) {
    Day it;
    it.add("Wash", 0, 24).Complited = true;
    it.add("Round", 0, 24).Patrol = true;
    it.add("Greet", 0, 24);
    it.add("Rest", 0, 24);
    for (auto& entry : it.day->nextMove) entry->Complited = true;
    // From entry 3 the day goes back to the patrol, entry 1. Entry 2, which lies between, loses
    // its completion so that it can run again, while entry 3 keeps its own.
    it.day->NowState = 3;
    EXPECT_TRUE(it.day->Next(false, true));
    EXPECT_EQ(it.day->NowState, 1);
    EXPECT_FALSE(it.day->nextMove[2]->Complited);
    EXPECT_TRUE(it.day->nextMove[3]->Complited);
}

TEST(Timetable, NobodyWritesIntoTheDayOfOthers) {
    Day it;
    auto gate = makeObject("Gate");
    it.add("Round", 0, 24).PatrolPoint = {gate};
    it.now(12);
    // The person must work on a copy of the points: emptying theirs may not empty the entry's.
    it.who->PatrolPoint[0] = nullptr;
    EXPECT_EQ(it.day->nextMove[0]->PatrolPoint[0], gate);
}

// ---- Sets ----

namespace {
/// Blocks of one timetable each.
struct Blocks : TestWorld {
    Ref<CharacterAI_Set> set;
    explicit Blocks(const char* name) : set(add<CharacterAI_Set>(name)) {}

    // The hours, 8 to 9, stand on the block in the set and not on the entry, whose own stay unset.
    // The reference returned is to the original entry, so a test can see whether building a day
    // has changed it.
    NextMove& block(const char* timetable, const char* title, List<Ref<Object>> points = {}) {
        auto made = add<CharacterAI_Time>(timetable);
        auto entry = std::make_shared<NextMove>();
        entry->title = title;
        entry->PatrolPoint = points;
        made->nextMove.add(entry);
        set->AItime.push_back({false, clockAt(8), clockAt(9), made});
        return *entry;
    }
};
}

TEST(TimetableSet, AStruckBlockIsStruckInThisDayOnly) {
    Blocks it("AISet2_1_Mon");
    auto& original = it.block("Lesson", "Lesson");
    it.set->AItime[0].Skip = true;
    auto day = it.set->GetNextMove();
    ASSERT_EQ(day.size(), 1);
    EXPECT_TRUE(day[0]->Skip);
    EXPECT_EQ(day[0]->BeginTimes->Hour, 8);
    EXPECT_FALSE(original.Skip);
    EXPECT_FALSE(original.BeginTimes);
}

TEST(TimetableSet, ATeacherStandsAtTheBoardOfTheClassBeingTaught) {
    // The class in the door's name decides, as 3_2 beats the 2_1 of the title. With no class in
    // either name the lectern stays as it is, and the same holds for the set AISet_Town, whatever
    // the door says.
    struct { const char* set; const char* walk; const char* door; const char* standsAt; } cases[] = {
        {"AISet_Sensei_Eigo", "Goto_2_1", "Door_2_1", "KyodanC_2_1"},
        {"AISet_Sensei_Eigo", "Goto_2_1", "Door_3_2", "KyodanC_3_2"},   // the door knows best
        {"AISet_Sensei_Eigo", "Walk", "Door", "PointKyodanC"},
        {"AISet_Town", "Goto_2_1", "Door_2_1", "PointKyodanC"},
    };
    for (auto& one : cases) {
        Blocks it(one.set);
        auto places = it.add<AI_MovePointManager>();
        for (int grade = 0; grade <= 3; grade++) {
            auto& row = places->KyodanPosC.emplace_back();
            // Each name repeats its indexes, so row 2, place 1 is KyodanC_2_1 and the name alone
            // shows which was picked.
            for (int room = 0; room <= 2; room++) row.trm.push_back(makeObject("KyodanC_" + std::to_string(grade) + "_" + std::to_string(room)));
        }
        it.block("Way", one.walk, {makeObject("Hall"), makeObject(one.door)});
        auto& lesson = it.block("Lesson", "Begin_Teach", {makeObject("PointKyodanC")});
        auto day = it.set->GetNextMove();
        EXPECT_EQ(day[1]->PatrolPoint[0]->name(), one.standsAt) << one.set << " " << one.walk;
        EXPECT_EQ(lesson.PatrolPoint[0]->name(), "PointKyodanC");
    }
}

TEST(TimetableSet, ALecternBeforeAnyClassStaysAsItIs) {
    Blocks it("AISet_Sensei_Eigo");
    // No way comes before this lesson, so there is no door to take a class from.
    it.block("Lesson", "Begin_Teach", {makeObject("PointKyodanC")});
    EXPECT_EQ(it.set->GetNextMove()[0]->PatrolPoint[0]->name(), "PointKyodanC");
}
