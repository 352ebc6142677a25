/*
 * Moves, scales and shakes objects as coroutines that go on once a frame. Progress is measured
 * from the starting time, not added up, so uneven frames still end exactly at the goal.
 */
#include "platform/tween.hpp"

#include "platform/world.hpp"

// One minus the square of what is left: halfway through the time, 0.75 of the way is done. A
// duration of 0 or less is finished at once.
static float eased(double since, float seconds) {
    float left = 1 - (seconds > 0 ? clamp01(float(Time::now() - since) / seconds) : 1);
    return 1 - left * left;
}

static Routine ease(Ref<Object> what, Vec3 from, Vec3 to, float seconds, void (Object::*set)(Vec3)) {
    double since = Time::now();
    for (float share = 0; what && share < 1;) {
        co_await nextFrame();
        share = eased(since, seconds);
        // Tested again because the object may have gone during the wait.
        if (what) (*what.*set)(lerp(from, to, share));
    }
}

Routine moveTo(Ref<Object> what, Vec3 place, float seconds) { return ease(what, what->localPosition(), place, seconds, &Object::setLocalPosition); }
Routine scaleTo(Ref<Object> what, Vec3 scale, float seconds) { return ease(what, what->localScale(), scale, seconds, &Object::setLocalScale); }

Routine punch(Ref<Object> what, Vec3 by, float seconds, bool forEver) {
    constexpr float swings = 5;
    Vec3 home = what->localPosition();
    do {
        double since = Time::now();
        for (float t = 0; what && t < 1;) {
            co_await nextFrame();
            t = seconds > 0 ? clamp01(float(Time::now() - since) / seconds) : 1;
            // Five half swings that shrink to nothing: at t = 0.1 it is 0.9 of `by` away, at t = 1
            // back home.
            if (what) what->setLocalPosition(home + by * (std::sin(t * swings * Pi) * (1 - t)));
        }
    } while (what && forEver);
}
