#pragma once
#include "platform/object.hpp"
#include "platform/shapes/person.hpp"

/// A playable character as the maker's choices have it: its measures, clothes, face, hair and their colours.
PersonLook chosenLook(int chara);
/// Puts on what else is chosen, glasses to wings, in its colours. What the outfit brings itself stays.
void       wearChosen(const Ref<Object>& body, int chara);
