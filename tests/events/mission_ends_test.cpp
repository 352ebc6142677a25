// Whatever the player was in the middle of: it goes on or it is over, and nothing is left of it.
#include "combat/health.hpp"
#include "events/event_resident.hpp"
#include "events/missions.hpp"
#include "events/syogaibutu_manager.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "tests/events/visit.hpp"
#include "tests/share.hpp"
#include "town/town_music.hpp"
#include "traffic/agent_race_starter.hpp"
#include "traffic/agent_race_starter_initiater.hpp"
#include "traffic/checkpoint.hpp"
#include "traffic/police_manager.hpp"
#include "vehicles/riding_abilities.hpp"

namespace {
// Begins each mission of a table, ends it by a fall, by leaving or by another mission, and checks
// that it runs on exactly where the table says so. Running holds the beginnings that take several
// steps; the table pairs each with a probe that tells whether it still runs. After each case
// enemies, checkpoints, music and the player's health are compared with what is running. One world
// serves all the cases, so each round has to clear up before the next begins.
struct Running : Visit {
    TrophyManager& trophies() const { return *TrophyManager::Instance; }
    Object&        player() const { return *TownPlayer::now().m_Character; }
    // Nobody talks to the cat here, so the flag that the table's probe reads is set by hand.
    void findScrubs() const {
        ScrubManager::Instance->StartMakeScrub();
        trophies().ScrubCollectRunning = true;
    }
    void playTag() {
        for (auto& one : World::all<EventResident>())
            if (one->Body && one->Body->name().find("_Oni(TPC(Green") != std::string::npos) ask(one->Body, 1);
        // After the talk she is brought before the gate first and then onto it, so that she
        // arrives from outside.
        Vec3 gate = World::find("Gate of the game")->position();
        go(gate - Forward * 4, 12, .5f);
        go(gate, 12, 1);
    }
    void race() {
        makeObject("Race for now")->add<AgentRaceStarterInitiater>()->AssignVars(-1, 0, 1, 2, true);
        // Waits until the race is under way, so that the cases end a race and not its preparation.
        runUntil([&] { return World::first<AgentRaceStarter>()->phase == AgentRaceStarter::Phase::Racing; }, 12);
    }
    void leave(float seconds) {
        if (auto drives = player().get<DriveOmbraVehicle>(); drives->IsActive()) drives->StopAbility(true);
        go({30, .2f, -100}, 12, seconds);
    }
    void saucerAtNight() {
        go({30, .2f, -100}, 20.1f, 1);
        // The blow that begins this mission needs a saucer to land on, so it must have shown
        // itself first.
        runUntil([] { return UFOManager::Instance->Showed; }, 10);
        UFOManager::Instance->UFOObj->get<Health>()->Damage(1, {}, {});
    }
};
}

struct Missions : Share {};
INSTANTIATE_TEST_SUITE_P(Share, Missions, Share::all());

/// What runs on after she fell, left or began another is whole; of what does not, nothing is left.
TEST_P(Missions, LeaveNothingBehindHoweverTheyEnd) {
    Running it;
    // The rate outlives this test, hence the 30 at its end.
    Time::setWantedRate(10);
    auto race = [] { return World::first<AgentRaceStarter>()->phase != AgentRaceStarter::Phase::Idle; };
    // The three flags stand in the order of the ways below and say whether the mission goes on.
    // The obstacle run has false, false, true: a fall or leaving ends it, while another mission
    // beside it does not.
    struct Mission { const char* name; bool afterFall, afterLeaving, besideAnother; std::function<void()> begin; std::function<bool()> runs; } const missions[] = {
        {"saucers", true, true, false, [&] { UFOMissionManager::Instance->EventStart(1); }, [&] { return it.trophies().UFOmission2Running; }},
        {"octopuses", true, true, false, [&] { UFOMissionManager::Instance->EventStart(2); }, [&] { return it.trophies().UFOmission2Running; }},
        {"the saucer at night", true, false, false, [&] { it.saucerAtNight(); }, [&] { return it.trophies().UFOmission1Running; }},
        {"robbers", true, true, false, [&] { GoutouManager::Instance->EventStart(1); }, [&] { return it.trophies().GoutouRunning; }},
        {"scrubs", true, true, false, [&] { it.findScrubs(); }, [&] { return it.trophies().ScrubCollectRunning; }},
        {"tag", false, false, false, [&] { it.playTag(); }, [&] { return it.trophies().OnigokoRunning; }},
        {"the obstacle run", false, false, true, [&] { it.go({33, .2f, 218}); SyogaibutuManager::Instance->GameStart(); }, [&] { return SyogaibutuManager::Instance->Checked >= 0; }},
        {"a race", false, false, true, [&] { it.race(); }, race},
        {"a chase", false, true, true, [&] { PoliceManager::Instance->PoliceDie(&it.player()); }, [&] { return PoliceManager::Instance->isChasing(); }},
    };
    auto expectNothingLeftOver = [&](const std::string& when) {
        // These three may fill the list of enemies. While one of them runs the list is not looked
        // at; otherwise it must be empty, even during a race or a chase.
        bool hunted = it.trophies().UFOmission2Running || it.trophies().GoutouRunning || it.trophies().ScrubCollectRunning;
        int  saucers = 0;
        // The saucer at night is not counted, for it belongs to a different mission than the flag
        // compared here.
        for (auto& one : World::all<UFO_AI>()) saucers += one->object()->name() != "NightUFO";
        EXPECT_EQ(saucers > 0, it.trophies().UFOmission2Running) << when;
        EXPECT_TRUE(hunted || TownMusic::now().EnemyObjs.size() == 0) << when;
        EXPECT_EQ(World::first<Checkpoint>().alive(), race()) << when;
        EXPECT_TRUE(it.trophies().GoutouRunning || TownMusic::now().BattleMode == PoliceManager::Instance->isChasing()) << when;        // robbers bring the music of a fight
        EXPECT_TRUE(it.player().get<Health>()->IsAlive()) << when;
    };
    // goesOn points to a column of the table, so the loop can look up the right flag for whichever
    // way is being tried.
    struct { const char* how; bool Mission::*goesOn; std::function<void()> end; } const ways[] = {
        {", and she falls", &Mission::afterFall, [&] {
             // The loop made her invincible, so that nothing fells her before the mission is
             // checked. For this way that is taken back; the next round sets it again.
             it.player().get<Health>()->m_Invincible = false;
             it.player().get<Health>()->InstantDeath();
             it.run(10);
         }},
        {", and she leaves", &Mission::afterLeaving, [&] { it.leave(12); }},
        {", and another begins", &Mission::besideAnother, [&] {
             // Robbers are the other mission, unless they are the ones running; then it is the
             // saucers. So a mission is never interrupted by itself.
             it.trophies().GoutouRunning ? UFOMissionManager::Instance->EventStart(1) : GoutouManager::Instance->EventStart(1);
             it.run(1);
             // The newcomer is sent off after a second. The obstacle run, the race and the chase
             // have to outlast this call too, as their last flag is true.
             it.trophies().EndOtherMission();
             it.run(9);
         }},
    };
    for (auto& way : ways)
        for (auto& mission : missions) {
            if (!isMine()) continue;
            auto when = std::string(mission.name) + way.how;
            it.player().get<Health>()->m_Invincible = true;
            mission.begin();
            it.run(5);
            EXPECT_TRUE(mission.runs()) << when;
            way.end();
            EXPECT_EQ(mission.runs(), mission.*way.goesOn) << when;
            expectNothingLeftOver(when);
            // Whatever was meant to go on is still running here. Leaving ends the rest, such as a
            // race or the obstacle run, so the next case begins in a quiet town.
            it.trophies().EndOtherMission();
            KinkaiManager::Instance->HideInvoke();
            PoliceManager::Instance->EndChase();
            it.leave(2);
        }
    // A hunt, a chase and a race run together while the scene is changed twice. The probes and
    // player() look everything up anew, so they judge the town that was loaded last.
    if (isMine()) {
        UFOMissionManager::Instance->EventStart(2);
        PoliceManager::Instance->PoliceDie(&it.player());
        it.race();
        for (auto scene : {"Title", "Hollowmere"}) {
            Scenes::load(scene);
            it.run(3);
        }
        for (auto& mission : missions) EXPECT_FALSE(mission.runs()) << mission.name << ", and the game is closed";
        expectNothingLeftOver("the game is closed");
    }
    Time::setWantedRate(30);
}
