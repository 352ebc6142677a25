#pragma once
#include "platform/maths.hpp"

#include <optional>

class Object;

/// Where somebody who gets up from that place has room to stand: ahead of it if possible, on the same floor, behind no wall.
std::optional<Vec3> roomBeside(Object& body, const Object& place);

/// The same for one place, if nothing but `except` stands between it and `from`: its floor, at most `drop` metres below.
std::optional<Vec3> roomAt(Object& body, Vec3 from, Vec3 place, float drop, const Object& except);

/// Nobody reaches through it. Vehicles and people are none.
bool wallBetween(Vec3 from, Vec3 to);
