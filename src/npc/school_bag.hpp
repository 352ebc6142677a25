#pragma once
#include "platform/object.hpp"

/// Puts a bag that hangs on somebody's chest bone over the right shoulder.
inline void wearSchoolBag(Object& bag) { bag.setLocalPose({0.22f, -0.42f, -0.05f}, Quat::angles(-13.7f, 84, 0)); }
