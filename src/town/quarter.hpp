#pragma once
#include "platform/maths.hpp"

#include <optional>

/// The ground of a part of town, seen from above: east and north.
struct Quarter { Vec2 low, high; };

/// The school with all its grounds, the streets round the shops, the promenade, the amusement park … None out in the country.
std::optional<Quarter> quarterAt(Vec3 position);
