#pragma once
#include "platform/object.hpp"
#include "platform/physics.hpp"

/// Whether it is one of the town's people, friend or foe, and no thing, animal or car.
inline bool isSomebody(const Object& who) {
    auto& tag = who.tag();
    return tag == "Player" || tag == "Character 1" || tag == "Character 2" || tag == "Enemy";
}

/// Whether the player's body is what came into a zone: its own wide ranges do not count.
inline bool isPlayer(const Contact& guest) {
    return guest.other && guest.otherObject && !guest.other->isTrigger() && guest.otherObject->tag() == "Player";
}
