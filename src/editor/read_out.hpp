#pragma once
#include "core/string_buffer.hpp"
#include "platform/maths.hpp"

#include <cmath>

// How the editors show numbers.

/// To two decimals; halves go to the even neighbour.
inline float hundredths(float value) { return std::nearbyint(value * 100) / 100; }
inline Vec3  hundredths(Vec3 v) { return {hundredths(v.x), hundredths(v.y), hundredths(v.z)}; }

inline std::string readOut(float value) { return StringBuffer().Append(value).ToString(); }
