// Seven days in the whole town, as somebody lives them who keeps pressing the next-time button, two in each test.
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "tests/share.hpp"
#include "tests/test_world.hpp"
#include "town/town_clock.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"

#include <fstream>
#include <map>

namespace {
float megabytesInUse() {
    long          all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return static_cast<float>(resident) * 4096 / 1e6f;
}

constexpr auto Beginning = "The week begins";

std::string errorsSince(const std::string& beginning) {
    std::string errors;
    for (auto& line : loggedLines()) {
        if (line == beginning)
            errors.clear();                            // those of the tests before
        if (line.starts_with("Error")) errors += line + "\n";
    }
    return errors;
}

struct Town : TestWorld {
    /// The morning after that day has come, as each does.
    explicit Town(int day) : TestWorld("23:00") {
        lookWithCameras();
        Time::setWantedRate(10);                       // whole physics steps all the same
        Scenes::load("Hollowmere");
        frames(1);
        TownHours::now().day = day;
        TownHours::now().week = TownHours::weekdayOf(day);
        run(12);                                       // the classes come one after the other
        goOnTo(7.5f, 20);
    }
    ~Town() { Time::setWantedRate(30); }

    /// The time at which `NextTime` arrives, and a while there.
    void goOnTo(float hour, float stay) {
        while (std::abs(TownHours::now().GameTime - hour * 3600) > 600) {
            TownClock::now().NextTime();
            TownMessages::now().AItime_UpdateFlagON();
            run(3.1f);                                 // everybody reads the timetable again
        }
        run(stay);
    }
    /// Pupils who have a lesson at a seat and are not on it, and teachers before a class that has another lesson.
    std::string missing() {
        struct Class { std::string lesson; Vec3 middle; float seated = 0; };
        std::map<int, Class> classes;
        std::string names;
        for (auto& who : World::all<CharacterStatus>()) {
            auto mind = who->object()->get<CharacterAI>();
            bool lesson = who->ID >= 1 && who->ID <= 96 && !TownPlayer::Steers(*who->object()) && mind->AItitle.find("SeatAuto") != std::string::npos;
            if (!lesson) continue;
            auto sit = who->object()->get<Sit>();
            auto seat = sit->m_SitObject;
            if (!sit->IsActive() || !seat || distance(seat->object()->position(), who->object()->position()) > 2)
                names += who->Name + " (" + mind->AItitle + ")  ";
            auto& its = classes[StudentManager::GetClassroomFromID(who->ID)];
            its.lesson = mind->AItitle;
            its.middle = (its.middle * its.seated + who->object()->position()) / (its.seated + 1);
            its.seated++;
        }
        auto& school = *StudentManager::Instance;
        for (auto& [subject, teacher] : {std::pair{"Kokugo", school.Teacher_Kokugo}, {"Eigo", school.Teacher_Eigo}, {"Sugaku", school.Teacher_Sugaku}}) {
            if (teacher->get<CharacterAI>()->AItitle.find("Begin_Teach") == std::string::npos || classes.empty()) continue;
            auto& before = std::ranges::min_element(classes, {}, [&](auto& one) { return distance(one.second.middle, teacher->position()); })->second;
            if (before.lesson.find(subject) == std::string::npos) names += teacher->name() + " before a class with " + before.lesson + "  ";
        }
        return names;
    }
    /// At one in the morning only the officer on duty is about.
    std::string nightOwls() {
        std::string names;
        for (auto& who : World::find("People")->allInChildren<CharacterStatus>()) {
            auto& mind = *who->object()->get<CharacterAI>();
            if (who->object()->active() && !mind.isSleepDiss && who->object()->name() != "Keikan") names += who->Name + " (" + mind.AItitle + ")  ";
        }
        return names;
    }
    /// Whatever stands in the scene; wardrobes keep their clothes.
    int things() {
        int count = 0;
        for (auto& root : World::roots())
            root->visit([&](const Object&) { return ++count > 0; });
        return count;
    }
    int awake() {
        int count = 0;
        for (auto& who : World::find("People")->allInChildren<CharacterStatus>())
            count += who->object()->active() && !who->object()->get<CharacterAI>()->isSleepDiss;
        return count;
    }
};
}

struct WholeWeek : Share {};
INSTANTIATE_TEST_SUITE_P(Share, WholeWeek, Share::all());

TEST_P(WholeWeek, TheTownLivesOn) {
    logInformation(Beginning);
    Town   town(2 * GetParam());
    int    things = 0;
    float  memory = 0;
    for (int day : {0, 1}) {
        int weekday = TownHours::now().week;
        SCOPED_TRACE("weekday " + std::to_string(weekday));
        for (float lesson : {8 + 2 / 3.f, 9 + 2 / 3.f, 10 + 2 / 3.f, 11 + 2 / 3.f, 13 + 1 / 6.f, 14 + 1 / 6.f}) {
            town.goOnTo(lesson, 12);
            EXPECT_EQ(weekday == 0 ? "" : town.missing(), "") << "at " << lesson;
        }
        EXPECT_GT(town.awake(), 100);
        town.goOnTo(21, 30);
        town.goOnTo(1, 12);
        EXPECT_EQ(town.nightOwls(), "");
        town.goOnTo(7.5f, 20);                         // the next morning
        if (day == 0) {
            things = town.things();
            memory = megabytesInUse();
        }
    }
    EXPECT_LT(town.things(), things * 1.004f);
    EXPECT_LT(megabytesInUse(), memory * 1.04f);
    EXPECT_EQ(errorsSince(Beginning), "");
}
