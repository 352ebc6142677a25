#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

// Bodies differ: an animal has no speech, a dancer no agent. What a body lacks is passed over.

template<class Part> void enable(const Ref<Part>& part, bool on) {
    if (part && part->enabled() != on) part->setEnabled(on);
}

inline float sqrDistance(Vec3 a, Vec3 b) { return dot(a - b, a - b); }
