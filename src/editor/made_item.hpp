#pragma once
#include "things/desk_obj_type.hpp"

#include <string>

/// What an item's number makes: a row of content/interface/items/made.tsv. Layouts are saved by these numbers.
struct MadeItem {
    enum Hand { Any, Left, Right };

    int         number = 0;
    DeskObjType kind = DeskObjType::None;
    Hand        hand = Any;                            ///< where a held one goes; any: the one that was chosen
    std::string pose;                                  ///< how one holds it

    static const MadeItem* of(int number);             ///< none if there is no such item

    // Numbers tell where an item belongs.
    static constexpr int SwimRing = 20000;
    bool isHeld() const { return number > 0 && number < 60; }
    bool isWorn() const { return number >= 100 && number < 126; }
    bool isDish() const { return number >= 1000 && number < 1038; }
    bool isProp() const { return number >= 10000 && number < SwimRing; }
};
