/*
 * Checks how texts that describe things become meshes, parts, points and colours, and that the
 * things in Things keep to their limits. Most tests hand a short text to build, which reads,
 * checks and builds it, then measure the Thing that comes back; two feed ThingTexts themselves.
 * The last kind walks through Things::paths and judges each entry by the same rules. Texts are in
 * centimetres and results in metres, with x changing its sign on the way.
 */
#include "shapes/text_page.hpp"
#include "shapes/thing_builder.hpp"
#include "shapes/things.hpp"

#include <gtest/gtest.h>

static Thing build(const std::string& text, std::vector<Colour> colours = {}) {
    ThingTexts texts;
    texts.read("test.txt", "thing it\n" + text);
    texts.check();
    return buildThing(texts, TextPage({"A"}), "it", colours);
}

// Sizes in the texts are centimetres; a round shape of few sides may stay a little inside its box.
TEST(Things, ShapesFillTheirBox) {
    // The first three numbers are the middle in x, the bottom in y and the middle in z; the next
    // three are the size. Height 20 with size 50 thus has its middle at .20 + .25 = .45. Outlines
    // have units of their own and are stretched to the box: the lathe's run from 0 to 8 and from 3
    // to 9, yet still fill it.
    const char* shapes[] = {
        "box 10 20 30 40 50 60",
        "box 10 20 30 40 50 60 round 5 top 1.3",
        "cyl 10 20 30 40 50 60 sides 24",
        "cyl 10 20 30 40 50 60 sides 24 along x under",
        "cyl 10 20 30 40 50 60 sides 24 along z top .5",
        "ball 10 20 30 40 50 60 sides 24",
        "dome 10 20 30 40 50 60 sides 24",
        "pill 10 20 30 40 50 60 sides 24",
        "hoop 10 20 30 40 50 60 sides 24 along x",
        "lathe 10 20 30 40 50 60 0,3 8,3 2,9 0,9 sides 24",
        "slab 10 20 30 40 50 60 0,0 7,0 7,2 3,9",
        "slab 10 20 30 40 50 60 0,0 7,0 7,2 3,9 along y round 4",
        "slab 10 20 30 40 50 60 0,0 7,0 7,2 3,9 along x",
    };
    for (const char* shape : shapes) {
        Thing thing = build(shape);
        Vec3  middle = thing.bounds.middle(), size = thing.bounds.size();
        EXPECT_LT(distance(middle, {-.1f, .45f, .3f}), .005f) << shape;   // the text's x is the thing's own left
        for (int axis = 0; axis < 3; axis++) {
            float whole = Vec3{.4f, .5f, .6f}[axis];
            EXPECT_LE(size[axis], whole + .0001f) << shape;
            // A circle of 24 sides may measure cos(7.5 degrees) = .991 of its width between flat
            // sides, which .97 still allows.
            EXPECT_GE(size[axis], whole * .97f) << shape;
        }
    }
}

// Whatever is mirrored, turned or set in, its front stays its front.
TEST(Things, FacesLookOutwards) {
    // Mirroring turns the order of a triangle's corners round, so "mirror x" is among the cases:
    // the order must be swapped back for the face to be seen.
    const char* shapes[] = {
        "box 0 0 0 20 round 3", "cyl 0 0 0 20 under", "ball 0 0 0 20", "pill 0 0 0 20 20 50", "slab 0 0 0 20 20 20 0,0 9,0 9,9 5,9 round 2",
        "lathe 0 0 0 20 20 0,0 9,2 0,9 along x", "box 0 0 0 20 turn 10 20 30 mirror x", "tube 5 0,0,0 0,20,0 0,40,5", "hoop 0 0 0 20 5",
    };
    for (const char* shape : shapes) {
        Thing thing = build(shape);
        const Mesh& mesh = *thing.near;
        float volume = 0;
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]], &c = mesh.vertices[mesh.indices[i + 2]];
            Vec3 front = cross(b.at - a.at, c.at - a.at);
            // The order of the corners and the stored normals must agree, or a face would be lit
            // from the wrong side.
            EXPECT_GT(dot(front, Vec3(a.normal) + Vec3(b.normal) + Vec3(c.normal)), 0) << shape;
            // Adds six times the signed volume between each face and the middle; a cube of side 1
            // comes to 6. The check above can't notice a shape whose order and normals are both
            // reversed, but here its sum is negative.
            volume += dot(a.at - thing.bounds.middle(), front);
        }
        EXPECT_GT(volume, 0) << shape;
    }
}

/// What one meets first on the way: 1 the front of a face, -1 the back of one, which nobody sees, 0 nothing.
static int metOnTheWay(const Mesh& mesh, Vec3 from, Vec3 way) {
    constexpr float thin = .0001f;                       // metres: cloth has two fronts
    float nearest = 1e9f;
    int   met = 0;
    // Looks at solid pieces only, so a surface of another kind neither hides nor counts as a roof.
    for (auto& piece : mesh.pieces)
        for (size_t i = piece.first; piece.surface == Surface::Solid && i < piece.first + piece.count; i += 3) {
            Vec3  a = mesh.vertices[mesh.indices[i]].at, along = mesh.vertices[mesh.indices[i + 1]].at - a, across = mesh.vertices[mesh.indices[i + 2]].at - a;
            Vec3  aside = cross(way, across), to = from - a, round = cross(to, along);
            float facing = dot(along, aside);            // above 0: towards whoever comes
            // The way runs along the face, and the divisions below would blow up.
            if (std::abs(facing) < 1e-9f) continue;
            // u and v say how far the hit lies along the two edges from a, and away is the
            // distance to it. That is in metres only if way has length 1.
            float u = dot(to, aside) / facing, v = dot(way, round) / facing, away = dot(across, round) / facing;
            int   side = dot(cross(along, across), way) < 0 ? 1 : -1;
            // Drops hits outside the triangle, behind the start or beyond the nearest so far.
            // Within thin of each other, a front wins over a back in whichever order they come, so
            // cloth made of two faces in one place counts as seen.
            if (u < 0 || v < 0 || u + v > 1 || away <= 0 || away > nearest + thin || (away > nearest - thin && met > side)) continue;
            nearest = away;
            met = side;
        }
    return met;
}

TEST(Things, WhoStandsBelowARoofSeesIt) {
    constexpr float eye = 1.6f, high = 2;                // metres
    constexpr int   places = 12;
    for (auto& path : Things::paths()) {
        const Thing& thing = *Things::find(path);
        // Nobody with eyes at 1.6 stands below something lower than 2, so such things are passed
        // over.
        if (thing.bounds.high.y < high || !thing.near) continue;
        int  holes = 0;
        Vec3 size = thing.bounds.size();
        for (int i = 0; i < places * places; i++) {
            // Middles of a grid of 12 by 12 cells over the thing's base: i = 13 is column 1, row
            // 1, which lies at 1.5 / 12 = .125 of each side.
            Vec3 at = thing.bounds.low + Vec3{size.x * (static_cast<float>(i % places) + .5f) / places, 0, size.z * (static_cast<float>(i / places) + .5f) / places};
            at.y = eye;
            // Meeting the back of a face sideways or downwards means the place is inside a solid
            // body, where nobody stands. Without this, thick walls and pillars would count as
            // holes.
            bool within = metOnTheWay(*thing.near, at, Right) < 0 || metOnTheWay(*thing.near, at, Forward) < 0 || metOnTheWay(*thing.near, at, -Up) < 0;
            if (!within) holes += metOnTheWay(*thing.near, at, Up) < 0;
        }
        // Fewer than 36 of the 144 places may look up through the back of a roof.
        EXPECT_LT(holes, places * places / 4) << path;
    }
}

TEST(Things, FaultsNameFileLineAndReason) {
    struct { const char* text; const char* fault; } cases[] = {
        {"box 0 0 0 1\nbox 0 0 0 1 rund 2", "test.txt:3: \"rund\" is unknown"},
        {"kugel 0 0 0 1", "test.txt:2: \"kugel\" is unknown"},
        {"box 0 0 1", "test.txt:2: wrong count of numbers after \"box\""},
        {"box 0 0 0 1 #12345", "test.txt:2: \"#12345\" is no colour like #rrggbb"},
        {"box 0 0 0 1 turn 4 5", "test.txt:2: a number is missing at the end"},
        {"slab 0 0 0 1", "test.txt:2: its outline is missing"},
        {"box 0 0 0 1 paint gold", "test.txt:2: there is no layer \"gold\""},
        {"part Door\nbox 0 0 0 1", "test.txt:3: the part \"Door\" has no \"end\""},
        {"end", "test.txt:2: \"end\" without a part"},
        {"box 0 0 0 1\nthing it", "test.txt:3: \"it\" is there twice"},
        {"box 0 0 0 1\nuse _cup", "test.txt:3: \"_cup\" is no thing"},
        {"use it", "test.txt:2: \"it\" would hold itself"},
    };
    // The built thing is thrown away; getting past build without an exception is itself the
    // failure.
    for (auto [text, fault] : cases)
        try {
            build(text);
            ADD_FAILURE() << text;
        } catch (const std::exception& e) {
            EXPECT_STREQ(e.what(), fault);
        }
}

TEST(Things, PartsAndPointsAreFoundWhereTheyStand) {
    Thing car = build("box 0 0 0 100\n"
                      "part Door 50 40 0 turn 0 90 0\nbox 0 0 10 10\npoint Handle 0 0 20\nend\n"
                      "part Wheel -50 20 0 mirror z\nball 0 -10 0 20\nend\n"
                      "point Seat 10 20 30");
    const Thing::Part* door = car.part("Door");
    ASSERT_TRUE(door);
    EXPECT_LT(distance(door->at, {-.5f, .4f, 0}), 1e-4f);
    // The part's mesh stays in its own frame, without the door's place or turn: a box of 10 at z
    // 10 has its middle at (0, .05, .1).
    EXPECT_LT(distance(door->near->bounds.middle(), {0, .05f, .1f}), 1e-4f);         // round its pivot
    // The point is given in the whole thing's frame. Turned by 90 degrees, the handle's .2 along z
    // becomes -.2 along x, and -.5 - .2 = -.7.
    EXPECT_LT(distance(car.point("Handle"), {-.7f, .4f, 0}), 1e-4f);                 // the door is turned
    EXPECT_LT(distance(car.point("Seat"), {-.1f, .2f, .3f}), 1e-4f);
    // No point "Roof" is written; the middle of the top of the bounds is given in its place, while
    // part finds nothing by that name.
    EXPECT_LT(distance(car.point("Roof"), {car.bounds.middle().x, car.bounds.high.y, car.bounds.middle().z}), 1e-4f);
    EXPECT_FALSE(car.part("Roof"));
    // The car's own box ends at x = -.5. The turned door's box reaches from .05 to .15 beyond its
    // pivot, hence -.65.
    EXPECT_LT(distance(car.bounds.low, {-.65f, 0, -.5f}), 1e-4f);                    // doors count
}

TEST(Things, GivenColoursReachThingsInsideThings) {
    ThingTexts texts;
    // The first cup hands on the colours given to "it"; the second stands 9 cm up and names one
    // colour of its own.
    texts.read("test.txt", "thing _cup\nbox 0 0 0 1 $1 $2\nthing it\nuse _cup\nuse _cup 0 9 0 #00ff00");
    Thing it = buildThing(texts, TextPage({}), "it", std::vector{Colour::hex("#ff0000"), Colour::hex("#0000ff")});
    // Gives the colour of the first corner at that height, or 0, which equals none of the expected
    // values.
    auto colourAt = [&](float height) {
        for (const Vertex& v : it.near->vertices)
            if (std::abs(v.at.y - height) < 1e-4f) return v.colour;
        return 0u;
    };
    // Colours are packed with red in the lowest byte and alpha in the highest, so #ff0000 reads
    // 0xff0000ff. The cup is 1 cm high: $1 is found at its bottom and $2 at its top.
    EXPECT_EQ(colourAt(0), 0xff0000ffu);
    EXPECT_EQ(colourAt(.01f), 0xffff0000u);
    EXPECT_EQ(colourAt(.09f), 0xff00ff00u);
    EXPECT_EQ(colourAt(.10f), 0xff00ff00u);              // $2 was not given and falls away
}

TEST(Things, TablesStandOnTheirLegsFromAfar) {
    ThingTexts texts;
    // A top from .70 to .75 on legs 10 cm wide, with a cup reaching .84. Leaving things out by
    // width alone would take the legs along with the cup, and the table would float.
    texts.read("test.txt", "thing it\nbox 0 70 0 600 5 84\nbox -250 0 0 10 70 10 mirror x\nbox 0 75 0 20 9 20");
    Thing it = buildThing(texts, TextPage({}), "it");
    EXPECT_NEAR(it.far->bounds.low.y, 0, 1e-4f);
    EXPECT_NEAR(it.far->bounds.high.y, .75f, 1e-4f);     // the cup on it is left out
}

TEST(Things, AllAreCheapAndCheaperFromAfar) {
    auto   paths = Things::paths();
    double near = 0, far = 0;
    int    over = 0;
    for (const std::string& path : paths) {
        const Thing* thing = Things::find(path);
        ASSERT_TRUE(thing) << path;
        uint32_t close = triangles(*thing), distant = triangles(*thing, true);
        EXPECT_GT(distant, 0u) << path;
        EXPECT_LE(distant, close) << path;
        // The allowance grows with the parts: with 24 of them it is 1800 + 180 * 24 = 6120
        // triangles.
        EXPECT_LT(close, 1800u + 180u * thing->parts.size()) << path;          // a big wheel has two dozen gondolas
        near += close;
        far += distant;
        over += close > 400;
    }
    // Guards against a list that has come out short, for which the averages below would say
    // little.
    EXPECT_GT(paths.size(), 700u);
    EXPECT_LT(near / static_cast<double>(paths.size()), 250);
    EXPECT_LT(far / static_cast<double>(paths.size()), 130);
    // Of 1000 things, at most 79 may have more than 400 triangles.
    EXPECT_LT(static_cast<double>(over) / static_cast<double>(paths.size()), .08);         // vehicles, and sets of several things
    // An unknown path gives an empty result rather than an exception.
    EXPECT_FALSE(Things::find("Obj/NobodyWroteThis"));
    EXPECT_FALSE(Things::find("_cup"));
}
