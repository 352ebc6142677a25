#pragma once
#include "platform/object.hpp"

/// Whether that place is in a house, a tunnel or below a canopy: weather stays outside. `except` leaves out a whole tree.
bool underRoof(Vec3 at, Ref<Object> except = {});
