#pragma once
#include "catalogue/desk_obj_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

/// Where things of some kinds lie below what holds them.
struct ThingPlace {
    std::vector<DeskObjType> Kinds;
    Vec3 At, Turn;
    bool Uncovered = false;                            ///< without its lid or saucer
};

/// How hands hold things and where they stand before a seat: content/objects/Catalogue.json.
class ThingPlaces : public Component {
public:
    std::vector<ThingPlace> InHand;                    ///< a right one, of somebody of 1.56 m; left ones are its mirror
    std::vector<ThingPlace> BeforeSeat;

    static const ThingPlaces& all();
    static const ThingPlace*  find(const std::vector<ThingPlace>& places, DeskObjType kind);   ///< none if it needs none
};
