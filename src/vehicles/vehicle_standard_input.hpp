#pragma once
#include "platform/component.hpp"

class VehicleController;

/// Turns wheel, pedals and keys into a car's four inputs, while the player drives it.
class VehicleStandardInput : public Component {
public:
    Ref<VehicleController> target;                     ///< none: the one on its own object
    float steerRate = 2.6f, steerBackRate = 5;         ///< whole turns a second by which the wheel follows a key
    bool  stops = false;                               ///< the driver wants to get out: it brakes by itself

    bool wantsToGoOn() const;                          ///< some pedal is pressed

    void onEnable() override;
    void onStep() override;
    void onPhysicsStep() override;

private:
    float steer_ = 0;
    float firmness_ = 0;                               // of the foot; it is gentle when the car first moves off
    bool  resetRequested_ = false;                     // since the last physics step
    double tuned_ = 0;
};
