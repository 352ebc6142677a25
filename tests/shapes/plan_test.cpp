/*
 * Checks what becomes of plan texts: walls, stairs, ground, lamps, doors and things, up close,
 * from afar and to the touch. Some tests write a plan and a scene naming it into OwnContent, load
 * the scene in a TestWorld, run frames and then question the world, its physics or its log. Others
 * call buildPlan and read the TownPiece it returns, with no scene at all. Either way a test's own
 * text has to be written before the load or build that reads it. The helpers skyOver and isBarred
 * search the near triangles of such a piece by plain geometry.
 */
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "shapes/plan_text.hpp"
#include "shapes/town_piece.hpp"
#include "tests/own_content.hpp"
#include "tests/test_world.hpp"

#include <set>

namespace {
/// It flickers.
class WornOutLamp : public Component {
public:
    // The component needs a Light on its own object, as it uses the result of get without a test.
    // Two steps in a row cancel out, so a test can see the change only after an odd number of
    // them.
    void onStep() override { object()->get<Light>()->setEnabled(!object()->get<Light>()->enabled()); }
};
// Registers the type before any test runs. The string is what a plan writes after "with", so the
// two must stay equal.
const Register<WornOutLamp> lamp("WornOutLamp");
}

TEST(Plan, GivesALampAComponentInItsLine) {
    TestWorld  town;
    OwnContent content;
    // A lamp's numbers run x, z, height: 3 4 5 becomes the position (3, 5, 4). The second lamp has
    // no "with", which is why exactly one component is expected below.
    content.write("town/street.plan", "plan TestStreet\nlamp 3 4 5 8 with WornOutLamp\nlamp 9 4 5 8");
    content.write("scenes/TestStreet.json", R"([{"name": "Street", "plan": "TestStreet"}])");
    Scenes::load("TestStreet");
    town.frames(2);
    auto all = World::all<WornOutLamp>();
    ASSERT_EQ(all.size(), 1u);
    auto light = all[0]->object()->get<Light>();
    ASSERT_TRUE(light);
    EXPECT_EQ(light->object()->position(), (Vec3{3, 5, 4}));
    bool before = light->enabled();
    town.frames(1);
    EXPECT_NE(light->enabled(), before);
}

TEST(Plan, PeopleWalkThroughDoorsAndOverStairsButNotThroughWindows) {
    TestWorld  town;
    OwnContent content;
    // The wall's door starts 1 along it, is 1 wide and 2 high; its window starts 4 along, is 2
    // wide, and spans heights 1 to 2. "row 2 0 5 1" gives the ground a second copy, shifted 5
    // north and 1 up.
    content.write("town/hut.plan", "plan TestHut\nwall 0 0 10 0 0 3 #ffffff door 1 1 2 window 4 2 1 1\n"
                                   "stairs 6 5 8 9 0 2 east\npoint Seat 3 3 0 90\nput Obj/SchoolChair 3 3\nground 0 0 5 5 0 row 2 0 5 1\nground 20 0 24 4 3 high 3\nslope 30 0 40 4 0 2.5 #ffffff east\nbox 400 0 410 1 0 9 #ffffff bare far");
    // With this place and turn, a plan's (x, z) lands at (100 + z, 100 - x), and its heights gain
    // 5. The Seat at 3 3 thus comes to (103, 5, 97), and its own 90 degrees become 180.
    content.write("scenes/TestHut.json", R"([{"name": "Hut", "at": [100, 5, 100], "turn": 90, "plan": "TestHut"}])");
    Scenes::load("TestHut");
    town.frames(2);

    // Turned by 90 degrees, what ran east runs south, and what was north is east.
    struct { Vec3 from, way; float free; } cases[] = {
        {{95, 6.5f, 98.5f}, Right, 1e9f},           // through the door
        {{95, 6.5f, 95}, Right, 4.9f},           // against the window
        {{95, 7.5f, 98.5f}, Right, 4.9f},        // over the door
        {{107, 9, 93}, -Up, 3},               // half way up the stairs
        {{107, 5.5f, 90}, Forward, 2},        // against them, from behind
        {{102.5f, 9, 97.5f}, -Up, 4},            // the floor
        {{107.5f, 9, 97.5f}, -Up, 3},            // its copy, one higher
        {{95, 5.5f, 78}, Right, 5},              // against the foot of a terrace
        {{95, 6, 62}, Right, 5},                 // against a ramp, from its side
    };
    // Start points follow from the mapping above. The door spans x 1 to 2 of the plan, so its
    // middle is at z = 98.5. The stairs climb from z = 94 to 92, so at 93 they are 1 high, and a
    // ray from 9 falls 3 to reach 6. Against the wall 4.9 is expected, not 5, because its face
    // stands .1 before its middle line.
    for (auto& [from, way, free] : cases) {
        RayHit hit;
        // A ray that meets nothing within 30 counts as 1e9, the same value the door's row expects,
        // so that row passes only on a miss.
        float  reach = Physics::ray(from, way, &hit, 30) ? hit.distance : 1e9f;
        EXPECT_NEAR(reach, free, .1f) << from.x << " " << from.y << " " << from.z;
    }
    auto seat = World::find("Seat");
    ASSERT_TRUE(seat);
    EXPECT_NEAR(distance(seat->position(), {103, 5, 97}), 0, .01f);
    EXPECT_NEAR(seat->angles().y, 180, .1f);
    EXPECT_TRUE(World::find("SchoolChair"));

    int terrace = 0;                                     // is ground itself: lamps reach it as they do the street below
    for (auto& shape : World::find("Hut")->allInChildren<Shape>(true))
        for (const Vertex& corner : shape->mesh->vertices) {
            // Keeps corners that look up and lie at 8, which is the scene's 5 plus the terrace's
            // 3. Adding the heights alone is enough, since a turn about the upright axis doesn't
            // change them.
            if (Vec3(corner.normal).y < .9f || std::abs(shape->object()->position().y + corner.at.y - 8) > .01f) continue;
            EXPECT_EQ(corner.height, 0);
            terrace++;
        }
    // The four corners of one rectangle; a count of 0 would mean that the loop had checked
    // nothing.
    EXPECT_EQ(terrace, 4);

    int distant = 0;                                     // too small a thing would be left out from afar
    // Looks for shapes with an empty near mesh and a filled far one. The box marked "far" is 9
    // high and so passes the limit of 8.
    for (auto& shape : World::find("Hut")->allInChildren<Shape>(true))
        if (shape->mesh->vertices.empty() && !shape->farMesh->vertices.empty() && shape->bounds().size().y > 8) distant++;
    EXPECT_EQ(distant, 1);
}

/// Faces are drawn on one side only: how high one's eyes come, straight up, before they meet one.
static float skyOver(const TownPiece& piece, Vec3 from) {
    // Stays at 1e9 if no face lies overhead, so an open eave fails any sensible upper limit.
    float nearest = 1e9f;
    for (auto& block : piece.blocks) {
        if (!block.near) continue;
        auto& mesh = *block.near;
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            // Corners are stored relative to their block, so block.at has to be added before they
            // are compared with a point of the piece.
            Vec3  a = mesh.vertices[mesh.indices[i]].at + block.at, b = mesh.vertices[mesh.indices[i + 1]].at + block.at, c = mesh.vertices[mesh.indices[i + 2]].at + block.at;
            Vec3  normal = cross(b - a, c - a);
            // Lets through only faces whose first corner looks downwards, as those are the ones
            // seen from below. Upright faces are dropped too, because the height below is divided
            // by normal.y.
            if (Vec3(mesh.vertices[mesh.indices[i]].normal).y > -.01f || std::abs(normal.y) < 1e-6f) continue;
            // Tells on which side of the edge p to q the point lies, seen in the ground plan;
            // heights play no part.
            auto  side = [&](Vec3 p, Vec3 q) { return (q.x - p.x) * (from.z - p.z) - (q.z - p.z) * (from.x - p.x); };
            float one = side(a, b), two = side(b, c), three = side(c, a);
            // Mixed signs mean that the point is outside the triangle. Either winding is accepted,
            // and a point exactly on an edge counts as inside, so no gap opens between
            // neighbouring faces.
            if (std::min({one, two, three}) < 0 && std::max({one, two, three}) > 0) continue;
            // Solves the face's plane for its height at the point. A level face at 6 seen from 4
            // gives 2; a tilted one is corrected by its slope times the distance from corner a.
            float up = a.y - from.y - (normal.x * (from.x - a.x) + normal.z * (from.z - a.z)) / normal.y;
            if (up > 0) nearest = std::min(nearest, up);
        }
    }
    return nearest;
}

TEST(Plan, EavesAreClosedOnAllSides) {
    // The middle's y is the height of the eyes, and half reaches from the middle to below the
    // eaves.
    struct { const char* plan; Vec3 middle, half; } roofs[] = {
        {"_turret", {0, 6, 0}, {3.9f, 0, 3.9f}},                    // curved
        {"_castlegate", {0, 5, 0}, {2.7f, 0, 7.7f}},
        {"LakeCabin", {4.25f, 1, 5.45f}, {4.8f, 0, 6.1f}},          // gables
        {"Palace", {33, 4, 38}, {15.6f, 0, 28.6f}},                 // hips
    };
    for (auto& [plan, middle, half] : roofs) {
        auto piece = buildPlan(plan);
        // Four sides and four corners. For the Palace, {1, 0, 1} looks up from (48.6, 4, 66.6).
        for (Vec3 way : {Vec3{1, 0, 0}, {1, 0, 1}, {0, 0, 1}, {-1, 0, 1}, {-1, 0, 0}, {-1, 0, -1}, {0, 0, -1}, {1, 0, -1}})
            EXPECT_LT(skyOver(piece, middle + Vec3{way.x * half.x, 0, way.z * half.z}), 6) << plan << " " << way.x << " " << way.z;
    }
}

/// Whether a face of a piece crosses the way from one point to the other.
static bool isBarred(const TownPiece& piece, Vec3 from, Vec3 to) {
    for (auto& block : piece.blocks) {
        if (!block.near) continue;
        auto& mesh = *block.near;
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            Vec3 a = mesh.vertices[mesh.indices[i]].at + block.at, b = mesh.vertices[mesh.indices[i + 1]].at + block.at, c = mesh.vertices[mesh.indices[i + 2]].at + block.at;
            // Six times the signed volume of the tetrahedron pqrs; its sign tells on which side of
            // the plane pqr the point s lies.
            auto side = [](Vec3 p, Vec3 q, Vec3 r, Vec3 s) { return dot(cross(q - p, r - p), s - p); };
            // Both ends on one side, or an end exactly in the plane, means no crossing.
            if (side(a, b, c, from) * side(a, b, c, to) >= 0) continue;
            float one = side(from, to, a, b), two = side(from, to, b, c), three = side(from, to, c, a);
            // The way runs through the triangle when it passes all three edges on the same side.
            // Both signs count, so the back of a face bars the way as well, unlike in skyOver.
            if (std::min({one, two, three}) >= 0 || std::max({one, two, three}) <= 0) return true;
        }
    }
    return false;
}

TEST(Plan, NothingIsDrawnAcrossADoorway) {
    int doors = 0;
    for (const char* plan : {"SchoolBuilding", "SchoolSports", "PlayersHome", "ChildrensHome", "Hospital", "PoliceBox", "TaxOffice", "ConvenienceStore",
                             "SushiShop", "BeefRestaurant", "EelRestaurant", "Hotel", "LakeCabin", "NorthernHouse"}) {
        auto piece = buildPlan(plan);
        for (auto& door : piece.placed) {
            if (!door.path.starts_with("Town/Door")) continue;
            doors++;
            // Half a unit along the door's own facing. The way tested is therefore 1 long, with
            // the doorway in its middle, and is tried at two heights.
            Vec3 through = Quat::angles(0, door.turn, 0) * Vec3{0, 0, .5f};
            for (float height : {.5f, 1.5f}) {
                Vec3 middle = door.at + Up * height;
                EXPECT_FALSE(isBarred(piece, middle - through, middle + through)) << plan << " " << door.at.x << " " << height << " " << door.at.z;
            }
        }
    }
    // Without this the test would pass if no placed path began with "Town/Door" any more.
    EXPECT_GT(doors, 50);
}

TEST(Plan, FlatRoofsAreSeenFromAfarAndTheRoomsBelowAreNot) {
    TestWorld  town;
    OwnContent content;
    content.write("town/flats.plan", "plan TestFlats\nfloor 0 0 9 9 0\nfloor 0 0 9 9 3\nfloor 0 0 9 9 6\nfloor 12 0 16 4 3\nroof 11 -1 17 5 6 2");
    std::set<float> tops;
    // The loop keeps the whole temporary piece alive, since it binds to a member of it. A block
    // may lack a far mesh, and the inner condition then skips it.
    for (auto& block : buildPlan("TestFlats").blocks)
        for (size_t i = 0; block.far && i < block.far->vertices.size(); i++)
            if (Vec3(block.far->vertices[i].normal).y > .99f) tops.insert(block.far->vertices[i].at.y);
    // Of the stacked floors at 0, 3 and 6 only the topmost may show, and the one at 3 beneath the
    // roof may not. The limit of .99 leaves out faces tilted by more than about 8 degrees.
    EXPECT_EQ(tops, std::set<float>{6});
}

TEST(Plan, HilltopsLieOutdoors) {
    for (auto& block : buildPlan("Hills").blocks)
        for (auto& mesh : {block.near, block.far})
            for (size_t i = 0; mesh && i < mesh->vertices.size(); i++) ASSERT_LT(mesh->vertices[i].height, InRooms / 2) << "it would be lit as a room";
}

TEST(Plan, TreesStandOnTheHillsOneSees) {
    auto piece = buildPlan("EastCountry");
    // Takes every placed thing, whatever its path, so anything put into this plan has to stand on
    // its slopes.
    for (auto& tree : piece.placed) {
        float ground = -1e9f;
        for (auto& block : piece.blocks)
            for (size_t i = 0; block.slopes && i < block.slopes->indices.size(); i += 3) {
                auto corner = [&](size_t k) { return block.at + block.slopes->vertices[block.slopes->indices[i + k]].at; };
                // Slopes may overlap, so the highest one at the tree's place counts. If there is
                // none, ground stays at -1e9 and the check fails.
                if (auto high = heightAt(tree.at, {corner(0), corner(1), corner(2)})) ground = std::max(ground, *high);
            }
        EXPECT_NEAR(tree.at.y, ground, .3f) << tree.path << " " << tree.at.x << " " << tree.at.z;
    }
}

TEST(Plan, FaultsSayWhere) {
    struct { const char *text, *reason; } cases[] = {
        {"wall 0 0 1 1 0 1", "hut:1: a \"plan\" line"},
        {"plan A\n\nwal 0 0 1", "hut:3: \"wal\" is unknown"},
        {"plan A\nwall 0 0 1", "hut:2: \"wall\" needs 6 numbers"},
        {"plan A\nground 0 0 1 1 0 #fff marble", "#fff"},
        {"plan A\nplan A", "two plans"},
    };
    for (auto& [text, reason] : cases)
        try {
            PlanTexts().read("hut", text);
            ADD_FAILURE() << text << " was taken";
        } catch (const std::exception& fault) {
            EXPECT_NE(std::string(fault.what()).find(reason), std::string::npos) << fault.what();
        }
}

TEST(Plan, FaultsOfWhatStandsThereSayWhereToo) {
    TestWorld  town;
    OwnContent content;
    // These texts are well formed; what they name doesn't exist, and that comes out in the log
    // once a scene uses the plan. Each plan's fault sits on a line of its own, so an entry left by
    // an earlier round can't satisfy a later one.
    content.write("town/yard.plan", "plan TestThing\n\nput Obj/Nothing 1 2\nplan TestLamp\nlamp 3 4 5 8 with Nobody\nplan TestDoor\nwall 0 0 9 0 0 3 door 1 1 2 hung Obj/NoDoor");
    struct { const char *plan, *reason; } cases[] = {
        {"TestThing", "yard.plan:3: there is no \"Obj/Nothing\""}, {"TestLamp", "yard.plan:5: there is no component type \"Nobody\""}, {"TestDoor", "yard.plan:7: there is no \"Obj/NoDoor\""}};
    for (auto& [plan, reason] : cases) {
        content.write("scenes/" + std::string(plan) + ".json", std::string(R"([{"name": "Yard", "plan": ")") + plan + "\"}]");
        Scenes::load(plan);
        town.frames(2);
        EXPECT_NE(town.logged().find(reason), std::string::npos) << town.logged();
    }
}

TEST(Plan, PlainGlassHidesNothingFromNearby) {
    TestWorld  town;
    OwnContent content;
    // The two plans differ only in the window's last number, 0 or 8, and the digit in the name
    // repeats it.
    content.write("town/fronts.plan", "plan TestGlass0\nwall 1 5 11 5 0 3 #ffffff window 4 2 1 1 0\nplan TestGlass8\nwall 1 5 11 5 0 3 #ffffff window 4 2 1 1 8\n");

    // Counts corners on the two window layers; one rectangle has four.
    auto painted = [](const MeshRef& mesh) {
        return std::ranges::count_if(mesh->vertices, [](const Vertex& corner) {
            auto layer = static_cast<Layer>(static_cast<int>(corner.layer));
            return layer == Layer::Window || layer == Layer::Shop;
        });
    };
    // With 0 the painted pane is there both near and far; with 8 it is gone from the near mesh but
    // still there in the far one.
    for (auto& [kind, near] : {std::pair{"0", 4}, {"8", 0}}) {
        TownPiece front = buildPlan(std::string("TestGlass") + kind, {}, 0);
        ASSERT_EQ(front.blocks.size(), 1u);
        EXPECT_EQ(painted(front.blocks[0].near), near) << kind;
        EXPECT_EQ(painted(front.blocks[0].far), 4) << kind;
    }
}
