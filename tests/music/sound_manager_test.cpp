#include "music/sound_manager.hpp"

#include "platform/sound_source.hpp"
#include "tests/save_folder.hpp"
#include "tests/test_world.hpp"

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
    sounds->volume.se = 1;
    sounds->LoadVolumeAll();
    EXPECT_EQ(sounds->volume.se, 0);
    EXPECT_EQ(mixer.level(Level::Effects), -80);
    sounds->volume.se = 0.5f;
    sounds->SetLevels();
    EXPECT_NEAR(mixer.level(Level::Effects), -6, 0.1f) << "half the slider is half as loud, in town as on the buttons";
}
