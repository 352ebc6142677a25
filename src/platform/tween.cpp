#include "platform/tween.hpp"

#include "platform/world.hpp"

static float eased(double since, float seconds) {
    float left = 1 - (seconds > 0 ? clamp01(float(Time::now() - since) / seconds) : 1);
    return 1 - left * left;
}

Routine moveTo(Ref<Object> what, Vec3 place, float seconds) {
    Vec3 from = what->localPosition();
    double since = Time::now();
    for (float share = 0; what && share < 1;) {
        co_await nextFrame();
        share = eased(since, seconds);
        if (what) what->setLocalPosition(lerp(from, place, share));
    }
}

Routine scaleTo(Ref<Object> what, Vec3 scale, float seconds) {
    Vec3 from = what->localScale();
    double since = Time::now();
    for (float share = 0; what && share < 1;) {
        co_await nextFrame();
        share = eased(since, seconds);
        if (what) what->setLocalScale(lerp(from, scale, share));
    }
}

Routine punch(Ref<Object> what, Vec3 by, float seconds, bool forEver) {
    constexpr float swings = 5;
    Vec3 home = what->localPosition();
    do {
        double since = Time::now();
        for (float t = 0; what && t < 1;) {
            co_await nextFrame();
            t = seconds > 0 ? clamp01(float(Time::now() - since) / seconds) : 1;
            if (what) what->setLocalPosition(home + by * (std::sin(t * swings * Pi) * (1 - t)));
        }
    } while (what && forEver);
}
