/*
 * Weighs people on navigation agents against plain Bullet capsules that ask Detour for their way
 * themselves. The constructor fills our world, builds the navigation mesh, and then sets up the
 * Bullet world with the same ground, boxes and starting points. In our world a Passerby turns its
 * agent's wish into its body's velocity; bare() does that work by hand with footholds and corners.
 * Both sides walk on the one mesh and draw their goals from goalOf(), so the mesh must stand
 * before the first foothold is looked up.
 */
#include "benches/ratio.hpp"
#include "platform/navigation.hpp"
#include "platform/navigation/parts.hpp"
#include "platform/physics/parts.hpp"

// A physics step with 150 people who walk about on their agents, among 3,000 boxes and in large zones.

constexpr int   People = 150, Boxes = 3000, Zones = 40;
constexpr float Side = 150, Speed = 1.4f;      // metres, metres a second

// Rows of 55, 2.7 metres apart, run from -74 to 71.8 and so stay on the ground, which ends at 75.
// Boxes of one metre leave gaps of 1.7.
static Vec3 boxAt(int i) { return {static_cast<float>(i % 55) * 2.7f - 74, .5f, static_cast<float>(i / 55) * 2.7f - 74}; }
static Vec3 goalOf(int person, int turn) {     // always in a gap between boxes
    // 55 boxes have 54 gaps between them, and 1.35 is half the spacing. Person 1 at turn 0 gets n
    // = 31 and n = 57, which gives x = 11.05 and z = -64.55.
    auto place = [](int n) { return static_cast<float>(n % 54) * 2.7f - 74 + 1.35f; };
    return {place(person * 31 + turn * 17), 0, place(person * 57 + turn * 29)};
}

/// Walks its body where its agent leads.
struct Passerby : Component {
    int            number = 0, turn = 0;
    Ref<NavAgent>  agent;
    Ref<Body>      body;

    void onPhysicsStep() override {
        // The agent does not move the object, as UpdatesPosition is off, so it has to be told
        // where physics has taken the body.
        agent->setNextPosition(object()->position());
        // A way that is still being worked out counts as one; otherwise each step would ask for
        // another goal.
        if (!agent->hasPath() && !agent->pathPending()) agent->setDestination(goalOf(number, ++turn));
        Vec3 way = agent->desiredVelocity();
        // The vertical speed stays the body's own, so that gravity goes on working.
        body->setVelocity({way.x, body->velocity().y, way.z});
    }
};

struct Walkers : Comparison {
    // The same without anything of ours: Bullet's bodies, and Detour's answers
    struct Walker {
        std::unique_ptr<btRigidBody> body;
        navigation::Foothold         foot;
        // What is left of the way, the next corner first.
        std::vector<Vec3>            corners;
        int                          turn = 0;
    };
    btDefaultCollisionConfiguration     configuration;
    btCollisionDispatcher               dispatcher{&configuration};
    btDbvtBroadphase                    broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld             world{&dispatcher, &broadphase, &solver, &configuration};
    btBoxShape                          ground{{Side / 2, 1, Side / 2}}, box{{.5f, .5f, .5f}};
    // With its two caps the capsule is 1.7 metres tall, like the collider in our world, and its
    // middle lies .85 above the feet.
    btCapsuleShape                      capsule{.25f, 1.2f};
    std::vector<std::unique_ptr<btRigidBody>> fixed;
    std::vector<Walker>                 walkers{People};

    Walkers() {
        World::clear();
        auto block = [](Vec3 at, Vec3 size, bool trigger) {
            auto made = makeObject("Block");
            made->setPosition(at);
            made->add<BoxCollider>()->setSize(size);
            made->get<BoxCollider>()->setTrigger(trigger);
        };
        block({0, -1, 0}, {Side, 2, Side}, false);
        for (int i = 0; i < Boxes; i++) block(boxAt(i), {1, 1, 1}, false);
        // After the ground and the boxes, which people must walk round, and before the zones and
        // the people, which should leave no mark on the mesh.
        Navigation::build();
        // Eight by five zones, 18 and 28 metres apart but 20 and 30 long, so neighbours overlap by
        // two metres and a person can be in several at once.
        for (int i = 0; i < Zones; i++) block({static_cast<float>(i % 8) * 18 - 63, 2, static_cast<float>(i / 8) * 28 - 56}, {20, 4, 30}, true);
        for (int i = 0; i < People; i++) {
            auto person = makeObject("Person");
            person->setPosition(goalOf(i, 0));
            auto form = person->add<CapsuleCollider>();
            form->setRadius(.25f);
            form->setHeight(1.7f);
            form->setCenter({0, .85f, 0});
            auto body = person->add<Body>();
            body->setFreeze(Body::Rotation);
            auto agent = person->add<NavAgent>();
            agent->Speed = Speed;
            agent->UpdatesPosition = agent->UpdatesRotation = false;
            auto passerby = person->add<Passerby>();
            passerby->number = i;
            passerby->agent = agent;
            passerby->body = body;
        }

        world.setForceUpdateAllAabbs(false);
        auto add = [&](btCollisionShape& shape, Vec3 at) {
            fixed.push_back(std::make_unique<btRigidBody>(0, nullptr, &shape));
            fixed.back()->setWorldTransform(btTransform(btQuaternion::getIdentity(), physics::bullet(at)));
            world.addRigidBody(fixed.back().get());
        };
        add(ground, {0, -1, 0});
        for (int i = 0; i < Boxes; i++) add(box, boxAt(i));
        for (int i = 0; i < People; i++) {
            Walker& walker = walkers[static_cast<size_t>(i)];
            walker.body = std::make_unique<btRigidBody>(1, nullptr, &capsule, btVector3(1, 1, 1));
            walker.body->setAngularFactor(0);
            walker.body->setWorldTransform(btTransform(btQuaternion::getIdentity(), physics::bullet(goalOf(i, 0) + Up * .85f)));
            walker.foot = navigation::footholdNear(goalOf(i, 0), {1, 1, 1});
            world.addRigidBody(walker.body.get());
        }
        for (int i = 0; i < 100; i++) {
            ours();
            bare();
        }
    }
    ~Walkers() override { World::clear(); }

    void ours() override { World::frame(Time::physicsStep()); }

    void bare() override {
        for (size_t i = 0; i < walkers.size(); i++) {
            Walker& one = walkers[i];
            Vec3    at = physics::ours(one.body->getWorldTransform().getOrigin()) - Up * .85f;
            dtPolyRef passed[16];
            int       count = 0;
            // Draws the foothold along the mesh to where physics has put the body. The last
            // polygon passed is the one it now stands on.
            navigation::query().moveAlongSurface(one.foot.polygon, &one.foot.at.x, &at.x, &navigation::filter(), &one.foot.at.x, passed, &count, 16);
            if (count) one.foot.polygon = passed[count - 1];
            // Detour does not put the moved point on the surface, so its height is asked for
            // separately.
            navigation::query().getPolyHeight(one.foot.polygon, &at.x, &one.foot.at.y);
            while (!one.corners.empty() && length(flat(one.corners[0] - at)) < .15f) one.corners.erase(one.corners.begin());
            // At the end of the way, or at the very start. Inside this block the local length
            // hides the function of that name.
            if (one.corners.empty()) {
                auto goal = navigation::footholdNear(goalOf(static_cast<int>(i), ++one.turn), {1, 1, 1});
                std::array<dtPolyRef, navigation::MostPolygons> way;
                int length = 0;
                navigation::query().findPath(one.foot.polygon, goal.polygon, &one.foot.at.x, &goal.at.x, &navigation::filter(), way.data(), &length, navigation::MostPolygons);
                navigation::cornersOf(way.data(), length, one.foot, goal, one.corners);
                // The body keeps its velocity for this step and turns to the new way in the next.
                // If the list is still empty then, the next goal is tried.
                continue;
            }
            Vec3 way = normalised(flat(one.corners[0] - at)) * Speed;
            // A sleeping body would not follow its new velocity.
            one.body->activate();
            one.body->setLinearVelocity({way.x, one.body->getLinearVelocity().y(), way.z});
        }
        world.stepSimulation(Time::physicsStep(), 0);
    }
};

static const Ratio<Walkers> crowd("a physics step with 150 walking people", 1.5);
