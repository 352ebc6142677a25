/*
 * Seats somebody at the drums and later at a guitar by setting RidingCharacter, and checks that
 * the sound comes and goes with whoever plays and that both instruments keep the same time.
 */
#include "music/played_sound.hpp"

#include "music/sound_manager.hpp"
#include "platform/sound_source.hpp"
#include "tests/town/small_town.hpp"
#include "vehicles/vehicle_base_controller.hpp"

TEST(PlayedSound, FriendsPlayTogether) {
    SmallTown town;
    town.add<SoundManager>("SoundManager");
    auto player = makeObject("Somebody");
    auto instrument = [&](const char* sound) {
        auto made = town.add<PlayedSound>();
        made->Sound = sound;
        made->object()->add<VehicleBaseController>();
        return made->object();
    };
    auto drums = instrument("Played.Drumset"), guitar = instrument("Played.Guitar");
    town.run(1);
    EXPECT_FALSE(drums->get<SoundSource>()) << "nobody plays";

    drums->get<VehicleBaseController>()->RidingCharacter = player;
    town.run(4);
    guitar->get<VehicleBaseController>()->RidingCharacter = player;
    town.run(2);
    auto first = drums->get<SoundSource>(), second = guitar->get<SoundSource>();
    ASSERT_TRUE(first && second);
    EXPECT_TRUE(second->playing());
    // The drums began 4 seconds earlier, so a guitar that started its clip from the beginning
    // would be about 4 seconds off.
    EXPECT_NEAR(first->time(), second->time(), .05f);

    drums->get<VehicleBaseController>()->RidingCharacter = nullptr;
    town.run(1);
    EXPECT_FALSE(first->playing());
}
