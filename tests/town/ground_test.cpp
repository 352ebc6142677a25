// Whoever can be walked to can be walked from: nobody is lifted off the ground that they walk on.
#include "npc/character_ai.hpp"
#include "platform/navigation.hpp"
#include "tests/test_world.hpp"

TEST(Ground, NobodyIsLiftedOffTheirWay) {
    TestWorld town("05:00");
    Scenes::load("Hollowmere");
    town.run(1);
    constexpr float apart = 3, storey = 2;
    Vec3  shops, here;
    auto  probe = makeObject("Probe");
    ASSERT_TRUE(Navigation::nearest(World::find("Warp_Shops")->position(), 4, &shops));
    int   lifted = 0;
    for (float x = -420; x < 318 && lifted < 20; x += apart)
        for (float z = -300; z < 560; z += apart)
            for (float y = -6; y < 12; y += storey) {
                if (!Navigation::nearest({x, y, z}, storey / 2, &here)) continue;
                probe->setPosition(here);
                std::vector<Vec3> way;
                if (!CharacterAI::FallOverCheck(probe, false) || distance(probe->position(), here) < 0.1f) continue;
                if (Navigation::path(shops, here, &way) != PathState::Complete) continue;
                ADD_FAILURE() << "at " << here.x << " " << here.y << " " << here.z << " to " << probe->position().y;
                lifted++;
            }
}
