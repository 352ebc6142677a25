#pragma once
#include "core/town_side.hpp"
#include "platform/ref.hpp"

class Object;

/// Moves the player to a far place at once.
class TownWarps : public TownSide<TownWarps> {
public:
    Ref<Object> WarpPointHome, WarpPointCarRepairShop, WarpPointBotangumiInside, WarpPointLake;

    void Warp(Ref<Object> marker);
    void EnableClothAfterWarp();
    void FreeMemoryAfterWarp();
};
