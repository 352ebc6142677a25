#pragma once
#include "platform/maths.hpp"

#include <optional>

class Object;

/// Where somebody who gets out stands: beside the door if there is room, else round the vehicle, else on the nearest way.
/// Never in a wall, and never higher than one can stand.
Vec3 placeBeside(Object& body, const Object& vehicle);

/// Where whoever wants to get in walks first; none: they are there already.
std::optional<Vec3> doorOf(const Object& vehicle, const Object& body);
