// Where stairs and lifts lead, nobody falls down: each edge has a fence that one cannot get over.
#include "tests/vehicles/driver.hpp"
#include "zones/air_guard.hpp"

#include <algorithm>
#include <deque>
#include <map>
#include <set>

/// The roof of the school, in the town's own metres: its floor and the side towards the yard.
constexpr float Roof = 10.72f, Fence = 103.235f;

// Jumps at the fence from higher and higher starts and expects the player to stay on the roof's
// side of it. The flight at the end crosses at the same spot, which shows that the way there is
// open and that the fence is what stops the others.
TEST(Heights, NobodyGetsOverTheFenceOnTheSchoolsRoofOnFoot) {
    Driver it;
    auto stand = [&](float high) {
        auto table = makeObject("Table");
        // The box is placed by its centre, so half its height is added to bring its top to Roof +
        // high. It ends 0.3 m short of the fence.
        table->setPosition({70, Roof + high / 2, Fence - 1.1f});
        table->add<BoxCollider>()->setSize({3, high, 1.6f});
        return table;
    };
    struct { const char* from; float high; float thrown; } cases[] = {
        {"the floor", 0, 0}, {"a bench", .45f, 0}, {"a table on a table", 1.6f, 0}, {"somebody's shoulders, on a table", 2.6f, 0}, {"a trampoline", .4f, 11}};
    for (auto [from, high, thrown] : cases) {
        auto table = high > 0 ? stand(high) : Ref<Object>();
        it.stand({70, Roof + high + .1f, Fence - 1}, 0);
        TouchControls::keyDown("W");
        for (int jump = 0; jump < 5; jump++) {
            it.press("Space", .1f);
            // Replaces the speed of the jump by 11 upwards and 4 towards the fence. Such a throw
            // lasts about 2.2 seconds at ordinary gravity, hence the longer run below.
            if (thrown > 0) it.body().get<Body>()->setVelocity({0, thrown, 4});
            it.run(thrown > 0 ? 2.6f : 1.2f);
        }
        TouchControls::keyUp("W");
        EXPECT_GT(it.body().position().y, Roof - .2f) << from;
        EXPECT_LT(it.body().position().z, Fence) << from;
        // Goes at once, so that the next start is not inside the old table.
        if (table) table->destroyNow();
    }
    it.stand({70, Roof + .1f, Fence - 1}, 0);
    it.press("1", .1f);
    it.press("Space", 1.2f);
    it.press("W", 2);
    EXPECT_GT(it.body().position().z, Fence + 1) << "whoever flies gets over it";
}

// `lowest` is a little under the height of the start, such as 4.5 for 4.8 on the promenade:
// landing on the same level passes, dropping off it does not.
TEST(Heights, RailsStandWhereStairsLeadHigh) {
    struct { const char* place; Vec3 at; float turn, lowest; } const cases[] = {
        {"the promenade", {256, 4.8f, 60}, -90, 4.5f}, {"the sea wall", {80, .2f, -239}, 180, 0}, {"the shrine", {-4, 4, -200}, 90, 3.7f}, {"the park over the beach", {-150, 7.9f, -233.5f}, 180, 7.6f}};
    Driver it;
    for (auto& [place, at, turn, lowest] : cases) {
        it.stand(at, turn);
        TouchControls::keyDown("W");
        for (int jump = 0; jump < 4; jump++) {
            it.press("Space", .1f);
            it.run(1.1f);
        }
        TouchControls::keyUp("W");
        EXPECT_GE(it.body().position().y, lowest) << place << ": at " << it.body().position().x << " " << it.body().position().z;
    }
}

/// Walks over all ground of the town that is reached on foot, and looks down over every edge that one could jump across.
struct Walk {
    struct Wall {
        Vec3  from, to;
        float low, high;
    };
    // Step is both the distance between two places and the length of the rays that look for
    // obstacles. A drop has to be more than Deep to be reported.
    static constexpr float Step = 2, Deep = 3;
    std::vector<Wall>                          walls;
    std::set<std::array<int, 3>>               been;
    std::deque<Vec3>                           ahead;
    std::map<std::pair<int, int>, std::string> falls;        // one in each ten metres

    Walk() {
        for (auto& guard : World::all<AirGuard>()) {
            // Each guard becomes a line in plan, from one end of its own x axis to the other, with
            // its thickness left out. One that is 10 wide, unturned and at x = 50 runs from 45 to
            // 55.
            Vec3 size = guard->object()->scale(), at = guard->object()->position(), end = guard->object()->rotation() * Vec3{size.x / 2, 0, 0};
            walls.push_back({at - end, at + end, at.y - size.y / 2, at.y + size.y / 2});
        }
    }
    // Leaves out the layers of people, so that whoever happens to walk by neither blocks a way nor
    // counts as ground.
    static uint32_t scenery() { return QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider", "Ragdoll"}); }
    static bool     free(Vec3 from, Vec3 way, std::initializer_list<float> heights) {
        return std::none_of(heights.begin(), heights.end(), [&](float high) { return Physics::ray(from + Up * high, way, nullptr, Step, scenery()); });
    }
    // Without a hit the given height comes back, which look() takes for level ground and not for a
    // fall.
    static float ground(Vec3 below) {
        RayHit hit;
        return Physics::ray(below + Up * 1.4f, -Up, &hit, 60, scenery()) ? hit.point.y : below.y;
    }
    // In plan, two lines cross if the ends of each lie on different sides of the other, which
    // makes both products negative. The wall must also overlap the 1.5 m above the walker's feet.
    bool guarded(Vec3 from, Vec3 to) const {
        auto side = [](Vec3 a, Vec3 b, Vec3 p) { return (b.x - a.x) * (p.z - a.z) - (b.z - a.z) * (p.x - a.x); };
        return std::any_of(walls.begin(), walls.end(), [&](const Wall& it) {
            return from.y + 1.5f > it.low && from.y < it.high && side(it.from, it.to, from) * side(it.from, it.to, to) < 0 && side(from, to, it.from) * side(from, to, it.to) < 0;
        });
    }
    static bool wild(Vec3 at) { return at.x < -290 || at.x > 456 || at.z < -300 || at.z > 420 || (at.x > 150 && at.x < 180 && at.z > 346); }
    void        look(Vec3 from, Vec3 way) {
        Vec3 to = from + way * Step;
        if (wild(to)) return;
        bool walks = free(from, way, {.55f, 1.3f});
        to.y = ground(to);
        // A deep drop ends the walk in this direction, reported or not, so the search does not go
        // on at the bottom of a fall. It is reported if one can walk or jump over the edge, no
        // guard crosses the way and the walker is not inside something.
        if (from.y - to.y > Deep) {
            if ((walks || free(from, way, {1.4f, 2.3f})) && !guarded(from, to) && !Physics::touches(from + Up * .9f, .3f, scenery()))
                falls.try_emplace({static_cast<int>(from.x / 10), static_cast<int>(from.z / 10)}, std::to_string(from.x) + " " + std::to_string(from.y) + " " + std::to_string(from.z) + ": " + std::to_string(from.y - to.y) + " m down");
            return;
        }
        // Looks at the ground halfway too: a rise of 1.8 passes as a slope with 0.9 in the middle,
        // but not as a ledge with 0 there.
        float half = ground((from + to) / 2);
        if (walks && std::abs(half - from.y) < 1 && std::abs(to.y - half) < 1) ahead.push_back(to);
    }
    void from(Vec3 start) {
        // Goes breadth first: look() adds places at the back while the front one is worked on. The
        // removal is in the loop's head, so places that were skipped are removed as well.
        for (ahead = {start}; !ahead.empty(); ahead.pop_front()) {
            Vec3 at = ahead.front();
            // A place is a cell of 1 m by 1 m and 1.5 m in height, so a bridge and the street
            // below it count as two. Rounding down keeps -0.5 and 0.5 apart.
            if (!been.insert({static_cast<int>(std::floor(at.x)), static_cast<int>(std::floor(at.y / 1.5f)), static_cast<int>(std::floor(at.z))}).second) continue;
            for (Vec3 way : {Right, -Right, Forward, -Forward}) look(at, way);
        }
    }
};

TEST(Heights, NobodyCanFallFarWhereverOneWalks) {
    Driver it;
    Walk   walk;
    // With steps of 2 m on cells of 1 m, one start misses the cells in between. The second start,
    // moved by 1 both ways, reaches others, and both share `been` and `falls`.
    for (float aside : {0.f, 1.f}) walk.from({81.6f + aside, .13f, 10.4f + aside});
    // A walk that got stuck early would find no falls and pass, so it must have covered enough
    // ground.
    EXPECT_GT(walk.been.size(), 50000u) << "places";
    for (auto& [square, fall] : walk.falls) ADD_FAILURE() << fall;
}

TEST(Heights, CarsStillDriveUpToTheSchoolsRoof) {
    Driver it;
    it.car->object()->setPose({134, .2f, 106.1f}, Quat::angles(0, -90, 0));
    it.stand({134, .2f, 109}, -90);
    auto& drive = *it.body().get<DriveOmbraVehicle>();
    // The ability has to know its car before it is started.
    drive.m_VehicleController = it.car;
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(&drive));
    it.run(1);
    TouchControls::keyDown("W");
    EXPECT_TRUE(it.runUntil([&] { return it.car->object()->position().y > Roof - .1f; }, 20)) << "it is at " << it.car->object()->position().x << " " << it.car->object()->position().y;
    TouchControls::keyUp("W");
    it.run(3);
    // After three more seconds without the key, a car that had broken through the fence would be
    // well below the roof.
    EXPECT_GT(it.car->object()->position().y, Roof - .3f) << "the fence stops it";
}
