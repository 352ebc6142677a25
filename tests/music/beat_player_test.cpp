/*
 * Plays a song picture by picture and compares the beats that BeatPlayer reports with the time of
 * its sound, then checks that the songs have timelines with cues.
 */
#include "music/beat_player.hpp"

#include "music/song_timeline.hpp"
#include "platform/sound_source.hpp"
#include "tests/test_world.hpp"

/// Each cue of a whole song is seen at its beat: half a picture early or late at most.
TEST(BeatPlayer, KeepsTheTimeAtAnyRate) {
    for (int rate : {15, 60}) {
        TestWorld world;
        auto  player = world.add<BeatPlayer>("Show");
        auto* timeline = SongTimeline::of("SongTimeline3");
        float step = 1.f / static_cast<float>(rate), tempo = 130, worst = 0;
        player->Play(Clip::find("SongTimeline3"));
        player->SetMeter(tempo, 4);
        size_t reached = 0;
        for (int frame = 0; frame < 126 * rate; frame++) {
            player->Follow();
            World::frame(step);
            float seen = player->object()->get<SoundSource>()->time();
            for (auto& cue : timeline->cues) {
                if (!player->JustReached(cue.bar, cue.beat, cue.quarter)) continue;
                // In beats from the start, four to a bar: bar 2, beat 1, quarter 2 gives 9.5,
                // which at 130 a minute is due at about 4.38 seconds.
                float beat = static_cast<float>(cue.bar * 4 + cue.beat) + static_cast<float>(cue.quarter) / 4;
                if (frame > 0) worst = std::max(worst, std::abs(seen - beat * 60 / tempo));
                reached++;
            }
        }
        // A cue that is reported twice, or passed over, would upset this count.
        EXPECT_EQ(reached, timeline->cues.size()) << rate;
        // The limit is about 0.035 seconds at 15 pictures a second and 0.010 at 60.
        EXPECT_LE(worst, step / 2 + 0.002f) << rate;
        player->Follow();
        EXPECT_TRUE(player->Finished()) << rate;
    }
}

TEST(SongTimeline, EverySongHasAllOfItsCues) {
    for (const char* song : {"SongTimeline0", "SongTimeline1", "SongTimeline2", "SongTimeline3"}) {
        auto* timeline = SongTimeline::of(song);
        ASSERT_TRUE(timeline) << song;
        EXPECT_GT(timeline->cues.size(), 20u) << song;
    }
    EXPECT_FALSE(SongTimeline::of("LiveHouse"));
}
