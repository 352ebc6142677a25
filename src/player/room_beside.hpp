#pragma once
#include "platform/maths.hpp"

#include <optional>

class Object;

/// Where somebody who gets up from that place has room to stand: ahead of it if possible, on the same floor, behind no wall.
std::optional<Vec3> roomBeside(Object& body, const Object& place);
