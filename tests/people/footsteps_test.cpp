/*
 * Checks that a footstep plays the sound of the ground it falls on. A scene with nothing but the
 * town's ground is loaded, a ray finds the surface under each place, and Step is called with a
 * foot put there. The sound it starts is then found by its object's name and its clip compared.
 */
#include "music/sound_manager.hpp"
#include "people/body/character_footsteps.hpp"
#include "platform/sound_source.hpp"
#include "platform/town_wear.hpp"
#include "tests/own_content.hpp"
#include "tests/people/walker.hpp"
#include "tests/test_world.hpp"

// Streets, lawns and the beach lie in one layer of the town's ground.
TEST(Footsteps, SoundLikeTheGroundBelow) {
    TestWorld  town;
    OwnContent content;
    content.write("scenes/TestGround.json", R"([{"plan": "Ground"}])");
    Scenes::load("TestGround");
    town.frames(2);

    town.add<SoundManager>();
    auto girl = Walker::with<CharacterFootsteps>({81.7f, 0.1f, 20});
    auto steps = girl.body->get<CharacterFootsteps>();
    steps->m_Footsteps = {{"snow", "CharacterFootsteps.m_Footsteps_Snow"}, {"grass", "CharacterFootsteps.m_Footsteps_Grass"}, {"sand", "CharacterFootsteps.m_Footsteps_Sand"},
                          {"", "CharacterFootsteps.m_Footsteps_Hard"}};
    // The lawn and the road come twice at the same spots, without and with snow, so that nothing
    // but the snow can change their sound.
    struct { const char* where; Vec3 at; std::string sound; float snow = 0; } cases[] = {
        {"the way to school", {81.7f, 0, 50}, "Hard"}, {"a lawn", {40, 0.03f, 25}, "Grass"}, {"a road", {5, 0, 100}, "Hard"},
        {"the beach", {60, -5.18f, -270}, "Sand"},     {"the sports field", {100, 0, 250}, "Grass"},
        {"a snowy lawn", {40, 0.03f, 25}, "Snow", 1},  {"a snowy road", {5, 0, 100}, "Snow", 1},
    };
    for (auto& [where, at, sound, snow] : cases) {
        TownWear::now().snow = snow;
        town.run(0.3f);
        RayHit ground;
        // The ray starts one metre above the spot and is three long, so it finds ground down to
        // two metres below it.
        ASSERT_TRUE(Physics::ray(at + Up, -Up, &ground, 3)) << where;
        auto foot = makeObject("Foot");
        foot->setPosition(at + Up * 0.05f);
        // The girl herself stays where she is, so her motor has to be told that she moves; the
        // place of the step comes from the foot.
        girl.motor->m_Moving = true;
        steps->Step(*foot, *ground.collider->object());
        auto heard = World::find("TempAudio");
        ASSERT_TRUE(heard) << where;
        EXPECT_EQ(heard->get<SoundSource>()->clip->name, "CharacterFootsteps.m_Footsteps_" + sound) << where;
        EXPECT_LT(heard->get<SoundSource>()->farthest, 40) << "nobody hears a step from two streets away";
        // Removed at once, or the next round could find this sound by the same name and judge the
        // wrong step.
        heard->destroyNow();
    }
}
