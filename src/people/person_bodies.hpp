#pragma once
#include "platform/object.hpp"
#include "shapes/person.hpp"

#include <string>

/// Makes an empty object somebody alive: looks, bones under `root`, a motor, a character's record.
/// content/people/body.json says what everybody has, and what those have whom the player can be.
void buildPerson(Object& made, const PersonLook& look, const std::string& root, bool playable);

/// Somebody awake there, in the outfit that the look names.
Ref<Object> makeSomebody(const PersonLook& look, Vec3 at, Quat turn, bool playable);
