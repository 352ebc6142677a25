/*
 * Weighs a frame of our world with 21 driven cars against a step of a Bullet world that gets by
 * with boxes and wheel rays. The Ratio at the end registers the comparison before main() runs; the
 * constructor builds both worlds and drives them until the cars roll. From then on ours() sets
 * pedals and steering and runs a frame, while bare() works out its own wheel forces and steps
 * Bullet. Both depend on Bullet's global callback for compound shapes, which bare() has to put
 * back.
 */
#include "benches/ratio.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/physics/parts.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>

// A physics step with a driven car and twenty in traffic, all on the move, beside the same bodies and wheel rays in Bullet alone.

constexpr int   Cars = 21;
constexpr float Apart = 30;

// Seven to a row, in three rows: car 0 stands at (-90, 0, -30), car 20 at (90, 0, 30). The ground
// reaches 150 metres each way, so 60 are left to its nearest edge.
static Vec3 placeOf(int car) { return {static_cast<float>(car % 7 - 3) * Apart, 0, static_cast<float>(car / 7 - 1) * Apart}; }

struct Traffic : Comparison {
    std::vector<Ref<VehicleController>> cars;

    btDefaultCollisionConfiguration     configuration;
    btCollisionDispatcher               dispatcher{&configuration};
    btDbvtBroadphase                    broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld             world{&dispatcher, &broadphase, &solver, &configuration};
    btBoxShape                          floor{{150, 1, 150}}, hull{{.8f, .35f, 2}}, cabin{{.7f, .3f, 1.1f}};
    btCompoundShape                     form;
    std::vector<std::unique_ptr<btRigidBody>> bodies;

    Traffic() {
        World::clear();
        auto ground = makeObject("Ground");
        ground->setPosition({0, -1, 0});
        ground->add<BoxCollider>()->setSize({300, 2, 300});
        for (int i = 0; i < Cars; i++) {
            auto car = copy(Resources::object("Car/CompactCar (White"), placeOf(i), Quat{})->get<VehicleController>();
            car->object()->get<Body>()->setKinematic(false);
            car->setEnabled(true);
            cars.push_back(car);
        }

        // In Bullet a body's origin is its centre of mass. Both boxes are lifted above it, so the
        // weight lies below the hull and steadies the car.
        form.addChildShape(btTransform(btQuaternion::getIdentity(), {0, .6f, 0}), &hull);
        form.addChildShape(btTransform(btQuaternion::getIdentity(), {0, 1.2f, 0}), &cabin);
        // Mass 0 makes a body static. The floor becomes bodies[0], so car i is bodies[i + 1].
        bodies.push_back(std::make_unique<btRigidBody>(0, nullptr, &floor));
        bodies.back()->setWorldTransform(btTransform(btQuaternion::getIdentity(), {0, -1, 0}));
        world.addRigidBody(bodies.back().get());
        for (int i = 0; i < Cars; i++) {
            btVector3 inertia;
            form.calculateLocalInertia(950, inertia);
            bodies.push_back(std::make_unique<btRigidBody>(950, nullptr, &form, inertia));
            bodies.back()->setWorldTransform(btTransform(btQuaternion::getIdentity(), physics::bullet(placeOf(i))));
            bodies.back()->setActivationState(DISABLE_DEACTIVATION);
            world.addRigidBody(bodies.back().get());
        }
        for (int i = 0; i < 200; i++) {
            ours();
            bare();
        }
        for (int i = 0; i < Cars; i++)
            if (cars[static_cast<size_t>(i)]->speed < 3 || bodies[static_cast<size_t>(i + 1)]->getLinearVelocity().length() < 3) throw std::logic_error("a car stands still");
    }
    ~Traffic() override { World::clear(); }

    /// All round and round, so that nobody leaves and nobody sleeps.
    void ours() override {
        for (auto& car : cars) {
            car->throttleInput = car->speed < 7 ? .6f : 0;
            car->steerInput = .5f;
        }
        World::frame(Time::physicsStep());
    }

    void bare() override {
        constexpr float reach = .45f, spring = 30'000, damper = 3000;
        for (size_t i = 1; i < bodies.size(); i++) {
            btRigidBody& car = *bodies[i];
            // Takes the place of steering: .7 radians a second at 7 metres a second make a circle
            // of 10 metres radius. Roll and pitch are left to the springs.
            car.setAngularVelocity({car.getAngularVelocity().x(), .7f, car.getAngularVelocity().z()});
            btVector3    ahead = car.getWorldTransform().getBasis().getColumn(2), aside = car.getWorldTransform().getBasis().getColumn(0);
            for (float x : {-.65f, .65f})
                for (float z : {-1.2f, 1.2f}) {
                    btVector3 from = car.getWorldTransform() * btVector3(x, .2f, z), at = from - car.getWorldTransform().getOrigin();
                    // The ray starts at .2, under the hull's underside at .25, so a level car does
                    // not hit itself.
                    btCollisionWorld::ClosestRayResultCallback ground(from, from - btVector3(0, reach, 0));
                    world.rayTest(ground.m_rayFromWorld, ground.m_rayToWorld, ground);
                    if (!ground.hasHit()) continue;
                    btVector3 way = car.getVelocityInLocalPoint(at);
                    // Under Bullet's default gravity of 10 each of the four wheels bears 2375
                    // newtons, for which the spring gives way by about .08 metres.
                    car.applyForce({0, spring * (1 - ground.m_closestHitFraction) * reach - damper * way.y(), 0}, at);
                    car.applyForce(aside * (-900 * aside.dot(way)) + ahead * (ahead.dot(way) < 7 ? 500 : 0), at);
                }
        }
        auto ours = std::exchange(gCompoundChildShapePairCallback, nullptr);           // it knows only our own colliders
        // With 0 substeps Bullet makes one step of just this length, and clears the applied forces
        // after it.
        world.stepSimulation(Time::physicsStep(), 0);
        gCompoundChildShapePairCallback = ours;
    }
};

static const Ratio<Traffic> traffic("a physics step with 21 driven cars", 2);
