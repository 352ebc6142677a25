// Scenery that is there only while somebody is near.
#include "npc/character_ai.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_scenery.hpp"
#include "zones/additive_scene_trigger.hpp"

TEST(Scenery, FollowsItsArea) {
    SmallTown town;
    struct { const char* area; Ref<Object> TownScenery::*thing; } cases[] = {
        {"SchlTukueIsuSet3_2", &TownScenery::Mesh_SchlTukueIsuSet3_2}, {"SchlTukueIsuSet1_1", &TownScenery::Mesh_SchlTukueIsuSet1_1},
        {"SchlTukueIsuSetLOD1", &TownScenery::Mesh_SchlTukueIsuSetLOD1}, {"SchlPoolCaustic", &TownScenery::SchlPoolCaustic},
        {"YuenchiAtt", &TownScenery::Mesh_JetCoaster}, {"YuenchiAtt", &TownScenery::Mesh_CoffeeCupDodai},
    };
    for (auto& it : cases) TownScenery::now().*it.thing = makeObject(it.area);
    town.frames(1);
    for (auto& it : cases) {
        town.frames(1);
        TownScenery::VisibleArea(it.area, 0, true);
        town.frames(1);
        EXPECT_TRUE((TownScenery::now().*it.thing)->active()) << it.area;
        TownScenery::VisibleArea(it.area, 0, false);
        town.frames(1);
        EXPECT_FALSE((TownScenery::now().*it.thing)->active()) << it.area;
    }
}

TEST(Scenery, GoodsComeLooseOneByOne) {
    SmallTown town;
    auto&     goods = TownScenery::now().Obj_ConSyohinsA;
    for (int i = 0; i < 12; i++) goods.push_back(makeObject("Rice ball"));
    auto loose = [&] { return std::ranges::count_if(goods, [](auto& one) { return one->template get<Body>().alive(); }); };
    town.frames(15);                                   // outside, the turn goes to the last
    EXPECT_EQ(loose(), 0);
    TownScenery::Visible_ConvenienceSyohinCollHit2 = true;
    town.frames(5);
    EXPECT_EQ(loose(), 5);
    town.frames(10);
    EXPECT_EQ(loose(), 11);
    TownScenery::Visible_ConvenienceSyohinCollHit2 = false;
    town.frames(15);
    EXPECT_EQ(loose(), 1);                             // the last stays so
    TownScenery::GoodsIndexA = 0;
}

TEST(Scenery, TheClerkStaysWithWhomeverIsNear) {
    SmallTown town;
    auto&     clerk = TownScenery::now().Human_Conveni1 = makeObject("Clerk");
    clerk->setPosition({-10, 0, -20});
    for (bool near : {true, false}) {
        TownScenery::Visible_ConvenienceSyohinCollHit2 = true;
        town.frames(1);
        EXPECT_TRUE(clerk->active());
        town.player->setPosition(near ? Vec3{0, 0, 0} : Vec3{60, 0, 0});
        TownScenery::Visible_ConvenienceSyohinCollHit2 = false;
        town.frames(1);
        EXPECT_EQ(clerk->active(), near);
    }
}

// The camera turns round while the scene is on its way.
TEST(Scenery, AnAddedSceneEndsAsItIsWantedLast) {
    TestWorld town;
    auto zone = town.add<AdditiveSceneTrigger>("Zone", {0, 0, 50});
    zone->SceneName = "Managers";
    auto edge = zone->object()->add<BoxCollider>();
    edge->setTrigger(true);
    edge->setSize({10, 10, 10});
    auto camera = makeObject("Main Camera");
    camera->setTag("MainCamera");
    camera->add<SphereCollider>()->setTrigger(true);
    camera->add<Body>()->setKinematic(true);
    auto look = [&](bool inside) {
        camera->setPosition({0, 0, inside ? 50.f : 0.f});
        town.frames(1);                                // too short for any scene
    };
    look(true);
    look(false);
    town.frames(20);
    EXPECT_FALSE(Scenes::isLoaded("Managers"));
    look(true);
    town.frames(20);
    EXPECT_TRUE(Scenes::isLoaded("Managers"));
    look(false);
    look(true);
    town.frames(20);
    EXPECT_TRUE(Scenes::isLoaded("Managers"));
}
