#include "town/town_doors.hpp"

#include "zones/door_open.hpp"

// A door may leave while the doors are being moved: its place stays, empty, for the next one.
void TownDoors::DoorAnimeObjSet(Ref<DoorOpen> door) {
    if (std::find(DoorAnimeObj.begin(), DoorAnimeObj.end(), door) != DoorAnimeObj.end()) return;
    auto free = std::find(DoorAnimeObj.begin(), DoorAnimeObj.end(), Ref<DoorOpen>());
    if (free != DoorAnimeObj.end()) *free = door;
    else DoorAnimeObj.push_back(door);
}

void TownDoors::DoorAnimeObjDestory(Ref<DoorOpen> door) { std::replace(DoorAnimeObj.begin(), DoorAnimeObj.end(), door, Ref<DoorOpen>()); }

void TownDoors::MoveDoors() {
    for (size_t i = 0; i < DoorAnimeObj.size(); i++)                   // a door that has arrived leaves the list
        if (auto door = DoorAnimeObj[i]) door->DoorAnime();
}
