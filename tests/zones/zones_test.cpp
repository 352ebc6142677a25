#include "effects/air_and_light.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_sky.hpp"
#include "zones/carriers.hpp"
#include "zones/enter_trigger_resources.hpp"
#include "zones/playground.hpp"
#include "zones/zones.hpp"

struct Zones : SmallTown {
    Zones() : SmallTown("", "CharaPlayerGirl/vovuziItokoBody(Player") { ground(); }
};

TEST(Zones, TheSlideTakesOneFromItsTopToTheGround) {
    Zones it;
    it.make<SuberidaiTrigger>("Town/Slide");
    it.player->setPosition({0, 1.6f, -1.3f});
    it.run(0.5f);
    EXPECT_GT(it.player->position().z, -1.1f);
    EXPECT_GT(it.player->position().y, 0.7f);
    it.run(2.5f);
    EXPECT_GT(it.player->position().z, 1.6f);
    EXPECT_NEAR(it.player->position().y, 0, 0.1f);
    EXPECT_FALSE(it.player->get<Body>()->isKinematic());
    auto other = it.make<CharacterAI>("Cast/4", {0, 1.6f, -1.3f});
    it.run(.5f);
    EXPECT_FALSE(other->enabled()) << "she walks down";
    it.run(3);
    EXPECT_TRUE(other->enabled()) << "she stands there for ever";
}

TEST(Zones, WhoWalksIntoAHollowTreeComesOutOfAnother) {
    Zones it;
    auto there = makeObject("Far tree");
    there->setPosition({40, 0, 0});
    it.make<WarpTrigger>("Town/HollowTree")->trm = "Far tree";
    it.player->setPosition({0, 0.1f, 0.8f});
    it.run(1);
    EXPECT_LT(distance(it.player->position(), there->position()), 0.5f);
}

/// What of the camera zones notice, far from all of them.
static Ref<Object> eyeIn(TestWorld& town) {
    auto eye = town.add<SphereCollider>("Eye", {50, 0, 0});
    eye->setTrigger(true);
    eye->object()->setTag("MainCamera");
    eye->object()->add<Body>()->setKinematic(true);
    return eye->object();
}

/// A box of four metres that notices who comes.
template<class Zone> static Ref<Zone> zoneAt(Zones& it, Vec3 place) {
    auto box = it.add<BoxCollider>("Zone", place);
    box->setTrigger(true);
    box->setSize({4, 4, 4});
    return box->object()->add<Zone>();
}

TEST(Zones, ItGetsDarkInTheTunnelAndLightBehindIt) {
    Zones it;
    zoneAt<FogTrigger>(it, {0, 1, 0})->OffOnExit = true;
    zoneAt<FogTrigger>(it, {10, 1, 0})->FogON = true;
    zoneAt<FogTrigger>(it, {20, 1, 0});
    float outside = Surroundings::now().fogTo;
    struct { float x; bool dark; } way[]{{0, true}, {5, false}, {10, true}, {15, true}, {20, false}, {30, false}};
    for (auto [x, dark] : way) {
        it.player->setPosition({x, 0, 0});
        it.run(1);
        EXPECT_NEAR(Surroundings::now().fogTo, dark ? 70 : outside, 1) << x;
    }
}

TEST(Zones, TheCameraFindsSmokeAndLightInRooms) {
    Zones it;
    auto  smoke = zoneAt<ChangeFogDistance>(it, {});
    zoneAt<RoomLightTrigger>(it, {});
    smoke->AutoMinusStart = true;
    auto  eye = eyeIn(it);
    Camera::main()->farPlane = 140;
    auto& air = Surroundings::now();
    float outside = air.fogTo;
    for (bool midnight : {false, true}) {
        TownSky::now().isMidnightOn = midnight;
        eye->setPosition({});
        it.run(0.1f);
        EXPECT_EQ(air.fogFrom, -30);
        EXPECT_EQ(air.fogTo, 140);
        EXPECT_TRUE(TownSky::now().LightRoomONForce);
        eye->setPosition({50, 0, 0});
        it.run(0.1f);
        EXPECT_NEAR(air.fogTo, midnight ? 70 : outside, 1);
        EXPECT_FALSE(TownSky::now().LightRoomONForce);
    }
}

TEST(Zones, TheMoundsCountInARowFromEitherEnd) {
    struct { std::vector<int> crossed; int then; } cases[]{{{1, 3, 2, 3, 4}, 4}, {{4, 3, 2, 1}, -4}, {{2, 3}, 0}, {{1, 4, 2}, 2}};
    for (auto& [crossed, then] : cases) {
        TestWorld town;
        auto canal = town.add<SuiroManager>();
        for (int one : crossed) canal->SuiroEnter(one);
        EXPECT_EQ(canal->SuiroTuka, then);
    }
}

TEST(Zones, TheFarmsChicksAreThereOnlyWhileTheCameraIsNear) {
    TestWorld town;
    auto farm = town.add<BoxCollider>("Farm");
    farm->setTrigger(true);
    farm->setSize({20, 20, 20});
    auto area = farm->object()->add<EnterTriggerResources>();
    area->ResourceObjs = {"Animal/Chick", "Animal/Chick"};
    area->Pos = {{1, 0, 0}, {2, 0, 0}};
    auto eye = eyeIn(town);
    auto chicks = [&] { return std::ranges::count_if(area->objs, [](auto& one) { return one != nullptr; }); };
    for (int visit = 0; visit < 2; visit++) {
        eye->setPosition({});
        town.run(0.3f);
        EXPECT_EQ(chicks(), 2) << visit;
        eye->setPosition({50, 0, 0});
        town.run(0.3f);
        EXPECT_EQ(chicks(), 0) << visit;
    }
}

TEST(Zones, AreasOfOneKindShareWhatTheyLoad) {
    Zones it;
    auto  shared = it.add<ResoucesManager>();
    auto  eye = eyeIn(it);
    for (float x : {0.f, 3.f}) {
        auto area = zoneAt<EnterTriggerResources>(it, {x, 0, 0});
        area->mType = AreaObjKind::MobHouse2;
        area->ResourceObjs = {"Animal/Chick"};
    }
    auto& things = *shared->GetObj(AreaObjKind::MobHouse2);
    eye->setPosition({1.5f, 0, 0});                    // in both
    it.run(0.3f);
    ASSERT_EQ(things.size(), 1);
    auto chick = things[0];
    eye->setPosition({50, 0, 0});
    it.run(0.3f);
    EXPECT_EQ(things.size(), 0);
    EXPECT_FALSE(chick);
}

TEST(Zones, TurningFloorsTakeAlongWhoeverStandsOnThem) {
    Zones it;
    auto cups = copy(Resources::object("Town/CoffeeCups"));
    auto table = cups->find("Turntable1");
    it.player->setPosition(table->position() + Vec3{0, 0.15f, 1.2f});
    it.run(0.5f);
    Vec3 before = it.player->position();
    it.run(3);
    EXPECT_GT(distance(flat(it.player->position()), flat(before)), 0.5f);
    EXPECT_LT(distance(flat(it.player->position()), flat(table->position())), 2);
}

TEST(Zones, ATurningStageTurnsWhileSomebodyDances) {
    Zones it;
    auto stage = copy(Resources::object("Event/TurningStage"));
    auto disc = stage->find("Disc");
    auto boy = copy(Resources::object("Cast/2"), {0, 0.3f, 8}, {});
    auto turned = [&] {
        float before = disc->angles().y;
        it.run(0.3f);
        return std::abs(disc->angles().y - before) > 1;
    };
    it.run(0.3f);
    EXPECT_FALSE(turned());
    boy->get<RigidbodyCharacterController>()->SetPosition({0.4f, 0.3f, 0});
    boy->get<RigidbodyCharacterController>()->setEnabled(true);        // as people in sight are
    it.run(0.5f);
    EXPECT_TRUE(turned());
    EXPECT_EQ(disc->get<RollingEnterTrigger>()->cnt, 1);
    auto dances = [&] {
        for (int layer = 0; layer < Animator::Additive; layer++)
            if (boy->get<Animator>()->current(layer).name.find("RollingStage") != std::string::npos) return true;
        return false;
    };
    EXPECT_TRUE(dances());
    boy->get<RigidbodyCharacterController>()->SetPosition({0.4f, 0.3f, 8});
    it.run(1);
    EXPECT_FALSE(dances()) << "he goes on beside the stage";
}
