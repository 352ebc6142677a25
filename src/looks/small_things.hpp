#pragma once
#include "looks/edit_type.hpp"
#include "platform/object.hpp"

#include <span>
#include <vector>

/// Hats, glasses, masks, wings, tails and ears: one of each kind hangs on a body.
struct SmallThing {
    EditType          part;
    std::vector<int>& chosen;                          ///< its numbers, for each playable character; 0 is none
    const char*       ofOutfit;                        ///< how an outfit's own one is called
    Ref<Object> (*wear)(Ref<Object> body, int number, int chara, int faceType, bool replace);
};
std::span<const SmallThing> smallThings();
const SmallThing*           smallThing(EditType part); ///< none for clothes, hair and eyes
