#pragma once
#include "vehicles/float_ukiwa.hpp"

/// A car that swims. Its wheels drive it into the water and out again; between them it is steered like a boat.
class VehicleFloatUkiwa : public FloatUkiwa {
public:
    float Speed = 5;                                   ///< metres a second
    float TurnSpeed = 60;                              ///< degrees a second
    float Draught = .45f;                              ///< metres of it are under water

    VehicleFloatUkiwa() { isVehicle = true; }
    void onStep() override {}
    void onPhysicsStep() override;

private:
    float turns_ = 0;
};
