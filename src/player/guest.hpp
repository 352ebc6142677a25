#pragma once
#include "platform/object.hpp"
#include "platform/physics.hpp"

/// Whether the player's body is what came into a zone: its own wide ranges do not count.
inline bool isPlayer(const Contact& guest) {
    return guest.other && guest.otherObject && !guest.other->isTrigger() && guest.otherObject->tag() == "Player";
}
