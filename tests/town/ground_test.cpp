// Whoever can be walked to can be walked from: nobody is lifted off the ground that they walk on.
#include "npc/character_ai.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "tests/test_world.hpp"

#include <array>
#include <random>
#include <set>

// Compares the ground on which people walk with the navigation mesh and with what is drawn. The
// first test goes over a grid of reachable places and reports those where
// CharacterAI::FallOverCheck moves a probe. The second gathers random reachable places and the
// feet of fixed things as Stand records, lets draw() note the nearest drawn height in them, and
// then judges the gaps. The records have to be sorted by x before draw(), which searches them by
// halves, and are complete once the last fixed shape has been drawn.
TEST(Ground, NobodyIsLiftedOffTheirWay) {
    TestWorld town("05:00");
    Scenes::load("Hollowmere");
    town.run(1);
    constexpr float apart = 3, storey = 2;
    Vec3  shops, here;
    auto  probe = makeObject("Probe");
    ASSERT_TRUE(Navigation::nearest(World::find("Warp_Shops")->position(), 4, &shops));
    int   lifted = 0;
    // The limit of 20 is looked at between two columns of x, so a single column can still report
    // more than that.
    for (float x = -420; x < 318 && lifted < 20; x += apart)
        for (float z = -300; z < 560; z += apart)
            for (float y = -6; y < 12; y += storey) {
                // Heights from -6 to 10 are tried in steps of 2 with a reach of 1, so together
                // they cover -7 to 11 without a gap.
                if (!Navigation::nearest({x, y, z}, storey / 2, &here)) continue;
                probe->setPosition(here);
                std::vector<Vec3> way;
                if (!CharacterAI::FallOverCheck(probe, false) || distance(probe->position(), here) < 0.1f) continue;
                // The search for a way comes last, so it runs just for places where the probe was
                // moved by 0.1 or more. What cannot be reached from the shops does not matter.
                if (Navigation::path(shops, here, &way) != PathState::Complete) continue;
                ADD_FAILURE() << "at " << here.x << " " << here.y << " " << here.z << " to " << probe->position().y;
                lifted++;
            }
}

constexpr float Shoe = .08f;                             // metres

/// Where somebody stands, and what is drawn next to their feet.
struct Stand {
    Vec3        at;
    Ref<Object> on;
    bool        isThing = false;                         // which is not drawn below itself
    // The start value lies so far down that the first surface found is nearer. If none is found,
    // the gap stays huge: that fails a walker, but is beyond `hung` for a thing.
    float       drawn = -1e9f, sunk = 0;                 // sunk: how far a lawn or a line reaches up their shoes
};

/// `all` lie in the order of their x.
static void draw(const Shape& shape, std::vector<Stand>& all) {
    const Mesh&        mesh = *shape.mesh;
    std::vector<Vec3>  corners;
    for (auto& vertex : mesh.vertices) corners.push_back(shape.object()->position() + shape.object()->rotation() * (vertex.at * shape.object()->scale()));
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        Vec3 a = corners[mesh.indices[i]], b = corners[mesh.indices[i + 1]], c = corners[mesh.indices[i + 2]], normal = cross(b - a, c - a);
        // Leaves out triangles steeper than about 72 degrees, such as walls: nobody stands on
        // them, and the division by normal.y below would give wild heights.
        if (std::abs(normal.y) < .3f * length(normal)) continue;
        auto side = [](Vec3 p, Vec3 q, Vec3 at) { return (q.x - p.x) * (at.z - p.z) - (q.z - p.z) * (at.x - p.x); };
        // Starts at the first stand that is not left of the triangle and stops at the first one to
        // the right of it, which is right only while `all` is sorted by x.
        for (auto it = std::ranges::lower_bound(all, std::min({a.x, b.x, c.x}), {}, [](auto& one) { return one.at.x; }); it != all.end() && it->at.x <= std::max({a.x, b.x, c.x}); ++it) {
            if (it->isThing && it->on == shape.object()) continue;
            float one = side(a, b, it->at), two = side(b, c, it->at), three = side(c, a, it->at);
            // Mixed signs mean that the point is outside. Either winding is accepted, and a point
            // right on an edge counts as inside, so none is lost on the seam of two triangles.
            if (std::min({one, two, three}) < 0 && std::max({one, two, three}) > 0) continue;
            // Solves the triangle's plane for y. With a normal of (-1, 2, 0), a point 1 m further
            // along x lies 0.5 m above `a`.
            float high = a.y - (normal.x * (it->at.x - a.x) + normal.z * (it->at.z - a.z)) / normal.y;
            if (std::abs(high - it->at.y) < std::abs(it->drawn - it->at.y)) it->drawn = high;
            if (high - it->at.y < Shoe) it->sunk = std::max(it->sunk, high - it->at.y);
        }
    }
}

/// Feet sink into a bush.
static bool isLeafy(const Object& thing) {
    auto shape = thing.get<Shape>();
    return shape && shape->mesh && std::ranges::any_of(shape->mesh->pieces, [](auto& piece) { return piece.surface == Surface::Leaves; });
}

/// Whatever is solid and has a foot.
static void addThings(std::vector<Stand>& all) {
    constexpr float low = .5f, large = 12;               // metres
    const std::set<std::string> fixed{"CoasterSign", "GangCrest", "WashBasin"};        // to thin posts or thick walls
    for (auto& shape : World::all<Shape>()) {
        if (!shape->fixed || !shape->mesh || shape->mesh->vertices.empty() || !shape->object()->get<Collider>() || fixed.contains(shape->name())) continue;
        Vec3 at = shape->object()->position(), size = shape->bounds().size();
        // Takes things whose origin is at their foot, within 5 cm, since `at` is later compared
        // with the ground as if it were the sole.
        if (std::abs(shape->bounds().low.y - at.y) < .05f && size.y > low && size.x < large && size.z < large) all.push_back({at, shape->object(), true});
    }
}

/// Something stands close to its top or its sides, as a wall does behind a sign.
static bool hangs(const Object& thing) {
    Bounds box = thing.get<Shape>()->bounds();
    Vec3   low = box.low, high = box.high, middle = box.middle();
    return std::ranges::any_of(std::array{Vec3{middle.x, high.y, middle.z}, Vec3{low.x, middle.y, middle.z}, Vec3{high.x, middle.y, middle.z}, Vec3{middle.x, middle.y, low.z}, Vec3{middle.x, middle.y, high.z}},
                               [&](Vec3 at) { return Physics::touches(at, .1f, QueryLayers, Triggers::Ignore, const_cast<Object*>(&thing)); });
}

TEST(Ground, CarriesWhereOneSeesItAndIsBelowWhateverStandsThere) {
    constexpr size_t places = 1000;
    constexpr float  alike = .09f;                       // half a stair's step: feet go up a slope there
    constexpr float  slight = .3f, hung = 1;
    TestWorld town("05:00");
    Scenes::load("Hollowmere");
    town.run(1);
    Vec3 shops, here;
    ASSERT_TRUE(Navigation::nearest(World::find("Warp_Shops")->position(), 4, &shops));
    std::mt19937 dice(7);
    auto between = [&](float low, float high) { return std::uniform_real_distribution<float>(low, high)(dice); };
    std::vector<Stand> all;
    while (all.size() < places) {
        std::vector<Vec3> way;
        RayHit            ground;
        // The ray goes from 0.5 above the navigation point to 1 below it. What it hits is kept as
        // the place to stand, because the navigation mesh need not lie exactly on the collider.
        if (Navigation::nearest({between(-420, 318), between(-6, 12), between(-300, 560)}, 1, &here) && Navigation::path(shops, here, &way) == PathState::Complete &&
            Physics::ray(here + Up * .5f, -Up, &ground, 1.5f) && !isLeafy(*ground.object)) all.push_back({ground.point, ground.object});
    }
    addThings(all);
    std::ranges::sort(all, {}, [](auto& one) { return one.at.x; });
    for (auto& shape : World::all<Shape>())
        if (shape->fixed && shape->mesh) draw(*shape, all);
    for (auto& one : all) {
        float gap = one.at.y - one.drawn;
        // A thing floats if its gap is between 0.3 and 1 m and nothing holds it at its top or
        // sides. Walkers fail in both directions, whether they hover or sink by more than 0.09.
        bool  floats = one.isThing && gap > slight && gap < hung && !hangs(*one.on), differs = !one.isThing && std::abs(gap) > alike;
        EXPECT_FALSE(floats || differs) << one.on->name() << " at " << one.at.x << " " << one.at.z << ": " << gap << " m above what is drawn";
    }
    // Single spots may be worse than the rest: up to 19 of the 1000 walkers can stand more than 18
    // mm deep.
    EXPECT_LT(std::ranges::count_if(all, [](auto& one) { return !one.isThing && one.sunk > .018f; }), places / 50) << "shoes are in the ground";
}
