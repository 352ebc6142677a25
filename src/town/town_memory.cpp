#include "town/town_memory.hpp"

#include "platform/resources.hpp"

void TownMemory::MemoryFreeInvoke() {
    Resources::releaseUnused();
    FreeMemoryFlag = false;
}

void TownMemory::OnLowMemory() {
    if (isLowMemory) return;
    MemoryFreeInvoke();
    isLowMemory = true;
}
