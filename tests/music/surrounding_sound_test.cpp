#include "music/surrounding_sound.hpp"
#include "town/town_hours.hpp"

#include "music/sound_manager.hpp"
#include "platform/sound_source.hpp"
#include "tests/town/small_town.hpp"
#include "ui/canvas_weather_manager.hpp"

TEST(SurroundingSound, KeepsItsHoursAndItsPlace) {
    SmallTown town;
    Camera::main()->object()->setPosition({100, 3, 50});
    auto sea = town.add<SurroundingSound>();
    auto source = sea->object()->add<SoundSource>();
    source->volume = 0;
    sea->low = {-3000, -6, -3000};
    sea->high = {3000, -6, -296};
    struct { float from, until, hour; bool heard; } cases[] = {
        {5, 17, 4, false}, {5, 17, 12, true}, {5, 17, 18, false}, {19, 4, 23, true}, {19, 4, 2, true}, {19, 4, 12, false},
    };
    for (auto& it : cases) {
        sea->from = it.from;
        sea->until = it.until;
        for (int i = 0; i < 5; i++) {
            TownHours::now().GameTime = it.hour * 3600;
            town.run(1);
        }
        EXPECT_NEAR(source->volume, it.heard, 0.01f) << it.hour << " between " << it.from << " and " << it.until;
    }
    EXPECT_NEAR(distance(sea->object()->position(), {100, -6, -296}), 0, 1);

    auto fountain = town.add<SurroundingSound>();
    fountain->object()->add<SoundSource>();
    fountain->object()->setPosition({60, 1, 64});
    town.frames(2);
    EXPECT_EQ(fountain->object()->position(), Vec3(60, 1, 64)) << "it has no corners, so it stays";
}

TEST(SurroundingSound, BirdsWaitForTheRainToEndAndClassesForMonday) {
    SmallTown town;
    auto weather = town.add<CanvasWeatherManager>("Weather");
    town.frames(1);
    auto source = town.add<SurroundingSound>()->object()->add<SoundSource>();
    auto sound = source->object()->get<SurroundingSound>();
    struct { const char* what; float dry, wet; bool school, rains; int weekday; float heard; } cases[] = {
        {"birds", 1, 0, false, false, 1, 1}, {"birds in the rain", 1, 0, false, true, 1, 0}, {"rain", 0, 1, false, true, 1, 1},
        {"a class", 1, 1, true, false, 1, 1}, {"a class on Sunday", 1, 1, true, false, 0, 0},
    };
    for (auto& it : cases) {
        sound->dry = it.dry, sound->wet = it.wet, sound->SchoolDays = it.school;
        weather->RainObj = it.rains ? makeObject("Rain") : Ref<Object>();
        TownHours::now().week = it.weekday;
        for (int i = 0; i < 5; i++) town.run(1);
        EXPECT_NEAR(source->volume, it.heard, .01f) << it.what;
    }
}
