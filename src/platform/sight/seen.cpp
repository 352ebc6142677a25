#include "platform/sight/seen.hpp"

#include "platform/sight/present.hpp"
#include "platform/sight/view.hpp"
#include "platform/world.hpp"

static const bool joined = (World::join(World::Stage::Sight, [](float) { Sight::look(); }), true);

// Frames between two looks at what stands still, and at what nobody wants to know of. Powers of two, which are quick to ask.
constexpr int Seldom = 8, Hardly = 64;

static bool                       allSeen = false;
static std::vector<Ref<Renderer>> hiddenByTest;
static std::vector<Ref<Object>>   lostShapes;

// Where each present shape stands. Fixed ones are measured once, so that a whole town costs little.
struct Stand {
    const Renderer* who = nullptr;
    const Type*     type = nullptr;                  // an address may be used again
    const Shape*    still = nullptr;                 // the same one if it could be fixed
    const Mesh*     mesh = nullptr;
    Bounds          box;
    Vec3            middle;
    float           radius = 0;
    bool            rests = false;                   // it was here before and stands still
};
static std::vector<Stand> stands;                    // in the order of the present shapes

/// Frames between two looks at each of them, less one; 0: in every frame. In the same order: so short a list is quickly read.
static std::vector<uint8_t> pauses;

static void lookSoon(int place) {
    if (static_cast<size_t>(place) < pauses.size()) pauses[static_cast<size_t>(place)] = 0;
}

static const Stand& standOf(size_t index, Renderer& shape) {
    Stand& stand = stands[index];
    bool   other = stand.who != &shape || stand.type != &shape.type();
    if (other) {
        stand.who = &shape;
        stand.type = &shape.type();
        stand.still = componentAs<Shape>(&shape);
    }
    stand.rests = !other && stand.still && stand.still->fixed && stand.mesh == stand.still->mesh.get();
    if (stand.rests) return stand;
    stand.mesh = shape.shown();
    stand.box = shape.bounds();
    stand.middle = stand.box.middle();
    stand.radius = length(stand.box.size()) / 2;
    return stand;
}

static void tell(Object& object, bool seen) {
    if (!(object.hooks() & SeenHook)) return;
    for (auto& one : object.all<Component>())
        if (one && one->type().hooks & SeenHook) World::guard(*one, seen ? "onSeen" : "onUnseen", [&] { seen ? one->onSeen() : one->onUnseen(); });
}

void Sight::look() {
    struct Watcher { View view; const Camera& camera; };
    std::vector<Watcher> eyes;
    for (const Camera* camera : Present<Camera>::all())
        if (camera->counts) eyes.push_back({View(*camera), *camera});

    auto& shapes = Present<Renderer>::all();
    if (shapes.size() > stands.capacity()) stands.reserve(shapes.size() * 9 / 8);      // a town's shapes come at once, few later
    stands.resize(shapes.size());
    pauses.resize(shapes.size());
    const bool looks = !allSeen && !eyes.empty();
    const auto frame = static_cast<size_t>(Time::frame());
    std::vector<Ref<Renderer>> changed;
    for (size_t i = 0; i < shapes.size(); i++) {
        if (looks && (frame + i) & pauses[i]) continue;
        Renderer&    shape = *shapes[i];
        bool         seen = false;
        if (allSeen) seen = std::find(hiddenByTest.begin(), hiddenByTest.end(), &shape) == hiddenByTest.end();
        else if (looks) {
            const Stand& stand = standOf(i, shape);
            bool minded = shape.asked_ || shape.object()->hooks() & SeenHook;
            pauses[i] = (!minded ? Hardly : stand.rests ? Seldom : 1) - 1;
            auto layer = static_cast<size_t>(shape.object()->layer());
            for (auto& [view, camera] : eyes) {
                float most = camera.layerDistances[layer] > 0 ? camera.layerDistances[layer] : 1e30f;
                seen = seen || ((camera.layers >> layer & 1) && view.holds(stand.middle, stand.radius, most) &&
                                view.holds(stand.box, most));
            }
        }
        if (seen != shape.seen_) {
            shape.seen_ = seen;
            changed.push_back(&shape);
        }
    }

    for (auto& object : std::exchange(lostShapes, {}))
        if (object && object->active()) tell(*object, false);
    for (auto& shape : changed)
        if (shape) tell(*shape->object(), shape->seen_);
}

void Sight::assumeAllSeen(bool on) {
    allSeen = on;
    hiddenByTest.clear();
}

void Sight::see(Object& thing, bool seen) {
    std::vector<Ref<Object>> concerned{&thing};
    for (auto& shape : thing.allInChildren<Renderer>(true)) {
        std::erase(hiddenByTest, shape);
        if (!seen) hiddenByTest.push_back(shape);
        shape->seen_ = seen && shape->active();
        if (shape->object() != &thing) concerned.push_back(shape->object());
    }
    for (auto& object : concerned)
        if (object) tell(*object, seen);
}

// ---- Coming and going ----

void Renderer::onEnable() {
    Present<Renderer>::join(*this);
    lookSoon(place_);
}

void Renderer::onDisable() {
    int place = place_;
    Present<Renderer>::leave(*this);
    lookSoon(place);                                 // another has it now
    if (std::exchange(seen_, false)) Sight::lost(*this);
}

void Renderer::ask() const {
    asked_ = true;
    lookSoon(place_);
}

// Told with the next reports, and only if its object is still there: who is hidden or destroyed hears nothing.
void Sight::lost(Renderer& shape) { lostShapes.push_back(shape.object()); }
