#include "platform/options.hpp"
#include "platform/sound_source.hpp"
#include "tests/test_world.hpp"

#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

// The names stand in the game's code and data; a tune that gets shorter would end a show too early.
TEST(Clip, EverySoundTheTownAsksForIsThere) {
    std::ifstream asked("tests/platform/sounds_asked_for.tsv");
    int           count = 0;
    for (std::string line; std::getline(asked, line); count++) {
        std::istringstream cells(line);
        std::string        name, kind;
        float              seconds = 0;
        std::getline(cells, name, '\t');
        std::getline(cells, kind, '\t');
        cells >> seconds;
        auto clip = Clip::find(name);
        ASSERT_TRUE(clip) << name;
        EXPECT_EQ(clip->kind, kind) << name;
        EXPECT_NEAR(clip->seconds, seconds, 0.06f) << name;
    }
    EXPECT_GT(count, 100);
}

static ClipRef clipOf(float seconds) {
    auto clip = std::make_shared<Clip>();
    clip->seconds = seconds;
    return clip;
}

TEST(SoundSource, EndsByItsLength) {
    struct { float pitch; bool loop; float lasts; } cases[] = {
        {1, false, 2}, {2, false, 1}, {0.5f, false, 4}, {1, true, 100},
    };
    for (auto [pitch, loop, lasts] : cases) {
        TestWorld town;
        auto source = town.add<SoundSource>();
        source->clip = clipOf(2);
        source->pitch = pitch;
        source->loop = loop;
        source->play();
        town.run(lasts - 0.1f);
        EXPECT_TRUE(source->playing()) << "pitch " << pitch;
        town.run(0.2f);
        EXPECT_EQ(source->playing(), loop) << "pitch " << pitch;
    }
}

TEST(SoundSource, GoesOnWhereItWasPaused) {
    TestWorld town;
    auto source = town.add<SoundSource>();
    source->clip = clipOf(3);
    source->play();
    town.run(1);
    source->pause();
    town.run(5);
    EXPECT_FALSE(source->playing());
    EXPECT_NEAR(source->time(), 1, 0.1f);
    source->play();
    town.run(1);
    EXPECT_TRUE(source->playing());
    EXPECT_NEAR(source->time(), 2, 0.1f);
}

TEST(SoundSource, IsSilentOnceItsObjectIsSwitchedOff) {
    TestWorld town;
    auto source = town.add<SoundSource>();
    source->clip = clipOf(3);
    source->playOnWake = true;
    source->play();
    source->playOneShot(clipOf(3));
    town.run(0.5f);
    source->object()->setActive(false);
    EXPECT_FALSE(source->playing());
    source->play();
    EXPECT_FALSE(source->playing());
    source->object()->setActive(true);
    EXPECT_TRUE(source->playing());
    source->object()->destroyNow();
    town.run(0.1f);
}

TEST(SoundSource, PlaysOnWhileTheGameStandsStill) {
    TestWorld town;
    auto source = town.add<SoundSource>();
    source->clip = clipOf(1);
    source->play();
    Time::setScale(0);
    town.frames(40);
    EXPECT_FALSE(source->playing());
}

TEST(Mixer, IsAsLoudAsLevelAndDistanceSay) {
    Mixer mixer(Mixer::Silent);
    mixer.listen({10, 0, 0}, {});
    mixer.setLevel(Level::Effects, -20);
    mixer.setLevel(Level::Music, -80);
    struct { const char* what; Level level; float spatial; FallOff fallOff; float away, loudness; } cases[] = {
        {"by itself", Level::None, 0, FallOff::Natural, 50, 0.5f},
        {"turned down", Level::Effects, 0, FallOff::Natural, 50, 0.05f},
        {"turned off", Level::Music, 0, FallOff::Natural, 50, 0},
        {"beside the listener", Level::None, 1, FallOff::Natural, 0, 0.5f},
        {"far", Level::None, 1, FallOff::Natural, 20, 0.05f},
        {"softer evenly", Level::None, 1, FallOff::Linear, 36, 0.25f},
        {"too far", Level::None, 1, FallOff::Linear, 80, 0},
    };
    for (auto [what, level, spatial, fallOff, away, loudness] : cases) {
        Voice voice;
        voice.volume = 0.5f;
        voice.level = level;
        voice.spatial = spatial;
        voice.fallOff = fallOff;
        voice.nearest = 2;
        voice.farthest = 70;
        voice.position = {10, 0, away};
        EXPECT_NEAR(mixer.loudness(voice), loudness, 1e-4f) << what;
    }
}

// Through the real library, into nowhere and in real time: short clips from memory, tunes piece by piece.
TEST(Mixer, PlaysOnALoudspeaker) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    Mixer mixer(Mixer::Loudspeaker);
    Voice sound;
    sound.clip = Clip::find("itemg_pop1");
    auto pop = mixer.play(sound);
    sound.clip = Clip::find("track_67673s");
    sound.loop = true;
    auto looping = mixer.play(sound);
    sound.loop = false;
    auto ending = mixer.play(sound);
    auto paused = mixer.play(sound);
    for (auto& tune : {looping, ending, paused}) tune->setTime(tune->clip->seconds - 0.3f);
    paused->pause();

    bool beganAnew = false;
    auto done = [&] { return (beganAnew |= looping->time() < looping->clip->seconds / 2) && pop->ended() && ending->ended(); };
    for (int i = 0; i < 10'000 && !done(); i++) {      // a second or two, unless the machine is busy
        mixer.advance(0.02f);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    EXPECT_TRUE(pop->ended());
    EXPECT_TRUE(ending->ended());
    EXPECT_TRUE(looping->playing());
    EXPECT_TRUE(beganAnew);
    EXPECT_FALSE(paused->ended());
    EXPECT_NEAR(paused->time(), paused->clip->seconds - 0.3f, 0.01f);
}

/// What comes out for two ears, left and right by turns: in place of a loudspeaker, and as fast as the game goes.
static std::vector<int16_t> heardFor(float seconds, const Voice& sound) {
    const std::string file = testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name() + ".wav";
    Options::given().sound = file;
    {
        Mixer mixer(Mixer::Loudspeaker);
        auto  playing = mixer.play(sound);
        for (int i = 0; i < seconds * 60; i++) mixer.advance(1 / 60.f);
        EXPECT_NEAR(playing->time(), seconds, .05f);
    }
    Options::given().sound.clear();

    std::ifstream        read(file, std::ios::binary);
    std::vector<int16_t> samples((std::filesystem::file_size(file) - 44) / sizeof(int16_t));
    read.seekg(44).read(reinterpret_cast<char*>(samples.data()), static_cast<std::streamsize>(samples.size() * sizeof(int16_t)));
    std::filesystem::remove(file);
    return samples;
}

TEST(Mixer, RecordsWhatOneHears) {
    Voice chime;
    chime.clip = Clip::find("chime_longs");
    auto samples = heardFor(.5f, chime);
    EXPECT_NEAR(samples.size(), 32'000, 200) << "half a second for two ears";
    EXPECT_GT(*std::ranges::max_element(samples), 1000);
}

TEST(Mixer, LetsTheOtherEarHearWhatIsBesideOne) {
    Voice chime;
    chime.clip = Clip::find("chime_longs");
    chime.spatial = 1;
    chime.position = {1, 0, 0};
    double ears[2] = {};
    auto   samples = heardFor(.5f, chime);
    for (size_t i = 0; i < samples.size(); i++) ears[i % 2] += static_cast<double>(samples[i]) * samples[i];
    EXPECT_NEAR(10 * std::log10(ears[1] / ears[0]), 13, 4) << "decibels that the right ear hears more";
}

TEST(Mixer, LetsSixFistsAtOnceSoundLikeOne) {
    Mixer mixer(Mixer::Silent);
    Voice blow;
    blow.clip = clipOf(1);
    std::vector<std::shared_ptr<Voice>> fists;
    auto together = [&] {
        float sum = 0;
        for (auto& fist : fists) sum += mixer.loudness(*fist);
        return sum;
    };
    for (int i = 0; i < 6; i++) fists.push_back(mixer.play(blow));
    mixer.advance(0.02f);
    EXPECT_NEAR(together(), 1, 0.001f);
    mixer.advance(0.2f);
    fists.push_back(mixer.play(blow));                 // one that lands later is heard by itself
    EXPECT_NEAR(together(), 2, 0.001f);
}
