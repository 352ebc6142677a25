#pragma once
#include "platform/object.hpp"

/// Turns somebody to somebody else, upright whatever their heights.
inline void face(Object& who, const Object& other) {
    Vec3 at = other.position();
    who.lookAt({at.x, who.position().y, at.z});
}

/// Words stay in their room, and nobody talks through a wall.
bool isWallBetween(const Object& one, Vec3 ear);

/// Lockers, shelves and whatever else one cannot look over.
bool isHiddenFrom(const Object& one, const Object& other);
