#pragma once
#include "platform/object.hpp"

/// Puts the bag over somebody's right shoulder.
inline void wearSchoolBag(Object& bag, Ref<Object> chest) {
    bag.setParent(chest);
    bag.setLocalPose({0.22f, -0.42f, -0.05f}, Quat::angles(-13.7f, 84, 0));
    bag.setActive(true);
}
