/*
 * Links an elevator and its doors in both directions: the elevator lists its doors, and each door
 * knows its floor and its elevator, so a call at a door can reach the elevator that serves it.
 */
#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class DoorOpen;
class EV;

/// An elevator's door on one floor.
class EVdoor : public Component {
public:
    int           Floor = 0;
    Ref<DoorOpen> DoorOutside;
    Ref<EV>       ev;
    Ref<Object>   EVtrm, LightUp, LightDown, LightFloor;

    void EVcall();
};

/// An elevator.
class EV : public Component {
public:
    int         NowFloor = 1, GotoFloor = -1;
    Ref<Object> GotoTrm, LightUp, LightDown, LightFloor;
    bool        isUp = false;
    float       MoveSpeed = 3;
    std::vector<Ref<EVdoor>> evDoors;
    std::string SoundFileName;

    std::vector<std::string> GetFloorsNumText() const;
    void GotoStart(int floor);
};
