#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sight/grains.hpp"
#include "tests/own_content.hpp"
#include "tests/test_world.hpp"

static MeshRef ball(float radius) {
    auto mesh = std::make_shared<Mesh>();
    mesh->bounds = {Ones * -radius, Ones * radius};
    return mesh;
}

/// Counts the reports.
struct Watcher : Component {
    int seen = 0, unseen = 0;
    void onSeen() override { seen++; }
    void onUnseen() override { unseen++; }
};
static const Register<Watcher> watcher("SightTestWatcher");

/// A camera at the origin, looking along z: 90 degrees wide, 100 m far.
static Ref<Camera> eye() {
    Screen::setSize(800, 800);
    auto object = makeObject("Eye");
    object->setTag("MainCamera");
    auto camera = object->add<Camera>();
    camera->fieldOfView = 90;
    camera->farPlane = 100;
    return camera;
}

static Ref<Watcher> watched(Vec3 at, float radius = 1) {
    auto object = makeObject("Thing");
    object->setPosition(at);
    object->add<Shape>()->mesh = ball(radius);
    return object->add<Watcher>();
}

TEST(Camera, FindsPointsOnTheScreenAndBack) {
    TestWorld town;
    auto camera = eye();
    camera->object()->setPose({5, 1, 0}, Quat::angles(0, 90, 0));      // looks along x; z lies to its left

    Vec3 point = camera->toScreen({15, 1, 10});
    EXPECT_NEAR(point.x, 0, .01);
    EXPECT_NEAR(point.y, 400, .01);
    EXPECT_NEAR(point.z, 10, .001);
    EXPECT_NEAR(distance(camera->toWorld(point), {15, 1, 10}), 0, .001);
    EXPECT_GT(camera->toScreen({15, 3, 0}).y, 400);
    EXPECT_LT(camera->toScreen({0, 1, 0}).z, 0);

    auto ray = camera->rayThrough({800, 400});
    EXPECT_NEAR(distance(ray.direction, normalised(Vec3{1, 0, -1})), 0, .001);
}

TEST(Sight, TellsWhatComesIntoViewAndLeavesIt) {
    TestWorld town;
    auto camera = eye();
    auto ahead = watched({0, 0, 10}), edge = watched({10.5f, 0, 10}), aside = watched({15, 0, 10}), behind = watched({0, 0, -5}),
         far = watched({0, 0, 110});
    town.lookWithCameras();
    town.frames(1);
    EXPECT_EQ(ahead->seen, 1);
    EXPECT_EQ(edge->seen, 1);
    EXPECT_EQ(aside->seen + behind->seen + far->seen, 0);

    camera->object()->setAngles({0, 180, 0});
    ahead->setEnabled(false);                                          // the reports come all the same
    town.frames(2);
    EXPECT_EQ(ahead->unseen, 1);
    EXPECT_EQ(behind->seen, 1);
    EXPECT_EQ(aside->unseen, 0);
}

// Nobody looks after a wall that nobody wants to know of.
TEST(Sight, KnowsOfAWallAsSoonAsSomebodyAsks) {
    TestWorld town;
    auto camera = eye();
    auto wall = town.add<Shape>("Wall", {0, 0, 10});
    wall->mesh = ball(1);
    wall->fixed = true;
    camera->object()->setAngles({0, 180, 0});
    town.lookWithCameras();
    town.frames(70);
    camera->object()->setAngles({});
    EXPECT_FALSE(wall->seen());
    town.frames(1);
    EXPECT_TRUE(wall->seen());
    camera->object()->setAngles({0, 180, 0});
    town.frames(10);
    EXPECT_FALSE(wall->seen());
}

TEST(Sight, HidesWhatALayerKeepsNear) {
    TestWorld town;
    auto camera = eye();
    auto near = watched({0, 0, 20}), far = watched({0, 0, 40}), other = watched({1, 0, 40}), left = watched({2, 0, 20});
    for (auto& one : {near, far}) one->object()->setLayer(9);
    left->object()->setLayer(10);
    camera->layerDistances[9] = 30;
    camera->layers &= ~(1u << 10);
    town.lookWithCameras();
    town.frames(1);
    EXPECT_TRUE(near->seen && other->seen);
    EXPECT_FALSE(far->seen || left->seen);
}

TEST(Sight, HidingTellsNothingButTakingTheShapeAwayDoes) {
    TestWorld town;
    auto hidden = watched({}), gone = watched({}), stripped = watched({});
    town.frames(1);
    hidden->object()->setActive(false);
    gone->object()->destroy();
    stripped->object()->get<Shape>()->setEnabled(false);
    town.frames(2);
    EXPECT_EQ(hidden->unseen, 0);
    EXPECT_EQ(stripped->unseen, 1);
    hidden->object()->setActive(true);
    town.frames(1);
    EXPECT_EQ(hidden->seen, 2);
}

TEST(Sight, TestsSayWhatIsSeen) {
    TestWorld town;
    auto thing = watched({0, 0, -500});
    town.frames(1);
    EXPECT_EQ(thing->seen, 1);
    town.see(thing->object(), false);
    EXPECT_EQ(thing->unseen, 1);
    town.frames(3);
    EXPECT_EQ(thing->seen, 1);
    EXPECT_FALSE(thing->object()->get<Shape>()->seen());
}

TEST(Material, ChangesAnOwnCopy) {
    TestWorld town;
    auto wall = town.add<Shape>(), fence = town.add<Shape>();
    auto paint = std::make_shared<Material>();
    paint->name = "Paint";
    wall->shared = fence->shared = {paint};

    wall->material()->setColour({1, 0, 0});
    EXPECT_EQ(wall->shared[0]->name, "Paint (Instance)");
    EXPECT_EQ(wall->material(), wall->shared[0]);
    EXPECT_EQ(fence->shared[0]->colour(), Colour());
    EXPECT_THROW(wall->material(1), std::exception);

    auto twin = copy(wall->object())->get<Shape>();                    // shares the look until it changes its own
    twin->material()->setColour({0, 1, 0});
    EXPECT_EQ(wall->material()->colour(), (Colour{1, 0, 0}));
    EXPECT_EQ(twin->shared[0]->name, "Paint (Instance)");
}

TEST(Particles, EndByThemselvesOrWhenStopped) {
    TestWorld town;
    auto fire = town.add<Particles>();
    fire->effect = "Fire";
    fire->play();
    town.run(5);
    EXPECT_TRUE(fire->playing());
    fire->stop();
    EXPECT_FALSE(fire->playing());
    EXPECT_TRUE(fire->anyAlive());                                     // what flies goes on
    town.run(2);
    EXPECT_FALSE(fire->anyAlive());
}

TEST(Effects, AreAllWellWritten) {
    for (auto& name : Effect::names()) {
        const Effect* effect = Effect::find(name);
        EXPECT_FALSE(effect->kinds.empty()) << name;
        for (auto& kind : effect->kinds) EXPECT_TRUE(effect->seconds > 0 || kind.rate > 0 || kind.life.x == 0) << name << " would be over at once and last for ever";
    }
    EXPECT_TRUE(Effect::find("Particle/FireWorks/Eff_FireWorks_09_oneShot"));
}

TEST(Effects, GiveOffWhatIsDueHoweverRarelySomebodyLooks) {
    TestWorld town;
    auto shower = town.add<Particles>("Shower", {3, 0, 0});
    shower->effect = "Particle/ShowerWater03";
    shower->play();
    GrainCloud often, once;
    for (int i = 0; i < 60; i++) {
        town.frames(1);
        often.update(*shower, {});
    }
    once.update(*shower, {});
    std::vector<GrainCloud::Seen> seen, late;
    often.look(*shower, seen);
    once.look(*shower, late);
    EXPECT_NEAR(static_cast<float>(seen.size()), 66, 4);               // 120 a second for half a second, and some mist
    EXPECT_NEAR(static_cast<float>(late.size()), static_cast<float>(seen.size()), 6);
    for (auto& grain : seen) EXPECT_LT(distance(grain.at, {3, 1, 0}), 1.6f);
}

TEST(Effects, RainAndSnowStayOutside) {
    TestWorld town;
    auto roof = town.add<BoxCollider>("Roof", {10, 4, 0});
    roof->setSize({20, .2f, 60});
    auto street = town.add<BoxCollider>("Street", {0, -.5f, 0});
    street->setSize({200, 1, 200});
    for (const char* name : {"Weather/Rain", "Weather/Snow"}) {
        auto weather = town.add<Particles>("Weather");
        weather->effect = name;
        weather->loop = true;
        weather->play();
        town.frames(200);
        GrainCloud cloud;
        cloud.update(*weather, {0, 1.7f, 0});
        std::vector<GrainCloud::Seen> seen;
        cloud.look(*weather, seen);
        int indoors = 0, outdoors = 0;
        for (auto& grain : seen) {
            EXPECT_GT(grain.at.y, -.5f) << "below the street";
            if (grain.at.y < 3.9f) (grain.at.x > .6f && grain.at.x < 19.4f ? indoors : outdoors)++;
        }
        EXPECT_EQ(indoors, 0) << name;
        EXPECT_GT(outdoors, 100) << name;
    }
}

TEST(Effects, RiseFallAndStayWithinReachAsTheirNamesSay) {
    struct { const char* name; int way; float reach; } cases[] = {
        {"Fire", 1, 2}, {"Yuge", 1, 2}, {"CarSmoke", 1, 9}, {"TireParticleEmitter", 1, 5}, {"ZZZ", 1, 1.5f}, {"Charm", 1, 3}, {"JetPackFire.jetL", -1, 2}, {"HelicopterController.BurnerParticle", -1, 6},
        {"Sweat", -1, .3f}, {"Particle/ShowerWater03", -1, 3}, {"Weather/Rain", -1, 40}, {"Weather/Snow", -1, 40}, {"Town/Snowfall", -1, 10}, {"Particle/PeluneShower", -1, 6}};
    TestWorld town;
    for (auto& [name, way, reach] : cases) {
        auto effect = town.add<Particles>(name);
        effect->effect = name;
        effect->play();
        GrainCloud cloud;
        float      risen = 0;
        for (int i = 0; i < 60; i++) {
            cloud.update(*effect, {});
            std::vector<GrainCloud::Seen> before, after;
            cloud.look(*effect, before);
            town.frames(1);
            cloud.look(*effect, after);
            if (before.size() != after.size()) continue;       // some are gone: who is who?
            for (size_t k = 0; k < before.size(); k++) {
                risen += after[k].at.y - before[k].at.y;
                EXPECT_LT(length(before[k].at) + before[k].size, reach) << name;
            }
        }
        EXPECT_GT(risen * static_cast<float>(way), 0) << name;
        effect->object()->destroyNow();
    }
}

TEST(Effects, FireworksOpenHighInTheSky) {
    TestWorld town;
    int       shells = 0;
    for (auto& name : Effect::names()) {
        if (!name.starts_with("Particle/FireWorks/")) continue;
        auto shell = town.add<Particles>(name);
        shell->effect = name;
        shell->play();
        GrainCloud cloud;
        std::vector<GrainCloud::Seen> seen;
        for (int i = 0; i < 45; i++) {
            town.frames(1);
            cloud.update(*shell, {});
        }
        cloud.look(*shell, seen);
        float sum = 0;
        for (auto& grain : seen) sum += grain.at.y;
        EXPECT_GT(seen.size(), 5u) << name;
        EXPECT_GT(sum / static_cast<float>(std::max<size_t>(seen.size(), 1)), 30) << name;
        shell->object()->destroyNow();
        shells++;
    }
    EXPECT_GT(shells, 5);
}

TEST(Effects, TurnASignOnTheMapWithWhomItStandsFor) {
    TestWorld town;
    auto arrow = town.add<Particles>("Arrow");
    arrow->effect = "MapCamera.MarkGreen";
    arrow->object()->setAngles({0, 90, 0});
    arrow->play();
    town.frames(1);
    GrainCloud cloud;
    cloud.update(*arrow, {});
    std::vector<GrainCloud::Seen> seen;
    cloud.look(*arrow, seen);
    ASSERT_EQ(seen.size(), 1u);
    EXPECT_NEAR(seen[0].turn, -90, .1f);               // they count the other way round
}

TEST(Things, AreTemplatesWithTheirParts) {
    TestWorld town;
    auto lunch = copy(Resources::object("kind:Bentou"));
    EXPECT_TRUE(lunch->get<Shape>()->mesh);
    EXPECT_TRUE(lunch->find("CoverObj")->get<Shape>()->mesh);
}

TEST(Things, LendTheirLooksToTemplatesThatDoMore) {
    TestWorld  town;
    OwnContent content;
    content.write("objects/TestPark.json", R"({"TestPark/Bench": {"shape": "Obj/ChairBenchPark", "body": "fixed", "components": ["Light"],
        "children": [{"name": "Crate", "lines": ["box 0 0 0 40 30 40 #a5733f", "box 0 30 0 44 4 44"]}]}})");
    auto bench = copy(Resources::object("TestPark/Bench"));
    town.frames(1);
    EXPECT_TRUE(bench->get<Shape>()->mesh);
    EXPECT_TRUE(Physics::ray({0, 3, 0}, -Up));
    EXPECT_NEAR(bench->find("Crate")->get<Shape>()->mesh->bounds.size().x, .44f, .001f);
}
