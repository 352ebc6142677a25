#pragma once
#include "platform/ref.hpp"
#include "town/town_side.hpp"

class Object;

/// Moves the player and their friends to a far place at once.
class TownWarps : public TownSide<TownWarps> {
public:
    Ref<Object> WarpPointHome, WarpPointBotangumiInside;

    void Warp(Ref<Object> marker);
    void EnableClothAfterWarp();
    void FreeMemoryAfterWarp();
};
