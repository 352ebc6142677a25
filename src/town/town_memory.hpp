#pragma once
#include "town/town_side.hpp"

/// Gives back what nobody uses any more: after warps and nights, and when the device runs short.
class TownMemory : public TownSide<TownMemory> {
public:
    bool FreeMemoryFlag = false, isLowMemory = false, AssetsFreedOnce = false;

    void MemoryFreeInvoke();
    void OnLowMemory();
};
