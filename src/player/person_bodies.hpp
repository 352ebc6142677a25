#pragma once
#include "platform/shapes/person.hpp"

#include <string>

class Object;

/// Makes an empty object somebody alive: looks, bones under `root`, a motor, a character's record.
/// content/people/body.json says what everybody has, and what those have whom the player can be.
void buildPerson(Object& made, const PersonLook& look, const std::string& root, bool playable);
