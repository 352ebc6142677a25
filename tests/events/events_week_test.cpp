// Seven days on which somebody is there whenever something happens, two in each test.
#include "combat/health.hpp"
#include "events/dance_troupe.hpp"
#include "events/gangs.hpp"
#include "events/shows.hpp"
#include "events/timed_events.hpp"
#include "platform/log.hpp"
#include "tests/events/visit.hpp"
#include "tests/share.hpp"
#include "town/town_hours.hpp"

#include <fstream>

namespace {
// Logged once at the start of each test, and looked for again in `errorsSinceBeginning()`.
constexpr auto Beginning = "The week of events begins";

// The second number in that file is the resident size in pages, taken here as 4096 bytes each:
// 25000 pages give 102.4 megabytes.
float megabytesInUse() {
    long          all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return static_cast<float>(resident) * 4096 / 1e6f;
}

// Each line equal to `Beginning` throws away what was gathered so far, so errors from before the
// last start do not count.
std::string errorsSinceBeginning() {
    std::string errors;
    for (auto& line : loggedLines()) {
        if (line == Beginning) errors.clear();
        if (line.starts_with("Error")) errors += line + "\n";
    }
    return errors;
}

// Lowers the frame rate for the length of a test and puts it back to 30 at the end, also when an
// assertion leaves the test early.
struct Week : Visit {
    Week() { Time::setWantedRate(10); }                // whole physics steps all the same
    ~Week() { Time::setWantedRate(30); }

    static size_t there(const std::vector<Ref<Object>>& guests) {
        return static_cast<size_t>(std::ranges::count_if(guests, [](auto& one) { return one.alive(); }));
    }
    // Waits up to 15 seconds until there are as many living guests as the cast has members. Each
    // must be healthy, and is then knocked out, so that the same check on the next day proves that
    // they recover overnight.
    void visit(TimedEvent& event, Vec3 place, float hour) {
        go(place, hour, 1);
        EXPECT_TRUE(runUntil([&] { return there(event.Guests) == event.Cast.size(); }, 15)) << event.name();
        for (auto& guest : event.Guests) {
            auto health = guest->get<Health>();
            EXPECT_GT(health->m_CurrentHealth, 0) << guest->name() << " has not recovered";
            health->SetHealthAmount(0);
        }
    }
    // 23.99 is 36 seconds of game time before midnight, which the clock has to pass during the
    // nine seconds there.
    void nightComes() {
        int today = TownHours::now().day;
        go({0, 0, -2}, 23.99f, 9);
        EXPECT_EQ(TownHours::now().day, today + 1);
    }
};
}

struct EventsWeek : Share {};
INSTANTIATE_TEST_SUITE_P(Share, EventsWeek, Share::all());

TEST_P(EventsWeek, EachTakesPlaceEveryDayAndNothingIsLeftBehind) {
    logInformation(Beginning);
    Week   it;
    size_t things = 0;
    float  memory = 0;
    for (int day : {0, 1}) {
        // Each parameter takes two days in a row: 1 gives the days 2 and 3, and 3 gives 6 and then
        // 0.
        TownHours::now().week = (2 * GetParam() + day) % 7;
        SCOPED_TRACE("day " + std::to_string(TownHours::now().week));
        // The visits follow the hours of the day. Setting the clock back between them would upset
        // events that have already begun or ended.
        it.visit(*RidingClubManager::Instance, {200, 0.1f, 2}, 15.2f);
        it.go({-25.6f, 0.1f, 140}, 16, 4);             // the gang's yard
        EXPECT_GT(it.there(YakuzaEventManager::Instance->DestroyObj), 9u);
        it.visit(*SentaiManager::Instance, {-30, 0.1f, -140}, 17.2f);
        it.visit(*BeachBBQManager::Instance, {45, -5.1f, -250}, 17.8f);
        it.visit(*ChapelEventManager::Instance, {280.7f, 8.5f, -186}, 18.5f);
        it.visit(*HoneoManager::Instance, {108, 4.1f, 96.5f}, 19.5f);
        it.go({-103.5f, 8.8f, -79}, 20.5f, 7.5f);      // the teddies' stage
        EXPECT_EQ(it.there(Event_TeddyShowBegin::Instance->Teddies), 8u);
        it.go({-30, 0.1f, -140}, 21.2f, 5);            // the heroes only pack up before somebody
        it.nightComes();
        // Midnight has passed, so none of the five may still have a guest.
        for (TimedEvent* event : std::initializer_list<TimedEvent*>{RidingClubManager::Instance.get(), SentaiManager::Instance.get(), BeachBBQManager::Instance.get(),
                                                                     ChapelEventManager::Instance.get(), HoneoManager::Instance.get()})
            EXPECT_EQ(it.there(event->Guests), 0u) << event->name();
        // Both days are measured at the same place and hour, otherwise the counts could not be
        // compared.
        it.go({0, 300, 0}, 0.1f, 4);                   // high above everybody: who is about at night differs by day
        // The first day is the measure for the second, so whatever is loaded once and then kept is
        // not taken for growth.
        if (day == 0) {
            things = World::objectCount();
            memory = megabytesInUse();
        }
    }
    // With 10000 objects after the first day, fewer than 10040 may be there after the second.
    EXPECT_LT(World::objectCount(), things * 1.004f);
    EXPECT_LT(megabytesInUse(), memory * 1.04f);
    EXPECT_EQ(errorsSinceBeginning(), "");
}
