#pragma once
#include "inventory/deeds.hpp"
#include "inventory/item_type.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "things/desk_obj_type.hpp"

#include <string>
#include <vector>

/// How something is eaten where one stands.
enum class Served { InHand, OnStick, OnDish, InBowl };
enum class Taste { Nice, Odd, Bad };

/// Something that can be bought, owned or eaten: a row of content/things/goods.tsv.
struct Good {
    std::string       name;                            ///< by which counters and tables sell it
    std::string       word;                            ///< key of the word table
    std::string       looks;                           ///< a kind of thing, or the path of one that only this has
    DeskObjType       kind = DeskObjType::None;
    ItemType          type = ItemType::None;
    int               price = 0, health = 0;
    int               amount = 0;                      ///< of rounds; of the town's seconds for which it works
    GenericActionType eaten = GenericActionType::None; ///< with what
    Deed              does = nullptr;                  ///< to whoever has used it up
    Served            served = Served::InHand;
    Taste             tastes = Taste::Nice;
    std::string       warns;                           ///< what whoever gives it away says first: key of the chat table

    bool isCarried() const;                            ///< else it does what it does as soon as it is paid for

    static const std::vector<Good>& all();
    static const Good* named(const std::string& name); ///< none for what nobody sells
    static const Good* of(DeskObjType kind);
    static const std::vector<std::string>& allKnown(const std::vector<std::string>& names);        ///< throws if the table lacks one
};
