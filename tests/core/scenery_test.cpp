// Scenery that is there only while somebody is near.
#include "core/additive_scene_trigger.hpp"
#include "npc/character_ai.hpp"
#include "tests/core/small_town.hpp"

using Town = SystemManager;

TEST(Scenery, FollowsItsArea) {
    SmallTown town;
    auto& centre = *town.centre;
    struct { const char* area; Ref<Object> Town::*thing; } cases[] = {
        {"SchlTukueIsuSet3_2", &Town::Mesh_SchlTukueIsuSet3_2}, {"SchlTukueIsuSet1_1", &Town::Mesh_SchlTukueIsuSet1_1},
        {"SchlTukueIsuSetLOD1", &Town::Mesh_SchlTukueIsuSetLOD1}, {"SchlPoolCaustic", &Town::SchlPoolCaustic},
        {"YuenchiAtt", &Town::Mesh_JetCoaster}, {"YuenchiAtt", &Town::Mesh_CoffeeCupDodai},
    };
    for (auto& it : cases) centre.*it.thing = makeObject(it.area);
    town.frames(1);
    for (auto& it : cases) {
        town.frames(1);
        Town::VisibleArea(it.area, 0, true);
        town.frames(1);
        EXPECT_TRUE((centre.*it.thing)->active()) << it.area;
        Town::VisibleArea(it.area, 0, false);
        town.frames(1);
        EXPECT_FALSE((centre.*it.thing)->active()) << it.area;
    }
}

TEST(Scenery, GoodsComeLooseOneByOne) {
    SmallTown town;
    auto&     goods = town.centre->Obj_ConSyohinsA;
    for (int i = 0; i < 12; i++) goods.push_back(makeObject("Rice ball"));
    auto loose = [&] { return std::ranges::count_if(goods, [](auto& one) { return one->template get<Body>().alive(); }); };
    town.frames(15);                                   // outside, the turn goes to the last
    EXPECT_EQ(loose(), 0);
    Town::Visible_ConvenienceSyohinCollHit2 = true;
    town.frames(5);
    EXPECT_EQ(loose(), 5);
    town.frames(10);
    EXPECT_EQ(loose(), 11);
    Town::Visible_ConvenienceSyohinCollHit2 = false;
    town.frames(15);
    EXPECT_EQ(loose(), 1);                             // the last stays so
    Town::GoodsIndexA = 0;
}

TEST(Scenery, TheClerkStaysWithWhomeverIsNear) {
    SmallTown town;
    auto&     clerk = town.centre->Human_Conveni1 = makeObject("Clerk");
    clerk->setPosition({-10, 0, -20});
    for (bool near : {true, false}) {
        Town::Visible_ConvenienceSyohinCollHit2 = true;
        town.frames(1);
        EXPECT_TRUE(clerk->active());
        town.player->setPosition(near ? Vec3{0, 0, 0} : Vec3{60, 0, 0});
        Town::Visible_ConvenienceSyohinCollHit2 = false;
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
