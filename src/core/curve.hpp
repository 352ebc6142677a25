#pragma once
#include "platform/maths.hpp"

#include <vector>

/// The height of a curve at x, straight between its points.
inline float along(const std::vector<Vec2>& curve, float x) {
    for (size_t i = 1; i < curve.size(); i++)
        if (x <= curve[i].x) return lerp(curve[i - 1].y, curve[i].y, inverseLerp(curve[i - 1].x, curve[i].x, x));
    return curve.empty() ? x : curve.back().y;
}
