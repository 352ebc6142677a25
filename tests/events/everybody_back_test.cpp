// Whatever happens in town, however it ends: a minute later all who took part are back in their day and nothing of it is left.
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "events/big_ball.hpp"
#include "events/collection_manager.hpp"
#include "events/dance_troupe.hpp"
#include "events/gang_attack.hpp"
#include "events/gangs.hpp"
#include "events/missions.hpp"
#include "events/school_events.hpp"
#include "events/shows.hpp"
#include "events/syogaibutu_manager.hpp"
#include "events/timed_events.hpp"
#include "events/ufo.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/orders.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "platform/contains.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "talk/susiya_manager.hpp"
#include "tests/events/visit.hpp"
#include "tests/share.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "ui/map_camera.hpp"

namespace {
// A visit with an invincible player and the checks that everything is over. One town lives through
// all endings of a test, so whatever one of them leaves behind would show in the next.
struct Town : Visit {
    std::set<std::string> before;                      ///< whatever stands about, by name: neighbours come and go

    // The names are taken after a minute at the same spot and hour to which `leave()` returns, so
    // that both looks at the town are alike.
    Town() {
        Time::setWantedRate(10);                       // whole physics steps all the same
        player().get<Health>()->m_Invincible = true;
        go({30, .2f, -100}, 12, 60);
        for (auto& root : World::roots()) before.insert(root->name());
    }
    ~Town() { Time::setWantedRate(30); }

    Object&        player() const { return *TownPlayer::now().m_Character; }
    TrophyManager& trophies() const { return *TrophyManager::Instance; }
    // Goes through a copy, because those who fall may be taken out of the list, or others added,
    // during the loop. The player is named as the one who strikes, and entries whose object is
    // gone are skipped.
    void strike(const std::vector<Ref<Object>>& all) const {
        for (auto& one : std::vector(all))
            if (one) one->get<Health>()->Damage(10'000, {}, {}, 0, &player(), {});
    }
    void enemies(bool on) const { TownPlaces::now().CharacterEnemy->setActive(on); }
    /// Who of that class does something else than the hour asks for.
    static std::string lost(int grade, int room) {
        // Pupils who are absent or inactive are passed over. A negative `NowState` counts as lost
        // and is tested first, since it must not be used as an index into `nextMove`.
        float now = TownHours::now().GameTime;
        std::string names;
        for (auto& pupil : StudentManager::Instance->GetStudentsObj(grade, room)) {
            auto day = pupil && pupil->active() ? pupil->get<CharacterAI_Time>() : nullptr;
            if (day && (day->NowState < 0 || !day->nextMove[day->NowState]->runsAt(now))) names += pupil->name() + " (" + pupil->get<CharacterAI>()->AItitle + "), ";
        }
        return names;
    }
    // Compares names and not objects, so a second thing with a name already known goes unnoticed.
    // Inactive roots, names with "_Trm" and particles are passed over.
    std::string leftBehind() {
        std::string names;
        for (auto& root : World::roots())
            if (root->active() && !before.contains(root->name()) && !contains(root->name(), "_Trm") && !root->get<Particles>()) names += root->name() + ", ";
        return names;
    }
    // Always goes back to noon. A test that cares about the hour has to walk away by itself and
    // call `expectNothingLeft()`.
    void leave() {
        go({30, .2f, -100}, 12, 60);
        expectNothingLeft();
    }
    void expectNothingLeft() {
        // Whoever is knocked out may keep an unfinished state. All others must neither duck nor
        // attack nor have orders.
        std::string busy;
        for (auto& mind : World::all<CharacterAI>())
            if (!knockedOut(*mind) && (mind->isDucking || mind->isAttacker() || mind->object()->get<Orders>())) busy += mind->object()->name() + ", ";
        EXPECT_EQ(busy, "");
        EXPECT_EQ(leftBehind(), "");
        EXPECT_FALSE(CollectionManager::Instance->CollectionObj->active()) << "a counter";
        EXPECT_FALSE(MapCameraEvent::Instance->object()->active()) << "the small map";
        EXPECT_TRUE(TownMap::Goals.empty());
        EXPECT_EQ(TownMusic::now().EnemyObjs.size(), 0);
        EXPECT_FALSE(TownMusic::now().BattleMode);
    }
};
}

/// However each of them ends, a minute later nothing is left of it.
struct Ending { const char* how; std::function<void()> goes; };
// Enemies are switched on again before the minute of waiting, as some endings switch them off and
// the next one needs them.
static void endEach(Town& it, const std::vector<Ending>& all) {
    for (auto& [how, goes] : all) {
        SCOPED_TRACE(how);
        goes();
        it.enemies(true);
        it.leave();
    }
}

struct EverybodyIsBack : Share {};
INSTANTIATE_TEST_SUITE_P(Share, EverybodyIsBack, Share::all());

TEST_P(EverybodyIsBack, AfterEachMissionHoweverItEnds) {
    Town  it;
    auto& robbers = *GoutouManager::Instance;
    auto& scrubs = *ScrubManager::Instance;
    auto& invasion = *UFOMissionManager::Instance;
    auto& tag = *KinkaiManager::Instance;
    // Walks onto each thing in turn. The list is copied since it may change as things are picked
    // up, and what has vanished in the meantime is skipped.
    auto  collect = [&](const std::vector<Ref<Object>>& things) {
        for (auto& one : std::vector(things))
            if (one) it.go(one->position(), 12, .3f);
    };
    // The robbers come one after another, so this waits up to a minute for the third.
    auto rob = [&] {
        robbers.EventStart(1);
        EXPECT_TRUE(it.runUntil([&] { return robbers.SpawnedEnemies.size() >= 3; }, 60));
        EXPECT_TRUE(robbers.SpawnedEnemies.back()->active()) << "also while enemies are off";
    };
    // Sets the running flag itself beside the call that lays out the scrubs, and expects ten of
    // them a second later.
    auto lookForScrubs = [&] {
        scrubs.StartMakeScrub();
        it.trophies().ScrubCollectRunning = true;
        it.run(1);
        EXPECT_EQ(scrubs.Sobjs.size(), 10u);
    };
    // Answering before the gate is not enough: the game runs once the player has gone through it.
    // A second `Answer(1)` while it runs gives it up, which one of the endings uses.
    auto play = [&] {
        it.go(tag.Gate->position() - Forward * 4, 12, .5f);
        tag.Answer(1, {});
        it.go(tag.Gate->position(), 12, 1);
        EXPECT_TRUE(it.trophies().OnigokoRunning);
        EXPECT_EQ(TownMap::Goals.size(), 5) << "the map shows the bars";
    };
    // Enemies are listed within six seconds but need longer until the first is active, hence the
    // further twelve.
    auto invade = [&] {
        invasion.EventStart(1);
        EXPECT_TRUE(it.runUntil([&] { return !invasion.Enemies.empty(); }, 6));
        it.run(12);
        EXPECT_TRUE(invasion.Enemies[0]->active());
    };
    // Each entry begins its own mission, so none relies on the entry before it. Where enemies are
    // to be off, they are switched off before the mission begins, because the checks in `rob` and
    // `invade` want to see them active all the same.
    endEach(it, mine<Ending>({
        {"robbers, one got away", [&] { rob(); robbers.MissionFailed(); }},
        {"robbers, given up", [&] { rob(); it.trophies().EndOtherMission(); }},
        {"robbers, enemies off", [&] { it.enemies(false); rob(); it.strike(robbers.SpawnedEnemies); it.trophies().EndOtherMission(); }},
        {"scrubs, all found", [&] { lookForScrubs(); collect(scrubs.Sobjs); EXPECT_TRUE(scrubs.ClearCheck()); scrubs.ClearShowScrub(); }},
        {"scrubs, given up", [&] { lookForScrubs(); it.trophies().EndOtherMission(); }},
        {"tag, won", [&] { play(); collect(tag.Sobjs); EXPECT_TRUE(it.won(TrophyID::OnigokoLV1)); }},
        {"tag, given up", [&] { play(); tag.Answer(1, {}); EXPECT_FALSE(it.trophies().OnigokoRunning); }},
        {"tag, walked off", [&] { play(); }},
        {"tag, never begun", [&] { it.go(tag.Gate->position() - Forward * 4, 12, .5f); tag.Answer(2, {}); it.run(1); }},
        {"saucers, given up", [&] { invade(); invasion.HideInvoke(); }},
        {"saucers, enemies off", [&] { it.enemies(false); invade(); it.strike(invasion.Enemies.items()); invasion.HideInvoke(); }},
    }));
}

TEST(EverybodyIsBack, AfterEachFightInTownHoweverItEnds) {
    Town  it;
    auto& office = *YakuzaEventManager::Instance;
    auto& show = *Event_TeddyShowBegin::Instance;
    auto& match = *KickBoxingManager::Instance;
    auto& troupe = *BlackSheckersManager::Instance;
    // A single point of damage by the player is enough to start the fight.
    auto  box = [&] {
        it.go({-26, 1, 40}, 12, 1);
        match.Members[0]->get<Health>()->Damage(1, {}, {}, 0, &it.player(), {});
        EXPECT_TRUE(match.Engaged);
    };
    // Only the first dancer is struck, and that brings the others into it.
    auto dance = [&] {
        it.go({-165, 7.9f, 62}, 12, 1);
        it.strike({troupe.EnemyObj[0]});
        it.run(2);
    };
    // Eight seconds before the stage are enough for all eight to appear.
    auto danceWithTeddies = [&] {
        it.go({-103.5f, 8.8f, -79}, 12, 8);
        EXPECT_EQ(show.Teddies.size(), 8u);
    };
    auto visitTower = [&] {
        it.go({299, 8, 502}, 12, 4);
        EXPECT_FALSE(BuildingBreakManager::Instance->gangMobs.empty());
    };
    // The yard comes before the hall, the way the player would walk in.
    auto visitOffice = [&] {
        it.go({-25.6f, 0.1f, 140}, 12, 3);
        it.go({-26, 0.1f, 168}, 12, 5);
        EXPECT_FALSE(office.DestroyObj.empty());
    };
    // The upper rooms fill only when somebody enters them, the boss's being the last. He must be
    // there before he can be struck, and his fall brings the trophy.
    auto beatOffice = [&] {
        visitOffice();
        for (Vec3 room : {Vec3{-38, 4.4f, 170}, Vec3{-22, 9, 170}}) it.go(room, 12, 3);
        it.strike(office.DestroyObj);
        it.strike({office.KumityouObj});
        EXPECT_TRUE(it.won(TrophyID::Event_Yakuza));
    };
    // The order matters here: entries with "again" need the same fight to have ended once, and the
    // office is visited again after it was won.
    endEach(it, {
        {"boxers, won", [&] { box(); it.strike({match.Members.begin(), match.Members.end()}); it.run(1); EXPECT_TRUE(it.won(TrophyID::KickBox)); }},
        {"boxers, given up", box},
        {"dancers, given up", dance},
        {"dancers, won", [&] { dance(); for (int wave : {0, 1}) { SCOPED_TRACE(wave); it.strike(troupe.EnemyObj); it.run(3); } EXPECT_TRUE(it.won(TrophyID::BlackSheckerLV1)); }},
        {"dancers, again", dance},
        {"teddies, won", [&] { danceWithTeddies(); it.strike(show.Teddies); EXPECT_TRUE(it.won(TrophyID::Event_TeddyShowClear)); }},
        {"teddies, again, and left in the middle", danceWithTeddies},
        {"the gang's tower, given up", visitTower},
        {"the gang's tower, again", visitTower},
        {"the gang's office, only a glance", [&] { it.go({-24.7f, 4.3f, 170}, 12, 1.5f); }},
        {"the gang's office, won", beatOffice},
        {"the gang's office, given up", visitOffice},
        {"the gang's office, enemies off", [&] { it.enemies(false); it.go({-26, 0.1f, 168}, 12, 5); }},
    });
    // By now the last ending is over and its minute has passed, so whoever still belongs to the
    // office must be near it.
    for (auto& member : office.DestroyObj) EXPECT_LT(distance(member->position(), office.object()->position()), 60) << "they went on after her, and wait in the street";
}

TEST(EverybodyIsBack, AfterEachFeastAndLesson) {
    Town it;
    // `struck` tells whether the guests are knocked out during the feast. Only those of the hero
    // show are left alone.
    struct { const char* what; TimedEvent& event; Vec3 place; float hour; bool struck; } const feasts[] = {
        {"wedding", *ChapelEventManager::Instance, {280.7f, 8.5f, -186}, 18.5f, true},
        {"barbecue", *BeachBBQManager::Instance, {45, -5.1f, -250}, 17.6f, true},
        {"hero show", *SentaiManager::Instance, {-30, 0.1f, -140}, 17.1f, false},
        {"night school", *HoneoManager::Instance, {108, 4.1f, 96.5f}, 19.5f, true},
        {"canal", *SuiroGaikotuManager::Instance, {291, 0.7f, 56}, 12, true},
    };
    for (auto& [what, event, place, hour, struck] : feasts) {
        SCOPED_TRACE(what);
        it.go(place, hour, 6);
        EXPECT_TRUE(event.Started);
        if (struck) it.strike(event.Guests);
        // Eight seconds for those who fell, before the clock jumps to 21:30, when all five feasts
        // should be ending.
        it.run(8);
        it.go(&event == SentaiManager::Instance.get() ? Vec3{-14, .1f, -60} : place, 21.5f, 8);       // only who is in the park sees them pack up
        it.leave();
        EXPECT_TRUE(event.Guests.empty());
    }
}

TEST(EverybodyIsBack, AfterEachGameForWhichAClassLinesUp) {
    Town it;
    // The games are begun by a direct call, at an hour which the class would otherwise spend on
    // something else.
    struct { const char* what; float hour; std::function<void()> begin; } const games[] = {
        {"the big ball", 12.55f, [] { OodamaManager::Instance->GameStart(); }},
        {"the obstacle run", 13.1f, [] { SyogaibutuManager::Instance->GameStart(); }},
    };
    for (auto& [what, hour, begin] : games) {
        SCOPED_TRACE(what);
        it.go({33, .2f, 218}, hour, 3);
        begin();
        it.run(10);
        // Leaves at the hour the game has reached and not at noon, because `lost()` compares each
        // pupil with what that hour asks for.
        it.go({30, .2f, -100}, TownHours::now().GameTime / 3600, 60);
        it.expectNothingLeft();
        EXPECT_EQ(it.lost(2, 2), "");
    }
}

TEST(EverybodyIsBack, AfterTheCookingLessonInWhichAllEatAndHaveForks) {
    Town it;
    auto& kitchen = *KateikaManager::Instance;
    kitchen.KnifeForkVisible(false);                   // as the class before has left it
    TownHours::now().week = 0;
    it.go({28, 4.1f, 99.5f}, 13.02f, 50);
    EXPECT_TRUE(kitchen.KnifeFork[0]->active());
    // Both sets grow during the whole wait, so the twelve who eat need not do so at the same
    // moment.
    std::set<Object*> sit, eat;
    EXPECT_TRUE(it.runUntil([&] {
        for (auto& who : World::all<CharacterAI>()) {
            // Counts only those who really sit, and within eight metres of the kitchen, as others
            // in town may be eating too.
            if (!who->m_Sit || !who->m_Sit->IsActive() || distance(who->object()->position(), kitchen.object()->position()) > 8) continue;
            sit.insert(who->object());
            if (who->m_GenericAnime && who->m_GenericAnime->GetUpperState() == "eat02") eat.insert(who->object());
        }
        return eat.size() > 11;
    }, 130)) << eat.size() << " of " << sit.size();
    // The forks on the tables were visible at the start of the lesson and must be hidden while the
    // pupils hold theirs.
    EXPECT_FALSE(kitchen.KnifeFork[0]->active()) << "they are in their hands";
    it.leave();
}

/// Every night anew, and as often as one comes near.
TEST(EverybodyIsBack, WhoGuardsAPlaceGoesForThePlayerEachTimeAndReturnsToIt) {
    Town it;
    auto& night = *HoneoManager::Instance;
    it.go({108, 4.1f, 96.5f}, 19.5f, 6);
    auto guard = night.Guests[0];
    // Makes sure that he is about, whatever state the evening has left him in.
    guard->setActive(true);
    // Kept before he is provoked, as the place he has to return to.
    Vec3 post = guard->position();
    // Three rounds, because a guard who does not settle down properly would fail only from the
    // second one on.
    for (int time : {1, 2, 3}) {
        SCOPED_TRACE(time);
        it.go(post + Vec3{0, .1f, 3}, 19.5f, .1f);
        EXPECT_TRUE(it.runUntil([&] { return guard->get<CharacterAI>()->isAttacker(); }, 4));
        it.go({60, 4.1f, 96.5f}, 19.5f, 1);
        // He has given up the chase and stands within three metres of his post. Either alone would
        // not do, since he may stop halfway.
        EXPECT_TRUE(it.runUntil([&] { return !guard->get<CharacterAI>()->isAttacker() && distance(guard->position(), post) < 3; }, 40));
    }
}

TEST(EverybodyIsBack, FromTheSushiShopBeforeItCloses) {
    Town it;
    auto& shop = *SusiyaManager::Instance;
    it.go({97, .2f, -26}, 20.9f, 3);
    EXPECT_TRUE(shop.Open);
    // The closing hour has passed, but the player is still inside. The shop closes only after she
    // has left, in the next step.
    it.go({97, .2f, -26}, 21.1f, 3);
    EXPECT_TRUE(shop.Open) << "somebody is still eating";
    it.go({30, .2f, -100}, 21.2f, 3);
    EXPECT_FALSE(shop.Open);
}
