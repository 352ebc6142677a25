#pragma once
#include "platform/maths.hpp"

class Object;

enum class GroundKind { Hard, Grass, Sand };

/// What the ground's mesh is painted as below that place. Streets, paths and lawns share one layer.
GroundKind groundBelow(const Object& ground, Vec3 place);

/// Where cars drive.
bool isRoad(const Object& ground, Vec3 place);

/// Snow hides that ground, and no roof keeps it off.
bool isSnowy(const Object& ground, Vec3 place);
