#pragma once
#include "platform/component.hpp"

/// Marks a vehicle that the player left: the area it came with leaves it standing when it goes.
class DontDestroyFlag : public Component {};
