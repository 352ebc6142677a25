#pragma once
#include "platform/maths.hpp"

#include <cmath>

/// That size, larger or smaller by a step on each side. What is mirrored stays so, and where a side would shrink to nothing
/// or turn over, all stays as it is.
inline Vec3 resized(Vec3 size, Vec3 by) {
    constexpr float least = .0001f;
    Vec3 now = size;
    for (int i = 0; i < 3; i++) {
        now[i] += size[i] < 0 ? -by[i] : by[i];
        if (by[i] < 0 && (now[i] * size[i] <= 0 || std::abs(now[i]) <= least)) return size;
    }
    return now;
}
