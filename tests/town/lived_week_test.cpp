// Seven days from the first morning on, minute by minute, as somebody lives them who goes along with a classmate each day.
#include "combat/health.hpp"
#include "npc/chair_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "save/setting_manager.hpp"
#include "tests/save/played_game.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "zones/household.hpp"

#include <chrono>
#include <iostream>
#include <map>
#include <sstream>

namespace {
constexpr float Minute = 60, Hour = 3'600;
const char* const Weekdays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};

std::string clockText() {
    char text[24];
    int  minutes = static_cast<int>(TownHours::now().GameTime / Minute);
    std::snprintf(text, sizeof text, "%s %02d:%02d", Weekdays[TownHours::now().week], minutes / 60, minutes % 60);
    return text;
}

/// How far off a way of several points somebody is.
float awayFrom(const List<Ref<Object>>& points, Vec3 at) {
    float least = 1e9f;
    for (int i = 0; i < points.size(); i++) {
        Vec3  from = points[i]->position(), leg = points[(i + 1) % points.size()]->position() - from;
        float along = std::clamp(dot(at - from, leg) / std::max(dot(leg, leg), 0.01f), 0.f, 1.f);
        least = std::min(least, distance(from + leg * along, at));
    }
    return least;
}

struct Life : PlayedGame {
    std::string missed;                                ///< lessons and beds, one a line
    std::map<const CharacterStatus*, Vec3> wasAt;      ///< a minute ago
    std::map<const CharacterStatus*, const void*> looked;              ///< the hours at whose end somebody was looked for

    Life() {
        enter("New");
        lookWithCameras();
        Time::setWantedRate(10);                       // whole physics steps all the same
        TownPlayer::now().m_Character->get<Health>()->m_Invincible = true;
    }
    ~Life() { Time::setWantedRate(30); }

    void tell(const std::string& what, const CharacterStatus& who, bool counts) {
        auto& mind = *who.object()->get<CharacterAI>();
        Vec3  at = who.object()->position();
        std::ostringstream line;
        line << clockText() << (counts ? " MISSING in " : " not yet at ") << what << ": " << who.ID << " " << who.object()->name() << " (" << mind.AItitle << ", " << enumName(mind.isMoveMode) << ", "
             << enumName(mind.isActionMode) << (mind.isMoveMode == MoveMode::Chase && mind.Agent_Target ? " of " + mind.Agent_Target->name() : "") << ") at " << at.x << " " << at.y << " " << at.z << (who.object()->active() ? "\n" : ", away\n");
        std::cout << line.str() << std::flush;
        if (counts) missed += line.str();
    }

    /// Who changes clothes moves to another body, and the own one waits. Some pupils stay at home for a player who wants fewer.
    static std::map<std::string, Ref<CharacterStatus>> everybody() {
        std::map<std::string, Ref<CharacterStatus>> all;
        for (auto& who : World::all<CharacterStatus>(true)) {
            auto day = who->object()->get<CharacterAI_Time>();
            int  code = StudentManager::GetClassroomFromID(who->ID);
            bool has = day && !day->nextMove.empty() && who->object()->get<CharacterAI>(), away = has && code < 0 && day->NowState < 0 && !who->object()->active();
            if (!has || away || TownPlayer::Steers(*who->object()) || who->object()->name() == "Keikan") continue;
            if (code >= 0 && !StudentManager::Instance->IsStudentShown((who->ID - 1) % StudentManager::ClassSize, code, SettingManager::Instance->NumberOfStudents)) continue;
            auto& known = all[who->ID > 0 ? std::to_string(who->ID) : who->object()->name()];
            if (!known || who->object()->active()) known = who;
        }
        return all;
    }

    static bool isInLesson(const CharacterStatus& who, const std::string& title, bool sitting) {
        constexpr float room = 12;
        auto sit = who.object()->get<Sit>();
        if (sitting && (!sit->IsActive() || !sit->m_SitObject || distance(sit->m_SitObject->object()->position(), who.object()->position()) > 2)) return false;
        for (auto type : {RoomType::Classroom, RoomType::Ongaku, RoomType::Bijutsu, RoomType::Rika, RoomType::Kateika, RoomType::PC, RoomType::Tosyo})
            if (contains(title, enumName(type)))
                return distance(ChairManager::Instance->IDCheck(who.ID, type)->object()->position(), who.object()->position()) < room;
        return false;
    }

    /// Whether somebody is where an entry of the day leads: at its seat, or on its round.
    static bool isThere(const CharacterStatus& who, const NextMoves& day, int last, bool walks) {
        constexpr float near = 15, round = 40;
        Vec3 at = who.object()->position();
        for (int entry = last; entry >= 0; entry--) {
            auto& now = *day[entry];
            if (now.MoveMode == MoveMode::GotoHome) return who.object()->get<CharacterAI>()->isSleepDiss;
            if (contains(now.title, "SeatAuto")) return isInLesson(who, now.title, entry == last && !contains(now.title, "Listen") && !contains(now.title, "Yawn"));  // all rise to say good morning
            auto own = now.MoveMode == MoveMode::SitClubSeat ? who.object()->get<ChairSelect>() : nullptr;
            if (own && own->ClubChair) return distance(own->ClubChair->object()->position(), at) < near;
            if (now.StartPoint) return distance(now.StartPoint->position(), at) < near;
            if (now.SitEventObj) return distance(now.SitEventObj->object()->position(), at) < near;
            if (now.Agent_Target && now.actionMode != ActionMode::RotateToTarget) return distance(now.Agent_Target->position(), at) < near;
            if (!now.PatrolPoint.empty()) return now.PatrolLoop ? walks || awayFrom(now.PatrolPoint, at) < round : awayFrom(now.PatrolPoint, at) < near;
        }
        return true;
    }

    /// Two minutes before the end of each hour of its day everybody should have come to where it leads.
    void lookAfter(const CharacterStatus& who, const NextMoves& day) {
        constexpr float before = 2 * Minute;
        float now = TownHours::now().GameTime;
        int   last = -1;                               // of the first hours that have come, as habits go before what the class does
        for (int i = 0; i < day.size(); i++)
            if (day[i]->runsAt(now) && (last < 0 || day[i]->EndTimes == day[last]->EndTimes)) last = i;
        if (last < 0 || day[last]->EndTimes->ToGameTime() - now > before || std::exchange(looked[&who], day[last]->EndTimes.get()) == day[last]->EndTimes.get()) return;
        bool comesLater = contains(day[last]->title, "WarmUp") || contains(day[last]->title, "Shower") || contains(day[last]->title, "JetAoi");       // all change their clothes first, and one is late each morning
        bool lesson = StudentManager::GetClassroomFromID(who.ID) >= 0 && now > 8.5f * Hour && now < 15 * Hour && TownHours::now().week > 0;
        bool underWay = now < 8.5f * Hour;             // to school
        if (!comesLater && !underWay && !isThere(who, day, last, distance(who.object()->position(), wasAt[&who]) > 2)) tell(day[last]->title, who, lesson);
    }

    void look() {
        auto all = everybody();
        constexpr float bedtime = 1 * Hour, morning = 4 * Hour;
        float now = TownHours::now().GameTime;
        for (auto& [key, who] : all) {
            if (std::abs(now - bedtime) < Minute / 2 || std::abs(now - morning) < Minute / 2) {
                if (!who->object()->get<CharacterAI>()->isSleepDiss) tell("bed", *who, true);
            } else if (now > 5 * Hour) lookAfter(*who, who->object()->get<CharacterAI_Time>()->nextMove);
            wasAt[who.get()] = who->object()->position();
        }
    }

    /// Beside the classmate of the day, where that one was a moment ago.
    void goAlong(Vec3& trail) {
        constexpr int pupils[] = {5, 20, 37, 52, 69, 88, 11};
        int wanted = pupils[TownHours::now().day % 7];
        for (auto& who : World::all<CharacterStatus>())
            if (who->ID == wanted) {
                auto& me = *TownPlayer::now().m_Character;
                if (trail != Vec3{} && distance(me.position(), trail) > 12) me.setPosition(trail + Up * .1f);
                trail = who->object()->position();
            }
    }
};
}

/// Two million physics steps take half an hour, and it tells day by day whom it misses:
/// build/quick/tests --gtest_also_run_disabled_tests --gtest_filter='Week.DISABLED*'
TEST(Week, DISABLED_TheTownLivesOnMinuteByMinute) {
    Life it;
    Vec3 trail;
    auto begun = std::chrono::steady_clock::now();
    int  day = TownHours::now().day;
    while (TownHours::now().day < 7 || TownHours::now().GameTime < 5 * Hour) {
        it.run(Minute / TownHours::now().ClockFactor);
        it.look();
        it.goAlong(trail);
        if (static_cast<int>(TownHours::now().GameTime / Minute) % 60 == 0 || std::exchange(day, TownHours::now().day) != TownHours::now().day)
            std::cout << clockText() << " after " << std::chrono::duration_cast<std::chrono::seconds>(std::chrono::steady_clock::now() - begun).count() << " s\n" << std::flush;
    }
    EXPECT_EQ(it.missed, "");
}
