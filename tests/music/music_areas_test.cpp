#include "music/music_areas.hpp"
#include "town/town_music.hpp"

#include "combat/health.hpp"
#include "music/beat_player.hpp"
#include "platform/physics.hpp"
#include "tests/town/small_town.hpp"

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
    music->volume = 0.8f;
    area->onTriggerLeave(camera);
    EXPECT_EQ(music->volume, 0.8f) << "an area for coming in leaves it as it is";
    area->OnEnter = false;
    area->onTriggerLeave(camera);
    EXPECT_EQ(music->volume, 0.3f);
}
