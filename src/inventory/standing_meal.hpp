#pragma once
#include "things/desk_obj_type.hpp"

#include <string>

class RigidbodyCharacterController;

/// How something is eaten where one stands: in which hand, with what, and by which clip.
struct StandingMeal {
    bool        leftHand = false;
    DeskObjType cutlery = DeskObjType::None;           ///< in the right hand
    bool        fromDish = false;                      ///< both hands are busy
    std::string clip;

    static StandingMeal of(DeskObjType food);
    void        play(RigidbodyCharacterController& body) const;
};
