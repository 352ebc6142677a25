#pragma once
#include "looks/edit_type.hpp"
#include "platform/object.hpp"
#include "shapes/person.hpp"

/// Whose place in the roster that playable character has: boy, girl, child boy, child girl, cat butler. The column `played` of
/// content/people/cast.tsv says it.
int        castOf(int chara);
bool       isPlayable(int castId);
/// A playable character as the maker's choices have it: its measures, clothes, face, hair and their colours.
PersonLook chosenLook(int chara);
/// The same person in other clothes. A baby's make a baby of them; in all others they are as tall as the roster has them.
PersonLook inOutfit(PersonLook who, const std::string& outfit, int castId);
/// Puts on what else is chosen, glasses to wings, in its colours. What the outfit brings itself stays.
void       wearChosen(const Ref<Object>& body, int chara);
/// For another thing of that kind: it comes in its own.
void       forgetColours(int chara, EditType part);
