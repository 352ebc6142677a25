// Lessons to which a class comes from elsewhere: a minute before the bell everybody sits.
#include "npc/chair_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "tests/test_world.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"

namespace {
// Puts the town at the start of a lesson to which a class has to walk, lets time run to shortly
// before its end, and expects nobody of that class to be on their feet. Each row gives the day,
// the hours as decimals, the class and the kind of room. `standing` gathers the names of those who
// do not sit, so an empty string is a pass and any other result tells who failed and what they
// were busy with.
struct Lesson { const char* what; int day; float from, to; int grade, room; RoomType where; bool seen; };

std::string standing(const Lesson& lesson) {
    std::string names;
    for (auto& pupil : StudentManager::Instance->GetStudentsObj(lesson.grade, lesson.room)) {
        // Missing or inactive pupils, and the one whom the player steers, do not count as
        // standing.
        if (!pupil || !pupil->active() || TownPlayer::Steers(*pupil)) continue;
        auto mind = pupil->get<CharacterAI>();
        if (!mind->m_Sit || !mind->m_Sit->IsActive()) names += pupil->name() + " (" + mind->AItitle + "), ";
    }
    return names;
}
}

TEST(FullClasses, SitWhereverTheyComeFromAndWhoeverIsInTheirWay) {
    const Lesson lessons[] = {
        {"music, straight after the class before and the track", 2, 11.15f, 11.75f, 1, 1, RoomType::Ongaku, false},
        {"the library, among shelves and before the player", 3, 9.47f, 9.85f, 2, 2, RoomType::Tosyo, true},
        {"science, after the track", 3, 13.85f, 14.25f, 2, 1, RoomType::Rika, false},
    };
    for (auto& lesson : lessons) {
        SCOPED_TRACE(lesson.what);
        TestWorld town("09:00");
        town.lookWithCameras();
        Time::setWantedRate(10);
        Scenes::load("Hollowmere");
        town.run(12);                                  // the classes come one after the other
        auto& clock = TownHours::now();
        // GameTime is in seconds: 11.15 hours become 40140, which is 11:09. Clock, day and weekday
        // are set before the pupils restart below, so that they start again with the new hour.
        clock.GameTime = lesson.from * 3600;
        clock.day = lesson.day;
        clock.week = TownHours::weekdayOf(lesson.day);
        for (int grade : {1, 2, 3})
            for (int room : {1, 2})
                for (auto& pupil : StudentManager::Instance->GetStudentsObj(grade, room))
                    if (pupil && !TownPlayer::Steers(*pupil)) StudentManager::Instance->ReStartAI_School(pupil);
        constexpr int inTheMiddle = 54;                // whose place in the room that is
        // The offset is added in the world's axes, not in those of the chair, and the chair has to
        // exist because the result of IDCheck is used at once.
        if (lesson.seen) TownPlayer::now().m_CharacterController->SetPosition(ChairManager::Instance->IDCheck(inTheMiddle, lesson.where)->object()->position() + Vec3{-3, .1f, -3.5f});
        town.runUntil([&] { return clock.GameTime > lesson.to * 3600; }, 300);
        EXPECT_EQ(standing(lesson), "");
    }
    Time::setWantedRate(30);
}
