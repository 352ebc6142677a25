// What walls, signs and things show: neither mirrored nor stretched, from whichever side one comes.
#include "platform/picture.hpp"
#include "platform/sight/layers.hpp"
#include "tests/test_world.hpp"

#include <map>
#include <set>

namespace {
/// How far one goes on a face for one round of its picture: to the viewer's right, and down.
struct Painted {
    Vec3 across, down;

    // Each edge of the triangle is its share of u times across plus its share of v times down; the
    // two edges give two equations, solved here by determinants. An edge (2, 0, 0) with u .5 and v
    // 0, and another (0, -1, 0) with u 0 and v 1, give all = .5, across = (4, 0, 0) and down = (0,
    // -1, 0).
    Painted(const Vertex& a, const Vertex& b, const Vertex& c, Quat turn) {
        Vec3  one = b.at - a.at, other = c.at - a.at;
        float u1 = b.u - a.u, v1 = b.v - a.v, u2 = c.u - a.u, v2 = c.v - a.v, all = u1 * v2 - u2 * v1;
        // The picture does not spread over this triangle in two directions, so there is nothing to
        // solve. The vectors stay as they are, and the caller passes over a face whose across has
        // no length.
        if (std::abs(all) < 1e-9f) return;
        across = turn * ((one * v2 - other * v1) / all);
        down = turn * ((other * u1 - one * u2) / all);
    }
};

// Relies on the order of the enum: a layer put between Signs and Blackboard counts as writing.
bool isWritten(Layer layer) {
    return layer == Layer::Text || (layer >= Layer::Signs && layer <= Layer::Blackboard) || layer == Layer::Plates || layer == Layer::MorePlates || layer == Layer::Uprights || layer == Layer::MoreUprights;
}
bool hasCourses(Layer layer) { return layer == Layer::Tile || layer == Layer::Brick || layer == Layer::Boards || layer == Layer::Paving; }
}

TEST(Painted, WordsReadFromLeftToRightAndBricksAreAsHighAsEverywhere) {
    TestWorld town("05:00");
    Scenes::load("Hollowmere");
    town.run(1);
    int written = 0, laid = 0;
    std::set<std::string> faults;
    for (auto& shape : World::all<Shape>(true)) {
        if (!shape->mesh || shape->object()->up().y < .99f) continue;      // who wears it may lie in bed
        const Mesh& mesh = *shape->mesh;
        Quat turn = shape->object()->rotation();
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]], &c = mesh.vertices[mesh.indices[i + 2]];
            auto layer = static_cast<Layer>(static_cast<int>(a.layer));
            Vec3 front = turn * Vec3(a.normal);
            // Keeps faces that stand nearly upright; on floors and roofs there is no fixed up or
            // down to judge by.
            if (std::abs(front.y) > .3f || !(isWritten(layer) || hasCourses(layer))) continue;
            Painted it(a, b, c, turn);
            Vec3    at = shape->object()->position() + turn * a.at;
            auto    where = shape->name() + " " + std::to_string(static_cast<int>(layer)) + " at " + std::to_string(at.x) + " " + std::to_string(at.y) + " " + std::to_string(at.z);
            if (length(it.across) == 0) continue;
            if (isWritten(layer)) {
                written++;
                // Whoever looks at the face looks along -front, and Up crossed with that points to
                // the right. For a front of (0, 0, -1) it gives (1, 0, 0), so across must not run
                // towards negative x. A down that rises means the writing is upside down.
                if (dot(it.across, cross(Up, -front)) < 0 || it.down.y > 0) faults.insert("mirrored: " + where);
            } else {
                laid++;
                float stretched = length(it.down) / length(it.across);
                // The bounds mirror each other, as .67 is about 1 / 1.5. A round 1 wide and .5
                // high gives .5 and is a fault.
                if (stretched > 1.5f || stretched < .67f) faults.insert("stretched " + std::to_string(stretched) + ": " + where);
            }
        }
    }
    for (auto& fault : faults) ADD_FAILURE() << fault;
    // Guards against a loop that skips everything and so finds no faults.
    EXPECT_GT(written, 1000);
    EXPECT_GT(laid, 1000);
}
