/*
 * Checks what one hears by place, from the noise of a single blow to the town's music. The first
 * three tests call the handlers for collision, entering and leaving directly, with a Contact made
 * by hand; the areas are given the main camera's object as the one that comes and goes. The last
 * test loads the town, warps the player about and starts fights, then looks for the expected clip
 * in the SoundManager.
 */
#include "music/music_areas.hpp"
#include "town/town_music.hpp"

#include "combat/health.hpp"
#include "music/beat_player.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/fight_side.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_player.hpp"
#include "town/town_warps.hpp"

// Pins down two limits: at sqrt(20), about 4.47, a blow is too weak even close by, while at 6 it
// counts from 20 units away but not from 25. That a blow was heard is told by the pending call of
// DestroyObj.
TEST(ColliderSound, HearsHardBlowsNearThePlayer) {
    struct { float speed, away; bool heard; } cases[] = {{std::sqrt(20.f), 2, false}, {6, 25, false}, {6, 20, true}};
    for (auto& it : cases) {
        SmallTown town;
        auto thing = town.add<ColliderSound>("Can", town.player->position() + Vec3{it.away, 0, 0});
        Contact bump;
        bump.relativeVelocity = {0, -it.speed, 0};
        thing->onCollisionEnter(bump);
        EXPECT_EQ(thing->waitsFor("DestroyObj"), it.heard) << it.speed << " m/s, " << it.away << " m away";
    }
}

TEST(ParkMusic, StaysInThePark) {
    SmallTown town;
    auto  enemy = town.add<Health>("Enemy")->object();
    auto  park = town.add<BGM_Trigger_Yuenchi>("Park");
    Contact camera;
    camera.otherObject = Camera::main()->object();
    park->onTriggerEnter(camera);
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::Yuenchi);
    // The fight is counted while the camera is in the park, so leaving has to fall back to the
    // fight's track and not to the morning's.
    TownMusic::now().BattleCntAdd(enemy, true);
    park->onTriggerLeave(camera);
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::Battle1) << "the fight goes on outside";
    TownMusic::now().BattleCntAdd(enemy, false);
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::main_Morning);
}

TEST(VolumeArea, ActsOnTheCameraOnTheWayThatItIsMeantFor) {
    SmallTown town;
    auto music = town.add<BeatPlayer>("Show");
    auto area = town.add<VolumeChangeTrigger>("Area");
    area->Music = music;
    area->vol = 0.3f;
    Contact camera, other;
    camera.otherObject = Camera::main()->object();
    other.otherObject = town.player;
    area->onTriggerEnter(other);
    EXPECT_EQ(music->volume, 1) << "only the camera counts";
    area->onTriggerEnter(camera);
    // Being neither vol nor the 1 from the start, this value shows whether leaving has written
    // anything.
    music->volume = 0.8f;
    area->onTriggerLeave(camera);
    EXPECT_EQ(music->volume, 0.8f) << "an area for coming in leaves it as it is";
    area->OnEnter = false;
    area->onTriggerLeave(camera);
    EXPECT_EQ(music->volume, 0.3f);
}

/// At any hour each begins where it belongs, and soon after it the tune is none of theirs.
TEST(Music, ComesAndGoesWithFightsParkAndLiveHouse) {
    TestWorld town("02:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(2);
    auto playing = [] {
        auto source = SoundManager::Instance()->object()->get<SoundSource>();
        return source->playing() && source->clip ? source->clip->name : "";
    };
    // Warp() is given an object and not a place, so one marker is made at the first call and moved
    // for the later ones.
    auto goTo = [](Vec3 place) {
        static auto marker = makeObject("Marker");
        marker->setPosition(place);
        TownWarps::now().Warp(marker);
    };
    auto rival = World::find("Riku Iwadate")->get<CharacterAI>();      // who is left alone goes home
    auto fight = [&] {
        auto player = TownPlayer::now().m_Character;
        rival->object()->setActive(true);
        // The same rival fights six times over, in two cases at each of three hours, and so has to
        // be active and in full health again first.
        rival->m_Health->SetHealthAmount(rival->m_Health->m_MaxHealth);
        rival->MoveWithNavMesh(player->position() + player->forward() * 2);
        rival->AttackStart(player);
    };
    const Vec3 gate = World::find("School_Gate")->position();
    struct { const char* what; std::function<void()> begin, end; std::string tune; } cases[] = {
        {"a fight that ends", fight, [&] { FightSide::endFightsWith(*TownPlayer::now().m_Character); }, "track_146002"},
        {"a fight that one leaves", fight, [&] { goTo(World::find("Warp_Beach")->position()); }, "track_146002"},
        {"the park", [&] { goTo({-168.5f, 0.1f, -120.7f}); }, [&] { goTo(gate); }, "track_113067s"},
        {"the live house", [&] { goTo(World::find("Live_Floor_1")->position()); }, [&] { goTo(gate); }, "LiveHouse"},
    };
    for (float hour : {2, 8, 16})
        for (auto& it : cases) {
            // GameTime counts in seconds: 8 o'clock is 28800. Each case then starts from the gate,
            // wherever the last one ended.
            TownHours::now().GameTime = hour * 3600;
            goTo(gate);
            it.begin();
            EXPECT_TRUE(town.runUntil([&] { return playing() == it.tune; }, 10)) << hour << ":00, " << it.what << " has its own music, not " << playing();
            it.end();
            town.run(20);
            EXPECT_EQ(playing(), hour == 8 ? "track_67673s" : "track_138474s") << hour << ":00, after " << it.what;
        }
    struct { float hour; bool festive; const char* tune; } const day[] = {
        {8, false, "track_67673s"}, {13, false, "track_55898s"}, {16, false, "track_138474s"}, {8, true, "track_190225"}, {16, true, "track_94108_slow"}, {2, true, "track_94108_slow"}};
    for (auto& [hour, festive, tune] : day) {
        TownHours::now().GameTime = hour * 3600;
        TownMusic::now().BGM_EventON = festive;
        // The tune is chosen anew from the hour and the lights in this call, and playing() sees it
        // without a frame in between.
        TownMusic::now().Play_BGM_Main(true);
        EXPECT_EQ(playing(), tune) << hour << ":00" << (festive ? ", while the festive lights shine" : "");
    }
}
