/*
 * Ends or hides objects by calls planned by name for later: one component destroys its object at
 * once or after shrinking it, the other switches it off and, with DestroyON, destroys it too.
 */
#include "effects/destroy_manager.hpp"

#include "platform/object.hpp"

// ---- Gone after a while ----

static const Register<DestroyTimer> timer("DestroyTimer", [](Fields<DestroyTimer>& it) {
    it.field("dtime", &DestroyTimer::dtime);
    it.field("AnimeScale", &DestroyTimer::AnimeScale);
    it.handler("End", &DestroyTimer::End);
    it.handler("ShrinkStep", &DestroyTimer::ShrinkStep);
});

// A SetTime from before the start stands: dtime is planned here only if no End waits already.
void DestroyTimer::onStart() {
    if (!AnimeScale && !waitsFor("End")) later("End", dtime);
}

void DestroyTimer::SetTime(float seconds, bool shrink) {
    cancel("End");
    dtime = seconds;
    AnimeScale |= shrink;
    later(AnimeScale ? "ShrinkStep" : "End", seconds);
}

void DestroyTimer::End() {
    if (active()) object()->destroy();
}

void DestroyTimer::ShrinkStep() {
    if (!active()) return;
    // From a height of 1, steps of 5 % get below .005 after 104 steps.
    if (object()->localScale().y <= 0.005f) return End();
    object()->setLocalScale(object()->localScale() * 0.95f);
    later("ShrinkStep", 0.001f);
}

// ---- Shown for a while ----

static const Register<UnActive> shown("UnActive", [](Fields<UnActive>& it) {
    it.field("second", &UnActive::second);
    it.field("DestroyON", &UnActive::DestroyON);
    it.handler("Close", &UnActive::Close);
});

void UnActive::onEnable() { later("Close", second); }
void UnActive::onDisable() { cancel("Close"); }

void UnActive::SetTime(float seconds) {
    object()->setActive(true);
    // Switching on may just have planned Close through onEnable, with second instead of the new
    // time.
    cancel("Close");
    later("Close", seconds);
}

void UnActive::Close() {
    object()->setActive(false);
    if (DestroyON) object()->destroy();
}
