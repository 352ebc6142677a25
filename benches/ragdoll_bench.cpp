/*
 * Weighs limp people in our world against a copy of their bodies and joints in bare Bullet. The
 * constructor makes everybody fall first, and only then does takeOver() copy what our physics
 * world holds. After that the two worlds go their own ways, and ours() and bare() throw everything
 * movable upwards once every Flight steps. The copies borrow their collision shapes from our
 * world, which must therefore stay until the last bare step.
 */
#include "benches/ratio.hpp"
#include "music/sound_manager.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "platform/physics/parts.hpp"
#include "platform/resources.hpp"

// Twenty people who are thrown into the air, limp, again and again.

constexpr int   People = 20, Flight = 90;      // steps between two throws
// Under Bullet's default gravity of 10 this lifts a body 1.25 metres in half a second.
constexpr float Throw = 5;                     // metres a second

struct Tumble : Comparison {
    // The same bodies and joints without anything of ours, taken over from our world
    btDefaultCollisionConfiguration     configuration;
    btCollisionDispatcher               dispatcher{&configuration};
    btDbvtBroadphase                    broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld             world{&dispatcher, &broadphase, &solver, &configuration};
    std::vector<std::unique_ptr<btRigidBody>>                    bodies;
    std::vector<std::unique_ptr<btGeneric6DofSpring2Constraint>> joints;
    std::vector<Ref<Body>> limbs;
    // Counted apart, because ours() and bare() may each be called many times in a row and each has
    // to throw in its own rhythm.
    int ourStep = 0, bareStep = 0;

    Tumble() {
        World::clear();
        auto ground = makeObject("Ground");
        ground->setPosition({0, -1, 0});
        ground->add<BoxCollider>()->setSize({60, 2, 60});
        makeObject("SoundManager")->add<SoundManager>();               // who falls is heard
        auto templates = makeObject("RagdollManager")->add<RagdollManager>();
        templates->RagdollGirl = templates->RagdollBoy = Resources::object("Ragdoll/Person");
        for (int i = 0; i < People; i++) {
            auto person = copy(Resources::object("Cast/" + std::to_string(i + 1)), {static_cast<float>(i % 5) * 1.5f, 0.1f, static_cast<float>(i / 5) * 1.5f}, {});
            World::frame(Time::physicsStep());
            person->get<RagdollGenerater>()->RagdollON(0, false);
            for (auto& one : person->allInChildren<Body>())
                if (one->freeze() != Body::All) limbs.push_back(one);
        }
        World::frame(Time::physicsStep());
        takeOver();
        for (int i = 0; i < Flight; i++) {
            ours();
            bare();
        }
    }
    // Joints refer to bodies, and bodies to shapes of our world, so they go in this order and our
    // world last.
    ~Tumble() override {
        for (auto& one : joints) world.removeConstraint(one.get());
        for (auto& one : bodies) world.removeRigidBody(one.get());
        World::clear();
    }

    void takeOver() {
        // Leads from a body of ours to its copy, so that the joints can be tied between copies.
        std::map<const btRigidBody*, btRigidBody*> twin;
        auto& from = physics::world();
        world.setForceUpdateAllAabbs(false);
        for (int i = 0; i < from.getNumCollisionObjects(); i++) {
            auto* one = btRigidBody::upcast(from.getCollisionObjectArray()[i]);
            // What is no rigid body, has no shape or is moved by hand gets no copy, and further
            // down its joints get none either.
            if (!one || !one->getCollisionShape() || one->isKinematicObject()) continue;
            // Bullet keeps the inverse: .25 means 4 kilograms. A static body has 0 and must stay
            // at mass 0, without a division.
            float mass = one->getInvMass() > 0 ? 1 / one->getInvMass() : 0;
            btVector3 inertia(0, 0, 0);
            if (mass > 0) one->getCollisionShape()->calculateLocalInertia(mass, inertia);
            auto& made = bodies.emplace_back(std::make_unique<btRigidBody>(mass, nullptr, one->getCollisionShape(), inertia));
            // Only the pose is taken over, not the velocity: the copies start at rest.
            made->setWorldTransform(one->getWorldTransform());
            made->setDamping(one->getLinearDamping(), one->getAngularDamping());
            made->setCcdMotionThreshold(one->getCcdMotionThreshold());
            made->setCcdSweptSphereRadius(one->getCcdSweptSphereRadius());
            world.addRigidBody(made.get());
            twin[one] = made.get();
        }
        for (int i = 0; i < from.getNumConstraints(); i++) {
            // The cast checks nothing, so each joint in our physics world has to be of this type.
            auto* one = static_cast<btGeneric6DofSpring2Constraint*>(from.getConstraint(i));
            auto  a = twin.find(&one->getRigidBodyA()), b = twin.find(&one->getRigidBodyB());
            if (a == twin.end() || b == twin.end()) continue;
            auto& made = joints.emplace_back(std::make_unique<btGeneric6DofSpring2Constraint>(*a->second, *b->second, one->getFrameOffsetA(), one->getFrameOffsetB()));
            btVector3 low, high;
            one->getAngularLowerLimit(low);
            one->getAngularUpperLimit(high);
            made->setAngularLowerLimit(low);
            made->setAngularUpperLimit(high);
            // Equal limits lock an axis: limbs may turn against each other but not come apart.
            made->setLinearLowerLimit({0, 0, 0});
            made->setLinearUpperLimit({0, 0, 0});
            // The solver then spends as many rounds on the copy as on our joint.
            made->setOverrideNumSolverIterations(one->getOverrideNumSolverIterations());
            // With true, two bodies on one joint do not collide, so limbs that overlap there do
            // not push each other away.
            world.addConstraint(made.get(), true);
        }
    }

    void ours() override {
        // Throws at steps 0, 90, 180 and so on. The new velocity replaces whatever the last fall
        // left.
        if (ourStep++ % Flight == 0)
            for (auto& one : limbs) one->setVelocity({0, Throw, 0});
        World::frame(Time::physicsStep());
    }

    void bare() override {
        if (bareStep++ % Flight == 0)
            for (auto& one : bodies) {
                // The ground was copied too, and has to stay where it is.
                if (one->getInvMass() == 0) continue;
                one->activate(true);
                one->setLinearVelocity({0, Throw, 0});
            }
        world.stepSimulation(Time::physicsStep(), 0);
    }
};

static const Ratio<Tumble> tumble("a step of 20 people who fall limp", 1.5);
