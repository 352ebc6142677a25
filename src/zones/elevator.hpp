#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class DoorOpen;
class EV;

/// An elevator's door on one floor. Whoever stands before it can call the car.
class EVdoor : public Component {
public:
    int           Floor = 0;
    Ref<DoorOpen> DoorOutside;
    Ref<EV>       ev;
    Ref<Object>   EVtrm;                               ///< where the car stops
    Ref<Object>   LightUp, LightDown, LightFloor;      ///< LightFloor moves along with the car
    float         lightMove = 0.064f;                  ///< metres for each floor

    void EVcall();
    void RefreshFloorLight(int floor);
    void RefreshUpDownLight(bool up, bool down);

    void onStart() override;
    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;

private:
    float lightBaseZ = 0;
};

/// An elevator's car. Whoever stands in it chooses a floor.
class EV : public Component {
public:
    int           NowFloor = 1;
    Ref<Object>   GotoTrm, LightUp, LightDown, LightFloor;
    bool          isUp = false;
    float         MoveSpeed = 3;
    std::vector<Ref<EVdoor>> evDoors;                  ///< as the choice lists them
    Ref<EVdoor>   evDoorOutside;                       ///< where it goes
    Ref<DoorOpen> innerDoor;
    std::string   SoundFileName;

    std::vector<std::string> GetFloorsNumText() const;
    void GotoStart(int floor);
    void GotoStart(Ref<EVdoor> landing);

    void onStart() override;
    void onPhysicsStep() override;
    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;

private:
    void arrive();
    void RefreshFloorLights();

    bool  moving_ = false;
    float lightBaseZ = 0;
};

/// A zone of the shaft: the car that passes it is on that floor.
class EVfloorUpdateTrigger : public Component {
public:
    int floor = 1;

    void onTriggerEnter(const Contact& who) override;
};
