/*
 * One world is loaded with the scene Hollowmere, and five helpers then question it in turn: two
 * ask the navigation mesh about places and seats, the others mainly cast rays or probes against
 * the colliders. The ways and the standing heights share the list that `places` gathers from the
 * scene. Those two helpers collect the names that fail in a string and compare it with an empty
 * one, so one run names them all. An `ASSERT` that fails leaves only its own helper, and the next
 * one still runs.
 */
#include "npc/character_ai.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "tests/test_world.hpp"

/// Every named place of the main scene: bare objects that plans have put there.
static std::vector<const Object*> places() {
    // The pointers refer to objects of the loaded scene, so the list is good only as long as that
    // world stands.
    std::vector<const Object*> all;
    World::find("Town")->visit([&](const Object& one) {
        // An object without components that has children is a group: it is passed through but not
        // listed. One with components answers false below, so what hangs under it is not taken for
        // places.
        if (one.components().empty() && one.children().empty() && !one.name().starts_with("Sky_")) all.push_back(&one);
        return one.components().empty();
    });
    return all;
}

/// A long way is asked for again where its first part ends.
static bool leads(Vec3 from, Vec3 to) {
    // Each turn asks for one part of the way and starts the next from its last corner, for at most
    // eight parts. Any answer but `Partial` settles the matter.
    std::vector<Vec3> corners;
    for (int i = 0; i < 8; i++) {
        PathState state = Navigation::path(from, to, &corners);
        if (state != PathState::Partial) return state == PathState::Complete;
        // A part that ends less than 20 from its own start counts as no way at all, so a search
        // that is stuck does not use up the eight turns.
        if (distance(corners.back(), from) < 20) return false;
        from = corners.back();
    }
    return false;
}

/// The mesh is no farther than that to the side, and at the same height.
static bool hasFoothold(Vec3 at, float within) {
    Vec3 found;
    // The search reaches .3 farther than the limit because the sideways distance is measured only
    // afterwards. With .32 it looks .62 around, yet a point .4 to the side still fails.
    return Navigation::nearest(at, within + .3f, &found) && length(flat(found - at)) < within;
}

static void expectWaysToAllPlaces() {
    Vec3 gate = World::find("School_Gate")->position();
    auto all = places();
    // Without this, a list that came out empty would pass both checks below, since no name could
    // be added to either string.
    EXPECT_GT(all.size(), 600u);
    std::string cutOff, off;
    for (auto& place : all) {
        const std::string& name = place->name();
        if (!leads(gate, place->position())) cutOff += name + " ";
        // These places must be reachable like the others, but need no mesh right under them.
        bool walked = name.find("Look") == name.npos && !name.starts_with("Itagaki") && name != "Point_Own";
        if (walked && !hasFoothold(place->position(), .32f)) off += name + " ";
    }
    EXPECT_EQ(cutOff, "") << "nobody gets there";
    EXPECT_EQ(off, "") << "nobody can stand there";
}

static void expectSeatsAndBeds() {
    // Thirteen rooms with sixteen seats each make 208 names, from `Seat_1_1_1` to
    // `Seitokai_Seat_16`.
    for (const char* room : {"Seat_1_1", "Seat_1_2", "Seat_2_1", "Seat_2_2", "Seat_3_1", "Seat_3_2", "Ongaku_Seat", "Bijutsu_Seat", "Rika_Seat", "Kateika_Seat",
                             "PC_Seat", "Tosyo_Seat", "Seitokai_Seat"})
        for (int pupil = 1; pupil <= 16; pupil++) {
            std::string name = room + ("_" + std::to_string(pupil));
            auto        chair = World::find(name);
            // A chair that is not found becomes a null seat, so the `ASSERT` reports its name
            // instead of the test crashing on it.
            auto        seat = chair ? chair->inChildren<SitObject>() : nullptr;
            ASSERT_TRUE(seat) << name;
            EXPECT_TRUE(hasFoothold(seat->object()->position(), 1)) << name;
        }
    auto desk = World::find("Seat_2_1_7")->inChildren<SitObject>()->object();
    // The dot product of two directions of length one is over .7 when they are less than about 45
    // degrees apart.
    EXPECT_GT(dot(desk->forward(), normalised(World::find("KyodanC_2_1")->position() - desk->position())), .7f) << "they look at the board";

    struct { const char* bench; int places; } benches[] = {{"School_Lawn", 16}, {"Roof_Rug", 16}, {"Cafe_Terrace", 24}, {"Yuenchi_Bears", 32}, {"Quarter_Bench", 3}, {"StaffChair_112", 1}};
    for (auto& [bench, places] : benches) EXPECT_EQ(World::find(bench)->inChildren<SitObject>()->HowManyChair, places) << bench;
    // Nobody may lie there yet: the beds are looked at just after loading.
    for (const char* bed : {"SickRoom_Bed", "Head_Sofa", "Police_Bed", "Pool_Deckchair"}) EXPECT_TRUE(World::find(bed)->inChildren<SleepObject>()->SleepHuman == nullptr) << bed;
}

static void expectHeightsThatTheGameKnows() {
    // Each ray has to start above the floor that is meant and below the next one. At the same spot
    // in the school, 6 finds the floor at 4.05 and 9 the one at 7.25. The floor must also be less
    // than 20 below the start.
    struct { const char* what; Vec3 from; float ground; } cases[] = {
        {"the lost things' corner", {0, 3, 0}, .13f},
        {"school, first floor", {70, 2, 99}, .02f},
        {"school, second floor", {70, 6, 99}, 4.05f},
        {"school, third floor", {70, 9, 99}, 7.25f},
        {"school roof", {57, 13, 96}, 10.72f},
        {"tax office, top floor", {145, 20, -100}, 17.14f},
        {"hospital", {200, 8, -170}, 2.98f},
        {"south-west terrace", {-25, 8, -215}, 3.905f},
        {"chapel", {280.6f, 10, -190}, 8.455f},
        {"chapel's lower garden", {300, 10, -70}, 3.98f},
        {"chapel's upper garden", {300, 10, -130}, 6.145f},
        {"amusement park", {-70, 12, -125}, 7.8f},
        {"western plateau", {-127, 12, 105}, 7.8f},
        {"promenade", {320, 8, 250}, 4.7f},
        {"canal", {285, 3, 50}, .6f},
        {"beach", {60, 0, -260}, -5.18f},
        {"castle yard", {-340, 33, 490}, 27.65f},
        {"tower terrace", {291.0354f, 30, 503.4462f}, 27.29f},
        {"tower top", {299.81f, 50, 510.95f}, 48.64f},
        {"palace", {-8, 64, 1030}, 62.02f},
        {"lake cabin", {718, 24, 1482}, 22.05f},
        {"under the lanterns", {81.8f, 12, -15}, 0},
        {"under the flags", {81.8f, 12, -20}, 0},
    };
    for (auto& [what, from, ground] : cases) {
        RayHit hit;
        // This has to be an `ASSERT`, because without a hit there is no point to compare.
        ASSERT_TRUE(Physics::ray(from, -Up, &hit, 20)) << what;
        EXPECT_NEAR(hit.point.y, ground, .03f) << what;
    }
    EXPECT_GT(World::find("WoodTree")->scale().y, .8f) << "the woods are flat";
}

/// Whoever stands a little too deep has not fallen through the floor.
static void expectNobodyToBePutBack() {
    std::string moved;
    auto feet = makeObject("Feet");
    for (auto& place : places()) {
        RayHit ground;
        // The ray runs from half a metre above the place to half a metre below it. Places without
        // ground in that span are left out.
        if (!Physics::ray(place->position() + Up * .5f, -Up, &ground, 1)) continue;
        // The feet go two centimetres under the ground that was hit, not under the place, whose
        // own height may differ.
        feet->setPosition(ground.point - Up * .02f);
        if (CharacterAI::FallOverCheck(feet, false)) moved += place->name() + " ";
    }
    EXPECT_EQ(moved, "");
}

static void expectRoomForCarsThatStart() {
    // Six probes of radius .7 form a cross over each spot, so it is free 1.9 to either side along
    // both axes. Their centres are 1.1 up, so they begin .4 above the spot and the ground does not
    // count. The layer of vehicles is masked out, so a car that already stands there does no harm.
    for (Vec3 at : {Vec3{30.35f, 0, -80.39f}, {43.39f, 0, -67.59f}, {99.61f, 0, -100.66f}, {236.65f, 0, -229.42f}, {242.13f, 0, 339.68f}, {288.2f, 0, 4.3f},
                    {315.61f, 0, 339.85f}, {111.41f, 0, 28.57f}, {110.41f, 0, 23.94f}, {-33.32f, 0, 119.66f}, {211.81f, 2.82f, -148.44f}, {331.632f, 4.73f, 37.893f},
                    {94.12f, 0, -138.06f}, {-12.78f, 0, 198.55f}, {84, .3f, -147.62f}})
        for (float along : {-1.2f, 0.f, 1.2f})
            for (Vec3 way : {Right, Forward}) EXPECT_FALSE(Physics::touches(at + way * along + Vec3{0, 1.1f, 0}, .7f, QueryLayers & ~layerMask({"Vehicle"}))) << at.x << " " << at.z << " by " << (way * along).x;
}

// One world for all: to find out where people can walk takes longest.
TEST(Town, IsLaidOutAsTheGameKnowsIt) {
    TestWorld town;
    Scenes::load("Hollowmere");
    // The scene gets two frames to start up before anything is asked of it.
    town.frames(2);
    expectWaysToAllPlaces();
    expectSeatsAndBeds();
    expectHeightsThatTheGameKnows();
    expectNobodyToBePutBack();
    expectRoomForCarsThatStart();
}
