/*
 * Weighs the character motors of our world against capsules in bare Bullet that feel for the
 * ground with one sweep and one ray each. The constructor lays the same tiles and sets the same
 * starting points in both worlds, then lets both run so that everybody has landed. In ours() a
 * Wanderer steers each motor during the frame; in bare() the loop finds a velocity for each
 * capsule before Bullet steps. Both take their directions from yawOf(), each with its own count of
 * steps.
 */
#include "benches/ratio.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics/parts.hpp"
#include "platform/world.hpp"

// 150 motors that walk about on uneven ground, against the same capsules with the same sweeps and rays in bare Bullet.

constexpr int   Walkers = 150, Side = 60;      // tiles of two metres on each side
constexpr float Tile = 2, Pace = 3.5f, Radius = 0.24f, Height = 1.56f;

// Four heights, from 0 to .36. A neighbouring tile lies .12 higher or lower, or .36 where the
// remainder wraps round.
static float heightAt(int x, int z) { return 0.12f * static_cast<float>((x * 7 + z * 13) % 4); }
// The centre lies half a metre under the surface, since a tile is a metre thick. Tile 1 has x = 1
// and z = 0, so its height is .36 and its centre (-58, -.14, -60).
static Vec3  tileAt(int i) {
    int x = i % Side, z = i / Side;
    return {(static_cast<float>(x) - Side / 2) * Tile, heightAt(x, z) - 0.5f, (static_cast<float>(z) - Side / 2) * Tile};
}
// Fifteen to a row, with x from -42 to 42 and z from -40 to 32. The feet start at .5, above the
// highest tile at .36.
static Vec3 startOf(int i) { return {static_cast<float>(i % 15) * 6 - 42, 0.5f, static_cast<float>(i / 15) * 8 - 40}; }
/// Everybody walks in a circle of their own.
static float yawOf(int i, int step) { return static_cast<float>(i * 24 + step) * 0.8f; }

struct Wanderer : Component {
    int number = 0, steps = 0;
    Ref<RigidbodyCharacterController> motor;
    // Each step turns the way by .8 degrees, so a circle closes after 450 steps.
    void onPhysicsStep() override { motor->Move(0, 1, Quat::angles(0, yawOf(number, steps++), 0)); }
};

struct Motors : Comparison {
    btDefaultCollisionConfiguration     configuration;
    btCollisionDispatcher               dispatcher{&configuration};
    btDbvtBroadphase                    broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld             world{&dispatcher, &broadphase, &solver, &configuration};
    btBoxShape                          tile{{Tile / 2, 0.5f, Tile / 2}};
    // Bullet counts only the cylinder between the two caps: 1.56 less .48 is 1.08.
    btCapsuleShape                      capsule{Radius, Height - 2 * Radius};
    // A little thinner than the capsule, so a wall that touches the capsule's side stays clear of
    // the sweep.
    btSphereShape                       foot{Radius * 0.95f};
    std::vector<std::unique_ptr<btRigidBody>> fixed, people;
    int                                 steps = 0;

    Motors() {
        World::clear();
        for (int i = 0; i < Side * Side; i++) {
            auto made = makeObject("Tile");
            made->setPosition(tileAt(i));
            made->add<BoxCollider>()->setSize({Tile, 1, Tile});
        }
        for (int i = 0; i < Walkers; i++) {
            auto person = makeObject("Person");
            person->setActive(false);
            person->setPosition(startOf(i));
            person->setLayer("Player");
            auto form = person->add<CapsuleCollider>();
            form->setRadius(Radius);
            form->setHeight(Height);
            form->setCenter({0, Height / 2, 0});
            person->add<Body>()->setFreeze(Body::Rotation);
            person->add<Jump>()->m_StartType = AbilityStartType::Manual;
            person->add<Fall>()->m_StopType = AbilityStopType::Automatic;
            auto motor = person->add<RigidbodyCharacterController>();
            motor->m_MovementType = MovementType::Adventure;
            auto wanderer = person->add<Wanderer>();
            wanderer->number = i;
            wanderer->motor = motor;
            person->setActive(true);
        }

        // Otherwise Bullet would work out the bounds of all 3600 resting tiles anew in each step.
        world.setForceUpdateAllAabbs(false);
        for (int i = 0; i < Side * Side; i++) {
            fixed.push_back(std::make_unique<btRigidBody>(0, nullptr, &tile));
            fixed.back()->setWorldTransform(btTransform(btQuaternion::getIdentity(), physics::bullet(tileAt(i))));
            // Tiles are in group 1 and people in group 2. The sweeps and rays in bare() ask for
            // group 1, so nobody finds himself or another walker.
            world.addRigidBody(fixed.back().get(), 1, -1);
        }
        for (int i = 0; i < Walkers; i++) {
            people.push_back(std::make_unique<btRigidBody>(1, nullptr, &capsule, btVector3(1, 1, 1)));
            people.back()->setAngularFactor(0);
            // Bullet holds a capsule by its middle, while startOf() gives the feet.
            people.back()->setWorldTransform(btTransform(btQuaternion::getIdentity(), physics::bullet(startOf(i) + Up * (Height / 2))));
            world.addRigidBody(people.back().get(), 2, -1);
        }
        for (int i = 0; i < 100; i++) {
            ours();
            bare();
        }
    }
    ~Motors() override { World::clear(); }

    void ours() override { World::frame(Time::physicsStep()); }

    void bare() override {
        steps++;
        for (size_t i = 0; i < people.size(); i++) {
            btRigidBody& one = *people[i];
            btVector3    feet = one.getWorldTransform().getOrigin() - btVector3(0, Height / 2, 0);
            Vec3         way = Quat::angles(0, yawOf(static_cast<int>(i), steps), 0) * Forward;
            btVector3    above = feet + btVector3(0, 2 * Radius, 0), ahead = feet + btVector3(0, 0.07f, 0);
            btTransform  from(btQuaternion::getIdentity(), above), to(btQuaternion::getIdentity(), feet);
            btCollisionWorld::ClosestConvexResultCallback ground(above, feet);
            ground.m_collisionFilterMask = 1;
            world.convexSweepTest(&foot, from, to, ground);
            // Ends .17 metres beyond the capsule's side. At .07 above the feet, the ray meets the
            // edge of a tile that lies .12 higher.
            btVector3 end = ahead + physics::bullet(way) * (Radius + 0.17f);
            btCollisionWorld::ClosestRayResultCallback step(ahead, end);
            step.m_collisionFilterMask = 1;
            world.rayTest(ahead, end, step);
            // A step ahead lifts at Pace. Otherwise the sweep sets the height: a fraction of .5
            // means the foot's centre fits one Radius above the feet, and .6 asks for .048 metres
            // down within this step. With no ground found the fall goes on. The clamp below holds
            // each case to 4 metres a second.
            float climb = step.hasHit() ? Pace : ground.hasHit() ? -(ground.m_closestHitFraction - 0.5f) * 2 * Radius / Time::physicsStep() : one.getLinearVelocity().y();
            // A new velocity does not wake a sleeping body.
            one.activate();
            one.setLinearVelocity({way.x * Pace, std::clamp(climb, -4.f, 4.f), way.z * Pace});
        }
        world.stepSimulation(Time::physicsStep(), 0);
    }
};

static const Ratio<Motors> motors("150 motors on uneven ground", 2);
