#pragma once
#include <string>

class Object;

/// Makes an empty object the thing that content/things describes by that path: its shapes, colliders, parts and places.
/// False if none does. Templates of all things are built this way.
bool buildThing(const std::string& path, Object& made);
