#pragma once
#include "looks/edit_type.hpp"
#include "platform/maths.hpp"

#include <optional>
#include <string>
#include <vector>

class Object;

// Colours on people and on what they wear. Clothes, hair and eyes are sewn anew in theirs, things are painted over.

/// Of how many colours that part of somebody consists: none, one or two. `Cloth2` is the second of the clothes.
int coloursOf(Object& somebody, EditType part);

/// Shows in the next picture. Without a colour the part gets its own back.
void paint(Object& somebody, EditType part, int slot, std::optional<Colour> colour);

/// Cloth in the colours of skin looks like none: it is dyed a little stronger.
Colour onCloth(Colour chosen);

/// What an outfit's row in content/people/outfits.tsv lets players colour: the words of each slot.
struct Dyes {
    std::vector<std::vector<std::string>> slots;
    bool patterned = false;                            ///< both change together, as content/looks/patterns.tsv has them

    static const Dyes& of(const std::string& outfit);
};
/// Colours of a pattern, one for each of the slots; from 0 on.
const std::vector<std::vector<Colour>>& patterns();
