#include "music/surrounding_sound.hpp"
#include "town/town_hours.hpp"

#include "music/sound_manager.hpp"
#include "platform/sound_source.hpp"
#include "tests/town/small_town.hpp"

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
}
