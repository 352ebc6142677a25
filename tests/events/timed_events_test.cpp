// What happens in town at its hours, as a player meets it.
#include "combat/health.hpp"
#include "events/timed_events.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/sit_object.hpp"
#include "platform/content/tree_builder.hpp"
#include "tests/events/visit.hpp"
#include "tests/own_content.hpp"
#include "town/town_player.hpp"
#include "vehicles/rideable_object.hpp"
#include "zones/door_open.hpp"

namespace {
// The tests move the clock and the player together and watch whether an event's cast turns up,
// plays its part and is gone again. Evening adds to a Visit a count of the guests still alive and
// a way to beat those who stand for a trophy. The latter relies on Guests and Cast running in
// step, Guests[i] being the one made from Cast[i]. Tests of the bell, the swans and faulty data
// use a bare TestWorld, as they need neither the town nor its player.
struct Evening : Visit {
    static int there(const TimedEvent& event) {
        return static_cast<int>(std::count_if(event.Guests.begin(), event.Guests.end(), [](auto& one) { return one.alive(); }));
    }
    // Each guest with that trophy must still exist, because the loop asks every one of them for
    // its Health.
    static void beat(const TimedEvent& event, TrophyID trophy) {
        for (size_t i = 0; i < event.Guests.size(); i++)
            if (event.Cast[i].Trophy == trophy) event.Guests[i]->get<Health>()->SetHealthAmount(0);
    }
};
constexpr Vec3 Street{0, 0, -2};
}

TEST(TimedEvents, ComeWithTheirHourAndLeaveNothingBehind) {
    Evening it;
    // The hours are one shortly before the event, one during it and one after its end. The night
    // school's last look is at 0.1, past midnight. Where the trophy is None, the steps about the
    // empty place and the beating are left out.
    struct { const char* what; Ref<TimedEvent> event; Vec3 place; float before, hour, after; int guests; TrophyID trophy; } cases[] = {
        {"wedding", ChapelEventManager::Instance, {280.7f, 8.5f, -186}, 17.9f, 18.5f, 21, 20, TrophyID::Event_Wedding1},
        {"barbecue", BeachBBQManager::Instance, {45, -5.1f, -250}, 17.4f, 17.6f, 21, 12, TrophyID::Event_PartyPeople},
        {"night school", HoneoManager::Instance, {108, 4.1f, 96.5f}, 18.9f, 19.5f, 0.1f, 9, TrophyID::Event_Gaikotu},
        {"hero show", SentaiManager::Instance, {-30, 0.1f, -140}, 16.9f, 17.1f, 21.1f, 8, TrophyID::None},
        {"riding club", RidingClubManager::Instance, {200, 0.1f, 2}, 14.9f, 15.1f, 17.6f, 3, TrophyID::None},
    };
    for (auto& [what, event, place, before, hour, after, guests, trophy] : cases) {
        SCOPED_TRACE(what);
        it.go(place, before);
        EXPECT_EQ(it.there(*event), 0);
        if (trophy != TrophyID::None) {
            // The right hour but the wrong place: an event has to wait for the player as well as
            // for the clock.
            it.go(Street, hour);
            EXPECT_EQ(it.there(*event), 0) << "nobody comes for an empty place";
        }
        it.go(place, hour);
        it.run(3);
        EXPECT_EQ(it.there(*event), guests);
        // The comparison gives the expected value: the door's collider is on during the night
        // school and off during the other four events.
        EXPECT_EQ(HoneoManager::Instance->BronzeDoor->object()->get<Collider>()->enabled(), event == HoneoManager::Instance) << "whether one can open the statue hall";

        if (trophy != TrophyID::None) {
            // The same 1.1 s is waited before and after the beating, so the trophy cannot come
            // merely from time passing.
            it.run(1.1f);
            EXPECT_FALSE(it.won(trophy));
            it.beat(*event, trophy);
            it.run(1.1f);
            EXPECT_TRUE(it.won(trophy));
        }
        it.go(event == SentaiManager::Instance ? Vec3{-14, 0.1f, -60} : Street, after);
        it.run(2.2f);
        EXPECT_EQ(it.there(*event), 0);
        // No guests is not enough: the event must also have put down its flag.
        EXPECT_FALSE(event->Started);
    }
    // A stay of only 1.7 s, against the 5.5 s given in the loop above, so that some guests are
    // there and others are still on their way when the clock jumps to 21.
    it.go({280.7f, 8.5f, -186}, 18.5f, 1.7f);
    EXPECT_GT(it.there(*ChapelEventManager::Instance), 0);
    it.go(Street, 21);                                 // the clock was set while they were still coming
    it.run(2);
    // Goes through everybody in the world and not through Guests, so that someone the event has
    // lost sight of is found too.
    for (auto& one : World::all<CharacterStatus>(true)) EXPECT_NE(one->Name, "Wedding guest") << "stayed behind";
    EXPECT_FALSE(ChapelEventManager::Instance->Started);

    for (auto& seat : World::all<SitObject>()) {
        // Only seats within 12 m of the benches count, since people elsewhere in town may well be
        // sitting.
        bool taken = seat->isSitting() && distance(seat->object()->position(), {280, 8.4f, -192}) < 12;
        EXPECT_FALSE(taken) << "the benches are free again";
    }
}

TEST(TimedEvents, WhomATrophyWantsBeatenAreUpForItAndLaughAfterwards) {
    Evening it;
    struct { const char* what; Ref<TimedEvent> event; Vec3 place; float hour; TrophyID trophy; } cases[] = {
        {"wedding", ChapelEventManager::Instance, {280.7f, 8.5f, -197}, 18.5f, TrophyID::Event_Wedding1},
        {"barbecue", BeachBBQManager::Instance, {45, -5.1f, -260}, 17.6f, TrophyID::Event_PartyPeople},
        {"night school", HoneoManager::Instance, {66, 4.1f, 92}, 19.5f, TrophyID::Event_Gaikotu},
        {"canal", SuiroGaikotuManager::Instance, {290, 0.7f, 66}, 12, TrophyID::SuiroGaikotu},
    };
    for (auto& [what, event, place, hour, trophy] : cases) {
        SCOPED_TRACE(what);
        auto player = TownPlayer::now().m_Character;
        player->get<Health>()->m_Muteki = true;
        it.go(place, hour);
        it.run(3);
        // Kept apart from Guests, because these same people are looked at again after the fight,
        // when some may have been removed.
        std::vector<Ref<Object>> opponents;
        for (size_t i = 0; i < event->Guests.size(); i++)
            if (event->Cast[i].Trophy == trophy && event->Guests[i]->active()) opponents.push_back(event->Guests[i]);
        ASSERT_FALSE(opponents.empty());
        // A single point of damage from the player has to be enough to make each of them fight,
        // and 8 s later they must still be within 15 m of the place.
        for (auto& one : opponents) one->get<Health>()->Damage(1, {}, {}, 0, player, {});
        it.run(8);
        for (auto& one : opponents) {
            EXPECT_TRUE(one->get<CharacterAI>()->isAttacker());
            EXPECT_LT(distance(one->position(), place), 15) << "nobody has to be chased through town";
        }
        // Goes over all guests with the trophy, including those who were not active when the
        // opponents were gathered.
        for (size_t i = 0; i < event->Guests.size(); i++)
            if (event->Cast[i].Trophy == trophy) event->Guests[i]->get<Health>()->Damage(10'000, {}, {}, 0, player, {});
        EXPECT_TRUE(it.runUntil([&] { return it.won(trophy); }, 4));
        it.run(6);
        // Whoever was beaten has either been taken away or stands there with health again; lying
        // about at zero is what must not happen.
        for (auto& one : opponents) EXPECT_TRUE(!one || one->get<Health>()->m_CurrentHealth > 0);
    }
}

TEST(TimedEvents, WhoeverIsInTheActorsWayIsPutBeforeThem) {
    Evening it;
    for (auto& [stage, hour] : {std::pair{Vec3{-30, 0.9f, -151.4f}, 17.5f}, std::pair{Vec3{280.6f, 8.6f, -200}, 18.5f}}) {
        // At noon the player can stand on the stage, which shows that it is the event, and not the
        // ground, that moves them later.
        it.go(stage, 12);
        auto& player = *TownPlayer::now().m_Character;
        EXPECT_LT(distance(player.position(), stage), 1);
        it.go(stage, hour);
        // They are put towards higher z, in front of the stage: for the first case from -151.4 to
        // beyond -148.9.
        EXPECT_GT(player.position().z, stage.z + 2.5f);
    }
}

TEST(TimedEvents, PupilsOfTheRidingClubRideRoundTheirPaddock) {
    Evening it;
    auto& horses = RidingClubManager::Instance->Guests;
    it.go({200, 0.1f, 2}, 15);
    // The word template is needed because the type of horse is itself a template parameter here.
    auto ridden = [](auto& horse) { return horse->template get<RideableObject>()->isRiding; };
    // Mounting takes its time, so up to 120 s are allowed before anything is measured.
    ASSERT_TRUE(it.runUntil([&] { return std::ranges::all_of(horses, ridden); }, 120));
    std::vector<Vec3>  before, last;
    std::vector<float> aside(horses.size());
    for (auto& horse : horses) last.push_back(horse->position());
    for (int frame = 0; frame < 180; frame++) {
        it.frames(1);
        // Taken before last is brought up to date, so it holds where the horses were after 90
        // frames. The distance checked below covers the other 90, while aside adds up over all
        // 180.
        if (frame == 90) before = last;
        for (size_t i = 0; i < last.size(); i++) {
            Vec3 way = flat(horses[i]->position() - last[i]);
            last[i] = horses[i]->position();
            // Counts only the part of a step that does not go forward. For a step of 0.02 m that
            // is nothing straight ahead, 0.02 sideways and 0.04 backwards, so small slides add up
            // and cannot cancel out.
            aside[i] += length(way) - dot(way, horses[i]->forward());
        }
    }
    for (size_t i = 0; i < before.size(); i++) {
        EXPECT_GT(distance(last[i], before[i]), 2) << horses[i]->name();
        EXPECT_LT(aside[i], .25f) << horses[i]->name() << " slides sideways or back";
    }
}

TEST(TimedEvents, TheLostHeroIsCarriedToTheExit) {
    Evening it;
    auto show = SentaiManager::Instance;
    it.go({-15, 0.1f, -124}, 17.5f);
    auto  hero = show->RangerWhite();
    auto  exit = World::find("Park exit")->position();
    ASSERT_TRUE(hero);
    // Starts 3 m beside the exit and then steps onto it, so that arriving there without the hero
    // is what gets tested.
    it.go(exit + Vec3{3, 0.1f, 0}, 17.5f);
    it.go(exit, 17.5f);
    EXPECT_FALSE(it.won(TrophyID::Event_LostPerson)) << "alone";

    show->RangerYellow()->destroyNow();                // knocked out and carried off
    it.go(hero->position() + Vec3{1, 0.1f, 0}, 17.5f);
    it.ask(hero, "Carry");
    it.go(exit, 17.5f);
    EXPECT_TRUE(it.won(TrophyID::Event_LostPerson));
    // Delivering the hero has a second effect: the last guest of the show turns on the player.
    EXPECT_TRUE(show->Guests.back()->get<CharacterAI>()->isAttacker());

    it.go(exit, 21.5f);                                // her time is over while she is carried
    it.run(2);
    it.go({10, 0.1f, -60}, 21.5f);
    // A Ref turns false once its object is gone. The hero vanishes out of the player's arms, so
    // the carrying has to end by itself and the show must not stay started because of it.
    EXPECT_FALSE(hero);
    EXPECT_FALSE(TownPlayer::now().m_Character->get<Carry>()->IsActive());
    EXPECT_FALSE(show->Started);
}

TEST(TimedEvents, SwansAndSkeletonsOfTheCanalWaitForWhoeverComes) {
    Evening it;
    auto&   swans = SwanManager::Instance->SwanS;
    auto    swimming = [&] { return std::ranges::count_if(swans, [](auto& boat) { return boat->active(); }); };
    it.go(Street);
    EXPECT_EQ(swimming(), 0);
    it.go({-196, 7.9f, -84});
    EXPECT_EQ(swimming(), 4);
    // Marks a seat as taken without anybody walking there. Of the four swans only this one may
    // remain when the player leaves.
    swans[1]->inChildren<SitObject>()->Sitting[0] = true;
    it.go(Street);
    EXPECT_EQ(swimming(), 1) << "somebody sits in one";

    auto& canal = *SuiroGaikotuManager::Instance;
    it.go({291, 0.7f, 56});
    ASSERT_EQ(it.there(canal), 2);
    // One of the two is beaten first, to show that the trophy waits for both.
    canal.Guests[0]->get<Health>()->SetHealthAmount(0);
    it.run(1.1f);
    EXPECT_FALSE(it.won(TrophyID::SuiroGaikotu));
    it.beat(canal, TrophyID::SuiroGaikotu);
    it.run(1.1f);
    EXPECT_TRUE(it.won(TrophyID::SuiroGaikotu));
    it.go(Street);
    // The same place and the same hour as before, so only the earlier defeat can keep them away.
    it.go({291, 0.7f, 56});
    EXPECT_EQ(it.there(canal), 0) << "they have gone, and nobody new comes";
}

TEST(TimedEvents, TheChapelsBellFallsWhenItHasHadEnough) {
    TestWorld town;
    auto bell = town.make<ChapelBellFallTriger>("Event/ChapelBell", {0, 9, 0});
    // The bell takes one hit of 40 without moving at all and falls at the second, 80 in total.
    // Half a second of free fall is about 1.2 m, from 9 to below 8, which leaves room to the 8.5
    // checked at the end.
    for (float hit : {40.f, 40.f}) {
        EXPECT_FALSE(bell->Fallen);
        EXPECT_EQ(bell->object()->position().y, 9);
        bell->Damage(hit, {}, {});
        town.run(0.5f);
    }
    EXPECT_LT(bell->object()->position().y, 8.5f);
}

/// Friends at a feast have somebody before them, and who can win something there has heard of it.
TEST(TimedEvents, AreToldOfAndLookAtEachOther) {
    constexpr float feast = 12, aside = .3f;           // metres; cosine
    Evening it;
    int     friends = 0;
    for (auto& event : World::all<TimedEvent>(true))
        for (auto& one : event->Cast) {
            // An event needs a notice only if it keeps hours and this guest can win the player a
            // trophy.
            bool announced = !event->Notice.empty() || event->Hours.text().empty() || one.Trophy == TrophyID::None;
            EXPECT_TRUE(announced) << event->name();
            // Those who fight or sit are passed over: only peaceful guests on their feet have to
            // face somebody.
            if (!one.Peaceful || one.Sits) continue;
            auto sees = [&](const EventGuest& other) {
                Vec3 way = flat(other.At - one.At);
                // A length of zero leaves out the guest itself. A cosine above 0.3 means within
                // about 72 degrees to either side, so somebody straight ahead (1) is seen and
                // somebody at right angles (0) is not.
                return length(way) > 0 && length(way) < feast && dot(normalised(way), Quat::angles(0, one.Turn, 0) * Forward) > aside;
            };
            friends++;
            EXPECT_TRUE(std::ranges::any_of(event->Cast, sees)) << one.Who << " looks away from all at " << event->name();
        }
    // Without this the test would also pass if every guest had been skipped.
    EXPECT_GT(friends, 10);
}

TEST(TimedEvents, MayBeMadeOnlyOfData) {
    Evening    it;
    OwnContent content;
    // Street lies between PlaceFrom and PlaceTo, so in the steps below it is the hour alone that
    // brings the two guests and sends them off.
    OwnContent::write("scenes/Tea.json", R"([{"name": "Tea for two", "components": [{"TimedEvent": {"Hours": "16:00-17:00", "PlaceFrom": [-60, 0, -60], "PlaceTo": [60, 20, 60],
        "Cast": [{"Who": "Character/Honeo", "At": [0, 0.1, 6]}, {"Who": "Character/Honeo", "At": [2, 0.1, 6]}]}}]}])");
    Scenes::loadOnTop("Tea");
    it.go(Street, 15.5f);
    auto& event = *World::find("Tea for two")->get<TimedEvent>();
    EXPECT_EQ(it.there(event), 0);
    it.go(Street, 16.1f, 4);
    EXPECT_EQ(it.there(event), 2);
    it.go(Street, 17.1f, 4);
    EXPECT_EQ(it.there(event), 0);
    EXPECT_FALSE(event.Noticed) << "it is told again the next day";
}

TEST(TimedEvents, StopTheLoadForGuestsThatNobodyHasMade) {
    TestWorld  it;
    OwnContent content;
    // Each case has one wrong name. In the second a good motion stands before the bad one, so the
    // list has to be checked beyond its first entry.
    struct { const char *guest, *reason; } cases[] = {
        {R"("Who": "Character/Honio")", "nobody has the body \"Character/Honio\""},
        {R"("Who": "Character/Honeo", "Plays": ["laugh01", "laff02"])", "there is no motion \"laff02\""},
        {R"("Who": "Character/MobGirl_SeihukuA", "Hair": "Seaweed")", "there is no hair \"Seaweed\""},
    };
    for (int number = 0; auto& [guest, reason] : cases) {
        auto  file = DataFile::read(OwnContent::write("scenes/tea-" + std::to_string(number++) + ".json", std::string(R"({"name": "Tea", "components": [{"TimedEvent": {"Cast": [{)") + guest + "}]}}]}"));
        Scene scene(true);
        // Adding and finishing are both inside the try, so the refusal may come from either;
        // getting past them is the failure.
        try {
            TreeBuilder builder(scene);
            builder.add(file, file->json, nullptr);
            builder.finish();
            ADD_FAILURE() << guest << " was taken";
        } catch (const std::exception& failure) {
            EXPECT_NE(std::string(failure.what()).find(reason), std::string::npos) << failure.what();
            // The message has to name the file as well as the reason, so that whoever wrote the
            // data can find it.
            EXPECT_NE(std::string(failure.what()).find("scenes/tea-"), std::string::npos) << failure.what();
        }
        // Clears away what was built before the refusal, so that the next case starts without it.
        WorldParts::clearScene(scene);
    }
}

TEST(Swans, GoRoundWithoutALeap) {
    constexpr float often = .1f, leap = .2f;           // seconds, metres
    TestWorld pond;
    auto      swans = pond.add<SwanManager>();
    auto      boat = makeObject("Swan");
    // A square of 2 m sides. The way from the last point back to the first is part of the round,
    // and a boat put back to the start there would leap 2 m.
    swans->Points = {{0, 0, 0}, {0, 0, 2}, {2, 0, 2}, {2, 0, 0}};
    swans->SwanS = {boat};
    // Two frames pass first, so that being set on the course is not measured as a leap.
    pond.frames(2);
    for (float time = 0; time < 13; time += often) {
        Vec3 before = boat->position();
        // At most 0.2 m in 0.1 s, so any speed up to 2 m/s passes.
        pond.run(often);
        ASSERT_LT(distance(boat->position(), before), leap) << time;
    }
}
