#pragma once
#include "inventory/item_type.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "things/desk_obj_type.hpp"

#include <string>
#include <vector>

/// Something that can be bought, owned or eaten: a row of content/things/goods.tsv.
struct Good {
    std::string       name;                            ///< of its object: houses know their dishes by how it begins
    std::string       word;                            ///< key of the word table
    DeskObjType       kind = DeskObjType::None;
    ItemType          type = ItemType::None;
    int               price = 0, health = 0, amount = 0;
    GenericActionType eaten = GenericActionType::None; ///< with what

    static const std::vector<Good>& all();
    static const Good* of(DeskObjType kind);           ///< none for what nobody sells
};
