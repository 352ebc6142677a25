// Whatever happens in town, however it ends: a minute later all who took part are back in their day and nothing of it is left.
#include "combat/health.hpp"
#include "events/collection_manager.hpp"
#include "events/dance_troupe.hpp"
#include "events/gang_attack.hpp"
#include "events/gangs.hpp"
#include "events/missions.hpp"
#include "events/school_events.hpp"
#include "events/shows.hpp"
#include "events/timed_events.hpp"
#include "events/ufo.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "platform/physics.hpp"
#include "talk/susiya_manager.hpp"
#include "tests/events/visit.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "ui/map_camera.hpp"

namespace {
struct Town : Visit {
    Object&        player() const { return *TownPlayer::now().m_Character; }
    TrophyManager& trophies() const { return *TrophyManager::Instance; }
    void strike(const std::vector<Ref<Object>>& all) const {
        for (auto& one : std::vector(all))
            if (one) one->get<Health>()->Damage(10'000, {}, {}, 0, &player(), {});
    }
    void enemies(bool on) const { TownPlaces::now().CharacterEnemy->setActive(on); }
    void leave() {
        go({30, .2f, -100}, 12, 60);
        std::string busy;
        for (auto& mind : World::all<CharacterAI>())
            if (mind->isDucking || mind->isAttacker() || mind->object()->get<Orders>()) busy += mind->object()->name() + ", ";
        EXPECT_EQ(busy, "");
        EXPECT_FALSE(CollectionManager::Instance->CollectionObj->active()) << "a counter";
        EXPECT_FALSE(MapCameraEvent::Instance->object()->active()) << "the small map";
        EXPECT_TRUE(TownMap::Goals.empty());
        EXPECT_EQ(TownMusic::now().EnemyObjs.size(), 0);
        EXPECT_FALSE(TownMusic::now().BattleMode);
    }
};
}

TEST(EverybodyIsBack, AfterEachMissionHoweverItEnds) {
    Town it;
    Time::setWantedRate(10);
    it.player().get<Health>()->m_Invincible = true;
    auto& robbers = *GoutouManager::Instance;
    auto& invasion = *UFOMissionManager::Instance;
    auto& tag = *KinkaiManager::Instance;
    auto  rob = [&] {
        robbers.EventStart(1);
        EXPECT_TRUE(it.runUntil([&] { return robbers.SpawnedEnemies.size() >= 3; }, 60));
        EXPECT_TRUE(robbers.SpawnedEnemies.back()->active()) << "also while enemies are off";
    };
    auto play = [&] {
        it.go(tag.Gate->position() - Forward * 4, 12, .5f);
        tag.Answer(1, {});
        it.go(tag.Gate->position(), 12, 1);
        EXPECT_TRUE(it.trophies().OnigokoRunning);
        EXPECT_EQ(TownMap::Goals.size(), 5) << "the map shows the bars";
    };
    auto invade = [&] {
        invasion.EventStart(1);
        EXPECT_TRUE(it.runUntil([&] { return !invasion.Enemies.empty(); }, 6));
        it.run(12);
        EXPECT_TRUE(invasion.Enemies[0]->active());
    };
    auto boxers = [&] {
        it.go({-26, 1, 40}, 12, 1);
        EXPECT_TRUE(KickBoxingManager::Instance->Engaged);
    };
    auto dance = [&] {
        it.go({-165, 7.9f, 62}, 12, 1);
        it.strike({BlackSheckersManager::Instance->EnemyObj[0]});
        it.run(2);
    };
    struct { const char* how; std::function<void()> goes; } const cases[] = {
        {"boxers, won", [&] { boxers(); it.strike({KickBoxingManager::Instance->Members.begin(), KickBoxingManager::Instance->Members.end()}); it.run(1); }},
        {"boxers, given up", [&] { boxers(); }},
        {"dancers, given up", [&] { dance(); }},
        {"dancers, again", [&] { dance(); }},
        {"the gang's tower, given up", [&] { it.go({299, 8, 502}, 12, 4); EXPECT_FALSE(BuildingBreakManager::Instance->gangMobs.empty()); }},
        {"the gang's tower, again", [&] { it.go({299, 8, 502}, 12, 4); EXPECT_FALSE(BuildingBreakManager::Instance->gangMobs.empty()); }},
        {"robbers, one got away", [&] { rob(); robbers.MissionFailed(); }},
        {"robbers, given up", [&] { rob(); it.trophies().EndOtherMission(); }},
        {"robbers, enemies off", [&] { it.enemies(false); rob(); it.strike(robbers.SpawnedEnemies); it.trophies().EndOtherMission(); }},
        {"tag, won", [&] { play(); for (auto& bar : std::vector(tag.Sobjs)) it.go(bar->position(), 12, .3f); EXPECT_TRUE(it.won(TrophyID::OnigokoLV1)); }},
        {"tag, given up", [&] { play(); tag.Answer(1, {}); EXPECT_FALSE(it.trophies().OnigokoRunning); }},
        {"tag, walked off", [&] { play(); }},
        {"tag, never begun", [&] { it.go(tag.Gate->position() - Forward * 4, 12, .5f); tag.Answer(2, {}); it.run(1); }},
        {"saucers, given up", [&] { invade(); invasion.HideInvoke(); }},
        {"saucers, enemies off", [&] { it.enemies(false); invade(); it.strike(invasion.Enemies.items()); invasion.HideInvoke(); }},
    };
    for (auto& [how, goes] : cases) {
        SCOPED_TRACE(how);
        goes();
        it.enemies(true);
        it.leave();
    }
    Time::setWantedRate(30);
}

TEST(EverybodyIsBack, AfterEachFeastAndLesson) {
    Town it;
    Time::setWantedRate(10);
    it.player().get<Health>()->m_Invincible = true;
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
        it.run(8);
        it.go(&event == SentaiManager::Instance.get() ? Vec3{-14, .1f, -60} : place, 21.5f, 8);       // only who is in the park sees them pack up
        it.leave();
        EXPECT_TRUE(event.Guests.empty());
    }
    Time::setWantedRate(30);
}

TEST(EverybodyIsBack, AfterTheCookingLessonInWhichAllEatAndHaveForks) {
    Town it;
    Time::setWantedRate(10);
    auto& kitchen = *KateikaManager::Instance;
    kitchen.KnifeForkVisible(false);                   // as the class before has left it
    TownHours::now().week = 0;
    it.go({28, 4.1f, 99.5f}, 13.02f, 50);
    EXPECT_TRUE(kitchen.KnifeFork[0]->active());
    std::set<Object*> sit, eat;
    EXPECT_TRUE(it.runUntil([&] {
        for (auto& who : World::all<CharacterAI>()) {
            if (!who->m_Sit || !who->m_Sit->IsActive() || distance(who->object()->position(), kitchen.object()->position()) > 8) continue;
            sit.insert(who->object());
            if (who->m_GenericAnime && who->m_GenericAnime->GetUpperState() == "eat02") eat.insert(who->object());
        }
        return eat.size() > 11;
    }, 130)) << eat.size() << " of " << sit.size();
    it.leave();
    Time::setWantedRate(30);
}

/// Every night anew, and as often as one comes near.
TEST(EverybodyIsBack, WhoGuardsAPlaceGoesForThePlayerEachTimeAndReturnsToIt) {
    Town it;
    it.player().get<Health>()->m_Invincible = true;
    auto& night = *HoneoManager::Instance;
    it.go({108, 4.1f, 96.5f}, 19.5f, 6);
    auto guard = night.Guests[0];
    guard->setActive(true);
    Vec3 post = guard->position();
    for (int time : {1, 2, 3}) {
        SCOPED_TRACE(time);
        it.go(post + Vec3{0, .1f, 3}, 19.5f, .1f);
        EXPECT_TRUE(it.runUntil([&] { return guard->get<CharacterAI>()->isAttacker(); }, 4));
        it.go({60, 4.1f, 96.5f}, 19.5f, 1);
        EXPECT_TRUE(it.runUntil([&] { return !guard->get<CharacterAI>()->isAttacker() && distance(guard->position(), post) < 3; }, 40));
    }
}

TEST(EverybodyIsBack, FromTheSushiShopBeforeItCloses) {
    Town it;
    auto& shop = *SusiyaManager::Instance;
    it.go({97, .2f, -26}, 20.9f, 3);
    EXPECT_TRUE(shop.Open);
    it.go({97, .2f, -26}, 21.1f, 3);
    EXPECT_TRUE(shop.Open) << "somebody is still eating";
    it.go({30, .2f, -100}, 21.2f, 3);
    EXPECT_FALSE(shop.Open);
}
