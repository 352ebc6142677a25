#pragma once
#include "things/desk_obj_type.hpp"

#include <string>

class RigidbodyCharacterController;

/// How something is eaten where one stands, as the table of goods says.
struct StandingMeal {
    bool        fromDish = false;                      ///< which the left hand holds
    DeskObjType cutlery = DeskObjType::None;           ///< in the right hand
    std::string clip{};

    static StandingMeal of(DeskObjType food);
    void        play(RigidbodyCharacterController& body) const;
};
