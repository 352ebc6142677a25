// A beginner wins every pillow fight: bare-handed where that is promised, else with the squeaky hammer from the gang's house.
#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "combat/weapon_manager.hpp"
#include "events/dance_troupe.hpp"
#include "events/gang_attack.hpp"
#include "events/gangs.hpp"
#include "events/missions.hpp"
#include "events/shows.hpp"
#include "events/timed_events.hpp"
#include "inventory/inventory.hpp"
#include "npc/character_ai.hpp"
#include "platform/ui/images.hpp"
#include "talk/sentaku_manager.hpp"
#include "tests/events/beginner.hpp"
#include "town/town_messages.hpp"

namespace {
// Sends a beginner through each pillow fight of a table and expects her to win its trophy within
// 600 seconds of the game's time, with two different seeds. A Scuffle says where and when she
// starts, whom she meets and which stops lead to the boss. Champion makes a loop of it: eat when
// tired, strike or approach the nearest opponent, else walk to the next stop. Two further tests
// look at what happens around a fight: the hint after a defeat and the friend who comes along.
struct Stop {
    Vec3 at;
    bool presses = false;                              ///< there is a switch
};

/// Where one is, when, and with whom.
struct Scuffle {
    const char* name;
    TrophyID    trophy;
    Vec3        from;
    float       hour;
    bool        hammer;
    // Asked anew at each step, because some opponents appear only during the fight. As a plain
    // function pointer it takes lambdas that capture nothing.
    std::vector<Ref<Object>> (*opponents)();
    void (*begin)() = [] {};
    std::vector<Stop> way{};                           ///< up to the boss
};
// GoogleTest finds this by its name and argument and prints the row's name instead of its bytes.
void PrintTo(const Scuffle& it, std::ostream* out) { *out << it.name; }

/// One of them may still sleep, until she touches it.
std::vector<Ref<Object>> guestsOf(const TimedEvent& event, TrophyID trophy) {
    std::vector<Ref<Object>> all;
    // Guests and Cast go by the same index. For a guest who is not active the figure from the cast
    // is taken, so that she has somebody to walk up to and touch.
    for (size_t i = 0; i < event.Guests.size(); i++)
        if (event.Cast[i].Trophy == trophy && event.Guests[i]) all.push_back(event.Guests[i]->active() ? event.Guests[i] : event.Cast[i].Figure);
    return all;
}

// Only the tower and the hideout have a way; in the other rows everyone counts as an opponent from
// the start, however far off. The heights climb with the stairs, from 8 to 48.7 in the tower, and
// walkOn relies on them after a fall.
const Scuffle scuffles[] = {
    {"boxers", TrophyID::KickBox, {-26, 1, 36}, 12, false, [] { auto& all = KickBoxingManager::Instance->Members; return std::vector<Ref<Object>>(all.begin(), all.end()); }},
    {"robbers", TrophyID::GoutouLV1, {20, .1f, -60}, 12, false, [] { return GoutouManager::Instance->SpawnedEnemies; }, [] { GoutouManager::Instance->EventStart(1); }},
    {"quick_robbers", TrophyID::GoutouLV3, {20, .1f, -60}, 12, true, [] { return GoutouManager::Instance->SpawnedEnemies; }, [] { GoutouManager::Instance->EventStart(3); }},
    {"dancers", TrophyID::BlackSheckerLV1, {-165, 7.9f, 62}, 12, true, [] { return BlackSheckersManager::Instance->EnemyObj; }},
    {"barbecue", TrophyID::Event_PartyPeople, {45, -5, -250}, 18, true, [] { return guestsOf(*BeachBBQManager::Instance, TrophyID::Event_PartyPeople); }},
    {"bears", TrophyID::Event_TeddyShowClear, {-103.5f, 8.8f, -79}, 20, true, [] { return Event_TeddyShowBegin::Instance->Teddies; }},
    {"skeletons", TrophyID::Event_Gaikotu, {70, 4.1f, 94}, 21, true, [] { return guestsOf(*HoneoManager::Instance, TrophyID::Event_Gaikotu); }},
    {"tower", TrophyID::Event_Botangumi, {299, 7.9f, 478}, 12, true, [] { return BuildingBreakManager::Instance->gangMobs; }, [] {},
     {{{299, 8, 500}}, {{299, 8, 507}}, {{304.9f, 8, 507.2f}}, {{304.6f, 12.7f, 518.6f}}, {{293.4f, 17.5f, 518.6f}}, {{293.4f, 22.4f, 507.4f}}, {{304.6f, 27.3f, 507.4f}}, {{302.5f, 27.3f, 510.6f}},
      {{295.4f, 27.3f, 509.1f}}, {{293.2f, 27.3f, 509.1f}}, {{293.4f, 32.6f, 518.4f}}, {{304.6f, 38, 518.4f}}, {{304.6f, 43.3f, 507.6f}}, {{294.5f, 48.5f, 507.8f}}, {{293.2f, 48.6f, 511}}, {{299, 48.7f, 513}}}},
    {"hideout", TrophyID::BotangumiInside, {299, 7.9f, 478}, 12, true, [] { return BotangumiDungeonManager::Instance->SpawnedEnemies.items(); }, [] { SentakuManager::Instance->GotoBotangumiInside(); },
     {{{253.2f, 50, 516}}, {{260, 50, 528}, true}, {{268, 50, 541.5f}}, {{332, 50, 541}}, {{329, 50, 531}}, {{269, 50, 501}}, {{273, 58, 525}}, {{331, 58, 520}}, {{333, 58, 544}, true},
      {{329.2f, 58, 523}}, {{329.2f, 66, 541}}, {{322, 66, 541}}, {{320, 66, 523}}, {{252, 66, 522}}}},
};

// The name has to stand in the table, for the result is used without asking whether it was found.
const Scuffle& named(const std::string& name) { return *std::ranges::find(scuffles, name, &Scuffle::name); }

/// Goes her way, strikes whoever is close at a child's pace, and eats a cake when she is tired.
struct Champion : Beginner {
    const Scuffle& it;
    size_t         next = 0;                           // stop
    int            cakes = 2;
    std::vector<Stop> way = it.way;                    // a switch is pressed once

    explicit Champion(const Scuffle& scuffle, uint64_t day) : it(scuffle) {
        go(it.from, it.hour, 6);
        // Seeded after the six seconds of arriving and before the fight is begun, so that the day
        // decides the chances of the fight itself.
        Chance::seed(day);
        if (it.hammer) {
            auto bag = body().get<Inventory>();
            bag->PickupItem(WeaponManager::Instance->Katana->m_ID, 1, false, true);
            bag->EquipItem(WeaponManager::Instance->Katana);
        }
        it.begin();
    }
    Ref<Object> opponent() const {
        constexpr float close = 9, storey = 2;         // metres
        if (isDown(body())) return {};
        auto up = it.opponents();
        std::erase_if(up, [&](auto& one) {
            // While stops are left, whoever is over 9 metres away or over 2 metres higher or lower
            // is passed by. Somebody 3 metres overhead is near enough but on another floor, and
            // she would run against the walls below him. After the last stop nobody is passed by.
            bool passes = one && next < it.way.size() && (distance(one->position(), body().position()) > close || std::abs(one->position().y - body().position().y) > storey);
            return !one || isDown(*one) || passes;
        });
        return nearest(up);
    }
    void walkOn() {
        constexpr float there = .9f, fall = 3, storey = 1.5f;
        float height = body().position().y;
        // More than 3 metres below the stop she reached last, she looks for the first one within
        // 1.5 metres of her height. Thrown from 38 down to 27.5 in the tower, she skips 8, 12.7,
        // 17.5 and 22.4 and goes on at the first stop of 27.3. If none fits, the last one is
        // taken.
        if (next > 0 && height < it.way[next - 1].at.y - fall)         // thrown off the stairs
            for (next = 0; std::abs(it.way[next].at.y - height) > storey && next + 1 < it.way.size();) next++;
        auto& stop = way[next];
        // One step at a time, so that wins() looks for opponents again before the next.
        if (distance(body().position(), stop.at) > there) return stepTo(stop.at);
        hold({});
        run(.3f);
        // The exchange clears the mark in her own copy of the way, so if a fall brings her past
        // again she does not press the switch a second time.
        if (std::exchange(stop.presses, false)) tap("E");
        next++;
    }
    // A short push towards the opponent turns her to him; she lets go before the blow so as not to
    // walk on through it.
    void strike(const Object& other) {
        hold(towards(other.position()));
        run(.1f);
        hold({});
        tap("J", .3f);
    }
    bool wins() {
        constexpr float patience = 600, tired = 40, cake = 30;
        auto health = body().get<Health>();
        for (double end = Time::now() + patience; Time::now() < end && health->IsAlive() && !won(it.trophy);) {
            // The cakes are counted down only when she is tired, and once both are eaten the count
            // stays at zero or below, so no more healing follows.
            if (health->m_CurrentHealth < tired && cakes-- > 0) health->Heal(cake);
            auto near = opponent();
            if (near) touches(*near) ? strike(*near) : stepTo(near->position());
            else if (next < it.way.size() && !isDown(body())) walkOn();
            else hold({}), run(.2f);
        }
        return won(it.trophy);
    }
};

class PillowFights : public testing::TestWithParam<Scuffle> {};
}

TEST_P(PillowFights, AreWonByABeginnerOnAnyDay) {
    // Each day has a Champion of its own, and the second is played even if the first one loses.
    for (uint64_t day : {3, 4}) EXPECT_TRUE(Champion(GetParam(), day).wins()) << "day " << day;
}
// GoogleTest allows only letters, digits and underscores here, so the names in the table must keep
// to them.
INSTANTIATE_TEST_SUITE_P(Beginner, PillowFights, testing::ValuesIn(scuffles), [](auto& it) { return std::string(it.param.name); });

TEST(Scuffles, WhoeverLosesTheFirstOneHearsWhereToysLie) {
    Visit it;
    it.go({-25.6f, .1f, 140});
    auto man = YakuzaEventManager::Instance->DestroyObj[0];
    auto hears = [] { return TownMessages::now().m_Message->activeSelf() && TownMessages::now().m_MessageText->text.find("睡蓮組") != std::string::npos; };
    for (bool first : {true, false}) {
        EXPECT_FALSE(hears());
        TownPlayer::now().m_Character->get<Health>()->Damage(1000, {}, {}, man, {});
        // The first defeat must bring the message within 12 seconds; after the second the whole 12
        // seconds must pass without it.
        EXPECT_EQ(it.runUntil(hears, 12), first);
        // Long enough for the message to be gone, which the next round checks at its start.
        it.run(20);
    }
}

TEST(Scuffles, FriendsWhoDefendHerComeAlongWhenSheLeaves) {
    struct { Vec3 place, away; float hour; std::vector<Ref<Object>> (*opponents)(); } cases[] = {
        {{-26, 1, 36}, {-26, .1f, 100}, 12, named("boxers").opponents},
        {named("barbecue").from, {-20, -5, -250}, 18, named("barbecue").opponents},
    };
    for (auto& [place, away, hour, opponents] : cases) {
        SCOPED_TRACE(hour);
        Beginner she;
        she.go(place, hour, 6);
        Ref<CharacterAI> mate;
        // Takes the first grown-up with a status, an ID that is not negative and the right tag.
        for (auto& one : World::all<CharacterAI>())
            if (!mate && one->m_CharacterStatus && one->m_CharacterStatus->ID >= 0 && !FairPlay::isSmallChild(*one->object()) && one->object()->tag() == "Character 1") mate = one;
        mate->object()->setActive(true);
        // He is put beside her before he is told to defend her, so that he is at hand when the
        // blows fall.
        mate->MoveWithNavMesh(she.body().position() + Right * 1.5f);
        mate->DefendStart(&she.body(), true, true);
        she.run(2);
        auto near = she.nearest(opponents());
        // One point each way: she has struck and has been struck, so there is a fight to join, yet
        // nobody is weakened by it.
        near->get<Health>()->Damage(1, {}, {}, &she.body(), {});
        she.body().get<Health>()->Damage(1, {}, {}, near, {});
        EXPECT_TRUE(she.runUntil([&] { return mate->isAttacker(); }, 8)) << "he stands by her";
        she.run(4);
        // The way leads over 60 metres off, from 36 to 100 along z or from 45 to -20 along x. A
        // friend who stays at the fight cannot be within 6 metres of her then.
        EXPECT_TRUE(she.walkTo(away, 60, 3));
        auto apart = [&] { return distance(mate->object()->position(), she.body().position()); };
        EXPECT_TRUE(she.runUntil([&] { return apart() < 6; }, 60)) << apart() << " m away";
    }
}
