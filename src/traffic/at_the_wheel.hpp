#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"

class Object;
class VehicleController;

/// What all do who drive by themselves: hold a speed, stand, turn the wheel, back up, see how far it is free. Each of them
/// decides when.
class AtTheWheel {
public:
    explicit AtTheWheel(VehicleController& car) : car_(car) {}

    struct Room {
        float       metres;                            ///< from the bumper
        Ref<Object> before;                            ///< what ends it
        float       itsSpeed = 0;                      ///< metres a second in which that goes the same way
    };
    Room RoomAlong(Vec3 way, float far) const;
    static float SpeedToStopWithin(float metres, float brakes) { return std::sqrt(2 * brakes * std::max(metres, 0.f)); }
    static uint32_t solidThings();                     ///< all that a car bumps into; on the ground it drives

    void Hold(float speed) const;                      ///< metres a second; 0 stands
    void TurnBy(float degrees, float most = 1) const;  ///< the front wheels, no farther than that share of their lock
    bool BackUp(float pace, float lock = 0) const;     ///< it stops first. False: something stands behind it

private:
    VehicleController& car_;
};
