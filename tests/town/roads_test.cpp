#include "traffic/road_net.hpp"

#include "platform/physics.hpp"
#include "shapes/plan_text.hpp"
#include "tests/test_world.hpp"

#include <set>

/// Whether the town's plans paint a road there. What is laid later replaces what lay there; marks on it do not count.
class Paint {
public:
    Paint() { add("Ground", {}); }
    bool isRoad(Vec3 at) const {
        auto top = std::find_if(laid_.rbegin(), laid_.rend(), [&](const Laid& it) { return at.x > it.low.x && at.x < it.high.x && at.z > it.low.z && at.z < it.high.z; });
        return top != laid_.rend() && top->isRoad;
    }

private:
    struct Laid {
        Vec3 low, high;
        bool isRoad;
    };
    void add(const std::string& plan, Vec3 from) {
        for (auto& it : PlanTexts::all().find(plan)) {
            bool isRoad = it.paint == Layer::Asphalt;
            if (it.word == "use") add(it.name, from + Vec3{it.numbers[0], 0, it.numbers[1]});
            else if (it.word == "slope" || (it.word == "ground" && (isRoad || !it.is("bare")))) laid_.push_back({from + it.low(), from + it.high(), isRoad});
        }
    }
    std::vector<Laid> laid_;
};

/// Walks along a line half a metre at a time.
static void along(const std::vector<Vec3>& line, const std::function<void(Vec3 at, Vec3 way)>& visit) {
    for (size_t i = 1; i < line.size(); i++) {
        float steps = std::ceil(distance(line[i - 1], line[i]) / .5f);
        for (float k = 0; k < steps; k++) visit(lerp(line[i - 1], line[i], k / steps), normalised(line[i] - line[i - 1]));
    }
}

static std::string spot(Vec3 at) { return " " + std::to_string(std::lround(at.x)) + "," + std::to_string(std::lround(at.z)); }

/// A car needs 1.4 m to both sides, some room above itself, and nothing steeper than a fifth.
static void expectRoomOnTheRoad(const RoadNet::Lane& lane) {
    auto& [name, speed, line, aside] = lane;
    std::set<std::string> off, blocked, steep;
    const uint32_t        things = QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider", "Vehicle"});     // cars come and go
    static const Paint    paint;
    float                 height = NAN;
    int                   steps = 0;
    along(line, [&](Vec3 at, Vec3 way) {
        Vec3 side = normalised(cross(Up, way)) * 1.4f;
        for (float k : {-1.f, 0.f, 1.f})
            if (!aside && !paint.isRoad(at + side * k)) off.insert(spot(at + side * k));
        RayHit ground;
        bool   there = Physics::ray(at + Up * 1.5f, -Up, &ground, 3, things);
        if (!there || std::abs(ground.point.y - at.y) > (aside ? .4f : .15f) || std::abs(ground.point.y - height) > .1f) steep.insert(spot(at));
        height = there ? ground.point.y : NAN;
        if (steps++ % 2) return;                         // the rest needs no such care
        Vec3 on{at.x, there ? ground.point.y : at.y, at.z};
        bool free = !Physics::touches(on + Up * (aside ? 1.2f : 1.6f), aside ? 1 : 1.4f, things) && !Physics::ray(on + Up * .5f, Up, nullptr, aside ? 1.9f : 2.9f, things);
        for (float k : {-.68f, 0.f, .68f}) free = free && !Physics::touches(on + side * k + Up * .64f, .45f, things);
        if (!free) blocked.insert(spot(at));
    });
    auto text = [](auto& spots) { std::string all; for (auto& one : spots) all += one; return all; };
    EXPECT_EQ(text(off), "") << name << " leaves the road";
    EXPECT_EQ(text(blocked), "") << name << " is blocked";
    EXPECT_EQ(text(steep), "") << name << " is too steep or not at that height";
}

static void expectNoTightCurves(const RoadNet::Lane& lane) {
    for (size_t i = 2; i < lane.line.size(); i++) {
        Vec3 a = lane.line[i - 1] - lane.line[i - 2], b = lane.line[i] - lane.line[i - 1];
        if (length(a) < .05f || length(b) < .05f) continue;
        EXPECT_GT((length(a) + length(b)) / 2 / std::max(.001f, radians(angleBetween(a, b))), 4.9f) << lane.name << spot(lane.line[i - 1]);
    }
}

/// From each start one comes everywhere, and from everywhere to each start.
static void expectNoDeadEnds(const RoadNet& net) {
    std::vector<std::vector<size_t>> back(net.waypoints.size()), on;
    for (size_t i = 0; i < net.waypoints.size(); i++) {
        on.push_back(net.waypoints[i].next);
        for (size_t next : on[i]) back[next].push_back(i);
    }
    EXPECT_EQ(net.starts.size(), 4u);
    for (auto& [model, start] : net.starts)
        for (auto* ways : {&on, &back}) {
            std::vector<size_t> reached{start};
            std::set<size_t>    seen{start};
            for (size_t i = 0; i < reached.size(); i++)
                for (size_t next : (*ways)[reached[i]])
                    if (seen.insert(next).second) reached.push_back(next);
            std::string missing;
            for (size_t i = 0; i < net.waypoints.size(); i++) if (!seen.contains(i)) missing += spot(net.waypoints[i].at);
            EXPECT_EQ(missing, "") << model << (ways == &on ? " never comes there" : " is never met again from there");
        }
}

/// Whoever drives as fast as one may sees a child that is about to cross, early enough to stop.
static void expectSightAtCrossings(const RoadNet& net) {
    const uint32_t things = QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider", "Vehicle"});     // cars come and go
    for (auto& [from, to] : net.crossings) {
        Vec3 over = normalised(to - from);
        bool isCrossed = false;
        for (auto& lane : net.lanes) {
            std::vector<Vec3> before;
            bool              there = false;
            along(lane.line, [&](Vec3 at, Vec3 way) {
                if (!there) before.push_back(at);
                there = there || (std::abs(dot(way, over)) < .5f && distance(at, from + over * std::clamp(dot(at - from, over), 0.f, distance(from, to))) < .5f);
            });
            if (!there) continue;
            isCrossed = true;
            float  speed = lane.speed / 3.6f, stop = speed * .8f + speed * speed / 10;
            Vec3   eye = before[before.size() - std::min(before.size(), static_cast<size_t>(stop * 2))] + Up * 1.2f;
            for (Vec3 child : {from - over * .6f, to + over * .6f}) {
                RayHit hidden;
                child.y += 1;
                bool isHidden = Physics::ray(eye, normalised(child - eye), &hidden, distance(child, eye), things);
                EXPECT_FALSE(isHidden) << lane.name << " does not see who crosses at" << spot(child) << " behind " << hidden.object->name() << spot(hidden.point);
            }
        }
        EXPECT_TRUE(isCrossed) << spot(from);
    }
}

/// Where cars stand there is room for one, and a lane or a way comes by.
static void expectParkingPlaces(const RoadNet& net) {
    struct Place { Vec3 at; float turn; };
    std::vector<Place> places = {{{30.35f, 0, -80.39f}, 0}, {{43.39f, 0, -67.59f}, 90}, {{99.61f, 0, -100.66f}, 90}, {{288.2f, 0, 4.3f}, -90}, {{242.13f, 0, 339.68f}, 180},
                                 {{315.61f, 0, 339.85f}, -92.7f}, {{236.65f, 0, -229.42f}, -90}, {{110.41f, 0, 23.94f}, -90}, {{-33.32f, 0, 119.66f}, 180},
                                 {{198.5f, 2.98f, -180.46f}, 90}, {{94.12f, 0, -138.06f}, 0}, {{84, 0, -147.62f}, 0}, {{-12.78f, 0, 198.55f}, 90}, {{331.6f, 4.7f, 37.9f}, 0}};
    World::find("Road places")->visit([&](const Object& one) {
        for (const char* kind : {"Bay_", "Park_", "Repair_", "Race_Start", "Race_Player", "Police_"})
            if (one.name().starts_with(kind)) places.push_back({one.position(), one.rotation().angles().y});
        return true;
    });
    for (auto& [at, turn] : places) {
        for (float k : {-1.5f, 0.f, 1.5f}) EXPECT_FALSE(Physics::touches(at + Quat::angles(0, turn, 0) * Forward * k + Up * 1.1f, .9f, QueryLayers & ~layerMask({"Vehicle"}))) << spot(at);
        float nearest = 1e9f;
        for (auto& lane : net.lanes) along(lane.line, [&](Vec3 here, Vec3) { nearest = std::min(nearest, distance(flat(here), flat(at))); });
        EXPECT_LT(nearest, 13) << spot(at) << " lies off the roads";
    }
}

TEST(Town, HasRoomOnItsRoads) {
    TestWorld town;
    Scenes::load("Hollowmere");
    town.frames(2);
    RoadNet net = RoadNet::read();
    for (auto& lane : net.lanes) {
        expectRoomOnTheRoad(lane);
        expectNoTightCurves(lane);
    }
    for (auto& course : net.courses) expectRoomOnTheRoad({course.name, 0, course.points, true});
    expectNoDeadEnds(net);
    expectSightAtCrossings(net);
    expectParkingPlaces(net);
}
