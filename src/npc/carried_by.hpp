#pragma once

/// Who moves somebody's body: one of these at any time. `settleCarrier` (npc/ways.hpp) says which, and nobody else does.
enum class CarriedBy {
    Nobody,                                            ///< it lies where it fell
    Motor,                                             ///< in view it walks; its agent only tells the way
    Agent,                                             ///< it glides along its way: unseen, or because its feet rest
    Seat,                                              ///< and beds
    Vehicle
};
