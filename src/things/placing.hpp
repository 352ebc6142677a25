#pragma once
#include "platform/object.hpp"
#include "things/desk_obj_type.hpp"

/// Lays a thing into the hand, onto the head, before the seat or wherever else it hangs already, by content/looks/held.tsv.
/// Before a seat it looks at whoever sits there.
void placeThing(Object& thing, DeskObjType kind, int sex);

bool isHandBone(const Object& bone);
