#pragma once
#include "platform/object.hpp"

/// Simple motions in game time, run as routines of whoever wants them:
///
///     flame = start(scaleTo(JetL, {1, .8f, .8f}, .2f));
///     co_await end(flame);
///
/// They start fast and end gently, in the object's own space, and end early if the object goes.
Routine moveTo(Ref<Object> what, Vec3 place, float seconds);
Routine scaleTo(Ref<Object> what, Vec3 scale, float seconds);
/// Shakes it there and back, ever less; `forEver` starts again each time.
Routine punch(Ref<Object> what, Vec3 by, float seconds, bool forEver = false);
