#include "platform/physics/scenery.hpp"

#include "platform/physics/parts.hpp"

using namespace physics;

static std::vector<Form*> fixedInside(const btVector3& low, const btVector3& high, uint32_t layers) {
    struct Callback final : btBroadphaseAabbCallback {
        uint32_t           layers;
        std::vector<Form*> found;
        bool process(const btBroadphaseProxy* proxy) override {
            Thing& thing = Thing::of(proxy);
            if (!thing.mass && !thing.trigger && layers & 1u << thing.forms[0]->layer) found.push_back(thing.forms[0]);
            return true;
        }
    } callback;
    callback.layers = layers;
    settle();
    world().getBroadphase()->aabbTest(low, high, callback);
    std::sort(callback.found.begin(), callback.found.end(), [](Form* a, Form* b) { return a->number < b->number; });
    return callback.found;
}

Scenery Scenery::inside(const Bounds& box, uint32_t layers) {
    Scenery scenery;
    for (Form* form : fixedInside(bullet(box.low), bullet(box.high), layers)) {
        btTransform at = form->at();
        btVector3   low, high;
        if (form->shape->isConvex()) {
            form->shape->getAabb(btTransform::getIdentity(), low, high);
            scenery.blocks.push_back({ours(at.getOrigin()), ours((high - low) / 2), ours(at.getRotation())});
            continue;
        }
        struct Take final : btTriangleCallback {
            const btTransform& at;
            std::vector<Vec3>& corners;
            Take(const btTransform& at, std::vector<Vec3>& corners) : at(at), corners(corners) {}
            void processTriangle(btVector3* c, int, int) override {
                for (int i = 0; i < 3; i++) corners.push_back(ours(at * c[i]));
            }
        } take(at, scenery.triangles);
        btTransform toMesh = at.inverse();
        btVector3   half = bullet(box.size()) / 2;
        btTransformAabb(half, 0, btTransform(toMesh.getBasis(), toMesh * bullet(box.middle())), low, high);
        static_cast<btConcaveShape&>(*form->shape).processAllTriangles(&take, low, high);
    }
    return scenery;
}

Bounds Scenery::reach(uint32_t layers) {
    btVector3 low, high;
    settle();
    world().getBroadphase()->getBroadphaseAabb(low, high);
    Bounds all;
    for (Form* form : fixedInside(low, high, layers)) {
        form->shape->getAabb(form->at(), low, high);
        all.add({ours(low), ours(high)});
    }
    return all;
}
