#pragma once
#include "platform/object.hpp"

/// Things of a scene may be missing: then nothing is shown, and nothing is on.
inline void show(const Ref<Object>& thing, bool on) {
    if (thing) thing->setActive(on);
}
inline bool isShown(const Ref<Object>& thing) { return thing && thing->activeSelf(); }
