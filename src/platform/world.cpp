/*
 * Drives the program frame by frame and answers questions about its clocks, its objects and
 * chance. World::frame() moves the clocks, then runs input, as many fixed physics steps as have
 * come due, and the later stages, before it destroys objects and changes scenes. The clocks are
 * statics that World and Time share, so there is one world for the whole program. Searches go
 * through roots(), which sets their order.
 */
#include "platform/world.hpp"

#include "platform/slow_frames.hpp"
#include "platform/world_parts.hpp"

#include <random>

double WorldParts::gameTime = 0;

static double realTime = 0, untilPhysics = 0;
static float  frameStep = 0, realFrameStep = 0, timeScale = 1, physicsLength = 0.02f;
static int    frameNumber = 0, physicsCount = 0, rate = 30;
static bool   inPhysics = false, withoutWindow = true;

static float  caughtUp = 0.2f;

static std::vector<std::function<void(float)>>& joined(World::Stage stage) {
    // Made at first use, so that statics elsewhere may join before main. One list for each Stage,
    // in the order of joining; work must not join the stage that is running, since the list may
    // move.
    static std::vector<std::function<void(float)>> work[8];
    return work[static_cast<int>(stage)];
}

void World::join(Stage stage, std::function<void(float)> work) { joined(stage).push_back(std::move(work)); }

static void run(World::Stage stage, float seconds) {
    for (auto& work : joined(stage)) work(seconds);
}

static void physicsStep() {
    // While this is set, Time::step() tells the physics length, so it must enclose all the work of
    // the step.
    inPhysics = true;
    run(World::Stage::BeforePhysics, physicsLength);
    WorldParts::walk(WorldParts::PhysicsWalk);
    run(World::Stage::Physics, physicsLength);
    run(World::Stage::AfterPhysics, physicsLength);
    WorldParts::runRoutines(true);
    physicsCount++;
    inPhysics = false;
}

void World::frame(float seconds) {
    if (WorldParts::sceneWakes()) return WorldParts::changeScene();       // nothing moves until all of it is there
    frameNumber++;
    realFrameStep = seconds;
    // The cap comes before the scale: a hitch of 1 second at scale 2 moves the game by 0.4
    // seconds, while the real clock takes the full second.
    frameStep = std::min(seconds, caughtUp) * timeScale;
    realTime += seconds;
    WorldParts::gameTime += frameStep;

    run(Stage::Input, realFrameStep);
    // What does not fill a step waits for the next frame: with steps of 0.02, a frame of 0.05 runs
    // two and leaves 0.01. The small allowance keeps rounding from putting off a step that is due;
    // it can leave a tiny negative rest, which smoothing() clamps.
    for (untilPhysics += frameStep; untilPhysics >= physicsLength - 1e-6; untilPhysics -= physicsLength) physicsStep();
    WorldParts::walk(WorldParts::StepWalk);
    WorldParts::runDelayedCalls();
    WorldParts::runRoutines(false);
    run(Stage::Animation, frameStep);
    WorldParts::walk(WorldParts::LateWalk);
    run(Stage::Sight, frameStep);
    run(Stage::Sound, frameStep);
    run(Stage::Picture, frameStep);
    WorldParts::destroyPending();
    WorldParts::changeScene();
}

void World::frameSteps() { WorldParts::walk(WorldParts::StepWalk); }
void World::freeMemory() { WorldParts::emptyGraves(); }

bool  World::headless() { return withoutWindow; }
void  World::setHeadless(bool on) { withoutWindow = on; }
bool  World::inPhysicsStep() { return inPhysics; }
int   World::physicsSteps() { return physicsCount; }
float World::smoothing() { return clamp01(static_cast<float>(untilPhysics / physicsLength)); }

std::vector<Ref<Object>>& World::moved() {
    static std::vector<Ref<Object>> list;
    return list;
}

float mostCaughtUp() { return caughtUp; }
void  setMostCaughtUp(float seconds) { caughtUp = seconds; }

float  Time::step() { return inPhysics ? physicsLength : frameStep; }
float  Time::realStep() { return realFrameStep; }
double Time::now() { return WorldParts::gameTime; }
double Time::real() { return realTime; }
int    Time::frame() { return frameNumber; }
float  Time::scale() { return timeScale; }
void   Time::setScale(float scale) { timeScale = std::max(scale, 0.f); }
float  Time::physicsStep() { return physicsLength; }
// The lower limit lets the loop in World::frame() end, as a length of 0 would never use up the
// time.
void   Time::setPhysicsStep(float seconds) { physicsLength = std::max(seconds, 0.001f); }
int    Time::wantedRate() { return rate; }
void   Time::setWantedRate(int wanted) { rate = std::max(wanted, 1); }

static std::mt19937_64& source() {
    static std::mt19937_64 numbers(1);
    return numbers;
}

void Chance::seed(uint64_t seed) { source().seed(seed); }

float Chance::range(float low, float high) {
    // The upper 53 bits, divided by the largest number they can hold, give a share from 0 to 1
    // with both ends included.
    return low + (high - low) * static_cast<float>(static_cast<double>(source()() >> 11) / 9007199254740991.0);
}

int Chance::range(int low, int high) {
    // An empty or reversed range gives low and draws nothing, so the sequence does not move on.
    return high <= low ? low : low + static_cast<int>(source()() % static_cast<uint64_t>(high - low));
}

// ---- Finding things ----

std::vector<Ref<Object>> World::roots() {
    std::vector<Ref<Object>> all;
    for (auto& scene : WorldParts::scenes) all.insert(all.end(), scene->roots().begin(), scene->roots().end());
    all.insert(all.end(), WorldParts::kept.roots().begin(), WorldParts::kept.roots().end());
    return all;
}

static Ref<Object> findActive(const Object& object, const std::string& name) {
    // An inactive object hides all below it from the search.
    if (!object.active()) return nullptr;
    if (object.name() == name) return const_cast<Object*>(&object);
    for (auto& child : object.children())
        if (auto found = findActive(*child, name)) return found;
    return nullptr;
}

Ref<Object> World::find(const std::string& path) {
    size_t from = path.starts_with('/') ? 1 : 0, to = path.find('/', from);
    std::string first = path.substr(from, to - from);
    for (auto& root : roots()) {
        // With a leading slash the first name must be a root's own; without one it may lie at any
        // depth. Only the first match under each root is followed, and if the rest of the path
        // fails there, the next root gets its turn.
        auto found = from ? (root->name() == first && root->active() ? root : nullptr) : findActive(*root, first);
        if (found && to != path.npos) found = found->find(path.substr(to + 1));
        if (found && found->active()) return found;
    }
    return nullptr;
}

template<class Fits> static std::vector<Ref<Object>> collect(Fits fits) {
    std::vector<Ref<Object>> found;
    for (auto& root : World::roots())
        root->visit([&](const Object& object) {
            // Inactive objects come by here too, so a search for active ones must test that
            // itself, as findTagged() does.
            if (fits(object)) found.push_back(const_cast<Object*>(&object));
            return true;
        });
    return found;
}

std::vector<Ref<Object>> World::findTagged(const std::string& tag) {
    return collect([&](const Object& object) { return object.active() && object.tag() == tag; });
}

std::vector<Ref<Object>> World::inLayer(int layer) {
    return collect([&](const Object& object) { return object.layer() == layer; });
}

size_t World::objectCount() {
    return static_cast<size_t>(std::ranges::count_if(WorldParts::objects, [](auto* one) { return one && !one->isTemplate(); }));
}
