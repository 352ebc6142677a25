#include "tests/town/small_town.hpp"
#include "town/town_camera.hpp"
#include "town/town_places.hpp"

TEST(Places, TheFirstBoxThatHoldsAPositionCounts) {
    SmallTown town;
    struct { Vec3 at; bool shops; CharaPlace place; } cases[] = {
        {{100, 0, 95}, false, CharaPlace::SchoolIn},
        {{20.03f, 0, 95}, false, CharaPlace::SchoolOut},       // on the edge is outside
        {{40, 0, 150}, false, CharaPlace::SchoolGym},
        {{150, 0, 207}, false, CharaPlace::SchoolGround},
        {{150, 0, 150}, false, CharaPlace::SchoolBaseBall},
        {{-10, 0, -20}, false, CharaPlace::Jutaku},
        {{60, 8, 470}, false, CharaPlace::Farm},
        {{-10, 0, -20}, true, CharaPlace::Convenience},
        {{150, 3, -170}, true, CharaPlace::Hospital},
        {{150, 20, -100}, false, CharaPlace::Zeimusyo4F},
        {{150, 10, -100}, false, CharaPlace::Zeimusyo},
        {{-100, 8, -100}, false, CharaPlace::Yuenchi},
        {{700, 0, 600}, false, CharaPlace::Mizuumi},
        {{200, 0, 600}, false, CharaPlace::None},
        {{0, 62, 1000}, false, CharaPlace::Palace},
    };
    for (auto& [at, shops, place] : cases) EXPECT_EQ(TownPlaces::now().NowPlace(at, shops, false), place) << at.x << " " << at.z;
}

TEST(Places, FarPeopleAreHiddenOneAFrame) {
    SmallTown town;
    auto& far = TownPlaces::now().HideDistanceCharas;
    auto  camera = TownCamera::now().mainCamera->object();
    struct { float away; bool farSighted, moved, before, after; } cases[] = {
        {44, false, false, true, true},   {44, false, false, false, false},                  // between the two: as it was
        {45, false, false, true, false},  {43, false, false, false, true},
        {60, true, false, true, true},    {115, true, false, true, false},  {200, false, true, true, true},
    };
    for (auto& one : cases) {
        auto who = town.add<CharacterStatus>("Far", camera->position() + Right * one.away);
        who->HideDistanceLong = one.farSighted;
        who->MovedFlag = one.moved;
        who->object()->setActive(one.before);
        far.add(who);
    }
    camera->get<CameraController>()->setEnabled(false);
    for (auto& who : far) who->object()->setPosition(camera->position() + Right * cases[far.indexOf(who)].away);
    town.frames(31);
    for (int i = 0; i < far.size(); i++) EXPECT_EQ(far[i]->object()->activeSelf(), cases[i].after) << i;
}
