#pragma once
#include "platform/object.hpp"
#include "things/fitting_rules.hpp"

class CharacterStatus;

/// What rules may call somebody: "girl", "child", "cat butler" …
FittingRules::Words wordsFor(Ref<CharacterStatus> who, int sex);

/// Puts what hangs on somebody's head or trunk where content/looks/worn.tsv says, cut to their measure.
/// False for what nobody wears.
bool wearAtItsPlace(Object& thing);
void pressHair(Object& body);

/// What somebody has put on comes along to another body. Where the new outfit has its own of the kind, it waits unseen.
void takeAlong(Object& from, Object& to);

/// Lets others find somebody's face, hair and all that the outfit brings.
void markLook(Object& body);
