/*
 * Checks the SoundManager: its queue of effects, the tune that gives way, the saved volumes and
 * the muffling under water. The first three tests read its sound sources, its volumes and the
 * mixer's levels. The last has a Mixer write what it plays to a WAV file and measures the samples
 * afterwards.
 */
#include "music/sound_manager.hpp"

#include "platform/options.hpp"
#include "platform/sound_source.hpp"
#include "tests/save_folder.hpp"
#include "tests/test_world.hpp"
#include "town/town_player.hpp"

#include <filesystem>
#include <fstream>

TEST(SoundManager, StartsOneEffectAFrameAndEachOnce) {
    TestWorld world;
    auto sounds = world.add<SoundManager>("SoundManager");
    auto heard = [&] {
        std::vector<std::string> names;
        for (auto& source : sounds->object()->all<SoundSource>())
            if (source->playing()) names.push_back(source->clip->name);
        return names;
    };
    world.frames(1);
    // PlaySe() starts nothing at once. The second hit1 and the unknown name leave no trace, and
    // buis starts in a later frame than hit1.
    for (const char* name : {"hit1", "buis", "hit1", "nobody made this"}) sounds->PlaySe(name);
    EXPECT_TRUE(heard().empty());
    world.frames(1);
    EXPECT_EQ(heard(), std::vector<std::string>{"hit1"});
    world.frames(3);
    EXPECT_EQ(heard(), (std::vector<std::string>{"hit1", "buis"}));
}

TEST(SoundManager, LetsTheTuneStepBehindWhoeverPlaysAnInstrument) {
    TestWorld world;
    auto sounds = world.add<SoundManager>("SoundManager");
    sounds->PlayBgm("track_67673s");
    auto tune = sounds->object()->get<SoundSource>();
    auto after = [&](float seconds, bool plays) {
        for (int i = 0; i < seconds * 30; i++) {
            // MakeRoom() wears off by itself, so it is called before each step for as long as the
            // instrument sounds; without it the tune comes back.
            if (plays) sounds->MakeRoom();
            world.run(1 / 30.f);
        }
        return tune->volume / sounds->volume.bgm;
    };
    EXPECT_NEAR(after(2, false), 1, .01f);
    EXPECT_LT(after(2, true), .2f);
    EXPECT_NEAR(after(2, false), 1, .01f);
}

/// What sounds at a place in town has its loudness from the mixer.
TEST(SoundManager, KeepsItsVolumesForTheNextStart) {
    SaveFolder folder;
    TestWorld  world;
    auto sounds = world.add<SoundManager>("SoundManager");
    world.frames(1);
    auto& mixer = SoundSource::mixer();
    EXPECT_EQ(mixer.level(Level::Effects), 0);
    sounds->volume.se = 0;
    sounds->SaveVolumeAll();
    // Changed after saving, so that a 0 found later must have come from LoadVolumeAll().
    sounds->volume.se = 1;
    sounds->LoadVolumeAll();
    EXPECT_EQ(sounds->volume.se, 0);
    EXPECT_EQ(mixer.level(Level::Effects), -80);
    sounds->volume.se = 0.5f;
    sounds->SetLevels();
    EXPECT_NEAR(mixer.level(Level::Effects), -6, 0.1f) << "half the slider is half as loud, in town as on the buttons";
}

/// Through the real library: a dive takes the brightness from all that sounds, and whoever comes up hears as before.
TEST(SoundManager, MufflesWhatOneHearsUnderWater) {
    const std::string file = testing::TempDir() + "under_water.wav";
    TestWorld world;
    world.add<SoundManager>("SoundManager");
    Options::given().sound = file;
    {
        // The mixer lives in this inner block so that it is gone, and its file complete, before
        // the samples are read.
        Mixer mixer(Mixer::Loudspeaker);
        Voice chime;
        chime.clip = Clip::find("itemg_pop1");
        chime.loop = true;
        auto playing = mixer.play(chime);
        for (bool dives : {false, true, false})
            for (int frame = 0; frame < 120; frame++) {
                TownPlayer::DiveModeNow = dives;
                world.frames(1);
                mixer.advance(1 / 60.f);
            }
    }
    Options::given().sound.clear();
    std::ifstream        read(file, std::ios::binary);
    // A header of 44 bytes comes before the samples of 16 bits.
    std::vector<int16_t> samples((std::filesystem::file_size(file) - 44) / sizeof(int16_t));
    read.seekg(44).read(reinterpret_cast<char*>(samples.data()), static_cast<std::streamsize>(samples.size() * sizeof(int16_t)));
    std::filesystem::remove(file);
    // Sums how much samples two places apart differ, which grows with the high tones. The
    // recording has three equal times of 120 frames: part 1 runs from 3/6 to 4/6 of it, the second
    // half of the dive.
    auto bright = [&](size_t part) {                   // the second half of each time, when a head is quite under
        double sum = 0;
        for (size_t i = samples.size() * (2 * part + 1) / 6; i + 2 < samples.size() * (2 * part + 2) / 6; i++) sum += std::abs(samples[i + 2] - samples[i]);
        return sum;
    };
    EXPECT_LT(bright(1), bright(0) * .5);
    EXPECT_NEAR(bright(2) / bright(0), 1, .2);
}
