/*
 * Gives each test a fresh world and moves its time by hand. The constructor resets what outlives a
 * world: clock option, objects, time scale, chance and sight. Everything that passes time goes
 * through frames, and run is runUntil with the clock as its condition.
 */
#include "tests/test_world.hpp"

#include "platform/log.hpp"
#include "platform/options.hpp"
#include "platform/physics.hpp"
#include "platform/sight/seen.hpp"

#include <malloc.h>

TestWorld::TestWorld(const std::string& clock, uint64_t seed) {
    Options::given().clock = clock;
    World::clear();
    Time::setScale(1);                                 // an earlier one may have stopped on a page
    Chance::seed(seed);
    Sight::assumeAllSeen(true);
}

// The save folder is a member and goes after this body, so it is still there while the objects are
// taken down.
TestWorld::~TestWorld() { World::clear(); }

// The extra frame lets the loaded managers wake before a test uses them.
void TestWorld::managers() {
    Scenes::loadOnTop("Managers");
    frames(1);
}

void TestWorld::frames(int count) {
    while (count-- > 0) World::frame(1.f / static_cast<float>(Time::wantedRate()));
}

void TestWorld::run(float seconds) {
    // The small allowance keeps rounding in the added frame times from costing one frame more.
    runUntil([end = Time::now() + seconds] { return Time::now() >= end - 1e-4; }, seconds);
}

/// Where a page stops the time, nobody waits for it for ever.
bool TestWorld::runUntil(const std::function<bool()>& done, float mostSeconds) {
    constexpr int patience = 1000;                     // frames
    int           stands = 0;
    // The condition is asked before the time limit, so one that already holds costs no frame and
    // one met by the last frame still counts.
    for (double end = Time::now() + mostSeconds; !done();) {
        double before = Time::now();
        if (before >= end) return false;
        frames(1);
        // Only frames in a row without progress count; any step forward starts again at 0.
        stands = Time::now() > before ? 0 : stands + 1;
        if (stands < patience) continue;
        ADD_FAILURE() << "time stands still";
        return false;
    }
    return true;
}

void TestWorld::see(Ref<Object> thing, bool seen) { Sight::see(*thing, seen); }
void TestWorld::lookWithCameras() { Sight::assumeAllSeen(false); }

std::string TestWorld::logged() const {
    std::string all;
    for (auto& line : loggedLines()) all += line + "\n";
    return all;
}

Ref<Object> TestWorld::ground(float y) {
    auto floor = makeObject("Ground");
    // The box is 2 thick and centred 1 below y, so its upper face lies exactly at y.
    floor->setPosition({0, y - 1, 0});
    floor->add<BoxCollider>()->setSize({200, 2, 200});
    return floor;
}

Ref<Object> TestWorld::throwBox(Vec3 from, Vec3 velocity) {
    auto box = makeObject("Box");
    box->setPosition(from);
    box->add<BoxCollider>()->setSize({.4f, .4f, .4f});
    box->add<Body>()->setVelocity(velocity);
    return box;
}

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();   // the sanitizer's heap is not the library's
size_t bytesInUse() { return __sanitizer_get_current_allocated_bytes(); }
#else
size_t bytesInUse() { return mallinfo2().uordblks; }
#endif
