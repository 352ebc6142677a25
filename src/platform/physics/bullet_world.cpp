#include "platform/physics/parts.hpp"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

// Bullet's world and the physics step.

namespace physics {

// ---- Who may meet whom ----

static uint32_t ignoredBy[32];                 // a bit for each layer that a layer ignores

static bool mayMeet(const Form& a, const Form& b) {
    return !(ignoredBy[a.layer] & 1u << b.layer) && !a.ignores(b);
}

static bool mayMeet(const Thing& a, const Thing& b) {
    if (a.leaving || b.leaving || a.mass == b.mass) return false;   // fixed things have no mass, and do not meet each other
    if (a.mass && b.mass && a.mass->inHeap && b.mass->inHeap) return false;
    for (const Thing* one : {&a, &b})
        if (one->mass && !one->mass->body.detectsCollisions()) return false;
    for (const Form* one : a.forms)
        for (const Form* other : b.forms)
            if (mayMeet(*one, *other)) return true;
    return false;
}

struct Filter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        return mayMeet(Thing::of(a), Thing::of(b));
    }
};

/// Of two bodies with several colliders each, Bullet first asks for one's parts and the other as a whole.
static bool childrenMayMeet(const btCollisionShape* a, const btCollisionShape* b) {
    return a->isCompound() || b->isCompound() || mayMeet(Form::of(a), Form::of(b));
}

// ---- Bullet, with a few ways of its own ----

/// Bullet looks through all pairs for each thing that leaves. Here hundreds leave at once, and one look is enough.
struct Pairs final : btHashedOverlappingPairCache {
    bool cleared = false;
    void cleanProxyFromPairs(btBroadphaseProxy* proxy, btDispatcher* dispatcher) override {
        if (!cleared) btHashedOverlappingPairCache::cleanProxyFromPairs(proxy, dispatcher);
    }
    void removeOverlappingPairsContainingProxy(btBroadphaseProxy* proxy, btDispatcher* dispatcher) override {
        if (!cleared) btHashedOverlappingPairCache::removeOverlappingPairsContainingProxy(proxy, dispatcher);
    }
};

/// Bullet's upkeep sorts its tree by memory addresses: with it no day would be like the other.
struct Broadphase final : btDbvtBroadphase {
    using btDbvtBroadphase::btDbvtBroadphase;
    void calculateOverlappingPairs(btDispatcher*) override {}
};

struct Dispatcher final : btCollisionDispatcher {
    using btCollisionDispatcher::btCollisionDispatcher;
    void dispatchAllCollisionPairs(btOverlappingPairCache* pairs, const btDispatcherInfo& info, btDispatcher*) override;
};

struct Dynamics final : btDiscreteDynamicsWorld {
    using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;
    void updateAabbs() override {}             // whoever moves tells it at once, for the queries
};

/// About a hundred pairs touch in a full town. Bullet would keep room for four thousand; when its room is full it asks for more.
static btDefaultCollisionConstructionInfo roomForContacts() {
    btDefaultCollisionConstructionInfo info;
    info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 512;
    return info;
}

struct Bullet {
    btDefaultCollisionConfiguration     configuration{roomForContacts()};
    Filter                              filter;
    Pairs                               pairs;
    Broadphase                          broadphase{&pairs};
    Dispatcher                          dispatcher{&configuration};
    btSequentialImpulseConstraintSolver solver;
    Dynamics                            dynamics{&dispatcher, &broadphase, &solver, &configuration};
    std::vector<Thing*>                 stirred;         // fixed things and triggers that moved since the last step
    std::vector<Thing*>                 anew;            // their pairs are to be made again
    int                                 entered = 0;     // since the tree of all things was last put in order

    Bullet();
};

static float rub(const btCollisionObject* a, const btCollisionObject* b) { return std::sqrt(a->getFriction() * b->getFriction()); }
static float bounce(const btCollisionObject* a, const btCollisionObject* b) { return std::max(a->getRestitution(), b->getRestitution()); }

static PhysicsMaterial materialOf(const btCollisionObjectWrapper* side, int child) {
    const Thing& thing = Thing::of(side->getCollisionObject());
    return thing.forms[thing.forms.size() > 1 ? static_cast<size_t>(child) : 0]->collider.material();
}

// For bodies whose colliders are of several materials.
static bool mixMaterials(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int childA, const btCollisionObjectWrapper* b, int, int childB) {
    PhysicsMaterial one = materialOf(a, childA), other = materialOf(b, childB);
    point.m_combinedFriction = std::sqrt(one.friction * other.friction);
    point.m_combinedRestitution = std::max(one.bounce, other.bounce);
    return true;
}

Bullet::Bullet() {
    pairs.setOverlapFilterCallback(&filter);
    gCompoundChildShapePairCallback = childrenMayMeet;
    gCompoundCompoundChildShapePairCallback = childrenMayMeet;
    gCalculateCombinedFrictionCallback = rub;
    gCalculateCombinedRestitutionCallback = bounce;
    gContactAddedCallback = mixMaterials;
    dynamics.setGravity({0, -9.81f, 0});
}

static Bullet& engine() {
    static Bullet& one = *new Bullet;          // outlives every collider
    return one;
}

btDiscreteDynamicsWorld& world() { return engine().dynamics; }

// ---- Coming and going ----

static void stir(Thing& thing) {
    if (thing.object->isActive()) return;
    thing.object->forceActivationState(ACTIVE_TAG);
    engine().stirred.push_back(&thing);
}

static btBroadphaseProxy* makeProxy(Thing& thing) {
    btVector3 low, high;
    thing.object->getCollisionShape()->getAabb(thing.object->getWorldTransform(), low, high);
    return engine().broadphase.createProxy(low, high, 0, thing.object.get(), -1, -1, &engine().dispatcher);
}

// Fixed things stand in the broadphase alone: Bullet's steps walk over all that its world holds, and a town is large.
void enter(Thing& thing) {
    engine().entered++;
    if (thing.mass == &thing) engine().dynamics.addRigidBody(static_cast<btRigidBody*>(thing.object.get()), -1, -1);
    else {
        thing.object->setBroadphaseHandle(makeProxy(thing));
        thing.object->forceActivationState(ISLAND_SLEEPING);
        stir(thing);
    }
}

// Thousands that come one by one make a crooked tree, in which a ray takes five times as long.
void tidy() {
    Bullet& b = engine();
    btDbvt& tree = b.broadphase.m_sets[0];
    if (b.entered < 500 || b.entered * 4 < tree.m_leaves) return;
    tree.optimizeTopDown(8);
    b.entered = 0;
}

void updateBounds(Thing& thing) {
    btVector3 low, high, margin(gContactBreakingThreshold, gContactBreakingThreshold, gContactBreakingThreshold);
    thing.object->getCollisionShape()->getAabb(thing.object->getWorldTransform(), low, high);
    btBroadphaseProxy& known = *thing.object->getBroadphaseHandle();
    // Only after a few steps is it looked for anew in the tree: the faster it is, the farther it may go until then.
    constexpr float least = .15f, most = 1, steps = 6;                   // metres
    gDbvtMargin = std::clamp((low - margin - known.m_aabbMin).length() * steps, least, most);
    engine().broadphase.setAabb(&known, low - margin, high + margin, &engine().dispatcher);
    if (thing.mass != &thing) stir(thing);
}

// Who loses a neighbour may have stood on it.
static void wakeBody(Thing& thing) {
    if (thing.mass == &thing) thing.object->activate();
}

static void dropPairs() {
    struct Drop final : btOverlapCallback {
        bool processOverlap(btBroadphasePair& pair) override {
            Thing &a = Thing::of(pair.m_pProxy0), &b = Thing::of(pair.m_pProxy1);
            if (!a.leaving && !b.leaving) return false;
            wakeBody(a);
            wakeBody(b);
            return true;
        }
    } drop;
    engine().pairs.processAllOverlappingPairs(&drop, &engine().dispatcher);
}

void leave(const std::vector<Thing*>& things) {
    Bullet& b = engine();
    dropPairs();
    b.pairs.cleared = true;
    for (Thing* thing : things) {
        if (!thing->object->getBroadphaseHandle()) continue;
        if (thing->mass == thing) b.dynamics.removeRigidBody(static_cast<btRigidBody*>(thing->object.get()));
        else b.broadphase.destroyProxy(thing->object->getBroadphaseHandle(), &b.dispatcher);
    }
    b.pairs.cleared = false;
    auto left = [](Thing* thing) { return thing->leaving; };
    std::erase_if(b.stirred, left);
    std::erase_if(b.anew, left);
    b.broadphase.resetPool(&b.dispatcher);     // an empty world starts anew, so that the next one is like the first
}

void pairAnew(Thing* thing) {
    if (thing) engine().anew.push_back(thing);
}

static void makePairsAnew() {
    Bullet& b = engine();
    if (b.anew.empty()) return;
    std::erase_if(b.anew, [](Thing* thing) { return !thing->object->getBroadphaseHandle() || std::exchange(thing->leaving, true); });
    dropPairs();
    b.pairs.cleared = true;
    for (Thing* thing : b.anew) b.broadphase.destroyProxy(thing->object->getBroadphaseHandle(), &b.dispatcher);
    b.pairs.cleared = false;
    for (Thing* thing : b.anew) {
        thing->leaving = false;
        thing->object->setBroadphaseHandle(makeProxy(*thing));
        if (thing->mass != thing) stir(*thing);
    }
    b.anew.clear();
}

// ---- The step ----

// Triggers only answer whether they hold something: contact points would cost a hundred times as much.
static void meetTrigger(Thing& a, Thing& b) {
    for (Form* one : a.forms)
        for (Form* other : b.forms)
            if (mayMeet(*one, *other) && minds(*one, *other, TriggerHook | TriggerStayHook) && overlap(*one, *other)) note(*one, *other);
}

void Dispatcher::dispatchAllCollisionPairs(btOverlappingPairCache* pairs, const btDispatcherInfo& info, btDispatcher*) {
    struct Meet final : btOverlapCallback {
        Dispatcher&             dispatcher;
        btOverlappingPairCache& pairs;
        const btDispatcherInfo& info;
        Meet(Dispatcher& dispatcher, btOverlappingPairCache& pairs, const btDispatcherInfo& info) : dispatcher(dispatcher), pairs(pairs), info(info) {}

        bool processOverlap(btBroadphasePair& pair) override {
            btBroadphaseProxy &a = *pair.m_pProxy0, &b = *pair.m_pProxy1;
            Thing &one = Thing::of(&a), &other = Thing::of(&b);
            if (!pair.m_algorithm && one.asleep() && other.asleep()) return false;         // most of a town; whoever moves is awake
            bool   trigger = one.trigger || other.trigger;
            bool   near = TestAabbAgainstAabb2(a.m_aabbMin, a.m_aabbMax, b.m_aabbMin, b.m_aabbMax);
            if (pair.m_algorithm && (trigger || !near)) {
                pairs.cleanOverlappingPair(pair, &dispatcher);
                wakeBody(one);
                wakeBody(other);
            }
            // The broadphase finds two things again only after it has seen them part.
            if (!near) return !Intersect(static_cast<btDbvtProxy&>(a).leaf->volume, static_cast<btDbvtProxy&>(b).leaf->volume);
            if (one.asleep() && other.asleep()) return false;
            if (trigger) meetTrigger(one, other);
            else {
                if (!one.mass && !one.asleep()) wakeBody(other);
                if (!other.mass && !other.asleep()) wakeBody(one);
                btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
            }
            return false;
        }
    } meet(*this, *pairs, info);
    pairs->processAllOverlappingPairs(&meet, this);
    noteContacts();
}

static void step(float seconds) {
    settle();
    refreshJoints();
    makePairsAnew();
    Bullet& b = engine();
    auto& objects = b.dynamics.getCollisionObjectArray();
    for (int i = 0; i < objects.size(); i++) Thing::of(objects[i]).mass->goOn();
    b.dynamics.stepSimulation(seconds, 0);
    for (Thing* thing : b.stirred) thing->object->forceActivationState(ISLAND_SLEEPING);
    b.stirred.clear();
    for (int i = 0; i < objects.size(); i++) Thing::of(objects[i]).mass->writeBack(World::physicsSteps());
    tellNotes();
}

static const bool joined = (World::join(World::Stage::Physics, step), true);

}

// ---- The rules of the whole world ----

void Physics::ignoreLayers(int a, int b, bool on) {
    using namespace physics;
    if (layersIgnored(a, b) == on) return;
    ignoredBy[a] ^= 1u << b;
    if (a != b) ignoredBy[b] ^= 1u << a;
    struct All final : btBroadphaseAabbCallback {
        int layer = 0;
        bool process(const btBroadphaseProxy* proxy) override {
            Thing& thing = Thing::of(proxy);
            if (std::any_of(thing.forms.begin(), thing.forms.end(), [&](Form* one) { return one->layer == layer; })) pairAnew(&thing);
            return true;
        }
    } all;
    all.layer = a;
    settle();
    btVector3 low, high;
    engine().broadphase.getBroadphaseAabb(low, high);
    engine().broadphase.aabbTest(low, high, all);
}

bool Physics::layersIgnored(int a, int b) {
    if (a < 0 || a > 31 || b < 0 || b > 31) throw std::out_of_range("layers go from 0 to 31");
    return physics::ignoredBy[a] & 1u << b;
}

Vec3 Physics::gravity() { return physics::ours(physics::world().getGravity()); }

void Physics::setGravity(Vec3 gravity) {
    physics::world().setGravity(physics::bullet(gravity));
    auto& objects = physics::world().getCollisionObjectArray();
    for (int i = 0; i < objects.size(); i++) physics::Thing::of(objects[i]).mass->applyKind();
}
