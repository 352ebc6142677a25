/*
 * Answers what a moving ball meets and what a resting ball touches; a ray is a ball of radius 0.
 * travel() and around() first call settle(), so that Bullet knows the latest changes, then let the
 * broadphase find boxes nearby and test each form's own shape. Both return a reference to a static
 * list that the next call overwrites, so the public methods copy what they need at once.
 */
#include "platform/physics/parts.hpp"

// Questions to the physical world.

using namespace physics;

struct Asked {
    uint32_t      layers;
    Triggers      triggers;
    const Object* except;

    Asked(uint32_t layers, Triggers triggers, const Ref<Object>& except) : layers(layers & QueryLayers), triggers(triggers), except(except.get()) {}
    // Layer 3 needs the bit 8 in layers. Triggers pass only with Triggers::Count, and except shuts
    // out whatever isBelow() finds under it, not just one collider.
    bool means(const Form& form) const {
        return layers & 1u << form.layer && (triggers == Triggers::Count || !form.collider.isTrigger()) && !(except && form.object.isBelow(except));
    }
};

struct Met {
    Form*     form;
    float     distance;
    btVector3 normal;
    // Equal distances fall back on the number, so the answer does not hang on the order in which
    // Bullet hands out its boxes.
    bool operator<(const Met& other) const { return std::tie(distance, form->number) < std::tie(other.distance, other.form->number); }
};

// Goes through the world along a way and gives all colliders that a ball meets, or only the first.
static const std::vector<Met>& travel(Vec3 from, float radius, Vec3 direction, float far, bool onlyFirst, const Asked& asked) {
    struct Callback final : btBroadphaseRayCallback {
        const Asked&     asked;
        btVector3        from, way;
        float            radius, far;
        bool             onlyFirst;
        std::vector<Met> met;
        explicit Callback(const Asked& asked) : asked(asked) {}

        bool process(const btBroadphaseProxy* proxy) override {
            for (Form* form : Thing::of(proxy).forms) {
                if (!asked.means(*form)) continue;
                btTransform at = form->at();
                btVector3   normal;
                float       distance = far;
                // The way is turned into the shape's own space: a vector times the basis gets the
                // inverse rotation, and the normal is turned back below. Nothing is scaled, so the
                // distance holds in both.
                if (!sweep(*form->shape, at.invXform(from), way * at.getBasis(), radius, distance, normal)) continue;
                met.push_back({form, distance, at.getBasis() * normal});
                // Later sweeps start from this shorter far: after a hit at 4 out of 10, the next
                // begins with 4.
                if (onlyFirst) far = distance;
            }
            return true;
        }
    };
    static std::vector<Met> met;
    met.clear();
    Vec3 way = normalised(direction);
    // A direction without length, or a number that is not finite, gives an empty answer before
    // anything is settled.
    if (way == Vec3{} || !std::isfinite(dot(from, way))) return met;
    settle();

    Callback callback(asked);
    callback.from = bullet(from);
    callback.way = bullet(way);
    callback.radius = radius;
    // An endless far would leave the end point without finite numbers, so the way stops at 100000.
    callback.far = std::min(far, 1e5f);
    callback.onlyFirst = onlyFirst;
    callback.met = std::move(met);
    for (int i = 0; i < 3; i++) {
        // Bullet's box test wants the inverse of the way, and a zero component gets a huge number
        // instead of a division by zero. Straight down gives (huge, -1, huge) and the signs 0, 1,
        // 0.
        callback.m_rayDirectionInverse[i] = way[i] == 0 ? BT_LARGE_FLOAT : 1 / way[i];
        callback.m_signs[i] = callback.m_rayDirectionInverse[i] < 0;
    }
    callback.m_lambda_max = callback.far;
    btVector3 ball(radius, radius, radius), to = callback.from + callback.way * callback.far, low = callback.from, high = callback.from;
    low.setMin(to);
    high.setMax(to);
    constexpr float step = 3;                  // metres: most feel for the floor, and what lies in so small a box is found sooner than what lies on a line
    if (callback.far < step) world().getBroadphase()->aabbTest(low - ball, high + ball, callback);
    else world().getBroadphase()->rayTest(callback.from, to, callback, -ball, ball);
    met = std::move(callback.met);
    // For a single answer only the front matters, so a swap spares the sort and the rest stays
    // unordered.
    onlyFirst && !met.empty() ? std::iter_swap(met.begin(), std::min_element(met.begin(), met.end())) : std::sort(met.begin(), met.end());
    return met;
}

static RayHit describe(const Met& met, Vec3 from, float radius, Vec3 direction) {
    Vec3 normal = ours(met.normal);
    Ref<Body> body = met.form->mass ? &met.form->mass->body : nullptr;
    // The point is the ball's centre at the touch, less the radius along the normal. A ball of
    // radius 0.5 falling from y = 3 to a floor at 0 goes 2.5, so its centre is at 0.5 and the
    // point at 0.
    return {&met.form->collider, body, body ? body->object() : &met.form->object,
            from + normalised(direction) * met.distance - normal * radius, normal, met.distance};
}

bool Physics::sphere(Vec3 from, float radius, Vec3 direction, RayHit* hit, float far, uint32_t layers, Triggers triggers, Ref<Object> except) {
    auto& met = travel(from, radius, direction, far, true, {layers, triggers, except});
    if (!met.empty() && hit) *hit = describe(met[0], from, radius, direction);
    return !met.empty();
}

int Physics::sphereAll(Vec3 from, float radius, Vec3 direction, std::span<RayHit> hits, float far, uint32_t layers, Triggers triggers, Ref<Object> except) {
    auto&  met = travel(from, radius, direction, far, false, {layers, triggers, except});
    // If hits is too short, the nearest ones are kept, as travel() has sorted them.
    size_t count = std::min(met.size(), hits.size());
    for (size_t i = 0; i < count; i++) hits[i] = describe(met[i], from, radius, direction);
    return static_cast<int>(count);
}

bool Physics::ray(Vec3 from, Vec3 direction, RayHit* hit, float far, uint32_t layers, Triggers triggers, Ref<Object> except) {
    return sphere(from, 0, direction, hit, far, layers, triggers, except);
}

int Physics::rayAll(Vec3 from, Vec3 direction, std::span<RayHit> hits, float far, uint32_t layers, Triggers triggers, Ref<Object> except) {
    return sphereAll(from, 0, direction, hits, far, layers, triggers, except);
}

// ---- A ball that stands still ----

static const std::vector<Form*>& around(Vec3 center, float radius, const Asked& asked) {
    struct Callback final : btBroadphaseAabbCallback {
        const Asked&        asked;
        btVector3           center;
        float               radius;
        std::vector<Form*>& found;
        Callback(const Asked& asked, btVector3 center, float radius, std::vector<Form*>& found) : asked(asked), center(center), radius(radius), found(found) {}

        bool process(const btBroadphaseProxy* proxy) override {
            for (Form* form : Thing::of(proxy).forms) {
                if (!asked.means(*form)) continue;
                btVector3 local = form->at().invXform(center);
                // Squares are compared, which spares a root, and a shape exactly at the radius
                // still counts.
                if (nearest(*form->shape, local).distance2(local) <= radius * radius) found.push_back(form);
            }
            return true;
        }
    };
    static std::vector<Form*> found;
    found.clear();
    if (!std::isfinite(dot(center, center) + radius)) return found;
    settle();
    Callback  callback(asked, bullet(center), radius, found);
    btVector3 ball(radius, radius, radius);
    world().getBroadphase()->aabbTest(callback.center - ball, callback.center + ball, callback);
    // Sorted by when they were switched on, not by nearness, so a short span in overlap() gets the
    // oldest.
    std::sort(found.begin(), found.end(), [](Form* a, Form* b) { return a->number < b->number; });
    return found;
}

int Physics::overlap(Vec3 center, float radius, std::span<Ref<Collider>> found, uint32_t layers, Triggers triggers, Ref<Object> except) {
    auto&  all = around(center, radius, {layers, triggers, except});
    size_t count = std::min(all.size(), found.size());
    for (size_t i = 0; i < count; i++) found[i] = &all[i]->collider;
    return static_cast<int>(count);
}

bool Physics::touches(Vec3 center, float radius, uint32_t layers, Triggers triggers, Ref<Object> except) {
    return !around(center, radius, {layers, triggers, except}).empty();
}
