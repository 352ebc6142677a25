#pragma once
#include "town/town_side.hpp"

#include <vector>

class DoorOpen;

/// The doors that move now.
class TownDoors : public TownSide<TownDoors> {
public:
    std::vector<Ref<DoorOpen>> DoorAnimeObj;

    void DoorAnimeObjSet(Ref<DoorOpen> door);
    void DoorAnimeObjDestory(Ref<DoorOpen> door);

protected:
    void MoveDoors();
};
